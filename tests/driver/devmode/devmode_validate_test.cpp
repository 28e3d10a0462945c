/*
 * Damages one driver settings record at a time and checks what the public and private validators
 * make of it. The table cases start from the printer's defaults, apply one change, and compare the
 * result with a copy that got the same damage plus the expected repair, or expect a refusal. The
 * validators work in place and return a verdict, so both the return value and the altered record
 * matter. The later tests cover the limit on repairs, the stored default as a source of values,
 * and the byte layout of the page exceptions.
 */
#include "driver/devmode/devmode_validate.h"

#include <gtest/gtest.h>

#include <functional>

#include "driver/devmode/exception_info.h"
#include "driver/devmode/stored_default.h"
#include "driver/settings_printer.h"

using platform::utf8;

namespace {

using Settings = DriverDevmode;
using Change = std::function<void(Settings&)>;

// Changes the settings it is given, since both validators repair in place. When the public part is
// refused, && stops there and the private part is neither checked nor repaired.
bool isUsable(const SettingsPrinter& printer, Settings& settings) {
    return DevmodeValidatePublic(*printer.configuration, settings.pub) &&
           DevmodeValidatePrivate(*printer.configuration, settings.priv);
}

// Whether the printer's default settings with this change are accepted, and repaired to those with the other one.
void expectRepair(const SettingsPrinter& printer, const char* what, const Change& damage, const Change& repair) {
    SCOPED_TRACE(what);
    // Both copies get the damage, and one of them also gets the repair. Whatever the repair does
    // not mention must therefore come back as damaged: in the case of the scale, dmScale returns
    // to 100 while DM_SCALE stays cleared.
    Settings settings = printer.defaults(), repaired = settings;
    damage(settings);
    damage(repaired);
    repair(repaired);
    EXPECT_TRUE(isUsable(printer, settings));
    // Going byte by byte also covers fields that no case names, so a repair that touches a
    // neighbouring field fails. The printed offset tells which field it was.
    for (size_t i = 0; i < sizeof settings; ++i)
        EXPECT_EQ(reinterpret_cast<BYTE*>(&settings)[i], reinterpret_cast<BYTE*>(&repaired)[i]) << "at " << i;
}

// Looks at the verdict alone. A refused record may already hold some repairs, as
// GivesUpAtTheThirdRepair shows, so its contents are not compared.
void expectRefused(const SettingsPrinter& printer, const char* what, const Change& damage) {
    Settings settings = printer.defaults();
    damage(settings);
    EXPECT_FALSE(isUsable(printer, settings)) << what;
}

// As the repair of a case it means that the damaged value is legal and must come back untouched.
void nothing(Settings&) {}

}  // namespace

