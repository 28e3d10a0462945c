// The mappers whose rules the features' tests don't show already.
#include <gtest/gtest.h>

#include "config/config_papers.h"
#include "drawing/color_text.h"
#include "driver/devmode/watermark_list.h"
#include "printticket/devmode/exception_mappers.h"
#include "printticket/devmode/image_mappers.h"
#include "printticket/devmode/layout_mappers.h"
#include "printticket/devmode/loaded_holder.h"
#include "printticket/devmode/media_mappers.h"
#include "printticket/devmode/microns.h"
#include "printticket/devmode/watermark_mappers.h"

using namespace platform;

namespace {

// The namespace counts as well as the name: the preset test passes a known name under another
// namespace and expects no change.
TicketOption printersOption(WideView name) { return {uri::defaultPrinterTicket, name}; }

// A list entry that agrees with what describeTextMark writes, plus the overlay files, resolution
// and size that a match copies into the settings.
WatermarkRecord textMark() {
    WatermarkRecord record = DefaultTextWatermark();
    SetFieldText(record.WMString, TEXT("DRAFT"));
    SetFieldText(record.WMFileName, TEXT("C:\\1.wmb"));
    SetFieldText(record.WMColorFile, TEXT("C:\\1.wmc"));
    // A font weight here, but a flag of 1 in the settings, so the two can match only as bold or
    // not bold.
    record.WMBold = 700;
    record.WMCharSet = 128;
    record.WMResolution = 300;
    record.WMWidth = 40;
    record.WMHeight = 30;
    return record;
}

// As a ticket with that watermark leaves the settings.
void describeTextMark(DevmodeHolder& holder) {
    holder.devmode.priv.ulWMType = WatermarkFlag::text | WatermarkFlag::overPage;
    DevmodeSetWatermarkText(holder, TEXT("DRAFT"));
    DevmodeSetWatermarkFont(holder, TEXT("Times New Roman"));
    DevmodeSetWatermarkFontSize(holder, 72);
    // Given in degrees and stored in tenths, so this becomes 450.
    DevmodeSetWatermarkAngle(holder, 45);
    holder.devmode.priv.extension.WMBold = 1;
    holder.devmode.priv.extension.WMColor = RGB(0xC0, 0xC0, 0xC0);
}

// An empty file name leaves two spaces in a row, as in "12  0x0".
std::string watermarkOf(const PrivateDevmode& settings) {
    return std::to_string(settings.ulWMType) + ' ' + utf8(FieldText(settings.wcWMFileName)) + ' ' +
           std::to_string(settings.szlWMSize.cx) + 'x' + std::to_string(settings.szlWMSize.cy);
}

}  // namespace

TEST(Mappers, FindPapersByNameAndBySize) {
    LoadedHolder press({.features = {{"u:MediaSize",
                                      "ID='MediaSize' DefaultSetting='A4'",
                                      {{"A4", "ClassifyingID='iso_a4_210x297mm'"},
                                       {"SRA3", "ClassifyingID='iso_sra3_320x450mm'"},
                                       {"Custom", "ClassifyingID='custom'"}}}}});
    // The configuration hands out this id, so the test asks for the paper at index 1 instead of
    // fixing a number.
    const SHORT sra3 = static_cast<SHORT>(ConfigGetPaperIdAt(*press.configuration, 1));
    // Sizes come in microns and are stored in tenths of a millimeter, rounded: 1049 gives 10 and
    // 1050 gives 11. At 210.4 mm wide, an unknown name still finds A4, but without any name the
    // same size becomes a user paper. The size stored is the one given, not that of the paper
    // found.
    const struct {
        const WCHAR* name;
        LONG width, length;
        std::array<SHORT, 3> stored;
    } cases[] = {
        {TEXT("ISOA4"), 1049, 1050, {DMPAPER_A4, 10, 11}},  // the name decides
        {TEXT("Unheard"), 210400, 297000, {DMPAPER_A4, 2104, 2970}},
        {TEXT("ISOB5"), 90000, 55000, {DMPAPER_USER, 900, 550}},  // a paper that the printer lacks
        {nullptr, 210400, 297000, {DMPAPER_USER, 2104, 2970}},
        {nullptr, 320000, 450000, {sra3, 3200, 4500}},
        {nullptr, 900000, 450000, {sra3, 3200, 4500}},  // too large: nothing changes
    };
    // The rows share one holder, and their order matters: the last one expects the values that the
    // row before it left.
    for (const auto& row : cases) {
        DevmodeSetPaper(press.holder, MediaFeatureKind::page, row.name, row.width, row.length);
        EXPECT_EQ((std::array{press.pub.dmPaperSize, press.pub.dmPaperWidth, press.pub.dmPaperLength}), row.stored);
    }

    const DriverDevmode before = press.holder.devmode;
    // Paper for an exception must not touch the settings of the whole document, hence the
    // comparison of the full structure.
    DevmodeSetPaper(press.holder, MediaFeatureKind::exception, TEXT("ISOA5"), 148000, 210000);
    EXPECT_EQ(std::memcmp(&before, &press.holder.devmode, sizeof before), 0);
}

