/*
 * Switches the page between the six panels of the exception editor and lays out the one that is
 * chosen. A show function first hides the controls of the other panels, then positions its own
 * relative to controls that stay on the page or that it has just placed, so the calls have to run
 * from anchor to dependant. Most of them end by letting the panel's own object bring its list or
 * controls up to date. Nothing is remembered here: which panel is shown lies only in the
 * visibility of the controls.
 */
#include "ui/pageexceptions/panel_layout.h"

#include <algorithm>

#include "controller/facade/job_settings.h"
#include "ids/exceptions_page.h"
#include "ui/pageexceptions/control_placement.h"

namespace {

// Pixels
constexpr LONG kPanelTop = 24;  // below the buttons that choose the panels
// The inset of the first label from the corner of a frame.
constexpr LONG kFrameLeft = 12;
// The layout panel also uses this as the distance from its heading down to the rotation label.
constexpr LONG kFrameTop = 18;
constexpr LONG kIconGap = 8;
// PlaceIcons passes it on for the row itself, and the tables use it again for the label that
// follows under a row.
constexpr LONG kRowGap = 14;  // above and below a row of icons

// A control that is missing from the list of its panel would stay visible when another panel is
// shown. The insert panel works with these controls too, and therefore names this function among
// its own.
void PageExceptionHideMediaControls(Dialog page) {
    page.show({IDC_EXC_MEDIA_LIST, IDC_EXC_MEDIA_REMOVE, IDC_EXC_MEDIA_APPLY, IDC_EXC_MEDIUM_LABEL, IDC_EXC_MEDIUM,
               IDC_EXC_MEDIUM_DESCRIPTION},
              false);
}

// Only what the insert panel has beyond the media controls.
void PageExceptionHideInsertControls(Dialog page) {
    page.show({IDC_EXC_INSERT_OUTPUT_LABEL, IDC_EXC_INSERT_OUTPUT, IDC_EXC_INSERT_BEFORE, IDC_EXC_INSERT_AFTER}, false);
}

void PageExceptionHideSubsetControls(Dialog page) {
    page.show({IDC_EXC_SUBSET_APPLY, IDC_EXC_OUTPUT_LABEL, IDC_EXC_SUBSET, IDC_EXC_SUBSET_FRAME, IDC_EXC_STAPLE_LABEL,
               IDC_EXC_OUTPUT_AS_JOB, IDC_EXC_TOP_TRAY, IDC_EXC_STAPLER, IDC_EXC_STACKER, IDC_EXC_BOOKMAKER,
               IDC_EXC_POSTPROCESSOR, IDC_EXC_STAPLE_NONE, IDC_EXC_STAPLE_FRONT, IDC_EXC_STAPLE_BACK,
               IDC_EXC_STAPLE_BOTH, IDC_EXC_STAPLE_SADDLE, IDC_EXC_TRIM, IDC_EXC_JOG},
              false);
}

void PageExceptionHideLayoutControls(Dialog page) {
    // The spare buttons belong here as well, although the layout panel hides them itself after
    // each layout.
    page.show({IDC_EXC_LAYOUT_APPLY,  IDC_EXC_LAYOUT_HEADING, IDC_EXC_LAYOUT_FRAME,   IDC_EXC_SIDES_LABEL,
               IDC_EXC_SIDES_AS_JOB,  IDC_EXC_SIMPLEX,        IDC_EXC_DUPLEX,         IDC_EXC_TUMBLE,
               IDC_EXC_SIDES_SPARE,   IDC_EXC_SIDE_LABEL,     IDC_EXC_SIDE_AS_JOB,    IDC_EXC_FRONT_SIDE,
               IDC_EXC_BACK_SIDE,     IDC_EXC_SIDE_SPARE,     IDC_EXC_ROTATION_LABEL, IDC_EXC_ROTATION_AS_JOB,
               IDC_EXC_ROTATION_180,  IDC_EXC_ROTATION_SPARE, IDC_EXC_CHAPTER_LABEL,  IDC_EXC_NO_CHAPTER,
               IDC_EXC_CHAPTER_START, IDC_EXC_CHAPTER_SPARE},
              false);
}

void PageExceptionHideImageShiftControls(Dialog page) {
    page.show({IDC_EXC_SHIFT_SPARE,      IDC_EXC_SHIFT_APPLY,    IDC_EXC_SHIFT,         IDC_EXC_SHIFT_FRAME,
               IDC_EXC_FRONT_LABEL,      IDC_EXC_BACK_LABEL,     IDC_EXC_FRONT_X_LABEL, IDC_EXC_FRONT_Y_LABEL,
               IDC_EXC_BACK_X_LABEL,     IDC_EXC_BACK_Y_LABEL,   IDC_EXC_FRONT_X,       IDC_EXC_FRONT_Y,
               IDC_EXC_BACK_X,           IDC_EXC_BACK_Y,         IDC_EXC_BACK_X_SCROLL, IDC_EXC_BACK_Y_SCROLL,
               IDC_EXC_SHIFT_RESET,      IDC_EXC_INCHES,         IDC_EXC_MILLIMETRES,   IDC_EXC_BACK_AS_FRONT,
               IDC_EXC_FRONT_X_SCROLL,   IDC_EXC_FRONT_Y_SCROLL, IDC_EXC_PORTRAIT,      IDC_EXC_LANDSCAPE,
               IDC_EXC_SHIFT_RESET_LABEL},
              false);
}

void PageExceptionHideSummaryControls(Dialog page) {
    page.show({IDC_EXC_SUMMARY_LIST, IDC_EXC_SUMMARY_REMOVE, IDC_EXC_SUMMARY_REMOVE_ALL}, false);
}

// A panel's own controls stay as they are, so that it does not flicker when its button is clicked again.
using HideControls = void (*)(Dialog page);
// The functions double as the names of the panels: one that is found in own, by its address, is
// not called. For the insert panel, which passes two, the other four run. Controls that are passed
// over keep their state, so they may still be hidden from an earlier panel. A new panel needs its
// function in this list.
void HideAllBut(Dialog page, std::initializer_list<HideControls> own) {
    for (const HideControls hide :
         {PageExceptionHideMediaControls, PageExceptionHideInsertControls, PageExceptionHideSubsetControls,
          PageExceptionHideLayoutControls, PageExceptionHideImageShiftControls, PageExceptionHideSummaryControls})
        if (std::ranges::find(own, hide) == own.end()) hide(page);
}

// A control goes dx right of an edge of one control, and dy below another.
struct Position {
    int id;
    int horizontalId;
    // Edge::left lines up a column, while Edge::right with dx 0 starts the control where the other
    // one ends, as for an edit behind its label.
    Edge edge;
    // May be negative: the rotation label starts 12 pixels left of its anchor.
    LONG dx;
    // Often not the control of horizontalId, so that a control can stand beside one and still take
    // its height from another.
    int verticalId;
    LONG dy;
};

// The entries are carried out in the order given, and one may hang on a control placed by an entry
// before it. If the two were swapped, the dependant would follow the old position of its anchor.
// The engine of the layout takes both ids first and the edge last, unlike the fields of Position.
void Place(Dialog page, std::initializer_list<Position> positions) {
    for (const Position& at : positions)
        UiPlaceControlRelative(page, at.id, at.horizontalId, at.verticalId, at.dx, at.dy, at.edge);
}

// The heading has to be placed first, because the frame is stretched from it.
void PlaceFrame(Dialog page, int heading, int frame) {
    Place(page, {{heading, IDC_EXC_MEDIA_PANEL, Edge::left, 0, IDC_EXC_MEDIA_PANEL, kPanelTop}});
    UiStretchControlBetween(page, frame, heading, IDC_EXC_PAGES_GROUP, IDC_EXC_RANGES_GROUP, 0);
}

// The list is stretched before the buttons are centred on it. Only the right end differs between
// the panels: the media list stops at IDC_EXC_SHIFT_PANEL and leaves room for the medium's
// controls, while the summary list goes on to IDC_EXC_PAGES_GROUP.
void PlaceList(Dialog page, int list, int rightId, int leftButton, int rightButton) {
    UiStretchControlBetween(page, list, IDC_EXC_MEDIA_PANEL, rightId, IDC_EXC_RANGE_HINT, kPanelTop);
    UiCenterControlPair(page, leftButton, rightButton, list, IDC_EXC_ADD_RANGES);
}

// The label must already be in place, since the row hangs on it.
void PlaceIcons(Dialog page, int label, std::initializer_list<int> buttons) {
    UiPlaceControlRow(page, buttons, label, kIconGap, kRowGap);
}

// Shared by the media and the insert panel, which use the same list and buttons.
void UpdateSubstitutions(PageExceptionEditor& editor) {
    editor.substitutions.setUpList();
    editor.substitutions.updateButtons();
}

}  // namespace

