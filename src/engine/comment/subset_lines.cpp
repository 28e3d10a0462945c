// Which pages are finished by themselves, and their finishing when each of them speaks for itself.
#include <algorithm>

#include "engine/comment/finishing.h"

using enum Destination::Code;

// The words are found by value less firstValue, so their order must follow the Staple codes. The
// places are the destinations at which FinishLikeJob lets a subset take over the stapling of the
// job.
constexpr FinishingKind kStaple{
    .code = FinishingKind::staple,
    .keyword = "%QVXPeStaple: ",
    .firstValue = Staple::none,
    .texts = {" staple(none) ", " staple(front) ", " staple(back) ", " staple(both) ", " staple(saddle) "},
    .off = Staple::none,
    .setting = &FinishingPairs::staple,
    .jobText = &CommentBlock::stapleText,
    .places = {stapler, bookmaker},
};
// No places are needed, as FinishLikeJob never consults this kind. The comb binder has no word
// here, so textOf returns its fallback for it.
constexpr FinishingKind kOutput{
    .code = FinishingKind::output,
    .keyword = "%QVXPeOutput: ",
    .firstValue = top,
    .texts = {" top ", " stapler ", " stacker ", " bookmaker ", " postprocessor "},
    .off = top,
    .setting = &FinishingPairs::output,
    .jobText = &CommentBlock::outputText,
    .places = {},
};
static_assert(Destination::last == Destination::wireCombBinder, "a subset may go to the new output: name it above");
// Trimming counts from Trim::on, so the first word is the "on" word, unlike the other kinds, which
// begin with their neutral one. Naming the bookmaker twice makes no difference, since
// FinishLikeJob only asks whether the count is zero.
constexpr FinishingKind kTrim{
    .code = FinishingKind::trim,
    .keyword = "%QVXPeTrim: ",
    .firstValue = Trim::on,
    .texts = {" trim(on) ", " trim(off) "},
    .off = Trim::off,
    .setting = &FinishingPairs::trim,
    .jobText = &CommentBlock::trimText,
    .places = {bookmaker, bookmaker},
};
constexpr FinishingKind kFold{
    .code = FinishingKind::fold,
    .keyword = "%QVXPeFold: ",
    .firstValue = Fold::none,
    .texts = {" fold(none) ", " fold(saddle) "},
    .off = Fold::none,
    .setting = &FinishingPairs::fold,
    .jobText = &CommentBlock::foldText,
    .places = {bookmaker, bookmaker},
};
// Jog is the kind for which SimpleEntries also speaks up when a subset has made no choice.
constexpr FinishingKind kJog{
    .code = FinishingKind::jog,
    .keyword = "%QVXPeJog: ",
    .firstValue = Jog::none,
    .texts = {" jog(none) ", " jog(alternate) "},
    .off = Jog::none,
    .setting = &FinishingPairs::jog,
    .jobText = &CommentBlock::jogText,
    .places = {stapler, stacker},
};

