/*
 * Sets up the page's groups of icon buttons, of which one is selected in each group. The tables
 * pair a control with its text and two icons, one for the selected state and one for the other.
 * MakeGroup ties a table to its label on the page and selects the table's first row, so the order
 * of rows decides what a new editor shows. The constructor does this for the panels, for output
 * and stapling of a subset, and for the four layout groups.
 */
#include "ui/pageexceptions/PageExceptionEditor.h"

#include "ids/exceptions_page.h"
#include "ids/icons.h"
#include "ids/page_texts.h"
#include "ids/strings.h"

namespace {

// clang-format off
constexpr IconChoice kPanels[] = {
    {IDC_EXC_MEDIA_PANEL,     IDS_EXC_MEDIA_PANEL,  IDI_PANEL_MEDIA_ON,          IDI_PANEL_MEDIA_OFF},
    {IDC_EXC_INSERT_PANEL,    IDS_EXC_INSERT_PANEL, IDI_PANEL_INSERTS_ON,        IDI_PANEL_INSERTS_OFF},
    {IDC_EXC_SUBSET_PANEL,    IDS_PAGE_FINISHING,   IDI_PANEL_SUBSET_ON,         IDI_PANEL_SUBSET_OFF},
    {IDC_EXC_LAYOUT_PANEL,    IDS_EXC_LAYOUT_PANEL, IDI_PANEL_LAYOUT_ON,         IDI_PANEL_LAYOUT_OFF},
    {IDC_EXC_SHIFT_PANEL,     IDS_IMAGE_SHIFT,      IDI_PANEL_SHIFT_ON,          IDI_PANEL_SHIFT_OFF},
    {IDC_EXC_SUMMARY_PANEL,   IDS_SUMMARY,          IDI_PANEL_SUMMARY_ON,        IDI_PANEL_SUMMARY_OFF},
};
// The first row follows the job, so a new subset starts without an output of its own. Moving
// another row to the front would change that start.
constexpr IconChoice kOutputs[] = {
    {IDC_EXC_OUTPUT_AS_JOB,   IDS_AS_JOB,           IDI_AS_JOB_ON,               IDI_AS_JOB_OFF},
    {IDC_EXC_TOP_TRAY,        IDS_TOP_TRAY,         IDI_SUBSET_TOP_TRAY_ON,      IDI_SUBSET_TOP_TRAY_OFF},
    {IDC_EXC_STAPLER,         IDS_STAPLER,          IDI_SUBSET_STAPLER_ON,       IDI_SUBSET_STAPLER_OFF},
    {IDC_EXC_STACKER,         IDS_STACKER,          IDI_SUBSET_STACKER_ON,       IDI_SUBSET_STACKER_OFF},
    {IDC_EXC_BOOKMAKER,       IDS_BOOKMAKER,        IDI_SUBSET_BOOKMAKER_ON,     IDI_SUBSET_BOOKMAKER_OFF},
    {IDC_EXC_POSTPROCESSOR,   IDS_POSTPROCESSOR,    IDI_SUBSET_POSTPROCESSOR_ON, IDI_SUBSET_POSTPROCESSOR_OFF},
};
// Starts with no staple; unlike the outputs, this table has no row that follows the job.
constexpr IconChoice kStaples[] = {
    {IDC_EXC_STAPLE_NONE,     IDS_STAPLE_NONE,      IDI_SUBSET_STAPLE_NONE_ON,   IDI_SUBSET_STAPLE_NONE_OFF},
    {IDC_EXC_STAPLE_FRONT,    IDS_STAPLE_FRONT,     IDI_SUBSET_STAPLE_FRONT_ON,  IDI_SUBSET_STAPLE_FRONT_OFF},
    {IDC_EXC_STAPLE_BACK,     IDS_STAPLE_BACK,      IDI_SUBSET_STAPLE_BACK_ON,   IDI_SUBSET_STAPLE_BACK_OFF},
    {IDC_EXC_STAPLE_BOTH,     IDS_STAPLE_BOTH,      IDI_SUBSET_STAPLE_BOTH_ON,   IDI_SUBSET_STAPLE_BOTH_OFF},
    {IDC_EXC_STAPLE_SADDLE,   IDS_STAPLE_SADDLE,    IDI_SUBSET_STAPLE_SADDLE_ON, IDI_SUBSET_STAPLE_SADDLE_OFF},
};
// The first row leaves the print mode to the job. The last row uses the same text and icons as the
// last rows of the three tables below, but has a control ID of its own, as each button needs one.
constexpr IconChoice kSides[] = {
    {IDC_EXC_SIDES_AS_JOB,    IDS_AS_JOB,           IDI_SIDES_AS_JOB_ON,         IDI_SIDES_AS_JOB_OFF},
    {IDC_EXC_SIMPLEX,         IDS_SIMPLEX,          IDI_PAGES_SIMPLEX_ON,        IDI_PAGES_SIMPLEX_OFF},
    {IDC_EXC_DUPLEX,          IDS_DUPLEX,           IDI_PAGES_DUPLEX_ON,         IDI_PAGES_DUPLEX_OFF},
    {IDC_EXC_TUMBLE,          IDS_TUMBLE,           IDI_PAGES_TUMBLE_ON,         IDI_PAGES_TUMBLE_OFF},
    {IDC_EXC_SIDES_SPARE,     IDS_EXC_SPARE_CHOICE, IDI_SPARE_CHOICE_ON,         IDI_SPARE_CHOICE_OFF},
};
// The row for the job borrows the icons of the one in kOutputs, while the print modes and
// rotations have icons of their own for it.
constexpr IconChoice kSheetSides[] = {
    {IDC_EXC_SIDE_AS_JOB,     IDS_AS_JOB,           IDI_AS_JOB_ON,               IDI_AS_JOB_OFF},
    {IDC_EXC_FRONT_SIDE,      IDS_FRONT_SIDE,       IDI_FRONT_SIDE_ON,           IDI_FRONT_SIDE_OFF},
    {IDC_EXC_BACK_SIDE,       IDS_BACK_SIDE,        IDI_BACK_SIDE_ON,            IDI_BACK_SIDE_OFF},
    {IDC_EXC_SIDE_SPARE,      IDS_EXC_SPARE_CHOICE, IDI_SPARE_CHOICE_ON,         IDI_SPARE_CHOICE_OFF},
};
// Besides following the job, 180 degrees is the one rotation with a text of its own here.
constexpr IconChoice kRotations[] = {
    {IDC_EXC_ROTATION_AS_JOB, IDS_AS_JOB,           IDI_ROTATION_AS_JOB_ON,      IDI_ROTATION_AS_JOB_OFF},
    {IDC_EXC_ROTATION_180,    IDS_ROTATION_180,     IDI_ROTATION_180_ON,         IDI_ROTATION_180_OFF},
    {IDC_EXC_ROTATION_SPARE,  IDS_EXC_SPARE_CHOICE, IDI_SPARE_CHOICE_ON,         IDI_SPARE_CHOICE_OFF},
};
// No row follows the job here: the group starts with no chapter, and a chapter start has to be
// chosen.
constexpr IconChoice kChapters[] = {
    {IDC_EXC_NO_CHAPTER,      IDS_NO_CHAPTER,       IDI_NO_CHAPTER_ON,           IDI_NO_CHAPTER_OFF},
    {IDC_EXC_CHAPTER_START,   IDS_CHAPTER_START,    IDI_CHAPTER_START_ON,        IDI_CHAPTER_START_OFF},
    {IDC_EXC_CHAPTER_SPARE,   IDS_EXC_SPARE_CHOICE, IDI_SPARE_CHOICE_ON,         IDI_SPARE_CHOICE_OFF},
};
// clang-format on

IconRadioGroup MakeGroup(Dialog page, int labelId, DWORD labelStringId, std::span<const IconChoice> choices) {
    IconRadioGroup group;
    // Must come before the selection, which looks for the control ID among the buttons that the
    // group has received here.
    UiIconRadioGroupInit(group, page, labelId, labelStringId, choices);
    // front requires at least one row, which holds for the tables above. Selecting at once means
    // that no group is left without a choice.
    UiIconRadioGroupSelect(group, choices.front().controlId);
    return group;
}

}  // namespace