void PageExceptionShowMediaPanel(PageExceptionEditor& editor) {
    const Dialog page = editor.page;
    HideAllBut(page, {PageExceptionHideMediaControls});
    // The controls of the medium form a column at the left edge of IDC_EXC_SUMMARY_PANEL, each
    // hanging on the one above: the label 20 pixels below that button, the medium 6 below the
    // label, the description 6 below the medium.
    PlaceList(page, IDC_EXC_MEDIA_LIST, IDC_EXC_SHIFT_PANEL, IDC_EXC_MEDIA_REMOVE, IDC_EXC_MEDIA_APPLY);
    // clang-format off
    Place(page, {
        {IDC_EXC_MEDIUM_LABEL,        IDC_EXC_SUMMARY_PANEL,   Edge::left,   0, IDC_EXC_SUMMARY_PANEL,       20},
        {IDC_EXC_MEDIUM,              IDC_EXC_SUMMARY_PANEL,   Edge::left,   0, IDC_EXC_MEDIUM_LABEL,         6},
        {IDC_EXC_MEDIUM_DESCRIPTION,  IDC_EXC_SUMMARY_PANEL,   Edge::left,   0, IDC_EXC_MEDIUM,               6},
    });
    // clang-format on
    UpdateSubstitutions(editor);
}

