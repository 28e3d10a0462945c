// Globally unique identifiers: of classes, of interfaces, of whatever else needs a name that nobody else takes.
#pragma once

#include <cstdint>
#include <cstring>

typedef struct _GUID {
    uint32_t Data1;
    uint16_t Data2;
    uint16_t Data3;
    uint8_t Data4[8];
} GUID, IID, CLSID;

typedef const GUID& REFGUID;
typedef const IID& REFIID;
typedef const CLSID& REFCLSID;

inline bool operator==(REFGUID left, REFGUID right) { return std::memcmp(&left, &right, sizeof left) == 0; }
