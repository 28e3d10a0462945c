// A string of bytes as the source of all that a restless user decides. When it is used up, every choice is the first.
#pragma once

#include "ui/restless/watched_shop.h"

// Turns bytes into numbers and these into setups, failures, ranges, texts and file names.
// Everything goes through below(), which takes bytes from the front, so the order of the calls is
// part of what the bytes mean: a call added, dropped or moved changes all later choices of a
// stored input. An entry that stands twice in a table is twice as likely. The bytes are viewed,
// not copied, and must outlive this object.
class Whims {
  public:
    explicit Whims(std::string_view bytes) : _bytes(bytes) {}

    bool areUsedUp() const { return _bytes.empty(); }

    size_t below(size_t limit) {
        size_t number = 0;
        // One byte for a limit of 2 to 256, two up to 65536, none for 1. The bytes 1 and 44 with a
        // limit of 1000 give 1 * 256 + 44 = 300.
        for (size_t reach = 1; reach < limit && !_bytes.empty(); reach *= 256) {
            number = number * 256 + static_cast<BYTE>(_bytes.front());
            _bytes.remove_prefix(1);
        }
        // The limit must not be 0, so callers check a list for being empty first.
        return number % limit;
    }

    // The last number counts, not 0. Once the bytes are used up this is false for any times above
    // 1, and loops like while (onceIn(3)) end.
    bool onceIn(size_t times) { return below(times) == times - 1; }

    template <typename Item, size_t count>
    Item oneOf(const Item (&items)[count]) {
        return items[below(count)];
    }

    ShopSetup setup() {
        ShopSetup setup = {.sample = onceIn(2) ? oneOf(kOtherSamples) : "QIR-900"};
        // A unit without a sign stays as the sample has it. About one in eight is added and one in
        // eight removed.
        for (const std::string unit : kUnits)
            if (onceIn(4)) setup.units.push_back((onceIn(2) ? "-" : "+") + unit);
        setup.isShared = onceIn(4);
        setup.isRestricted = onceIn(4);
        setup.isGerman = onceIn(4);
        return setup;
    }

    platform::Step failure() {
        // From 0 to 255 * 32 = 8160.
        if (onceIn(8)) return {"fill-disk", {std::to_string(below(256) * 32)}};
        // Half of these go to the short list, so a call there fails more often than one in the
        // long list.
        const char* const call = onceIn(2) ? oneOf(kEverydayCalls) : oneOf(kOtherCalls);
        if (onceIn(2)) return {"fail", {call}};
        return {"fail-once", {call, std::to_string(1 + below(12))}};
    }

    // "7", "7..", "7..12". They are near each other, so that they meet.
    std::string range() {
        const size_t first = 1 + below(24);
        // The first page is at most 24, so "..60" never runs backwards.
        if (onceIn(3)) return std::to_string(first) + oneOf<const char*>({"", "", "..", "..60"});
        // Adds 0 to 11: 7 gives "7..7" to "7..18".
        return std::to_string(first) + ".." + std::to_string(first + below(12));
    }

    std::string text() {
        if (onceIn(16)) return _characters();
        if (onceIn(16)) {
            const size_t length = 30 + below(256);
            // 30 to 285 times the same character. The last one takes three bytes in UTF-8, so up
            // to 855 bytes.
            return platform::utf8(std::u16string(length, oneOf({u'7', u'(', u'\u00FC', u'\u5370'})));
        }
        if (onceIn(3)) return oneOf(kWords);
        const std::string number = onceIn(3)   ? oneOf(kEdgeNumbers)
                                   : onceIn(2) ? _fraction()
                                               : std::to_string(below(256));
        return onceIn(16) ? number + "\n" : number;
    }

    // Never outside the folder: a user who saves over the driver's own files may expect anything.
    std::string fileName() {
        const std::string name = onceIn(16) ? _characters() : oneOf(kFiles);
        // The names in kFiles have no "..", but random characters may. The empty name leaves just
        // the folder.
        return name.find("..") == name.npos ? name : "";
    }

