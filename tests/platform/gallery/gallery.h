// A page with every kind of control, filled as a program would, and with a preview that it paints itself.
#pragma once

#include <gtest/gtest.h>

#include "platform/gallery/gallery_ids.h"
#include "testing/loaded_library.h"
#include "testing/machine.h"
#include "testing/user.h"

struct GalleryTest : testing::Test {
    // Each in place of what was open before.
    HWND open();                                          // as a dialog of its own, with the focus nowhere
    void openSheet(std::vector<const char16_t*> titles);  // as every page of a sheet

    platform::Machine machine;
    platform::LoadedLibrary library{install(machine)};
    platform::User user;

  private:
    static const char* install(platform::Machine& machine);
};

// To another place, in pixels; a size of 0 stays as it is.
void Move(HWND dialog, int id, int x, int y, int width = 0, int height = 0);
RECT PlaceOf(HWND dialog, int id);
