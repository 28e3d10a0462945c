// Input trays, media types and colours, output bins, resolutions.
#include "config/model/model_lookup.h"
#include "xml/namespaces.h"

namespace {

struct KeywordName {
    WideView keyword;
    WideView name;  // in print tickets
};

constexpr KeywordName kTrays[] = {
    {TEXT("auto-select"), TEXT("AutoSelect")},
    {TEXT("device-setting"), TEXT("UsePrinterSetting")},
    {TEXT("manual"), TEXT("Manual")},
};

// Names and keywords of trays that the Print Schema knows, and those that the driver has added for every printer.
constexpr WideView kPublicTrays[] = {
    TEXT("auto-select"),     TEXT("device-setting"), TEXT("manual"), TEXT("AutoSelect"),
    TEXT("AutoSheetFeeder"), TEXT("Cassette"),       TEXT("Manual"), TEXT("Tractor"),
};
constexpr WideView kDriverTrays[] = {TEXT("UsePrinterSetting"), TEXT("ManualFeed1"), TEXT("ManualFeed2")};

// "photgraphic" is what descriptions have.
constexpr KeywordName kMediaTypes[] = {
    {TEXT("back-print-film"), TEXT("BackPrintFilm")},
    {TEXT("cardstock"), TEXT("CardStock")},
    {TEXT("continuous"), TEXT("Continuous")},
    {TEXT("envelope"), TEXT("EnvelopePlain")},
    {TEXT("envelope-plain"), TEXT("EnvelopePlain")},
    {TEXT("envelope-window"), TEXT("EnvelopeWindow")},
    {TEXT("labels"), TEXT("Label")},
    {TEXT("pre-cut-tabs"), TEXT("TabStockPreCut")},
    {TEXT("multi-layer"), TEXT("MultiLayer")},
    {TEXT("multi-part-forms"), TEXT("MultiPartForm")},
    {TEXT("photgraphic"), TEXT("Photographic")},
    {TEXT("photgraphic-film"), TEXT("PhotographicFilm")},
    {TEXT("photographic-glossy"), TEXT("PhotographicGlossy")},
    {TEXT("photographic-high-gloss"), TEXT("PhotographicHighGloss")},
    {TEXT("photographic-matte"), TEXT("PhotographicMatte")},
    {TEXT("photographic-satin"), TEXT("PhotographicSatin")},
    {TEXT("photographic-semi-gloss"), TEXT("PhotographicSemiGloss")},
    {TEXT("screen"), TEXT("Screen")},
    {TEXT("screen-paged"), TEXT("ScreenPaged")},
    {TEXT("stationery"), TEXT("Stationery")},
    {TEXT("stationery-fine"), TEXT("Bond")},
    {TEXT("stationery-letterhead"), TEXT("Stationery")},
    {TEXT("tab-stock"), TEXT("TabStockFull")},
    {TEXT("full-cut-tabs"), TEXT("TabStockFull")},
    {TEXT("transparency"), TEXT("Transparency")},
    {TEXT("plain"), TEXT("Plain")},
    {TEXT("auto-select"), TEXT("AutoSelect")},
};

constexpr KeywordName kMediaColors[] = {
    {TEXT("rgb-000000-black"), TEXT("Black")},
    {TEXT("blue"), TEXT("Blue")},
    {TEXT("rgb-0000ff-blue"), TEXT("Blue")},
    {TEXT("goldenrod"), TEXT("GoldenRod")},
    {TEXT("rgb-000000-goldenrod"), TEXT("GoldenRod")},
    {TEXT("gray"), TEXT("Gray")},
    {TEXT("rgb-bebebe-grey"), TEXT("Gray")},
    {TEXT("green"), TEXT("Green")},
    {TEXT("rgb-00ff00-green"), TEXT("Green")},
    {TEXT("ivory"), TEXT("Ivory")},
    {TEXT("rgb-fffff0-ivory"), TEXT("Ivory")},
    {TEXT("no-color"), TEXT("NoColor")},
    {TEXT("orange"), TEXT("Orange")},
    {TEXT("rgb-ffa500-orange"), TEXT("Orange")},
    {TEXT("pink"), TEXT("Pink")},
    {TEXT("rgb-ffc0cb-pink"), TEXT("Pink")},
    {TEXT("red"), TEXT("Red")},
    {TEXT("rgb-ff0000-red"), TEXT("Red")},
    {TEXT("white"), TEXT("White")},
    {TEXT("rgb-ffffff-white"), TEXT("White")},
    {TEXT("yellow"), TEXT("Yellow")},
    {TEXT("rgb-ffff00-yellow"), TEXT("Yellow")},
};

WideView Map(std::span<const KeywordName> names, const WCHAR* keyword) {
    const auto row = std::ranges::find(names, ViewOf(keyword), &KeywordName::keyword);
    return row == names.end() ? WideView() : row->name;
}

bool IsAmong(std::span<const WideView> names, WideView name) { return std::ranges::find(names, name) != names.end(); }

const OptionRecord& Tray(const DescriptionModel& model, LONG tray) {
    return ModelGetOption(model, features::inputTray, tray);
}

WideText PtNamespace(const DescriptionModel& model, std::span<const KeywordName> names, const WCHAR* feature,
                     LONG option) {
    if (option < 0 || option >= ModelGetOptionCount(model, feature)) return {};
    return TicketNamespace(model, !Map(names, ModelGetOption(model, feature, option).keyword).empty());
}

// Keywords that several options share tell nobody which one is meant.
WideText UniquePtName(const DescriptionModel& model, const WCHAR* featureName, LONG option) {
    const FeatureRecord* feature = ModelFindFeature(model, featureName);
    const OptionRecord& found = ModelGetOption(feature, option);
    const bool isUnique = feature && ModelIsKeywordUnique(*feature, found.keyword);
    return FirstText(
        {ViewOf(found.printTicketOptionName), isUnique ? ViewOf(found.keyword) : WideView(), ViewOf(found.name)});
}

}  // namespace

