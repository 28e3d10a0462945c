// A family of page exceptions: many short entries after one keyword. A line that has grown long is continued on the
// next one after "%%+ ".
#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/comment/comment_block.h"

struct FamilyLines {
    // The keywords differ in what counts towards the length of a line.
    enum Measure { wholeLine, entriesAfterTheFirst };

    FamilyLines(std::string_view keyword, Measure measure);

    Measure measure;
    size_t lineLength;  // as the keyword measures it
    std::vector<std::string> lines;
    std::set<std::string, std::less<>> entries;
};

void AppendFamilyEntry(FamilyLines& family, std::string_view entry);
void AppendNewFamilyEntry(FamilyLines& family, std::string_view entry);  // unless the printer has already been told

void WriteFamily(CommentBlock& block, const FamilyLines& family);

// With a blank after the number.
inline std::string AppendPageNumber(std::string_view text, int64_t page) { return Join(text, page, " "); }
inline bool TextContains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }
