/*
 * Saves driver settings to files on a simulated machine, loads them back into a property sheet's
 * context, and checks the settings, the lists and the messages to the sheet's frame. A local sheet
 * type ties a test printer, its default settings and the windows together. Most tests change the
 * sheet between saving and loading, so a value that returns must come from the file. The watermark
 * tests write a file with a list of its own and check how its records are merged into the sheet's.
 */
#include "driver/devmode/saved_settings.h"

#include <gtest/gtest.h>
#include <prsht.h>

#include "config/settings_lists.h"
#include "config/store/settings_path.h"
#include "driver/devmode/stored_default.h"
#include "driver/settings_printer.h"
#include "ui/framework/settings_operations.h"
#include "ui/framework/sheet_pages.h"

using namespace platform;

namespace {

constexpr Slot kSlot = Slot::job;
// Stands outside the sheet because the callback that counts here captures nothing. The constructor
// sets it back to zero, so one test does not see another's count.
int refreshed;

// Must not be copied or moved, because devmode points to the settings member of this very object.
struct Sheet : SheetContext {
    SettingsPrinter press;
    DriverDevmode settings;

    explicit Sheet(const SettingsPrinterTraits& traits = {}) : press(traits), settings(press.defaults()) {
        SetFieldText(printerName, TEXT("Press 7"));
        hPrinter = press.handle.get();
        // Takes the configuration away from the printer, so tests go through config from here on.
        // The default settings were already fetched in the initializer list, before this move.
        config = std::move(press.configuration);
        devmode = &settings;
        screenFonts = {{TEXT("Arial"), ScreenFont::trueType, 0}, {TEXT("Courier"), ScreenFont::device, 0}};
        // The page is a child of the frame window, and the frame is where messages about the page
        // arrive.
        slot(kSlot).hwnd = press.machine.window(_frame);
        refreshed = 0;
    }

    // What the property sheet was told since it was opened.
    std::vector<SentMessage> told() const { return press.machine.sentTo(_frame); }

  private:
    // Created from the printer's machine, so it has to be declared after press. Member
    // initializers run before the constructor's body, which needs the frame as a parent.
    HWND _frame = press.machine.window();
};

WatermarkRecord watermark(const WCHAR* text, const WCHAR* face, const WCHAR* overlay) {
    WatermarkRecord record;
    record.WMType = WatermarkText;
    SetFieldText(record.WMString, text);
    SetFieldText(record.WMFace, face);
    record.WMSize = 72;
    record.WMResolution = 600;
    record.WMWidth = record.WMHeight = 100;
    SetFieldText(record.WMFileName, overlay);
    return record;
}

// Settings that were saved with a watermark whose overlay file lies on another computer.
void loadWithOverlay(Sheet& sheet, const std::vector<WatermarkRecord>& watermarks, SHORT color) {
    // Works on a copy, so the sheet does not change until the file is loaded.
    DriverDevmode saved = sheet.settings;
    saved.pub.dmColor = color;
    saved.priv.ulWMType = WatermarkFlag::overlayFile | WatermarkFlag::overPage;
    SetFieldText(saved.priv.wcWMFileName, TEXT("D:\\old.wmk"));
    const WideText path = TEXT("C:\\Saved.qst");
    // An ASSERT in a helper ends just the helper. The calling test carries on, and its own checks
    // then fail as well.
    ASSERT_TRUE(SettingsWriteFile(path, TEXT("Saved"), *sheet.config, saved, watermarks, {}));
    ASSERT_TRUE(SettingsLoadFile(path, sheet, kSlot));
}

// That of the settings. A file that the sheet has made is named by the clock: it is "new.wmb" or "new.wmc" here.
std::string overlayOf(const Sheet& sheet) {
    const WideView file = FieldText(sheet.settings.priv.wcWMFileName);
    // Keeps the extension, since that shows whether the overlay for colour or the other one was
    // made.
    return ConfigIsOwnFile(*sheet.config, file) ? "new" + utf8(file.substr(file.rfind('.'))) : utf8(file);
}

}  // namespace

