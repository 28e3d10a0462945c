// The object through which the print system converts between print tickets and this driver's DEVMODE. It is bound to a
// printer first; the conversions answer E_UNEXPECTED until then. A ticket that is understood only in part is no
// failure.
#pragma once

#include <mutex>

#include "config/configuration.h"
#include "printticket/CountedObject.h"
#include "printticket/class_object.h"
#include "printticket/conversion.h"

class IPTProvider final : public CountedObject<IPrintTicketProvider, IID_PTProvider> {
  public:
    IPTProvider();

    HRESULT STDMETHODCALLTYPE GetSupportedVersions(HANDLE printer, INT** versions, INT* count) override;
    // The printer is borrowed. Its description is read at the first binding, and anew only for another printer.
    HRESULT STDMETHODCALLTYPE BindPrinter(HANDLE printer, INT version, PSHIMOPTS options, DWORD* devmodeFields,
                                          INT* namespaceCount, BSTR** namespaces) override;
    HRESULT STDMETHODCALLTYPE QueryDeviceNamespace(BSTR* deviceNamespace) override;

    HRESULT STDMETHODCALLTYPE ConvertPrintTicketToDevMode(IXMLDOMDocument2* ticket, ULONG baseSize, DEVMODEW* base,
                                                          ULONG* size, DEVMODEW** devmode) override;
    HRESULT STDMETHODCALLTYPE ConvertDevModeToPrintTicket(ULONG size, DEVMODEW* devmode,
                                                          IXMLDOMDocument2* ticket) override;
    // Of the printer as the ticket, when there is one, sets it. Into the caller's document, or into a new one.
    HRESULT STDMETHODCALLTYPE GetPrintCapabilities(IXMLDOMDocument2* ticket, IXMLDOMDocument2** capabilities) override;
    HRESULT STDMETHODCALLTYPE ValidatePrintTicket(IXMLDOMDocument2* ticket) override;

  private:
    ~IPTProvider() override;

    template <typename Work>
    HRESULT WithSettings(DEVMODEW* given, Work work);
    template <typename Conversion>
    HRESULT RunOnTicket(IXMLDOMDocument2* ticket, PTDocument::Mode mode, DevmodeHolder& holder, Conversion convert);

    std::mutex _oneCall;  // every conversion reads the configuration's lists anew
    HANDLE _printer = INVALID_HANDLE_VALUE;
    WideText _printerName;  // handles come and go
    SharedConfiguration _configuration;
};
