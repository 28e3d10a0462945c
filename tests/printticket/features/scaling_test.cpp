/*
 * Checks how page scaling passes between the driver's settings and print tickets. The settings
 * hold two scales, the application's dmScale and the driver's own sScale with its target, and the
 * printer language decides which ticket feature carries which. PCL puts the driver's scale into
 * psk:PageScaling, while PostScript keeps that feature for dmScale and adds qim:DocumentScaling
 * for the driver. Most tests go through a bound provider, but the one about the ticket's paper
 * calls the reading functions directly, after setting the paper and in a fixed order.
 */
#include "printticket/devmode/loaded_holder.h"
#include "printticket/devmode/media_mappers.h"
#include "printticket/features/choices.h"
#include "printticket/features/handlers.h"

namespace {

// sScaleTarget is a percentage here but a paper number in onA3, so its meaning depends on the mode
// in sScale.
SettingsChange zoom(SHORT mode, SHORT percent) { return SET(s.priv.sScale = mode; s.priv.sScaleTarget = percent); }
// The target size is in tenths of a millimetre: 2970 by 4200 is the 297 by 420 mm of A3.
SettingsChange onA3(SHORT mode) {
    return SET(s.priv.sScale = mode; s.priv.sScaleTarget = DMPAPER_A3; s.priv.sTargetWidth = 2970;
               s.priv.sTargetLength = 4200);
}

// The scale refers to a parameter called qim:Percent for both prefixes, unlike the provider's own
// tickets, so a reader has to follow the reference to find the number. Without an alignment the
// ticket names none, which lets a test see what the reader chooses by itself.
std::string scaled(const std::string& prefix, int percent, const std::string& alignment = {}) {
    return feature(prefix == "psk" ? "psk:PageScaling" : "qim:DocumentScaling", prefix + ":CustomSquare",
                   reference(prefix + ":Scale", "qim:Percent"), alignment) +
           parameter("qim:Percent", percent);
}

const std::string kTopLeft = feature("psk:ScaleOffsetAlignment", "psk:TopLeft");

}  // namespace

TEST(Scaling, ThePublicFeatureCarriesTheDriversScale) {
    BoundProvider press(kPcl);
    const std::string name = "psk:PageScaling", alignment = name + "/psk:ScaleOffsetAlignment";
    expectBothWays(press, {
                              {SET(), name, "psk:None"},
                              {SET(), alignment, "(absent)"},
                              {zoom(Scaling::zoomCentered, 80), name, "psk:CustomSquare"},
                              {zoom(Scaling::zoomCentered, 80), alignment, "psk:Center"},
                              {zoom(Scaling::zoom, 400), alignment, "psk:TopLeft"},
                              {zoom(Scaling::zoom, 400), "qim:DocumentScaling", "(absent)"},
                          });
    // These rows are checked in writing only. A zoom of 100 becomes None without a scale, for
    // instance, so its ticket cannot be told from one without scaling.
    expectWritten(press, {
                             {onA3(Scaling::fit), name, "psk:FitApplicationMediaSizeToPageImageableSize"},
                             {onA3(Scaling::fit), alignment, "psk:TopLeft"},
                             {onA3(Scaling::fitCentered), alignment, "psk:Center"},
                             {onA3(Scaling::actualSize), name, "psk:CustomSquare"},
                             {onA3(Scaling::actualSizeCentered), alignment, "psk:Center"},
                             {zoom(Scaling::zoom, 100), name, "psk:None"},
                             {zoom(Scaling::zoom, 100), "psk:PageScalingScale", "(absent)"},
                         });
    const auto percentOf = [&](const SettingsChange& change) {
        return press.ticketOf(defaultsWith(press, change)).value("psk:PageScalingScale");
    };
    EXPECT_EQ(percentOf(onA3(Scaling::actualSize)), "100");
    // DEVMODE marks dmScale as valid by DM_SCALE, so the change sets both.
    const auto applicationScales = SET(s.pub.dmFields |= DM_SCALE; s.pub.dmScale = 50);
    EXPECT_EQ(percentOf(applicationScales), "50");
    // The driver's zoom wins over the application's scale: the ticket says 80, neither 50 nor
    // their product of 40.
    EXPECT_EQ(percentOf(SET(applicationScales(s); zoom(Scaling::zoom, 80)(s))), "80");
}

