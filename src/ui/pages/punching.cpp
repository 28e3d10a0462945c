#include "ui/pages/punching.h"

#include <algorithm>

#include "controller/facade/job_settings.h"
#include "controller/facade/page_exceptions.h"
#include "ids/finishing_page.h"
#include "ids/page_texts.h"
#include "ui/framework/controls/lists.h"
#include "ui/framework/message_dialog.h"
#include "ui/pages/summary/exception_texts.h"

namespace {

// The printer knows a pattern of holes by its number.
struct PunchPresetEntry {
    DWORD stringId;
    LONG pattern;
};
constexpr PunchPresetEntry kPresets[] = {
    {IDS_PUNCH_2_HOLES, 2},       {IDS_PUNCH_3_HOLES, 3},       {IDS_PUNCH_4_HOLES, 4},
    {IDS_PUNCH_PATTERN_64, 64},   {IDS_PUNCH_PATTERN_65, 65},   {IDS_PUNCH_PATTERN_128, 128},
    {IDS_PUNCH_PATTERN_129, 129}, {IDS_PUNCH_PATTERN_136, 136}, {IDS_PUNCH_PATTERN_137, 137},
    {IDS_PUNCH_PATTERN_144, 144}, {IDS_PUNCH_PATTERN_145, 145}, {IDS_PUNCH_CUSTOM, 255},
};
constexpr DWORD kLongestNumber = 5;

constexpr struct CoverBox {
    int id;
    DWORD cover, punch;  // settings
} kCovers[] = {
    {IDC_PUNCH_FRONT_COVER, Setting::frontCover, Setting::frontCoverPunch},
    {IDC_PUNCH_BACK_COVER, Setting::backCover, Setting::backCoverPunch},
};

// A row of the range list. Its pages would not do to find the range again: an insert may lie within another medium.
struct RangeMarkEntry {
    LONG range;
    bool isPunched;
};
constexpr int kMarkColumn = 2;

struct PunchingState {
    std::vector<PunchPresetEntry> presets;  // the last one takes any pattern that the others lack
    std::vector<RangeMarkEntry> rows;
};

LONG PatternInForce() { return static_cast<LONG>(UiGetPunchValue()); }
bool IsPunched() { return PatternInForce() != 0; }

// The ranges

bool HasRow(std::span<const RangeItem> items) {
    return std::ranges::all_of(
        items, [](const RangeItem& item) { return IsSubstitution(item.id) || item.id == PageFeature::punch; });
}

WideText MarkText(Dialog page, bool isPunched) { return page.plainString(isPunched ? IDS_PUNCHED : IDS_NOT_PUNCHED); }

void FinishingPageSetUpRangeList(Dialog page) {
    const LONG width = UiRoomForColumns(page, IDC_PUNCH_RANGES);
    const LONG pages = width / 4;
    const LONG setting = (width - pages) / 3 * 2;
    page.listView(IDC_PUNCH_RANGES)
        .setColumns({{page.plainString(IDS_COLUMN_PAGES), pages},
                     {page.plainString(IDS_COLUMN_SETTING), setting},
                     {page.plainString(IDS_PUNCHING), width - pages - setting}});
}

void FinishingPageFillRangeList(Dialog page) {
    const ListView list = page.listView(IDC_PUNCH_RANGES);
    std::vector<RangeMarkEntry>& rows = page.state<PunchingState>().rows;
    list.clear();
    rows.clear();
    for (LONG range = 0, count = UiGetPageRangeCount(); range < count; ++range) {
        const std::vector<RangeItem> items = ItemsOfRange(range);
        if (!HasRow(items)) continue;
        const PageSpan pages = UiGetPageRange(range);
        const auto sheet = std::ranges::find_if(items, IsSubstitution, &RangeItem::id);
        const DWORD captionId = sheet == items.end() ? 0 : ExceptionCaptionId(sheet->id, pages);
        const bool isPunched = FindItemValue(items, PageFeature::punch).value_or(0) != 0;
        rows.push_back({range, isPunched});
        list.addRow({PageSpanText(pages), page.plainString(captionId), MarkText(page, isPunched)});
    }
}

void FinishingPageUpdateRangeList(Dialog page) {
    page.enable({IDC_PUNCH_RANGES_LABEL, IDC_PUNCH_RANGES, IDC_PUNCH_RANGE_MARK},
                IsPunched() && UiGetPageRangeCount() > 0);
    FinishingPageFillRangeList(page);
}

enum class RangeMark { show, apply };  // the check box follows the selected rows, or they follow it

void FinishingPageOnRangeMark(Dialog page, RangeMark action) {
    const ListView list = page.listView(IDC_PUNCH_RANGES);
    const Control box = page[IDC_PUNCH_RANGE_MARK];
    const bool isChecked = box.isChecked();  // read once: a cell's new text may notify, and the box follows the rows
    LONG conflict = 0;
    for (const int row : list.selectedRows()) {
        RangeMarkEntry& entry = page.state<PunchingState>().rows.at(row);
        if (action == RangeMark::show) {
            box.check(entry.isPunched);
            continue;
        }
        if (const LONG refused = isChecked ? UiCheckHolesInPageRange(entry.range) : 0) {
            conflict = refused;
            continue;
        }
        entry.isPunched = isChecked;
        list.setCell(row, kMarkColumn, MarkText(page, entry.isPunched));
        UiSetPageRangeItem(entry.range, PageFeature::punch, entry.isPunched ? UiGetPunchValue() : 0);
    }
    if (conflict == 0) return;
    UiShowMessageText(page, page.string(conflict));
    FinishingPageOnRangeMark(page, RangeMark::show);
}

// The settings controller has marked those that can be punched like the job. Here they get its pattern.
void FinishingPageMarkAllRanges() {
    for (LONG range = 0, count = UiGetPageRangeCount(); range < count; ++range)
        if (FindItemValue(ItemsOfRange(range), PageFeature::punch).value_or(0) != 0)
            UiSetPageRangeItem(range, PageFeature::punch, UiGetPunchValue());
}

// The pattern

void FinishingPageFillPunchPresets(Dialog page) {
    page.state<PunchingState>().presets.assign(std::begin(kPresets), std::end(kPresets));
    for (const PunchPresetEntry& preset : kPresets)
        page.listBox(IDC_PUNCH_PRESETS).add(page.plainString(preset.stringId));
}

// While the job is not punched, the one that it would get.
void ShowPattern(Dialog page) {
    const LONG pattern = static_cast<LONG>(UiGetUsualPunchValue());
    std::vector<PunchPresetEntry>& presets = page.state<PunchingState>().presets;
    const auto preset = std::ranges::find(presets.begin(), presets.end() - 1, pattern, &PunchPresetEntry::pattern);
    preset->pattern = pattern;
    page.listBox(IDC_PUNCH_PRESETS).select(static_cast<int>(preset - presets.begin()));
    page[IDC_PUNCH_NUMBER].setNumber(pattern);
}

void ShowCover(Dialog page, const CoverBox& box) {
    const bool canBePunched = IsPunched() && UiGetFeature(box.cover) != Cover::none;
    page[box.id].enable(canBePunched);
    page[box.id].check(canBePunched && UiGetFeature(box.punch) == 1);
}

void FinishingPageEnablePunch(Dialog page) {
    page.enable({IDC_PUNCH_PRESETS_LABEL, IDC_PUNCH_PRESETS, IDC_PUNCH_NUMBER_LABEL, IDC_PUNCH_NUMBER}, IsPunched());
    for (const CoverBox& box : kCovers)
        ShowCover(page, box);
}

// 0 ends the punching. The settings controller gives a new pattern to all covers and ranges, too.
void SetPattern(Dialog page, LONG pattern) {
    if (UiSetFeatureWithMessage(page, Setting::punch, pattern) == 0) {
        UiSetPreferenceOption(pattern);
        FinishingPageMarkAllRanges();
    }
    PunchingRefresh(page);
}

// Only the check box ends the punching, and only another pattern punches the sheets that the user has left out. Neither
// a slip of the hand nor the focus passing through does.
void ChoosePattern(Dialog page, LONG pattern) {
    if (!IsPunched()) return UiSetPreferenceOption(0);
    if (pattern > 0 && pattern != PatternInForce()) return SetPattern(page, pattern);
    ShowPattern(page);
}

void OnNumberLeft(Dialog page) { ChoosePattern(page, page[IDC_PUNCH_NUMBER].number()); }

void FinishingPageOnPresetSelected(Dialog page) {
    const int index = page.listBox(IDC_PUNCH_PRESETS).selection();
    if (index != ItemList::kNone) ChoosePattern(page, page.state<PunchingState>().presets.at(index).pattern);
}

void OnClick(Dialog page, int id) {
    if (id == IDC_PUNCH_ON) SetPattern(page, page[id].isChecked() ? page[IDC_PUNCH_NUMBER].number() : 0);
    if (id == IDC_PUNCH_RANGE_MARK) FinishingPageOnRangeMark(page, RangeMark::apply);
    for (const CoverBox& box : kCovers)
        if (id == box.id && UiSetFeatureWithMessage(page, box.punch, page[id].isChecked()) > 0) ShowCover(page, box);
}

}  // namespace

