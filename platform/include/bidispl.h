// Talking with a printer both ways, through the spooler: what is installed, what is loaded.
// Windows declares the ids here, but has no library that defines them; so callers bring their own.
#pragma once

#include <unknwn.h>

#define BIDI_ACCESS_USER 2u

struct IBidiRequest : IUnknown {
    virtual HRESULT STDMETHODCALLTYPE SetSchema(LPCWSTR schema) = 0;
    virtual HRESULT STDMETHODCALLTYPE SetInputData(DWORD type, const BYTE* data, UINT size) = 0;
    virtual HRESULT STDMETHODCALLTYPE GetResult(HRESULT* result) = 0;
    // The caller frees schema and data with CoTaskMemFree.
    virtual HRESULT STDMETHODCALLTYPE GetOutputData(DWORD index, LPWSTR* schema, DWORD* type, BYTE** data,
                                                    ULONG* size) = 0;
    virtual HRESULT STDMETHODCALLTYPE GetEnumCount(DWORD* count) = 0;
};

struct IBidiRequestContainer;

struct IBidiSpl : IUnknown {
    virtual HRESULT STDMETHODCALLTYPE BindDevice(LPCWSTR printer, DWORD access) = 0;
    virtual HRESULT STDMETHODCALLTYPE UnbindDevice() = 0;
    virtual HRESULT STDMETHODCALLTYPE SendRecv(LPCWSTR action, IBidiRequest* request) = 0;
    virtual HRESULT STDMETHODCALLTYPE MultiSendRecv(LPCWSTR action, IBidiRequestContainer* requests) = 0;
};
