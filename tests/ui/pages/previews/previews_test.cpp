// With QIR_PICTURES set to a folder, each test leaves there what it has drawn.
#include <fstream>

#include "config/config_papers.h"
#include "drawing/drawing_objects.h"
#include "drawing/geometry.h"
#include "ids/dialogs.h"
#include "ids/legacy_controls.h"
#include "ids/watermark_controls.h"
#include "pal/bitmap_files.h"
#include "platform/paper.h"
#include "ui/pages/previews/fitted_bitmaps.h"
#include "ui/pages/previews/nup_layout.h"
#include "ui/pages/previews/page_preview.h"
#include "ui/pages/previews/page_samples.h"
#include "ui/pages/previews/preview_choices.h"
#include "ui/pages/previews/preview_panel.h"
#include "ui/test_sheet.h"

using namespace platform;

namespace {

// The preview control and the paper under it are both squares of this many pixels, so the boxes
// the tests expect can be read as places in one grid. A page twice as high as wide takes up 70 by
// 140 of it.
constexpr LONG kSide = 140;
constexpr SHORT kA5 = 11;  // as dmPaperSize

// Passes the messages of the test's only page on to the router, which gets PageOnPaint as the
// paint handler for the job slot.
INT_PTR CALLBACK PanelPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    return RoutePageMessage({.slot = Slot::job, .onPaint = PageOnPaint}, page, message, wParam, lParam);
}
// With a single entry, sheet.page() can only be the panel under test.
constexpr PageTableEntry kPanelPage[] = {{Slot::job, IDS_PAGE_JOB, IDD_TEST_PANEL, IDD_TEST_PANEL, PanelPageProc}};

// RECT has no comparison of its own. As text, a box can be compared with a literal such as "{ 35,
// 0, 105, 140 }", and a failure prints both boxes in that form.
std::string textOf(const RECT& box) {
    return testing::PrintToString(std::vector{box.left, box.top, box.right, box.bottom});
}

// 1 to 2, so that the sheet spans x = 35 to 105.
PreviewDescription slip(LONG pagesPerSheet = 1) {
    // Sizes are in hundredths of a millimetre: 12700 by 25400 is 5 by 10 inches. The 10 inches
    // fill the 140 pixels, which makes 14 pixels to the inch in the tests that use this page.
    return {.PageWidth = 12700,
            .PageHeight = 25400,
            .Orientation = DMORIENT_PORTRAIT,
            .PagesPerSheet = pagesPerSheet,
            .ControlId = IDC_PREVIEW,
            .Color = true};
}

// The angle is in tenths of a degree, 450 being 45 degrees. The size is in points: 72 are an inch,
// or 14 pixels on the page of slip().
WatermarkRecord redText(SHORT angle, WORD placement = WatermarkPlacement::center, DWORD outline = 0) {
    return {.WMType = WatermarkText,
            .WMPlacement = placement,
            .WMString = u"DRAFT",
            .WMAngle = angle,
            .WMFace = u"Arial",
            .WMBold = 1,
            .WMSize = 72,
            .WMOutline = outline,
            .WMColor = kRed};
}

// The file is named but not made here; a test that wants the picture has to write it to the
// machine first. Tests that measure the mark set the resolution to 4, which makes it two inches
// wide.
WatermarkRecord image(WORD placement = WatermarkPlacement::center) {
    return {.WMType = WatermarkImage,
            .WMPlacement = placement,
            .WMImageName = u"C:\\mark.bmp",
            .WMScaleX = 100,
            .WMScaleY = 100,
            .WMResolution = 1};
}

// Draws previews onto paper of the test's own and measures the pixels. A test either describes the
// preview itself and calls draw(), or changes the settings of the sheet and calls paintPanel().
// Both end in paint(), which leaves the result in paper for ink() and GetPixel.
struct Preview : testing::Test {
    explicit Preview(const SettingsPrinterTraits& traits = {}) : press(withTestPages(traits)) {}

    // Members are destroyed in reverse order, so the printer must stay declared before the sheet
    // and the paper to outlive them.
    SettingsPrinter press;
    TestSheet sheet{{.table = kPanelPage}};
    std::unique_ptr<Paper> paper;
    int pictures = 0;

    // With the control at the origin and as large as the paper, places in the control are places
    // on the paper too.
    void SetUp() override {
        sheet.open();
        sheet.page()[IDC_PREVIEW].setBounds({0, 0, kSide, kSide});
    }
    // The count of drawing objects is taken last, after the paper and the sheet have let go of
    // theirs. Whatever is left then was leaked by the drawing code, and the test fails.
    void TearDown() override {
        paper.reset();
        sheet.user.cancelAll();
        EXPECT_EQ(press.machine.drawingObjects(), 0);
    }

    // Takes fresh paper for each picture, so no ink of an earlier one can be measured by mistake.
    // What was drawn last stays in paper until the next call or TearDown.
    void paint(const std::function<void(HDC)>& painter) {
        paper = std::make_unique<Paper>(kSide, kSide);
        painter(*paper);
        const char* folder = std::getenv("QIR_PICTURES");
        if (!folder) return;
        const std::string test = testing::UnitTest::GetInstance()->current_test_info()->name();
        // Counting from 101 gives the numbers three digits, so that the pictures of one test sort
        // by name in the order they were drawn.
        std::ofstream(std::filesystem::path(folder) / (test + std::to_string(++pictures + 100) + ".png"))
            << objectOf<Bitmap>(paper->bitmap())->image.png();
    }
    // The description is a copy, because PreviewDrawPage writes to it: fitting a page to a target
    // changes Scale. A test that wants to see such a change calls PreviewDrawPage itself.
    void draw(PreviewDescription preview) {
        paint([&](HDC dc) { PreviewDrawPage(sheet.page(), dc, preview); });
    }
    // The default of 0 pages leaves the sheet blank, so the red and blue that ink() finds come
    // from the watermark and not from the sample page. The pointer set here is to the parameter
    // and is good only for this one draw.
    void draw(WatermarkRecord watermark, PreviewDescription preview = slip(0)) {
        preview.Watermark = &watermark;
        draw(preview);
    }

