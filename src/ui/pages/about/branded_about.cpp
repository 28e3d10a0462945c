/*
 * Runs a modal About dialog whose logo, colours and credits depend on the company named in the
 * driver's ini file. AboutDialogInit picks the look and builds both version lines into BrandState,
 * and painting and the mouse handlers read them from there. The lines are drawn over the logo
 * instead of being set as control texts, and IDC_BRAND_BUILD and IDC_BRAND_VERSION merely lend
 * their bounds. A click on the credits link switches the credits on and off, which are placed and
 * filled each time they appear.
 */
#include "ui/pages/about/branded_about.h"

#include <algorithm>

#include "config/config_language.h"
#include "config/store/printer_access.h"
#include "config/store/settings_file.h"
#include "drawing/gdi.h"
#include "ids/about.h"
#include "ids/icons.h"
#include "ids/page_texts.h"
#include "ui/framework/controls/Painting.h"
#include "ui/framework/page_handlers.h"
#include "ui/framework/routing.h"
#include "ui/pages/previews/fitted_bitmaps.h"

namespace {

// The version lines stand on the logo, so their colours go with it. Firms that sell the driver as theirs have their
// own.
struct Look {
    // Compared as a whole, so a name that merely begins like another needs its own row. kOwnLook
    // has none, because it is the fallback and is not searched for.
    WideView company;
    COLORREF background;
    COLORREF text;
    bool hasCredits;
};
constexpr Look kOwnLook = {{}, RGB(0xFF, 0xFF, 0xFF), RGB(0x80, 0x80, 0x80), true};
constexpr Look kOemLooks[] = {
    {TEXT("Morvi"), RGB(0xCC, 0xCC, 0xCC), RGB(0, 0, 0), false},
    {TEXT("MorviEU"), RGB(0xCC, 0xCA, 0xCA), RGB(0, 0, 0), false},
};

// Painting can happen often, so the texts are read and joined once and kept here.
struct BrandState {
    Look look = kOwnLook;
    WideText buildLine;
    WideText versionLine;
    bool creditsShown = false;
};

Look LookOf(WideView company) {
    // Upper and lower case count. Without a match, find returns the end of the array.
    const Look* const look = std::ranges::find(kOemLooks, company, &Look::company);
    return look == std::end(kOemLooks) ? kOwnLook : *look;
}

void AboutDialogInit(Dialog dialog) {
    const WideText driverIni = FindDriverIni(dialog.sheet().hPrinter);
    const DWORD driverName =
        ConfigIsPostScriptOutput(dialog.config()) ? IDS_BRAND_POSTSCRIPT_DRIVER : IDS_BRAND_PCL_DRIVER;
    BrandState& state = dialog.state<BrandState>();
    state.look = LookOf(ReadBrandingText(driverIni, TEXT("CompanyName")));
    state.buildLine = dialog.plainString(IDS_BRAND_BUILD) + TEXT(": ") + ReadBrandingText(driverIni, TEXT("Build"));
    state.versionLine =
        dialog.plainString(driverName) + TEXT("  v.") + ReadBrandingText(driverIni, TEXT("CoreDriverVersion"));

    dialog.setTitle(IDS_ABOUT_DRIVER);
    dialog.setTexts({{IDC_BRAND_CREDITS_LINK, IDS_BRAND_CREDITS_LINK}, {IDC_BRAND_CLOSE, IDS_BUTTON_CLOSE}});
    // The look has to be chosen by now. The credits start hidden, in step with creditsShown.
    dialog[IDC_BRAND_CREDITS_LINK].show(state.look.hasCredits);
    dialog[IDC_BRAND_CREDITS].show(false);
    dialog.centerOnSheet();
}

void DrawTextIn(HDC dc, const Control& area, const WideText& text) {
    // A copy, because DrawTextW takes a rectangle that it may change. DT_NOPREFIX draws an "&" as
    // it is instead of underlining the next letter.
    RECT bounds = area.bounds();
    DrawTextW(dc, text.c_str(), -1, &bounds, DT_WORDBREAK | DT_NOPREFIX);
}

void AboutDialogPaint(Dialog dialog) {
    const Painting painting(dialog);
    const HDC dc = painting.dc();
    // Has to come first, or the logo would cover the lines.
    UiDrawResourceBitmap(dialog, dc, dialog.sheet().hResources, IDC_BRAND_LOGO, TEXT(IDB_BRAND_LOGO), false);

    const BrandState& state = dialog.state<BrandState>();
    // Declared after the painting and so destroyed before it: the old font and colours are back
    // while the device context is still valid. The font is the dialog's and is not deleted here.
    const SavedDcState saved(dc);
    SelectObject(dc, reinterpret_cast<HFONT>(SendMessageW(dialog, WM_GETFONT, 0, 0)));
    // A device context fills the ground behind text by default, so this colour has to match that
    // of the logo.
    SetBkColor(dc, state.look.background);
    SetTextColor(dc, state.look.text);
    DrawTextIn(dc, dialog[IDC_BRAND_BUILD], state.buildLine);
    DrawTextIn(dc, dialog[IDC_BRAND_VERSION], state.versionLine);
}

// The credits

void AboutDialogPlaceCredits(Dialog dialog) {
    constexpr LONG kAboveButton = 40;
    const RECT logo = dialog[IDC_BRAND_LOGO].bounds();
    // The credits cover the logo, one pixel inside its edges, and end above the button. With a
    // logo from 10, 10 to a right edge of 310 and the button at 240, the bounds are 11, 11, 309,
    // 201.
    const LONG bottom = dialog[IDC_BRAND_CLOSE].bounds().top - kAboveButton;
    dialog[IDC_BRAND_CREDITS].setBounds({logo.left + 1, logo.top + 1, logo.right - 1, bottom + 1});
}

void AboutDialogFillCredits(Dialog dialog) {
    WideText credits;
    for (DWORD id = IDS_CREDITS_FIRST; id <= IDS_CREDITS_LAST; ++id) {
        const WideText part = dialog.string(id);
        // The first empty string ends the credits, so a text may use fewer ids than there are.
        // Anything after a gap would not appear.
        if (part.empty()) break;
        credits += part;
    }
    dialog[IDC_BRAND_CREDITS].setText(credits);
}

bool IsOnCreditsLink(Dialog dialog, LPARAM position) {
    // A hidden link keeps its bounds, so without the first test a click there would open credits
    // that this look does not have.
    return dialog.state<BrandState>().look.hasCredits && dialog[IDC_BRAND_CREDITS_LINK].contains(PointOf(position));
}

bool AboutDialogOnLButtonDown(Dialog dialog, LPARAM position) {
    if (!IsOnCreditsLink(dialog, position)) return false;
    // A reference, so that the switch is kept for the next click.
    bool& shown = dialog.state<BrandState>().creditsShown;
    shown = !shown;
    if (shown) {
        AboutDialogPlaceCredits(dialog);
        AboutDialogFillCredits(dialog);
    }
    dialog[IDC_BRAND_CREDITS].show(shown);
    return true;
}

bool AboutDialogOnMouseMove(Dialog dialog, LPARAM position) {
    if (!IsOnCreditsLink(dialog, position)) return false;
    // Repeated on every move over the link, because Windows sets the cursor anew as the mouse
    // moves.
    PageShowHandCursor(dialog, true);
    return true;
}

// Anywhere but on the link the mouse does what it does in all dialogs.
bool OnMessage(Dialog dialog, UINT message, WPARAM, LPARAM lParam) {
    if (message == WM_LBUTTONDOWN) return AboutDialogOnLButtonDown(dialog, lParam);
    if (message == WM_MOUSEMOVE) return AboutDialogOnMouseMove(dialog, lParam);
    return false;
}

bool AboutDialogCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    const WORD id = LOWORD(wParam);
    if (id != IDC_BRAND_CLOSE && id != IDCANCEL && id != IDCLOSE) return false;
    dialog.end(0);
    return true;
}

INT_PTR CALLBACK AboutDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr DialogRouting routing = {.onInit = AboutDialogInit,
                                              .onCommand = AboutDialogCommand,
                                              .onPaint = AboutDialogPaint,
                                              .onMessage = OnMessage,
                                              .hasHelp = false};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}

}  // namespace

void ShowBrandedAbout(Dialog page) { RunModalDialog(page, IDD_BRANDED_ABOUT, AboutDialogProc); }
