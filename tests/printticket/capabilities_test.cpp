// The capabilities as a document, and what they say outside the features.
#include <set>

#include "common/papers.h"
#include "config/configuration.h"
#include "printticket/bound_provider.h"
#include "xml/namespaces.h"

using platform::utf8;

namespace {

// Every test gets a new fixture, and with it a newly installed and bound printer.
struct Capabilities : testing::Test, BoundProvider {};

// A4 has another margin at each edge.
struct ImageableSize : testing::Test, BoundProvider {
    // Four different margins make a mixed-up edge visible. The edit changes the first entry with
    // these margins, the one that A4 uses; the other papers in these tests still report 4200
    // microns.
    ImageableSize()
        : BoundProvider(edited(kPostScript, "CFG.XML",
                               {{"margins_left-4.2_top-4.2_right-4.2_bottom-4.2mm",
                                 "margins_left-5.0_top-4.0_right-3.0_bottom-6.0mm"}})) {
        settings.pub.dmPaperSize = DMPAPER_A4;
    }

    // With the settings as the printer's default: "width x height, origin, extent" in microns.
    std::string reported(std::string_view parts = {}) {
        // GetPrintCapabilities takes a ticket but no DEVMODE, so the settings reach it as the
        // printer's defaults, which level 8 sets. The parts then apply on top of them.
        PRINTER_INFO_8W information = {&settings.pub};
        EXPECT_TRUE(SetPrinterW(printer, 8, reinterpret_cast<BYTE*>(&information), 0));
        const Ticket all = capabilities(parts);
        if (!all.has("psk:PageImageableSize")) return "(absent)";
        const auto size = [&](const std::string& name) { return all.value("psk:PageImageableSize/psk:" + name); };
        const auto area = [&](const std::string& name) { return size("ImageableArea/psk:" + name); };
        return size("ImageableSizeWidth") + "x" + size("ImageableSizeHeight") + " " + area("OriginWidth") + "," +
               area("OriginHeight") + " " + area("ExtentWidth") + "x" + area("ExtentHeight");
    }

    DriverDevmode settings = defaults();
};

}  // namespace

TEST_F(Capabilities, AreANewDocumentWithOurPrefixes) {
    const Ticket all = capabilities();
    // The first "><" is where the root's start tag ends, as a line break follows the declaration.
    // So this compares the declaration and the root tag with all its namespaces, and nothing after
    // them.
    EXPECT_EQ(all.text().substr(0, all.text().find("><")),
              "<?xml version=\"1.0\"  encoding=\"UTF-8\"?>\r\n<psf:PrintCapabilities xmlns:xsd=\"" +
                  utf8(uri::xmlSchema) + "\" xmlns:xsi=\"" + utf8(uri::xmlSchemaInstance) + "\" xmlns:psf=\"" +
                  utf8(uri::printSchemaFramework) + "\" xmlns:psk=\"" + utf8(uri::printSchemaKeywords) +
                  "\" xmlns:qim=\"" + utf8(uri::privateTicket) + "\" xmlns:qir900=\"" + printerNamespace +
                  "\" version=\"1\"");
    const std::vector<std::string> names = all.names();
    EXPECT_EQ(std::set(names.begin(), names.end()).size(), names.size()) << "no name stands twice";
}

TEST_F(Capabilities, GoIntoTheCallersDocument) {
    const std::vector<std::string> expected = capabilities().names();
    // One document has no root and gets the usual one. The other has a root of its own that uses
    // the prefix qim for something else: that declaration has to stay, and the names must still be
    // found under the right namespaces.
    for (const char* text : {"", "<Mine xmlns:qim='urn:other'/>"}) {
        const XmlDocument mine = loadDocument(text);
        IXMLDOMDocument2* given = mine.get();
        ASSERT_EQ(provider->GetPrintCapabilities(nullptr, &given), S_OK);
        // The pointer goes in and out. The provider has to fill the document it is given and not
        // put a new one in its place.
        EXPECT_EQ(given, mine.get());
        EXPECT_EQ(read(mine).names(), expected);
        EXPECT_TRUE(textOf(mine).starts_with(*text ? "<Mine xmlns:qim=\"urn:other\"" : "<psf:PrintCapabilities "));
    }
}

TEST_F(Capabilities, DefineTheParametersOfTheJob) {
    const Ticket all = capabilities();
    EXPECT_EQ(all.outline("psk:DevicePrintRate"), "psk:DevicePrintRate=110(psk:UnitType=ppm)");
    EXPECT_EQ(all.outline("psk:JobComment"),
              "psk:JobComment(psf:DataType=xsd:string psf:DefaultValue= psf:MinLength=1 psf:MaxLength=255 "
              "psf:UnitType=characters psf:Mandatory=psk:Conditional)");
    EXPECT_EQ(all.outline("psk:DocumentCopiesAllPages"),
              "psk:DocumentCopiesAllPages'Copies'(psf:DataType=xsd:integer psf:DefaultValue=1 psf:MinValue=1 "
              "psf:MaxValue=9999 psf:Multiple=1 psf:UnitType=copies psf:Mandatory=psk:Unconditional)");
    EXPECT_EQ(all.outline("qim:DocumentPSBrightness"),
              "qim:DocumentPSBrightness'Brightness'(psf:DataType=xsd:integer psf:DefaultValue=0 psf:MinValue=-50 "
              "psf:MaxValue=50 psf:Multiple=1 psf:Mandatory=psk:Unconditional)");
}

