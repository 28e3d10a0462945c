/*
 * Gives the target pages an output with finishing of their own, or takes that away again. Presses
 * arrive in onButton, are tested against the targets and change _finishing only without a
 * conflict; apply then writes _finishing as it stands. The check box decides which of the two
 * apply does, and also what is shown, so its state is read afresh in each place. Whenever the box
 * or the picked pages change, the label and the offered controls have to be brought up to date by
 * onSubsetChecked or updateCheckLabel.
 */
#include "ui/pageexceptions/peSubsetController.h"

#include <algorithm>

#include "controller/facade/job_settings.h"
#include "ids/exceptions_page.h"
#include "ids/page_texts.h"
#include "pal/decimal_text.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/pageexceptions/target_ranges.h"
#include "ui/pages/destinations.h"
#include "ui/pages/summary/exception_texts.h"

namespace {

// Joins a button to the engine's value and to the string that names it. Presses are looked up by
// button, descriptions by value.
struct Choice {
    int button;
    DWORD value;
    DWORD name;
};

// clang-format off
constexpr Choice kOutputs[] = {
    {IDC_EXC_OUTPUT_AS_JOB, kUnset,                     IDS_AS_JOB},
    {IDC_EXC_TOP_TRAY,      Destination::top,           IDS_TOP_TRAY},
    {IDC_EXC_STAPLER,       Destination::stapler,       IDS_STAPLER},
    {IDC_EXC_STACKER,       Destination::stacker,       IDS_STACKER},
    {IDC_EXC_BOOKMAKER,     Destination::bookmaker,     IDS_BOOKMAKER},
    {IDC_EXC_POSTPROCESSOR, Destination::postprocessor, IDS_POSTPROCESSOR},
};
// Stops the build when another destination becomes the last one, until somebody has decided
// whether kOutputs needs a row for it.
static_assert(Destination::last == Destination::wireCombBinder, "can a subset go to the new output?");
constexpr Choice kStaples[] = {
    {IDC_EXC_STAPLE_NONE,   Staple::none,   IDS_STAPLE_NONE},
    {IDC_EXC_STAPLE_FRONT,  Staple::front,  IDS_STAPLE_FRONT},
    {IDC_EXC_STAPLE_BACK,   Staple::back,   IDS_STAPLE_BACK},
    {IDC_EXC_STAPLE_BOTH,   Staple::both,   IDS_STAPLE_BOTH},
    {IDC_EXC_STAPLE_SADDLE, Staple::saddle, IDS_STAPLE_SADDLE},
};
// clang-format on

// What the engine's range gets after its output. Only a choice for all ranges names the fold.
std::vector<RangeItem> ItemsOf(const SubsetFinishing& finishing, TargetMode mode) {
    // Options that the output cannot do are left out, even if _finishing still holds them from an
    // output chosen earlier.
    std::vector<RangeItem> items;
    if (CanStaple(finishing.output)) items.push_back({PageFeature::staple, finishing.staple});
    if (CanJog(finishing.output)) items.push_back({PageFeature::jog, finishing.jog});
    if (CanTrim(finishing.output)) items.push_back({PageFeature::trim, finishing.trim});
    // The fold follows the staple: a bookmaker set with Staple::saddle gets Fold::saddle, one with
    // Staple::none gets Fold::none.
    if (finishing.output == Destination::bookmaker && mode == TargetMode::allRanges)
        items.push_back(
            {PageFeature::fold, finishing.staple == Staple::none ? DWORD{Fold::none} : DWORD{Fold::saddle}});
    return items;
}

// "Stapler: Front, Jog: Off"
WideText Describe(Dialog page, const SubsetFinishing& finishing) {
    const auto nameOf = [&](std::span<const Choice> choices, DWORD value) {
        // The value has to be in the table, as the result of the search is used unchecked. The
        // defaults of SubsetFinishing and the values stored by the choose methods all are.
        return page.plainString(std::ranges::find(choices, value, &Choice::value)->name);
    };
    const auto option = [&](DWORD title, bool isOn) {
        return TEXT(", ") + page.plainString(title) + TEXT(": ") +
               page.plainString(isOn ? IDS_SWITCHED_ON : IDS_SWITCHED_OFF);
    };
    WideText text = nameOf(kOutputs, finishing.output);
    if (CanStaple(finishing.output)) text += TEXT(": ") + nameOf(kStaples, finishing.staple);
    if (CanJog(finishing.output)) text += option(IDS_JOG, finishing.jog == Jog::alternate);
    if (CanTrim(finishing.output)) text += option(IDS_TRIM, finishing.trim == Trim::on);
    return text;
}

// What follows the caption of the check box; nothing when no page is picked.
std::optional<WideText> SampleOfPages(Dialog page, const pageSetController& pageSets) {
    const TargetMode mode = TargetModeOf(pageSets);
    if (mode == TargetMode::allRanges) return TEXT(" ") + page.plainString(IDS_EXC_ALL_RANGES);
    if (mode == TargetMode::allPages)
        return TEXT(" ") + PageSpanText(pageSets.getPageSetBounds(pageSets.getShownPageSetIndex())) + TEXT(" ");
    const auto [first, second] = pageSets.getSelectionSample();
    // A number below 1 stands for no page.
    if (first < 1 || second < 1) return std::nullopt;
    // Pages 4 and 4 give " 4", while 4 and 9 give " 4, 9..." below.
    if (first == second) return TEXT(" ") + DecimalText(first);
    return TEXT(" ") + DecimalText(first) + TEXT(", ") + DecimalText(second) + TEXT("...");
}

}  // namespace

