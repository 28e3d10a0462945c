// A record for a feature on some pages, on a medium of their own or on the body's.
#pragma once

#include "engine/base/TKV_Records.h"

inline ExceptionRecord PageException(DWORD featureId, LONG first, LONG last, WideView medium = {}) {
    ExceptionRecord record;
    record.featureId = featureId;
    record.firstPage = first;
    record.lastPage = last;
    record.text = medium;
    record.useBodyMedia = medium.empty();
    return record;
}