    // Around the pixels in which that colour prevails: red, or blue.
    RECT ink(COLORREF color = kRed) const {
        // Starts inside out, with the left edge at 140 and the right edge at 0, so the first pixel
        // found sets all four edges. If none is found the box stays like that and has no area.
        RECT box = {kSide, kSide, 0, 0};
        for (LONG y = 0; y < kSide; ++y)
            for (LONG x = 0; x < kSide; ++x) {
                const COLORREF pixel = GetPixel(*paper, x, y);
                // Each bit of the wanted colour must be set, which white would pass as well; the
                // limit on green keeps out white and the palest smoothed edges. Right and bottom
                // lie one past the last pixel. Rows are visited downwards, so the bottom needs no
                // maximum.
                if ((pixel & color) == color && GetGValue(pixel) < 200)
                    box = {std::min(box.left, x), std::min(box.top, y), std::max(box.right, x + 1), y + 1};
            }
        return box;
    }
    // Unlike draw(), this takes the whole preview from the settings and controls of the sheet.
    void paintPanel() {
        paint([&](HDC dc) { PagePaintPreview(sheet.page(), dc, true); });
    }
};

// The same fixture on a printer with the XPS pipeline, where an image file may be one that GDI
// can't show.
struct XpsPreview : Preview {
    XpsPreview() : Preview({.xpsPipeline = true}) {}
};

// The printer offers a custom media size beside Letter, which the tests with DMPAPER_USER need.
struct CustomSizePreview : Preview {
    CustomSizePreview()
        : Preview({.features = {
                       {"u:MediaSize",
                        "ID='MediaSize'",
                        {{"Letter", "ClassifyingID='na_letter_8.5x11in'"}, {"Custom", "ClassifyingID='custom'"}}}}}) {}
};

// The panel's page plays the other pages too.
struct PreviewOfPages : Preview {
    static constexpr Slot kSlots[] = {Slot::media, Slot::paper, Slot::color, Slot::watermarks};

    // Each of these slots gets the panel's window and counts as active, so PreviewGatherChoices
    // reads the controls of that window where it would otherwise go by the settings alone.
    void SetUp() override {
        Preview::SetUp();
        for (const Slot slot : kSlots) {
            sheet.context().slot(slot).hwnd = sheet.page();
            sheet.context().slot(slot).active = true;
        }
    }
    // The borrowed slots are emptied before the base class closes the sheet, so that it closes
    // with only the slot that owns the window still holding it.
    void TearDown() override {
        for (const Slot slot : kSlots) {
            sheet.context().slot(slot).hwnd = nullptr;
            sheet.context().slot(slot).active = false;
        }
        Preview::TearDown();
    }

    // Adds an item that carries the data and selects it, so a test needs no list filled
    // beforehand. Items from earlier calls stay in the list; only the selection moves.
    static void choose(ItemList list, LONG data) { list.select(list.add(u"", data)); }
    void choose(int comboId, LONG data) const { choose(sheet.page().comboBox(comboId), data); }
    // Gathers anew at each call, so a change to a control shows in the next call and not in
    // choices already taken.
    PreviewChoices choices() const { return PreviewGatherChoices(sheet.context()); }
};

}  // namespace

// The expected text has the labels row by row from the top left. For 4 pages "1324" means 1 over 2
// on the left and 3 over 4 on the right. 99 stands for a booklet, whose two cells are lettered. An
// order that the page count doesn't have, such as 3 for 2 pages or -1 for 4, gives cells without
// labels.
TEST(NupLayout, NumbersItsCellsInReadingOrder) {
    const std::tuple<LONG, LONG, const char*> cases[] = {{4, PageOrder::bottomRight, "1324"},
                                                         {4, PageOrder::topLeft, "4231"},
                                                         {9, PageOrder::rightTop, "789456123"},
                                                         {6, PageOrder::bottomLeft, "531642"},
                                                         {2, 1, "21"},
                                                         {99, 0, "AB"},
                                                         {99, 1, "BA"},
                                                         {2, 3, ""},
                                                         {4, 8, ""},
                                                         {4, -1, ""}};
    for (const auto& [pages, order, expected] : cases) {
        const NupLayout layout = NupLayout::of(pages, DMORIENT_PORTRAIT);
        WideText labels;
        // The remainder is the column and the quotient the row. Six portrait pages make 3 columns
        // by 2 rows, so cell 4 is column 1, row 1, the "4" in "531642".
        for (LONG cell = 0; cell < layout.columns * layout.rows; ++cell)
            labels += layout.label(order, cell % layout.columns, cell / layout.columns);
        EXPECT_EQ(utf8(labels), expected) << pages << " " << order;
    }
}

// A grid with as many rows as columns keeps the orientation of its pages; the other counts turn
// the sheet. A lying sheet is 140 by 70 and rests on the bottom edge, hence 70 to 140.
TEST_F(Preview, SheetStandsOrLiesAsItsPagesNeed) {
    for (const LONG pages : {1, 2, 4, 6, 8, 9, 12, 16, 25, 32, 99}) {
        PreviewDescription preview = slip(pages);
        for (const SHORT orientation : {DMORIENT_PORTRAIT, DMORIENT_LANDSCAPE}) {
            preview.Orientation = orientation;
            // Borders are drawn in half of the cases, and the expected boxes are the same, so
            // borders may not reach past the sheet.
            preview.PageBorders = orientation == DMORIENT_LANDSCAPE;
            draw(preview);
            const bool isSquare = pages == 1 || pages == 4 || pages == 9 || pages == 16 || pages == 25;
            // True when both sides agree: 4 portrait pages stand, 2 portrait pages lie, and 2
            // landscape pages stand again.
            const bool stands = isSquare == (orientation == DMORIENT_PORTRAIT);
            EXPECT_EQ(textOf(paper->ink()), stands ? "{ 35, 0, 105, 140 }" : "{ 0, 70, 140, 140 }") << pages;
        }
    }
}

