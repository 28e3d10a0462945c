// What every COM object of this layer is made from, and the table of the classes that can be created.
//
//     class BidiRequest final : public ComObject<IBidiRequest, kIBidiRequest> { ... };
//     const ComClass bidiRequest(kBidiRequest, createObject<BidiRequest>);
#pragma once

#include <unknwn.h>

#include <atomic>
#include <new>
#include <string_view>

namespace platform {

// Objects that somebody still holds a reference to: a test can prove that none was forgotten.
int comObjectsAlive();
void countComObject(int change);

// Counts references, starting with the creator's one, and answers for IUnknown and the interfaces whose ids are given:
// Interface and those that it is derived from.
template <typename Interface, const IID&... ids>
class ComObject : public Interface {
  public:
    ComObject() { countComObject(1); }
    ComObject(const ComObject&) = delete;
    ComObject& operator=(const ComObject&) = delete;

    HRESULT STDMETHODCALLTYPE QueryInterface(REFIID id, void** object) override {
        if (!object) return E_POINTER;
        if (id != IID_IUnknown && (... && (id != ids))) {
            *object = nullptr;
            return E_NOINTERFACE;
        }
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
    virtual ~ComObject() { countComObject(-1); }

  private:
    std::atomic<ULONG> _references = 1;
};

template <typename Object>
HRESULT createObject(REFIID id, void** object) {
    Object* created = new (std::nothrow) Object;
    if (!created) return E_OUTOFMEMORY;
    const HRESULT result = created->QueryInterface(id, object);
    created->Release();
    return result;
}

// The fault that is planned for a call, as its result; S_OK when it may go on.
HRESULT plannedFailure(std::string_view call, std::u16string_view subject = {});

// A class that CoCreateInstance knows. Made once, as a static object.
struct ComClass {
    using Create = HRESULT (*)(REFIID id, void** object);
    ComClass(REFCLSID id, Create create);
};

}  // namespace platform