TEST(Scaling, PostScriptHasTheApplicationsScaleBesideTheDrivers) {
    BoundProvider press;
    // Each scale gets its own feature here: 150 from dmScale goes to the public one and 80 from
    // the zoom to the private one, so that nothing is lost on the way back.
    const DriverDevmode both = defaultsWith(press, SET(s.pub.dmScale = 150; zoom(Scaling::zoom, 80)(s)));
    const Ticket ticket = press.ticketOf(both);
    EXPECT_EQ(ticket.outline("psk:PageScaling"), "psk:PageScaling(psk:CustomSquare(psk:Scale->psk:PageScalingScale))");
    EXPECT_EQ(ticket.value("psk:PageScalingScale"), "150");
    EXPECT_EQ(ticket.outline("qim:DocumentScaling"),
              "qim:DocumentScaling(qim:CustomSquare(qim:Scale->qim:DocumentScalingScale) "
              "qim:ScaleOffsetAlignment(qim:TopLeft))");
    EXPECT_EQ(press.lostOnTheWay(both), "");
    expectBothWays(press, {{SET(s.pub.dmScale = 150), "qim:DocumentScaling", "qim:None"},
                           {zoom(Scaling::zoomCentered, 80), "psk:PageScalingScale", "(absent)"}});
    // Each feature changes its own scale and leaves the other alone, so psk:None resets dmScale to
    // 100 and keeps the zoom of 80. Percentages are held between 25 and 400, which turns 1 into 25
    // and 70000 into 400, but -1 counts as no scaling and gives 100.
    expectRead(press, {
                          {feature("psk:PageScaling", "psk:None"), "dmScale: 150 -> 100",
                           SET(s.pub.dmScale = 150; zoom(Scaling::zoom, 80)(s))},
                          {feature("qim:DocumentScaling", "qim:None"), "sScale: 2 -> 0", zoom(Scaling::zoom, 80)},
                          {scaled("psk", 50, kTopLeft), "dmScale: 100 -> 50", zoom(Scaling::zoomCentered, 80)},
                          {scaled("psk", 1), "dmScale: 100 -> 25"},
                          {scaled("psk", 70000), "dmScale: 100 -> 400"},
                          {scaled("psk", -1), "dmScale: 150 -> 100", SET(s.pub.dmScale = 150)},
                      });
}

TEST(Scaling, TicketsOfOtherProgramsAreRead) {
    BoundProvider press(kPcl);
    // Fitting and actual size store the sheet as their target: paper 1 is Letter, 2159 by 2794
    // tenths of a millimetre.
    const std::string onLetter = ", sScaleTarget: 0 -> 1, sTargetLength: 0 -> 2794, sTargetWidth: 0 -> 2159";
    // Without an alignment, 80 percent is centered (66), unless a zoom at the top left (2) is
    // already set. 100 percent becomes actual size, 68 centered or 4 at the top left, and 0 is
    // treated the same way. 1000 is cut to 400. The private feature is ignored on PCL, and a
    // CustomSquare without a scale changes nothing.
    expectRead(
        press,
        {
            {scaled("psk", 80), "sScale: 0 -> 66, sScaleTarget: 0 -> 80"},
            {scaled("psk", 80), "sScaleTarget: 50 -> 80", zoom(Scaling::zoom, 50)},  // stays at the top left
            {scaled("psk", 50, feature("psk:ScaleOffsetAlignment", "psk:Center")), "sScale: 2 -> 66",
             zoom(Scaling::zoom, 50)},
            {scaled("psk", 100), "sScale: 0 -> 68" + onLetter},
            {scaled("psk", 100, kTopLeft), "sScale: 0 -> 4" + onLetter},
            {scaled("psk", 0, kTopLeft), "sScale: 0 -> 4" + onLetter},
            {scaled("psk", 1000), "sScale: 0 -> 66, sScaleTarget: 0 -> 400"},
            {scaled("qim", 80), ""},
            {feature("psk:PageScaling", "psk:CustomSquare", "", kTopLeft), "", zoom(Scaling::zoomCentered, 50)},
            {feature("psk:PageScaling", "psk:FitApplicationMediaSizeToPageMediaSize", "", kTopLeft),
             "sScale: 0 -> 33" + onLetter},
            {feature("psk:PageScaling", "psk:FitApplicationBleedSizeToPageImageableSize"), "sScale: 0 -> 1" + onLetter},
        });
}

