// The provider as a whole, on each sample printer with its finisher and its paper deck.
#include <map>
#include <regex>
#include <set>

#include "printticket/feature_table.h"
#include "printticket/features/choices.h"
#include "printticket/print_dialog.h"

namespace {

using Element = Ticket::Element;

constexpr char kForcedColor[] = "ForcedColor";  // the PCL press, always printing in colour

// The PostScript sample is used as it is. The others get the deck, and a finisher with a punch
// unit in place of the stacker, by changes to their INI file.
platform::Printer withFinisherAndDeck(const std::string& sample) {
    // Not a sample of its own: the PCL press is built first, with its units, and then its CFG.XML
    // is changed on top.
    if (sample == kForcedColor)
        return edited(withFinisherAndDeck(kPcl), "CFG.XML", {{"PCL6-OrientDuplex", "ForceColorOutput"}});
    if (sample == kPostScript) return platform::samplePrinter(sample);
    return edited(sample, sample + ".INI",
                  {{"PaperDeck=0", "PaperDeck=1"}, {"StackerUnit=1", "StackerUnit=0\nFinisher=1\nPunchUnit=1"}});
}

// The driver has been told of the new printer, and so knows its units and its fonts.
struct InitialisedProvider : BoundProvider {
    explicit InitialisedProvider(const platform::Printer& sample) : BoundProvider(sample) {
        EXPECT_TRUE(CALL(DrvPrinterEvent)(name(), PRINTER_EVENT_INITIALIZE, 0, 0));
        // The base class made a provider before the event. A new one is bound here, after it, so
        // that it sees what the event has set up.
        provider = unboundProvider();
        EXPECT_EQ(bind(*provider), S_OK);
    }
};

struct EverySample : testing::TestWithParam<std::string>, InitialisedProvider {
    EverySample() : InitialisedProvider(withFinisherAndDeck(GetParam())) {}

    // S_PT_NO_CONFLICT says that no choice had to give way, not that the document is untouched:
    // validating may still rewrite names, as the test for the whole job expects. The result is
    // therefore read from the document afterwards.
    Ticket validatedAgain(const Ticket& ticket) {
        const XmlDocument document = loadDocument(ticket.text());
        EXPECT_EQ(provider->ValidatePrintTicket(document.get()), S_PT_NO_CONFLICT);
        return read(document);
    }

    // Goes from settings to ticket text and back, starting from the defaults. A setting that the
    // ticket doesn't carry returns as its default and so shows up as a difference. Empty means
    // that nothing was lost.
    std::string changedByItsTicket(const DriverDevmode& settings) {
        return differences(settings, settingsOfDocument(loadDocument(ticketOf(settings).text()), defaults()));
    }
};

INSTANTIATE_TEST_SUITE_P(, EverySample, testing::Values(kPostScript, kPcl, kRaster, kXps, kForcedColor),
                         [](const auto& sample) {
                             std::string name = sample.param;
                             // GoogleTest allows only letters, digits and underscores in these
                             // names.
                             std::erase(name, '-');
                             return name;
                         });

// What the print system refuses: two parts of one name, a feature without an option or with two, a parameter that isn't
// there.
std::string faultsIn(const Element& part, const Ticket& ticket) {
    std::string faults;
    std::set<std::string> names;
    for (const Element& child : part.children) {
        // The key has the kind in it, so a feature and a property may share a name. Options
        // without a name can't be told apart and are left out.
        if (child.name != "?" && !names.insert(child.kind + child.name).second) faults += child.name + " twice, ";
        // Parameters are looked up at the root, wherever the reference stands.
        if (child.kind == "ParameterRef" && !ticket.has(child.name)) faults += "no " + child.name + ", ";
        faults += faultsIn(child, ticket);
    }
    if (part.kind != "Feature") return faults;
    const auto options = std::ranges::count(part.children, "Option", &Element::kind);
    const auto subFeatures = std::ranges::count(part.children, "Feature", &Element::kind);
    // Sub-features can stand in for the option: a feature with sub-features and no option is fine,
    // one with neither is a fault, and so is one with two options.
    if (options > 1 || options + subFeatures == 0)
        faults += part.name + " has " + std::to_string(options) + " options, ";
    return faults;
}

// Each entry is the feature's path, a blank and the option, as optionsIn writes them. The test
// compares for equality, so an option that starts to come back has to be removed here, just as a
// new loss has to be added.
std::set<std::string> optionsThatCannotComeBack(const std::string& sample) {
    std::set<std::string> options = {
        // Overlays are chosen on the driver's pages; a ticket can only switch them off.
        "qim:DocumentOverlay qim:Create",
        "qim:DocumentOverlay qim:Include",
        "qim:DocumentOverlay qim:Include2",
        "qim:DocumentOverlay qim:IncludeOddEven",
        "qim:DocumentOverlay/qim:Layering qim:Overlay",
        "qim:DocumentOverlay/qim:Layering qim:Underlay",
    };
    // The settings only know that pages are mirrored, and a portrait page is called mirrored in its height.
    if (sample == kPostScript || sample == kXps) options.insert("psk:PageMirrorImage psk:MirrorImageWidth");
    // The texts of header and footer get into the settings, but they are on only with their overlay.
    if (sample == kPostScript || sample == kPcl || sample == kForcedColor)
        options.insert({"oem:DocumentHeader oem:On", "oem:DocumentFooter oem:On"});
    // This press prints in colour whatever the ticket says.
    if (sample == kForcedColor) options.insert("psk:PageOutputColor psk:Monochrome");
    return options;
}

}  // namespace

