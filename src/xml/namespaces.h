// The namespaces of everything that the driver reads and writes, for readers, writers, samples and tests alike.
#pragma once

#include "pal/win32.h"

// QIR_NAMESPACE_HOST, the host of the driver's own namespaces, is a setting of the build: descriptions and tickets
// carry it, and one that names another host is not understood.
#define PRINT_SCHEMA_HOST "http://schemas.microsoft.com"

namespace uri {

inline constexpr WCHAR xmlSchema[] = TEXT("http://www.w3.org/2001/XMLSchema");
inline constexpr WCHAR xmlSchemaInstance[] = TEXT("http://www.w3.org/2001/XMLSchema-instance");

// Printer descriptions: the public vocabulary and the driver's additions to it.
inline constexpr WCHAR upd[] = TEXT("http://www.pwg.org/schemas/upd/2.0/");
inline constexpr WCHAR privateUpd[] = TEXT(QIR_NAMESPACE_HOST) TEXT("/upd/2.0/");

// Print tickets: the public vocabularies, the driver's own, and that of a printer whose description names none.
inline constexpr WCHAR printSchemaFramework[] =
    TEXT(PRINT_SCHEMA_HOST) TEXT("/windows/2003/08/printing/printschemaframework");
inline constexpr WCHAR printSchemaKeywords[] =
    TEXT(PRINT_SCHEMA_HOST) TEXT("/windows/2003/08/printing/printschemakeywords");
inline constexpr WCHAR xpsDocumentWriter[] =
    TEXT(PRINT_SCHEMA_HOST) TEXT("/windows/2006/06/printing/printschemakeywords/microsoftxpsdocumentwriter");
inline constexpr WCHAR privateTicket[] = TEXT(QIR_NAMESPACE_HOST) TEXT("/ptpc/2006/1");
inline constexpr WCHAR defaultPrinterTicket[] = TEXT(QIR_NAMESPACE_HOST) TEXT("/ptpc/oem/2006/1");

}  // namespace uri
