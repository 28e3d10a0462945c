#include "driver/printing/document_events.h"

#include <gtest/gtest.h>
#include <winddiui.h>

#include <cstring>

#include "config/config_papers.h"
#include "driver/devmode/devmode_merge.h"
#include "driver/devmode/stored_default.h"
#include "driver/printing/header_footer.h"
#include "driver/settings_printer.h"

using namespace platform;
using namespace std::chrono_literals;

namespace {

INT tell(const SettingsPrinter& press, INT event, DWORD inputSize = 0, void* input = nullptr,
         DriverDevmode** output = nullptr) {
    return HandleDocumentEvent(press.handle.get(), nullptr, event, inputSize, input, sizeof *output, output);
}

struct Filter {
    UINT size = sizeof(Filter), allocated = 0, needed = 0, returned = 0;
    DWORD events[16] = {};
};
INT ask(const SettingsPrinter& press, Filter& filter) {
    return HandleDocumentEvent(press.handle.get(), nullptr, DOCUMENTEVENT_QUERYFILTER, 0, nullptr, sizeof filter,
                               &filter);
}

// What the graphics engine gets for an application's settings when it makes a device context; null for nothing.
struct Handover {
    DriverDevmode* copy = nullptr;

    Handover(const SettingsPrinter& press, DriverDevmode* settings) : _press(press) {
        DOCEVENT_CREATEDCPRE creation = {nullptr, nullptr, settings ? &settings->pub : nullptr, FALSE};
        EXPECT_EQ(tell(press, DOCUMENTEVENT_CREATEDCPRE, sizeof creation, &creation, &copy), 1);
    }
    ~Handover() {
        EXPECT_EQ(tell(_press, DOCUMENTEVENT_CREATEDCPOST, sizeof copy, &copy), 1);
        EXPECT_FALSE(copy);
    }

  private:
    const SettingsPrinter& _press;
};

}  // namespace

TEST(DocumentEvents, TheEngineGetsCheckedSettings) {
    const SettingsPrinter press;
    DriverDevmode settings = press.defaults();
    settings.pub.dmCopies = 5;
    settings.pub.dmOrientation = 7;
    {
        const Handover handover(press, &settings);
        ASSERT_TRUE(handover.copy && handover.copy != &settings);
        EXPECT_EQ(handover.copy->pub.dmCopies, 5);
        EXPECT_EQ(handover.copy->pub.dmOrientation, DMORIENT_PORTRAIT);
    }
    EXPECT_FALSE(Handover(press, nullptr).copy);

    settings.priv.ulVersion = 0;
    {
        const Handover handover(press, &settings);
        ASSERT_TRUE(handover.copy);
        EXPECT_EQ(handover.copy->pub.dmCopies, 5);
        EXPECT_EQ(handover.copy->priv.ulVersion, kPrivateVersion);
    }

    settings = press.defaults();
    DEVMODEW* input = &settings.pub;
    DriverDevmode* copy = nullptr;
    EXPECT_EQ(tell(press, DOCUMENTEVENT_RESETDCPRE, 4, &input, &copy), 1);
    EXPECT_FALSE(copy);
    EXPECT_EQ(tell(press, DOCUMENTEVENT_RESETDCPRE, sizeof input, &input, &copy), 1);
    EXPECT_TRUE(copy);
    EXPECT_EQ(tell(press, DOCUMENTEVENT_RESETDCPOST, sizeof copy, &copy), 1);
}

