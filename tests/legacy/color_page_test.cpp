/*
 * Operates the Color page of the older property sheet the way a user does, together with its
 * dialogs for correction details and for the profile and screen files. OlderSheet opens a sample
 * printer, a callback may change the settings before the page is shown, and User works the
 * controls. Most results are checked by copying the settings, changing the fields that should
 * differ and asking for no other differences. What is chosen on the page waits for Apply or OK,
 * while the details dialog writes to the settings at once and takes its changes back on Cancel.
 */
#include "legacy/color/color_page.h"

#include "config/config_color.h"
#include "config/settings_lists.h"
#include "ids/adjustments.h"
#include "ids/help.h"
#include "ids/legacy_controls.h"
#include "legacy/older_pages.h"
#include "legacy/pictures.h"
#include "ui/framework/sheet_watermarks.h"

using namespace platform;

namespace {

// The options of the samples
enum Mode { kBlackOnly, kFourColor };
// The order is that of the printer's options: these numbers are both positions in the list and
// values of sColorCorrection. Those of Mode are likewise values of sColorIndex and offsets from
// IDC_COLOR_MODE_FIRST.
enum Correction { kAutomatic, kProof, kPress, kIcc, kManual };

Printer raster() { return samplePrinter("QIR-900-Raster"); }

// Inserts the constraint in front of a comment in the sample's description, which is put back
// after it. The sample must therefore keep a comment that begins with these words.
Printer withConstraint(Printer printer, const std::string& constraint) {
    const std::string first = "<!-- Film melts";
    return edited(std::move(printer), first, "<updf:Dependency>" + constraint + "</updf:Dependency>" + first);
}

// Those beside the radio buttons that are shown; in brackets when they are disabled.
std::string shown(const User& user) {
    // The order here is the order of the names in the result. Each name is followed by a blank, so
    // expected texts end with one, as in "(label) (list) ".
    const std::pair<int, std::string> controls[] = {
        {IDC_COLOR_CORRECTION_LABEL, "label"}, {IDC_COLOR_PRESETS_LABEL, "presets"}, {IDC_COLOR_CORRECTION, "list"},
        {IDC_COLOR_DETAILS, "details"},        {IDC_COLOR_INTENT, "intent"},         {IDC_COLOR_NO_CORRECTION, "icon"},
        {IDC_ADJUST_CONTRAST, "contrast"},     {IDC_COLOR_RESOLUTION, "resolution"}, {IDC_COLOR_BLACK_TEXT, "black"},
        {IDC_COLOR_IMAGE_TYPE, "images"}};
    std::string names;
    for (const auto& [id, name] : controls)
        if (user.visible(id)) names += (user.enabled(id) ? name : "(" + name + ")") + " ";
    return names;
}

// What the render module sends for the settings.
std::string commandsOf(const OlderSheet& sheet) {
    // The configuration holds the commands of all options in one run of bytes; the settings only
    // hold offsets and lengths into it.
    std::vector<BYTE> all(ConfigGetColorCorrectionCommandsSize(*sheet.context().config));
    ConfigCopyColorCorrectionCommands(*sheet.context().config, all);
    const PrivateDevmode& settings = sheet.settings().priv;
    std::string commands;
    // The count is used as it stands, so it must lie between 0 and the size of the array; a
    // negative count would become a huge length. The marks in the upper bits of a length have to
    // be masked before it is used.
    for (const ColorCommandRange& range : std::span(settings.extension.ColorCommand).first(settings.sGenColorCmdCount))
        commands.append(reinterpret_cast<char*>(&all[range.sColorCmdOffset]),
                        range.sColorCmdLength & ~kColorCommandMarks);
    return commands;
}

}  // namespace

TEST(OlderColorPage, OpeningItAndOkChangesNothing) {
    for (const char* sample : {"QIR-900", "QIR-900-PCL", "QIR-900-Raster", "QIR-900-XPS"}) {
        OlderSheet sheet(samplePrinter(sample));
        // The state before is taken after this callback, so its changes are part of what must
        // survive. The PostScript page, for one, shows neither contrast nor image type and must
        // still keep both.
        User& user = sheet.open("Color", [](SheetContext& context) {
            context.devmode->priv.sContrast = -7;
            context.devmode->priv.extension.sImageType = ImageType::png;
        });
        EXPECT_FALSE(sheet.page().isChanged()) << sample;
        user.press("OK");
        EXPECT_EQ(differences(sheet.after(), sheet.before), "") << sample;
    }
}