// The sample has something red near its top and a blue disc near its bottom, so the place of the
// two colours tells how the page was turned, scaled and anchored.
TEST_F(Preview, SamplePageIsTurnedScaledAndTiled) {
    PreviewDescription preview = slip();
    draw(preview);
    const RECT disc = ink(kBlue);
    EXPECT_GT(disc.top, 110);
    EXPECT_LT(ink().bottom, 20);
    preview.Rotate180 = true;
    draw(preview);
    // Half a turn mirrors the box through the centre, so left and right change roles as well as
    // top and bottom: the new left is 140 less the old right.
    EXPECT_EQ(textOf(ink(kBlue)),
              textOf({kSide - disc.right, kSide - disc.bottom, kSide - disc.left, kSide - disc.top}));

    preview = slip();
    preview.Scale = 50;
    draw(preview);
    // The disc ends near 136 at full size. Halved about the centre that is 70 + 66 / 2 = 103;
    // halved from the top, as below, it is 136 / 2 = 68.
    EXPECT_NEAR(ink(kBlue).bottom, 103, 2);
    preview.AnchorLeft = preview.AnchorTop = true;
    preview.PosterTiles = 3;
    draw(preview);
    EXPECT_NEAR(ink(kBlue).bottom, 68, 2);
    // The lines between tiles lie at whole-pixel thirds of the sheet. 70 / 3 is 23, so the second
    // upright line is at 35 + 46; 140 / 3 is 46, so the second level one is at 92.
    EXPECT_EQ(GetPixel(*paper, 35 + 46, 130), kBlack);
    EXPECT_EQ(GetPixel(*paper, 100, 92), kBlack);

    preview = slip();
    preview.Envelope = true;
    draw(preview);
    EXPECT_EQ(GetPixel(*paper, 75, 70), RGB(128, 128, 128));

    // Letter is fitted to A4. The widths give 21000 / 21590, or 97 percent, and the heights 106,
    // so the width decides. Color is left false, which is why no blue may be found at the end.
    preview = {.PageWidth = 21590,
               .PageHeight = 27940,
               .Orientation = DMORIENT_PORTRAIT,
               .PagesPerSheet = 1,
               .ControlId = IDC_PREVIEW,
               .TargetWidth = 21000,
               .TargetHeight = 29700,
               .FitToPage = true};
    paint([&](HDC dc) { PreviewDrawPage(sheet.page(), dc, preview); });
    EXPECT_EQ(preview.Scale, 97);
    EXPECT_FALSE(HasArea(SizeOf(ink(kBlue))));
}

// Without any one of these objects the paper must stay empty, not half drawn. The second draw in
// each round shows that the failure wasn't remembered.
TEST_F(Preview, NothingIsDrawnWithoutPaperOrDrawingObjects) {
    for (const char* call : {"CreateFontIndirectW", "CreateSolidBrush", "CreatePen", "CreateCompatibleBitmap"}) {
        // Whatever earlier rounds left in the cache could spare the drawing code the call that is
        // about to fail.
        sheet.context().previewCache.clear();
        PreviewDescription preview = slip();
        paint([&](HDC dc) {
            // The failure is set inside the painter because paint() has made its Paper by then,
            // and is lifted before the picture is saved.
            press.machine.fail(call, ERROR_NOT_ENOUGH_MEMORY);
            PreviewDrawPage(sheet.page(), dc, preview);
            press.machine.failNothing();
        });
        EXPECT_FALSE(HasArea(SizeOf(paper->ink()))) << call;
        draw(slip());
        EXPECT_TRUE(HasArea(SizeOf(ink(kBlue)))) << call;
    }
    // Here the page has no width or height at all, which must be borne without a failed call.
    draw(PreviewDescription{.ControlId = IDC_PREVIEW});
    EXPECT_FALSE(HasArea(SizeOf(paper->ink())));
}

TEST_F(Preview, TextWatermarkHasItsAngleAndPlace) {
    for (const DWORD outline : {0, 1}) {
        for (const SHORT angle : {0, 450, 900, 3150}) {
            draw(redText(angle, WatermarkPlacement::center, outline));
            EXPECT_NEAR(CenterOf(ink()).x, 70, 3) << angle;
            EXPECT_NEAR(CenterOf(ink()).y, 70, 3) << angle;
            // Level capitals of 14 pixel type are about 10 high. Upright, the height is the length
            // of the word, 47. On a slant the two add up to (47 + 10) * 0.71, near 39 within the
            // tolerance.
            EXPECT_NEAR(HeightOf(ink()), angle == 0 ? 10 : angle == 900 ? 47 : 39, 4) << angle;
        }
        draw(redText(0, WatermarkPlacement::bottomRight, outline));
        // The sheet ends at x = 105 and y = 140. The letters stop a little above the bottom, as
        // none of them goes below the baseline.
        EXPECT_NEAR(ink().right, 104, 2);
        EXPECT_NEAR(ink().bottom, 136, 3);

        // An overlay has room for the slant, a quarter of the letters' height on either side.
        WatermarkRecord letter = redText(0, WatermarkPlacement::left, outline);
        SetFieldText(letter.WMString, u"D");
        letter.WMSize = 288;  // 56 pixels
        draw(letter);
        const LONG upright = ink().left;
        letter.WMItalic = 1;
        draw(letter);
        // The quarter is 56 / 4 = 14 pixels, by which the upright stroke's left edge moves in when
        // room is made for the slant.
        EXPECT_NEAR(ink().left, upright + 14, 3);

        WatermarkRecord moved = redText(0, WatermarkPlacement::center, outline);
        moved.WMPositionY = 5080;  // a fifth of the page, upwards
        draw(moved);
        // A fifth of 140 is 28, and positive values go up, so the centre moves from 70 to 42.
        EXPECT_NEAR(CenterOf(ink()).y, 42, 3);

        PreviewDescription fourUp = slip(4);
        fourUp.WatermarkFirstPageOnly = true;
        draw(redText(450, WatermarkPlacement::tiled, outline), fourUp);
        // The first of four pages is the upper left cell, x = 35 to 70 and y = 0 to 70. Tiles must
        // not run on into the other three cells.
        EXPECT_NEAR(ink().right, 67, 1);
        EXPECT_NEAR(ink().bottom, 66, 4);
    }
}

