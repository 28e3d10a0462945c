/*
 * Drives the dialog that edits the single fields of a sheet's DEVMODE and compares the resulting
 * settings with an expected copy. Editor opens the sheet, lets a test change its context and keeps
 * a copy of the settings before the dialog appears. Its other methods find a field by the name at
 * the start of its list line, set it and give back the line as it then reads. Changes wait in the
 * dialog until OK, so the settings are compared both before and after that button is pressed.
 */
#include <random>

#include "driver/devmode/devmode_catalogue.h"
#include "legacy/older_pages.h"

using namespace platform;

namespace {

struct Editor : OlderSheet {
    using OlderSheet::OlderSheet;

    // The function changes the sheet just before the editor opens.
    User& edit(const Preparation& prepare = {}) {
        open("Settings", [](SheetContext& context) { context.allowEditDevmode = true; });
        if (prepare) prepare(context());
        // Taken after prepare, so that a test's own changes belong to the starting point and do
        // not show up as differences.
        before = settings();
        return user.rightDoubleClick(IDC_LOGO).in("Edit DEVMODE");
    }

    int indexOf(const std::string& name) const {
        const std::vector<std::string> lines = user.items(IDC_DEVMODE_FIELDS);
        // The tab that ends the name in a line keeps a name from matching a longer one that begins
        // with it.
        const auto line = std::ranges::find_if(lines, [&](const auto& each) { return each.starts_with(name + "\t"); });
        // A field that is not listed gives -1, which the test of the exception area asks for.
        return line == lines.end() ? -1 : static_cast<int>(line - lines.begin());
    }
    User& select(const std::string& name) { return user.choose(IDC_DEVMODE_FIELDS, indexOf(name)); }
    // Returns the line.
    std::string set(const std::string& name, std::string_view typed) {
        // The value box and the Set button work on the selected line, so the selection has to come
        // first.
        return select(name).paste(IDC_DEVMODE_VALUE, typed).click(IDC_DEVMODE_SET).text(IDC_DEVMODE_FIELDS);
    }
    void setByte(std::string_view index, std::string_view value) {
        user.type("Index", index).type("Value", value).click("Set byte");
    }
};

}  // namespace

TEST(DevmodeEditor, OpensOnlyForThoseWhoKnowAndMay) {
    Editor sheet;
    User& user = sheet.open("Settings");
    EXPECT_FALSE(user.rightDoubleClick(IDC_LOGO).isInterrupted());
    sheet.context().allowEditDevmode = true;
    EXPECT_FALSE(user.rightDoubleClick(IDC_SETTINGS_LOAD_HINT).isInterrupted());
    sheet.context().isDeviceSheet = true;
    EXPECT_FALSE(user.rightDoubleClick(IDC_LOGO).isInterrupted());
    sheet.context().isDeviceSheet = false;
    // With a changed setting on the sheet, a question is answered before the editor is reached.
    user.open("Media").type("Copies", "2").open("Settings");
    user.rightDoubleClick(IDC_LOGO).answer("Cancel").in("Edit DEVMODE").cancelAll();

    // Without permission the editor still opens, but its inputs and OK are disabled, which leaves
    // Cancel as the way out.
    sheet.edit([](SheetContext& context) { context.noPermission = true; });
    for (const int control : {IDC_DEVMODE_VALUE, IDC_DEVMODE_SET, IDC_DEVMODE_BYTE_INDEX, IDC_DEVMODE_BYTE_VALUE,
                              IDC_DEVMODE_SET_BYTE, IDC_OK})
        EXPECT_FALSE(user.enabled(control)) << control;
    user.press("Cancel");
}

