/*
 * Feeds documents to the XML reader and compares the events its consumer receives, the result of
 * parse and the reports in the error log. Most tests go through Reading, which reads one complete
 * document; others build the reader themselves to let bytes arrive in pieces, to answer events
 * with other codes, or to read without an active log. The recorder writes events as text: + and -
 * for begin and end of an element, quotes for data, ? for an instruction and # for a comment.
 */
#include "xml/xmlReader.h"

#include <gtest/gtest.h>

#include "arriving_stream.h"
#include "pal/portable/palLog.h"
#include "recorder.h"
#include "text/utf16.h"

namespace {

// One document from its first byte to the end of the reading, with an error log that collects the reports.
struct Reading {
    // The log is made active before the reader exists, so that no report is raised as an
    // exception. Stream, table and reader end with the constructor; events, result and report
    // texts stay for the test to compare.
    explicit Reading(std::string document, DWORD options = 0, DWORD bufferSize = 64) {
        cmnErrorLog::SetActive(&_log);
        ArrivingStream stream(std::move(document));
        stream.finish();
        xmlNamespaceTbl namespaces(xmlStandardNamespaces);
        xmlReader reader(TEXT("cfg"), &stream, namespaces, options, encodingUnknown, bufferSize);
        result = reader.parse(recorder, nullptr);
        reports = Texts(_log);
    }

    Recorder recorder;
    DWORD result;
    std::string reports;

  private:
    cmnErrorLog _log{20};
};

// The bytes carry no byte order mark unless the text itself begins with one.
std::string Utf16(std::string_view text) { return platform::utf16Bytes(platform::wide(text)); }

std::string Repeat(std::string_view text, int times) {
    std::string repeated;
    while (times-- > 0)
        repeated += text;
    return repeated;
}

}  // namespace

TEST(XmlReader, DeliversWhatADocumentHolds) {
    struct Row {
        const char* document;
        const char* events;
    };
    // A namespace stands in braces before a name, and a star lists the URI that the element itself
    // declares. White space is dropped before the document element, also in front of loose text,
    // but delivered inside it. Reading ends with the document element, so the unclosed <more> in
    // the second row does no harm.
    const Row rows[] = {
        {"<a/>", "+a -a"},
        {"<a>\n<b x='1' y=\"2\"></b>tail</a> <more>", "+a '\n' +b(x=1 y=2) -b 'tail' -a"},
        {"<?xml version=\"1.0\" encoding=\"UTF-8\" ?>\n<?go on='1'?><a><!-- - hi --></a>",
         "?xml(version=1.0 encoding=UTF-8) ?go(on=1) +a #<!-- - hi --> -a"},
        {"  \n loose <a/>", "'loose ' +a -a"},
        {"<a x = '>\"<' y='1'z=''/>", "+a(x=>\"< y=1 z=) -a"},
        {"<a>1 &lt; 2 &amp;&#65;&#x41;&#x1F5A8;</a>", "+a '1 < 2 &AA\xF0\x9F\x96\xA8' -a"},
        {"<a x='&quot;&apos;&gt;'/>", "+a(x=\"'>) -a"},
        {"<a></other>", "+a -other"},  // ends are not matched by name
        {"<a-1.b_ xml:lang='de'/>", "+a-1.b_({xml}lang=de) -a-1.b_"},

        // Declarations hold for the whole tag and what is inside, until an inner one hides them.
        {"<p:a p:x='1' y='2' xmlns:p='u1'/>", "+{u1}a*u1({u1}x=1 y=2) -{u1}a"},
        {"<a xmlns='u1'><b xmlns='u2' x='1'/><c/></a>", "+{u1}a*u1 +{u2}b*u2(x=1) -{u2}b +{u1}c -{u1}c -{u1}a"},
        {"<p:a xmlns:p='u1'><p:b xmlns:p='u2'/><p:c/></p:a>", "+{u1}a*u1 +{u2}b*u2 -{u2}b +{u1}c -{u1}c -{u1}a"},
        {"<a xmlns='u1'><b xmlns=''/></a>", "+{u1}a*u1 +{}b* -{}b -{u1}a"},
    };
    for (const Row& row : rows) {
        const Reading reading(row.document);
        EXPECT_EQ(reading.recorder.events, row.events) << row.document;
        EXPECT_EQ(reading.result, xmlReader::goOn) << row.document;
        EXPECT_EQ(reading.reports, "") << row.document;
    }
}

