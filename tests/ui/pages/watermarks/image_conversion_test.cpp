// The files in images/ show the same 3 by 2 pixels, whose bytes in blue, green, red order spell the alphabet from "a"
// to "r". In alpha.png the columns are opaque, half and wholly transparent. Two are different: grey.png has one row of
// the values "abcd", and vast.png claims 900,000 pixels each way.
#include "ui/pages/watermarks/image_conversion.h"

#include <future>
#include <thread>

#include "drawing/bitmap_file.h"
#include "entry/installed_driver.h"
#include "ids/image_conversion.h"
#include "imaging/codecs.h"
#include "pal/bitmap_files.h"
#include "testing/driver_files.h"
#include "ui/pages/watermarks/image_conversion_dialog.h"
#include "ui/test_sheet.h"

using namespace platform;
using namespace std::literals;

namespace {

// Both names end alike whatever they hold, so the kind of image has to be told from the contents.
constexpr const char* kSource = "C:\\Logo.img";
constexpr const char* kTarget = "C:\\Converted.img";

std::string image(const std::string& name) { return platform::contentOf(TEST_IMAGES "/" + name); }

// Builds a 24-bit bitmap file. Rows are given from the bottom up and already padded to a multiple
// of 4 bytes. Width, height and file size get one byte each, so the rows may have at most 201
// bytes: 54 + 201 = 255.
std::string bmpFile(char width, char height, const std::string& rows) {
    const char size = static_cast<char>(54 + rows.size());
    // 0x36 is the offset of the pixels, 14 + 40 bytes of headers, and 0x28 the size of the second
    // header. The literals are strings with a length because they contain zero bytes.
    return "BM"s + size + "\0\0\0\0\0\0\0\x36\0\0\0"s + "\x28\0\0\0"s + width + "\0\0\0"s + height +
           "\0\0\0\1\0\x18\0"s + std::string(24, '\0') + rows;
}
// The lower row "j" to "r" comes first. 3 pixels take 9 bytes, so 3 zero bytes fill each row up to
// 12.
const std::string kAlphabetBmp = bmpFile(3, 2, "jklmnopqr\0\0\0abcdefghi\0\0\0"s);
const std::string kPngAt300Dpi = "pHYs\0\0\x2E\x23\0\0\x2E\x23\1"s;  // 11811 pixels a metre

// A format with frames, as GIF and TIFF have them. Each letter of the file is a grey square: "a" of 1 pixel, "b" of 2
// by 2.
const ImageFormat squares("SQUARES ", [](std::string_view file) {
    std::vector<Raster> frames;
    // Skips the signature of 8 characters. What follows is one frame for each letter.
    for (const char letter : file.substr(8)) {
        // "a" gives 1 and "z" gives 26. The character before "a", a backquote, gives 0 and so a
        // frame without pixels.
        const UINT side = letter - 'a' + 1;
        frames.push_back({side, side, false, std::vector<BYTE>(side * side * 3, letter)});
    }
    return frames;
});

struct ImageConversionTest : testing::Test {
    ~ImageConversionTest() override {
        EXPECT_EQ(machine.comObjects(), 0);
        machine.failNothing();
        // S_OK, and not S_FALSE or an error, means that this thread had no initialization left
        // over. Injected failures are withdrawn first, as this call could be one of them. The call
        // itself is undone below.
        EXPECT_EQ(CoInitializeEx(nullptr, COINIT_MULTITHREADED), S_OK) << "COM is still in use";
        CoUninitialize();
    }

    // What the target holds then, or "failed" when it is gone.
    std::string convert(const std::string& file, BitmapConverter converter = WICConvertBitmapSource) {
        // The old target is longer than any bitmap expected here, so a file that is overwritten
        // but not shortened would show its tail.
        machine.write(kSource, file).write(kTarget, std::string(200, 'x'));
        const BmpConversion result = ConvertImageToBmp(wide(kSource), wide(kTarget), converter);
        // A target exists exactly when the conversion succeeded: a failure also removes the older
        // file that was being overwritten.
        EXPECT_EQ(machine.has(kTarget), result == BmpConversion::written);
        EXPECT_EQ(machine.read(kSource), file);
        return result == BmpConversion::written ? machine.read(kTarget) : "failed";
    }

