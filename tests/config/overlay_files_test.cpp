/*
 * Checks which overlay files a folder scan accepts and what it reads from the tag inside them.
 * Each test writes files on a simulated machine, scans the folder, and compares the entries
 * flattened into text lines, so a rejected file shows up as a missing line. One tag form follows a
 * language prefix at the start of the file, the other fills the last bytes of the file.
 */
#include "config/overlay_files.h"

#include <gtest/gtest.h>

#include "config/config_language.h"
#include "testing/machine.h"
#include "text/utf16.h"

using namespace platform;

namespace {

using namespace std::string_literals;

constexpr const WCHAR* kFolder = TEXT("C:\\Overlays");
constexpr const WCHAR* kDescription = TEXT("C:\\DRV\\CFG.XML");

// What the scan found, a line for each file.
std::string found(const std::vector<OverlayFileEntry>& entries) {
    std::string lines;
    for (const OverlayFileEntry& entry : entries)
        lines += utf8(entry.wcFileName) + ' ' + std::to_string(entry.usPaperId) + ' ' +
                 std::to_string(entry.usNumber2) + ' ' + std::to_string(entry.ulNumber3) + ' ' +
                 std::to_string(entry.usNumber4) + ' ' + utf8(entry.wcComment) + '\n';
    return lines;
}

std::string scanned(DWORD language) { return found(ScanOverlayFiles(kFolder, TEXT("ovl"), kDescription, language)); }

// The end of a file of the XPS pipeline.
std::string trailer(std::u16string text) {
    // Resizing pads the text with NULs to 128 UTF-16 units, so a trailer is 256 bytes long
    // whatever its text.
    text.resize(128);
    return std::string(utf16Bytes(text));
}

}  // namespace

TEST(OverlayFiles, AreKnownByLanguageAndDescription) {
    // The s suffix keeps the embedded NUL and what follows it, which shows that the comment ends
    // at the NUL.
    const std::string tag = ",CFG.XML,9,1,600,2,Letterhead\0rest"s;
    const std::string found = "FORM.OVL 9 1 600 2 Letterhead\n";
    const struct {
        DWORD language;
        std::string content, found;
    } rows[] = {
        {PdlPostScript, "PS(" + tag, found},
        {PdlPcl5, "POL" + tag, found},
        {PdlPclXl, ") HP-PCL XL;2;0;Comment " + tag, found},
        {PdlImage, "A\0\0\0\1\2\3\4"s + tag, found},
        {PdlPcl5, "PS(" + tag, ""},
        {PdlXps, "PS(" + tag, ""},
        {PdlOther, "PS(" + tag, ""},
        {PdlPclXl, ") HP-PCL XL;", ""},
        {PdlPostScript, "PS(,cfg.xml,9,1,600,2,Letterhead", ""},
        {PdlPostScript, "PS(CFG.XML,9,1,600,2,Letterhead", ""},
        {PdlPostScript, "PS(,CFG.XML,9,1,600,Letterhead", ""},
        {PdlPostScript, "PS(,CFG.XML,9,1x,600,2,Letterhead", ""},
        {PdlPostScript, "PS(,CFG.XML, +9,65537,-1,2,", "FORM.OVL 9 1 4294967295 2 \n"},
        {PdlPostScript, "PS(,CFG.XML,9,1,600,2," + std::string(96, 'c'),
         "FORM.OVL 9 1 600 2 " + std::string(47, 'c') + '\n'},
        {PdlPostScript, "PS(,CFG.XML,9,1,600,2," + std::string(97, 'c'), ""},
        {PdlPostScript, "", ""},
    };
    Machine machine;
    for (const auto& row : rows) {
        // Each row overwrites the same file, so a scan sees that row alone. Numbers are cut to
        // their field: 65537 becomes 1 in 16 bits and -1 becomes 4294967295, while "1x" rejects
        // the file. A comment of 96 characters is shortened to 47, but one of 97 rejects the file.
        machine.write("C:\\Overlays\\FORM.OVL", row.content);
        EXPECT_EQ(scanned(row.language), row.found) << row.content;
    }
}

TEST(OverlayFiles, OfTheXpsPipelineHaveATagAtTheirEnd) {
    const std::string end = trailer(u",CFG.XML,9,1,600,2,表紙");
    Machine machine;
    // A is exactly one trailer. B lacks its first byte and is too short, C shows that the tag is
    // counted from the end, and in D two more bytes shift the last 256 so that they no longer
    // start with the comma.
    machine.write("C:\\Overlays\\A.ovl", end)
        .write("C:\\Overlays\\B.ovl", end.substr(1))
        .write("C:\\Overlays\\C.ovl", "an odd start" + end)
        .write("C:\\Overlays\\D.ovl", end + "  ");
    EXPECT_EQ(found(ScanXpsOverlayFiles(kFolder, TEXT("ovl"), kDescription)),
              "C.ovl 9 1 600 2 表紙\nA.ovl 9 1 600 2 表紙\n");
}

TEST(OverlayFiles, HaveAPreviewBesideThem) {
    Machine machine;
    EXPECT_EQ(scanned(PdlPostScript), "");
    machine.write("C:\\Overlays\\FORM.OVLX", "PS(,CFG.XML,9,1,600,2,");
    const auto entries = ScanOverlayFiles(kFolder, TEXT("ovlx"), kDescription, PdlPostScript);
    ASSERT_EQ(entries.size(), 1u);
    // The preview's path is the overlay's own with the extension replaced, whatever extension was
    // scanned for.
    EXPECT_EQ(utf8(entries[0].wcBitmapPath), "C:\\Overlays\\FORM.OBMP");
}
