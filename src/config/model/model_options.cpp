#include "config/model/model_options.h"

#include <functional>

#include "config/model/model_lookup.h"

namespace {

using Unit = InstallableOptionRecord;

void Install(DescriptionModel& model, Unit& unit) {
    for (const ModelText name : unit.corequisites) {
        if (Unit* required = FirstWhere(model.installableOptions, IsNamed(name))) required->installed = true;
    }
    if (unit.attachable || !unit.corequisites.empty()) unit.installed = true;
}

void Uninstall(DescriptionModel&, Unit& unit) { unit.installed = false; }

void ChangeUnits(DescriptionModel& model, void (*change)(DescriptionModel&, Unit&), const auto& isMeant) {
    for (Unit& unit : model.installableOptions)
        if (std::invoke(isMeant, unit)) change(model, unit);
}

auto HasBin(std::vector<ModelText> Unit::*bins, const WCHAR* bin) {
    const auto isBin = [bin](ModelText name) { return IsSame(name, ViewOf(bin)); };
    return [=](const Unit& unit) { return std::ranges::any_of(unit.*bins, isBin); };
}

// A restriction forbids its option whatever else is chosen.
bool IsStandingRestriction(const ConstraintRecord& constraint) {
    return constraint.conditions.size() == 1 && constraint.conditions[0].comparison == ConditionRecord::equal &&
           constraint.actions.empty();
}

ConstraintChoice* ModelFindSelectionEntry(ConstraintChoiceSet& set, const WCHAR* feature) {
    return FirstWhere(set.choices, [=](const ConstraintChoice& choice) { return IsSame(feature, choice.feature); });
}

void Withdraw(DescriptionModel& model, ConstraintChoiceSet& set, const ConditionRecord& restriction) {
    ModelDisableOption(ModelFindFeature(model, restriction.feature), restriction.setting);
    if (ConstraintChoice* choice = ModelFindSelectionEntry(set, restriction.feature)) choice->listChanged = true;
}

// A feature that the user cannot choose now is not equal to anything.
bool Holds(const DescriptionModel& model, ConstraintChoiceSet& set, const ConditionRecord& condition) {
    const ConstraintChoice* choice = ModelFindSelectionEntry(set, condition.feature);
    const bool equal = choice && choice->option == ModelFindOptionIndex(model, condition.feature, condition.setting);
    switch (condition.comparison) {
        case ConditionRecord::equal:
            return equal;
        case ConditionRecord::notEqual:
            return !equal;
        default:
            return false;
    }
}

void ModelApplyConstraintAction(DescriptionModel& model, ConstraintChoiceSet& set, const ActionRecord& action) {
    ConstraintChoice* choice = ModelFindSelectionEntry(set, action.feature);
    if (!choice) return;
    choice->option = ModelFindOptionIndex(model, action.feature, action.setting);
    choice->changed = true;
    choice->appearance = action.appearance;
    FeatureRecord* feature = ModelFindFeature(model, action.feature);
    OptionRecord* option = feature ? EntryAt(feature->options, choice->option) : nullptr;
    if (option) option->offered = true;
}

}  // namespace

void ModelInstallOption(DescriptionModel& model, LONG option) {
    if (Unit* unit = EntryAt(model.installableOptions, option)) Install(model, *unit);
}

void ModelInstallHardDisks(DescriptionModel& model) { ChangeUnits(model, Install, &Unit::hardDisk); }
void ModelUninstallHardDisks(DescriptionModel& model) { ChangeUnits(model, Uninstall, &Unit::hardDisk); }
void ModelInstallDuplexUnits(DescriptionModel& model) { ChangeUnits(model, Install, &Unit::duplexUnit); }
void ModelUninstallDuplexUnits(DescriptionModel& model) { ChangeUnits(model, Uninstall, &Unit::duplexUnit); }

void ModelInstallInputBinUnit(DescriptionModel& model, const WCHAR* bin) {
    ChangeUnits(model, Install, HasBin(&Unit::inputBinNames, bin));
}
void ModelUninstallInputBinUnit(DescriptionModel& model, const WCHAR* bin) {
    ChangeUnits(model, Uninstall, HasBin(&Unit::inputBinNames, bin));
}
void ModelInstallOutputBinUnit(DescriptionModel& model, const WCHAR* bin) {
    ChangeUnits(model, Install, HasBin(&Unit::outputBinNames, bin));
}
void ModelUninstallOutputBinUnit(DescriptionModel& model, const WCHAR* bin) {
    ChangeUnits(model, Uninstall, HasBin(&Unit::outputBinNames, bin));
}

WideText ModelGetInstallableOptionsString(const DescriptionModel& model) {
    WideText list;
    for (const InstallableOptionRecord& unit : model.installableOptions) {
        list += ViewOf(unit.name);
        list += unit.installed ? TEXT("=1") : TEXT("=0");
        list += WCHAR{};
    }
    return list + WCHAR{};
}

void ModelApplyConstraints(DescriptionModel& model, ConstraintChoiceSet& set) {
    for (const ConstraintRecord& constraint : model.constraints) {
        if (IsStandingRestriction(constraint)) {
            Withdraw(model, set, constraint.conditions[0]);
            continue;
        }
        const auto holds = [&](const ConditionRecord& condition) { return Holds(model, set, condition); };
        if (!std::ranges::all_of(constraint.conditions, holds)) continue;
        for (const ActionRecord& action : constraint.actions)
            ModelApplyConstraintAction(model, set, action);
        if (constraint.message && (constraint.okMessage || constraint.cancelMessage)) {
            set.message = constraint.message;
            set.okMessage = constraint.okMessage;
            set.cancelMessage = constraint.cancelMessage;
            return;
        }
    }
}
