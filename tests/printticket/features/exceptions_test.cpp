// Page exceptions in tickets and capabilities.
#include "printticket/devmode/exception_mappers.h"
#include "printticket/features/choices.h"
#include "printticket/features/handlers.h"
#include "printticket/features/watermarks.h"

namespace {

// An exception before it is packed. The style and the name go into the list of styles, the pages
// into a block of their own further on.
struct Exception {
    ExceptionStyle style;
    WideText name;  // of a watermark
    std::vector<BYTE> pages;
};

// The style is zeroed as raw bytes, so whatever a test does not set is 0 in the packed record. The
// cast to void* keeps compilers from warning about memset on a class type.
Exception exception(BYTE type, BYTE usage, std::vector<BYTE> pages = {}, WideText name = {}) {
    Exception made = {{}, std::move(name), std::move(pages)};
    std::memset(static_cast<void*>(&made.style), 0, sizeof made.style);
    made.style.StyleType = type;
    made.style.StyleUsage = usage;
    return made;
}

// Bin 258 and medium 5 are written as oem:Tray2 and psk:CardStock. The last two numbers are length
// and width in tenths of a millimetre, and they show up in the ticket only when the paper is
// DMPAPER_USER.
Exception onCardFromTray2(Exception made, SHORT paper = kPagePaper) {
    made.style.sheet = {SHORT{258}, SHORT{5}, paper, SHORT{2100}, SHORT{1480}};
    return made;
}

// The fixture is itself the provider, so tests call ticketOf and the like directly. The watermark
// list and the font file have to exist before a ticket is made, since exceptions name their
// watermarks and the ticket takes the rest from that list. No file is written for the logo.
struct Exceptions : testing::Test, BoundProvider {
    Exceptions() : BoundProvider(kXps) {
        EXPECT_TRUE(SettingsWriteWatermarks(printer, {{draftText(), logoImage()}}));
        machine.write("C:\\Marks\\david.ttf", "font");
    }

    // Packs the exceptions into the settings: first all styles one after the other, then one block
    // of pages for each. The block numbers continue from bBlockCount, so this relies on defaults
    // without exceptions.
    DriverDevmode with(const std::vector<Exception>& exceptions) {
        DriverDevmode settings = defaults();
        // Tells where the exception data starts, counted from the beginning of the extension.
        settings.priv.sExceptionInfoOffset = offsetof(DevmodeExtension, exceptionInfo);
        ExceptionInfo& info = settings.priv.extension.exceptionInfo;
        BYTE* next = info.records;
        for (const Exception& each : exceptions)
            next = std::ranges::copy(PackStyle(each.style, each.name, true), next).out;
        // A block is the number of its style, the number of pages and two bytes for each page, low
        // byte first. Pages 2, 5 and 9 of the first exception become 0, 3, 2, 0, 5, 0, 9, 0. The
        // blocks need a loop of their own because they follow the last style.
        for (const Exception& each : exceptions) {
            *next++ = info.bBlockCount++;
            *next++ = static_cast<BYTE>(each.pages.size());
            for (const BYTE page : each.pages)
                next = std::ranges::copy(std::array<BYTE, 2>{page, 0}, next).out;
        }
        // Each exception has one style and one block, so the two counts are equal.
        info.bStyleCount = info.bBlockCount;
        return settings;
    }