TEST(DevmodeValidate, RepairsTheTypicalFaultsOfApplications) {
    const SettingsPrinter printer;
    // Several rows come in pairs that mark a border: source 2004 is kept and 2005 falls back to
    // 1024; a width of 9000 is put back to 2159, but stays when the source is 1028. Sizes are
    // moved, not reset: a dmSize of 4088 without extra bytes becomes 220 and 3868, which add up to
    // 4088 again.
    const struct {
        const char* what;
        Change damage, repair;
    } cases[] = {
        {"orientation and copies", [](Settings& s) { s.pub.dmOrientation = s.pub.dmCopies = 0; },
         [](Settings& s) { s.pub.dmOrientation = s.pub.dmCopies = 1; }},
        {"private part counted as public", [](Settings& s) { s.pub.dmSize = 4088, s.pub.dmDriverExtra = 0; },
         [](Settings& s) { s.pub.dmSize = 220, s.pub.dmDriverExtra = 3868; }},
        {"paper of no printer", [](Settings& s) { s.pub.dmPaperSize = 150; },
         [](Settings& s) { s.pub.dmPaperSize = 1; }},
        {"size of no paper", [](Settings& s) { s.pub.dmPaperWidth = 9000; },
         [](Settings& s) { s.pub.dmPaperWidth = 2159; }},
        {"paper of an overlay file", [](Settings& s) { s.pub.dmDefaultSource = 1028, s.pub.dmPaperWidth = 9000; },
         nothing},
        {"turned paper", [](Settings& s) { std::swap(s.pub.dmPaperWidth, s.pub.dmPaperLength); }, nothing},
        {"scale that nobody set", [](Settings& s) { s.pub.dmFields &= ~DM_SCALE, s.pub.dmScale = 50; },
         [](Settings& s) { s.pub.dmScale = 100; }},
        {"missing tray", [](Settings& s) { s.pub.dmDefaultSource = 3; },
         [](Settings& s) { s.pub.dmDefaultSource = 1024; }},
        {"tray with a command of its own", [](Settings& s) { s.pub.dmDefaultSource = 253; }, nothing},
        {"last media type as a tray", [](Settings& s) { s.pub.dmDefaultSource = 2004; }, nothing},
        {"one behind the last", [](Settings& s) { s.pub.dmDefaultSource = 2005; },
         [](Settings& s) { s.pub.dmDefaultSource = 1024; }},
        {"unequal resolution", [](Settings& s) { s.pub.dmPrintQuality = 1200; }, nothing},
        {"other way round", [](Settings& s) { s.pub.dmYResolution = 1200; },
         [](Settings& s) { s.pub.dmYResolution = 600; }},
        {"intent", [](Settings& s) { s.pub.dmICMIntent = 9; }, [](Settings& s) { s.pub.dmICMIntent = 1; }},
        {"form name", [](Settings& s) { SetFieldText(s.pub.dmFormName, u"Letter"); },
         [](Settings& s) {
             SetFieldText(s.pub.dmFormName, u"");
             // The comparison covers all 64 bytes of the 32 characters, so the whole field has to
             // be zero and not just its first character.
             std::memset(s.pub.dmFormName, 0, 64);
         }},
    };
    for (const auto& each : cases)
        expectRepair(printer, each.what, each.damage, each.repair);
}