// At 14 pixels to the inch the mark is some 28 by 14 pixels about the centre, from 56 and 63 on.
// The red pixel near its top left corner shows that no kind of file comes out upside down or
// mirrored.
TEST_F(Preview, ImageWatermarkIsDrawnFromEveryKindOfFile) {
    for (int kind = 0; kind < static_cast<int>(BitmapKind::count); ++kind) {
        press.machine.write("C:\\mark.bmp", redCornerBitmap(static_cast<BitmapKind>(kind)).bytes());
        WatermarkRecord record = image();
        record.WMResolution = 4;  // two inches wide, on a page of five
        draw(record);
        EXPECT_EQ(textOf(ink(kBlue)), "{ 56, 63, 83, 76 }") << kind;
        EXPECT_EQ(GetPixel(*paper, 58, 65), kRed) << kind;
    }
    draw(image(WatermarkPlacement::scaledToPage));
    // Twice as wide as high, the picture takes the width inside the sheet's frame, 68 pixels, and
    // so a height of 34 about the centre.
    EXPECT_EQ(textOf(ink(kBlue)), "{ 36, 53, 104, 87 }");

    WatermarkRecord record = image(WatermarkPlacement::tiled);
    record.WMResolution = 4;
    // Ten metres to the right. Tiles still cover the whole sheet at such an offset, while the
    // centred mark below is moved off it and leaves nothing.
    record.WMPositionX = 1000000;
    draw(record);
    EXPECT_EQ(textOf(ink(kBlue)), "{ 36, 1, 104, 139 }");
    record.WMPlacement = WatermarkPlacement::center;
    draw(record);
    EXPECT_FALSE(HasArea(SizeOf(ink(kBlue))));
}

TEST_F(Preview, WatermarkKeepsItsMeasuresOnAnyPage) {
    press.machine.write("C:\\mark.bmp", redCornerBitmap(BitmapKind::trueColor).bytes());
    // Two inches by one, an inch right of the centre.
    WatermarkRecord record = image();
    record.WMResolution = 4;
    record.WMPositionX = 2540;
    // The longer side always fills the 140 pixels here: 10 inches give 14 pixels to the inch and
    // 20 inches give 7. Turning the page changes nothing in that, so the mark must keep its size
    // in inches.
    const std::tuple<SIZE, SHORT, LONG> pages[] = {
        // size, orientation, pixels for each inch
        {{12700, 25400}, DMORIENT_PORTRAIT, 14},
        {{12700, 25400}, DMORIENT_LANDSCAPE, 14},
        {{25400, 12700}, DMORIENT_PORTRAIT, 14},
        {{25400, 50800}, DMORIENT_PORTRAIT, 7},
    };
    for (const auto& [size, orientation, inch] : pages) {
        SCOPED_TRACE(testing::Message() << size.cx << " " << orientation);
        PreviewDescription preview = slip(0);
        preview.PageWidth = size.cx;
        preview.PageHeight = size.cy;
        preview.Orientation = orientation;
        draw(record, preview);
        EXPECT_NEAR(WidthOf(ink(kBlue)), 2 * inch, 1);
        EXPECT_NEAR(CenterOf(ink(kBlue)).x, kSide / 2 + inch, 1);
        draw(redText(0), preview);
        // The word is about 3.4 inches long: 47.6 pixels at 14 to the inch, 23.8 at 7.
        EXPECT_NEAR(WidthOf(ink()), 3.4 * inch, 3);
    }
}

TEST_F(Preview, ImageWatermarkTakesEveryPlace) {
    press.machine.write("C:\\mark.bmp", redCornerBitmap(BitmapKind::trueColor).bytes());
    using namespace WatermarkPlacement;
    // Inside its frame the sheet runs from 36 to 104 and from 1 to 139. A mark of 27 by 13 at the
    // right starts at 104 - 27 = 77, and at the bottom at 139 - 13 = 126. The last entry has 77 as
    // its placement, which none of the names covers, and lands in the centre.
    const std::pair<WORD, POINT> corners[] = {{top, {56, 1}},          {right, {77, 63}},        {bottom, {56, 126}},
                                              {left, {36, 63}},        {topLeft, {36, 1}},       {topRight, {77, 1}},
                                              {bottomLeft, {36, 126}}, {bottomRight, {77, 126}}, {77, {56, 63}}};
    WatermarkRecord record = image();
    record.WMResolution = 4;
    for (const auto& [placement, corner] : corners) {
        record.WMPlacement = placement;
        draw(record);
        EXPECT_EQ(textOf(ink(kBlue)), textOf(RectAt(corner, {27, 13}))) << placement;
    }
    // With its left half off the page, nothing red is left of it.
    record.WMPlacement = left;
    // An inch to the left moves the mark from 36 to 22. It would end at 49, and what lies left of
    // 36 is cut off.
    record.WMPositionX = -2540;
    draw(record);
    EXPECT_EQ(textOf(ink(kBlue)), "{ 36, 63, 49, 76 }");
    EXPECT_FALSE(HasArea(SizeOf(ink())));
}