TEST(OlderColorPage, ShowsWhatGoesWithModeAndCorrection) {
    const Printer postScript = samplePrinter("QIR-900");
    // Renames all correction records to something unknown and then gives Manual its name back with
    // another kind, which leaves a printer with a single correction.
    const auto only = [&](std::string_view kind) {
        Printer printer = edited(postScript, "qim:ColorCorrectionRecord", "qim:Other");
        return edited(printer, "<qim:Other ID=\"Manual\" ClassifyingID=\"manual\"",
                      "<qim:ColorCorrectionRecord ID=\"Manual\" ClassifyingID=\"" + std::string(kind) + "\"");
    };
    // Black only disables the correction controls and adds the icon on a PostScript printer, but
    // hides them on a raster printer, which shows the contrast instead. A correction of 0 means
    // that the list is left alone.
    const struct {
        Printer printer;
        Mode mode;
        int correction;
        const char* shown;
    } cases[] = {
        {postScript, kFourColor, kManual, "label list details "},
        {postScript, kFourColor, kPress, "label list (details) "},
        {postScript, kFourColor, kIcc, "label list intent "},
        {postScript, kBlackOnly, kIcc, "(label) (list) (intent) icon "},
        {postScript, kBlackOnly, kProof, "(label) (list) (details) icon "},
        {edited(postScript, "qim:RenderingIntent", "qim:Other"), kFourColor, kIcc, "label list (details) "},
        {edited(edited(postScript, "\"manual\"", "\"custom\""), "\"icc\"", "\"custom\""), kFourColor, 0,
         "presets list "},
        {only("manual"), kFourColor, 0, "label list details "},
        {only("custom"), kFourColor, 0, ""},
        {raster(), kFourColor, kAutomatic, "label list details resolution black "},
        {raster(), kBlackOnly, kAutomatic, "contrast resolution black "},
        {samplePrinter("QIR-900-XPS"), kFourColor, kAutomatic, "label list details images "},
    };
    for (const auto& row : cases) {
        OlderSheet sheet(row.printer);
        User& user = sheet.open("Color");
        // Skipped for 0 also because a printer with one custom correction shows no list to choose
        // from.
        if (row.correction) user.choose("Color correction", row.correction);
        // The number of the row is printed on failure, since the rows have no names.
        EXPECT_EQ(shown(user.check(IDC_COLOR_MODE_FIRST + row.mode)), row.shown) << &row - cases;
    }
}

TEST(OlderColorPage, BlackOnlyGreysTheSampleAndTakesTheWatermarksOtherOverlay) {
    OlderSheet sheet;
    sheet.machine.write("C:\\1.WM", "grey").write("C:\\1.WMC", "in colour");
    User& user = sheet.open("Color", [](SheetContext& context) {
        // The record names two overlays, one in grey and one in color; the settings hold the name
        // of just one, which has to follow the color mode.
        context.watermarks[0] = {.WMType = WatermarkText, .WMFileName = u"C:\\1.WM", .WMColorFile = u"C:\\1.WMC"};
        EXPECT_TRUE(ApplyWatermarkToDevmode(context, context.watermarks[0]));
    });
    EXPECT_EQ(colorsDown(user, IDC_COLOR_SAMPLE), "000000 FF0000 008000 0000FF 000000 ");
    // Red, green and blue each get a grey of their own, while the black at both ends stays.
    EXPECT_EQ(colorsDown(user.check("Black only"), IDC_COLOR_SAMPLE), "000000 C0C0C0 808080 404040 000000 ");
    EXPECT_EQ(user.text(IDC_PREVIEW_LINE_FIRST), "Black and white");
    user.click(IDC_COLOR_NO_CORRECTION);
    EXPECT_EQ(sheet.machine.help().back().helpId, DWORD{IDH_NO_COLOR_CORRECTION});
    // Going back to the applied mode disables Apply again: the page compares its state with the
    // settings and does not merely remember that something was touched.
    EXPECT_FALSE(user.check("4-color").enabled("Apply"));

    user.check("Black only").press("Apply");
    // Four things make up the change to black only: the color field, the option and the file name
    // of the overlay are set here, and everything else must stay equal.
    DriverDevmode expected = sheet.before;
    expected.pub.dmColor = DMCOLOR_MONOCHROME;
    expected.priv.extension.sColorIndex = kBlackOnly;
    SetFieldText(expected.priv.wcWMFileName, u"C:\\1.WM");
    EXPECT_EQ(differences(sheet.after(), expected), "");
    user.check("4-color").press("OK");
    // Returning to color must also bring back the color overlay, or the file name would show up as
    // a difference.
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");
}