TEST(DevmodeEditor, WhatIsSetIsWrittenWithOk) {
    Editor sheet;
    User& user = sheet.edit();
    EXPECT_EQ(user.text(IDC_DEVMODE_VALUE), "QIR-900");
    RECT editor, frame;
    GetWindowRect(user.window(), &editor);
    GetWindowRect(GetParent(user.window()), &frame);
    EXPECT_EQ(editor.top - frame.top, 30);
    // The box of a 16-bit field takes four hexadecimal digits, so the last two typed here are
    // dropped.
    EXPECT_EQ(sheet.select("dmCopies").type(IDC_DEVMODE_VALUE, "123456").text(IDC_DEVMODE_VALUE), "1234");
    sheet.set("dmCopies", "5");
    sheet.setByte("0", "1");
    // Escape throws away both the field and the byte that were set above.
    user.key(VK_ESCAPE);
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");
    EXPECT_FALSE(user.enabled("Apply"));

    user.rightDoubleClick(IDC_LOGO).in("Edit DEVMODE");
    // Numbers are typed in hexadecimal and listed with their signed value: FEDC is 65244, and less
    // 65536 that is -292. A text that is no number, such as G1, stays in the box while the field
    // keeps its 0x0012. An empty box counts as 0.
    const struct {
        std::string name, typed, listed, label, edit;
    } rows[] = {
        {"dmCopies", "12", "0x0012 (18)", "S", "0012"},
        {"dmCopies", "G1", "0x0012 (18)", "S", "G1"},
        {"sContrast", "-1", "0xFFFF (-1)", "S", "FFFF"},
        {"ColorCommand[15].sColorCmdLength", "fedcb", "0xFEDC (-292)", "S", "FEDC"},
        {"hf_lfItalic", "ff", "0xFF (255)", "B", "FF"},
        {"szWMScale.cy", "80000001", "0x80000001 (-2147483647)", "L", "80000001"},
        {"ulMemory", "5", "0x00000005 (5)", "L", "00000005"},
        {"ulMemory", "", "0x00000000 (0)", "L", "00000000"},
        {"ulMemory", "0x7", "0x00000007 (7)", "L", "00000007"},
        {"cGenericFeature[7]", "\xC3\x9C isn't short enough", "'\xC3\x9C isn't short enough'", "C",
         "\xC3\x9C isn't short enough"},
        {"wcOverlayFile2", "A \"quoted\" name", "\"A \"quoted\" name\"", "T", "A \"quoted\" name"},
        {"tcUvmPrinterAddress", "press", "\"press\"", "T", "press"},
    };
    for (const auto& row : rows) {
        EXPECT_EQ(sheet.set(row.name, row.typed), row.name + "\t" + row.listed);
        EXPECT_EQ(user.text(IDC_DEVMODE_NAME), row.name + " (" + row.label + ")");
        EXPECT_EQ(user.text(IDC_DEVMODE_VALUE), row.edit);
    }
    // Index and value are hexadecimal too. The dump has 32 bytes, so 20 is just past the end, x is
    // no index and 100 does not fit in a byte. None of the three changes anything, and byte 1F
    // keeps its AB.
    sheet.setByte("20", "1");
    sheet.setByte("x", "1");
    sheet.setByte("1F", "AB");
    sheet.setByte("1F", "100");
    sheet.setByte("4", "c");
    EXPECT_EQ(user.text("Index") + user.text("Value"), "040C");
    EXPECT_EQ(user.items(IDC_DEVMODE_DUMP), (std::vector<std::string>{"0x00 - 00000000 0C000000 00000000 00000000",
                                                                      "0x10 - 00000000 00000000 00000000 000000AB"}));
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");

    // Texts are listed in full but cut to their fields when stored. The generic feature keeps 11
    // characters and its terminator, with the two UTF-8 bytes of the umlaut stored as the single
    // byte DC.
    DriverDevmode expected = sheet.before;
    DevmodeExtension& extension = expected.priv.extension;
    expected.pub.dmCopies = 18;
    expected.priv.sContrast = -1;
    extension.ColorCommand[15].sColorCmdLength = 0xFEDC;
    extension.hf_lfItalic = 255;
    extension.szWMScale.cy = -2147483647;
    expected.priv.ulMemory = 7;
    std::strcpy(extension.cGenericFeature[7], "\xDC isn't sho");
    SetFieldText(expected.priv.wcOverlayFile2, u"A \"quoted\" n");
    extension.tcUvmPrinterAddress.set(u"press");
    expected.priv.reserved1772[4] = 0x0C;
    expected.priv.acceptMark = 0xAB;
    user.press("OK");
    EXPECT_EQ(differences(sheet.after(), expected), "");
    EXPECT_TRUE(user.enabled("Apply"));
    EXPECT_EQ(user.open("Media").text("Copies"), "18");
    // The first OK closed the editor, this one closes the sheet.
    EXPECT_EQ(user.press("OK").result(), CPSUI_OK);
    EXPECT_EQ(differences(sheet.after(), expected), "");
}