    HRESULT encode(const std::string& file, decltype(&EncodeBitmapAsPng) function = EncodeBitmapAsPng) {
        machine.write(kSource, file).write(kTarget, std::string(200, 'x'));
        return function(wide(kSource), wide(kTarget), 300);
    }

    Machine machine;
};

struct ConversionDialog : testing::Test {
    ConversionDialog() {
        driver.initializePrinter();
        machine.write(kSource, image("alpha.png"));
    }
    ~ConversionDialog() override {
        // Dialogs still open are closed first, for they may hold the windows and COM objects that
        // are counted next.
        user.cancelAll();
        EXPECT_EQ(machine.comObjects(), 0);
        EXPECT_EQ(machine.windows(), 0);
    }

    User& run(ConversionMode mode) {
        // A member and not a local variable, because the dialog goes on using it after this method
        // has returned. Callers must wait before they read the result; -1 means that the dialog
        // has not ended.
        conversion = {mode, wide(kSource), wide(kTarget), 300};
        result = -1;
        // A test may run several conversions on the same sheet.
        if (!user.isOpen()) sheet.open();
        const Dialog page = sheet.page();
        return user.run(
            [=, this] { result = RunModalDialog(page, IDD_IMAGE_CONVERSION, BmpConvertDialogProc, &conversion); });
    }
    // Without its event the dialog does not stay open for the two seconds, and the conversion is
    // not affected. As this is an injected failure, failNothing() takes it back.
    void skipPause() { machine.fail("CreateEventW", ERROR_NOT_ENOUGH_MEMORY); }

    // The members are built in this order: the printer must be installed before the sheet is made
    // for it by name, and the references need the objects they refer to.
    InstalledDriver driver{withTestPages(samplePrinter("QIR-900"))};
    Machine& machine = driver.machine;
    ImageConversion conversion;
    INT_PTR result = -1;
    TestSheet sheet{{.table = kOnePlainPage}, "QIR-900"};
    User& user = sheet.user;
};

}  // namespace

TEST_F(ImageConversionTest, EveryKindOfPngBecomesTheSameBmp) {
    for (const char* name : {"rgb.png", "alpha.png", "deep.png", "palette.png", "interlaced.png"})
        EXPECT_EQ(convert(image(name)), kAlphabetBmp) << name;
    // 54 bytes of headers and 2 rows of 12.
    EXPECT_EQ(machine.read(kTarget).size(), 78u);
    EXPECT_TRUE(Dib::load(wide(kTarget))) << "the overlay job can print it";
    EXPECT_EQ(convert(image("grey.png")), bmpFile(4, 1, "aaabbbcccddd")) << "no padding";
}

TEST_F(ImageConversionTest, EveryKindOfBmpGets24Bits) {
    // 8 pixels of 3 bytes make rows of 24 bytes, which need no padding.
    const std::string expected = bmpFile(8, 4, redCornerBitmap(BitmapKind::trueColor).pixels);
    for (int kind = 0; kind < static_cast<int>(BitmapKind::count); ++kind)
        EXPECT_EQ(convert(redCornerBitmap(BitmapKind(kind)).bytes()), expected) << kind;
}

TEST_F(ImageConversionTest, OnlyOtherPixelFormatsNeedTheConverter) {
    // Without a converter an image that has 24 bits already still passes. One with an alpha
    // channel fails in an orderly way instead of calling a null pointer.
    EXPECT_EQ(convert(image("rgb.png"), nullptr), kAlphabetBmp);
    EXPECT_EQ(convert(image("alpha.png"), nullptr), "failed");
}

TEST_F(ImageConversionTest, OfSeveralFramesTheLastOneCounts) {
    // The 26 by 26 frame comes first, but the result is the single pixel of "a": three bytes and
    // one of padding.
    EXPECT_EQ(convert("SQUARES za"), bmpFile(1, 1, "aaa\0"s)) << "the first is larger";
    EXPECT_EQ(convert("SQUARES aab"), bmpFile(2, 2, "bbbbbb\0\0bbbbbb\0\0"s));
    // Encoding takes no file with several frames, where converting picks the last.
    EXPECT_EQ(encode("SQUARES za"), WINCODEC_ERR_UNSUPPORTEDOPERATION);
}

