// With QIR_PICTURES set to a folder, each test leaves there what it has drawn.
#include <fstream>

#include "drawing/drawing_objects.h"
#include "drawing/geometry.h"
#include "ids/dialogs.h"
#include "ids/legacy_controls.h"
#include "pal/bitmap_files.h"
#include "platform/paper.h"
#include "ui/pages/previews/fitted_bitmaps.h"
#include "ui/pages/previews/nup_layout.h"
#include "ui/pages/previews/page_preview.h"
#include "ui/pages/previews/page_samples.h"
#include "ui/pages/previews/preview_panel.h"
#include "ui/test_sheet.h"

using namespace platform;

namespace {

constexpr LONG kSide = 140;

INT_PTR CALLBACK PanelPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    return RoutePageMessage({.slot = Slot::job, .onPaint = PageOnPaint}, page, message, wParam, lParam);
}
constexpr PageTableEntry kPanelPage[] = {{Slot::job, IDS_PAGE_JOB, IDD_TEST_PANEL, IDD_TEST_PANEL, PanelPageProc}};

std::string textOf(const RECT& box) {
    return testing::PrintToString(std::vector{box.left, box.top, box.right, box.bottom});
}

// 1 to 2, so that the sheet spans x = 35 to 105.
PreviewDescription slip(LONG pagesPerSheet = 1) {
    return {.PageWidth = 12700,
            .PageHeight = 25400,
            .Orientation = DMORIENT_PORTRAIT,
            .PagesPerSheet = pagesPerSheet,
            .ControlId = IDC_PREVIEW,
            .Color = true};
}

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

WatermarkRecord image(WORD placement = WatermarkPlacement::center) {
    return {.WMType = WatermarkImage,
            .WMPlacement = placement,
            .WMImageName = u"C:\\mark.bmp",
            .WMScaleX = 100,
            .WMScaleY = 100,
            .WMResolution = 1};
}

struct Preview : testing::Test {
    SettingsPrinter press{withTestPages()};
    TestSheet sheet{{.table = kPanelPage}};
    std::unique_ptr<Paper> paper;
    int pictures = 0;

    void SetUp() override {
        sheet.open();
        sheet.page()[IDC_PREVIEW].setBounds({0, 0, kSide, kSide});
    }
    void TearDown() override {
        paper.reset();
        sheet.user.cancelAll();
        EXPECT_EQ(press.machine.drawingObjects(), 0);
    }

    void paint(const std::function<void(HDC)>& painter) {
        paper = std::make_unique<Paper>(kSide, kSide);
        painter(*paper);
        const char* folder = std::getenv("QIR_PICTURES");
        if (!folder) return;
        const std::string test = testing::UnitTest::GetInstance()->current_test_info()->name();
        std::ofstream(std::filesystem::path(folder) / (test + std::to_string(++pictures + 100) + ".png"))
            << objectOf<Bitmap>(paper->bitmap())->image.png();
    }
    void draw(PreviewDescription preview) {
        paint([&](HDC dc) { PreviewDrawPage(sheet.page(), dc, preview); });
    }
    void draw(WatermarkRecord watermark, PreviewDescription preview = slip(0)) {
        preview.Watermark = &watermark;
        draw(preview);
    }

    // Around the pixels in which that colour prevails: red, or blue.
    RECT ink(COLORREF color = kRed) const {
        RECT box = {kSide, kSide, 0, 0};
        for (LONG y = 0; y < kSide; ++y)
            for (LONG x = 0; x < kSide; ++x) {
                const COLORREF pixel = GetPixel(*paper, x, y);
                if ((pixel & color) == color && GetGValue(pixel) < 200)
                    box = {std::min(box.left, x), std::min(box.top, y), std::max(box.right, x + 1), y + 1};
            }
        return box;
    }
};

}  // namespace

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
        for (LONG cell = 0; cell < layout.columns * layout.rows; ++cell)
            labels += layout.label(order, cell % layout.columns, cell / layout.columns);
        EXPECT_EQ(utf8(labels), expected) << pages << " " << order;
    }
}

TEST_F(Preview, SheetStandsOrLiesAsItsPagesNeed) {
    for (const LONG pages : {1, 2, 4, 6, 8, 9, 12, 16, 25, 32, 99}) {
        PreviewDescription preview = slip(pages);
        for (const SHORT orientation : {DMORIENT_PORTRAIT, DMORIENT_LANDSCAPE}) {
            preview.Orientation = orientation;
            preview.PageBorders = orientation == DMORIENT_LANDSCAPE;
            draw(preview);
            const bool isSquare = pages == 1 || pages == 4 || pages == 9 || pages == 16 || pages == 25;
            const bool stands = isSquare == (orientation == DMORIENT_PORTRAIT);
            EXPECT_EQ(textOf(paper->ink()), stands ? "{ 35, 0, 105, 140 }" : "{ 0, 70, 140, 140 }") << pages;
        }
    }
}

