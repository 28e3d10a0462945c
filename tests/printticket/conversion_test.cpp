// What the provider does with a ticket as a whole, whoever has written it.
#include <algorithm>

#include "printticket/bound_provider.h"
#include "text/utf16.h"
#include "xml/namespaces.h"

using platform::utf8;

namespace {

struct Conversion : testing::Test, BoundProvider {
    // PSF, PSK and OEM stand for the namespaces.
    std::string withUris(std::string text) const {
        for (const auto& [mark, uri] : {std::pair{"'PSF'", utf8(uri::printSchemaFramework)},
                                        {"'PSK'", utf8(uri::printSchemaKeywords)},
                                        {"'OEM'", printerNamespace}}) {
            // The mark includes its quotes, and only the three letters between them are replaced,
            // so the attribute stays quoted. The loop ends because the URI put in doesn't contain
            // the quoted mark again.
            for (size_t place; (place = text.find(mark)) != text.npos;)
                text.replace(place + 1, 3, uri);
        }
        return text;
    }
};

}  // namespace

TEST_F(Conversion, ReadsNamesByTheirNamespaces) {
    const struct {
        const char* what;
        const char* text;
    } kTickets[] = {
        {"other prefixes",
         "<f:PrintTicket xmlns:f='PSF' xmlns:ns0000='OEM'>"
         "<f:Feature name='ns0000:JobImageType'><f:Option name='ns0000:PNG'/></f:Feature></f:PrintTicket>"},
        {"our prefixes for other things",
         "<psk:PrintTicket xmlns:psk='PSF' xmlns:psf='OEM' xmlns:qir900='urn:other'>"
         "<psk:Feature name='qir900:JobImageType'><psk:Option name='qir900:JPEGLow'/></psk:Feature>"
         "<psk:Feature name='psf:JobImageType'><psk:Option name='psf:PNG'/></psk:Feature></psk:PrintTicket>"},
        {"a default namespace for elements, and pretty printing",
         "<PrintTicket xmlns='PSF' xmlns:p='OEM'>\n  <!-- by hand -->\n  <Feature name=' p:JobImageType '>\n"
         "    <?skip this?>\n    <Option name='p:PNG'/>\n  </Feature>\n</PrintTicket>"},
        {"a default namespace for names",
         "<f:PrintTicket xmlns:f='PSF' xmlns='OEM'>"
         "<f:Feature name='JobImageType'><f:Option name='PNG'/></f:Feature></f:PrintTicket>"},
        {"prefixes that are declared where they are used",
         "<f:PrintTicket xmlns:f='PSF'><f:Feature xmlns:a='OEM' name='a:JobImageType'>"
         "<f:Option xmlns:b='OEM' name='b:PNG'/></f:Feature></f:PrintTicket>"},
    };
    for (const auto& [what, text] : kTickets) {
        SCOPED_TRACE(what);
        // All the tickets say the same, the printer's JobImageType with PNG, which is 4 in the
        // settings. In the second one a feature of the same name from urn:other asks for JPEGLow;
        // a reader that went by prefixes would take that.
        EXPECT_EQ(settingsOfDocument(loadDocument(withUris(text)), defaults()).priv.extension.sImageType, 4);

        // Parsed anew, because validation writes into the document.
        const XmlDocument document = loadDocument(withUris(text));
        ASSERT_EQ(provider->ValidatePrintTicket(document.get()), S_PT_NO_CONFLICT);
        const Ticket completed = read(document);
        // One feature and not two: validation has to recognise the ticket's own, whatever its
        // prefix, before it adds what is missing. The header and the copies weren't in the ticket
        // and come from the defaults.
        EXPECT_EQ(completed.count("oem:JobImageType"), 1);
        EXPECT_EQ(completed.options("oem:JobImageType"), "oem:PNG");
        EXPECT_EQ(completed.options("oem:DocumentHeader"), "oem:Off");
        EXPECT_EQ(completed.value("psk:DocumentCopiesAllPages"), "1");
    }
}

