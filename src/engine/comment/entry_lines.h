// Many short entries behind one keyword. A line that has grown long is continued on the next one behind "%%+ ".
#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/comment/comment_block.h"

class EntryLines {
  public:
    // The keywords differ in what counts towards the length of a line.
    enum Measure { wholeLine, entriesAfterTheFirst };

    EntryLines(std::string_view keyword, Measure measure)
        : _measure(measure), _length(measure == wholeLine ? keyword.size() : 0), _lines{std::string(keyword)} {}

    void add(std::string_view entry) {
        if (_length >= (_measure == wholeLine ? 80 : 81)) {
            _lines.emplace_back("%%+ ");
            _length = _measure == wholeLine ? 6 + entry.size() : 0;  // 6: with the line end before it
        } else {
            _length += entry.size();
        }
        _lines.back() += entry;
        _entries.emplace(_trimmed(entry));
    }

    // Leaves out what the printer has already been told.
    void addNew(std::string_view entry) {
        if (!_entries.contains(_trimmed(entry))) add(entry);
    }

    void write(CommentBlock& block) const {
        if (_entries.empty()) return;
        for (const std::string& line : _lines)
            AppendCommentLine(block, line);
    }

  private:
    // Some of the job's own texts lack the blank with which the others start.
    static std::string_view _trimmed(std::string_view entry) { return entry.substr(entry.starts_with(' ')); }

    Measure _measure;
    size_t _length;
    std::vector<std::string> _lines;
    std::set<std::string, std::less<>> _entries;
};
