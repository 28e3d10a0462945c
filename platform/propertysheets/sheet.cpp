#include "propertysheets/sheet.h"

#include <libloaderapi.h>

#include <algorithm>
#include <cstring>

#include "kernel/faults.h"
#include "kernel/objects.h"

namespace platform {
namespace {

constexpr size_t kMostPages = 100;                                         // as many as a sheet takes
constexpr DWORD kFirstVersion = offsetof(PROPSHEETPAGEW, pszHeaderTitle);  // the shortest description there is

}  // namespace

struct PropertySheet::Handle : Object {
    explicit Handle(PropertySheet* owner) : sheet(owner) {}
    PropertySheet* const sheet;
};

PropertySheet::PropertySheet(PFNPROPSHEETUI driver, void* subject)
    : _driver(driver),
      _information{.cbSize = sizeof _information,
                   .Version = PROPSHEETUI_INFO_VERSION,
                   .Flags = 0,
                   .Reason = PROPSHEETUI_REASON_INIT,
                   .hComPropSheet = openHandle(std::make_shared<Handle>(this)),
                   .pfnComPropSheet = serve,
                   .lParamInit = reinterpret_cast<LPARAM>(subject),
                   .UserData = 0,
                   .Result = 0} {
    _opened = tell(PROPSHEETUI_REASON_INIT, _information.lParamInit) > 0;
}

PropertySheet::~PropertySheet() {
    tell(PROPSHEETUI_REASON_DESTROY, _opened);
    closeHandle(_information.hComPropSheet);
}

bool PropertySheet::show(std::u16string title) {
    if (!_opened) return false;
    PROPSHEETUI_INFO_HEADER header = {};
    header.cbSize = sizeof header;
    header.pTitle = title.data();
    tell(PROPSHEETUI_REASON_GET_INFO_HEADER, reinterpret_cast<LPARAM>(&header));
    return runSheetWindow(IS_INTRESOURCE(header.pTitle) ? title : header.pTitle, _pages);
}

LONG PropertySheet::tell(WORD reason, LPARAM parameter) {
    _information.Reason = reason;
    return _driver(&_information, parameter);
}

LONG_PTR CALLBACK PropertySheet::serve(HANDLE handle, UINT function, LPARAM argument1, LPARAM argument2) {
    const auto sheet = objectOf<Handle>(handle);
    if (!sheet) return 0;
    switch (function) {
        case CPSFUNC_ADD_PROPSHEETPAGEW:
            return reinterpret_cast<LONG_PTR>(
                sheet->sheet->addPage(reinterpret_cast<const PROPSHEETPAGEW*>(argument1)));
        case CPSFUNC_SET_RESULT:
            return sheet->sheet->setResult(reinterpret_cast<HPROPSHEETPAGE>(argument1), argument2);
        default:
            return 0;
    }
}

HPROPSHEETPAGE PropertySheet::addPage(const PROPSHEETPAGEW* description) {
    if (!description || description->dwSize < kFirstVersion || _pages.size() == kMostPages) return nullptr;
    const bool titled = (description->dwFlags & PSP_USETITLE) && !IS_INTRESOURCE(description->pszTitle);
    const std::u16string title = titled ? description->pszTitle : u"";
    if (plannedFault("CPSFUNC_ADD_PROPSHEETPAGEW", title)) return nullptr;

    auto page = std::make_unique<SheetPage>(SheetPage{.description = {}, .title = title});
    std::memcpy(&page->description, description, std::min<size_t>(description->dwSize, sizeof page->description));
    if (titled) page->description.pszTitle = page->title.c_str();
    _pages.push_back(std::move(page));
    return reinterpret_cast<HPROPSHEETPAGE>(_pages.back().get());
}

LONG_PTR PropertySheet::setResult(HPROPSHEETPAGE handle, LRESULT result) {
    const auto isPage = [handle](const auto& page) { return reinterpret_cast<HPROPSHEETPAGE>(page.get()) == handle; };
    if (std::ranges::none_of(_pages, isPage)) return 0;
    SETRESULT_INFO change = {.cbSize = sizeof change, .wReserved = 0, .hSetResult = handle, .Result = result};
    if (tell(PROPSHEETUI_REASON_SET_RESULT, reinterpret_cast<LPARAM>(&change)) <= 0) return 0;
    _result = result;
    return 1;
}

}  // namespace platform