TEST(SavedSettings, AreListedByTheirPlaceWithoutThoseForOtherPrinters) {
    Sheet sheet;
    Machine& machine = sheet.press.machine;
    const std::string user = utf8(GetUserPrinterFolder(sheet.hPrinter)) + "\\";
    const std::string driver = "C:\\Windows\\System32\\spool\\drivers\\x64\\3\\";
    // Three of the eight files must not be listed: the one named "Default settings", the one with
    // an empty name and the one that names cfg.xml in small letters, where the listed one has
    // CFG.XML. A file without cfgConfig is listed. The five that remain and four fixed entries
    // make the nine below.
    const auto save = [&](const std::string& path, const std::string& name, const std::string& more = "") {
        machine.write(path, "[SettingsInfo]\r\nSettingsName=" + name + "\r\n" + more);
    };
    save(user + "a.qst", "Mine", "cfgConfig=CFG.XML\r\n");
    save(user + "b.ini", "Mine too");
    save(user + "c.qst", "Default settings");
    save(driver + "d.qst", "Ours");
    save("C:\\TEMP\\e.qst", "Anybody's");
    save("C:\\TEMP\\f.qst", "Another printer's", "cfgConfig=cfg.xml\r\n");
    save("C:\\TEMP\\g.INI", "Old");
    save("C:\\TEMP\\h.INI", "");
    std::string names;
    // The number is the entry's kind, which follows from the folder and the extension: in the
    // user's folder .qst gives 3 and .ini gives 4, in C:\TEMP they give 6 and 7.
    for (const SavedSettingsEntry& entry : SettingsBuildSavedList(*sheet.config, sheet.settings))
        names += std::to_string(static_cast<int>(entry.kind)) + " " + utf8(entry.name) + "\n";
    EXPECT_EQ(names,
              "7 Old\n6 Anybody's\n5 Ours\n3 Mine\n"
              "2 Current printer settings\n9 Printer defaults\n8 Driver settings\n1 Factory settings\n"
              "4 Mine too\n");

    SettingsRefreshSavedList(sheet);
    EXPECT_EQ(sheet.savedSettings.size(), 9u);
}

TEST(SavedSettings, ASheetGoesBackToADefault) {
    // The three defaults get different copies to tell them apart: 1 is built in, 3 comes from this
    // ini text and 7 from the stored default below.
    Sheet sheet({.ini = "[PrinterSettings]\nCopies=3\n"});
    sheet.slot(Slot::fonts).hwnd = sheet.press.machine.window();
    // A second page with a window of its own shows that a restore also initializes pages other
    // than the one that asked for it, once per restore.
    sheet.slot(Slot::fonts).onInit = [](Dialog) { ++refreshed; };
    DriverDevmode stored = sheet.settings;
    stored.pub.dmCopies = 7;
    DevmodeWritePrinterDefault(sheet.hPrinter, stored);
    for (const auto& [source, copies] :
         {std::pair{BuiltInDefault, 1}, {AdministratorDefault, 3}, {PrinterDefault, 7}}) {
        // No default has 99 copies, so a restore that did nothing would show.
        sheet.settings.pub.dmCopies = 99;
        SettingsRestoreDefaults(sheet, source, kSlot);
        EXPECT_EQ(sheet.settings.pub.dmCopies, copies);
    }
    const HWND page = sheet.slot(kSlot).hwnd;
    EXPECT_TRUE(sheet.slot(kSlot).changed);
    EXPECT_EQ(refreshed, 3);
    // Each of the three restores tells the frame once, with the window of the changed page as the
    // first parameter, as PSM_CHANGED wants it.
    EXPECT_EQ(sheet.told(), std::vector(3, SentMessage{PSM_CHANGED, reinterpret_cast<WPARAM>(page), 0}));
}