    // What a ticket says gets no further than the holder, so the reader is called without the provider.
    DevmodeHolder slotsOf(const XmlDocument& ticket, DriverDevmode base) {
        // The base is loaded before the ticket is read, so that reading works on slots that are
        // already filled; the document takes its configuration from the same holder.
        DevmodeHolder holder(SharedConfiguration(OwnedConfiguration(ConfigCreate(printer, ConfigModeCapabilities))));
        holder.Load(&base.pub);
        PTDocument document(PTDocument::Mode::ticket, holder.configuration());
        EXPECT_EQ(document.Attach(ticket.get()), S_OK);
        ReadDocumentExceptions(document, holder);
        return holder;
    }
    // The base already has an overlay exception, so a test that finds slot 0 empty also proves
    // that reading cleared the old one.
    DevmodeHolder slotsOf(const std::string& parts) {
        return slotsOf(documentOf(parts), with({exception(ExceptionOverlay, ExceptionEvenPages, {7})}));
    }
};

// "TextText=Draft ..." of the exception with this number
std::string valuesIn(const Ticket& ticket, char n) {
    // Takes the stem from the front and the number from the end, so
    // qim:DocumentWatermarkExceptionTextBold1 gives "TextBold=". The feature itself, which is stem
    // and number alone, is skipped. Only the last character is compared, so this works for numbers
    // of one digit.
    const std::string stem = "qim:DocumentWatermarkException";
    std::string values;
    for (const std::string& name : ticket.names()) {
        if (name.starts_with(stem) && name.back() == n && name != stem + n)
            values += name.substr(stem.size(), name.size() - stem.size() - 1) + "=" + ticket.value(name) + " ";
    }
    return values;
}

// A media exception needs both parts: with the bin alone it is dropped, as a later test shows.
const std::string kMedium = feature("qim:MediaType", "psk:CardStock") + feature("qim:InputBin", "oem:Tray2");

}  // namespace

TEST_F(Exceptions, WithSheetsAndOverlaysAreWrittenAndRead) {
    // Usage 9 is none of the named usages and is written as qim:SpecifiedPages.
    Exception overlay = exception(ExceptionOverlay, 9);
    overlay.style.overlay.StyleOverlayUnder = 1;
    const DriverDevmode settings = with({onCardFromTray2(exception(ExceptionMedia, ExceptionOtherPages, {2, 5, 9})),
                                         onCardFromTray2(exception(ExceptionSheetAfter, ExceptionOddPages)), overlay});
    const Ticket ticket = ticketOf(settings);
    const std::string medium = "qim:MediaType(psk:CardStock(qim:SelectionString=Cover)) qim:InputBin(oem:Tray2) ";
    EXPECT_EQ(ticket.outline("qim:DocumentMediaException1"),
              "qim:DocumentMediaException1(" + medium +
                  "qim:ExceptionUsage(qim:NotSpecifiedPages(qim:Pages->qim:DocumentExceptionPages1)))");
    EXPECT_EQ(ticket.outline("qim:DocumentBlankSheetException2"),
              "qim:DocumentBlankSheetException2(qim:AfterExceptionPages qim:MediaSize(qim:UsePageMediaSize) " + medium +
                  "qim:ExceptionUsage(qim:OddPages))");
    EXPECT_EQ(ticket.outline("qim:DocumentOverlayException3"),
              "qim:DocumentOverlayException3(qim:Layering(qim:Underlay) "
              "qim:ExceptionUsage(qim:SpecifiedPages(qim:Pages->qim:DocumentExceptionPages3)))");
    // Pages are written where the usage refers to them. The odd pages of the second exception need
    // no list, so its parameter is absent, while the third has an empty list that is written as an
    // empty value.
    EXPECT_EQ(ticket.value("qim:DocumentExceptionPages1"), "2,5,9");
    EXPECT_EQ(ticket.value("qim:DocumentExceptionPages2"), "(absent)");
    EXPECT_EQ(ticket.value("qim:DocumentExceptionPages3"), "");

    const DevmodeHolder holder = slotsOf(loadDocument(ticket.text()), defaults());
    // The binding compiles only as long as there are exactly three slots.
    const auto& [media, sheet, none] = holder.exceptions.styles;
    EXPECT_EQ(media.StyleType, ExceptionMedia);
    EXPECT_EQ(media.StyleUsage, ExceptionOtherPages);
    EXPECT_EQ(media.sheet.StyleBin, 258);
    EXPECT_EQ(media.sheet.StyleMediaIndex, 5);
    EXPECT_EQ(sheet.StyleType, ExceptionSheetAfter);
    EXPECT_EQ(sheet.sheet.StylePaperSize, kPagePaper);
    EXPECT_EQ(none.StyleType, ExceptionNone) << "a ticket of ours names no overlay file";
    // Through the provider the same ticket leaves no exception in the settings, which is why the
    // slots above are read from the holder.
    EXPECT_EQ(settingsOfDocument(loadDocument(ticket.text()), defaults()).priv.extension.exceptionInfo.bStyleCount, 0);
}

