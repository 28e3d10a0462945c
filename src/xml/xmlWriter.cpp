#include "xml/xmlWriter.h"

#include <algorithm>

#include "pal/portable/palLog.h"
#include "xml/xmlEntities.h"
#include "xml/xmlReport.h"

namespace {

template <typename... Arguments>
bool Fail(LPCSTR where, LPCSTR format, const Arguments&... arguments) {
    palLogWrite(palLogError, where, format, arguments...);
    return false;
}

constexpr LPCSTR kEndElement = "xmlWriter::endElement";

DWORD Bytes(size_t length) { return static_cast<DWORD>(length * sizeof(WCHAR)); }

}  // namespace

xmlWriter::xmlWriter(cmnStream* stream, DWORD encoding, const xmlNamespaceTbl& namespaces, bool indent,
                     bool byteOrderMark)
    : _indent(indent), _namespaces(namespaces), _map(namespaces), _text(4096) {
    constexpr LPCSTR kWhere = "xmlWriter::xmlWriter";
    if (encoding == encodingUTF8)
        _transcoder = std::make_unique<cmnTranscodeUTF8>(stream, cmnStream::accessWrite);
    else if (encoding == encodingUTF16)
        _transcoder = std::make_unique<cmnTranscodeUTF16>(stream, cmnStream::accessWrite);
    else
        throw cmnException(kWhere, "Invalid encoding; uCode: %u", encoding);
    if (byteOrderMark && !_write(TEXT("\uFEFF")))
        throw cmnException(kWhere, "Failed to write byte order mark for encoding; code: %u", encoding);
}

xmlWriter::~xmlWriter() { end(); }

bool xmlWriter::addDeclaration() {
    _newText().appendFormat(TEXT("<?xml %ls=\"1.0\" %ls=\"%ls\"?>\n"), TEXT("version"), TEXT("encoding"),
                            _transcoder->getEncodingName());
    return _writeText() ||
           Fail("xmlWriter::addDeclaration", "Failed to write declaration string to stream; sz: %u, err: %d",
                Bytes(_text.length()), _transcoder->getError());
}

bool xmlWriter::addComment(LPCWSTR text) {
    constexpr LPCSTR kWhere = "xmlWriter::addComment";
    if (_startTagOpen && !completeStart(false, _indent)) return Fail(kWhere, "Could not close dangling element start");
    if (_indent && !indent(_map.getDepth())) return Fail(kWhere, "Could not indent for comment");
    return Attempt(
        [&] {
            _newText().appendFormat(TEXT("<!-- %ls -->\n"), text);
            return _writeText() || Fail(kWhere, "Failed to write comment to stream; sz: %u, err: %d",
                                        Bytes(_text.length()), _transcoder->getError());
        },
        [&](const std::exception&) { return Fail(kWhere, "Failed to format comment string"); });
}

bool xmlWriter::beginElement(LPCWSTR name, const xmlNamespace* ns, const xmlDeclarations* declarations,
                             const xmlAttributes* attributes) {
    constexpr LPCSTR kWhere = "xmlWriter::beginElement";
    const bool closed = !_startTagOpen || completeStart(false, _indent);
    if (!_map.scopePush())
        return Fail(kWhere, "Failed to push down name scope; nm: %ls, depth: %d", name, _map.getDepth());
    _hasData = false;
    return Attempt(
        [&] {
            // An element that cannot be written has its scope and its prefixes too: endElement relies on them.
            xmlDeclarations unmapped;
            if (declarations && !_mapNamespaces(*declarations, unmapped)) return false;
            if (!closed) return Fail(kWhere, "Could not close dangling start");
            if (_indent && !indent(_map.getDepth() - 1))
                return Fail(kWhere, "Could not indent to element start; nm: %ls", name);
            return _writeStart(name, ns, unmapped) && (!attributes || _writeAttributes(*attributes));
        },
        [&](const std::exception& failure) { return Fail(kWhere, "Exception - %s", failure.what()); });
}

// Gives each namespace that has no prefix yet one for this element and everything inside.
bool xmlWriter::_mapNamespaces(const xmlDeclarations& declarations, xmlDeclarations& unmapped) {
    for (const xmlNamespace* ns : declarations) {
        if (_map.isMapped(*ns)) continue;
        WCHAR buffer[16];
        const LPCWSTR prefix = xmlNamespaceTbl::makePrefix(_namespaces, *ns, buffer, std::size(buffer));
        if (!prefix || !_map.addMap(prefix, *ns))
            return Fail("xmlWriter::beginElement", "Failed to create mapping for namespace; pfx: %ls, uri: %ls", prefix,
                        ns->getUri());
        unmapped.push_back(ns);
    }
    return true;
}