  private:
    std::string _fraction() {
        std::string number = oneOf({"0", "0", "-0", "1", "-3", "12"});
        number += oneOf({'.', '.', ','});
        // The 1000 keeps leading zeros: 7 becomes "1007", and from that "007" or "00". Three
        // digits bring in the shop's tolerance for rounding.
        return number + std::to_string(1000 + below(1000)).substr(1, onceIn(3) ? 3 : 2);
    }

    // Of any script, control characters too.
    std::string _characters() {
        std::u16string text;
        for (size_t count = below(12); count > 0; --count)
            text += static_cast<char16_t>(1 + below(onceIn(4) ? 0xFFFF : 0xFF));
        return platform::utf8(text);
    }

    // clang-format off
    static constexpr const char* kOtherSamples[] = {"QIR-900-PCL", "QIR-900-PCL", "QIR-900-XPS", "QIR-900-Raster"};
    static constexpr const char* kUnits[] = {
        "HardDisk", "DuplexUnit", "PaperDeck", "StackerUnit", "Finisher", "PunchUnit", "FoldUnit", "BookletMaker",
        "CoverInserter"};

    // Around the limits of 16 and 32 bits, with a decimal comma too, and with a third decimal.
    static constexpr const char* kEdgeNumbers[] = {
        "0", "1", "-1", "24", "100", "400", "4001", "32766", "32767", "65536", "99999", "2147483648", "1e9",
        "0.5", "-0.25", "0,75", "-0,3", "0.805", "0.004", "20.32", "25.41", "-0"};
    static constexpr const char* kWords[] = {
        "", "DRAFT", "Hall 2", "ann@example.com", " Menu ", "M\u00FCller", "\u5370\u5237 \u20AC", "(a\\b)", "%%EOF",
        "a=b;\"c\"", "C:\\Shop\\Notes.txt"};
    // Menu.dsf stands three times, so that a file saved before is often met again. Nothing creates
    // the folder Nowhere in advance.
    static constexpr const char* kFiles[] = {
        "Menu.dsf", "Menu.dsf", "Menu.dsf", "Flyer.dsf", "Few.cat", "Many.cat", "Notes.txt", "Nowhere\\Menu.dsf"};

    static constexpr const char* kEverydayCalls[] = {
        "CreateFileW", "CreateFileW", "ReadFile", "WriteFile", "GetFileAttributesW", "GetTempPathW", "HeapAlloc",
        "GetPrinterW", "GetPrinterDriverW", "GetPrinterDataW", "GetPrivateProfileStringW", "DialogBoxParamW"};
    static constexpr const char* kOtherCalls[] = {
        "GetFileSize", "SetFilePointer", "SetEndOfFile", "CopyFileW", "MoveFileExW", "DeleteFileW", "FindFirstFileW",
        "CreateDirectoryW", "GetTempFileNameW", "SHGetSpecialFolderPathW", "CreateFileMappingW", "MapViewOfFile",
        "GetPrivateProfileSectionW", "WritePrivateProfileStringW", "WritePrivateProfileSectionW",
        "RegOpenKeyExW", "RegCreateKeyExW", "RegQueryValueExW", "RegSetValueExW",
        "OpenPrinterW", "SetPrinterDataW", "EnumFormsW", "DocumentPropertiesA",
        "CreateDCW", "StartPage", "EndPage", "EndDoc", "CreateCompatibleDC", "CreateCompatibleBitmap",
        "CreateFontIndirectW", "CreatePen", "CreateSolidBrush", "LoadImageW", "GetTextExtentPoint32W",
        "GetCharacterPlacementW", "GetGlyphOutlineW",
        "PostMessageW", "LoadLibraryW", "CoCreateInstance", "GetUserNameW", "GetEnvironmentVariableW"};
    // clang-format on

    std::string_view _bytes;
};