// As often as a print dialog converts for one job. Every ticket has an option of each feature, and so each pair of
// them.
TEST_P(EverySample, KeepsEveryOptionThatItOffersForFiveRounds) {
    // Each ticket is read over these same defaults. Read over the previous settings, a field that
    // the ticket forgot would keep its old value and the loss would go unseen.
    const DriverDevmode base = defaults();
    // Two ways to fail: untried keeps the options that never came through to the end, lost
    // collects those that a valid ticket had and the rounds dropped.
    std::set<std::string> untried = optionsIn(capabilities()), lost;
    PrintDialog dialog(*this);
    while (dialog.hasMoreOptions()) {
        Ticket ticket = validated(dialog.nextTicket());
        // Taken after validation, so an option that validation replaced isn't counted as lost in
        // the rounds. It stays in untried until some other ticket keeps it.
        const std::set<std::string> chosen = optionsIn(ticket);
        DriverDevmode settings = settingsOfDocument(loadDocument(ticket.text()), base);
        for (int round = 1; round <= 5; ++round) {
            EXPECT_EQ(faultsIn(ticket.root(), ticket), "");
            ticket = validatedAgain(ticketOf(settings));
            // The new settings are worked out first, then exchange stores them and returns the old
            // ones. Each round thus compares with the one before, and a value that creeps a little
            // each time is caught.
            const DriverDevmode before = std::exchange(settings, settingsOfDocument(loadDocument(ticket.text()), base));
            EXPECT_EQ(differences(before, settings), "") << "round " << round;
        }
        const std::set<std::string> kept = optionsIn(ticket);
        // Both sets are sorted, as set_difference requires. An option dropped from one ticket
        // stays in lost even if another ticket keeps it.
        std::ranges::set_difference(chosen, kept, std::inserter(lost, lost.end()));
        std::erase_if(untried, [&](const std::string& option) { return kept.contains(option); });
    }
    // Together these are the options that failed in either way, and they must match the known
    // exceptions exactly.
    lost.merge(untried);
    EXPECT_EQ(lost, optionsThatCannotComeBack(GetParam()));
}

// A ticket has no way to say "no image type" or "nothing about colour management".
TEST_P(EverySample, GetsItsDefaultsBackFromTheirTicket) {
    // In the PCL row dmFields gains 0x800000, which is DM_ICMMETHOD, because the ticket states a
    // colour management method. The last row has that bit already and loses 0x800, DM_COLOR,
    // instead.
    const std::map<std::string, std::string> kChanges = {
        {kPostScript, "sImageType: 0 -> 2"},
        {kPcl, "dmFields: 0xF70F -> 0x80F70F, dmICMMethod: 0 -> 1, sImageType: 0 -> 2"},
        {kRaster, "dmICMMethod: 0 -> 1, sImageType: 0 -> 2"},
        {kXps, "sImageType: 0 -> 2"},
        {kForcedColor, "dmFields: 0x180FF0F -> 0x180F70F, dmICMMethod: 0 -> 1, sImageType: 0 -> 2"},
    };
    // at() throws for a sample without a row, so a new sample needs one here.
    EXPECT_EQ(changedByItsTicket(defaults()), kChanges.at(GetParam()));
}

