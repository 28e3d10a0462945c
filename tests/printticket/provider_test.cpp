// The provider as a COM object: how it is made and bound, and what it answers to calls that make no sense.
#include <future>
#include <thread>

#include "printticket/bound_provider.h"
#include "printticket/class_object.h"
#include "xml/namespaces.h"

using platform::utf8;

namespace {

struct Provider : testing::Test, BoundProvider {
    // The results of the four conversions, each with a fresh ticket.
    std::vector<HRESULT> convertAll(IPrintTicketProvider& which, DriverDevmode settings) {
        // Each call parses a new document, because a conversion may write into its ticket. The
        // temporary lives until the call has returned, so the bare pointer stays valid.
        const auto ticket = [&] { return documentOf(feature("oem:JobImageType", "oem:PNG")); };
        ULONG size = 0;
        ComMemory<DEVMODEW> converted;
        XmlDocument capabilities;
        std::vector<HRESULT> results;
        results.push_back(which.ConvertPrintTicketToDevMode(ticket().get(), sizeof settings, &settings.pub, &size,
                                                            Receive(converted)));
        results.push_back(which.ConvertDevModeToPrintTicket(sizeof settings, &settings.pub, ticket().get()));
        results.push_back(which.GetPrintCapabilities(ticket().get(), Receive(capabilities)));
        results.push_back(which.ValidatePrintTicket(ticket().get()));
        // The out pointers must be set exactly when the call succeeds. The results keep the order
        // of the calls, so 0 and 2 are the two that hand something over.
        EXPECT_EQ(converted != nullptr, SUCCEEDED(results[0]));
        EXPECT_EQ(capabilities != nullptr, SUCCEEDED(results[2]));
        return results;
    }

    // The same order as in convertAll(). A validation that has nothing to object to answers
    // S_PT_NO_CONFLICT, a success code that is not S_OK.
    const std::vector<HRESULT> kSuccesses = {S_OK, S_OK, S_OK, S_PT_NO_CONFLICT};
};

std::vector<HRESULT> four(HRESULT result) { return std::vector<HRESULT>(4, result); }

}  // namespace

TEST_F(Provider, IsMadeOnlyByItsOwnClassAndInterface) {
    // The pointer starts with a known address, to tell a call that leaves it alone from one that
    // sets it to null: an unknown class does the former, a wrong interface the latter.
    void* object = this;
    EXPECT_EQ(CALL(DllGetClassObject)(CLSID_DOMDocument60, IID_IClassFactory, &object), CLASS_E_CLASSNOTAVAILABLE);
    EXPECT_EQ(object, this);
    EXPECT_EQ(CALL(DllGetClassObject)(CLSID_PTProvider, IID_PTProvider, &object), E_NOINTERFACE);
    EXPECT_EQ(object, nullptr);
    EXPECT_EQ(factory()->CreateInstance(nullptr, IID_IUnknown, &object), CLASS_E_CLASSNOTAVAILABLE);
    EXPECT_EQ(factory()->CreateInstance(provider.get(), IID_PTProvider, &object), CLASS_E_NOAGGREGATION);
    EXPECT_EQ(factory()->CreateInstance(nullptr, IID_PTProvider, nullptr), E_POINTER);

    EXPECT_EQ(provider->QueryInterface(IID_IClassFactory, &object), E_NOINTERFACE);
    ASSERT_EQ(provider->QueryInterface(IID_IUnknown, &object), S_OK);
    // The query added a reference, so the one left after this release is the fixture's.
    EXPECT_EQ(static_cast<IUnknown*>(object)->Release(), 1u);
}

