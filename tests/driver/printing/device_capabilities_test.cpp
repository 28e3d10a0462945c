#include "driver/printing/device_capabilities.h"

#include <gtest/gtest.h>

#include "driver/settings_printer.h"

using platform::utf8;

namespace {

DWORD ask(const SettingsPrinter& printer, WORD capability, void* output = nullptr) {
    return GetDeviceCapability(printer.handle.get(), u"Press 7", capability, output);
}

// A list as a dialog reads it: asked for its length first, then for its entries.
template <typename Entry, typename Show>
std::string list(const SettingsPrinter& printer, WORD capability, Show show) {
    std::vector<Entry> entries(ask(printer, capability));
    EXPECT_EQ(ask(printer, capability, entries.data()), entries.size());
    std::string text;
    for (const Entry& entry : entries)
        text += (text.empty() ? "" : " ") + show(entry);
    return text;
}
template <typename Number>
std::string numbers(const SettingsPrinter& printer, WORD capability) {
    return list<Number>(printer, capability, [](Number number) { return std::to_string(number); });
}
std::string sizes(const SettingsPrinter& printer, WORD capability) {
    return list<POINT>(printer, capability,
                       [](POINT size) { return std::to_string(size.x) + "x" + std::to_string(size.y); });
}
template <size_t size>
std::string names(const SettingsPrinter& printer, WORD capability) {
    return list<std::array<WCHAR, size>>(
        printer, capability, [](const auto& name) { return "[" + utf8(BoundedText(name.data(), size)) + "]"; });
}

const FeatureMarkup kPapers = {"u:MediaSize",
                               "ID='MediaSize' DefaultSetting='Letter'",
                               {{"Letter", "ClassifyingID='na_letter_8.5x11in' StringID='Letter'"},
                                {"Custom", "ClassifyingID='custom'"},
                                {"A5", "ClassifyingID='iso_a5_148x210mm' StringID='QIR_STR_A5'"},
                                {"Card", "ClassifyingID='press_card_149.95x99.94mm' StringID='Card'"}}};
const std::string kPaperNames =
    "<u:UserInterfaceStrings><u:DefaultLocale>"
    "<u:DefaultLocaleElement StringID='Letter' LocalizedString='US Letter'/>"
    "<u:DefaultLocaleElement StringID='QIR_STR_A5' LocalizedString='QIR_STR_A5'/>"
    "<u:DefaultLocaleElement StringID='Card' LocalizedString='" +
    std::string(70, 'C') + "'/></u:DefaultLocale></u:UserInterfaceStrings>";

}  // namespace

TEST(DeviceCapabilities, ListsWhatADialogOffers) {
    const SettingsPrinter printer({.features = {kPapers}, .sections = kPaperNames});
    EXPECT_EQ(numbers<WORD>(printer, DC_PAPERS), "1 11 511 256");
    EXPECT_EQ(sizes(printer, DC_PAPERSIZE), "2159x2794 1480x2100 1500x999 2159x2794");
    EXPECT_EQ(names<64>(printer, DC_PAPERNAMES), "[US Letter] [A5] [" + std::string(63, 'C') + "] [Custom size]");
    EXPECT_EQ(numbers<WORD>(printer, DC_BINS), "1024 1 253");
    EXPECT_EQ(names<24>(printer, DC_BINNAMES), "[Automatic] [Tray1] [Inserter]");
    EXPECT_EQ(sizes(printer, DC_ENUMRESOLUTIONS), "600x600 1200x600 1200x1200");
    EXPECT_EQ(numbers<DWORD>(printer, DC_MEDIATYPES), "1 2 3 4 5");
    EXPECT_EQ(names<64>(printer, DC_MEDIATYPENAMES), "[Plain] [Heavy] [Gloss] [Tabs] [Label]");
    EXPECT_EQ(names<64>(printer, DC_MEDIAREADY), "[Letter]");
    EXPECT_EQ(names<32>(printer, DC_PERSONALITY), "[PostScript]");
}

TEST(DeviceCapabilities, AnswersInNumbers) {
    const SettingsPrinter printer({.features = {kPapers}, .data = {{"Memory", 64}}});
    const std::pair<WORD, DWORD> answers[] = {
        {DC_FIELDS, 0xE70F | 0x1000 | 0x3800800 | 0x10},
        {DC_MINEXTENT, MAKELONG(1480, 999)},
        {DC_MAXEXTENT, MAKELONG(2159, 2794)},
        {DC_DUPLEX, 1},
        {DC_VERSION, 0x401},
        {DC_DRIVER, 0x100},
        {DC_TRUETYPE, 3},
        {DC_COPIES, 32767},
        {DC_PRINTRATE, 100},
        {DC_PRINTRATEPPM, 100},
        {DC_PRINTERMEM, 65536},
        {DC_STAPLE, 0},
        {DC_COLORDEVICE, 1},
        {DC_BINADJUST, 0},
        {99, 0},
    };
    for (const auto& [capability, answer] : answers)
        EXPECT_EQ(ask(printer, capability), answer) << capability;
}

TEST(DeviceCapabilities, DependOnTheOutput) {
    const struct {
        SettingsPrinterTraits traits;
        const char *personality, *pagesPerSheet, *resolutions;
    } cases[] = {
        {{.language = "application/vnd.hp-PCL"}, "[PCL5c]", "1 2 4 6 8 9 16", "600x600 1200x600 1200x1200"},
        {{.language = "application/vnd.hp-PCL", .without = {"u:Color"}},
         "[PCL5e]",
         "1 2 4 6 8 9 16",
         "600x600 1200x600 1200x1200"},
        {{.language = "application/vnd.hp-PCL6", .xpsPipeline = true},
         "[PCLXL]",
         "1 2 4 6 8 9 12 16 25 32",
         "600x600 1200x1200"},
        {{.language = "image/tiff"}, "", "1 2 4 6 8 9 12 16 25", "600x600 1200x600 1200x1200"},
    };
    for (const auto& expected : cases) {
        const SettingsPrinter printer(expected.traits);
        EXPECT_EQ(names<32>(printer, DC_PERSONALITY), expected.personality);
        EXPECT_EQ(numbers<DWORD>(printer, DC_NUP), expected.pagesPerSheet);
        EXPECT_EQ(sizes(printer, DC_ENUMRESOLUTIONS), expected.resolutions);
    }
}

TEST(DeviceCapabilities, NeedAPrinterOnlyWhereItMatters) {
    platform::Machine machine;
    const std::pair<WORD, DWORD> answers[] = {
        {DC_SIZE, 220},  {DC_EXTRA, 3868},      {DC_FILEDEPENDENCIES, 0},  {DC_ORIENTATION, 90},
        {DC_COLLATE, 1}, {DC_PRINTRATEUNIT, 1}, {DC_BINADJUST, GDI_ERROR}, {99, GDI_ERROR},
    };
    for (const auto& [capability, answer] : answers)
        EXPECT_EQ(GetDeviceCapability(INVALID_HANDLE_VALUE, {}, capability, nullptr), answer) << capability;
}