TEST_P(EverySample, GetsAFinishedJobBackFromItsTicket) {
    // The values chosen below differ from the defaults, so a field that the ticket drops can't
    // come back right by chance.
    DriverDevmode job = defaultsWith(*this);
    job.pub.dmCopies = 250;
    job.pub.dmOrientation = DMORIENT_LANDSCAPE;
    // DEVMODE counts in tenths of a millimetre: 2100 by 2970 is the A4 that dmPaperSize names, so
    // the three fields agree.
    job.pub.dmPaperSize = DMPAPER_A4;
    job.pub.dmPaperWidth = 2100;
    job.pub.dmPaperLength = 2970;
    // Above DMBIN_USER, 256, so this is a bin of the device and not one that Windows names.
    job.pub.dmDefaultSource = 258;
    // In units of 1/600 inch: 300 is half an inch, or 12700 microns in the ticket. That is a whole
    // number, so nothing is rounded on the way.
    job.priv.lBindLong = 300;
    job.priv.extension.sStaple = 3;
    job.priv.extension.sHolePunch = 2;
    // Has characters that XML must escape, so the text survives only if writing and reading agree
    // about them.
    SetFieldText(job.priv.extension.zuTicketLocation, u"Menu <spring> & wine");
    // Without a choice of colours, dmFields loses DM_COLOR.
    EXPECT_EQ(changedByItsTicket(job), GetParam() == kForcedColor ? "dmFields: 0x180FF0F -> 0x180F70F" : "");
}

// As .NET's PrintTicket does it: the default ticket, with what the application sets for the whole job beside it.
TEST_P(EverySample, TakesWhatIsSetForTheWholeJob) {
    // The name is needed three times: where the binding refers to it, where the parameter is
    // defined, and in the exception at the end.
    const std::string gutter = "psk:JobBindAllDocumentsGutter";
    const std::string forTheJob =
        feature("psk:JobNUpAllDocumentsContiguously", "", scored("psk:PagesPerSheet", 2)) +
        feature("psk:JobDuplexAllDocumentsContiguously", "psk:TwoSidedLongEdge") +
        feature("psk:JobCollateAllDocuments", "psk:Collated") + feature("psk:JobInputBin", "oem:Tray1") +
        feature("psk:JobOutputBin", "oem:finisher") + feature("psk:JobStapleAllDocuments", "psk:StapleTopLeft") +
        feature("psk:JobHolePunch", "oem:TwoHolesLeft") +
        feature("psk:JobBindAllDocuments", "psk:BindLeft", reference("psk:BindingGutter", gutter)) +
        parameter(gutter, 2540) + parameter("psk:JobCopiesAllDocuments", 5);
    // The parts above are pasted into this text, so they rely on its root declaring the prefixes
    // psf, psk, oem, xsi and xsd.
    std::string text = ticketOf(defaults()).text();
    const auto settingsIn = [&](const std::string& ticket) {
        return settingsOfDocument(loadDocument(ticket), defaults());
    };
    // The reference is the default ticket read back, not the defaults themselves: those already
    // differ from their ticket, for instance in sImageType, and that would mix with the changes.
    const DriverDevmode unchanged = settingsIn(text);
    // The last "</" is the root's end tag, so the job's parts come after the features that the
    // driver wrote. They have to win over those, although both are in the ticket.
    text.insert(text.rfind("</"), forTheJob);
    // The gutter of 2540 microns is a tenth of an inch, or 60 at 600 to the inch. Collating shows
    // twice because the public and the private part each have a field for it.
    const std::string changes =
        "dmCopies: 1 -> 5, dmDefaultSource: 1024 -> 257, dmDuplex: 1 -> 2, dmCollate: 0 -> 1, sCollate: 0 -> 1, "
        "PagesPerSheet: 1 -> 2, lBindLong: 0 -> 60, sOutput: 0 -> 2, sStaple: 0 -> 1, sHolePunch: 0 -> 1";
    EXPECT_EQ(differences(unchanged, settingsIn(text)), changes);

    // The next dialog changes what the driver writes itself, and nothing may count more than that.
    const Ticket valid = validatedAgain({text, printerNamespace});
    // Validating must keep the meaning while it changes the names.
    EXPECT_EQ(differences(unchanged, settingsIn(valid.text())), changes);
    // The parts get a root of their own here just to list their names. None may be left in the
    // valid ticket, except the gutter's parameter, whose name may remain.
    for (const std::string& name : Ticket(ticketText(forTheJob, printerNamespace), printerNamespace).names())
        EXPECT_TRUE(name == gutter || !valid.has(name)) << name;
}

