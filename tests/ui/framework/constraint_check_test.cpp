/*
 * Runs a property sheet against sample printers whose configuration holds dependencies, and checks
 * which choices the constraint check reads and where it puts its outcome. A dependency joins
 * conditions with actions; one with conditions alone withdraws the option it names. Choices come
 * from the controls of active pages and otherwise from the settings, and changes go back the same
 * way. Tests without a page table thus look at the settings, while those with kOlderPages look at
 * combos, buttons and lists. The check runs when the sheet opens, when a page appears and, on
 * pages that ask for it, after a change by the user.
 */
#include "ui/framework/constraint_check.h"

#include "config/config_media.h"
#include "ids/legacy_controls.h"
#include "ui/framework/sheet_choices.h"
#include "ui/test_sheet.h"

using namespace platform;

namespace {

// Used without any then(), this makes a constraint that takes the option itself off the printer's
// offer.
std::string when(std::string feature, std::string option) {
    return "<u:FeatureCondition FeatureID='" + feature + "' ConditionOperator='Equal' FeatureSetting='" + option +
           "'/>";
}
// An appearance of Gray also disables the control that shows the feature, for as long as the
// condition holds. Left empty, the value is set and the control stays usable.
std::string then(std::string feature, std::string option, std::string appearance = "") {
    return "<u:SetFeature FeatureID='" + feature + "' FeatureSetting='" + option + "' Appearance='" + appearance +
           "'/>";
}
const std::string kLabels = when("MediaType", "Label");
constexpr LONG kLabelOption = 4;

// Each string becomes a Dependency of its own. Conditions and actions that belong together must
// therefore be joined into one string, while separate strings work independently.
SettingsPrinterTraits pressWith(const std::vector<std::string>& constraints, std::string language = "image/tiff") {
    SettingsPrinterTraits traits = withTestPages({.language = language});
    // The tests name options by their position here: Glue=2 is Hot, and MediaInputTrayCheck runs
    // from 0, Automatic, to 3, Bottom.
    traits.features = {{"u:GenericFeature", "ID='Glue' DefaultSetting='Off'", {{"Off"}, {"Cold"}, {"Hot"}}},
                       {"u:MediaInputTrayCheck",
                        "ID='MediaInputTrayCheck' DefaultSetting='Automatic'",
                        {{"Automatic", "ClassifyingID='device-setting'"},
                         {"Top", "ClassifyingID='top'"},
                         {"Middle", "ClassifyingID='middle'"},
                         {"Bottom", "ClassifyingID='bottom'"}}}};
    traits.sections = "<u:BaseUnit>";
    for (const std::string& constraint : constraints)
        traits.sections += "<u:Dependency>" + constraint + "</u:Dependency>";
    traits.sections += "</u:BaseUnit>";
    return traits;
}

// The setting counts media types from 1 and the constraint choices count from 0, so option 4 is
// stored as 5.
void chooseLabels(SheetContext& sheet) { sheet.devmode->priv.sMediaTypeIndex = kLabelOption + 1; }

// A blank follows every number, which lets a search for "MediaSize=1 " match the whole value and
// not just its first digit. The features keep the order in which they were collected.
std::string choices(const SheetContext& sheet) {
    std::string text;
    for (const ConstraintChoice& choice : CollectConstraintChoices(sheet).choices)
        text += utf8(choice.feature) + "=" + std::to_string(choice.option) + " ";
    return text;
}

// The older pages, as far as the framework knows them

template <int first, int last>
constexpr PageFeatureControls kButtons = {
    .checkButton = [](Dialog page, LONG option) { CheckRadioButton(page, first, last, first + option); },
    .checkedButton =
        [](Dialog page) {
            // Counts down from the last button and ends at -1 if none is checked. With three
            // buttons it tries 2, 1 and 0.
            LONG option = last - first;
            // The range has to be tested first, or the loop would ask for the control before the
            // group once it reaches -1.
            while (option >= 0 && !page[first + option].isChecked())
                --option;
            return option;
        },
};

// Every older page uses the same dialog template, so one routine fills them all, whatever slot the
// page takes. It also has to leave a selection everywhere, because an active page is read instead
// of the settings.
void InitOlderPage(Dialog page) {
    PageFillInputTrayCombo(page, IDC_MEDIA_TRAY, 0);
    PageFillMediaTypeCombo(page, IDC_MEDIA_TYPE, 0);
    PageFillResolutionCombo(page, IDC_COLOR_RESOLUTION, 0);
    // Row 0 carries 1, so these combos start out with option 1. The row for kBookletLayout can be
    // chosen by its text, 99, and -1 stands for a row that names no option.
    for (const int id : {IDC_MEDIA_PAPER, IDC_MEDIA_OUTPUT_BIN, IDC_MEDIA_PAGES_PER_SHEET, IDC_PAPER_TARGET})
        for (const LONG data : {1, 0, kBookletLayout, -1})
            page.comboBox(id).add(wide(std::to_string(data)), data);
    for (const int id : {IDC_MEDIA_TRAY, IDC_MEDIA_TYPE, IDC_COLOR_RESOLUTION, IDC_MEDIA_PAPER, IDC_MEDIA_OUTPUT_BIN,
                         IDC_MEDIA_PAGES_PER_SHEET, IDC_PAPER_TARGET})
        page.comboBox(id).select(0);
    page.listBox(IDC_DEVICE_FEATURES).add(TEXT("Glue"), 0);
    // Leaves Other selected and Glue not, so that a change to Glue has to move the selection and
    // put it back.
    page.listBox(IDC_DEVICE_FEATURES).select(page.listBox(IDC_DEVICE_FEATURES).add(TEXT("Other"), 1));
    page[IDC_MEDIA_DUPLEX_FIRST].check();
    page[IDC_COLOR_MODE_LAST].check();
}

template <Slot slot>
constexpr PageTableEntry olderPage(PageFeatureControls features = {}) {
    // The true makes the page run the check after each change by the user.
    return {slot, IDS_PAGE_JOB, IDD_TEST_OLDER_PAGE, 0, PlainPageProc<slot, true>, nullptr, InitOlderPage, features};
}

// The lambda in kOlderPages stands outside any function and has no local variable to capture, so
// it reports here. The text is added to and not reset between tests.
std::string featuresShown;
constexpr PageTableEntry kOlderPages[] = {
    olderPage<Slot::media>(kButtons<IDC_MEDIA_DUPLEX_FIRST, IDC_MEDIA_DUPLEX_LAST>),
    olderPage<Slot::color>(kButtons<IDC_COLOR_MODE_FIRST, IDC_COLOR_MODE_LAST>),
    olderPage<Slot::deviceOptions>(
        {.showFeature = [](Dialog page) { featuresShown += utf8(page.listBox(IDC_DEVICE_FEATURES).selectedText()); }}),
    olderPage<Slot::paper>(),
};
// These are positions in kOlderPages and must follow its order.
enum { kMediaTab, kColorTab, kOptionsTab, kPaperTab };

}  // namespace

