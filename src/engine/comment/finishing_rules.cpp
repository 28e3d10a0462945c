// Finishing changes from page to page, and the printer keeps each change until the next. So a subset names its own
// finishing on its first page, switches off what the sheets after it must not get, and hands back what the job uses.
#include <algorithm>
#include <map>

#include "engine/comment/finishing.h"

namespace {

using enum Destination::Code;

// Single bits, so that a cell of the table can name several kinds at once: S|J is 3.
constexpr BYTE S = 1, J = 2, F = 4, T = 8;  // staple, jog, fold, trim
// Read as a set of bits this would mean all four kinds, so it has to be tested for before a cell
// goes to ResetsOf.
constexpr BYTE X = 0xFF;                    // no rule

// One row stands for up to six rules, one for each destination of the next subset; a cell with X
// gives none.
struct RuleRow {
    Destination::Code job;
    Destination::Code subset;
    BYTE offAtStart;               // switched off on the subset's first page
    std::array<BYTE, 6> offAfter;  // switched off after its last page, by the destination of the next subset
};

// clang-format off
constexpr RuleRow kRuleRows[] = {
    // job          subset         start   after, when the next subset goes to the
    //                                    top     stapler stacker book-   post-   (none
    //                                                            maker   proc.   follows)
    {top,           top,           0,     {0,      0,      0,      0,      0,      0}},
    {top,           stapler,       0,     {S|J,    0,      S,      0,      S|J,    S|J}},
    {top,           stacker,       0,     {J,      0,      0,      J,      J,      J}},
    {top,           bookmaker,     0,     {S|F|T,  F|T,    S|F|T,  0,      S|F|T,  S|F|T}},
    {top,           postprocessor, 0,     {0,      0,      0,      0,      0,      0}},
    {stapler,       top,           0,     {0,      0,      0,      0,      0,      0}},
    {stapler,       stapler,       0,     {S|J,    0,      S,      J,      S|J,    0}},
    {stapler,       stacker,       S,     {J,      0,      0,      J,      J,      0}},
    {stapler,       bookmaker,     0,     {S|F|T,  F|T,    F|T,    0,      S|F|T,  F|T}},
    {stapler,       postprocessor, S,     {0,      0,      0,      0,      0,      0}},
    {stacker,       top,           0,     {0,      0,      0,      0,      0,      0}},
    {stacker,       stapler,       0,     {S|J,    0,      S,      J,      J,      S}},
    {stacker,       stacker,       0,     {S|J,    0,      0,      J,      S|J,    0}},
    {stacker,       bookmaker,     J,     {S|F|T,  F|T,    S|F|T,  0,      S|F|T,  S|F|T}},
    {stacker,       postprocessor, J,     {0,      0,      0,      0,      0,      0}},
    {bookmaker,     top,           S|F|T, {0,      0,      0,      0,      X,      0}},
    {bookmaker,     stapler,       F|T,   {S|J,    0,      S,      J,      X,      J}},
    {bookmaker,     stacker,       S|F|T, {S|J,    0,      0,      J,      X,      J}},
    {bookmaker,     bookmaker,     0,     {S|F|T,  F|T,    S|F|T,  0,      X,      0}},
    {postprocessor, top,           0,     {0,      0,      0,      X,      0,      0}},
    {postprocessor, stapler,       0,     {S|J,    0,      S,      X,      S|J,    S|J}},
    {postprocessor, stacker,       0,     {J,      0,      0,      X,      J,      J}},
};
// clang-format on

static_assert(Destination::last == Destination::wireCombBinder, "what is switched off around the new output?");

// Packs the values to the front and leaves 0 in the rest: S|F|T becomes Staple::none, Fold::none,
// Trim::off, 0.
constexpr std::array<DWORD, 4> ResetsOf(BYTE kinds) {
    std::array<DWORD, 4> resets{};
    size_t count = 0;
    if (kinds & S) resets[count++] = Staple::none;
    if (kinds & J) resets[count++] = Jog::none;
    if (kinds & F) resets[count++] = Fold::none;
    if (kinds & T) resets[count++] = Trim::off;
    return resets;
}

// Unfolds the table at compile time. Its 22 rows of 6 cells make 132, less 7 cells with X, which
// is the 125 of the array. With more rules at() would fail the compilation; with fewer, empty
// rules would be left at the end. Column 0 becomes destination 1, and the last column, 5, becomes
// 0: no subset follows.
constexpr auto BuildFinishingRules() {
    std::array<FinishingRule, 125> rules{};
    size_t count = 0;
    for (const RuleRow& row : kRuleRows)
        for (DWORD column = 0; column < row.offAfter.size(); ++column)
            if (row.offAfter[column] != X)
                rules.at(count++) = {.jobDestination = row.job,
                                     .markFlag = row.job >= stapler && row.job <= bookmaker,
                                     .startResets = ResetsOf(row.offAtStart),
                                     .subsetDestination = row.subset,
                                     .nextDestination = (column + 1) % 6,
                                     .endResets = ResetsOf(row.offAfter[column])};
    return rules;
}
// Keeps the order of the table, on which FindFinishingRule depends: the rules of one job
// destination stand together, and a search may run on into those of the later ones.
constexpr auto kFinishingRules = BuildFinishingRules();
// The last row of the table is for the stacker, so this fails when the array is larger than the
// number of rules.
static_assert(kFinishingRules.back().subsetDestination == stacker);

// The text is in force even when the same entry was there already and is not added again. Only a
// view of it is kept, so it must belong to the kind or the block and not to a temporary string.
void Change(FinishingChanges& changes, std::string_view text, int64_t page) {
    AppendNewFamilyEntry(changes.family, AppendPageNumber(text, page));
    changes.inForce = text;
}

// The off value alone tells which kind is meant, so no two kinds may share one. A value that
// belongs to none of them gives the empty entry, with value 0.
ResetEntry EntryOf(DWORD reset, int64_t page) {
    for (const FinishingKind* kind : {&kStaple, &kJog, &kTrim, &kFold})
        if (kind->off == reset) return {reset, AppendPageNumber(kind->offText(), page)};
    return {};
}

// Finds the family by the off value; an empty entry matches none and changes nothing. What is in
// force is noted here too, because WriteReturnEntries has to see that a rule has switched the kind
// off.
void AppendReset(FinishingLines& lines, const ResetEntry& entry) {
    for (FinishingChanges& changes : lines) {
        if (changes.kind.off != entry.value) continue;
        AppendNewFamilyEntry(changes.family, entry.text);
        changes.inForce = changes.kind.offText();
    }
}

// What a subset says about one kind of finishing on its first page; empty when it says nothing.
std::string_view OwnText(const CommentBlock& block, const FinishingKind& kind, const FinishingPairs& finishing) {
    const OptionPair& setting = finishing.*kind.setting;
    const std::string_view jobText = block.*kind.jobText, off = kind.offText();
    // An unset value stands for the job's text, and one that the kind does not know for its off
    // text.
    const std::string_view chosen = setting.value == kUnset ? jobText : kind.textOf(setting.value, off);
    // For staples the subset's output decides, not whether the staple setting is set: a subset for
    // the stapler names its staple even when it merely takes over the job's.
    if (kind.code == FinishingKind::staple) {
        switch (finishing.output.value) {
            case stapler:
                return chosen;
            case bookmaker:
                // In the bookmaker only the saddle staple, or the job's own, is passed on; a
                // subset with another staple gets the off text.
                return setting.value == Staple::saddle || setting.value == kUnset ? chosen : off;
            case kUnset:
                return setting.set ? jobText : "";
            default:
                return "";
        }
    }
    if (setting.set) return chosen;
    // Jog is the one kind that speaks up without being set: unless the job's text already says
    // off, it is switched off for the subset.
    return kind.code == FinishingKind::jog && !TextContains(jobText, off) ? off : "";
}

// The finishing that a range has chosen, else the other one.
std::string_view ChosenText(const CommentBlock& block, const FinishingKind& kind, const ExceptionTextRecord& range,
                            std::string_view otherwise) {
    // A setting that is set but has the value kUnset is no choice here, and the caller's text is
    // taken.
    const OptionPair& setting = range.finishing.*kind.setting;
    return setting.set && setting.value != kUnset ? FinishingTextAndKeyword(block, kind, setting.value).text
                                                  : otherwise;
}

DWORD OutputOf(const CommentBlock& block, const ExceptionTextRecord& subset) {
    // A subset without an output value goes where the job goes.
    const DWORD output = subset.finishing.output.value;
    return output == kUnset ? DWORD{block.finishingDestination} : output;
}

// Of each subset the next one in the list that begins right after it; null: the job goes on.
std::vector<const ExceptionTextRecord*> FindSuccessors(const std::vector<ExceptionTextRecord>& subsets) {
    // Goes through the list backwards, so the map holds just the subsets that stand later. Where
    // several begin on the same page, the nearest in the list overwrites the others. With the
    // pages 1-4, 9-10 and 5-8 the first subset gets the third as its successor, and the other two
    // get null. The pointers lead into the block's list, which must not change while they are in
    // use.
    std::vector<const ExceptionTextRecord*> successors(subsets.size());
    std::map<int64_t, const ExceptionTextRecord*> byFirstPage;  // of those behind the subset
    for (size_t i = subsets.size(); i-- > 0;) {
        const auto found = byFirstPage.find(PageAfter(subsets[i]));
        if (found != byFirstPage.end()) successors[i] = found->second;
        byFirstPage[subsets[i].firstPage] = &subsets[i];
    }
    return successors;
}

FinishingLines FinishSubsets(const CommentBlock& block) {
    FinishingLines lines = StartFinishingLines(block);
    const std::vector<const ExceptionTextRecord*> successors = FindSuccessors(block.subsets);
    for (size_t i = 0; i < block.subsets.size(); ++i) {
        // Such a subset adds nothing of its own, but it still counts as the next one or the
        // successor of another.
        if (!block.subsets[i].finishing.output.set) continue;
        const SubsetInJob subset(block, i, successors[i]);
        // The order matters: the resets on the first page come before the subset's own entries,
        // which would otherwise be cancelled, and the return entries come last because they
        // compare with what the end resets have left in force.
        for (FinishingStep* write : {WriteStartResets, WriteOwnEntries, WriteEndResets, WriteReturnEntries})
            write(subset, lines);
    }
    return lines;
}

// Names each subset's output on its first page and the job's output on the page after, unless the
// next subset takes over there with an output of its own. Subsets on pages 2-3 and 6-7 give
// entries for 2, 4, 6 and 8; on 2-3 and 4-5 they give 2, 4 and 6. The list of subsets must not be
// empty.
std::vector<std::string> Outputs(const CommentBlock& block) {
    std::vector<std::string> lines{"%QVXPeOutput: "};
    const auto add = [&](std::string_view output, int64_t page) {
        lines.back() += AppendPageNumber(output, page);
        EndLongLine(block, lines);
    };
    const std::vector<ExceptionTextRecord>& subsets = block.subsets;
    const std::string jobOutput = Join(block.outputText, " ");
    bool isBackWithJob = false;
    for (size_t i = 0; i < subsets.size(); ++i) {
        const OptionPair& output = subsets[i].finishing.output;
        if (!output.set) continue;
        add(output.value == kUnset ? jobOutput : kOutput.textOf(output.value, " top "), subsets[i].firstPage);
        const int64_t after = PageAfter(subsets[i]);
        // False for the last subset in the list, whose return to the job is written after the
        // loop.
        isBackWithJob =
            i + 1 < subsets.size() && !(subsets[i + 1].finishing.output.set && subsets[i + 1].firstPage == after);
        if (isBackWithJob) add(jobOutput, after);
    }
    const LONG last = subsets.back().lastPage;
    // This last entry has no blank after its number and does not start a new line.
    if (!isBackWithJob) lines.back() += Join(jobOutput, last > kLastPageOfDocument ? kLastPageOfDocument : last + 1);
    return lines;
}

}  // namespace

