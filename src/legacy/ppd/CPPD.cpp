/*
 * Keeps the paper sizes found in a PPD's lines and adds or removes custom ones. The records in
 * _papers are parsed from the *PaperDimension lines in _file; a change goes into the lines first,
 * and the records are then read anew. WritePpdCustomPageSize prepares a block for each of four
 * keywords, findEntry looks up a size under one of them, and insertBlock or removeEntry edits the
 * lines. They share the file's one cursor.
 */
#include "legacy/ppd/CPPD.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

#include "pal/lengths.h"

namespace {

constexpr std::string_view kPaperDimension = "*PaperDimension";

// Takes the text before the separator off the front, and the separator too. Without one it takes nothing.
std::string_view TakeUpTo(std::string_view& text, char separator) {
    const size_t end = text.find(separator);
    if (end == text.npos) return {};
    const std::string_view taken = text.substr(0, end);
    text.remove_prefix(end + 1);
    return taken;
}

// The decimal number with which the text begins, in any locale; 0 when there is none that a record could hold.
double PointsOf(std::string_view text) {
    // from_chars takes neither blanks nor a plus sign, and leaves the 0 alone when it fails. The
    // comparison at the end is false for NaN, which therefore gives 0 too.
    text.remove_prefix(std::min(text.find_first_not_of(" \t+"), text.size()));
    double points = 0;
    std::from_chars(text.data(), text.data() + text.size(), points);
    return std::abs(points) <= std::numeric_limits<float>::max() ? points : 0;
}

PpdPaperRecord MakeRecord(std::string_view keyword, std::string_view translation, std::string_view width,
                          std::string_view height) {
    // Zeroed first, because copy writes no terminator: at most 255 characters go into each array
    // of 256, so the last stays 0.
    PpdPaperRecord paper = {};
    width.copy(paper.widthText, sizeof paper.widthText - 1);
    height.copy(paper.heightText, sizeof paper.heightText - 1);
    keyword.copy(paper.keyword, sizeof paper.keyword - 1);
    SetFieldText(paper.translation, PpdTextToWide(translation));
    paper.widthInches = static_cast<float>(PointsOf(width) / kPointsPerInch);
    paper.heightInches = static_cast<float>(PointsOf(height) / kPointsPerInch);
    paper.widthMillimetres = static_cast<float>(PointsOf(width) * kMillimetresPerInch / kPointsPerInch);
    paper.heightMillimetres = static_cast<float>(PointsOf(height) * kMillimetresPerInch / kPointsPerInch);
    return paper;
}

// Letter/US Letter: "612 792" after the keyword gives Letter, US Letter, 612 and 792. The padded
// "500  700 " that WritePpdCustomPageSize writes leaves a blank before 700, which PointsOf skips.
PpdPaperRecord ParsePaperDimension(std::string_view line) {
    line.remove_prefix(std::min(kPaperDimension.size() + 1, line.size()));
    const std::string_view keyword = TakeUpTo(line, '/');
    const std::string_view translation = TakeUpTo(line, ':');  // may hold a quote, as the sign for inches
    TakeUpTo(line, '"');
    const std::string_view width = TakeUpTo(line, ' ');
    const std::string_view height = TakeUpTo(line, '"');
    return MakeRecord(keyword, translation.substr(0, translation.find('"')), width, height);
}

// Cut where a line ends.
template <typename... Arguments>
std::string Line(const char* format, const Arguments&... arguments) {
    char line[kLongestPpdLine + 1];
    StringCchPrintfA(line, std::size(line), format, arguments...);
    return line;
}

bool EndsEntry(std::string_view line) { return line.starts_with("*End") || line.find('"') != line.npos; }

// The two enumerations number notPpd differently, 6 and 7, so a cast would not do.
CPPD::Status StatusAfterReading(CListFile::Status status) {
    switch (status) {
        case CListFile::Status::cannotOpen:
            return CPPD::Status::cannotOpen;
        case CListFile::Status::readError:
            return CPPD::Status::readError;
        case CListFile::Status::notPpd:
            return CPPD::Status::notPpd;
        default:
            return CPPD::Status::ok;
    }
}

}  // namespace

WideText PpdTextToWide(std::string_view text) {
    WideText wide;
    // Unsigned, so that byte 0xE9 becomes 0x00E9 and is not sign-extended to 0xFFE9.
    for (const unsigned char byte : text)
        wide += static_cast<WCHAR>(byte);
    return wide;
}

CPPD::CPPD(const WideText& path) : _file(path) {
    _status = StatusAfterReading(_file.getStatus());
    ReadPpdPaperDimensions();
}

PpdPaperRecord CPPD::getPaper(LONG index) {
    if (index >= 0 && index < getPaperCount()) return _papers[index];
    _status = Status::badIndex;
    return _papers.emplace_back(MakeRecord("InvalidIndexAccess", "InvalidIndexAccess", "0.0", "0.0"));
}

void CPPD::addCustomPageSize(const std::string& name, const std::string& translation, LONG width, LONG height) {
    clearStatus();
    WritePpdCustomPageSize(width, height, name, translation);
    // An entry of this size under one keyword is enough to refuse, before any line has been
    // changed.
    if (std::ranges::any_of(_blocks, [&](const PpdBlock& block) { return findEntry(block, width, height); })) {
        clearBlocks();
        _status = Status::sizeExists;
        return;
    }
    for (const PpdBlock& block : _blocks)
        insertBlock(block);
    clearBlocks();
    ReadPpdPaperDimensions();
}

