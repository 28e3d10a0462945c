/*
 * Checks that device-independent bitmaps, block copies and loaded images arrive as the right
 * pixels. The tests draw through GDI calls onto a Paper, whose rows() spells the result as text,
 * top row first, with a space between rows, '.' for blank paper and '#' for black. Format
 * describes the bitmaps passed in, and DrawSample paints the small picture that the block tests
 * copy.
 */
#include <gtest/gtest.h>

#include <vector>

#include "drawing/icons.h"
#include "platform/gallery/gallery.h"
#include "platform/paper.h"

using namespace platform;

namespace {

// The colours must directly follow the header, because the conversion hands out the whole as a
// BITMAPINFO, whose colour table begins there.
struct Format {
    BITMAPINFOHEADER header;
    DWORD colours[3] = {0xFF0000, 0x00FF00, 0x0000FF};  // red, green, blue: as a table, and as masks

    Format(LONG width, LONG height, WORD bits, DWORD compression = BI_RGB, size_t size = 0)
        : header{sizeof header, width, height, 1, bits, compression, static_cast<DWORD>(size), 0, 0, 3, 0} {}
    operator BITMAPINFO*() { return reinterpret_cast<BITMAPINFO*>(this); }
};

// Red and green above blue and red.
void DrawSample(HDC paper) {
    // Rows run from the bottom up, each padded to four bytes: 2, 0 is blue and red below, 0, 1 is
    // red and green above.
    const BYTE rows[] = {2, 0, 0, 0, 0, 1, 0, 0};
    ASSERT_EQ(StretchDIBits(paper, 0, 0, 2, 2, 0, 0, 2, 2, rows, Format(2, 2, 8), DIB_RGB_COLORS, SRCCOPY), 2);
}

using LoadedImages = GalleryTest;

}  // namespace

TEST(Bitmaps, ComeInEveryDepthAndCompression) {
    // In the first case 0x80 starts with the bits 100, giving "grr" at the bottom, and 0x60 with
    // 011, giving "rgg" on top. In the RLE4 case 3, 0x12 alternates 1, 2, 1 for "gbg"; 0, 0 ends
    // the row; 0, 2, 1, 0 moves one pixel right; 2, 0 draws two reds; and 0, 9 announces nine
    // pixels that do not follow.
    const struct {
        LONG height;
        WORD bits;
        DWORD compression;
        std::vector<BYTE> rows;
        const char* expected;
    } cases[] = {
        {2, 1, BI_RGB, {0x80, 0, 0, 0, 0x60, 0, 0, 0}, "rgg grr"},
        {-2, 4, BI_RGB, {0x01, 0x20, 0, 0, 0x2F, 0, 0, 0}, "rgb b#r"},  // 15 is beyond the table
        {1, 16, BI_RGB, {0, 0x7C, 0xE0, 3, 0x1F, 0, 0, 0}, "rgb ..."},
        {1, 24, BI_RGB, {255, 0, 0, 0, 255, 0, 0, 0, 255, 0, 0, 0}, "bgr ..."},
        {1, 32, BI_RGB, {255, 0, 0, 0, 0, 255, 0, 9, 0, 0, 255, 0}, "bgr ..."},  // the fourth byte is no alpha
        {1, 32, BI_BITFIELDS, {0, 0, 255, 0, 0, 255, 0, 0, 255, 0, 0, 0}, "rgb ..."},
        {2, 8, BI_RLE8, {9, 1, 0, 0, 0, 3, 2, 1, 0, 0, 0, 1}, "bgr ggg"},     // the run is longer than the row
        {2, 4, BI_RLE4, {3, 0x12, 0, 0, 0, 2, 1, 0, 2, 0, 0, 9}, ".rr gbg"},  // a move, and an end too early
    };
    for (const auto& [height, bits, compression, rows, expected] : cases) {
        // Images of one line cover only the upper row, so the lower one stays "...".
        Paper paper(3, 2);
        Format format(3, height, bits, compression, rows.size());
        const int lines = std::abs(height);
        EXPECT_EQ(StretchDIBits(paper, 0, 0, 3, lines, 0, 0, 3, lines, rows.data(), format, DIB_RGB_COLORS, SRCCOPY),
                  lines);
        EXPECT_EQ(paper.rows(), expected) << bits << " bits, compression " << compression;
    }
}

