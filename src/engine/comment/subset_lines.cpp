#include "engine/comment/finishing.h"

namespace {

// Folded and trimmed as the book is stapled.
void PrepareBook(FinishingPairs& finishing) {
    finishing.staple.set = finishing.trim.set = true;
    finishing.fold = {true, kUnset};
    if (finishing.staple.value == kStapleSaddle) finishing.fold.value = kFoldSaddle;
    if (finishing.staple.value == kStapleNone) finishing.fold.value = kFoldNone;
}

// What a destination does to the sheets is part of the subset, whether the user has named it or not.
Subsets BuildSubsets(const CommentBlock& block) {
    const TicketCommentWriter& job = block.job;
    Subsets subsets;
    for (const ExceptionTextRecord& range : block.pageExceptions) {
        if (!range.subset) continue;
        FinishingPairs& finishing = subsets.emplace_back(range).finishing;
        const bool goesWithJob = finishing.output.value == kUnset;
        if (goesWithJob && !job.finishingRuleMode) continue;
        const WriterDestination destination = SubsetDestination(job, range);
        if (destination == WriterDestination::bookmaker) PrepareBook(finishing);
        if (destination != WriterDestination::stapler) continue;
        finishing.staple.set = true;
        // The stapler makes no saddles.
        if (!goesWithJob && finishing.staple.value == kUnset && job.staplePosition == 4)
            finishing.staple.value = kStapleBoth;
    }
    return subsets;
}

// The first page of each subset, and the page after it where no other subset begins.
void WriteBoundaries(CommentBlock& block, const Subsets& subsets) {
    std::vector<std::string> lines{"%QVXPeSubset: "};
    for (size_t i = 0; i < subsets.size(); ++i) {
        lines.back() += Join(" ", subsets[i].firstPage);
        if (i + 1 == subsets.size() || subsets[i + 1].firstPage != PageAfter(subsets[i]))
            lines.back() += Join(" ", PageAfter(subsets[i]));
        EndLongLine(block, lines);
    }
    AppendCommentLines(block, lines);
}

// Finishing without rules: each entry repeats its keyword, and each subset speaks for itself.
class SimpleLines {
  public:
    void add(std::string_view entry) {
        const bool ends = _length > 80;
        _lines.back() += entry;
        _length += entry.size();
        if (!ends) return;
        _lines.emplace_back("%%+ ");
        _length = 0;
    }
    void write(CommentBlock& block) const {
        if (!_lines.front().empty()) AppendCommentLines(block, _lines);
    }

  private:
    std::vector<std::string> _lines{""};
    size_t _length = 0;
};

std::string SimpleEntry(const TicketCommentWriter& job, const FinishingKind& kind, const ExceptionTextRecord& subset) {
    const OptionPair& setting = subset.finishing.*kind.setting;
    DWORD value = setting.value;
    if (!setting.set) {
        if (&kind != &kJog || !job.jog) return {};
        value = kJogNone;
    }
    const std::string_view otherwise = &kind == &kFold ? " fold(none) " : kind.jobText(job);
    return Join(kind.keyword, FinishingText(kind, value, otherwise), " ", subset.firstPage, " ");
}

void WriteSimpleFinishing(CommentBlock& block, const Subsets& subsets) {
    const TicketCommentWriter& job = block.job;
    SimpleLines outputs;
    for (const ExceptionTextRecord& subset : subsets)
        if (subset.finishing.output.set)
            outputs.add(Join("%QVXPeOutput: ", OutputText(SubsetDestination(job, subset)), " ", subset.firstPage, " "));
    outputs.write(block);

    SimpleLines staples;
    for (size_t i = 0; i < subsets.size(); ++i) {
        std::string entry = SimpleEntry(job, kStaple, subsets[i]);
        if (entry.empty()) continue;
        if (i + 1 < subsets.size() && !subsets[i + 1].finishing.staple.set)
            entry += Join("  staple(none)  ", PageAfter(subsets[i]), "  ");
        staples.add(entry);
    }
    staples.write(block);

    for (const FinishingKind* kind : {&kJog, &kTrim, &kFold}) {
        SimpleLines lines;
        for (const ExceptionTextRecord& subset : subsets)
            if (const std::string entry = SimpleEntry(job, *kind, subset); !entry.empty()) lines.add(entry);
        lines.write(block);
    }
}

}  // namespace

std::string_view FinishingText(const FinishingKind& kind, DWORD value, std::string_view otherwise) {
    constexpr std::string_view kTexts[] = {"",
                                           " staple(none) ",
                                           " staple(front) ",
                                           " staple(back) ",
                                           " staple(both) ",
                                           " staple(saddle) ",
                                           " jog(none) ",
                                           " jog(alternate) ",
                                           " fold(none) ",
                                           " fold(saddle) ",
                                           " trim(on) ",
                                           " trim(off) "};
    return value >= kind.first && value <= kind.last ? kTexts[value] : otherwise;
}

WriterDestination SubsetDestination(const TicketCommentWriter& job, const ExceptionTextRecord& subset) {
    const DWORD output = subset.finishing.output.value;
    return output == kUnset ? job.outputDestination : JobMapOptionCode(output);
}

void EndLongLine(const CommentBlock& block, std::vector<std::string>& lines) {
    const size_t lineEnd = block.job.pjlMode ? std::string_view("\r\n@PJL COMMENT ").size() : 2;
    if (lines.back().size() + (lines.size() > 1 ? lineEnd : 0) > 80) lines.emplace_back("%%+ ");
}

void AppendCommentLines(CommentBlock& block, const std::vector<std::string>& lines) {
    for (const std::string& line : lines)
        AppendCommentLine(block, line);
}

void WritePeSubset(CommentBlock& block) {
    const Subsets subsets = BuildSubsets(block);
    if (subsets.empty()) return;
    WriteBoundaries(block, subsets);
    if (block.job.finishingRuleMode)
        WriteRuleFinishing(block, subsets);
    else
        WriteSimpleFinishing(block, subsets);
}
