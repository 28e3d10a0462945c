/*
 * Checks duplex, output bins, page order, orientation, rotation, collating, copies and the job
 * comment in both directions between settings and tickets. The printer's installed units decide
 * which duplex and bin options count, so the tests build printers with chosen units or with parts
 * of the configuration renamed. Tickets may ask for the same thing at job, document and page
 * level, and the reading tests fix which level wins. The capability tests compare the complete
 * offer as text.
 */
#include "printticket/features/choices.h"

namespace {

// Adds the units to the sample's printer data as NAME=value entries, so it has to happen before a
// provider is made from the printer.
platform::Printer withUnits(std::initializer_list<const char*> units) {
    platform::Printer printer = platform::samplePrinter(kPostScript);
    printer.data.emplace_back("InstallableOptions", units);
    return printer;
}

}  // namespace

TEST(SidesAndOrder, SettingsComeBackFromTheirTicket) {
    BoundProvider press(withUnits({"DuplexUnit=1", "Finisher=1"}));
    expectBothWays(press, {
                              {SET(), "psk:DocumentDuplex", "psk:OneSided"},
                              {SET(s.pub.dmDuplex = DMDUP_VERTICAL), "psk:DocumentDuplex", "psk:TwoSidedLongEdge"},
                              {SET(s.pub.dmDuplex = DMDUP_HORIZONTAL), "psk:DocumentDuplex", "psk:TwoSidedShortEdge"},
                              {SET(s.priv.extension.sOutput = 2), "psk:DocumentOutputBin", "oem:finisher"},
                              {SET(s.priv.sReverseOrder = 1), "psk:JobPageOrder", "psk:Reverse"},
                              {SET(s.pub.dmOrientation = DMORIENT_LANDSCAPE), "psk:PageOrientation", "psk:Landscape"},
                              {SET(s.priv.sRotate180 = 1), "qim:PageRotate180", "qim:Rotate180"},
                              {SET(s.pub.dmCollate = s.priv.sCollate = 1), "psk:DocumentCollate", "psk:Collated"},
                          });
    // These settings have no exact way back. Either dmCollate or sCollate alone is written as
    // Collated, but reading Collated sets both. A rotation of 2 is written with the same option as
    // 1. Without DM_DUPLEX the duplex setting is not valid, so the ticket does not mention it.
    expectWritten(press, {
                             {SET(s.pub.dmFields &= ~DM_DUPLEX), "psk:DocumentDuplex", "(absent)"},
                             {SET(s.priv.sRotate180 = 2), "qim:PageRotate180", "qim:Rotate180"},
                             {SET(), "psk:DocumentCollate", "psk:Uncollated"},
                             {SET(s.pub.dmCollate = 1), "psk:DocumentCollate", "psk:Collated"},
                             {SET(s.priv.sCollate = 1), "psk:DocumentCollate", "psk:Collated"},
                         });
}

// The job level wins over the others: with long edge for the document and short edge for the job,
// dmDuplex becomes 3. Next comes the page, before the document: the finisher asked for by the page
// beats the top bin of the document, and 5 page copies beat 4 document copies, while 3 job copies
// beat 4 page copies.
TEST(SidesAndOrder, TicketsAreReadAtEveryLevelInTheOrderOfPreference) {
    BoundProvider press(withUnits({"DuplexUnit=1", "Finisher=1"}));
    // An option with a foreign prefix or an empty name is ignored, but a bin that is not installed
    // resets sOutput to 0. Reversed orientations fall back to plain ones, and a special reverse
    // order survives a plain Reverse. Copies are held between 1 and 32767. In the job comment the
    // prefix is dropped from qim:zuticket_1, but the colon in "Rush: 2 boxes" stays. A stored
    // zuticket_1 gives way to zuticket_2 and not to an ordinary comment. Text is cut to 120
    // characters.
    expectRead(
        press,
        {
            {feature("psk:DocumentDuplex", "psk:TwoSidedLongEdge") +
                 feature("psk:JobDuplexAllDocumentsContiguously", "psk:TwoSidedShortEdge"),
             "dmDuplex: 1 -> 3"},
            {feature("psk:DocumentDuplex", "psk:OneSided"), "dmDuplex: 2 -> 1", SET(s.pub.dmDuplex = 2)},
            {feature("psk:DocumentDuplex", "oem:TwoSidedLongEdge"), ""},
            {feature("psk:JobOutputBin", "oem:finisher"), "sOutput: 0 -> 2"},
            {feature("psk:DocumentOutputBin", "oem:top") + feature("psk:PageOutputBin", "oem:finisher"),
             "sOutput: 0 -> 2"},
            {feature("psk:JobOutputBin", "oem:booklet"), "sOutput: 2 -> 0",  // not installed
             SET(s.priv.extension.sOutput = 2)},
            {feature("psk:JobOutputBin", ""), "", SET(s.priv.extension.sOutput = 2)},
            {feature("psk:JobCollateAllDocuments", "psk:Collated"), "dmCollate: 0 -> 1, sCollate: 0 -> 1"},
            {feature("psk:DocumentCollate", "psk:Collated") + feature("psk:JobCollateAllDocuments", "psk:Uncollated"),
             "sCollate: 1 -> 0", SET(s.priv.sCollate = 1)},
            {feature("psk:PageOrientation", "psk:Portrait"), "dmOrientation: 2 -> 1", SET(s.pub.dmOrientation = 2)},
            {feature("psk:PageOrientation", "psk:ReverseLandscape"), "dmOrientation: 1 -> 2"},
            {feature("psk:PageOrientation", "psk:ReversePortrait"), "dmOrientation: 2 -> 1",
             SET(s.pub.dmOrientation = 2)},
            {feature("psk:JobPageOrder", "psk:Reverse"), "sReverseOrder: 0 -> 1"},
            {feature("psk:JobPageOrder", "psk:Reverse"), "",
             SET(s.priv.sReverseOrder = OutputOrder::manualDuplexBacksReversed)},
            {feature("qim:PageRotate180", "psk:Rotate180"), ""},
            {parameter("psk:PageCopies", 5), "dmCopies: 1 -> 5"},
            {parameter("psk:PageCopies", 5) + parameter("psk:DocumentCopiesAllPages", 4), "dmCopies: 1 -> 5"},
            {parameter("psk:PageCopies", 4) + parameter("psk:JobCopiesAllDocuments", 3), "dmCopies: 1 -> 3"},
            {parameter("psk:PageCopies", 70000), "dmCopies: 1 -> 32767"},
            {parameter("psk:PageCopies", 0), "dmCopies: 2 -> 1", SET(s.pub.dmCopies = 2)},
            {parameter("psk:JobComment", "Rush: 2 boxes"), "zuTicketLocation: 0 -> Rush: 2 boxes"},
            {parameter("psk:JobComment", "qim:zuticket_1"), "zuTicketLocation: 0 -> zuticket_1"},
            {parameter("psk:JobComment", "Rush"), "",
             SET(SetFieldText(s.priv.extension.zuTicketLocation, u"zuticket_1"))},
            {parameter("psk:JobComment", "zuticket_2"), "zuTicketLocation: zuticket_1 -> zuticket_2",
             SET(SetFieldText(s.priv.extension.zuTicketLocation, u"zuticket_1"))},
            {parameter("psk:JobComment", std::string(255, 'x')), "zuTicketLocation: 0 -> " + std::string(120, 'x')},
        });
}

