/*
 * Drives the watermark editor through the simulated user and checks what its fields show, what
 * they make of odd input and which record comes out. The fixture takes its helpers from
 * WatermarkShop: a test opens the sheet, enters the editor with begin() for a new text or edit()
 * for the chosen one, and works its controls by their labels. Closing the editor only hands the
 * record to the sheet, so a test must press the sheet's OK as well before saved() can show the
 * result.
 */
#include "ui/pages/watermarks/watermark_shop.h"

using namespace platform;

namespace {

struct WatermarkEditor : testing::Test, WatermarkShop {
    User& openWith(const WatermarkRecord& record) {
        save({record});
        open();
        choose(utf8(record.WMString));
        return edit();
    }

    // Closes the editor and the sheet.
    WatermarkRecord accepted() {
        // Two windows close here, in this order: the first press ends the editor, the second ends
        // the sheet and stores the list. at(0) throws if nothing was stored, which fails the test
        // instead of reading past the end.
        user.press(IDC_WM_ACCEPT).press("OK");
        return saved().at(0);
    }
};

}  // namespace

TEST_F(WatermarkEditor, BeginsWithTheDefaultAndWantsAText) {
    open().click("New").in("New Watermark");
    EXPECT_TRUE(user.focused("Text"));
    EXPECT_EQ(user.items("Font"), (std::vector<std::string>{"Arial", "Courier New", "Times New Roman", "Symbol"}));
    for (const auto& [field, text] : {std::pair{"Font", "Times New Roman"},
                                      {"Size", "72"},
                                      {"Darkness", "25"},
                                      {"Angle", "45"},
                                      {"Placement", "Center"},
                                      {"Move right", "0.00"}})
        EXPECT_EQ(user.text(field), text);
    EXPECT_FALSE(user.enabled("Add"));
    // One letter typed and taken back leaves the text empty again, so Add must follow the current
    // text and not the mere fact that somebody has typed.
    EXPECT_FALSE(user.type("Text", "X\b").enabled("Add"));
    user.key(VK_RETURN);
    EXPECT_EQ(user.items(IDC_WATERMARK_LIST).size(), 1u) << "Enter has cancelled";
    // The line break at the end is Enter. With a text in the field it accepts the dialog, whereas
    // above, with Add disabled, it added nothing to the list.
    begin("DRAFT\n");
    EXPECT_EQ(chosen(), "DRAFT");
}

TEST_F(WatermarkEditor, KeepsEveryFieldAndShowsItAgain) {
    machine.setLanguage(0x0407).addFont("David", TRUETYPE_FONTTYPE, HEBREW_CHARSET);
    machine.setRegistry("[HKCU\\Control Panel\\International]\n\"sDecimal\"=\",\"");
    open();
    begin(" \"A&B\" ").switchReadingOrder("Text").choose("Font", "David").check("Bold").check("Italic");
    // Hollow letters at the default darkness of 25 would be faint, so checking the box alone
    // raises it to 100; the 50 typed afterwards has to win.
    EXPECT_EQ(user.check("Outline").text("Darkness"), "100");
    user.type("Size", "30").type("Darkness", "50").type("Angle", "359").choose("Placement", "Bottom right");
    EXPECT_EQ(user.text("Move up"), "0,0");
    // Both decimal signs must be understood, although the user's own is the comma. The record
    // counts hundredths of a millimetre, so -12,5 becomes -1250 and 40.5 becomes 4050; the angle
    // is in tenths of a degree, 359 giving 3590.
    user.type("Move right", "-12,5").type("Move up", "40.5");

    const WatermarkRecord record = accepted();
    WatermarkRecord expected = {.WMType = WatermarkText,
                                .WMPlacement = WatermarkPlacement::bottomRight,
                                .WMPositionX = -1250,
                                .WMPositionY = 4050,
                                .WMString = u" \"A&B\" ",
                                .WMAngle = 3590,
                                .WMFace = u"David",
                                .WMCharSet = HEBREW_CHARSET,
                                .WMBold = 1,
                                .WMItalic = 1,
                                .WMSize = 30,
                                .WMOutline = 1,
                                .WMColor = 0x808080,
                                .WMRTL = 1,
                                .WMResolution = 600,
                                .WMWidth = record.WMWidth,
                                .WMHeight = record.WMHeight};
    // The file names and the extent are copied from the record under test, so the comparison can't
    // fail on them; the other fields are given by hand.
    SetFieldText(expected.WMFileName, record.WMFileName);
    SetFieldText(expected.WMColorFile, record.WMColorFile);
    EXPECT_TRUE(record == expected);

    reopen();
    EXPECT_EQ(edit().text(IDC_WM_X_UNIT), "mm");
    EXPECT_TRUE(GetWindowLongPtrW(user.control(IDC_WM_TEXT), GWL_STYLE) & ES_RIGHT);
    // Accepting without a change has to return the same record, this time with the file names and
    // the extent of the first round.
    EXPECT_TRUE(accepted() == expected);
}

