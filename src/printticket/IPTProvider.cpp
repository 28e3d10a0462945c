#include "printticket/IPTProvider.h"

#include "config/store/printer_access.h"
#include "pal/guard.h"
#include "pal/module.h"
#include "printticket/ticket_namespaces.h"

namespace {

constexpr INT kSchemaVersion = 1;

// The public fields that the provider converts itself; the print system sees to the others.
constexpr DWORD kConvertedFields = DM_ORIENTATION | DM_PAPERSIZE | DM_PAPERLENGTH | DM_PAPERWIDTH | DM_SCALE |
                                   DM_COPIES | DM_DEFAULTSOURCE | DM_PRINTQUALITY | DM_COLOR | DM_DUPLEX |
                                   DM_YRESOLUTION | DM_TTOPTION | DM_COLLATE | DM_ICMMETHOD | DM_ICMINTENT |
                                   DM_MEDIATYPE;

// The border of a COM method.
template <typename Work>
HRESULT ComGuarded(Work work) noexcept {
    return Guarded(E_FAIL, [&]() -> HRESULT {
        try {
            return work();
        } catch (const std::bad_alloc&) {
            return E_OUTOFMEMORY;
        }
    });
}

// For the caller, who frees it.
template <typename Element>
Element* AllocateForCaller(size_t count = 1) {
    void* const block = CoTaskMemAlloc(count * sizeof(Element));
    if (!block) throw std::bad_alloc();
    return static_cast<Element*>(block);
}

BSTR* UrisForCaller(const std::vector<TicketNamespace>& namespaces) {
    std::vector<ComText> uris;
    for (const TicketNamespace& each : namespaces)
        uris.push_back(MakeComText(each.uri));
    BSTR* const list = AllocateForCaller<BSTR>(uris.size());
    for (size_t i = 0; i < uris.size(); ++i)
        list[i] = uris[i].release();
    return list;
}

}  // namespace

IPTProvider::IPTProvider() { ++serverLocks; }

IPTProvider::~IPTProvider() {
    _configuration.reset();
    --serverLocks;
}

HRESULT IPTProvider::GetSupportedVersions(HANDLE, INT** versions, INT* count) {
    if (count) *count = 0;
    if (!versions || !count) return E_INVALIDARG;
    return ComGuarded([&] {
        *versions = AllocateForCaller<INT>();
        **versions = kSchemaVersion;
        *count = 1;
        return S_OK;
    });
}

HRESULT IPTProvider::BindPrinter(HANDLE printer, INT version, PSHIMOPTS options, DWORD* devmodeFields,
                                 INT* namespaceCount, BSTR** namespaces) {
    if (namespaceCount) *namespaceCount = 0;
    if (!printer || !options || !devmodeFields || !namespaceCount || !namespaces) return E_INVALIDARG;
    if (version != kSchemaVersion) return E_VERSION_NOT_SUPPORTED;

    return ComGuarded([&] {
        const std::scoped_lock lock(_oneCall);
        const auto information = GetPrinterInfo2(printer);
        const WideText name(ViewOf(information ? information->pPrinterName : nullptr));
        SharedConfiguration configuration = name == _printerName ? _configuration : nullptr;
        if (!configuration) configuration = OwnedConfiguration(ConfigCreate(printer, ConfigModeCapabilities));
        if (!configuration) return E_FAIL;

        const std::vector<TicketNamespace> known = ListTicketNamespaces(*configuration);
        *namespaces = UrisForCaller(known);
        *namespaceCount = static_cast<INT>(known.size());
        *options = PTSHIM_NOSNAPSHOT;
        *devmodeFields = kConvertedFields;

        _printer = printer;
        _printerName = name;
        _configuration = std::move(configuration);
        return S_OK;
    });
}

HRESULT IPTProvider::QueryDeviceNamespace(BSTR* deviceNamespace) {
    if (!deviceNamespace) return E_INVALIDARG;
    return ComGuarded([&] {
        *deviceNamespace = MakeComText(uri::privateTicket).release();
        return S_OK;
    });
}

// How every conversion starts: with the user's lists as they are now, and the given settings or the printer's.
template <typename Work>
HRESULT IPTProvider::WithSettings(DEVMODEW* given, Work work) {
    return ComGuarded([&]() -> HRESULT {
        const std::scoped_lock lock(_oneCall);
        if (!_configuration) return E_UNEXPECTED;
        DevmodeHolder holder(_configuration);
        holder.SetPrinter(_printer);  // the handle of an earlier binding may be closed by now
        ConfigReloadUserLists(*_configuration);
        holder.Load(given);
        return work(holder);
    });
}

template <typename Conversion>
HRESULT IPTProvider::RunOnTicket(IXMLDOMDocument2* ticket, PTDocument::Mode mode, DevmodeHolder& holder,
                                 Conversion convert) {
    PTDocument document(mode, *_configuration);
    document.SetPrinter(_printer);
    if (const HRESULT result = document.Attach(ticket); FAILED(result)) return result;
    convert(document, holder);
    return S_OK;
}

HRESULT IPTProvider::ConvertPrintTicketToDevMode(IXMLDOMDocument2* ticket, ULONG baseSize, DEVMODEW* base, ULONG* size,
                                                 DEVMODEW** devmode) {
    if (!ticket || baseSize < sizeof(DriverDevmode) || !base || !size || !devmode) return E_INVALIDARG;
    return WithSettings(base, [&](DevmodeHolder& holder) {
        const HRESULT result = RunOnTicket(ticket, PTDocument::Mode::ticket, holder, ReadPrintTicket);
        if (FAILED(result)) return result;

        DriverDevmode* const converted = AllocateForCaller<DriverDevmode>();
        std::memcpy(converted, &holder.devmode, sizeof *converted);
        *devmode = &converted->pub;
        *size = sizeof *converted;
        return S_OK;
    });
}

HRESULT IPTProvider::ConvertDevModeToPrintTicket(ULONG size, DEVMODEW* devmode, IXMLDOMDocument2* ticket) {
    if (size < sizeof(DriverDevmode) || !devmode || !ticket) return E_INVALIDARG;
    return WithSettings(devmode, [&](DevmodeHolder& holder) {
        return RunOnTicket(ticket, PTDocument::Mode::ticket, holder, WritePrintTicket);
    });
}

HRESULT IPTProvider::GetPrintCapabilities(IXMLDOMDocument2* ticket, IXMLDOMDocument2** capabilities) {
    if (!capabilities) return E_INVALIDARG;
    return WithSettings(nullptr, [&](DevmodeHolder& holder) {
        HRESULT result = ticket ? RunOnTicket(ticket, PTDocument::Mode::ticket, holder, ReadPrintTicket) : S_OK;
        if (FAILED(result)) return result;

        PTDocument document(PTDocument::Mode::capabilities, *_configuration);
        document.SetPrinter(_printer);
        if (*capabilities) result = document.Attach(*capabilities);
        if (FAILED(result)) return result;

        BuildPrintCapabilities(document, holder);
        if (!document.root()) return E_FAIL;
        if (!*capabilities) *capabilities = AddReference(document.document()).release();
        return S_OK;
    });
}

HRESULT IPTProvider::ValidatePrintTicket(IXMLDOMDocument2* ticket) {
    if (!ticket) return E_INVALIDARG;
    return WithSettings(nullptr, [&](DevmodeHolder& holder) {
        const HRESULT result = RunOnTicket(ticket, PTDocument::Mode::validation, holder, ValidateTicketRoundTrip);
        return FAILED(result) ? result : S_PT_NO_CONFLICT;
    });
}
