// Validators with a media catalogue and a constraint file for the engine's tests.
#pragma once

#include <gtest/gtest.h>

#include <cstring>
#include <string>

#include "engine/base/page_exception.h"
#include "engine/media/catalogue_files.h"
#include "engine/preferences/TKV_Preference.h"
#include "engine/validation/TKV_Validation.h"
#include "engine/validation/constraint_file.h"

// The sizes of kSizeLines come first, so that media can name them by the same numbers.
inline constexpr std::string_view kMoreSizes =
    "8.5:11:612:792:0:Letter\n210:297:595:842:1:A4\n297:420:842:1191:1:A3\n11:17:792:1224:0:Tabloid\n"
    "9:14:648:1008:0:Long\n15:15:1080:1080:0:Square\n17:11:1224:792:0:Turned\n11:8.5:792:612:0:Across\n";
inline constexpr std::string_view kMedia =
    "Office:Letter\n"
    "Letter:1:75:white:plain:2:0:1\n"    // 0
    "OneSided:1:75:white:plain:1:0:1\n"  // 1
    "Tabloid:4:75:white:plain:2:0:1\n"   // 2
    "NoHoles:1:75:white:plain:2:0:0\n"   // 3
    "Insert:1:75:white:plain:0:0:1\n"    // 4: goes in behind the fuser
    "A4:2:75:white:plain:2:0:1\n"        // 5
    "Long:5:75:white:plain:2:0:1\n"      // 6
    "Square:6:75:white:plain:2:0:1\n"    // 7
    "Turned:7:75:white:plain:2:0:1\n"    // 8
    "Across:8:75:white:plain:2:0:1\n";   // 9

class ValidatorMachine : public CatalogueMachine {
  public:
    explicit ValidatorMachine(const std::vector<FileGroup>& groups = {}) : CatalogueMachine(kMedia, kMoreSizes) {
        write("C:\\job\\Media.dat", ConstraintFile(groups));
    }
};

// As the job-ticket service has it.
struct OpenValidator {
    OpenCatalogue media;
    TKV_Preference preference{u"C:\\job\\settings", u"English"};
    TKV_Validation validator{&media};

    OpenValidator() { validator.setPreference(&preference); }
    TKV_Validation* operator->() { return &validator; }

    LONG check(LONG group, LONG value) {
        LONG conflictGroup;
        return validator.checkValue(group, value, conflictGroup, true);
    }
};