// The window must already have its controls, since the groups are tied to them here. MakeGroup is
// given the member page, not the parameter, and members are initialised in the order of their
// declaration, so page has to be declared before the groups. The layout groups are told apart by
// position: print mode first, then side, rotation and chapter. Code that picks one by its position
// depends on this order.
PageExceptionEditor::PageExceptionEditor(Dialog window)
    : page(window),
      panels(MakeGroup(page, IDC_EXC_PANEL_LABEL, IDS_PAGE_EXCEPTIONS, kPanels)),
      subsetOutput(MakeGroup(page, IDC_EXC_OUTPUT_LABEL, IDS_OUTPUT, kOutputs)),
      subsetStaple(MakeGroup(page, IDC_EXC_STAPLE_LABEL, IDS_STAPLE_POSITION, kStaples)),
      layoutGroups{MakeGroup(page, IDC_EXC_SIDES_LABEL, IDS_PRINT_MODE, kSides),
                   MakeGroup(page, IDC_EXC_SIDE_LABEL, IDS_SIDE, kSheetSides),
                   MakeGroup(page, IDC_EXC_ROTATION_LABEL, IDS_ROTATION, kRotations),
                   MakeGroup(page, IDC_EXC_CHAPTER_LABEL, IDS_CHAPTER, kChapters)} {}
