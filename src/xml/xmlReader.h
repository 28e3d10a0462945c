// Reads an XML document from a stream and delivers it piece by piece, without building a tree. It takes what printer
// descriptions are made of: elements, namespaces, text, comments and processing instructions. A document type or a
// CDATA section ends the reading.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "cmn/cmnBuffer.h"
#include "cmn/cmnTranscode.h"
#include "xml/xmlConsumer.h"
#include "xml/xmlReport.h"

class xmlReader {
  public:
    enum Option : DWORD {
        elementBegun = 0x1,  // the reader's own mark
        ignoreData = 0x2,
        ignoreComments = 0x4,
        ignoreInstructions = 0x8,
    };

    // What parse returns, besides the values with which a consumer stops it.
    enum Status : DWORD { failed = xmlConsumer::failed, goOn = xmlConsumer::goOn, incomplete = 3 };

    // Stream and namespaces stay the caller's and outlive the reader. Encoding 0 is detected. The buffer, in
    // characters, grows only when a single tag or text does not fit.
    xmlReader(LPCWSTR sourceName, cmnStream* stream, xmlNamespaceTbl& namespaces, DWORD options, DWORD encoding,
              DWORD bufferSize);

    // Reads up to the end of the document element and returns goOn. After incomplete the next call continues where this
    // one stopped; after failed the reader is of no more use. A null context stands for the reader.
    DWORD parse(xmlConsumer& consumer, void* context);

    // Reports a parse error at the current line; the format begins with "%ls[%u]: " for source and line. Returns false,
    // with which the operation that failed can end.
    template <typename... Arguments>
    bool report(LPCSTR where, LPCSTR format, const Arguments&... arguments) const {
        return _report(xmlParseError, _line, where, format, arguments...);
    }

  private:
    enum State : DWORD { psNone, psDone, psAbort, psMarkup, psData, psComment };

    // A name or attribute as it stands in the tag. Without a prefix both parts begin at the same place.
    struct RawName {
        WCHAR* prefix;
        WCHAR* local;
    };
    struct RawAttribute : RawName {
        WCHAR* value;
    };

    bool _begin();
    bool validateProlog();
    DWORD _beginToken();

    // These find the end of the token at the front of the buffer and leave its length in m_cnt.
    DWORD _demarkToken();
    DWORD demarkMarkup();
    DWORD demarkData();
    DWORD demarkComment();

    DWORD _deliverToken(State token, xmlConsumer& consumer, void* context);
    DWORD _deliverStart(WCHAR* text, xmlConsumer& consumer, void* context);
    DWORD _deliverEnd(WCHAR* text, xmlConsumer& consumer, void* context);
    DWORD _deliverInstruction(WCHAR* text, xmlConsumer& consumer, void* context);
    DWORD _answer(DWORD answer, DWORD line, LPCSTR event) const;

    // Takes the inside of a tag apart, in place and terminated, into _name, _declarations and _attributes.
    bool parseElement(WCHAR* text);
    bool _parseTag(WCHAR* at);
    bool _resolve(const RawName& element);
    bool _parseAttribute(WCHAR*& at, RawAttribute& attribute);
    bool _parseName(WCHAR*& at, RawName& name);
    static bool _parseQuoted(WCHAR*& at, WCHAR quote, bool& hasReferences);
    bool _expandRefs(WCHAR* text, DWORD& length);

    WCHAR* _skipSpace(WCHAR* text, const WCHAR* end = nullptr);
    DWORD _consumeSpace();

    std::span<WCHAR> _held() const;  // the current token and what was read beyond it
    enum class Fill { enough, waiting, ended, unreadable, noMemory };
    Fill _fill(DWORD count);
    DWORD _bufferFill(DWORD count);  // reports what _fill only tells

    template <typename... Arguments>
    bool _report(xmlReportCategory category, DWORD line, LPCSTR where, LPCSTR format,
                 const Arguments&... arguments) const {
        cmnErrorLog::Add(xmlReaderReport, category, cmnErrorLog::modeRecord, where, format, _sourceName.c_str(), line,
                         arguments...);
        return false;
    }

    DWORD _options;
    WideText _sourceName;
    State m_st = psNone;
    std::unique_ptr<cmnTranscode> _stream;
    xmlNamespaceHash _scopes;
    cmnBuffer<WCHAR> m_buf;
    WCHAR _quote = 0;             // open in the markup that is being scanned
    bool _hasReferences = false;  // seen in the text that is being scanned
    DWORD _line = 1;
    DWORD m_cnt = 0;  // characters of the current token scanned so far

    // The tag that is being delivered; kept from one to the next, so that reading an element allocates nothing.
    xmlName_t _name;
    xmlDeclarations _declarations;
    xmlAttributes _attributes{32};
    std::vector<RawAttribute> _rawAttributes;
};