TEST_F(Provider, KeepsTheModuleLoadedAsALockDoes) {
    const auto held = factory();
    EXPECT_EQ(CALL(DllCanUnloadNow)(), S_FALSE);
    provider.reset();
    // The factory is still held, yet the module may go: a provider keeps it loaded, a factory does
    // not.
    EXPECT_EQ(CALL(DllCanUnloadNow)(), S_OK);

    // Locks are counted: two locks and one release leave 1, so the module stays until the second
    // release.
    for (const BOOL lock : {TRUE, TRUE, FALSE})
        held->LockServer(lock);
    EXPECT_EQ(CALL(DllCanUnloadNow)(), S_FALSE);
    held->LockServer(FALSE);
    EXPECT_EQ(CALL(DllCanUnloadNow)(), S_OK);
}

TEST_F(Provider, TellsItsVersionItsFieldsAndItsNamespaces) {
    ComMemory<INT> versions;
    INT count = 7;
    EXPECT_EQ(provider->GetSupportedVersions(nullptr, nullptr, &count), E_INVALIDARG);
    EXPECT_EQ(count, 0);
    ASSERT_EQ(provider->GetSupportedVersions(nullptr, Receive(versions), &count), S_OK);
    EXPECT_EQ(std::vector(versions.get(), versions.get() + count), std::vector{1});

    ComText own;
    EXPECT_EQ(provider->QueryDeviceNamespace(Receive(own)), S_OK);
    EXPECT_EQ(utf8(ViewOf(own)), QIR_NAMESPACE_HOST "/ptpc/2006/1");

    SHIMOPTS options = PTSHIM_DEFAULT;
    DWORD fields = 0;
    ComMemory<BSTR> uris;
    EXPECT_EQ(provider->BindPrinter(printer, 1, nullptr, &fields, &count, Receive(uris)), E_INVALIDARG);
    EXPECT_EQ(count, 0);
    EXPECT_EQ(provider->BindPrinter(printer, 2, &options, &fields, &count, Receive(uris)), HRESULT(0x80040001));
    ASSERT_EQ(provider->BindPrinter(printer, 1, &options, &fields, &count, Receive(uris)), S_OK);
    EXPECT_EQ(options, 1);
    EXPECT_EQ(fields, 0x0380FF1Fu);
    std::vector<std::string> namespaces;
    for (INT i = 0; i < count; ++i)
        namespaces.push_back(utf8(ViewOf(ComText(uris.get()[i]))));
    EXPECT_EQ(namespaces,
              (std::vector<std::string>{utf8(uri::xmlSchema), utf8(uri::xmlSchemaInstance),
                                        utf8(uri::printSchemaFramework), utf8(uri::printSchemaKeywords),
                                        utf8(uri::privateTicket), "http://schemas.quillane.example/qir-900/2024"}));
}

TEST(DocumentWriter, HasASeventhNamespace) {
    // The INI file gets one more line before "Models=", which adds a seventh namespace after the
    // usual six.
    BoundProvider writer(edited(kXps, "QIR-900-XPS.INI", {{"Models=", "MXDWConfig=1\nModels="}}));
    std::vector<std::string> namespaces;
    writer.bind(*writer.provider, &namespaces);
    ASSERT_EQ(namespaces.size(), 7u);
    EXPECT_EQ(namespaces[6], utf8(uri::xpsDocumentWriter));
    EXPECT_NE(writer.capabilities().text().find("xmlns:mxdw=\"" + namespaces[6]), std::string::npos);
}

TEST_F(Provider, ConvertsNothingUntilABindingHasSucceeded) {
    const DriverDevmode settings = defaults();
    const auto other = unboundProvider();
    EXPECT_EQ(convertAll(*other, settings), four(E_UNEXPECTED));

    // A binding fails in two ways, by short memory and by a damaged description. After both the
    // provider still counts as unbound, so no half-finished binding is used.
    machine.fail("CoTaskMemAlloc", ERROR_NOT_ENOUGH_MEMORY);
    EXPECT_EQ(bind(*other), E_OUTOFMEMORY);
    machine.failNothing();
    damageDescription();
    EXPECT_EQ(bind(*other), E_FAIL);
    EXPECT_EQ(convertAll(*other, settings), four(E_UNEXPECTED));

    EXPECT_EQ(bind(*provider), S_OK) << "it keeps the description of its first binding";
    EXPECT_EQ(convertAll(*provider, settings), kSuccesses);
}

