// Subsets: ranges of pages that are finished by themselves and may leave the printer elsewhere than the job.
#pragma once

#include "engine/comment/comment_lines.h"

using Subsets = std::vector<ExceptionTextRecord>;

// The values of all kinds of finishing share their numbers.
enum FinishingValue : DWORD {
    kStapleNone = 1,
    kStapleFront = 2,
    kStapleBack = 3,
    kStapleBoth = 4,
    kStapleSaddle = 5,
    kJogNone = 6,
    kJogAlternate = 7,
    kFoldNone = 8,
    kFoldSaddle = 9,
    kTrimOn = 10,
    kTrimOff = 11,
};

struct FinishingKind {
    std::string_view keyword;
    FinishingValue first;  // of its values
    FinishingValue last;
    FinishingValue off;
    OptionPair FinishingPairs::*setting;
    std::string_view (*jobText)(const TicketCommentWriter& job);
    WriterDestination places[2];  // where it exists

    bool existsAt(WriterDestination destination) const { return destination == places[0] || destination == places[1]; }
};

// clang-format off
inline constexpr FinishingKind kStaple{
    "%QVXPeStaple: ", kStapleNone, kStapleSaddle, kStapleNone, &FinishingPairs::staple, StapleText,
    {WriterDestination::stapler, WriterDestination::bookmaker}};
inline constexpr FinishingKind kJog{
    "%QVXPeJog: ", kJogNone, kJogAlternate, kJogNone, &FinishingPairs::jog, JogText,
    {WriterDestination::stapler, WriterDestination::stacker}};
inline constexpr FinishingKind kTrim{
    "%QVXPeTrim: ", kTrimOn, kTrimOff, kTrimOff, &FinishingPairs::trim, TrimText,
    {WriterDestination::bookmaker, WriterDestination::bookmaker}};
inline constexpr FinishingKind kFold{
    "%QVXPeFold: ", kFoldNone, kFoldSaddle, kFoldNone, &FinishingPairs::fold, FoldText,
    {WriterDestination::bookmaker, WriterDestination::bookmaker}};
// clang-format on

// The text of one of the kind's values, and what to say for any other.
std::string_view FinishingText(const FinishingKind& kind, DWORD value, std::string_view otherwise);

WriterDestination SubsetDestination(const TicketCommentWriter& job, const ExceptionTextRecord& subset);

// A subset line ends as soon as it is long, even when nothing follows.
void EndLongLine(const CommentBlock& block, std::vector<std::string>& lines);
void AppendCommentLines(CommentBlock& block, const std::vector<std::string>& lines);

// The pages on which the subsets' destinations and finishing begin, end, and give way to the job's own.
void WritePeOutput(CommentBlock& block, const Subsets& subsets);
void WriteRuleFinishing(CommentBlock& block, const Subsets& subsets);