// The charset sends the outline down the path that asks GDI for glyph placement. For these letters
// both that path and the fallback after a failed call must give the very same pixels as plain
// text.
TEST_F(Preview, OutlineOfAScriptThatNeedsPlacementShowsTheSameLetters) {
    WatermarkRecord record = redText(0, WatermarkPlacement::center, 1);
    draw(record);
    const std::string plain = paper->rows();
    record.WMCharSet = HEBREW_CHARSET;
    draw(record);
    EXPECT_TRUE(paper->rows() == plain) << "by glyph index";
    press.machine.fail("GetCharacterPlacementW", ERROR_NOT_ENOUGH_MEMORY);
    draw(record);
    EXPECT_TRUE(paper->rows() == plain) << "by character";
}

TEST_F(XpsPreview, ImageThatGdiCannotShowIsAWord) {
    draw(slip(0));
    const std::string blank = paper->rows();
    draw(image());
    EXPECT_TRUE(paper->rows() == blank) << "there is no such file";

    draw({.WMType = WatermarkText,
          .WMPlacement = WatermarkPlacement::top,
          .WMString = u"IMAGE",
          .WMAngle = 450,
          .WMFace = u"Arial"});
    const std::string word = paper->rows();
    // The file now exists but begins as a PNG does, so it can't be read as a bitmap. Being found
    // is what sets this case apart from the blank one above.
    press.machine.write("C:\\mark.bmp", "\x89PNG");
    draw(image(WatermarkPlacement::top));
    EXPECT_TRUE(paper->rows() == word && word != blank);
}

TEST_F(Preview, PanelShowsTheImageOfTheSettingsAndLeavesNoFile) {
    const std::string bitmap = redCornerBitmap(BitmapKind::trueColor).bytes();
    press.machine.write("C:\\mark.bmp", "\x89PNG").write("C:\\converted.bmp", bitmap);
    // insert returns the place of the new record, so this reference is to the one in the sheet's
    // list, and the changes below reach the panel.
    WatermarkRecord& record = *sheet.context().watermarks.insert(sheet.context().watermarks.begin(), image());
    record.WMPositionX = 100;
    SetFieldText(record.WMImageBmpName, u"C:\\converted.bmp");
    PrivateDevmode& settings = sheet.settings().priv;
    // The settings repeat the type, placement, scale and file name of the record, so that both
    // speak of the same watermark.
    settings.ulWMType = WatermarkFlag::image;
    settings.usWMPlacement = record.WMPlacement;
    settings.extension.szWMScale.cx = 100;
    settings.extension.szWMScale.cy = 100;
    SetFieldText(settings.wcWMFileName, u"C:\\mark.bmp");
    // Paints anew each time and looks at one pixel in the blue part of the picture, right of and
    // below the centre.
    const auto showsImage = [&] {
        paintPanel();
        return GetPixel(*paper, 90, 80) == kBlue;
    };

    EXPECT_TRUE(showsImage());
    // Painting must not write back to the record in the list.
    EXPECT_EQ(record.WMPositionX, 100);
    press.machine.fail("CopyFileW", ERROR_DISK_FULL);
    EXPECT_FALSE(showsImage()) << "the earlier copy may be of another watermark";
    press.machine.failNothing();
    EXPECT_TRUE(showsImage());

    // The path is taken while the sheet is open. Closing it must delete the preview's copy but
    // leave the converted file, which isn't the preview's to delete. TearDown calls cancelAll a
    // second time after this.
    const std::string copy = utf8(sheet.context().previewBitmapPath);
    EXPECT_EQ(press.machine.read(copy), bitmap);
    sheet.user.cancelAll();
    EXPECT_EQ(press.machine.read(copy), "");
    EXPECT_EQ(press.machine.read("C:\\converted.bmp"), bitmap);
}

TEST_F(Preview, PapersAreDrawnInProportionToTheLargest) {
    // A4 is the longest.
    const std::pair<SHORT, const char*> papers[] = {{DMPAPER_A4, "{ 21, 0, 119, 140 }"}, {kA5, "{ 35, 40, 105, 140 }"}};
    for (const auto& [paperId, place] : papers) {
        sheet.settings().pub.dmPaperSize = paperId;
        paintPanel();
        EXPECT_EQ(textOf(paper->ink()), place);
    }
}