TEST_F(Provider, ReadsTheDescriptionOfAnotherPrinter) {
    platform::Printer other = edited(kPcl, "CFG.XML", {{"/qir-900/", "/other/"}});
    other.folder += "\\Other";
    machine.install(other);
    // bind() takes the handle from the member printer, so the test puts the other printer's there
    // and keeps the first one for the end.
    const HANDLE first = printer;
    ASSERT_TRUE(OpenPrinterW(platform::wide(other.name).data(), &printer, nullptr));
    std::vector<std::string> namespaces;
    EXPECT_EQ(bind(*provider, &namespaces), S_OK);
    // A binding to another printer replaces the description, unlike one to the same printer in the
    // test above. Index 5 is the namespace of the printer itself.
    EXPECT_EQ(namespaces.at(5), "http://schemas.quillane.example/other/2024");
    EXPECT_EQ(convertAll(*provider, defaults()), kSuccesses);
    ClosePrinter(std::exchange(printer, first));
}

TEST_F(Provider, RefusesMissingArgumentsAndShortSettings) {
    DriverDevmode settings = defaults();
    const XmlDocument owned = documentOf({});
    IXMLDOMDocument2* const ticket = owned.get();
    DEVMODEW* const base = &settings.pub;
    DEVMODEW* converted = nullptr;
    ULONG size = 0;
    // Each call has one thing wrong; 4087 is one byte less than the 4088 of the others. A refused
    // call must not allocate settings, as the bare pointer converted would not free them.
    for (const HRESULT result : {
             provider->ConvertPrintTicketToDevMode(nullptr, 4088, base, &size, &converted),
             provider->ConvertPrintTicketToDevMode(ticket, 4087, base, &size, &converted),
             provider->ConvertPrintTicketToDevMode(ticket, 4088, nullptr, &size, &converted),
             provider->ConvertPrintTicketToDevMode(ticket, 4088, base, nullptr, &converted),
             provider->ConvertPrintTicketToDevMode(ticket, 4088, base, &size, nullptr),
             provider->ConvertDevModeToPrintTicket(4087, base, ticket),
             provider->ConvertDevModeToPrintTicket(4088, nullptr, ticket),
             provider->ConvertDevModeToPrintTicket(4088, base, nullptr),
             provider->GetPrintCapabilities(ticket, nullptr),
             provider->ValidatePrintTicket(nullptr),
             provider->QueryDeviceNamespace(nullptr),
         })
        EXPECT_EQ(result, E_INVALIDARG);
}

TEST_F(Provider, ReportsThatTheSystemsXmlObjectsFail) {
    const DriverDevmode settings = defaults();
    // An object that cannot be created gives a plain E_FAIL, not the error it failed with, while
    // the error of get_documentElement is passed on.
    machine.fail("CoCreateInstance", ERROR_NOT_ENOUGH_MEMORY, "88D96A11");  // the namespace manager
    EXPECT_EQ(convertAll(*provider, settings), four(E_FAIL));
    machine.failNothing().fail("get_documentElement", ERROR_ACCESS_DENIED);
    EXPECT_EQ(convertAll(*provider, settings), four(HRESULT_FROM_WIN32(ERROR_ACCESS_DENIED)));

    for (const auto& [call, subject] :
         {std::pair{"CoCreateInstance", "88D96A05"}, {"createNode", "PrintCapabilities"}}) {
        machine.failNothing().fail(call, ERROR_NOT_ENOUGH_MEMORY, subject);
        // Without a ticket the provider still has to create a document for its result. When that
        // or its root fails, nothing may be handed out.
        IXMLDOMDocument2* capabilities = nullptr;
        EXPECT_EQ(provider->GetPrintCapabilities(nullptr, &capabilities), E_FAIL) << call;
        EXPECT_EQ(capabilities, nullptr);
    }
}

