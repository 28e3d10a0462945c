// The rules of a press with stapler, stacker and bookmaker, as its constraint file has them. Each stands on both sides:
// whichever setting a person changes last is refused.
#pragma once

#include "engine/validator_testing.h"

// Returns the groups indexed by SettingGroup, each with its kind, current selection and rules.
// Groups not filled in below have no rules.
inline std::vector<FileGroup> PressRules() {
    constexpr SHORT kAny = -2, kOneSided = 1, kAlways = 5, kExceptionsOnBodyMedium = 19, kExceptionsOnPlex = 28,
                    kExceptionsOnDestination = 29;
    constexpr LONG kBooklet = 6, kStapler = 2, kBookmaker = 4, kSaddle = 5;
    // For a value of the group: a conflict while another group's selection lies in the range and the condition holds.
    const auto rule = [](LONG value, LONG other, LONG low, LONG high, SHORT condition, SHORT message) {
        return ConstraintEntry{WORD(value), WORD(other + 1), SHORT(low), SHORT(high), 0, 0, 0, 0,
                               {},          condition,       1,          message};
    };

    std::vector<FileGroup> groups(SettingGroup::sheetOrder + 1);
    groups[SettingGroup::bodyMedium] = {ConstraintGroup::kByValue,
                                        0,
                                        {
                                            rule(0, SettingGroup::plex, 2, 3, kOneSided, 16004),
                                            rule(0, SettingGroup::plex, kBooklet, kBooklet, kOneSided, 16004),
                                            rule(0, SettingGroup::plex, 0, kAny, kExceptionsOnBodyMedium, 0),
                                        }};
    // The reference stays valid because the vector already has its full size; nothing may resize
    // groups while it is in use.
    FileGroup& plex = groups[SettingGroup::plex] = {ConstraintGroup::kKeyed, 1, {}};
    for (LONG value = 1; value <= kBooklet; ++value) {
        if (value == 2 || value == 3 || value == kBooklet)
            plex.rules.push_back(rule(value, SettingGroup::bodyMedium, 0, kAny, kOneSided, 16004));
        // An entry holds only one range, so "anything but the bookmaker" takes two: 1 to 3 and 5
        // to 6. Value 6 thus gets four rules, value 1 only the one about exceptions.
        if (value == kBooklet) {
            plex.rules.push_back(rule(value, SettingGroup::destination, 1, kBookmaker - 1, kAlways, 16026));
            plex.rules.push_back(rule(value, SettingGroup::destination, kBookmaker + 1, 6, kAlways, 16026));
        }
        plex.rules.push_back(rule(value, SettingGroup::bodyMedium, 0, kAny, kExceptionsOnPlex, 0));
    }
    FileGroup& destination = groups[SettingGroup::destination] = {ConstraintGroup::kKeyed, 1, {}};
    for (LONG value = 1; value <= 6; ++value) {
        // The mirror image of the booklet and staple rules: destination 1 refuses plex 6, staple 5
        // and staples 2 to 4, destination 2 accepts the last, and destination 4 refuses only
        // those.
        if (value != kBookmaker) {
            destination.rules.push_back(rule(value, SettingGroup::plex, kBooklet, kBooklet, kAlways, 16026));
            destination.rules.push_back(rule(value, SettingGroup::staple, kSaddle, kSaddle, kAlways, 16027));
        }
        if (value != kStapler) destination.rules.push_back(rule(value, SettingGroup::staple, 2, 4, kAlways, 16027));
        destination.rules.push_back(rule(value, SettingGroup::plex, 0, kAny, kExceptionsOnDestination, 0));
    }
    FileGroup& staple = groups[SettingGroup::staple] = {ConstraintGroup::kKeyed, 1, {}};
    // Staple 1 has no rules and goes with each destination. Staple 3 needs destination 2, so it
    // refuses 1 to 1 and 3 to 6; staple 5 needs 4 and refuses 1 to 3 and 5 to 6.
    for (LONG value = 2; value <= kSaddle; ++value) {
        const LONG needed = value == kSaddle ? kBookmaker : kStapler;
        staple.rules.push_back(rule(value, SettingGroup::destination, 1, needed - 1, kAlways, 16027));
        staple.rules.push_back(rule(value, SettingGroup::destination, needed + 1, 6, kAlways, 16027));
    }
    // The covers have no rules here but still need a selection.
    groups[SettingGroup::frontCover].current = 1;
    groups[SettingGroup::backCover].current = 1;
    return groups;
}