TEST(OlderColorPage, AWatermarksColorOverlayIsForPrinterLanguagesThatPrintColor) {
    // All rows start with the color overlay. A forced color mode keeps it even for black only, the
    // raster printer takes the grey one even in color, and XPS leaves the name alone.
    const struct {
        const char* sample;
        DWORD colorMode;
        const char* mode;
        const char* file;
    } cases[] = {
        {"QIR-900", ColorMode::forced, "Black only", "C:\\1.WMC"},
        {"QIR-900-Raster", ColorMode::optional, "4-color", "C:\\1.WM"},
        {"QIR-900-XPS", ColorMode::optional, "Black only", "C:\\1.WMC"},  // left as it was
    };
    for (const auto& row : cases) {
        OlderSheet sheet(samplePrinter(row.sample));
        User& user = sheet.open("Color", [&](SheetContext& context) {
            context.watermarks[0] = {.WMType = WatermarkText, .WMFileName = u"C:\\1.WM", .WMColorFile = u"C:\\1.WMC"};
            context.devmode->priv.ulColorMode = row.colorMode;
            SetFieldText(context.devmode->priv.wcWMFileName, u"C:\\1.WMC");
        });
        // Choosing a correction gives the page something to apply even in a row whose mode was
        // already set.
        user.choose("Color correction", kPress).check(row.mode).press("OK");
        EXPECT_EQ(utf8(sheet.after().priv.wcWMFileName), row.file) << row.sample;
    }
}

TEST(OlderColorPage, AWatermarkThatIsPrintedFromItsImageKeepsIt) {
    OlderSheet sheet;
    User& user = sheet.open("Color", [](SheetContext& context) {
        // There is no pair of overlays here, so the change to black only has nothing to switch to
        // and the path of the image must stay.
        context.watermarks[0] = {.WMType = WatermarkImage, .WMImageName = u"C:\\mark.bmp"};
        EXPECT_TRUE(ApplyWatermarkToDevmode(context, context.watermarks[0]));
    });
    user.check("Black only").press("OK");
    EXPECT_EQ(utf8(sheet.after().priv.wcWMFileName), "C:\\mark.bmp");
}

TEST(OlderColorPage, ACorrectionBringsItsCommandsOrColorManagement) {
    OlderSheet sheet;
    User& user = sheet.open("Color", [](SheetContext& context) {
        // Both values are left over from before: applying a correction with its own commands must
        // clear the length of the graphics header and the intent.
        context.devmode->priv.sGraphicsHdrLength = 9;
        context.devmode->pub.dmICMIntent = DMICM_SATURATE;
    });
    user.choose("Color correction", kProof).press("Apply");
    // The commands come in the order text, image, graphics, general.
    EXPECT_EQ(commandsOf(sheet),
              "/TextBlack /Composite setcorrection\n/Photo /Perceptual setcorrection\n"
              "/Chart /Colorimetric setcorrection\n/PaperWhite /Uncoated setcorrection\n");
    EXPECT_EQ(sheet.after().priv.sGraphicsHdrLength, 0);
    EXPECT_EQ(sheet.after().pub.dmICMIntent, 0u);

    DriverDevmode expected = sheet.after();
    user.choose("Color correction", kIcc);
    // Applying the proof correction has set the intent in the settings to 0, yet the page still
    // offers the earlier one.
    EXPECT_EQ(user.text("Rendering intent"), "Saturation");
    user.press("Apply");
    expected.pub.dmICMMethod = DMICMMETHOD_SYSTEM;
    expected.pub.dmICMIntent = DMICM_SATURATE;
    expected.priv.extension.sColorCorrection = kIcc;
    // Only the count of the ranges goes to 0 in the expected settings; ColorCommand must not be
    // read beyond that count.
    expected.priv.sGenColorCmdCount = 0;
    EXPECT_EQ(differences(sheet.after(), expected), "");
    user.choose("Rendering intent", "Perceptual").press("Apply");
    EXPECT_EQ(sheet.after().pub.dmICMIntent, DWORD{DMICM_CONTRAST});

    // The system's color management is switched off again together with its intent. The count
    // stays 0, as this correction brings no commands.
    user.choose("Color correction", kPress).press("OK");
    expected.pub.dmICMMethod = DMICMMETHOD_NONE;
    expected.pub.dmICMIntent = 0;
    expected.priv.extension.sColorCorrection = kPress;
    EXPECT_EQ(differences(sheet.after(), expected), "");
}

TEST(OlderColorPage, PlainImagesTakeAPresetWithoutItsCommands) {
    OlderSheet sheet(raster());
    sheet.open("Color").choose("Color correction", kProof).press("Apply");
    // The preset still selects the options of its features, here option 1 of the first text
    // feature; only the commands are missing.
    EXPECT_EQ(sheet.after().priv.extension.sTextFeature[0], 1);
    EXPECT_EQ(commandsOf(sheet), "");
}