TEST(XmlReader, LeavesOutWhatTheOptionsIgnore) {
    const char* document = "<?go?><a> <!--c--> <b/>text</a>";
    EXPECT_EQ(Reading(document, xmlReader::ignoreData).recorder.events, "?go +a #<!--c--> +b -b -a");
    // An ignored comment still separates the text around it: the two blanks arrive as two events.
    EXPECT_EQ(Reading(document, xmlReader::ignoreComments).recorder.events, "?go +a ' ' ' ' +b -b 'text' -a");
    // The content of an ignored instruction is not parsed either; this one would not pass as a
    // list of attributes.
    EXPECT_EQ(Reading("<?anything goes, here?><a/>", xmlReader::ignoreInstructions).recorder.events, "+a -a");
}

TEST(XmlReader, SaysWhatIsWrongAndWhere) {
    struct Row {
        std::string document;
        const char* events;
        const char* reports;
    };
    // The number in brackets is a line counted from 1: two line breaks before <a> give 3, and the
    // pending one after it is not counted. A begin event is sent only when the whole tag has been
    // read, so a fault in the start tag leaves no event. One fault can leave two reports, the
    // cause first and then the step that failed.
    const Row rows[] = {
        {"\n<?xml version='1.0'?><a/>", "", "cfg: Invalid prolog; whitespace before prolog."},
        {"<!DOCTYPE a><a/>", "", "cfg[1]: Comment parse error; sig: '<!DO'"},
        {"<a><![CDATA[x]]></a>", "+a", "cfg[1]: Comment parse error; sig: '<![C'"},
        {"<a><!-- x -- y --></a>", "+a", "cfg[1]: Missing brace following comment close signature; sig: -- "},
        {"\n\n<a>\n", "+a", "cfg[3]: Unexpected EOF reading from stream"},
        {"<a x='1>", "", "cfg[1]: Unexpected EOF reading from stream"},
        {"<a\nx=1/>", "", "cfg[2]: Missing quote following attribute name assignment"},
        {"<a x/>", "", "cfg[1]: Missing assignment following attribute name"},
        {"<a 1='x'/>", "",
         "cfg[1]: Invalid starting character for XML name; '1'; cfg[1]: Failed to parse attribute name"},
        {"<a\xC3\xA9/>", "", "cfg[1]: Failed to parse element name"},
        {"<a x='&nbsp;'/>", "",
         "cfg[1]: Unrecognized entity reference sequence; seq: '&nbsp;'; "
         "cfg[1]: Failed to expand entity references in attribute value"},
        {"<p:a/>", "",
         "Failed to locate namespace in scope matching prefix; pfx: p; "
         "cfg[1]: Failed to resolve namespace for element; nm: a"},
        {"<a :b='1' xmlns='u'/>", "",
         "Failed to locate namespace in scope matching prefix; pfx: ; "
         "cfg[1]: Failed to resolve namespace for attribute; nm: b"},
        {"<a></a x='1'>", "+a", "cfg[1]: Element close cannot contain attributes"},
        {"<a></a xmlns='u'>", "+a", "cfg[1]: Cannot introduce namespaces at element close"},
        {"<?p xmlns:a='b'?><a/>", "", "cfg[1]: Cannot define namespaces in processing instruction"},
        {"<?p ><a/>", "", "cfg[1]: Malformed processing instruction"},
        {"<?><a/>", "", "cfg[1]: Malformed processing instruction"},
        {"<?xml encoding='latin-1'?><a/>", "?xml(encoding=latin-1)", "Unrecognized encoding; enc: latin-1"},
        // Nothing is open that could end, and no scope is left for what follows.
        {"</x><?p xmlns:a='b'?><a/>", "", "cfg[1]: Failed to pop element scope"},
    };
    for (const Row& row : rows) {
        const Reading reading(row.document);
        EXPECT_EQ(reading.recorder.events, row.events) << row.document;
        EXPECT_EQ(reading.reports, row.reports) << row.document;
        EXPECT_EQ(reading.result, xmlReader::failed) << row.document;
    }
}

TEST(XmlReader, DropsATextWithAnUnknownReferenceAndReadsOn) {
    // The whole text up to the next tag is lost, with the "x " before the reference, while the
    // same fault in an attribute value ends the reading. &#x110000; is one past the last Unicode
    // code point. &#4294967361; is 2^32 + 65, which would pass as the letter A if the number
    // wrapped at 32 bits.
    for (const char* reference :
         {"&nbsp;", "&AMP;", "&amp", "&#X41;", "&#;", "&#12", "&#1a;", "&#x110000;", "&#4294967361;", "&"}) {
        const Reading reading("<a>x " + std::string(reference) + "<b/>y</a>");
        EXPECT_EQ(reading.recorder.events, "+a +b -b 'y' -a") << reference;
        EXPECT_EQ(reading.result, xmlReader::goOn);
        EXPECT_NE(reading.reports, "");
    }
}

