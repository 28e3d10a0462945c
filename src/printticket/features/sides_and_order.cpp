// Which sides are printed, how pages are turned, in which order sheets come out, where and how often.
#include "config/config_features.h"
#include "config/config_language.h"
#include "config/config_media.h"
#include "ids/keywords.h"
#include "ids/strings.h"
#include "ids/ticket_texts.h"
#include "pal/saturated.h"
#include "printticket/devmode/layout_mappers.h"
#include "printticket/devmode/media_mappers.h"
#include "printticket/features/SimpleFeature.h"
#include "printticket/features/handlers.h"

namespace {

constexpr QName kDuplex = "DocumentDuplex"_psk;
constexpr OptionRow kSides[] = {
    {"OneSided"_psk, DMDUP_SIMPLEX},
    {"TwoSidedLongEdge"_psk, DMDUP_VERTICAL},
    {"TwoSidedShortEdge"_psk, DMDUP_HORIZONTAL},
};

// The options are those of the duplex unit, or of duplex by hand where only that is possible.
WideText DuplexOptionGetPtNamespace(const DescriptionModel& model, LONG option) {
    return ModelHasManualDuplex(model) ? ModelGetManualDuplexPtNamespace(model, option)
                                       : ModelGetSidesPtNamespace(model, option);
}
WideText DuplexOptionGetPtName(const DescriptionModel& model, LONG option) {
    return ModelHasManualDuplex(model) ? ModelGetManualDuplexPtName(model, option) : ModelGetSidesPtName(model, option);
}
WideView DuplexKeyword(const DescriptionModel& model, LONG option) {
    const WCHAR* const feature = ModelHasManualDuplex(model) ? features::manualDuplex : features::sides;
    return ViewOf(ModelGetOption(model, feature, option).keyword);
}
bool DuplexOptionIsOneSided(const DescriptionModel& model, LONG option) {
    return DuplexKeyword(model, option) == TEXT("OneSided");
}
bool DuplexOptionIsLongEdge(const DescriptionModel& model, LONG option) {
    return DuplexKeyword(model, option) == TEXT("TwoSidedLongEdge");
}
bool DuplexOptionIsShortEdge(const DescriptionModel& model, LONG option) {
    return DuplexKeyword(model, option) == TEXT("TwoSidedShortEdge");
}

bool DuplexOptionMatches(const DescriptionModel& model, LONG option, SHORT duplex) {
    if (duplex == DMDUP_VERTICAL) return DuplexOptionIsLongEdge(model, option);
    if (duplex == DMDUP_HORIZONTAL) return DuplexOptionIsShortEdge(model, option);
    return (duplex == 0 || duplex == DMDUP_SIMPLEX) && DuplexOptionIsOneSided(model, option);
}

void WriteDuplexOption(PTDocument& document, const SchemaElement& feature, LONG index) {
    const PrinterConfiguration& configuration = document.configuration();
    const DescriptionModel& model = configuration.model;
    const SchemaElement option = document.WriteOption(
        feature, {DuplexOptionGetPtNamespace(model, index), DuplexOptionGetPtName(model, index)},
        ConfigGetDuplexOptionDisplayName(configuration, index), !ConfigIsDuplexOptionUnavailable(configuration, index));
    if (DuplexOptionIsOneSided(model, index)) return;
    const QName mode = ModelHasManualDuplex(model) ? "Manual"_psk : "Automatic"_psk;
    option.AddScoredProperty("DuplexMode"_psk).SetQNameValue(mode);
}

constexpr QName kOutputBin = "DocumentOutputBin"_psk;

// Duplex by hand has reverse orders of its own.
bool IsReversed(const DevmodeHolder& holder) { return holder.devmode.priv.sReverseOrder != OutputOrder::normal; }
void SetReversed(DevmodeHolder& holder, bool reversed) {
    if (reversed == IsReversed(holder)) return;
    holder.devmode.priv.sReverseOrder = reversed ? OutputOrder::reverse : OutputOrder::normal;
}
constexpr OptionRow kPageOrders[] = {{"Standard"_psk, false, IDS_KEY_NO}, {"Reverse"_psk, true, IDS_KEY_YES}};
constexpr SimpleFeature kPageOrder = {"JobPageOrder"_psk, IDS_PT_REVERSE_ORDER, kPageOrders,
                                      SwitchMappers<IsReversed, SetReversed>};

bool IsLandscape(const DevmodeHolder& holder) { return holder.devmode.pub.dmOrientation != DMORIENT_PORTRAIT; }
void SetLandscape(DevmodeHolder& holder, bool landscape) {
    holder.devmode.pub.dmOrientation = landscape ? DMORIENT_LANDSCAPE : DMORIENT_PORTRAIT;
}
constexpr OptionRow kOrientations[] = {{"Portrait"_psk, false, IDS_PT_PORTRAIT},
                                       {"Landscape"_psk, true, IDS_PT_LANDSCAPE}};
constexpr SimpleFeature kOrientation = {"PageOrientation"_psk, IDS_PT_ORIENTATION, kOrientations,
                                        SwitchMappers<IsLandscape, SetLandscape>};

constexpr OptionRow kRotations[] = {{"NoRotation"_qim, false, IDS_PT_OFF}, {"Rotate180"_qim, true, IDS_PT_ON}};
constexpr SimpleFeature kRotation = {"PageRotate180"_qim, IDS_PT_ROTATE_180, kRotations,
                                     SwitchField<&PrivateDevmode::sRotate180>};

constexpr OptionRow kCollations[] = {{"Collated"_psk, true, IDS_KEY_YES}, {"Uncollated"_psk, false, IDS_KEY_NO}};
constexpr SimpleFeature kCollation = {"DocumentCollate"_psk, IDS_PT_COLLATE, kCollations,
                                      SwitchMappers<DevmodeIsCollated, DevmodeSetCollate>};

}  // namespace

