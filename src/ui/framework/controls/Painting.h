// BeginPaint, and EndPaint at the end of its scope.
#pragma once

#include "pal/win32.h"

class Painting {
  public:
    explicit Painting(HWND window) : _window(window), _dc(BeginPaint(window, &_paint)) {}
    Painting(const Painting&) = delete;
    Painting& operator=(const Painting&) = delete;
    ~Painting() { EndPaint(_window, &_paint); }

    HDC dc() const { return _dc; }

  private:
    HWND _window;
    PAINTSTRUCT _paint = {};
    HDC _dc;
};