TEST_F(Preview, ScalingModeChoosesTargetAndCorner) {
    // mode, is on, percent, target, fits, in the corner
    const std::tuple<SHORT, bool, LONG, LONG, bool, bool> modes[] = {
        {Scaling::fitCentered, true, 100, 11, true, false},          {Scaling::fit, true, 100, 11, true, true},
        {Scaling::actualSizeCentered, true, 100, 11, false, false},  {Scaling::actualSize, true, 100, 11, false, true},
        {Scaling::zoomCentered, true, 11, kPagePaper, false, false}, {Scaling::zoom, true, 11, kPagePaper, false, true},
        {Scaling::otherFit, false, 100, kPagePaper, false, false},
    };
    auto& [pub, priv] = sheet.settings();
    // One field with two meanings: the fit and actual-size modes read 11 as the id of the target
    // paper, the zoom modes as a percentage. Both readings appear in the table above.
    priv.sScaleTarget = 11;
    for (const auto& expected : modes) {
        // Taking the mode by type works only as long as the tuple has a single SHORT.
        priv.sScale = std::get<SHORT>(expected);
        const auto got = PreviewGatherChoices(sheet.context()).scaling;
        EXPECT_EQ(std::tuple(priv.sScale, got.isOn, got.percent, got.targetId, got.fitToTarget, got.anchorLeft),
                  expected);
    }

    priv.sScale = Scaling::zoom;
    priv.sScaleTarget = 80;
    priv.ulLanguageFeatures = 0x80000000;
    pub.dmFields |= DM_SCALE;
    pub.dmScale = 50;
    const auto both = PreviewGatherChoices(sheet.context()).scaling;
    // Both scales count, one on top of the other: 80 percent of 50 percent is 40. The corner
    // differs from plain zoom too, as the page is still held at the top but no longer at the left.
    EXPECT_EQ(std::tuple(both.percent, both.anchorLeft, both.anchorTop), std::tuple(40, false, true));
}

TEST_F(CustomSizePreview, HasTheSizesOfTheDocument) {
    auto& [pub, priv] = sheet.settings();
    pub.dmPaperSize = priv.sScaleTarget = DMPAPER_USER;
    priv.sScale = Scaling::fit;
    const auto widths = [&] {
        const PreviewChoices choices = PreviewGatherChoices(sheet.context());
        return std::pair(choices.page.size.cx, choices.sheet.size.cx);
    };
    // The settings are in tenths of a millimetre and the preview in hundredths, so 2001 becomes
    // 20010. A width of 0 is no size, and Letter's 21590 takes its place.
    std::tie(pub.dmPaperWidth, pub.dmPaperLength) = std::pair(2001, 3001);
    std::tie(priv.sTargetWidth, priv.sTargetLength) = std::pair(1500, 1800);
    EXPECT_EQ(widths(), std::pair(20010, 15000));
    pub.dmPaperWidth = priv.sTargetWidth = 0;
    EXPECT_EQ(widths(), std::pair(21590, 21590)) << "the usual paper";
}

TEST_F(PreviewOfPages, LayoutComesFromTheMediaPage) {
    const Dialog page = sheet.page();
    // While the controls are empty, the page count comes from this setting. Once something is
    // selected below, the control wins.
    sheet.settings().priv.PagesPerSheet = 4;
    PreviewChoices::Layout layout = choices().layout;
    EXPECT_EQ(std::tuple(layout.paperId, layout.orientation, layout.pagesPerSheet, layout.copies),
              std::tuple(DMPAPER_LETTER, DMORIENT_PORTRAIT, 4, 1))
        << "nothing is selected or typed";

    // The data of this list is the index of a paper in the configuration, not its id, so the id
    // has to be looked up first.
    choose(IDC_MEDIA_PAPER, ConfigFindPaperIndexById(page.config(), kA5));
    choose(IDC_MEDIA_ORIENTATION, DMORIENT_LANDSCAPE);
    choose(IDC_MEDIA_PAGES_PER_SHEET, 6);
    choose(IDC_MEDIA_PAGE_ORDER, PageOrder::topLeft);
    page[IDC_MEDIA_COPIES].setNumber(12);
    // Takes the place of the question which duplex button is checked.
    sheet.context().slot(Slot::media).features.checkedValue = [](Dialog) -> SHORT { return DMDUP_HORIZONTAL; };
    layout = choices().layout;
    EXPECT_EQ(std::tuple(layout.paperId, layout.orientation, layout.pagesPerSheet, layout.pageOrder, layout.copies,
                         layout.duplex),
              std::tuple(kA5, DMORIENT_LANDSCAPE, 6, LONG{PageOrder::topLeft}, 12, DMDUP_HORIZONTAL));

    using Layout = PreviewChoices::Layout;
    for (const auto& [id, flag] : {std::pair{IDC_MEDIA_COLLATE, &Layout::collate},
                                   {IDC_MEDIA_REVERSE_ORDER, &Layout::reverse},
                                   {IDC_MEDIA_ROTATE, &Layout::rotate},
                                   {IDC_MEDIA_PAGE_BORDERS, &Layout::borders}}) {
        // Each flag is seen false before its box is checked, so a flag tied to the wrong box would
        // show. Boxes checked earlier stay checked.
        EXPECT_FALSE(choices().layout.*flag) << id;
        page[id].check();
        EXPECT_TRUE(choices().layout.*flag) << id;
    }

    choose(IDC_MEDIA_PAGES_PER_SHEET, 99);
    page[IDC_MEDIA_RIGHT_BINDING].check();
    EXPECT_TRUE(choices().layout.booklet);
    // Binding on the right decides the order in a booklet, whatever the order list still has
    // selected. 1 is the order labelled "BA" in the layout test.
    EXPECT_EQ(choices().layout.pageOrder, 1);
}

