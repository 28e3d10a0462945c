// The provider as a whole, on each sample printer with its finisher and its paper deck.
#include <map>
#include <regex>
#include <set>

#include "printticket/feature_table.h"
#include "printticket/features/choices.h"

namespace {

using Element = Ticket::Element;

platform::Printer withFinisherAndDeck(const std::string& sample) {
    if (sample == kPostScript) return platform::samplePrinter(sample);
    return edited(sample, sample + ".INI",
                  {{"PaperDeck=0", "PaperDeck=1"}, {"StackerUnit=1", "StackerUnit=0\nFinisher=1\nPunchUnit=1"}});
}

// The driver has been told of the new printer, and so knows its units and its fonts.
struct InitialisedProvider : BoundProvider {
    explicit InitialisedProvider(const platform::Printer& sample) : BoundProvider(sample) {
        EXPECT_TRUE(CALL(DrvPrinterEvent)(name(), PRINTER_EVENT_INITIALIZE, 0, 0));
        provider = unboundProvider();
        EXPECT_EQ(bind(*provider), S_OK);
    }
};

struct EverySample : testing::TestWithParam<std::string>, InitialisedProvider {
    EverySample() : InitialisedProvider(withFinisherAndDeck(GetParam())) {}

    std::string changedByItsTicket(const DriverDevmode& settings) {
        return differences(settings, settingsOfDocument(loadDocument(ticketOf(settings).text()), defaults()));
    }
};

INSTANTIATE_TEST_SUITE_P(, EverySample, testing::Values(kPostScript, kPcl, kRaster, kXps), [](const auto& sample) {
    std::string name = sample.param;
    std::erase(name, '-');
    return name;
});

// Without the options that the printer does not offer.
std::vector<const Element*> childrenOf(const Element& parent, std::string_view kind) {
    std::vector<const Element*> found;
    for (const Element& child : parent.children) {
        if (child.kind == kind && (child.constrained.empty() || child.constrained == "psk:None"))
            found.push_back(&child);
    }
    return found;
}

// Options without a name differ in their values: "?(psk:PagesPerSheet=4)".
std::string identityOf(const Element& option) {
    if (option.name != "?") return option.name;
    std::string values;
    for (const Element* property : childrenOf(option, "ScoredProperty")) {
        if (property->hasValue) values += "(" + property->name + "=" + property->value + ")";
    }
    return "?" + values;
}

// Makes tickets out of the capabilities, as an application's print dialog does.
class PrintDialog {
  public:
    using Choices = std::map<const Element*, const Element*>;  // the option of a feature, where it is not the first

    explicit PrintDialog(const Ticket& capabilities) : _capabilities(capabilities) {}

    std::string partsFor(const Element& offered, const Choices& choices) {
        _parameters.clear();
        std::string parts = featureFor(offered, choices);
        for (const std::string& name : _parameters)
            parts += parameter(name, entryFor(name));
        return parts;
    }

  private:
    std::string featureFor(const Element& offered, const Choices& choices) {
        std::string subFeatures;
        for (const Element* part : childrenOf(offered, "Feature"))
            subFeatures += featureFor(*part, choices);
        const auto options = childrenOf(offered, "Option");
        if (options.empty()) return "<psf:Feature name='" + offered.name + "'>" + subFeatures + "</psf:Feature>";

        const Element& option = *(choices.contains(&offered) ? choices.at(&offered) : options.front());
        std::string properties;
        for (const Element* property : childrenOf(option, "ScoredProperty"))
            properties += propertyFor(*property);
        return feature(offered.name, option.name == "?" ? "" : option.name, properties, subFeatures);
    }

    std::string propertyFor(const Element& property) {
        for (const Element* parameter : childrenOf(property, "ParameterRef")) {
            _parameters.insert(parameter->name);
            return reference(property.name, parameter->name);
        }
        return "<psf:ScoredProperty name='" + property.name + "'><psf:Value>" + property.value +
               "</psf:Value></psf:ScoredProperty>";
    }