// At work no error log is active: then a report is an exception, except inside a tag, where it ends the reading
// quietly.
TEST(XmlReader, RaisesItsReportsWhenNobodyCollectsThem) {
    const auto read = [](std::string document) {
        ArrivingStream stream(std::move(document));
        stream.finish();
        xmlNamespaceTbl namespaces(xmlStandardNamespaces);
        Recorder recorder;
        return xmlReader(TEXT("cfg"), &stream, namespaces, 0, 0, 64).parse(recorder, nullptr);
    };
    // The missing quote is inside a tag, so the result is failed and nothing is thrown.
    EXPECT_EQ(read("<a>"
                   "<b x=1/></a>"),
              xmlReader::failed);
    EXPECT_THROW(read("<a>"), cmnException);
    EXPECT_THROW(read("<a>&nbsp;</a>"), cmnException);
    EXPECT_THROW(read(""), cmnException);
}

TEST(XmlReader, RecognisesTheEncoding) {
    const std::string text = "<?xml version=\"1.0\"?><a>Größe \xF0\x9F\x96\xA8</a>";
    const std::string events = "?xml(version=1.0) +a 'Größe \xF0\x9F\x96\xA8' -a";
    // Both encodings are tried with and without a byte order mark. The mark must not show up as
    // text in front of the declaration.
    for (const std::string& document : {text, "\xEF\xBB\xBF" + text, Utf16(text), "\xFF\xFE" + Utf16(text)})
        EXPECT_EQ(Reading(document).recorder.events, events) << document;
}

// Wherever the data happens to be cut, the next call goes on with the same token.
TEST(XmlReader, WaitsForAStreamThatIsNotComplete) {
    // Holds a mark, a comment with a line break, entity references and characters of two and four
    // bytes, so that the cuts fall inside each kind of token.
    const std::string document =
        "\xEF\xBB\xBF<?xml version='1.0'?><a xmlns:p='u'><!-- c\n --><p:b x='&gt;'/> caf\xC3\xA9 &amp; "
        "\xF0\x9F\x96\xA8</a>";
    const std::string events = Reading(document).recorder.events;
    for (const std::string& bytes : {document, Utf16(document)}) {
        // Odd steps also split the two-byte units of UTF-16, and the buffer size of 8 is smaller
        // than most of the tokens.
        for (size_t step = 1; step < 8; ++step) {
            ArrivingStream stream;
            xmlNamespaceTbl namespaces(xmlStandardNamespaces);
            const DWORD encoding = bytes == document ? encodingUTF8 : encodingUTF16;
            xmlReader reader(TEXT("cfg"), &stream, namespaces, 0, encoding, 8);
            Recorder recorder;
            // Each call comes before the next piece, the first one on an empty stream, so parse
            // must answer incomplete every time and keep what it has begun.
            for (size_t at = 0; at < bytes.size(); at += step) {
                ASSERT_EQ(reader.parse(recorder, nullptr), xmlReader::incomplete);
                stream.arrive(std::string_view(bytes).substr(at, step));
            }
            // The stream is never finished here: the end tag of the document element completes the
            // reading, not the end of the data.
            EXPECT_EQ(reader.parse(recorder, nullptr), xmlReader::goOn);
            EXPECT_EQ(reader.parse(recorder, nullptr), xmlReader::goOn);  // and stays at its end
            EXPECT_EQ(recorder.events, events) << "in steps of " << step;
        }
    }
}

// What looks like a late XML declaration is text when the reader stopped within a comment.
TEST(XmlReader, ContinuesWithinACommentThatItIgnores) {
    ArrivingStream stream("<!-- not:  ");
    xmlNamespaceTbl namespaces(xmlStandardNamespaces);
    xmlReader reader(TEXT("cfg"), &stream, namespaces, xmlReader::ignoreComments, encodingUTF8, 64);
    Recorder recorder;
    EXPECT_EQ(reader.parse(recorder, nullptr), xmlReader::incomplete);
    // The second piece starts with what would be a declaration, so the reader must remember across
    // calls that it is in a comment.
    stream.arrive("<?xml version='1.0'?> --><a/>");
    EXPECT_EQ(reader.parse(recorder, nullptr), xmlReader::goOn);
    EXPECT_EQ(recorder.events, "+a -a");
}

TEST(XmlReader, TakesTokensThatOutgrowItsBuffer) {
    std::string attributes, listed;
    // The forty attributes make 310 characters in one tag, against a buffer size of 64.
    for (int index = 0; index < 40; ++index) {
        attributes += " a" + std::to_string(index) + "='v'";
        listed += (index ? " a" : "a") + std::to_string(index) + "=v";
    }
    EXPECT_EQ(Reading("<r" + attributes + "/>").recorder.events, "+r(" + listed + ") -r");

    // The character of two units falls on every place of the buffer, also on its last one.
    for (int length = 50; length < 70; ++length) {
        // The repeated character takes four bytes in UTF-8 and two units in UTF-16, so the text
        // has over 40000 units and is still expected as one event.
        const std::string text = Repeat("x", length) + Repeat("\xF0\x9F\x96\xA8", 20000);
        const Reading reading("<a>" + text + "</a>");
        EXPECT_EQ(reading.recorder.events, "+a '" + text + "' -a") << length;
    }
}

