// A preferences file from before the current format, in one of its versions.
#include "preferences_round_trip.h"

FUZZ(input) {
    constexpr DWORD kFormats[] = {0x10000, 0x20001, 0x30000};
    const DWORD head[] = {0, kFormats[TakeByte(input) % 3]};
    LoadAndKeep(std::string(reinterpret_cast<const char*>(head), sizeof head) + std::string(input));
}
