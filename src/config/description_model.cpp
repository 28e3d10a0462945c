#include "config/description_model.h"

#include <algorithm>

#include "config/first_by_name.h"
#include "config/model_queries.h"
#include "config/updf_parse.h"

ModelText TextArena::keep(WideView text) {
    constexpr size_t kBlockSize = 16384;
    const size_t size = text.size() + 1;
    if (_blocks.empty() || _blocks.back().capacity() - _blocks.back().size() < size)
        _blocks.emplace_back().reserve(std::max(size, kBlockSize));
    WideText& block = _blocks.back();
    const size_t start = block.size();
    block.append(text).push_back(0);
    return block.data() + start;
}

// Finds out which of the units that are not installed could be: one for which a connector is free, or whose
// corequisites could be installed themselves. Units before it are decided already.
static void MarkAttachableOptions(DescriptionModel& model) {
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

bool ModelLoad(DescriptionModel& model, const WCHAR* path, const WCHAR* installableOptions, ConfigMode mode) {
    ParseUpdfFile(path, installableOptions, mode, model);
    if (!ModelFindFeature(model, features::mediaSize)) return false;
    MarkAttachableOptions(model);
    return true;
}
