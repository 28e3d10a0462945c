// The 8-bit calls, and the render module's side of a device context.
#include <gtest/gtest.h>
#include <winspool.h>

#include "drawing/printed.h"
#include "testing/machine.h"

using namespace platform;

TEST(NarrowCalls, TellOfAPrinterAndAskItsDriver) {
    Machine machine;
    Printer press = samplePrinter("QIR-900");
    press.name = "Café";
    press.port = "FILE:";
    machine.install(press);
    // The printer's name is held in UTF-8, while the narrow calls expect é as the single byte E9.
    // The array is writable because OpenPrinterA takes a pointer to non-const text.
    char name[] = "Caf\xE9";
    HANDLE printer = nullptr;
    ASSERT_TRUE(OpenPrinterA(name, &printer, nullptr));

    DWORD size = 0;
    // The first call has no buffer; it fails but tells the size to allocate.
    EXPECT_FALSE(GetPrinterA(printer, 2, nullptr, 0, &size));
    std::vector<BYTE> block(size);
    ASSERT_TRUE(GetPrinterA(printer, 2, block.data(), size, &size));
    EXPECT_STREQ(reinterpret_cast<PRINTER_INFO_2A*>(block.data())->pPrinterName, name);
    EXPECT_STREQ(reinterpret_cast<PRINTER_INFO_2A*>(block.data())->pPortName, "FILE:");

    // The public part of a narrow DEVMODE, 156 bytes, is followed by 3868 bytes of the driver's
    // own data.
    ASSERT_EQ(DocumentPropertiesA(nullptr, printer, name, nullptr, nullptr, 0), 156 + 3868);
    std::vector<BYTE> first(156 + 3868), second(156 + 3868);
    auto* const asked = reinterpret_cast<DEVMODEA*>(first.data());
    auto* const merged = reinterpret_cast<DEVMODEA*>(second.data());
    ASSERT_EQ(DocumentPropertiesA(nullptr, printer, name, asked, nullptr, DM_OUT_BUFFER), IDOK);
    EXPECT_STREQ(reinterpret_cast<char*>(asked->dmDeviceName), name);
    EXPECT_EQ(asked->dmSize, 156);
    asked->dmCopies = 7;
    ASSERT_EQ(DocumentPropertiesA(nullptr, printer, name, merged, asked, DM_IN_BUFFER | DM_OUT_BUFFER), IDOK);
    // Compares both parts in full, so merging must keep the 7 copies and lose nothing of the
    // driver's data on the way.
    EXPECT_EQ(first, second);
    ClosePrinter(printer);
}

TEST(NarrowCalls, ConvertTheCodePagesOfOtherLanguages) {
    // The Greek page has no é, so it becomes a question mark and does not come back. In page 932 秘
    // takes two bytes and the half-width ｱ only one.
    const struct {
        UINT page;
        std::u16string text;
        std::string bytes;
        std::u16string back;
    } rows[] = {
        {1253, u"Ωé", "\xD9?", u"Ω?"},
        {1255, u"שא", "\xF9\xE0", u"שא"},
        {932, u"A秘ｱ", "A\x94\xE9\xB1", u"A秘ｱ"},
    };
    for (const auto& row : rows) {
        char bytes[8] = {};
        char16_t back[8] = {};
        WideCharToMultiByte(row.page, 0, row.text.c_str(), -1, bytes, 8, nullptr, nullptr);
        MultiByteToWideChar(row.page, 0, bytes, -1, back, 8);
        EXPECT_EQ(bytes, row.bytes) << row.page;
        EXPECT_EQ(utf8(back), utf8(row.back)) << row.page;
    }
}

TEST(RenderingOfADocument, HearsOfItsStartItsEscapesAndItsEnd) {
    // Static, because neither a local class nor a lambda without captures can use an ordinary
    // local variable.
    static std::string heard;
    struct Listener : Rendering {
        ~Listener() override { heard += "over"; }
        bool escape(int escape, std::string_view input) override {
            heard += std::string(input) + ", ";
            return escape == 1;
        }
        bool finish(std::string_view) override { return false; }
    };
    Machine machine;
    machine.install({});
    setRenderModule([](std::span<const std::byte> settings, std::u16string_view name) {
        heard += utf8(name) + " " + std::to_string(settings.size()) + ", ";
        // Returning null refuses the document, and StartDocA then reports SP_ERROR.
        return name == u"Menu" ? std::make_unique<Listener>() : nullptr;
    });
    DEVMODEA settings = {};
    settings.dmSize = sizeof settings;
    const HDC dc = CreateDCA("WINSPOOL", "Press 7", nullptr, &settings);
    const DOCINFOA refused = {sizeof refused, "Other", nullptr, nullptr, 0};
    const DOCINFOA menu = {sizeof menu, "Menu", nullptr, nullptr, 0};
    EXPECT_EQ(StartDocA(dc, &refused), SP_ERROR);
    EXPECT_EQ(StartDocA(dc, &menu), 1);
    EXPECT_EQ(ExtEscape(dc, 1, 3, "one", 0, nullptr), 1);
    EXPECT_EQ(ExtEscape(dc, 2, 3, "two", 0, nullptr), 0);
    // The error comes from finish returning false.
    EXPECT_EQ(EndDoc(dc), SP_ERROR);
    // The settings arrive in their wide form: 156 bytes plus 64 for the two names of 32 letters
    // make 220. "over" is there before DeleteDC, so EndDoc has already destroyed the listener.
    EXPECT_EQ(heard, "Other 220, Menu 220, one, two, over");
    DeleteDC(dc);
}