TEST(OlderColorPage, AnotherResolutionKeepsLengthsOnThePaper) {
    // Sets every length that is kept in dots to one value, with one of them negative, so that a
    // field left out of the rescaling shows up as a difference.
    const auto setLengths = [](PrivateDevmode& to, SHORT dots) {
        to.lBindLong = to.lBindShort = to.szlWMSize.cx = to.szlWMSize.cy = to.ptlWMPosition.x = dots;
        to.sMarginLeft = to.sMarginTop = to.sMarginRight = to.sMarginBottom = to.sPageBorderWidth = dots;
        to.usCenterMargin = to.usOuterMargin = dots;
        to.ptlWMPosition.y = -dots;
        to.ulWMType = WatermarkFlag::image;
    };
    OlderSheet sheet(raster());
    // 2363 dots at 600 dpi are about 100 mm. At 300 dpi that is 2363 * 300 / 600 = 1181.5, cut off
    // to 1181; the negative position is cut toward zero as well, to -1181.
    User& user = sheet.open("Color", [&](SheetContext& context) { setLengths(context.devmode->priv, 2363); });
    user.choose("Resolution", "300").press("Apply");
    DriverDevmode expected = sheet.before;
    expected.pub.dmPrintQuality = expected.pub.dmYResolution = 300;
    // Applying the page also writes the color management method, although only the resolution was
    // chosen.
    expected.pub.dmICMMethod = DMICMMETHOD_NONE;
    expected.priv.ulResolution = 300;
    expected.priv.extension.sResolution = 0;
    setLengths(expected.priv, 1181);
    EXPECT_EQ(differences(sheet.after(), expected), "");

    // With a former resolution of 0 there is no ratio to scale by, so the lengths must stay at
    // 1181.
    sheet.settings().priv.ulResolution = 0;  // nothing to rescale from
    user.choose("Resolution", 3).press("OK");
    // A resolution that differs by direction is stored as both values in the public part and as
    // one number, 1200, in the private part.
    expected.pub.dmPrintQuality = 2400;
    expected.pub.dmYResolution = 600;
    expected.priv.ulResolution = 1200;
    expected.priv.extension.sResolution = 3;
    EXPECT_EQ(differences(sheet.after(), expected), "");
}

TEST(OlderColorPage, AWatermarkIsPlacedByTheResolutionThatThePageShows) {
    OlderSheet sheet(raster());
    sheet.machine.write("C:\\1.WM", "overlay");
    // The position is in hundredths of a millimeter: 2540 is one inch, and so 600 dots at 600 dpi
    // and 300 dots at 300 dpi.
    WatermarkRecord record = {.WMType = WatermarkText, .WMPositionX = 2540, .WMFileName = u"C:\\1.WM"};
    const auto place = [&] {
        EXPECT_TRUE(ApplyWatermarkToDevmode(sheet.context(), record));
        return sheet.settings().priv.ptlWMPosition.x;
    };
    // The Color page has not been opened yet, so the first position comes from the resolution in
    // the settings; the second follows the choice on the page before it is applied.
    User& user = sheet.open("Media");
    EXPECT_EQ(place(), 600);
    user.open("Color").choose("Resolution", "300");
    EXPECT_EQ(place(), 300);
}

TEST(OlderColorPage, ContrastAndBrightnessStayWithinFifty) {
    OlderSheet sheet(raster());
    User& user = sheet.open("Color").check("Black only").press("Apply");
    DriverDevmode expected = sheet.after();
    EXPECT_EQ(user.type("Contrast", "-70").text("Contrast"), "-50");
    // The step down from -50 has no effect, so two steps up give -48; without the limit it would
    // be -49.
    EXPECT_EQ(user.spin(IDC_ADJUST_CONTRAST_SPIN, -1).spin(IDC_ADJUST_CONTRAST_SPIN, 2).text("Contrast"), "-48");
    EXPECT_TRUE(user.enabled("Apply"));
    // The applied contrast is 0, so a text that counts as 0 is no change.
    EXPECT_FALSE(user.type("Contrast", "\u20AC-x").enabled("Apply")) << "what is no number counts as 0";
    EXPECT_TRUE(user.check("Print all text in black").enabled("Apply"));
    EXPECT_EQ(user.type("Brightness", "9999").text("Brightness"), "50");
    // Typing 9999 left 50 in the field; the key and the spin button take off one each, which gives
    // the 48 below.
    user.key(VK_DOWN).spin(IDC_ADJUST_BRIGHTNESS_SPIN, -1).type("Contrast", "-12").press("OK");
    expected.priv.sContrast = -12;
    expected.priv.sBrightness = 48;
    expected.priv.sBlackText = 1;
    EXPECT_EQ(differences(sheet.after(), expected), "");
}

