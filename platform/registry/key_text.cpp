#include <algorithm>
#include <charconv>
#include <iterator>
#include <stdexcept>

#include "registry/key_tree.h"
#include "text/utf8.h"

namespace platform::registry {
namespace {

constexpr std::u16string_view kFirstLine = u"Windows Registry Editor Version 5.00";

class Reader {
  public:
    Reader(std::u16string_view text, Key& root) : _rest(text), _root(root) {}

    void readAll() {
        for (; !_rest.empty(); ++_line)
            readLine();
    }

  private:
    void readLine() {
        skipBlanks();
        const char16_t first = next();
        if (first == '[')
            readKey();
        else if (first == '@' || first == '"')
            readValue();
        else if (first != ';' && first != '\n' && first != '\0' && !_rest.starts_with(kFirstLine))
            refuse();
        takeLine();
    }

    void readKey() {
        std::u16string_view path = _rest.substr(1, _rest.find(u'\n') - 1);
        const size_t end = path.rfind(u']');
        if (end == path.npos) refuse();
        path = path.substr(0, end);
        _key = nullptr;
        if (path.starts_with(u'-'))
            _root.remove(path.substr(1));
        else
            _key = &_root.make(path);
    }

    void readValue() {
        std::u16string name;
        if (!take(u"@")) name = readQuoted();
        skipBlanks();
        if (!take(u"=") || !_key) refuse();
        skipBlanks();
        if (take(u"-"))
            _key->removeValue(name);
        else if (next() == '"')
            _key->set(name, Value::text(readQuoted()));
        else if (take(u"dword:"))
            _key->set(name, Value::number(readHex(8)));
        else if (take(u"hex:"))
            _key->set(name, {REG_BINARY, readBytes()});
        else if (take(u"hex(")) {
            const DWORD type = readHex(8);
            if (!take(u"):")) refuse();
            _key->set(name, {type, readBytes()});
        } else
            refuse();
    }

    // A text may go on over several lines.
    std::u16string readQuoted() {
        std::u16string text;
        for (_rest.remove_prefix(1); !take(u"\""); _rest.remove_prefix(1)) {
            if (next() == '\\') _rest.remove_prefix(1);
            if (_rest.empty()) refuse();
            if (next() == '\n') ++_line;
            text += next();
        }
        return text;
    }

    // Pairs of digits between commas; a backslash at the end of a line continues the list on the next.
    std::string readBytes() {
        std::string bytes;
        for (skipBlanks(); next() != '\n' && next() != '\0'; skipBlanks()) {
            if (take(u"\\")) {
                takeLine();
                ++_line;
            } else if (!take(u",")) {
                bytes += static_cast<char>(readHex(2));
            }
        }
        return bytes;
    }

    DWORD readHex(size_t digits) {
        std::string text;
        while (text.size() < digits && next() < 0x80 && isxdigit(next())) {
            text += static_cast<char>(next());
            _rest.remove_prefix(1);
        }
        DWORD number = 0;
        if (std::from_chars(text.data(), text.data() + text.size(), number, 16).ec != std::errc()) refuse();
        return number;
    }

    char16_t next() const { return _rest.empty() ? u'\0' : _rest[0]; }
    bool take(std::u16string_view expected) {
        if (!_rest.starts_with(expected)) return false;
        _rest.remove_prefix(expected.size());
        return true;
    }
    void skipBlanks() { _rest.remove_prefix(std::min(_rest.find_first_not_of(u" \t\r"), _rest.size())); }
    void takeLine() { _rest.remove_prefix(std::min(_rest.find(u'\n'), _rest.size() - 1) + 1); }

    [[noreturn]] void refuse() const {
        throw std::runtime_error("registry, line " + std::to_string(_line) + ": cannot read " +
                                 utf8(_rest.substr(0, _rest.find_first_of(u"\r\n"))));
    }

    std::u16string_view _rest;
    Key& _root;
    Key* _key = nullptr;  // the values that follow belong to it
    size_t _line = 1;
};

std::u16string quoted(std::u16string_view text) {
    std::u16string result = u"\"";
    for (char16_t unit : text) {
        if (unit == '"' || unit == '\\') result += u'\\';
        result += unit;
    }
    return result + u'"';
}

std::u16string hex(uint32_t number, int digits) {
    std::u16string text;
    for (int shift = 4 * (digits - 1); shift >= 0; shift -= 4)
        text += u"0123456789abcdef"[number >> shift & 15];
    return text;
}

// Lists of bytes are broken where Windows keeps its lines below 80 characters.
std::u16string folded(std::u16string_view line) {
    constexpr size_t kLongest = 78;
    std::u16string result;
    while (line.size() > kLongest) {
        const size_t end = line.rfind(u',', kLongest) + 1;
        if (end == 0) break;  // a long name stands alone
        result.append(line.substr(0, end)).append(u"\\\r\n  ");
        line.remove_prefix(end);
    }
    return result.append(line);
}

void formatKey(const Key& key, const std::u16string& path, std::u16string& text) {
    if (!key.values.empty() || key.keys.empty()) {
        text += u"\r\n[" + path + u"]\r\n";
        for (const auto& [name, value] : key.values) {
            const std::u16string start = (name.empty() ? u"@" : quoted(name)) + u"=";
            const std::u16string shown = describe(value);
            text += shown.starts_with(u"hex") ? folded(start + shown) : start + shown;
            text += u"\r\n";
        }
    }
    for (const auto& [name, below] : key.keys)
        formatKey(below, path.empty() ? name : path + u'\\' + name, text);
}

}  // namespace

void parseKeys(std::u16string_view text, Key& root) { Reader(text, root).readAll(); }

std::u16string formatKeys(const Key& root) {
    std::u16string text(kFirstLine);
    text += u"\r\n";
    for (const auto& [name, key] : root.keys)
        formatKey(key, name, text);
    return text;
}

std::u16string describe(const Value& value) {
    if (value.type == REG_DWORD && value.data.size() == sizeof(DWORD)) return u"dword:" + hex(value.asNumber(), 8);
    const std::u16string text = value.asText();
    const bool plain = std::ranges::none_of(text, [](char16_t unit) { return unit < ' '; });
    if (value.type == REG_SZ && plain && value == Value::text(text)) return quoted(text);
    std::u16string bytes =
        value.type == REG_BINARY ? u"hex:" : u"hex(" + hex(value.type, value.type < 16 ? 1 : 8) + u"):";
    for (const char byte : value.data)
        bytes += hex(static_cast<uint8_t>(byte), 2) + u',';
    if (bytes.ends_with(u',')) bytes.pop_back();
    return bytes;
}

}  // namespace platform::registry
