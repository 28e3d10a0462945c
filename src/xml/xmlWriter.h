// Writes an XML document to a stream, element by element, and finds the prefixes of its namespaces itself. The caller
// ends each element as it began it, and uses only namespaces that the element or one around it declares.
#pragma once

#include <memory>

#include "cmn/cmnString.h"
#include "cmn/cmnTranscode.h"
#include "xml/xmlName.h"
#include "xml/xmlNamespace.h"

class xmlWriter {
  public:
    // The encoding is encodingUTF8 or encodingUTF16; any other one raises cmnException, as does a byte-order mark that
    // cannot be written.
    xmlWriter(cmnStream* stream, DWORD encoding, const xmlNamespaceTbl& namespaces, bool indent, bool byteOrderMark);
    ~xmlWriter();

    bool addDeclaration();
    bool addComment(LPCWSTR text);
    // Declarations and attributes may be null.
    bool beginElement(LPCWSTR name, const xmlNamespace* ns, const xmlDeclarations* declarations,
                      const xmlAttributes* attributes);
    bool elementData(LPCWSTR text, DWORD length);  // written as it is: the caller escapes what needs it
    bool endElement(LPCWSTR name, const xmlNamespace* ns);

    bool flush();
    // Hands everything over and gives the stream back. Nothing can be written afterwards.
    bool end();

  private:
    bool completeStart(bool isEmpty, bool newLine);
    bool indent(DWORD level);

    bool _mapNamespaces(const xmlDeclarations& declarations, xmlDeclarations& unmapped);
    bool _writeStart(LPCWSTR name, const xmlNamespace* ns, const xmlDeclarations& declarations);
    bool _writeAttributes(const xmlAttributes& attributes);
    bool _writeEnd(LPCWSTR name, const xmlNamespace* ns);

    // A piece of the document is composed in _text and written at once.
    cmnString& _newText();
    void _appendName(LPCWSTR name, const xmlNamespace* ns);
    bool _writeText() { return _write({_text.text(), _text.length()}); }
    bool _write(WideView text);

    const bool _indent;
    bool _startTagOpen = false;  // it still lacks its ">" or " />"
    bool _hasData = false;       // text was written since the last tag
    std::unique_ptr<cmnTranscode> _transcoder;
    const xmlNamespaceTbl& _namespaces;
    xmlNamespaceMap _map;
    cmnString _text;
};
