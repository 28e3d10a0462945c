// BMP files, read and drawn as an image watermark of any placement, offset and scale.
#include "drawing/bitmap_file.h"

#include "fuzz.h"
#include "pal/bitmap_files.h"
#include "platform/paper.h"
#include "testing/machine.h"
#include "ui/pages/previews/watermark_preview.h"

FUZZ(input) {
    static platform::Machine machine;
    static const HWND window = machine.window();

    // A signed byte times a power of two up to 2^19, which gives small numbers as well as large
    // ones of either sign: -128 * 524288 = -67108864.
    const auto anyNumber = [&] { return static_cast<int8_t>(TakeByte(input)) * (1 << (TakeByte(input) % 20)); };
    WatermarkRecord record = {.WMType = WatermarkImage,
                              .WMPlacement = static_cast<WORD>(TakeByte(input) % 12),
                              .WMPositionX = anyNumber(),
                              .WMPositionY = anyNumber(),
                              .WMImageName = u"C:\\mark.bmp",
                              .WMScaleX = static_cast<DWORD>(anyNumber()),
                              .WMScaleY = static_cast<DWORD>(anyNumber()),
                              .WMResolution = static_cast<SHORT>(anyNumber())};
    const auto kind = static_cast<BitmapKind>(TakeByte(input) % static_cast<int>(BitmapKind::count));
    const std::string file = Edited(redCornerBitmap(kind).bytes(), input);

    const std::vector<BYTE> bytes(file.begin(), file.end());
    const auto dib = Dib::fromFileImage(bytes);
    // The reader and the validity check must agree on each file, whichever way they decide.
    Expect(dib.has_value() == !ValidBitmapFile(bytes).empty());
    // Widened before the multiplication, so that large sides cannot overflow the product.
    if (dib && LONGLONG{dib->size().cx} * dib->size().cy > 1'000'000) return;  // only slow

    // Written even when no bitmap could be read, so the drawing meets refused files too.
    machine.write("C:\\mark.bmp", file);
    {
        SheetContext sheet;
        sheet.config = std::make_shared<PrinterConfiguration>();
        // The window keeps the address of a local, which holds until the block ends; the next
        // input sets its own before it draws.
        SetWindowLongPtrW(window, DWLP_USER, reinterpret_cast<LONG_PTR>(&sheet));
        // Two pixels wider than the target on each side, so that ink outside of it shows.
        const Paper paper(12, 12);
        PreviewDrawWatermark(window, paper, {.Watermark = &record, .PreviewScaleDen = 21000 * kPointsPerInch},
                             {2, 2, 10, 10});
        const RECT ink = paper.ink();
        Expect(ink.left >= 2 && ink.top >= 2 && ink.right <= 10 && ink.bottom <= 10);
    }
    // Checked after the block, when the paper is gone and does not count.
    Expect(machine.drawingObjects() == 0);
}