// Unlike a ticket written here, this one names an overlay, so the slot is kept and the layer can
// be checked.
TEST_F(Exceptions, OverlayOfAnotherProgramKeepsItsLayer) {
    const std::string parts = feature("qim:Overlay", "qim:Form") + feature("qim:Layering", "qim:Underlay");
    const DevmodeHolder holder = slotsOf(feature("qim:DocumentOverlayException1", "", {}, parts));
    EXPECT_EQ(holder.exceptions.styles[0].overlay.StyleOverlayUnder, 1);
}

TEST_F(Exceptions, BlankSheetHasItsOwnSize) {
    // DMPAPER_USER makes the sheet's own size count: 1480 and 2100 tenths of a millimetre become
    // 148000 and 210000 microns.
    const Ticket ticket = ticketOf(with({onCardFromTray2(exception(ExceptionSheetBefore, 0), DMPAPER_USER)}));
    EXPECT_EQ(ticket.options("qim:DocumentBlankSheetException1"), "qim:BeforeExceptionPages");
    EXPECT_EQ(ticket.outline("qim:DocumentBlankSheetException1/qim:MediaSize"),
              "qim:MediaSize(oem:custom(qim:MediaSizeWidth=148000 qim:MediaSizeHeight=210000))");
}

TEST_F(Exceptions, WithWatermarksTakeThemFromTheList) {
    Exception text = exception(ExceptionWatermark, ExceptionOddPages, {}, u"Draft: 2");
    text.style.watermark.StyleWMOver = 1;
    text.style.watermark.StyleWMPlacement = WatermarkPlacement::bottomLeft;
    // Alpha is written as a percentage of transparency, so it need not come back exactly: 128
    // becomes 50, and 50 is read as 127. Alpha 255 gives 0, and the zero of the "Deleted"
    // exception gives 100.
    text.style.watermark.StyleWMAlpha = 128;
    Exception image = exception(ExceptionWatermark, ExceptionEvenPages, {}, u"Logo");
    // Exceptions have no qim:ScaleToPage, so this placement is written as qim:Center.
    image.style.watermark.StyleWMPlacement = WatermarkPlacement::scaledToPage;
    image.style.watermark.StyleWMAlpha = 255;
    // "Deleted" is not in the watermark list. Its exception is still written, but without an
    // option and with only the values that come from the style itself.
    const Ticket ticket = ticketOf(with({text, image, exception(ExceptionWatermark, 1, {}, u"Deleted")}));

    const std::string first = "qim:DocumentWatermarkException1", second = "qim:DocumentWatermarkException2";
    EXPECT_EQ(
        ticket.names(first + "/qim:Text"),
        (std::vector<std::string>{"qim:Text", "qim:Font", "qim:FontSize", "qim:Angle", "qim:FontColor", "qim:Bold",
                                  "qim:Italic", "qim:Outline", "qim:RightToLeft", "qim:Transparency"}));
    // Base64 of the word "font", which the fixture wrote as the content of the font file.
    EXPECT_EQ(ticket.value(first + "/qim:Text/qim:Font/qim:Embedded"), "Zm9udA==");
    EXPECT_EQ(valuesIn(ticket, '1'),
              "TextText=Draft: 2 TextFont=David TextOutline=1 TextBold=1 TextItalic=0 TextFontSize=48 TextAngle=30 "
              "TextColor=#FF112233 TextRightToLeft=1 Transparency=50 PlacementOffsetWidth=12700 "
              "PlacementOffsetHeight=2540 ");
    EXPECT_EQ(ticket.outline(second + "/qim:Image/qim:File/qim:Embedded"), "qim:Embedded");  // the file is gone
    EXPECT_EQ(ticket.options(second + "/qim:Placement"), "qim:Center");
    EXPECT_EQ(ticket.options(second + "/qim:Layering"), "qim:Underlay");
    EXPECT_EQ(valuesIn(ticket, '2'),
              "ImageFile=C:\\Marks\\logo.png ImageScaleWidth=50 ImageScaleHeight=75 Transparency=0 "
              "PlacementOffsetWidth=0 PlacementOffsetHeight=0 ");
    EXPECT_EQ(ticket.options("qim:DocumentWatermarkException3"), "");
    EXPECT_EQ(valuesIn(ticket, '3'), "Transparency=100 PlacementOffsetWidth=0 PlacementOffsetHeight=0 ");

    const DevmodeHolder holder = slotsOf(loadDocument(ticket.text()), defaults());
    const auto& read = holder.exceptions.styles[0].watermark;
    EXPECT_EQ(read.StyleWMOver, 1);
    EXPECT_EQ(read.StyleWMPlacement, WatermarkPlacement::bottomLeft);
    EXPECT_EQ(read.StyleWMAlpha, 127);
    // Offsets are microns in the ticket and 600ths of an inch in the slot: 12700 is half an inch,
    // or 300. The vertical one changes its sign, so 2540 is read as -60.
    EXPECT_EQ(read.StyleWMPositionX, 300);
    EXPECT_EQ(read.StyleWMPositionY, -60);
    // These functions count slots from 1, whereas the styles array above starts at 0. The third
    // exception has no watermark to read, so its slot stays empty.
    EXPECT_EQ(ExceptionSlotGetKind(holder, 1), ExceptionWatermark);
    EXPECT_EQ(ExceptionSlotGetKind(holder, 2), ExceptionWatermark);
    EXPECT_EQ(ExceptionSlotGetKind(holder, 3), ExceptionNone);
}