TEST(OlderColorPage, TheXpsPipelineHasItsTypeOfImages) {
    OlderSheet sheet(samplePrinter("QIR-900-XPS"));
    User& user = sheet.open("Color");
    int item = 0;
    // The order of the list is not the order of the values: its first item is type 1 and its
    // second type 0, and no item among these four gives 2.
    for (const SHORT type : {1, 0, 3, 4})
        EXPECT_EQ(user.choose("Send images as", item++)
                      .press("Apply")
                      .workingSettings<DriverDevmode>()
                      .priv.extension.sImageType,
                  type);
}

TEST(OlderColorPage, TheMediumCompressionOfAPrintTicketIsShownAndKept) {
    OlderSheet sheet(samplePrinter("QIR-900-XPS"));
    User& user = sheet.open(
        "Color", [](SheetContext& context) { context.devmode->priv.extension.sImageType = ImageType::jpegMedium; });
    EXPECT_EQ(user.text("Send images as"), "JPEG, medium compression");
    EXPECT_FALSE(sheet.page().isChanged());
    // Another change is applied here, to show that writing the page does not replace the type of
    // images by one of the usual items.
    user.check("Black only").press("OK");
    EXPECT_EQ(sheet.after().priv.extension.sImageType, ImageType::jpegMedium);
}

TEST(OlderColorPage, AnOptionWithoutAButtonIsShownAsTheDefault) {
    OlderSheet sheet;
    User& user = sheet.open("Color").check("Black only");
    // The sample has the options 0 and 1 only, so 2 has no button and the default, 4-color, is
    // checked instead.
    ColorPageCheckColorMode(sheet.page(), 2);
    EXPECT_TRUE(user.checked("4-color"));
}

TEST(OlderColorPage, WithoutAChoiceOfColorTheSettingsKeepTheirOption) {
    for (const DWORD mode : {ColorMode::monochrome, ColorMode::optional}) {
        // Removes the black option from the description, which leaves a single color option; index
        // 0 then stands for the option that came after it.
        OlderSheet sheet(edited(raster(),
                                "<updf:ColorRecord ID=\"Black\" StringID=\"QIR_STR_BLACK_ONLY\"><updf:RGBColor/>"
                                "<qim:ZQMData value=\"color=k\"/></updf:ColorRecord>",
                                ""));
        User& user = sheet.open("Color", [=](SheetContext& context) { context.devmode->priv.ulColorMode = mode; });
        EXPECT_TRUE(user.checked("Black and white"));
        EXPECT_FALSE(sheet.page().isChanged());
        // The mode itself cannot be changed here, so another control is used to have something to
        // apply.
        user.check("Print all text in black").press("OK");
        // With a monochrome printer the field becomes 0, which is neither DMCOLOR_MONOCHROME nor
        // DMCOLOR_COLOR.
        EXPECT_EQ(sheet.after().pub.dmColor, mode == ColorMode::optional ? DMCOLOR_COLOR : 0);
        EXPECT_EQ(sheet.after().priv.extension.sColorIndex, 0);
    }
}

TEST(OlderColorPage, AConstraintFromAnotherPageIsShownAndApplied) {
    OlderSheet sheet(withConstraint(
        raster(),
        "<updf:FeatureCondition FeatureID='MediaType' ConditionOperator='Equal' FeatureSetting='Transparency'/>"
        "<updf:SetFeature FeatureID='Color' FeatureSetting='Black' Appearance='Gray'/>"
        "<updf:SetFeature FeatureID='PrinterResolution' FeatureSetting='R300'/>"));
    // The Color page is opened first, so its controls already exist when the choice on the Media
    // page changes their values. The answer closes the message about the constraint.
    User& user = sheet.open("Color").open("Media").choose("Paper type", "Transparency").answer("OK");
    // The Color page has to become active, since it now holds changes of its own that Apply must
    // write.
    EXPECT_TRUE(sheet.context().slot(Slot::color).active);
    EXPECT_EQ(sheet.after().pub.dmColor, DMCOLOR_COLOR) << "it is the page's until that is applied";
    user.press("Apply");
    EXPECT_EQ(sheet.after().pub.dmColor, DMCOLOR_MONOCHROME);
    EXPECT_EQ(sheet.after().priv.ulResolution, 300u);
    EXPECT_TRUE(user.open("Color").checked("Black only"));
    // The constraint asks for a grey appearance, so the option it rules out cannot be chosen by
    // hand.
    EXPECT_FALSE(user.enabled("4-color"));
}