TEST(SavedSettings, ComeBackWithTheListsThatBelongToThem) {
    Sheet sheet;
    sheet.settings.pub.dmCopies = 12;
    // The length is given because the text has zeros inside: 5 + 1 for Arial, 9 + 1 for Helvetica
    // and the literal's own closing zero make 17, so the list ends with two zeros.
    sheet.fontSubstitutions = WideText(TEXT("Arial\0Helvetica\0"), 17);
    // Goes to the front because the list ends with a record of type WatermarkNone, which has to
    // stay last. That record is not written, hence one watermark in the file.
    sheet.watermarks.insert(sheet.watermarks.begin(), watermark(TEXT("Draft"), TEXT("Arial"), TEXT("")));
    const WideText path = TEXT("C:\\Saved.qst");
    ASSERT_TRUE(SettingsSaveAs(TEXT("Twelve"), path, sheet));
    EXPECT_EQ(SettingsReadWatermarkSection(path).size(), 1u);
    EXPECT_EQ(SettingsReadFontSubstitutionSection(path), sheet.fontSubstitutions);
    // The folder does not exist, so nothing can be written and the save has to say so.
    EXPECT_FALSE(SettingsSaveAs(TEXT("Twelve"), TEXT("C:\\None\\Saved.qst"), sheet));

    sheet.settings.pub.dmCopies = 1;
    EXPECT_TRUE(SettingsLoadFile(path, sheet, kSlot));
    EXPECT_EQ(sheet.settings.pub.dmCopies, 12);
    // Saves without a path. Reloading, likewise without one, has to find the same file again,
    // which the 12 copies prove.
    EXPECT_TRUE(SettingsSaveCurrent(sheet));
    sheet.settings.pub.dmCopies = 1;
    EXPECT_TRUE(SettingsReloadCurrent(sheet, kSlot));
    EXPECT_EQ(sheet.settings.pub.dmCopies, 12);
    sheet.press.machine.fail("WritePrivateProfileSectionW", ERROR_ACCESS_DENIED);
    EXPECT_FALSE(SettingsSaveCurrent(sheet));
}

TEST(SavedSettings, AreSavedWholeOrNotCalledSaved) {
    Sheet sheet;
    Machine& machine = sheet.press.machine;
    sheet.fontSubstitutions = WideText(TEXT("Arial\0Helvetica\0"), 17);
    sheet.watermarks.insert(sheet.watermarks.begin(), watermark(TEXT("Draft"), TEXT("Arial"), TEXT("")));
    ASSERT_TRUE(SettingsSaveAs(TEXT("Mine"), TEXT("C:\\Saved.qst"), sheet));
    // The contents of a complete save, against which every failed one is compared: a save that
    // fails must leave the older file as it was.
    const std::string whole = machine.read("C:\\Saved.qst");
    for (const char* section : {"[SettingsInfo]", "[PrinterSettings]", "[InstallableOptions]", "[CustomSizes]",
                                "[Watermarks]", "[FontSubstitutions]"}) {
        // Lets one section at a time fail, after clearing the failure of the round before.
        // Whichever section it is, the sections already written must not show up in the file.
        machine.failNothing().fail("WritePrivateProfileSectionW", ERROR_DISK_FULL, section);
        EXPECT_FALSE(SettingsSaveAs(TEXT("Mine"), TEXT("C:\\Saved.qst"), sheet)) << section;
        EXPECT_TRUE(machine.read("C:\\Saved.qst") == whole) << section;
    }
    machine.failNothing();
    auto& unread = sheet.config->unread;
    // A list that could not be read would be saved incomplete, so a save has to fail while one of
    // these marks is set. Each is cleared again to test the next by itself.
    for (bool* const list : {&unread.equipment, &unread.userSizes, &unread.watermarks}) {
        *list = true;
        EXPECT_FALSE(SettingsSaveAs(TEXT("Other"), TEXT("C:\\Saved.qst"), sheet));
        EXPECT_TRUE(machine.read("C:\\Saved.qst") == whole);
        *list = false;
    }
    // One byte less than the same settings took before, so the save runs out of space at the very
    // end.
    machine.leaveDiskSpace(whole.size() - 1);
    EXPECT_FALSE(SettingsSaveAs(TEXT("Mine"), TEXT("C:\\Other.qst"), sheet));

    // A section that cannot be read just now must make the load fail instead of passing for an
    // empty one.
    machine.failNothing().fail("GetPrivateProfileSectionW", ERROR_SHARING_VIOLATION, "[PrinterSettings]");
    EXPECT_FALSE(SettingsLoadFile(TEXT("C:\\Saved.qst"), sheet, kSlot));
}

