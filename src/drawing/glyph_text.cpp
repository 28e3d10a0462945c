#include "drawing/glyph_text.h"

#include "drawing/glyph_outline.h"

namespace {

template <typename Results, typename Unit, typename Call>
std::optional<GlyphCodes> Place(HDC dc, std::basic_string_view<Unit> text, Call getPlacement) {
    const DWORD language = GetFontLanguageInfo(dc);
    const DWORD needs = (language & GCP_ERROR) ? 0 : (language & kPlacementFlags);
    if (!needs) return std::nullopt;

    std::basic_string<Unit> reordered(text.size() + 1, 0);
    WideText glyphs(text.size() + 1, 0);
    Results results = {};
    results.lStructSize = sizeof results;
    results.lpOutString = reordered.data();
    results.lpGlyphs = glyphs.data();
    results.nGlyphs = static_cast<UINT>(text.size());
    if (!getPlacement(dc, text.data(), static_cast<int>(text.size()), 0, &results, needs)) return std::nullopt;
    return GlyphCodes{glyphs.substr(0, results.nGlyphs), GGO_NATIVE | GGO_GLYPH_INDEX};
}

}  // namespace

std::optional<GlyphCodes> PlaceGlyphs(HDC dc, WideView text) {
    return Place<GCP_RESULTSW>(dc, text, GetCharacterPlacementW);
}

std::optional<GlyphCodes> PlaceGlyphs(HDC dc, std::string_view text) {
    return Place<GCP_RESULTSA>(dc, text, GetCharacterPlacementA);
}

std::vector<Glyph> ReadGlyphs(HDC dc, const GlyphCodes& text, decltype(GetGlyphOutlineW)* getOutline) {
    std::vector<Glyph> glyphs;
    for (const WCHAR code : text.codes) {
        Glyph glyph;
        const auto read = [&](DWORD size, BYTE* outline) {
            return getOutline(dc, code, text.format, &glyph.metrics, size, outline, &kIdentityMatrix);
        };
        const DWORD size = read(0, nullptr);
        if (size == GDI_ERROR) break;
        glyph.outline.resize(size);
        if (size != 0 && read(size, glyph.outline.data()) == GDI_ERROR) break;
        glyphs.push_back(std::move(glyph));
    }
    return glyphs;
}
