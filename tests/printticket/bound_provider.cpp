/*
 * Drives the library's print ticket provider for the tests, from its class factory to converted
 * settings. Construction installs the printer, creates a provider, binds it and keeps the
 * printer's namespace, which is needed afterwards to write and read tickets. Settings go into a
 * ticket through ticketOf and come back through settingsOfDocument, where the other ways from
 * ticket to settings end as well. Results of the provider's calls are checked here with
 * expectations, so a failing call marks the test as failed but lets it go on. Comparisons end in
 * differences, whose empty text means equal.
 */
#include "printticket/bound_provider.h"

#include <algorithm>
#include <utility>

#include "printticket/class_object.h"
#include "settings_fields.h"
#include "testing/driver_files.h"

using platform::utf8;

platform::Printer edited(platform::Printer printer, std::string_view name, const Replacements& replacements) {
    const auto file = std::ranges::find(printer.files, name, &platform::DriverFile::name);
    if (file == printer.files.end()) throw std::invalid_argument("the printer has no " + std::string(name));
    // A file that is given as a copy of another gets its content here, and copyOf is emptied in
    // the same step, so that the edited content counts and no longer the source.
    if (!file->copyOf.empty()) file->content = platform::contentOf(std::exchange(file->copyOf, {}));
    for (const auto& [old, replacement] : replacements) {
        // Replaces the first occurrence only, in the order of the list, so a later pair sees the
        // result of the earlier ones. A text that isn't found throws, because otherwise the test
        // would quietly run with the unedited sample.
        const size_t place = file->content.find(old);
        if (place == std::string::npos) throw std::invalid_argument("there is no " + old + " in " + file->name);
        file->content.replace(place, old.size(), replacement);
    }
    return printer;
}

platform::Printer edited(std::string_view sample, std::string_view file, const Replacements& replacements) {
    return edited(platform::samplePrinter(sample), file, replacements);
}

std::string differences(const DriverDevmode& before, const DriverDevmode& after) {
    const auto shown = [](const std::string& text) { return text.empty() ? "0" : text; };
    std::string list;
    for (const SettingsFieldText& field : settingsFields()) {
        const std::string was = field.of(before), is = field.of(after);
        if (was != is) list += (list.empty() ? "" : ", ") + (field.name + (": " + shown(was) + " -> " + shown(is)));
    }
    return list;
}

XmlDocument loadDocument(std::string_view text) {
    auto document = CreateComObject<IXMLDOMDocument2>(CLSID_DOMDocument60, IID_IXMLDOMDocument2);
    // Returned before loadXML, which answers an empty text with S_FALSE and would fail the
    // expectation below.
    if (text.empty()) return document;
    VARIANT_BOOL loaded = VARIANT_FALSE;
    EXPECT_EQ(document->loadXML(MakeComText(platform::wide(text)).get(), &loaded), S_OK) << text;
    return document;
}

std::string textOf(const XmlDocument& document) {
    ComText text;
    if (document) document->get_xml(Receive(text));
    return utf8(ViewOf(text));
}

// The base class comes first because the provider is created from the installed library. In the
// class, com stands before provider for the same reason: COM has to be running when the object is
// made and until it is released.
BoundProvider::BoundProvider(const platform::Printer& sample) : InstalledDriver(sample), provider(unboundProvider()) {
    std::vector<std::string> namespaces;
    EXPECT_EQ(bind(*provider, &namespaces), S_OK);
    // The printer's own namespace is expected as the sixth that binding reports. With fewer, at()
    // throws and the test stops here.
    printerNamespace = namespaces.at(5);
}

ComReference<IClassFactory> BoundProvider::factory() {
    void* object = nullptr;
    EXPECT_EQ(CALL(DllGetClassObject)(CLSID_PTProvider, IID_IClassFactory, &object), S_OK);
    return ComReference<IClassFactory>(static_cast<IClassFactory*>(object));
}

ComReference<IPrintTicketProvider> BoundProvider::unboundProvider() {
    void* object = nullptr;
    EXPECT_EQ(factory()->CreateInstance(nullptr, IID_PTProvider, &object), S_OK);
    return ComReference<IPrintTicketProvider>(static_cast<IPrintTicketProvider*>(object));
}

HRESULT BoundProvider::bind(IPrintTicketProvider& other, std::vector<std::string>* namespaces) {
    SHIMOPTS options;
    DWORD fields;
    INT count;
    ComMemory<BSTR> uris;
    const HRESULT result = other.BindPrinter(printer, 1, &options, &fields, &count, Receive(uris));
    for (INT i = 0; i < count; ++i) {
        const ComText uri(uris.get()[i]);
        if (namespaces) namespaces->push_back(utf8(ViewOf(uri)));
    }
    return result;
}

Ticket BoundProvider::ticketOf(DriverDevmode settings, std::string_view parts) {
    const XmlDocument ticket = documentOf(parts);
    // The parts are in the document before the conversion, so this shows how settings merge into a
    // ticket that already says something. The size is that of the whole structure, because the
    // driver's private fields follow the public ones.
    EXPECT_EQ(provider->ConvertDevModeToPrintTicket(sizeof settings, &settings.pub, ticket.get()), S_OK);
    return read(ticket);
}

Ticket BoundProvider::validated(std::string_view parts) {
    const XmlDocument ticket = documentOf(parts);
    EXPECT_EQ(provider->ValidatePrintTicket(ticket.get()), S_PT_NO_CONFLICT);
    return read(ticket);
}

Ticket BoundProvider::capabilities() {
    XmlDocument document;
    EXPECT_EQ(provider->GetPrintCapabilities(nullptr, Receive(document)), S_OK);
    return read(document);
}

Ticket BoundProvider::capabilities(std::string_view parts) {
    XmlDocument document;
    // Passes a ticket document even if the parts are empty, unlike the overload without
    // parameters, which passes none at all.
    EXPECT_EQ(provider->GetPrintCapabilities(documentOf(parts).get(), Receive(document)), S_OK);
    return read(document);
}

DriverDevmode BoundProvider::settingsOf(std::string_view parts, DriverDevmode base) {
    return settingsOfDocument(documentOf(parts), base);
}

DriverDevmode BoundProvider::settingsOfDocument(const XmlDocument& ticket, DriverDevmode base) {
    ULONG size = 0;
    ComMemory<DEVMODEW> converted;
    EXPECT_EQ(provider->ConvertPrintTicketToDevMode(ticket.get(), sizeof base, &base.pub, &size, Receive(converted)),
              S_OK);
    EXPECT_EQ(size, sizeof base);
    DriverDevmode settings = {};
    // If the provider returned nothing, the settings stay all zero, and a comparison with them
    // shows it.
    if (converted) std::memcpy(&settings, converted.get(), sizeof settings);
    return settings;
}

// Against what an empty ticket gives, so that only the parts' own work shows.
std::string BoundProvider::changesBy(std::string_view parts, const DriverDevmode& base) {
    return differences(settingsOf({}, base), settingsOf(parts, base));
}

std::string BoundProvider::lostOnTheWay(const DriverDevmode& settings) {
    // Goes through the text and a newly parsed document, so that only what is really written
    // counts. The base is the defaults and not the given settings: a lost field then falls back
    // visibly. If 5 copies got lost and the default is 1, the result is "dmCopies: 5 -> 1".
    DriverDevmode back = settingsOfDocument(loadDocument(ticketOf(settings).text()), defaults());
    // The default, no image type, means the same as the medium JPEG that it comes back as.
    if (settings.priv.extension.sImageType == 0 && back.priv.extension.sImageType == 2)
        back.priv.extension.sImageType = 0;
    return differences(settings, back);
}
