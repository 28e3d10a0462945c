// The documents below the provider: prefixes, the elements of the Print Schema, and reading them back.
#include "printticket/bound_provider.h"
#include "printticket/schema/PrintSchemaDocument.h"

using platform::utf8;

namespace {

// Members are destroyed in reverse order: the document, then COM, then the machine. The
// destructor's body runs before all of that, so it can still ask the machine for its count.
struct Schema : testing::Test {
    ~Schema() override {
        // The member itself ends only after this body, so without this call the objects that it
        // holds would still be counted below.
        document.Release();
        EXPECT_EQ(machine.comObjects(), 0);
    }

    // Wraps the parts in a root that declares the usual prefixes. ticket() reads with the same
    // "urn:printer", so names written with oem come back with oem.
    void attach(std::string_view parts) { attachText(ticketText(parts, "urn:printer")); }
    // A failed ASSERT_EQ leaves only this function; the test that called it goes on.
    void attachText(std::string_view text) { ASSERT_EQ(document.Attach(loadDocument(text).get()), S_OK); }
    std::string text() const { return textOf(AddReference(document.document())); }
    Ticket ticket() const { return {text(), "urn:printer"}; }
    // Asks at the root for a name in the given namespace and shows the prefix chosen, as in
    // "psk:name". "(none)" stands for no result.
    std::string qualified(WideView uri) {
        return utf8(document.MakeQualifiedName(document.documentElement(), {uri, u"name"}).value_or(u"(none)"));
    }

    platform::Machine machine;
    ComScope com;
    PrintSchemaDocument document;
};

}  // namespace

TEST_F(Schema, NewDocumentGetsWhatWasDeclaredWithItsRoot) {
    ASSERT_EQ(document.NewDomDocument(true), S_OK);
    EXPECT_EQ(text(), "<?xml version=\"1.0\"  encoding=\"UTF-8\"?>\r\n");
    // There is no root to carry the declaration yet, so it has to be kept until
    // CreateDocumentElement. The wish for "xsd" can't be met, as the root declares that prefix for
    // XML Schema, so urn:a gets ns0000. The root's own urn:b came without a wish and gets ns0001.
    document.DeclareNamespace(u"urn:a", u"xsd");
    document.CreateDocumentElement({u"urn:b", u"root"});
    EXPECT_TRUE(text().ends_with(
        "<ns0001:root xmlns:xsd=\"http://www.w3.org/2001/XMLSchema\" "
        "xmlns:xsi=\"http://www.w3.org/2001/XMLSchema-instance\" xmlns:ns0000=\"urn:a\" xmlns:ns0001=\"urn:b\"/>\r\n"))
        << text();
}

TEST_F(Schema, GeneratesPrefixesThatAreFree) {
    // Two prefixes are taken from the start: oem, which is asked for below, and ns0001, which the
    // numbering would reach by itself.
    attachText("<root xmlns:ns0001='urn:theirs' xmlns:oem='urn:other'/>");
    const auto declare = [&](WideView uri, WideView prefix) {
        return utf8(document.DeclareNamespacePrefix(document.document(), uri, prefix).value_or(u"(none)"));
    };
    // A free prefix is granted as it is. The second request finds psk taken, even though by the
    // same namespace, and gets ns0000. For oem the next number would be 0001, which the document
    // has, so 0002 follows. A prefix with a blank is no XML name and gives nothing.
    EXPECT_EQ(declare(u"urn:keywords", u"psk"), "psk");
    EXPECT_EQ(declare(u"urn:keywords", u"psk"), "ns0000");
    EXPECT_EQ(declare(u"urn:printer", u"oem"), "ns0002");
    EXPECT_EQ(declare(u"urn:odd", u"no name"), "(none)");
    document.DeclareNamespaceAttribute(u"urn:printer", u"oem");

    // A namespace with a declaration keeps its prefix, and oem still means urn:other after the
    // attempt to declare it anew. urn:odd has none, so asking for a name declares it with the next
    // free number, 0003. The name of 10001 characters is refused although its namespace has a
    // prefix.
    EXPECT_EQ(qualified(u"urn:keywords"), "psk:name");
    EXPECT_EQ(qualified(u"urn:other"), "oem:name");
    EXPECT_EQ(qualified(u"urn:theirs"), "ns0001:name");
    EXPECT_EQ(qualified(u"urn:odd"), "ns0003:name");
    EXPECT_FALSE(document.MakeQualifiedName(document.documentElement(), {u"urn:other", WideText(10001, 'x')}));
}