TEST(ConstraintCheck, TakesTheChoicesOfTheSettings) {
    const SettingsPrinter press(pressWith({}));
    TestSheet plain;
    plain.open([](SheetContext& sheet) {
        // With fit, the paper is the one scaled to: A4 gives MediaSize=1, where untouched settings
        // give 0.
        sheet.devmode->priv.sScale = Scaling::fit;
        sheet.devmode->priv.sScaleTarget = DMPAPER_A4;
        sheet.devmode->priv.sBookletPrint = 1;
        // DMDUP_HORIZONTAL, 3, turns on the short edge and is read as Sides=2; DMDUP_VERTICAL, 2,
        // is Sides=1.
        sheet.devmode->pub.dmDuplex = DMDUP_HORIZONTAL;
    });
    EXPECT_EQ(choices(plain.context()),
              "MediaSize=1 MediaInputTrayCheck=0 MediaType=1 OutputBin=1 Sides=2 FinishingBooklet=1 "
              "PrinterResolution=0 Color=1 Glue=0 ");
    EXPECT_TRUE(SheetIsBookletOn(plain.context()));
    EXPECT_FALSE(SheetIsNupOn(plain.context()) || SheetHasCoversOrInserts(plain.context()));
    plain.settings().priv.sSeparators = ExtraSheet::blank;
    EXPECT_TRUE(SheetHasCoversOrInserts(plain.context()));
}

