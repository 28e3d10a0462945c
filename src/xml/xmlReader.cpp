/*
 * Cuts a stream of characters into tokens and hands them to a consumer. Each round of parse tells
 * the kind of token from its opening characters, then looks for its end while the buffer fills,
 * then delivers and consumes it. m_st holds the kind of token under way and m_cnt how much of it
 * has been scanned; with _quote they let a later call go on amid a token when input was
 * incomplete. Start tags open a namespace scope, end tags close it, and the depth tells when the
 * document is over. Delivery writes terminators into the buffer itself.
 */
#include "xml/xmlReader.h"

#include <algorithm>
#include <utility>

#include "pal/portable/palLog.h"
#include "xml/xmlCharacters.h"

static constexpr LPCSTR kParse = "xmlReader::parse";
static constexpr DWORD kGrowth = 16384;

static bool EndsMarkupRun(WCHAR unit) { return unit == '>' || unit == '"' || unit == '\''; }

xmlReader::xmlReader(LPCWSTR sourceName, cmnStream* stream, xmlNamespaceTbl& namespaces, DWORD options, DWORD encoding,
                     DWORD bufferSize)
    : _options(options), _sourceName(sourceName), _scopes(namespaces), m_buf(bufferSize) {
    if (encoding == encodingUnknown && !cmnTranscode::sniffEncoding(stream, encoding))
        cmnErrorLog::Add(xmlReaderReport, xmlParseError, cmnErrorLog::modeRaise, "xmlReader::xmlReader",
                         "%ls: File encoding detection failed", sourceName);
    if (encoding == encodingUTF16)
        _stream = std::make_unique<cmnTranscodeUTF16>(stream, cmnStream::accessRead);
    else
        _stream = std::make_unique<cmnTranscodeUTF8>(stream, cmnStream::accessRead);
}

// Can be called again after incomplete or after a consumer's own stop, and then goes on where it
// left off. After a failure it must not be called, and after the end it answers goOn at once.
DWORD xmlReader::parse(xmlConsumer& consumer, void* context) {
    CMN_ASSERT(m_st != psAbort);
    if (m_st == psDone) return goOn;

    DWORD status = _begin() ? goOn : failed;
    while (status == goOn && m_st != psDone) {
        if (m_st == psNone) {
            status = _beginToken();
        } else if ((status = _demarkToken()) == goOn) {
            // The state is reset before the delivery, so that after a consumer stops the reading,
            // the next call begins at a fresh token. The characters are consumed only afterwards,
            // since the consumer gets pointers into the buffer.
            const State token = std::exchange(m_st, psNone);
            status = _deliverToken(token, consumer, context ? context : this);
            m_buf.consume(m_cnt);
        }
    }
    if (status == failed) m_st = psAbort;
    return status;
}

bool xmlReader::_begin() {
    if (!_stream->skipByteOrderMark()) {
        cmnErrorLog::Add(xmlReaderReport, xmlInternalError, cmnErrorLog::modeRecord, kParse,
                         "%ls: Error skipping byteorder mark.", _sourceName.c_str());
        return false;
    }
    // A resumed parse passes here too, and must not look for a prolog in the middle of the text.
    const bool amidDocument = (_options & elementBegun) || m_st != psNone;
    if (amidDocument || validateProlog()) return true;
    palLogWrite(palLogError, kParse, "%ls: Invalid xml prolog", _sourceName.c_str());
    return false;
}

// The XML declaration has to be the very first thing.
bool xmlReader::validateProlog() {
    _fill(6);  // a document shorter than that has no declaration
    const auto text = _held();
    const auto front = std::ranges::find_if_not(text, IsSpace);
    const WideView prolog(front, text.end());
    // Refuses leading space followed by <?xml and a space. Without leading space the declaration
    // is in place, and <?xml-stylesheet passes because its sixth character is a hyphen.
    if (front == text.begin() || prolog.size() < 6 || !prolog.starts_with(TEXT("<?xml")) || !Is(xmlSpace, prolog[5]))
        return true;
    cmnErrorLog::Add(xmlReaderReport, xmlParseError, cmnErrorLog::modeRecord, "xmlReader::validateProlog",
                     "%ls: Invalid prolog; whitespace before prolog.", _sourceName.c_str());
    return false;
}

