// Makes the files that the driver reads of the sample printers' media: the catalogue with its size list and attribute
// lists from the texts in samples/media, and the constraint file from the rules below.
#include <algorithm>
#include <filesystem>
#include <fstream>

#include "engine/catalogue_files.h"
#include "engine/constraint_file.h"
#include "testing/driver_files.h"

namespace {

using Values = std::vector<SHORT>;

// Values of the settings, as the pages of the property sheet number them.
enum Sides : SHORT { longEdge = 2, shortEdge, blankInterleaves, printedInterleaves, booklet };
enum Output : SHORT { top = 1, stapler, stacker, bookmaker, postprocessor, binder };
enum Staples : SHORT { front = 2, back, both, saddle };
enum Cover : SHORT { printedOnBothSides = 4 };
enum Order : SHORT { faceUp = 2 };
enum Switch : SHORT { on = 1 };
constexpr SHORT kHighestValue = 6;  // of sides and outputs
constexpr SHORT kAny = -2;

// What the texts of the driver's resources say to each conflict.
enum Message : SHORT {
    kNotForBothSides = 16004,
    kNotFaceUp = 16006,
    kTooLargeForStapler = 16011,
    kJogNeedsStacker = 16022,
    kTrimNeedsBookmaker = 16025,
    kBookletNeedsBookmaker = 16026,
    kStaplesNeedStapler = 16027,
    kSaddleNeedsBookmaker = 16028,
    kNoFilmInBookmaker = 16120,
    kCannotBePrinted = 16125,
    kCannotBePunched = 16134,
    kTooLargeForBinder = 16141,
};

// Conditions, as the driver numbers them.
enum Condition : SHORT {
    oneSided = 1,
    always = 5,
    exceptionsOnMedium = 19,  // the page exceptions do not allow the new value
    insertOnly = 20,
    tooLargeToStaple = 25,
    exceptionsOnSides = 28,
    exceptionsOnOutput = 29,
    tooLargeToBind = 32,
    unpunchable = 33,
    exceptionsPunched = 33,  // asked of the media in use
};

Values allBut(std::initializer_list<Output> outputs) {
    Values others;
    for (SHORT output = top; output <= binder; ++output)
        if (std::ranges::find(outputs, output) == outputs.end()) others.push_back(output);
    return others;
}

// Outputs that a setting excludes with these values.
const struct {
    LONG setting;
    Values values;
    Values outputs;
    Message message;
} kOutputRules[] = {
    {SettingGroup::plex, {booklet}, allBut({bookmaker}), kBookletNeedsBookmaker},
    {SettingGroup::plex, {blankInterleaves, printedInterleaves}, {bookmaker}, kNoFilmInBookmaker},
    {SettingGroup::staple, {front, back, both}, allBut({stapler}), kStaplesNeedStapler},
    {SettingGroup::staple, {saddle}, allBut({bookmaker}), kSaddleNeedsBookmaker},
    {SettingGroup::trim, {on}, allBut({bookmaker}), kTrimNeedsBookmaker},
    {SettingGroup::jog, {on}, allBut({stapler, stacker}), kJogNeedsStacker},
};

// Media that a setting excludes with these values.
const struct {
    LONG setting;
    Values values;
    LONG medium;
    Condition condition;
    Message message;
} kMediaRules[] = {
    {SettingGroup::plex, {longEdge, shortEdge, booklet}, SettingGroup::bodyMedium, oneSided, kNotForBothSides},
    {SettingGroup::frontCover, {printedOnBothSides}, SettingGroup::frontCoverMedium, oneSided, kNotForBothSides},
    {SettingGroup::backCover, {printedOnBothSides}, SettingGroup::backCoverMedium, oneSided, kNotForBothSides},
    {SettingGroup::sheetOrder, {faceUp}, SettingGroup::bodyMedium, oneSided, kNotFaceUp},
    {SettingGroup::staple, {front, back, both}, SettingGroup::bodyMedium, tooLargeToStaple, kTooLargeForStapler},
    {SettingGroup::destination, {binder}, SettingGroup::bodyMedium, tooLargeToBind, kTooLargeForBinder},
    {SettingGroup::punch, {on}, SettingGroup::bodyMedium, unpunchable, kCannotBePunched},
};

class Rules {
  public:
    // For this value of a setting, or for any medium. A rule counts while the other setting has this value.
    void add(LONG setting, SHORT value, LONG other, SHORT otherValue, Condition condition, SHORT message = 0) {
        constexpr SHORT kHolds = 1;
        FileGroup& group = _groups[setting];
        group.mode = isMedium(setting) ? ConstraintGroup::kByValue : ConstraintGroup::kKeyed;
        group.rules.push_back({.key = static_cast<WORD>(value),
                               .groupA = static_cast<WORD>(other + 1),
                               .minA = otherValue,
                               .maxA = otherValue,
                               .groupB = 0,
                               .minB = 0,
                               .maxB = 0,
                               .groupC = 0,
                               .reserved = {},
                               .kind = condition,
                               .operation = kHolds,
                               .messageId = message});
    }

    std::string file() {
        for (FileGroup& group : _groups)
            std::ranges::stable_sort(group.rules, {}, &ConstraintEntry::key);
        return ConstraintFile(_groups);
    }

  private:
    static bool isMedium(LONG setting) {
        return setting == SettingGroup::bodyMedium || setting == SettingGroup::frontCoverMedium ||
               setting == SettingGroup::backCoverMedium;
    }

    std::vector<FileGroup> _groups{SettingGroup::count};
};

// Each rule stands on both sides, because either setting can be the last that changes.
std::string MakeConstraintFile() {
    Rules rules;
    for (const auto& rule : kOutputRules)
        for (const SHORT value : rule.values)
            for (const SHORT output : rule.outputs) {
                rules.add(rule.setting, value, SettingGroup::destination, output, always, rule.message);
                rules.add(SettingGroup::destination, output, rule.setting, value, always, rule.message);
            }
    for (const auto& rule : kMediaRules)
        for (const SHORT value : rule.values) {
            rules.add(rule.setting, value, rule.medium, kAny, rule.condition, rule.message);
            rules.add(rule.medium, kAny, rule.setting, value, rule.condition, rule.message);
        }
    rules.add(SettingGroup::bodyMedium, kAny, SettingGroup::bodyMedium, kAny, insertOnly, kCannotBePrinted);

    rules.add(SettingGroup::bodyMedium, kAny, SettingGroup::bodyMedium, kAny, exceptionsOnMedium);
    for (SHORT value = 1; value <= kHighestValue; ++value) {
        rules.add(SettingGroup::plex, value, SettingGroup::plex, kAny, exceptionsOnSides);
        rules.add(SettingGroup::destination, value, SettingGroup::destination, kAny, exceptionsOnOutput);
    }
    rules.add(SettingGroup::punch, on, SettingGroup::mediaInUse, kAny, exceptionsPunched);
    return rules.file();
}

}  // namespace

int main(int count, char** values) {
    if (count != 3) return 2;
    const std::filesystem::path texts = values[1], target = values[2];
    const auto write = [&](const char* name, const std::string& bytes) {
        std::ofstream file(target / name, std::ios::binary);
        return static_cast<bool>((file << bytes).flush());
    };
    bool written = write("Media.dat", MakeConstraintFile());
    for (const char* name : {"Media.pcf", "Media.def", "Media.atr"})
        written &= write(name, CatalogueFile(platform::contentOf(texts / name)));
    return written ? 0 : 1;
}