TEST(ConstraintCheck, TakesTheChoicesOfActivePages) {
    const SettingsPrinter press(pressWith({}));
    TestSheet sheet({.table = kOlderPages});
    sheet.open().choose(IDC_MEDIA_TRAY, 3).choose(IDC_MEDIA_TYPE, 2).choose(IDC_MEDIA_OUTPUT_BIN, "0");
    // 99 is kBookletLayout, which turns on the booklet and also counts as several pages per sheet,
    // as the last check before the paper page shows.
    sheet.user.choose(IDC_MEDIA_PAGES_PER_SHEET, "99").click("Long edge");
    sheet.user.open(kColorTab).click("Grey").choose(IDC_COLOR_RESOLUTION, 2);
    EXPECT_EQ(choices(sheet.context()),
              "MediaSize=1 MediaInputTrayCheck=3 MediaType=2 OutputBin=0 Sides=1 FinishingBooklet=1 "
              "PrinterResolution=2 Color=0 Glue=0 ");
    EXPECT_TRUE(SheetIsBookletOn(sheet.context()) && SheetIsNupOn(sheet.context()));

    // Once the paper page is active, its target paper takes precedence over the paper of the media
    // page, which still stands at 1.
    sheet.user.open(kPaperTab).choose(IDC_PAPER_TARGET, "0");
    EXPECT_TRUE(choices(sheet.context()).starts_with("MediaSize=0 "));
    // A target of -1 names no paper, so the choice falls back to the 1 of the media page.
    sheet.user.choose(IDC_PAPER_TARGET, "-1");
    EXPECT_TRUE(choices(sheet.context()).starts_with("MediaSize=1 "));
}

TEST(ConstraintCheck, ChangesTheSettingsSilentlyWhileNoPageShowsThem) {
    // One condition sets off seven changes, the last of them to the media type that met the
    // condition.
    const SettingsPrinter press(pressWith({kLabels + then("MediaInputTrayCheck", "Top") + then("OutputBin", "Tray") +
                                           then("Sides", "Short") + then("PrinterResolution", "R1200") +
                                           then("Color", "Gray") + then("Glue", "Hot") + then("MediaType", "Tabs")}));
    TestSheet sheet;
    sheet.open(chooseLabels);
    // Glue stays 0 although the constraint asks for Hot: a generic option is not kept in these
    // settings and no page is there to show it. The other six changes have arrived.
    EXPECT_EQ(choices(sheet.context()),
              "MediaSize=0 MediaInputTrayCheck=1 MediaType=3 OutputBin=0 Sides=2 FinishingBooklet=0 "
              "PrinterResolution=2 Color=0 Glue=0 ");
    EXPECT_EQ(sheet.settings().pub.dmColor, DMCOLOR_MONOCHROME);
}

TEST(ConstraintCheck, StoresNoOptionThatThePrinterLacks) {
    const SettingsPrinter press(pressWith({kLabels + then("OutputBin", "Nowhere")}));
    TestSheet sheet;
    sheet.open(chooseLabels);
    // The printer has no bin called Nowhere, so the stored value stays as it was.
    EXPECT_EQ(sheet.settings().priv.extension.sOutput, 1);
}

TEST(ConstraintCheck, RunsAfterEachChangeOnPagesThatWantIt) {
    // The constraint turns labels into plain paper, stored as 1, which leaves a trace in the
    // settings whenever the check has run.
    const SettingsPrinter press(pressWith({kLabels + then("MediaType", "Plain")}));
    static constexpr PageTableEntry pages[] = {
        {Slot::settings, IDS_PAGE_JOB, IDD_TEST_PAGE, 0, PlainPageProc<Slot::settings, true>},
        plainPage<Slot::image>()};
    TestSheet sheet({.table = pages});
    User& user = sheet.open();
    const auto checks = [&](std::function<void()> step) {
        // Labels are put back before every step. Without this the 1 left by an earlier check would
        // pass for a new one.
        chooseLabels(sheet.context());
        step();
        return sheet.settings().priv.sMediaTypeIndex == 1;
    };
    // The combo needs its items before b can be chosen below.
    for (const WCHAR* item : {TEXT("a"), TEXT("b")})
        sheet.page().comboBox(IDC_TEST_COMBO).add(item);
    EXPECT_TRUE(checks([&] { user.click(IDC_TEST_CHECK); }));
    EXPECT_TRUE(checks([&] { user.click(IDC_TEST_OTHER_CHECK); })) << "whatever its number is";
    // Moving the focus through the combo and the edit field changes no value, so it brings no
    // check.
    EXPECT_FALSE(checks([&] { user.focus(IDC_TEST_COMBO).focus(IDC_TEST_EDIT); }));
    EXPECT_TRUE(checks([&] { user.type(IDC_TEST_EDIT, "1"); }));
    EXPECT_TRUE(checks([&] { user.choose(IDC_TEST_COMBO, "b"); }));
    // An inactive page is still setting up its controls, and what they report then is no choice of
    // the user.
    sheet.context().slot(Slot::settings).active = false;
    EXPECT_FALSE(checks([&] { user.click(IDC_TEST_CHECK); })) << "while the page fills its controls";
    // The second page does not ask for checks after changes. It gets one on appearing, and the
    // click that follows brings none.
    EXPECT_TRUE(checks([&] { user.open(1); })) << "every page when it appears";
    EXPECT_FALSE(checks([&] { user.click(IDC_TEST_CHECK); }));
}

