// Every template of the driver, as the user sees it with its texts filled in. A new template needs a row here.
//
// With QIR_PICTURES set to a folder, the test leaves a picture of each row there.
#include <algorithm>
#include <cstdlib>

#include "config/store/settings_file.h"
#include "entry/installed_driver.h"
#include "entry/page_table.h"
#include "ids/about.h"
#include "ids/dialogs.h"
#include "ids/exceptions_page.h"
#include "ids/extra_settings.h"
#include "ids/finishing_page.h"
#include "ids/fonts_page.h"
#include "ids/image_align_page.h"
#include "ids/image_conversion.h"
#include "ids/job_page.h"
#include "ids/legacy_controls.h"
#include "ids/ps_job_options.h"
#include "ids/summary_page.h"
#include "ids/watermark_controls.h"
#include "legacy/older_pages.h"
#include "legacy/overlays/overlay_name_dialog.h"
#include "pictures/picture.h"
#include "testing/layout.h"
#include "ui/framework/message_dialog.h"
#include "ui/framework/settings_dialogs.h"
#include "ui/framework/settings_operations.h"
#include "ui/pages/about/branded_about.h"
#include "ui/pages/job/two_choice_dialog.h"
#include "ui/pages/watermarks/image_conversion_dialog.h"
#include "ui/test_sheet.h"
#include "windows/window.h"

using namespace platform;

