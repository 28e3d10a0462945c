#include "config/config_ticket_options.h"

#include <gtest/gtest.h>

#include "config/model/model_builder.h"
#include "config/model/model_queries.h"
#include "xml/namespaces.h"

namespace {

// A finisher with two staplers, of which the first is not installed.
FeatureRecord& addFinisher(DescriptionModel& model, const WCHAR* name) {
    FeatureRecord& feature = addFeature(model, name);
    feature.defaultSetting = TEXT("Off");
    addOption(feature, TEXT("Left"), TEXT("left")).printTicketOptionName = TEXT("psk:StapleTopLeft");
    addOption(feature, TEXT("Right")).printTicketOptionName = TEXT("StapleTopRight");
    addOption(feature, TEXT("Again")).printTicketOptionName = TEXT("StapleTopRight");
    addOption(feature, TEXT("Off"));
    feature.options[1].offered = false;
    return feature;
}

}  // namespace

TEST(TicketOptions, OfFinishersAreThoseWithANameForTickets) {
    PrinterConfiguration press;
    using Find = LONG(const PrinterConfiguration&, const TicketOption&);
    const std::pair<const WCHAR*, Find*> finishers[] = {
        {features::stapling, ConfigFindStaplingByPtName},
        {features::punching, ConfigFindPunchingByPtName},
        {features::signatureProcessing, ConfigFindSignatureProcessingByPtName},
        {features::photoIntent, ConfigFindPhotoIntentByPtName},
    };
    for (const auto& [feature, find] : finishers) {
        EXPECT_EQ(find(press, {uri::printSchemaKeywords, TEXT("StapleTopLeft")}), 0);
        addFinisher(press.model, feature);
        EXPECT_EQ(find(press, {uri::printSchemaKeywords, TEXT("StapleTopLeft")}), 0);
        EXPECT_EQ(find(press, {uri::defaultPrinterTicket, TEXT("StapleTopLeft")}), 3);
        // The first one of the name cannot be chosen.
        EXPECT_EQ(find(press, {uri::defaultPrinterTicket, TEXT("StapleTopRight")}), 3);
        EXPECT_EQ(find(press, {uri::defaultPrinterTicket, TEXT("")}), 3);
        press.model.features.clear();
    }
}

TEST(TicketOptions, AreFoundInTheFormInWhichTheDriverWritesThem) {
    PrinterConfiguration press;
    FeatureRecord& trays = addFeature(press.model, features::inputTray);
    trays.defaultSetting = TEXT("Top");
    addOption(trays, TEXT("Top")).tray.binId = 1;
    addOption(trays, TEXT("Tray 1 (Left)")).tray.binId = 257;
    addOption(trays, TEXT("Tray_1_-Left-")).tray.binId = 258;
    addOption(trays, TEXT("Bypass"), TEXT("manual")).tray.binId = 4;

    const auto find = [&](const WCHAR* name, const WCHAR* space = uri::defaultPrinterTicket) {
        return ConfigFindInputBinByPtName(press, {space, name});
    };
    EXPECT_EQ(find(TEXT("Tray 1 (Left)")), 257);
    EXPECT_EQ(find(TEXT("Tray_1_-Left-")), 258);  // the very name comes first
    trays.options.erase(trays.options.begin() + 2);
    EXPECT_EQ(find(TEXT("Tray_1_-Left-")), 257);
    EXPECT_EQ(find(TEXT("Manual"), uri::printSchemaKeywords), 4);
    EXPECT_EQ(find(TEXT("Manual")), 1);
    trays.options[2].offered = false;
    EXPECT_EQ(find(TEXT("Manual"), uri::printSchemaKeywords), 1);
    EXPECT_EQ(ConfigFindInputBinByPtName({}, {uri::printSchemaKeywords, TEXT("Manual")}), DMBIN_AUTO);
}

TEST(TicketOptions, HaveTheirOwnAnswerForUnknownNames) {
    PrinterConfiguration press;
    press.model.printerNamespaceUri = TEXT("urn:press");
    for (const WCHAR* name : {features::mediaType, features::mediaColor, features::outputBin, features::resolution}) {
        FeatureRecord& feature = addFeature(press.model, name);
        feature.defaultSetting = TEXT("Second");
        addOption(feature, TEXT("First"), TEXT("stationery"));
        addOption(feature, TEXT("Second"), TEXT("white"));
        addOption(feature, TEXT("Third"), TEXT("special")).offered = false;
    }
    const WCHAR* const psk = uri::printSchemaKeywords;
    EXPECT_EQ(ConfigFindMediaTypeByPtName(press, {psk, TEXT("Stationery")}), 1);
    EXPECT_EQ(ConfigFindMediaTypeByPtName(press, {TEXT("urn:press"), TEXT("special")}), 3);  // offered or not
    EXPECT_EQ(ConfigFindMediaTypeByPtName(press, {psk, TEXT("Velvet")}), 2);
    EXPECT_EQ(ConfigFindMediaColorByPtName(press, {psk, TEXT("White")}), 1);
    EXPECT_EQ(ConfigFindMediaColorByPtName(press, {TEXT("urn:press"), TEXT("Third")}), 1);
    EXPECT_EQ(ConfigFindOutputBinByPtName(press, {TEXT("urn:press"), TEXT("stationery")}), 0);
    EXPECT_EQ(ConfigFindOutputBinByPtName(press, {psk, TEXT("stationery")}), 1);
    EXPECT_EQ(ConfigFindResolutionByPtName(press, {TEXT("urn:press"), TEXT("white")}), 1);
    EXPECT_EQ(ConfigFindResolutionByPtName(press, {TEXT("urn:press"), TEXT("special")}), -1);
    EXPECT_EQ(ConfigFindResolutionByPtName(press, {psk, TEXT("white")}), -1);
}

TEST(TicketOptions, OfGenericFeaturesAreFoundByPosition) {
    PrinterConfiguration press;
    addFeature(press.model, features::color);
    addFinisher(press.model, TEXT("Fold"));
    press.model.genericFeatures = {1, 1};
    EXPECT_EQ(ConfigFindGenericOptionByPtName(press, 0, {uri::printSchemaKeywords, TEXT("StapleTopLeft")}), 0);
    EXPECT_EQ(ConfigFindGenericOptionByPtName(press, 0, {uri::defaultPrinterTicket, TEXT("StapleTopRight")}), 3);
    EXPECT_EQ(ConfigFindGenericOptionByPtName(press, 0, {uri::defaultPrinterTicket, TEXT("Off")}), 3);
    EXPECT_EQ(ConfigFindGenericOptionByPtName(press, 1, {uri::printSchemaKeywords, TEXT("StapleTopLeft")}), 0);
}
