// What a destination can do with the sheets that it gets: those of the whole job, or those of a subset.
#pragma once

#include "engine/base/TKV_Settings.h"

static_assert(Destination::last == Destination::wireCombBinder, "what can the new output do?");
inline bool CanStaple(DWORD output) { return output == Destination::stapler || output == Destination::bookmaker; }
inline bool CanJog(DWORD output) { return output == Destination::stapler || output == Destination::stacker; }
inline bool CanTrim(DWORD output) { return output == Destination::bookmaker; }
