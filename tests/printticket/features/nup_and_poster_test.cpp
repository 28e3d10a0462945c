/*
 * Checks how several pages on one sheet, their order and borders, and posters spread over several
 * sheets pass between settings and tickets. Both features have options without names, told apart
 * by a number inside them, so the helpers here build and compare such numbers. Most tests bind a
 * provider to a sample printer, write a ticket from changed settings or read a ticket into given
 * ones, and compare the outcome with a table. The counts and the kinds of border depend on the
 * printer's output, so some tables run over several printers.
 */
#include <algorithm>

#include "printticket/features/choices.h"

namespace {

// The option has no name, and the number of pages inside it is what identifies it. The order and
// the borders are features nested in this one, hence the last parameter.
std::string nUp(int pages, const std::string& subFeatures = {}) {
    return feature("psk:DocumentNUp", "", scored("psk:PagesPerSheet", pages), subFeatures);
}
// Reads as sPageOrder 2, which differs from the default of 0, so a test can see whether the
// direction was taken.
const std::string kLeftBottom = feature("psk:PresentationDirection", "psk:LeftBottom");

// The counts of a feature's options.
std::string countsOf(const Ticket& ticket, const std::string& name) {
    std::string counts;
    // Looks only at the features directly below the root, and the feature has to be there because
    // the result of the search is used at once. The count is the last child of each option. Each
    // number is followed by a blank, the last one too, so the expected texts end in one.
    for (const Ticket::Element& option :
         std::ranges::find(ticket.root().children, name, &Ticket::Element::name)->children)
        if (option.kind == "Option") counts += option.children.back().value + " ";
    return counts;
}

}  // namespace

TEST(NUp, EachOutputOffersAndTakesItsCounts) {
    // What a printer offers and what it takes from a ticket are separate columns because they can
    // differ: with PCL6 the raster sample doesn't offer 12 and 25 but still reads them.
    const struct {
        platform::Printer printer;
        std::string offered, taken, borders;
    } cases[] = {
        {platform::samplePrinter(kPostScript), "1 2 4 6 8 9 16 ", "1 2 4 6 8 9 16 ", "qim:Off qim:On"},
        {platform::samplePrinter(kRaster), "1 2 4 6 8 9 12 16 25 ", "1 2 4 6 8 9 12 16 25 ",
         "qim:Off qim:On qim:Grid qim:Corner"},
        {speaking(kRaster, "image/vnd.hp-PCL6"), "1 2 4 6 8 9 16 ", "1 2 4 6 8 9 12 16 25 ",
         "qim:Off qim:On qim:Grid qim:Corner"},
        {platform::samplePrinter(kXps), "1 2 4 6 8 9 12 16 25 32 ", "1 2 4 6 8 9 12 16 25 32 ",
         "qim:Off qim:On qim:Grid qim:Corner"},
    };
    for (const auto& row : cases) {
        BoundProvider press(row.printer);
        const Ticket offer = press.capabilities();
        EXPECT_EQ(countsOf(offer, "psk:DocumentNUp"), row.offered);
        EXPECT_EQ(offer.options("psk:DocumentNUp/qim:NUpBorders"), row.borders);
        const DriverDevmode defaults = press.defaults();
        std::string taken;
        // Includes 0, 3 and 64, which no row takes. A refused count leaves the setting as it was,
        // so it doesn't match and isn't added to the text.
        for (const DWORD pages : {0, 1, 2, 3, 4, 6, 8, 9, 12, 16, 25, 32, 64})
            if (press.settingsOf(nUp(pages), defaults).priv.PagesPerSheet == pages)
                taken += std::to_string(pages) + " ";
        EXPECT_EQ(taken, row.taken);
    }
}