DWORD xmlReader::_beginToken() {
    // Depth 1 is the scope around the document, so the outermost element has been closed. What
    // follows it is not read.
    if ((_options & elementBegun) && _scopes.getDepth() < 2) {
        m_st = psDone;
        return goOn;
    }
    DWORD status = goOn;
    if ((_options & ignoreData) || !(_options & elementBegun)) status = _consumeSpace();
    if (status == goOn) status = _bufferFill(4);  // the shortest end tag
    if (status != goOn) return status;

    const auto text = _held();
    if (text[0] != '<') {
        m_st = psData;
        m_cnt = 0;
        _hasReferences = false;
    } else if (text[1] != '!') {
        m_st = psMarkup;
        m_cnt = text[1] == '/' || text[1] == '?' ? 2 : 1;
        _quote = 0;
    } else if (text[2] == '-' && text[3] == '-') {
        m_st = psComment;
        m_cnt = 4;
    } else {
        // CDATA sections and document type declarations end up here as well and are refused.
        return report(kParse, "%ls[%u]: Comment parse error; sig: '%lc%lc%lc%lc'", text[0], text[1], text[2], text[3]);
    }
    return goOn;
}

DWORD xmlReader::_demarkToken() {
    CMN_ASSERT(m_buf.getFilled() >= m_cnt);
    return m_st == psMarkup ? demarkMarkup() : m_st == psData ? demarkData() : demarkComment();
}

// m_cnt and _quote carry the scan across refills. In <a b=">"> the quote at 5 makes the > at 6
// pass, the quote at 7 clears _quote, and the > at 8 ends the tag with m_cnt 9.
DWORD xmlReader::demarkMarkup() {
    for (;;) {
        if (const DWORD status = _bufferFill(m_cnt + 1); status != goOn) return status;
        const auto text = _held();
        auto at = text.begin() + m_cnt;
        for (;;) {
            at = _quote ? std::find(at, text.end(), _quote) : std::find_if(at, text.end(), EndsMarkupRun);
            if (at == text.end()) break;
            const WCHAR found = *at++;
            if (found == '>') {
                m_cnt = static_cast<DWORD>(at - text.begin());
                return goOn;
            }
            _quote = _quote ? 0 : found;
        }
        m_cnt = static_cast<DWORD>(text.size());
    }
}

DWORD xmlReader::demarkData() {
    for (;;) {
        if (const DWORD status = _bufferFill(m_cnt + 1); status != goOn) return status;
        const auto text = _held();
        for (auto at = text.begin() + m_cnt; at != text.end(); ++at) {
            if (*at == '<') {
                m_cnt = static_cast<DWORD>(at - text.begin());
                return goOn;
            }
            if (*at == '&') _hasReferences = true;
        }
        m_cnt = static_cast<DWORD>(text.size());
        // Unwanted data is dropped piece by piece, so a long text does not make the buffer grow.
        if (_options & ignoreData) m_buf.consume(std::exchange(m_cnt, 0));
    }
}

DWORD xmlReader::demarkComment() {
    for (;;) {
        // Three characters from m_cnt on are needed to recognize the close. For <!--a--> the scan
        // starts at 4, finds the close at 5 and ends with m_cnt 8.
        if (const DWORD status = _bufferFill(m_cnt + 3); status != goOn) return status;
        const auto text = _held();
        for (; m_cnt + 2 < text.size(); ++m_cnt) {
            const WCHAR* const at = &text[m_cnt];
            if (IsLineEnd(at[0])) ++_line;
            if (at[0] != '-' || at[1] != '-') continue;
            m_cnt += 3;
            // The truth value serves as the answer: true is goOn, false is failed.
            return at[2] == '>' || report("xmlReader::demarkComment",
                                          "%ls[%u]: Missing brace following comment close signature; sig: %lc%lc%lc",
                                          at[0], at[1], at[2]);
        }
        // The last two characters were not scanned and stay, since they may begin the close.
        if (_options & ignoreComments) m_buf.consume(std::exchange(m_cnt, 0));
    }
}