TEST(ConstraintCheck, AppliesOnlyWhatTheUserAgreesTo) {
    const struct {
        const char* message;
        const char* answer;
        // 16 is the error icon with an OK button, and 17 is the same icon with OK and Cancel.
        UINT type;
        bool applied;
    } rows[] = {
        {"<u:ActionMessage StringID='NO'/><u:ActionMessageOK/>", "OK", 16, true},
        {"<u:ActionMessage StringID='NO'/><u:ActionMessageCancel/>", "OK", 17, true},
        {"<u:ActionMessage StringID='NO'/><u:ActionMessageCancel/>", "Cancel", 17, false},
        {"<u:ActionMessage StringID=''/><u:ActionMessageOK/>", nullptr, 0, false},
    };
    for (const auto& row : rows) {
        const SettingsPrinter press(pressWith({kLabels + then("Sides", "Long") + row.message}));
        TestSheet sheet;
        sheet.open(chooseLabels);
        // A null answer marks the row in which no box is answered; its change is not applied.
        if (row.answer) {
            sheet.user.in("Conflicting Settings").answer(row.answer);
            EXPECT_EQ(press.machine.boxes().back().type, row.type);
        }
        // The option Long ends up as DMDUP_VERTICAL, so this holds exactly when the change was
        // applied.
        EXPECT_EQ(sheet.settings().pub.dmDuplex == DMDUP_VERTICAL, row.applied) << row.message;
    }
}

TEST(ConstraintCheck, ShowsItsOutcomeOnThePagesThatHaveTheFeatures) {
    const SettingsPrinter press(
        pressWith({kLabels + then("MediaInputTrayCheck", "Bottom", "Gray") + then("OutputBin", "Tray") +
                   then("Sides", "Short", "Gray") + then("PrinterResolution", "R1200") + then("Color", "Gray") +
                   then("Glue", "Hot")}));
    TestSheet sheet({.table = kOlderPages});
    // A page must have been opened before it can show an outcome. The media page comes last
    // because the change is made there, and the paper page stays unopened.
    User& user = sheet.open().open(kColorTab).open(kOptionsTab).open(kMediaTab);
    const DriverDevmode before = sheet.settings();
    user.choose(IDC_MEDIA_TYPE, kLabelOption);
    // Glue reaches 2 here, unlike in the test without pages, because the device options page can
    // hold it.
    EXPECT_EQ(choices(sheet.context()),
              "MediaSize=1 MediaInputTrayCheck=3 MediaType=4 OutputBin=0 Sides=2 FinishingBooklet=0 "
              "PrinterResolution=2 Color=0 Glue=2 ");
    // The check selects Glue, has it shown, then returns to Other and has that shown again, so the
    // user's place in the list is kept.
    EXPECT_EQ(featuresShown, "GlueOther");
    EXPECT_FALSE(user.enabled(IDC_MEDIA_TRAY) || user.enabled("One-sided"));
    // With pages to show them, the changes stay in the controls and these settings keep their old
    // values.
    EXPECT_EQ(sheet.settings().pub.dmDefaultSource, before.pub.dmDefaultSource);
    EXPECT_EQ(sheet.settings().pub.dmColor, before.pub.dmColor);

    // Another media type ends the condition, and what Gray had disabled becomes usable again.
    user.choose(IDC_MEDIA_TYPE, 0);
    EXPECT_TRUE(user.enabled(IDC_MEDIA_TRAY) && user.enabled("One-sided"));
}