TEST(SavedSettings, WithoutAWatermarkEndTheOneInUse) {
    Sheet sheet;
    // Saved before the sheet has a watermark, so this file says nothing of one.
    ASSERT_TRUE(SettingsSaveAs(TEXT("Plain"), TEXT("C:\\Plain.qst"), sheet));
    loadWithOverlay(sheet, {watermark(TEXT("Draft"), TEXT("Arial"), TEXT("D:\\old.wmk"))}, DMCOLOR_COLOR);
    // Without a watermark in use at this point the last check would hold even if loading cleared
    // nothing.
    ASSERT_NE(sheet.settings.priv.ulWMType, 0u);
    ASSERT_TRUE(SettingsLoadFile(TEXT("C:\\Plain.qst"), sheet, kSlot));
    EXPECT_EQ(sheet.settings.priv.ulWMType, 0u);
}

TEST(SavedSettings, OfAnotherPrinterChangeNothing) {
    Sheet sheet;
    const std::string path = utf8(SettingsGetFilePath(sheet.hPrinter));
    // Written to the printer's own settings path, so that both the load by path and the reload
    // find it. The 5 copies would show if the foreign file were applied.
    sheet.press.machine.write(path, "[SettingsInfo]\r\ncfgConfig=OTHER.XML\r\n[PrinterSettings]\r\nCopies=5\r\n");
    EXPECT_FALSE(SettingsLoadFile(wide(path), sheet, kSlot));
    EXPECT_EQ(sheet.settings.pub.dmCopies, 1);
    EXPECT_FALSE(sheet.slot(kSlot).changed);
    EXPECT_FALSE(SettingsReloadCurrent(sheet, kSlot));
    // The reload fails too, but unlike the load by path it leaves the page marked as changed.
    EXPECT_TRUE(sheet.slot(kSlot).changed);
}

TEST(SavedSettings, BringTheirWatermarkAlong) {
    const WatermarkRecord draft = watermark(TEXT("Draft"), TEXT("Arial"), TEXT("D:\\old.wmk"));
    const WatermarkRecord secret = watermark(TEXT("Secret"), TEXT("Unknown"), TEXT("D:\\old.wmk"));
    // Equals the draft except for its overlay files, so finding it for a saved draft shows that
    // file names do not count when watermarks are compared.
    WatermarkRecord own = draft;
    SetFieldText(own.WMFileName, TEXT("C:\\Overlays\\own.wmk"));
    SetFieldText(own.WMColorFile, TEXT("C:\\Overlays\\own.wmc"));
    const struct {
        std::vector<WatermarkRecord> sheets, saved;
        SHORT color;
        // Faces are joined with a comma after each. "Arial,," therefore means two watermarks, the
        // second without a face, because the sheet has no screen font called "Unknown".
        std::string overlay, faces;  // of the settings; of the sheet's watermarks
    } rows[] = {
        {{}, {draft}, DMCOLOR_COLOR, "new.wmc", "Arial,"},
        {{own}, {secret}, DMCOLOR_MONOCHROME, "new.wmb", "Arial,,"},
        {{own}, {draft}, DMCOLOR_COLOR, "C:\\Overlays\\own.wmc", "Arial,"},
        {{own}, {}, DMCOLOR_COLOR, "", "Arial,"},
    };
    // In the first two rows the sheet lacks the saved watermark, so it is added and gets a new
    // overlay: .wmc in colour, .wmb in monochrome. In the third the sheet's own one is used with
    // its colour file. In the last the saved list is empty, so the settings lose their watermark
    // while the sheet keeps its own.
    for (const auto& row : rows) {
        Sheet sheet;
        // Puts the sheet's overlays on the simulated machine, so its own watermark has files that
        // can be used.
        sheet.press.machine.write("C:\\Overlays\\own.wmk", "grey").write("C:\\Overlays\\own.wmc", "in colour");
        sheet.watermarks.insert(sheet.watermarks.begin(), row.sheets.begin(), row.sheets.end());
        loadWithOverlay(sheet, row.saved, row.color);
        EXPECT_EQ(overlayOf(sheet), row.overlay);
        EXPECT_EQ(sheet.settings.priv.ulWMType,
                  row.overlay.empty() ? 0 : WatermarkFlag::overlayFile | WatermarkFlag::overPage);
        std::string faces;
        for (const WatermarkRecord& record : sheet.watermarks)
            if (record.WMType) faces += utf8(record.WMFace) + ",";
        EXPECT_EQ(faces, row.faces);
        // Merging must put new records before the closing one, which still has to be last.
        EXPECT_EQ(sheet.watermarks.back().WMType, WatermarkNone);
    }
}

