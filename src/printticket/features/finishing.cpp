// Binding, staples and holes.
#include "config/config_features.h"
#include "driver/devmode/devmode_modes.h"
#include "ids/ticket_texts.h"
#include "printticket/devmode/layout_mappers.h"
#include "printticket/devmode/microns.h"
#include "printticket/features/DescribedFeature.h"
#include "printticket/features/handlers.h"

namespace {

constexpr QName kBinding = "DocumentBinding"_psk;
constexpr QName kUnbound = "None"_psk;
// Booklet options refer to both parameters, the options for the edges to the gutter alone.
constexpr QName kGutter = "BindingGutter"_psk, kSignature = "SignaturePages"_qim;

// The default is 0, and the range goes from 0 to 250000 in steps of 1, so a gutter has at most 25
// cm.
constexpr IntegerParameter kGutterParameter = {
    "DocumentBindingGutter"_psk, IDS_PT_BINDING_GUTTER, {0, 0, 250000, 1, TEXT("microns")}};
// Offered in steps of one folded sheet. In the ticket 0 stands for a booklet that is folded as a
// whole.
constexpr IntegerParameter kSignatureParameter = {
    "DocumentBookletSignaturePages"_qim, IDS_PT_SIGNATURE_PAGES, {0, 0, 250000, kPagesPerFoldedSheet, TEXT("pages")}};

// A Japanese booklet is bound on the right.
constexpr OptionRow kBooklets[] = {{"Booklet"_psk, PageOrder::rightBottom},
                                   {"JapaneseBooklet"_qim, PageOrder::rightTop}};

// One row joins the name of the option, the value that ReadBinding stores for it and the function
// with which the writer gets the gutter back.
struct Edge {
    QName name;
    BindingEdge edge;
    LONG (*gutter)(const DevmodeHolder& holder);
};
// The order counts: GutterOf takes the first edge that has a gutter. With 5000 at the top and 8000
// at the right the parameter says 5000.
constexpr Edge kEdges[] = {
    {"BindLeft"_psk, BindingEdge::left, DevmodeGetBindingGutterLeft},
    {"BindTop"_psk, BindingEdge::top, DevmodeGetBindingGutterTop},
    {"BindRight"_psk, BindingEdge::right, DevmodeGetBindingGutterRight},
    {"BindBottom"_psk, BindingEdge::bottom, DevmodeGetBindingGutterBottom},
};

// sBookletPrint is 1 for a booklet that is folded as a whole, and above that the pages of one signature.
bool IsBooklet(const PrivateDevmode& settings) { return settings.sBookletPrint >= 1; }
// With settings this decides whether the ticket says "None" and whether it has any binding
// parameters.
bool IsBound(const PrivateDevmode& settings) {
    return IsBooklet(settings) || settings.lBindLong != 0 || settings.lBindShort != 0;
}

// Both sides are compared with rightBottom alone, so any other page order counts as the Japanese
// booklet, and a booklet matches exactly one row of kBooklets.
bool HasBooklet(const PrivateDevmode& settings, const OptionRow& booklet) {
    return IsBooklet(settings) &&
           (settings.sPageOrder == PageOrder::rightBottom) == (booklet.value == PageOrder::rightBottom);
}

// All options share one parameter.
LONG GutterOf(const DevmodeHolder& holder) {
    // The centre margin is kept in dots and has to be converted. What the functions of the edges
    // return goes out unchanged.
    if (IsBooklet(holder.devmode.priv)) return DotsToMicrons(holder, holder.devmode.priv.usCenterMargin);
    for (const Edge& edge : kEdges)
        if (const LONG gutter = edge.gutter(holder)) return gutter;
    return 0;
}

// Without settings it defines both parameters with their limits. With settings it writes values,
// and nothing at all for an unbound job, whose "None" refers to no parameter.
void WriteDocumentBindingParameters(PTDocument& document, const DevmodeHolder* holder) {
    if (holder && !IsBound(holder->devmode.priv)) return;
    if (!holder) {
        document.WriteParameter(kGutterParameter);
        document.WriteParameter(kSignatureParameter);
        return;
    }
    const SHORT pages = holder->devmode.priv.sBookletPrint;
    // A value of 1 becomes 0 in the ticket, while 16 stays 16.
    if (IsBooklet(holder->devmode.priv)) document.WriteParameter(kSignatureParameter, pages > 1 ? pages : 0);
    document.WriteParameter(kGutterParameter, GutterOf(*holder));
}

// Takes whole folded sheets that fit in the SHORT field sBookletPrint. With 4 pages to a sheet, 16
// passes and 18 fails. 0 fails too, so ReadBinding then leaves the booklet as DevmodeSetBooklet
// made it.
bool IsSignature(LONG pages) {
    return pages > 0 && pages % kPagesPerFoldedSheet == 0 && pages <= std::numeric_limits<SHORT>::max();
}

// Staples and holes are given as data. DescribedFeature writes and reads them with the names, the
// field and the search function named here.
constexpr DescribedFeature kStaple = {
    .name = "DocumentStaple"_psk,
    .jobName = "JobStapleAllDocuments"_psk,
    .text = IDS_PT_STAPLE,
    .described = features::stapling,
    .field = &DevmodeExtension::sStaple,
    .find = ConfigFindStaplingByPtName,
};

constexpr DescribedFeature kHolePunch = {
    .name = "DocumentHolePunch"_psk,
    .jobName = "JobHolePunch"_psk,
    .text = IDS_PT_HOLE_PUNCH,
    .described = features::punching,
    .field = &DevmodeExtension::sHolePunch,
    .find = ConfigFindPunchingByPtName,
};

}  // namespace

