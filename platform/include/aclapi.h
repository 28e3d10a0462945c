// Access lists entry by entry. Calls return an error, and blocks that the caller frees with LocalFree.
#pragma once

#include <order_of_headers.h>
#include <securitybaseapi.h>

#define SUB_CONTAINERS_AND_OBJECTS_INHERIT 3u

typedef enum _ACCESS_MODE { GRANT_ACCESS = 1 } ACCESS_MODE;
typedef enum _MULTIPLE_TRUSTEE_OPERATION { NO_MULTIPLE_TRUSTEE } MULTIPLE_TRUSTEE_OPERATION;
typedef enum _TRUSTEE_FORM { TRUSTEE_IS_SID } TRUSTEE_FORM;
typedef enum _TRUSTEE_TYPE { TRUSTEE_IS_UNKNOWN } TRUSTEE_TYPE;

typedef struct _TRUSTEE_W {
    struct _TRUSTEE_W* pMultipleTrustee;
    MULTIPLE_TRUSTEE_OPERATION MultipleTrusteeOperation;
    TRUSTEE_FORM TrusteeForm;
    TRUSTEE_TYPE TrusteeType;
    LPWSTR ptstrName;  // the security identifier, in this form
} TRUSTEE_W;

typedef struct _EXPLICIT_ACCESS_W {
    DWORD grfAccessPermissions;
    ACCESS_MODE grfAccessMode;
    DWORD grfInheritance;
    TRUSTEE_W Trustee;
} EXPLICIT_ACCESS_W, *PEXPLICIT_ACCESS_W;

extern "C" {
DWORD WINAPI GetExplicitEntriesFromAclW(PACL list, ULONG* count, PEXPLICIT_ACCESS_W* entries);
DWORD WINAPI SetEntriesInAclW(ULONG count, PEXPLICIT_ACCESS_W entries, PACL oldList, PACL* newList);
}  // extern "C"
