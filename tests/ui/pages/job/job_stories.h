// What the stories about the job page and the notes page have in common.
#pragma once

#include "engine/media/catalogue_files.h"
#include "engine/validation/constraint_file.h"
#include "ids/strings.h"
#include "ui/print_shop.h"

// Where the operator's copies of the catalogue and of the rules lie, and the settings of the printer's jobs.
inline const std::string kUsersFolder = "C:\\Users\\operator\\AppData\\Local\\Quillane Imaging\\QIR-900\\";
inline const std::string kWorkingFolder = kUsersFolder + "QIR-900\\";

constexpr const char* kRefusal =
    "These settings do not allow punching. Uncheck \"Punch holes\" on the page \"Finishing\".";

struct Refused {
    LONG group;  // SettingGroup
    SHORT value;
};

// In place of the sample's rules: these values are refused with kRefusal, and everything else is allowed.
inline void refuseOnly(PrintShop& shop, std::initializer_list<Refused> values) {
    constexpr SHORT kAny = -2;
    std::vector<FileGroup> groups(SettingGroup::count);
    for (const Refused& refused : values) {
        ConstraintEntry rule = {};
        rule.key = refused.value;
        rule.groupA = static_cast<WORD>(SettingGroup::plex + 1);
        rule.minA = rule.maxA = kAny;
        rule.kind = Condition::always;
        rule.operation = Relation::equal;
        rule.messageId = IDS_CONFLICT_PUNCH_SETTINGS;
        groups[refused.group].mode = ConstraintGroup::kKeyed;
        groups[refused.group].rules.push_back(rule);
    }
    shop.machine.write(kWorkingFolder + "Media.dat", ConstraintFile(groups));
}

// A catalogue of these lines, with the sample's sizes beside it. Returns its path.
inline std::string writeCatalogue(PrintShop& shop, std::string_view lines) {
    shop.machine.write("C:\\Media\\Shop.def", shop.machine.read(kWorkingFolder + "Media.def"));
    shop.machine.write("C:\\Media\\Shop.cat", CatalogueFile(lines));
    return "C:\\Media\\Shop.cat";
}