TEST_F(Preview, SamplePageIsTurnedScaledAndTiled) {
    PreviewDescription preview = slip();
    draw(preview);
    const RECT disc = ink(kBlue);
    EXPECT_GT(disc.top, 110);
    EXPECT_LT(ink().bottom, 20);
    preview.Rotate180 = true;
    draw(preview);
    EXPECT_EQ(textOf(ink(kBlue)),
              textOf({kSide - disc.right, kSide - disc.bottom, kSide - disc.left, kSide - disc.top}));

    preview = slip();
    preview.Scale = 50;
    draw(preview);
    EXPECT_NEAR(ink(kBlue).bottom, 103, 2);
    preview.AnchorLeft = preview.AnchorTop = true;
    preview.PosterTiles = 3;
    draw(preview);
    EXPECT_NEAR(ink(kBlue).bottom, 68, 2);
    EXPECT_EQ(GetPixel(*paper, 35 + 46, 130), kBlack);
    EXPECT_EQ(GetPixel(*paper, 100, 92), kBlack);

    preview = slip();
    preview.Envelope = true;
    draw(preview);
    EXPECT_EQ(GetPixel(*paper, 75, 70), RGB(128, 128, 128));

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

TEST_F(Preview, NothingIsDrawnWithoutPaperOrDrawingObjects) {
    for (const char* call : {"CreateFontIndirectW", "CreateSolidBrush", "CreatePen", "CreateCompatibleBitmap"}) {
        sheet.context().previewCache.clear();
        PreviewDescription preview = slip();
        paint([&](HDC dc) {
            press.machine.fail(call, ERROR_NOT_ENOUGH_MEMORY);
            PreviewDrawPage(sheet.page(), dc, preview);
            press.machine.failNothing();
        });
        EXPECT_FALSE(HasArea(SizeOf(paper->ink()))) << call;
        draw(slip());
        EXPECT_TRUE(HasArea(SizeOf(ink(kBlue)))) << call;
    }
    draw(PreviewDescription{.ControlId = IDC_PREVIEW});
    EXPECT_FALSE(HasArea(SizeOf(paper->ink())));
}

TEST_F(Preview, TextWatermarkHasItsAngleAndPlace) {
    for (const DWORD outline : {0, 1}) {
        for (const SHORT angle : {0, 450, 900, 3150}) {
            draw(redText(angle, WatermarkPlacement::center, outline));
            EXPECT_NEAR(CenterOf(ink()).x, 70, 3) << angle;
            EXPECT_NEAR(CenterOf(ink()).y, 70, 3) << angle;
            EXPECT_NEAR(HeightOf(ink()), angle == 0 ? 10 : angle == 900 ? 47 : 39, 4) << angle;
        }
        draw(redText(0, WatermarkPlacement::bottomRight, outline));
        EXPECT_NEAR(ink().right, 104, 2);
        EXPECT_NEAR(ink().bottom, 136, 3);

        WatermarkRecord moved = redText(0, WatermarkPlacement::center, outline);
        moved.WMPositionY = 5080;  // a fifth of the page, upwards
        draw(moved);
        EXPECT_NEAR(CenterOf(ink()).y, 42, 3);

        PreviewDescription fourUp = slip(4);
        fourUp.WatermarkFirstPageOnly = true;
        draw(redText(450, WatermarkPlacement::tiled, outline), fourUp);
        EXPECT_NEAR(ink().right, 67, 1);
        EXPECT_NEAR(ink().bottom, 66, 4);
    }
}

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
    EXPECT_EQ(textOf(ink(kBlue)), "{ 36, 53, 104, 87 }");

    WatermarkRecord record = image(WatermarkPlacement::tiled);
    record.WMResolution = 4;
    record.WMPositionX = 1000000;
    draw(record);
    EXPECT_EQ(textOf(ink(kBlue)), "{ 36, 1, 104, 139 }");
    record.WMPlacement = WatermarkPlacement::center;
    draw(record);
    EXPECT_FALSE(HasArea(SizeOf(ink(kBlue))));
}

TEST_F(Preview, DamagedBitmapsAreLeftOut) {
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
        drawFile(redCornerBitmap(kind));
        EXPECT_EQ(textOf(paper->ink()), "{ 0, 35, 140, 105 }");
        for (const auto damage : damages) {
            BitmapFile bitmap = redCornerBitmap(kind);
            damage(bitmap);
            drawFile(bitmap);
            EXPECT_FALSE(HasArea(SizeOf(paper->ink())));
        }
    }
}

TEST_F(Preview, LogoLeavesItsTransparentColourOut) {
    const std::string file = redCornerBitmap(BitmapKind::trueColor).bytes();
    paint([&](HDC dc) {
        UiDrawBitmapFit(sheet.page(), dc, IDC_PREVIEW, std::vector<BYTE>(file.begin(), file.end()), kBlue);
    });
    EXPECT_EQ(textOf(paper->ink()), "{ 0, 35, 70, 70 }");
}

TEST_F(Preview, DuplexSampleFollowsTheCheckedButton) {
    sheet.page()[IDC_MEDIA_DUPLEX_SAMPLE].setBounds({0, 0, 60, 100});
    const auto sample = [&] {
        paint([&](HDC dc) { PreviewDrawDuplexSample(sheet.page(), dc); });
        return paper->ink();
    };
    EXPECT_FALSE(HasArea(SizeOf(sample())));
    sheet.page()[IDC_MEDIA_DUPLEX_LAST].check();
    EXPECT_EQ(textOf(sample()), "{ 0, 4, 60, 98 }");
    sheet.page()[IDC_MEDIA_DUPLEX_FIRST + 1].check();
    EXPECT_EQ(textOf(sample()), "{ 10, 12, 50, 96 }");
}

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
        paint([&](HDC dc) { PagePaintPreviewAndLogo(sheet.page(), dc); });
        WideText shown = sheet.page()[IDC_PREVIEW_CAPTION].text();
        for (int id = IDC_PREVIEW_LINE_FIRST; id <= IDC_PREVIEW_LINE_LAST; ++id)
            if (const WideText line = sheet.page()[id].text(); !line.empty()) shown += u"|" + line;
        EXPECT_EQ(utf8(shown), expected);
        EXPECT_TRUE(HasArea(SizeOf(paper->ink())));
    }
    sheet.user.click(IDC_PREVIEW_CAPTION);
    EXPECT_EQ(utf8(sheet.page()[IDC_PREVIEW_CAPTION].text()), "215.9 x 279.4 mm");
}