void CPPD::removeCustomPageSize(LONG width, LONG height) {
    clearStatus();
    WritePpdCustomPageSize(width, height, "", "");
    // An entry missing under one keyword does not keep the others from being removed. findEntry
    // works from _papers, which must stay unchanged until the last block is done.
    for (const PpdBlock& block : _blocks) {
        if (findEntry(block, width, height))
            removeEntry();
        else
            _status = Status::sizeNotFound;
    }
    clearBlocks();
    ReadPpdPaperDimensions();
}

void CPPD::ReadPpdPaperDimensions() {
    _papers.clear();
    std::string line;
    for (size_t length = _file.getFirst(line); length != 0; length = _file.getNext(line))
        if (line.starts_with(kPaperDimension)) _papers.push_back(ParsePaperDimension(line));
}

// Without a name the blocks have only their keywords.
void CPPD::WritePpdCustomPageSize(LONG width, LONG height, const std::string& name, const std::string& translation) {
    const char* const end = lineEnd();
    // The PostScript leaves the screen and the transfer function on the stack, below the
    // dictionary that setpagedevice consumes; settransfer and setscreen then take them back in
    // reverse order. The dictionary has room for the two keys put into it.
    const auto setPageDevice = [&](const char* keyword) -> PpdLineList {
        return {end,
                Line("%s %s/%s: \"%s", keyword, name.c_str(), translation.c_str(), end),
                Line("   currentscreen currenttransfer%s", end),
                Line("   2 dict%s", end),
                Line("     dup /PageSize [%d %d] put%s", width, height, end),
                Line("     dup /ImagingBBox [0 0 %d %d] put%s", width, height, end),
                Line("  setpagedevice settransfer setscreen \"%s", end),
                Line("*End%s", end)};
    };
    const std::string option = name + "/" + translation + ":";
    // The paddings of 25 and 24 make up for the keywords' lengths, so the values of the last two
    // blocks start in the same column while the option fits.
    _blocks = {
        {"*PageSize", setPageDevice("*PageSize")},
        {"*PageRegion", setPageDevice("*PageRegion")},
        {"*ImageableArea", {Line("*ImageableArea %-25s \"0 0 %-4d %-4d\"%s", option.c_str(), width, height, end)}},
        {"*PaperDimension", {Line("*PaperDimension %-24s \"%-4d %-4d\"%s", option.c_str(), width, height, end)}},
    };
    if (name.empty())
        for (PpdBlock& block : _blocks)
            block.lines.clear();
}

// Both forms come out as CR LF from CListFile::write, which adds a CR only where none stands.
const char* CPPD::lineEnd() const {
    return _lineEndMode == -1 || _lineEndMode == 3 || _lineEndMode == 4 ? "\n" : "\r\n";
}

bool CPPD::matchesSize(const PpdPaperRecord& paper, LONG width, LONG height) {
    return *paper.keyword && PointsOf(paper.widthText) == width && PointsOf(paper.heightText) == height;
}

// Leaves the cursor at the entry's first line. Only *PaperDimension tells a paper's size. Its other entries are known
// by their option keyword, and by their order where several papers were given the same.
bool CPPD::findEntry(const PpdBlock& block, LONG width, LONG height) {
    const auto paper =
        std::ranges::find_if(_papers, [&](const PpdPaperRecord& each) { return matchesSize(each, width, height); });
    if (paper == _papers.end()) return false;
    const std::string option = paper->keyword;
    auto namesakesBefore =
        std::count_if(_papers.begin(), paper, [&](const PpdPaperRecord& each) { return each.keyword == option; });

    // The slash keeps Menu from matching MenuLarge. Where two papers are both called Menu, the
    // second has one namesake before it, so the first matching line is passed over and the second
    // taken.
    const std::string start = block.keyword + " " + option + "/";
    std::string line;
    for (size_t length = _file.getFirst(line); length != 0; length = _file.getNext(line)) {
        if (!line.starts_with(start)) continue;
        if (namesakesBefore == 0) return true;
        --namesakesBefore;
    }
    return false;
}

// After the entries that have the block's keyword, and before the comments that introduce the next keyword.
void CPPD::insertBlock(const PpdBlock& block) {
    std::string line;
    size_t length = _file.getFirst(line);
    while (length != 0 && !line.starts_with(block.keyword))
        length = _file.getNext(line);
    if (length == 0 || block.lines.empty()) return;

    // Goes on to the next main keyword and then back over the comments before it, until a blank
    // line or one that ends an entry. The new lines go after that one.
    while (length != 0 && (line.starts_with(block.keyword) || !isKeywordLine(line)))
        length = _file.getNext(line);
    do
        length = _file.getPrev(line);
    while (length != 0 && isNonBlankLine(line) && !EndsEntry(line));

    // Never into the middle of a long line, nor onto a last line that has no end.
    length = _file.getCurrent(line);
    while (length != 0 && !line.ends_with('\n'))
        length = _file.getNext(line);
    // The end of the list was reached, so the last line has no LF. This entry ends it, the cursor
    // stays at the end, and the block is appended.
    if (length == 0) _file.insert(lineEnd());
    _file.getNext(line);
    _file.insertLines(block.lines.begin(), block.lines.end());
}

// The one at the cursor, up to the next entry or comment.
void CPPD::removeEntry() {
    std::string line;
    // The first line is removed untested, as it is a keyword line itself and would stop the loop.
    // Blank lines and *End after it go too.
    size_t length = _file.remove(line);
    while (length != 0 && !isKeywordLine(line) && !line.starts_with("*%"))
        length = _file.remove(line);
}

bool CPPD::isNonBlankLine(std::string_view line) { return line.find_first_not_of(" \r\n") != line.npos; }

// The first line of an entry.
bool CPPD::isKeywordLine(std::string_view line) {
    return line.starts_with('*') && !line.starts_with("*%") && !line.starts_with("*End");
}