LONG ModelFindInputBinById(const DescriptionModel& model, WORD binId) {
    const LONG tray = IndexWhere(OptionsOf(model, features::inputTray), [=](const OptionRecord& option) {
        return option.offered && option.tray.binId == binId;
    });
    return tray >= 0 ? tray : ModelGetDefaultOptionIndex(model, features::inputTray);
}

WORD ModelGetDefaultInputBinId(const DescriptionModel& model) {
    const FeatureRecord* trays = ModelFindFeature(model, features::inputTray);
    return OptionsOf(trays).empty() ? DMBIN_AUTO : ModelGetOption(trays, DefaultOptionOf(trays)).tray.binId;
}

std::string ModelGetInputTrayCustomCommand(const DescriptionModel& model, LONG tray) {
    return ToAnsi(ViewOf(Tray(model, tray).customCommand));
}

WideText ModelGetInputBinPtName(const DescriptionModel& model, LONG tray) {
    const OptionRecord& option = Tray(model, tray);
    return FirstText({ViewOf(option.printTicketOptionName), Map(kTrays, option.keyword), ViewOf(option.name)});
}

WideText ModelGetInputBinPtNamespace(const DescriptionModel& model, LONG tray) {
    const OptionRecord& option = Tray(model, tray);
    const WideText name = FirstText({ViewOf(option.printTicketOptionName), ViewOf(option.keyword)});
    return IsAmong(kDriverTrays, name) ? uri::privateTicket : TicketNamespace(model, IsAmong(kPublicTrays, name));
}

WideText ModelMapMediaTypeKeyword(const WCHAR* keyword) { return WideText(Map(kMediaTypes, keyword)); }
WideText ModelMapMediaColorKeyword(const WCHAR* keyword) { return WideText(Map(kMediaColors, keyword)); }

WideText ModelGetMediaTypePtName(const DescriptionModel& model, LONG option) {
    const OptionRecord& type = ModelGetOption(model, features::mediaType, option);
    return FirstText({Map(kMediaTypes, type.keyword), ViewOf(type.keyword)});
}

WideText ModelGetMediaTypePtNamespace(const DescriptionModel& model, LONG option) {
    return PtNamespace(model, kMediaTypes, features::mediaType, option);
}

WideText ModelGetMediaTypeParameter(const DescriptionModel& model, LONG option) {
    const OptionRecord& type = ModelGetOption(model, features::mediaType, option);
    return WideText(ViewOf(type.parameterValue ? type.parameterValue : type.name));
}

WideText ModelGetMediaColorPtName(const DescriptionModel& model, LONG option) {
    const OptionRecord& color = ModelGetOption(model, features::mediaColor, option);
    return FirstText({Map(kMediaColors, color.keyword), ViewOf(color.name)});
}

WideText ModelGetMediaColorPtNamespace(const DescriptionModel& model, LONG option) {
    return PtNamespace(model, kMediaColors, features::mediaColor, option);
}

bool ModelIsKeywordUnique(const FeatureRecord& feature, const WCHAR* keyword) {
    return std::ranges::count_if(feature.options, HasKeyword(ViewOf(keyword))) == 1;
}

WideText ModelGetOutputBinPtName(const DescriptionModel& model, LONG option) {
    return UniquePtName(model, features::outputBin, option);
}

WideText ModelGetResolutionPtName(const DescriptionModel& model, LONG option) {
    return UniquePtName(model, features::resolution, option);
}