    // What the user types where the default would mean "nothing".
    std::string entryFor(const std::string& parameter) const {
        static const std::map<std::string, std::string> kTyped = {
            {"psk:DocumentBindingGutter", "12700"},
            {"psk:PageMediaSizeMediaSizeWidth", "150000"},
            {"psk:PageScalingScale", "50"},
            {"qim:DocumentScalingScale", "50"},
        };
        if (kTyped.contains(parameter)) return kTyped.at(parameter);
        const std::string preset = _capabilities.value(parameter + "/psf:DefaultValue");
        return preset.empty() ? "1" : preset;
    }

    const Ticket& _capabilities;
    std::set<std::string> _parameters;
};

bool hasOption(const Element& parent, std::span<const Element* const> path, const std::string& identity) {
    if (path.empty())
        return std::ranges::any_of(childrenOf(parent, "Option"),
                                   [&](const Element* option) { return identityOf(*option) == identity; });
    return std::ranges::any_of(childrenOf(parent, "Feature"), [&](const Element* feature) {
        return feature->name == path.front()->name && hasOption(*feature, path.subspan(1), identity);
    });
}

// No page exception of a ticket gets into the settings.
bool isPageException(const Element& feature) { return feature.name.find("Exception") != std::string::npos; }

// Puts every option into a ticket, that into the settings, and those into a new ticket.
struct OptionSurvey {
    using Path = std::vector<const Element*>;  // a feature of the root, and sub-features

    explicit OptionSurvey(BoundProvider& printer) : press(printer) {
        for (const Element* feature : childrenOf(capabilities.root(), "Feature"))
            if (!isPageException(*feature)) survey({feature}, feature->name);
    }

    void survey(const Path& path, const std::string& name) {
        for (const Element* option : childrenOf(*path.back(), "Option")) {
            ++tried;
            if (!comesBackUnderSomeOption(path, *option)) lost.insert(name + " " + identityOf(*option));
        }
        for (const Element* part : childrenOf(*path.back(), "Feature")) {
            Path longer = path;
            longer.push_back(part);
            survey(longer, name + "/" + part->name);
        }
    }

    // A sub-feature counts only with some options of its feature: a cover has no tray while there is no cover.
    bool comesBackUnderSomeOption(const Path& path, const Element& option) {
        const auto mainOptions = childrenOf(*path.front(), "Option");
        if (path.size() == 1 || mainOptions.empty()) return comesBack(path, {{path.back(), &option}});
        return std::any_of(mainOptions.rbegin(), mainOptions.rend(), [&](const Element* main) {
            return comesBack(path, {{path.front(), main}, {path.back(), &option}});
        });
    }

    bool comesBack(const Path& path, const PrintDialog::Choices& choices) {
        const std::string parts = PrintDialog(capabilities).partsFor(*path.front(), choices);
        const Ticket back = press.ticketOf(press.settingsOf(parts, defaults));
        return hasOption(back.root(), path, identityOf(*choices.at(path.back())));
    }

