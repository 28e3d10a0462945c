// One generation of the job-ticket comment block, and how text gets into it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/comment/TicketCommentWriter.h"

struct CommentBlock {
    const TicketCommentWriter& job;
    size_t capacity;  // of the text, a terminator included

    std::vector<ExceptionTextRecord> pageExceptions{};  // the job's, equal neighbours joined
    std::vector<ExceptionTextRecord> mediaRanges{};     // pages on media of their own, split where their sides change

    std::string text{};
    int errorCode = 0;  // of the last line that failed; the lines after it are still written
};

void WriteCommentBlock(CommentBlock& block);

// Appends the text as it stands, or reports kWriterTextFull and leaves it out.
void AppendText(CommentBlock& block, std::string_view text);

// Puts the text on a line of its own. Whatever a user has typed into it stays on that line, since the printer obeys the
// next one. The capacity includes a terminator.
void AppendCommentLine(CommentBlock& block, std::string_view line, size_t capacity = 512);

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
