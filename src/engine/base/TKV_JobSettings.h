// Taking over a job's settings.
#pragma once

#include "engine/base/TKV_Records.h"

// A job always has a body medium: settings that name none leave the one that it had.
inline JobSettingsRecord KeepingBodyMedium(JobSettingsRecord settings, const JobSettingsRecord& before) {
    if (settings.bodyMedia.empty()) {
        settings.bodyMedia = before.bodyMedia;
        settings.bodyFlag = before.bodyFlag;
    }
    return settings;
}
