// What the print system asks of a driver that converts between print tickets and its DEVMODE.
// Windows declares the ids here, but has no library that defines them; so drivers bring their own.
#pragma once

#include <msxml6.h>
#include <wingdi.h>

#define E_VERSION_NOT_SUPPORTED ((HRESULT)0x80040001)

typedef enum tagSHIMOPTS { PTSHIM_DEFAULT = 0, PTSHIM_NOSNAPSHOT = 1 } SHIMOPTS, *PSHIMOPTS;

// Arrays and DEVMODEs that it hands out are freed with CoTaskMemFree.
struct IPrintTicketProvider : IUnknown {
    virtual HRESULT STDMETHODCALLTYPE GetSupportedVersions(HANDLE printer, INT** versions, INT* count) = 0;
    virtual HRESULT STDMETHODCALLTYPE BindPrinter(HANDLE printer, INT version, PSHIMOPTS options, DWORD* devmodeFields,
                                                  INT* namespaceCount, BSTR** namespaces) = 0;
    virtual HRESULT STDMETHODCALLTYPE QueryDeviceNamespace(BSTR* uri) = 0;
    virtual HRESULT STDMETHODCALLTYPE ConvertPrintTicketToDevMode(IXMLDOMDocument2* ticket, ULONG baseSize,
                                                                  DEVMODEW* base, ULONG* size, DEVMODEW** devmode) = 0;
    virtual HRESULT STDMETHODCALLTYPE ConvertDevModeToPrintTicket(ULONG size, DEVMODEW* devmode,
                                                                  IXMLDOMDocument2* ticket) = 0;
    virtual HRESULT STDMETHODCALLTYPE GetPrintCapabilities(IXMLDOMDocument2* ticket,
                                                           IXMLDOMDocument2** capabilities) = 0;
    virtual HRESULT STDMETHODCALLTYPE ValidatePrintTicket(IXMLDOMDocument2* ticket) = 0;
};
