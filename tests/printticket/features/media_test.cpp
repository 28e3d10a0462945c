// Paper, media type and colour, tray and resolution of the pages.
#include "common/papers.h"
#include "config/config_papers.h"
#include "printticket/devmode/DevmodeHolder.h"
#include "printticket/features/choices.h"
#include "printticket/features/handlers.h"

namespace {

// Joins the test fixture and a provider bound to the kPcl sample in one object, so tests call the
// provider's functions directly and hand *this to the expect helpers. The framework builds a new
// one for each test, so settings changed in one test don't reach the next.
struct Media : testing::Test, BoundProvider {
    Media() : BoundProvider(kPcl) {}
};

// Paper ids as dmPaperSize holds them. 11 comes back in the expected text "dmPaperSize: 8 -> 11"
// further down.
constexpr SHORT kA5 = 11, kExecutive = 7;
const std::string kSize = "psk:PageMediaSize", kTray = "psk:PageInputBin", kResolution = "psk:PageResolution";

// Sizes in the public fields are tenths of a millimetre, while tickets use microns, so 2970 here
// is 297000 in the ticket.
void onA3(DriverDevmode& s) { setPaper(s, DMPAPER_A3, 2970, 4200); }

// Sets all the fields that hold a resolution, so that they agree with each other. The rows that
// want them to disagree set single fields instead. The last value isn't always x or y: option 3
// goes with 2400 by 600 and 1200.
void setResolution(DriverDevmode& s, SHORT option, SHORT x, SHORT y, DWORD windows) {
    s.priv.extension.sResolution = option;
    s.pub.dmPrintQuality = x;
    s.pub.dmYResolution = y;
    s.priv.ulResolution = windows;
}

// Takes the measures in microns. An empty name gives an option that can be told by its measures
// only.
std::string paper(const std::string& name, LONG width, LONG height) {
    return feature(kSize, name, scored("psk:MediaSizeWidth", width) + scored("psk:MediaSizeHeight", height));
}

}  // namespace

TEST_F(Media, GoBothWays) {
    // Each row holds a change to the settings, the feature to look at and the option that stands
    // for the change. The size of 2000 by 3001 fits no paper of the list, so it has to travel as
    // the custom one.
    expectBothWays(*this, {
                              {onA3, kSize, "psk:ISOA3"},
                              {SET(setPaper(s, DMPAPER_USER, 2000, 3001)), kSize, "psk:CustomMediaSize"},
                              {SET(s.priv.sMediaTypeIndex = 5), "psk:PageMediaType", "psk:CardStock"},
                              {SET(s.priv.extension.sMediaColor = 1), "psk:PageMediaColor", "psk:Yellow"},
                              {SET(s.priv.extension.sMediaColor = 3), "psk:PageMediaColor", "oem:Chamois"},
                              {SET(s.pub.dmDefaultSource = 258), kTray, "oem:Tray2"},
                              {SET(setResolution(s, 0, 300, 300, 300)), kResolution, "oem:Resolution_300x300"},
                              {SET(setResolution(s, 3, 2400, 600, 1200)), kResolution, "oem:Resolution_2400x600"},
                          });
}

TEST_F(Media, TicketSaysHowThePrinterSelectsThem) {
    // The comma joins two changes into one. The resolution and the media type aren't touched, so
    // the checks on them below see the defaults.
    const Ticket ticket = ticketOf(defaultsWith(*this, SET(onA3(s), s.pub.dmDefaultSource = 258)));
    EXPECT_EQ(ticket.outline(kSize),
              kSize + "(psk:ISOA3(psk:MediaSizeWidth=297000 psk:MediaSizeHeight=420000 qim:SelectionValue=5))");
    // A listed paper carries its measures inside the option. Only the custom size refers to this
    // parameter, so it must not turn up beside ISOA3.
    EXPECT_FALSE(ticket.has("psk:PageMediaSizeMediaSizeWidth"));
    EXPECT_EQ(ticket.outline("psk:PageMediaType"), "psk:PageMediaType(psk:Plain(qim:SelectionString=PLAIN))");
    // The index is the tray's number, not the value of the public field: 258 is written as 2.
    EXPECT_EQ(ticket.outline(kTray), kTray + "(oem:Tray2(qim:SelectionIndex=2))");
    EXPECT_EQ(ticket.outline(kResolution),
              kResolution + "(oem:Resolution_600x600(psk:ResolutionX=600 psk:ResolutionY=600))");
}