TEST_F(Schema, UsesNoPrefixThatAnElementOfTheCallerHides) {
    // Inside this feature psk means urn:other and hides the root's psk. A property written there
    // as "psk:Count" would be read back as "{urn:other}Count", and value() would say "(absent)".
    attach("<psf:Feature name='qim:Theirs' xmlns:psk='urn:other'/>");
    document.root().FindFeature("Theirs"_qim).AddProperty("Count"_psk).SetIntegerValue(3);
    EXPECT_EQ(ticket().value("qim:Theirs/psk:Count"), "3");
}

TEST_F(Schema, BuildsElementsAsTheSchemaSpellsThem) {
    attach({});
    const SchemaElement feature = document.root().AddFeature("PageMediaSize"_psk);
    // A blank can't stand in such a name and becomes "_", and each bracket becomes "-": "A4 (Long
    // Edge)" is written as "A4_-Long_Edge-".
    feature.AddOption({u"urn:printer", u"A4 (Long Edge)"}, "None"_psk)
        .AddScoredProperty("Width"_psk)
        .SetIntegerValue(-1);
    // An empty name leaves out the name attribute. The value is the largest of 32 bits and must
    // not turn into -1.
    feature.AddOption({}).AddProperty("Most"_qim).SetUnsignedValue(4294967295);
    // An empty display name writes nothing: the expected text has no property for it.
    feature.AddDisplayName(u"");
    feature.SetSelectionTypePickMany();
    const std::string written = text();
    // Compares the raw text, since a Ticket would hide which prefixes and attributes were written.
    // The cut drops the root's start tag.
    EXPECT_EQ(written.substr(written.find("<psf:Feature")),
              R"(<psf:Feature name="psk:PageMediaSize"><psf:Option name="oem:A4_-Long_Edge-" constrained="psk:None">)"
              R"(<psf:ScoredProperty name="psk:Width"><psf:Value xsi:type="xsd:integer">-1</psf:Value>)"
              R"(</psf:ScoredProperty></psf:Option><psf:Option><psf:Property name="qim:Most">)"
              R"(<psf:Value xsi:type="xsd:integer">4294967295</psf:Value></psf:Property></psf:Option>)"
              R"(<psf:Property name="psf:SelectionType"><psf:Value xsi:type="xsd:QName">psk:PickMany</psf:Value>)"
              "</psf:Property></psf:Feature></psf:PrintTicket>\r\n");
}

TEST_F(Schema, DefinesParametersWithTheLimitsThatTheyHave) {
    attach({});
    document.AddIntegerParameterDef("Zoom"_qim, u"Zoom", {100, 25, 400, 5, u"percent", Mandatory::unconditional});
    // The minimum -1 and the maximum 0 stand for no limit, so neither property appears, and the
    // unit is "characters" by default. In the next definition the minimum 0 is a real limit and is
    // written, while the empty unit leaves a UnitType without a value.
    document.AddStringParameterDef("Any"_qim, {}, {u"x", -1, 0});
    document.AddStringParameterDef("Short"_qim, {}, {{}, 0, 8, {}});
    EXPECT_EQ(ticket().outline("qim:Zoom"),
              "qim:Zoom'Zoom'(psf:DataType=xsd:integer psf:DefaultValue=100 psf:MinValue=25 psf:MaxValue=400 "
              "psf:Multiple=5 psf:UnitType=percent psf:Mandatory=psk:Unconditional)");
    EXPECT_EQ(ticket().outline("qim:Any"),
              "qim:Any(psf:DataType=xsd:string psf:DefaultValue=x psf:UnitType=characters "
              "psf:Mandatory=psk:Conditional)");
    EXPECT_EQ(ticket().outline("qim:Short"),
              "qim:Short(psf:DataType=xsd:string psf:DefaultValue= psf:MinLength=0 psf:MaxLength=8 psf:UnitType "
              "psf:Mandatory=psk:Conditional)");
}

