/*
 * Connects the window of the page exceptions page with the controllers that hold its state.
 * PageExceptionInit fills the plain controls, then makes the PageExceptionEditor that is kept in
 * the window's state. From then on, clicks go through OnClick and other notifications through
 * OnNotification, which pass them to the controller concerned. Clicks that change the picked pages
 * end in PageExceptionUpdateEnables, which switches the panels' controls and drops what no longer
 * fits. When the page becomes active, it reloads if the settings were replaced, and otherwise
 * refreshes its lists.
 */
#include "ui/pageexceptions/exceptions_page.h"

#include <algorithm>
#include <memory>

#include "controller/facade/job_settings.h"
#include "controller/facade/settings_controller.h"
#include "ids/exceptions_page.h"
#include "ids/help.h"
#include "ids/page_texts.h"
#include "ids/strings.h"
#include "ui/framework/routing.h"
#include "ui/pageexceptions/panel_layout.h"
#include "ui/pageexceptions/shift_value_entry.h"
#include "ui/pages/job/media_lists.h"

namespace {

// clang-format off
constexpr ControlText kTexts[] = {
    {IDC_EXC_RANGES_GROUP,       IDS_EXC_RANGES_GROUP},
    {IDC_EXC_ALL_RANGES,         IDS_EXC_ALL_RANGES},
    {IDC_EXC_REMOVE_RANGE,       IDS_BUTTON_DELETE},
    {IDC_EXC_RANGE_HINT,         IDS_EXC_RANGE_HINT},
    {IDC_EXC_ADD_RANGES,         IDS_BUTTON_ADD},
    {IDC_EXC_PAGES_GROUP,        IDS_EXC_PAGES_GROUP},
    {IDC_EXC_ALL_PAGES,          IDS_ALL_PAGES},
    {IDC_EXC_ODD_PAGES,          IDS_ODD_PAGES},
    {IDC_EXC_EVEN_PAGES,         IDS_EVEN_PAGES},
    {IDC_EXC_CHECK_CONFLICTS,    IDS_EXC_CHECK_CONFLICTS},

    {IDC_EXC_MEDIUM_DESCRIPTION, IDS_EXC_NO_DESCRIPTION},
    {IDC_EXC_INSERT_BEFORE,      IDS_EXC_BEFORE_EACH_PAGE},
    {IDC_EXC_INSERT_AFTER,       IDS_EXC_AFTER_EACH_PAGE},
    {IDC_EXC_MEDIA_APPLY,        IDS_BUTTON_APPLY_TO_PAGES},

    {IDC_EXC_SUBSET,             IDS_EXC_SUBSET},
    {IDC_EXC_TRIM,               IDS_TRIM},
    {IDC_EXC_JOG,                IDS_JOG},
    {IDC_EXC_SUBSET_APPLY,       IDS_BUTTON_APPLY_TO_PAGES},

    {IDC_EXC_LAYOUT_HEADING,     IDS_EXC_LAYOUT_HEADING},
    {IDC_EXC_LAYOUT_APPLY,       IDS_BUTTON_APPLY_TO_PAGES},

    {IDC_EXC_FRONT_LABEL,        IDS_FRONT},
    {IDC_EXC_BACK_LABEL,         IDS_BACK},
    {IDC_EXC_BACK_AS_FRONT,      IDS_BACK_AS_FRONT},
    {IDC_EXC_SHIFT_RESET_LABEL,  IDS_EXC_SHIFT_RESET_LABEL},
    {IDC_EXC_SHIFT_RESET,        IDS_EXC_SHIFT_RESET},
    {IDC_EXC_PORTRAIT,           IDS_IMAGE_PORTRAIT},
    {IDC_EXC_LANDSCAPE,          IDS_IMAGE_LANDSCAPE},
    {IDC_EXC_INCHES,             IDS_INCHES},
    {IDC_EXC_MILLIMETRES,        IDS_MILLIMETRES},
    {IDC_EXC_SHIFT_APPLY,        IDS_BUTTON_APPLY_TO_PAGES},

    {IDC_EXC_SUMMARY_REMOVE_ALL, IDS_BUTTON_REMOVE_ALL},
};

// OnClick looks a button up here before it tries the icon groups, shows the panel and then moves
// the icon. A new panel needs a row, or its button falls through to OnPanelButton.
constexpr struct {
    int button;
    void (*show)(PageExceptionEditor&);
} kPanels[] = {
    {IDC_EXC_MEDIA_PANEL,   PageExceptionShowMediaPanel},
    {IDC_EXC_INSERT_PANEL,  PageExceptionShowInsertPanel},
    {IDC_EXC_SUBSET_PANEL,  PageExceptionShowSubsetPanel},
    {IDC_EXC_LAYOUT_PANEL,  PageExceptionShowLayoutPanel},
    {IDC_EXC_SHIFT_PANEL,   PageExceptionShowImageShiftPanel},
    {IDC_EXC_SUMMARY_PANEL, PageExceptionShowSummaryPanel},
};
// clang-format on

// Null while it is being made: the edits that it fills notify the page already.
std::unique_ptr<PageExceptionEditor>& EditorOf(Dialog page) {
    return page.state<std::unique_ptr<PageExceptionEditor>>();
}

bool HasButton(const IconRadioGroup& group, int id) {
    return std::ranges::find(group.buttons, id, UiIconButtonGetControlId) != group.buttons.end();
}

void SetTexts(Dialog page) {
    page.setTexts(kTexts);
    page.setOwnTexts({IDC_EXC_RANGE_TEXT_LABEL, IDC_EXC_APPLY_HINT});
    page.setLabels({{IDC_EXC_RANGE_LIST_LABEL, IDS_EXC_RANGE_LIST},
                    {IDC_EXC_GO_TO_PAGE_LABEL, IDS_EXC_GO_TO_PAGE},
                    {IDC_EXC_MEDIUM_LABEL, IDS_EXC_MEDIUM},
                    {IDC_EXC_INSERT_OUTPUT_LABEL, IDS_INSERT_OUTPUT},
                    {IDC_EXC_FRONT_X_LABEL, IDS_EXC_HORIZONTAL},
                    {IDC_EXC_FRONT_Y_LABEL, IDS_EXC_VERTICAL},
                    {IDC_EXC_BACK_X_LABEL, IDS_EXC_HORIZONTAL},
                    {IDC_EXC_BACK_Y_LABEL, IDS_EXC_VERTICAL}});
    for (const int button : {IDC_EXC_MEDIA_REMOVE, IDC_EXC_SUMMARY_REMOVE})  // the list of ranges has the access key
        page[button].setText(page.plainString(IDS_BUTTON_DELETE));
}

// The lists of the media and insert panels.

void PageExceptionShowMediaDescription(Dialog page) {
    // Without a selection the index is negative, and the description keeps the text it had.
    const int index = page.comboBox(IDC_EXC_MEDIUM).selection();
    if (index >= 0) page[IDC_EXC_MEDIUM_DESCRIPTION].setText(DescribeMedium(page, index));
}

// Selecting a combo box entry from code sends no selection notification, so the description is
// brought up to date by hand.
void FillMedia(Dialog page) {
    FillMediaList(page.comboBox(IDC_EXC_MEDIUM));
    PageExceptionShowMediaDescription(page);
}

// An output's index is its Destination.
void FillInsertOutputs(Dialog page) {
    const ItemList outputs = page.comboBox(IDC_EXC_INSERT_OUTPUT);
    for (const DWORD name : {IDS_AS_JOB, IDS_TOP_TRAY, IDS_STAPLER, IDS_STACKER})
        outputs.add(page.plainString(name));
    outputs.select(0);
}

// Choices in the panels. An icon follows a click only when its controller has taken the choice.

void OnSubsetOutput(PageExceptionEditor& editor, int button) {
    if (editor.subset.onButton(button) != 0) return;
    UiIconRadioGroupSelect(editor.subsetOutput, button);
    // Taking an output sets the staple icon back to none, even when the same output is clicked
    // again.
    UiIconRadioGroupSelect(editor.subsetStaple, IDC_EXC_STAPLE_NONE);
}

void OnSubsetFinishing(PageExceptionEditor& editor, int button) {
    if (editor.subset.onButton(button) != 0) return;
    // Trim and jog come here too. They are not in the staple group, so they must leave its icon
    // alone.
    if (HasButton(editor.subsetStaple, button)) UiIconRadioGroupSelect(editor.subsetStaple, button);
}

void OnLayoutChoice(PageExceptionEditor& editor, IconRadioGroup& group, int button) {
    // The last button of each layout group is a spare: a click on it reaches neither the
    // controller nor the icons.
    const bool isSpare = button == UiIconButtonGetControlId(group.buttons.back());
    if (!isSpare && editor.layout.onButton(button) == 0) UiIconRadioGroupSelect(group, button);
}

// Empties the values first, then applies the back-as-front box again as it stands, since clearing
// does not uncheck it here.
void ClearShift(PageExceptionEditor& editor) {
    editor.shift.clearValues();
    editor.shift.setBackSameAsFront(editor.page[IDC_EXC_BACK_AS_FRONT].isChecked());
}

// A radio button that is checked already is clicked too when the keyboard reaches it.
void OnUnit(PageExceptionEditor& editor, PlacementUnit unit) {
    if (unit != editor.shift.unit()) editor.shift.changeUnit(unit);
}

void OnConflictCheck(PageExceptionEditor& editor) {
    const Control box = editor.page[IDC_EXC_CHECK_CONFLICTS];
    const bool isOn = box.isChecked();
    // The result says whether there are conflicts. If so, the box goes back to the last accepted
    // state: with off accepted, a click that turns it on while conflicts exist ends with off. If
    // not, the new state becomes the accepted one.
    const bool hasConflicts = editor.pageSets.setConflictChecking(isOn);
    if (!hasConflicts) editor.acceptedConflictCheck = isOn;
    box.check(editor.acceptedConflictCheck);
}

// The panels are offered while there are pages to apply them to.

// Picking pages unchecks the box, or changes the pages that it names. Its panel catches up when it is shown.
void FollowSubsetBox(PageExceptionEditor& editor) {
    if (UiIconRadioGroupGetSelected(editor.panels) != IDC_EXC_SUBSET_PANEL) return;
    // A box that is still checked needs no more than a new label. One that was unchecked from
    // code, as pickPages does, has had no click, so its handler is run here to let the panel
    // follow.
    if (editor.page[IDC_EXC_SUBSET].isChecked())
        editor.subset.updateCheckLabel();
    else
        editor.subset.onSubsetChecked();
}

void PageExceptionResetSubset(PageExceptionEditor& editor) {
    editor.page[IDC_EXC_SUBSET].check(false);
    // Goes through the handler of a click so that the controller and both icon groups change
    // together. If the controller refuses, the icons stay as they are.
    OnSubsetOutput(editor, IDC_EXC_OUTPUT_AS_JOB);
}

void PageExceptionResetImageShift(PageExceptionEditor& editor) {
    editor.page[IDC_EXC_SHIFT].check(false);
    editor.shift.clearValues();
    editor.shift.enableControls(false);
}

void PageExceptionEnableLayout(PageExceptionEditor& editor, bool enabled) {
    editor.page[IDC_EXC_LAYOUT_APPLY].enable(enabled);
    for (IconRadioGroup& group : editor.layoutGroups) {
        for (const IconRadioButton& button : group.buttons)
            editor.page[button.controlId].enable(enabled);
        // Switching the panel off puts each group back to its first button. Switching it on keeps
        // the icons, so a layout choice survives a move from some pages to others.
        if (!enabled) UiIconRadioGroupSelect(group, group.buttons.front().controlId);
    }
    // Selecting an icon does not tell the controller, which would otherwise keep values that the
    // icons no longer show.
    if (!enabled) editor.layout.clearValues();
}

// After every change of the pages. A shift that was typed for other pages is dropped.
void PageExceptionUpdateEnables(PageExceptionEditor& editor) {
    const Dialog page = editor.page;
    // With all ranges checked there are pages to apply to, even if none is picked in the range
    // that is shown.
    const bool hasPages = editor.pageSets.isAllRangesChecked() || editor.pageSets.getPickedCount() > 0;
    if (!hasPages) {
        page[IDC_EXC_ALL_PAGES].check(false);
        PageExceptionResetSubset(editor);
    }
    page.enable({IDC_EXC_MEDIA_APPLY, IDC_EXC_SUBSET, IDC_EXC_SHIFT}, hasPages);
    // Rows that are listed already can still be selected, for instance to remove them, when no
    // page is picked.
    page[IDC_EXC_MEDIA_LIST].enable(hasPages || editor.substitutions.getCount() != 0);
    PageExceptionEnableLayout(editor, hasPages);
    PageExceptionResetImageShift(editor);
    // Comes after the steps above because PageExceptionResetSubset may have unchecked the box that
    // this reads.
    FollowSubsetBox(editor);
}

// Other pages change page exceptions too.
void BringListsUpToDate(PageExceptionEditor& editor) {
    editor.substitutions.setUpList();
    // A summary list that still needs its columns is left unfilled here.
    if (!editor.summary.needsColumns()) editor.summary.setUpList();
}

void PageExceptionReload(PageExceptionEditor& editor) {
    // The answer is ignored, as the reload it would ask for is under way. Were the flag left set
    // by PageExceptionInit, the next activation would load everything again.
    UiTestAndClearSettingsReplaced();
    UiLoadValidatorExceptions();
    editor.pageSets.loadFromEngine();
    BringListsUpToDate(editor);
    // Must follow the loading of both pages and lists: it reads the picked count and the number of
    // substitutions.
    PageExceptionUpdateEnables(editor);
}

// Picking pages.

void OnRangeList(PageExceptionEditor& editor) {
    editor.pageSets.onRangeListSelection();
    // For a range whose all, odd or even pages are chosen, pickPages has unchecked the box
    // already. A range with pages picked one by one skips pickPages, so the box is unchecked here.
    if (!editor.pageSets.isAllPagesChecked()) editor.page[IDC_EXC_SUBSET].check(false);
    PageExceptionUpdateEnables(editor);
}

PageSpan ShownRange(const pageSetController& pageSets) {
    return pageSets.getPageSetBounds(pageSets.getShownPageSetIndex());
}

// Reading new ranges shows the first of the list and picks its pages anew. It may be the one that was shown before.
void FollowNewRanges(PageExceptionEditor& editor, PageSpan shownBefore) {
    // While the same range is shown, a typed shift is kept. The range text also notifies on a mere
    // change of focus, and a full update each time would wipe the shift whenever the user passes
    // through the field.
    if (ShownRange(editor.pageSets).isOn(shownBefore))
        FollowSubsetBox(editor);
    else
        PageExceptionUpdateEnables(editor);
}

void PageExceptionOnAddRanges(PageExceptionEditor& editor) {
    // Has to be read before the text is parsed, since parsing may show another range.
    // FollowNewRanges compares the two. PageExceptionOnRangeTextChange keeps to the same order.
    const PageSpan shown = ShownRange(editor.pageSets);
    editor.pageSets.parseRangeText();
    FollowNewRanges(editor, shown);
}

void PageExceptionOnRangeTextChange(PageExceptionEditor& editor) {
    const PageSpan shown = ShownRange(editor.pageSets);
    editor.pageSets.onRangeTextEdit();
    FollowNewRanges(editor, shown);
}

// False for a button that picks no other pages.
bool ChangePages(pageSetController& pageSets, int button) {
    // Each button that returns true makes OnClick run PageExceptionUpdateEnables, so a new button
    // that changes the picked pages belongs here and not in OnPanelButton.
    switch (button) {
        case IDC_EXC_REMOVE_RANGE:
            pageSets.removeSelectedRange();
            return true;
        case IDC_EXC_ALL_RANGES:
            pageSets.onAllRangesClicked();
            return true;
        case IDC_EXC_ALL_PAGES:
            pageSets.onAllPagesClicked();
            return true;
        case IDC_EXC_ODD_PAGES:
            pageSets.onOddPagesClicked();
            return true;
        case IDC_EXC_EVEN_PAGES:
            pageSets.onEvenPagesClicked();
            return true;
        case IDC_EXC_PAGE_1:
        case IDC_EXC_PAGE_2:
        case IDC_EXC_PAGE_3:
        case IDC_EXC_PAGE_4:
        case IDC_EXC_PAGE_5:
            pageSets.onPageButtonClicked(button);
            return true;
    }
    return false;
}

// Messages.

void OnPanelButton(PageExceptionEditor& editor, int button) {
    using Mode = substitutionController::Mode;
    // The state after the click. The shift box and the back-as-front box use it; the other cases
    // ignore it.
    const bool isChecked = editor.page[button].isChecked();
    switch (button) {
        case IDC_EXC_MEDIA_REMOVE:
            return editor.substitutions.removeSelected();
        case IDC_EXC_MEDIA_APPLY:
            // The media and insert panels share this button, so the selected panel decides whether
            // the medium replaces that of the pages or is inserted.
            return editor.substitutions.apply(
                UiIconRadioGroupGetSelected(editor.panels) == IDC_EXC_MEDIA_PANEL ? Mode::medium : Mode::insert);

        case IDC_EXC_SUBSET:
            return editor.subset.onSubsetChecked();
        case IDC_EXC_TRIM:
        case IDC_EXC_JOG:
            return OnSubsetFinishing(editor, button);
        case IDC_EXC_SUBSET_APPLY:
            return editor.subset.apply();

        case IDC_EXC_LAYOUT_APPLY:
            return editor.layout.apply();

        case IDC_EXC_SHIFT:
            // Checking and unchecking both start from empty values, so nothing typed earlier comes
            // back with the box.
            editor.shift.enableControls(isChecked);
            return ClearShift(editor);
        case IDC_EXC_SHIFT_RESET:
            return ClearShift(editor);
        case IDC_EXC_INCHES:
            return OnUnit(editor, PlacementUnit::inches);
        case IDC_EXC_MILLIMETRES:
            return OnUnit(editor, PlacementUnit::millimetres);
        case IDC_EXC_BACK_AS_FRONT:
            return editor.shift.setBackSameAsFront(isChecked);
        case IDC_EXC_SHIFT_APPLY:
            return editor.shift.apply();

        case IDC_EXC_SUMMARY_REMOVE:
            return editor.summary.removeEntries(peSummaryController::Rows::selected);
        case IDC_EXC_SUMMARY_REMOVE_ALL:
            return editor.summary.removeEntries(peSummaryController::Rows::all);
    }
}

// Goes from the page buttons through the panels and icon groups to OnPanelButton, and the first
// match ends the search. An id that nothing knows does nothing.
void OnClick(PageExceptionEditor& editor, int button) {
    if (ChangePages(editor.pageSets, button)) return PageExceptionUpdateEnables(editor);
    if (button == IDC_EXC_ADD_RANGES) return PageExceptionOnAddRanges(editor);
    if (button == IDC_EXC_CHECK_CONFLICTS) return OnConflictCheck(editor);
    for (const auto& panel : kPanels) {
        if (panel.button != button) continue;
        panel.show(editor);
        // Code that asks for the selected panel, such as FollowSubsetBox and the media apply
        // button, depends on this selection matching the panel on view.
        UiIconRadioGroupSelect(editor.panels, button);
        return;
    }
    if (HasButton(editor.subsetOutput, button)) return OnSubsetOutput(editor, button);
    if (HasButton(editor.subsetStaple, button)) return OnSubsetFinishing(editor, button);
    for (IconRadioGroup& group : editor.layoutGroups)
        if (HasButton(group, button)) return OnLayoutChoice(editor, group, button);
    OnPanelButton(editor, button);
}

// Whatever it says: a change of the focus counts too.
void OnNotification(PageExceptionEditor& editor, int id) {
    // Because one change can bring several notifications, these handlers have to bear being run
    // when nothing has changed. showPageSet, for one, leaves the strip alone if the same range is
    // selected again.
    switch (id) {
        case IDC_EXC_RANGE_LIST:
            return OnRangeList(editor);
        case IDC_EXC_RANGE_TEXT:
            return PageExceptionOnRangeTextChange(editor);
        case IDC_EXC_GO_TO_PAGE:
            return editor.pageSets.onPageNumberEdit();
        case IDC_EXC_MEDIUM:
            return PageExceptionShowMediaDescription(editor.page);
        case IDC_EXC_FRONT_X:
        case IDC_EXC_FRONT_Y:
        case IDC_EXC_BACK_X:
        case IDC_EXC_BACK_Y:
            return PageExceptionFilterShiftEdit(editor, id);
    }
}

void PageExceptionOnSetActive(Dialog page) {
    // Done before the test for an editor, because the list of media does not depend on one. The
    // test also clears the mark, so a change of the catalogue fills the list once.
    if (UiTestAndClearChanged(Watched::catalogue) == Change::changed) FillMedia(page);
    const auto& editor = EditorOf(page);
    if (!editor) return;
    if (UiTestAndClearSettingsReplaced()) PageExceptionReload(*editor);
    BringListsUpToDate(*editor);
}

void PageExceptionOnHScroll(Dialog page, WORD code, int) {
    const auto& editor = EditorOf(page);
    // SB_LINEUP and SB_LINEDOWN have the values of SB_LINELEFT and SB_LINERIGHT, so these are the
    // two arrows of the horizontal bar. Other codes, such as dragging the thumb, are ignored.
    if (editor && code == SB_LINEUP) editor->pageSets.scrollPagesBack();
    if (editor && code == SB_LINEDOWN) editor->pageSets.scrollPagesForward();
}

void PageExceptionOnVScroll(Dialog page, WORD code, int bar) {
    if (const auto& editor = EditorOf(page)) PageExceptionStepShiftValue(*editor, code, bar);
}

}  // namespace

