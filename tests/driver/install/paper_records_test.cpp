/*
 * Checks how the papers of a description become the records that are stored for a printer: margins
 * shared by groups of papers, paper names, and the printer's paper codes. The helpers make the
 * markup, SettingsPrinter turns it into a configuration, and the functions under test read that.
 * Margin records are compared as text, so that a mismatch shows papers, sizes, orientation and
 * margins at once.
 */
#include "driver/install/paper_records.h"

#include <gtest/gtest.h>

#include "driver/settings_printer.h"

namespace {

DescribedOption paper(const char* name, const char* portrait = "5.0", const char* landscape = "") {
    // Just the top margin varies. The records hold 118 for 5.0 mm, as 5 / 25.4 * 600 is 118.1, and
    // 236 for 10.0 mm.
    const auto margins = [](std::string attribute, std::string top) {
        return " " + attribute + "='margins_left-5.0_top-" + top + "_right-5.0_bottom-5.0mm'";
    };
    std::string attributes = std::string("ClassifyingID='") + name + "'" + margins("HardwareMargins", portrait);
    if (*landscape) attributes += margins("HardwareMarginsLandscape", landscape);
    return {name, attributes};
}

SettingsPrinterTraits pressWith(std::vector<DescribedOption> papers) {
    // The tray check gives the range of a custom paper, which the records hold in tenths of a
    // millimetre: 100x148mm to 330x488mm becomes 1000-3300 x 1480-4880.
    return {
        .features = {{"u:MediaSize", "ID='MediaSize'", std::move(papers)},
                     {"u:MediaInputTrayCheck",
                      "ID='MediaInputTrayCheck'",
                      {{"Tray", "CustomSizeMinimumSize='size_100x148mm' CustomSizeMaximumSize='size_330x488mm'"}}}}};
}

// A record as "papers 1 9, 1000-3300 x 1480-4880, turned 3: 118 118 118 118".
std::string shown(const MarginRecord& record) {
    std::string text = "papers";
    // The papers are a bit set with the highest bit of a byte first: paper 9 is 0x40 in byte 1.
    // Bit 0 is no paper, but tells that the record has a range of sizes.
    for (int id = 1; id < 256; ++id)
        if (record.papers[id / 8] & (0x80 >> id % 8)) text += " " + std::to_string(id);
    const auto& sizes = record.sizes;
    if (record.papers[0] & 0x80)
        text += ", " + std::to_string(sizes.minimumWidth) + "-" + std::to_string(sizes.maximumWidth) + " x " +
                std::to_string(sizes.minimumLength) + "-" + std::to_string(sizes.maximumLength);
    text += ", turned " + std::to_string(record.orientation) + ":";
    for (SHORT margin : {record.margins.left, record.margins.top, record.margins.right, record.margins.bottom})
        text += " " + std::to_string(margin);
    return text + (record.anotherFollows ? ", and\n" : "\n");
}

}  // namespace

TEST(PaperRecords, PapersWithTheSameMarginsShareARecord) {
    const auto letter = paper("na_letter_8.5x11in"), a4 = paper("iso_a4_210x297mm"), slip = paper("slip_100x200mm"),
               strip = paper("strip_50x400mm"), custom = paper("custom");
    // A paper joins the last record or starts a new one: the A5 of the last row has the margins of
    // letter, yet gets its own record behind A4. A record holds one range of sizes, so slip and
    // strip part. Where the upright and the turned margins differ, a paper takes two records,
    // turned 1 and 2; 3 stands for both.
    const struct {
        std::vector<DescribedOption> papers;
        std::string records;
    } rows[] = {
        {{letter, a4}, "papers 1 9, turned 3: 118 118 118 118\n"},
        {{letter, slip, a4}, "papers 1 9, 1000-1000 x 2000-2000, turned 3: 118 118 118 118\n"},
        {{slip, strip, a4},
         "papers, 1000-1000 x 2000-2000, turned 3: 118 118 118 118, and\n"
         "papers 9, 500-500 x 4000-4000, turned 3: 118 118 118 118\n"},
        {{letter, custom}, "papers 1, 1000-3300 x 1480-4880, turned 3: 118 118 118 118\n"},
        {{custom}, "papers, 1000-3300 x 1480-4880, turned 3: 118 118 118 118\n"},
        {{letter, paper("iso_a4_210x297mm", "5.0", "10.0"), paper("iso_a5_148x210mm")},
         "papers 1, turned 3: 118 118 118 118, and\n"
         "papers 9, turned 1: 118 118 118 118, and\n"
         "papers 9, turned 2: 118 236 118 118, and\n"
         "papers 11, turned 3: 118 118 118 118\n"},
    };
    for (const auto& row : rows) {
        const SettingsPrinter press(pressWith(row.papers));
        std::string records;
        for (const MarginRecord& record : MakeMarginRecords(*press.configuration))
            records += shown(record);
        EXPECT_EQ(records, row.records);
    }
}

TEST(PaperRecords, NameThePapersAsThePrinterDoes) {
    const auto named = [](const char* name, std::string value) {
        DescribedOption option = paper(name);
        option.content = "<u:Parameter ID='PageSize' Value='" + value + "'/>";
        return option;
    };
    SettingsPrinterTraits traits =
        pressWith({named("na_letter_8.5x11in", "Letter"), named("iso_a4_210x297mm", "26"),
                   named("na_executive_7.25x10.5in", "Fifteen-letters"), named("iso_a5_148x210mm", "Thirteen-long"),
                   named("na_legal_8.5x14in", "Fourteen-units")});
    for (const auto& [language, expected] :
         {std::pair{"application/vnd.hp-PCL", "1=2 9=26 7=1 11=25 5=3 "}, {"application/postscript", ""}}) {
        traits.language = language;
        const SettingsPrinter press(traits);
        // Each name stands behind its paper number in two bytes, low byte first, and ends with a
        // NUL: 9 + 16 + 17 = 42 bytes. The numeric name 26 and the one of fifteen characters are
        // left out, while fourteen still fit. The length is given because the text has NULs
        // inside.
        EXPECT_EQ(MakePaperNames(*press.configuration),
                  std::string("\1\0Letter\0\13\0Thirteen-long\0\5\0Fourteen-units\0", 42));
        std::string codes;
        // The codes also cover the papers whose names were left out above.
        for (const StdPaperEntry& paper : MakeStdPapers(*press.configuration))
            codes += std::to_string(paper.paperId) + "=" + std::to_string(paper.printerCode) + " ";
        EXPECT_EQ(codes, expected);
    }
}
