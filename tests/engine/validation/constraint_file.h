// Constraint files for the validator of the job-ticket engine.
#pragma once

#include <string>
#include <vector>

#include "engine/validation/TKV_Validation.h"

struct FileGroup {
    WORD mode = 0;
    SHORT current = 0;
    std::vector<ConstraintEntry> rules;
};

// A constraint file whose first groups are these.
inline std::string ConstraintFile(const std::vector<FileGroup>& groups) {
    std::string file(12, '\0');
    const auto append = [&file](const auto& value) {
        file.append(reinterpret_cast<const char*>(&value), sizeof value);
    };
    file[0] = static_cast<char>(groups.size());
    for (const FileGroup& group : groups) {
        append(group.mode);
        append(group.current);
        append(static_cast<DWORD>(group.rules.size()));
        for (const ConstraintEntry& rule : group.rules)
            append(rule);
    }
    return file;
}