TEST_F(Media, SettingsWithoutAnOptionHaveNoneOrTheDefault) {
    // Rows that are only written, because the option doesn't lead back to the same settings. With
    // scaling to fit, the target paper counts: the page is A3, yet the ticket says ISOA5. Paper 7
    // has no option here and goes out as the custom size, and colour 4 leaves the feature out
    // altogether.
    expectWritten(*this,
                  {
                      {SET(onA3(s), s.priv.sScale = Scaling::fit, s.priv.sScaleTarget = kA5, s.priv.sTargetWidth = 1480,
                           s.priv.sTargetLength = 2100),
                       kSize, "psk:ISOA5"},
                      {SET(setPaper(s, kExecutive, 1842, 2667)), kSize, "psk:CustomMediaSize"},
                      {SET(s.priv.acceptMark = 'B', s.priv.sMediaTypeIndex = 0), "psk:PageMediaType", "psk:Plain"},
                      {SET(s.priv.extension.sMediaColor = 4), "psk:PageMediaColor", "(absent)"},
                      // An application changes the public fields only, and they decide.
                      {SET(s.priv.ulResolution = 300), kResolution, "oem:Resolution_600x600"},
                      {SET(s.pub.dmPrintQuality = s.pub.dmYResolution = 300), kResolution, "oem:Resolution_300x300"},
                      {SET(s.priv.extension.sResolution = 0), kResolution, "oem:Resolution_600x600"},
                  });
}

// The provider repairs such settings as it loads them, so the writers are called without it.
TEST_F(Media, PublicFieldsCountOnlyWithTheirFlags) {
    // hasOption tells whether the writer must leave a selected option, not which one. Once the
    // DM_PAPERSIZE flag is gone no size is written, unless scaling to fit names a target paper,
    // which needs no flag. For the resolution, changing one of the two public fields gives 300 by
    // 600 or 600 by 300, which is no option. Without flags there is an option again.
    const struct {
        SettingsChange change;
        void (*write)(PTDocument&, const DevmodeHolder*);
        QName feature;
        bool hasOption;
    } kRows[] = {
        {SET(s.pub.dmFields = DM_PAPERSIZE), WritePageMediaSize, "PageMediaSize"_psk, true},
        {SET(s.pub.dmFields &= ~DM_PAPERSIZE), WritePageMediaSize, "PageMediaSize"_psk, false},
        {SET(s.pub.dmFields = 0, s.priv.sScale = Scaling::fit, s.priv.sScaleTarget = DMPAPER_A3), WritePageMediaSize,
         "PageMediaSize"_psk, true},
        {SET(s.pub.dmFields &= ~DM_DEFAULTSOURCE), WritePageInputBin, "PageInputBin"_psk, false},
        {SET(s.pub.dmPrintQuality = 300), WritePageResolution, "PageResolution"_psk, false},
        {SET(s.pub.dmYResolution = 300), WritePageResolution, "PageResolution"_psk, false},
        {SET(s.pub.dmFields = 0, s.pub.dmPrintQuality = s.pub.dmYResolution = 300), WritePageResolution,
         "PageResolution"_psk, true},
    };
    // One configuration serves all rows, and only the devmode in the holder is replaced from row
    // to row.
    DevmodeHolder holder(SharedConfiguration(OwnedConfiguration(ConfigCreate(printer, ConfigModeCapabilities))));
    for (const auto& row : kRows) {
        // Starts from the defaults each time, so that the changes of earlier rows don't add up.
        holder.devmode = changed(defaults(), row.change);
        // A fresh ticket without any feature for each row. An option found afterwards can only
        // come from this row's writer.
        const XmlDocument ticket = documentOf("");
        PTDocument document(PTDocument::Mode::ticket, holder.configuration());
        // Ends the test on failure, since the writer and the check below both work on the attached
        // document.
        ASSERT_EQ(document.Attach(ticket.get()), S_OK);
        row.write(document, &holder);
        // The row number is the distance of the element from the start of the array. This needs
        // the loop variable to be a reference, as a copy would lie outside the array.
        EXPECT_EQ(static_cast<bool>(document.GetSelectedOption(row.feature)), row.hasOption) << "row " << &row - kRows;
    }
}