namespace {

// Folded and trimmed as the book is stapled.
void PrepareBook(FinishingPairs& finishing) {
    // Marks staple and trim as set, so both are written for a book even if the user chose neither.
    // Their values stay as they are, and one without a word of its own takes the text of the job.
    finishing.staple.set = finishing.trim.set = true;
    // Starts the fold afresh from the staple: saddle folds and none does not. With any other
    // staple value the fold stays unset, which FinishingTextAndKeyword turns into fold(none).
    finishing.fold = {true, kUnset};
    if (finishing.staple.value == Staple::saddle) finishing.fold.value = Fold::saddle;
    if (finishing.staple.value == Staple::none) finishing.fold.value = Fold::none;
}

// A subset that goes with the job gets from the job's destination what the job gets there.
void FinishLikeJob(FinishingPairs& finishing, Destination::Code destination) {
    // Being set makes the entry appear, and the unset value gives it the job's own text. For a job
    // at the stapler this sets staple and jog and clears trim and fold.
    for (const FinishingKind* kind : {&kStaple, &kTrim, &kFold, &kJog})
        finishing.*kind->setting = {std::ranges::count(kind->places, destination) != 0, kUnset};
}

// What a destination does to the sheets is part of the subset, whether the user has named it or not.
void BuildSubsets(CommentBlock& block, bool byRules) {
    // Cleared first, so repeated calls do not pile up subsets.
    block.subsets.clear();
    for (const ExceptionTextRecord& range : block.pageExceptions) {
        if (!range.subset) continue;
        // The reference points into the vector and may dangle after the next emplace_back, so it
        // must not be kept beyond this round of the loop.
        FinishingPairs& finishing = block.subsets.emplace_back(range).finishing;
        const DWORD output = finishing.output.value;
        // Only rule mode fills in subsets without an output; in simple mode they keep just what
        // the user has set.
        if (output == kUnset && byRules) FinishLikeJob(finishing, block.finishingDestination);
        if (output == bookmaker) PrepareBook(finishing);
        // Stapling is always stated here, and an open value would inherit the job's word. If the
        // job is saddle stitched, that would be wrong at the stapler, so such a subset gets both
        // staples instead.
        if (output == stapler) finishing.staple.set = true;
        // The stapler makes no saddles.
        if (output == stapler && finishing.staple.value == kUnset && block.job.stapleValue == kWriterSaddleStitch)
            finishing.staple.value = Staple::both;
    }
}

// The first page of each subset, and the page after it where no other subset begins.
void WriteBoundaries(CommentBlock& block) {
    // Subsets 2 to 4, 5 to 6 and 9 give 2 5 7 9 10: page 5 both ends the first and starts the
    // second, while 7 and 10 end theirs. Only neighbours are compared, so the subsets have to be
    // in page order.
    const std::vector<ExceptionTextRecord>& subsets = block.subsets;
    std::vector<std::string> lines{"%QVXPeSubset: "};
    for (size_t i = 0; i < subsets.size(); ++i) {
        lines.back() += Join(" ", subsets[i].firstPage);
        if (i + 1 == subsets.size() || subsets[i + 1].firstPage != PageAfter(subsets[i]))
            lines.back() += Join(" ", PageAfter(subsets[i]));
        EndLongLine(block, lines);
    }
    AppendCommentLines(block, lines);
}

// Entries of which each repeats its keyword. The entry after a long line still ends that line; jogs do so one later.
class SimpleLines {
  public:
    explicit SimpleLines(bool isLate = false) : _isLate(isLate) {}

    void add(std::string_view entry) {
        constexpr size_t kLong = 80;
        // Tested on the length before this entry. With entries of 30 characters the length is 90
        // after the third, so the fourth ends the line; the late form looks one entry further back
        // and ends it with the fifth.
        const bool ends = (_isLate ? _lengthBefore : _length) > kLong;
        // The first line is made on demand, so without entries lines() stays empty.
        if (_lines.empty()) _lines.emplace_back();
        _lines.back() += entry;
        _lengthBefore = _length;
        _length += entry.size();
        if (!ends) return;
        _lines.emplace_back("%%+ ");
        // Both lengths count entries only, not the "%%+ " that starts the new line.
        _length = _lengthBefore = 0;
    }
    const std::vector<std::string>& lines() const { return _lines; }

  private:
    bool _isLate;
    size_t _length = 0, _lengthBefore = 0;
    std::vector<std::string> _lines;
};

void WriteSimpleOutputAndStaple(CommentBlock& block) {
    const std::vector<ExceptionTextRecord>& subsets = block.subsets;
    SimpleLines outputs, staples;
    for (size_t i = 0; i < subsets.size(); ++i) {
        const LONG firstPage = subsets[i].firstPage, lastPage = subsets[i].lastPage;
        const FinishingPairs& finishing = subsets[i].finishing;
        // If the next subset sets no stapling, this entry must also switch it off, or it would run
        // on. The last subset is not closed this way.
        const bool close = i + 1 < subsets.size() && !subsets[i + 1].finishing.staple.set;
        if (finishing.output.set)
            outputs.add(BuildSubsetEntry(block, kOutput, finishing.output.value, firstPage, lastPage, false));
        if (finishing.staple.set)
            staples.add(BuildSubsetEntry(block, kStaple, finishing.staple.value, firstPage, lastPage, close));
    }
    // Collected separately in one loop, so that the outputs stand together ahead of the staples.
    AppendCommentLines(block, outputs.lines());
    AppendCommentLines(block, staples.lines());
}

// A subset without a choice is not jogged, which must be said when the job is.
std::vector<std::string> SimpleEntries(const CommentBlock& block, const FinishingKind& kind) {
    const bool isJog = kind.code == FinishingKind::jog;
    SimpleLines lines(isJog);
    for (const ExceptionTextRecord& subset : block.subsets) {
        const OptionPair& setting = subset.finishing.*kind.setting;
        // If the job's own jog text already says off, a subset without a choice needs no entry;
        // the other kinds never write one for it.
        if (setting.set)
            lines.add(BuildSubsetEntry(block, kind, setting.value, subset.firstPage, subset.lastPage, false));
        else if (isJog && !TextContains(block.jogText, kJog.offText()))
            lines.add(BuildSubsetEntry(block, kind, Jog::none, subset.firstPage, subset.lastPage, false));
    }
    return lines.lines();
}

}  // namespace

