/*
 * Checks what DevmodeMerge makes of settings that an application hands in. A test takes the
 * printer's defaults, changes some fields, merges them and looks at what was corrected, completed
 * or dropped. The public fields, the private fields and the printer's description have to agree
 * afterwards. The last two tests build the request by hand, to cover records of other drivers and
 * the rules for when the output may be written.
 */
#include "driver/devmode/devmode_merge.h"

#include <gtest/gtest.h>

#include <functional>

#include "config/settings_lists.h"
#include "driver/devmode/devmode_fit.h"
#include "driver/devmode/stored_default.h"
#include "driver/settings_printer.h"

using platform::utf8;

namespace {

using Settings = DriverDevmode;

// The name is static because the returned header keeps a pointer to it after the function ends.
// The input is untyped so that a bare DEVMODEW can be passed too, while the size given for the
// output covers the private part as well.
DOCUMENTPROPERTYHEADER request(const SettingsPrinter& printer, void* input, Settings* output, DWORD mode) {
    static WCHAR name[] = u"\\\\SRV1\\Press 7,LocalOnly";
    return {sizeof(DOCUMENTPROPERTYHEADER),
            0,
            printer.handle.get(),
            name,
            static_cast<DEVMODEW*>(input),
            &output->pub,
            sizeof(Settings),
            mode};
}

// What the driver makes of the printer's default settings with a change.
Settings merged(const SettingsPrinter& printer, const std::function<void(Settings&)>& change) {
    Settings settings = printer.defaults();
    change(settings);
    // Input and output are the same buffer here, so the merge must cope with working in place.
    EXPECT_EQ(DevmodeMerge(request(printer, &settings, &settings, DM_COPY | DM_IN_BUFFER)), 1);
    return settings;
}

}  // namespace

TEST(DevmodeMerge, FitsThePaper) {
    const SettingsPrinter printer({.features = {{"u:MediaSize",
                                                 "ID='MediaSize' DefaultSetting='Letter'",
                                                 {{"Letter", "ClassifyingID='na_letter_8.5x11in'"},
                                                  {"A4", "ClassifyingID='iso_a4_210x297mm'"},
                                                  {"Wide", "ClassifyingID='press_wide_500x400mm'"},
                                                  {"Custom", "ClassifyingID='custom'"}}}}});
    // Code 256 carries its own size, which is turned so that the width is the shorter side: 3000
    // by 2000 becomes 2000 by 3000. With a width of 0 it is no usable size, and the default Letter
    // replaces it. Code 118 isn't a paper of this printer; it keeps its code but gets the size of
    // Letter.
    const struct {
        SHORT code, width, length;
        SHORT newCode, newWidth, newLength;
    } cases[] = {
        {9, 1, 1, 9, 2100, 2970},      // the code decides
        {511, 0, 0, 511, 4000, 5000},  // never wider than long
        {256, 3000, 2000, 256, 2000, 3000}, {256, 0, 2000, 1, 2159, 2794}, {118, 2100, 2970, 118, 2159, 2794},
    };
    for (const auto& each : cases) {
        const Settings settings = merged(printer, [&](Settings& s) {
            s.pub.dmPaperSize = each.code;
            s.pub.dmPaperWidth = each.width;
            s.pub.dmPaperLength = each.length;
            // Clearing both bits shows that the merge itself sets them again; together they are
            // 0xC.
            s.pub.dmFields &= ~(DM_PAPERWIDTH | DM_PAPERLENGTH);
        });
        EXPECT_EQ(settings.pub.dmPaperSize, each.newCode);
        EXPECT_EQ(settings.pub.dmPaperWidth, each.newWidth);
        EXPECT_EQ(settings.pub.dmPaperLength, each.newLength);
        EXPECT_EQ(settings.pub.dmFields & 0xC, 0xCu);
    }
}