TEST(DevmodeValidate, RepairsThePrivatePart) {
    // Two generic features give the option cases something to count. The first has four options,
    // numbered from 0, yet 4 still passes and 5 goes back to 0. The second has a text option, and
    // a 0 there becomes -1.
    const SettingsPrinter printer(
        {.features = {{"u:GenericFeature", "ID='Glue'", {{"Off"}, {"Cold"}, {"Warm"}, {"Hot"}}},
                      {"u:GenericFeature", "ID='Client'", {kTextOption}}}});
    // Some repairs reach further than the value at fault. A PagesPerSheet of 3 also clears the
    // borders, which are left alone on their own; a left margin of 2550 also clears the top margin
    // of 7, whereas 2549 on both sides passes. A configuration path in another folder brings back
    // the whole extension from the defaults, which is why that repair captures the printer.
    const struct {
        const char* what;
        Change damage, repair;
    } cases[] = {
        {"pages per sheet with a flag", [](Settings& s) { s.priv.PagesPerSheet = 0x404; }, nothing},
        {"pages per sheet", [](Settings& s) { s.priv.PagesPerSheet = 3, s.priv.sPageBorders = 9; },
         [](Settings& s) { s.priv.PagesPerSheet = 1, s.priv.sPageBorders = 0; }},
        {"borders of single pages", [](Settings& s) { s.priv.sPageBorders = 9; }, nothing},
        {"zoom", [](Settings& s) { s.priv.sScale = 2, s.priv.sScaleTarget = 401; },
         [](Settings& s) { s.priv.sScale = 0; }},
        {"page's own paper as target", [](Settings& s) { s.priv.sScale = 4, s.priv.sScaleTarget = -1; }, nothing},
        {"target without a size", [](Settings& s) { s.priv.sScale = 4, s.priv.sScaleTarget = 9; },
         [](Settings& s) { s.priv.sScale = 0; }},
        {"watermark text without end",
         [](Settings& s) {
             // Type and point size are set so that the text is what is wrong. The repair drops the
             // type and clears the text, but the 72 points must still be there afterwards.
             s.priv.ulWMType = 12, s.priv.extension.WMPtSize = 72;
             // Fills the array to its last character, which leaves no room for a terminating zero.
             std::ranges::fill(s.priv.extension.WMString, u'x');
         },
         [](Settings& s) { s.priv.ulWMType = 0, std::ranges::fill(s.priv.extension.WMString, u'\0'); }},
        {"placement of a watermark that is dropped",
         [](Settings& s) { s.priv.ulWMType = 36, s.priv.ulWMWidth = s.priv.ulWMLength = 1, s.priv.usWMPlacement = 11; },
         [](Settings& s) { s.priv.ulWMType = 0, s.priv.usWMPlacement = 0; }},
        {"tray of the front cover", [](Settings& s) { s.priv.sFrontCover = 1, s.priv.sFrontBin = 9; },
         [](Settings& s) { s.priv.sFrontBin = 1024; }},
        {"media type of a cover that there is not", [](Settings& s) { s.priv.sBackMediaIndex = 9; }, nothing},
        {"margins up to the middle of the largest paper",
         [](Settings& s) { s.priv.sMargins = 0x102, s.priv.sMarginLeft = s.priv.sMarginRight = 2549; }, nothing},
        {"wider margins",
         [](Settings& s) { s.priv.sMargins = 0x102, s.priv.sMarginTop = 7, s.priv.sMarginLeft = 2550; },
         [](Settings& s) { s.priv.sMargins = s.priv.sMarginTop = s.priv.sMarginLeft = 0; }},
        {"job comment without end", [](Settings& s) { std::ranges::fill(s.priv.cJobComment, 'x'); },
         [](Settings& s) { std::ranges::fill(s.priv.cJobComment, '\0'); }},
        {"poster that grows by one", [](Settings& s) { s.priv.sPosterGrowth = 1; },
         [](Settings& s) { s.priv.sPosterGrowth = 0; }},
        {"option behind the last one", [](Settings& s) { s.priv.extension.sGenericFeature[0] = 4; }, nothing},
        {"further options",
         [](Settings& s) { s.priv.extension.sGenericFeature[0] = 5, s.priv.extension.sGenericFeature[1] = 0; },
         [](Settings& s) { s.priv.extension.sGenericFeature[0] = 0, s.priv.extension.sGenericFeature[1] = -1; }},
        {"colour slot that the printer lacks", [](Settings& s) { s.priv.extension.sTextFeature[3] = 1; },
         [](Settings& s) { s.priv.extension.sTextFeature[3] = 0; }},
        {"end of the inserted pages", [](Settings& s) { s.priv.extension.insertedPages[8] = 7; },
         [](Settings& s) { s.priv.extension.insertedPages[8] = 0; }},
        {"watermark scale",
         [](Settings& s) {
             // A height of -1 takes over the width, so 150 and -1 become 150 and 150.
             s.priv.extension.szWMScale = {150, -1};
         },
         [](Settings& s) { s.priv.extension.szWMScale.cy = 150; }},
        {"address without end",
         [](Settings& s) { std::memset(static_cast<void*>(&s.priv.extension.tcUvmPrinterAddress), 'x', 160); },
         [](Settings& s) { s.priv.extension.tcUvmPrinterAddress.set({}); }},
        {"path of another folder",
         [](Settings& s) { SetFieldText(s.priv.extension.tcCfgFileName, u"D:\\OLD\\CFG.XML"); },
         [&](Settings& s) { s.priv.extension = printer.defaults().priv.extension; }},
        {"mark of settings that are taken as they are", [](Settings& s) { s.priv.acceptMark = 'B', s.priv.sScale = 3; },
         nothing},
    };
    for (const auto& each : cases)
        expectRepair(printer, each.what, each.damage, each.repair);
}