TEST(Mappers, TheXpsPipelineKnowsSquareResolutionsOnly) {
    // The second option prints at 2400 by 600 but names 1200 as its Windows resolution, so the two
    // pipelines have to store different public values for it.
    const FeatureMarkup resolutions = {
        "u:PrinterResolution",
        "ID='PrinterResolution' DefaultSetting='R600'",
        {{"R600", "ClassifyingID='Resolution_600x600'"},
         {"Fine", "ClassifyingID='Resolution_2400x600'", "<q:WindowsResolution value='1200'/>"}}};
    for (const bool xpsPipeline : {false, true}) {
        LoadedHolder press({.features = {resolutions}, .xpsPipeline = xpsPipeline});
        // Reads the fields anew at each call: both public resolutions, the private one and the
        // index of the option.
        const auto stored = [&] {
            return std::array<LONG, 4>{press.pub.dmPrintQuality, press.pub.dmYResolution,
                                       static_cast<LONG>(press.priv.ulResolution), press.priv.extension.sResolution};
        };
        // Both pipelines keep 1200 and index 1 in the private part. Only the public pair differs:
        // 1200 by 1200 for XPS, 2400 by 600 otherwise.
        const auto fine =
            xpsPipeline ? std::array<LONG, 4>{1200, 1200, 1200, 1} : std::array<LONG, 4>{2400, 600, 1200, 1};
        DevmodeSetResolutionByDpi(press.holder, 2400, 600);
        EXPECT_EQ(stored(), fine);
        // An unknown name reports failure and leaves the previous choice whole.
        EXPECT_FALSE(DevmodeSetResolutionByName(press.holder, printersOption(TEXT("Resolution_75x75"))));
        EXPECT_EQ(stored(), fine);
        EXPECT_TRUE(DevmodeSetResolutionByName(press.holder, printersOption(TEXT("Resolution_600x600"))));
        EXPECT_EQ(stored(), (std::array<LONG, 4>{600, 600, 600, 0}));
    }
}

TEST(Mappers, AGutterComesBackAtItsEdge) {
    LoadedHolder press;
    // 12700 microns are half an inch, which is 300 dots at 600 dpi. Right and bottom are stored as
    // negative values, and landscape swaps the two fields: its left gutter goes where the top one
    // goes in portrait.
    const struct {
        SHORT orientation;
        BindingEdge edge;
        LONG alongLongEdge, alongShortEdge;
    } cases[] = {
        {DMORIENT_PORTRAIT, BindingEdge::left, 300, 0},  {DMORIENT_PORTRAIT, BindingEdge::right, -300, 0},
        {DMORIENT_PORTRAIT, BindingEdge::top, 0, 300},   {DMORIENT_PORTRAIT, BindingEdge::bottom, 0, -300},
        {DMORIENT_LANDSCAPE, BindingEdge::left, 0, 300}, {DMORIENT_LANDSCAPE, BindingEdge::right, 0, -300},
        {DMORIENT_LANDSCAPE, BindingEdge::top, 300, 0},  {DMORIENT_LANDSCAPE, BindingEdge::bottom, -300, 0},
        {DMORIENT_LANDSCAPE, BindingEdge::none, 0, 0},
    };
    for (const auto& row : cases) {
        press.pub.dmOrientation = row.orientation;
        DevmodeSetBindingGutter(press.holder, 12700, row.edge);
        EXPECT_EQ(std::pair(press.priv.lBindLong, press.priv.lBindShort),
                  std::pair(row.alongLongEdge, row.alongShortEdge));
        // A getter answers for its own edge alone, so the sign and the orientation together must
        // lead back to one edge; the other three report 0.
        EXPECT_EQ(DevmodeGetBindingGutterLeft(press.holder), row.edge == BindingEdge::left ? 12700 : 0);
        EXPECT_EQ(DevmodeGetBindingGutterTop(press.holder), row.edge == BindingEdge::top ? 12700 : 0);
        EXPECT_EQ(DevmodeGetBindingGutterRight(press.holder), row.edge == BindingEdge::right ? 12700 : 0);
        EXPECT_EQ(DevmodeGetBindingGutterBottom(press.holder), row.edge == BindingEdge::bottom ? 12700 : 0);
    }

    // A leftover that the booklet must clear. Its gutter goes to the center margin instead: 5080
    // microns at 600 dpi are 120 dots.
    press.priv.lBindLong = 5;
    DevmodeSetBooklet(press.holder, true, PageOrder::rightTop);
    DevmodeSetBindingGutter(press.holder, 5080, BindingEdge::right);
    EXPECT_EQ(press.priv.usCenterMargin, 120);
    EXPECT_EQ(std::pair(press.priv.lBindLong, press.priv.lBindShort), std::pair(0, 0));

    // After both calls the center margin is back at 0, so a gutter for ordinary pages leaves
    // nothing of the booklet's.
    DevmodeSetBooklet(press.holder, false, PageOrder::rightBottom);
    DevmodeSetBindingGutter(press.holder, 5080, BindingEdge::right);
    EXPECT_EQ(press.priv.usCenterMargin, 0);
}