bool xmlWriter::_writeStart(LPCWSTR name, const xmlNamespace* ns, const xmlDeclarations& declarations) {
    _startTagOpen = true;
    _newText().append('<');
    _appendName(name, ns);
    for (const xmlNamespace* declared : declarations) {
        _text.append(' ');
        declared->writeDeclaration(_text, _map);
    }
    return _writeText() ||
           Fail("xmlWriter::beginElement", "Failed to write element opening to stream; nm: %ls, err: %d", name,
                _transcoder->getError());
}

bool xmlWriter::_writeAttributes(const xmlAttributes& attributes) {
    for (DWORD index = 0; index < attributes.getCount(); ++index) {
        const xmlAttribute_t& attribute = attributes.getAt(index);
        _newText().append(' ');
        attribute.writeQualified(_text, _map);
        _text.append(TEXT("=\""));
        AppendEscaped(_text, attribute.getValue());
        _text.append('"');
        if (!_writeText())
            return Fail("xmlWriter::beginElement", "Failed to write element attribute to stream; err: %d",
                        _transcoder->getError());
    }
    return true;
}

bool xmlWriter::elementData(LPCWSTR text, DWORD length) {
    constexpr LPCSTR kWhere = "xmlWriter::elementData";
    const bool closed =
        !_startTagOpen || completeStart(false, false) || Fail(kWhere, "Could not close dangling element start");
    _hasData = true;
    return closed && (_write({text, length}) || Fail(kWhere, "Could not write element data; sz: %u", length));
}

bool xmlWriter::endElement(LPCWSTR name, const xmlNamespace* ns) {
    const bool written = _startTagOpen
                             ? completeStart(true, _indent) ||
                                   Fail(kEndElement, "Could not write immediate close for element; nm: %ls", name)
                             : _writeEnd(name, ns);
    _hasData = false;
    _map.scopePop();
    return written;
}

bool xmlWriter::_writeEnd(LPCWSTR name, const xmlNamespace* ns) {
    if (!_hasData && _indent && !indent(_map.getDepth() - 1))
        return Fail(kEndElement, "Could not indent to ending statement; nm: %ls", name);
    return Attempt(
        [&] {
            _newText().append(TEXT("</"));
            _appendName(name, ns);
            _text.append(_indent ? TEXT(">\n") : TEXT(">"));
            return _writeText() || Fail(kEndElement, "Failed to write formatted data; sz: %d, err: %d",
                                        Bytes(_text.length()), _transcoder->getError());
        },
        [&](const std::exception&) { return Fail(kEndElement, "Failed to format element close; nm: %ls", name); });
}

bool xmlWriter::flush() {
    constexpr LPCSTR kWhere = "xmlWriter::flush";
    if (_startTagOpen && !completeStart(false, _indent)) return Fail(kWhere, "Could not complete dangling start");
    return _transcoder->flush() || Fail(kWhere, "Flush of output stream failed; err: %d", _transcoder->getError());
}

bool xmlWriter::end() {
    if (!_transcoder) return true;
    const bool closed = _transcoder->close() ||
                        Fail("xmlWriter::end", "Failed to close transcoding stream; err: %u", _transcoder->getError());
    _transcoder.reset();
    return closed;
}

bool xmlWriter::completeStart(bool isEmpty, bool newLine) {
    _startTagOpen = false;
    const WideView close = isEmpty ? TEXT(" />\n") : TEXT(">\n");
    return _write(close.substr(0, close.size() - !newLine)) ||
           Fail("xmlWriter::completeStart", "Could not write close for element; err: %d", _transcoder->getError());
}

bool xmlWriter::indent(DWORD level) {
    constexpr LPCSTR kWhere = "xmlWriter::indent";
    level = std::min<DWORD>(level, 16);
    if (level == 0) return true;
    return Attempt(
        [&] {
            _newText().append('\t', level);
            return _writeText() ||
                   Fail(kWhere, "Failed to write indent data; sz: %u, err: %d", Bytes(level), _transcoder->getError());
        },
        [&](const std::exception&) { return Fail(kWhere, "Failed to format indent; cnt: %u", level); });
}

cmnString& xmlWriter::_newText() {
    _text.removeBack(_text.length());
    return _text;
}

void xmlWriter::_appendName(LPCWSTR name, const xmlNamespace* ns) {
    xmlName_t qualified;
    qualified.init(name, ns, false);
    qualified.writeQualified(_text, _map);
}

// A text that ends within a character is not taken whole, and so it is a failure.
bool xmlWriter::_write(WideView text) {
    DWORD count = 0;
    return _transcoder->writeText(text.data(), Bytes(text.size()), count) && count == Bytes(text.size());
}