TEST(Bitmaps, WithAHeaderThatMakesNoSenseAreRefused) {
    Paper paper(1, 1);
    // Run-length data needs its matching depth and bottom-up rows, INT32_MIN has no positive
    // counterpart, and 30000 by 30000 pixels of three bytes take 2,700,000,000 bytes, more than a
    // signed 32-bit size holds.
    for (Format format :
         {Format(0, 1, 24), Format(-1, 1, 24), Format(1, 0, 24), Format(1, 1, 7), Format(1, 1, 24, BI_RLE8, 2),
          Format(1, -1, 8, BI_RLE8, 2), Format(1, INT32_MIN, 24), Format(30000, 30000, 24)})
        EXPECT_EQ(CreateDIBitmap(paper, &format.header, 0, nullptr, nullptr, DIB_RGB_COLORS), nullptr);
}

TEST(Bitmaps, AreFilledLineByLineFromTheBottom) {
    Paper paper(2, 2);
    Format format(2, 2, 8);
    const HBITMAP bitmap = CreateDIBitmap(paper, &format.header, 0, nullptr, nullptr, DIB_RGB_COLORS);
    const BYTE bottom[] = {2, 0, 0, 0}, top[] = {0, 1, 0, 0};
    EXPECT_EQ(SetDIBits(paper, bitmap, 0, 1, bottom, format, DIB_RGB_COLORS), 1);
    EXPECT_EQ(SetDIBits(paper, bitmap, 1, 1, top, format, DIB_RGB_COLORS), 1);
    EXPECT_EQ(SetDIBits(paper, bitmap, 2, 1, top, format, DIB_RGB_COLORS), 0);

    SelectObject(paper, bitmap);
    EXPECT_EQ(paper.rows(), "rg br");
}

TEST(Bitmaps, MadeForANewMemoryContextAreMonochrome) {
    Paper paper(2, 2);
    const HDC memory = CreateCompatibleDC(paper);
    // A new memory context holds a monochrome bitmap, and a bitmap compatible with it inherits
    // that; red, green and blue all turn black.
    SelectObject(memory, CreateCompatibleBitmap(memory, 2, 2));
    DrawSample(memory);
    BitBlt(paper, 0, 0, 2, 2, memory, 0, 0, SRCCOPY);
    EXPECT_EQ(paper.rows(), "## ##");

    Format format(2, 2, 8);
    const BYTE rows[] = {2, 0, 0, 0, 0, 1, 0, 0};
    SelectObject(paper, CreateDIBitmap(memory, &format.header, CBM_INIT, rows, format, DIB_RGB_COLORS));
    EXPECT_EQ(paper.rows(), "## ##");
}

TEST(Blocks, ThatShrinkTurnDarkUnlessTheContextIsToldOtherwise) {
    Paper source(4, 2), shrunk(2, 1);
    DrawSample(source);
    // The default mode combines the merged pixels with AND: red, green and blue leave no common
    // bit and give black, while the blank right half stays white.
    StretchBlt(shrunk, 0, 0, 2, 1, source, 0, 0, 4, 2, SRCCOPY);
    EXPECT_EQ(shrunk.rows(), "#.");
    EXPECT_EQ(SetStretchBltMode(shrunk, COLORONCOLOR), BLACKONWHITE);
    StretchBlt(shrunk, 0, 0, 2, 1, source, 0, 0, 4, 2, SRCCOPY);
    EXPECT_EQ(shrunk.rows(), "r.");
}