TEST_F(Schema, ParametersTakeNamesAndAnsiTextsAsValues) {
    attach({});
    // Beyond LONG_MAX, so the maximum shows whether the value stays unsigned on its way into the
    // text. With a namespace beside it, the unit is written as a qualified name.
    document.AddUnsignedParameterDef(
        "Size"_qim, {},
        {.defaultValue = 1, .minimum = 0, .maximum = 4294967295, .unit = u"Sheets", .unitUri = uri::privateTicket});
    document.AddStringParameterDef("Kind"_qim, {}, {.defaultText = u"Plain", .defaultUri = uri::printSchemaKeywords});
    document.AddStringParameterInit("Chosen"_qim, u"Bond", uri::printSchemaKeywords);
    // A narrow string takes the ANSI overload: the byte E9 has to become "é" and not stay a single
    // byte, which would be no UTF-8.
    document.AddStringParameterInit("Account"_qim, "Caf\xE9");
    // Passed through a signed 32-bit number, this would read -294967296. The parameter belongs to
    // the feature here, hence the longer path below.
    document.root().AddFeature("Outer"_qim).AddUnsignedParameterInit("Inner"_qim, 4000000000);
    const Ticket written = ticket();
    EXPECT_EQ(written.value("qim:Size/psf:MaxValue"), "4294967295");
    EXPECT_EQ(written.value("qim:Size/psf:UnitType"), "qim:Sheets");
    EXPECT_EQ(written.value("qim:Kind/psf:DefaultValue"), "psk:Plain");
    EXPECT_EQ(written.value("qim:Chosen"), "psk:Bond");
    EXPECT_EQ(written.value("qim:Account"), "Café");
    EXPECT_EQ(written.value("qim:Outer/qim:Inner"), "4000000000");
}

TEST_F(Schema, WritesOnlyCharactersThatXmlHas) {
    attach({});
    // Markup characters must be escaped, and the carriage return must be written as a reference,
    // because an XML parser turns a literal CR LF into LF. The escape character, the lone
    // surrogate D800 and FFFF aren't XML characters and become U+FFFD; the surrogate pair of the
    // emoji stays whole.
    document.AddStringParameterInit("Text"_qim, WideText(u"<&>\x1B\r\n\t😀") + WCHAR(0xD800) + u"x\xFFFF");
    EXPECT_EQ(ticket().value("qim:Text"), "<&>\uFFFD\r\n\t😀\uFFFDx\uFFFD");
}

TEST_F(Schema, ReadsValuesAsFarAsTheyMakeSense) {
    const struct {
        const char* text;
        LONG number;
        const char* string;
    } kCases[] = {
        {" 42abc", 42, "42abc"},
        {"-7", -7, "-7"},
        {"Confidential", 0, "Confidential"},
        {"psk:Draft", 0, "Draft"},                    // a declared prefix
        {"C:\\Marks\\a.png", 0, "C:\\Marks\\a.png"},  // and none
        {":-)", 0, ":-)"},
    };
    std::string parts;
    // The row's index makes its name, qim:P0 to qim:P5. Both loops must take rows by reference, or
    // the pointer difference means nothing.
    for (const auto& row : kCases)
        parts += parameter("qim:P" + std::to_string(&row - kCases), row.text);
    attach(parts);
    for (const auto& row : kCases) {
        const WideText name = platform::wide("P" + std::to_string(&row - kCases));
        EXPECT_EQ(document.GetIntegerParameterInit({uri::privateTicket, name}), row.number) << row.text;
        EXPECT_EQ(utf8(document.GetStringParameterInit({uri::privateTicket, name}).value_or(u"?")), row.string);
    }
}

