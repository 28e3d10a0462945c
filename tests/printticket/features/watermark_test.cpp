// The watermark of the pages.
#include "driver/devmode/watermark_output.h"
#include "printticket/features/choices.h"
#include "printticket/features/embedded_file.h"
#include "printticket/features/watermarks.h"

namespace {

const std::string kMark = "psk:PageWatermark";

// A provider whose printer knows three watermarks and whose machine holds the font and image files
// they need. The file contents are tiny so that their Base64 form can be written out in the
// expected tickets.
struct Press : BoundProvider {
    explicit Press(std::string_view sample) : BoundProvider(sample) {
        // EXPECT and not ASSERT, because googletest's fatal assertions cannot be used in a
        // constructor.
        EXPECT_TRUE(SettingsWriteWatermarks(printer, {{draftText(), logoImage(), spacedText()}}));
        machine.write("C:\\Marks\\david.ttf", "font").write("C:\\Marks\\logo.png", "png");
    }

    // As the driver's page chooses it.
    DriverDevmode stamped(const WatermarkRecord& record) {
        // The record is applied to default settings with the configuration of the sheets mode. The
        // resolution goes along because positions are stored in device dots.
        DriverDevmode settings = defaultsWith(*this);
        const OwnedConfiguration configuration(ConfigCreate(printer, ConfigModeSheets));
        WriteWatermark(settings, record, *configuration, settings.priv.ulResolution);
        return settings;
    }
};

// "TextText=Draft TextFont=Arial ..."
std::string valuesIn(const Ticket& ticket) {
    // Collects the watermark's parameters as name=value pairs, each followed by a space.
    constexpr std::string_view kStem = ":PageWatermark";
    std::string values;
    for (const std::string& name : ticket.names()) {
        // Both prefixes, psk and qim, have three letters, so the stem must start at index 3.
        // Cutting 3 + 14 characters makes TextFont out of qim:PageWatermarkTextFont. The feature
        // itself is skipped, as it has no value of its own.
        if (name != kMark && name.find(kStem) == 3)
            values += name.substr(3 + kStem.size()) + "=" + ticket.value(name) + " ";
    }
    return values;
}

// The watermark of another program, which a test changes part by part.
struct Foreign {
    // The defaults form a complete text watermark that is accepted, so a test can spoil one part
    // and know that this part made the difference. Members are set by designated initializers and
    // must keep their order.
    std::string kind = "psk:Text";
    std::vector<std::pair<std::string, std::string>> values = {
        {"psk:Text", "Copy"}, {"qim:Font", "Arial"}, {"psk:FontSize", "20"},         {"psk:Angle", "400"},
        {"qim:Outline", "1"}, {"qim:Bold", "7"},     {"psk:FontColor", "#80112233"}, {"qim:Italic", "0"},
    };
    std::string placement = "qim:Left", layer = "psk:Underlay", usage = "qim:AllExceptFirstPage";
    // Both offsets refer to one parameter, qim:Offset, which parts() sets to 12700 micrometres, or
    // half an inch.
    std::string offsets = reference("qim:OffsetWidth", "qim:Offset") + reference("qim:OffsetHeight", "qim:Offset");

