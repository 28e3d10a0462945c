// The provider of the real library, bound to a printer and called as the print system does it.
//
//     BoundProvider press(kPcl);
//     DriverDevmode settings = press.defaults();
//     settings.pub.dmOrientation = DMORIENT_LANDSCAPE;
//     EXPECT_EQ(press.ticketOf(settings).options("psk:PageOrientation"), "psk:Landscape");
//     EXPECT_EQ(press.lostOnTheWay(settings), "");
//     EXPECT_EQ(press.changesBy(feature("psk:PageOrientation", "psk:Landscape")), "dmOrientation: 1 -> 2");
//
// There is one at a time: it has the simulated computer.
#pragma once

#include "driver/devmode/devmode.h"
#include "entry/installed_driver.h"
#include "pal/com.h"
#include "printticket/ticket.h"

// The sample printers
inline constexpr char kPostScript[] = "QIR-900", kPcl[] = "QIR-900-PCL", kRaster[] = "QIR-900-Raster",
                      kXps[] = "QIR-900-XPS";

// A sample with texts replaced in one of its files: edited(kPcl, "CFG.XML", {{"vnd.hp-PCL6", "vnd.hp-PCL"}}).
using Replacements = std::vector<std::pair<std::string, std::string>>;
platform::Printer edited(platform::Printer printer, std::string_view file, const Replacements& replacements);
platform::Printer edited(std::string_view sample, std::string_view file, const Replacements& replacements);

// The fields that differ, as "dmCopies: 1 -> 5, sScale: 0 -> 2".
std::string differences(const DriverDevmode& before, const DriverDevmode& after);

using XmlDocument = ComReference<IXMLDOMDocument2>;
XmlDocument loadDocument(std::string_view text);  // without a text it has no root
std::string textOf(const XmlDocument& document);

class BoundProvider : public InstalledDriver {
  public:
    explicit BoundProvider(std::string_view sample = kPostScript) : BoundProvider(platform::samplePrinter(sample)) {}
    explicit BoundProvider(const platform::Printer& printer);

    DriverDevmode defaults() { return defaultSettings(); }

    // Parts are what stands inside a ticket: feature(...) + parameter(...).
    Ticket ticketOf(DriverDevmode settings, std::string_view parts = {});
    Ticket validated(std::string_view parts);
    Ticket capabilities();
    Ticket capabilities(std::string_view parts);

    DriverDevmode settingsOf(std::string_view parts) { return settingsOf(parts, defaults()); }
    DriverDevmode settingsOf(std::string_view parts, DriverDevmode base);
    DriverDevmode settingsOfDocument(const XmlDocument& ticket, DriverDevmode base);

    // What the parts change in the default settings, or in the given ones.
    std::string changesBy(std::string_view parts) { return changesBy(parts, defaults()); }
    std::string changesBy(std::string_view parts, const DriverDevmode& base);
    // Settings into a ticket, and its text over the default settings: the fields that don't come back.
    std::string lostOnTheWay(const DriverDevmode& settings);

    XmlDocument documentOf(std::string_view parts) const { return loadDocument(ticketText(parts, printerNamespace)); }
    Ticket read(const XmlDocument& document) const { return {textOf(document), printerNamespace}; }

    ComReference<IClassFactory> factory();
    ComReference<IPrintTicketProvider> unboundProvider();
    HRESULT bind(IPrintTicketProvider& other, std::vector<std::string>* namespaces = nullptr);

    ComScope com;
    ComReference<IPrintTicketProvider> provider;
    std::string printerNamespace;
};
