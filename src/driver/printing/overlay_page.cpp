#include "driver/printing/overlay_page.h"

#include <climits>
#include <cstdlib>
#include <cstring>

#include "drawing/fixed_angles.h"
#include "drawing/gdi.h"
#include "drawing/geometry.h"
#include "drawing/glyph_outline.h"
#include "drawing/glyph_text.h"
#include "pal/lengths.h"

namespace {

// clang-format off
constexpr struct CodePage {
    DWORD characterSet;
    UINT number;
} kCodePages[] = {
    {SYMBOL_CHARSET,        42}, {SHIFTJIS_CHARSET,  932}, {HANGUL_CHARSET,   949}, {GB2312_CHARSET,  936},
    {CHINESEBIG5_CHARSET,  950}, {GREEK_CHARSET,    1253}, {TURKISH_CHARSET, 1254}, {HEBREW_CHARSET, 1255},
    {ARABIC_CHARSET,      1256}, {BALTIC_CHARSET,   1257}, {RUSSIAN_CHARSET, 1251}, {THAI_CHARSET,    874},
    {EASTEUROPE_CHARSET,  1250},
};
// clang-format on
constexpr UINT kWesternCodePage = 1252;

// False when the document does not start.
bool StartOverlay(HDC dc, const OverlayJobRequest& request, DOCINFOA document, const char* spoolFile,
                  OverlayEscape escape) {
    OverlayEscapeRecord overlay = {request.lWidth, request.lHeight, {}};
    std::string_view(document.lpszOutput).copy(overlay.cOverlayFile, sizeof overlay.cOverlayFile - 1);
    document.lpszOutput = spoolFile;
    if (StartDocA(dc, &document) <= 0) return false;
    ExtEscape(dc, escape, sizeof overlay, reinterpret_cast<const char*>(&overlay), 0, nullptr);
    return true;
}

// Text

// The context still has its first font, which reads 8-bit text as the system does.
bool ChangesInFont(HDC dc, const OverlayJobRequest& request) {
    if (request.ulCharSet == SYMBOL_CHARSET) return false;
    constexpr int kSize = sizeof request.cText;
    WCHAR meant[kSize + 1] = {};
    char inFont[kSize + 1] = {};
    MultiByteToWideChar(CharsetToCodePage(GetTextCharset(dc)), 0, request.cText, -1, meant, kSize);
    WideCharToMultiByte(CharsetToCodePage(request.ulCharSet), 0, meant, -1, inFont, kSize, nullptr, nullptr);
    return FieldText(inFont) != FieldText(request.cText);
}

LOGFONTA TurnedFont(HDC dc, const OverlayJobRequest& request) {
    LOGFONTA font = {};
    font.lfHeight = -MulDiv(static_cast<int>(request.ulPointSize), GetDeviceCaps(dc, LOGPIXELSY), kPointsPerInch);
    font.lfEscapement = font.lfOrientation = request.lAngle;
    font.lfWeight = request.ulBold ? FW_BOLD : FW_NORMAL;
    font.lfItalic = request.ulItalic ? TRUE : FALSE;
    font.lfCharSet = static_cast<BYTE>(request.ulCharSet);
    font.lfOutPrecision = request.ulOutline ? OUT_TT_ONLY_PRECIS : OUT_DEFAULT_PRECIS;
    FieldText(request.cFaceName).copy(font.lfFaceName, LF_FACESIZE - 1);
    return font;
}

// Of the level text.
std::optional<SIZE> MeasureText(HDC dc, LOGFONTA font, std::string_view text) {
    font.lfEscapement = 0;
    const OwnedFont level(CreateFontIndirectA(&font));
    const SelectedObject selected(dc, level.get());
    SIZE extent = {};
    if (!GetTextExtentPoint32A(dc, text.data(), static_cast<int>(text.size()), &extent)) return std::nullopt;
    return RoomForText(extent, font.lfHeight, font.lfItalic);
}

SIZE BoxAround(SIZE extent, SHORT angle) {
    if (extent.cx > SHRT_MAX || extent.cy > SHRT_MAX) return RotatedExtent(extent, angle);  // no radius is that long
    const POINT along = PolarToPoint(static_cast<SHORT>(extent.cx), angle);
    const POINT across = PolarToPoint(static_cast<SHORT>(extent.cy), angle);
    return {std::abs(along.x) + std::abs(across.y), std::abs(across.x) + std::abs(along.y)};
}

// A point on the page, by its offset from the centre of the level text. The offset's y grows upwards.
POINT OnPage(const OverlayJobRequest& request, POINT offset) {
    const POINT turned = RotatePoint(offset, static_cast<SHORT>(request.lAngle));
    return {request.lWidth / 2 + turned.x, request.lHeight / 2 - turned.y};
}

void DrawPlainText(HDC dc, const OverlayJobRequest& request, POINT middleOfBaseLine) {
    const std::string_view text = FieldText(request.cText);
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, request.ulColor);
    TextOutA(dc, middleOfBaseLine.x, middleOfBaseLine.y, text.data(), static_cast<int>(text.size()));
}

