// One generation of the job-ticket comment block, and how text gets into it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/comment/TicketCommentWriter.h"

struct CommentBlock {
    const TicketCommentWriter& job;
    const JobSettingsRecord& settings;  // the same as the pages set them
    size_t capacity;                    // of the text, a terminator included

    std::string text{};
    int errorCode = 0;  // of the last line that failed; the lines after it are still written

    // The job's page exceptions, equal neighbours joined, and the ranges that are found in them.
    std::vector<ExceptionTextRecord> pageExceptions = job.pageExceptions;
    std::vector<ExceptionTextRecord> scratchExceptions{};
    std::vector<ExceptionTextRecord> mergedExceptions{};  // on media of their own, split where their sides change
    std::vector<ExceptionTextRecord> subsets{};           // finished by themselves

    // The job's own finishing as its requirements name it. Page exceptions quote it where the job takes over again.
    NarrowField stapleText{64, " staple(none) "};
    NarrowField foldText{64, " fold(none) "};
    NarrowField trimText{64, " trim(off) "};
    NarrowField outputText{64};
    NarrowField sidesText{64};
    NarrowField jogText{64};
    Destination::Code finishingDestination = Destination::top;
};

void WriteCommentBlock(CommentBlock& block);

// Appends the text as it stands, or reports kWriterTextFull and leaves it out.
void AppendText(CommentBlock& block, std::string_view text);

// Puts the text on a line of its own. Whatever a user has typed into it stays on that line, since the printer obeys the
// next one. The capacity includes a terminator.
void AppendCommentLine(CommentBlock& block, std::string_view line, size_t capacity = 512);
void AppendCommentLines(CommentBlock& block, const std::vector<std::string>& lines);

std::string_view LineBreak(const CommentBlock& block);  // with what starts a comment in PJL

// A text from pieces: texts as they stand, whole numbers in decimal.
inline void AppendPiece(std::string& text, std::string_view piece) { text += piece; }
inline void AppendPiece(std::string& text, int64_t number) { text += std::to_string(number); }

template <typename... Pieces>
std::string Join(const Pieces&... pieces) {
    std::string text;
    (AppendPiece(text, pieces), ...);
    return text;
}

std::string Hundredths(float value);  // with two decimals
