// A white bitmap in a memory context, and what was drawn on it as rows of letters.
#pragma once

#include <windows.h>

#include <algorithm>
#include <string>
#include <string_view>

constexpr COLORREF kWhite = RGB(255, 255, 255), kBlack = RGB(0, 0, 0);
constexpr COLORREF kRed = RGB(255, 0, 0), kGreen = RGB(0, 255, 0), kBlue = RGB(0, 0, 255);

class Paper {
  public:
    Paper(int width, int height) : _width(width), _height(height) {
        const HDC display = CreateDCW(u"DISPLAY", nullptr, nullptr, nullptr);
        _bitmap = CreateCompatibleBitmap(display, width, height);
        DeleteDC(display);
        SelectObject(_context, _bitmap);
        const RECT whole = {0, 0, width, height};
        FillRect(_context, &whole, static_cast<HBRUSH>(GetStockObject(WHITE_BRUSH)));
    }
    ~Paper() {
        DeleteDC(_context);
        DeleteObject(_bitmap);
    }
    Paper(const Paper&) = delete;
    Paper& operator=(const Paper&) = delete;

    operator HDC() const { return _context; }
    HBITMAP bitmap() const { return _bitmap; }

    // "." is white, "#" black, "r", "g" and "b" are red, green and blue; a blank stands between the rows.
    std::string rows() const {
        std::string letters;
        for (int y = 0; y < _height; ++y) {
            if (y > 0) letters += ' ';
            for (int x = 0; x < _width; ++x)
                letters += letterOf(GetPixel(_context, x, y));
        }
        return letters;
    }

    // The smallest rectangle around all that is not white.
    RECT ink() const {
        RECT box = {_width, _height, 0, 0};
        for (int y = 0; y < _height; ++y)
            for (int x = 0; x < _width; ++x)
                if (GetPixel(_context, x, y) != kWhite)
                    box = {std::min(box.left, x), std::min(box.top, y), std::max(box.right, x + 1), y + 1};
        return box;
    }

  private:
    static char letterOf(COLORREF colour) {
        constexpr COLORREF kColours[] = {kWhite, kBlack, kRed, kGreen, kBlue};
        return ".#rgb?"[std::ranges::find(kColours, colour) - kColours];
    }

    int _width, _height;
    HDC _context = CreateCompatibleDC(nullptr);
    HBITMAP _bitmap;
};

inline HFONT Arial(LONG height, LONG escapement = 0, BYTE characterSet = ANSI_CHARSET) {
    LOGFONTW font = {};
    font.lfHeight = height;
    font.lfEscapement = escapement;
    font.lfCharSet = characterSet;
    std::u16string_view(u"Arial").copy(font.lfFaceName, LF_FACESIZE);
    return CreateFontIndirectW(&font);
}