void PageExceptionShowInsertPanel(PageExceptionEditor& editor) {
    const Dialog page = editor.page;
    HideAllBut(page, {PageExceptionHideMediaControls, PageExceptionHideInsertControls});
    // HideAllBut leaves these as they were, which is hidden after the subset panel, for example,
    // so they are shown here. Their positions are those from PageExceptionShowMediaPanel; the
    // table below only continues the column under IDC_EXC_MEDIUM_DESCRIPTION.
    page.show({IDC_EXC_MEDIA_LIST, IDC_EXC_MEDIA_REMOVE, IDC_EXC_MEDIA_APPLY, IDC_EXC_MEDIUM_LABEL, IDC_EXC_MEDIUM,
               IDC_EXC_MEDIUM_DESCRIPTION});
    // clang-format off
    Place(page, {
        {IDC_EXC_INSERT_OUTPUT_LABEL, IDC_EXC_SUMMARY_PANEL,   Edge::left,   0, IDC_EXC_MEDIUM_DESCRIPTION,  16},
        {IDC_EXC_INSERT_OUTPUT,       IDC_EXC_SUMMARY_PANEL,   Edge::left,   0, IDC_EXC_INSERT_OUTPUT_LABEL,  8},
        {IDC_EXC_INSERT_BEFORE,       IDC_EXC_SUMMARY_PANEL,   Edge::left,   0, IDC_EXC_INSERT_OUTPUT,        8},
        {IDC_EXC_INSERT_AFTER,        IDC_EXC_SUMMARY_PANEL,   Edge::left,   0, IDC_EXC_INSERT_BEFORE,        5},
    });
    // clang-format on
    UpdateSubstitutions(editor);
}

void PageExceptionShowSubsetPanel(PageExceptionEditor& editor) {
    const Dialog page = editor.page;
    HideAllBut(page, {PageExceptionHideSubsetControls});
    PlaceFrame(page, IDC_EXC_SUBSET, IDC_EXC_SUBSET_FRAME);
    UiPlaceControlBelowRight(page, IDC_EXC_OUTPUT_LABEL, IDC_EXC_SUBSET_FRAME, IDC_EXC_SUBSET_FRAME, kFrameLeft,
                             kFrameTop);
    // This row comes before the table, because the staple label takes its height from
    // IDC_EXC_TOP_TRAY. The staple icons in turn have to wait for that label.
    PlaceIcons(page, IDC_EXC_OUTPUT_LABEL,
               {IDC_EXC_OUTPUT_AS_JOB, IDC_EXC_TOP_TRAY, IDC_EXC_STAPLER, IDC_EXC_STACKER, IDC_EXC_BOOKMAKER,
                IDC_EXC_POSTPROCESSOR});
    // clang-format off
    Place(page, {
        {IDC_EXC_STAPLE_LABEL,        IDC_EXC_OUTPUT_LABEL,    Edge::left,   0, IDC_EXC_TOP_TRAY,            kRowGap},
        {IDC_EXC_TRIM,                IDC_EXC_SUMMARY_PANEL,   Edge::left,  14, IDC_EXC_OUTPUT_LABEL,        20},
        {IDC_EXC_JOG,                 IDC_EXC_SUMMARY_PANEL,   Edge::left,  14, IDC_EXC_TRIM,                 6},
    });
    // clang-format on
    PlaceIcons(
        page, IDC_EXC_STAPLE_LABEL,
        {IDC_EXC_STAPLE_NONE, IDC_EXC_STAPLE_FRONT, IDC_EXC_STAPLE_BACK, IDC_EXC_STAPLE_BOTH, IDC_EXC_STAPLE_SADDLE});
    UiCenterControlUnder(page, IDC_EXC_SUBSET_APPLY, IDC_EXC_SUBSET_FRAME, IDC_EXC_ADD_RANGES, 10);
    editor.subset.onSubsetChecked();
}

