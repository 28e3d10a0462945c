/*
 * Looks up the media of the loaded catalogue by index and prepares some of the values for display.
 * Most calls go straight to the controller, which holds the catalogue and remembers its path.
 * Weight and size become text here, and sizes lose decimals that say nothing. Since the entries
 * belong to the loaded catalogue, an index is to be taken afresh after UiLoadMediaCatalogue.
 */
#include "controller/facade/media_catalogue.h"

#include <string>

#include "controller/facade/current_controller.h"
#include "pal/decimal_text.h"

namespace {

// "11.00" is shown as "11" and "8.50" as "8.5". After ".0" one more decimal counts; other texts stay whole.
WideText WithoutIdleZeros(WideView number) {
    const size_t point = number.find('.');
    // The difference counts the point too, so "8.5" gives 2 and is returned whole. From here on
    // two characters are sure to follow the point, which the next line relies on.
    if (point == number.npos || number.size() - point < 3) return WideText(number);
    const WCHAR tenths = number[point + 1], hundredths = number[point + 2];
    // Zero does not count, and neither does a character that is no digit; such a text falls
    // through to the last line unchanged.
    const auto counts = [](WCHAR digit) { return digit >= '1' && digit <= '9'; };
    if (tenths == '0' && hundredths == '0') return WideText(number.substr(0, point));
    if (counts(tenths) && hundredths == '0') return WideText(number.substr(0, point + 2));
    // Here "8.0625" becomes "8.06": the zero has to stay, because the digit after it counts.
    if (tenths == '0' && counts(hundredths)) return WideText(number.substr(0, point + 3));
    return WideText(number);
}

}  // namespace

CatalogueLoad UiLoadMediaCatalogue(WideView path) {
    const bool loaded = CallController(&TKV_Controller::loadMediaCatalogue, path, true);
    return loaded ? CatalogueLoad::loaded : CatalogueLoad::failed;
}

LONG UiGetMediaStatus() { return CallController(&TKV_Controller::getMediaStatus); }
WideText UiGetCataloguePath() { return CallController(&TKV_Controller::getCataloguePath); }

std::optional<WideText> UiGetRememberedCataloguePath() {
    return CallController(&TKV_Controller::getRememberedCataloguePath);
}

void UiRememberCatalogue(WideView path) { CallController(&TKV_Controller::rememberCatalogue, path); }

LONG UiGetMediaCount() { return CallController(&TKV_Controller::getMediaCount); }
WideText UiGetMediaName(LONG index) { return CallController(&TKV_Controller::getMediaName, index); }
WideText UiGetMediaColor(LONG index) { return CallController(&TKV_Controller::getMediaColor, index); }
WideText UiGetMediaType(LONG index) { return CallController(&TKV_Controller::getMediaType, index); }
DWORD UiGetMediaSides(LONG index) { return AskControllerOr(MediaSides::two, &TKV_Controller::getMediaSides, index); }
bool UiGetMediaPrecollated(LONG index) { return CallController(&TKV_Controller::getMediaPrecollated, index); }
bool UiGetMediaPunchable(LONG index) { return AskControllerOr(true, &TKV_Controller::getMediaPunchable, index); }

WideText UiGetMediaWeight(LONG index) {
    // The controller is asked for directly, so that none gives an empty text. A fallback of 0
    // would be turned into "0" and shown as a weight.
    const TKV_Controller* controller = CurrentController();
    return controller ? DecimalText(static_cast<LONG>(controller->getMediaWeight(index))) : WideText();
}

MediaSizeLabel UiGetMediaSizeText(LONG index) {
    const TKV_Controller* controller = CurrentController();
    if (!controller) return {};
    const auto [width, height, millimetres] = controller->getMediaSizeText(index);
    // A height that begins with the point is kept as it is. Trimmed, ".50" would become ".5" and
    // ".00" would vanish altogether.
    return {WithoutIdleZeros(width) + TEXT(" x ") + (height.starts_with('.') ? height : WithoutIdleZeros(height)),
            millimetres};
}

SheetSize<float> UiGetMediaSizeInches(LONG index) {
    // The fallback is a real sheet, so a caller that divides by a side or scales to it does not
    // meet 0 without a controller.
    return AskControllerOr(kLetterInches, &TKV_Controller::getMediaSizeInches, index);
}

// Nothing in the driver calls what follows.
LONG UiGetStandardPaperCount() { return CallController(&TKV_Controller::getStandardPaperCount); }
StandardPaperRecord UiGetStandardPaper(LONG index) {
    constexpr StandardPaperRecord kNone{.stringId = 1, .code = 0, .width = 0, .height = 0, .offered = false};
    return AskControllerOr(kNone, &TKV_Controller::getStandardPaper, index);
}
// Going through UiGetStandardPaper gives this function the same fallback, string 1.
UINT UiGetStandardPaperStringId(LONG index) { return UiGetStandardPaper(index).stringId; }
// This is a static function of the class, so it answers without a controller too.
PpdPaperSize UiGetPpdPaperSize(LONG index) { return TKV_Controller::getPpdPaperSize(index); }