void WriteDocumentDuplex(PTDocument& document, const DevmodeHolder* holder) {
    if (!HasField(holder, DM_DUPLEX)) return;
    const PrinterConfiguration& configuration = document.configuration();
    const SchemaElement feature = document.WriteFeature(kDuplex, ConfigGetDuplexFeatureLabel(configuration));
    const LONG count = ConfigCountDuplexOptions(configuration);
    if (count == 0) document.WriteOption(feature, "OneSided"_psk, IDS_OPTION_SIMPLEX);
    for (LONG index = 0; index < count; ++index) {
        if (holder && !DuplexOptionMatches(configuration.model, index, holder->devmode.pub.dmDuplex)) continue;
        WriteDuplexOption(document, feature, index);
        if (holder) return;
    }
}

void ReadDuplex(PTDocument& document, DevmodeHolder& holder) {
    const PrinterConfiguration& configuration = document.configuration();
    if (!ConfigSupportsDuplex(configuration)) return;
    QName option = document.GetSelectedOption({"JobDuplexAllDocumentsContiguously"_psk, kDuplex});
    // Duplex by hand is written with the same names in the printer's namespace.
    if (ConfigHasManualDuplex(configuration) && option.uri == ConfigGetPrivateNamespace(configuration))
        option.uri = uri::printSchemaKeywords;
    if (const auto duplex = document.ValueOf(option, kSides)) DevmodeSetDuplex(holder, static_cast<SHORT>(*duplex));
}

void WriteDocumentOutputBin(PTDocument& document, const DevmodeHolder* holder) {
    const PrinterConfiguration& configuration = document.configuration();
    const LONG count = ConfigGetOutputBinOptionCount(configuration);
    if (count == 0) return;
    const SchemaElement feature = document.WriteFeature(kOutputBin, ConfigGetOutputBinFeatureLabel(configuration));
    const WideText uri = ConfigGetPrivateNamespace(configuration);
    for (LONG bin = 0; bin < count; ++bin) {
        if (holder && bin != holder->devmode.priv.extension.sOutput) continue;
        document.WriteOption(feature, {uri, ConfigGetOutputBinPtName(configuration, bin)},
                             ConfigGetOutputBinOptionDisplayName(configuration, bin),
                             !ConfigIsOutputBinOptionDisabled(configuration, bin));
    }
}

void ReadOutputBin(PTDocument& document, DevmodeHolder& holder) {
    if (const QName bin = document.GetSelectedOption({"JobOutputBin"_psk, "PageOutputBin"_psk, kOutputBin}))
        DevmodeSetOutputBinByName(holder, bin);
}

void WriteJobPageOrder(PTDocument& document, const DevmodeHolder* holder) { kPageOrder.write(document, holder); }
void ReadJobPageOrder(PTDocument& document, DevmodeHolder& holder) { kPageOrder.read(document, holder); }

void WritePageOrientation(PTDocument& document, const DevmodeHolder* holder) {
    if (HasField(holder, DM_ORIENTATION)) kOrientation.write(document, holder);
}
void ReadPageOrientation(PTDocument& document, DevmodeHolder& holder) {
    QName option = document.GetSelectedOption(kOrientation.name);
    // Whether the sheet is turned by 180 degrees is a choice of its own.
    if (option == "ReversePortrait"_psk) option = "Portrait"_psk;
    if (option == "ReverseLandscape"_psk) option = "Landscape"_psk;
    kOrientation.select(document, holder, option);
}

void WritePageRotate180(PTDocument& document, const DevmodeHolder* holder) { kRotation.write(document, holder); }
void ReadPageRotate180(PTDocument& document, DevmodeHolder& holder) { kRotation.read(document, holder); }

void WriteDocumentCollate(PTDocument& document, const DevmodeHolder* holder) { kCollation.write(document, holder); }
void ReadCollate(PTDocument& document, DevmodeHolder& holder) {
    kCollation.select(document, holder, document.GetSelectedOption({"JobCollateAllDocuments"_psk, kCollation.name}));
}

void ReadCopies(PTDocument& document, DevmodeHolder& holder) {
    for (const QName parameter : {"JobCopiesAllDocuments"_psk, "PageCopies"_psk, "DocumentCopiesAllPages"_psk}) {
        if (const auto copies = document.GetIntegerParameterInit(parameter)) {
            holder.devmode.pub.dmCopies = Saturated<SHORT>(std::max<LONG>(*copies, 1));
            return;
        }
    }
}