DWORD xmlReader::_deliverToken(State token, xmlConsumer& consumer, void* context) {
    WCHAR* const text = _held().data();
    if (token == psMarkup) {
        return text[1] == '/'   ? _deliverEnd(text, consumer, context)
               : text[1] == '?' ? _deliverInstruction(text, consumer, context)
                                : _deliverStart(text, consumer, context);
    }
    if (_options & (token == psData ? ignoreData : ignoreComments)) return goOn;

    // Expansion works on this copy, while m_cnt keeps the raw size that parse consumes.
    DWORD length = m_cnt;
    if (token == psData && _hasReferences && !_expandRefs(text, length))
        return goOn;  // a text with a reference that nobody knows is lost
    const DWORD answer =
        token == psData ? consumer.elementData(text, length, context) : consumer.comment(text, length, context);
    if (answer == failed)
        palLogWrite(palLogError, kParse, "%ls[%u]: Consumer failed on %s delivery; sz: %u", _sourceName.c_str(), _line,
                    token == psData ? "element data" : "comment", length);
    return answer;
}

DWORD xmlReader::_deliverStart(WCHAR* text, xmlConsumer& consumer, void* context) {
    const DWORD line = _line;
    // For <a/> m_cnt is 4 and last is the slash, which becomes the terminator; for <a> it is the
    // a, and the > behind it is overwritten.
    WCHAR* const last = text + m_cnt - 2;
    const bool isEmpty = *last == '/';
    last[isEmpty ? 0 : 1] = 0;

    // Opened before parsing, so that the declarations of the tag belong to it and go away with it.
    if (!_scopes.scopePush()) return _report(xmlInternalError, line, kParse, "%ls[%u]: Failed to push element scope");
    if (!parseElement(text + 1)) {
        palLogWrite(palLogError, kParse, "%ls[%u]: Failed to parse element", _sourceName.c_str(), line);
        return failed;
    }
    DWORD status =
        _answer(consumer.beginElement(_name, _declarations, _attributes, context), line, "element begin delivery");
    // An empty element has no end tag to close its scope, so that happens here, whether or not the
    // end is delivered. Another stop answer from beginElement still lets endElement run, and is
    // kept unless that fails.
    if (status != failed && isEmpty) {
        if (status != xmlConsumer::skipEnd) {
            const DWORD atEnd = _answer(consumer.endElement(_name, context), line, "element end delivery");
            if (status == goOn || atEnd == failed) status = atEnd;
        }
        _scopes.scopePop();
    }
    // Tells _beginToken that a depth below 2 now means the end. After a root of <a/> the next
    // round is done.
    if (status != failed) _options |= elementBegun;
    return status;
}

DWORD xmlReader::_deliverEnd(WCHAR* text, xmlConsumer& consumer, void* context) {
    const DWORD line = _line;
    text[m_cnt - 1] = 0;
    if (!parseElement(text + 2)) return _report(xmlParseError, line, kParse, "%ls[%u]: Failed to parse element close");
    if (!_declarations.empty())
        return _report(xmlParseError, line, kParse, "%ls[%u]: Cannot introduce namespaces at element close");
    if (_attributes.getCount() != 0)
        return _report(xmlParseError, line, kParse, "%ls[%u]: Element close cannot contain attributes");
    // Popping at depth 1 would take the scope that holds the first mapping of the document.
    if (_scopes.getDepth() < 2)  // no element is open
        return _report(xmlParseError, line, kParse, "%ls[%u]: Failed to pop element scope");
    const DWORD status = _answer(consumer.endElement(_name, context), line, "element end");
    // The scope outlasts the call of the consumer, and is closed whatever the answer.
    _scopes.scopePop();
    return status;
}

