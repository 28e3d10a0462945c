// A page with every kind of control, filled as a program would, and with a preview that it paints itself.
#pragma once

#include <gtest/gtest.h>

#include "platform/resources/gallery.h"
#include "testing/machine.h"

INT_PTR CALLBACK GalleryProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);

class GalleryTest : public testing::Test {
  protected:
    GalleryTest();
    ~GalleryTest() override;

    HWND open();  // as a dialog of its own, in place of the one before

    platform::Machine machine;
    HMODULE library = nullptr;

  private:
    HWND _dialog = nullptr;
};

// To another place, in pixels; a size of 0 stays as it is.
void Move(HWND dialog, int id, int x, int y, int width = 0, int height = 0);
RECT PlaceOf(HWND dialog, int id);
