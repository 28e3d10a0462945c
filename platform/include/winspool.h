// The print spooler as its clients see it: printers, their drivers and data, forms, print processors.
//
// Calls that fill a buffer always report the bytes needed. The texts and device modes that a record points to lie in
// the same buffer. Printer data answers with its status, the other calls with FALSE and the last error.
#pragma once

#include <order_of_headers.h>
#include <windows.h>

#define PRINTER_ACCESS_ADMINISTER 0x4u
#define PRINTER_ACCESS_USE 0x8u
#define WRITE_DAC 0x40000u  // to change who has which access
#define PRINTER_ALL_ACCESS 0xF000Cu

#define PRINTER_ATTRIBUTE_SHARED 0x8u
#define PRINTER_ATTRIBUTE_LOCAL 0x40u
#define PRINTER_ATTRIBUTE_RAW_ONLY 0x1000u

typedef struct _PRINTER_DEFAULTSW {
    LPWSTR pDatatype;
    LPDEVMODEW pDevMode;
    DWORD DesiredAccess;
} PRINTER_DEFAULTSW, *LPPRINTER_DEFAULTSW;

typedef struct _PRINTER_INFO_2W {
    LPWSTR pServerName;  // null for a printer of this computer
    LPWSTR pPrinterName;
    LPWSTR pShareName;
    LPWSTR pPortName;
    LPWSTR pDriverName;
    LPWSTR pComment;
    LPWSTR pLocation;
    LPDEVMODEW pDevMode;  // null when none is stored
    LPWSTR pSepFile;
    LPWSTR pPrintProcessor;
    LPWSTR pDatatype;
    LPWSTR pParameters;
    PVOID pSecurityDescriptor;
    DWORD Attributes;
    DWORD Priority;
    DWORD DefaultPriority;
    DWORD StartTime;  // minutes after midnight, UTC
    DWORD UntilTime;
    DWORD Status;
    DWORD cJobs;
    DWORD AveragePPM;
} PRINTER_INFO_2W;
static_assert(sizeof(PRINTER_INFO_2W) == 136);

typedef struct _PRINTER_DEFAULTSA {
    LPSTR pDatatype;
    LPDEVMODEA pDevMode;
    DWORD DesiredAccess;
} PRINTER_DEFAULTSA, *LPPRINTER_DEFAULTSA;

typedef struct _PRINTER_INFO_2A {
    LPSTR pServerName;
    LPSTR pPrinterName;
    LPSTR pShareName;
    LPSTR pPortName;
    LPSTR pDriverName;
    LPSTR pComment;
    LPSTR pLocation;
    LPDEVMODEA pDevMode;
    LPSTR pSepFile;
    LPSTR pPrintProcessor;
    LPSTR pDatatype;
    LPSTR pParameters;
    PVOID pSecurityDescriptor;
    DWORD Attributes;
    DWORD Priority;
    DWORD DefaultPriority;
    DWORD StartTime;
    DWORD UntilTime;
    DWORD Status;
    DWORD cJobs;
    DWORD AveragePPM;
} PRINTER_INFO_2A;
static_assert(sizeof(PRINTER_INFO_2A) == 136);

typedef struct _PRINTER_INFO_8W {
    LPDEVMODEW pDevMode;  // the printer's default for all users
} PRINTER_INFO_8W;

typedef struct _DRIVER_INFO_3W {
    DWORD cVersion;
    LPWSTR pName;
    LPWSTR pEnvironment;
    LPWSTR pDriverPath;  // the render module
    LPWSTR pDataFile;
    LPWSTR pConfigFile;  // the user-interface module
    LPWSTR pHelpFile;
    LPWSTR pDependentFiles;  // a list: each ends with a NUL, one more ends the list
    LPWSTR pMonitorName;
    LPWSTR pDefaultDataType;
} DRIVER_INFO_3W;
static_assert(sizeof(DRIVER_INFO_3W) == 80);

#define FORM_USER 0u
#define FORM_BUILTIN 1u
#define FORM_PRINTER 2u

