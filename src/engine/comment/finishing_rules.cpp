// Finishing changes from page to page, and the printer keeps each change until the next. So a subset names its own
// finishing on its first page, switches off what the sheets behind it must not get, and hands back what the job uses.
#include <algorithm>
#include <array>

#include "engine/comment/entry_lines.h"
#include "engine/comment/finishing.h"

namespace {

using enum WriterDestination;

constexpr BYTE S = 1, J = 2, T = 4, F = 8;  // staple, jog, trim, fold
constexpr BYTE X = 0xFF;                    // no rule
constexpr size_t kNoNextSubset = 5;

struct FinishingRule {
    WriterDestination job;
    WriterDestination subset;
    BYTE offAtStart;               // switched off on the subset's first page
    std::array<BYTE, 6> offAfter;  // switched off behind its last page, by the destination of the next subset
};

// clang-format off
constexpr FinishingRule kFinishingRules[] = {
    // job         subset         start   after, when the next subset goes to the
    //                                top     stapler stacker book-   post-   (none
    //                                                        maker   proc.   follows)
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

// Where a combination has no rule under the job's destination, that of a later destination counts.
const FinishingRule* FindFinishingRule(WriterDestination job, WriterDestination subset, size_t next) {
    const auto rule = std::ranges::find_if(kFinishingRules, [&](const FinishingRule& each) {
        return each.job >= job && each.subset == subset && each.offAfter[next] != X;
    });
    return rule == std::end(kFinishingRules) ? nullptr : rule;
}

// What a subset says about one kind of finishing on its first page; empty when it says nothing.
std::string_view OwnText(const TicketCommentWriter& job, const FinishingKind& kind, const FinishingPairs& finishing) {
    const OptionPair& setting = finishing.*kind.setting;
    const std::string_view off = FinishingText(kind, kind.off, "");
    const std::string_view chosen =
        setting.value == kUnset ? kind.jobText(job) : FinishingText(kind, setting.value, off);
    if (&kind == &kStaple) {
        if (finishing.output.value == kUnset) return setting.set ? kind.jobText(job) : "";
        const WriterDestination destination = JobMapOptionCode(finishing.output.value);
        if (destination == bookmaker && setting.value != kStapleSaddle && setting.value != kUnset) return off;
        return destination == bookmaker || destination == stapler ? chosen : "";
    }
    if (setting.set) return chosen;
    return &kind == &kJog && job.jog ? off : "";
}

// The finishing that a range has chosen, else the other one.
std::string_view ChosenText(const FinishingKind& kind, const ExceptionTextRecord& range, std::string_view otherwise) {
    const OptionPair& setting = range.finishing.*kind.setting;
    return setting.set && setting.value != kUnset ? FinishingText(kind, setting.value, otherwise) : otherwise;
}

// One subset between the pages around it.
struct SubsetInJob {
    SubsetInJob(const TicketCommentWriter& job, const Subsets& subsets, size_t index);

    const ExceptionTextRecord& subset;
    const ExceptionTextRecord* successor = nullptr;  // the subset that begins right behind it; none: the job goes on
    WriterDestination following;                     // where the pages behind it go
    BYTE offAtStart = 0;
    BYTE offAfter = 0;
};

SubsetInJob::SubsetInJob(const TicketCommentWriter& job, const Subsets& subsets, size_t index)
    : subset(subsets[index]), following(job.outputDestination) {
    for (size_t i = index + 1; i < subsets.size() && !successor; ++i)
        if (subsets[i].firstPage == PageAfter(subset)) successor = &subsets[i];
    if (successor && successor->finishing.output.set) following = SubsetDestination(job, *successor);

    const bool isLast = index + 1 == subsets.size();
    const size_t next = isLast ? kNoNextSubset : static_cast<size_t>(SubsetDestination(job, subsets[index + 1]));
    if (const FinishingRule* rule = FindFinishingRule(job.outputDestination, SubsetDestination(job, subset), next)) {
        offAtStart = rule->offAtStart;
        offAfter = rule->offAfter[next];
    }
}

// The changes of one kind of finishing, from subset to subset.
class FinishingChanges {
  public:
    FinishingChanges(const TicketCommentWriter& job, const FinishingKind& kind, BYTE bit)
        : _job(job),
          _kind(kind),
          _bit(bit),
          _off(FinishingText(kind, kind.off, "")),
          _lines(kind.keyword, EntryLines::entriesAfterTheFirst) {}

    void add(const SubsetInJob& range) {
        const LONG first = range.subset.firstPage;
        const int64_t after = PageAfter(range.subset);
        const bool isOffAtStart = range.offAtStart & _bit, isOffAfter = range.offAfter & _bit;
        const std::string_view own = OwnText(_job, _kind, range.subset.finishing);
        if (isOffAtStart) _change(_off, first);
        if (!own.empty()) _change(own, first);
        if (isOffAfter) _change(_off, after);

        const std::string_view jobText = _kind.jobText(_job);
        const std::string_view given = own.empty() && _leftFrom == first ? _left : jobText;
        const std::string_view before = ChosenText(_kind, range.subset, isOffAtStart ? _off : given);
        if (range.following == top || (range.successor && !_kind.existsAt(range.following))) {
            _left = isOffAfter ? _off : before;
            _leftFrom = after;
            return;
        }
        const std::string_view behind = range.successor ? ChosenText(_kind, *range.successor, jobText) : jobText;
        if (before.find(behind) == std::string_view::npos) _change(behind, after);
    }

    void write(CommentBlock& block) const { _lines.write(block); }

  private:
    void _change(std::string_view text, int64_t page) { _lines.addNew(Join(text, page, " ")); }

    const TicketCommentWriter& _job;
    const FinishingKind& _kind;
    BYTE _bit;
    std::string_view _off;
    EntryLines _lines;

    // What a subset has left behind because the next one goes where this finishing does not exist. It lasts until the
    // job needs its own again.
    std::string_view _left;
    int64_t _leftFrom = 0;
};

}  // namespace

void WritePeOutput(CommentBlock& block, const Subsets& subsets) {
    const TicketCommentWriter& job = block.job;
    std::vector<std::string> lines{"%QVXPeOutput: "};
    const auto add = [&](std::string_view output, int64_t page) {
        lines.back() += Join(output, page, " ");
        EndLongLine(block, lines);
    };
    const std::string jobOutput = Join(OutputText(job.outputDestination), " ");
    bool isBackWithJob = false;
    for (size_t i = 0; i < subsets.size(); ++i) {
        const OptionPair& output = subsets[i].finishing.output;
        if (!output.set) continue;
        add(output.value == kUnset ? jobOutput : OutputText(SubsetDestination(job, subsets[i])), subsets[i].firstPage);
        const int64_t after = PageAfter(subsets[i]);
        isBackWithJob =
            i + 1 < subsets.size() && !(subsets[i + 1].finishing.output.set && subsets[i + 1].firstPage == after);
        if (isBackWithJob) add(jobOutput, after);
    }
    if (!isBackWithJob) lines.back() += Join(jobOutput, PageAfter(subsets.back()));
    AppendCommentLines(block, lines);
}

void WriteRuleFinishing(CommentBlock& block, const Subsets& subsets) {
    WritePeOutput(block, subsets);
    FinishingChanges kinds[] = {
        {block.job, kStaple, S}, {block.job, kJog, J}, {block.job, kTrim, T}, {block.job, kFold, F}};
    for (size_t i = 0; i < subsets.size(); ++i) {
        if (!subsets[i].finishing.output.set) continue;
        const SubsetInJob range(block.job, subsets, i);
        for (FinishingChanges& kind : kinds)
            kind.add(range);
    }
    for (const FinishingChanges& kind : kinds)
        kind.write(block);
}