TEST_F(WatermarkEditor, HoldsNumbersWithinTheirLimits) {
    machine.setLanguage(0x0411);
    open();
    begin(std::string(70, 'x'));
    EXPECT_EQ(user.text("Text").size(), 63u);
    const struct {
        const char *field, *pasted, *shown;
    } rows[] = {{"Size", "500", "400"},
                {"Size", "1", "2"},
                {"Size", "big", "2"},
                {"Size", "", "72"},
                {"Angle", "", "45"},
                {"Darkness", "", "25"},
                {"Angle", "400", "359"},
                {"Darkness", "101", "100"},
                {"Move right", "300", "250.0"},
                {"Move up", "-99999999", "-250.0"}};
    // The text is read after the focus has moved elsewhere, because a field may hold anything
    // while somebody is still typing in it.
    for (const auto& row : rows)
        EXPECT_EQ(user.paste(row.field, row.pasted).focus("Text").text(row.field), row.shown) << row.pasted;

    user.click("Change unit");
    // 250 mm / 25.4 is 9.84 inches. Each unit has its own round limit: -11 inches stops at -10.00,
    // which would be -254 mm and is therefore cut to -250.0 on the way back.
    EXPECT_EQ(user.text("Move right") + user.text(IDC_WM_X_UNIT) + user.text("Move up"), "9.84\"-9.84");
    EXPECT_EQ(user.paste("Move up", "-11").text("Move up"), "-10.00");
    EXPECT_EQ(user.click("Change unit").text("Move up"), "-250.0");

    // Enter follows straight after the size is pasted, so the limits must also hold for a field
    // that has not been left. Darkness 0 is white, 0xFFFFFF.
    user.paste("Angle", "-5").paste("Darkness", "-5").paste("Size", "1").key(VK_RETURN).press("OK");
    EXPECT_EQ(saved().at(0).WMAngle, 0);
    EXPECT_EQ(saved().at(0).WMColor, 0xFFFFFFu);
    EXPECT_EQ(saved().at(0).WMSize, 2u);
}

TEST_F(WatermarkEditor, StepsItsNumbers) {
    open();
    begin("DRAFT");
    // The steps start from the defaults: 72 + 2 is 74, and 45 - 50 stops at 0. Darkness stops at 1
    // when stepped, although a typed value may reach 0. An offset moves by 0.10 inch a step.
    const struct {
        int bar, edit, steps;
        const char *stepped, *largest;
    } rows[] = {{IDC_WM_SIZE_SPIN, IDC_WM_SIZE, 2, "74", "400"},
                {IDC_WM_DARKNESS_SPIN, IDC_WM_DARKNESS, -30, "1", "100"},
                {IDC_WM_ANGLE_SPIN, IDC_WM_ANGLE, -50, "0", "359"},
                {IDC_WM_X_SPIN, IDC_WM_X, 3, "0.30", "10.00"},
                {IDC_WM_Y_SPIN, IDC_WM_Y, -2, "-0.20", "10.00"}};
    for (const auto& row : rows) {
        EXPECT_EQ(user.spin(row.bar, row.steps).text(row.edit), row.stepped);
        EXPECT_EQ(user.focus(row.edit).key(VK_END).text(row.edit), row.largest);
    }
}

