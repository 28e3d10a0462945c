#include "ui/pages/summary/exception_texts.h"

#include <algorithm>

#include "controller/facade/job_settings.h"
#include "controller/facade/page_exceptions.h"
#include "ids/page_texts.h"
#include "pal/decimal_text.h"

namespace {

// An insert stands at each page of its range.
constexpr ValueName kCaptionsOfOnePage[] = {
    {PageFeature::medium, IDS_PAGE_ON_OTHER_MEDIUM},
    {PageFeature::insertBefore, IDS_INSERT_BEFORE},
    {PageFeature::insertAfter, IDS_INSERT_AFTER},
};
constexpr ValueName kCaptions[] = {
    {PageFeature::output, IDS_OUTPUT},
    {PageFeature::medium, IDS_PAGES_ON_OTHER_MEDIUM},
    {PageFeature::insertBefore, IDS_BEFORE_EACH},
    {PageFeature::insertAfter, IDS_AFTER_EACH},
    {PageFeature::plex, IDS_PRINT_MODE},
    {PageFeature::side, IDS_SIDE},
    {PageFeature::punch, IDS_PUNCHING},
    {PageFeature::chapterStart, IDS_CHAPTER},
    {PageFeature::rotation, IDS_ROTATION},
    {PageFeature::imageShift, IDS_IMAGE_SHIFT},
};

constexpr ValueName kSubsetOutputs[] = {
    {Destination::top, IDS_TOP_TRAY},
    {Destination::stapler, IDS_STAPLER},
    {Destination::stacker, IDS_STACKER},
    {Destination::bookmaker, IDS_BOOKMAKER},
    {Destination::postprocessor, IDS_POSTPROCESSOR},
};
static_assert(Destination::last == Destination::wireCombBinder, "the new output needs its name");
constexpr std::span kInsertOutputs = std::span(kSubsetOutputs).first<3>();

constexpr ValueName kStaples[] = {
    {Staple::front, IDS_STAPLE_FRONT},
    {Staple::back, IDS_STAPLE_BACK},
    {Staple::both, IDS_STAPLE_BOTH},
    {Staple::saddle, IDS_STAPLE_SADDLE},
};
constexpr ValueName kSides[] = {
    {Sides::oneSided, IDS_SIMPLEX},
    {Sides::longEdge, IDS_DUPLEX},
    {Sides::shortEdge, IDS_TUMBLE},
};
constexpr ValueName kSheetSides[] = {{SheetSide::front, IDS_FRONT}, {SheetSide::back, IDS_BACK}};

WideText Listed(std::span<const float> lengths) {
    WideText text;
    for (const float length : lengths)
        text += (text.empty() ? TEXT("") : TEXT(", ")) + TwoDecimalsText(length);
    return text;
}

}  // namespace

std::vector<RangeItem> ItemsOfRange(LONG range) {
    std::vector<RangeItem> items;
    for (LONG item = 0, count = UiGetPageRangeItemCount(range); item < count; ++item)
        items.push_back(UiGetPageRangeItem(range, item));
    return items;
}

std::optional<DWORD> FindItemValue(std::span<const RangeItem> items, DWORD itemId) {
    const auto found = std::ranges::find(items, itemId, &RangeItem::id);
    return found == items.end() ? std::nullopt : std::optional(found->value);
}

WideText MediumOfRange(LONG range) {
    const WideText medium = UiGetPageRangeSetting(range).text;
    return medium.empty() ? UiGetJobSettingsText(Setting::bodyMedium) : medium;
}

WideText PageSpanText(PageSpan pages) {
    const WideText first = DecimalText(pages.firstPage);
    return pages.firstPage == pages.lastPage ? first : first + TEXT("..") + DecimalText(pages.lastPage);
}

DWORD ExceptionCaptionId(DWORD itemId, PageSpan pages) {
    const DWORD ofRange = NameIdOf(itemId, kCaptions, 0);
    return pages.firstPage == pages.lastPage ? NameIdOf(itemId, kCaptionsOfOnePage, ofRange) : ofRange;
}

DWORD ExceptionValueId(RangeItem item) {
    switch (item.id) {
        case PageFeature::output:
            return NameIdOf(item.value, kSubsetOutputs, IDS_AS_JOB);
        case PageFeature::insertBefore:
        case PageFeature::insertAfter:
            return NameIdOf(item.value, kInsertOutputs, IDS_AS_JOB);
        case PageFeature::plex:
            return NameIdOf(item.value, kSides, IDS_AS_JOB);
        case PageFeature::side:
            return NameIdOf(item.value, kSheetSides, IDS_AS_JOB);
        case PageFeature::punch:
            return item.value != 0 ? IDS_PUNCHED : IDS_NOT_PUNCHED;
        case PageFeature::chapterStart:
            return item.value == 1 ? IDS_CHAPTER_START : IDS_NO_CHAPTER;
        case PageFeature::rotation:
            return item.value == Rotation::by180 ? IDS_ROTATION_180 : IDS_AS_JOB;
    }
    return 0;
}

DWORD SubsetStapleId(std::span<const RangeItem> items) {
    if (FindItemValue(items, PageFeature::output) != DWORD{Destination::stapler}) return 0;
    return NameIdOf(FindItemValue(items, PageFeature::staple).value_or(Staple::none), kStaples, IDS_STAPLE_NONE);
}

WideText FrontAndBackText(Dialog page, std::span<const float> lengths) {
    const size_t half = lengths.size() / 2;
    return page.plainString(IDS_FRONT) + TEXT(": ") + Listed(lengths.first(half)) + TEXT("  ") +
           page.plainString(IDS_BACK) + TEXT(": ") + Listed(lengths.last(half));
}

WideText ShiftOffsetsText(Dialog page, const std::array<float, 4>& offsets) {
    return FrontAndBackText(page, offsets) + TEXT(" pt");
}

WideText TwoDecimalsText(float number) {
    WCHAR text[48];  // the largest float has 39 digits
    StringCchPrintfW(text, std::size(text), TEXT("%.2f"), static_cast<double>(number));
    return WideView(text) == TEXT("-0.00") ? text + 1 : text;
}

DWORD NameIdOf(DWORD value, std::span<const ValueName> names, DWORD otherwise) {
    const auto found = std::ranges::find(names, value, &ValueName::value);
    return found == names.end() ? otherwise : found->stringId;
}