namespace {

// Drives each dialog template into view and checks its layout. A row of kLooks names a template,
// the steps that bring it up, and the pages and printer these need. Template.IsLaidOutWell
// installs that printer, takes the steps, makes sure that the right template is showing, and hands
// its window to layoutFaults(). Templates.AllHaveTheirRow then compares the table with the
// templates in the driver's language library, so that none is forgotten. The helpers before the
// table hold steps that several rows share, and mostly return the user, so that a row can go on
// from there.
struct Look {
    const char* name;  // of the test and its picture; a template whose controls change has a row for each look
    // Also tells the test which window to check, so a row whose steps end on another template
    // fails.
    int templateId;
    // Brings it to the front. The driver's own pages begin with preferences(sheet).
    void (*reach)(TestSheet& sheet);
    // Handed to layoutFaults() as it is.
    std::set<int> unlabelled = {};  // controls that may be empty, or have no label
    // Handed to TestSheet. A row that leaves this out opens the installed driver's own sheet, or
    // just needs some page to open a dialog from.
    SheetPages pages = {.table = kOnePlainPage};
    // A function and not a Printer, so that a sample is made when its row runs and not for the
    // whole table before main().
    Printer (*printer)() = [] { return samplePrinter("QIR-900"); };
};

template <typename Open>
void openDialog(TestSheet& sheet, Open open) {
    const Dialog page = sheet.open().pageWindow();
    // Captured by value, since this function returns while the dialog is still up: the Credits row
    // clicks in it afterwards. A reference to page or open would dangle by then.
    sheet.user.run([=] { open(page); });
}

// Asks for QIR-900 by name. A row with another sample cannot use this and opens the sheet itself,
// as JobForPcl does.
User& preferences(TestSheet& sheet) { return sheet.user.openPreferences("QIR-900"); }

// Needs a sheet that has the page "Custom sizes", so the rows that call this pass kOlderPages. The
// dialog is done with at the end, and EditCustomSize can go on with Edit on the page.
User& addCustomSize(TestSheet& sheet) {
    return sheet.open().open("Custom sizes").click("New").in("New Custom Size").type("Name", "Menu card").press("Add");
}

// A manual with tabs before two chapters, a coloured part and a wide appendix. The odd pages of another part are
// picked.
User& exceptions(TestSheet& sheet) {
    // Five ranges from one text. The open one, "49..", is listed as "49..99999", and that is the
    // name to choose it by below.
    User& user =
        preferences(sheet).open("Page exceptions").type("New ranges", "1..8, 9, 21, 30..48, 49..").click("Add");
    // Apply works on the chosen range, so the range comes first, then the pages, the medium and
    // the button, once for each range.
    for (const auto& [pages, medium] : {std::pair{"1..8", "Blue"}, {"49..99999", "TabloidCover"}})
        user.choose("Ranges", pages).check("All pages").choose("Medium", medium).click("Apply to pages");
    // Leaves the media panel, so that the medium chosen below belongs to an insert and not to the
    // pages themselves.
    user.click("Inserts");
    for (const char* chapter : {"9", "21"})
        user.choose("Ranges", chapter).click(IDC_EXC_PAGE_1).choose("Medium", "Tabs5").click("Apply to pages");
    // Picked but not applied. The rows go on from here with 30..48 chosen and the inserts panel in
    // front; those that want the whole range check all pages first.
    return user.choose("Ranges", "30..48").check("Odd pages");
}

// Returns with the editor still open. A row that wants the page behind it presses Add.
User& newWatermark(TestSheet& sheet) {
    return preferences(sheet).open("Watermarks").click("New").in("New Watermark").type("Text", "CONFIDENTIAL");
}

// The dialog stays, because it never hears that it should start.
void convertImage(Dialog page) {
    // WM_APP is answered here and never reaches the real procedure; all other messages do. The
    // lambda captures nothing, or it would not convert to a DLGPROC.
    const DLGPROC stalled = [](HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) -> INT_PTR {
        return message == WM_APP || BmpConvertDialogProc(dialog, message, wParam, lParam);
    };
    // May live on the stack, because the modal call below comes back only after the dialog has
    // closed.
    ImageConversion conversion;
    RunModalDialog(page, IDD_IMAGE_CONVERSION, stalled, &conversion);
}

// Has a name because it serves both as a row's printer and as the sample that edited() changes for
// other rows.
Printer rasterPress() { return samplePrinter("QIR-900-Raster"); }

// The same steps lead to two templates, and the printer decides which: ColorDetailsWithGeneral
// uses the plain sample, ColorDetailsOfImages an edited raster one.
User& openColorDetails(TestSheet& sheet) {
    return sheet.open().open("Color").choose("Color correction", "Manual").click("Details");
}

User& openOverlays(TestSheet& sheet) {
    // The context is filled in before the sheet opens, so the overlay needs no file on the disk to
    // be listed.
    sheet.open([](SheetContext& context) {
        // The third value is the title, by which the overlay is chosen below. The first is its
        // file name.
        context.overlays = {
            {u"LETTER.OVL", u"C:\\LETTER.BMP", u"Letterhead", DMPAPER_A4, DMORIENT_PORTRAIT, 600, DMCOLOR_COLOR}};
        context.renderLibraryPath = u"qirrender.dll";
        context.overlayLibraryPath = "qirovl.dll";
    });
    return sheet.user.open("Overlays").choose("Overlay files", "Letterhead");
}

User& openExtraSettings(TestSheet& sheet) {
    sheet.open([](SheetContext& context) {
        // Goes with the double click of the right button on the logo below, which opens the
        // dialog.
        context.allowExtra = true;
        context.overlays = {{u"LETTER.OVL", u"", u"Letterhead", DMPAPER_A4, DMORIENT_PORTRAIT, 600, DMCOLOR_COLOR}};
        // One text watermark and one entry left at its defaults. WatermarkStyle shows the dialog
        // with them, as OverlayStyle does with the overlay above.
        context.watermarks = {{.WMType = WatermarkText, .WMString = u"DRAFT", .WMFileName = u"1.wmb"}, {}};
    });
    return sheet.user.open("Covers and scaling").rightDoubleClick(IDC_LOGO).in("Extra Settings");
}

void openColorWizards(TestSheet& sheet) {
    // The folder comes first, as the settings file is written into it.
    CreateDirectoryW(u"C:\\TEMP", nullptr);
    // Five sections, numbered from 1, all with the same name in them. They are written before the
    // sheet opens, so that the page finds them.
    for (LONG wizard = 1; wizard <= 5; ++wizard)
        SettingsSection(u"C:\\TEMP\\COLORSET.INI", SettingsKey(u"Wizard", wizard).text())
            .write(u"Name", u"Calibrate the press");
    sheet.open().open("Color wizards");
}

// The values stand in the order of Look: name, template, steps, unlabelled controls, pages,
// printer. A row that gives a later one without an earlier one writes {} in its place, or names
// its members as JobForPcl does. A template may have several rows, but a name may stand only once.
const Look kLooks[] = {
    {"Message", IDD_MESSAGE,
     [](TestSheet& sheet) { openDialog(sheet, [](Dialog page) { UiShowMessage(page, IDS_ENGINE_NOT_STARTED); }); }},
    {"LongMessage", IDD_MESSAGE,
     [](TestSheet& sheet) {
         openDialog(sheet, [](Dialog page) {
             WideText text;
             // Three conflict texts, with an empty line after each, and a fourth message at the
             // end: much more text than in the row above, in the same template.
             for (const DWORD id : {IDS_CONFLICT_STAPLED_LENGTHS, IDS_CONFLICT_PUNCH_SETTINGS, IDS_CONFLICT_BACK_SIDE})
                 text += page.string(id) + TEXT("\r\n\r\n");
             UiShowMessageText(page, text + page.string(IDS_ENGINE_NOT_STARTED));
         });
     }},
    {"SaveSettings", IDD_SAVE_SETTINGS, [](TestSheet& sheet) { openDialog(sheet, SettingsAskForName); }},
    {"LoadSettings", IDD_LOAD_SETTINGS,
     [](TestSheet& sheet) {
         openDialog(sheet, [](Dialog page) {
             // Saved first, so that the dialog has something to list. EXPECT and not ASSERT: after
             // a failure the dialog still opens, and the layout is checked all the same.
             EXPECT_TRUE(
                 SettingsSaveAs(TEXT("Manuals, stapled"), page.sheet().userFolder + TEXT("\\1.INI"), page.sheet()));
             // Has to come between saving and asking, or the list would be the one from before the
             // file was there.
             SettingsRefreshSavedList(page.sheet());
             SettingsAskForFile(page);
         });
     }},

    {"ExceptionsEmpty", IDD_EXCEPTIONS_PAGE, [](TestSheet& sheet) { preferences(sheet).open("Page exceptions"); }},
    {"ExceptionMedia", IDD_EXCEPTIONS_PAGE, [](TestSheet& sheet) { exceptions(sheet).click("Other media"); }},
    {"ExceptionInserts", IDD_EXCEPTIONS_PAGE,
     [](TestSheet& sheet) { exceptions(sheet).check("All pages").click("Apply to pages"); }},
    {"ExceptionSubset", IDD_EXCEPTIONS_PAGE,
     [](TestSheet& sheet) {
         // The two boxes are named by number and the buttons by their words. Nothing is applied,
         // so the picture shows the panel with its choices still open.
         exceptions(sheet)
             .check(IDC_EXC_ALL_PAGES)
             .click("Finishing")
             .check(IDC_EXC_SUBSET)
             .click("Stapler")
             .click("Front and back");
     }},
    {"ExceptionLayout", IDD_EXCEPTIONS_PAGE,
     [](TestSheet& sheet) {
         // Still for the odd pages of 30..48, as exceptions() has left them.
         exceptions(sheet).click("Layout").click("Two-sided, short edge").click("Starts a chapter");
     }},
    {"ExceptionShift", IDD_EXCEPTIONS_PAGE,
     [](TestSheet& sheet) {
         // The unit is set before the number is typed, so that -20.32 counts as millimetres. That
         // is 0.8 inches, as 20.32 / 25.4 = 0.8, and so the very end of the range.
         exceptions(sheet)
             .click(IDC_EXC_SHIFT_PANEL)
             .check(IDC_EXC_SHIFT)
             .check("Millimeters")
             .type(IDC_EXC_FRONT_X, "-20.32");
     }},
    {"ExceptionSummary", IDD_EXCEPTIONS_PAGE,
     [](TestSheet& sheet) {
         User& user = exceptions(sheet).check(IDC_EXC_ALL_PAGES).click(IDC_EXC_SHIFT_PANEL).check(IDC_EXC_SHIFT);
         // Applied this time, so that the summary has a shift to show beside the media and the
         // tabs. The message that follows is dismissed, or the click on Summary would not reach
         // the page.
         user.type(IDC_EXC_FRONT_X, "0.25").click("Apply to pages").dismiss();
         user.click("Summary");
     }},

    {"Job", IDD_JOB_PAGE, [](TestSheet& sheet) { preferences(sheet); }},
    {"JobCover", IDD_JOB_PAGE, [](TestSheet& sheet) { preferences(sheet).click("Back cover").click("Front side"); }},
    {"JobInterleaves", IDD_JOB_PAGE,
     [](TestSheet& sheet) {
         // Changes the paper size too, which the other rows for this page leave alone.
         preferences(sheet).click("Transparencies, printed interleaves").choose("Paper size", "A4");
     }},
    {.name = "JobForPcl",
     .templateId = IDD_JOB_PAGE,
     .reach = [](TestSheet& sheet) { sheet.user.openPreferences("QIR-900-PCL"); },
     .printer = [] { return samplePrinter("QIR-900-PCL"); }},
    {"PostScriptJobOptions", IDD_PS_JOB_OPTIONS,
     [](TestSheet& sheet) { preferences(sheet).click("PostScript options"); }},
    {"TwoChoices", IDD_TWO_CHOICE,
     [](TestSheet& sheet) {
         openDialog(sheet, [](Dialog page) { RunModalDialog(page, IDD_TWO_CHOICE, TwoChoiceDialogProc); });
     }},
    {"Notes", IDD_NOTES_PAGE, [](TestSheet& sheet) { preferences(sheet).open("Notes").click("On error"); }},
    {"Finishing", IDD_FINISHING_PAGE, [](TestSheet& sheet) { preferences(sheet).open("Finishing"); }},
    {"Stapling", IDD_FINISHING_PAGE,
     [](TestSheet& sheet) {
         preferences(sheet).open("Finishing").click("Stapler").click("Front and back").check("Punch holes");
     }},

    {"Bookmaking", IDD_FINISHING_PAGE,
     [](TestSheet& sheet) {
         // The sheet opens on the Job page, so the medium and the two sides are set there before
         // the move to Finishing.
         User& user = preferences(sheet).choose(IDC_JOB_MEDIA, "Tabloid").click("Two-sided, long edge");
         user.open("Finishing").click("Bookmaker").click("Saddle stitch").check("Trim");
     }},
    {"PunchedRanges", IDD_FINISHING_PAGE,
     [](TestSheet& sheet) {
         User& user = exceptions(sheet).open("Finishing").check("Punch holes");
         // The ranges typed on the exceptions page are offered here too. Punching is on for the
         // job, and then off for page 9 alone.
         user.choose(IDC_PUNCH_RANGES, "9").uncheck("Punch the selected pages");
     }},

    {"JobInformation", IDD_JOB_INFO_PAGE, [](TestSheet& sheet) { preferences(sheet).open("Job information"); }},

    {"NoWatermark", IDD_WATERMARKS_PAGE, [](TestSheet& sheet) { preferences(sheet).open("Watermarks"); }},
    {"Watermarks", IDD_WATERMARKS_PAGE, [](TestSheet& sheet) { newWatermark(sheet).press("Add"); }},
    {"NewWatermark", IDD_WATERMARK_EDITOR, [](TestSheet& sheet) { newWatermark(sheet); }},
    {"EditWatermark", IDD_WATERMARK_EDITOR,
     [](TestSheet& sheet) {
         // There must be a watermark before one can be edited, so this row first adds its own,
         // with an outline and an angle that differ from those of a new one.
         newWatermark(sheet).type("Text", "Proof").check("Outline").type("Angle", "20").press("Add");
         // The same template as for a new watermark, under another title. The user has to be sent
         // into it by that title before going on.
         sheet.user.click("Edit").in("Edit Watermark").choose("Placement", "All over the page").click("Change unit");
     }},
    {"ImageConversion", IDD_IMAGE_CONVERSION, [](TestSheet& sheet) { openDialog(sheet, convertImage); }},

    {"Image", IDD_IMAGE_PAGE,
     [](TestSheet& sheet) {
         // Like ExceptionShift, but for the whole job: the box, then the unit, then the number,
         // again at the end of the range.
         preferences(sheet)
             .open("Image")
             .check(IDC_ALIGN_ON)
             .click(IDC_ALIGN_MILLIMETRES)
             .type(IDC_ALIGN_FRONT_X, "-20.32");
     }},
    {"Summary",
     IDD_SUMMARY_PAGE,
     [](TestSheet& sheet) { preferences(sheet).open("Summary and templates"); },
     {IDC_TEMPLATE_PATH}},

    {"Fonts", IDD_FONTS_PAGE, [](TestSheet& sheet) { preferences(sheet).open("Fonts"); }},
    {"FontsReadOnly",
     IDD_FONTS_PAGE,
     [](TestSheet& sheet) { sheet.open([](SheetContext& context) { context.accessDenied = true; }).open("Fonts"); },
     {},
     kDriverPages},
    {"DeviceFonts", IDD_DEVICE_FONTS_PAGE, [](TestSheet& sheet) { sheet.user.openProperties("QIR-900"); }},
    {.name = "DeviceFontsReadOnly",
     .templateId = IDD_DEVICE_FONTS_PAGE,
     .reach = [](TestSheet& sheet) { sheet.user.openProperties("QIR-900"); },
     .printer =
         [] {
             Printer printer = samplePrinter("QIR-900");
             // Here the printer itself refuses changes. FontsReadOnly gets there by another way,
             // through accessDenied in the context of the sheet.
             printer.readOnly = true;
             return printer;
         }},
    {"NewFontPair", IDD_FONT_PAIR, [](TestSheet& sheet) { preferences(sheet).open("Fonts").click("New"); }},
    {"EditFontPair", IDD_FONT_PAIR, [](TestSheet& sheet) { preferences(sheet).open("Fonts").click("Edit"); }},

    {"About",
     IDD_ABOUT,
     [](TestSheet& sheet) { preferences(sheet).open("Fonts").click("About"); },
     {IDC_ABOUT_LINE_FIRST + 2, IDC_ABOUT_LINE_FIRST + 4, IDC_ABOUT_LINE_FIRST + 8}},
    {"AboutPage", IDD_ABOUT_PAGE, [](TestSheet& sheet) { sheet.open(); }, {}, {.aboutPage = kDriverPages.aboutPage}},
    {"BrandedAbout", IDD_BRANDED_ABOUT, [](TestSheet& sheet) { openDialog(sheet, ShowBrandedAbout); }},
    {"Credits",
     IDD_BRANDED_ABOUT,
     [](TestSheet& sheet) {
         openDialog(sheet, ShowBrandedAbout);
         // The credits appear in the dialog that is already open, so the template is the same as
         // in the row above.
         sheet.user.in("About").click("Credits");
     },
     {IDC_BRAND_CREDITS}},

    // The older pages: media and custom sizes
    {"Media", IDD_MEDIA_PAGE,
     [](TestSheet& sheet) {
         sheet.open().choose("Pages per sheet", "4 pages").type("Copies", "12").check(IDC_MEDIA_DUPLEX_LAST);
     },
     previewLinesAnd(), kOlderPages},
    {"MediaBooklet", IDD_MEDIA_PAGE, [](TestSheet& sheet) { sheet.open().choose("Pages per sheet", "Booklet"); },
     previewLinesAnd(), kOlderPages},
    {"MediaPoster", IDD_MEDIA_PAGE,
     [](TestSheet& sheet) { sheet.open([](SheetContext& context) { context.devmode->priv.sPosterGrowth = 2; }); },
     previewLinesAnd(), kOlderPages},
    {"CustomSizes", IDD_CUSTOM_SIZE_PAGE, [](TestSheet& sheet) { addCustomSize(sheet); }, previewLinesAnd(),
     kOlderPages},
    {"NewCustomSize",
     IDD_CUSTOM_SIZE,
     [](TestSheet& sheet) { sheet.open().open("Custom sizes").click("New"); },
     {},
     kOlderPages},
    {"EditCustomSize", IDD_CUSTOM_SIZE, [](TestSheet& sheet) { addCustomSize(sheet).click("Edit"); }, {}, kOlderPages},

    // Paper
    {"CoversAndScaling", IDD_PAPER_PAGE,
     [](TestSheet& sheet) {
         // The two covers get different choices, so that the picture tells them apart.
         sheet.open().open("Covers and scaling").choose(IDC_PAPER_FRONT_COVER, "Printed on both sides");
         sheet.user.choose(IDC_PAPER_BACK_COVER, "Blank").choose("Fit to paper", "A3");
     },
     previewLinesAnd(), kOlderPages},
    {"CoversOfBooklet", IDD_PAPER_PAGE,
     [](TestSheet& sheet) {
         // The booklet is chosen on the first page and changes what this one shows, so the order
         // matters.
         sheet.open().choose("Pages per sheet", "Booklet").open("Covers and scaling").type(IDC_PAPER_ZOOM, "80");
     },
     previewLinesAnd(), kOlderPages},
    {"PaperOptions",
     IDD_PAPER_OPTIONS,
     [](TestSheet& sheet) {
         // Goes into the dialog by its title, because there is more to choose in it. A row that
         // ends with opening a dialog can leave that to the test.
         sheet.open().open("Covers and scaling").click("More options").in("More Options");
         sheet.user.choose(IDC_OPTIONS_SEPARATORS, "A copy of each page").choose(IDC_OPTIONS_MARGINS, "Custom margins");
     },
     {},
     kOlderPages},
    {"PaperOptionsOfBooklet",
     IDD_PAPER_OPTIONS,
     [](TestSheet& sheet) {
         sheet.open().choose("Pages per sheet", "Booklet").open("Covers and scaling").click("More options");
     },
     {},
     kOlderPages},
    {"OlderPostScriptOptions",
     IDD_OLDER_POSTSCRIPT,
     [](TestSheet& sheet) { sheet.open().open("Covers and scaling").click("PostScript options"); },
     {},
     kOlderPages},
    {"InsertedPages",
     IDD_EXTRA_SETTINGS,
     [](TestSheet& sheet) {
         // The lists are used by position here. An entry added before these would quietly change
         // what the picture shows.
         openExtraSettings(sheet).choose(IDC_EXTRA_LIST, 2).choose(IDC_EXTRA_INSERTS, 4).type("Page numbers", "3,7");
     },
     {},
     kOlderPages},
    {"MediaStyle",
     IDD_EXTRA_SETTINGS,
     [](TestSheet& sheet) { openExtraSettings(sheet).choose("Kind", "Pages on other paper"); },
     {},
     kOlderPages,
     rasterPress},
    {"WatermarkStyle",
     IDD_EXTRA_SETTINGS,
     [](TestSheet& sheet) { openExtraSettings(sheet).choose("Kind", "Pages with a watermark"); },
     {},
     kOlderPages,
     rasterPress},
    {"OverlayStyle",
     IDD_EXTRA_SETTINGS,
     [](TestSheet& sheet) { openExtraSettings(sheet).choose("Kind", "Pages with an overlay"); },
     {},
     kOlderPages,
     rasterPress},
    {"OverlayStyleOfXps",
     IDD_EXTRA_SETTINGS,
     [](TestSheet& sheet) { openExtraSettings(sheet).choose("Kind", "Pages with an overlay"); },
     {},
     kOlderPages,
     [] { return samplePrinter("QIR-900-XPS"); }},

    // Colour, header and footer
    {"Color", IDD_COLOR_PAGE, [](TestSheet& sheet) { sheet.open().open("Color").check(IDC_COLOR_MODE_FIRST); },
     previewLinesAnd(), kOlderPages},
    {"ColorOfXps", IDD_COLOR_PAGE, [](TestSheet& sheet) { sheet.open().open("Color").choose("Color correction", 3); },
     previewLinesAnd(), kOlderPages, [] { return samplePrinter("QIR-900-XPS"); }},
    {"ColorOfImages", IDD_COLOR_PAGE, [](TestSheet& sheet) { sheet.open().open("Color"); }, previewLinesAnd(),
     kOlderPages, rasterPress},
    {"ColorOfXpsImages", IDD_COLOR_PAGE, [](TestSheet& sheet) { sheet.open().open("Color"); }, previewLinesAnd(),
     kOlderPages, [] { return edited(samplePrinter("QIR-900-XPS"), "application/vnd.ms-XPS", "image/tiff"); }},
    {"Adjustments", IDD_COLOR_PAGE,
     [](TestSheet& sheet) { sheet.open().open("Color").check(IDC_COLOR_MODE_FIRST).type("Contrast", "-50"); },
     previewLinesAnd(), kOlderPages, rasterPress},
    {"ColorDetails",
     IDD_COLOR_DETAILS,
     [](TestSheet& sheet) { sheet.open().open("Color").click("Details"); },
     {},
     kOlderPages,
     [] { return edited(rasterPress(), "Object=\"General\"", "Object=\"Text\""); }},
    {"ColorDetailsWithGeneral",
     IDD_COLOR_DETAILS_WITH_GENERAL,
     [](TestSheet& sheet) { openColorDetails(sheet); },
     {},
     kOlderPages},
    {"ColorDetailsOfImages",
     IDD_COLOR_DETAILS_OF_IMAGES,
     [](TestSheet& sheet) { openColorDetails(sheet); },
     {},
     kOlderPages,
     [] { return edited(rasterPress(), "image/tiff", "image/postscript"); }},
    {"ColorProfile",
     IDD_COLOR_PROFILE,
     [](TestSheet& sheet) { sheet.open().open("Color").rightDoubleClick(IDC_LOGO); },
     {},
     kOlderPages,
     rasterPress},
    {"ColorWizards", IDD_COLOR_WIZARD_PAGE, openColorWizards, {}, kOlderPages},
    {"Overlays", IDD_HEADER_FOOTER_PAGE,
     [](TestSheet& sheet) { openOverlays(sheet).choose("Overlay", "Use an overlay with header and footer"); },
     previewLinesAnd({IDC_HEADER_FONT_COLOR}), kOlderPages},
    {"OverlaysOfImages", IDD_HEADER_FOOTER_PAGE, [](TestSheet& sheet) { openOverlays(sheet); }, previewLinesAnd(),
     kOlderPages, rasterPress},
    {"OverlaysOfBooklet", IDD_HEADER_FOOTER_PAGE,
     [](TestSheet& sheet) { sheet.open().choose("Pages per sheet", "Booklet").open("Overlays"); }, previewLinesAnd(),
     kOlderPages},
    {"OverlayInfo",
     IDD_OVERLAY_INFO,
     [](TestSheet& sheet) { openOverlays(sheet).click("Properties"); },
     {},
     kOlderPages},
    {"OverlayPreview",
     IDD_OVERLAY_INFO,
     [](TestSheet& sheet) { openOverlays(sheet).click("Preview"); },
     {},
     kOlderPages,
     rasterPress},
    {"OverlayName", IDD_OVERLAY_NAME,
     [](TestSheet& sheet) {
         openDialog(sheet, [](Dialog page) {
             // Lives in the lambda that runs the dialog, and so as long as the question is open.
             OverlayNameRequest request = {.hResources = page.sheet().hResources, .fileName = u"LETTER.OVL"};
             AskForOverlayName(page, request);
         });
     }},

    // Device options
    {"DeviceOptions", IDD_DEVICE_OPTIONS_PAGE,
     [](TestSheet& sheet) { sheet.open().open("Device options").choose("Equipment", 2).choose("Printer features", 0); },
     previewLinesAnd(), kOlderPages},
    {"DeviceOptionsReadOnly", IDD_DEVICE_OPTIONS_PAGE,
     [](TestSheet& sheet) {
         sheet.open([](SheetContext& context) { context.accessDenied = true; });
         // The page can still be looked through when access is denied: choosing a feature has to
         // work.
         sheet.user.open("Device options").choose("Printer features", 3);
     },
     previewLinesAnd(), kOlderPages},
    {"DeviceEquipment",
     IDD_DEVICE_EQUIPMENT_PAGE,
     [](TestSheet& sheet) {
         // The page has the same title as in the rows above, but on a device sheet it comes from
         // another template.
         sheet.open([](SheetContext& context) { context.isDeviceSheet = true; }).open("Device options");
     },
     {},
     kOlderPages},

    // Settings
    {"Settings", IDD_SETTINGS_PAGE, [](TestSheet& sheet) { sheet.open().open("Settings"); }, previewLinesAnd(),
     kOlderPages},
    {"DevmodeEditor",
     IDD_EDIT_DEVMODE,
     [](TestSheet& sheet) {
         // Opens the way to the editor, which is again the right button on the logo, this time on
         // the Settings page.
         sheet.open([](SheetContext& context) { context.allowEditDevmode = true; });
         sheet.user.open("Settings").rightDoubleClick(IDC_LOGO).in("Edit DEVMODE").choose(IDC_DEVMODE_FIELDS, 190);
     },
     {},
     kOlderPages},
};

// The parameter is the index of a row in kLooks, not the row itself.
struct Template : testing::TestWithParam<size_t> {};

}  // namespace

