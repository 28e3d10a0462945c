// The overlays of a document.
#include "config/configuration.h"
#include "printticket/features/choices.h"

namespace {

// A provider as a fixture, with access to the folder in which the overlay files are kept.
struct Overlay : testing::Test, BoundProvider {
    // Opens a configuration just for this question and returns the path as a string of its own, in
    // UTF-8 like the texts of the tickets.
    std::string workingFolder() {
        const OwnedConfiguration configuration(ConfigCreate(printer, ConfigModeSheets));
        return platform::utf8(configuration->workingFolder);
    }
};

const std::string kOverlay = "qim:DocumentOverlay", kName = "qim:DocumentOverlayName";

}  // namespace

TEST_F(Overlay, TicketTellsHowTheSettingsUseThem) {
    // Modes come in pairs, the first printing over the page and the second under it. The option
    // tells which pages get the overlay, and the nested feature tells the layer.
    const std::pair<SHORT, std::string> kModes[] = {
        {0, "qim:None"},
        {2, "qim:Include qim:Layering(qim:Overlay)"},
        {4, "qim:Include qim:Layering(qim:Underlay)"},
        {5, "qim:IncludeOddEven qim:Layering(qim:Overlay)"},
        {6, "qim:IncludeOddEven qim:Layering(qim:Underlay)"},
        {9, "qim:Include2 qim:Layering(qim:Overlay)"},
        {10, "qim:Include2 qim:Layering(qim:Underlay)"},
    };
    DriverDevmode settings = defaults();
    for (const auto& [mode, content] : kModes) {
        settings.priv.sOverlay = mode;
        const Ticket ticket = ticketOf(settings);
        EXPECT_EQ(ticket.outline(kOverlay), kOverlay + "(" + content + ")");
        // The name belongs to creating an overlay only, so a ticket that merely uses one doesn't
        // carry it.
        EXPECT_FALSE(ticket.has(kName));
    }

    settings.priv.sOverlay = OverlayMode::overWithExceptionUnder;  // no option stands for it
    EXPECT_FALSE(ticketOf(settings).has(kOverlay));

    settings.priv.sOverlay = OverlayMode::create;
    // The name is written as a parameter of its own, and the option only points to it.
    SetFieldText(settings.priv.wcWMFileName, u"Letterhead");
    const Ticket ticket = ticketOf(settings);
    EXPECT_EQ(ticket.outline(kOverlay), kOverlay + "(qim:Create(qim:Directory=" + workingFolder() +
                                            " qim:FileExtension=ovl qim:Name->" + kName + "))");
    EXPECT_EQ(ticket.value(kName), "Letterhead");
}

TEST_F(Overlay, TicketCanOnlySwitchThemOff) {
    // Starts with an overlay switched on, as from the default of 0 the effect of qim:None couldn't
    // be seen. The row with psk:None shows that the namespace counts too. Options that include or
    // create an overlay change nothing, even if they name a file.
    const auto under = SET(s.priv.sOverlay = OverlayMode::under);
    expectRead(*this,
               {
                   {feature(kOverlay, "qim:None"), "sOverlay: 4 -> 0", under},
                   {feature(kOverlay, "psk:None"), "", under},
                   {feature(kOverlay, "qim:Include2", {}, feature("qim:Overlay", "qim:Form")), "", under},
                   {feature(kOverlay, "qim:Create", reference("qim:Name", kName)) + parameter(kName, "Form"), ""},
               });
}

TEST_F(Overlay, CapabilitiesHaveFilesOnlyWhenTheUserHasSome) {
    // Has to be taken before the file is written below, for comparison with the second reading.
    const Ticket without = capabilities();
    EXPECT_EQ(without.options(kOverlay), "qim:None qim:Create qim:Include qim:Include2 qim:IncludeOddEven");
    EXPECT_EQ(without.value(kOverlay + "/qim:Create/qim:Directory"), "");
    EXPECT_EQ(without.outline(kOverlay + "/qim:Layering"),
              "qim:Layering*(qim:Overlay+ qim:Underlay+'Print under the page')");
    EXPECT_EQ(without.value(kName + "/psf:MaxLength"), "96");
    const std::string kFiles[] = {kOverlay + "/qim:Overlay", kOverlay + "/qim:Overlay2",
                                  "qim:DocumentOverlayException3/qim:Overlay"};

    // One file in the working folder is enough to bring up the three features that list files.
    machine.write(workingFolder() + "\\FORM.ovl", "PS(,CFG.XML,9,1,600,2,Letterhead");
    const Ticket with = capabilities();
    for (const std::string& files : kFiles) {
        // A missing feature gives "(absent)" and not an empty text, so these two checks tell a
        // feature that isn't there from one that is.
        EXPECT_EQ(without.options(files), "(absent)") << files;
        EXPECT_EQ(with.options(files), "") << files;
    }
}
