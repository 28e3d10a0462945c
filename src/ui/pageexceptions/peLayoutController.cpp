/*
 * Remembers one chosen button for each of four groups and writes the four choices together to the
 * target pages. A press goes through onButton, which looks the button up, has its value tested and
 * remembers it only without a conflict. apply finds the feature, value and name again from the
 * remembered buttons, so a new choice needs nothing but a row in the tables.
 */
#include "ui/pageexceptions/peLayoutController.h"

#include <algorithm>

#include "ids/exceptions_page.h"
#include "ids/page_texts.h"
#include "pal/containers.h"
#include "ui/pageexceptions/target_ranges.h"

namespace {

// In the order in which they are applied.
enum Group : size_t { sides, side, rotation, chapter };

// clang-format off
constexpr struct {
    // A Group value is used as the index of its row, so the rows have to keep the order of the
    // enum.
    DWORD featureId;
    DWORD title;
    int unsetButton;
} kGroups[] = {
    {PageFeature::plex,         IDS_PRINT_MODE, IDC_EXC_SIDES_AS_JOB},
    {PageFeature::side,         IDS_SIDE,       IDC_EXC_SIDE_AS_JOB},
    {PageFeature::rotation,     IDS_ROTATION,   IDC_EXC_ROTATION_AS_JOB},
    {PageFeature::chapterStart, IDS_CHAPTER,    IDC_EXC_NO_CHAPTER},
};

// A button may stand in one row only, since the id alone leads back to the choice. The value
// kUnset leaves the feature to the job.
constexpr struct Choice {
    int button;
    Group group;
    DWORD value;
    DWORD name;
} kChoices[] = {
    {IDC_EXC_SIDES_AS_JOB,    sides,    kUnset,           IDS_AS_JOB},
    {IDC_EXC_SIMPLEX,         sides,    Sides::oneSided,  IDS_SIMPLEX},
    {IDC_EXC_DUPLEX,          sides,    Sides::longEdge,  IDS_DUPLEX},
    {IDC_EXC_TUMBLE,          sides,    Sides::shortEdge, IDS_TUMBLE},
    {IDC_EXC_SIDE_AS_JOB,     side,     kUnset,           IDS_AS_JOB},
    {IDC_EXC_FRONT_SIDE,      side,     SheetSide::front, IDS_FRONT_SIDE},
    {IDC_EXC_BACK_SIDE,       side,     SheetSide::back,  IDS_BACK_SIDE},
    {IDC_EXC_ROTATION_AS_JOB, rotation, kUnset,           IDS_AS_JOB},
    {IDC_EXC_ROTATION_180,    rotation, Rotation::by180,  IDS_ROTATION_180},
    {IDC_EXC_NO_CHAPTER,      chapter,  kUnset,           IDS_NO_CHAPTER},
    {IDC_EXC_CHAPTER_START,   chapter,  1,                IDS_CHAPTER_START},
};
// clang-format on

const Choice* ChoiceOf(int button) { return FirstWith(kChoices, button, &Choice::button); }

}  // namespace

peLayoutController::peLayoutController(Dialog page, pageSetController& pageSets) : _page(page), _pageSets(pageSets) {
    clearValues();
}

void peLayoutController::clearValues() {
    // With more groups than slots, the transform below would write past the end of the array.
    static_assert(std::size(kGroups) == std::tuple_size_v<decltype(_chosenButtons)>);
    std::ranges::transform(kGroups, _chosenButtons.begin(), [](const auto& group) { return group.unsetButton; });
}

LONG peLayoutController::onButton(int controlId) {
    const Choice* const choice = ChoiceOf(controlId);
    if (!choice) return 0;
    // For IDC_EXC_DUPLEX this tests PageFeature::plex with Sides::longEdge. On a conflict the slot
    // of the group keeps its former button.
    const LONG conflict = testValue(kGroups[choice->group].featureId, choice->value);
    if (conflict == 0) _chosenButtons[choice->group] = controlId;
    return conflict;
}

LONG peLayoutController::testValue(DWORD featureId, DWORD value) {
    return _page[IDC_EXC_CHECK_CONFLICTS].isChecked() ? TestOnTargets(_pageSets, featureId, value) : 0;
}

void peLayoutController::apply() {
    std::vector<RangeItem> layout;
    WideText details;
    for (const int button : _chosenButtons) {
        // Not null: the slots get their ids from the unset buttons, which all have a row, or from
        // a press that was found in kChoices.
        const Choice& choice = *ChoiceOf(button);
        const auto& group = kGroups[choice.group];
        layout.push_back({group.featureId, choice.value});
        if (!details.empty()) details += TEXT(", ");
        details += _page.plainString(group.title) + TEXT(": ") + _page.plainString(choice.name);
    }
    const auto write = [&] { UiSetLayoutOnSpans(TargetRanges(_pageSets), layout); };
    if (WriteToTargets(_pageSets, write, layout)) ConfirmApplied(_page, IDS_EXC_LAYOUT_PANEL, details);
}