// A record with two more faults is accepted only when it needs no third repair.
TEST(DevmodeValidate, LeavesNothingToRepairASecondTime) {
    const SettingsPrinter printer;
    Settings everything = printer.defaults();  // with all that makes further rules apply
    PrivateDevmode& priv = everything.priv;
    priv.PagesPerSheet = 2;
    priv.sScale = 2;
    priv.sScaleTarget = 50;
    priv.sFrontCover = priv.sBackCover = priv.sSeparators = priv.sInsertPages = priv.sOverlay = 1;
    priv.sMargins = 2;
    priv.ulWMType = 12;
    priv.extension.WMPtSize = 72;
    // Runs on the record itself, so anything repaired here is already part of the base that the
    // loop copies. Were the base refused, hardly a place below would reach the second check.
    ASSERT_TRUE(isUsable(printer, everything));

    int repairs = 0;
    // Steps by two because most of the fields set above are 16 bits wide; a 32-bit field is hit
    // one half at a time. One value is negative and the other large, to get past both ends of a
    // range.
    for (size_t place = 0; place < sizeof everything; place += 2)
        for (const SHORT value : {-2, 30001}) {
            Settings settings = everything;
            std::memcpy(reinterpret_cast<BYTE*>(&settings) + place, &value, sizeof value);
            // Kept to tell a repaired record from one that was accepted as it stood; the validator
            // reports true for both.
            const Settings damaged = settings;
            // The public part lies first, so the offset decides which validator has to answer for
            // the damaged place.
            const bool isPublic = place < sizeof(DEVMODEW);
            const bool accepted = isPublic ? DevmodeValidatePublic(*printer.configuration, settings.pub)
                                           : DevmodeValidatePrivate(*printer.configuration, settings.priv);
            if (!accepted || std::memcmp(&settings, &damaged, sizeof settings) == 0) continue;
            ++repairs;
            Settings one = settings, other = settings;  // so that neither pair hides a rule of its own
            // Two faults go into each part, because each validator keeps its own count and gives
            // up at the third. If the first pass had left something to repair, that would be the
            // third and the record would be refused. A single pair would overwrite a leftover in
            // its own fields, hence a second record with other fields.
            one.pub.dmReserved1 = one.pub.dmReserved2 = other.pub.dmPelsWidth = other.pub.dmPelsHeight = 9;
            one.priv.sNoPJL = one.priv.sBlackText = other.priv.sCollate = other.priv.sRotate180 = 9;
            EXPECT_TRUE(isUsable(printer, one) && isUsable(printer, other)) << value << " at " << place;
        }
    // Without a lower bound the loop would also pass if every damaged record were refused or left
    // alone, as both are skipped.
    EXPECT_GT(repairs, 250);
}

TEST(DevmodeValidate, GivesUpAtTheThirdRepair) {
    const SettingsPrinter printer;
    Settings settings = printer.defaults();
    // Four faults in the public part. Orientation and copies are the first two repairs, and duplex
    // is the third: it is still written, but the verdict is then false and dmTTOption keeps its 9.
    settings.pub.dmOrientation = settings.pub.dmCopies = 0;
    settings.pub.dmDuplex = settings.pub.dmTTOption = 9;
    EXPECT_FALSE(DevmodeValidatePublic(*printer.configuration, settings.pub));
    EXPECT_EQ(settings.pub.dmCopies, 1);
    EXPECT_EQ(settings.pub.dmDuplex, 1);
    EXPECT_EQ(settings.pub.dmTTOption, 9);

    settings = printer.defaults();
    settings.priv.sRotate180 = 3;  // counted together with those behind the fields
    for (SHORT& slot : settings.priv.extension.sTextFeature)
        slot = 1;
    // The rotation uses up one repair, so the slots reach the limit sooner. Slot 2 is still set to
    // 0, while slot 3 keeps a 1 that would be repaired if it were the sole fault, as the case of
    // the colour slot shows.
    EXPECT_FALSE(DevmodeValidatePrivate(*printer.configuration, settings.priv));
    EXPECT_EQ(settings.priv.extension.sTextFeature[2], 0);
    EXPECT_EQ(settings.priv.extension.sTextFeature[3], 1);
}