TEST_F(Conversion, ReadsATicketFileInUtf16) {
    const std::string text = ticketText(parameter("oem:DocumentHeaderFooterFontName", "明朝"), printerNamespace);
    // The bytes are UTF-16 behind their mark, so this takes the way through a file that loadXML
    // doesn't. The font name has characters outside the Latin ones, which a detour through a
    // narrow code page would lose.
    machine.write("C:\\ticket.xml", std::string(platform::kUtf16Mark) + platform::utf16Bytes(platform::wide(text)));
    const XmlDocument document = loadDocument({});
    const ComText path = MakeComText(u"C:\\ticket.xml");
    ASSERT_EQ(document->load(TextVariant(path), nullptr), S_OK);
    EXPECT_EQ(utf8(settingsOfDocument(document, defaults()).priv.extension.hf_lfFaceName), "明朝");
}

TEST_F(Conversion, LeavesAnotherDriversFeaturesTheirMeaning) {
    const XmlDocument document = loadDocument(
        withUris("<f:PrintTicket xmlns:f='PSF' xmlns:ns0000='urn:one' xmlns:qir900='urn:two' xmlns:psk='urn:three'>"
                 "<f:Feature name='ns0000:Gloss'><f:Option name='qir900:High'/><f:Option name='psk:Low'/></f:Feature>"
                 "</f:PrintTicket>"));
    provider->ValidatePrintTicket(document.get());
    // Validation adds features with names of our own to a root whose prefixes qir900 and psk mean
    // something else. Declaring those prefixes again at the root would change what the driver's
    // names refer to, so they are checked by their full namespaces.
    EXPECT_EQ(read(document).options("{urn:one}Gloss"), "{urn:two}High {urn:three}Low");
}

TEST_F(Conversion, HasNothingToSayToADocumentWithoutARoot) {
    const XmlDocument empty = loadDocument({});
    // A document without a root converts like a ticket with an empty root: both leave the base
    // settings as they are.
    EXPECT_EQ(differences(settingsOf({}), settingsOfDocument(empty, defaults())), "");
    EXPECT_EQ(provider->ValidatePrintTicket(empty.get()), S_PT_NO_CONFLICT);
    // Success doesn't mean that it was completed. Unlike the capabilities, validation creates no
    // root.
    EXPECT_EQ(textOf(empty), "");
}

TEST_F(Conversion, WritesOnlyFeaturesThatTheRootLacksAtEveryLevel) {
    // Duplex for the whole job keeps the document's duplex out, even with an option that nobody
    // knows, and PageCopies does the same to the document's copies. The orientation inside another
    // feature doesn't count as present, so one is written at the root. psk:PageRotate180 isn't
    // qim:PageRotate180, which is therefore added.
    const Ticket ticket = ticketOf(
        defaults(), feature("psk:JobDuplexAllDocumentsContiguously", "psk:Sideways") +
                        feature("psk:PageRotate180", "psk:On", {}, feature("psk:PageOrientation", "psk:Landscape")) +
                        feature("oem:JobImageType", "oem:GIF") + parameter("psk:PageCopies", 3));
    EXPECT_FALSE(ticket.has("psk:DocumentDuplex"));
    EXPECT_EQ(ticket.options("qim:PageRotate180"), "qim:NoRotation");
    EXPECT_EQ(ticket.options("psk:PageOrientation"), "psk:Portrait");
    EXPECT_EQ(ticket.count("oem:JobImageType"), 1);
    EXPECT_FALSE(ticket.has("psk:DocumentCopiesAllPages"));
}

TEST_F(Conversion, GivesNoSecondValueToAParameterThatStandsAtTheRoot) {
    // Being there is enough: the first two have no value and still keep the provider from writing
    // its own. The copies of the job also stand in for those of the document.
    const Ticket ticket = ticketOf(defaults(),
                                   "<psf:ParameterInit name='psk:JobCopiesAllDocuments'/>"
                                   "<psf:ParameterInit name='qim:DocumentPSContrast'/>" +
                                       parameter("qim:DocumentPSBrightness", 7));
    EXPECT_FALSE(ticket.has("psk:DocumentCopiesAllPages"));
    EXPECT_EQ(ticket.count("qim:DocumentPSContrast"), 1);
    EXPECT_EQ(ticket.count("qim:DocumentPSBrightness"), 1);

    DriverDevmode scaled = defaults();
    scaled.pub.dmScale = 150;
    const Ticket replaced = ticketOf(scaled, parameter("psk:PageScalingScale", 50));  // its feature was taken out
    // The exception to the rule above: the scale belongs to a feature that the settings replace,
    // so 50 gives way to 150 and doesn't stay beside it.
    EXPECT_EQ(replaced.value("psk:PageScalingScale"), "150");
    EXPECT_EQ(replaced.count("psk:PageScalingScale"), 1);
}