TEST(Mappers, LengthsComeBackToTheDot) {
    LoadedHolder press;
    // One dot at 2400 dpi is 10.58 microns. Rounded to 11 it comes back as 1.04, thus 1; cut to 10
    // it would give 0.94 and be lost if cut again. Negative lengths need the same care.
    for (const DWORD resolution : {300, 600, 1200, 2400}) {
        press.priv.ulResolution = resolution;
        for (const LONG dots : {-101, -1, 0, 1, 2, 101, 1199})
            EXPECT_EQ(MicronsToDots(press.holder, DotsToMicrons(press.holder, dots)), dots) << resolution;
    }
}

TEST(Mappers, LengthsNeitherOverflowNorDivideByZero) {
    LoadedHolder press;
    // The right gutter is the negated field, and INT32_MIN has no positive counterpart in 32 bits,
    // so the result stops at INT32_MAX.
    press.priv.lBindLong = INT32_MIN;
    EXPECT_EQ(DevmodeGetBindingGutterRight(press.holder), INT32_MAX);
    // This is about 50 million dots at 600 dpi, while the field is a SHORT, so the width is
    // limited and not truncated to its low bits.
    DevmodeSetNUpBorderWidth(press.holder, INT32_MAX);
    EXPECT_EQ(press.priv.sPageBorderWidth, 32767);
    // With the largest resolution the product needs more than 32 bits, and the right edge also
    // flips the sign; the result again stops at the limit.
    press.priv.ulResolution = UINT32_MAX;
    DevmodeSetBindingGutter(press.holder, INT32_MIN, BindingEdge::right);
    EXPECT_EQ(press.priv.lBindLong, INT32_MAX);
    // The field still holds INT32_MAX, so there is a left gutter to convert; a resolution of 0
    // must give 0 instead of a division.
    press.priv.ulResolution = 0;
    EXPECT_EQ(DevmodeGetBindingGutterLeft(press.holder), 0);
}

TEST(Mappers, ColorsAreReadWithoutTheirAlpha) {
    // The form is # and eight digits, the first two being alpha, which may even be no digits at
    // all. In "#FF12z456" reading stops at z, and the 0x12 read so far lands in the lowest place,
    // which is blue. A wrong length or a missing # gives 0.
    const std::pair<WideView, COLORREF> cases[] = {
        {TEXT("#80112233"), RGB(0x11, 0x22, 0x33)},
        {TEXT("#zzffa000"), RGB(0xFF, 0xA0, 0)},
        {TEXT("#FF12z456"), RGB(0, 0, 0x12)},  // the digits end early
        {TEXT("#FF0000"), 0},
        {TEXT("#FFFF00000"), 0},
        {TEXT("0FFFF0000"), 0},
        {{}, 0},
    };
    for (const auto& [text, color] : cases)
        EXPECT_EQ(PtParseArgbColor(text), color) << utf8(text);
}

