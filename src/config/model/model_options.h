// What changes in a description after it is loaded: the units that are installed, and the options that its constraints
// take away or give back while the user chooses.
#pragma once

#include "config/model/description_model.h"

// Installing an option installs what it requires too; removing one leaves that in place. Units are known by what they
// are, those for input and output by the bins that they add.
void ModelInstallOption(DescriptionModel& model, LONG option);
void ModelInstallHardDisks(DescriptionModel& model);
void ModelUninstallHardDisks(DescriptionModel& model);
void ModelInstallDuplexUnits(DescriptionModel& model);
void ModelUninstallDuplexUnits(DescriptionModel& model);
void ModelInstallInputBinUnit(DescriptionModel& model, const WCHAR* bin);
void ModelUninstallInputBinUnit(DescriptionModel& model, const WCHAR* bin);
void ModelInstallOutputBinUnit(DescriptionModel& model, const WCHAR* bin);
void ModelUninstallOutputBinUnit(DescriptionModel& model, const WCHAR* bin);

// The installed units as printer data keeps them: "name=1" or "name=0" with NUL for each, and a NUL at the end.
WideText ModelGetInstallableOptionsString(const DescriptionModel& model);

// What the user has chosen for one feature, and what the constraints made of it.
struct ConstraintChoice {
    WideText feature;
    LONG option = 0;  // -1 after a constraint asked for an option that the feature lacks

    DWORD appearance = 0;      // 1 when a constraint greys or hides the feature
    bool listChanged = false;  // an option was withdrawn
    bool changed = false;      // a constraint chose the option
};

struct ConstraintChoiceSet {
    std::vector<ConstraintChoice> choices;

    // Of the constraint that has something to say, as the description gives them.
    ModelText message = nullptr;
    ModelText okMessage = nullptr;
    ModelText cancelMessage = nullptr;
};

// What was withdrawn or offered stays so until the description is loaded again.
void ModelApplyConstraints(DescriptionModel& model, ConstraintChoiceSet& set);