TEST(DevmodeEditor, ATextLongerThanItsLineStaysUntilItIsChanged) {
    Editor sheet;
    User& user = sheet.edit([](SheetContext& context) {
        std::memset(context.devmode->priv.cStartJobPJL, 'S', 639);
        std::memset(context.devmode->priv.cEndJobPJL, 'E', 255);
    });
    // Name, tab and 639 characters do not fit into the 260 of the line. Pressing Set on the
    // untouched text must not replace the field with what the dialog shows of it.
    EXPECT_EQ(sheet.select("cStartJobPJL").click(IDC_DEVMODE_SET).text(IDC_DEVMODE_FIELDS).size(), 260u);
    sheet.set("cEndJobPJL", "@PJL");
    user.press("OK");
    std::strcpy(sheet.before.priv.cEndJobPJL, "@PJL");
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");
}

TEST(DevmodeEditor, TheOutputDecidesWhatTheExceptionAreaIsCalled) {
    for (const bool isRaster : {false, true}) {
        Editor sheet(samplePrinter(isRaster ? "QIR-900-Raster" : "QIR-900"));
        User& user = sheet.edit();
        for (const char* name : {"sExceptionInfoOffset", "bStyleCount", "bBlockCount"})
            EXPECT_EQ(sheet.indexOf(name) >= 0, isRaster) << name;
        for (const char* name : {"sInsertPageOffset", "sInsertPages[0]", "sInsertPages[8]"})
            EXPECT_EQ(sheet.indexOf(name) >= 0, !isRaster) << name;
        // An offset and nine page numbers stand against three exception fields, which makes the
        // seven lines of difference.
        EXPECT_EQ(user.items(IDC_DEVMODE_FIELDS).size(), isRaster ? 276u : 283u);
        EXPECT_TRUE(user.items(IDC_DEVMODE_FIELDS).back().starts_with("FooterText\t"));
        EXPECT_EQ(SendMessageW(user.control(IDC_DEVMODE_FIELDS), LB_GETITEMDATA, sheet.indexOf("sWMTransparency"), 0),
                  220 + 1820 + 1393);
        user.press("OK");
        EXPECT_EQ(differences(sheet.after(), sheet.before), "");
    }
}

TEST(DevmodeEditor, AnyDevmodeComesBackWithItsTextsTerminated) {
    std::mt19937 random;
    Editor sheet;
    User& user = sheet.edit([&](SheetContext& context) {
        // The values run from 1 to 127, so no byte is zero and no text has a terminator. The
        // generator has its default seed and gives the same bytes in each run.
        std::generate_n(reinterpret_cast<BYTE*>(context.devmode), sizeof(DriverDevmode),
                        [&] { return static_cast<BYTE>(1 + random() % 127); });
    });
    user.press("OK");

    DriverDevmode expected = sheet.before;
    expected.pub.dmFields |= DM_DUPLEX;  // by the media page, which is shown anew
    for (const DevmodeField& field : DevmodeCatalogue()) {
        // Unlisted fields and the two job texts are expected back as they were, even without a
        // terminator.
        if (!field.isText() || field.listed == DevmodeField::Listed::never || field.name.ends_with("JobPJL")) continue;
        const size_t unit = field.kind == DevmodeField::Kind::wideText ? sizeof(WCHAR) : 1;
        // Clears the last character of the field: of a wide text with 26 bytes these are bytes 24
        // and 25.
        std::memset(reinterpret_cast<BYTE*>(&expected) + field.offset + field.size - unit, 0, unit);
    }
    EXPECT_EQ(differences(sheet.after(), expected), "");
    user.press("OK");
}