TEST_F(Schema, FindsOptionsAndFollowsTheirReferences) {
    attach(
        feature("psk:Nameless", "",
                scored("psk:Own", 4) + reference("psk:Linked", "qim:Target") + reference("psk:Broken", "qim:Missing")) +
        parameter("qim:Target", 4000000000) + "<psf:Feature name='psk:Empty'/>" + feature("nobody:Lost", "psk:On") +
        feature("psk:Second", "nobody:On",
                "<psf:ScoredProperty name='psk:OptionName'><psf:Value>qim:On</psf:Value></psf:ScoredProperty>"));

    // Absent isn't in the ticket and Empty has no option, so the third name decides. An option
    // without a name still counts as found.
    const SelectedOption nameless = document.root().FindSelectedOption({"Absent"_psk, "Empty"_psk, "Nameless"_psk});
    ASSERT_TRUE(nameless);
    EXPECT_FALSE(nameless.name);
    EXPECT_EQ(nameless.option.GetScoredPropertyInteger("Own"_psk), 4);
    EXPECT_EQ(nameless.option.GetReferencedUnsignedParameter("Linked"_psk), 4000000000u);
    // Each way of reading wants its own form: Linked has a reference but no value, Own a value but
    // no reference, and the parameter that Broken refers to doesn't exist.
    EXPECT_FALSE(nameless.option.GetScoredPropertyInteger("Linked"_psk));
    EXPECT_FALSE(nameless.option.GetReferencedIntegerParameter("Own"_psk));
    EXPECT_FALSE(nameless.option.GetReferencedIntegerParameter("Broken"_psk));

    // The option's own name has an undeclared prefix and can't be resolved, so the name comes from
    // its psk:OptionName property.
    EXPECT_TRUE(document.GetSelectedOption("Second"_psk) == "On"_qim);
    EXPECT_FALSE(document.FeatureExists("Lost"_psk));
    EXPECT_FALSE(document.FeatureExists("Target"_qim));
    EXPECT_FALSE(document.FeatureExists({}));
}

TEST_F(Schema, FindsWhatTheRootHasNow) {
    attach("<!-- first --><psf:Property name='qim:Old'/><psf:Property name='qim:Old'/><psf:Feature name='late:Name'/>");
    // Looks up a feature before the changes, so that an answer remembered from here would show up
    // as wrong afterwards.
    EXPECT_FALSE(document.FeatureExists("New"_psk));
    // One call has to remove both properties of this name.
    document.root().RemoveProperty("Old"_qim);
    document.root().AddFeature("New"_psk);
    EXPECT_TRUE(document.FeatureExists("New"_psk));
    EXPECT_FALSE(document.root().FindProperty("Old"_qim));

    // The root exists by now, so the declaration takes effect at once and gives the prefix of the
    // last attached feature a meaning.
    document.DeclareNamespace(u"urn:late", u"late");
    EXPECT_TRUE(document.FeatureExists({u"urn:late", u"Name"}));
    // Four nodes, less two properties, plus one feature. The comment counts as a node and keeps
    // index 0, but it isn't an element, so asking for it gives nothing. Index 2 is the new
    // feature.
    EXPECT_EQ(document.CountChildNodes(document.documentElement()), 3);
    EXPECT_FALSE(document.GetChildElementAt(document.documentElement(), 0));
    EXPECT_TRUE(document.GetChildElementName(document.documentElement(), 2) == "Feature"_psf);
}

TEST_F(Schema, SaysOnTheConsoleThatAChildCannotBeHad) {
    attach(feature("psk:Only", "psk:On"));
    machine.fail("get_item", ERROR_NOT_ENOUGH_MEMORY);
    testing::internal::CaptureStdout();
    // The root has a single child, so index 0 exists but can't be fetched, and index 1 lies past
    // the end. Neither gives an element, but the message may appear only once.
    EXPECT_FALSE(document.GetChildElementAt(document.documentElement(), 0));
    EXPECT_FALSE(document.GetChildElementAt(document.documentElement(), 1));
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "unable to get pCurNode\n");
}

TEST_F(Schema, LoadsWhatItSaved) {
    attach(feature("psk:Saved", "psk:On"));
    ASSERT_EQ(document.SaveDocumentToFile(u"C:\\ticket.xml"), S_OK);
    // Added after saving, so it is in memory but not in the file. Loading must replace the whole
    // content, and not merge it.
    document.root().AddFeature("Later"_psk);
    EXPECT_TRUE(document.FeatureExists("Later"_psk));

    ASSERT_TRUE(document.LoadDocumentFromFile(u"C:\\ticket.xml"));
    EXPECT_TRUE(document.FeatureExists("Saved"_psk));
    EXPECT_FALSE(document.FeatureExists("Later"_psk));
    EXPECT_FALSE(document.LoadDocumentFromFile(u"C:\\missing.xml"));
}
