// A table of the attributes that an element may have, for consumers that want them checked and stored by one call.
#pragma once

#include "xml/xmlReader.h"

struct xmlAttributeDef_t {
    static constexpr DWORD noNamespace = 0xFFFFFFFF;
    enum Flag : DWORD { flagIgnored = 1 };  // accepted wherever it stands, and not looked at

    LPCWSTR name;
    DWORD namespaceId;
    DWORD bit;  // its place in the masks
    DWORD flags;
    ULONGLONG fieldOffset;  // where its handler stores it in the record of the caller
    // Raises an exception when the value is no good.
    void (*handler)(const xmlReader& reader, LPCWSTR value, void* field, void* context);
};

struct xmlAttributesDef_t {
    DWORD count;
    DWORD required;  // mask of the attributes that must be there
    const xmlAttributeDef_t* rows;

    // The mask tells which attributes were seen or, when required ones are missing, which those are.
    static bool parse(const xmlAttributesDef_t& definition, const xmlReader& reader, const xmlAttributes& attributes,
                      void* record, DWORD& seen, void* context);
};