// The merge keeps the trimmed paper and its scale untouched. Only DevmodeApplyCustomSizeTarget,
// called afterwards, redirects the output to A4, and only if no scale has been chosen.
TEST(DevmodeMerge, LeavesItToTheJobToPrintAPaperOnTheOneThatItStandsFor) {
    const SettingsPrinter printer(
        {.features = {{"u:MediaSize",
                       "ID='MediaSize' DefaultSetting='A4'",
                       {{"Trimmed", "ClassifyingID='press_trimmed_200x290mm' DefaultMediaSize='A4'", "",
                         "u:CustomMediaSizeRecord"},
                        {"A4", "ClassifyingID='iso_a4_210x297mm'"}}}}});
    const auto trimmed = [](SHORT scale) {
        // Captures by value, since the returned function outlives the parameter.
        return [=](Settings& s) { s.pub.dmPaperSize = 511, s.priv.sScale = scale, s.priv.sScaleTarget = -1; };
    };
    // A scale of 0 leaves room for the redirection: it becomes 1, with A4, code 9, as the target.
    Settings settings = merged(printer, trimmed(0));
    EXPECT_EQ(settings.pub.dmPaperLength, 2900);
    EXPECT_EQ(settings.priv.sScale, 0);
    EXPECT_TRUE(DevmodeApplyCustomSizeTarget(settings, *printer.configuration));
    EXPECT_EQ(settings.priv.sScale, 1);
    EXPECT_EQ(settings.priv.sScaleTarget, 9);
    EXPECT_EQ(settings.priv.sTargetWidth, 2100);

    // With 33 already chosen the function returns false and leaves both fields alone.
    settings = merged(printer, trimmed(33));
    EXPECT_FALSE(DevmodeApplyCustomSizeTarget(settings, *printer.configuration));
    EXPECT_EQ(settings.priv.sScale, 33);
    EXPECT_EQ(settings.priv.sScaleTarget, -1);
}

// Only the source is changed; the media type must follow it in the private index and in the public
// field.
TEST(DevmodeMerge, TurnsATrayIntoItsMediaType) {
    const SettingsPrinter printer;
    const Settings settings = merged(printer, [](Settings& s) { s.pub.dmDefaultSource = 2003; });
    EXPECT_EQ(settings.priv.sMediaTypeIndex, 4);
    EXPECT_EQ(settings.pub.dmMediaType, 4u);
}

// Private lengths are counted in dots, so they have to be scaled by new over old resolution to
// keep their physical size.
TEST(DevmodeMerge, KeepsLengthsWhenTheResolutionChanges) {
    const SettingsPrinter printer({.features = {{"u:PrinterResolution",
                                                 "ID='PrinterResolution' DefaultSetting='R1200'",
                                                 {{"R300", "ClassifyingID='Resolution_300x300'"},
                                                  {"R1200", "ClassifyingID='Resolution_1200x1200'"}}}}});
    // The first argument is the resolution in which the lengths were stored, the second the one
    // asked for through the public fields. The private option is left at 0, so it has to follow
    // the public fields where they differ.
    const auto at = [&](DWORD old, SHORT dots) {
        return merged(printer, [=](Settings& s) {
            s.priv.ulResolution = old;
            s.priv.extension.sResolution = 0;
            s.pub.dmPrintQuality = s.pub.dmYResolution = dots;
            s.priv.lBindLong = 300;
            s.priv.lBindShort = -301;
            s.priv.usOuterMargin = 50000;
            s.priv.ptlWMPosition.x = 0x7FFFFFFF;
        });
    };
    Settings settings = at(600, 1200);
    EXPECT_EQ(settings.priv.extension.sResolution, 1);
    EXPECT_EQ(settings.priv.ulResolution, 1200u);
    EXPECT_EQ(settings.priv.lBindLong, 600);
    // The margin 50000 doubles to 100000, which is more than 16 bits hold, so 34464 remains.
    EXPECT_EQ(settings.priv.usOuterMargin, 100000 - 65536);
    EXPECT_EQ(settings.priv.ptlWMPosition.x, -2);  // the low half of a number too large

    // -301 times 300 over 600 is -150.5, which is cut towards zero.
    EXPECT_EQ(at(600, 300).priv.lBindShort, -150);  // also where the option stands
    // An old resolution of 0 gives no ratio, so the length stays as it is.
    EXPECT_EQ(at(0, 1200).priv.lBindLong, 300);
    EXPECT_EQ(at(600, 600).pub.dmPrintQuality, 1200);  // no resolution of this printer

    const SettingsPrinter finePrinter({.features = {{"u:PrinterResolution",
                                                     "ID='PrinterResolution' DefaultSetting='R1200'",
                                                     {{"R1200", "ClassifyingID='Resolution_1200x1200'"}}}}});
    // The printer has only 1200, so the 600 asked for is replaced, and the lengths must be scaled
    // to the resolution actually used: 300 becomes 600.
    settings = merged(finePrinter, [](Settings& s) {
        s.pub.dmPrintQuality = s.pub.dmYResolution = 600;
        s.priv.ulResolution = 600;
        s.priv.lBindLong = 300;
    });
    EXPECT_EQ(settings.pub.dmPrintQuality, 1200);
    EXPECT_EQ(settings.priv.ulResolution, 1200u);
    EXPECT_EQ(settings.priv.lBindLong, 600);
}