void PageExceptionShowLayoutPanel(PageExceptionEditor& editor) {
    const Dialog page = editor.page;
    HideAllBut(page, {PageExceptionHideLayoutControls});
    PlaceFrame(page, IDC_EXC_LAYOUT_HEADING, IDC_EXC_LAYOUT_FRAME);

    UiPlaceControlBelowRight(page, IDC_EXC_SIDES_LABEL, IDC_EXC_LAYOUT_FRAME, IDC_EXC_LAYOUT_FRAME, kFrameLeft,
                             kFrameTop);
    PlaceIcons(page, IDC_EXC_SIDES_LABEL,
               {IDC_EXC_SIDES_AS_JOB, IDC_EXC_SIMPLEX, IDC_EXC_DUPLEX, IDC_EXC_TUMBLE, IDC_EXC_SIDES_SPARE});
    // Placed between the two rows: it needs the icons above it, and the icons below need it.
    Place(page, {{IDC_EXC_SIDE_LABEL, IDC_EXC_SIDES_LABEL, Edge::left, 0, IDC_EXC_SIDES_AS_JOB, kRowGap}});
    PlaceIcons(page, IDC_EXC_SIDE_LABEL,
               {IDC_EXC_SIDE_AS_JOB, IDC_EXC_FRONT_SIDE, IDC_EXC_BACK_SIDE, IDC_EXC_SIDE_SPARE});

    Place(page, {{IDC_EXC_ROTATION_LABEL, IDC_EXC_SUMMARY_PANEL, Edge::left, -12, IDC_EXC_LAYOUT_HEADING, kFrameTop}});
    PlaceIcons(page, IDC_EXC_ROTATION_LABEL, {IDC_EXC_ROTATION_AS_JOB, IDC_EXC_ROTATION_180, IDC_EXC_ROTATION_SPARE});
    // It hangs on IDC_EXC_SIDES_AS_JOB with the same gap as the side label, so the second rows of
    // both columns start at one height, whatever the height of the rotation icons.
    Place(page, {{IDC_EXC_CHAPTER_LABEL, IDC_EXC_ROTATION_LABEL, Edge::left, 0, IDC_EXC_SIDES_AS_JOB, kRowGap}});
    PlaceIcons(page, IDC_EXC_CHAPTER_LABEL, {IDC_EXC_NO_CHAPTER, IDC_EXC_CHAPTER_START, IDC_EXC_CHAPTER_SPARE});

    UiCenterControlUnder(page, IDC_EXC_LAYOUT_APPLY, IDC_EXC_LAYOUT_FRAME, IDC_EXC_ADD_RANGES, -10);
    // The spare buttons are the last of their rows, so hiding them leaves no gap between the
    // others. This has to follow the layout and be done each time, as HideAllBut does not touch
    // the panel's own controls.
    page.show({IDC_EXC_SIDES_SPARE, IDC_EXC_SIDE_SPARE, IDC_EXC_ROTATION_SPARE, IDC_EXC_CHAPTER_SPARE}, false);
}