TEST(OlderColorPage, ShowsSavedSettingsWhenTheyAreUsed) {
    OlderSheet sheet(raster());
    User& user =
        sheet.open("Color").check("Black only").type("Contrast", "9").choose("Resolution", "300").press("Apply");
    user.choose("Saved settings", 1).click("Use");
    // A message may or may not appear when the settings are used, so it is dismissed only if it is
    // there.
    if (user.isInterrupted()) user.dismiss();
    EXPECT_EQ(shown(user), "label list details resolution black ");
    EXPECT_EQ(user.text("Resolution"), "600");
    // Five is the number of corrections of the sample: refilling the list must not add them a
    // second time.
    EXPECT_EQ(user.items("Color correction").size(), 5u);
    EXPECT_EQ(user.press("OK").result(), CPSUI_OK);
    EXPECT_EQ(sheet.after().pub.dmColor, DMCOLOR_COLOR);
    EXPECT_EQ(sheet.after().priv.sContrast, 0);
}

TEST(OlderColorPage, AReadOnlySheetOnlyShows) {
    OlderSheet sheet(raster());
    User& user = sheet.open("Color", [](SheetContext& context) {
        context.noPermission = true;
        // The manual correction would make the details editable, and a profile of 2 would enable
        // the field for its file. With these set, it is the missing permission alone that has to
        // disable them.
        context.devmode->priv.extension.sColorCorrection = kManual;
        context.devmode->priv.extension.sProfile = 2;
    });
    EXPECT_EQ(shown(user), "label (list) details (resolution) (black) ");
    EXPECT_FALSE(user.enabled("Black only"));
    // The details can still be opened to look at them, but the control that changes a setting is
    // hidden.
    EXPECT_FALSE(user.click("Details").in("Manual Color Correction").visible(IDC_DETAILS_SETTING));
    user.press("Cancel").rightDoubleClick(IDC_LOGO).in(IDD_COLOR_PROFILE);
    for (const int id : {IDC_PROFILE_CHOICE, IDC_PROFILE_FILE, IDC_PROFILE_BROWSE, IDC_SCREEN_CHOICE})
        EXPECT_FALSE(user.enabled(id)) << id;
}

TEST(OlderColorPage, ItsButtonsAnswerWithoutAPage) {
    // Called with null handles: no button counts as checked, which is -1, and the value falls back
    // to 0.
    ColorPageInitColorModeButtons({});
    ColorPageCheckColorMode({}, 1);
    EXPECT_EQ(ColorPageGetCheckedColorMode({}), -1);
    EXPECT_EQ(ColorPageGetColorModeValue({}), 0);
}

TEST(OlderColorPage, BearsAnySettings) {
    // Read as a SHORT, 0x7F7F is 32639 and 0x8080 is -32640, so a contrast filled this way is far
    // outside its range and must come out within 50.
    for (const int fill : {0x00, 0x7F, 0x80, 0xFF}) {
        // The sheet gets just two entries of the page table, beginning with the Color page, so
        // that entry must not be the last of the table.
        OlderSheet sheet(
            raster(), {.table = std::span(std::ranges::find(kOlderPageTable, Slot::color, &PageTableEntry::slot), 2)});
        User& user = sheet.open(
            "Color", [=](SheetContext& context) { std::memset(context.devmode, fill, sizeof(DriverDevmode)); });
        user.check("Black only").check("4-color").choose("Color correction", kManual).choose("Resolution", "1200");
        user.click("Details").in(IDD_COLOR_DETAILS_WITH_GENERAL).choose(IDC_DETAILS_SETTING, 1).press("OK");
        user.rightDoubleClick(IDC_LOGO).in(IDD_COLOR_PROFILE).press("OK");
        EXPECT_EQ(user.press("OK").result(), CPSUI_OK);
        EXPECT_EQ(sheet.after().priv.ulResolution, 1200u);
        EXPECT_LE(std::abs(sheet.after().priv.sContrast), 50);
    }
}

// The details