TEST(Mappers, ACorrectionPresetDoesWhatItsKindAsks) {
    // The number in the name is the option's place among the five corrections. Automatic and
    // custom bring their own object options, so the text option becomes 1. Two commands are one
    // for text and one for images; the ICC preset has none and leaves color to the system. Numbers
    // outside 0 to 4 change nothing.
    const struct {
        TicketOption option;
        SHORT preset, textOption;
        DWORD method;
        SHORT commands;  // 1 before
    } cases[] = {
        {printersOption(TEXT("ColorCorrectionPreset_0")), 0, 0, DMICMMETHOD_NONE, 1},  // the device's, as before
        {printersOption(TEXT("ColorCorrectionPreset_1")), 1, 1, DMICMMETHOD_NONE, 2},  // automatic
        {printersOption(TEXT("ColorCorrectionPreset_2")), 2, 0, DMICMMETHOD_NONE, 2},  // manual
        {printersOption(TEXT("ColorCorrectionPreset_3")), 3, 0, DMICMMETHOD_SYSTEM, 0},
        {printersOption(TEXT("ColorCorrectionPreset_4")), 4, 1, DMICMMETHOD_NONE, 2},  // custom
        {printersOption(TEXT("ColorCorrectionPreset_5")), 0, 0, DMICMMETHOD_NONE, 1},
        {printersOption(TEXT("ColorCorrectionPreset_-1")), 0, 0, DMICMMETHOD_NONE, 1},
        {{uri::privateTicket, TEXT("ColorCorrectionPreset_1")}, 0, 0, DMICMMETHOD_NONE, 1},
    };
    LoadedHolder press({.features = correctionFeatures()});
    for (const auto& row : cases) {
        SCOPED_TRACE(utf8(row.option.name));
        // Resets what the previous row set. The count is then put to 1, which no preset writes, so
        // an untouched count differs from a new 0 or 2.
        press.holder.Load(nullptr);
        press.priv.sGenColorCmdCount = 1;
        DevmodeSetColorCorrectionPreset(press.holder, row.option);
        EXPECT_EQ(press.priv.extension.sColorCorrection, row.preset);
        EXPECT_EQ(press.priv.extension.sTextFeature[0], row.textOption);
        EXPECT_EQ(press.pub.dmICMMethod, row.method);
        EXPECT_EQ(press.priv.sGenColorCmdCount, row.commands);
    }
}

TEST(Mappers, OnlyPrinterLanguagesGetCorrectionCommands) {
    // The third language has PCL6 in its name but is an image format, so it gets no commands.
    const std::pair<const char*, SHORT> cases[] = {
        {"application/vnd.hp-PCL", 2}, {"application/vnd.hp-PCL6", 2}, {"image/vnd.hp-PCL6", 0}};
    for (const auto& [language, count] : cases) {
        LoadedHolder press({.language = language, .features = correctionFeatures()});
        press.priv.sGenColorCmdCount = 0;
        DevmodeSetColorCorrectionPreset(press.holder, printersOption(TEXT("ColorCorrectionPreset_1")));
        EXPECT_EQ(press.priv.sGenColorCmdCount, count) << language;
    }
}

TEST(Mappers, AnObjectsCorrectionNeedsItsOwnPrefixAndAPlace) {
    LoadedHolder press({.features = correctionFeatures()});
    // Kept to show that the three refused calls leave the structure the same to the byte.
    const DriverDevmode before = press.holder.devmode;
    // The general prefix is refused, then the prefix of another object, and then a place where the
    // description has no text feature.
    DevmodeSetTextColorCorrectionOption(press.holder, 0, printersOption(TEXT("ColorCorrectionOption_1")));
    DevmodeSetImageColorCorrectionOption(press.holder, 0, printersOption(TEXT("TextColorCorrectionOption_1")));
    DevmodeSetTextColorCorrectionOption(press.holder, 4, printersOption(TEXT("TextColorCorrectionOption_1")));
    EXPECT_EQ(std::memcmp(&before, &press.holder.devmode, sizeof before), 0);

    DevmodeSetImageColorCorrectionOption(press.holder, 0, printersOption(TEXT("ImageColorCorrectionOption_1")));
    // The setter changes the settings alone, so the lists are rebuilt before the look. The image's
    // command comes after the text's, hence back().
    BuildJobStreamLists(press.holder);
    EXPECT_EQ(utf8(press.holder.lists.startColorCommands.back()), "vivid");
}