TEST_F(ImageConversionTest, DamagedFilesAreRefused) {
    std::string garbled = image("rgb.png");
    // The fifth byte of the compressed pixels: the chunk's name takes 4 bytes and 4 more are
    // skipped. The headers stay intact, so the fault appears only when pixels are decoded.
    garbled[garbled.find("IDAT") + 8] ^= 0x55;
    std::vector<std::string> files = {garbled, image("vast.png"), "Dear printer,", bmpFile(0, 2, ""),
                                      "SQUARES `"};  // a frame without pixels
    // Cuts both files after 0, 5, 10 bytes and so on, through headers as well as pixels. For the
    // bitmap of 78 bytes the last cut is at 65.
    for (const std::string& whole : {image("rgb.png"), kAlphabetBmp})
        for (size_t length = 0; length < whole.size() - 12; length += 5)  // a PNG's last 12 bytes hold nothing
            files.push_back(whole.substr(0, length));
    for (const std::string& file : files) {
        EXPECT_EQ(convert(file), "failed") << testing::PrintToString(file);
        EXPECT_TRUE(FAILED(encode(file))) << testing::PrintToString(file);
    }
}

TEST_F(ImageConversionTest, AFileThatIsReplacedAfterItWasMeasuredIsRefused) {
    for (const char* other : {"SQUARES z", "SQUARES a"}) {
        // The swap happens when the buffer is allocated, after "b" was measured as 2 by 2. A
        // larger image would overrun that buffer and a smaller one would leave part of it unset,
        // so both are refused.
        machine.write(kSource, "SQUARES b").during("HeapAlloc", "", [&] { machine.write(kSource, other); });
        EXPECT_EQ(ConvertImageToBmp(wide(kSource), wide(kTarget), nullptr), BmpConversion::failed) << other;
    }
}

TEST_F(ImageConversionTest, AFullDiskIsAFailureAndLeavesNoHalfBitmap) {
    machine.write(kSource, image("rgb.png"));
    // Room for nothing, for the file header, for both headers, and for all but the last of 78
    // bytes, so that the write fails at different points.
    for (const int room : {0, 14, 54, 77}) {
        machine.leaveDiskSpace(room);
        EXPECT_EQ(ConvertImageToBmp(wide(kSource), wide(kTarget), nullptr), BmpConversion::failed) << room;
        EXPECT_FALSE(machine.has(kTarget)) << room;
    }
    machine.leaveDiskSpace(20);
    EXPECT_EQ(EncodeBitmapAsPng(wide(kSource), wide(kTarget), 300), HRESULT_FROM_WIN32(ERROR_DISK_FULL));
}

TEST_F(ImageConversionTest, EveryFailingCallEndsTheWorkWithItsResult) {
    const HRESULT failure = HRESULT_FROM_WIN32(ERROR_NOT_ENOUGH_MEMORY);
    // Withdraws the failure before it, so that one call fails at a time.
    const auto failOnly = [&](const char* call, const char* subject = "") {
        machine.failNothing().fail(call, ERROR_NOT_ENOUGH_MEMORY, subject);
    };
    // Both directions make these calls. The encoder must hand on the very error, while the
    // converter just reports failure.
    for (const char* call : {"CoInitializeEx", "CoCreateInstance", "ReadFile", "GetFrameCount", "GetFrame", "GetSize",
                             "GetPixelFormat", "CopyPixels"}) {
        failOnly(call);
        EXPECT_EQ(convert(image("rgb.png")), "failed") << call;
        EXPECT_EQ(encode(image("rgb.png")), failure) << call;
    }
    // These need the image with alpha, because 24-bit pixels are copied without the converter.
    for (const char* call : {"WICConvertBitmapSource", "HeapAlloc"}) {
        failOnly(call);
        EXPECT_EQ(convert(image("alpha.png")), "failed") << call;
    }
    for (const char* call :
         {"Initialize", "CreateNewFrame", "SetResolution", "SetSize", "SetPixelFormat", "WriteSource", "Commit"}) {
        failOnly(call);
        EXPECT_EQ(encode(image("rgb.png")), failure) << call;
    }
}

