// Names, attributes and lists of attributes, as the reader delivers them and the writer takes them.
#pragma once

#include <vector>

#include "pal/portable/pal.h"
#include "pal/text.h"

class cmnString;
class xmlNamespace;
class xmlNamespaceMap;

// Equal texts, or none on both sides.
inline bool SameText(LPCWSTR left, LPCWSTR right) {
    if (!left || !right) return left == right;
    for (; *left == *right; ++left, ++right) {
        if (!*left) return true;
    }
    return false;
}

// A text that stays with whoever gave it, or a copy of one's own.
class xmlText {
  public:
    LPCWSTR get() const { return _text; }
    // False when there is no memory for the copy; there is no text then.
    bool set(LPCWSTR text, bool copy) {
        _copy.reset(copy ? palWcsdup(text) : nullptr);
        _text = copy ? _copy.get() : text;
        return _text || !text;
    }

  private:
    LPCWSTR _text = nullptr;
    PalBlock<WCHAR> _copy;
};

class xmlName_t {
  public:
    bool init(LPCWSTR name, const xmlNamespace* ns, bool copy);
    bool setName(LPCWSTR name, bool copy);
    LPCWSTR getName() const { return _name.get(); }
    const xmlNamespace* getNamespace() const { return _namespace; }

    // Empties the record and frees what it owns.
    bool clear();
    void release() { _name.set(nullptr, false); }

    // Appends the name with the prefix that its namespace has in the map.
    void writeQualified(cmnString& out, const xmlNamespaceMap& map) const;

  private:
    xmlText _name;
    const xmlNamespace* _namespace = nullptr;
};

class xmlAttribute_t : public xmlName_t {
  public:
    bool init(LPCWSTR name, const xmlNamespace* ns, LPCWSTR value, bool copyName, bool copyValue);
    bool setValue(LPCWSTR value, bool copy);
    LPCWSTR getValue() const { return _value.get(); }
    void release();

  private:
    xmlText _value;
};

// The slots are kept when the list is emptied, so that reading an element allocates nothing.
class xmlAttributes {
  public:
    explicit xmlAttributes(DWORD capacity);
    xmlAttributes(const xmlAttributes& source, bool copyNames, bool copyValues);

    bool grow(DWORD count);
    // Both hand out the new attribute, which moves when the list grows.
    xmlAttribute_t* add(LPCWSTR name, const xmlNamespace* ns, LPCWSTR value, bool copyName, bool copyValue);
    xmlAttribute_t* add(const xmlName_t& name, LPCWSTR value, bool copyName, bool copyValue);

    // The first one of that name in exactly that namespace, or in none.
    const xmlAttribute_t* find(const xmlName_t& name) const;
    const xmlAttribute_t* findByName(LPCWSTR name, const xmlNamespace* ns) const;

    DWORD getCount() const { return _count; }
    const xmlAttribute_t& getAt(DWORD index) const { return _slots[index]; }
    void clear();

  private:
    std::vector<xmlAttribute_t> _slots;
    DWORD _count = 0;
};