// Front and back are two groups built alike, one at the heading and one at IDC_EXC_SUBSET_PANEL. A
// label of the X row is 14 pixels below the group's label and its edit only 10, so the text starts
// 4 pixels below the upper edge of the edit. The Y row hangs on the X row, label on label and edit
// on edit. Orientation and unit both start 10 below IDC_EXC_FRONT_Y, which keeps the two pairs
// level.
void PageExceptionShowImageShiftPanel(PageExceptionEditor& editor) {
    const Dialog page = editor.page;
    HideAllBut(page, {PageExceptionHideImageShiftControls});
    PlaceFrame(page, IDC_EXC_SHIFT, IDC_EXC_SHIFT_FRAME);
    // clang-format off
    Place(page, {
        {IDC_EXC_FRONT_LABEL,         IDC_EXC_SHIFT,           Edge::left,  12, IDC_EXC_SHIFT,               24},
        {IDC_EXC_FRONT_X_LABEL,       IDC_EXC_FRONT_LABEL,     Edge::left,   0, IDC_EXC_FRONT_LABEL,         14},
        {IDC_EXC_FRONT_X,             IDC_EXC_FRONT_X_LABEL,   Edge::right,  0, IDC_EXC_FRONT_LABEL,         10},
        {IDC_EXC_FRONT_X_SCROLL,      IDC_EXC_FRONT_X,         Edge::right,  6, IDC_EXC_FRONT_LABEL,         10},
        {IDC_EXC_FRONT_Y_LABEL,       IDC_EXC_FRONT_LABEL,     Edge::left,   0, IDC_EXC_FRONT_X_LABEL,       22},
        {IDC_EXC_FRONT_Y,             IDC_EXC_FRONT_Y_LABEL,   Edge::right,  0, IDC_EXC_FRONT_X,             10},
        {IDC_EXC_FRONT_Y_SCROLL,      IDC_EXC_FRONT_Y,         Edge::right,  6, IDC_EXC_FRONT_X_SCROLL,      10},
        {IDC_EXC_BACK_LABEL,          IDC_EXC_SUBSET_PANEL,    Edge::left,  12, IDC_EXC_SHIFT,               24},
        {IDC_EXC_BACK_X_LABEL,        IDC_EXC_BACK_LABEL,      Edge::left,   0, IDC_EXC_BACK_LABEL,          14},
        {IDC_EXC_BACK_X,              IDC_EXC_BACK_X_LABEL,    Edge::right,  0, IDC_EXC_BACK_LABEL,          10},
        {IDC_EXC_BACK_X_SCROLL,       IDC_EXC_BACK_X,          Edge::right,  6, IDC_EXC_BACK_LABEL,          10},
        {IDC_EXC_BACK_Y_LABEL,        IDC_EXC_BACK_LABEL,      Edge::left,   0, IDC_EXC_BACK_X_LABEL,        22},
        {IDC_EXC_BACK_Y,              IDC_EXC_BACK_Y_LABEL,    Edge::right,  0, IDC_EXC_BACK_X,              10},
        {IDC_EXC_BACK_Y_SCROLL,       IDC_EXC_BACK_Y,          Edge::right,  6, IDC_EXC_BACK_X_SCROLL,       10},
        {IDC_EXC_BACK_AS_FRONT,       IDC_EXC_SHIFT_PANEL,     Edge::left,   0, IDC_EXC_SHIFT,               24},
        {IDC_EXC_SHIFT_RESET_LABEL,   IDC_EXC_SHIFT_PANEL,     Edge::left,   0, IDC_EXC_BACK_AS_FRONT,       12},
        {IDC_EXC_SHIFT_RESET,         IDC_EXC_SHIFT_PANEL,     Edge::left,   0, IDC_EXC_SHIFT_RESET_LABEL,    6},
        {IDC_EXC_PORTRAIT,            IDC_EXC_FRONT_Y,         Edge::left,   0, IDC_EXC_FRONT_Y,             10},
        {IDC_EXC_LANDSCAPE,           IDC_EXC_FRONT_Y,         Edge::left,   0, IDC_EXC_PORTRAIT,             0},
        {IDC_EXC_INCHES,              IDC_EXC_SHIFT_PANEL,     Edge::left,   0, IDC_EXC_FRONT_Y,             10},
        {IDC_EXC_MILLIMETRES,         IDC_EXC_SHIFT_PANEL,     Edge::left,   0, IDC_EXC_INCHES,               0},
    });
    // clang-format on
    UiCenterControlUnder(page, IDC_EXC_SHIFT_APPLY, IDC_EXC_SHIFT_FRAME, IDC_EXC_ADD_RANGES, 0);
    // No entry above places this control, and HideAllBut passes over it as one of the panel's own.
    page[IDC_EXC_SHIFT_SPARE].show(false);
    // The check box keeps its state while other panels are shown, so the controls are enabled or
    // disabled to match it.
    editor.shift.enableControls(page[IDC_EXC_SHIFT].isChecked());
}

void PageExceptionShowSummaryPanel(PageExceptionEditor& editor) {
    HideAllBut(editor.page, {PageExceptionHideSummaryControls});
    PlaceList(editor.page, IDC_EXC_SUMMARY_LIST, IDC_EXC_PAGES_GROUP, IDC_EXC_SUMMARY_REMOVE,
              IDC_EXC_SUMMARY_REMOVE_ALL);
    // Set up again whenever the panel is shown, since an Apply in another panel may have changed
    // the exceptions.
    editor.summary.setUpList();
}