TEST_F(Conversion, ValidatingAgainAddsNothing) {
    const XmlDocument document = documentOf({});
    provider->ValidatePrintTicket(document.get());
    const Ticket once = read(document);
    // The same document once more. Anything that the first pass wrote and the second doesn't
    // recognise would now stand twice.
    provider->ValidatePrintTicket(document.get());
    const Ticket twice = read(document);

    const auto sorted = [](std::vector<std::string> names) {
        std::ranges::sort(names);
        return names;
    };
    // Sorted, because the order may differ between the two ways, but with duplicates kept, so that
    // a second feature of the same name would show. The first check also says that validating an
    // empty ticket gives the features that converting the defaults gives.
    EXPECT_EQ(sorted(once.names()), sorted(ticketOf(defaults()).names()));
    EXPECT_EQ(sorted(twice.names()), sorted(once.names()));
    const auto rootTag = [](const Ticket& ticket) { return ticket.text().substr(0, ticket.text().find('>')); };
    // The names alone wouldn't show a namespace that is declared again under another prefix.
    EXPECT_EQ(rootTag(twice), rootTag(once));
}

TEST_F(Conversion, CarriesBothCommentsAndTheCopies) {
    DriverDevmode settings = defaults();
    EXPECT_FALSE(ticketOf(settings).has("psk:JobComment"));
    // Two different comments: the name of the saved ticket goes into psk:JobComment, and the
    // driver's own job comment into qim:DocumentComment.
    SetFieldText(settings.priv.extension.zuTicketLocation, u"zuticket_17");
    // The field holds single bytes, and E9 is the é of the Western code page. It has to be
    // converted for the ticket, and the angle brackets have to survive as text.
    std::strcpy(settings.priv.cJobComment, "Caf\xE9 <menu>");
    settings.pub.dmCopies = 12;
    // Both ends of the range that the capabilities give for brightness, -50 to 50.
    settings.priv.sContrast = -50;
    settings.priv.sBrightness = 50;

    const std::string old = "<psf:Property name='qim:DocumentComment'><psf:Value>old</psf:Value></psf:Property>";
    const Ticket ticket = ticketOf(settings, old);
    EXPECT_EQ(ticket.value("psk:JobComment"), "zuticket_17");
    EXPECT_EQ(ticket.value("qim:DocumentComment"), "Café <menu>");
    EXPECT_EQ(ticket.value("psk:DocumentCopiesAllPages"), "12");
    EXPECT_EQ(ticket.value("qim:DocumentPSContrast"), "-50");
    EXPECT_EQ(ticket.value("qim:DocumentPSBrightness"), "50");

    // Without a comment in the settings the old property has to go, as it would otherwise be taken
    // for the comment of this job.
    EXPECT_FALSE(ticketOf(defaults(), old).has("qim:DocumentComment"));
    // Here the ticket brings its own psk:JobComment, and the name in the settings must not add a
    // second.
    EXPECT_EQ(ticketOf(settings, parameter("psk:JobComment", "mine")).count("psk:JobComment"), 1);
}