TEST(ColorDetails, AManualCorrectionIsSetForEachFeatureAndCancelTakesItBack) {
    // Turning the general feature into a second one for text makes a list with two lines in the
    // dialog that has no general part.
    OlderSheet sheet(edited(samplePrinter("QIR-900"), "Object=\"General\"", "Object=\"Text\""));
    User& user = sheet.open("Color").choose("Color correction", kManual).press("Apply");
    const DriverDevmode manual = sheet.after();
    const auto chooseUncoated = [&] {
        user.click("Details").in(IDD_COLOR_DETAILS).choose(IDC_DETAILS_LIST, 1).choose("Paper white", 1);
    };
    chooseUncoated();
    EXPECT_EQ(user.items(IDC_DETAILS_LIST), (std::vector<std::string>{"Text\tPreserve black", "Paper white\tPlain"}));
    EXPECT_EQ(user.text(IDC_DETAILS_LIST), "Paper white\tPlain");
    // The dialog writes a choice to the settings immediately, before its own OK and before Apply.
    EXPECT_EQ(sheet.after().priv.extension.sTextFeature[1], 1);
    // Escape must undo the choices of all kinds of objects, not only the last one; the offset
    // picks the control for graphics.
    user.choose("Picture", 1).choose(IDC_DETAILS_SETTING + DETAILS_GRAPHICS, 1).key(VK_ESCAPE);
    EXPECT_EQ(differences(sheet.after(), manual), "");
    EXPECT_FALSE(user.enabled("Apply"));

    chooseUncoated();
    user.choose("Picture", 1).press("OK");
    EXPECT_TRUE(user.enabled("Apply"));
    user.press("Apply");
    // The dialog was cancelled once, so only the second round counts: paper white and the picture
    // are changed, and the chart keeps the command of its first option.
    EXPECT_EQ(commandsOf(sheet),
              "/TextBlack /Pure setcorrection\n/PaperWhite /Uncoated setcorrection\n"
              "/Photo /Saturation setcorrection\n/Chart /Saturation setcorrection\n");
}

TEST(ColorDetails, WhatHoldsForAllObjectsIsSetAndTakenBackInTheSameWay) {
    OlderSheet sheet;
    User& user = sheet.open("Color").choose("Color correction", kManual);
    const auto openDetails = [&]() -> User& { return user.click("Details").in(IDD_COLOR_DETAILS_WITH_GENERAL); };
    openDetails().choose("Paper white", 1).press("OK");
    // Reopening shows the choice although it has not been applied.
    EXPECT_EQ(openDetails().text("Paper white"), "Plain");
    user.choose("Paper white", 0).press("Cancel");
    // Cancel returns to the state in which the dialog was opened, with option 1, and not to the
    // settings that were last applied.
    EXPECT_EQ(sheet.after().priv.extension.sGeneralFeature[0], 1);
}

TEST(ColorDetails, OtherCorrectionsAreOnlyShownAndOnlyFourFeaturesOfAKind) {
    Printer printer = samplePrinter("QIR-900");
    // Moves the features of the other kinds to text; with the added fifth there are five of one
    // kind and none of the rest.
    for (const std::string kind : {"Image", "Graphics", "General"})
        printer = edited(printer, "Object=\"" + kind + "\"", "Object=\"Text\"");
    printer = edited(printer, "<qim:RenderingIntent ID",
                     "<qim:ObjectColorCorrection ID='Fifth' Object='Text'><qim:ObjectColorCorrectionRecord ID='One'/>"
                     "</qim:ObjectColorCorrection><qim:RenderingIntent ID");
    OlderSheet sheet(printer);
    User& user = sheet.open("Color").click("Details").in("Color Correction Details");
    // Makes sure that the edited description really has more features than the list can show;
    // otherwise the check for four would prove nothing.
    ASSERT_EQ(ConfigGetTextColorCorrectionCount(*sheet.context().config), 5);
    EXPECT_EQ(user.items(IDC_DETAILS_LIST).size(), 4u);
    EXPECT_EQ(user.text(IDC_DETAILS_LIST), "");
    // The correction is not the manual one, so choosing a line offers no setting to change, and
    // the list for images is disabled because it has no features.
    EXPECT_FALSE(user.choose(IDC_DETAILS_LIST, 3).visible(IDC_DETAILS_SETTING));
    EXPECT_FALSE(user.enabled(IDC_DETAILS_LIST + DETAILS_IMAGE));
}

// Profile and screen