TEST_P(Template, IsLaidOutWell) {
    const Look& look = kLooks[GetParam()];
    const Printer printer = look.printer();
    // Declared before the sheet and so destroyed after it: the sheet needs the installed driver to
    // the end.
    InstalledDriver driver(withTestPages(printer));
    // Before any sheet is opened, as for a printer that has just been installed.
    driver.initializePrinter();
    TestSheet sheet(look.pages, printer.name);
    User& user = sheet.user;
    look.reach(sheet);
    // Some rows stop as soon as their dialog is open. The user is sent into it here, by the number
    // of the template, so they need not know its title.
    if (user.isInterrupted()) user.in(look.templateId);

    const auto isIt = [&](HWND window) { return windowOf(window)->dialog.templateId == look.templateId; };
    // A dialog is the user's window itself, while a page is a child inside the sheet, so both are
    // tried.
    const HWND shown = isIt(user.window()) ? user.window() : user.pageWindow();
    // Stops here when the steps have ended somewhere else, since a good layout of another template
    // would prove nothing.
    ASSERT_TRUE(isIt(shown));
    // The faults come back as text, which the failure then shows. The test goes on, so a faulty
    // layout still gets its picture.
    EXPECT_EQ(layoutFaults(shown, look.unlabelled), "");
    // Without the variable no picture is saved. The picture is of the whole window, so a page
    // appears with the sheet around it.
    if (const char* folder = std::getenv("QIR_PICTURES"))
        savePicture(user.window(), std::filesystem::path(folder) / (std::string(look.name) + ".png"));

    // Everything has to be closed before the counting, or the open sheet itself would count as
    // left over.
    user.cancelAll();
    EXPECT_EQ(driver.machine.windows(), 0);
    EXPECT_EQ(driver.machine.drawingObjects(), 0);
}

// The range follows the size of the table, so a new row is run without a change here. The name of
// the row becomes part of the test's name, for which GoogleTest takes letters, digits and
// underscores, and no name twice.
INSTANTIATE_TEST_SUITE_P(Every, Template, testing::Range(size_t{0}, std::size(kLooks)),
                         [](const auto& row) { return kLooks[row.param].name; });

TEST(Templates, AllHaveTheirRow) {
    Machine machine;
    const Printer printer = samplePrinter("QIR-900");
    // Puts the files of the driver in the printer's folder, from which the library is loaded next.
    machine.install(printer);
    // Declared after the machine, so the library is released while the machine still exists.
    const LoadedModule library(LoadLibraryW(wide(printer.folder + "\\enUS.dll").c_str()));
    // A set, because several rows may share a template.
    std::set<int> seen;
    for (const Look& look : kLooks)
        seen.insert(look.templateId);
    // Works both ways: a template without a row fails, and so does a row whose template is not in
    // the library.
    EXPECT_EQ(dialogTemplates(library.get()), seen);
}
