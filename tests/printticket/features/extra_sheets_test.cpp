// Covers, interleaves and separator sheets.
#include "printticket/features/choices.h"

namespace {

// Being a provider itself, the fixture can be handed to the helpers as *this.
struct ExtraSheets : testing::Test, BoundProvider {};

// The value of DMPAPER_A5. The width and length in BLANK, 1480 and 2100 tenths of a millimetre,
// are those of the same paper, so code and size agree.
constexpr SHORT kA5 = 11;
const std::string kFront = "qim:DocumentCoverFront", kBack = "qim:DocumentCoverBack",
                  kInterleaves = "qim:DocumentInterleaves", kSeparator = "psk:DocumentSeparatorSheet";

// With a paper of their own, from the second tray, on card.
#define BLANK(choice, sheet, paper, code)                                                      \
    SET(s.priv.choice = ExtraSheet::blank, s.priv.paper = code, s.priv.s##sheet##Width = 1480, \
        s.priv.s##sheet##Length = 2100, s.priv.s##sheet##Bin = 258, s.priv.s##sheet##MediaIndex = 5)

// The ticket's words for bin 258 and medium 5, which BLANK sets.
const std::string kCardFromTray2 = feature("qim:MediaType", "psk:CardStock") + feature("qim:InputBin", "oem:Tray2");
const std::string kLikePages = feature("qim:MediaSize", "qim:UsePageMediaSize");

}  // namespace

TEST_F(ExtraSheets, GoBothWays) {
    // Each row looks at one feature but compares all settings after reading. A BLANK row that only
    // names the size or the tray therefore also proves that the kind of sheet, the medium and the
    // dimensions come back.
    expectBothWays(
        *this,
        {
            {unchanged, kFront, "qim:NoCover"},
            {BLANK(sFrontCover, Front, sFrontPaperSize, kA5), kFront + "/qim:MediaSize", "psk:ISOA5"},
            {BLANK(sBackCover, Back, sBackPaperSize, kA5), kBack + "/qim:InputBin", "oem:Tray2"},
            {BLANK(sSeparators, Separator, sSeparatorPaper, kA5), kInterleaves, "qim:BlankInterleaves"},
            {SET(s.priv.sBackCover = 1, s.priv.sBackPaperSize = DMPAPER_USER, s.priv.sBackWidth = 2000,
                 s.priv.sBackLength = 3001),
             kBack + "/qim:MediaSize", "oem:custom"},
            {SET(s.priv.sFrontCover = 1, s.priv.sFrontBin = 258), kFront + "/qim:MediaSize", "qim:UsePageMediaSize"},
            {SET(s.priv.sFrontCover = 2, s.priv.sFrontDuplex = 0), kFront, "qim:PrintFront"},
            {SET(s.priv.sBackCover = 2, s.priv.sBackDuplex = 1), kBack, "qim:PrintBoth"},
            {SET(s.priv.sSeparators = 2, s.priv.sSeparatorBin = 258), kInterleaves, "qim:DuplicateInterleaves"},
            {SET(s.priv.extension.sSeparatorSheet = 1), kSeparator, "psk:StartSheet"},
            {SET(s.priv.extension.sSeparatorSheet = 2), kSeparator, "psk:BothSheets"},
            {SET(s.priv.extension.sSeparatorSheet = 3), kSeparator, "psk:EndSheet"},
        });
}

// A blank cover has a size, a medium and a tray. A printed one has no size, and without
// interleaves there is nothing but the option. Separator value 7 stands for no option, so the
// feature is left out.
TEST_F(ExtraSheets, OnlyBlankOnesHaveASizeAndAbsentOnesNoMedium) {
    const Ticket ticket = ticketOf(
        defaultsWith(*this, SET(s.priv.sFrontCover = 1, s.priv.sBackCover = 2, s.priv.extension.sSeparatorSheet = 7)));
    using Names = std::vector<std::string>;
    EXPECT_EQ(ticket.names(kFront), (Names{"qim:BlankCover", "qim:MediaSize", "qim:MediaType", "qim:InputBin"}));
    EXPECT_FALSE(ticket.has(kBack + "/qim:MediaSize"));
    EXPECT_TRUE(ticket.has(kBack + "/qim:MediaType"));
    EXPECT_EQ(ticket.names(kInterleaves), Names{"qim:NoInterleaves"});
    EXPECT_EQ(ticket.options(kSeparator), "(absent)");
}

// The option is read first, then the size, then the medium, and an early end shows in
// sFrontMediaIndex: it goes from 5 to 1 only if psk:Plain was reached.
TEST_F(ExtraSheets, ReadingStopsWhereTheTicketSaysNoMore) {
    const auto onA5 = BLANK(sFrontCover, Front, sFrontPaperSize, kA5);
    const std::string plain = feature("qim:MediaType", "psk:Plain");
    // A size with an unknown name needs both dimensions; here the width stands alone.
    const std::string noHeight = feature("qim:MediaSize", "psk:Unheard", scored("qim:MediaSizeWidth", 210000));
    // qim:NoCover ends reading before the medium, and so does a size that cannot be made out. An
    // unknown option with the right prefix, qim:Laminated, keeps the kind of cover but still lets
    // the medium through, while psk:NoCover stops everything. A size like that of the pages is
    // stored as -1. qim:PrintBack is read as a cover printed on one side, although it is not among
    // the options offered.
    expectRead(*this, {
                          {feature(kFront, "qim:NoCover", {}, plain), "sFrontCover: 1 -> 0", onA5},
                          {feature(kFront, "psk:NoCover", {}, plain), "", onA5},
                          {feature(kFront, "qim:Laminated", {}, plain), "sFrontMediaIndex: 5 -> 1", onA5},
                          {feature(kFront, "qim:BlankCover", {}, plain), "sFrontMediaIndex: 5 -> 1", onA5},
                          {feature(kFront, "qim:BlankCover", {}, noHeight + plain), "", onA5},
                          {feature(kFront, "qim:BlankCover", {}, kLikePages + plain),
                           "sFrontPaperSize: 11 -> -1, sFrontMediaIndex: 5 -> 1", onA5},
                          {feature(kBack, "qim:PrintBack"), "sBackCover: 0 -> 2, sBackDuplex: 1 -> 0",
                           SET(s.priv.sBackDuplex = 1)},
                          {feature(kInterleaves, "qim:BlankInterleaves", {}, kLikePages + plain),
                           "sSeparatorPaper: 11 -> -1, sSeparatorMediaIndex: 5 -> 1",
                           BLANK(sSeparators, Separator, sSeparatorPaper, kA5)},
                          {feature(kInterleaves, "qim:NoInterleaves", {}, kCardFromTray2), ""},
                          {feature(kSeparator, "qim:EndSheet"), ""},
                      });
}

TEST_F(ExtraSheets, CapabilitiesOfferEveryMediumForThem) {
    const Ticket all = capabilities();
    EXPECT_EQ(all.options(kBack), "qim:NoCover qim:BlankCover qim:PrintFront qim:PrintBoth");
    EXPECT_EQ(all.outline(kSeparator), kSeparator + "*(psk:None+ psk:StartSheet+ psk:BothSheets+ psk:EndSheet+)");
    // The first pair spells out the type, from which the braces after it are deduced. The names
    // are plain character pointers, so one side of each sum below has to be a std::string.
    for (const auto& [sheet, name] :
         {std::pair{kFront, "Front cover"}, {kBack, "Back cover"}, {kInterleaves, "Interleave"}}) {
        const std::string start = std::string("qim:MediaSize'") + name +
                                  " size'*(qim:UsePageMediaSize'Same size as the pages' "
                                  "psk:ISOA4+'A4'(qim:MediaSizeWidth=210000 qim:MediaSizeHeight=297000";
        // Only the beginning is compared, as the other papers of the printer follow A4.
        EXPECT_EQ(all.outline(sheet + "/qim:MediaSize").substr(0, start.size()), start);
        EXPECT_EQ(all.value(sheet + "/qim:MediaType/psk:DisplayName"), name + std::string(" type"));
        EXPECT_EQ(all.value(sheet + "/qim:InputBin/psk:DisplayName"), name + std::string(" tray"));
        // Covers and interleaves offer the very media and trays that the pages have, in the same
        // order.
        EXPECT_EQ(all.options(sheet + "/qim:MediaType"), all.options("psk:PageMediaType"));
        EXPECT_EQ(all.options(sheet + "/qim:InputBin"), all.options("psk:PageInputBin"));
    }
}