// Where a combination has no rule under the job's destination, that of a later destination counts.
const FinishingRule* FindFinishingRule(Destination::Code job, DWORD subset, DWORD next) {
    // Only the start of the search depends on the job. A bookmaker job with a subset for the top
    // and the next one for the postprocessor has no rule of its own and finds that of the
    // postprocessor job, which switches nothing off. A bookmaker job with a subset for the
    // postprocessor finds nothing at all and gets null.
    const auto first = std::ranges::find(kFinishingRules, job, &FinishingRule::jobDestination);
    const auto rule = std::find_if(first, kFinishingRules.end(), [=](const FinishingRule& each) {
        return each.subsetDestination == subset && each.nextDestination == next;
    });
    return rule == kFinishingRules.end() ? nullptr : &*rule;
}

SubsetInJob::SubsetInJob(const CommentBlock& block, size_t index, const ExceptionTextRecord* successor)
    : block(block), range(block.subsets[index]), successor(successor) {
    const bool isLast = index + 1 == block.subsets.size();
    // The rule goes by the next subset in the list, even if there are pages between the two; the
    // successor is the one whose pages adjoin.
    rule = FindFinishingRule(block.finishingDestination, OutputOf(block, range),
                             isLast ? 0 : OutputOf(block, block.subsets[index + 1]));
}