TEST_F(Provider, ReportsThatMemoryIsShortInTheMiddleOfItsWork) {
    const DriverDevmode settings = defaults();
    // The third argument picks the allocation by its text, so those before it succeed and the work
    // is under way when this one fails.
    machine.fail("SysAllocStringLen", ERROR_NOT_ENOUGH_MEMORY, "xmlns:qim");
    const auto ticket = [] { return loadDocument("<ticket/>"); };
    EXPECT_EQ(provider->ValidatePrintTicket(ticket().get()), E_OUTOFMEMORY);
    XmlDocument capabilities;
    EXPECT_EQ(provider->GetPrintCapabilities(nullptr, Receive(capabilities)), E_OUTOFMEMORY);
    EXPECT_EQ(capabilities, nullptr);

    // Both calls below have to allocate the provider's own namespace, which ends like this.
    machine.failNothing().fail("SysAllocStringLen", ERROR_NOT_ENOUGH_MEMORY, "/ptpc/2006/1");
    ComText uri;
    EXPECT_EQ(provider->QueryDeviceNamespace(Receive(uri)), E_OUTOFMEMORY);
    EXPECT_EQ(bind(*provider), E_OUTOFMEMORY);

    // The failures leave no trace: the earlier binding still works, although the last bind()
    // failed.
    machine.failNothing();
    EXPECT_EQ(convertAll(*provider, settings), kSuccesses);
}

TEST_F(Provider, GoesOnPastElementsThatCannotBeMade) {
    // A feature whose option cannot be made is left out, but parameters need no option and are
    // still written. The root element of the capabilities is different: without it the whole call
    // fails.
    machine.fail("createNode", ERROR_NOT_ENOUGH_MEMORY, "psf:Option");
    const Ticket ticket = ticketOf(defaults());
    EXPECT_FALSE(ticket.has("oem:JobImageType"));
    EXPECT_EQ(ticket.value("psk:DocumentCopiesAllPages"), "1");
}

TEST_F(Provider, KeepsTheCallersSettingsWhenThePrintersDataCannotBeRead) {
    DriverDevmode settings = defaults();
    // These values are the caller's own; falling back on the printer's defaults would lose them
    // and show in the comparison.
    settings.pub.dmCopies = 12;
    settings.pub.dmDuplex = DMDUP_VERTICAL;
    settings.priv.PagesPerSheet = 4;
    const DriverDevmode expected = settingsOfDocument(loadDocument(ticketOf(settings).text()), settings);
    for (const char* call : {"GetPrinterW", "GetPrinterDataW", "GetPrinterDriverW", "EnumFormsW", "RegOpenKeyExW",
                             "RegQueryValueExW", "CreateFileW", "ReadFile", "FindFirstFileW"}) {
        machine.failNothing().fail(call, ERROR_ACCESS_DENIED);
        const XmlDocument ticket = loadDocument(ticketOf(settings).text());
        EXPECT_EQ(differences(expected, settingsOfDocument(ticket, settings)), "") << call;
    }
}

TEST_F(Provider, SurvivesItsPrinterAndSettingsOfNobody) {
    DriverDevmode noise;
    // Sizes and versions are noise too, so nothing in these settings can be used. The ticket then
    // gives the same result as with no settings at all.
    std::memset(static_cast<void*>(&noise), 0xA5, sizeof noise);
    EXPECT_EQ(convertAll(*provider, noise), kSuccesses);
    EXPECT_EQ(differences(settingsOf({}), settingsOf({}, noise)), "");

    const DriverDevmode settings = defaults();
    // What a conversion needs was read at the binding, so the provider outlives its printer, while
    // a new binding cannot be made.
    machine.uninstall(kPostScript);
    EXPECT_EQ(convertAll(*provider, settings), kSuccesses);
    EXPECT_EQ(convertAll(*provider, noise), kSuccesses);
    EXPECT_EQ(bind(*unboundProvider()), E_FAIL);
}