void PunchingInit(Dialog page) {
    page.setOwnTexts({IDC_PUNCH_GROUP, IDC_PUNCH_RANGES_LABEL});
    page.setTexts({{IDC_PUNCH_ON, IDS_PUNCH_ON},
                   {IDC_PUNCH_FRONT_COVER, IDS_PUNCH_FRONT_COVER},
                   {IDC_PUNCH_BACK_COVER, IDS_PUNCH_BACK_COVER},
                   {IDC_PUNCH_RANGE_MARK, IDS_PUNCH_RANGE_MARK}});
    page.setLabels({{IDC_PUNCH_PRESETS_LABEL, IDS_PUNCH_PRESETS}, {IDC_PUNCH_NUMBER_LABEL, IDS_PUNCH_NUMBER}});
    page[IDC_PUNCH_NUMBER].limitText(kLongestNumber);
    FinishingPageFillPunchPresets(page);
    FinishingPageSetUpRangeList(page);
}

void PunchingRefresh(Dialog page) {
    page[IDC_PUNCH_ON].check(IsPunched());
    FinishingPageEnablePunch(page);
    ShowPattern(page);
    FinishingPageUpdateRangeList(page);
}

void PunchingOnCommand(Dialog page, int id, WORD code) {
    if (code == BN_CLICKED) OnClick(page, id);
    if (id == IDC_PUNCH_PRESETS && code == LBN_SELCHANGE) FinishingPageOnPresetSelected(page);
    if (id == IDC_PUNCH_NUMBER && code == EN_KILLFOCUS) OnNumberLeft(page);
}

void PunchingOnNotify(Dialog page, UINT code) {
    if (code == LVN_ITEMCHANGED) FinishingPageOnRangeMark(page, RangeMark::show);
    // Enter closes the sheet with the focus still in the edit, and the job page saves before this one is applied.
    if (code == PSN_KILLACTIVE && IsPunched()) OnNumberLeft(page);
}