// What the panel shows.

void peSubsetController::onSubsetChecked() {
    const bool isOn = _page[IDC_EXC_SUBSET].isChecked();
    _page.enable({IDC_EXC_TOP_TRAY, IDC_EXC_STAPLER, IDC_EXC_STACKER, IDC_EXC_BOOKMAKER, IDC_EXC_POSTPROCESSOR}, isOn);
    // With a clear box Apply is still of use while some target pages have a subset, since it then
    // removes them.
    _page[IDC_EXC_SUBSET_APPLY].offer(isOn || UiHasSubsetOnSpans(TargetRanges(_pageSets)));
    showFinishing();
    updateCheckLabel();
}

// The bookmaker's only staple stands where the stapler has its first.
void peSubsetController::showFinishing() {
    // Only the view falls back to kUnset. _finishing keeps its choices, which return when the box
    // is checked again.
    const DWORD output = _page[IDC_EXC_SUBSET].isChecked() ? _finishing.output : kUnset;
    _page.show({IDC_EXC_STAPLE_LABEL, IDC_EXC_STAPLE_NONE}, CanStaple(output));
    _page.show({IDC_EXC_STAPLE_FRONT, IDC_EXC_STAPLE_BACK, IDC_EXC_STAPLE_BOTH}, output == Destination::stapler);
    if (output == Destination::bookmaker)
        UiPlaceControlRelative(_page, IDC_EXC_STAPLE_SADDLE, IDC_EXC_TOP_TRAY, IDC_EXC_STAPLE_NONE, 0, kSameTop,
                               Edge::left);
    else
        _page[IDC_EXC_STAPLE_SADDLE].show(false);
    _page[IDC_EXC_TRIM].enable(CanTrim(output));
    _page[IDC_EXC_JOG].enable(CanJog(output));
}

void peSubsetController::updateCheckLabel() {
    const Control box = _page[IDC_EXC_SUBSET];
    WideText caption = _page.string(IDS_EXC_SUBSET);
    if (box.isChecked()) {
        const std::optional<WideText> sample = SampleOfPages(_page, _pageSets);
        // A checked box is disabled while no page is picked, and enabled by the next call that
        // finds one. A clear box is left as it is.
        box.enable(sample.has_value());
        if (sample) caption += TEXT(":") + *sample;
    }
    box.setText(caption);
}

