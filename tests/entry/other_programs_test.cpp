// DEVMODEs as other programs write them: what the print dialog's settings and the job then have, on each sample press.
#include "entry/installed_driver.h"

using namespace platform;

namespace {

struct Press : InstalledDriver {
    explicit Press(const char* model) : InstalledDriver(samplePrinter(model)) { initializePrinter(); }

    // The record given may be shorter than a DriverDevmode, so it is put into the header by hand
    // and not through request().
    DriverDevmode documentProperties(DEVMODEW& given) {
        DriverDevmode settings = {};
        DOCUMENTPROPERTYHEADER question = request(DM_IN_BUFFER | DM_COPY, &settings);
        question.pdmIn = &given;
        EXPECT_EQ(merge(question), 1);
        return settings;
    }

    // What the graphics engine gets when the program prints with its settings as they are. On the XPS pipeline it
    // doesn't ask the driver.
    DriverDevmode createContext(DriverDevmode settings) {
        DOCEVENT_CREATEDCPRE creation = {nullptr, nullptr, &settings.pub, FALSE};
        // Stays null when the driver supplies no record of its own; the settings then go on as
        // they came.
        DriverDevmode* copy = nullptr;
        const auto tell = [&](INT event, DWORD size, void* input, void* output) {
            CALL(DrvDocumentEvent)(printer, nullptr, event, size, input, sizeof copy, output);
        };
        tell(DOCUMENTEVENT_CREATEDCPRE, sizeof creation, &creation, &copy);
        // The copy is taken before the second event, which hands the driver's record back to be
        // freed.
        if (copy) settings = *copy;
        tell(DOCUMENTEVENT_CREATEDCPOST, sizeof copy, &copy, nullptr);
        return settings;
    }

    // The settings that the render module prints with.
    DriverDevmode startJob(DriverDevmode settings) {
        std::vector<char> ticket(20000), copies(200);
        QirJobRecord job = {};
        job.printer = printer;
        job.start.copies = copies.data();
        job.start.copiesSize = static_cast<DWORD>(copies.size());
        DWORD size = static_cast<DWORD>(ticket.size());
        EXPECT_EQ(CALL(QirStartJob)(&settings, ticket.data(), &size, &job), QIRJOB_DONE);
        const std::string text(ticket.data(), size);
        // For a single copy only the start of the ticket's comments is looked for. The text of a
        // raster press has no ticket; there the resolution is looked for, such as dpi.x=1200.
        const std::string copiesOrdered = "numcopies(" + std::to_string(settings.pub.dmCopies) + ")";
        const std::string resolution = "dpi.x=" + std::to_string(settings.pub.dmPrintQuality);
        const std::string ordered = settings.pub.dmCopies > 1 ? copiesOrdered : "%%StartWTNComments";
        EXPECT_TRUE(says(text, says(text, "modelName=") ? resolution : ordered)) << text;
        // The private resolution must follow the public one, whatever the program has asked for.
        EXPECT_EQ(settings.priv.ulResolution, static_cast<DWORD>(settings.pub.dmPrintQuality));
        size = static_cast<DWORD>(ticket.size());
        EXPECT_EQ(CALL(QirEndJob)(&settings, ticket.data(), &size, &job), QIRJOB_DONE);
        return settings;
    }
};

constexpr const char* kPresses[] = {"QIR-900", "QIR-900-PCL", "QIR-900-Raster", "QIR-900-XPS"};

// One line with what matters of a record, so that a row can state it as text. The measures are in
// tenths of a millimetre: 2100 x 2970 is A4. Colour is left out and is checked on its own.
std::string printed(const DEVMODEW& settings) {
    const auto number = [](LONG value) { return std::to_string(value); };
    return number(settings.dmCopies) + (settings.dmCollate ? " collated" : "") +
           (settings.dmOrientation == DMORIENT_LANDSCAPE ? " landscape, " : " portrait, ") + "paper " +
           number(settings.dmPaperSize) + " (" + number(settings.dmPaperWidth) + " x " +
           number(settings.dmPaperLength) + "), tray " + number(settings.dmDefaultSource) + ", sides " +
           number(settings.dmDuplex) + ", " + number(settings.dmPrintQuality) + " x " + number(settings.dmYResolution) +
           " dpi, " + number(settings.dmScale) + " %";
}

}  // namespace