TEST(Blocks, AreCopiedStretchedTurnedAndSeenThrough) {
    Paper source(2, 2);
    DrawSample(source);
    Paper copied(3, 3), stretched(4, 2), turned(3, 3), keyed(4, 2);

    EXPECT_TRUE(BitBlt(copied, 1, 1, 2, 1, source, 0, 1, SRCCOPY));
    EXPECT_EQ(copied.rows(), "... .br ...");
    EXPECT_TRUE(StretchBlt(stretched, 0, 0, 4, 2, source, 0, 0, 2, 2, SRCCOPY));
    EXPECT_EQ(stretched.rows(), "rrgg bbrr");
    // Negative extents run left and up from 2, 2, so the picture lands mirrored both ways in
    // columns and rows 1 and 2.
    EXPECT_TRUE(StretchBlt(turned, 2, 2, -2, -2, source, 0, 0, 2, 2, SRCCOPY));
    EXPECT_EQ(turned.rows(), "... .rb .gr");
    EXPECT_TRUE(TransparentBlt(keyed, 0, 0, 4, 2, source, 0, 0, 2, 2, kRed));
    EXPECT_FALSE(TransparentBlt(keyed, 3, 1, -4, -2, source, 0, 0, 2, 2, kRed)) << "it cannot mirror";
    EXPECT_EQ(keyed.rows(), "..gg bb..");
}

TEST_F(LoadedImages, BitmapsHaveTheirPixelsUnlessTheyAreDamaged) {
    const HBITMAP dot = LoadBitmapW(library.handle(), u"Dot");
    BITMAP description = {};
    EXPECT_EQ(GetObjectW(dot, sizeof description, &description), int{sizeof description});
    EXPECT_EQ(description.bmWidth * description.bmHeight, 1);
    Paper paper(1, 1);
    SelectObject(paper, dot);
    EXPECT_EQ(paper.rows(), "r");
    EXPECT_EQ(LoadBitmapW(library.handle(), u"Cut"), nullptr);
    EXPECT_EQ(LoadBitmapW(library.handle(), u"Missing"), nullptr);
}

TEST_F(LoadedImages, IconsKnowTheirResourceAndAreSharedOrCounted) {
    const int before = machine.drawingObjects();
    const HICON shared = LoadIconW(library.handle(), MAKEINTRESOURCEW(IDI_STAPLED));
    EXPECT_EQ(iconId(shared), IDI_STAPLED);
    EXPECT_EQ(LoadImageW(library.handle(), MAKEINTRESOURCEW(IDI_STAPLED), IMAGE_ICON, 0, 0, LR_DEFAULTSIZE | LR_SHARED),
              shared);
    EXPECT_EQ(LoadIconW(library.handle(), MAKEINTRESOURCEW(699)), nullptr);
    EXPECT_EQ(iconId(LoadIconW(nullptr, IDI_INFORMATION)), 32516);
    // Neither the shared icon, the failed load nor the system icon raised the count.
    EXPECT_EQ(machine.drawingObjects(), before);
}

TEST_F(LoadedImages, IconsGiveTheVariantThatSuitsTheSizeWithItsTransparency) {
    const auto stapled = objectOf<Icon>(LoadIconW(library.handle(), MAKEINTRESOURCEW(IDI_STAPLED)));
    // The smallest variant that is at least as wide as wanted is taken, or else the widest: 33
    // needs the 64, and 96 has to make do with it.
    for (const auto& [wanted, width] : {std::pair{16, 32}, {32, 32}, {33, 64}, {96, 64}}) {
        const Image image = stapled->image(wanted);
        ASSERT_EQ(image.width(), width);
        EXPECT_EQ(image.row(0)[0], 0u);
        // The staple's place is given on a grid of 32, so in the 64 pixel variant it is looked up
        // at 20, 10.
        EXPECT_EQ(image.colourAt(width * 10 / 32, width * 5 / 32), RGB(0, 103, 192)) << "the staple";
    }
    const Image masked = objectOf<Icon>(LoadIconW(library.handle(), MAKEINTRESOURCEW(701)))->image(32);
    ASSERT_EQ(masked.height(), 2);
    EXPECT_EQ(masked.row(0)[1], 0u);
    EXPECT_EQ(masked.row(1)[1], pixelOf(kRed));
}