typedef struct _FORM_INFO_1W {
    DWORD Flags;
    LPWSTR pName;
    SIZEL Size;  // 0.001 mm
    RECTL ImageableArea;
} FORM_INFO_1W;
static_assert(sizeof(FORM_INFO_1W) == 40);

typedef struct _PRINTPROCESSOR_INFO_1W {
    LPWSTR pName;
} PRINTPROCESSOR_INFO_1W;

// Types and actions of bidirectional communication; bidispl.h has the interfaces.
typedef enum { BIDI_NULL, BIDI_INT, BIDI_FLOAT, BIDI_BOOL, BIDI_STRING, BIDI_TEXT, BIDI_ENUM, BIDI_BLOB } BIDI_TYPE;
#define BIDI_ACTION_GET_ALL TEXT("GetAll")

// Named values that the print system and a driver hand each other.
typedef enum { kPropertyTypeString = 1, kPropertyTypeInt32 = 2, kPropertyTypeBuffer = 10 } EPrintPropertyType;

typedef struct {
    EPrintPropertyType ePropertyType;
    union {
        PWSTR propertyString;
        LONG propertyInt32;
        struct {
            DWORD cbBuf;
            LPVOID pBuf;
        } propertyBlob;
    } value;
} PrintPropertyValue;

typedef struct {
    WCHAR* propertyName;
    PrintPropertyValue propertyValue;
} PrintNamedProperty;

typedef struct {
    ULONG numberOfProperties;
    PrintNamedProperty* propertiesCollection;
} PrintPropertiesCollection;

extern "C" {

// Without defaults, or without an access in them, the handle may print and read.
BOOL WINAPI OpenPrinterW(LPWSTR name, LPHANDLE printer, LPPRINTER_DEFAULTSW defaults);
BOOL WINAPI OpenPrinterA(LPSTR name, LPHANDLE printer, LPPRINTER_DEFAULTSA defaults);
BOOL WINAPI ClosePrinter(HANDLE printer);

BOOL WINAPI GetPrinterW(HANDLE printer, DWORD level, LPBYTE information, DWORD size, LPDWORD needed);
BOOL WINAPI GetPrinterA(HANDLE printer, DWORD level, LPBYTE information, DWORD size, LPDWORD needed);
BOOL WINAPI SetPrinterW(HANDLE printer, DWORD level, LPBYTE information, DWORD command);
BOOL WINAPI GetPrinterDriverW(HANDLE printer, LPWSTR environment, DWORD level, LPBYTE information, DWORD size,
                              LPDWORD needed);

// Asks the printer's driver. With a mode of 0 the result is the size of its device modes, otherwise IDOK; below 0 when
// it fails.
LONG WINAPI DocumentPropertiesA(HWND owner, HANDLE printer, LPSTR name, PDEVMODEA output, PDEVMODEA input, DWORD mode);

DWORD WINAPI GetPrinterDataW(HANDLE printer, LPWSTR name, LPDWORD type, LPBYTE data, DWORD size, LPDWORD needed);
DWORD WINAPI SetPrinterDataW(HANDLE printer, LPWSTR name, DWORD type, LPBYTE data, DWORD size);
DWORD WINAPI DeletePrinterDataW(HANDLE printer, LPWSTR name);
DWORD WINAPI SetPrinterDataExW(HANDLE printer, LPCWSTR key, LPCWSTR name, DWORD type, LPBYTE data, DWORD size);
DWORD WINAPI DeletePrinterDataExW(HANDLE printer, LPCWSTR key, LPCWSTR name);

BOOL WINAPI EnumFormsW(HANDLE printer, DWORD level, LPBYTE forms, DWORD size, LPDWORD needed, LPDWORD returned);
BOOL WINAPI AddFormW(HANDLE printer, DWORD level, LPBYTE form);
BOOL WINAPI DeleteFormW(HANDLE printer, LPWSTR name);

BOOL WINAPI EnumPrintProcessorsW(LPWSTR server, LPWSTR environment, DWORD level, LPBYTE processors, DWORD size,
                                 LPDWORD needed, LPDWORD returned);
BOOL WINAPI AddPrintProcessorW(LPWSTR server, LPWSTR environment, LPWSTR path, LPWSTR name);

}  // extern "C"