TEST(DevmodeValidate, RefusesRecordsOfAnotherShape) {
    const SettingsPrinter printer;
    // These changes are refused rather than repaired, although some resemble repairable ones. A
    // dmSize of 4088 is refused here because dmDriverExtra still counts the private bytes as well,
    // and another configuration file name is refused where another folder was not.
    const std::pair<const char*, Change> cases[] = {
        {"no name", [](Settings& s) { *s.pub.dmDeviceName = 0; }},
        {"another specification", [](Settings& s) { s.pub.dmSpecVersion = 0x400; }},
        {"longer public part", [](Settings& s) { s.pub.dmSize = 4088; }},
        {"no fields", [](Settings& s) { s.pub.dmFields = 0; }},
        {"another driver", [](Settings& s) { s.priv.ulVersion = 0xCACA0002; }},
        {"moved exceptions", [](Settings& s) { s.priv.sExceptionInfoOffset = 658; }},
        {"another description", [](Settings& s) { SetFieldText(s.priv.extension.tcCfgFileName, u"C:\\OTHER.XML"); }},
        {"ticket name without end", [](Settings& s) { std::ranges::fill(s.priv.extension.zuTicketLocation, u'x'); }},
        {"footer without end", [](Settings& s) { std::ranges::fill(s.priv.extension.FooterText, u'x'); }},
        {"header of 3 points", [](Settings& s) { s.priv.extension.hf_lfHeight = 3; }},
    };
    for (const auto& [what, damage] : cases)
        expectRefused(printer, what, damage);

    Settings settings = printer.defaults();
    // A negative offset passes on this printer, although 658 was refused above. The same -656 is
    // refused once the printer's language is image/tiff.
    settings.priv.sExceptionInfoOffset = -656;
    EXPECT_TRUE(isUsable(printer, settings));
    const SettingsPrinter rasterPrinter({.language = "image/tiff"});
    expectRefused(rasterPrinter, "exceptions at a negative offset",
                  [](Settings& s) { s.priv.sExceptionInfoOffset = -656; });
}

TEST(DevmodeValidate, FillsInWhatAnApplicationLeftOut) {
    const SettingsPrinter printer;
    Settings stored = printer.defaults();
    stored.pub.dmCopies = 4;
    stored.pub.dmColor = 1;
    // Has to be written before the validation below, which takes the values for the cleared field
    // bits from this stored default.
    DevmodeWritePrinterDefault(printer.handle.get(), stored);

    Settings settings = printer.defaults();
    settings.pub.dmFields &= ~(DM_COPIES | DM_COLOR | DM_COLLATE);
    // With DM_COPIES cleared the -1 does not count as a fault: it is replaced by the stored 4. If
    // it did count, it would be the third repair next to orientation and duplex, and the record
    // would be refused.
    settings.pub.dmCopies = -1;
    settings.pub.dmOrientation = settings.pub.dmDuplex = 0;  // these two are all that is repaired
    EXPECT_TRUE(DevmodeValidatePublic(*printer.configuration, settings.pub));
    EXPECT_EQ(settings.pub.dmCopies, 4);
    EXPECT_EQ(settings.pub.dmColor, 1);
    // The three cleared bits are set again along with the values, so the record says that it holds
    // them.
    EXPECT_EQ(settings.pub.dmFields, stored.pub.dmFields);

    settings = printer.defaults();
    // The settings come from a printer with colour and are checked against one without it. Both
    // the value and its bit have to go: 0 is neither DMCOLOR_MONOCHROME nor DMCOLOR_COLOR.
    const SettingsPrinter grayPrinter({.without = {"u:Color"}});
    EXPECT_TRUE(DevmodeValidatePublic(*grayPrinter.configuration, settings.pub));
    EXPECT_EQ(settings.pub.dmColor, 0);
    EXPECT_FALSE(settings.pub.dmFields & DM_COLOR);
}

