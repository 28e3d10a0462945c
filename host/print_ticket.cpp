/*
 * Talks to the driver's print ticket provider through COM and turns its answers into text, choices
 * or a table of differences. Both entry points open a COM scope and let bindProvider make and bind
 * the provider before they ask it for anything. Settings are written into an empty ticket, which
 * indented turns into lines and choicesIn into pairs of names and values. In the other direction,
 * a file must load and prove to be a ticket before the provider converts it to settings. Failed
 * calls to the provider end in a Problem, thrown by require.
 */
#include "print_ticket.h"

#include <cstdio>
#include <fstream>
#include <sstream>

#include "commands.h"
#include "pal/com.h"
#include "printticket/class_object.h"
#include "settings.h"
#include "xml/namespaces.h"

using platform::utf8;

namespace {

using Document = ComReference<IXMLDOMDocument2>;

void require(HRESULT result, const std::string& what) {
    if (SUCCEEDED(result)) return;
    // Room for "0x", eight digits and the terminator: 2 + 8 + 1 = 11.
    char code[11];
    std::snprintf(code, sizeof code, "0x%08X", static_cast<unsigned>(result));
    throw Problem("the driver cannot " + what + ": " + code);
}

// Asks the driver's module for its class factory directly, so the provider need not be registered
// with COM. The caller's ComScope must outlive the result.
ComReference<IPrintTicketProvider> bindProvider(Host& host) {
    void* object = nullptr;
    require(DRIVER_CALL(host, DllGetClassObject)(CLSID_PTProvider, IID_IClassFactory, &object), "make a provider");
    // Takes over the factory before object is used again for the provider.
    const ComReference<IClassFactory> factory(static_cast<IClassFactory*>(object));
    require(factory->CreateInstance(nullptr, IID_PTProvider, &object), "make a provider");
    ComReference<IPrintTicketProvider> provider(static_cast<IPrintTicketProvider*>(object));

    SHIMOPTS options;
    DWORD fields;
    INT count;
    ComMemory<BSTR> namespaces;
    require(provider->BindPrinter(host.printer(), 1, &options, &fields, &count, Receive(namespaces)),
            "bind the printer");
    // The strings belong to the caller, as does the array that holds them. ComMemory is left to
    // release the array, so each string has to be freed here first.
    for (INT i = 0; i < count; ++i)
        SysFreeString(namespaces.get()[i]);
    return provider;
}

Document newDocument() { return CreateComObject<IXMLDOMDocument2>(CLSID_DOMDocument60, IID_IXMLDOMDocument2); }

Document emptyTicket() {
    Document ticket = newDocument();
    // Only the root element, with no features: the provider adds them when it converts the
    // settings.
    const WideText text = u"<psf:PrintTicket version='1' xmlns:psf='" + WideText(uri::printSchemaFramework) + u"'/>";
    ticket->loadXML(MakeComText(text).get(), nullptr);
    return ticket;
}

// Compares the local name and the namespace, not the prefix, so a ticket that uses another prefix
// than psf is accepted. The document must have a root, which is why ticketInFile checks the load
// first.
bool isTicket(IXMLDOMDocument2& document) {
    ComReference<IXMLDOMElement> root;
    ComText name, ns;
    document.get_documentElement(Receive(root));
    root->get_baseName(Receive(name));
    root->get_namespaceURI(Receive(ns));
    return ViewOf(name) == TEXT("PrintTicket") && ViewOf(ns) == uri::printSchemaFramework;
}

// The file lies on the real disk, and the document loads it from the simulated one.
Document ticketInFile(Host& host, const std::string& name) {
    constexpr WCHAR kCopy[] = TEXT("C:\\Windows\\Temp\\ticket.xml");
    const std::ifstream file(name, std::ios::binary);
    std::ostringstream bytes;
    // Inserting a stream buffer also fails when it yields no characters, so an empty file is
    // reported like a missing one.
    if (!(bytes << file.rdbuf())) throw Problem("there is no ticket to read in " + name);
    host.machine().write(utf8(kCopy), bytes.view());

    Document ticket = newDocument();
    const HRESULT loaded = ticket->load(TextVariant(MakeComText(kCopy)), nullptr);
    // Removed before the checks below can throw, so that a rejected file leaves no copy on the
    // simulated disk.
    DeleteFileW(kCopy);
    // load answers S_FALSE for a document it cannot parse, which SUCCEEDED would let pass. Hence
    // the comparison with S_OK.
    if (loaded != S_OK) throw Problem(name + " is not well-formed XML");
    if (!isTicket(*ticket)) throw Problem(name + " is not a print ticket");
    return ticket;
}

// A line for each element. Only tags have angle brackets, and only values have texts.
std::string indented(IXMLDOMDocument2& document) {
    // Walks from tag to tag. "<a><b>1</b><c/></a>" becomes four lines: <a>, then <b>1</b> and <c/>
    // indented by two spaces, then </a> without indent.
    ComText xml;
    document.get_xml(Receive(xml));
    const std::string text = utf8(ViewOf(xml));
    std::string lines;
    size_t depth = 0;
    for (size_t start = text.find('<'); start != text.npos;) {
        size_t end = text.find('>', start) + 1;
        // Whole tags have no partner: those that end in "/>" and the declaration that ends in
        // "?>". They leave the depth as it is.
        const bool closes = text[start + 1] == '/', isWhole = text[end - 2] == '/' || text[end - 2] == '?';
        const size_t next = text.find('<', end);
        // An opening tag followed directly by a closing one holds at most a text, so both stay on
        // one line. In a well-formed document an opening tag has a later tag, so next is valid
        // where it is used.
        const bool isLeaf = !closes && !isWhole && text[next + 1] == '/';
        if (isLeaf) end = text.find('>', next) + 1;
        // Lowered before the line is written, so that a closing tag lines up with its opening one;
        // an opening tag raises the depth only after its line.
        if (closes) --depth;
        lines.append(2 * depth, ' ').append(text, start, end - start).push_back('\n');
        if (!closes && !isWhole && !isLeaf) ++depth;
        start = text.find('<', end);
    }
    return lines;
}

using Node = ComReference<IXMLDOMNode>;

// Null when there are not so many.
Node childOf(IXMLDOMNode& parent, LONG index) {
    ComReference<IXMLDOMNodeList> children;
    parent.get_childNodes(Receive(children));
    Node child;
    // An index past the end leaves child null, which ends the loop in choicesIn.
    children->get_item(index, Receive(child));
    return child;
}

std::string textOf(IXMLDOMNode& node) {
    ComText text;
    node.get_text(Receive(text));
    return utf8(ViewOf(text));
}

// Empty for an element without one.
std::string nameOf(IXMLDOMNode& element) {
    // Only elements have an attribute map, so the node must be one.
    ComReference<IXMLDOMNamedNodeMap> attributes;
    element.get_attributes(Receive(attributes));
    Node name;
    attributes->getNamedItem(MakeComText(TEXT("name")).get(), Receive(name));
    return name ? textOf(*name) : "";
}

// An option without a name, such as a number of pages per sheet, is known by its value.
std::vector<TicketChoice> choicesIn(IXMLDOMDocument2& ticket) {
    ComReference<IXMLDOMElement> root;
    ticket.get_documentElement(Receive(root));
    std::vector<TicketChoice> choices;
    for (LONG index = 0; const Node element = childOf(*root, index); ++index) {
        // Only the first child of each element under the root is looked at; features nested deeper
        // get no entry of their own.
        const Node chosen = childOf(*element, 0);
        const std::string option = chosen ? nameOf(*chosen) : "";
        choices.push_back({nameOf(*element), option.empty() ? textOf(*element) : option});
    }
    return choices;
}

// Takes the settings by value because the provider wants a pointer it could write through. The
// size covers the whole DriverDevmode, with the driver's part behind the public one.
Document ticketOf(IPrintTicketProvider& provider, DriverDevmode settings) {
    Document ticket = emptyTicket();
    require(provider.ConvertDevModeToPrintTicket(sizeof settings, &settings.pub, ticket.get()), "write a ticket");
    return ticket;
}

void showPrintCapabilities(IPrintTicketProvider& provider) {
    Document capabilities;
    require(provider.GetPrintCapabilities(nullptr, Receive(capabilities)), "tell its capabilities");
    std::fputs(indented(*capabilities).c_str(), stdout);
}

void showSettingsOf(IPrintTicketProvider& provider, const Document& ticket, const DriverDevmode& defaults) {
    // The defaults serve as the base of the conversion. The result comes in memory of its own and
    // is copied back over them for the comparison.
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

PrintTicket printTicketOf(Host& host, const DriverDevmode& settings) {
    // Declared first and so destroyed last, after the provider and the ticket have been released.
    // The result holds only strings and outlives the scope.
    const ComScope com;
    const auto provider = bindProvider(host);
    const Document ticket = ticketOf(*provider, settings);
    return {indented(*ticket), choicesIn(*ticket)};
}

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
        // The first argument is no keyword here, so all arguments are passed on as changes to the
        // settings.
        const Document ticket = ticketOf(*provider, changedSettings(host, arguments).answer);
        std::fputs(indented(*ticket).c_str(), stdout);
    }
}
