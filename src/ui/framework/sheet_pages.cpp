/*
 * Builds a property sheet from a table of pages and keeps the pages in step afterwards.
 * SheetAddPages hands the context to the print UI service and fills a slot for each page it adds;
 * the pages reach the same context through lParam. From then on the slots' changed flags steer the
 * work: SheetRefreshPages sets them after the settings were replaced, and SheetApplyPage clears
 * one at a time and finishes the apply once none is left.
 */
#include "ui/framework/sheet_pages.h"

#include <algorithm>
#include <clocale>

#include "config/config_texts.h"
#include "config/settings_lists.h"
#include "pal/module.h"
#include "pal/windows_version.h"

namespace {

// The other pages show the controller's settings whenever they come to the front.
constexpr Slot kRefreshed[] = {Slot::media,      Slot::customSizes,  Slot::paper, Slot::color,
                               Slot::watermarks, Slot::headerFooter, Slot::fonts, Slot::deviceOptions};

WORD TemplateOf(const SheetContext& sheet, const PageTableEntry& page) {
    return sheet.isDeviceSheet ? page.deviceTemplate : page.documentTemplate;
}

// False when the service refuses it.
bool AddPage(SheetContext& sheet, const PageTableEntry& page) {
    PageSlot& slot = sheet.slot(page.slot);
    slot.title = ConfigLoadString(*sheet.config, page.titleId);
    slot.onInit = page.onInit;
    slot.onCommand = page.onCommand;
    slot.features = page.features;

    PROPSHEETPAGEW description = {};
    description.dwSize = PROPSHEETPAGEW_V3_SIZE;
    description.dwFlags = PSP_USETITLE | PSP_HASHELP;
    description.hInstance = sheet.hResources;
    description.pszTemplate = MAKEINTRESOURCEW(TemplateOf(sheet, page));
    // Points into the slot, not to a temporary string, so the title stays valid as long as the
    // context does.
    description.pszTitle = slot.title.c_str();
    description.pfnDlgProc = page.dialogProc;
    description.lParam = reinterpret_cast<LPARAM>(&sheet);
    SheetSetPageActivationContext(description);
    slot.hPage = reinterpret_cast<HPROPSHEETPAGE>(sheet.pfnComPropSheet(sheet.hComPropSheet, CPSFUNC_ADD_PROPSHEETPAGEW,
                                                                        reinterpret_cast<LPARAM>(&description), 0));
    return slot.hPage != nullptr;
}

bool AddAllPages(SheetContext& sheet, const SheetPages& pages) {
    // Stops at the first page that is refused; pages without a template count as done. If the
    // second of five is refused, the first remains, the other three are not tried, and the result
    // is false. If the very first is refused, the sheet is empty and the About page decides the
    // result.
    const bool complete = std::ranges::all_of(
        pages.table, [&](const PageTableEntry& page) { return !TemplateOf(sheet, page) || AddPage(sheet, page); });
    const bool isEmpty = std::ranges::none_of(sheet.slots, &PageSlot::hPage);
    return isEmpty && TemplateOf(sheet, pages.aboutPage) ? AddPage(sheet, pages.aboutPage) : complete;
}

bool HasActivationContexts() { return IsWindowsXpOrLater(); }

// Windows refuses to post this message: it copies the printer's name into other processes only while the sender waits.
void TellOtherPrograms(const SheetContext& sheet) {
    constexpr UINT kLongestWait = 1000;  // milliseconds, for each window
    SendMessageTimeoutW(HWND_BROADCAST, WM_DEVMODECHANGE, 0, reinterpret_cast<LPARAM>(sheet.printerName),
                        SMTO_ABORTIFHUNG, kLongestWait, nullptr);
}

}  // namespace

LONG SheetAddPages(OwnedSheetContext context, PROPSHEETUI_INFO& service, const SheetPages& pages) {
    // The C runtime's conversions between char and wide text follow the system's ANSI code page
    // from here on, not the plain "C" locale.
    std::setlocale(LC_CTYPE, ".ACP");
    SheetContext& sheet = *context;
    sheet.hComPropSheet = service.hComPropSheet;
    sheet.pfnComPropSheet = service.pfnComPropSheet;
    sheet.aboutDialogProc = pages.aboutDialogProc;
    sheet.popupHelp = pages.popupHelp;
    // Ownership passes here, before any page is added, so the context outlives this call even when
    // the result is 0. The reference taken above stays valid, because release does not destroy the
    // object.
    service.UserData = reinterpret_cast<ULONG_PTR>(context.release());
    service.Result = AddAllPages(sheet, pages) ? 1 : 0;
    return static_cast<LONG>(service.Result);
}

void SheetSetPageActivationContext(PROPSHEETPAGEW& page) {
    if (!HasActivationContexts() || !SheetEnsureActivationContext()) return;
    // Windows reads the handle only with the flag set and only from a structure whose size reaches
    // this field, so the three assignments belong together.
    page.hActCtx = SheetGetActivationContext();
    page.dwFlags |= PSP_USEFUSIONCONTEXT;
    page.dwSize = PROPSHEETPAGEW_V3_SIZE;
}

// Unchanged pages may apply after the last changed one, so all of this can happen several times.
void SheetApplyPage(SheetContext& sheet, Slot slot) {
    PageSlot& page = sheet.slot(slot);
    // The own flag goes first, or the test below would always find this page. With three changed
    // pages, the first two return there and the third carries out the rest.
    page.changed = false;
    if (std::ranges::any_of(sheet.slots, &PageSlot::changed)) return;

    DEVMODEW& settings = sheet.devmode->pub;
    // Only values above DMICMMETHOD_USER are reset; that value itself stays.
    if (settings.dmICMMethod > DMICMMETHOD_USER) settings.dmICMMethod = DMICMMETHOD_NONE;
    // The sheet takes the answer to its apply notification from this window field, not from the
    // return value of the dialog procedure.
    SetWindowLongPtrW(page.hwnd, DWLP_MSGRESULT, PSNRET_NOERROR);
    // The flag is set when the settings were replaced as a whole. It is cleared while being read,
    // so a later page in the same apply does not write the files again.
    if (std::exchange(sheet.refreshing, false)) SheetStoreColorFiles(sheet);
    sheet.pfnComPropSheet(sheet.hComPropSheet, CPSFUNC_SET_RESULT, reinterpret_cast<LPARAM>(page.hPage), CPSUI_OK);
    if (sheet.isDeviceSheet) TellOtherPrograms(sheet);
    // Must follow SheetStoreColorFiles, which still compares with the names of the previous apply.
    SheetKeepAsApplied(sheet);
}

void SheetStoreColorFiles(const SheetContext& sheet) {
    // A name that has just become empty is still written, because the saved one is not, and so
    // replaces the old entry.
    if (!sheet.profileFile.empty() || !sheet.savedProfileFile.empty())
        SettingsWriteProfile(sheet.hPrinter, sheet.profileFile);
    if (!sheet.screenFile.empty() || !sheet.savedScreenFile.empty())
        SettingsWriteScreen(sheet.hPrinter, sheet.screenFile);
}

void SheetRefreshPages(SheetContext& sheet, bool changed) {
    sheet.refreshing = true;
    for (const Slot slot : kRefreshed) {
        PageSlot& page = sheet.slot(slot);
        // A page that was never opened has no controls to fill.
        if (!page.hwnd) continue;
        if (page.onInit) page.onInit(page.hwnd);
        // Set after onInit, since filling the controls can raise notifications that touch the
        // flag. This way the argument has the last word, also when it is false.
        page.changed = changed;
    }
}