TEST(Mappers, WatermarkValuesOutOfRangeBecomeThoseOfANewOne) {
    LoadedHolder press;
    const DevmodeExtension& mark = press.priv.extension;
    // Angles beyond a full turn wrap: 400 degrees are 40, stored as 400 tenths. A negative angle
    // becomes the 45 degrees of a new watermark.
    for (const auto& [degrees, tenths] : {std::pair(0, 0), {359, 3590}, {400, 400}, {-1, 450}}) {
        DevmodeSetWatermarkAngle(press.holder, degrees);
        EXPECT_EQ(SHORT{mark.WMAngle}, tenths);
    }
    // 0 becomes the default of 72, but a size too large for the field is limited to 32767; a plain
    // cast would turn 65536 into 0.
    for (const auto& [given, points] : {std::pair(1, 1), {0, 72}, {65536, 32767}}) {
        DevmodeSetWatermarkFontSize(press.holder, given);
        EXPECT_EQ(SHORT{mark.WMPtSize}, points);
    }
    // 0 is a valid percentage and stays. 101 falls back to 50 and is not limited to 100.
    for (const auto& [given, percent] : {std::pair(0, 0), {-1, 50}, {100, 100}, {101, 50}}) {
        DevmodeSetWatermarkTransparency(press.holder, given);
        EXPECT_EQ(SHORT{mark.sWMTransparency}, percent);
    }
    // A name of 33 characters is replaced as a whole, not cut to the 32 that fit, and an empty one
    // is replaced too.
    for (const size_t length : {32, 33, 1, 0}) {
        DevmodeSetWatermarkFont(press.holder, WideText(length, 'f'));
        EXPECT_EQ(utf8(mark.WMFace), length == 33 || length == 0 ? "Times New Roman" : std::string(length, 'f'));
    }
}

TEST(Mappers, ATextOfTheListPrintsFromItsOverlay) {
    LoadedHolder press;
    using Change = void (*)(WatermarkRecord&);
    // One change per record, so a comparison that ignores any one of these properties would match.
    // Text and font name differ just in the case of a letter.
    const Change differences[] = {
        [](WatermarkRecord& record) { record.WMType = WatermarkImage; },
        [](WatermarkRecord& record) { record.WMString[0] = 'd'; },
        [](WatermarkRecord& record) { record.WMFace[0] = 't'; },
        [](WatermarkRecord& record) { record.WMBold = 0; },
        [](WatermarkRecord& record) { record.WMItalic = 1; },
        [](WatermarkRecord& record) { record.WMOutline = 1; },
        [](WatermarkRecord& record) { record.WMSize = 71; },
        [](WatermarkRecord& record) { record.WMAngle = 451; },
        [](WatermarkRecord& record) { record.WMColor = 0; },
    };
    // emplace_back returns the new record, which is changed in place before the list grows again.
    for (const Change change : differences)
        change(press.configuration->watermarks.emplace_back(textMark()));
    describeTextMark(press.holder);
    DevmodeMatchWatermark(press.holder, WatermarkText);
    // Nothing matched, so the type is still 12, which is text (8) and over the page (4), with no
    // file.
    EXPECT_EQ(watermarkOf(press.priv), "12  0x0");

    // The exact record comes last, so the search has to pass the near misses first. The type then
    // becomes 32 and names the overlay for color.
    press.configuration->watermarks.push_back(textMark());
    DevmodeMatchWatermark(press.holder, WatermarkText);
    EXPECT_EQ(watermarkOf(press.priv), "32 C:\\1.wmc 0x0");
    EXPECT_EQ(std::tuple(press.priv.sWMResolution, press.priv.ulWMWidth, press.priv.ulWMLength),
              std::tuple(300, 40u, 30u));
    // Matches again although the type is no longer text: the kind is passed in, and the
    // description of the text is still there. Monochrome selects the other overlay file.
    press.pub.dmColor = DMCOLOR_MONOCHROME;
    DevmodeMatchWatermark(press.holder, WatermarkText);
    EXPECT_EQ(watermarkOf(press.priv), "32 C:\\1.wmb 0x0");

    // The XPS pipeline takes no overlay: the type goes back to text, the outline flag stays, and
    // the overlay and over-page flags go.
    press.configuration->xpsPipeline = true;
    press.priv.ulWMType |= WatermarkFlag::outline | WatermarkFlag::overPage;
    DevmodeMatchWatermark(press.holder, WatermarkText);
    EXPECT_EQ(press.priv.ulWMType, WatermarkFlag::text | WatermarkFlag::outline);
}

