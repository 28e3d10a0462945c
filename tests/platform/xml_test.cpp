/*
 * Exercises the XML document and the namespace manager through their COM interfaces: parsing,
 * writing, editing and looking up prefixes. The document tests share a fixture that sets up a
 * simulated computer, COM and one empty document. A test usually loads a text, walks to nodes by
 * index, changes something and compares the whole written text. The fixture's small helpers drop
 * the HRESULT of the calls they make, so a refusal shows up as a null node or as unexpected text.
 */
#include <gtest/gtest.h>

#include "pal/com.h"
#include "testing/machine.h"
#include "text/utf16.h"

using namespace platform;

namespace {

using Node = ComReference<IXMLDOMNode>;

struct Xml : testing::Test {
    ~Xml() override {
        // Members are destroyed after this body, so the document has to be released by hand before
        // the count. The test's own nodes are gone by now, and a reference that the implementation
        // forgot to release leaves the count above zero.
        document.reset();
        EXPECT_EQ(machine.comObjects(), 0);
    }

    HRESULT load(std::string_view text) { return document->loadXML(MakeComText(wide(text)).get(), nullptr); }

    static std::string ask(IXMLDOMNode& node, HRESULT (IXMLDOMNode::*question)(BSTR*)) {
        ComText text;
        (node.*question)(Receive(text));
        return utf8(ViewOf(text));
    }
    std::string text() const { return ask(*document, &IXMLDOMNode::get_xml); }

    // Counts from zero over all node types, so the XML declaration and comments take an index too.
    // An index outside the list gives a null reference.
    static Node child(IXMLDOMNode& parent, LONG index) {
        ComReference<IXMLDOMNodeList> children;
        parent.get_childNodes(Receive(children));
        Node node;
        children->get_item(index, Receive(node));
        return node;
    }

    Node create(DOMNodeType type, std::string_view name, std::string_view uri = {}) const {
        Node node;
        document->createNode(NumberVariant(type), MakeComText(wide(name)).get(), MakeComText(wide(uri)).get(),
                             Receive(node));
        return node;
    }

    void setAttribute(IXMLDOMNode& element, std::string_view name, std::string_view value) const {
        const Node attribute = create(NODE_ATTRIBUTE, name);
        attribute->put_text(MakeComText(wide(value)).get());
        // The casts rely on the caller: the node must be an element, and the name one that create
        // accepts. An attribute of the same name is replaced, which is how a prefix gets
        // redeclared below.
        static_cast<IXMLDOMElement&>(element).setAttributeNode(static_cast<IXMLDOMAttribute*>(attribute.get()),
                                                               nullptr);
    }

    // The order matters: the document's initializer creates a COM object, so the computer and the
    // COM scope have to exist before it and outlive it.
    Machine machine;
    ComScope com;
    ComReference<IXMLDOMDocument2> document =
        CreateComObject<IXMLDOMDocument2>(CLSID_DOMDocument60, IID_IXMLDOMDocument2);
};

}  // namespace

TEST_F(Xml, KeepsWhatADocumentSaysButNotItsLayout) {
    ASSERT_EQ(load("<?xml version='1.0'?>\n<a xmlns='urn:a' xmlns:p='urn:p' p:x='1&#10;&quot;'>\n  <!--note-->\n"
                   "  <p:b> Grüße &amp; <![CDATA[<more>]]> </p:b>\n  <c xmlns=''/>\n</a>"),
              S_OK);
    // Blanks between elements are gone, while those beside the words in p:b stay. CDATA comes back
    // as escaped text, and the line feed and quote in the attribute as references.
    EXPECT_EQ(text(),
              "<?xml version=\"1.0\"?>\r\n<a xmlns=\"urn:a\" xmlns:p=\"urn:p\" p:x=\"1&#10;&quot;\"><!--note-->"
              "<p:b> Grüße &amp; &lt;more&gt; </p:b><c xmlns=\"\"/></a>\r\n");

    // The declaration is child 0 of the document, so the root is 1. In the root the comment is 0,
    // p:b is 1 and c is 2, which makes 3 the first index past the end.
    const Node root = child(*document, 1), b = child(*root, 1);
    EXPECT_EQ(ask(*b, &IXMLDOMNode::get_namespaceURI), "urn:p");
    EXPECT_EQ(ask(*b, &IXMLDOMNode::get_baseName), "b");
    EXPECT_EQ(ask(*b, &IXMLDOMNode::get_text), "Grüße & <more>");
    EXPECT_EQ(child(*root, 3), nullptr);
    EXPECT_EQ(child(*root, -1), nullptr);
}

