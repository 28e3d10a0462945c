#include "registry/registry.h"

#include <cstring>
#include <fstream>
#include <iterator>
#include <mutex>
#include <shared_mutex>
#include <stdexcept>

#include "kernel/computer.h"
#include "registry/key_tree.h"
#include "text/utf16.h"
#include "text/utf8.h"

namespace platform::registry {
namespace {

std::shared_mutex lock;
Key root;
bool changed = false;

std::filesystem::path file() { return computerFolder() / "registry.reg"; }

// Files from Windows are UTF-16 with a mark; whoever writes one by hand writes UTF-8.
void load() {
    std::ifstream stream(file(), std::ios::binary);
    const std::string bytes(std::istreambuf_iterator<char>(stream), {});
    const std::string_view content = bytes;
    root = {};
    for (const char16_t* always : {u"HKEY_CURRENT_USER", u"HKEY_LOCAL_MACHINE"})
        root.make(always);
    changed = false;
    if (content.starts_with(kUtf16Mark))
        parseKeys(fromUtf16Bytes(content.substr(kUtf16Mark.size())), root);
    else
        parseKeys(wide(content.substr(content.starts_with("\xEF\xBB\xBF") ? 3 : 0)), root);
}

// A file that nobody changed keeps its comments and its form.
void save() {
    std::unique_lock guard(lock);
    if (!changed) return;
    changed = false;
    const std::filesystem::path unfinished = file().replace_extension("new");
    std::ofstream stream(unfinished, std::ios::binary);
    stream << kUtf16Mark << utf16Bytes(formatKeys(root));
    stream.close();
    if (stream) std::filesystem::rename(unfinished, file());
}

const Resident kept(load, save);

}  // namespace

Value Value::text(std::u16string_view text, DWORD type) { return {type, utf16Bytes(std::u16string(text) + u'\0')}; }

Value Value::number(DWORD number) { return {REG_DWORD, {reinterpret_cast<const char*>(&number), sizeof number}}; }

std::u16string Value::asText() const {
    if (type != REG_SZ && type != REG_EXPAND_SZ) return {};
    const std::u16string text = fromUtf16Bytes(data);
    return text.substr(0, text.find(u'\0'));
}

DWORD Value::asNumber() const {
    DWORD number = 0;
    if (type == REG_DWORD && data.size() == sizeof number) std::memcpy(&number, data.data(), sizeof number);
    return number;
}

std::optional<Value> read(std::u16string_view key, std::u16string_view name) {
    std::shared_lock guard(lock);
    const Key* found = root.find(key);
    const Value* value = found ? found->value(name) : nullptr;
    return value ? std::optional(*value) : std::nullopt;
}

std::u16string readText(std::u16string_view key, std::u16string_view name) {
    return read(key, name).value_or(Value()).asText();
}

DWORD readNumber(std::u16string_view key, std::u16string_view name) {
    return read(key, name).value_or(Value()).asNumber();
}

void write(std::u16string_view key, std::u16string_view name, Value value) {
    std::unique_lock guard(lock);
    root.make(key).set(name, std::move(value));
    changed = true;
}

void write(std::u16string_view key, std::u16string_view name, std::u16string_view text) {
    write(key, name, Value::text(text));
}

void write(std::u16string_view key, std::u16string_view name, DWORD number) { write(key, name, Value::number(number)); }

bool removeValue(std::u16string_view key, std::u16string_view name) {
    std::unique_lock guard(lock);
    Key* found = root.find(key);
    const bool removed = found && found->removeValue(name);
    changed |= removed;
    return removed;
}

bool hasKey(std::u16string_view key) {
    std::shared_lock guard(lock);
    return root.find(key);
}

bool makeKey(std::u16string_view key) {
    std::unique_lock guard(lock);
    if (root.find(key)) return false;
    root.make(key);
    changed = true;
    return true;
}

bool removeKey(std::u16string_view key) {
    std::unique_lock guard(lock);
    const bool removed = root.remove(key);
    changed |= removed;
    return removed;
}

void merge(std::u16string_view text) {
    std::unique_lock guard(lock);
    parseKeys(text, root);
    changed = true;
}

std::vector<std::u16string> keysIn(std::u16string_view key) {
    std::shared_lock guard(lock);
    std::vector<std::u16string> names;
    if (const Key* found = root.find(key))
        for (const auto& [name, below] : found->keys)
            names.push_back(name);
    return names;
}

std::vector<std::u16string> valuesIn(std::u16string_view key) {
    std::shared_lock guard(lock);
    std::vector<std::u16string> names;
    if (const Key* found = root.find(key))
        for (const auto& [name, value] : found->values)
            names.push_back(name);
    return names;
}

}  // namespace platform::registry