TEST_F(Conversion, KeepsTheSavedTicketOfAJobThatAnApplicationCommentsOn) {
    const auto named = [&](const WCHAR* ticket) {
        DriverDevmode settings = defaults();
        SetFieldText(settings.priv.extension.zuTicketLocation, ticket);
        return settings;
    };
    const std::string name = "zuticket_17";
    std::string text = ticketOf(named(u"zuticket_17")).text();
    // Changes the first occurrence, the text of psk:JobComment, as an application would. The name
    // still comes back below, so the ticket has to carry it in another place as well.
    text.replace(text.find(name), name.size(), "Rush");
    const XmlDocument ticket = loadDocument(text);
    const auto nameOver = [&](const DriverDevmode& base) {
        return utf8(settingsOfDocument(ticket, base).priv.extension.zuTicketLocation);
    };
    EXPECT_EQ(nameOver(defaults()), name);
    // The name from the ticket also wins over one that the base settings have.
    EXPECT_EQ(nameOver(named(u"defaults_3")), name);

    EXPECT_EQ(provider->ValidatePrintTicket(ticket.get()), S_PT_NO_CONFLICT);
    EXPECT_EQ(read(ticket).value("psk:JobComment"), "Rush");
    // Validation leaves both alone, the application's comment and the name kept beside it.
    EXPECT_EQ(nameOver(defaults()), name);

    DriverDevmode later = defaults();  // whose job has the printer's settings
    EXPECT_EQ(provider->ConvertDevModeToPrintTicket(sizeof later, &later.pub, ticket.get()), S_OK);
    // The new settings name no saved ticket, so the conversion takes the kept name out of the
    // document. With nothing else to go by, the comment itself is now read as the name.
    EXPECT_EQ(nameOver(defaults()), "Rush");
}

TEST(DeviceLanguage, IsThatOfTheDescription) {
    const auto speaking = [](const char* sample, const char* from, const char* to) {
        return edited(sample, "CFG.XML", {{from, to}});
    };
    // The option depends on both the language and its level. Without a minor level, PCL 6 has no
    // LanguageLevel, and for PDF no option is written at all.
    const std::pair<platform::Printer, const char*> kCases[] = {
        {platform::samplePrinter(kPostScript), "(psk:PostScript(psk:LanguageLevel=3))"},
        {platform::samplePrinter(kRaster), "(qim:image(psk:LanguageLevel=6))"},
        {platform::samplePrinter(kXps), "(psk:XPS(psk:LanguageLevel=1))"},
        {speaking(kPcl, " PDLMinorLevel=\"3\"", ""), "(psk:PCL-XL)"},
        {speaking(kPcl, "vnd.hp-PCL6", "vnd.hp-PCL"), "(psk:PCL5e(psk:LanguageLevel=3))"},
        {speaking(kPostScript, "application/postscript", "application/vnd.hp-PCL"), "(psk:PCL5c(psk:LanguageLevel=3))"},
        {speaking(kPostScript, "application/postscript", "application/pdf"), "(absent)"},
    };
    for (const auto& [printer, option] : kCases) {
        BoundProvider press(printer);
        const std::string ofOtherPrinter = feature("psk:JobDeviceLanguage", "psk:PCL4");
        // The ticket comes with two features that another printer left behind. Both have to go,
        // also where this printer has nothing to put in their place.
        const Ticket ticket = press.ticketOf(press.defaults(), ofOtherPrinter + ofOtherPrinter);
        const std::string outline = ticket.outline("psk:JobDeviceLanguage");
        // Cuts off what stands before the option, so that the cases list only the option and its
        // level.
        EXPECT_EQ(outline.substr(outline.find('(')), option);
        // The contrast parameter exists only where the job is in PostScript, whichever sample the
        // printer comes from.
        EXPECT_EQ(ticket.has("qim:DocumentPSContrast"), std::string_view(option).starts_with("(psk:PostScript"));
    }
}