// Many programs fill in a DEVMODEW of their own. Behind it the memory is someone else's.
TEST(DocumentEvents, BareSettingsChangeWhatTheyNameInThePrintersDefault) {
    const SettingsPrinter press;
    DriverDevmode stored = press.defaults();
    stored.pub.dmCopies = 4;
    stored.pub.dmPaperSize = DMPAPER_A5;
    stored.pub.dmDuplex = DMDUP_VERTICAL;
    stored.priv.sContrast = 40;
    DevmodeWritePrinterDefault(press.handle.get(), stored);

    DEVMODEW asked = {};
    asked.dmOrientation = DMORIENT_LANDSCAPE;
    asked.dmPaperSize = DMPAPER_A4;
    asked.dmPaperLength = 2500;
    asked.dmPaperWidth = 2000;
    asked.dmCopies = 2;
    asked.dmDuplex = DMDUP_SIMPLEX;
    const struct {
        DWORD named;
        SHORT orientation, paper, length, copies, duplex;
    } rows[] = {
        {DM_ORIENTATION, DMORIENT_LANDSCAPE, DMPAPER_A5, 2100, 4, DMDUP_VERTICAL},
        {DM_PAPERSIZE | DM_COPIES, DMORIENT_PORTRAIT, DMPAPER_A4, 2970, 2, DMDUP_VERTICAL},
        {DM_PAPERLENGTH | DM_PAPERWIDTH, DMORIENT_PORTRAIT, DMPAPER_USER, 2500, 4, DMDUP_VERTICAL},
        {DM_DUPLEX, DMORIENT_PORTRAIT, DMPAPER_A5, 2100, 4, DMDUP_SIMPLEX},
    };
    for (const auto& row : rows) {
        const auto expectSettings = [&](const char* what, DEVMODEW* given) {
            SCOPED_TRACE(std::string(what) + " " + std::to_string(row.named));
            const Handover handover(press, reinterpret_cast<DriverDevmode*>(given));
            ASSERT_TRUE(handover.copy);
            const DEVMODEW& settings = handover.copy->pub;
            EXPECT_EQ(settings.dmOrientation, row.orientation);
            EXPECT_EQ(settings.dmPaperSize, row.paper);
            EXPECT_EQ(settings.dmPaperLength, row.length);
            EXPECT_EQ(settings.dmCopies, row.copies);
            EXPECT_EQ(settings.dmDuplex, row.duplex);
            EXPECT_EQ(handover.copy->priv.sContrast, 40);
        };
        for (const WORD size : {WORD{156}, WORD{sizeof asked}}) {  // 156 as old programs have it
            const HeapBlock<DEVMODEW> bare = MakeHeapBlock<DEVMODEW>(size);
            std::memcpy(bare.get(), &asked, size);
            bare->dmSize = size;
            bare->dmFields = row.named;
            expectSettings("as they are", bare.get());

            DriverDevmode merged = {};
            const DWORD mode = DM_IN_BUFFER | DM_COPY;
            WCHAR name[] = u"Press 7";
            EXPECT_EQ(DevmodeMerge({sizeof(DOCUMENTPROPERTYHEADER), 0, press.handle.get(), name, bare.get(),
                                    &merged.pub, sizeof merged, mode}),
                      1);
            expectSettings("completed by the driver", &merged.pub);
        }
    }
}

TEST(DocumentEvents, AWidePaperStaysAsThePagesStoreIt) {
    const SettingsPrinter press({.features = {{"u:MediaSize",
                                               "ID='MediaSize' DefaultSetting='Letter'",
                                               {{"Letter", "ClassifyingID='na_letter_8.5x11in'"},
                                                {"Banner", "ClassifyingID='press_banner_300x150mm'"}}}}});
    DriverDevmode settings = press.defaults();
    settings.pub.dmPaperSize = ConfigFindListedPaperIdBySize(*press.configuration, 3000, 1500);
    ASSERT_NE(settings.pub.dmPaperSize, DMPAPER_USER);
    settings.pub.dmPaperWidth = 3000;
    settings.pub.dmPaperLength = 1500;
    const DriverDevmode stored = settings;
    const Handover handover(press, &settings);
    EXPECT_EQ(std::memcmp(handover.copy, &stored, sizeof stored), 0);
}

TEST(DocumentEvents, ASizeWithoutAPaperReachesPostScriptPrinters) {
    for (const auto& [language, paper] :
         {std::pair{"application/postscript", 0}, {"application/vnd.hp-PCL", DMPAPER_USER}}) {
        const SettingsPrinter press({.language = language});
        DriverDevmode settings = press.defaults();
        settings.pub.dmPaperSize = 0;
        settings.pub.dmPaperWidth = 1234;
        settings.pub.dmPaperLength = 2345;
        const Handover handover(press, &settings);
        EXPECT_EQ(handover.copy->pub.dmPaperSize, paper) << language;
        EXPECT_EQ(handover.copy->pub.dmPaperWidth, 1234) << language;
    }
}

TEST(DocumentEvents, TheEngineLearnsInWhichEventsThePrinterTakesPart) {
    const std::pair<std::vector<PrinterValue>, std::string> rows[] = {
        {{}, "6 7 1 3 2 4 14 11 5 13 "},
        {{{".RAST", 1}}, "1 3 2 4 14 "},
        {{{"XPS.", 1}, {".RAST", 1}}, ""},
        {{{"XPS.", DWORD{0}}, {".RAST", DWORD{0}}}, "6 7 1 3 2 4 14 11 5 13 "},
    };
    for (const auto& [data, events] : rows) {
        const SettingsPrinter press({.data = data});
        Filter filter = {.allocated = 16};
        EXPECT_EQ(ask(press, filter), !events.empty());
        std::string reported;
        for (UINT i = 0; i < filter.returned; ++i)
            reported += std::to_string(filter.events[i]) + " ";
        EXPECT_EQ(reported, events);
        for (INT event : {0, 5, 7, 8, 9, 10, 11, 12, 13, 15})
            EXPECT_EQ(tell(press, event), events.find(" " + std::to_string(event) + " ") != events.npos) << event;
    }

    Filter filter = {.allocated = 4};
    EXPECT_EQ(ask(SettingsPrinter(), filter), 1);
    EXPECT_EQ(filter.needed, 10u);
    EXPECT_EQ(filter.returned, 0u);
}