// A double-byte character has its lead byte in the high byte.
GlyphCodes CharactersOf(std::string_view text, UINT codePage) {
    GlyphCodes characters;
    for (size_t index = 0; index < text.size(); ++index) {
        WORD code = static_cast<BYTE>(text[index]);
        if (IsDBCSLeadByteEx(codePage, static_cast<BYTE>(code)) && index + 1 < text.size())
            code = static_cast<WORD>((code << 8) | static_cast<BYTE>(text[++index]));
        characters.codes += static_cast<WCHAR>(code);
    }
    return characters;
}

void DrawOutlineText(HDC dc, const OverlayJobRequest& request, POINT at) {
    const OwnedPen pen(CreatePen(PS_SOLID, 3, request.ulColor));
    const OwnedBrush brush(CreateSolidBrush(request.ulColor));
    const SelectedObject selectedPen(dc, pen.get()), selectedBrush(dc, brush.get());

    const std::string_view text = FieldText(request.cText);
    const GlyphCodes codes = PlaceGlyphs(dc, text).value_or(CharactersOf(text, CharsetToCodePage(request.ulCharSet)));
    for (const Glyph& glyph : ReadGlyphs(dc, codes, GetGlyphOutlineA)) {
        if (TTPOLYGONHEADER first; glyph.outline.size() >= sizeof first) {
            std::memcpy(&first, glyph.outline.data(), sizeof first);
            MoveToEx(dc, at.x + FixedRoundByDigit(first.pfxStart.x), at.y - FixedRoundByDigit(first.pfxStart.y),
                     nullptr);
        }
        DrawGlyphOutline(dc, glyph.outline, at);
        at = {at.x + glyph.metrics.gmCellIncX, at.y + glyph.metrics.gmCellIncY};
    }
}

}  // namespace

bool MakeTextOverlay(HDC dc, OverlayJobRequest& request, DOCINFOA document, const char* spoolFile) {
    request.ulTextChanged = ChangesInFont(dc, request);
    const LOGFONTA description = TurnedFont(dc, request);
    const OwnedFont font(CreateFontIndirectA(&description));
    if (!font) return false;
    const SelectedObject selected(dc, font.get());
    SetTextAlign(dc, TA_CENTER | TA_BASELINE | (request.ulRtl ? TA_RTLREADING : 0));

    const std::optional<SIZE> extent = MeasureText(dc, description, FieldText(request.cText));
    if (!extent) return false;
    const SIZE box = BoxAround(*extent, static_cast<SHORT>(request.lAngle));
    request.lWidth = box.cx;
    request.lHeight = box.cy;

    const OverlayEscape escape = request.ulAltEscape ? OverlayAltEscape : OverlayUsualEscape;
    if (!StartOverlay(dc, request, document, spoolFile, escape) || StartPage(dc) < 0) return false;
    const LONG baseLine = -extent->cy / 4;
    const LONG start = -extent->cx / 2 - (request.ulItalic ? description.lfHeight / 4 : 0);
    if (request.ulOutline)
        DrawOutlineText(dc, request, OnPage(request, {start, baseLine}));
    else
        DrawPlainText(dc, request, OnPage(request, {0, baseLine}));
    return true;
}

bool MakeImageOverlay(HDC dc, OverlayJobRequest& request, DOCINFOA document, const char* spoolFile) {
    const std::optional<Dib> image = LoadBmpFileA(request.cImageFile);
    if (!image) return false;
    const SIZE pixels = image->size();
    request.lWidth = std::max<LONG>(Proportion(pixels.cx, request.ulScaleX, 100), 1);
    request.lHeight = std::max<LONG>(Proportion(pixels.cy, request.ulScaleY, 100), 1);
    if (!StartOverlay(dc, request, document, spoolFile, OverlayUsualEscape) || StartPage(dc) <= 0) return false;
    StretchDIBits(dc, 0, 0, request.lWidth, request.lHeight, 0, 0, pixels.cx, pixels.cy, image->pixels(), image->info(),
                  DIB_RGB_COLORS, SRCCOPY);
    return true;
}

std::optional<Dib> LoadBmpFileA(const char* path) {
    std::optional<Dib> image = Dib::load(FromAnsi(path));
    if (image && (image->fileHeader().bfReserved1 || image->fileHeader().bfReserved2)) return std::nullopt;
    return image;
}

UINT CharsetToCodePage(DWORD characterSet) {
    const CodePage* const page = std::ranges::find(kCodePages, characterSet, &CodePage::characterSet);
    return page == std::end(kCodePages) ? kWesternCodePage : page->number;
}