TEST_F(WatermarkEditor, ShowsEachChangeInThePreview) {
    open();
    begin("DRAFT").type("Darkness", "50");
    int before = 0;
    // The argument is evaluated before the body, so the change is made by the time the pixels are
    // counted. The count is kept for the next call; the first one compares with 0 and so proves
    // that any text is drawn.
    const auto looksDifferent = [&](User&) { return std::exchange(before, pixels(0x808080)) != pixels(0x808080); };
    EXPECT_TRUE(looksDifferent(user));
    EXPECT_TRUE(looksDifferent(user.append("Text", "S")));
    EXPECT_TRUE(looksDifferent(user.check("Bold")));
    EXPECT_TRUE(looksDifferent(user.check("Italic")));
    EXPECT_TRUE(looksDifferent(user.choose("Font", "Arial")));
    EXPECT_TRUE(looksDifferent(user.paste("Size", "90")));
    EXPECT_TRUE(looksDifferent(user.paste("Angle", "0")));
    EXPECT_TRUE(looksDifferent(user.paste("Move right", "3")));
    EXPECT_TRUE(looksDifferent(user.choose("Placement", "Left")));
    EXPECT_TRUE(looksDifferent(user.check("Outline")));
}

TEST_F(WatermarkEditor, AsksBeforeItAcceptsHollowLettersThatDoNotFit) {
    open();
    begin(std::string(20, 'W')).type("Size", "400").type("Angle", "0").press("Add");
    // The same oversized text was added without a question while its letters were filled; only the
    // outline brings up the warning. Cancel must lead back to the size with its value untouched.
    edit().check("Outline").press("OK").in("Watermark Too Large").answer("Cancel");
    EXPECT_TRUE(user.focused("Size"));
    EXPECT_EQ(user.text("Size"), "400");
    user.press("OK").in("Watermark Too Large").answer("OK");
    EXPECT_EQ(overlayFiles(), 0);
    user.press("OK");
    EXPECT_EQ(saved().at(0).WMOutline, 1u);
}

TEST_F(WatermarkEditor, AsksBeforeItAcceptsATextThatWouldBePrintedOtherwise) {
    machine.addFont("Athens", TRUETYPE_FONTTYPE, GREEK_CHARSET);
    open();
    // A Greek character set has no é, hence the question. Arial takes the same text without one,
    // while the Cyrillic text in the default font asks again and is kept as typed after OK.
    begin("Café").choose("Font", "Athens").press("Add").in("Watermark Text").answer("Cancel");
    EXPECT_TRUE(user.focused("Font"));
    user.choose("Font", "Arial").press("Add");
    begin("Черновик").press("Add").in("Watermark Text").answer("OK").press("OK");
    EXPECT_EQ(savedNames(), "Café;Черновик;");
}

TEST_F(WatermarkEditor, KeepsAFontThatTheComputerLacks) {
    WatermarkRecord record = textWatermark(u"DRAFT");
    SetFieldText(record.WMFace, u"Not here");
    record.WMCharSet = TURKISH_CHARSET;
    // The list of fonts can't show the missing one, so the field is empty. Accepting must not take
    // that for a choice and overwrite the face or the character set.
    EXPECT_EQ(openWith(record).text("Font"), "");
    record = accepted();
    EXPECT_EQ(utf8(record.WMFace), "Not here");
    EXPECT_EQ(record.WMCharSet, TURKISH_CHARSET);
}

TEST_F(WatermarkEditor, LeavesPicturesAlone) {
    save({imageWatermark(u"Logo", "C:\\Logo.bmp"), textWatermark(u"DRAFT")});
    open();
    EXPECT_FALSE(choose("Logo").enabled("Edit"));
    EXPECT_TRUE(choose("DRAFT").enabled("Edit"));
    // A double click is the other way into the editor and must pass over a picture just as the
    // disabled button does.
    user.doubleClick(IDC_WATERMARK_LIST, "Logo").press("OK");
    EXPECT_EQ(saved().at(0).WMType, WatermarkImage);
}
