/*
 * Collects short entries behind a keyword and starts a continuation line once the current one has
 * grown long. The length is tested before an entry is added, so a line may pass the limit by one
 * entry, and no continuation is begun without an entry for it.
 */
#include "engine/comment/family_lines.h"

namespace {

constexpr std::string_view kContinued = "%%+ ";

bool IsLong(const FamilyLines& family) {
    return family.lineLength >= (family.measure == FamilyLines::wholeLine ? 80 : 81);
}

// Some of the job's own texts lack the blank with which the others start.
std::string_view WithoutBlank(std::string_view entry) { return entry.substr(entry.starts_with(' ')); }

}  // namespace

FamilyLines::FamilyLines(std::string_view keyword, Measure measure)
    : measure(measure), lineLength(measure == wholeLine ? keyword.size() : 0), lines{std::string(keyword)} {}

void AppendFamilyEntry(FamilyLines& family, std::string_view entry) {
    constexpr size_t kLineEnd = 2;
    if (IsLong(family)) {
        family.lines.emplace_back(kContinued);
        // With wholeLine the entry that opens a continuation is counted; with the other measure it
        // is not.
        family.lineLength = family.measure == FamilyLines::wholeLine ? kContinued.size() + entry.size() + kLineEnd : 0;
    } else {
        family.lineLength += entry.size();
    }
    family.lines.back() += entry;
    // Kept without the leading blank, so that entries differing only in it count as one.
    family.entries.emplace(WithoutBlank(entry));
}

void AppendNewFamilyEntry(FamilyLines& family, std::string_view entry) {
    if (!family.entries.contains(WithoutBlank(entry))) AppendFamilyEntry(family, entry);
}

void WriteFamily(CommentBlock& block, const FamilyLines& family) {
    if (!family.entries.empty()) AppendCommentLines(block, family.lines);
}
