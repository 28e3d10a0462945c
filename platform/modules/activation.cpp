/*
 * Simulates activation contexts. CreateActCtxW reads a library's manifest and keeps the wanted
 * version of the common controls behind a handle; ActivateActCtx pushes that context on a stack of
 * the calling thread, and DeactivateActCtx pops it. InitCommonControlsEx copies the version from
 * the top of the stack into a value for the whole process, so the context has to be active on the
 * thread at that call.
 */
#include "modules/activation.h"

#include <commctrl.h>
#include <windows.h>

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <vector>

#include "files/path.h"
#include "kernel/faults.h"
#include "kernel/objects.h"
#include "modules/library_file.h"

namespace platform {
namespace {

constexpr int kOldControls = 5;

struct ActivationContext : Object {
    std::u16string library;
    int commonControls = kOldControls;
};

// Shares ownership of the context, which therefore stays usable after its handle is closed, until
// it is deactivated.
struct Activation {
    ULONG_PTR cookie;
    std::shared_ptr<ActivationContext> context;
};
thread_local std::vector<Activation> active;

std::atomic<int> controlsInUse = 0;

// The version in the identity of the common controls among the assemblies that a manifest depends on.
int wantedControls(std::string_view manifest) {
    const size_t name = manifest.find("Microsoft.Windows.Common-Controls");
    // Searches backwards from the name for the tag around it, because a manifest can hold further
    // identities, such as the one of the program itself, with versions of their own.
    const size_t start = manifest.rfind("<assemblyIdentity", name);
    if (name == manifest.npos || start == manifest.npos) return kOldControls;
    const std::string_view identity = manifest.substr(start, manifest.find('>', start) - start);
    constexpr std::string_view kVersion = " version=\"";
    const size_t version = identity.find(kVersion);
    return version == identity.npos ? kOldControls
                                    : std::atoi(std::string(identity.substr(version + kVersion.size())).c_str());
}

}  // namespace

std::u16string activeManifest() { return active.empty() ? std::u16string() : active.back().context->library; }
int commonControls() { return controlsInUse; }

}  // namespace platform

using namespace platform;

HANDLE WINAPI CreateActCtxW(PCACTCTXW description) {
    if (!description || description->cbSize != sizeof *description || !description->lpSource ||
        description->dwFlags != ACTCTX_FLAG_RESOURCE_NAME_VALID)
        return failed(ERROR_INVALID_PARAMETER, INVALID_HANDLE_VALUE);
    auto context = std::make_shared<ActivationContext>();
    context->library = fullPath(description->lpSource);
    if (const DWORD error = plannedFault("CreateActCtxW", context->library)) return failed(error, INVALID_HANDLE_VALUE);

    const RealPath path = realPath(context->library);
    if (path.error) return failed(path.error, INVALID_HANDLE_VALUE);
    const auto library = LibraryFile::read(path.path);
    // read has already set the last error, as find has below when the manifest is absent.
    if (!library) return INVALID_HANDLE_VALUE;
    const Resource* manifest =
        library->find(ResourceName::of(RT_MANIFEST), ResourceName::of(description->lpResourceName));
    if (!manifest) return INVALID_HANDLE_VALUE;
    const std::string_view text(reinterpret_cast<const char*>(manifest->data.data()), manifest->data.size());
    if (text.find("<assembly") == text.npos) return failed(ERROR_SXS_CANT_GEN_ACTCTX, INVALID_HANDLE_VALUE);
    context->commonControls = wantedControls(text);
    return openHandle(std::move(context));
}

BOOL WINAPI ActivateActCtx(HANDLE handle, ULONG_PTR* cookie) {
    auto context = objectOf<ActivationContext>(handle);
    if (!context) return FALSE;
    static std::atomic<ULONG_PTR> last = 0;
    *cookie = ++last;
    active.push_back({*cookie, std::move(context)});
    return TRUE;
}

BOOL WINAPI DeactivateActCtx(DWORD, ULONG_PTR cookie) {
    // Cookies must come back in reverse order: after a thread got 1 and 2, it has to give back 2
    // before 1.
    if (active.empty() || active.back().cookie != cookie) {
        // Windows raises an exception here that nobody catches.
        std::fputs("platform: an activation context was not deactivated in the order of activation\n", stderr);
        std::abort();
    }
    active.pop_back();
    return TRUE;
}

BOOL WINAPI InitCommonControlsEx(const INITCOMMONCONTROLSEX* classes) {
    if (!classes || classes->dwSize != sizeof *classes) return FALSE;
    // Later activations leave the value as it is until the next call.
    controlsInUse = active.empty() ? kOldControls : active.back().context->commonControls;
    return TRUE;
}
