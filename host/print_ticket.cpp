// The print system's part: print tickets from settings, settings from tickets, and the printer's capabilities.
#include <cstdio>
#include <fstream>
#include <sstream>

#include "pal/com.h"
#include "printticket/class_object.h"
#include "settings.h"
#include "xml/namespaces.h"

using platform::utf8;

namespace {

using Document = ComReference<IXMLDOMDocument2>;

void require(HRESULT result, const std::string& what) {
    if (SUCCEEDED(result)) return;
    char code[11];
    std::snprintf(code, sizeof code, "0x%08X", static_cast<unsigned>(result));
    throw Problem("the driver cannot " + what + ": " + code);
}

ComReference<IPrintTicketProvider> bindProvider(Host& host) {
    void* object = nullptr;
    require(DRIVER_CALL(host, DllGetClassObject)(CLSID_PTProvider, IID_IClassFactory, &object), "make a provider");
    const ComReference<IClassFactory> factory(static_cast<IClassFactory*>(object));
    require(factory->CreateInstance(nullptr, IID_IPrintTicketProvider, &object), "make a provider");
    ComReference<IPrintTicketProvider> provider(static_cast<IPrintTicketProvider*>(object));

    SHIMOPTS options;
    DWORD fields;
    INT count;
    ComMemory<BSTR> namespaces;
    require(provider->BindPrinter(host.printer(), 1, &options, &fields, &count, Receive(namespaces)),
            "bind the printer");
    for (INT i = 0; i < count; ++i)
        SysFreeString(namespaces.get()[i]);
    return provider;
}

Document newDocument() { return CreateComObject<IXMLDOMDocument2>(CLSID_DOMDocument60, IID_IXMLDOMDocument2); }

Document emptyTicket() {
    Document ticket = newDocument();
    const WideText text = u"<psf:PrintTicket version='1' xmlns:psf='" + WideText(uri::printSchemaFramework) + u"'/>";
    ticket->loadXML(MakeComText(text).get(), nullptr);
    return ticket;
}

// The file lies on the real disk, and the document loads it from the simulated one.
Document ticketInFile(Host& host, const std::string& name) {
    constexpr WCHAR kCopy[] = TEXT("C:\\Windows\\Temp\\ticket.xml");
    const std::ifstream file(name, std::ios::binary);
    std::ostringstream bytes;
    if (!(bytes << file.rdbuf())) throw Problem("there is no ticket to read in " + name);
    host.machine().write(utf8(kCopy), bytes.view());

    Document ticket = newDocument();
    const HRESULT loaded = ticket->load(TextVariant(MakeComText(kCopy)), nullptr);
    DeleteFileW(kCopy);
    if (loaded != S_OK) throw Problem(name + " is not well-formed XML");
    return ticket;
}

// A line for each element. Only tags have angle brackets, and only values have texts.
void print(IXMLDOMDocument2& document) {
    ComText xml;
    document.get_xml(Receive(xml));
    const std::string text = utf8(ViewOf(xml));
    int depth = 0;
    for (size_t start = text.find('<'); start != text.npos;) {
        size_t end = text.find('>', start) + 1;
        const bool closes = text[start + 1] == '/', isWhole = text[end - 2] == '/' || text[end - 2] == '?';
        const size_t next = text.find('<', end);
        const bool isLeaf = !closes && !isWhole && text[next + 1] == '/';
        if (isLeaf) end = text.find('>', next) + 1;
        if (closes) --depth;
        std::printf("%*s%s\n", 2 * depth, "", text.substr(start, end - start).c_str());
        if (!closes && !isWhole && !isLeaf) ++depth;
        start = text.find('<', end);
    }
}

void showTicketOf(IPrintTicketProvider& provider, DriverDevmode settings) {
    const Document ticket = emptyTicket();
    require(provider.ConvertDevModeToPrintTicket(sizeof settings, &settings.pub, ticket.get()), "write a ticket");
    print(*ticket);
}

void showPrintCapabilities(IPrintTicketProvider& provider) {
    Document capabilities;
    require(provider.GetPrintCapabilities(nullptr, Receive(capabilities)), "tell its capabilities");
    print(*capabilities);
}

void showSettingsOf(IPrintTicketProvider& provider, const Document& ticket, const DriverDevmode& defaults) {
    DriverDevmode settings = defaults;
    ULONG size = 0;
    ComMemory<DEVMODEW> converted;
    require(
        provider.ConvertPrintTicketToDevMode(ticket.get(), sizeof settings, &settings.pub, &size, Receive(converted)),
        "read the ticket");
    std::memcpy(&settings, converted.get(), sizeof settings);
    printDifferences({"Default", "With the ticket"}, {defaults, settings});
}

}  // namespace

void showPrintTicket(Host& host, const Arguments& arguments) {
    const ComScope com;
    const auto provider = bindProvider(host);
    const std::string_view first = arguments.empty() ? "" : arguments[0];
    if (first == "capabilities") {
        if (arguments.size() != 1) throw WrongCall("capabilities takes no arguments");
        showPrintCapabilities(*provider);
    } else if (first == "read") {
        if (arguments.size() != 2) throw WrongCall("read needs one file");
        showSettingsOf(*provider, ticketInFile(host, std::string(arguments[1])), defaultSettings(host));
    } else {
        showTicketOf(*provider, changedSettings(host, arguments).answer);
    }
}