TEST(FeatureTable, HasNoRowThatNoPrinterOffers) {
    // The samples don't have the settings of this configuration, so one XPS printer is changed to
    // add its features to the union.
    const platform::Printer documentWriter = edited(kXps, "QIR-900-XPS.INI", {{"Models=", "MXDWConfig=1\nModels="}});
    std::set<std::string> offered;
    for (const platform::Printer& printer :
         {withFinisherAndDeck(kPostScript), withFinisherAndDeck(kRaster), documentWriter}) {
        // The temporary provider is gone before the loop's body runs; the names are strings of
        // their own and outlive it. Prefixes are cut off because the rows are compared by local
        // name.
        for (const std::string& name : InitialisedProvider(printer).capabilities().names())
            offered.insert(name.substr(name.find(':') + 1));
    }
    // A fixed count makes a row that was added or dropped by accident show up.
    EXPECT_EQ(PTFeatureTable.size(), 47u);
    // A row can name its feature for the page, the document and the job, and one offered name is
    // enough. Rows are taken by reference for the pointer difference, and the message counts them
    // from 1.
    for (const PTFeatureRow& row : PTFeatureTable) {
        const auto isOffered = [&](QName level) { return offered.contains(platform::utf8(level.local)); };
        EXPECT_TRUE(isOffered(row.page) || isOffered(row.document) || isOffered(row.job))
            << "row " << &row - PTFeatureTable.data() + 1;
    }
}

