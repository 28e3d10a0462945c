// Resources of loaded modules. A handle of a resource is the record of it in the module's file.
#include <cstring>

#include "kernel/faults.h"
#include "modules/modules.h"

using namespace platform;

namespace {

const Resource* resourceOf(HMODULE module, HRSRC handle) {
    const auto file = fileOf(module);
    const auto* resource = reinterpret_cast<const Resource*>(handle);
    if (!file) return nullptr;
    return file->holds(resource) ? resource : failed(ERROR_INVALID_PARAMETER, nullptr);
}

// Strings come in blocks of 16, each as its length and its text.
std::u16string stringInBlock(std::span<const std::byte> block, unsigned index) {
    const size_t units = block.size() / sizeof(char16_t);
    std::u16string strings(units, u'\0');
    std::memcpy(strings.data(), block.data(), units * sizeof(char16_t));
    for (size_t start = 0; start < units; --index) {
        const size_t length = strings[start];
        if (index == 0) return strings.substr(start + 1, length);
        start += 1 + length;
    }
    return {};
}

}  // namespace

HRSRC WINAPI FindResourceW(HMODULE module, LPCWSTR name, LPCWSTR type) {
    const auto file = fileOf(module);
    if (!file) return nullptr;
    const Resource* resource = file->find(ResourceName::of(type), ResourceName::of(name));
    return reinterpret_cast<HRSRC>(const_cast<Resource*>(resource));
}

DWORD WINAPI SizeofResource(HMODULE module, HRSRC handle) {
    const Resource* resource = resourceOf(module, handle);
    return resource ? static_cast<DWORD>(resource->data.size()) : 0;
}

HGLOBAL WINAPI LoadResource(HMODULE module, HRSRC handle) {
    const Resource* resource = resourceOf(module, handle);
    return resource ? const_cast<std::byte*>(resource->data.data()) : nullptr;
}

LPVOID WINAPI LockResource(HGLOBAL resource) { return resource; }

int WINAPI LoadStringW(HINSTANCE module, UINT id, LPWSTR buffer, int size) {
    const auto file = fileOf(module);
    if (!file || size <= 0) return 0;
    const Resource* block = file->find(ResourceName::of(RT_STRING), {{}, static_cast<WORD>(id / 16 + 1)});
    if (!block) return 0;  // the buffer stays as it is
    const std::u16string text = stringInBlock(block->data, id % 16);
    const size_t length = text.copy(buffer, size - 1);
    buffer[length] = 0;
    return static_cast<int>(length);
}
