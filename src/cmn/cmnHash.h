// A small hash table that owns its nodes and finds them by 16-bit text. Of equal keys the newest is found, so that a
// later node hides an earlier one until it is removed.
#pragma once

#include <algorithm>
#include <memory>
#include <new>
#include <vector>

#include "cmn/cmnAssert.h"
#include "cmn/cmnException.h"
#include "pal/portable/palLog.h"

template <typename Key>
class cmnHashNode {
  public:
    virtual ~cmnHashNode() = default;
    virtual bool matchesKey(Key key) const = 0;
    virtual Key getKey() const = 0;
};

// The node type names itself for the table's messages: static constexpr LPCSTR kClassName = "xmlNamespace";
template <typename Node, typename Key = LPCWSTR>
class cmnHash {
  public:
    explicit cmnHash(DWORD buckets) {  // a power of two
        CMN_ASSERT(buckets != 0 && (buckets & (buckets - 1)) == 0);
        try {
            _buckets.resize(buckets);
        } catch (const std::bad_alloc&) {
            throw cmnException(Where("cmnHash").text, "Could not allocate buckets; cnt: %u", buckets);
        }
    }

    DWORD count() const { return _count; }

    Node* insert(std::unique_ptr<Node> node) {
        auto& bucket = _bucket(node->getKey());
        bucket.push_back(std::move(node));
        ++_count;
        return bucket.back().get();
    }

    Node* find(Key key) const {
        const auto& bucket = _buckets[_index(key)];
        const auto newest =
            std::find_if(bucket.rbegin(), bucket.rend(), [&](const auto& node) { return node->matchesKey(key); });
        return newest == bucket.rend() ? nullptr : newest->get();
    }

    // Hands the node back to the caller. Removing one that is not in the table is reported and gives nothing.
    std::unique_ptr<Node> remove(const Node* node) {
        auto& bucket = _bucket(node->getKey());
        // The newest nodes go first, as a rule.
        const auto held =
            std::find_if(bucket.rbegin(), bucket.rend(), [&](const auto& each) { return each.get() == node; });
        if (held == bucket.rend()) {
            palLogWrite(palLogWarning, Where("remove").text, "Double remove detected! nd: 0x%p", node);
            return nullptr;
        }
        std::unique_ptr<Node> removed = std::move(*held);
        bucket.erase(std::next(held).base());
        --_count;
        return removed;
    }

    void clear() {
        for (auto& bucket : _buckets)
            bucket.clear();
        _count = 0;
    }

  private:
    struct Where {
        explicit Where(LPCSTR operation) {
            StringCchPrintfA(text, sizeof text, "cmnHash<class %s,wchar_t *>::%s", Node::kClassName, operation);
        }
        CHAR text[128];
    };

    size_t _index(Key key) const {
        DWORD hash = 0;
        for (; key && *key; ++key)
            hash = hash * 31 + *key;
        return hash & (_buckets.size() - 1);
    }
    std::vector<std::unique_ptr<Node>>& _bucket(Key key) { return _buckets[_index(key)]; }

    std::vector<std::vector<std::unique_ptr<Node>>> _buckets;
    DWORD _count = 0;
};