TEST_F(ImageConversionTest, FilesThatWereNotTouchedStay) {
    machine.write(kSource, image("rgb.png")).write(kTarget, "older");
    // The source is opened before the target is touched, so a wrong name costs no older file.
    EXPECT_EQ(EncodeBitmapAsPng(u"C:\\Missing.png", wide(kTarget), 300), HRESULT_FROM_WIN32(ERROR_FILE_NOT_FOUND));
    machine.fail("CreateFileW", ERROR_ACCESS_DENIED, kTarget);
    EXPECT_EQ(ConvertImageToBmp(wide(kSource), wide(kTarget), nullptr), BmpConversion::failed);
    EXPECT_EQ(EncodeBitmapAsPng(wide(kSource), wide(kTarget), 300), HRESULT_FROM_WIN32(ERROR_ACCESS_DENIED));
    EXPECT_EQ(machine.read(kTarget), "older");

    // The same file in other letter case. It must be noticed before the target is opened for
    // writing, which would empty the source.
    EXPECT_EQ(ConvertImageToBmp(wide(kSource), u"c:\\LOGO.img", nullptr), BmpConversion::failed);
    EXPECT_EQ(EncodeBitmapAsPng(wide(kSource), u"c:\\LOGO.img", 300), E_INVALIDARG);
    EXPECT_EQ(machine.read(kSource), image("rgb.png"));
}

TEST_F(ImageConversionTest, AMultithreadedCallerKeepsItsApartment) {
    ASSERT_EQ(CoInitializeEx(nullptr, COINIT_MULTITHREADED), S_OK);
    EXPECT_EQ(convert(image("rgb.png")), kAlphabetBmp);
    // A thread can't change its apartment while it is initialized, so this error shows that the
    // caller's own initialization has outlasted the conversion. The refused call needs no
    // CoUninitialize.
    EXPECT_EQ(CoInitializeEx(nullptr, COINIT_APARTMENTTHREADED), RPC_E_CHANGED_MODE);
    CoUninitialize();
}

TEST_F(ImageConversionTest, EncodingKeepsThePixelsAndSetsTheResolution) {
    ASSERT_EQ(encode(image("alpha.png")), S_OK);
    const std::string png = machine.read(kTarget);
    EXPECT_NE(png.find(kPngAt300Dpi), png.npos);
    EXPECT_TRUE(png.ends_with("IEND\xAE\x42\x60\x82"));
    const std::vector<BYTE> pixels = decodePng(png).at(0).bytes;
    // Four bytes a pixel, the last being alpha: 255 in the first column, 128 in the second, 0 in
    // the third. The colours survive even where nothing is visible.
    EXPECT_EQ(std::string(pixels.begin(), pixels.end()), "abc\377def\200ghi\0jkl\377mno\200pqr\0"s);

    ASSERT_EQ(encode(kAlphabetBmp), S_OK);
    // No converter is given, so this also shows that a 24-bit bitmap becomes a PNG without an
    // alpha channel.
    EXPECT_EQ(convert(machine.read(kTarget), nullptr), kAlphabetBmp);

    ASSERT_EQ(encode(image("alpha.png"), EncodeBitmapAsBmp), S_OK);
    // Alpha is dropped, and the file differs from the converted one just in the two resolutions at
    // offset 38. They hold 11811 with the low byte first, the reverse of the order in a PNG.
    EXPECT_EQ(machine.read(kTarget), std::string(kAlphabetBmp).replace(38, 8, "\x23\x2E\0\0\x23\x2E\0\0"s));
}

TEST_F(ImageConversionTest, ABmpFileHasAWholeFileHeader) {
    const auto isBmp = [&](const std::string& file) {
        machine.write(kSource, file);
        return IsBmpFile(wide(kSource));
    };
    EXPECT_FALSE(IsBmpFile(wide(kSource)));
    // The 14 bytes of the file header are enough, whatever follows, and 13 are too few.
    EXPECT_TRUE(isBmp(kAlphabetBmp.substr(0, 14)));
    EXPECT_FALSE(isBmp(kAlphabetBmp.substr(0, 13)));
    EXPECT_FALSE(isBmp(image("rgb.png")));
}

