/*
 * Holds a text file as a list of entries and walks them with one cursor. Reading fills the list
 * through readLines and keep and leaves the cursor at the end, so a caller starts with getFirst; a
 * returned length of 0 then ends the walk. Removing and inserting work at the cursor, and the
 * changes stay in memory until write.
 */
#include "legacy/ppd/CListFile.h"

#include "config/store/printer_access.h"
#include "pal/file_status.h"
#include "pal/owners.h"
#include "pal/portable/pal.h"

namespace {

constexpr char kEndOfText = 0x1A;

// A line that has its CR already gets no second one.
void AppendAsOnDisk(std::string& text, std::string_view line) {
    // Looks at the end of the whole text, not of this line, so a CR that closed the previous entry
    // counts too. A bare LF becomes CR LF, while CR CR LF stays as it is.
    for (const char character : line) {
        if (character == '\n' && !text.ends_with('\r')) text += '\r';
        text += character;
    }
}

}  // namespace

void PpdLineListAppend(PpdLineList& lines, std::string_view text) {
    lines.emplace_back(text.substr(0, kLongestPpdLine));
}

CListFile::CListFile(const WideText& path) {
    if (!path.empty()) read(path);
}

void CListFile::read(const WideText& path) {
    _lines.clear();
    _cursor = _lines.end();
    _remembered = _lines.end();
    FileHandle file;
    const DWORD error = palFileOpen(path.c_str(), palFileReadAccess | palFileOpenExisting, file.out());
    _status = error == ERROR_SUCCESS ? readLines(file.get()) : Status::cannotOpen;
    // A file that does not exist lacks nothing, so write may create it. After a failed read of one
    // that exists, write would replace it with only a part of its lines.
    _lacksLines = _status != Status::ok && !IsNotFound(error);
}

CListFile::Status CListFile::readLines(HANDLE file) {
    std::string line;
    char block[4096];
    for (bool hasMore = true; hasMore;) {
        ULONGLONG count = 0;
        if (palFileRead(file, block, sizeof block, &count) != ERROR_SUCCESS) return Status::readError;
        const std::string_view bytes(block, static_cast<size_t>(count));
        const std::string_view text = bytes.substr(0, bytes.find(kEndOfText));
        hasMore = count != 0 && text.size() == count;

        for (const char character : text) {
            // After a doubled CR both stay, because writing adds none there.
            if (character == '\n' && line.ends_with('\r') && !line.ends_with("\r\r")) line.pop_back();
            // A full line is kept only when a further character comes. So a CR as the 255th
            // character can still be dropped for the LF after it: 255 become 254, and the LF makes
            // 255 again.
            const bool isComplete = line.ends_with('\n') || line.size() == kLongestPpdLine;
            if (isComplete && !keep(line)) return Status::notPpd;
            line += character;
        }
    }
    return line.empty() || keep(line) ? Status::ok : Status::notPpd;
}

// Moves the line into the list. False for a first line that is not that of a PPD.
bool CListFile::keep(std::string& line) {
    if (_lines.empty() && !line.starts_with("*PPD")) return false;
    PpdLineListAppend(_lines, line);
    line.clear();
    return true;
}

void CListFile::write(const WideText& path) {
    if (_lacksLines) {
        _status = Status::cannotCreate;
        return;
    }
    std::string text;
    for (const std::string& line : _lines)
        AppendAsOnDisk(text, line);

    FileHandle file;
    ULONGLONG written = 0;
    if (palFileOpen(path.c_str(), palFileWriteAccess | palFileCreateAlways, file.out()) != ERROR_SUCCESS)
        _status = Status::cannotCreate;
    else if (palFileWrite(file.get(), text.data(), static_cast<DWORD>(text.size()), &written) != ERROR_SUCCESS ||
             written != text.size())
        _status = Status::writeError;
}

size_t CListFile::getFirst(std::string& line) {
    _cursor = _lines.begin();
    return getCurrent(line);
}

size_t CListFile::getNext(std::string& line) {
    if (_cursor != _lines.end()) ++_cursor;
    return getCurrent(line);
}

size_t CListFile::getPrev(std::string& line) {
    if (_cursor != _lines.begin()) --_cursor;
    return _cursor == _lines.begin() ? 0 : getCurrent(line);
}

size_t CListFile::getCurrent(std::string& line) const {
    if (_cursor == _lines.end()) return 0;
    line = *_cursor;
    // No entry may be empty, because its length of 0 would read as the end of the list.
    return line.size();
}

size_t CListFile::remove(std::string& line) {
    if (_cursor == _lines.end()) return 0;
    // Erasing would leave the remembered position without a line, so it moves on as the cursor
    // does.
    if (_remembered == _cursor) ++_remembered;
    _cursor = _lines.erase(_cursor);
    return getCurrent(line);
}

void CListFile::insert(std::string_view text) { _lines.emplace(_cursor, text.substr(0, kLongestPpdLine)); }

void CListFile::insertLines(PpdLineList::const_iterator first, PpdLineList::const_iterator end) {
    _lines.insert(_cursor, first, end);
}
