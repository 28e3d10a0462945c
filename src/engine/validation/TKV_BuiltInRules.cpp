// Conflicts that the driver knows by itself. Nothing consults them: a new conflict belongs into the constraint file.
#include "engine/validation/TKV_Validation.h"
#include "ids/strings.h"

namespace {

using enum Destination::Code;

constexpr DWORD kAnyGroup = kUnset, kPagesPlex = SettingGroup::pagesPlex;
constexpr SidesRange kSimplex{Sides::oneSided, Sides::oneSided};
constexpr SidesRange kDuplex{Sides::longEdge, Sides::shortEdge};
constexpr SidesRange kTransparencies{Sides::blankInterleaves, Sides::printedInterleaves};
constexpr SidesRange kBooklet{Sides::booklet, Sides::booklet};
constexpr DWORD kAnywhere = 0;
constexpr DWORD kAlways = Condition::none, kOneSided = Condition::oneSided, kSizesDiffer = Condition::mediaSizes,
                kTooLarge = Condition::secondTooLargeToStaple, kLengthsDiffer = Condition::longEdges;
constexpr DWORD kNever = 27;

// clang-format off
constexpr BuiltInRule kRules[] = {
    // key       sides            match  output     condition       extra   message
    {kAnyGroup,  kTransparencies, 0,     top,       kSizesDiffer,   0,      IDS_CONFLICT_SIDES},
    {kAnyGroup,  kBooklet,        1,     bookmaker, kOneSided,      0,      IDS_CONFLICT_BACK_SIDE},
    {kAnyGroup,  kBooklet,        1,     stacker,   kAlways,        kNever, IDS_CONFLICT_PAGES_TRIMMED},
    {kAnyGroup,  kBooklet,        1,     stapler,   kLengthsDiffer, 0,      IDS_CONFLICT_STAPLED_LENGTHS},
    {kAnyGroup,  kBooklet,        1,     stapler,   kTooLarge,      0,      IDS_CONFLICT_STAPLER_SIZE},
    {kAnyGroup,  kBooklet,        1,     stapler,   kSizesDiffer,   0,      IDS_CONFLICT_BOOKLET_SIZES},
    {kAnyGroup,  kBooklet,        1,     bookmaker, kSizesDiffer,   0,      IDS_CONFLICT_BOOKLET_SIZES},
    {kAnyGroup,  kBooklet,        1,     top,       kSizesDiffer,   0,      IDS_CONFLICT_BOOKLET_SIZES},
    {kAnyGroup,  kBooklet,        2,     kAnywhere, kAlways,        0,      IDS_CONFLICT_SIDES},
    {kAnyGroup,  kTransparencies, 0,     bookmaker, kAlways,        0,      IDS_CONFLICT_BOOKMAKER_TRANSPARENCY},
    {kAnyGroup,  kTransparencies, 0,     stapler,   kLengthsDiffer, 0,      IDS_CONFLICT_STAPLED_LENGTHS},
    {kAnyGroup,  kTransparencies, 0,     stapler,   kTooLarge,      0,      IDS_CONFLICT_STAPLER_SIZE},
    {kAnyGroup,  kTransparencies, 0,     stapler,   kSizesDiffer,   0,      IDS_CONFLICT_SIDES},
    {kAnyGroup,  kSimplex,        1,     stapler,   kTooLarge,      0,      IDS_CONFLICT_STAPLER_SIZE},
    {kAnyGroup,  kSimplex,        1,     stapler,   kLengthsDiffer, 0,      IDS_CONFLICT_STAPLED_LENGTHS},
    {kAnyGroup,  kSimplex,        1,     stacker,   kAlways,        kNever, IDS_CONFLICT_PAGES_TRIMMED},
    {kAnyGroup,  kSimplex,        1,     bookmaker, kAlways,        0,      IDS_CONFLICT_BOOKMAKER_SIDES},
    {kAnyGroup,  kSimplex,        2,     kAnywhere, kAlways,        0,      IDS_CONFLICT_BACK_SIDE},
    {kAnyGroup,  kDuplex,         1,     top,       kOneSided,      0,      IDS_CONFLICT_BACK_SIDE},
    {kAnyGroup,  kDuplex,         1,     stapler,   kOneSided,      0,      IDS_CONFLICT_BACK_SIDE},
    {kAnyGroup,  kDuplex,         1,     stapler,   kTooLarge,      0,      IDS_CONFLICT_STAPLER_SIZE},
    {kAnyGroup,  kDuplex,         1,     stapler,   kLengthsDiffer, 0,      IDS_CONFLICT_STAPLED_LENGTHS},
    {kAnyGroup,  kDuplex,         1,     stacker,   kAlways,        kNever, IDS_CONFLICT_PAGES_TRIMMED},
    {kAnyGroup,  kDuplex,         1,     stacker,   kOneSided,      0,      IDS_CONFLICT_BACK_SIDE},
    {kAnyGroup,  kDuplex,         1,     bookmaker, kOneSided,      0,      IDS_CONFLICT_BACK_SIDE},
    {kAnyGroup,  kDuplex,         1,     bookmaker, kSizesDiffer,   0,      IDS_CONFLICT_BOOKMAKER_SIZE},
    {kAnyGroup,  kTransparencies, 2,     top,       kOneSided,      0,      IDS_CONFLICT_BACK_SIDE},
    {kPagesPlex, kDuplex,         1,     stapler,   kOneSided,      0,      IDS_CONFLICT_BACK_SIDE},
    {kPagesPlex, kDuplex,         1,     bookmaker, kSizesDiffer,   0,      IDS_CONFLICT_BOOKMAKER_SIZE},
    {kPagesPlex, kDuplex,         1,     bookmaker, kOneSided,      0,      IDS_CONFLICT_BACK_SIDE},
    {kPagesPlex, kDuplex,         1,     stacker,   kOneSided,      0,      IDS_CONFLICT_BACK_SIDE},
    {kPagesPlex, kDuplex,         1,     stacker,   kAlways,        kNever, IDS_CONFLICT_PAGES_TRIMMED},
    {kPagesPlex, kDuplex,         1,     stapler,   kLengthsDiffer, 0,      IDS_CONFLICT_STAPLED_LENGTHS},
    {kPagesPlex, kDuplex,         1,     stapler,   kTooLarge,      0,      IDS_CONFLICT_STAPLER_SIZE},
    {kPagesPlex, kDuplex,         1,     top,       kOneSided,      0,      IDS_CONFLICT_BACK_SIDE},
    {kPagesPlex, kSimplex,        2,     kAnywhere, kAlways,        0,      IDS_CONFLICT_BACK_SIDE},
    {kPagesPlex, kSimplex,        1,     bookmaker, kAlways,        0,      IDS_CONFLICT_BOOKMAKER_SIDES},
    {kPagesPlex, kSimplex,        1,     stacker,   kAlways,        kNever, IDS_CONFLICT_PAGES_TRIMMED},
    {kPagesPlex, kSimplex,        1,     stapler,   kLengthsDiffer, 0,      IDS_CONFLICT_STAPLED_LENGTHS},
    {kPagesPlex, kSimplex,        1,     stapler,   kTooLarge,      0,      IDS_CONFLICT_STAPLER_SIZE},
};
// clang-format on

}  // namespace