TEST_F(Exceptions, ThatTheTicketHasOrNobodyKnowsAreNotWritten) {
    // Two cases at once: the ticket passed in already has the first media exception, and type 4 is
    // one that gets no feature.
    const Ticket ticket = ticketOf(with({exception(ExceptionMedia, 0, {1}), exception(4, 0, {2})}),
                                   feature("qim:DocumentMediaException1", "qim:Mine"));
    // Any name with "Exception" in it must be the feature that was there before, so a stray page
    // list parameter would fail too.
    for (const std::string& name : ticket.names())
        EXPECT_TRUE(name.find("Exception") == name.npos || ticket.options(name) == "qim:Mine") << name;
}

TEST_F(Exceptions, PageListEndsAtTheFirstThingThatIsNoPage) {
    const std::string usage = feature("qim:ExceptionUsage", "qim:SpecifiedPages", reference("qim:Pages", "qim:List"));
    // Comma and semicolon both separate pages. An empty item or a 0 ends the list, and what came
    // before it is kept. 65537 does not end it but wraps round to 1, and after eight pages the
    // rest is left out.
    for (const auto& [list, pages] : {std::pair{"2,5;9", "2,5,9"},
                                      {"3,,5", "3"},
                                      {"0,4", ""},
                                      {"65537", "1"},
                                      {"1,2,3,4,5,6,7,8,9,10", "1,2,3,4,5,6,7,8"}}) {
        const DevmodeHolder holder =
            slotsOf(feature("qim:DocumentMediaException1", "", {}, kMedium + usage) + parameter("qim:List", list));
        EXPECT_EQ(platform::utf8(ExceptionSlotFormatPages(holder, 1)), pages) << list;
    }
}