TEST_F(Xml, IsEmptyAfterATextThatItRefuses) {
    const auto nested = [](std::string_view innermost) {
        std::string text(innermost);
        // Puts 256 elements around the innermost text. With nothing inside, that is the deepest
        // text that loads here; with <b/> inside it has 257 levels and is refused.
        for (int depth = 0; depth < 256; ++depth)
            text = "<a>" + text + "</a>";
        return text;
    };
    for (const std::string& bad : std::vector<std::string>{
             "", "<a><b></a>", "<p:a/>", "<!DOCTYPE a [<!ENTITY e 'x'>]><a>&e;</a>", nested("<b/>")}) {
        // Loaded anew in each round, so that the empty text afterwards proves that the refused
        // load threw the former content away.
        ASSERT_EQ(load(nested("")), S_OK);
        EXPECT_EQ(load(bad), S_FALSE) << bad;
        EXPECT_EQ(text(), "");
    }
}

TEST_F(Xml, ReadsAFileInItsOwnEncodingAndSavesUtf8) {
    machine.write("C:\\in.xml",
                  std::string(kUtf16Mark) + utf16Bytes(u"<?xml version='1.0' encoding='UTF-16'?><a>é</a>"));
    const ComText path = MakeComText(u"C:\\in.xml");
    ASSERT_EQ(document->load(TextVariant(path), nullptr), S_OK);
    ASSERT_EQ(document->save(TextVariant(path)), S_OK);
    EXPECT_EQ(machine.read("C:\\in.xml"), "<?xml version=\"1.0\"?>\r\n<a>é</a>\r\n");
}

TEST_F(Xml, NodesKeepTheirNamespaceWhateverBecomesOfThePrefix) {
    load("<a xmlns:p='urn:old'><p:b/></a>");
    const Node root = child(*document, 0);
    setAttribute(*root, "xmlns:p", "urn:new");
    root->appendChild(create(NODE_ELEMENT, "q:c", "urn:q").get(), nullptr);
    // p:b was read under urn:old, so it gets a declaration of its own once the root's p means
    // urn:new. The prefix q was declared nowhere, so q:c brings its declaration along.
    EXPECT_EQ(text(), "<a xmlns:p=\"urn:new\"><p:b xmlns:p=\"urn:old\"/><q:c xmlns:q=\"urn:q\"/></a>\r\n");
}

TEST_F(Xml, StaysATree) {
    load("<a><b>text</b></a>");
    const Node root = child(*document, 0), b = child(*root, 0);
    // Three ways to break the tree: a node below its own descendant, a second root element, and
    // the removal of a node from something that isn't its parent.
    EXPECT_EQ(b->appendChild(root.get(), nullptr), E_FAIL);
    EXPECT_EQ(document->appendChild(b.get(), nullptr), E_FAIL);
    EXPECT_EQ(document->removeChild(b.get(), nullptr), E_INVALIDARG);
    EXPECT_EQ(create(NODE_ELEMENT, "no name"), nullptr);

    EXPECT_EQ(root->removeChild(b.get(), nullptr), S_OK);
    EXPECT_EQ(text(), "<a/>\r\n");
    EXPECT_EQ(ask(*b, &IXMLDOMNode::get_text), "text");
}

TEST_F(Xml, ManagerKnowsItsOwnPrefixesBelowThoseOfANode) {
    const auto manager = CreateComObject<IMXNamespaceManager>(CLSID_MXNamespaceManager60, IID_IMXNamespaceManager);
    const auto answer = [](auto question) -> std::string {
        int length = 0;
        // The first call, without a buffer, asks for the length without the terminator. A buffer
        // of exactly that length must be refused, and one more makes room. The string has that
        // extra place itself, for its own terminator.
        if (question(nullptr, &length) != S_OK) return "(none)";
        std::u16string text(length, 0);
        EXPECT_TRUE(FAILED(question(text.data(), &length))) << "no room for the terminator";
        EXPECT_EQ(question(text.data(), &++length), S_OK);
        return utf8(text);
    };
    const auto uriOf = [&](const WCHAR* prefix) {
        return answer([&](WCHAR* text, int* length) { return manager->getURI(prefix, nullptr, text, length); });
    };
    const auto prefixOf = [&](const WCHAR* uri) {
        return answer([&](WCHAR* text, int* length) { return manager->getPrefix(uri, 0, text, length); });
    };
    manager->declarePrefix(u"own", u"urn:own");
    manager->declarePrefix(u"p", u"urn:hidden");
    load("<a xmlns:p='urn:p'><b xmlns='urn:default'/></a>");

    manager->pushNodeContext(child(*child(*document, 0), 0).get(), VARIANT_TRUE);
    EXPECT_EQ(uriOf(u"own"), "urn:own");
    EXPECT_EQ(uriOf(u"p"), "urn:p");
    EXPECT_EQ(uriOf(u""), "urn:default");
    EXPECT_EQ(uriOf(u"q"), "(none)");
    EXPECT_EQ(prefixOf(u"urn:p"), "p");
    // The node's p hides the manager's p, so urn:hidden has no usable prefix until the context is
    // popped.
    EXPECT_EQ(prefixOf(u"urn:hidden"), "(none)");

    manager->popContext();
    EXPECT_EQ(prefixOf(u"urn:hidden"), "p");
    // Empty but found: with S_OK and length 0 this is a different answer from "(none)".
    EXPECT_EQ(uriOf(u""), "");
}
