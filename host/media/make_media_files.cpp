// Makes the files that the driver reads of the sample printers' media: the catalogue with its size list and attribute
// lists from the texts in samples/media, and the constraint file from the rules below.
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <limits>

#include "engine/media/catalogue_files.h"
#include "engine/validation/constraint_file.h"
#include "ids/strings.h"
#include "testing/driver_files.h"

namespace {

using Values = std::vector<SHORT>;

using enum Sides::Code;
using enum Destination::Code;
using namespace Condition;

constexpr SHORT off = 0, on = 1;
constexpr SHORT kHighestValue = 6;  // of sides and outputs
static_assert(Destination::last == kHighestValue, "what can the new output not do? Name it in the rules below");
constexpr SHORT kAny = -2;

Values allBut(std::initializer_list<Destination::Code> outputs) {
    Values others;
    for (SHORT output = top; output <= Destination::last; ++output)
        if (std::ranges::find(outputs, output) == outputs.end()) others.push_back(output);
    return others;
}

// Outputs that a setting excludes with these values.
const struct {
    LONG setting;
    Values values;
    Values outputs;
    SHORT message;
} kOutputRules[] = {
    {SettingGroup::plex, {booklet}, allBut({bookmaker}), IDS_CONFLICT_BOOKLET_OUTPUT},
    {SettingGroup::plex, {blankInterleaves, printedInterleaves}, {bookmaker}, IDS_CONFLICT_BOOKMAKER_TRANSPARENCY},
    {SettingGroup::staple, {Staple::front, Staple::back, Staple::both}, allBut({stapler}), IDS_CONFLICT_STAPLE_OUTPUT},
    {SettingGroup::staple, {Staple::saddle}, allBut({bookmaker}), IDS_CONFLICT_SADDLE_OUTPUT},
    {SettingGroup::trim, {on}, allBut({bookmaker}), IDS_CONFLICT_TRIM_OUTPUT},
    {SettingGroup::jog, {on}, allBut({stapler, stacker}), IDS_CONFLICT_JOG_OUTPUT},
};

// Media that a setting excludes with these values.
const struct {
    LONG setting;
    Values values;
    LONG medium;
    SHORT condition;
    SHORT message;
} kMediaRules[] = {
    {SettingGroup::plex, {longEdge, shortEdge, booklet}, SettingGroup::bodyMedium, oneSided, IDS_CONFLICT_BACK_SIDE},
    {SettingGroup::frontCover, {Cover::bothSides}, SettingGroup::frontCoverMedium, oneSided, IDS_CONFLICT_BACK_SIDE},
    {SettingGroup::backCover, {Cover::bothSides}, SettingGroup::backCoverMedium, oneSided, IDS_CONFLICT_BACK_SIDE},
    {SettingGroup::sheetOrder, {SheetOrder::faceUp}, SettingGroup::bodyMedium, oneSided, IDS_CONFLICT_FACE_UP},
    {SettingGroup::staple,
     {Staple::front, Staple::back, Staple::both},
     SettingGroup::bodyMedium,
     tooLargeToStaple,
     IDS_CONFLICT_STAPLER_SIZE},
    {SettingGroup::destination, {wireCombBinder}, SettingGroup::bodyMedium, notBindable, IDS_CONFLICT_BINDER_SIZE},
};

class Rules {
  public:
    // For this value of a setting, or for any medium. A rule counts while the other setting has this value.
    ConstraintEntry& add(LONG setting, SHORT value, LONG other, SHORT otherValue, SHORT condition, SHORT message = 0) {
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
                               .operation = Relation::equal,
                               .messageId = message});
        return group.rules.back();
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
    // The job page itself refuses separator sheets for a job that is not collated.
    rules.add(SettingGroup::collate, off, SettingGroup::separator, on, always, IDS_CONFLICT_SEPARATORS_UNCOLLATED);
    // The pages select 1 for any punch pattern; the check of a whole job selects the pattern's number.
    rules.add(SettingGroup::punch, on, SettingGroup::bodyMedium, kAny, notPunchable, IDS_CONFLICT_PUNCH_MEDIUM);
    rules.add(SettingGroup::bodyMedium, kAny, SettingGroup::punch, on, notPunchable, IDS_CONFLICT_PUNCH_MEDIUM).maxA =
        std::numeric_limits<SHORT>::max();
    rules.add(SettingGroup::bodyMedium, kAny, SettingGroup::bodyMedium, kAny, notPrintable, IDS_CONFLICT_NOT_PRINTABLE);

    rules.add(SettingGroup::bodyMedium, kAny, SettingGroup::bodyMedium, kAny, exceptionsOnBodyMedium);
    for (SHORT value = 1; value <= kHighestValue; ++value) {
        rules.add(SettingGroup::plex, value, SettingGroup::plex, kAny, exceptionsOnPlex);
        rules.add(SettingGroup::destination, value, SettingGroup::destination, kAny, exceptionsOnDestination);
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