// With the accept mark, no field of the private part has been checked and no text need end.
TEST(UncheckedSettings, GiveAWellFormedTicketOnEveryPrinter) {
    for (const char* sample : {kPostScript, kPcl, kRaster, kXps}) {
        BoundProvider press(sample);
        const DriverDevmode sound = press.defaults();
        // As signed 16-bit numbers the fillings are 0, 257, 32639, -32640 and -1, so fields get
        // values near both limits as well as zero and a negative one.
        for (const int filling : {0x00, 0x01, 0x7F, 0x80, 0xFF}) {
            SCOPED_TRACE(std::string(sample) + ", " + std::to_string(filling));
            DriverDevmode settings = sound;
            PrivateDevmode& wild = settings.priv;
            std::memset(static_cast<void*>(&wild), filling, sizeof wild);
            // Set after the fill, which has overwritten them: the frame of the private part is
            // right again, while its other fields stay wild.
            wild.acceptMark = 'B';
            wild.ulVersion = sound.priv.ulVersion;
            wild.sOverlayDirOffset = sound.priv.sOverlayDirOffset;
            wild.sGenColorCmdOffset = sound.priv.sGenColorCmdOffset;
            wild.sExceptionInfoOffset = sound.priv.sExceptionInfoOffset;
            std::ranges::copy(sound.priv.extension.tcCfgFileName, wild.extension.tcCfgFileName);
            wild.extension.zuTicketLocation[0] = 0;

            const XmlDocument ticket = loadDocument(press.ticketOf(settings).text());
            EXPECT_EQ(press.settingsOfDocument(ticket, settings).priv.acceptMark, 'B');
        }
    }
}

TEST_F(Provider, UsesTheHandleOfItsLatestBinding) {
    const HANDLE first = printer;
    ASSERT_TRUE(OpenPrinterW(name(), &printer, nullptr));
    ASSERT_EQ(bind(*provider), S_OK);
    // The handle of the first binding is closed after the second one, so a conversion that still
    // used it could not read the printer.
    ClosePrinter(first);
    // Empty settings make the provider take the printer's defaults, which it reads through the
    // handle. The device name shows that it got them.
    DriverDevmode useless = {};
    EXPECT_EQ(utf8(settingsOf({}, useless).pub.dmDeviceName), kPostScript);
}

TEST_F(Provider, AnswersSeveralThreadsAtOnce) {
    const std::string expected = capabilities().text();
    const DriverDevmode settings = defaults();
    // The threads are joined where this vector is destroyed, which is before expected and
    // settings, the variables they refer to.
    std::vector<std::jthread> threads;
    for (int thread = 0; thread < 4; ++thread) {
        threads.emplace_back([&] {
            // COM has to be set up on each thread that uses it.
            const ComScope apartment;
            for (int round = 0; round < 3; ++round) {
                EXPECT_EQ(bind(*provider), S_OK);
                EXPECT_EQ(convertAll(*provider, settings), kSuccesses);
                EXPECT_TRUE(capabilities().text() == expected);
            }
        });
    }
}

// A second call would read the printer's lists anew while the first one uses them.
TEST_F(Provider, LetsACallWaitForTheOneThatRuns) {
    // Declared out here because the future of std::async waits in its destructor. Inside the
    // callback that would hold up the first call, for which the second one is waiting.
    std::future<HRESULT> second;
    machine.during("createNode", "psf:Feature", [&] {
        second = std::async(std::launch::async, [&] {
            const ComScope apartment;
            return provider->ValidatePrintTicket(loadDocument({}).get());
        });
        // The first call, made by ticketOf() below, stands still in createNode at this point, so
        // the second must not get through. It finishes once the first has returned.
        EXPECT_EQ(second.wait_for(std::chrono::seconds(1)), std::future_status::timeout);
    });
    ticketOf(defaults());
    EXPECT_EQ(second.get(), S_PT_NO_CONFLICT);
}