TEST_F(Media, TicketsOfOtherPrintersAreUnderstoodAsFarAsTheyGo) {
    // The expected texts list only the fields that differ after reading, with the value before and
    // after. An empty text means that the ticket changed nothing.
    const std::string toA5 = "dmPaperSize: 8 -> 11, dmPaperLength: 4200 -> 2100, dmPaperWidth: 2970 -> 1480";
    const std::string dots = scored("psk:ResolutionX", 300) + scored("psk:ResolutionY", 300);
    // The custom size holds no numbers itself but points to two parameters, whose values stand
    // elsewhere in the ticket.
    const std::string custom = reference("psk:MediaSizeWidth", "psk:W") + reference("psk:MediaSizeHeight", "psk:H");
    // The third entry gives the settings to start from, and rows without it start from the
    // defaults. A known name is enough even if measures are missing or zero, and an unknown or
    // empty name is matched by its measures: 147960 by 210040 microns is still A5. A size that
    // fits no paper becomes paper 256, as B4 does, unless it is larger than the printer takes.
    // Lengths counted in dots follow the resolution: from 600 to 300, a binding of 300 becomes
    // 150.
    expectRead(
        *this,
        {
            {paper("psk:ISOA5", 148000, 210000), toA5, onA3},
            {paper("psk:Unheard", 147960, 210040), toA5, onA3},
            {feature(kSize, "oem:CustomMediaSize", custom) + parameter("psk:W", 100000) + parameter("psk:H", 420000),
             "dmPaperSize: 8 -> 256, dmPaperWidth: 2970 -> 1000", onA3},
            {feature(kSize, "psk:CustomMediaSize", custom) + parameter("psk:W", 100000), ""},
            {feature(kSize, "psk:ISOA5", scored("psk:MediaSizeWidth", 148000)), toA5, onA3},
            {paper("psk:ISOA5", 0, 0), toA5, onA3},
            {paper("psk:Unheard", 0, 420000), "", onA3},
            {paper("psk:ISOB4", 250000, 353000),
             "dmPaperSize: 8 -> 256, dmPaperLength: 4200 -> 3530, dmPaperWidth: 2970 -> 2500", onA3},
            {paper("psk:ISOA0", 841000, 1189000), "", onA3},  // larger than the printer takes
            {paper("", 148000, 210000), toA5, onA3},
            {paper("", 0, 0), "", onA3},
            {paper("psk:CustomMediaSize", 148000, 210000), toA5, onA3},
            {feature("psk:PageMediaType", "psk:Fabric"), "sMediaTypeIndex: 3 -> 1", SET(s.priv.sMediaTypeIndex = 3)},
            {feature("psk:JobInputBin", "oem:Tray1"), "dmDefaultSource: 1024 -> 257"},
            {feature("psk:JobInputBin", "oem:Tray1") + feature("psk:DocumentInputBin", "oem:Tray3"),
             "dmDefaultSource: 1024 -> 257"},
            {feature(kTray, "oem:Tray5"), "dmDefaultSource: 257 -> 1024", SET(s.pub.dmDefaultSource = 257)},
            {feature(kResolution, "psk:Draft", scored("psk:ResolutionX", 300)), ""},
            {feature(kResolution, "oem:Resolution_300x300"),
             "dmPrintQuality: 600 -> 300, dmYResolution: 600 -> 300, ulResolution: 600 -> 300, lBindLong: 300 -> 150, "
             "sMarginTop: 100 -> 50, sResolution: 1 -> 0",
             SET(s.priv.lBindLong = 300, s.priv.sMarginTop = 100)},
        });
    // Both dots given decide where the name doesn't help. The row above with psk:ResolutionX alone
    // changes nothing, so one of them isn't enough.
    for (const char* const option : {"psk:Draft", ""})
        EXPECT_EQ(ticketOf(settingsOf(feature(kResolution, option, dots))).options(kResolution),
                  "oem:Resolution_300x300");
}

TEST_F(Media, CapabilitiesListWhatThePrinterHas) {
    const Ticket all = capabilities();
    // The option only refers to the two parameters. Their limits stand in definitions of their
    // own, checked next.
    EXPECT_EQ(all.outline(kSize + "/psk:CustomMediaSize"),
              "psk:CustomMediaSize+(psk:MediaSizeWidth->psk:PageMediaSizeMediaSizeWidth "
              "psk:MediaSizeHeight->psk:PageMediaSizeMediaSizeHeight)");
    // All values are microns: the default of 279400 is 11 inches.
    EXPECT_EQ(all.outline("psk:PageMediaSizeMediaSizeHeight"),
              "psk:PageMediaSizeMediaSizeHeight'Paper height'(psf:DataType=xsd:integer psf:DefaultValue=279400 "
              "psf:MinValue=148000 psf:MaxValue=488000 psf:Multiple=1 psf:UnitType=microns "
              "psf:Mandatory=psk:Conditional)");
    EXPECT_FALSE(all.has(kSize + "/qim:UsePageMediaSize"));
    for (const std::string& size : {kSize, std::string("qim:DocumentCoverFront/qim:MediaSize")})
        EXPECT_FALSE(all.has(size + "/oem:custom")) << "the description's paper without a size";
    EXPECT_EQ(all.outline(kTray + "/oem:Tray5"), "oem:Tray5!'Tray 5'(qim:SelectionIndex=5)");  // no paper deck
    EXPECT_EQ(all.options("psk:PageMediaColor"), "psk:White psk:Yellow psk:Blue oem:Chamois");
    // Offers less than a ticket may carry: oem:Resolution_2400x600 isn't listed here, although
    // GoBothWays takes it through a ticket.
    EXPECT_EQ(all.options(kResolution), "oem:Resolution_300x300 oem:Resolution_600x600 oem:Resolution_1200x1200");
}

