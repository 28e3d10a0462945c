// Everything that a ticket for this printer may say.
#include "config/config_language.h"
#include "config/config_papers.h"
#include "printticket/conversion.h"
#include "printticket/devmode/exception_mappers.h"
#include "printticket/devmode/media_mappers.h"
#include "printticket/devmode/microns.h"
#include "printticket/feature_table.h"
#include "printticket/features/handlers.h"
#include "printticket/ticket_namespaces.h"

namespace {

// An engine speed of 0 writes nothing at all, not a rate of 0. Otherwise 30 pages a minute becomes
// the value 30, with the unit "ppm" as a property nested in the rate.
void WriteDevicePrintRate(PTDocument& document) {
    const LONG pagesPerMinute = document.configuration().model.engineSpeed;
    if (pagesPerMinute == 0) return;
    const SchemaElement rate = document.root().AddProperty("DevicePrintRate"_psk);
    rate.SetIntegerValue(pagesPerMinute);
    rate.AddProperty("UnitType"_psk).SetStringValue(TEXT("ppm"));
}

// In 0.01 mm, at the edges of the upright sheet.
struct ImageableMargins {
    // The order of the members matters: the values are filled in by position, here and where
    // WritePageImageableSize turns the sheet.
    LONGLONG left, top, right, bottom;
};

// Margins set by the user come from the settings in dots and ignore both the paper and the
// orientation. Dividing microns by 10 gives 0.01 mm, so 5000 microns become 500.
ImageableMargins GetImageableMargins(const DevmodeHolder& holder, LONG paper, bool landscape) {
    const PrivateDevmode& settings = holder.devmode.priv;
    if (MarginModeOf(settings) == MarginMode::user) {
        const auto length = [&](SHORT dots) { return DotsToMicrons(holder, dots) / 10; };
        return {length(settings.sMarginLeft), length(settings.sMarginTop), length(settings.sMarginRight),
                length(settings.sMarginBottom)};
    }
    const Margins margins =
        ConfigGetMediaSizeMargins(holder.configuration(), paper, landscape ? DMORIENT_LANDSCAPE : DMORIENT_PORTRAIT);
    return {margins.left, margins.top, margins.right, margins.bottom};
}

void AddLength(const SchemaElement& parent, QName name, LONGLONG hundredths) {
    parent.AddProperty(name).SetIntegerValue(HundredthsToMicrons(hundredths));
}

void WritePageImageableSize(PTDocument& document, const DevmodeHolder& holder) {
    const PrinterConfiguration& configuration = document.configuration();
    // A paper that the description does not list has no index, and the whole element is left out.
    const LONG paper = ConfigFindPaperIndexById(configuration, DevmodeGetEffectivePaperId(holder));
    if (paper < 0) return;

    // The description's paper for user-defined sizes has no size of its own.
    const bool userSize = DevmodeIsUserPaperSize(holder);
    const LONGLONG width =
        userSize ? DevmodeGetEffectivePaperWidth(holder) : LONGLONG{ConfigGetPaperWidthAt(configuration, paper)};
    const LONGLONG height =
        userSize ? DevmodeGetEffectivePaperLength(holder) : LONGLONG{ConfigGetPaperHeightAt(configuration, paper)};
    // Any orientation other than portrait counts as landscape, a field left at 0 included.
    const bool landscape = holder.devmode.pub.dmOrientation != DMORIENT_PORTRAIT;
    ImageableMargins margins = GetImageableMargins(holder, paper, landscape);
    // Turned by 180 degrees, each margin changes places with the opposite one: {1, 2, 3, 4}
    // becomes {3, 4, 1, 2}. The sums below, and so the extents, stay the same.
    if (holder.devmode.priv.sRotate180) margins = {margins.right, margins.bottom, margins.left, margins.top};
    const LONGLONG across = width - (margins.left + margins.right);
    const LONGLONG down = height - (margins.top + margins.bottom);

    const SchemaElement size = document.root().AddProperty("PageImageableSize"_psk);
    AddLength(size, "ImageableSizeWidth"_psk, landscape ? height : width);
    AddLength(size, "ImageableSizeHeight"_psk, landscape ? width : height);
    const SchemaElement area = size.AddProperty("ImageableArea"_psk);
    // In landscape the bottom edge of the upright sheet lies at the left and its left edge on top.
    // A sheet of 21000 by 29700 with margins of left 400, top 500, right 600 and bottom 700 has
    // its origin at 7000, 4000 microns and an extent of 285000 by 200000.
    AddLength(area, "OriginWidth"_psk, landscape ? margins.bottom : margins.left);
    AddLength(area, "OriginHeight"_psk, landscape ? margins.left : margins.top);
    AddLength(area, "ExtentWidth"_psk, landscape ? down : across);
    AddLength(area, "ExtentHeight"_psk, landscape ? across : down);
}

}  // namespace

// The writers are the ones that WritePrintTicket uses, but here they get no holder. The holder
// serves only the imageable size.
void BuildPrintCapabilities(PTDocument& document, const DevmodeHolder& holder) {
    // A document that cannot be made ends the work silently; the caller can tell only from the
    // document itself.
    if (!document.document() && FAILED(document.NewDomDocument(true))) return;
    if (!document.root()) {
        DeclareTicketNamespaces(document);
        document.CreateDocumentElement("PrintCapabilities"_psf);
        document.root().SetVersionAttribute(1);
    }
    // Done for a root that the caller brought as well as for a new one.
    for (const TicketNamespace& each : ListTicketNamespaces(document.configuration()))
        document.DeclareNamespaceAttribute(each.uri, each.prefix);

    WriteJobComment(document, nullptr);
    WriteDevicePrintRate(document);
    for (const PTFeatureRow& row : PTFeatureTable)
        row.writer(document, nullptr);
    WriteExceptionCapabilities(document, kExceptionSlots);
    WritePageImageableSize(document, holder);
    WriteDocumentCopiesAllPages(document, nullptr);
    WriteGenericFeatures(document, nullptr);
    WriteDocumentHeaderFooterFont(document, nullptr);
    WriteDocumentPSContrast(document, nullptr);
    WriteDocumentPSBrightness(document, nullptr);
}
