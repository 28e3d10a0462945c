// The paper sizes of a PostScript printer description (PPD), to which custom sizes can be added. Nothing in the driver
// uses it at present.
//
//     CPPD ppd(TEXT("C:\\Printers\\press.ppd"));
//     ppd.addCustomPageSize("Menu", "Menu card", 500, 700);  // points
//     ppd.save(TEXT("C:\\Printers\\press.ppd"));
#pragma once

#include <cstddef>
#include <vector>

#include "legacy/ppd/CListFile.h"

// A line such as: *PaperDimension Letter/US Letter: "612 792"
struct PpdPaperRecord {
    char widthText[256];  // points
    char heightText[256];
    char keyword[256];
    WCHAR translation[256];
    float widthInches;
    float heightInches;
    float widthMillimetres;
    float heightMillimetres;
};
static_assert(offsetof(PpdPaperRecord, translation) == 768 && offsetof(PpdPaperRecord, widthInches) == 1280);
static_assert(sizeof(PpdPaperRecord) == 1296);

// The entry of a page size under one main keyword.
struct PpdBlock {
    std::string keyword;
    PpdLineList lines;
};

WideText PpdTextToWide(std::string_view text);  // each byte becomes the character of its value

class CPPD {
  public:
    enum class Status : DWORD {
        ok = 0,
        cannotOpen = 1,
        readError = 2,
        sizeExists = 3,
        sizeNotFound = 4,  // under one of the four keywords at least
        notPpd = 7,
        badIndex = 8,
    };

    explicit CPPD(const WideText& path);
    virtual ~CPPD() = default;

    LONG getPaperCount() const { return static_cast<LONG>(_papers.size()); }
    // For an index outside the list an entry "InvalidIndexAccess", which is also appended to the list.
    PpdPaperRecord getPaper(LONG index);

    // They change the lines in memory only. A main keyword that the file lacks gets no entry.
    void addCustomPageSize(const std::string& name, const std::string& translation, LONG width, LONG height);
    void removeCustomPageSize(LONG width, LONG height);
    void save(const WideText& path) { _file.write(path); }  // a failure does not show in the status

    Status getStatus() const { return _status; }
    void setStatus(Status status) { _status = status; }
    void clearStatus() { _status = Status::ok; }
    void setLineEndMode(LONG mode) { _lineEndMode = mode; }  // new lines end with LF for -1, 3 and 4, else with CR LF

  private:
    void ReadPpdPaperDimensions();
    void WritePpdCustomPageSize(LONG width, LONG height, const std::string& name, const std::string& translation);
    void clearBlocks() { _blocks.clear(); }
    const char* lineEnd() const;

    bool findEntry(const PpdBlock& block, LONG width, LONG height);
    void insertBlock(const PpdBlock& block);
    void removeEntry();

    static bool matchesSize(const PpdPaperRecord& paper, LONG width, LONG height);
    static bool isNonBlankLine(std::string_view line);
    static bool isKeywordLine(std::string_view line);

    Status _status = Status::ok;
    LONG _lineEndMode = 1;
    std::vector<PpdBlock> _blocks;
    CListFile _file;
    std::vector<PpdPaperRecord> _papers;
};
