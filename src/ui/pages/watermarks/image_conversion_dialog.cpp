/*
 * Runs one conversion on a worker thread behind a modal dialog. The initialisation completes the
 * caller's ImageConversion and posts the start message; Start then creates the thread, which posts
 * its result back, and Finish ends the dialog with it. The two threads share that structure, which
 * must be complete before the worker starts. The Worker in the dialog's state waits for the thread
 * before closing its handle.
 */
#include "ui/pages/watermarks/image_conversion_dialog.h"

#include "ids/image_conversion.h"
#include "ids/page_texts.h"
#include "pal/guard.h"
#include "pal/owners.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/routing.h"

namespace {

constexpr UINT kStartMessage = WM_APP;
constexpr UINT kDoneMessage = WM_APP + 1;  // wParam: whether the image was converted
constexpr DWORD kPause = 2000;             // milliseconds, so that the dialog can be read

// The thread runs this module's code on the caller's data: both must outlive it, however the dialog ends.
struct WorkerTraits {
    using Handle = HANDLE;
    static Handle none() { return nullptr; }
    static void close(Handle thread) {
        // This cannot deadlock on the worker's last message, because that is posted and needs no
        // answer from the waiting thread.
        WaitForSingleObject(thread, INFINITE);
        CloseHandle(thread);
    }
};
using Worker = Owner<WorkerTraits>;

bool Convert(const ImageConversion& conversion) {
    switch (conversion.mode) {
        case ConversionMode::toBmp:
            return ConvertImageToBmp(conversion.source, conversion.destination, conversion.converter) ==
                   BmpConversion::written;
        case ConversionMode::toPng:
            return EncodeBitmapAsPng(conversion.source, conversion.destination, conversion.resolution) == S_OK;
    }
    // Reached only with a mode outside the enumeration, which counts as a failure.
    return false;
}

DWORD WINAPI BmpConvertThread(LPVOID parameter) {
    const auto& conversion = *static_cast<const ImageConversion*>(parameter);
    // An exception that left a thread function would end the whole process.
    const bool converted = Guarded(false, [&] { return Convert(conversion); });
    // Posted because the dialog's thread may still be in Pause, where it handles no messages; the
    // result waits in the queue until then.
    PostMessageW(conversion.dialog, kDoneMessage, converted, 0);
    return converted;
}

void Finish(Dialog dialog, bool converted) {
    if (!converted)
        MessageBoxW(dialog, dialog.string(IDS_CONVERSION_FAILED).c_str(),
                    dialog.plainString(IDS_CONVERSION_TITLE).c_str(), MB_OK | MB_ICONERROR | MB_SETFOREGROUND);
    dialog.end(converted);
}

void Pause(Dialog dialog) {
    // Windows shows a dialog when its queue first runs empty, and by then this one may have ended.
    ShowWindow(dialog, SW_SHOW);
    // Paints at once, as no WM_PAINT is fetched during the wait.
    UpdateWindow(dialog);
    if (const HANDLE event = CreateEventW(nullptr, FALSE, FALSE, nullptr)) {
        // Nothing signals this event, so the wait lasts the full time. The worker is converting
        // meanwhile.
        WaitForSingleObject(event, kPause);
        CloseHandle(event);
    }
}

void Start(Dialog dialog) {
    Worker& worker = dialog.state<Worker>();
    worker.reset(CreateThread(nullptr, 0, BmpConvertThread, &dialog.argument<ImageConversion>(), 0, nullptr));
    if (worker)
        Pause(dialog);
    else
        Finish(dialog, false);
}

void BmpConvertDialogInit(Dialog dialog) {
    ImageConversion& conversion = dialog.argument<ImageConversion>();
    conversion.dialog = dialog;
    conversion.converter =
        reinterpret_cast<BitmapConverter>(reinterpret_cast<void*>(dialog.sheet().pfnConvertBitmapSource));
    dialog.setTitle(IDS_CONVERSION_TITLE);
    dialog.setTexts({{IDC_CONVERSION_TEXT, IDS_CONVERSION_RUNNING}, {IDC_CONVERSION_CLOSE, IDS_BUTTON_CLOSE}});
    dialog.enable({IDC_CONVERSION_CLOSE}, false);
    UiCenterWindowInParent(dialog, kCentered, DialogTop::highest);
    // Start blocks for two seconds, so it is put off until the initialisation has returned.
    if (!PostMessageW(dialog, kStartMessage, 0, 0)) Finish(dialog, false);
}

bool BmpConvertDialogMessage(Dialog dialog, UINT message, WPARAM wParam, LPARAM) {
    if (message == kStartMessage)
        Start(dialog);
    else if (message == kDoneMessage)
        Finish(dialog, wParam != 0);
    else
        return false;
    return true;
}

}  // namespace

INT_PTR CALLBACK BmpConvertDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr DialogRouting routing = {
        .onInit = BmpConvertDialogInit, .onMessage = BmpConvertDialogMessage, .hasHelp = false};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}
