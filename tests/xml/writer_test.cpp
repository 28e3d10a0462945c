/*
 * Checks the XML writer by writing small documents into memory and comparing the bytes, or by
 * reading them back and comparing the events. A Document bundles the memory, the stream over it,
 * the namespace table and the writer. A test makes its calls on the writer and then asks for the
 * text, which first ends the writer, so that comes last. The later tests give the writer bad input
 * or too little room and look at what its calls return instead of at the text.
 */
#include "xml/xmlWriter.h"

#include <gtest/gtest.h>

#include "cmn/cmnStreamMem.h"
#include "recorder.h"
#include "xml/xmlReader.h"

namespace {

// A document in the making: a block of memory, a writer on it, and one namespace besides the standard ones.
struct Document {
    explicit Document(bool indent = false, DWORD encoding = encodingUTF8, bool byteOrderMark = false,
                      size_t room = 4096)
        : bytes(room, '\0'),
          stream(bytes.data(), room, cmnStream::accessWrite),
          writer(&stream, encoding, namespaces, indent, byteOrderMark) {}

    // The writer holds output back, so it has to end before the stream's offset tells the length.
    // The cut drops the unused zero bytes of the block.
    std::string text() {
        EXPECT_TRUE(writer.end());
        return bytes.substr(0, stream.getOffset());
    }

    // Members are initialised in the order they stand here, whatever the constructor's list says:
    // press needs the table, the stream needs the block, and the writer needs both stream and
    // table.
    xmlNamespaceTbl namespaces{xmlStandardNamespaces};
    const xmlNamespace* press = namespaces.add(TEXT("u?a&b"));
    // The stream writes through a pointer into this string, so it must not be resized or
    // reassigned while the stream is in use.
    std::string bytes;
    cmnStreamMem stream;
    xmlWriter writer;
};

// Covers an element with text, a comment and an empty element below one root, with a "<" in the
// attribute that has to come out as &lt;.
void WriteSmallDocument(xmlWriter& writer) {
    xmlAttributes attributes(1);
    attributes.add(TEXT("a"), nullptr, TEXT("x<y"), false, false);
    EXPECT_TRUE(writer.addDeclaration());
    EXPECT_TRUE(writer.beginElement(TEXT("root"), nullptr, nullptr, nullptr));
    EXPECT_TRUE(writer.beginElement(TEXT("child"), nullptr, nullptr, &attributes));
    EXPECT_TRUE(writer.elementData(TEXT("t"), 1));
    EXPECT_TRUE(writer.endElement(TEXT("child"), nullptr));
    EXPECT_TRUE(writer.addComment(TEXT("c")));
    EXPECT_TRUE(writer.beginElement(TEXT("e"), nullptr, nullptr, nullptr));
    EXPECT_TRUE(writer.endElement(TEXT("e"), nullptr));
    EXPECT_TRUE(writer.endElement(TEXT("root"), nullptr));
}

}  // namespace

TEST(XmlWriter, WritesWithAndWithoutIndentation) {
    Document indented(true), plain(false);
    WriteSmallDocument(indented.writer);
    WriteSmallDocument(plain.writer);
    EXPECT_EQ(indented.text(),
              "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n"
              "<root>\n"
              "\t<child a=\"x&lt;y\">t</child>\n"
              "\t<!-- c -->\n"
              "\t<e />\n"
              "</root>\n");
    // Even without indentation a line break follows the declaration and the comment; nothing else
    // is broken up.
    EXPECT_EQ(plain.text(),
              "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n"
              "<root><child a=\"x&lt;y\">t</child><!-- c -->\n"
              "<e /></root>");
}

TEST(XmlWriter, IndentsByNoMoreThanSixteenTabs) {
    Document document(true);
    // Nineteen nested elements put the last at depth 18, which would take 18 tabs without the
    // limit.
    for (int level = 0; level < 19; ++level)
        document.writer.beginElement(TEXT("d"), nullptr, nullptr, nullptr);
    const std::string text = document.text();
    // The line break in the expected text makes it exactly sixteen tabs, not at least sixteen. The
    // tag has no ">" because the last element got neither content nor an end.
    EXPECT_TRUE(text.ends_with("\n" + std::string(16, '\t') + "<d"));
}

