#include "config/config_watermarks.h"

#include <gtest/gtest.h>

#include "config/model/model_builder.h"
#include "config/model/model_queries.h"
#include "config/press.h"

using platform::utf8;

namespace {

WatermarkRecord watermark(WatermarkType type, const WCHAR* text, const WCHAR* file, const WCHAR* colorFile = TEXT("")) {
    WatermarkRecord record;
    record.WMType = type;
    SetFieldText(record.WMString, text);
    SetFieldText(record.WMFileName, file);
    SetFieldText(record.WMColorFile, colorFile);
    SetFieldText(record.WMFace, TEXT("Arial"));
    SetFieldText(record.WMImageName, TEXT("Logo"));
    return record;
}

}  // namespace

TEST(ConfigWatermarks, AreKnownByTheirOverlayFiles) {
    PrinterConfiguration press;
    WatermarkRecord draft = watermark(WatermarkText, TEXT("Draft"), TEXT("A.ovl"), TEXT("A.ovc"));
    draft.WMAngle = -455;
    draft.WMSize = 40;
    draft.WMBold = 1;
    draft.WMColor = 0x00FF8000;
    press.watermarks = {watermark(WatermarkImage, TEXT("Stamp"), TEXT("A.ovl")), draft};

    EXPECT_FALSE(ConfigIsTextWatermark(press, TEXT("A.ovl")));  // the first one of the name decides
    EXPECT_TRUE(ConfigIsImageWatermark(press, TEXT("A.ovl")));
    EXPECT_TRUE(ConfigIsTextWatermark(press, TEXT("A.ovc")));
    EXPECT_FALSE(ConfigIsTextWatermark(press, TEXT("a.ovc")));
    EXPECT_EQ(utf8(ConfigGetWatermarkImageName(press, TEXT("A.ovl"))), "Logo");
    EXPECT_EQ(utf8(ConfigGetWatermarkImageName(press, TEXT("A.ovc"))), "");
    for (const WCHAR* file : {TEXT("A.ovl"), TEXT("A.ovc")}) {
        EXPECT_EQ(utf8(ConfigGetWatermarkText(press, file)), "Draft");
        EXPECT_EQ(ConfigGetWatermarkAngle(press, file), -45);
        EXPECT_EQ(ConfigGetWatermarkSize(press, file), 40u);
        EXPECT_TRUE(ConfigIsWatermarkBold(press, file));
        EXPECT_EQ(utf8(ConfigFormatWatermarkColor(press, file)), "#FF0080FF");
    }
}

TEST(ConfigWatermarks, ArePlainWhereNoneHasTheFile) {
    PrinterConfiguration press;
    EXPECT_FALSE(ConfigIsTextWatermark(press, TEXT("A.ovl")));
    EXPECT_EQ(utf8(ConfigGetWatermarkText(press, TEXT("A.ovl"))), "Watermark");
    EXPECT_EQ(utf8(ConfigGetWatermarkFace(press, TEXT("A.ovl"))), "Arial");
    EXPECT_EQ(ConfigGetWatermarkSize(press, TEXT("A.ovl")), 72u);
    EXPECT_EQ(ConfigGetWatermarkAngle(press, TEXT("A.ovl")), 45);
    EXPECT_FALSE(ConfigIsWatermarkOutline(press, TEXT("A.ovl")));
    EXPECT_EQ(utf8(ConfigFormatWatermarkColor(press, TEXT("A.ovl"))), "#FFC0C0C0");
    addOption(addFeature(press.model, features::color), TEXT("Full")).rgbColorCount = 3;
    EXPECT_EQ(utf8(ConfigFormatWatermarkColor(press, TEXT("A.ovl"))), "#FFFF0000");
}

TEST(ConfigWatermarks, AreThereAgainInTheNextConfiguration) {
    const Press machine;
    const OwnedConfiguration press = machine.configure();
    const WatermarkRecord records[] = {watermark(WatermarkText, TEXT("Draft"), TEXT("")),
                                       watermark(WatermarkImage, TEXT("Stamp"), TEXT("")),
                                       watermark(WatermarkText, TEXT("Copy"), TEXT(""))};
    EXPECT_TRUE(ConfigStoreWatermarks(*press, records));
    EXPECT_TRUE(
        ConfigStoreWatermarks(*press, ConfigGetWatermarks(*press).subspan(1)));  // its own list, without the first
    EXPECT_EQ(ConfigGetWatermarkCount(*press), 2);
    const OwnedConfiguration next = machine.configure();
    ASSERT_EQ(ConfigGetWatermarkCount(*next), 2);
    EXPECT_EQ(utf8(ConfigGetWatermarks(*next)[0].WMString), "Stamp");
    EXPECT_EQ(utf8(ConfigGetWatermarks(*next)[1].WMString), "Copy");
}