TEST(SidesAndOrder, CapabilitiesListEveryOption) {
    const Ticket offer = BoundProvider().capabilities();
    EXPECT_EQ(offer.outline("psk:DocumentDuplex"),
              "psk:DocumentDuplex'Print on both sides'*(psk:OneSided+'One-sided' "
              "psk:TwoSidedLongEdge+'Two-sided, flipped on the long edge'(psk:DuplexMode=psk:Automatic) "
              "psk:TwoSidedShortEdge+'Two-sided, flipped on the short edge'(psk:DuplexMode=psk:Automatic))");
    // A bin that cannot be used is still listed, so that a client can show it. The booklet tray is
    // told apart by the ! in its outline, where usable options have a +.
    EXPECT_EQ(offer.options("psk:DocumentOutputBin"), "oem:top oem:large-capacity oem:finisher oem:booklet");
    EXPECT_EQ(offer.outline("psk:DocumentOutputBin/oem:booklet"), "oem:booklet!'Booklet tray'");
    EXPECT_EQ(offer.outline("psk:JobPageOrder"),
              "psk:JobPageOrder'Print in reverse order'*(psk:Standard+'No' psk:Reverse+'Yes')");
    EXPECT_EQ(offer.outline("psk:PageOrientation"),
              "psk:PageOrientation'Orientation'*(psk:Portrait+'Portrait' psk:Landscape+'Landscape')");
    EXPECT_EQ(offer.outline("qim:PageRotate180"),
              "qim:PageRotate180'Rotate by 180 degrees'*(qim:NoRotation+'Off' qim:Rotate180+'On')");
    EXPECT_EQ(offer.outline("psk:DocumentCollate"),
              "psk:DocumentCollate'Collate'*(psk:Collated+'Yes' psk:Uncollated+'No')");
}

// Without the duplex unit the option gets the oem prefix and the mode Manual, so a client cannot
// mistake it for automatic duplex.
TEST(SidesAndOrder, DuplexByHandComesBackToo) {
    BoundProvider press(withUnits({"DuplexUnit=0"}));
    const DriverDevmode settings = defaultsWith(press, SET(s.pub.dmDuplex = DMDUP_HORIZONTAL));
    EXPECT_EQ(press.ticketOf(settings).outline("psk:DocumentDuplex"),
              "psk:DocumentDuplex(oem:TwoSidedShortEdge(psk:DuplexMode=psk:Manual))");
    // The public name is accepted beside the oem one, so a ticket made for a printer with the unit
    // still prints on both sides. The qim prefix is not accepted.
    expectRead(press, {
                          {feature("psk:DocumentDuplex", "oem:TwoSidedShortEdge"), "dmDuplex: 1 -> 3"},
                          {feature("psk:DocumentDuplex", "psk:TwoSidedLongEdge"), "dmDuplex: 1 -> 2"},
                          {feature("psk:DocumentDuplex", "qim:TwoSidedLongEdge"), ""},
                      });
}

TEST(SidesAndOrder, APrinterWithoutDuplexAndBinsOffersOneSideAndNoBin) {
    // Only the IDs are renamed. The elements stay in the configuration, but a lookup by ID no
    // longer finds them.
    BoundProvider press(edited(kPostScript, "CFG.XML",
                               {{"Sides ID=\"Sides\"", "Sides ID=\"A\""},
                                {"ManualDuplex ID=\"ManualDuplex\"", "ManualDuplex ID=\"B\""},
                                {"OutputBin ID=\"OutputBin\"", "OutputBin ID=\"C\""}}));
    const Ticket offer = press.capabilities();
    EXPECT_EQ(offer.outline("psk:DocumentDuplex"),
              "psk:DocumentDuplex'Print on both sides'*(psk:OneSided+'One-sided')");
    EXPECT_FALSE(offer.has("psk:DocumentOutputBin"));
    // With no duplex to control, even OneSided leaves a stored dmDuplex of 2 as it is.
    expectRead(press, {{feature("psk:DocumentDuplex", "psk:OneSided"), "", SET(s.pub.dmDuplex = 2)}});
}