TEST(ColorFiles, TheUsersFilesAreStoredForThePrinterWhenThePageIsApplied) {
    OlderSheet sheet(raster());
    sheet.machine.write("C:\\Color\\Coated.icc", "");
    User& user = sheet.open("Color").rightDoubleClick(IDC_LOGO).in("Color Profile and Halftone Screen");
    EXPECT_FALSE(user.enabled("Profile file"));
    user.choose("Color profile", "From a file").click(IDC_PROFILE_BROWSE).chooseFile("C:\\Color\\Coated.icc");
    user.choose("Halftone screen", "From a file").type("Screen file", "C:\\Fine.hft");
    // Cancelling the file dialog leaves the typed name in place. Its folder was already passed on
    // as the initial folder, as checked below.
    user.click(IDC_SCREEN_BROWSE).answer("Cancel").press("OK");
    const auto dialogs = sheet.machine.fileDialogs();
    EXPECT_EQ(dialogs.at(0).filter,
              (std::vector<std::string>{"Vorn Chromaterra and ICC Profiles", "*.cw;*.icm;*.icc", "All files", "*.*"}));
    EXPECT_EQ(dialogs.at(1).filter, (std::vector<std::string>{"Vorn Screens", "*.hft", "All files", "*.*"}));
    EXPECT_EQ(dialogs.at(1).initialFolder, "C:\\");
    // OK in the dialog only hands the names to the page; they are stored for the printer when the
    // page is applied.
    EXPECT_EQ(SettingsReadProfile(sheet.printer), u"");
    user.press("Apply");
    EXPECT_EQ(utf8(SettingsReadProfile(sheet.printer)), "C:\\Color\\Coated.icc");
    EXPECT_EQ(utf8(SettingsReadScreen(sheet.printer)), "C:\\Fine.hft");
    DriverDevmode expected = sheet.before;
    expected.pub.dmICMMethod = DMICMMETHOD_NONE;
    // The settings hold just the choice, not the names. The numbers differ by list: 2 means a file
    // for the profile, 1 means a file for the screen.
    expected.priv.extension.sProfile = 2;
    expected.priv.extension.sScreen = 1;
    EXPECT_EQ(differences(sheet.after(), expected), "");

    const auto reopen = [&]() -> User& { return user.rightDoubleClick(IDC_LOGO).in(IDD_COLOR_PROFILE); };
    EXPECT_FALSE(reopen().choose("Color profile", "None").press("Cancel").enabled("Apply"));
    // The same name in other letter case is not a change.
    EXPECT_FALSE(reopen().type("Screen file", "c:\\fine.HFT").press("OK").enabled("Apply"));
    EXPECT_TRUE(reopen().type("Screen file", "C:\\Coarse.hft").press("OK").enabled("Apply"));
    // The pasted name is too long: 259 characters are stored, which is MAX_PATH less the
    // terminator. Choosing no profile also empties its stored name.
    reopen().choose("Color profile", "None").paste("Screen file", std::string(400, 'x')).press("OK").press("OK");
    EXPECT_EQ(sheet.after().priv.extension.sProfile, 1);
    EXPECT_EQ(SettingsReadProfile(sheet.printer), u"");
    EXPECT_EQ(SettingsReadScreen(sheet.printer).size(), 259u);
}

TEST(ColorFiles, ANameThatTheSheetCouldNotReadIsNotOverwritten) {
    OlderSheet sheet(raster());
    SettingsWriteProfile(sheet.printer, u"C:\\Coated.icc");
    // Reading fails while the sheet opens, so the page starts with an empty name although one is
    // stored. The failure is lifted before OK, so an attempt to write would succeed and be
    // noticed.
    sheet.machine.fail("GetPrivateProfileStringW", ERROR_SHARING_VIOLATION, "MiscSettings");
    User& user = sheet.open("Color");
    sheet.machine.failNothing();
    ASSERT_EQ(sheet.context().profileFile, u"");
    // Applies an unrelated change: the empty name was never chosen by the user and must not
    // replace the stored one.
    user.check("Print all text in black").press("OK");
    EXPECT_EQ(utf8(SettingsReadProfile(sheet.printer)), "C:\\Coated.icc");
}

TEST(ColorFiles, ANameThatCouldNotBeWrittenLeavesTheFormerAndIsWrittenNextTime) {
    OlderSheet sheet(raster());
    SettingsWriteScreen(sheet.printer, u"C:\\Fine.hft");
    User& user = sheet.open("Color").rightDoubleClick(IDC_LOGO).in(IDD_COLOR_PROFILE);
    user.choose("Halftone screen", "From a file").type("Screen file", "C:\\Coarse.hft").press("OK");
    // Only the writing fails, so the name that was stored earlier is still there after Apply.
    sheet.machine.fail("WritePrivateProfileStringW", ERROR_SHARING_VIOLATION);
    user.press("Apply");
    sheet.machine.failNothing();
    EXPECT_EQ(utf8(SettingsReadScreen(sheet.printer)), "C:\\Fine.hft");
    // The unrelated change is there to apply the page once more; the name that failed before has
    // to be written along with it, without being entered again.
    user.check("Print all text in black").press("OK");
    EXPECT_EQ(utf8(SettingsReadScreen(sheet.printer)), "C:\\Coarse.hft");
}

TEST(ColorFiles, APrinterLanguageHasNone) {
    OlderSheet sheet;
    // The same click that opens the dialog on a raster printer must open nothing here.
    EXPECT_FALSE(sheet.open("Color").rightDoubleClick(IDC_LOGO).isInterrupted());
}