    BoundProvider& press;
    const DriverDevmode defaults = press.defaults();
    const Ticket capabilities = press.capabilities();
    int tried = 0;
    std::set<std::string> lost;  // "psk:DocumentNUp/qim:NUpBorders qim:On"
};

std::set<std::string> optionsThatCannotComeBack(const std::string& sample) {
    std::set<std::string> options = {
        // The description's paper for user-defined sizes comes back as psk:CustomMediaSize.
        "psk:PageMediaSize oem:custom",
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
    if (sample == kPostScript || sample == kPcl)
        options.insert({"oem:DocumentHeader oem:On", "oem:DocumentFooter oem:On"});
    // Papers with private names are found by their size, and that only once the user has a custom size, as on the
    // PostScript press. Until then they come back as user-defined sizes.
    if (sample != kPostScript) {
        for (const std::string feature :
             {"psk:PageMediaSize", "qim:DocumentCoverFront/qim:MediaSize", "qim:DocumentCoverBack/qim:MediaSize",
              "qim:DocumentInterleaves/qim:MediaSize"})
            options.insert({feature + " oem:iso_sra3_320x450mm", feature + " oem:na_super-b_13x19in"});
    }
    return options;
}

}  // namespace

TEST_P(EverySample, GivesBackEveryOptionThatItOffers) {
    const OptionSurvey survey(*this);
    EXPECT_GT(survey.tried, 200);
    const std::set<std::string> excused = optionsThatCannotComeBack(GetParam());
    for (const std::string& option : survey.lost)
        EXPECT_TRUE(excused.contains(option)) << option << " is lost";
    for (const std::string& option : excused)
        EXPECT_TRUE(survey.lost.contains(option)) << option << " is not lost";
}

// A ticket has no way to say "no image type" or "nothing about colour management".
TEST_P(EverySample, GetsItsDefaultsBackFromTheirTicket) {
    const std::map<std::string, std::string> kChanges = {
        {kPostScript, "sImageType: 0 -> 2"},
        {kPcl, "dmFields: 0xF70F -> 0x80F70F, dmICMMethod: 0 -> 1, sImageType: 0 -> 2"},
        {kRaster, "dmICMMethod: 0 -> 1, sImageType: 0 -> 2"},
        {kXps, "sImageType: 0 -> 2"},
    };
    EXPECT_EQ(changedByItsTicket(defaults()), kChanges.at(GetParam()));
}

TEST_P(EverySample, GetsAFinishedJobBackFromItsTicket) {
    DriverDevmode job = defaultsWith(*this);
    job.pub.dmCopies = 250;
    job.pub.dmOrientation = DMORIENT_LANDSCAPE;
    job.pub.dmPaperSize = DMPAPER_A4;
    job.pub.dmPaperWidth = 2100;
    job.pub.dmPaperLength = 2970;
    job.pub.dmDefaultSource = 258;
    job.priv.lBindLong = 300;
    job.priv.extension.sStaple = 3;
    job.priv.extension.sHolePunch = 2;
    SetFieldText(job.priv.extension.zuTicketLocation, u"Menu <spring> & wine");
    EXPECT_EQ(changedByItsTicket(job), "");
}

TEST(FeatureTable, HasNoRowThatNoPrinterOffers) {
    const platform::Printer documentWriter = edited(kXps, "QIR-900-XPS.INI", {{"Models=", "MXDWConfig=1\nModels="}});
    std::set<std::string> offered;
    for (const platform::Printer& printer :
         {withFinisherAndDeck(kPostScript), withFinisherAndDeck(kRaster), documentWriter}) {
        for (const std::string& name : InitialisedProvider(printer).capabilities().names())
            offered.insert(name.substr(name.find(':') + 1));
    }
    EXPECT_EQ(PTFeatureTable.size(), 47u);
    for (const PTFeatureRow& row : PTFeatureTable) {
        const auto isOffered = [&](QName level) { return offered.contains(platform::utf8(level.local)); };
        EXPECT_TRUE(isOffered(row.page) || isOffered(row.document) || isOffered(row.job))
            << "row " << &row - PTFeatureTable.data() + 1;
    }
}

TEST(SmallPrinter, HasThisTicket) {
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
    const XmlDocument ticket =
        loadDocument("<psf:PrintTicket version='1' xmlns:psf='" + platform::utf8(uri::printSchemaFramework) + "'/>");
    DriverDevmode settings = printer.defaults();
    settings.pub.dmCopies = 12;
    ASSERT_EQ(printer.provider->ConvertDevModeToPrintTicket(sizeof settings, &settings.pub, ticket.get()), S_OK);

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
    const std::string tagAfterTag = std::regex_replace(expected, std::regex("\n *<"), "<");
    EXPECT_EQ(textOf(ticket), std::regex_replace(tagAfterTag, std::regex("\n +"), " ") + "\r\n");
}
