#include "config/updf/model_load.h"

#include <algorithm>

#include "config/model/first_by_name.h"
#include "config/model/model_queries.h"
#include "config/updf/updf_parse.h"

namespace {

// Finds out which of the units that are not installed could be: one for which a connector is free, or whose
// corequisites could be installed themselves. Units before it are decided already.
void MarkAttachableOptions(DescriptionModel& model) {
    FirstByName<> connectorsByName, optionsByName;
    for (DWORD place = 0; place < model.connectors.size(); ++place)
        connectorsByName.add(model.connectors[place].name, place);
    for (DWORD place = 0; place < model.installableOptions.size(); ++place)
        optionsByName.add(model.installableOptions[place].name, place);

    const auto isFree = [&](ModelText name) {
        const DWORD* place = connectorsByName.find(name);
        return place && model.connectors[*place].present && !model.connectors[*place].occupied;
    };
    for (InstallableOptionRecord& option : model.installableOptions) {
        if (option.installed || option.attachable) continue;
        option.attachable = std::ranges::any_of(option.parentConnectors, isFree);
        if (option.attachable) continue;
        for (const ModelText corequisite : option.corequisites) {
            if (const DWORD* place = optionsByName.find(corequisite))
                option.attachable = model.installableOptions[*place].attachable;
            if (!option.attachable) break;
        }
    }
}

}  // namespace

bool ModelLoad(DescriptionModel& model, const WCHAR* path, const WCHAR* installableOptions, ConfigMode mode) {
    ParseUpdfFile(path, installableOptions, mode, model);
    if (!ModelFindFeature(model, features::mediaSize)) return false;
    MarkAttachableOptions(model);
    return true;
}