TEST(XmlWriter, DeclaresANamespaceOnceForAnElementAndItsChildren) {
    Document document;
    xmlWriter& writer = document.writer;
    const xmlDeclarations declarations{document.press};
    xmlAttributes attributes(1);
    attributes.add(TEXT("tray"), document.press, TEXT("1"), false, false);
    writer.beginElement(TEXT("job"), nullptr, nullptr, nullptr);
    for (int page = 0; page < 2; ++page) {
        writer.beginElement(TEXT("page"), document.press, &declarations, nullptr);
        // Passes the same declaration as its parent, which must not be written again. The sheet
        // itself has no namespace, but its attribute does and so needs the prefix.
        writer.beginElement(TEXT("sheet"), nullptr, &declarations, &attributes);
        writer.endElement(TEXT("sheet"), nullptr);
        writer.endElement(TEXT("page"), document.press);
    }
    writer.endElement(TEXT("job"), nullptr);
    // The declaration appears in both pages, since the first one's scope ends with its element.
    // The "&" in the URI is escaped.
    const std::string page = "<ns0000:page xmlns:ns0000=\"u?a&amp;b\"><sheet ns0000:tray=\"1\" /></ns0000:page>";
    EXPECT_EQ(document.text(), "<job>" + page + page + "</job>");
}

TEST(XmlWriter, IsReadBackInBothEncodings) {
    for (const DWORD encoding : {encodingUTF8, encodingUTF16}) {
        Document document(false, encoding, true);
        xmlAttributes attributes(1);
        // The last character lies beyond the 16-bit range: a surrogate pair in UTF-16, four bytes
        // in UTF-8.
        attributes.add(TEXT("a"), nullptr, TEXT("&<>\"'Größe \U0001F5A8"), false, false);
        document.writer.addDeclaration();
        document.writer.beginElement(TEXT("root"), nullptr, nullptr, &attributes);
        // Element data is passed with its markup already escaped, unlike the attribute value
        // above. Were it escaped again, the reader would report "1 &lt; 2" and not "1 < 2".
        document.writer.elementData(TEXT("1 &lt; 2"), 8);
        document.writer.endElement(TEXT("root"), nullptr);
        std::string text = document.text();
        EXPECT_TRUE(text.starts_with(encoding == encodingUTF8 ? "\xEF\xBB\xBF" : "\xFF\xFE"));

        cmnStreamMem stream(text.data(), text.size(), cmnStream::accessRead);
        xmlNamespaceTbl namespaces(xmlStandardNamespaces);
        // The encoding is given as unknown, so the reader has to find it out from the document.
        xmlReader reader(TEXT("written"), &stream, namespaces, 0, encodingUnknown, 64);
        Recorder recorder;
        EXPECT_EQ(reader.parse(recorder, nullptr), xmlReader::goOn);
        // Only the end is compared, because the XML declaration is reported first.
        EXPECT_TRUE(recorder.events.ends_with("+root(a=&<>\"'Größe \xF0\x9F\x96\xA8) '1 < 2' -root"))
            << recorder.events;
    }
}

TEST(XmlWriter, SaysWhenSomethingWasNotWritten) {
    xmlNamespaceTbl namespaces(xmlStandardNamespaces);
    char byte;
    cmnStreamMem stream(&byte, 1, cmnStream::accessWrite);
    // 3 is not an encoding the writer accepts, and the constructor throws instead of returning a
    // failure.
    EXPECT_THROW(xmlWriter(&stream, 3, namespaces, false, false), cmnException);

    Document document;
    document.writer.beginElement(TEXT("a"), nullptr, nullptr, nullptr);
    // The text ends in the first half of a surrogate pair, its 17th unit, which cannot be encoded
    // alone.
    EXPECT_FALSE(document.writer.elementData(TEXT("half a printer: \xD83D"), 17));

    // "<element />" takes 11 bytes, one more than there is room for. Both calls still succeed
    // because the output is held back, and the failure shows when the writer ends. That is why
    // this calls end() itself: text() expects it to succeed.
    Document full(false, encodingUTF8, false, 10);
    EXPECT_TRUE(full.writer.beginElement(TEXT("element"), nullptr, nullptr, nullptr));
    EXPECT_TRUE(full.writer.endElement(TEXT("element"), nullptr));
    EXPECT_FALSE(full.writer.end());
}

// A caller may end elements whose beginning failed, and gets a failure again. The two rounds
// differ in whether the outer or the inner element is the first to declare the namespace.
TEST(XmlWriter, EndsElementsThatTheDiskHadNoRoomFor) {
    for (const bool outerHasIt : {true, false}) {
        Document full(false, encodingUTF8, false, 0);
        const xmlDeclarations declarations{full.press};
        // With no room at all, a name this long makes the first call fail, rather than end() as
        // above.
        const std::u16string name(5000, u'a');  // more than the writer holds back
        const xmlNamespace* const outer = outerHasIt ? full.press : nullptr;
        EXPECT_FALSE(full.writer.beginElement(name.c_str(), outer, outer ? &declarations : nullptr, nullptr));
        EXPECT_FALSE(full.writer.beginElement(TEXT("inner"), full.press, &declarations, nullptr));
        EXPECT_FALSE(full.writer.endElement(TEXT("inner"), full.press));
        EXPECT_FALSE(full.writer.endElement(name.c_str(), outer));
    }
}