TEST_F(PreviewOfPages, ScalingAndCoversComeFromThePaperPage) {
    const Dialog page = sheet.page();
    const auto scaling = [&] {
        const auto got = choices().scaling;
        return std::tuple(got.isOn, got.percent, got.fitToTarget, got.anchorLeft);
    };
    // 100 percent counts as no scaling at all, so the page isn't moved to the corner either.
    page[IDC_PAPER_ZOOM].setNumber(100);
    EXPECT_EQ(scaling(), std::tuple(false, 100, false, false));
    page[IDC_PAPER_ZOOM].setNumber(60);
    EXPECT_EQ(scaling(), std::tuple(true, 60, false, true));
    page[IDC_PAPER_CENTER_ZOOMED].check();
    EXPECT_EQ(scaling(), std::tuple(true, 60, false, false));

    // This list holds indexes into the standard papers, so the loop looks for the one whose id is
    // A5.
    for (LONG standard = 0; standard < ConfigGetStandardPaperCount(page.config()); ++standard)
        if (ConfigGetStandardPaperId(page.config(), standard) == kA5) choose(IDC_PAPER_TARGET, standard);
    // A chosen target replaces the typed 60 percent. The page is back in the corner although
    // centring is still checked, because that box is only for zoomed pages; a target has its own,
    // checked below.
    EXPECT_EQ(scaling(), std::tuple(true, 100, false, true));
    EXPECT_EQ(choices().sheet.size.cx, 14800);
    page[IDC_PAPER_SCALE_TO_TARGET].check();
    page[IDC_PAPER_CENTER_ON_TARGET].check();
    EXPECT_EQ(scaling(), std::tuple(true, 100, true, false));

    choose(IDC_PAPER_FRONT_COVER, ExtraSheet::printed);
    choose(IDC_PAPER_BACK_COVER, ExtraSheet::blank);
    EXPECT_EQ(std::pair(choices().frontCover, choices().backCover), std::pair(2, 1));
}

TEST_F(PreviewOfPages, SelectedWatermarkIsGreyInBlackAndWhite) {
    SheetContext& context = sheet.context();
    WatermarkRecord large = redText(0);
    large.WMSize = 144;
    // The image becomes record 0 and the large text record 1; the item chosen below refers to the
    // text by that index.
    context.watermarks.insert(context.watermarks.begin(), {image(), large});
    context.slot(Slot::color).features.checkedValue = [](Dialog) -> SHORT { return DMCOLOR_COLOR; };
    choose(IDC_MEDIA_PAGES_PER_SHEET, 2);
    // In more pixels than the smoothed edges of black text have by chance.
    const auto has = [&](COLORREF color) {
        paintPanel();
        int count = 0;
        // One counter runs over the whole square, split into column and row.
        for (LONG pixel = 0; pixel < kSide * kSide; ++pixel)
            count += GetPixel(*paper, pixel % kSide, pixel / kSide) == color;
        return count > 40;
    };
    EXPECT_FALSE(has(kRed));

    choose(sheet.page().listBox(IDC_WATERMARK_LIST), 1);
    EXPECT_TRUE(has(kRed));
    // Measures the picture that has() painted just before, so the order of these two lines
    // matters.
    EXPECT_GT(ink().right, kSide / 2);
    sheet.page()[IDC_WATERMARK_FIRST_PAGE_ONLY].check();
    choose(IDC_MEDIA_PAGE_ORDER, PageOrder::rightBottom);
    EXPECT_TRUE(has(kRed));
    // The mark is now on the first page only, which is in the left half of the lying sheet.
    EXPECT_LT(ink().right, kSide / 2);

    context.slot(Slot::color).features.checkedValue = [](Dialog) -> SHORT { return DMCOLOR_MONOCHROME; };
    EXPECT_FALSE(has(kRed));
    EXPECT_TRUE(has(RGB(73, 73, 73)));
    // The forced colour mode outweighs the monochrome choice on the colour page.
    sheet.settings().priv.ulColorMode = ColorMode::forced;
    EXPECT_TRUE(has(kRed));
}

TEST_F(Preview, ResourceBitmapCanLeaveItsFirstColourOut) {
    const auto drawn = [&](LPCWSTR name, bool transparent) {
        bool result = false;
        paint([&](HDC dc) {
            result = UiDrawResourceBitmap(sheet.page(), dc, sheet.context().hResources, IDC_PREVIEW, name, transparent);
        });
        // A call that reports failure gives "no", which can't be confused with a picture that was
        // drawn but is empty.
        return result ? textOf(paper->ink()) : "no";
    };
    EXPECT_EQ(drawn(u"TWO_DOTS", false), "{ 0, 35, 140, 105 }");
    // The left half has the colour of the first pixel, so only the right half, from 70 on, leaves
    // ink.
    EXPECT_EQ(drawn(u"TWO_DOTS", true), "{ 70, 35, 140, 105 }");
    EXPECT_EQ(drawn(u"MISSING", true), "no");
}

TEST_F(Preview, DamagedBitmapsAreLeftOut) {
    // Each entry spoils one thing: the type mark, an offset that points into the header, a height
    // of 0, more colours than the format can have, pixel data a byte short, and a width far beyond
    // the data.
    void (*const damages[])(BitmapFile&) = {
        [](BitmapFile& bitmap) { bitmap.file.bfType = 0; },   [](BitmapFile& bitmap) { bitmap.file.bfOffBits = 3; },
        [](BitmapFile& bitmap) { bitmap.info.biHeight = 0; }, [](BitmapFile& bitmap) { bitmap.info.biClrUsed = 9999; },
        [](BitmapFile& bitmap) { bitmap.pixels.pop_back(); }, [](BitmapFile& bitmap) { bitmap.info.biWidth = 1 << 30; },
    };
    for (const BitmapKind kind : {BitmapKind::eightBits, BitmapKind::runs}) {
        const auto drawFile = [&](const BitmapFile& bitmap) {
            press.machine.write("C:\\mark.bmp", bitmap.bytes());
            paint([&](HDC dc) { PreviewDrawBitmapFile(sheet.page(), dc, IDC_PREVIEW, u"C:\\mark.bmp"); });
        };
        // The sound file is drawn first; otherwise an empty paper after the damage would prove
        // nothing.
        drawFile(redCornerBitmap(kind));
        EXPECT_EQ(textOf(paper->ink()), "{ 0, 35, 140, 105 }");
        for (const auto damage : damages) {
            // A new bitmap for each round keeps the damages from adding up.
            BitmapFile bitmap = redCornerBitmap(kind);
            damage(bitmap);
            drawFile(bitmap);
            EXPECT_FALSE(HasArea(SizeOf(paper->ink())));
        }
    }
}

