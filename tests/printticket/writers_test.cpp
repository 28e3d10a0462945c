// The writers with settings and lists that no validation and no sample printer would give them.
#include "printticket/bound_provider.h"
#include "printticket/conversion.h"
#include "printticket/devmode/loaded_holder.h"

namespace {

// Holds one set of printer settings that a test changes between calls. Every call of ticket()
// writes the settings as they stand at that moment into a new document, so results from before and
// after a change can be compared on the same Writer.
struct Writer : LoadedHolder {
    explicit Writer(const std::string& language) : LoadedHolder({.language = language}) {}

    Ticket ticket() {
        const std::string printerNamespace = platform::utf8(ConfigGetPrivateNamespace(*configuration));
        const XmlDocument written = loadDocument(ticketText({}, printerNamespace));
        // The document writes into the XML it is attached to. The result is therefore read from
        // written, which is declared first and so outlives document.
        PTDocument document(PTDocument::Mode::ticket, *configuration);
        EXPECT_EQ(document.Attach(written.get()), S_OK);
        WritePrintTicket(document, holder);
        return {textOf(written), printerNamespace};
    }

    // The properties that have a data type, a line for each.
    std::string commandLists() {
        const Ticket written = ticket();
        std::string lines;
        for (const std::string& name : written.names()) {
            // Properties without a data type, such as copies or orientation, are passed over, so
            // the text compared below holds just the command lists.
            if (written.has(name + "/qim:DataType")) lines += written.outline(name) + "\n";
        }
        return lines;
    }

    ComScope com;
};

// Every list has a text of its own, so one that lands under another's name shows up in the
// comparison. The first has two entries to show the numbering: ZQMData1, then ZQMData2.
const JobStreamLists kLists = {
    .startZqmData = {u"start=1", u"start=2"},
    .sheetZqmData = {u"sheet=1"},
    .endZqmData = {u"end=1"},
    .startColorCommands = {u"start"},
    .pageColorCommands = {u"page"},
    .textColorCommands = {u"text"},
    .imageColorCommands = {u"image"},
    .graphicsColorCommands = {u"graphics"},
    .startPjl = {u"@PJL JOB"},
    .endPjl = {u"@PJL EOJ"},
};

// The order of the lines is part of the expectation. Only the data type varies with the language:
// the command text stays the same, so even under BinaryBase64 the value expected is start.
std::string colorLists(const std::string& dataType) {
    const auto line = [&](const std::string& kind, const std::string& command) {
        return "qim:Document" + kind + "ColorCorrectionCommands(qim:DataType=" + dataType +
               " qim:ColorCorrectionCommands1=" + command + ")\n";
    };
    return line("Start", "start") + line("Page", "page") + line("Text", "text") + line("Image", "image") +
           line("Graphics", "graphics");
}

}  // namespace

TEST(Writers, PutEachListOfTheOutputUnderItsOwnName) {
    const std::string pjl =
        "qim:DocumentStartPJL(qim:DataType=String qim:PJL1=@PJL JOB)\n"
        "qim:DocumentEndPJL(qim:DataType=String qim:PJL1=@PJL EOJ)\n";
    const std::string renderParameters =
        "qim:DocumentStartZQMData(qim:DataType=String qim:ZQMData1=start=1 qim:ZQMData2=start=2)\n"
        "qim:DocumentSheetZQMData(qim:DataType=String qim:ZQMData1=sheet=1)\n"
        "qim:DocumentEndZQMData(qim:DataType=String qim:ZQMData1=end=1)\n";
    // The holder is given the same full kLists for each language, so what is missing from a row
    // was left out by the writer: no PJL for XPS, and nothing but the ZQM lists for the two image
    // languages.
    const std::pair<const char*, std::string> kCases[] = {
        {"application/postscript", colorLists("String") + pjl},
        {"application/vnd.hp-PCL6", colorLists("BinaryBase64") + pjl},
        {"application/vnd.ms-XPS", colorLists("BinaryBase64")},
        {"image/tiff", renderParameters},
        {"image/postscript", renderParameters},
    };
    for (const auto& [language, lists] : kCases) {
        Writer press(language);
        press.holder.lists = kLists;
        EXPECT_EQ(press.commandLists(), lists) << language;
    }
}

TEST(Writers, PassOverFieldsThatAreNotMarkedAsSet) {
    Writer press("application/postscript");
    EXPECT_TRUE(press.ticket().has("psk:DocumentCopiesAllPages"));
    // A scale of 50 is stored but loses its mark on the next line. The psk:None below shows that
    // the value is then not read, while copies, orientation and colour drop out of the ticket
    // entirely.
    press.pub.dmScale = 50;
    press.pub.dmFields &= ~(DM_COPIES | DM_ORIENTATION | DM_SCALE | DM_COLOR);
    const Ticket ticket = press.ticket();
    EXPECT_FALSE(ticket.has("psk:DocumentCopiesAllPages"));
    EXPECT_FALSE(ticket.has("psk:PageOrientation"));
    EXPECT_EQ(ticket.options("psk:PageScaling"), "psk:None");
    EXPECT_FALSE(ticket.has("psk:PageOutputColor"));
}

TEST(Writers, TellOfPaperAndTrayOnlyWhenTheyAreSet) {
    Writer press("application/postscript");
    EXPECT_TRUE(press.ticket().has("psk:PageInputBin"));
    press.pub.dmFields &= ~(DM_PAPERSIZE | DM_DEFAULTSOURCE);
    EXPECT_FALSE(press.ticket().has("psk:PageMediaSize"));
    EXPECT_FALSE(press.ticket().has("psk:PageInputBin"));

    press.priv.sScale = Scaling::actualSize;  // its paper needs no mark
    // DM_PAPERSIZE is still clear from above, so psk:ISOA4 can come only from this private field.
    press.priv.sScaleTarget = DMPAPER_A4;
    EXPECT_EQ(press.ticket().options("psk:PageMediaSize"), "psk:ISOA4");
}

TEST(Writers, TakeNoDuplexValueForOneSide) {
    Writer press("application/postscript");
    press.pub.dmFields |= DM_DUPLEX;
    // The defined values run from DMDUP_SIMPLEX, 1, to DMDUP_HORIZONTAL, 3. A 0 that is marked as
    // set still has to give a valid option.
    press.pub.dmDuplex = 0;
    EXPECT_EQ(press.ticket().options("psk:DocumentDuplex"), "psk:OneSided");
}

TEST(Writers, DumpADocumentOnlyOnRequest) {
    Writer press("application/postscript");
    press.printer.machine.write("C:\\TEMP\\other.txt", "");
    PTDocument document(PTDocument::Mode::ticket, *press.configuration);
    ASSERT_EQ(document.Attach(loadDocument("<ticket/>").get()), S_OK);
    // The number goes into the file name as eight hexadecimal digits, 000000AB, after a prefix
    // that depends on the kind of dump.
    document.dumpId = 0xAB;
    DumpTicketXml(document, DumpKind::ticketIn);
    EXPECT_FALSE(press.printer.machine.has("C:\\TEMP\\PTIN000000AB.XML"));
    DumpTicketXml(document, DumpKind::onRequest);
    EXPECT_TRUE(press.printer.machine.read("C:\\TEMP\\PTPC000000AB.XML").starts_with("<ticket "));
}