TEST(ConstraintCheck, TakesWithdrawnOptionsOffThePageAndKeepsTheChoice) {
    const SettingsPrinter press(
        pressWith({when("MediaInputTrayCheck", "Middle"), when("MediaType", "Plain"), when("Sides", "Long")}));
    PageTableEntry media = kOlderPages[kMediaTab];
    media.onInit = [](Dialog page) {
        InitOlderPage(page);
        // These rows are selected before the check removes others. 258 is the tray in position 3,
        // which stays the choice although a row above it goes.
        page.comboBox(IDC_MEDIA_TRAY).selectData(258);
        page.comboBox(IDC_MEDIA_TYPE).selectData(3);
    };
    TestSheet sheet({.table = {&media, 1}});
    User& user = sheet.open();
    // The four trays lose Middle, and the five media types lose Plain.
    EXPECT_EQ(user.items(IDC_MEDIA_TRAY).size(), 3u);
    EXPECT_EQ(user.items(IDC_MEDIA_TYPE).size(), 4u);
    EXPECT_TRUE(choices(sheet.context()).starts_with("MediaSize=1 MediaInputTrayCheck=3 MediaType=3 "));
    // A button is not removed like a row of a combo but disabled in its place.
    EXPECT_TRUE(user.enabled("Short edge") && !user.enabled("Long edge"));
}

TEST(ConstraintCheck, HasThePagesRefillWhatOnlyTheyCan) {
    const SettingsPrinter press(
        pressWith({when("OutputBin", "Tray"), when("PrinterResolution", "R1200"), when("Color", "Gray")}));
    PageTableEntry pages[] = {kOlderPages[kMediaTab], kOlderPages[kColorTab]};
    // The rows that InitOlderPage put into this combo are not the printer's bins. The check calls
    // this function to replace them with the options that are not disabled, which leaves one.
    pages[kMediaTab].features.fillOutputBins = [](Dialog page, int comboId, int labelId) {
        PageFillOptionCombo(
            page, comboId, labelId,
            {ConfigGetOutputBinOptionCount, ConfigIsOutputBinOptionDisabled, ConfigGetOutputBinOptionDisplayName});
    };
    // The new text proves that the page was asked to set up its buttons again. The checked button
    // keeps its state, and the withdrawn Grey is disabled.
    pages[kColorTab].features.initButtons = [](Dialog page) { page[IDC_COLOR_MODE_LAST].setText(TEXT("Anew")); };
    TestSheet sheet({.table = pages});
    EXPECT_EQ(sheet.open().items(IDC_MEDIA_OUTPUT_BIN).size(), 1u);
    EXPECT_FALSE(sheet.user.enabled(IDC_MEDIA_OUTPUT_BIN)) << "nothing is left to choose";
    EXPECT_EQ(sheet.user.open(kColorTab).items(IDC_COLOR_RESOLUTION).size(), 2u);
    EXPECT_TRUE(sheet.user.checked("Anew") && !sheet.user.enabled("Grey"));
}

TEST(ConstraintCheck, KnowsDuplexByHandUnderItsOwnName) {
    SettingsPrinterTraits traits = pressWith({kLabels + then("ManualDuplex", "Long")});
    // The printer has no Sides feature, so the duplex setting can only be tied to ManualDuplex.
    // Its option Long is number 1 and is still stored in dmDuplex.
    traits.without = {"u:Sides"};
    traits.features.push_back({"q:ManualDuplex",
                               "ID='ManualDuplex' DefaultSetting='One'",
                               {{"One", "ClassifyingID='OneSided'"}, {"Long", "ClassifyingID='TwoSidedLongEdge'"}}});
    const SettingsPrinter press(traits);
    TestSheet sheet;
    sheet.open(chooseLabels);
    EXPECT_NE(choices(sheet.context()).find(" ManualDuplex=1 "), std::string::npos);
    EXPECT_EQ(sheet.settings().pub.dmDuplex, DMDUP_VERTICAL);
}

TEST(ConstraintCheck, KnowsNoBookletOnAPrinterWithoutDuplex) {
    const SettingsPrinter press(withTestPages({.without = {"u:Sides"}}));
    TestSheet sheet;
    sheet.open([](SheetContext& context) { context.devmode->priv.sBookletPrint = 1; });
    // The feature is absent from the choices, not reported as 0, even though the setting asks for
    // a booklet.
    EXPECT_EQ(choices(sheet.context()).find("Booklet"), std::string::npos);
    EXPECT_FALSE(SheetIsBookletOn(sheet.context()));
}
