// The glyphs of a text and their outlines.
#include <windows.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <numeric>

#include "drawing/character_sets.h"
#include "drawing/device_context.h"
#include "kernel/faults.h"

using namespace platform;

namespace {

// Adds the record's bytes as they lie in memory, with no padding between records.
template <typename Record>
void append(std::string& bytes, const Record& record) {
    bytes.append(reinterpret_cast<const char*>(&record), sizeof record);
}

// The low word is the fraction, the high one the whole part, rounded down: 1.5 gives 0x18000, so 1
// and 0x8000; -0.25 gives -1 and 0xC000, which is -1 + 0.75.
FIXED fixedOf(double value) {
    const int64_t bits = std::llround(value * 65536);
    return {static_cast<WORD>(bits), static_cast<short>(bits >> 16)};
}

POINTFX fixedOf(Vector point) { return {fixedOf(point.x), fixedOf(point.y)}; }

// A FIXED holds its fraction first, so {0, 1} is 1.0. Comparing bytes works because the structure
// consists of 16-bit fields without padding.
bool isIdentity(const MAT2& matrix) {
    constexpr MAT2 kIdentity = {{0, 1}, {0, 0}, {0, 0}, {0, 1}};
    return std::memcmp(&matrix, &kIdentity, sizeof matrix) == 0;
}

// A line record takes the points on the curve that follow each other; a spline record those off it, and the point where
// it ends. A straight way back to the start is left out.
std::string nativeForm(Contour contour) {
    // A spline record must end on the curve, so a contour whose last point is off it gets its
    // start appended. This relies on the contour having points and starting on the curve.
    if (!contour.back().onCurve) contour.push_back(contour.front());
    std::string curves;
    // The first point is left to the header. For on A, on B, off C, on D this writes a line record
    // with B, then a spline record with C and D.
    for (auto first = contour.begin() + 1; first != contour.end();) {
        const bool straight = first->onCurve;
        const auto end =
            std::ranges::find(first, contour.end(), !straight, &OutlinePoint::onCurve) + (straight ? 0 : 1);
        append<WORD>(curves, straight ? TT_PRIM_LINE : TT_PRIM_QSPLINE);
        append(curves, static_cast<WORD>(end - first));
        for (; first != end; ++first)
            append(curves, fixedOf(*first));
    }
    std::string header;
    // The size counts the header itself, so the curves must be complete before it is written.
    append(header, TTPOLYGONHEADER{static_cast<DWORD>(sizeof(TTPOLYGONHEADER) + curves.size()), TT_POLYGON_TYPE,
                                   fixedOf(contour.front())});
    return header + curves;
}

GLYPHMETRICS metricsOf(const std::vector<Contour>& contours, Vector advance) {
    // Starts from a real point rather than from 0, so that the box does not stretch to the origin.
    // Without contours, as for a space, the box is empty and extent still returns 1.
    Vector low = contours.empty() ? Vector{} : Vector(contours[0][0]);
    Vector high = low;
    for (const Contour& contour : contours)
        for (Vector point : contour) {
            // Points off the curve count too, so the box can be larger than the visible shape.
            low = {std::min(low.x, point.x), std::min(low.y, point.y)};
            high = {std::max(high.x, point.x), std::max(high.y, point.y)};
        }
    const auto extent = [](double from, double to) {
        // Widens to whole pixels on both sides: from 0.2 to 3.5 is 4 - 0 = 4.
        return static_cast<UINT>(std::max(1.0, std::ceil(to) - std::floor(from)));
    };
    return {extent(low.x, high.x),
            extent(low.y, high.y),
            {static_cast<LONG>(std::floor(low.x)), static_cast<LONG>(std::ceil(high.y))},
            static_cast<short>(std::lround(advance.x)),
            static_cast<short>(std::lround(-advance.y))};
}

bool isRightToLeft(char16_t character) { return character >= 0x0590 && character <= 0x06FF; }  // Hebrew, Arabic

// The characters' indexes from left to right: each run of right-to-left words is reversed. Letters are neither shaped
// nor joined.
std::vector<UINT> visualOrder(std::u16string_view text, DWORD flags) {
    std::vector<UINT> order(text.size());
    std::iota(order.begin(), order.end(), 0);
    if (!(flags & GCP_REORDER)) return order;
    for (size_t first = 0; first < text.size(); ++first) {
        if (!isRightToLeft(text[first])) continue;
        size_t last = first;
        // A space joins the run only if another right-to-left character follows. With X, Y and Z
        // as such characters, "ab XY Z c" has its run at 3 to 6, and the order becomes 0 1 2 6 5 4
        // 3 7 8; the space at 7 stays in place.
        for (size_t i = first; i < text.size() && (isRightToLeft(text[i]) || text[i] == ' '); ++i)
            if (text[i] != ' ') last = i;
        std::reverse(order.begin() + first, order.begin() + last + 1);
        first = last;
    }
    return order;
}

// `given` is the caller's text, `text` the same as the font reads it.
template <typename Character, typename Results>
DWORD placeCharacters(HDC handle, const Character* given, std::u16string_view text, Results& results, DWORD flags) {
    if (const DWORD error = plannedFault("GetCharacterPlacementW")) return failed(error, 0);
    const auto context = contextOf(handle);
    if (!context) return 0;
    if (text.empty() || results.lStructSize != sizeof results) return failed(ERROR_INVALID_PARAMETER, 0);
    // These results are not computed, so a request for one fails instead of leaving its array
    // unfilled.
    if (results.lpOrder || results.lpDx || results.lpCaretPos || results.lpClass) return failed(ERROR_NOT_SUPPORTED, 0);

    const Typeface typeface = context->typeface();
    const std::vector<UINT> order = visualOrder(text, flags);
    // On entry the number of glyphs the caller has room for, on return the number written. The
    // order is that of the whole text, so a short array receives its leftmost glyphs.
    results.nGlyphs = std::min(results.nGlyphs, static_cast<UINT>(text.size()));
    results.nMaxFit = static_cast<int>(results.nGlyphs);
    for (UINT i = 0; i < results.nGlyphs; ++i) {
        if (results.lpOutString) results.lpOutString[i] = given[order[i]];
        if (results.lpGlyphs) results.lpGlyphs[i] = static_cast<WCHAR>(typeface.glyphOf(text[order[i]]));
    }
    // Width in the low word and height in the high one, for the whole text even when fewer glyphs
    // were written.
    return MAKELONG(typeface.width(text), typeface.height());
}

}  // namespace