TEST(DevmodeMerge, KnowsWhatThePrinterCannotDo) {
    // The booklet is requested together with collation off, which contradict each other.
    const auto booklet = [](Settings& s) { s.priv.sBookletPrint = 1, s.pub.dmCollate = 0; };
    const SettingsPrinter printer(
        {.features = {{"q:DeviceCollation", "ID='DeviceCollation' PJLVariable='QTY'", {{"On"}}}}});
    Settings settings = merged(printer, booklet);
    // The booklet wins: it brings duplex along the short edge, which is 3, and switches collation
    // on.
    EXPECT_EQ(settings.pub.dmDuplex, 3);
    EXPECT_EQ(settings.pub.dmCollate, 1);
    EXPECT_STREQ(settings.priv.cCollatePJL, "QTY");

    const SettingsPrinter simple({.without = {"u:Sides", "u:Color"}});
    settings = merged(simple, booklet);
    // Without two-sided printing there can be no booklet, so the request is dropped, duplex goes
    // to 1 for single-sided, and the bits for what this printer lacks are cleared.
    EXPECT_EQ(settings.pub.dmDuplex, 1);
    EXPECT_EQ(settings.priv.sBookletPrint, 0);
    EXPECT_EQ(settings.pub.dmFields & (DM_DUPLEX | 0x3800800), 0u);
    EXPECT_EQ(settings.pub.dmColor, 0);
}

TEST(DevmodeMerge, FindsTheFileOfAWatermark) {
    // The resolution and size match those of the stored watermark below, so that the file name
    // alone decides whether it is found.
    const auto stamped = [](const char16_t* file) {
        return [=](Settings& s) {
            s.priv.ulWMType = 36;
            s.priv.sWMResolution = 600;
            s.priv.ulWMWidth = s.priv.ulWMLength = 100;
            SetFieldText(s.priv.wcWMFileName, file);
        };
    };
    const auto fileIn = [](const Settings& s) {
        // A type of 0 means that the merge has removed the watermark; the file name is then not
        // looked at.
        return s.priv.ulWMType ? utf8(FieldText(s.priv.wcWMFileName)) : "(none)";
    };
    SettingsPrinter printer;
    WatermarkRecord draft;
    draft.WMType = WatermarkText;
    SetFieldText(draft.WMString, u"DRAFT");
    SetFieldText(draft.WMFace, u"Arial");
    SetFieldText(draft.WMFileName, u"C:\\draft.wmk");
    SetFieldText(draft.WMColorFile, u"C:\\draft.wmc");
    draft.WMResolution = 600;
    draft.WMWidth = draft.WMHeight = 100;
    // The list must be stored for this printer before the merges, which look the watermark up by
    // its file.
    EXPECT_TRUE(SettingsWriteWatermarks(printer.handle.get(), {{draft}}));

    // On a color printer the file found in the list is exchanged for its color version.
    EXPECT_EQ(fileIn(merged(printer, stamped(u"C:\\draft.wmk"))), "C:\\draft.wmc");
    EXPECT_EQ(fileIn(merged(printer, stamped(u"C:\\deleted.wmk"))), "(none)");
    // When the list can't be read, a missing entry proves nothing, so the watermark stays as it
    // was given.
    printer.machine.fail("GetPrivateProfileSectionW", ERROR_SHARING_VIOLATION, "[Watermarks]");
    EXPECT_EQ(fileIn(merged(printer, stamped(u"C:\\draft.wmk"))), "C:\\draft.wmk");
    // For a printer without color even a file that isn't listed is kept.
    const SettingsPrinter gray({.without = {"u:Color"}});
    EXPECT_EQ(fileIn(merged(gray, stamped(u"C:\\deleted.wmk"))), "C:\\deleted.wmk");
}