TEST_F(ConversionDialog, ConvertsOnAnotherThreadAndStaysForTwoSeconds) {
    std::thread::id worker;
    // Opening the target happens in the midst of the conversion, so the thread seen here is the
    // one that does the work.
    machine.during("CreateFileW", kTarget, [&] { worker = std::this_thread::get_id(); });
    const auto start = std::chrono::steady_clock::now();
    run(ConversionMode::toBmp).wait();
    EXPECT_GE(std::chrono::steady_clock::now() - start, 2s);
    EXPECT_EQ(result, TRUE);
    EXPECT_EQ(machine.read(kTarget), kAlphabetBmp);
    EXPECT_NE(worker, std::this_thread::get_id());
    EXPECT_TRUE(machine.boxes().empty());
}

TEST_F(ConversionDialog, CannotBeClosedWhileItEncodes) {
    std::promise<void> seen;
    // Holds the worker until the test has looked at the dialog. The limit of 20 seconds lets a
    // test that fails on the way come to an end. The future is shared because the callback has to
    // be copyable.
    machine.during("CreateFileW", kTarget, [looked = seen.get_future().share()] { looked.wait_for(20s); });
    skipPause();
    run(ConversionMode::toPng).in("Convert Image").key(VK_ESCAPE);
    EXPECT_EQ(user.text(IDC_CONVERSION_TEXT), "Converting the image. Please wait...");
    EXPECT_FALSE(user.enabled("Close"));
    RECT dialog, parent;
    GetWindowRect(user.window(), &dialog);
    GetWindowRect(GetParent(user.window()), &parent);
    EXPECT_EQ(dialog.top - parent.top, 25);
    // Centred across the parent; an odd difference in width leaves one pixel more on one side.
    EXPECT_NEAR(dialog.left - parent.left, parent.right - dialog.right, 1);

    // Must come before the wait, or the worker would be held until its limit runs out.
    seen.set_value();
    user.wait();
    EXPECT_EQ(result, TRUE);
    EXPECT_NE(machine.read(kTarget).find(kPngAt300Dpi), std::string::npos);
}

TEST_F(ConversionDialog, WaitsForItsWorkerWhenItIsEndedFromOutside) {
    machine.during("CreateFileW", kTarget, [] { std::this_thread::sleep_for(300ms); });
    skipPause();
    // The dialog is ended while its worker still sleeps. The target can be complete right
    // afterwards only if the dialog has waited for the thread.
    run(ConversionMode::toBmp).cancelAll();
    EXPECT_EQ(machine.read(kTarget), kAlphabetBmp);
}

TEST_F(ConversionDialog, TellsOfEveryFailure) {
    // Opened before any failure is set, since opening a sheet may itself need the calls that are
    // made to fail below.
    sheet.open();
    // The third case has an unknown mode and a call that does not exist, so the mode alone makes
    // it fail. In the last two the worker cannot be started or cannot report its end, and the
    // dialog must still close.
    const std::pair<ConversionMode, const char*> failures[] = {{ConversionMode::toBmp, "CopyPixels"},
                                                               {ConversionMode::toPng, "WriteSource"},
                                                               {ConversionMode(3), "nothing"},
                                                               {ConversionMode::toBmp, "CreateThread"},
                                                               {ConversionMode::toBmp, "PostMessageW"}};
    for (const auto& [mode, call] : failures) {
        machine.failNothing().fail(call, ERROR_NOT_ENOUGH_MEMORY);
        // Has to follow failNothing(), which would bring the pause back.
        skipPause();
        EXPECT_TRUE(run(mode).wait().in("Convert Image").dismiss().starts_with("The image could not be converted."));
        EXPECT_EQ(result, FALSE) << call;
        EXPECT_EQ(machine.boxes().back().type, 0x10010u);
    }
}

TEST_F(ConversionDialog, FailsWithoutTheImagingLibrary) {
    // The library is loaded at run time, so without it the dialog still opens, reports the failure
    // and ends with FALSE.
    machine.fail("LoadLibraryW", ERROR_MOD_NOT_FOUND, "WindowsCodecs");
    skipPause();
    run(ConversionMode::toBmp).wait().dismiss();
    EXPECT_EQ(result, FALSE);
}
