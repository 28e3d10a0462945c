// Conflicts that the driver knows by itself.
#include "engine/TKV_Validation.h"

namespace {

constexpr BuiltInRule kRules[] = {
    // key, low, high, match, subMatch, condition, extra, message
    {255, 4, 5, 0, 1, 12, 0, 16009}, {255, 6, 6, 1, 4, 1, 0, 16004},  {255, 6, 6, 1, 3, 0, 27, 16024},
    {255, 6, 6, 1, 2, 18, 0, 16000}, {255, 6, 6, 1, 2, 17, 0, 16011}, {255, 6, 6, 1, 2, 12, 0, 16017},
    {255, 6, 6, 1, 4, 12, 0, 16017}, {255, 6, 6, 1, 1, 12, 0, 16017}, {255, 6, 6, 2, 0, 0, 0, 16009},
    {255, 4, 5, 0, 4, 0, 0, 16120},  {255, 4, 5, 0, 2, 18, 0, 16000}, {255, 4, 5, 0, 2, 17, 0, 16011},
    {255, 4, 5, 0, 2, 12, 0, 16009}, {255, 1, 1, 1, 2, 17, 0, 16011}, {255, 1, 1, 1, 2, 18, 0, 16000},
    {255, 1, 1, 1, 3, 0, 27, 16024}, {255, 1, 1, 1, 4, 0, 0, 16114},  {255, 1, 1, 2, 0, 0, 0, 16004},
    {255, 2, 3, 1, 1, 1, 0, 16004},  {255, 2, 3, 1, 2, 1, 0, 16004},  {255, 2, 3, 1, 2, 17, 0, 16011},
    {255, 2, 3, 1, 2, 18, 0, 16000}, {255, 2, 3, 1, 3, 0, 27, 16024}, {255, 2, 3, 1, 3, 1, 0, 16004},
    {255, 2, 3, 1, 4, 1, 0, 16004},  {255, 2, 3, 1, 4, 12, 0, 16003}, {255, 4, 5, 2, 1, 1, 0, 16004},
    {47, 2, 3, 1, 2, 1, 0, 16004},   {47, 2, 3, 1, 4, 12, 0, 16003},  {47, 2, 3, 1, 4, 1, 0, 16004},
    {47, 2, 3, 1, 3, 1, 0, 16004},   {47, 2, 3, 1, 3, 0, 27, 16024},  {47, 2, 3, 1, 2, 18, 0, 16000},
    {47, 2, 3, 1, 2, 17, 0, 16011},  {47, 2, 3, 1, 1, 1, 0, 16004},   {47, 1, 1, 2, 0, 0, 0, 16004},
    {47, 1, 1, 1, 4, 0, 0, 16114},   {47, 1, 1, 1, 3, 0, 27, 16024},  {47, 1, 1, 1, 2, 18, 0, 16000},
    {47, 1, 1, 1, 2, 17, 0, 16011},
};

}  // namespace

void TKV_Validation::addBuiltInRules() { _builtInRules = kRules; }

bool TKV_Validation::findBuiltInRule(BuiltInQuery& query) const {
    const auto holds = [&](const BuiltInRule& rule) {
        switch (rule.condition) {
            case 0:
                return rule.extra <= 1;
            case 1:
                return checkMediumCondition(query.secondMedium, 1, 1) == 1;
            case 12:
                return compareMediaSizes(query.firstMedium, query.secondMedium, 2, 1) == 1;
            case 17:
                return checkMediumCondition(query.secondMedium, 25, 1) == 1;
            case 18:
                return compareMediaSizes(query.firstMedium, query.secondMedium, 2, 3) == 1;
        }
        return false;
    };
    query.condition = 0;
    query.messageId = 0;
    for (const BuiltInRule& rule : _builtInRules) {
        if (query.ruleKey != rule.ruleKey || query.low < rule.low || query.high > rule.high ||
            query.match != rule.match)
            continue;
        if (rule.subMatch != 0 && (query.subMatch != rule.subMatch || !holds(rule))) continue;
        query.condition = rule.condition;
        query.messageId = rule.messageId;
        return true;
    }
    return false;
}
