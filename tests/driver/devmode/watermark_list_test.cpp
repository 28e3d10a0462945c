#include "driver/devmode/watermark_list.h"

#include <gtest/gtest.h>

#include "testing/machine.h"

using namespace platform;

namespace {

// Two texts that differ only in their outline, an image and the empty record behind them.
std::vector<WatermarkRecord> list() {
    std::vector<WatermarkRecord> records(4, DefaultTextWatermark());
    SetFieldText(records[0].WMString, TEXT("DRAFT"));
    SetFieldText(records[0].WMFileName, TEXT("C:\\1.wmb"));
    SetFieldText(records[0].WMColorFile, TEXT("C:\\1.wmc"));
    records[1] = records[0];
    records[1].WMOutline = 1;
    records[2] = {};
    records[2].WMType = WatermarkImage;
    SetFieldText(records[2].WMImageName, TEXT("C:\\logo.png"));
    records[2].WMScaleX = records[2].WMScaleY = 100;
    records[3] = {};
    return records;
}

PrivateDevmode settingsWith(DWORD type, const WCHAR* file) {
    PrivateDevmode settings = {};
    settings.ulWMType = type;
    SetFieldText(settings.wcWMFileName, file);
    settings.extension.szWMScale.cx = settings.extension.szWMScale.cy = 100;
    SetFieldText(settings.extension.WMString, TEXT("DRAFT"));
    SetFieldText(settings.extension.WMFace, TEXT("Times New Roman"));
    settings.extension.WMPtSize = 72;
    settings.extension.WMAngle = 450;
    settings.extension.WMColor = RGB(0xC0, 0xC0, 0xC0);
    return settings;
}

}  // namespace

TEST(WatermarkList, FindsTheWatermarkOfTheSettings) {
    const struct {
        DWORD type;
        const WCHAR* file;
        LONG found;
    } rows[] = {
        {12, TEXT(""), 0},  {28, TEXT(""), 1}, {36, TEXT("C:\\1.wmb"), 0},   {36, TEXT("C:\\1.wmc"), 0},
        {36, TEXT(""), -1}, {0, TEXT(""), -1}, {6, TEXT("C:\\logo.png"), 2}, {6, TEXT("C:\\Logo.png"), -1},
        {6, TEXT(""), -1},
    };
    auto records = list();
    for (const auto& row : rows)
        EXPECT_EQ(WatermarkFindRecord(records, settingsWith(row.type, row.file)), row.found) << row.type;

    std::swap(records[0], records[3]);  // the list ends at its first empty record
    EXPECT_EQ(WatermarkFindRecord(records, settingsWith(12, TEXT(""))), -1);
    EXPECT_EQ(WatermarkFindRecord({}, settingsWith(12, TEXT(""))), -1);
}

TEST(WatermarkList, TellsTwoOfTheSameLookByTheirPlace) {
    std::vector<WatermarkRecord> records(4, list()[0]);
    records[1].WMPositionY = 2540;
    records[2].WMPlacement = records[3].WMPlacement = WatermarkPlacement::top;
    records[3].WMPositionX = 2540;
    PrivateDevmode settings = settingsWith(12, TEXT(""));
    settings.ulResolution = 600;
    for (LONG index = 0; index < 4; ++index) {
        settings.usWMPlacement = records[index].WMPlacement;
        settings.ptlWMPosition = WatermarkOffset(records[index], settings.ulResolution);
        settings.ptlWMPosition.x += 2;  // rounded by a change of the resolution
        EXPECT_EQ(WatermarkFindRecord(records, settings), index);
    }
    settings.usWMPlacement = WatermarkPlacement::left;  // by a print ticket
    EXPECT_EQ(WatermarkFindRecord(records, settings), 0);
}

TEST(WatermarkList, KeepsOneEmptyRecordAtItsEnd) {
    auto records = list();
    records[3].WMType = WatermarkImage;  // the user has filled it
    records[0].WMType = WatermarkNone;   // and deleted another
    WatermarkCompactList(records);
    ASSERT_EQ(records.size(), 4u);
    EXPECT_EQ(records[0].WMOutline, 1u);
    EXPECT_EQ(records[2].WMType, DWORD{WatermarkImage});
    EXPECT_TRUE(records[3] == WatermarkRecord());
}

// Each letter is a watermark, and one that is printed has its overlay's name behind it.
TEST(WatermarkList, FollowsAnotherSheetButForItsOwnChanges) {
    const auto listOf = [](const std::vector<const WCHAR*>& texts) {
        std::vector<WatermarkRecord> records;
        for (const WideView text : texts) {
            SetFieldText(records.emplace_back(DefaultTextWatermark()).WMString, text.substr(0, 1));
            SetFieldText(records.back().WMFileName, text.substr(1));
        }
        return records;
    };
    const auto read = listOf({u"A1", u"B2", u"C", u"D4", u"E5", u"F6"});
    // Here B is changed, D deleted, X new and F in use. In the other sheet A is changed, C and F are deleted, Y is new.
    auto records = listOf({u"A1", u"b2", u"C", u"E5", u"F6", u"X"});
    records.emplace_back();
    const auto saved = listOf({u"a1", u"B2", u"D4", u"E5", u"Y"});
    const LONG inUse = WatermarkFollowSaved(records, read, saved, 4);
    std::string texts;
    for (const WatermarkRecord& record : records)
        texts += utf8(record.WMString);
    EXPECT_EQ(texts, "abEFXY");
    EXPECT_EQ(inUse, 3);
    EXPECT_EQ(records.back().WMType, WatermarkNone);
}

TEST(WatermarkList, DeletesOverlayFiles) {
    Machine machine;
    machine.write("C:\\1.wmb", "x").write("C:\\1.wmc", "x");
    WatermarkRecord record = list()[0];
    WatermarkDeleteFiles(record);
    EXPECT_FALSE(machine.has("C:\\1.wmb") || machine.has("C:\\1.wmc"));
    EXPECT_FALSE(*record.WMFileName || *record.WMColorFile);
}

TEST(WatermarkList, FindsFilesWithLongPathsToo) {
    Machine machine;
    const std::string path = "C:\\" + std::string(120, 'p') + "\\logo.png";
    machine.write(path, "x");
    auto records = list();
    SetFieldText(records[2].WMImageName, wide(path));
    const WideText inSettings = WatermarkPathInSettings(records[2].WMImageName);
    EXPECT_TRUE(machine.has(utf8(inSettings)));
    EXPECT_EQ(WatermarkFindRecord(records, settingsWith(6, inSettings.c_str())), 2);

    // A file that is not there has no short name, and the start of its path may be that of others too.
    EXPECT_EQ(utf8(WatermarkPathInSettings(wide("C:\\" + std::string(93, 'q')).c_str())), "");
    EXPECT_EQ(WatermarkPathInSettings(wide("C:\\" + std::string(92, 'q')).c_str()).size(), 95u);
}