// Validation adds the private feature to a PostScript ticket, so that the next reading finds two ways to scale.
TEST(Scaling, TheTicketsPaperIsPrintedOnHoweverManyFeaturesScale) {
    // When fitting, the ticket's A4 becomes the sheet to print on and the page goes back to
    // Letter. Without fitting the page itself is A4. The third row shows that the private None,
    // read second, also undoes the paper change made by the public fit.
    const std::string fit = feature("psk:PageScaling", "psk:FitApplicationMediaSizeToPageMediaSize");
    const struct {
        std::string parts;
        SHORT mode, pagePaper;
    } cases[] = {
        {fit, Scaling::fitCentered, DMPAPER_LETTER},
        {fit + feature("qim:DocumentScaling", "qim:FitApplicationImageableSizeToPageImageableSize"),
         Scaling::fitCentered, DMPAPER_LETTER},
        {fit + feature("qim:DocumentScaling", "qim:None"), Scaling::none, DMPAPER_A4},
        {scaled("qim", 100), Scaling::actualSizeCentered, DMPAPER_A4},
    };
    LoadedHolder press;
    // COM has to outlive the ticket documents made in the loop, so its scope is opened before
    // them.
    const ComScope com;
    for (const auto& row : cases) {
        SCOPED_TRACE(row.parts);
        PTDocument ticket(PTDocument::Mode::ticket, *press.configuration);
        ASSERT_EQ(ticket.Attach(loadDocument(ticketText(row.parts, "urn:press")).get()), S_OK);
        // Loading for each row keeps the mode and paper of the row before out of the result.
        press.holder.Load(nullptr);
        // The paper has to be set before the scaling is read, because fitting moves it to the
        // target. The size is in micrometres here, so 210000 reappears as 2100 tenths of a
        // millimetre in dmPaperWidth and as 21000 hundredths in the effective width.
        DevmodeSetPaper(press.holder, MediaFeatureKind::page, TEXT("ISOA4"), 210000, 297000);
        ReadPageScaling(ticket, press.holder);
        ReadDocumentScaling(ticket, press.holder);
        EXPECT_EQ(press.priv.sScale, row.mode);
        EXPECT_EQ(press.pub.dmPaperSize, row.pagePaper);
        EXPECT_EQ(press.pub.dmPaperWidth, row.pagePaper == DMPAPER_A4 ? 2100 : 2159);
        EXPECT_EQ(DevmodeGetEffectivePaperId(press.holder), DMPAPER_A4);
        EXPECT_EQ(DevmodeGetEffectivePaperWidth(press.holder), 21000);
        EXPECT_EQ(DevmodeGetEffectivePaperLength(press.holder), 29700);
    }
}

// On PCL the public feature offers fitting and alignment. On PostScript it keeps only None and
// CustomSquare, and fitting moves to the private feature, so a client never sees it twice. The
// limits of 25 and 400 are those that reading enforces.
TEST(Scaling, CapabilitiesOfferFittingInOneFeatureOnly) {
    const Ticket pcl = BoundProvider(kPcl).capabilities();
    EXPECT_EQ(pcl.outline("psk:PageScaling"),
              "psk:PageScaling*(psk:None+ psk:CustomSquare+'Zoom'(psk:Scale->psk:PageScalingScale) "
              "psk:FitApplicationMediaSizeToPageImageableSize+'Fit to paper' "
              "psk:ScaleOffsetAlignment*(psk:Center+ psk:TopLeft+))");
    EXPECT_EQ(pcl.outline("psk:PageScalingScale"),
              "psk:PageScalingScale'Zoom'(psf:DataType=xsd:integer psf:DefaultValue=100 psf:MinValue=25 "
              "psf:MaxValue=400 psf:Multiple=1 psf:UnitType=percent psf:Mandatory=psk:Conditional)");
    EXPECT_FALSE(pcl.has("qim:DocumentScaling") || pcl.has("qim:DocumentScalingScale"));

    const Ticket postScript = BoundProvider().capabilities();
    EXPECT_EQ(postScript.outline("psk:PageScaling"),
              "psk:PageScaling*(psk:None+ psk:CustomSquare+'Zoom'(psk:Scale->psk:PageScalingScale))");
    // With two percentages on offer the display names must differ: Scale for the application's,
    // Zoom for the driver's.
    EXPECT_EQ(postScript.value("psk:PageScalingScale/psk:DisplayName"), "Scale");
    EXPECT_EQ(postScript.options("qim:DocumentScaling"),
              "qim:None qim:CustomSquare qim:FitApplicationImageableSizeToPageImageableSize");
    EXPECT_EQ(postScript.value("qim:DocumentScalingScale/psk:DisplayName"), "Zoom");
}
