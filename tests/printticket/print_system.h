// What the print system does with a provider, for the programs that have the driver linked in: fuzzer and benchmark.
#pragma once

#include <libxml/parser.h>

#include <memory>
#include <stdexcept>

#include "config/store/printer_access.h"
#include "driver/devmode/devmode_validate.h"
#include "driver/install/printer_events.h"
#include "printticket/IPTProvider.h"
#include "testing/machine.h"
#include "xml/namespaces.h"

using XmlDocument = ComReference<IXMLDOMDocument2>;

// Null when the text is not well formed.
inline XmlDocument Loaded(std::string_view text) {
    auto document = CreateComObject<IXMLDOMDocument2>(CLSID_DOMDocument60, IID_IXMLDOMDocument2);
    // loadXML answers S_FALSE for text that is not well formed, which is no failure code, so the
    // test is for S_OK.
    if (document->loadXML(MakeComText(platform::wide(text)).get(), nullptr) != S_OK) document.reset();
    return document;
}

inline XmlDocument EmptyTicket() {
    return Loaded("<psf:PrintTicket version='1' xmlns:psf='" + platform::utf8(uri::printSchemaFramework) + "'/>");
}

inline std::string TextOf(const XmlDocument& document) {
    ComText text;
    document->get_xml(Receive(text));
    return platform::utf8(ViewOf(text));
}

// A document as libxml2 has it; null when the text is not well formed.
using XmlTree = std::unique_ptr<xmlDoc, decltype(&xmlFreeDoc)>;

inline XmlTree Parsed(std::string_view text) {
    // The flags keep libxml2 from printing its complaints and lift its built-in limits on large
    // documents.
    constexpr int kQuietly = XML_PARSE_NOERROR | XML_PARSE_NOWARNING | XML_PARSE_HUGE;
    return {xmlReadMemory(text.data(), static_cast<int>(text.size()), nullptr, "UTF-8", kQuietly), xmlFreeDoc};
}

inline std::string TextOf(const XmlTree& tree) {
    xmlChar* bytes = nullptr;
    int size = 0;
    xmlDocDumpMemory(tree.get(), &bytes, &size);
    // libxml2 has allocated the bytes, so xmlFree must release them, also when making the string
    // throws.
    const std::unique_ptr<xmlChar, xmlFreeFunc> owned(bytes, xmlFree);
    return std::string(reinterpret_cast<const char*>(bytes), size);
}

// A sample printer with the units that its INI file names, and a provider that is bound to it. A conversion that fails
// throws.
struct TicketPrinter {
    // The order counts: the printer is installed before its event is handled, and the handle is
    // opened before the configuration and the defaults are read through it.
    TicketPrinter(platform::Machine& machine, const char* sample) {
        platform::Printer model = platform::samplePrinter(sample);
        model.folder += std::string("\\") + sample;
        machine.install(model);
        HandlePrinterEvent(platform::wide(sample), PRINTER_EVENT_INITIALIZE, 0);
        handle = OpenPrinterByName(platform::wide(sample));
        configuration = OwnedConfiguration(ConfigCreate(handle.get(), ConfigModeCapabilities));
        defaults = DevmodeReadPrinterDefault(*configuration);

        // The conversions need a bound provider; the options and fields that come back with the
        // binding are not used.
        SHIMOPTS options;
        DWORD fields;
        INT count;
        ComMemory<BSTR> namespaces;
        Require(provider->BindPrinter(handle.get(), 1, &options, &fields, &count, Receive(namespaces)));
        // The array and its strings are separate allocations, so each string is freed on its own.
        std::for_each_n(namespaces.get(), count, SysFreeString);
    }

    // The default argument makes a new document at each call. The provider writes into the ticket
    // it is given, and that same document is returned.
    XmlDocument TicketOf(DriverDevmode settings, XmlDocument ticket = EmptyTicket()) const {
        Require(provider->ConvertDevModeToPrintTicket(sizeof settings, &settings.pub, ticket.get()));
        return ticket;
    }

    // The settings are a copy: first they are the base that the ticket is applied to, then the
    // place for the result.
    DriverDevmode SettingsOf(const XmlDocument& ticket, DriverDevmode settings) const {
        ULONG size = 0;
        ComMemory<DEVMODEW> converted;
        Require(provider->ConvertPrintTicketToDevMode(ticket.get(), sizeof settings, &settings.pub, &size,
                                                      Receive(converted)));
        std::memcpy(&settings, converted.get(), sizeof settings);
        return settings;
    }

    void Validate(const XmlDocument& ticket) const { Require(provider->ValidatePrintTicket(ticket.get())); }

    XmlDocument Capabilities(const XmlDocument& ticket = {}) const {
        XmlDocument capabilities;
        Require(provider->GetPrintCapabilities(ticket.get(), Receive(capabilities)));
        return capabilities;
    }

    // Success codes other than S_OK pass, such as the S_PT_NO_CONFLICT of a validation.
    static void Require(HRESULT result) {
        if (FAILED(result)) throw std::runtime_error("the provider answers " + std::to_string(result));
    }

    PrinterHandle handle;
    SharedConfiguration configuration;
    DriverDevmode defaults;
    // Members are destroyed from last to first, so the provider is released while the handle it
    // was bound with is still open.
    ComReference<IPrintTicketProvider> provider{new IPTProvider};
};
