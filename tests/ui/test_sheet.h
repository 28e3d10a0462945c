// A property sheet with pages of the test's choice, and a user in front of it.
//
//     const SettingsPrinter press(withTestPages());
//     TestSheet sheet({.table = kOlderPages});
//     sheet.open().choose("Paper size", "A4").press("OK");
#pragma once

#include <gtest/gtest.h>

#include "driver/devmode/devmode_merge.h"
#include "driver/devmode/devmode_validate.h"
#include "driver/settings_printer.h"
#include "ids/strings.h"
#include "testing/driver_files.h"
#include "testing/user.h"
#include "ui/framework/routing.h"
#include "ui/framework/sheet_pages.h"
#include "ui/resources/test_pages.h"

// The library of test_pages.rc takes the place of the English one. For a platform::Printer or SettingsPrinterTraits.
template <typename Printer = SettingsPrinterTraits>
Printer withTestPages(Printer printer = {}) {
    printer.files.push_back({"test_pages.dll", "", platform::builtDriver().parent_path() / "bin" / "test_pages.dll"});
    printer.data.push_back({"enUS", "test_pages.dll"});
    return printer;
}

// A page that has only what all pages have.
template <Slot slot, bool checksConstraints = false>
INT_PTR CALLBACK PlainPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    return RoutePageMessage({.slot = slot, .checksConstraints = checksConstraints}, page, message, wParam, lParam);
}
template <Slot slot>
constexpr PageTableEntry plainPage(WORD titleId = IDS_PAGE_JOB) {
    return {slot, titleId, IDD_TEST_PAGE, IDD_TEST_PAGE, PlainPageProc<slot>};
}
inline constexpr PageTableEntry kOnePlainPage[] = {plainPage<Slot::job>()};

class TestSheet {
  public:
    explicit TestSheet(const SheetPages& pages = {.table = kOnePlainPage}, std::string printer = "Press 7")
        : _pages(pages), _printer(std::move(printer)) {}
    ~TestSheet() { user.cancelAll(); }

    // The function changes the context before the pages are added: its settings, or what the user may do.
    using Preparation = std::function<void(SheetContext&)>;
    platform::User& open(Preparation prepare = {}) {
        _prepare = std::move(prepare);
        _opening = this;
        return user.openPreferences(_printer, {.function = serve});
    }

    // While it is open.
    SheetContext& context() const { return *_context; }
    DriverDevmode& settings() const { return *_context->devmode; }
    Dialog page() const { return user.pageWindow(); }

    platform::User user;

  private:
    static LONG withoutSheet(DOCUMENTPROPERTYHEADER& request) {
        if (request.fMode && request.pdmOut) return DevmodeMerge(request);
        request.cbOut = sizeof(DriverDevmode);
        return request.cbOut;
    }

    static LONG CALLBACK serve(PROPSHEETUI_INFO* service, LPARAM parameter) {
        if (!service) return withoutSheet(*reinterpret_cast<DOCUMENTPROPERTYHEADER*>(parameter));
        if (service->Reason == PROPSHEETUI_REASON_DESTROY)
            SheetDestroyContext(reinterpret_cast<SheetContext*>(service->UserData));
        if (service->Reason != PROPSHEETUI_REASON_INIT) return 1;
        const auto& request = *reinterpret_cast<DOCUMENTPROPERTYHEADER*>(service->lParamInit);
        const SharedConfiguration configuration = OwnedConfiguration(ConfigCreate(request.hPrinter, ConfigModeSheets));
        auto& settings = *reinterpret_cast<DriverDevmode*>(request.pdmOut);
        settings = DevmodeAcceptInput(*configuration, request.pdmIn);
        OwnedSheetContext context(SheetCreateContext(configuration, settings));
        SetFieldText(context->printerName, request.pszPrinterName);
        context->accessGranted = true;
        if (_opening->_prepare) _opening->_prepare(*context);
        _opening->_context = context.get();
        return SheetAddPages(std::move(context), *service, _opening->_pages);
    }

    static inline TestSheet* _opening = nullptr;
    SheetPages _pages;
    std::string _printer;
    Preparation _prepare;
    SheetContext* _context = nullptr;
};
