// Papers of the user's own, in the spooler and in a job's settings.
#pragma once

#include <gtest/gtest.h>

#include "driver/devmode/devmode.h"

// In 0.001 mm.
inline void addForm(HANDLE printer, WideText name, LONG width, LONG length, DWORD flags = FORM_USER) {
    FORM_INFO_1W form = {flags, name.data(), {width, length}, {0, 0, width, length}};
    ASSERT_TRUE(AddFormW(printer, 1, reinterpret_cast<BYTE*>(&form)));
}

// In 0.1 mm.
inline void setPaper(DriverDevmode& settings, SHORT code, SHORT width, SHORT length) {
    settings.pub.dmPaperSize = code;
    settings.pub.dmPaperWidth = width;
    settings.pub.dmPaperLength = length;
}