// Settings may have a booklet and gutters at two edges at once. The ticket has the first of them then.
void WriteDocumentBinding(PTDocument& document, const DevmodeHolder* holder) {
    const SchemaElement feature = document.WriteFeature(kBinding);
    if (!holder || !IsBound(holder->devmode.priv)) document.WriteOption(feature, kUnbound);
    // Booklets come before the edges, so a booklet is the first option when there are gutters too.
    // Without settings both rows are written.
    for (const OptionRow& booklet : kBooklets) {
        if (holder && !HasBooklet(holder->devmode.priv, booklet)) continue;
        const SchemaElement option = document.WriteOption(feature, booklet.name);
        option.AddScoredParameter(kGutter, kGutterParameter.name);
        option.AddScoredParameter(kSignature, kSignatureParameter.name);
    }
    for (const Edge& edge : kEdges) {
        if (holder && edge.gutter(*holder) == 0) continue;
        document.WriteOption(feature, edge.name).AddScoredParameter(kGutter, kGutterParameter.name);
    }
    WriteDocumentBindingParameters(document, holder);
}

// Every option of the Print Schema ends a booklet. Only one with a gutter changes the gutters, and "None" removes them.
void ReadBinding(PTDocument& document, DevmodeHolder& holder) {
    const SelectedOption selected = document.root().FindSelectedOption({"JobBindAllDocuments"_psk, kBinding});
    const std::optional<LONG> order = document.ValueOf(selected.name, kBooklets);
    // The booklets are looked up first because "JapaneseBooklet" is not a name of the Print Schema
    // either and would be turned away here.
    if (!order && selected.name.uri != uri::printSchemaKeywords) return;
    DevmodeSetBooklet(holder, order.has_value(), static_cast<SHORT>(order.value_or(PageOrder::rightBottom)));
    if (order) {  // which has its own way to put two pages on a side
        DevmodeSetPagesPerSheet(holder, 1);
        holder.devmode.priv.sPageBorders = PageBorders::none;
    }

    if (selected.name == kUnbound) return DevmodeSetBindingGutter(holder, 0, BindingEdge::none);
    const auto edge = std::ranges::find(kEdges, selected.name, &Edge::name);
    // A Print Schema name without a row in kEdges stops here: the booklet has ended, and the
    // gutters stay as they were.
    if (!order && edge == std::end(kEdges)) return;
    const auto gutter = selected.option.GetReferencedIntegerParameter(kGutter);
    if (!gutter) return;
    // For a booklet, edge is the end of the table and must not be read, so the gutter is stored
    // without an edge. Otherwise the test above has made sure of a row.
    DevmodeSetBindingGutter(holder, *gutter, order ? BindingEdge::none : edge->edge);

    const LONG pages = selected.option.GetReferencedIntegerParameter(kSignature).value_or(0);
    // Comes after DevmodeSetBooklet, so that the number of pages is what sBookletPrint holds in
    // the end.
    if (order && IsSignature(pages)) holder.devmode.priv.sBookletPrint = static_cast<SHORT>(pages);
}

void WriteDocumentStaple(PTDocument& document, const DevmodeHolder* holder) { kStaple.write(document, holder); }
void ReadStaple(PTDocument& document, DevmodeHolder& holder) { kStaple.read(document, holder); }

void WriteDocumentHolePunch(PTDocument& document, const DevmodeHolder* holder) { kHolePunch.write(document, holder); }
void ReadHolePunch(PTDocument& document, DevmodeHolder& holder) { kHolePunch.read(document, holder); }