TEST(NUp, DirectionsComeBack) {
    BoundProvider press;
    const std::string direction = "psk:DocumentNUp/psk:PresentationDirection";
    // Sets the count and the order together, since a direction is only written when there is more
    // than one page on the sheet.
    const auto pages = [](DWORD count, SHORT order) {
        return SET(s.priv.PagesPerSheet = count; s.priv.sPageOrder = order);
    };
    // The order is made of parts: 1 goes upwards, 2 goes to the left and 16 fills columns first.
    // 19 is 16 + 2 + 1 and gives TopLeft, while 3 gives LeftTop.
    expectBothWays(press, {
                              {pages(4, 0), direction, "psk:RightBottom"},
                              {pages(4, 1), direction, "psk:RightTop"},
                              {pages(4, 2), direction, "psk:LeftBottom"},
                              {pages(4, 3), direction, "psk:LeftTop"},
                              {pages(4, 16), direction, "psk:BottomRight"},
                              {pages(4, 17), direction, "psk:TopRight"},
                              {pages(4, 18), direction, "psk:BottomLeft"},
                              {pages(4, 19), direction, "psk:TopLeft"},
                              {pages(2, 0), direction, "psk:RightBottom"},
                              {pages(2, 1), direction, "psk:LeftTop"},  // two pages only go one way or the other
                              {pages(1, 0), direction, "(absent)"},
                          });
    // This printer has no option for 12 pages, so the feature is missing. The bit 0x400 isn't part
    // of the count, and 0x400 | 4 still gives the option without a name, shown as a question mark.
    // A booklet has its own order, so no direction is written.
    expectWritten(press, {
                             {pages(12, 0), "psk:DocumentNUp", "(absent)"},
                             {pages(0x400 | 4, 0), "psk:DocumentNUp", "?"},
                             {SET(s.priv.PagesPerSheet = 4; s.priv.sBookletPrint = 1), direction, "(absent)"},
                         });
}

TEST(NUp, BordersComeBackWithTheLengthsThatTheyHave) {
    // The references as an outline shows them. The leading blanks let the texts be joined in the
    // order in which the ticket lists them.
    const std::string width = "qim:BorderWidth->qim:DocumentNUpPageBorderWidth",
                      corner = " qim:BorderLength->qim:DocumentNUpPageBorderLength",
                      dash = " qim:BorderDashLength->qim:DocumentNUpPageBorderDashLength";
    // The values are width, corner length and dash length, in this order. Corners have no option
    // on the PostScript sample, but the width is written all the same. On the XPS sample even a
    // grid has a dash length.
    const struct {
        const char* sample;
        SHORT borders;
        std::string option, values;
    } cases[] = {
        {kPostScript, PageBorders::none, "(qim:Off)", "(absent) (absent) (absent)"},
        {kPostScript, PageBorders::solid, "(qim:On(" + width + "))", "127 (absent) (absent)"},
        {kPostScript, PageBorders::dashed, "(qim:On(" + width + dash + "))", "127 (absent) 1270"},
        {kPostScript, PageBorders::corners, "(absent)", "127 (absent) (absent)"},
        {kRaster, PageBorders::corners, "(qim:Corner(" + width + corner + "))", "127 1270 (absent)"},
        {kRaster, PageBorders::grid, "(qim:Grid(" + width + "))", "127 (absent) (absent)"},
        {kXps, PageBorders::grid, "(qim:Grid(" + width + dash + "))", "127 (absent) 1270"},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.sample + row.option);
        BoundProvider press(row.sample);
        // Both lengths are set for every row, so a length missing from the ticket was left out
        // because of the kind of border. At 600 dots per inch 3 dots are 127 microns and 30 dots
        // are 1270.
        const DriverDevmode settings =
            defaultsWith(press, SET(s.priv.PagesPerSheet = 4; s.priv.sPageBorders = row.borders;
                                    s.priv.sPageBorderWidth = 3; s.priv.sPageBorderLength = 30));
        const Ticket ticket = press.ticketOf(settings);
        const std::string outline = ticket.outline("psk:DocumentNUp/qim:NUpBorders");
        // Cuts off the feature's name. The text for a missing feature starts with a bracket itself
        // and stays whole.
        EXPECT_EQ(outline.substr(outline.find('(')), row.option);
        EXPECT_EQ(ticket.value("qim:DocumentNUpPageBorderWidth") + " " +
                      ticket.value("qim:DocumentNUpPageBorderLength") + " " +
                      ticket.value("qim:DocumentNUpPageBorderDashLength"),
                  row.values);
        // Without an option there is nothing to read back.
        if (row.option == "(absent)") continue;
        // Reads into the defaults and not into the settings written, so the borders can only come
        // from the ticket.
        const PrivateDevmode read = press.settingsOfDocument(loadDocument(ticket.text()), press.defaults()).priv;
        EXPECT_EQ(read.sPageBorders, row.borders);
        EXPECT_EQ(read.sPageBorderWidth, row.borders ? 3 : 0);
        // One field holds the corner length and the dash length, and 1270 among the values shows
        // that one of them was written.
        EXPECT_EQ(read.sPageBorderLength, row.values.find("1270") != std::string::npos ? 30 : 0);
    }
}

