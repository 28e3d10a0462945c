/*
 * Provides the part of COM that the driver uses: apartments, creation of objects, task memory and
 * new GUIDs. ComClass objects fill the list of classes as they are constructed, and
 * CoCreateInstance searches it by id once the thread is in an apartment. Each thread keeps its own
 * apartment, while the counts of objects and of multithreaded threads are shared and therefore
 * atomic. Most calls that can fail first ask whether a fault is planned for them.
 */
#include <objbase.h>
#include <sys/random.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <vector>

#include "com/object.h"
#include "kernel/faults.h"

const IID IID_IUnknown = {0x00000000, 0x0000, 0x0000, {0xC0, 0, 0, 0, 0, 0, 0, 0x46}};
const IID IID_IClassFactory = {0x00000001, 0x0000, 0x0000, {0xC0, 0, 0, 0, 0, 0, 0, 0x46}};

namespace platform {
namespace {

std::atomic<int> objects = 0;

struct Entry {
    CLSID id;
    ComClass::Create create;
};

std::vector<Entry>& classes() {
    // Made at first use, because ComClass objects in other files may be constructed before the
    // globals of this one.
    static std::vector<Entry> list;
    return list;
}

// The apartment that the calling thread entered, and how often. Threads that entered none share the multithreaded one
// for as long as it exists.
struct Apartment {
    // Has a meaning only while entered is above 0.
    DWORD kind = COINIT_MULTITHREADED;
    int entered = 0;
};
thread_local Apartment apartment;
std::atomic<int> multithreaded = 0;  // threads in the multithreaded apartment

bool inApartment() { return apartment.entered > 0 || multithreaded > 0; }

std::u16string textOf(const GUID& id) {
    // Braces, 32 digits and 4 hyphens make 38 characters, and one more ends the string. The
    // returned text leaves out that last one.
    char text[39];
    std::snprintf(text, sizeof text, "{%08X-%04X-%04X-%02X%02X-%02X%02X%02X%02X%02X%02X}", id.Data1, id.Data2, id.Data3,
                  id.Data4[0], id.Data4[1], id.Data4[2], id.Data4[3], id.Data4[4], id.Data4[5], id.Data4[6],
                  id.Data4[7]);
    return {text, text + sizeof text - 1};
}

}  // namespace

int comObjectsAlive() { return objects; }
void countComObject(int change) { objects += change; }

HRESULT plannedFailure(std::string_view call, std::u16string_view subject) {
    const DWORD error = plannedFault(call, subject);
    // Error 0 becomes S_OK, which is 0 too, so callers can take any other value as the failure to
    // return.
    return HRESULT_FROM_WIN32(error);
}

ComClass::ComClass(REFCLSID id, Create create) { classes().push_back({id, create}); }

}  // namespace platform

using namespace platform;

HRESULT WINAPI CoInitializeEx(LPVOID reserved, DWORD kind) {
    if (reserved || (kind != COINIT_MULTITHREADED && kind != COINIT_APARTMENTTHREADED)) return E_INVALIDARG;
    if (const HRESULT failure = plannedFailure("CoInitializeEx")) return failure;

    // A refused change of kind is not counted, so it must not be matched by CoUninitialize.
    // Entering again with the same kind gives S_FALSE but does count and needs its own
    // CoUninitialize.
    if (apartment.entered > 0 && apartment.kind != kind) return RPC_E_CHANGED_MODE;
    if (apartment.entered++ > 0) return S_FALSE;
    apartment.kind = kind;
    // Counts threads, not calls: a thread that enters three times adds 1, and takes it back when
    // it leaves for the third time.
    if (kind == COINIT_MULTITHREADED) ++multithreaded;
    return S_OK;
}

void WINAPI CoUninitialize() {
    // A call too many is ignored, so the count cannot fall below 0.
    if (apartment.entered == 0) return;
    if (--apartment.entered == 0 && apartment.kind == COINIT_MULTITHREADED) --multithreaded;
}

HRESULT WINAPI CoCreateInstance(REFCLSID id, LPUNKNOWN outer, DWORD context, REFIID interfaceId, LPVOID* object) {
    if (!object) return E_POINTER;
    *object = nullptr;
    if (!inApartment()) return CO_E_NOTINITIALIZED;
    if (const HRESULT failure = plannedFailure("CoCreateInstance", textOf(id))) return failure;

    const auto entry = std::ranges::find(classes(), id, &Entry::id);
    // The classes here live within the process, so a context without CLSCTX_INPROC_SERVER finds
    // none, even if the id is known.
    if (entry == classes().end() || !(context & CLSCTX_INPROC_SERVER)) return REGDB_E_CLASSNOTREG;
    if (outer) return CLASS_E_NOAGGREGATION;
    return entry->create(interfaceId, object);
}

// The C library's heap, so that the address sanitizer sees blocks that nobody frees.
LPVOID WINAPI CoTaskMemAlloc(SIZE_T size) {
    if (plannedFault("CoTaskMemAlloc")) return nullptr;
    // malloc(0) may return null, which a caller would take for lack of memory. Asking for at least
    // 1 byte rules that out.
    return std::malloc(std::max<SIZE_T>(size, 1));
}

void WINAPI CoTaskMemFree(LPVOID block) { std::free(block); }

HRESULT WINAPI CoCreateGuid(GUID* guid) {
    if (!guid) return E_INVALIDARG;
    if (const HRESULT failure = plannedFailure("CoCreateGuid")) return failure;
    if (getrandom(guid, sizeof *guid, 0) != sizeof *guid) return E_FAIL;
    guid->Data3 = (guid->Data3 & 0x0FFF) | 0x4000;  // version 4: random
    // Sets the two top bits to 10, the variant of standard GUIDs: 0xFF becomes 0xBF. The other six
    // bits stay random.
    guid->Data4[0] = (guid->Data4[0] & 0x3F) | 0x80;
    return S_OK;
}