// Compares a complete ticket, character by character, so a change in order, prefixes or default
// values shows here. The printer has just one resolution and one paper size, which keeps the
// ticket short.
TEST(SmallPrinter, HasThisTicket) {
    // The configuration is replaced in the copy's file list; the sample has to contain a CFG.XML,
    // as the result of find is used directly.
    platform::Printer small = platform::samplePrinter(kPcl);
    *std::ranges::find(small.files, "CFG.XML", &platform::DriverFile::name) = {"CFG.XML", R"(
        <DeviceCapabilities xmlns="http://www.pwg.org/schemas/upd/2.0/"><PrintCapabilities>
          <Header><PageDescriptionLanguage PDLMajorLevel="application/vnd.hp-PCL" PDLMinorLevel="5"/></Header>
          <Features>
            <PrinterResolution ID="PrinterResolution" DefaultSetting="R600">
              <PrinterResolutionRecord ID="R600" ClassifyingID="Resolution_600x600"/>
            </PrinterResolution>
            <MediaSize ID="MediaSize" DefaultSetting="Letter">
              <MediaSizeRecord ID="Letter" ClassifyingID="na_letter_8.5x11in"/>
            </MediaSize>
          </Features>
        </PrintCapabilities></DeviceCapabilities>)"};
    BoundProvider printer(small);
    // An almost empty ticket with only psf declared: the other namespaces and all the features
    // below come from the conversion.
    const XmlDocument ticket =
        loadDocument("<psf:PrintTicket version='1' xmlns:psf='" + platform::utf8(uri::printSchemaFramework) + "'/>");
    DriverDevmode settings = printer.defaults();
    // Not the default, so that the copies in the ticket can be traced to the settings: they return
    // as psk:DocumentCopiesAllPages.
    settings.pub.dmCopies = 12;
    // The size covers the private part as well, though the pointer is to the public one.
    ASSERT_EQ(printer.provider->ConvertDevModeToPrintTicket(sizeof settings, &settings.pub, ticket.get()), S_OK);

    // Line breaks and indents are only for reading and are removed below. Sizes are in microns:
    // 8.5 inches by 25400 give 215900, and 11 inches give 279400. The language level 5 comes from
    // PDLMinorLevel in the configuration.
    const std::string expected = R"(
<psf:PrintTicket xmlns:psf="http://schemas.microsoft.com/windows/2003/08/printing/printschemaframework"
    version="1"
    xmlns:xsd="http://www.w3.org/2001/XMLSchema"
    xmlns:xsi="http://www.w3.org/2001/XMLSchema-instance"
    xmlns:ns0000="http://www.w3.org/2001/XMLSchema"
    xmlns:ns0001="http://www.w3.org/2001/XMLSchema-instance"
    xmlns:psk="http://schemas.microsoft.com/windows/2003/08/printing/printschemakeywords"
    xmlns:qim="http://schemas.quillane.example/ptpc/2006/1"
    xmlns:oem="http://schemas.quillane.example/ptpc/oem/2006/1">
  <psf:Feature name="psk:JobDeviceLanguage"><psf:Option name="psk:PCL5e"><psf:ScoredProperty name="psk:LanguageLevel">
        <psf:Value xsi:type="xsd:string">5</psf:Value></psf:ScoredProperty></psf:Option></psf:Feature>
  <psf:Feature name="psk:PageMediaSize"><psf:Option name="psk:NorthAmericaLetter">
      <psf:ScoredProperty name="psk:MediaSizeWidth"><psf:Value xsi:type="xsd:integer">215900</psf:Value>
        </psf:ScoredProperty><psf:ScoredProperty name="psk:MediaSizeHeight">
        <psf:Value xsi:type="xsd:integer">279400</psf:Value></psf:ScoredProperty>
      <psf:Property name="qim:SelectionValue"><psf:Value xsi:type="xsd:integer">2</psf:Value></psf:Property>
      </psf:Option></psf:Feature>
  <psf:Feature name="psk:PageResolution"><psf:Option name="oem:Resolution_600x600">
      <psf:ScoredProperty name="psk:ResolutionX"><psf:Value xsi:type="xsd:integer">600</psf:Value>
        </psf:ScoredProperty><psf:ScoredProperty name="psk:ResolutionY">
        <psf:Value xsi:type="xsd:integer">600</psf:Value></psf:ScoredProperty></psf:Option></psf:Feature>
  <psf:Feature name="psk:PageOutputColor"><psf:Option name="psk:Monochrome"/></psf:Feature>
  <psf:Feature name="psk:JobPageOrder"><psf:Option name="psk:Standard"/></psf:Feature>
  <psf:Feature name="psk:PageOrientation"><psf:Option name="psk:Portrait"/></psf:Feature>
  <psf:Feature name="qim:PageRotate180"><psf:Option name="qim:NoRotation"/></psf:Feature>
  <psf:Feature name="psk:DocumentCollate"><psf:Option name="psk:Uncollated"/></psf:Feature>
  <psf:Feature name="psk:DocumentNUp"><psf:Option><psf:ScoredProperty name="psk:PagesPerSheet">
        <psf:Value xsi:type="xsd:integer">1</psf:Value></psf:ScoredProperty></psf:Option></psf:Feature>
  <psf:Feature name="psk:PagePoster"><psf:Option><psf:ScoredProperty name="psk:SheetsPerPage">
        <psf:Value xsi:type="xsd:integer">1</psf:Value></psf:ScoredProperty></psf:Option></psf:Feature>
  <psf:Feature name="psk:PageScaling"><psf:Option name="psk:None"/></psf:Feature>
  <psf:Feature name="qim:DocumentCoverFront"><psf:Option name="qim:NoCover"/></psf:Feature>
  <psf:Feature name="qim:DocumentCoverBack"><psf:Option name="qim:NoCover"/></psf:Feature>
  <psf:Feature name="psk:DocumentBinding"><psf:Option name="psk:None"/></psf:Feature>
  <psf:Feature name="psk:PageTrueTypeFontMode"><psf:Option name="psk:DownloadAsOutlineFont"/></psf:Feature>
  <psf:Feature name="qim:PageBlackText"><psf:Option name="qim:None"/></psf:Feature>
  <psf:Feature name="qim:DocumentOverlay"><psf:Option name="qim:None"/></psf:Feature>
  <psf:Feature name="qim:DocumentInterleaves"><psf:Option name="qim:NoInterleaves"/></psf:Feature>
  <psf:Feature name="psk:DocumentSeparatorSheet"><psf:Option name="psk:None"/></psf:Feature>
  <psf:Feature name="psk:PageColorManagement"><psf:Option name="psk:None"/></psf:Feature>
  <psf:Feature name="psk:PagePhotoPrintingIntent"><psf:Option name="psk:None"/></psf:Feature>
  <psf:Feature name="psk:JobDigitalSignatureProcessing"><psf:Option name="psk:PrintInvalidSignaturesWithErrorReport"/>
    </psf:Feature>
  <psf:Feature name="oem:JobImageType"><psf:Option name="oem:JPEGMed"/></psf:Feature>
  <psf:Feature name="oem:DocumentHeader"><psf:Option name="oem:Off"/></psf:Feature>
  <psf:Feature name="oem:DocumentFooter"><psf:Option name="oem:Off"/></psf:Feature>
  <psf:ParameterInit name="psk:DocumentCopiesAllPages"><psf:Value xsi:type="xsd:integer">12</psf:Value>
    </psf:ParameterInit>
  <psf:ParameterInit name="oem:DocumentHeaderFooterFontName"><psf:Value xsi:type="xsd:string">Arial</psf:Value>
    </psf:ParameterInit>
  <psf:ParameterInit name="oem:DocumentHeaderFooterFontSize"><psf:Value xsi:type="xsd:integer">15</psf:Value>
    </psf:ParameterInit>
  <psf:ParameterInit name="oem:DocumentHeaderFooterFontWeight"><psf:Value xsi:type="xsd:integer">400</psf:Value>
    </psf:ParameterInit>
  <psf:ParameterInit name="oem:DocumentHeaderFooterFontItalic"><psf:Value xsi:type="xsd:integer">0</psf:Value>
    </psf:ParameterInit>
  <psf:ParameterInit name="oem:DocumentHeaderFooterFontStrikeout"><psf:Value xsi:type="xsd:integer">0</psf:Value>
    </psf:ParameterInit>
  <psf:ParameterInit name="oem:DocumentHeaderFooterFontUnderline"><psf:Value xsi:type="xsd:integer">0</psf:Value>
    </psf:ParameterInit>
  <psf:ParameterInit name="oem:DocumentHeaderFooterFontColor"><psf:Value xsi:type="xsd:string">#FF000000</psf:Value>
    </psf:ParameterInit>
  <psf:Property name="qim:DocumentStartPJL"><psf:Property name="qim:DataType">
      <psf:Value xsi:type="xsd:string">String</psf:Value></psf:Property><psf:Property name="qim:PJL1">
      <psf:Value xsi:type="xsd:string">@PJL JOB DISPLAY="!JOBNAME"</psf:Value></psf:Property></psf:Property>
  <psf:Property name="qim:DocumentEndPJL"><psf:Property name="qim:DataType">
      <psf:Value xsi:type="xsd:string">String</psf:Value></psf:Property><psf:Property name="qim:PJL1">
      <psf:Value xsi:type="xsd:string">@PJL EOJ</psf:Value></psf:Property></psf:Property>
</psf:PrintTicket>)";
    // A break in front of a tag goes away with its indent. What remains are breaks in front of
    // attributes, which become one blank. In the other order, blanks would be left between the
    // tags and the texts would differ.
    const std::string tagAfterTag = std::regex_replace(expected, std::regex("\n *<"), "<");
    EXPECT_EQ(textOf(ticket), std::regex_replace(tagAfterTag, std::regex("\n +"), " ") + "\r\n");
}
