#include "ui/pages/summary/summary_rows.h"

#include <algorithm>
#include <set>

#include "config/model/bin_ids.h"
#include "controller/exception_records.h"
#include "controller/facade/image_placement.h"
#include "controller/facade/job_settings.h"
#include "controller/facade/page_exceptions.h"
#include "ids/finishing_page.h"
#include "ids/image_align_page.h"
#include "ids/page_texts.h"
#include "ids/strings.h"
#include "ids/summary_page.h"
#include "pal/decimal_text.h"
#include "ui/framework/controls/lists.h"
#include "ui/pages/job/copies_and_sides.h"
#include "ui/pages/job/media_fields.h"
#include "ui/pages/summary/exception_texts.h"

namespace {

constexpr WideView kIndent = TEXT("    ");

// The list while it is filled.
struct Summary {
    Dialog page;
    ListView list;

    WideText word(DWORD stringId) const { return page.plainString(stringId); }
    WideText onOff(bool isOn) const { return word(isOn ? IDS_SWITCHED_ON : IDS_SWITCHED_OFF); }
    WideText named(DWORD nameId, WideView value) const { return word(nameId).append(TEXT(": ")).append(value); }

    void add(WideView label, WideView value) const { list.addRow({WideText(kIndent).append(label), value}); }
    void add(DWORD labelId, WideView value) const { add(word(labelId), value); }
};

bool IsOn(DWORD setting) { return UiGetFeature(setting) == 1; }

// The first name is also that of any value which has none.
WideText NameOf(const Summary& summary, DWORD setting, std::span<const ValueName> names) {
    return summary.word(NameIdOf(UiGetFeature(setting), names, names.front().stringId));
}

// clang-format off
constexpr ValueName kPrintModes[] = {
    {Sides::oneSided, IDS_SIMPLEX}, {Sides::longEdge, IDS_DUPLEX}, {Sides::shortEdge, IDS_TUMBLE},
    {Sides::blankInterleaves, IDS_BLANK_INTERLEAVES}, {Sides::printedInterleaves, IDS_PRINTED_INTERLEAVES},
    {Sides::booklet, IDS_BOOKLET}};
constexpr ValueName kCovers[] = {
    {Cover::none, IDS_COVER_NONE}, {Cover::frontSide, IDS_FRONT_SIDE}, {Cover::backSide, IDS_BACK_SIDE},
    {Cover::bothSides, IDS_BOTH_SIDES}, {Cover::inserted, IDS_COVER_INSERTED}};
constexpr ValueName kOutputs[] = {
    {Destination::postprocessor, IDS_POSTPROCESSOR}, {Destination::top, IDS_TOP_TRAY},
    {Destination::stapler, IDS_STAPLER}, {Destination::stacker, IDS_STACKER}, {Destination::bookmaker, IDS_BOOKMAKER}};
static_assert(Destination::last == Destination::wireCombBinder, "the new output needs its name");
constexpr ValueName kStaples[] = {
    {Staple::none, IDS_STAPLE_NONE}, {Staple::front, IDS_STAPLE_FRONT}, {Staple::back, IDS_STAPLE_BACK},
    {Staple::both, IDS_STAPLE_BOTH}};
constexpr ValueName kStitches[] = {
    {Staple::none, IDS_STAPLE_NONE}, {Staple::saddle, IDS_STAPLE_SADDLE}};
constexpr ValueName kSheetOrders[] = {
    {SheetOrder::faceDown, IDS_FACE_DOWN}, {SheetOrder::faceUp, IDS_FACE_UP},
    {SheetOrder::lastSheetFirst, IDS_LAST_SHEET_FIRST}};
constexpr ValueName kErrorPages[] = {
    {ErrorPage::none, IDS_ERROR_PAGE_OFF}, {ErrorPage::onError, IDS_ERROR_PAGE_ON_ERROR},
    {ErrorPage::always, IDS_ERROR_PAGE_ALWAYS}, {ErrorPage::onePage, IDS_ERROR_PAGE_ONE_PAGE}};
// clang-format on

// A row of the table below. It may give the list any number of lines.
struct Row {
    void (*write)(const Summary&, const Row&);
    DWORD labelId = 0;
    DWORD setting = 0;
    bool (*isShown)() = nullptr;  // null: always
    std::span<const ValueName> names = {};
};

// Kinds of rows that many settings have

void Gap(const Summary& summary, const Row&) { summary.list.addRow({kIndent}); }
void Heading(const Summary& summary, const Row& row) { summary.list.addRow({summary.word(row.labelId)}); }
void Flag(const Summary& summary, const Row& row) { summary.add(row.labelId, summary.onOff(IsOn(row.setting))); }
void Text(const Summary& summary, const Row& row) { summary.add(row.labelId, UiGetJobSettingText(row.setting)); }
void Choice(const Summary& summary, const Row& row) {
    summary.add(row.labelId, NameOf(summary, row.setting, row.names));
}

void Medium(const Summary& summary, const Row& row) {
    const WideText name = UiGetJobSettingText(row.setting);
    summary.add(row.labelId, name.empty() ? summary.word(IDS_SAME_AS_BODY) : name);
}

// "Blue (the input tray decides)"
void Body(const Summary& summary, const Row& row) {
    WideText text = UiGetJobSettingText(row.setting);
    const bool isByMedium = UiGetFeature(Setting::paperSource) == kTrayByMedium;
    if (!text.empty() && !isByMedium) text += TEXT(" ") + summary.word(IDS_SUMMARY_TRAY_DECIDES);
    summary.add(row.labelId, text);
}

template <DWORD flag>
void TextIf(const Summary& summary, const Row& row) {
    summary.add(row.labelId, IsOn(flag) ? UiGetJobSettingText(row.setting) : summary.onOff(false));
}

// Conditions

bool HasFrontCover() { return UiGetFeature(Setting::frontCover) != Cover::none; }
bool HasBackCover() { return UiGetFeature(Setting::backCover) != Cover::none; }
bool HasErrorPage() { return UiGetFeature(Setting::errorPage) != ErrorPage::none; }
bool IsPunched() { return UiGetFeature(Setting::punch) > 0; }

// The job

void UserName(const Summary& summary, const Row& row) {
    summary.list.addRow({summary.word(row.labelId), UiGetJobSettingText(row.setting)});
}

// A job of 0 copies is printed once.
void Copies(const Summary& summary, const Row& row) {
    const LONG copies = UiGetFeature(row.setting);
    summary.add(row.labelId, TEXT(" ") + DecimalText(copies == 0 ? 1 : copies));
}

// "Booklet: 9 pages, 3 sheets"
void PrintMode(const Summary& summary, const Row& row) {
    WideText text = NameOf(summary, row.setting, row.names);
    if (UiGetFeature(row.setting) == Sides::booklet) {
        const LONG pages = UiGetFeature(Setting::bookletSize);
        text += TEXT(": ") + DecimalText(pages) + TEXT(" ") + summary.word(IDS_SUMMARY_PAGES);
        text += TEXT(", ") + DecimalText(BookletSheetsOf(pages)) + TEXT(" ") + summary.word(IDS_SUMMARY_SHEETS);
    }
    summary.add(row.labelId, text);
}

// Finishing

void Output(const Summary& summary, const Row& row) {
    WideText text = NameOf(summary, row.setting, row.names);
    const LONG destination = UiGetFeature(row.setting);
    if (destination == Destination::stapler) text += TEXT(": ") + NameOf(summary, Setting::staple, kStaples);
    if (destination == Destination::bookmaker) text += TEXT(": ") + NameOf(summary, Setting::staple, kStitches);
    summary.add(row.labelId, text);
}

void Punching(const Summary& summary, const Row& row) { summary.add(row.labelId, summary.onOff(IsPunched())); }

// Page exceptions

void ExceptionsHeading(const Summary& summary, const Row& row) {
    summary.list.addRow(
        {summary.word(row.labelId), UiGetPageRangeCount() == 0 ? summary.word(IDS_SUMMARY_NO_EXCEPTIONS) : WideText()});
}

WideText ItemValueText(const Summary& summary, LONG range, RangeItem item, std::span<const RangeItem> items) {
    const WideText value = summary.word(ExceptionValueId(item));
    switch (item.id) {
        case PageFeature::medium:
            return UiGetPageRangeSetting(range).text;
        case PageFeature::insertBefore:
        case PageFeature::insertAfter:
            return UiGetPageRangeSetting(range).text + TEXT(", ") + value;
        case PageFeature::output:
            if (const DWORD stapleId = SubsetStapleId(items)) return value + TEXT(": ") + summary.word(stapleId);
    }
    return value;
}

bool IsSheet(DWORD itemId) { return itemId == PageFeature::medium || IsSheetInsert(itemId); }

// "Insert before: Blue, Top tray, Punching: Punched". Any range that was read from a file has a punch mark, but the
// printer hears only those of media and inserts.
WideText RangeSettingsText(const Summary& summary, LONG range) {
    const std::vector<RangeItem> items = ItemsOfRange(range);
    WideText text;
    for (const RangeItem& item : items) {
        const DWORD captionId = ExceptionCaptionId(item.id, UiGetPageRange(range));
        if (captionId == 0 || item.id == PageFeature::imageShift) continue;
        if (item.id == PageFeature::punch && std::ranges::none_of(items, IsSheet, &RangeItem::id)) continue;
        if (item.id == PageFeature::punch && !text.empty()) text += TEXT(", ");
        text += summary.named(captionId, ItemValueText(summary, range, item, items));
    }
    return text;
}

// By page and kind. The engine's own order depends on how the ranges came about, and is another once they have been
// saved and read; only that of inserts at one page means something.
void PageRanges(const Summary& summary, const Row&) {
    std::set<std::tuple<LONG, DWORD, LONG>> order;
    for (LONG range = 0, count = UiGetPageRangeCount(); range < count; ++range)
        if (const PageSpan pages = UiGetPageRange(range); IsOnPages(pages))
            order.emplace(pages.firstPage, UiGetPageRangeItem(range, 0).id, range);
    for (const auto& [firstPage, kind, range] : order)
        summary.add(PageSpanText(UiGetPageRange(range)), RangeSettingsText(summary, range));
}

// Neighbors that read alike share a line: the engine may or may not have joined them.
void ShiftRanges(const Summary& summary, const Row& row) {
    std::vector<std::pair<PageSpan, WideText>> lines;
    for (LONG range = 0, count = UiGetShiftRangeCount(); range < count; ++range) {
        const PageSpan pages = UiGetShiftRangeBounds(range);
        const WideText offsets = ShiftOffsetsText(summary.page, UiGetShiftSetting(range).setting.offsets);
        if (!lines.empty() && lines.back().first.lastPage + 1 == pages.firstPage && lines.back().second == offsets)
            lines.back().first.lastPage = pages.lastPage;
        else
            lines.emplace_back(pages, offsets);
    }
    for (const auto& [pages, offsets] : lines)
        summary.add(PageSpanText(pages), summary.named(row.labelId, offsets));
}

// Job information

void PrintOrSend(const Summary& summary, const Row&) {
    if (IsOn(Setting::ripDestination))
        summary.add(IDS_SEND_TO, summary.named(IDS_DESTINATION, UiGetJobSettingText(Setting::ripPath)));
    else
        summary.add(IDS_PRINT, summary.onOff(true));
}

void Insertion(const Summary& summary, const Row&) {
    const CustomInsertionBlock insertion = UiGetCustomInsertion();
    const bool hasBoth = insertion.kind == InsertionKind::textAndFile;
    summary.add(IDS_INSERT_TEXT, summary.onOff(hasBoth || insertion.kind == InsertionKind::text));
    summary.add(IDS_INSERT_FILE, summary.onOff(hasBoth || insertion.kind == InsertionKind::file));
    if (insertion.kind == InsertionKind::none) return;
    summary.add(IDS_PLACE_IN_TICKET,
                summary.word(insertion.place == InsertionPlace::start ? IDS_TICKET_START : IDS_TICKET_END));
}

// The image

// "Image shift (mm - x,y)" and "Front: 2.00, 0.00  Back: -2.00, 0.00"
void AddPlacement(const Summary& summary, DWORD labelId, const PlacementChoice& choice, WideView legend,
                  std::span<const float> lengths) {
    if (!choice.on) return summary.add(labelId, summary.onOff(false));
    const WideView unit = choice.unit == PlacementUnit::inches ? TEXT(" (in - ") : TEXT(" (mm - ");
    summary.add(summary.word(labelId).append(unit).append(legend).append(TEXT(")")),
                FrontAndBackText(summary.page, lengths));
}

void Shifts(const Summary& summary, const Row& row) {
    const ImageAlignment alignment = UiGetImageAlignment();
    AddPlacement(summary, row.labelId, alignment, TEXT("x,y"), alignment.inUnit());
}

void Borders(const Summary& summary, const Row& row) {
    const EdgeErase erase = UiGetEdgeErase();
    const auto [left, right, top, bottom, backLeft, backRight, backTop, backBottom] = erase.inUnit();
    WideText legend = summary.word(IDS_EDGE_TOP);
    for (const DWORD edgeId : {IDS_EDGE_LEFT, IDS_EDGE_BOTTOM, IDS_EDGE_RIGHT})
        legend += TEXT(", ") + summary.word(edgeId);
    AddPlacement(summary, row.labelId, erase, legend,
                 std::array{top, left, bottom, right, backTop, backLeft, backBottom, backRight});
}

// clang-format off
constexpr Row kRows[] = {
    // kind     label                   setting                    shown when      names of its values
    {Heading,   IDS_SUMMARY_HEADING},
    {Gap},
    {UserName,  IDS_SUMMARY_USER,       Setting::userName},
    {Gap},
    {Heading,   IDS_PAGE_JOB},
    {Copies,    IDS_COPIES,             Setting::copies},
    {Flag,      IDS_COLLATE,            Setting::collate},
    {Flag,      IDS_PROOF_SET,          Setting::proofSet},
    {PrintMode, IDS_PRINT_MODE,         Setting::sides,            nullptr,        kPrintModes},
    {Body,      IDS_BODY,               Setting::bodyMedium},
    {Medium,    IDS_FRONT_COVER,        Setting::frontCoverMedium, HasFrontCover},
    {Choice,    IDS_FRONT_COVER_MODE,   Setting::frontCover,       nullptr,        kCovers},
    {Medium,    IDS_BACK_COVER,         Setting::backCoverMedium,  HasBackCover},
    {Choice,    IDS_BACK_COVER_MODE,    Setting::backCover,        nullptr,        kCovers},
    {Medium,    IDS_INTERLEAVES,        Setting::secondMedium,     HasInterleaves},
    {Flag,      IDS_SEPARATOR_SHEETS,   Setting::separator},
    {Medium,    IDS_SEPARATOR_MEDIUM,   Setting::separatorMedium,  HasSeparators},
    {Gap},
    {Heading,   IDS_PAGE_FINISHING},
    {Output,    IDS_OUTPUT,             Setting::destination,      nullptr,        kOutputs},
    {Flag,      IDS_NARROW_BOOKS,       Setting::narrowBooks},
    {Flag,      IDS_TRIM,               Setting::trim},
    {Flag,      IDS_JOG,                Setting::jog},
    {Punching,  IDS_PUNCH_ON},
    {Flag,      IDS_PUNCH_FRONT_COVER,  Setting::frontCoverPunch,  IsPunched},
    {Flag,      IDS_PUNCH_BACK_COVER,   Setting::backCoverPunch,   IsPunched},
    {Choice,    IDS_SHEET_ORDER,        Setting::sheetOrder,       nullptr,        kSheetOrders},
    {Gap},
    {ExceptionsHeading, IDS_PAGE_EXCEPTIONS},
    {PageRanges},
    {ShiftRanges, IDS_IMAGE_SHIFT},
    {Gap},
    {Heading,   IDS_PAGE_NOTES},
    {Text,      IDS_EMAIL,              Setting::email},
    {Text,      IDS_OPERATOR_MESSAGE,   Setting::operatorMessage},
    {Text,      IDS_ROUTING,            Setting::routing},
    {Text,      IDS_CHARGE_NUMBER,      Setting::chargeNumber},
    {Choice,    IDS_SUMMARY_ERROR_PAGE, Setting::errorPage,        nullptr,        kErrorPages},
    {Text,      IDS_ERROR_PAGE_MEDIUM,  Setting::errorPageMedium,  HasErrorPage},
    {Gap},
    {Heading,   IDS_PAGE_JOB_INFO},
    {PrintOrSend},
    {TextIf<Setting::storeOn>,         IDS_STORE,            Setting::store},
    {TextIf<Setting::printerRequired>, IDS_PRINTER_REQUIRED, Setting::requiredPrinter},
    {Insertion},
    {Gap},
    {Heading,   IDS_PAGE_IMAGE},
    {Gap},
    {Shifts,    IDS_IMAGE_SHIFT},
    {Gap},
    {Borders,   IDS_EDGE_ERASE},
    {Gap},
};
// clang-format on

}  // namespace

void SettingsSummaryList(Dialog page) {
    const Summary summary = {page, page.listView(IDC_SUMMARY_LIST)};
    const LONG width = UiRoomForColumns(page, IDC_SUMMARY_LIST);
    summary.list.clear();
    summary.list.setColumns(
        {{summary.word(IDS_COLUMN_SETTING), width / 2}, {summary.word(IDS_COLUMN_VALUE), width - width / 2}});
    for (const Row& row : kRows)
        if (!row.isShown || row.isShown()) row.write(summary, row);
    summary.list.show();
}