void PageExceptionInit(Dialog page) {
    SetTexts(page);
    // Has to agree with acceptedConflictCheck, which starts as true.
    page[IDC_EXC_CHECK_CONFLICTS].check();
    // Without a controller the list stays unfilled here; PageExceptionOnSetActive fills it when
    // the catalogue is reported as changed.
    if (UiHasController()) FillMedia(page);
    FillInsertOutputs(page);
    page[IDC_EXC_INSERT_BEFORE].check();

    auto& editor = EditorOf(page);
    editor = std::make_unique<PageExceptionEditor>(page);
    // Called directly and not through OnClick, so the panel group keeps the selection that the
    // constructor gave it.
    PageExceptionShowMediaPanel(*editor);
    PageExceptionReload(*editor);
}

void PageExceptionOnCommand(Dialog page, WPARAM wParam, LPARAM) {
    if (const auto& editor = EditorOf(page)) {
        // BN_CLICKED is zero. The edits and lists of this page report with other codes, which is
        // how the two paths are told apart.
        if (HIWORD(wParam) == BN_CLICKED)
            OnClick(*editor, LOWORD(wParam));
        else
            OnNotification(*editor, LOWORD(wParam));
    }
    // Runs for each command, also for those that come while there is no editor and for mere
    // changes of focus.
    page.markChanged();
}

INT_PTR CALLBACK PageExceptionPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    // Initialisation and commands have no entry in this table; PageExceptionInit and
    // PageExceptionOnCommand are declared in the header instead.
    static constexpr PageRouting routing = {.slot = Slot::exceptions,
                                            .helpTopic = HELP_EXCEPTIONS_PAGE,
                                            .onSetActive = PageExceptionOnSetActive,
                                            .onVScroll = PageExceptionOnVScroll,
                                            .onHScroll = PageExceptionOnHScroll};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