TEST_F(Preview, PicturesThatAreMadeSmallerDoNotTurnBlack) {
    BitmapFile stripes = redCornerBitmap(BitmapKind::oneBit);  // red and blue, a pixel wide
    stripes.info.biWidth = stripes.info.biHeight = 640;
    // 0xAA is 10101010, so neighbouring pixels differ. A row of 640 takes 80 bytes, a multiple of
    // four, and needs no padding.
    stripes.pixels.assign(640 * 640 / 8, '\xAA');
    press.machine.write("C:\\mark.bmp", stripes.bytes());
    // A stretch mode that joins dropped pixels with AND would make red and blue black. Either
    // colour will do, as it depends on the scaling which stripe is kept.
    const auto hasColor = [&] { return std::set{kRed, kBlue}.contains(GetPixel(*paper, kSide / 2, kSide / 2)); };

    draw(image(WatermarkPlacement::scaledToPage));
    EXPECT_TRUE(hasColor()) << "as a watermark";
    paint([&](HDC dc) { PreviewDrawBitmapFile(sheet.page(), dc, IDC_PREVIEW, u"C:\\mark.bmp"); });
    EXPECT_TRUE(hasColor()) << "fitted into a control";
}

TEST_F(Preview, LogoLeavesItsTransparentColourOut) {
    const std::string file = redCornerBitmap(BitmapKind::trueColor).bytes();
    paint([&](HDC dc) {
        UiDrawBitmapFit(sheet.page(), dc, IDC_PREVIEW, std::vector<BYTE>(file.begin(), file.end()), kBlue);
    });
    // Only the red quarter at the top left is drawn. The whole picture would be 140 by 70 from y =
    // 35.
    EXPECT_EQ(textOf(paper->ink()), "{ 0, 35, 70, 70 }");
}

TEST_F(Preview, DuplexSampleFollowsTheCheckedButton) {
    sheet.page()[IDC_MEDIA_DUPLEX_SAMPLE].setBounds({0, 0, 60, 100});
    const auto sample = [&] {
        paint([&](HDC dc) { PreviewDrawDuplexSample(sheet.page(), dc); });
        return paper->ink();
    };
    // With no button checked there is nothing to show. After that, each button must give its own
    // picture, within the 60 by 100 of the control.
    EXPECT_FALSE(HasArea(SizeOf(sample())));
    sheet.page()[IDC_MEDIA_DUPLEX_LAST].check();
    EXPECT_EQ(textOf(sample()), "{ 0, 4, 60, 98 }");
    sheet.page()[IDC_MEDIA_DUPLEX_FIRST + 1].check();
    EXPECT_EQ(textOf(sample()), "{ 10, 12, 50, 96 }");
}

// The caption has the size of the sheet, in inches or millimetres as suits the paper. Two pages on
// landscape A4 turn it upright, and a scale target replaces it by the target's size. Booklet takes
// the place of the two-sided line. In the last step Scaled is no longer shown, though the scale is
// still set.
TEST_F(Preview, CaptionAndLinesNameTheSettings) {
    // Each change comes on top of those before it.
    const std::pair<void (*)(DriverDevmode&), const char*> steps[] = {
        {[](DriverDevmode& s) { s.pub.dmPaperSize = DMPAPER_LETTER; }, "8.5 x 11 in"},
        {[](DriverDevmode& s) { s.pub.dmOrientation = DMORIENT_LANDSCAPE; }, "11 x 8.5 in"},
        {[](DriverDevmode& s) { s.pub.dmPaperSize = DMPAPER_A4; }, "297 x 210 mm"},
        {[](DriverDevmode& s) { s.priv.PagesPerSheet = 2; }, "210 x 297 mm"},
        {[](DriverDevmode& s) { s.pub.dmDuplex = DMDUP_VERTICAL; }, "210 x 297 mm|Two-sided, long edge"},
        {[](DriverDevmode& s) { s.priv.sScale = Scaling::fit, s.priv.sScaleTarget = DMPAPER_LETTER; },
         "8.5 x 11 in|Two-sided, long edge|Scaled"},
        {[](DriverDevmode& s) { s.priv.sBookletPrint = 1, s.pub.dmCopies = 3; },
         "8.5 x 11 in|Booklet|3 collated copies|Scaled"},
        {[](DriverDevmode& s) { s.pub.dmColor = DMCOLOR_MONOCHROME, s.priv.sFrontCover = 1, s.priv.sBackCover = 2; },
         "8.5 x 11 in|Booklet|Black and white|3 collated copies|Blank front cover|Printed back cover"},
    };
    for (const auto& [change, expected] : steps) {
        change(sheet.settings());
        // Painting is also what fills the caption and the lines, so they are read only afterwards.
        paint([&](HDC dc) { PagePaintPreviewAndLogo(sheet.page(), dc); });
        WideText shown = sheet.page()[IDC_PREVIEW_CAPTION].text();
        for (int id = IDC_PREVIEW_LINE_FIRST; id <= IDC_PREVIEW_LINE_LAST; ++id)
            if (const WideText line = sheet.page()[id].text(); !line.empty()) shown += u"|" + line;
        EXPECT_EQ(utf8(shown), expected);
        EXPECT_TRUE(HasArea(SizeOf(paper->ink())));
    }
    // A click changes the unit: 8.5 by 11 inches times 25.4 are 215.9 by 279.4 mm.
    sheet.user.click(IDC_PREVIEW_CAPTION);
    EXPECT_EQ(utf8(sheet.page()[IDC_PREVIEW_CAPTION].text()), "215.9 x 279.4 mm");
}