ResetEntry StartResetEntry(const FinishingRule& rule, int64_t page, size_t k) {
    return EntryOf(rule.startResets[k], std::min<int64_t>(page, kLastPageOfDocument));
}
// May name the page just behind the last possible one, whereas a start reset stays within the
// document.
ResetEntry EndResetEntry(const FinishingRule& rule, int64_t page, size_t k) {
    return EntryOf(rule.endResets[k], std::min<int64_t>(page, kLastPageOfDocument + 1));
}

// The job's own texts are in force at first. The order of the four kinds is also the order in
// which their lines are written.
FinishingLines StartFinishingLines(const CommentBlock& block) {
    const auto start = [&](const FinishingKind& kind) {
        return FinishingChanges{kind, FamilyLines(kind.keyword, FamilyLines::entriesAfterTheFirst),
                                block.*kind.jobText};
    };
    return {start(kStaple), start(kJog), start(kTrim), start(kFold)};
}

void WriteStartResets(const SubsetInJob& subset, FinishingLines& lines) {
    // Without a rule the loop does not run. Slots with 0 are visited as well and come to nothing
    // in AppendReset.
    for (size_t k = 0; subset.rule && k < subset.rule->startResets.size(); ++k)
        AppendReset(lines, StartResetEntry(*subset.rule, subset.range.firstPage, k));
}