TEST_F(Exceptions, ThatLackSomethingAreDropped) {
    const std::string media = "qim:DocumentMediaException1", sheet = "qim:DocumentBlankSheetException1",
                      overlay = "qim:DocumentOverlayException1", file = feature("qim:Overlay", "qim:Form");
    // The prefix decides what an unknown option does: psk:Some or psk:Between is ignored and the
    // exception kept, but qim:Some or qim:Between drops it. In the last row the overlay comes
    // first in the ticket, yet slot 0 holds the media exception.
    const std::pair<std::string, BYTE> kRows[] = {
        {"", ExceptionNone},
        {feature(media, "", {}, kMedium + feature("qim:ExceptionUsage", "psk:Some")), ExceptionMedia},
        {feature(media, "", {}, kMedium + feature("qim:ExceptionUsage", "qim:Some")), ExceptionNone},
        {feature(media, "", {}, feature("qim:InputBin", "oem:Tray2")), ExceptionNone},
        {feature(sheet, "qim:BeforeExceptionPages", {}, kMedium), ExceptionSheetBefore},
        {feature(sheet, "qim:Between", {}, kMedium), ExceptionNone},
        {feature(sheet, "qim:AfterExceptionPages", {}, kMedium + feature("qim:MediaSize", "psk:Unheard")),
         ExceptionNone},
        {feature("qim:DocumentWatermarkException1", "qim:Image"), ExceptionNone},
        {feature(overlay, "", {}, file + feature("qim:Layering", "psk:Between")), ExceptionOverlay},
        {feature(overlay, "", {}, file + feature("qim:Layering", "qim:Between")), ExceptionNone},
        {feature(overlay, "", {}, file) + feature(media, "", {}, kMedium), ExceptionMedia},
    };
    for (const auto& [parts, type] : kRows)
        EXPECT_EQ(slotsOf(parts).exceptions.styles[0].StyleType, type) << parts;
}

TEST_F(Exceptions, CapabilitiesOfferThreeOfEachKind) {
    const Ticket all = capabilities();
    int names = 0;
    for (const std::string& name : all.names())
        names += name.find("Exception") != name.npos;
    // Four features for each number (media, blank sheet, overlay, watermark) and sixteen
    // parameters: the page list, nine for text, three for the image, and transparency with two
    // offsets. Three numbers make 60.
    EXPECT_EQ(names, 3 * (4 + 16));
    EXPECT_EQ(all.outline("qim:DocumentOverlayException2"),
              "qim:DocumentOverlayException2'Pages with an overlay'(qim:Layering*(qim:Overlay+ "
              "qim:Underlay+'Print under the page') qim:ExceptionUsage'Apply to'*(qim:SpecifiedPages+'The listed pages'"
              "(qim:Pages->qim:DocumentExceptionPages2) qim:NotSpecifiedPages+'All but the listed pages'"
              "(qim:Pages->qim:DocumentExceptionPages2) qim:OddPages+'Odd pages' qim:EvenPages+'Even pages'))");
    EXPECT_EQ(all.options("qim:DocumentMediaException1/qim:InputBin"), all.options("psk:PageInputBin"));
    EXPECT_EQ(all.options("qim:DocumentWatermarkException3"), "qim:Text qim:Image");
    // The page watermark has the same placements and qim:ScaleToPage after them, so the comparison
    // also fixes the order.
    EXPECT_EQ(all.options("qim:DocumentWatermarkException3/qim:Placement") + " qim:ScaleToPage",
              all.options("psk:PageWatermark/qim:Placement"));
    EXPECT_EQ(all.value("qim:DocumentWatermarkExceptionTextText3/psf:MaxLength"), "(absent)");
    EXPECT_EQ(all.value("qim:DocumentWatermarkExceptionImageFile3/psf:DefaultValue"), "Image Filename");
}
