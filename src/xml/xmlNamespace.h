// Namespaces: the table of one document, and the prefixes that its elements give them while it is read or written.
#pragma once

#include <optional>
#include <vector>

#include "cmn/cmnHash.h"
#include "xml/namespaces.h"
#include "xml/xmlName.h"

// The namespaces that a vocabulary knows in advance; the row is the namespace's id.
struct xmlNamespaceSig_t {
    LPCWSTR prefix;
    LPCWSTR uri;
};
struct xmlNamespaceSigs_t {
    DWORD cnt;
    xmlNamespaceSig_t rows[32];
};
inline constexpr xmlNamespaceSigs_t xmlStandardNamespaces = {
    3, {{TEXT("xml"), TEXT("xml")}, {TEXT("xsd"), uri::xmlSchema}, {TEXT("xsi"), uri::xmlSchemaInstance}}};

// Consumers compare namespaces by id or by address, never by their URI.
class xmlNamespace : public cmnHashNode<LPCWSTR> {
  public:
    static constexpr LPCSTR kClassName = "xmlNamespace";

    xmlNamespace(DWORD id, LPCWSTR uri);

    DWORD getID() const { return _id; }
    LPCWSTR getUri() const { return _uri.get(); }
    static bool hasID(const xmlNamespace* ns, DWORD id) { return ns && ns->_id == id; }

    // Appends the attribute that declares the namespace under the prefix that it has in the map.
    void writeDeclaration(cmnString& out, const xmlNamespaceMap& map) const;

    bool matchesKey(LPCWSTR key) const override { return SameText(getUri(), key); }
    LPCWSTR getKey() const override { return getUri(); }

  private:
    DWORD _id;
    xmlText _uri;
};

// Those that an element declares, in the order of its attributes.
using xmlDeclarations = std::vector<const xmlNamespace*>;

// Every namespace of one document. It outlives the reader or writer that works with it.
class xmlNamespaceTbl {
  public:
    explicit xmlNamespaceTbl(const xmlNamespaceSigs_t& sigs);

    // The namespace of that URI, new when the table has none; null when memory is short.
    const xmlNamespace* add(LPCWSTR uri);
    const xmlNamespace* find(LPCWSTR uri) const { return _byUri.find(uri); }
    const xmlNamespace* getNamespace(DWORD id) const { return id < getCount() ? _byId[id] : nullptr; }
    DWORD getCount() const { return static_cast<DWORD>(_byId.size()); }
    void reset();

    LPCWSTR getStandardPrefix(const xmlNamespace& ns) const;
    // A prefix for writing: the standard one, or one made from the namespace's number. Null when it does not fit.
    static LPCWSTR makePrefix(const xmlNamespaceTbl& table, const xmlNamespace& ns, WCHAR* buffer, size_t size);

  private:
    void addStandard();

    const xmlNamespaceSigs_t* m_sigs;
    cmnHash<xmlNamespace> _byUri;
    std::vector<const xmlNamespace*> _byId;
};

// What the open scopes hold, the innermost one last.
template <typename Item>
class xmlScopes {
  public:
    DWORD depth() const { return static_cast<DWORD>(_starts.size()); }
    void push() { _starts.push_back(_items.size()); }
    void add(Item item) {
        const auto lvl = static_cast<LONG>(depth()) - 1;
        CMN_ASSERT(lvl >= 0);
        _items.push_back(item);
    }
    // Gives up the innermost scope, its newest item first; false when none is open.
    template <typename GiveUp>
    bool pop(GiveUp giveUp) {
        if (_starts.empty()) return false;
        for (; _items.size() > _starts.back(); _items.pop_back())
            giveUp(_items.back());
        _starts.pop_back();
        return true;
    }

  private:
    std::vector<Item> _items;
    std::vector<size_t> _starts;  // of each scope, its first item
};

// The prefixes of a document that is being read. An inner declaration hides the outer ones until its scope is popped.
class xmlNamespaceHash {
  public:
    // The table's first namespace is mapped in advance, in a scope around the whole document.
    explicit xmlNamespaceHash(xmlNamespaceTbl& table);

    bool scopePush();
    bool scopePop();
    DWORD getDepth() const { return _scopes.depth(); }

    // Maps the prefix in the innermost scope. None, or an empty one, stands for the default namespace.
    const xmlNamespace* addMap(LPCWSTR prefix, LPCWSTR uri);
    bool addMap(LPCWSTR prefix, const xmlNamespace& ns);
    const xmlNamespace* findNamespace(LPCWSTR prefix) const;

    // Turns a name of the document into a qualified one. The first form takes prefix and local name apart, at the same
    // address when there is no prefix. Only elements use the default namespace.
    bool resolve(LPCWSTR prefix, LPCWSTR local, xmlName_t& name, bool useDefault, bool copy) const;
    bool resolve(LPCWSTR qualified, xmlName_t& name, bool useDefault, bool copy) const;

  private:
    class scopeTrack : public cmnHashNode<LPCWSTR> {
      public:
        static constexpr LPCSTR kClassName = "xmlNamespaceHash::scopeTrack";

        scopeTrack(LPCWSTR prefix, const xmlNamespace& ns);
        const xmlNamespace& getNamespace() const { return _namespace; }
        bool matchesKey(LPCWSTR key) const override { return SameText(getKey(), key); }
        LPCWSTR getKey() const override { return _prefix.get(); }

      private:
        xmlText _prefix;
        const xmlNamespace& _namespace;
    };

    xmlNamespaceTbl& _table;
    cmnHash<scopeTrack> _byPrefix;
    xmlScopes<const scopeTrack*> _scopes;
};

// The prefixes of a document that is being written: one for each namespace, whichever element declared it.
class xmlNamespaceMap {
  public:
    // Namespaces that are added to the table later cannot be mapped.
    explicit xmlNamespaceMap(const xmlNamespaceTbl& table);

    bool scopePush();
    bool scopePop();
    DWORD getDepth() const { return _scopes.depth() - 1; }  // how many elements are open

    bool addMap(LPCWSTR prefix, const xmlNamespace& ns);  // one that is not mapped yet
    bool isMapped(const xmlNamespace& ns) const {
        CMN_ASSERT(ns.getID() < m_map.size());
        return m_map[ns.getID()].has_value();
    }
    LPCWSTR getPrefix(const xmlNamespace& ns) const;  // null for the default namespace

  private:
    class scopeTrack {
      public:
        explicit scopeTrack(LPCWSTR prefix);
        LPCWSTR getPrefix() const { return _prefix.get(); }

      private:
        xmlText _prefix;
    };

    std::vector<std::optional<scopeTrack>> m_map;  // by the namespace's id
    xmlScopes<DWORD> _scopes;
};
