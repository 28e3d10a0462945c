/*
 * Hands out the driver's COM class in two steps: PtGetClassObject checks the class id and makes a
 * factory, whose CreateInstance then makes the provider.
 */
#include "printticket/class_object.h"

#include "pal/module.h"
#include "printticket/IPTProvider.h"

namespace {

class IPTPCCF final : public CountedObject<IClassFactory, IID_IClassFactory> {
  public:
    HRESULT STDMETHODCALLTYPE CreateInstance(IUnknown* outer, REFIID id, void** object) override {
        // Cleared before any check, so that a refused request leaves a null pointer behind.
        if (object) *object = nullptr;
        if (outer) return CLASS_E_NOAGGREGATION;
        if (id != IID_PTProvider) return CLASS_E_CLASSNOTAVAILABLE;
        return CreateCountedObject<IPTProvider>(id, object);
    }

    HRESULT STDMETHODCALLTYPE LockServer(BOOL lock) override {
        serverLocks += lock ? 1 : -1;
        return S_OK;
    }
};

}  // namespace

HRESULT PtGetClassObject(REFCLSID classId, REFIID interfaceId, void** object) {
    if (classId != CLSID_PTProvider) return CLASS_E_CLASSNOTAVAILABLE;
    return CreateCountedObject<IPTPCCF>(interfaceId, object);
}
