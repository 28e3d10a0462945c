// The inside of a tag or processing instruction, which lies terminated in the reader's buffer and is taken apart there.
#include <algorithm>

#include "xml/xmlCharacters.h"
#include "xml/xmlEntities.h"
#include "xml/xmlReader.h"

static constexpr LPCSTR kParseElement = "xmlReader::parseElement";

bool xmlReader::parseElement(WCHAR* text) {
    try {
        return _parseTag(text);
    } catch (const cmnException&) {
        return false;
    } catch (const std::exception& failure) {
        return _report(xmlInternalError, _line, kParseElement, "%ls[%u]: Exception - %s", failure.what());
    }
}

// Names are resolved at the end: a tag's declarations hold for the whole tag, also for what stands before them.
bool xmlReader::_parseTag(WCHAR* at) {
    _declarations.clear();
    _attributes.clear();
    _rawAttributes.clear();

    RawName element;
    at = _skipSpace(at);
    if (!_parseName(at, element) || (*at && !IsSpace(*at)))
        return report(kParseElement, "%ls[%u]: Failed to parse element name");
    WCHAR* const nameEnd = at;
    at = _skipSpace(at);
    *nameEnd = 0;

    while (*at) {
        RawAttribute attribute;
        if (!_parseAttribute(at, attribute)) return false;
        if (!SameText(attribute.prefix, TEXT("xmlns"))) {
            _rawAttributes.push_back(attribute);
        } else if (const LPCWSTR prefix = attribute.local == attribute.prefix ? nullptr : attribute.local;
                   const xmlNamespace* ns = _scopes.addMap(prefix, attribute.value)) {
            _declarations.push_back(ns);
        } else {
            return report(kParseElement, "%ls[%u]: Failed to add new namespace to namespace tables; pfx: %ls", prefix);
        }
        at = _skipSpace(at);
    }
    return _resolve(element);
}

bool xmlReader::_parseAttribute(WCHAR*& at, RawAttribute& attribute) {
    if (!_parseName(at, attribute)) return report(kParseElement, "%ls[%u]: Failed to parse attribute name");
    WCHAR* const nameEnd = at;
    at = _skipSpace(at);
    if (*at != '=') return report(kParseElement, "%ls[%u]: Missing assignment following attribute name");
    at = _skipSpace(at + 1);
    const WCHAR quote = *at;
    if (quote != '"' && quote != '\'')
        return report(kParseElement, "%ls[%u]: Missing quote following attribute name assignment");
    *nameEnd = 0;

    attribute.value = ++at;
    bool hasReferences = false;
    if (!_parseQuoted(at, quote, hasReferences))
        return report(kParseElement, "%ls[%u]: Failed to parse quoted attribute value");
    DWORD length = static_cast<DWORD>(at - attribute.value);
    if (hasReferences && !_expandRefs(attribute.value, length))
        return report(kParseElement, "%ls[%u]: Failed to expand entity references in attribute value");
    attribute.value[length] = 0;
    ++at;
    return true;
}

// Moves on to the closing quote; false when there is none.
bool xmlReader::_parseQuoted(WCHAR*& at, WCHAR quote, bool& hasReferences) {
    for (; *at != quote; ++at) {
        if (*at > '\'') continue;  // neither a quote nor anything else that counts
        if (!*at) return false;
        hasReferences |= *at == '&';
    }
    return true;
}

// Stops at the first character that belongs to no name. Colons become terminators: the prefix ends at the first one,
// the local name begins after the last.
bool xmlReader::_parseName(WCHAR*& at, RawName& name) {
    if (!Is(xmlNameStart, *at))
        return report("xmlReader::_parseName", "%ls[%u]: Invalid starting character for XML name; '%lc'", *at);
    name.prefix = name.local = at;
    for (;;) {
        while (Is(xmlNamePart, *at))
            ++at;
        if (*at != ':') return true;
        *at++ = 0;
        name.local = at;
    }
}

bool xmlReader::_resolve(const RawName& element) {
    if (!_scopes.resolve(element.prefix, element.local, _name, true, false))
        return report(kParseElement, "%ls[%u]: Failed to resolve namespace for element; nm: %ls", element.local);
    for (const RawAttribute& raw : _rawAttributes) {
        xmlName_t name;
        if (raw.prefix != raw.local) {
            // "xml:lang" and its like need no declaration.
            if (SameText(raw.prefix, TEXT("xml")) && !_scopes.findNamespace(raw.prefix))
                _scopes.addMap(raw.prefix, TEXT("xml"));
            if (!_scopes.resolve(raw.prefix, raw.local, name, false, false))
                return report(kParseElement, "%ls[%u]: Failed to resolve namespace for attribute; nm: %ls", raw.local);
        }
        if (!_attributes.add(raw.local, name.getNamespace(), raw.value, false, false))
            return report(kParseElement, "%ls[%u]: Failed to add attribute to attribute array");
    }
    return true;
}

namespace {

// What a reference stands for, and how long it is; no length when it stands for nothing.
struct Reference {
    size_t length = 0;
    DWORD character = 0;
};

Reference ReadEntity(WideView text) {
    for (const xmlEntity& entity : xmlEntities) {
        if (text.starts_with(entity.reference)) return {entity.reference.size(), entity.character};
    }
    return {};
}

// "&#65;" or "&#x41;". No digits at all after the "x" give 0.
Reference ReadCharacterCode(WideView text) {
    constexpr DWORD kBeyondUnicode = 0x110000;
    const bool isHexadecimal = text.size() > 2 && text[2] == 'x';
    const DWORD base = isHexadecimal ? 16 : 10;
    DWORD character = 0;
    size_t at = isHexadecimal ? 3 : 2;
    for (; at < text.size(); ++at) {
        const DWORD digit = DigitValue(text[at]);
        if (digit >= base) break;
        character = std::min(character * base + digit, kBeyondUnicode);
    }
    if (at == 2 || at == text.size() || text[at] != ';' || character == kBeyondUnicode) return {};
    return {at + 1, character};
}

}  // namespace

// What a reference stands for is never longer than the reference, so the text shrinks in its place.
bool xmlReader::_expandRefs(WCHAR* text, DWORD& length) {
    const WCHAR* const end = text + length;
    const WCHAR* from = std::find<const WCHAR*>(text, end, '&');
    WCHAR* to = text + (from - text);
    while (from != end) {
        const WideView rest(from, end - from);
        const bool isCode = rest.size() > 1 && rest[1] == '#';
        const Reference reference = isCode ? ReadCharacterCode(rest) : ReadEntity(rest);
        if (reference.length == 0)
            return report("xmlReader::_expandRefs",
                          isCode ? "%ls[%u]: Unrecognized literal code sequence; seq: '%ls'"
                                 : "%ls[%u]: Unrecognized entity reference sequence; seq: '%ls'",
                          WideText(rest).c_str());
        to += TranscodeUTF32toUTF16(reference.character, to);
        from += reference.length;
        const WCHAR* const next = std::find(from, end, '&');
        to = std::copy(from, next, to);
        from = next;
    }
    length = static_cast<DWORD>(to - text);
    return true;
}