// The record of a program lies in a block of the size that it declares.
TEST(OtherPrograms, GetWhatTheyName) {
    constexpr WORD kWhole = 0;  // the driver's own settings, changed
    // What a program writes and what must come of it, both after the print dialog and in the job.
    // The size and extra are what the program declares. The last rows show the limits: a scale of
    // 0 becomes 100 %, one of 1000 becomes 400 %.
    const struct {
        const char* what;
        WORD size, extra;
        DWORD fields;
        void (*change)(DEVMODEW& settings);
        std::string printed;
    } rows[] = {
        {"a word processor's short record", sizeof(DEVMODEW), 0,
         DM_ORIENTATION | DM_PAPERSIZE | DM_COPIES | DM_DEFAULTSOURCE | DM_PRINTQUALITY | DM_DUPLEX | DM_COLLATE,
         [](DEVMODEW& s) {
             s.dmOrientation = DMORIENT_LANDSCAPE;
             s.dmPaperSize = DMPAPER_A4;
             s.dmCopies = 7;
             s.dmDefaultSource = DMBIN_AUTO;
             // The named qualities are negative numbers and become dots per inch: high 1200, draft
             // 300.
             s.dmPrintQuality = DMRES_HIGH;
             s.dmDuplex = DMDUP_HORIZONTAL;
             s.dmCollate = DMCOLLATE_TRUE;
         },
         "7 collated landscape, paper 9 (2100 x 2970), tray 1024, sides 3, 1200 x 1200 dpi, 100 %"},
        {"a word processor's whole record", kWhole, 0, DM_FORMNAME,
         [](DEVMODEW& s) {
             // With no flag for a paper the form's name decides, and A3 gives paper 8.
             s.dmFields &= ~DM_PAPERSIZE;
             SetFieldText(s.dmFormName, u"A3");
             s.dmCopies = 7;
             s.dmDefaultSource = DMBIN_AUTO;
             s.dmPrintQuality = DMRES_DRAFT;
             s.dmColor = DMCOLOR_MONOCHROME;
         },
         "7 portrait, paper 8 (2970 x 4200), tray 1024, sides 1, 300 x 300 dpi, 100 %"},
        {"Basic's values", 156, 0, DM_ORIENTATION | DM_COPIES | DM_DEFAULTSOURCE | DM_DUPLEX | DM_COLLATE,
         [](DEVMODEW& s) {
             // The 156 bytes end within the form name. DM_DUPLEX is set although dmDuplex stays 0,
             // and the job is printed on one side.
             s.dmOrientation = DMORIENT_LANDSCAPE;
             s.dmCopies = 7;
             s.dmDefaultSource = DMBIN_AUTO;
             s.dmCollate = -1;  // True
         },
         "7 collated landscape, paper 1 (2159 x 2794), tray 1024, sides 1, 600 x 600 dpi, 100 %"},
        {"another printer's settings", sizeof(DEVMODEW), 9000,
         DM_PAPERSIZE | DM_COPIES | DM_DEFAULTSOURCE | DM_PRINTQUALITY | DM_COLOR,
         [](DEVMODEW& s) {
             s.dmPaperSize = DMPAPER_A3;
             s.dmCopies = 3;
             // A tray unknown here gives way to 1024, the tray of the default settings.
             s.dmDefaultSource = 777;  // a tray of that printer
             s.dmPrintQuality = 1200;
             s.dmColor = DMCOLOR_MONOCHROME;
         },
         "3 portrait, paper 8 (2970 x 4200), tray 1024, sides 1, 1200 x 1200 dpi, 100 %"},
        {"any size", kWhole, 0, 0,
         [](DEVMODEW& s) {
             // Without a paper number the measures count, and the paper becomes 256.
             s.dmPaperSize = 0;
             s.dmPaperWidth = 1500;
             s.dmPaperLength = 2500;
         },
         "1 portrait, paper 256 (1500 x 2500), tray 1024, sides 1, 600 x 600 dpi, 100 %"},
        {"a size in place of a paper", kWhole, 0, 0,
         [](DEVMODEW& s) {
             s.dmFields &= ~DM_PAPERSIZE;
             s.dmPaperWidth = 1500;
             s.dmPaperLength = 2500;
         },
         "1 portrait, paper 256 (1500 x 2500), tray 1024, sides 1, 600 x 600 dpi, 100 %"},
        {"a form that has been deleted, and its size", kWhole, 0, DM_FORMNAME,
         [](DEVMODEW& s) {
             s.dmFields &= ~DM_PAPERSIZE;
             // No such form is known, so the measures decide.
             SetFieldText(s.dmFormName, u"Menu card");
             s.dmPaperWidth = 1500;
             s.dmPaperLength = 2500;
         },
         "1 portrait, paper 256 (1500 x 2500), tray 1024, sides 1, 600 x 600 dpi, 100 %"},
        {"a paper and a resolution, with what belonged to the last ones", kWhole, 0, DM_FORMNAME,
         [](DEVMODEW& s) {
             // The paper wins over the form name and the measures, which are still those of
             // Letter. dmYResolution is left from before too and must follow to 1200.
             s.dmPaperSize = DMPAPER_A3;
             SetFieldText(s.dmFormName, u"Letter");
             s.dmPrintQuality = 1200;
         },
         "1 portrait, paper 8 (2970 x 4200), tray 1024, sides 1, 1200 x 1200 dpi, 100 %"},
        {"no scale", kWhole, 0, DM_SCALE, [](DEVMODEW& s) { s.dmScale = 0; },
         "1 portrait, paper 1 (2159 x 2794), tray 1024, sides 1, 600 x 600 dpi, 100 %"},
        {"a huge scale", kWhole, 0, DM_SCALE, [](DEVMODEW& s) { s.dmScale = 1000; },
         "1 portrait, paper 1 (2159 x 2794), tray 1024, sides 1, 600 x 600 dpi, 400 %"},
    };
    for (const char* model : kPresses) {
        Press press(model);
        for (const auto& row : rows) {
            SCOPED_TRACE(std::string(row.what) + " on " + model);
            const bool isWhole = row.size == kWhole;
            DriverDevmode record = isWhole ? press.defaultSettings() : DriverDevmode();
            if (!isWhole) {
                record.pub.dmSize = row.size;
                record.pub.dmDriverExtra = row.extra;
            }
            // The flags come before the change, so that a row can take one away again. A whole
            // record keeps the default flags beside them.
            record.pub.dmFields |= row.fields;
            row.change(record.pub);
            // The block has just the declared size, so reading further would leave its memory: 156
            // bytes in one row, 220 + 9000 in another, where min() keeps the copy within the
            // record and the rest is zero.
            std::vector<BYTE> block(record.pub.dmSize + record.pub.dmDriverExtra);
            std::memcpy(block.data(), &record, std::min(block.size(), sizeof record));

            const DriverDevmode settings = press.documentProperties(reinterpret_cast<DEVMODEW&>(*block.data()));
            EXPECT_EQ(printed(settings.pub), row.printed);
            const DriverDevmode job = press.startJob(settings);
            EXPECT_EQ(printed(job.pub), row.printed);
            // printed() has no colour, so this is where a program's wish for black must last until
            // the job.
            EXPECT_FALSE(record.pub.dmColor == DMCOLOR_MONOCHROME && job.pub.dmColor == DMCOLOR_COLOR);
            // Here the job gets the program's record without documentProperties before it, and
            // must come to the same result.
            EXPECT_EQ(printed(press.startJob(press.createContext(record)).pub), row.printed)
                << "without the print dialog";
        }
    }
}

// Tab paper is printed on the paper that it stands for. A program keeps the settings, and chooses another paper later.
TEST(OtherPrograms, GetTheirNextPaperInItsSizeAfterTabs) {
    for (const char* model : kPresses) {
        SCOPED_TRACE(model);
        Press press(model);
        DriverDevmode settings = press.defaultSettings();
        settings.pub.dmPaperSize = DMPAPER_9X11;
        settings = press.documentProperties(settings.pub);
        // startJob works on a copy. What goes on to the next paper is the record from
        // documentProperties, and a scaling in it for the tabs must not reach A3.
        const DriverDevmode tabs = press.startJob(settings);
        EXPECT_EQ(tabs.priv.sScale, Scaling::fitCentered);
        EXPECT_EQ(tabs.priv.sScaleTarget, DMPAPER_LETTER);
        settings.pub.dmPaperSize = DMPAPER_A3;
        EXPECT_EQ(press.startJob(press.documentProperties(settings.pub)).priv.sScale, Scaling::none);
    }
}