TEST(DevmodeMerge, TakesFromForeignRecordsWhatEveryPrinterUnderstands) {
    const SettingsPrinter printer;
    // The record has no private part and no field bits. The paper is taken all the same: code 9
    // gives a length of 2970.
    DEVMODEW foreign = {};
    foreign.dmSize = 156;
    foreign.dmPaperSize = 9;
    foreign.dmDuplex = 2;
    Settings output;
    // The pattern makes untouched bytes visible, so the private version can be seen to stay
    // unwritten.
    std::memset(static_cast<void*>(&output), 0xEE, sizeof output);
    EXPECT_EQ(DevmodeMerge(request(printer, &foreign, &output, DM_COPY | DM_IN_BUFFER)), 1);
    EXPECT_EQ(output.pub.dmFields, 0x830Fu | DM_COLOR);
    EXPECT_EQ(output.pub.dmCopies, 1);
    EXPECT_EQ(output.pub.dmDefaultSource, 1024);
    EXPECT_EQ(output.pub.dmPaperLength, 2970);
    EXPECT_EQ(output.pub.dmColor, 2);
    EXPECT_EQ(output.priv.ulVersion, 0xEEEEEEEE);  // there is no private part

    // Once some bits are set, only marked fields count. Paper 9 is still in the record but not
    // marked, so Letter is used.
    foreign.dmFields = DM_SCALE | DM_PRINTQUALITY;
    foreign.dmScale = 50;
    foreign.dmPrintQuality = 1200;
    EXPECT_EQ(DevmodeMerge(request(printer, &foreign, &output, DM_COPY | DM_IN_BUFFER)), 1);
    EXPECT_EQ(output.pub.dmFields, 0x830Fu | DM_COLOR | DM_SCALE | DM_PRINTQUALITY);
    EXPECT_EQ(output.pub.dmScale, 50);
    EXPECT_EQ(output.pub.dmPrintQuality, 1200);
    EXPECT_EQ(output.pub.dmPaperSize, DMPAPER_LETTER);
}

TEST(DevmodeMerge, WritesOnlyWhereItMay) {
    const SettingsPrinter printer;
    Settings stored = printer.defaults();
    stored.pub.dmCopies = 4;
    // The stored default gets 4 copies and the input keeps its own count, so the number in the
    // output tells which of them was used.
    DevmodeWritePrinterDefault(printer.handle.get(), stored);

    Settings input = printer.defaults(), output = {};
    // Without a mode that asks for output the call succeeds and writes nothing. The same holds for
    // a buffer one byte too small, and dmSize still being 0 below covers both calls.
    DOCUMENTPROPERTYHEADER header = request(printer, &input, &output, DM_IN_BUFFER);
    EXPECT_EQ(DevmodeMerge(header), 1);
    header.fMode = DM_UPDATE;  // without the input
    header.cbOut = sizeof(Settings) - 1;
    EXPECT_EQ(DevmodeMerge(header), 1);
    EXPECT_EQ(output.pub.dmSize, 0);
    header.cbOut = sizeof(Settings);
    EXPECT_EQ(DevmodeMerge(header), 1);
    EXPECT_EQ(output.pub.dmCopies, 4);
    // An invalid printer handle is the one case here that returns -1.
    header.hPrinter = INVALID_HANDLE_VALUE;
    EXPECT_EQ(DevmodeMerge(header), -1);
}
