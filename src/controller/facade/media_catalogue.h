// The media that the print shop has, by their index in the catalogue. Without a controller there are none, and a
// function returns what is said after "else", otherwise 0, false or an empty text.
//
//     for (LONG index = 0; index < UiGetMediaCount(); ++index)
//         list.add(UiGetMediaName(index));
#pragma once

#include <optional>

#include "controller/controller_records.h"

// A catalogue that loads is remembered for the printer, and UiTestAndClearChanged tells the other pages of it.
enum class CatalogueLoad { loaded, failed };
[[nodiscard]] CatalogueLoad UiLoadMediaCatalogue(WideView path);  // else failed
LONG UiGetMediaStatus();                                          // not 0 when the last catalogue could not be loaded
WideText UiGetCataloguePath();
std::optional<WideText> UiGetRememberedCataloguePath();
void UiRememberCatalogue(WideView path);  // without loading it; an empty path stands for none

LONG UiGetMediaCount();
WideText UiGetMediaName(LONG index);
WideText UiGetMediaColor(LONG index);
WideText UiGetMediaType(LONG index);
WideText UiGetMediaWeight(LONG index);  // "80": grams per square metre
DWORD UiGetMediaSides(LONG index);      // MediaSides; else two
bool UiGetMediaPrecollated(LONG index);
bool UiGetMediaPunchable(LONG index);  // else true

struct MediaSizeLabel {
    WideText text;  // "8.5 x 11"
    bool millimetres = false;
};
MediaSizeLabel UiGetMediaSizeText(LONG index);
SheetSize<float> UiGetMediaSizeInches(LONG index);  // in millimetres where the size list has it so; else 8.5 x 11

// Nothing in the driver calls what follows.
// Papers that a PPD file would offer. None is read: the count is 0, and any index stands for Letter.
LONG UiGetStandardPaperCount();
StandardPaperRecord UiGetStandardPaper(LONG index);  // else one that is not offered, with code 0 and string 1
UINT UiGetStandardPaperStringId(LONG index);         // else 1
PpdPaperSize UiGetPpdPaperSize(LONG index);