void WriteOwnEntries(const SubsetInJob& subset, FinishingLines& lines) {
    for (FinishingChanges& changes : lines) {
        const std::string_view text = OwnText(subset.block, changes.kind, subset.range.finishing);
        // Not compared with what is in force: a subset repeats its finishing even if the one
        // before it had the same.
        if (!text.empty()) Change(changes, text, subset.range.firstPage);
    }
}

void WriteEndResets(const SubsetInJob& subset, FinishingLines& lines) {
    const int64_t page = PageAfter(subset.range);
    // A number below 2 cannot be the page after a subset that has pages.
    if (page < 2) return;
    for (size_t k = 0; subset.rule && k < subset.rule->endResets.size(); ++k)
        AppendReset(lines, EndResetEntry(*subset.rule, page, k));
}

// Hands back what the following pages need and the subset has changed. Say the job goes to the
// stapler and its last subset, pages 3-5, to the stacker without a staple of its own: the rule
// switches staples off on page 3, so the text before is the off text, the one behind is the job's,
// and the job's staple is written for page 6. If the job does not staple either, both texts are
// the same and nothing is written.
void WriteReturnEntries(const SubsetInJob& subset, FinishingLines& lines) {
    const CommentBlock& block = subset.block;
    const ExceptionTextRecord* successor = subset.successor;
    const Destination::Code following = successor && successor->finishing.output.set
                                            ? JobMapOptionCode(OutputOf(block, *successor))
                                            : block.finishingDestination;
    if (following == top) return;

    for (FinishingChanges& changes : lines) {
        const FinishingKind& kind = changes.kind;
        // A successor is told only of the kinds that exist where it goes; when the job goes on,
        // all four are looked at.
        if (successor && std::ranges::count(kind.places, following) == 0) continue;
        const std::string_view jobText = block.*kind.jobText;
        // A subset that chose nothing had the job's finishing, unless the rule switched it off at
        // its start.
        const bool isOff = subset.rule && std::ranges::count(subset.rule->startResets, kind.off) != 0;
        const std::string_view before = ChosenText(block, kind, subset.range, isOff ? kind.offText() : jobText);
        const std::string_view behind = successor ? ChosenText(block, kind, *successor, jobText) : jobText;
        // The rules may also have switched off what subset and job have in common.
        if (!TextContains(before, behind) || !TextContains(changes.inForce, behind))
            Change(changes, behind, PageAfter(subset.range));
    }
}

void WritePeOutput(CommentBlock& block) { AppendCommentLines(block, Outputs(block)); }

// The outputs come first, then one family for each kind that has entries. As Outputs reads the
// last subset, the block must have one.
void WriteRuleFinishing(CommentBlock& block) {
    WritePeOutput(block);
    for (const FinishingChanges& changes : FinishSubsets(block))
        WriteFamily(block, changes.family);
}
