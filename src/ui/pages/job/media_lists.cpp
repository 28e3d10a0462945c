/*
 * Puts the catalogue's media into a list or combo box and turns its selection back into a medium.
 * Each medium's item carries its catalogue index as item data, so the entry "(same as the body)"
 * can come and go on top without upsetting the link to the catalogue. Names are matched against
 * the item texts, while descriptions are built from the index alone.
 */
#include "ui/pages/job/media_lists.h"

#include "controller/facade/media_catalogue.h"
#include "ids/page_texts.h"

namespace {

constexpr size_t kLongestDescription = 256;

WideText SizeText(Dialog page, LONG index) {
    const MediaSizeLabel size = UiGetMediaSizeText(index);
    if (size.millimetres) return size.text + TEXT(" ") + page.plainString(IDS_MILLIMETRE_SIGN);
    return size.text + page.plainString(IDS_INCH_SIGN);
}

DWORD SidesString(DWORD sides) {
    if (sides == MediaSides::one) return IDS_MEDIUM_ONE_SIDE;
    return sides == MediaSides::two ? IDS_MEDIUM_TWO_SIDES : IDS_MEDIUM_NOT_PRINTABLE;
}

WideText YesOrNo(Dialog page, DWORD propertyString, bool yes) {
    return page.plainString(propertyString) + TEXT(": ") + page.plainString(yes ? IDS_MEDIUM_YES : IDS_MEDIUM_NO);
}

}  // namespace

void FillMediaList(const ItemList& list) {
    // This also removes the entry "(same as the body)", so SetNoneEntry has to come after the
    // filling.
    list.clear();
    const LONG count = UiGetMediaCount();
    for (LONG index = 0; index < count; ++index)
        list.add(UiGetMediaName(index), index);
    list.select(0);
}

bool HasNoneEntry(const ItemList& list) { return list.count() > 0 && list.itemData(0) == MediumChoice::kNone; }

void SetNoneEntry(Dialog page, const ItemList& list, bool present) {
    // Without this test a second call would insert the entry twice, or remove the first real
    // medium.
    if (present == HasNoneEntry(list)) return;
    if (present)
        list.insert(0, page.plainString(IDS_SAME_AS_BODY), MediumChoice::kNone);
    else
        list.remove(0);
}

int FindMedium(const ItemList& list, WideView name) {
    if (name.empty()) return 0;
    std::optional<int> firstLonger;
    const int count = list.count();
    // The entry on top is passed over, as its text is no medium's name. An exact match further
    // down beats an earlier, longer one: for "A4", the items "A4 plain" and "A4" give the second.
    for (int item = HasNoneEntry(list) ? 1 : 0; item < count; ++item) {
        const WideText text = list.itemText(item);
        if (text == name) return item;
        if (!firstLonger && text.starts_with(name)) firstLonger = item;
    }
    return firstLonger.value_or(0);
}

std::optional<MediumChoice> SelectedMedium(const ItemList& list) {
    if (list.selection() == ItemList::kNone) return std::nullopt;
    // Otherwise the entry's own caption would be taken for the name of a medium.
    if (list.selectedData() == MediumChoice::kNone) return MediumChoice{};
    return MediumChoice{list.selectedData(), list.selectedText()};
}

WideText DescribeMedium(Dialog page, LONG index) {
    if (index < 0 || index >= UiGetMediaCount()) return {};
    const WideText details[] = {
        UiGetMediaColor(index),
        UiGetMediaWeight(index) + TEXT(" gsm"),
        UiGetMediaType(index),
        page.plainString(SidesString(UiGetMediaSides(index))),
        YesOrNo(page, IDS_MEDIUM_PRECOLLATED, UiGetMediaPrecollated(index)),
        YesOrNo(page, IDS_MEDIUM_PUNCHABLE, UiGetMediaPunchable(index)),
    };
    WideText description = SizeText(page, index);
    for (const WideText& detail : details)
        description += TEXT(", ") + detail;
    return description.substr(0, kLongestDescription);
}