TEST_F(Media, UsersOwnSizeIsAPaperLikeTheOthers) {
    const OwnedConfiguration configuration(ConfigCreate(printer, ConfigModeSheets));
    // Measures are hundredths of a millimetre here. 12000 by 30050 becomes 1200 by 3005 in the
    // public fields, 120.0x300.5mm in the option's name and 120000 by 300500 microns in the
    // capabilities.
    ConfigSetCustomSize(*configuration, -1, u"Menu", 12000, 30050, true);
    // Everything below needs the stored size, so the test ends here if saving fails.
    ASSERT_TRUE(ConfigSaveCustomSizes(*configuration));
    expectBothWays(*this, {{SET(setPaper(s, kFirstCustomPaperId, 1200, 3005)), kSize, "oem:custom_120.0x300.5mm"}});
    EXPECT_EQ(capabilities().outline(kSize + "/oem:custom_120.0x300.5mm"),
              "oem:custom_120.0x300.5mm+'Menu'(psk:MediaSizeWidth=120000 psk:MediaSizeHeight=300500)");
}

TEST(MediaOfOtherPrinters, NamesWithBlanksComeBackAndTextsSelectPapers) {
    // Gives a tray a name that can't be used as an XML name, and a paper a selection value that
    // isn't a number. In the option's name blanks become underscores and brackets become hyphens.
    BoundProvider press(edited(
        kPcl, "CFG.XML", {{"name=\"AutoSelect\"", "name=\"Any tray (auto)\""}, {"Value=\"41\"", "Value=\"B+\""}}));
    // Goes from ticket to settings and back to a ticket, which shows that the altered name still
    // finds its tray.
    const DriverDevmode chosen = press.settingsOf(feature(kTray, "oem:Any_tray_-auto-"));
    EXPECT_EQ(press.ticketOf(chosen).options(kTray), "oem:Any_tray_-auto-");
    // The value has to arrive as text, since B+ can't pass through a number.
    EXPECT_NE(press.capabilities().outline(kSize).find("qim:SelectionValue=B+"), std::string::npos);
}

TEST(MediaOfOtherPrinters, CustomSizeWithoutTrayLimitsLiesBetweenThePapers) {
    const std::pair<std::string, std::string> noMinimum = {"CustomSizeMinimumSize", "A"},
                                              noMaximum = {"CustomSizeMaximumSize", "B"};
    // Renames the limits in the description, so that the provider no longer finds them under their
    // names and has to take the range from the papers.
    BoundProvider press(edited(kPcl, "CFG.XML", {noMinimum, noMinimum, noMinimum, noMaximum, noMaximum, noMaximum}));
    const Ticket all = press.capabilities();
    // 148000 microns is the width of A5, and 330200 is 13 inches.
    EXPECT_EQ(all.value("psk:PageMediaSizeMediaSizeWidth/psf:MinValue"), "148000");
    EXPECT_EQ(all.value("psk:PageMediaSizeMediaSizeWidth/psf:MaxValue"), "330200");
}

TEST(MediaOfOtherPrinters, EveryResolutionOfTheXpsPipelineIsSquare) {
    BoundProvider press(kXps);
    // The option's name is only a label here. On this printer it stands for 1200 by 1200, while
    // the same option 3 of the kPcl sample means 2400 by 600.
    EXPECT_EQ(press.capabilities().value(kResolution + "/oem:Resolution_2400x600/psk:ResolutionY"), "1200");
    expectBothWays(press, {{SET(setResolution(s, 3, 1200, 1200, 1200)), kResolution, "oem:Resolution_2400x600"}});
}
