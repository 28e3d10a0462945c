// The common property-sheet service: asks a driver for the pages of one sheet, keeps them and takes their result.
//
//     DOCUMENTPROPERTYHEADER header = ...;
//     PropertySheet sheet(DrvDocumentPropertySheets, &header);
//     sheet.pages();                    // what the driver added, in order
//     sheet.show(u"Press 7 Properties");  // needs a platform::User, and returns when that user has closed it
#pragma once

#include <compstui.h>

#include <memory>
#include <string>
#include <vector>

#include "propertysheets/sheet_window.h"

namespace platform {

class PropertySheet {
  public:
    // The driver gets the address of what the sheet is for, a DOCUMENTPROPERTYHEADER or a DEVICEPROPERTYHEADER.
    PropertySheet(PFNPROPSHEETUI driver, void* subject);
    ~PropertySheet();  // closes the sheet: the driver frees what it keeps for it
    PropertySheet(const PropertySheet&) = delete;
    PropertySheet& operator=(const PropertySheet&) = delete;

    // False: nothing could be shown. The driver may put another title in place of this one.
    bool show(std::u16string title);

    bool opened() const { return _opened; }  // false: the driver refused, and nothing is shown
    const std::vector<std::unique_ptr<SheetPage>>& pages() const { return _pages; }
    LRESULT result() const { return _result; }  // CPSUI_CANCEL until a page reports another one
    const PROPSHEETUI_INFO& information() const { return _information; }

  private:
    struct Handle;
    static LONG_PTR CALLBACK serve(HANDLE sheet, UINT function, LPARAM argument1, LPARAM argument2);
    HPROPSHEETPAGE addPage(const PROPSHEETPAGEW* description);
    LONG_PTR setResult(HPROPSHEETPAGE page, LRESULT result);
    LONG tell(WORD reason, LPARAM parameter);

    PFNPROPSHEETUI _driver;
    PROPSHEETUI_INFO _information;
    bool _opened = false;
    std::vector<std::unique_ptr<SheetPage>> _pages;
    LRESULT _result = CPSUI_CANCEL;
};

}  // namespace platform