DWORD xmlReader::_deliverInstruction(WCHAR* text, xmlConsumer& consumer, void* context) {
    const DWORD line = _line;
    WCHAR* const mark = text + m_cnt - 2;
    // In <?> the mark would be the opening question mark itself, hence the length test.
    if (m_cnt < 4 || *mark != '?')
        return _report(xmlParseError, line, kParse, "%ls[%u]: Malformed processing instruction");
    if (_options & ignoreInstructions) return goOn;
    *mark = 0;
    if (!parseElement(text + 2))
        return _report(xmlParseError, line, kParse, "%ls[%u]: Failed to parse processing instruction");
    if (!_declarations.empty())
        return _report(xmlParseError, line, kParse, "%ls[%u]: Cannot define namespaces in processing instruction");
    return _answer(consumer.instruction(_name, _attributes, context), line, "instruction delivery");
}

// A consumer that fails has reported why; the log tells where.
DWORD xmlReader::_answer(DWORD answer, DWORD line, LPCSTR event) const {
    if (answer == failed)
        palLogWrite(palLogError, kParse, "%ls[%u]: Consumer failed on %s", _sourceName.c_str(), line, event);
    return answer;
}

WCHAR* xmlReader::_skipSpace(WCHAR* text, const WCHAR* end) {
    for (; text != end && IsSpace(*text); ++text) {
        // A carriage return is space but ends no line, so CR LF counts once.
        if (IsLineEnd(*text)) ++_line;
    }
    return text;
}

DWORD xmlReader::_consumeSpace() {
    for (;;) {
        if (const DWORD status = _bufferFill(1); status != goOn) return status;
        const auto text = _held();
        const WCHAR* const other = _skipSpace(text.data(), text.data() + text.size());
        m_buf.consume(static_cast<DWORD>(other - text.data()));
        if (m_buf.getFilled() > 0) return goOn;
    }
}

// Take the span anew after a fill, which may move the characters.
std::span<WCHAR> xmlReader::_held() const {
    WCHAR* text;
    const DWORD count = m_buf.getData(text);
    return {text, count};
}

DWORD xmlReader::_bufferFill(DWORD count) {
    constexpr LPCSTR kWhere = "xmlReader::_bufferFill";
    switch (_fill(count)) {
        case Fill::enough:
            return goOn;
        case Fill::waiting:
            // Not a failure: parse returns with the state of the token intact, and the caller may
            // try again when the stream has more.
            return incomplete;
        case Fill::ended:
            return report(kWhere, "%ls[%u]: Unexpected EOF reading from stream");
        case Fill::unreadable:
            return _report(xmlInputError, _line, kWhere, "%ls[%u]: Read from source stream failed; err: %u",
                           _stream->getError());
        case Fill::noMemory:
            break;
    }
    return _report(xmlResourceError, _line, kWhere, "%ls[%u]: Failed to increase maximum parse buffer size; sz: %u",
                   m_buf.getFilled() + m_buf.compact() + kGrowth);
}

// Sees to it that so many characters are held, from the first one of the current token on.
xmlReader::Fill xmlReader::_fill(DWORD count) {
    const DWORD held = m_buf.getFilled();
    if (held >= count) return Fill::enough;

    // One more than is missing: a character of two units does not come in halves.
    const DWORD missing = count - held + 1;
    // Compacting comes first and may make growth needless. Asking for at least as many characters
    // as are held lets a long token enlarge the buffer in ever larger steps; with 20000 held and
    // few missing, it asks for 20000 rather than kGrowth.
    if (m_buf.compact() < missing && !m_buf.grow(std::max({missing, held, kGrowth}))) return Fill::noMemory;

    WCHAR* space;
    const DWORD room = m_buf.getSpace(space) * sizeof(WCHAR);
    DWORD bytes = 0;
    const bool read = _stream->read(space, room, bytes);
    const DWORD filled = m_buf.fill(bytes / sizeof(WCHAR));  // what came before a failure does not come again
    if (!read) return Fill::unreadable;
    // Just one read is tried. What a short one brought stays in the buffer, and the stream tells
    // whether more can come.
    if (filled >= count) return Fill::enough;
    return _stream->isIncomplete() ? Fill::waiting : Fill::ended;
}