TEST(SavedSettings, InColourFindAWatermarkThatHasNoOverlayForColour) {
    Sheet sheet;
    sheet.press.machine.write("C:\\Overlays\\own.wmk", "grey");
    WatermarkRecord own = watermark(TEXT("Draft"), TEXT("Arial"), TEXT("C:\\Overlays\\own.wmk"));
    // Differs from the 100 of the saved watermark, so the width tells which record the settings
    // were filled from.
    own.WMWidth = 321;
    sheet.watermarks.insert(sheet.watermarks.begin(), own);
    loadWithOverlay(sheet, {watermark(TEXT("Draft"), TEXT("Arial"), TEXT("D:\\old.wmk"))}, DMCOLOR_COLOR);
    EXPECT_EQ(sheet.settings.priv.ulWMWidth, 321u);
}

TEST(SavedSettings, BringTheImageOfAWatermarkAlong) {
    Sheet sheet({.language = "image/tiff"});
    WatermarkRecord logo = watermark(TEXT("Logo"), TEXT(""), TEXT("D:\\old.wmk"));
    logo.WMType = WatermarkImage;
    SetFieldText(logo.WMImageName, TEXT("C:\\Logo.png"));
    loadWithOverlay(sheet, {logo}, DMCOLOR_COLOR);
    // The image watermark and the closing record.
    ASSERT_EQ(sheet.watermarks.size(), 2u);
    EXPECT_EQ(utf8(sheet.watermarks[0].WMImageName), "C:\\Logo.png");
    EXPECT_EQ(overlayOf(sheet), "new.wmb");  // one file serves a raster printer

    loadWithOverlay(sheet, {logo}, DMCOLOR_COLOR);
    EXPECT_EQ(sheet.watermarks.size(), 2u) << "the sheet has that one now";
    // One different scale is enough to make it another watermark, so a third record is added.
    logo.WMScaleY = 50;
    loadWithOverlay(sheet, {logo}, DMCOLOR_COLOR);
    EXPECT_EQ(sheet.watermarks.size(), 3u);
}

TEST(SavedSettings, ChangesAreAppliedWhenTheUserWantsThat) {
    Sheet sheet;
    const HWND page = sheet.slot(kSlot).hwnd;
    // Nothing has changed yet, so the result is 0 and no question is asked, although asking is
    // allowed.
    EXPECT_EQ(SettingsConfirmApply(sheet, page, true), 0);
    sheet.slot(Slot::paper).changed = true;
    // Answers are used up in order: the first question gets No, the second Yes.
    sheet.press.machine.answer(IDNO).answer(IDYES);
    EXPECT_EQ(SettingsConfirmApply(sheet, page, true), IDNO);
    EXPECT_TRUE(sheet.told().empty());
    EXPECT_EQ(SettingsConfirmApply(sheet, page, true), IDYES);
    // Without permission to ask, the result is Yes straight away and the changes are applied.
    EXPECT_EQ(SettingsConfirmApply(sheet, page, false), IDYES);
    // One message for the Yes and one for the call that did not ask; the No sent none. The two
    // boxes belong to the two calls that asked.
    EXPECT_EQ(sheet.told(), std::vector(2, SentMessage{PSM_APPLY, 0, 0}));
    EXPECT_EQ(sheet.press.machine.boxes().size(), 2u);
}