TEST(XmlReader, StopsWhenTheConsumerSaysSo) {
    struct Row {
        std::map<std::string, DWORD> answers;
        const char* events;
        DWORD result;
    };
    // Answers 0 and 2 to the begin of b stop at once. With 7 the end of b is still delivered, and
    // 7 stays the result even if that end answers 9.
    const Row rows[] = {
        {{{"+b", 0}}, "+a +b", 0},           {{{"+b", 2}}, "+a +b", 2},  // without its end
        {{{"+b", 7}}, "+a +b -b", 7},        {{{"+b", 7}, {"-b", 9}}, "+a +b -b", 7},
        {{{"-b", 9}}, "+a +b -b", 9},        {{{"'x'", 5}}, "+a +b -b 'x'", 5},
        {{{"-a", 5}}, "+a +b -b 'x' -a", 5},
    };
    for (const Row& row : rows) {
        ArrivingStream stream("<a><b/>x</a>");
        stream.finish();
        xmlNamespaceTbl namespaces(xmlStandardNamespaces);
        xmlReader reader(TEXT("cfg"), &stream, namespaces, 0, 0, 64);
        Recorder recorder;
        recorder.answers = row.answers;
        EXPECT_EQ(reader.parse(recorder, nullptr), row.result);
        EXPECT_EQ(recorder.events, row.events);
        // A failed reading is not resumed. After the other answers the same reader must deliver
        // the rest; only the tail of the events is compared, as the stops lie at different places.
        if (row.result == xmlReader::failed) continue;
        recorder.answers.clear();  // it can go on where it stopped
        EXPECT_EQ(reader.parse(recorder, nullptr), xmlReader::goOn);
        EXPECT_TRUE(recorder.events.ends_with("'x' -a")) << recorder.events;
    }
}

TEST(XmlReader, LogsWhatTheConsumerRefused) {
    platform::Machine machine;
    machine.write("C:\\Temp\\keep", "");
    palLogInitialize();
    // The size of the comment counts its signs: <!--c--> has 8 characters. The end of the empty
    // element b is logged with other words than the end of a, which has its own end tag.
    const std::pair<const char*, const char*> rows[] = {
        {"?p", "instruction delivery"}, {"+a", "element begin delivery"},        {"#", "comment delivery; sz: 8"},
        {"-b", "element end delivery"}, {"'t'", "element data delivery; sz: 1"}, {"-a", "element end"},
    };
    for (const auto& [event, refused] : rows) {
        palLogContext* log = palLogOpen(nullptr, nullptr, nullptr);
        palLogReset(log);
        ArrivingStream stream("<?p?>\n<a><!--c--><b/>t</a>");
        stream.finish();
        xmlNamespaceTbl namespaces(xmlStandardNamespaces);
        Recorder recorder;
        recorder.answers = {{event, xmlConsumer::failed}};
        EXPECT_EQ(xmlReader(TEXT("cfg"), &stream, namespaces, 0, 0, 64).parse(recorder, nullptr), xmlReader::failed);
        palLogClose(log);
        // The instruction is on the first line, all else follows the line break. The std::string
        // makes this a comparison of text and not of pointers.
        const std::string line = event == std::string("?p") ? "1" : "2";
        const std::string text = machine.read("C:\\Temp\\palLog.txt");
        EXPECT_TRUE(text.ends_with("xmlReader::parse: cfg[" + line + "]: Consumer failed on " + refused + "\r\n"))
            << text;
    }
}

TEST(XmlReader, LosesNothingToAReadThatFailsOnce) {
    struct Faltering : ArrivingStream {
        using ArrivingStream::ArrivingStream;
        // The second call returns false without touching the stream, so its bytes are still there
        // for the next call.
        bool read(void* destination, DWORD size, DWORD& count) override {
            return ++reads != 2 && ArrivingStream::read(destination, size, count);
        }
        int reads = 0;
    } stream("<a>" + Repeat("<b/>", 1100) + "</a>");
    stream.finish();
    xmlNamespaceTbl namespaces(xmlStandardNamespaces);
    Recorder recorder;
    // Parse is called just once, so the reader itself has to come back to the stream after the
    // failed read.
    EXPECT_EQ(xmlReader(TEXT("cfg"), &stream, namespaces, 0, encodingUTF8, 8192).parse(recorder, nullptr),
              xmlReader::goOn);
    // Compared inside EXPECT_TRUE, so that a failure does not print thousands of characters.
    EXPECT_TRUE(recorder.events == "+a" + Repeat(" +b -b", 1100) + " -a");
}
