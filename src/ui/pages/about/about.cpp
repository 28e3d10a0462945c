/*
 * Fills and draws the About dialog, and draws the bitmaps of the About page. For the dialog,
 * AboutLines collects the texts, ShowLines puts them into the line controls, and FitToLines hides
 * the unused ones and shrinks the dialog to match. These steps depend on each other in that order,
 * as each works on the result of the one before. The page shares the painting but has no init
 * handler here, so none of that layout is done for it.
 */
#include "ui/pages/about/about.h"

#include <algorithm>

#include "config/config_texts.h"
#include "config/render_module.h"
#include "config/store/printer_access.h"
#include "ids/about.h"
#include "ids/page_texts.h"
#include "ids/strings.h"
#include "pal/module_version.h"
#include "ui/framework/controls/Painting.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/routing.h"
#include "ui/pages/previews/fitted_bitmaps.h"

namespace {

// With 13 statements there are at most 24 lines: the statements, a blank one, and up to ten for
// the versions. ShowLines drops lines from the end, so a higher limit could cost those of the
// renderer.
constexpr LONG kMostStatements = 13;

// Without a version the line stays empty, but it still takes its place. StringCchPrintfW cuts a
// longer text to 260 characters and ends it with a null.
WideText VersionLine(Dialog dialog, DWORD formatId, const WideText& version) {
    WCHAR line[261] = {};
    if (!version.empty()) StringCchPrintfW(line, std::size(line), dialog.string(formatId).c_str(), version.c_str());
    return line;
}

std::vector<WideText> AboutLines(Dialog dialog) {
    const PrinterConfiguration& configuration = dialog.config();
    std::vector<WideText> lines;
    for (LONG index = 0; index < std::min(ConfigGetAboutStatementCount(configuration), kMostStatements); ++index)
        lines.push_back(ConfigGetAboutStatement(configuration, index));
    // The blank line sets the statements apart. Without any, the text starts with the
    // description's version.
    if (!lines.empty()) lines.emplace_back();

    lines.push_back(VersionLine(dialog, IDS_ABOUT_DESCRIPTION_VERSION, ConfigGetDescriptionFileVersion(configuration)));
    lines.emplace_back();

    const ModuleVersionInfo own = ReadModuleVersionInfo(GetUiModulePath(dialog.sheet().hPrinter));
    // A name "One\nTwo" gives the lines "One" and "Two". Without a line feed this is npos, and
    // substr(0, npos) is the whole name.
    const size_t lineFeed = own.productName.find('\n');
    lines.push_back(own.productName.substr(0, lineFeed));
    if (lineFeed != WideText::npos) lines.push_back(own.productName.substr(lineFeed + 1));
    lines.push_back(VersionLine(dialog, IDS_ABOUT_MODULE_VERSION, own.fileVersion));
    lines.push_back(own.legalNotice);
    lines.emplace_back();

    const ModuleVersionInfo renderer = ReadModuleVersionInfo(FindRenderModulePath(configuration));
    lines.push_back(renderer.productName);
    lines.push_back(VersionLine(dialog, IDS_ABOUT_MODULE_VERSION, renderer.fileVersion));
    lines.push_back(renderer.legalNotice);
    return lines;
}

// Shows those that fit. Returns the id of the first line that is not needed.
int ShowLines(Dialog dialog, const std::vector<WideText>& lines) {
    int id = IDC_ABOUT_LINE_FIRST;
    // The ids of the lines have to be consecutive. The id grows only with a line that is shown, so
    // the result is IDC_ABOUT_LINE_LAST + 1 when all controls are used.
    for (const WideText& line : lines)
        if (id <= IDC_ABOUT_LINE_LAST) dialog[id++].setText(line);
    return id;
}

// The pictures move up to one line below the text, and the button and the dialog's lower edge with them.
void FitToLines(Dialog dialog, int firstUnused) {
    for (int id = firstUnused; id <= IDC_ABOUT_LINE_LAST; ++id)
        dialog[id].offer(false);
    // The first unused line stays as the gap, so the top of the next one counts. If the last line
    // is that gap, its bottom does. With all lines used there is no gap.
    const LONG top = firstUnused < IDC_ABOUT_LINE_LAST ? dialog[firstUnused + 1].bounds().top
                                                       : dialog[IDC_ABOUT_LINE_LAST].bounds().bottom;
    // With the device at 300 and the new top at 220 this is 80: the three controls go up by 80,
    // and the dialog loses as much height.
    const LONG shift = dialog[IDC_ABOUT_DEVICE].bounds().top - top;
    for (const int id : {IDC_LOGO, IDC_ABOUT_DEVICE, IDC_ABOUT_CLOSE})
        dialog[id].moveBy(0, -shift);
    dialog.growBy(-shift);
}

void CenterLogo(Dialog dialog) {
    const RECT line = dialog[IDC_ABOUT_LINE_FIRST].bounds();
    const RECT logo = dialog[IDC_LOGO].bounds();
    // Half the difference of the sums of the edges is the distance between the centres. For a line
    // at 10-210 and a logo at 20-80 it is (220 - 100) / 2 = 60, so the logo goes to 80-140.
    dialog[IDC_LOGO].moveBy((line.left + line.right - logo.left - logo.right) / 2, 0);
}

void InitAboutDialog(Dialog dialog) {
    dialog.setTitle(IDS_PAGE_ABOUT);
    dialog.setText(IDC_ABOUT_CLOSE, IDS_BUTTON_CLOSE);
    FitToLines(dialog, ShowLines(dialog, AboutLines(dialog)));
    // Without a device picture the logo stands alone. This moves it sideways only, so it does not
    // disturb the heights set before.
    if (ConfigGetDeviceBitmap(dialog.config()).empty()) CenterLogo(dialog);
    // Comes last, because the dialog's final height is known only after FitToLines.
    UiCenterWindowInParent(dialog, kCentered, DialogTop::highest);
}

// The page has no place for the device.
void PaintAboutBitmaps(Dialog dialog) {
    const Painting painting(dialog);
    const PrinterConfiguration& configuration = dialog.config();
    UiDrawBitmapFit(dialog, painting.dc(), IDC_LOGO, ConfigGetAboutLogoBitmap(configuration),
                    ConfigHasAboutLogoTransparency(configuration) ? ConfigGetAboutLogoTransparentColor(configuration)
                                                                  : kNoTransparentColor);
    if (!dialog[IDC_ABOUT_DEVICE].exists()) return;
    UiDrawBitmapFit(dialog, painting.dc(), IDC_ABOUT_DEVICE, ConfigGetDeviceBitmap(configuration),
                    ConfigHasDeviceBitmapTransparency(configuration)
                        ? ConfigGetDeviceBitmapTransparentColor(configuration)
                        : kNoTransparentColor);
}

bool AboutButtonDialogCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    // IDCANCEL is what Esc and the close button of the title bar send.
    if (LOWORD(wParam) != IDC_ABOUT_CLOSE && LOWORD(wParam) != IDCANCEL) return false;
    dialog.end(0);
    return true;
}

}  // namespace

INT_PTR CALLBACK AboutButtonDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr DialogRouting routing = {
        .onInit = InitAboutDialog, .onCommand = AboutButtonDialogCommand, .onPaint = PaintAboutBitmaps};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}

INT_PTR CALLBACK AboutPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr PageRouting routing = {
        .slot = Slot::about, .commands = Commands::own, .onPaint = PaintAboutBitmaps};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
