// Binding, staples and holes.
#include "printticket/features/choices.h"

namespace {

// The press comes with its finisher and the punch unit in that.
struct Finishing : testing::Test, BoundProvider {
    // Both replacements reach from the end of the unit's name to the attribute after it, so other
    // units that are shipped separately are left alone.
    Finishing()
        : BoundProvider(edited(kPostScript, "CFG.XML",
                               {{R"(FINISHER" ShippingUnit="false")", R"(FINISHER" ShippingUnit="true")"},
                                {R"(PUNCH_UNIT" ShippingUnit="false")", R"(PUNCH_UNIT" ShippingUnit="true")"}})) {}
};

const std::string kBinding = "psk:DocumentBinding", kStaple = "psk:DocumentStaple", kPunch = "psk:DocumentHolePunch";
const std::string kGutter = "psk:DocumentBindingGutter", kSignature = "qim:DocumentBookletSignaturePages";

// Makes a binding as another program would write it: the option refers to the two parameters, and
// their values follow as separate parts. Both are there for every option, so a binding that is no
// booklet also carries a signature value, by default 0. The gutter is in microns.
std::string bound(const std::string& name, const std::string& option, LONG gutter, LONG signature = 0) {
    return feature(name, option,
                   reference("psk:BindingGutter", kGutter) + reference("qim:SignaturePages", kSignature)) +
           parameter(kGutter, gutter) + parameter(kSignature, signature);
}

}  // namespace

TEST_F(Finishing, GoesBothWays) {
    // The sign of the margin picks the side, and the orientation turns it: -300 on the long edge
    // is psk:BindRight in portrait but psk:BindBottom in landscape. For booklets sPageOrder tells
    // the Japanese kind from the other.
    expectBothWays(*this, {
                              {unchanged, kBinding, "psk:None"},
                              {SET(s.priv.lBindLong = 300), kBinding, "psk:BindLeft"},
                              {SET(s.priv.lBindShort = 300), kBinding, "psk:BindTop"},
                              {SET(s.priv.lBindLong = -300), kBinding, "psk:BindRight"},
                              {SET(s.priv.lBindLong = -300, s.pub.dmOrientation = 2), kBinding, "psk:BindBottom"},
                              {SET(s.priv.sBookletPrint = 8, s.priv.usCenterMargin = 120), kBinding, "psk:Booklet"},
                              {SET(s.priv.sBookletPrint = 1, s.priv.sPageOrder = 1), kBinding, "qim:JapaneseBooklet"},
                              {SET(s.priv.extension.sStaple = 3), kStaple, "psk:StapleDualLeft"},
                              {SET(s.priv.extension.sHolePunch = 2), kPunch, "oem:ThreeHolesLeft"},
                          });
}

TEST_F(Finishing, AllBindingsShareOneGutter) {
    const struct {
        SettingsChange change;
        const char *options, *gutter, *signature;
    } kRows[] = {
        {unchanged, "psk:None", "(absent)", "(absent)"},
        {SET(s.priv.lBindLong = 300, s.priv.lBindShort = 150), "psk:BindLeft", "12700", "(absent)"},
        {SET(s.priv.sBookletPrint = 8, s.priv.usCenterMargin = 120, s.priv.lBindShort = -6), "psk:Booklet", "5080",
         "8"},
        {SET(s.priv.sBookletPrint = 1, s.priv.usCenterMargin = 120, s.priv.ulResolution = 0), "psk:Booklet", "0", "0"},
    };
    for (const auto& row : kRows) {
        const Ticket ticket = ticketOf(defaultsWith(*this, row.change));
        EXPECT_EQ(ticket.options(kBinding), row.options);
        EXPECT_EQ(ticket.value(kGutter), row.gutter) << row.options;
        EXPECT_EQ(ticket.value(kSignature), row.signature) << row.options;
    }
}

