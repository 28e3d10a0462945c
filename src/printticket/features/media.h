// Paper size, media type and input tray: of the pages, and of the sheets that covers, interleaves and page exceptions
// add. A sheet has them as the sub-features MediaSize, MediaType and InputBin of its own feature.
#pragma once

#include "printticket/devmode/media_mappers.h"
#include "printticket/document/PTDocument.h"

// Into the feature: every option without a holder, else the one that is chosen for this kind of sheet. Only page
// exceptions have a number n. True when the chosen paper is in the printer's list.
bool WriteMediaSizeOptions(PTDocument& document, const SchemaElement& feature, MediaFeatureKind kind,
                           const DevmodeHolder* holder, LONG n = 0);
void WriteMediaTypeOptions(PTDocument& document, const SchemaElement& feature, MediaFeatureKind kind,
                           const DevmodeHolder* holder, LONG n = 0);
void WriteInputBinOptions(PTDocument& document, const SchemaElement& feature, MediaFeatureKind kind,
                          const DevmodeHolder* holder, LONG n = 0);

// A kind of sheet, and the display names of its sub-features.
struct SheetMedium {
    MediaFeatureKind kind;
    DWORD sizeText, typeText, trayText;

    void writeSize(PTDocument& document, const SchemaElement& sheet, const DevmodeHolder* holder, LONG n = 0) const;
    void writeTypeAndTray(PTDocument& document, const SchemaElement& sheet, const DevmodeHolder* holder,
                          LONG n = 0) const;
};

// What a ticket says of a sheet's paper. A size of its own is in the settings then.
enum class SheetPaper { unnamed, likePages, ownSize, sizeMissing };
SheetPaper ReadSheetPaper(const SchemaElement& sheet, MediaFeatureKind kind, DevmodeHolder& holder);

// As a DEVMODE has them; none when the ticket names none.
std::optional<SHORT> ReadSheetMediaType(const PTDocument& document, const SchemaElement& sheet);
std::optional<SHORT> ReadSheetInputBin(const PTDocument& document, const SchemaElement& sheet);