TEST_F(Conversion, ReplacesTheCommandsOfTheJob) {
    DriverDevmode settings = defaults();
    // The middle line doesn't reach the ticket, and the rest is numbered without a gap: B was the
    // third line and becomes PJL2.
    std::strcpy(settings.priv.cStartJobPJL, "@PJL SET A=1\r\n@PJL SET QIRSTARTJOB=1\r\n@PJL SET B=2\r\n");
    settings.priv.extension.tcUvmPrinterAddress.set(u"10.0.0.7");
    const std::string old = "<psf:Property name='qim:DocumentStartPJL'/>";
    // Two old properties, so that replacing just the first would be noticed by the count.
    const Ticket ticket = ticketOf(settings, old + old);
    EXPECT_EQ(ticket.count("qim:DocumentStartPJL"), 1);
    EXPECT_EQ(ticket.outline("qim:DocumentStartPJL"),
              "qim:DocumentStartPJL(qim:DataType=String qim:PJL1=@PJL SET A=1 qim:PJL2=@PJL SET B=2)");
    EXPECT_EQ(ticket.value("qim:JobUvmPrinterAddress"), "10.0.0.7");

    settings = defaults();
    // Emptied by hand, because the defaults may bring commands of their own. With none, the old
    // property is removed and not left standing.
    settings.priv.cStartJobPJL[0] = 0;
    EXPECT_FALSE(ticketOf(settings, old).has("qim:DocumentStartPJL"));
    EXPECT_FALSE(ticketOf(settings).has("qim:JobUvmPrinterAddress"));
}

TEST_F(Conversion, ValidationListsTheCommandsOfWhatTheTicketChooses) {
    // Built from the inside out: the text's option stands in a feature within TextColorCorrection,
    // which goes into ManualSettings and then into DocumentColorCorrection. Validation has to
    // follow all these levels to find the choice that the commands depend on.
    const std::string text = feature("oem:TextColorCorrection", "", {},
                                     feature("oem:TextColorCorrectionFeature_0", "oem:TextColorCorrectionOption_1"));
    const Ticket manual = validated(feature("oem:DocumentColorCorrection", "oem:ColorCorrectionPreset_4", {},
                                            feature("oem:ManualSettings", "", {}, text)));
    const std::string commands = "qim:DocumentStartColorCorrectionCommands/";
    EXPECT_EQ(manual.value(commands + "qim:DataType"), "String");
    EXPECT_EQ(manual.value(commands + "qim:ColorCorrectionCommands1"), "/TextBlack /Composite setcorrection");

    // A preset without any nested features gets its commands too, starting with the same one.
    const Ticket proof = validated(feature("oem:DocumentColorCorrection", "oem:ColorCorrectionPreset_1"));
    EXPECT_EQ(proof.value(commands + "qim:ColorCorrectionCommands1"), "/TextBlack /Composite setcorrection");
}

TEST(ColorCommands, AreBase64InOtherLanguagesThanPostScript) {
    BoundProvider press(edited(kPostScript, "CFG.XML", {{"application/postscript", "application/vnd.hp-PCL"}}));
    const Ticket ticket = press.ticketOf(press.defaults());
    const std::string commands = "qim:DocumentStartColorCorrectionCommands/";
    EXPECT_EQ(ticket.value(commands + "qim:DataType"), "BinaryBase64");
    // Base64 turns three bytes into four characters, so these twelve stand for exactly nine bytes
    // and don't depend on what follows. The first command is the one that PostScript gets as plain
    // text.
    EXPECT_TRUE(ticket.value(commands + "qim:ColorCorrectionCommands1").starts_with("L1RleHRCbGFj"));  // "/TextBlac"
}

TEST(JobCommands, DependOnTheOutput) {
    const std::pair<platform::Printer, const char*> kCases[] = {
        {platform::samplePrinter(kPcl), "qim:DocumentStartPJL qim:DocumentEndPJL "},
        {platform::samplePrinter(kXps), ""},
        {platform::samplePrinter(kRaster), "qim:DocumentStartZQMData "},
        {edited(kPcl, "CFG.XML", {{"PCL6-Jpeg", "PS-NoPJL"}}), ""},
    };
    for (const auto& [printer, expected] : kCases) {
        BoundProvider press(printer);
        std::string lists;
        for (const std::string& name : press.ticketOf(press.defaults()).names()) {
            // Joined in the order in which the ticket gives them, so the expected text also
            // settles that the start commands come before the end commands. An empty text means
            // that the printer's output takes neither kind.
            if (name.ends_with("PJL") || name.ends_with("StartZQMData")) lists += name + " ";
        }
        EXPECT_EQ(lists, expected) << printer.name;
    }
}