    // Each property becomes a reference inside the option and a parameter whose name ends in
    // Value. The parameters follow the feature instead of being nested in it, so the reader has to
    // find them by name.
    std::string parts() const {
        std::string references, parameters = parameter("qim:Offset", 12700);
        for (const auto& [name, value] : values) {
            references += reference(name, name + "Value");
            parameters += parameter(name + "Value", value);
        }
        return feature(kMark, kind, references,
                       feature("qim:Placement", placement, offsets) + feature("psk:Layering", layer) +
                           feature("qim:Usage", usage)) +
               parameters;
    }
};

// Replaces the list of values as a whole, since an image needs a file and none of the text
// properties. Placement, layer and usage keep their defaults.
Foreign image(const std::string& path) { return {.kind = "qim:Image", .values = {{"qim:File", path}}}; }

struct Watermark : testing::TestWithParam<const char*>, Press {
    Watermark() : Press(GetParam()) {}
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Printers, Watermark, testing::Values(kPostScript, kRaster, kXps));

// Goes through the ticket's text and back onto plain defaults, so whatever matches afterwards must
// have come from the ticket.
TEST_P(Watermark, OfTheListComesBackFromItsTicket) {
    for (const WatermarkRecord& record : {draftText(), logoImage(), spacedText()}) {
        DriverDevmode settings = stamped(record);
        // Set after stamping, so that writing the record cannot overwrite it.
        settings.priv.sWMPages = WatermarkPages::first;
        const PrivateDevmode back = settingsOfDocument(loadDocument(ticketOf(settings).text()), defaults()).priv;
        EXPECT_EQ(back.ulWMType, settings.priv.ulWMType);
        // The list searched has one record, so index 0 means that the settings read back still
        // match it.
        EXPECT_EQ(WatermarkFindRecord({{record}}, back), 0) << record.WMType;
        EXPECT_EQ(back.usWMPlacement, record.WMPlacement);
        EXPECT_EQ(back.ptlWMPosition.x, settings.priv.ptlWMPosition.x);
        EXPECT_EQ(back.ptlWMPosition.y, settings.priv.ptlWMPosition.y);
        EXPECT_EQ(back.sWMPages, WatermarkPages::first);
    }
}

// Each kind starts from settings with the other kind, and ulWMType is compared exactly, so a flag
// left over from the earlier watermark fails the test.
TEST_P(Watermark, OfAnotherProgramReplacesTheOneBefore) {
    const PrivateDevmode text = settingsOf(Foreign().parts(), stamped(logoImage())).priv;
    EXPECT_EQ(text.ulWMType, DWORD{WatermarkFlag::text | WatermarkFlag::outline});
    EXPECT_EQ(platform::utf8(text.extension.WMString), "Copy");
    // Tickets count whole degrees and the settings tenths. 400 degrees are a full turn and 40
    // more, which are stored as 400 tenths. In the same way a bold of 7 is brought down to 1.
    EXPECT_EQ(text.extension.WMAngle, 400);
    EXPECT_EQ(text.extension.WMBold, 1);
    // The alpha value 80 is dropped and the bytes change places, because a COLORREF has red
    // lowest: #80112233 becomes 0x332211.
    EXPECT_EQ(text.extension.WMColor, 0x332211u);
    EXPECT_EQ(text.usWMPlacement, WatermarkPlacement::left);
    // Half an inch gives 300 dots, which corresponds to 600 dots per inch.
    EXPECT_EQ(text.ptlWMPosition.y, 300);
    EXPECT_EQ(text.sWMPages, WatermarkPages::allButFirst);

    const PrivateDevmode picture = settingsOf(image("D:\\seal.png").parts(), stamped(draftText())).priv;
    EXPECT_EQ(picture.ulWMType, DWORD{WatermarkFlag::image});
    EXPECT_EQ(platform::utf8(picture.wcWMFileName), "D:\\seal.png");
    // The ticket names no scale, so the image gets 100 percent.
    EXPECT_EQ(picture.extension.szWMScale.cy, 100);
}

TEST(WatermarkTicket, DescribesATextOfTheListAndCarriesItsFont) {
    Press press(kPostScript);
    const Ticket ticket = press.ticketOf(press.stamped(draftText()));
    // The embedded value is the Base64 form of the word "font", the content written to david.ttf
    // by Press.
    EXPECT_EQ(ticket.outline(kMark),
              "psk:PageWatermark(psk:Text(psk:Text->psk:PageWatermarkTextText "
              "qim:Font->qim:PageWatermarkTextFont(qim:Embedded=Zm9udA==) qim:Outline->qim:PageWatermarkTextOutline "
              "qim:Bold->qim:PageWatermarkTextBold qim:Italic->qim:PageWatermarkTextItalic "
              "psk:FontSize->psk:PageWatermarkTextFontSize psk:Angle->psk:PageWatermarkTextAngle "
              "psk:FontColor->psk:PageWatermarkTextColor qim:RightToLeft->qim:PageWatermarkTextRightToLeft) "
              "qim:Placement(qim:TopRight(qim:OffsetWidth->qim:PageWatermarkPlacementOffsetWidth "
              "qim:OffsetHeight->qim:PageWatermarkPlacementOffsetHeight)) psk:Layering(psk:Overlay) "
              "qim:Usage(qim:AllPages))");
    EXPECT_EQ(valuesIn(ticket),
              "TextText=Draft: 2 TextFont=David TextOutline=1 TextBold=1 TextItalic=0 TextFontSize=48 TextAngle=30 "
              "TextColor=#FF112233 TextRightToLeft=1 PlacementOffsetWidth=12700 PlacementOffsetHeight=-2540 ");

    // A type other than zero does not suffice: with acceptMark 'B' and 0x14 the ticket has no
    // watermark at all.
    EXPECT_FALSE(press.ticketOf(defaultsWith(press, SET(s.priv.acceptMark = 'B', s.priv.ulWMType = 0x14))).has(kMark));
}

TEST(WatermarkTicket, DescribesWhatTheSettingsHaveOfTheirOwn) {
    Press press(kXps);
    DriverDevmode text = press.stamped(draftText());
    // The ticket has no tenths of a degree, so -455, which is -45.5 degrees, is written as -45.
    text.priv.extension.WMAngle = -455;
    text.priv.extension.sWMTransparency = 20;
    // Offsets in micrometres are derived from dots by the resolution. With a resolution of 0 there
    // is no such conversion, and both offsets are expected as 0.
    text.priv.ulResolution = 0;
    const Ticket own = press.ticketOf(text);
    EXPECT_FALSE(own.has(kMark + "/psk:Text/qim:Font/qim:Embedded"));
    EXPECT_EQ(valuesIn(own),
              "TextText=Draft: 2 TextFont=David TextOutline=1 TextBold=1 TextItalic=0 TextFontSize=48 TextAngle=-45 "
              "TextColor=#FF112233 TextRightToLeft=0 Transparency=20 PlacementOffsetWidth=0 PlacementOffsetHeight=0 ");

    DriverDevmode picture = press.stamped(logoImage());
    // An image that fills the page has no position, so neither offset appears in the outline or
    // among the values.
    picture.priv.usWMPlacement = WatermarkPlacement::scaledToPage;
    picture.priv.extension.sWMTransparency = 30;
    const Ticket filling = press.ticketOf(picture);
    EXPECT_EQ(filling.outline(kMark + "/qim:Image"),
              "qim:Image(qim:File->qim:PageWatermarkImageFile(qim:Embedded=cG5n) "
              "qim:Transparency->psk:PageWatermarkTransparency)");
    EXPECT_EQ(filling.outline(kMark + "/qim:Placement"), "qim:Placement(qim:ScaleToPage)");
    EXPECT_EQ(valuesIn(filling), "ImageFile=C:\\Marks\\logo.png Transparency=30 ");
    // The scale of 50 by 75 percent has no place in the ticket, so it is reported as lost and
    // comes back as 100.
    EXPECT_EQ(press.lostOnTheWay(picture), "szWMScale.cx: 50 -> 100, szWMScale.cy: 75 -> 100");
}

TEST(WatermarkTicket, KeepsItsItalics) {
    for (const char* sample : {kPostScript, kXps}) {
        Press press(sample);
        WatermarkRecord italic = draftText();
        italic.WMBold = 0;
        italic.WMItalic = 1;
        // Replaces the list written by Press, whose draft text is not italic, so that printer and
        // settings know the same record.
        ASSERT_TRUE(SettingsWriteWatermarks(press.printer, {{italic}}));
        const Ticket ticket = press.ticketOf(press.stamped(italic));
        EXPECT_NE(valuesIn(ticket).find("TextBold=0 TextItalic=1"), std::string::npos) << sample;
        const PrivateDevmode back = press.settingsOfDocument(loadDocument(ticket.text()), press.defaults()).priv;
        EXPECT_EQ(WatermarkFindRecord({{italic}}, back), 0) << sample;
    }
}

// The settings start at 20 and the ticket asks for 70, so the result tells whether the property
// was used. A text needs it with the psk prefix and an image with qim. On PostScript the text's 70
// is ignored.
TEST(WatermarkTicket, ChangesTheTransparencyWhereTheDriverDraws) {
    const auto transparencyAfter = [](const char* sample, Foreign mark, const char* property) {
        Press press(sample);
        mark.values.emplace_back(property, "70");
        const DriverDevmode before = defaultsWith(press, SET(s.priv.extension.sWMTransparency = 20));
        return SHORT{press.settingsOf(mark.parts(), before).priv.extension.sWMTransparency};
    };
    EXPECT_EQ(transparencyAfter(kXps, {}, "psk:Transparency"), 70);
    EXPECT_EQ(transparencyAfter(kRaster, image("D:\\seal.png"), "qim:Transparency"), 70);
    EXPECT_EQ(transparencyAfter(kXps, {}, "qim:Transparency"), 20);
    EXPECT_EQ(transparencyAfter(kPostScript, {}, "psk:Transparency"), 20);
}

TEST(WatermarkTicket, ThatLacksAnythingWantsNone) {
    Press press(kXps);
    // Starts from settings with a watermark, so a type of 0 shows that an incomplete or missing
    // one removes it instead of leaving the old one in place.
    const DriverDevmode before = press.stamped(draftText());
    const auto typeAfter = [&](const Foreign& mark) { return press.settingsOf(mark.parts(), before).priv.ulWMType; };
    EXPECT_EQ(press.settingsOf({}, before).priv.ulWMType, 0u);
    for (size_t missing = 0; missing < Foreign().values.size(); ++missing) {
        // A fresh mark for each round, so that exactly one value is missing at a time.
        Foreign mark;
        mark.values.erase(mark.values.begin() + missing);
        EXPECT_EQ(typeAfter(mark), 0u) << Foreign().values[missing].first;
    }
    EXPECT_EQ(typeAfter({.kind = "qim:Text"}), 0u);
    // Asks for an image but brings the values of a text, so the file is missing.
    EXPECT_EQ(typeAfter({.kind = "qim:Image"}), 0u);
    EXPECT_EQ(typeAfter({.placement = "psk:Left"}), 0u);
    EXPECT_EQ(typeAfter({.layer = ""}), 0u);
    EXPECT_EQ(typeAfter({.layer = "psk:Between"}), 0u);
    EXPECT_EQ(typeAfter({.usage = "qim:LastPage"}), 0u);
    EXPECT_EQ(typeAfter({.offsets = reference("qim:OffsetWidth", "qim:Offset")}), 0u);
    EXPECT_EQ(typeAfter(image("C:\\" + std::string(100, 'x'))), 0u);  // a part of the path might name another file

    // An unknown layer is tolerated with the oem prefix, while psk:Between above is refused.
    EXPECT_NE(typeAfter({.layer = "oem:Between"}), 0u);
    // For a text, filling the page is read as centering it. The offsets still apply, so x is again
    // 300.
    const PrivateDevmode centered = press.settingsOf(Foreign{.placement = "qim:ScaleToPage"}.parts()).priv;
    EXPECT_EQ(centered.usWMPlacement, WatermarkPlacement::center);
    EXPECT_EQ(centered.ptlWMPosition.x, 300);
}

// When the file cannot be carried, the ticket still names it and has the Embedded property without
// a value. In the outline that is the name without an equals sign.
TEST(WatermarkTicket, CarriesOnlyAWholeFileFromADisk) {
    Press press(kXps);
    const DriverDevmode settings = press.stamped(logoImage());
    const auto embedded = [&] { return press.ticketOf(settings).outline(kMark + "/qim:Image/qim:File/qim:Embedded"); };
    for (const char* call : {"CreateFileW", "GetFileType", "GetFileSize", "ReadFile"}) {
        // Clears the failure of the round before, so that one call fails at a time.
        press.machine.failNothing().fail(call, ERROR_ACCESS_DENIED, "logo.png");
        EXPECT_EQ(embedded(), "qim:Embedded") << call;
    }
    press.machine.failNothing().write("C:\\Marks\\logo.png", "");
    // An empty file can be carried, so the equals sign is there with nothing after it.
    EXPECT_EQ(embedded(), "qim:Embedded=");
    press.machine.write("C:\\Marks\\logo.png", std::string(kLargestEmbeddedFile + 1, 'x'));
    // One byte over the limit leaves the value out. Cutting to 20 characters still shows an equals
    // sign if there is one, since the name has 12, and keeps a failure message short.
    EXPECT_EQ(embedded().substr(0, 20), "qim:Embedded");
}

TEST(WatermarkCapabilities, HaveCornersAndTransparencyWhereTheDriverDraws) {
    {
        const Ticket pcl = BoundProvider(kPcl).capabilities();
        // PCL has no edges or corners to choose and no transparency, in contrast to the raster
        // printer below.
        EXPECT_EQ(pcl.options(kMark + "/qim:Placement"), "qim:Center qim:Tiled qim:ScaleToPage");
        EXPECT_EQ(pcl.outline(kMark).find("Transparency"), std::string::npos);
        EXPECT_FALSE(pcl.has("psk:PageWatermarkTransparency"));
    }
    const Ticket all = BoundProvider(kRaster).capabilities();
    EXPECT_EQ(all.options(kMark), "psk:Text qim:Image");
    EXPECT_EQ(all.options(kMark + "/qim:Placement"),
              "qim:Center qim:Tiled qim:Top qim:TopRight qim:Right qim:BottomRight qim:Bottom qim:BottomLeft qim:Left "
              "qim:TopLeft qim:ScaleToPage");
    EXPECT_EQ(all.outline(kMark + "/qim:Usage"),
              "qim:Usage'Print on'*(qim:AllPages+'All pages' qim:FirstPageOnly+'First page only' "
              "qim:AllExceptFirstPage+)");
    // Counts the parameters, as each pair contributes one equals sign. A new watermark parameter
    // changes this number.
    EXPECT_EQ(std::ranges::count(valuesIn(all), '='), 15);
    // Both lengths are 9 because a color is a # and eight hexadecimal digits, alpha first.
    EXPECT_EQ(all.outline("psk:PageWatermarkTextColor"),
              "psk:PageWatermarkTextColor'Text color'(psf:DataType=xsd:string psf:DefaultValue=#FFFF0000 "
              "psf:MinLength=9 psf:MaxLength=9 psf:UnitType=sRGB psf:Mandatory=psk:Conditional)");
    EXPECT_EQ(all.value("psk:PageWatermarkTextText/psf:MaxLength"), "63");
    // The lower limit is negative because offsets may be, like the -2540 in the ticket of the
    // draft text.
    EXPECT_EQ(all.value("qim:PageWatermarkPlacementOffsetWidth/psf:MinValue"), "-1000000");
}