TEST(DevmodeValidate, ChecksPageExceptionsOfRasterOutput) {
    const SettingsPrinter printer({.language = "image/tiff"});
    const auto exceptions = [](std::vector<BYTE> bytes) {
        // Captures the bytes by value, since the returned change runs after the parameter is gone.
        // It overwrites just the start of the area; the rest keeps its defaults.
        return [bytes](Settings& s) { std::memcpy(&s.priv.extension.exceptionInfo, bytes.data(), bytes.size()); };
    };
    // The first two bytes are the number of styles and the number of page blocks. With both at
    // zero, whatever follows is not read as a record.
    const auto none = exceptions({0, 0});
    // Reads as two styles and one block. The first style is 8 bytes long, the second 4, with the
    // length in the first two bytes, low byte first. Then comes block 3 with one page, page 9.
    expectRepair(printer, "two styles and their pages",
                 exceptions({2, 1, 8, 0, 1, 0, 0, 4, 2, 0, 4, 0, 0, 0, 3, 1, 9, 0}), nothing);
    expectRepair(printer, "four styles", exceptions({4, 1}), none);
    // The style's type 7 and the block's number 4 are each set to 0, while the counts and the
    // length stay, so the records keep their places.
    expectRepair(printer, "unknown type and style", exceptions({1, 1, 4, 0, 7, 0, 4, 0}),
                 exceptions({1, 1, 4, 0, 0, 0, 0, 0}));
    // The length is split into low and high byte: 734 is 222 and 2, as 2 * 256 + 222 = 734. Behind
    // the two count bytes the style ends at 736, the end of the area; with 735 all exceptions are
    // dropped.
    expectRepair(printer, "a style that ends with the area", exceptions({1, 0, 734 & 255, 734 >> 8}), nothing);
    expectRepair(printer, "a longer one", exceptions({1, 1, 735 & 255, 735 >> 8}), none);
    // The first style ends at 2 + 731 = 733, which leaves three bytes before the end at 736, too
    // few for the head of the second.
    expectRepair(printer, "a style whose head lies beyond", exceptions({2, 0, 731 & 255, 731 >> 8, 1}), none);
    expectRepair(printer, "pages beyond", exceptions({1, 1, 700 & 255, 700 >> 8}), nothing);

    // The transparency of watermarks stands right behind the area.
    Settings settings = printer.defaults();
    exceptions({2, 0, 731 & 255, 731 >> 8, 1})(settings);
    // Must not be zero: the repair writes zeros, and one written past the end of the area would go
    // unnoticed in a field that is zero already.
    settings.priv.extension.sWMTransparency = 9;
    EXPECT_TRUE(isUsable(printer, settings));
    EXPECT_EQ(settings.priv.extension.sWMTransparency, 9);
}

TEST(DevmodeValidate, ReplacesWhatItCannotRepair) {
    const SettingsPrinter printer;
    Settings stored = printer.defaults();
    stored.pub.dmCopies = 4;
    stored.priv.sContrast = 40;
    DevmodeWritePrinterDefault(printer.handle.get(), stored);
    // Returns one value from each part, chosen to tell where it came from: 2 copies and contrast 0
    // are the input's, 4 and 40 the stored default's.
    const auto accepted = [&](const Change& change) {
        Settings input = printer.defaults();
        input.pub.dmCopies = 2;
        change(input);
        // Gets a pointer to the public part alone and reads the private part from behind it, so
        // the input has to be one whole record.
        const Settings settings = DevmodeAcceptInput(*printer.configuration, &input.pub);
        return std::pair(settings.pub.dmCopies, settings.priv.sContrast);
    };
    // The parts are replaced separately. A refused private part costs the contrast but not the
    // copies, whereas a refused public part takes the private one with it, and a null input gives
    // the stored default as well.
    EXPECT_EQ(accepted(nothing), std::pair(SHORT{2}, SHORT{0}));
    EXPECT_EQ(accepted([](Settings& s) { s.priv.ulVersion = 0; }), std::pair(SHORT{2}, SHORT{40}));
    EXPECT_EQ(accepted([](Settings& s) { s.pub.dmSize = 0; }), std::pair(SHORT{4}, SHORT{40}));
    EXPECT_EQ(DevmodeAcceptInput(*printer.configuration, nullptr).pub.dmCopies, 4);

    EXPECT_TRUE(DevmodeValidatePublic(printer.handle.get(), stored.pub));
    EXPECT_TRUE(DevmodeValidatePrivate(printer.handle.get(), stored.priv));
    // These overloads take a printer handle in place of a configuration, and a handle that names
    // no printer is a refusal.
    EXPECT_FALSE(DevmodeValidatePublic(INVALID_HANDLE_VALUE, stored.pub));
}
