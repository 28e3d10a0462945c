// A job's text page by page: what the printer does to each of them. Whoever expects something else sees it in one line.
//
//     std::vector<PageInJob> pages = readPages(ticket, 24);
//     EXPECT_EQ(pages[3]["medium"], "Blue");
#pragma once

#include <map>
#include <regex>
#include <sstream>
#include <string>
#include <vector>

// "medium", "sides", "shift" ...; what the page shares with an ordinary one has no entry.
using PageInJob = std::map<std::string, std::string>;

class PagesInJob {
  public:
    PagesInJob(const std::string& ticket, int count) : _pages(count) {
        std::istringstream lines(ticket);
        std::string* words = nullptr;
        for (std::string line; std::getline(lines, line);) {
            if (line.starts_with(kPjlComment)) line.erase(0, kPjlComment.size());
            const size_t space = line.find(' ');
            if (!line.starts_with("%%+")) words = &_words[line.substr(0, space)];
            if (space != line.npos) *words += line.substr(space);
        }
        _read();
    }

    const std::vector<PageInJob>& pages() const { return _pages; }

  private:
    using Match = std::smatch;
    static constexpr std::string_view kPjlComment = "@PJL COMMENT ";
    static inline const std::string kPages = R"(\s+(\d+)(?:\.\.(\w+))?)";

    void _read() {
        _each("%QVXSlip:", R"(\(([^)]*)\)\s+(?:punch\(none\)\s+)?(\w+))" + kPages, [&](const Match& slip) {
            _onPages(slip, 3, "medium", slip[1]);
            _onPages(slip, 3, "sides of the medium", slip[2]);
        });
        _each("%QVXInserts:", R"(\(([^)]*)\)\s*(?:punch\(none\))?\s*(?:output\((\w+)\))?)" + kPages,
              [&](const Match& sheet) { _onPages(sheet, 3, "then " + sheet.str(1) + " to " + sheet.str(2), "I"); });
        _each("%QVXChapters:", kPages, [&](const Match& pages) { _onPages(pages, 1, "chapter", "starts"); });
        _each("%QVXPeSide:", "force(\\w+)" + kPages, [&](const Match& side) { _onPages(side, 2, "side", side[1]); });
        _each("%QVXPeShift:", R"((frontX\S+ frontY\S+ backX\S+ backY\S+))" + kPages,
              [&](const Match& shift) { _onPages(shift, 2, "shift", shift[1]); });
        std::string angle;
        _each("%QVXPeRotate:", R"((?:rotate\((\d+)\))?)" + kPages, [&](const Match& rotation) {
            if (rotation[1].matched) angle = rotation[1];
            _onPages(rotation, 2, "rotation", angle);
        });
        _each("%QVXRequirements:", R"(simplex|duplex\(\w+\))", [&](const Match& sides) {
            for (PageInJob& page : _pages)
                page["sides"] = sides[0];
        });
        _fromPageOn("%QVXPePlex:", "sides");
        for (const std::string finishing : {"Output", "Staple", "Jog", "Trim", "Fold"})
            _fromPageOn("%QVXPe" + finishing + ":", finishing);
    }

    template <typename Take>
    void _each(const std::string& keyword, const std::string& pattern, Take take) const {
        const auto words = _words.find(keyword);
        if (words == _words.end()) return;
        const std::regex regex(pattern);
        for (std::sregex_iterator match(words->second.begin(), words->second.end(), regex), end; match != end; ++match)
            take(*match);
    }

    // For the pages from group `first` of a match to the one after it. More of the same thing are joined in page order.
    void _onPages(const Match& match, int first, const std::string& what, const std::string& value) {
        const int from = std::stoi(match[first]);
        const std::string last = match[first + 1].matched ? match.str(first + 1) : match.str(first);
        const int to = last == "lastpage" ? static_cast<int>(_pages.size()) : std::stoi(last);
        for (int page = std::max(from, 1); page <= to && page <= static_cast<int>(_pages.size()); ++page)
            _pages[page - 1][what] += value;
    }

    // The printer keeps each of these until the next one. Of two for one page, the second counts.
    void _fromPageOn(const std::string& keyword, const std::string& what) {
        std::map<int, std::string> changes;
        _each(keyword, R"((\w+(?:\(\w+\))?)\s+(\d+))",
              [&](const Match& change) { changes[std::stoi(change[2])] = change[1]; });
        for (auto change = changes.begin(); change != changes.end(); ++change) {
            const auto next = std::next(change);
            const int end = next == changes.end() ? static_cast<int>(_pages.size()) : next->first - 1;
            for (int page = change->first; page <= end && page <= static_cast<int>(_pages.size()); ++page)
                _pages[page - 1][what] = change->second;
        }
    }

    std::map<std::string, std::string> _words;  // by keyword, with those of the lines that continue it
    std::vector<PageInJob> _pages;
};
