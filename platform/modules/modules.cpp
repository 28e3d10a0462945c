#include "modules/modules.h"

#include <dlfcn.h>
#include <link.h>

#include <cstdio>
#include <cstring>
#include <list>
#include <mutex>

#include "files/path.h"
#include "kernel/faults.h"
#include "modules/system_library.h"

namespace platform {
namespace {

using EntryPoint = BOOL(WINAPI*)(HINSTANCE module, DWORD reason, LPVOID reserved);
constexpr char kEntryPoint[] = "DllMain";

struct Module {
    std::u16string name;         // its full path
    std::filesystem::path path;  // and where that lies on the real disk
    std::shared_ptr<const LibraryFile> file;
    void* code = nullptr;  // as dlopen gave it; null for a resource library
    const SystemLibrary* system = nullptr;
    int uses = 1;

    HMODULE handle() { return reinterpret_cast<HMODULE>(this); }
};

// Held while modules are loaded, unloaded and asked for. A module's entry point runs under it and may load others.
struct Modules {
    std::recursive_mutex lock;
    std::list<Module> loaded;

    Module* find(HMODULE handle) {
        for (Module& module : loaded)
            if (module.handle() == handle) return &module;
        return failed(ERROR_MOD_NOT_FOUND, nullptr);
    }
};

// Never destroyed: modules may be asked for by destructors that run when the process ends.
Modules& modules() {
    static Modules& instance = *new Modules;
    return instance;
}

// A name without an extension means a .DLL, one without a folder a library of the system.
std::u16string libraryPath(std::u16string_view name) {
    std::u16string path(name);
    const size_t folderEnd = path.find_last_of(u"\\/:");
    const size_t baseStart = folderEnd == path.npos ? 0 : folderEnd + 1;
    if (path.find(u'.', baseStart) == path.npos) path += u".DLL";
    return fullPath(folderEnd == path.npos ? std::u16string(kSystemFolder) + path : path);
}

// Only what the library itself exports: dlsym also looks into the libraries that it uses.
void* exported(void* code, const char* name) {
    void* address = dlsym(code, name);
    link_map* library = nullptr;
    Dl_info owner;
    if (!address || dlinfo(code, RTLD_DI_LINKMAP, &library) != 0 || !dladdr(address, &owner)) return nullptr;
    return reinterpret_cast<ElfW(Addr)>(owner.dli_fbase) == library->l_addr ? address : nullptr;
}

bool runEntryPoint(Module& module, DWORD reason) {
    if (!module.code) return true;
    const auto entryPoint = reinterpret_cast<EntryPoint>(exported(module.code, kEntryPoint));
    return !entryPoint || entryPoint(module.handle(), reason, nullptr);
}

void unload(Module& module) {
    if (module.code) dlclose(module.code);
    modules().loaded.remove_if([&](const Module& other) { return &other == &module; });
}

}  // namespace

std::shared_ptr<const LibraryFile> fileOf(HMODULE handle) {
    std::lock_guard guard(modules().lock);
    const Module* module = modules().find(handle);
    return module ? module->file : nullptr;
}

}  // namespace platform

using namespace platform;

HMODULE WINAPI LoadLibraryW(LPCWSTR file) {
    if (!file) return failed(ERROR_INVALID_PARAMETER, nullptr);
    const std::u16string name = libraryPath(file);
    if (const DWORD error = plannedFault("LoadLibraryW", name)) return failed(error, nullptr);

    const auto [path, missing] = realPath(name);
    const SystemLibrary* const system = SystemLibrary::at(name);
    if (missing && !system) return failed(ERROR_MOD_NOT_FOUND, nullptr);

    std::lock_guard guard(modules().lock);
    for (Module& module : modules().loaded) {
        if (system ? module.system != system : module.path != path) continue;
        ++module.uses;
        return module.handle();
    }

    if (system)
        return modules()
            .loaded.emplace_back(Module{name, {}, std::make_shared<LibraryFile>(), nullptr, system})
            .handle();

    auto content = LibraryFile::read(path);
    if (!content) return nullptr;
    void* code = nullptr;
    // The loader would keep the name of every link to a library for as long as it has that library.
    if (content->hasCode() && !(code = dlopen(canonical(path).c_str(), RTLD_NOW | RTLD_LOCAL))) {
        std::fprintf(stderr, "platform: %s\n", dlerror());  // names the missing function, which no error code does
        return failed(ERROR_PROC_NOT_FOUND, nullptr);
    }
    Module& module = modules().loaded.emplace_back(Module{name, path, std::move(content), code});
    if (runEntryPoint(module, DLL_PROCESS_ATTACH)) return module.handle();
    unload(module);
    return failed(ERROR_DLL_INIT_FAILED, nullptr);
}

BOOL WINAPI FreeLibrary(HMODULE handle) {
    std::lock_guard guard(modules().lock);
    Module* module = modules().find(handle);
    if (!module) return FALSE;
    if (--module->uses > 0) return TRUE;
    runEntryPoint(*module, DLL_PROCESS_DETACH);
    unload(*module);
    return TRUE;
}

FARPROC WINAPI GetProcAddress(HMODULE handle, LPCSTR name) {
    std::lock_guard guard(modules().lock);
    const Module* module = modules().find(handle);
    if (!module) return nullptr;
    const bool named = !IS_INTRESOURCE(name) && std::strcmp(name, kEntryPoint) != 0;  // no library exports the latter
    void* address = named && module->code ? exported(module->code, name) : nullptr;
    if (module->system) address = module->system->find(name);
    if (!address) return failed(ERROR_PROC_NOT_FOUND, nullptr);
    return reinterpret_cast<FARPROC>(address);
}

DWORD WINAPI GetModuleFileNameW(HMODULE handle, LPWSTR file, DWORD size) {
    std::lock_guard guard(modules().lock);
    const Module* module = modules().find(handle);
    if (!module) return 0;
    if (size == 0) return failed(ERROR_INSUFFICIENT_BUFFER, 0);
    const size_t length = module->name.copy(file, size - 1);
    file[length] = 0;
    return length == module->name.size() ? static_cast<DWORD>(length) : failed(ERROR_INSUFFICIENT_BUFFER, size);
}