void TKV_Validation::addBuiltInRules() { _builtInRules = kRules; }

bool TKV_Validation::findBuiltInRule(BuiltInQuery& query) const {
    const auto holds = [&](const BuiltInRule& rule) {
        switch (rule.condition) {
            case kAlways:
                return rule.extra <= 1;
            case kOneSided:
                return checkMediumCondition(query.secondMedium, Condition::oneSided) == 1;
            case kSizesDiffer:
                return mediaDiffer(query.firstMedium, query.secondMedium, MediaMeasure::storedSize);
            case kTooLarge:
                return checkMediumCondition(query.secondMedium, Condition::tooLargeToStaple) == 1;
            case kLengthsDiffer:
                return mediaDiffer(query.firstMedium, query.secondMedium, MediaMeasure::longEdge);
        }
        return false;
    };
    query.condition = 0;
    query.messageId = 0;
    for (const BuiltInRule& rule : _builtInRules) {
        if (query.ruleKey != rule.ruleKey || query.low < rule.sides.low || query.high > rule.sides.high ||
            query.match != rule.match)
            continue;
        if (rule.subMatch != kAnywhere && (query.subMatch != rule.subMatch || !holds(rule))) continue;
        query.condition = rule.condition;
        query.messageId = rule.messageId;
        return true;
    }
    return false;
}
