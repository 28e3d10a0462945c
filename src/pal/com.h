// COM objects and their memory, released on every path.
#pragma once

#include <memory>
#include <new>

#include "pal/text.h"

struct ComReleaser {
    void operator()(IUnknown* object) const { object->Release(); }
};
template <typename Interface>
using ComReference = std::unique_ptr<Interface, ComReleaser>;

// One more reference to an object that is only borrowed, or none.
template <typename Interface>
ComReference<Interface> AddReference(Interface* object) {
    if (object) object->AddRef();
    return ComReference<Interface>(object);
}

// Of a server inside this process; null when there is none.
template <typename Interface>
ComReference<Interface> CreateComObject(REFCLSID classId, REFIID interfaceId) {
    void* object = nullptr;
    const HRESULT result = CoCreateInstance(classId, nullptr, CLSCTX_INPROC_SERVER, interfaceId, &object);
    return ComReference<Interface>(SUCCEEDED(result) ? static_cast<Interface*>(object) : nullptr);
}

// What an object hands out for its caller to free.
struct ComMemoryFreer {
    void operator()(void* block) const { CoTaskMemFree(block); }
};
template <typename Element>
using ComMemory = std::unique_ptr<Element, ComMemoryFreer>;

// A text that goes to an object or comes from one.
struct ComTextFreer {
    void operator()(BSTR text) const { SysFreeString(text); }
};
using ComText = std::unique_ptr<OLECHAR, ComTextFreer>;

inline ComText MakeComText(WideView text) {
    ComText copy(SysAllocStringLen(text.data(), static_cast<UINT>(text.size())));
    if (!copy) throw std::bad_alloc();
    return copy;
}
inline WideView ViewOf(const ComText& text) { return {text.get(), SysStringLen(text.get())}; }

// Borrows the text.
inline VARIANT TextVariant(const ComText& text) {
    VARIANT variant = {};
    variant.vt = VT_BSTR;
    variant.bstrVal = text.get();
    return variant;
}

inline VARIANT NumberVariant(LONG number) {
    VARIANT variant = {};
    variant.vt = VT_I4;
    variant.lVal = number;
    return variant;
}

// For calls that hand something out through an address: node->get_text(Receive(text)).
template <typename Holder>
class Receive {
  public:
    explicit Receive(Holder& holder) : _holder(holder) {}
    ~Receive() { _holder.reset(_received); }
    Receive(const Receive&) = delete;
    Receive& operator=(const Receive&) = delete;

    operator typename Holder::pointer *() { return &_received; }

  private:
    Holder& _holder;
    typename Holder::pointer _received = nullptr;  // the holder has it when the statement ends
};

// Lets the current thread use COM, in whichever way it does so already.
class ComScope {
  public:
    ComScope() : _result(CoInitializeEx(nullptr, COINIT_APARTMENTTHREADED)) {
        if (_result == RPC_E_CHANGED_MODE) _result = CoInitializeEx(nullptr, COINIT_MULTITHREADED);
    }
    ~ComScope() {
        if (SUCCEEDED(_result)) CoUninitialize();
    }
    ComScope(const ComScope&) = delete;
    ComScope& operator=(const ComScope&) = delete;

    HRESULT result() const { return _result; }

  private:
    HRESULT _result;
};