TEST_F(Finishing, TicketsOfOtherProgramsChangeWhatTheyTellOf) {
    const auto booklet = SET(s.priv.sBookletPrint = 8, s.priv.lBindLong = 60);
    // A signature has to be a positive multiple of four: 12 is kept, whereas -4 and 6 become 1,
    // the plain booklet. So does 40000, which is a multiple of four but more than a signed 16-bit
    // number holds. psk:None clears the margin as well, while psk:BindRight without a gutter ends
    // the booklet and leaves the 60 dots alone. An option with the wrong prefix changes nothing.
    expectRead(*this, {
                          {bound("psk:JobBindAllDocuments", "psk:BindTop", 2540, 8), "lBindShort: 0 -> 60"},
                          {bound(kBinding, "psk:Booklet", 0, 12), "sBookletPrint: 0 -> 12"},
                          {bound(kBinding, "psk:Booklet", 0, -4), "sBookletPrint: 0 -> 1"},
                          {bound(kBinding, "psk:Booklet", 0, 6), "sBookletPrint: 0 -> 1"},
                          {bound(kBinding, "psk:Booklet", 0, 40000), "sBookletPrint: 0 -> 1"},
                          {bound(kBinding, "psk:None", 0), "sBookletPrint: 8 -> 0, lBindLong: 60 -> 0", booklet},
                          {feature(kBinding, "psk:BindRight"), "sBookletPrint: 8 -> 0", booklet},
                          {bound(kBinding, "qim:Booklet", 0), "", booklet},
                          {feature("psk:JobStapleAllDocuments", "psk:StapleTopLeft"), "sStaple: 0 -> 1"},
                          {feature("psk:JobHolePunch", "oem:TwoHolesLeft"), "sHolePunch: 0 -> 1"},
                          {feature(kStaple, "psk:StapleDualTop"), "sStaple: 2 -> 0", SET(s.priv.extension.sStaple = 2)},
                      });
}

TEST_F(Finishing, CapabilitiesOfferEveryBinding) {
    const Ticket all = capabilities();
    EXPECT_EQ(all.options(kBinding),
              "psk:None psk:Booklet qim:JapaneseBooklet psk:BindLeft psk:BindTop psk:BindRight psk:BindBottom");
    // The multiple of four is the same rule that reading applies to signatures.
    EXPECT_EQ(all.outline(kSignature), kSignature +
                                           "'Pages per signature'(psf:DataType=xsd:integer psf:DefaultValue=0 "
                                           "psf:MinValue=0 psf:MaxValue=250000 psf:Multiple=4 psf:UnitType=pages "
                                           "psf:Mandatory=psk:Conditional)");
    EXPECT_EQ(all.value(kGutter + "/psf:UnitType"), "microns");
    EXPECT_EQ(all.value(kPunch + "/psk:DisplayName"), "Hole punch");
}

// This printer is used as the sample has it, without the finisher being added. The option is still
// listed, marked with an exclamation mark, but a ticket that asks for it changes nothing.
TEST(FinishingOfOtherPrinters, NeedsAFinisher) {
    BoundProvider press(kPcl);
    EXPECT_EQ(press.capabilities().outline(kStaple + "/psk:SaddleStitch"), "psk:SaddleStitch!'Saddle stitch'");
    EXPECT_EQ(press.changesBy(feature(kStaple, "psk:SaddleStitch")), "");
}

TEST(FinishingOfOtherPrinters, IsNoFeatureWhereTheDescriptionLacksIt) {
    // With its ID renamed the feature disappears from the capabilities and from written tickets
    // alike; no fixed option takes its place.
    BoundProvider press(edited(kPcl, "CFG.XML", {{"Stapling ID=\"FinishingStapling\"", "Stapling ID=\"Other\""}}));
    EXPECT_FALSE(press.capabilities().has(kStaple));
    EXPECT_FALSE(press.ticketOf(press.defaults()).has(kStaple));
}