DWORD WINAPI GetCharacterPlacementW(HDC context, LPCWSTR text, int length, int, GCP_RESULTSW* results, DWORD flags) {
    // A negative length becomes an empty text, which placeCharacters refuses.
    return placeCharacters(context, text, std::u16string_view(text, std::max(length, 0)), *results, flags);
}

DWORD WINAPI GetCharacterPlacementA(HDC context, LPCSTR text, int length, int, GCP_RESULTSA* results, DWORD flags) {
    return placeCharacters(context, text, inFontOf(context, text, length), *results, flags);
}

DWORD WINAPI GetGlyphOutlineW(HDC handle, UINT character, UINT format, GLYPHMETRICS* metrics, DWORD size, LPVOID buffer,
                              const MAT2* transformation) {
    if (const DWORD error = plannedFault("GetGlyphOutlineW")) return failed(error, GDI_ERROR);
    const auto context = contextOf(handle);
    if (!context) return GDI_ERROR;
    if (!metrics || !transformation) return failed(ERROR_INVALID_PARAMETER, GDI_ERROR);
    // Supports native outlines alone, by character or by glyph index, and without any
    // transformation.
    if ((format & ~GGO_GLYPH_INDEX) != GGO_NATIVE || !isIdentity(*transformation))
        return failed(ERROR_NOT_SUPPORTED, GDI_ERROR);
    if (context->font->belongsToSystem()) return failed(ERROR_NOT_SUPPORTED, GDI_ERROR);  // a raster font

    const Typeface typeface = context->typeface();
    // With GGO_GLYPH_INDEX the caller's number is used as it is, so the range check below is what
    // keeps outline and advance to existing glyphs.
    const unsigned glyph = (format & GGO_GLYPH_INDEX) ? character : typeface.glyphOf(static_cast<char16_t>(character));
    if (glyph >= typeface.glyphCount()) return failed(ERROR_INVALID_PARAMETER, GDI_ERROR);
    const std::vector<Contour> contours = typeface.outline(glyph);
    *metrics = metricsOf(contours, typeface.turned({typeface.advance(glyph), 0}));

    std::string outline;
    for (const Contour& contour : contours)
        outline += nativeForm(contour);
    // Without a buffer or with size 0 the call only asks for the number of bytes; the metrics are
    // filled in all the same.
    if (buffer && size != 0) {
        // A short buffer fails as a whole, because a cut outline would end inside a record.
        if (size < outline.size()) return failed(ERROR_INSUFFICIENT_BUFFER, GDI_ERROR);
        outline.copy(static_cast<char*>(buffer), size);
    }
    return static_cast<DWORD>(outline.size());
}

// A double-byte character comes with its lead byte in the high byte.
DWORD WINAPI GetGlyphOutlineA(HDC context, UINT character, UINT format, GLYPHMETRICS* metrics, DWORD size,
                              LPVOID buffer, const MAT2* transformation) {
    // Glyph indexes do not depend on a character set and pass unchanged.
    if (!(format & GGO_GLYPH_INDEX)) {
        // The text is taken from the end of the array: 0x41 gives the bytes 0 and 0x41, of which
        // the last one is converted; 0x82A0 has a lead byte, so both are.
        const char bytes[] = {static_cast<char>(character >> 8), static_cast<char>(character)};
        const int length = bytes[0] ? 2 : 1;
        character = inFontOf(context, std::end(bytes) - length, length)[0];
    }
    return GetGlyphOutlineW(context, character, format, metrics, size, buffer, transformation);
}