TEST(NUp, ReadingStopsAtTheFirstPartThatIsMissing) {
    BoundProvider press;
    const std::string width = reference("qim:BorderWidth", "qim:W"), dash = reference("qim:BorderDashLength", "qim:D");
    const auto borders = [](const std::string& lengths) { return feature("qim:NUpBorders", "qim:On", lengths); };
    // The outcome when count and direction are taken but the borders are not.
    const std::string laidOut = "PagesPerSheet: 1 -> 4, sPageOrder: 0 -> 2";
    // The parts are read in the order count, direction, borders, lengths. A direction without a
    // count does nothing, and borders without a direction are skipped. Without the width the dash
    // length isn't read either, though the border itself is. Negative lengths become 0. The bit
    // 0x400 outlives a new count: 1025 turns into 1028.
    expectRead(
        press,
        {
            {feature("psk:JobNUpAllDocumentsContiguously", "qim:Named", scored("psk:PagesPerSheet", 6)),
             "PagesPerSheet: 1 -> 6"},
            {nUp(4) + feature("psk:JobNUpAllDocumentsContiguously", "", "", kLeftBottom), laidOut},
            {nUp(4), "PagesPerSheet: 1025 -> 1028", SET(s.priv.PagesPerSheet |= 0x400)},
            {feature("psk:DocumentNUp", "", "", kLeftBottom), ""},
            {nUp(4, borders(width)) + parameter("qim:W", 127), "PagesPerSheet: 1 -> 4"},
            {nUp(4, kLeftBottom + feature("qim:NUpBorders", "psk:On")), laidOut},
            {nUp(4, kLeftBottom + borders(width + dash)) + parameter("qim:D", 254), "sPageBorders: 0 -> 1, " + laidOut},
            {nUp(4, kLeftBottom + borders(width + dash)) + parameter("qim:W", -127) + parameter("qim:D", -1),
             "sPageBorders: 0 -> 1, " + laidOut + ", sPageBorderWidth: 5 -> 0, sPageBorderLength: 5 -> 0",
             SET(s.priv.sPageBorderWidth = s.priv.sPageBorderLength = 5)},
        });
}

TEST(NUp, CapabilitiesNameCountsAndDefineTheLengths) {
    const Ticket offer = BoundProvider().capabilities();
    EXPECT_EQ(offer.outline("psk:DocumentNUp/?"), "?+'1'(psk:PagesPerSheet=1)");
    EXPECT_EQ(offer.outline("psk:DocumentNUp/psk:PresentationDirection"),
              "psk:PresentationDirection'Page order'*(psk:RightBottom+'Right, then down' "
              "psk:BottomRight+'Down, then right' psk:LeftBottom+'Left, then down' psk:BottomLeft+'Down, then left' "
              "psk:RightTop+'Right, then up' psk:TopRight+'Up, then right' psk:LeftTop+'Left, then up' "
              "psk:TopLeft+'Up, then left')");
    EXPECT_EQ(offer.outline("psk:DocumentNUp/qim:NUpBorders/qim:On"),
              "qim:On+'Yes'(qim:BorderWidth->qim:DocumentNUpPageBorderWidth "
              "qim:BorderDashLength->qim:DocumentNUpPageBorderDashLength)");
    // Defines all three lengths, also the corner length that qim:On doesn't refer to. 25000
    // microns are 25 mm.
    for (const std::string name : {"Width", "Length", "DashLength"})
        EXPECT_EQ(offer.value("qim:DocumentNUpPageBorder" + name + "/psf:MaxValue"), "25000");
}

TEST(Poster, IsKnownByItsNumberOfSheets) {
    BoundProvider press;
    EXPECT_EQ(countsOf(press.capabilities(), "psk:PagePoster"), "1 4 9 16 25 ");
    // A growth of 2 means two by two, so the ticket holds 4 sheets, and 5 gives 25. No growth
    // counts as 1 sheet.
    for (const auto& [growth, sheets] : {std::pair(0, "1 "), {2, "4 "}, {5, "25 "}}) {
        DriverDevmode settings = defaultsWith(press);
        settings.priv.sPosterGrowth = growth;
        EXPECT_EQ(countsOf(press.ticketOf(settings), "psk:PagePoster"), sheets);
        EXPECT_EQ(press.lostOnTheWay(settings), "");
    }
    const auto poster = [](int sheets) { return feature("psk:PagePoster", "", scored("psk:SheetsPerPage", sheets)); };
    const SettingsChange threeByThree = SET(s.priv.sPosterGrowth = 3);
    // Starts from three by three, so that a reset to 0 can be told from a ticket that is ignored.
    // 6 is no square, and 36 is one but lies above the largest offer of 25. Both leave the setting
    // alone.
    expectRead(press, {{poster(0), "sPosterGrowth: 3 -> 0", threeByThree},
                       {poster(1), "sPosterGrowth: 3 -> 0", threeByThree},
                       {poster(6), "", threeByThree},
                       {poster(36), "", threeByThree}});
}
