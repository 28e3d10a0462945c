// Subsets: ranges of pages that are finished by themselves and may leave the printer elsewhere than the job.
#pragma once

#include <array>

#include "engine/comment/comment_lines.h"
#include "engine/comment/family_lines.h"

struct FinishingKind {
    enum Code {
        staple = 2,
        output = Setting::destination,
        trim = PageFeature::jobTrim,
        fold = PageFeature::fold,
        jog = PageFeature::jobJog
    };

    Code code;
    std::string_view keyword;
    DWORD firstValue;
    std::array<std::string_view, 5> texts;  // of its values, from the first one on
    DWORD off;
    OptionPair FinishingPairs::*setting;
    NarrowField CommentBlock::*jobText;
    std::array<Destination::Code, 2> places;  // where it exists

    // The text of a value that the kind has, else the other one.
    std::string_view textOf(DWORD value, std::string_view otherwise) const;
    std::string_view offText() const { return textOf(off, {}); }
};
extern const FinishingKind kStaple, kOutput, kTrim, kFold, kJog;

struct FinishingText {
    std::string_view text;
    std::string_view keyword;
};
FinishingText FinishingTextAndKeyword(const CommentBlock& block, const FinishingKind& kind, DWORD value);

// Lists the block's subsets, each with what its destination does to the sheets.
void BuildSubsetsRuleMode(CommentBlock& block);
void BuildSubsetsSimpleMode(CommentBlock& block);

// A line of subsets ends as soon as it is long, even when nothing follows.
void EndLongLine(const CommentBlock& block, std::vector<std::string>& lines);

// Finishing without rules: each entry repeats its keyword, and each subset speaks for itself.
std::string BuildSubsetEntry(const CommentBlock& block, const FinishingKind& kind, DWORD value, LONG firstPage,
                             LONG lastPage, bool close);
CommentLines WriteSimpleJog, WriteSimpleTrim, WriteSimpleFold;

// What is switched off around a subset, by where the job, the subset and the one after it go.
struct FinishingRule {
    Destination::Code jobDestination;
    bool markFlag;                     // the job goes to one of the printer's own finishers
    std::array<DWORD, 4> startResets;  // on the subset's first page; 0 ends the list
    DWORD subsetDestination;           // Destination
    DWORD nextDestination;             // likewise; 0 when no subset comes after it
    std::array<DWORD, 4> endResets;    // on the page after the subset
};
const FinishingRule* FindFinishingRule(Destination::Code job, DWORD subset, DWORD next);  // null: none

// One of the up to four things that a rule switches off, as its line has it.
struct ResetEntry {
    DWORD value = 0;  // 0: none
    std::string text;
};
ResetEntry StartResetEntry(const FinishingRule& rule, int64_t page, size_t k);
ResetEntry EndResetEntry(const FinishingRule& rule, int64_t page, size_t k);

// Finishing by rules: where the subsets' destinations and finishing begin, end, and give way to the job's own.
CommentLines WritePeOutput, WriteRuleFinishing;

// The changes of one kind of finishing, from subset to subset.
struct FinishingChanges {
    const FinishingKind& kind;
    FamilyLines family;
    std::string_view inForce;  // what the printer has been told last
};
using FinishingLines = std::array<FinishingChanges, 4>;  // staple, jog, trim, fold
FinishingLines StartFinishingLines(const CommentBlock& block);

struct SubsetInJob {
    SubsetInJob(const CommentBlock& block, size_t index, const ExceptionTextRecord* successor);

    const CommentBlock& block;
    const ExceptionTextRecord& range;
    const FinishingRule* rule;             // null: none
    const ExceptionTextRecord* successor;  // the subset that begins right after it; null: the job goes on
};

// What a subset adds to the lines, in this order.
using FinishingStep = void(const SubsetInJob& subset, FinishingLines& lines);
FinishingStep WriteStartResets, WriteOwnEntries, WriteEndResets, WriteReturnEntries;