std::string_view FinishingKind::textOf(DWORD value, std::string_view otherwise) const {
    // A value below firstValue wraps to a huge index, so one comparison covers both ends. A blank
    // slot in the table is treated like a missing one.
    const size_t index = static_cast<size_t>(value) - firstValue;
    return index < texts.size() && !texts[index].empty() ? texts[index] : otherwise;
}

FinishingText FinishingTextAndKeyword(const CommentBlock& block, const FinishingKind& kind, DWORD value) {
    // Chooses the fallback for a value without a word. Output takes the job's text only when unset
    // and otherwise its own off word; fold always takes fold(none); staple, trim and jog take the
    // job's text. The result may be a view into the block and must not outlive it.
    const bool asJob = kind.code == FinishingKind::output ? value == kUnset : kind.code != FinishingKind::fold;
    return {kind.textOf(value, asJob ? std::string_view(block.*kind.jobText) : kind.offText()), kind.keyword};
}

void BuildSubsetsRuleMode(CommentBlock& block) { BuildSubsets(block, true); }
void BuildSubsetsSimpleMode(CommentBlock& block) { BuildSubsets(block, false); }

void EndLongLine(const CommentBlock& block, std::vector<std::string>& lines) {
    // Called after an entry has been added, so a line may run past 80 before it ends. The line
    // break counts from the second line on. The list must not be empty.
    if (lines.back().size() + (lines.size() > 1 ? LineBreak(block).size() : 0) > 80) lines.emplace_back("%%+ ");
}

std::string BuildSubsetEntry(const CommentBlock& block, const FinishingKind& kind, DWORD value, LONG firstPage,
                             LONG lastPage, bool close) {
    const FinishingText text = FinishingTextAndKeyword(block, kind, value);
    const std::string entry = Join(text.keyword, text.text, " ", firstPage, " ");
    // Closing staple(front) for pages 2 to 4 adds staple(none) at page 5. Widening before the
    // addition keeps the highest page number from overflowing.
    return close ? Join(entry, " ", kind.offText(), " ", int64_t{lastPage} + 1, "  ") : entry;
}

void WriteSimpleJog(CommentBlock& block) { AppendCommentLines(block, SimpleEntries(block, kJog)); }

void WriteSimpleTrim(CommentBlock& block) { AppendCommentLines(block, SimpleEntries(block, kTrim)); }

void WriteSimpleFold(CommentBlock& block) { AppendCommentLines(block, SimpleEntries(block, kFold)); }

// Subsets are rebuilt on each call, before the test for none, so the block never keeps old ones.
// The texts of the job must already be set, as entries without a value of their own borrow them.
// Rule mode hands everything after the boundaries to WriteRuleFinishing.
void WritePeSubset(CommentBlock& block) {
    if (block.job.finishingRuleMode)
        BuildSubsetsRuleMode(block);
    else
        BuildSubsetsSimpleMode(block);
    if (block.subsets.empty()) return;

    WriteBoundaries(block);
    if (block.job.finishingRuleMode) return WriteRuleFinishing(block);
    WriteSimpleOutputAndStaple(block);
    WriteSimpleJog(block);
    WriteSimpleTrim(block);
    WriteSimpleFold(block);
}
