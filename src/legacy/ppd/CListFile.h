// The text of a PostScript printer description (PPD), held in memory as a list of lines with a cursor.
#pragma once

#include <list>
#include <string>

#include "pal/text.h"

// A line includes its line end. One that is longer in the file takes several entries.
using PpdLineList = std::list<std::string>;
constexpr size_t kLongestPpdLine = 255;

void PpdLineListAppend(PpdLineList& lines, std::string_view text);  // as much of it as a line holds

class CListFile {
  public:
    enum class Status : DWORD { ok = 0, cannotOpen = 1, readError = 2, cannotCreate = 3, writeError = 4, notPpd = 6 };

    CListFile() = default;
    explicit CListFile(const WideText& path);  // reads the file unless the path is empty
    CListFile(const CListFile&) = delete;
    CListFile& operator=(const CListFile&) = delete;
    virtual ~CListFile() = default;

    // As text files: CR LF on the disk is LF in memory, and Ctrl+Z ends the file.
    void read(const WideText& path);
    void write(const WideText& path);  // refused after a file that exists could not be read to its end

    // Each copies out the line at which the cursor stands afterwards and returns its length. At the end of the list it
    // returns 0 and copies nothing; so does getPrev at the first line.
    size_t getFirst(std::string& line);
    size_t getNext(std::string& line);
    size_t getPrev(std::string& line);
    size_t getCurrent(std::string& line) const;
    size_t remove(std::string& line);  // erases the line at the cursor, which moves on to the next

    // Before the cursor, which stays at its line.
    void insert(std::string_view text);
    void insertLines(PpdLineList::const_iterator first, PpdLineList::const_iterator end);

    // One position is remembered, not a stack of them.
    void pushPosition() { _remembered = _cursor; }
    void popPosition() { _cursor = _remembered; }

    Status getStatus() const { return _status; }
    void setStatus(Status status) { _status = status; }
    void clearStatus() { _status = Status::ok; }

  private:
    Status readLines(HANDLE file);
    bool keep(std::string& line);

    PpdLineList _lines;
    PpdLineList::iterator _cursor = _lines.end();
    PpdLineList::iterator _remembered = _lines.end();
    Status _status = Status::ok;
    bool _lacksLines = false;
};