TEST(BareDescription, HasTheUsualNamespaceAndLimits) {
    BoundProvider press(
        edited(kPostScript, "CFG.XML",
               {{"PrintTicketInfo", "Unknown"}, {"EngineSpeedPPM", "Unknown"}, {" Maximum=\"9999\"", ""}}));
    const Ticket all = press.capabilities();
    EXPECT_NE(all.text().find("xmlns:oem=\"" + utf8(uri::defaultPrinterTicket)), std::string::npos);
    EXPECT_FALSE(all.has("psk:DevicePrintRate"));
    EXPECT_EQ(all.value("psk:DocumentCopiesAllPages/psf:MaxValue"), "32767");
}

TEST_F(ImageableSize, TurnsWithThePage) {
    const std::string landscape = feature("psk:PageOrientation", "psk:Landscape");
    const std::string rotated = feature("qim:PageRotate180", "qim:Rotate180");
    // The width is 210 - 5 - 3 = 202 mm and the height 297 - 4 - 6 = 287 mm. Turned by 180
    // degrees, the right and bottom margins, 3 and 6, become the origin. In landscape the origin
    // has the bottom margin 6 and the left one 5, and with both turns the top one 4 and the right
    // one 3.
    EXPECT_EQ(reported(), "210000x297000 5000,4000 202000x287000");
    EXPECT_EQ(reported(rotated), "210000x297000 3000,6000 202000x287000");
    EXPECT_EQ(reported(landscape), "297000x210000 6000,5000 287000x202000");
    EXPECT_EQ(reported(landscape + rotated), "297000x210000 4000,3000 287000x202000");
}

TEST_F(ImageableSize, IsThatOfThePaperThatIsPrintedOn) {
    settings.pub.dmPaperSize = DMPAPER_USER;
    // DEVMODE counts in tenths of a millimetre, so 2000 is 200000 microns. Less 4200 at both
    // sides, 191600 can be printed on.
    settings.pub.dmPaperWidth = 2000;
    settings.pub.dmPaperLength = 3000;
    EXPECT_EQ(reported(), "200000x300000 4200,4200 191600x291600");

    settings.pub.dmPaperSize = DMPAPER_A4;
    const auto ticketFor = [](const std::string& paper, LONG width, LONG height) {
        return feature("psk:PageMediaSize", paper,
                       scored("psk:MediaSizeWidth", width) + scored("psk:MediaSizeHeight", height));
    };
    // The ticket's paper wins over the default A4, and its margins are its own: 250000 - 8400 =
    // 241600. A paper that is too large is ignored, which leaves the A4 of the settings.
    EXPECT_EQ(reported(ticketFor("psk:ISOB4", 250000, 353000)), "250000x353000 4200,4200 241600x344600");
    EXPECT_EQ(reported(ticketFor("psk:ISOA0", 841000, 1189000)), reported()) << "too large for this printer";

    // When the page is scaled to fit another paper, the sheet in the printer is the target. The A4
    // of dmPaperSize no longer counts, and A3 gives 297000 - 8400 = 288600.
    settings.priv.sScale = Scaling::fitCentered;
    settings.priv.sScaleTarget = DMPAPER_A3;
    settings.priv.sTargetWidth = 2970;
    settings.priv.sTargetLength = 4200;
    EXPECT_EQ(reported(), "297000x420000 4200,4200 288600x411600");
}

TEST_F(ImageableSize, IsKnownOfAFormAsSoonAsItIsAdded) {
    const OwnedConfiguration before(ConfigCreate(printer, ConfigModeCapabilities));
    // The id just after the custom papers known so far, which the next form will get. Until then
    // nothing describes it, and its size in the settings isn't enough.
    settings.pub.dmPaperSize = static_cast<SHORT>(kFirstCustomPaperId + before->customPapers.size());
    settings.pub.dmPaperWidth = 2000;
    settings.pub.dmPaperLength = 3000;
    EXPECT_EQ(reported(), "(absent)");

    addForm(printer, TEXT("Menu card"), 200000, 300000);
    // The provider was bound before the form was added, so it must not rely on the papers that it
    // knew then. Forms are measured in microns, hence 200000 for the same 200 mm.
    EXPECT_EQ(reported(), "200000x300000 4200,4200 191600x291600");
}

TEST_F(ImageableSize, HasTheUsersMargins) {
    settings.priv.sMargins = MarginMode::user | 0x100;
    settings.priv.sMarginLeft = 600;
    settings.priv.sMarginTop = 100;
    // These margins are in 1/600 inch: 600 is 25400 microns, and 100 is 4233, reported as 4230.
    // The right and bottom margins are left at their default and take nothing off: 210000 - 25400
    // = 184600. The printer's own 5, 4, 3 and 6 mm don't count here.
    EXPECT_EQ(reported(), "210000x297000 25400,4230 184600x292770");
}
