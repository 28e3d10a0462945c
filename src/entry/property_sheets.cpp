// The driver's property sheets: the settings of documents, and the properties of the printer.

#include "config/description_file.h"
#include "config/store/printer_access.h"
#include "controller/facade/settings_controller.h"
#include "driver/devmode/devmode_merge.h"
#include "driver/devmode/devmode_validate.h"
#include "entry/page_table.h"
#include "pal/guard.h"

namespace {

// Also the result that Guarded gives when an exception ends one of the two exports.
constexpr LONG kRefused = -1;

LONG OpenDocumentSheet(DOCUMENTPROPERTYHEADER& request, PROPSHEETUI_INFO& sheet) {
    // The buffer must hold the private part too, not just a DEVMODEW. The size needed goes back in
    // cbOut.
    if (request.cbOut && request.cbOut < sizeof(DriverDevmode)) {
        request.cbOut = sizeof(DriverDevmode);
        return kRefused;
    }
    FileWaits opening;
    const FileWaitsInUse waits(opening);
    const SharedConfiguration configuration = OwnedConfiguration(ConfigCreate(request.hPrinter, ConfigModeSheets));
    if (!configuration) return kRefused;
    // The sheet works directly in the caller's buffer, which is why CloseSheet has to put the
    // saved settings back there.
    DriverDevmode& settings = *reinterpret_cast<DriverDevmode*>(request.pdmOut);
    settings = DevmodeAcceptInput(*configuration, request.pdmIn);

    OwnedSheetContext context(SheetCreateContext(configuration, settings));
    if (!context) return kRefused;
    SetFieldText(context->printerName, ViewOf(request.pszPrinterName));
    const PrinterWriteAccess access = TestPrinterDataWriteAccess(request.hPrinter, request.fMode);
    context->accessGranted = access.granted;
    context->accessDenied = !access.granted;
    context->printerDataReadOnly = !access.printerDataWritable;
    context->noPermission = (request.fMode & DM_NOPERMISSION) != 0;
    context->controller = std::make_shared<ControllerHolder>();
    // In use only until this function returns; the context keeps the controller itself for the
    // time that the sheet is open.
    const ControllerInUse controller(context->controller.get());
    UiStartControllerForSheet(*configuration, settings, access);
    context->opening = opening;  // it goes on with the first page
    return SheetAddPages(std::move(context), sheet, kDriverPages);
}

LONG OpenDeviceSheet(const DEVICEPROPERTYHEADER& request, PROPSHEETUI_INFO& sheet) {
    FileWaits opening;
    const FileWaitsInUse waits(opening);
    const SharedConfiguration configuration = OwnedConfiguration(ConfigCreate(request.hPrinter, ConfigModeSheets));
    if (!configuration) return kRefused;
    // On the heap, because the sheet outlives this function and there is no caller's buffer to
    // work in. Moving the pointer into the context later doesn't move the settings, so the
    // reference that SheetCreateContext got stays good.
    auto settings = std::make_unique<DriverDevmode>(DevmodeReadPrinterDefault(*configuration));

    OwnedSheetContext context(SheetCreateContext(configuration, *settings));
    if (!context) return kRefused;
    context->ownDevmode = std::move(settings);
    SetFieldText(context->printerName, ViewOf(request.pszPrinterName));
    context->isDeviceSheet = true;
    context->accessDenied = !TestPrinterDataWriteAccess(request.hPrinter, 0).granted;
    return SheetAddPages(std::move(context), sheet, kDriverPages);
}

// After Cancel the caller still goes on with what was applied before, and finds it in its own settings.
void CloseSheet(PROPSHEETUI_INFO& sheet) {
    // The exchange takes the context out of the sheet, so it is freed once and a second call finds
    // nothing. It is also null when opening was refused.
    const OwnedSheetContext context(reinterpret_cast<SheetContext*>(std::exchange(sheet.UserData, 0)));
    if (!context) return;
    *context->devmode = context->savedDevmode;
    SyncDescriptionFileCopies(context->hPrinter);
}

LONG ServeDocumentSheet(DOCUMENTPROPERTYHEADER& request, PROPSHEETUI_INFO& sheet) {
    LONG result = 1;
    switch (sheet.Reason) {
        case PROPSHEETUI_REASON_INIT:
            result = OpenDocumentSheet(request, sheet);
            break;
        case PROPSHEETUI_REASON_DESTROY:
            CloseSheet(sheet);
            break;
        case PROPSHEETUI_REASON_SET_RESULT:
            // Returns before sheet.Result is written, so this reason leaves the result there
            // untouched.
            return result;
    }
    sheet.Result = result;
    return result;
}

}  // namespace

// Without a sheet, the settings are merged and nothing is shown.
LONG WINAPI DrvDocumentPropertySheets(PPROPSHEETUI_INFO sheet, LPARAM parameter) {
    return Guarded(kRefused, [&]() -> LONG {
        // With a sheet the request comes from lParamInit, because the meaning of the parameter
        // changes with the reason. Without one, the parameter is the request.
        auto* const request = reinterpret_cast<DOCUMENTPROPERTYHEADER*>(sheet ? sheet->lParamInit : parameter);
        if (!request) return kRefused;
        // No mode or no output buffer makes this a question for the size, answered both in cbOut
        // and as the result.
        if (!request->fMode || !request->pdmOut) {
            request->cbOut = sizeof(DriverDevmode);
            return request->cbOut;
        }
        if (!sheet) return DevmodeMerge(*request);
        // Without DM_PROMPT no page is added, and the answer is 1.
        return (request->fMode & DM_PROMPT) ? ServeDocumentSheet(*request, *sheet) : 1;
    });
}

LONG WINAPI DrvDevicePropertySheets(PPROPSHEETUI_INFO sheet, LPARAM parameter) {
    return Guarded(kRefused, [&]() -> LONG {
        if (!sheet) return kRefused;
        if (sheet->Reason == PROPSHEETUI_REASON_DESTROY) CloseSheet(*sheet);
        // Only INIT goes on to read the parameter as a request; every other reason, DESTROY
        // included, is answered with 1.
        if (sheet->Reason != PROPSHEETUI_REASON_INIT) return 1;
        const auto* const request = reinterpret_cast<const DEVICEPROPERTYHEADER*>(parameter);
        return request ? OpenDeviceSheet(*request, *sheet) : kRefused;
    });
}
