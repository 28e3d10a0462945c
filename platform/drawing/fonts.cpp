/*
 * Enumerates font families for EnumFontFamiliesW: a fixed list, followed by those that addFont
 * appended. The enumeration walks a copy taken under the lock, so the callback runs without the
 * lock and may itself call addFont.
 */
#include <windows.h>

#include <mutex>
#include <vector>

#include "drawing/device_context.h"
#include "drawing/printed.h"
#include "kernel/computer.h"
#include "text/case.h"

namespace platform {
namespace {

struct Family {
    std::u16string name;
    DWORD type;
    BYTE characterSet;
};
const std::vector<Family> kUsualFonts = {
    {u"System", RASTER_FONTTYPE, ANSI_CHARSET},
    {u"Courier", RASTER_FONTTYPE, ANSI_CHARSET},
    {u"Arial", TRUETYPE_FONTTYPE, ANSI_CHARSET},
    {u"Courier New", TRUETYPE_FONTTYPE, ANSI_CHARSET},
    {u"Times New Roman", TRUETYPE_FONTTYPE, ANSI_CHARSET},
    {u"Symbol", TRUETYPE_FONTTYPE, SYMBOL_CHARSET},
};

std::mutex lock;
std::vector<Family> added;

const Resident forgetting([] {}, [] { added.clear(); });

std::vector<Family> families() {
    std::lock_guard guard(lock);
    std::vector<Family> all = kUsualFonts;
    all.insert(all.end(), added.begin(), added.end());
    return all;
}

}  // namespace

void addFont(std::u16string_view family, DWORD type, BYTE characterSet) {
    std::lock_guard guard(lock);
    added.push_back({std::u16string(family), type, characterSet});
}

}  // namespace platform

using namespace platform;

int WINAPI EnumFontFamiliesW(HDC handle, LPCWSTR family, FONTENUMPROCW callback, LPARAM lParam) {
    // Stays 1 when the context is invalid or no family matches, so the callback was never called.
    int result = 1;
    if (!contextOf(handle)) return result;
    for (const Family& each : families()) {
        if (family && !sameName(family, each.name)) continue;
        // The metrics repeat the height, weight and character set of this font, so the two
        // descriptions agree; their other fields are 0.
        const LOGFONTW font = logicalFont(each.name, each.characterSet);
        TEXTMETRICW metrics = {};
        metrics.tmHeight = font.lfHeight;
        metrics.tmWeight = font.lfWeight;
        metrics.tmCharSet = font.lfCharSet;
        result = callback(&font, &metrics, each.type, lParam);
        // A 0 from the callback stops the enumeration and becomes the result.
        if (result == 0) break;
    }
    return result;
}