TEST(Mappers, AnImageOfTheListGetsItsSizeOrItsOverlay) {
    // PostScript compares the bitmap's name, image/tiff the original's, so the same record matches
    // different files. A scale of 100 instead of the record's 150 is no match, and the type stays
    // 6, which is image (2) and over the page (4).
    const struct {
        std::string language;
        WideView file;
        LONG scale;
        std::string matched;
    } cases[] = {
        {"application/postscript", TEXT("C:\\logo.bmp"), 150, "2 C:\\logo.bmp 192x64"},
        {"application/postscript", TEXT("C:\\logo.bmp"), 100, "6 C:\\logo.bmp 0x0"},
        {"application/postscript", TEXT("C:\\logo.png"), 150, "6 C:\\logo.png 0x0"},
        {"image/tiff", TEXT("C:\\logo.png"), 150, "32 C:\\1.wmc 0x0"},
        {"image/vnd.hp-PCL6", TEXT("C:\\logo.bmp"), 150, "2 C:\\logo.bmp 192x64"},  // no overlay is ever made for it
    };
    WatermarkRecord record = textMark();
    record.WMType = WatermarkImage;
    SetFieldText(record.WMImageName, TEXT("C:\\logo.png"));
    SetFieldText(record.WMImageBmpName, TEXT("C:\\logo.bmp"));
    record.WMScaleX = 150;
    record.WMScaleY = 100;
    // A bare 54-byte bitmap header, with the width at byte 18 and the height at byte 22. Scaled by
    // 150 and 100 percent, 64 by 32 pixels are 96 by 32; the stored 192 by 64 is twice that.
    std::string bitmap = "BM" + std::string(52, '\0');
    bitmap[18] = 64;
    bitmap[22] = 32;
    for (const auto& row : cases) {
        LoadedHolder press({.language = row.language});
        // The size is read from the file, so it must exist on the test machine before the match.
        press.printer.machine.write("C:\\logo.bmp", bitmap);
        press.configuration->watermarks = {record};
        press.priv.ulWMType = WatermarkFlag::image | WatermarkFlag::overPage;
        SetFieldText(press.priv.wcWMFileName, row.file);
        press.priv.extension.szWMScale = {row.scale, 100};
        DevmodeMatchWatermark(press.holder, WatermarkImage);
        EXPECT_EQ(watermarkOf(press.priv), row.matched) << row.language;
    }
}

TEST(Mappers, AnExceptionKeepsWhatItsSlotHasRoomFor) {
    LoadedHolder press({.language = "image/tiff"});
    DevmodeHolder& holder = press.holder;
    // The WORD wraps from 65535 to 0, which ends the loop after nine pages. The slot has room for
    // eight, so 65535 is dropped.
    for (WORD page = 65527; page != 0; ++page)
        ExceptionSlotAddPage(holder, 3, page);
    EXPECT_EQ(utf8(ExceptionSlotFormatPages(holder, 3)), "65527,65528,65529,65530,65531,65532,65533,65534");
    // A usage for the other pages empties the list of pages.
    ExceptionSlotSetUsage(holder, 3, ExceptionOtherPages);
    EXPECT_EQ(utf8(ExceptionSlotFormatPages(holder, 3)), "");
    EXPECT_EQ(ExceptionSlotGetUsage(holder, 3), ExceptionOtherPages);

    // Slots count from 1, so slot 1 is styles[0].
    ExceptionStyle& first = holder.exceptions.styles[0];
    first.StyleType = ExceptionSheetAfter;
    // An unknown usage is read as listed pages.
    first.StyleUsage = 4;
    EXPECT_EQ(ExceptionSlotGetKind(holder, 1), ExceptionSheetBefore);
    EXPECT_EQ(ExceptionSlotGetUsage(holder, 1), ExceptionListedPages);
    // 5 comes first so that the refused 6 and 0 have a value to leave alone.
    for (const LONG type : {5, 6, 0})
        ExceptionSlotSetMediaType(holder, 1, type);
    EXPECT_EQ(SHORT{first.sheet.StyleMediaIndex}, 5);

    // The folder and the extension are dropped; just the bare name is kept.
    ExceptionSlotSetOverlayFile(holder, 1, TEXT("C:\\Forms\\letterhead-2.ovl"));
    EXPECT_EQ(utf8(first.overlay.StyleOverlayFile.text()), "letterhead-2");
    ExceptionSlotSetWatermarkPlacement(holder, 2, WatermarkPlacement::bottomRight);
    EXPECT_EQ(ExceptionSlotGetWatermarkPlacement(holder, 2), WatermarkPlacement::bottomRight);
    // A slot can't express scaling to the page, so this replaces the earlier bottom right with the
    // center.
    ExceptionSlotSetWatermarkPlacement(holder, 2, WatermarkPlacement::scaledToPage);
    EXPECT_EQ(ExceptionSlotGetWatermarkPlacement(holder, 2), WatermarkPlacement::center);
}
