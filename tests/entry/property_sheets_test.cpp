#include "ui/framework/context/sheet_context.h"

#include "entry/installed_driver.h"
#include "host/job_editor.h"
#include "propertysheets/sheet.h"

using namespace platform;

namespace {

using PropertySheets = InstalledDriverTest;

const SheetContext& contextOf(const PropertySheet& sheet) {
    return *reinterpret_cast<const SheetContext*>(sheet.information().UserData);
}

}  // namespace

TEST_F(PropertySheets, OfDocumentsWorkOnTheCallersSettings) {
    DriverDevmode input = defaultSettings();
    input.pub.dmCopies = 7;
    input.priv.ulVersion = 0;  // the private part is useless
    DriverDevmode output = {};
    DOCUMENTPROPERTYHEADER header = request(DM_PROMPT | DM_COPY | DM_NOPERMISSION, &output, &input);
    {
        const PropertySheet sheet(DrvDocumentPropertySheets, &header);
        EXPECT_TRUE(sheet.opened());
        const SheetContext& context = contextOf(sheet);
        EXPECT_EQ(context.devmode, &output);
        EXPECT_EQ(output.pub.dmCopies, 7);
        EXPECT_EQ(output.priv.ulVersion, kPrivateVersion);
        EXPECT_EQ(utf8(context.printerName), "QIR-900");
        EXPECT_TRUE(context.accessGranted && !context.accessDenied);
        EXPECT_TRUE(context.noPermission && !context.printerDataReadOnly && !context.isDeviceSheet);
        const ControllerInUse controller(context.controller.get());
        EXPECT_TRUE(UiHasController());
    }
    EXPECT_FALSE(UiHasController());
}

TEST_F(PropertySheets, OfDocumentsTakeFromForeignSettingsWhatTheseName) {
    DriverDevmode output = {};
    DOCUMENTPROPERTYHEADER header = request(DM_PROMPT, &output);
    const auto foreign = std::make_unique<DEVMODEW>();
    foreign->dmSize = sizeof *foreign;
    foreign->dmCopies = 7;
    header.pdmIn = foreign.get();
    for (const auto& [fields, copies] : {std::pair(0u, 1), std::pair(DM_COPIES, 7)}) {
        foreign->dmFields = fields;
        const PropertySheet sheet(DrvDocumentPropertySheets, &header);
        EXPECT_EQ(output.pub.dmCopies, copies);
        EXPECT_EQ(output.priv.ulVersion, kPrivateVersion);
    }
}

TEST_F(PropertySheets, OfThePrinterWorkOnItsDefaultSettings) {
    DEVICEPROPERTYHEADER header = {sizeof header, 0, printer, name()};
    const PropertySheet sheet(DrvDevicePropertySheets, &header);
    EXPECT_TRUE(sheet.opened());
    const SheetContext& context = contextOf(sheet);
    EXPECT_EQ(context.devmode->pub.dmCopies, 1);
    EXPECT_TRUE(context.isDeviceSheet && !context.accessDenied);
    EXPECT_FALSE(UiHasController());
}

TEST_F(PropertySheets, StayClosedWithoutRoomForTheSettingsOrADescription) {
    DriverDevmode output = {};
    DOCUMENTPROPERTYHEADER header = request(DM_PROMPT, &output);
    header.cbOut = sizeof(DEVMODEW);
    EXPECT_FALSE(PropertySheet(DrvDocumentPropertySheets, &header).opened());
    EXPECT_EQ(header.cbOut, sizeof(DriverDevmode));

    damageDescription();
    EXPECT_FALSE(PropertySheet(DrvDocumentPropertySheets, &header).opened());
    DEVICEPROPERTYHEADER device = {sizeof device, 0, printer, name()};
    EXPECT_FALSE(PropertySheet(DrvDevicePropertySheets, &device).opened());
    EXPECT_EQ(output.pub.dmSize, 0);
    EXPECT_FALSE(UiHasController());
}

TEST(PropertySheetStart, FindsTheJobsTicketAndTheUsersSettings) {
    constexpr LONG kOfPrinter = 2, kOfUser = 3, kOfTicket = 4;  // pages of a booklet
    const struct {
        const char* sample;
        const char* shareName;
        bool readOnly;
        const WCHAR* ticket;
        LONG pages;
        bool purges;
    } rows[] = {
        {"QIR-900", "", false, u"", kOfUser, true},
        {"QIR-900", "", true, u"..\\Temp\\ticket", kOfUser, true},
        {"QIR-900", "", true, u"ticket", kOfTicket, false},
        {"QIR-900", "", false, u"ticket", kOfUser, false},  // who may change the printer's settings works on those
        {"QIR-900-PCL", "Hall 2", false, u"", kOfPrinter, true},
        {"QIR-900-PCL", "Hall 2", false, u"ticket", kOfPrinter, false},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        Printer sample = samplePrinter(row.sample);
        sample.shareName = row.shareName;
        sample.readOnly = row.readOnly;
        InstalledDriver driver(sample);
        DriverDevmode settings = driver.defaultSettings();
        JobEditor(driver.printer, settings).set(Setting::bookletSize, kOfPrinter).saveForPrinter();
        driver.machine.fail("CopyFileW", ERROR_ACCESS_DENIED, ".dsf");  // the users of the share keep theirs
        JobEditor(driver.printer, settings).set(Setting::bookletSize, kOfUser).saveForPrinter();
        JobEditor(driver.printer, settings).set(Setting::bookletSize, kOfTicket).saveAsTicket(u"ticket");
        const std::string oldTicket = utf8(TemporaryFilePath(u"zuticket_3_14_8_5_0_1"));
        driver.machine.write(oldTicket, "").setClock(std::chrono::sys_days(std::chrono::year(2024) / 3 / 22));

        SetFieldText(settings.priv.extension.zuTicketLocation, row.ticket);
        DOCUMENTPROPERTYHEADER header = driver.request(DM_PROMPT | DM_NOPERMISSION, &settings, &settings);
        const PropertySheet sheet(DrvDocumentPropertySheets, &header);
        const ControllerInUse controller(contextOf(sheet).controller.get());
        EXPECT_EQ(UiGetFeature(Setting::bookletSize), row.pages);
        EXPECT_EQ(driver.machine.has(oldTicket), !row.purges);
    }
}
