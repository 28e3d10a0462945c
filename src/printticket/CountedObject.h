// IUnknown for an object of the module that has one interface. It starts with its creator's reference.
#pragma once

#include <atomic>
#include <new>

#include "pal/win32.h"

template <typename Interface, const IID& interfaceId>
class CountedObject : public Interface {
  public:
    HRESULT STDMETHODCALLTYPE QueryInterface(REFIID id, void** object) override {
        if (!object) return E_POINTER;
        *object = nullptr;
        if (id != IID_IUnknown && id != interfaceId) return E_NOINTERFACE;
        AddRef();
        *object = static_cast<Interface*>(this);
        return S_OK;
    }

    ULONG STDMETHODCALLTYPE AddRef() override { return ++_references; }

    ULONG STDMETHODCALLTYPE Release() override {
        const ULONG left = --_references;
        if (left == 0) delete this;
        return left;
    }

  protected:
    virtual ~CountedObject() = default;

  private:
    std::atomic<ULONG> _references = 1;
};

// An object that lacks the interface is gone again at once.
template <typename Object>
HRESULT CreateCountedObject(REFIID id, void** object) {
    Object* const created = new (std::nothrow) Object;
    if (!created) return E_OUTOFMEMORY;
    const HRESULT result = created->QueryInterface(id, object);
    created->Release();
    return result;
}