// Choosing.

LONG peSubsetController::onButton(int controlId) {
    for (const Choice& output : kOutputs)
        if (output.button == controlId) return chooseOutput(output.value);
    for (const Choice& staple : kStaples)
        if (staple.button == controlId) return chooseStaple(staple.value);
    if (controlId == IDC_EXC_TRIM)
        return chooseOption(controlId, PageFeature::trim, _finishing.trim, Trim::on, Trim::off);
    if (controlId == IDC_EXC_JOG)
        return chooseOption(controlId, PageFeature::jog, _finishing.jog, Jog::alternate, Jog::none);
    return 0;
}

LONG peSubsetController::chooseOutput(DWORD output) {
    // Going back to the job's output is not tested. After a conflict the former output, its staple
    // and the controls shown stay as they were.
    if (const LONG conflict = output == kUnset ? 0 : testSelection(PageFeature::output, output)) return conflict;
    _finishing.output = output;
    // The outputs offer different staples, so one chosen for the stapler must not be carried to
    // the bookmaker. Trim and jog are kept.
    _finishing.staple = Staple::none;
    showFinishing();
    return 0;
}

LONG peSubsetController::chooseStaple(DWORD staple) {
    const LONG conflict = testSelection(PageFeature::staple, staple);
    if (conflict == 0) _finishing.staple = staple;
    return conflict;
}

// The validator takes an option as a flag.
LONG peSubsetController::chooseOption(int box, DWORD featureId, DWORD& option, DWORD on, DWORD off) {
    // The box already shows its new state when this runs.
    const bool isOn = _page[box].isChecked();
    const LONG conflict = testSelection(featureId, isOn);
    if (conflict == 0) option = isOn ? on : off;
    // Sets the box by what was stored. If jog is off and checking it brings a conflict, the option
    // stays Jog::none and the box is cleared again.
    _page[box].check(option == on);
    return conflict;
}

LONG peSubsetController::testSelection(DWORD featureId, DWORD value) {
    // Without conflict checking each choice is accepted here.
    return _page[IDC_EXC_CHECK_CONFLICTS].isChecked() ? TestOnTargets(_pageSets, featureId, value) : 0;
}

// Applying.

// The new subsets take their pages from older ones. With a clear box, that is all that happens: the pages go back to
// the sheets of the job, with which their media have to get on.
void peSubsetController::apply() {
    const bool isSubset = _page[IDC_EXC_SUBSET].isChecked();
    // For removal the defaults apply: their output is kUnset, so that both the check and the
    // confirmation speak of the job's output.
    const SubsetFinishing finishing = isSubset ? _finishing : SubsetFinishing();
    const std::vector<PageSpan> pages = TargetRanges(_pageSets);
    const std::vector<RangeItem> items = ItemsOf(finishing, TargetModeOf(_pageSets));
    const auto write = [&] {
        if (isSubset)
            UiSetSubsetOnSpans(pages, finishing.output, items);
        else
            UiRemoveSubsetsFromSpans(pages);
    };
    // The validator gets only what may conflict: the output and, for pages that return to the
    // job's sheets, their medium.
    std::vector<RangeItem> checked{{PageFeature::output, finishing.output}};
    if (!isSubset) {
        checked.push_back({PageFeature::medium, 0});
        // Beside transparencies every exception conflicts, so that it has to be possible to take them away.
        if (Sides::AreTransparencies(UiGetFeature(Setting::sides))) checked.clear();
    }
    // Nothing has been confirmed or redrawn at this point, so the panel stays as it was when the
    // write does not go through.
    if (!WriteToTargets(_pageSets, write, checked)) return;
    if (!isSubset) {
        // Run after the write, because whether Apply is still offered depends on the subsets the
        // pages have now.
        onSubsetChecked();
        _page[IDC_EXC_SUBSET].focus();  // the keyboard would be dead on the button that has gone
    }
    ConfirmApplied(_page, IDS_OUTPUT, Describe(_page, finishing));
}
