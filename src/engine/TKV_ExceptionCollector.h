// Finds out what a range of pages is printed with: media, sides, output and finishing, from the job's page exceptions
// and, for pages that have none, from the job itself.
#pragma once

#include <windows.h>

#include <vector>

#include "engine/TKV_Pages.h"
#include "engine/TKV_Records.h"

// What the job has on pages without an exception. Known once the medium has a name.
struct JobFeatures {
    WideField mediumName{31};
    DWORD plexMode = 0;
    DWORD destination = 0;
    DWORD trim = 0;
    DWORD jog = 0;
    DWORD punch = 0;
    DWORD side = 0;
};
