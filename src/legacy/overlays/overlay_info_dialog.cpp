/*
 * Shows the properties of one overlay in a modal dialog, with its picture if the caller asks for
 * it. ShowOverlayInfo hands an OverlayInfo from its own stack to the dialog, and both init and
 * paint read it back as the dialog's argument. Init fills in the values and makes room for the
 * picture, and paint draws it from its file path.
 */
#include "legacy/overlays/overlay_info_dialog.h"

#include "config/config_papers.h"
#include "drawing/geometry.h"
#include "ids/header_footer_page.h"
#include "ui/framework/controls/Painting.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/routing.h"
#include "ui/pages/previews/fitted_bitmaps.h"

namespace {

// Holds a reference, so the entry must stay in the sheet's overlays while the dialog is open.
struct OverlayInfo {
    const OverlayFileEntry& overlay;
    bool withPicture;
};

void ShowValues(Dialog dialog, const OverlayFileEntry& overlay) {
    dialog[IDC_OVERLAY_INFO_NAME].setText(FieldText(overlay.wcComment));
    dialog[IDC_OVERLAY_INFO_FILE].setText(FieldText(overlay.wcFileName));
    const WideText paper = ConfigGetPaperDisplayName(dialog.config(), overlay.usPaperId);  // may be a keyword
    dialog[IDC_OVERLAY_INFO_PAPER].setText(ResLoadKeywordString(*dialog.config().resources, paper));
    // Any value other than portrait is shown as landscape, and below, any other than colour as
    // monochrome.
    dialog.setText(IDC_OVERLAY_INFO_ORIENTATION,
                   overlay.usNumber2 == DMORIENT_PORTRAIT ? IDS_OVERLAY_PORTRAIT : IDS_OVERLAY_LANDSCAPE);
    dialog[IDC_OVERLAY_INFO_RESOLUTION].setNumber(static_cast<LONG>(overlay.ulNumber3));
    dialog.setText(IDC_OVERLAY_INFO_COLOR,
                   overlay.usNumber4 == DMCOLOR_COLOR ? IDS_OVERLAY_COLOR : IDS_OVERLAY_MONOCHROME);
}

void OverlayInfoDialogInit(Dialog dialog) {
    const OverlayInfo& info = dialog.argument<OverlayInfo>();
    dialog.setTitle(IDS_OVERLAY_INFO_TITLE);
    dialog.setOwnLabels({IDC_OVERLAY_INFO_NAME_LABEL, IDC_OVERLAY_INFO_FILE_LABEL, IDC_OVERLAY_INFO_PAPER_LABEL,
                         IDC_OVERLAY_INFO_ORIENTATION_LABEL, IDC_OVERLAY_INFO_RESOLUTION_LABEL,
                         IDC_OVERLAY_INFO_COLOR_LABEL});
    dialog.setOwnTexts({IDC_OVERLAY_INFO_CLOSE});
    ShowValues(dialog, info.overlay);
    if (info.withPicture) {
        // The dialog grows by the picture's height and the button moves down as far: with a height
        // of 200, both by 200.
        const LONG height = HeightOf(dialog[IDC_OVERLAY_INFO_PICTURE].bounds());
        dialog.growBy(height);
        dialog[IDC_OVERLAY_INFO_CLOSE].moveBy(0, height);
    }
    dialog[IDC_OVERLAY_INFO_CLOSE].focus();
    // Only now does the dialog have its final size, on which the centre depends.
    UiCenterWindowInParent(dialog, kCentered,
                           dialog.sheet().printerDataReadOnly ? DialogTop::raised : DialogTop::usual);
}

void OverlayInfoDialogPaint(Dialog dialog) {
    const OverlayInfo& info = dialog.argument<OverlayInfo>();
    const Painting painting(dialog);
    if (info.withPicture)
        PreviewDrawBitmapFile(dialog, painting.dc(), IDC_OVERLAY_INFO_PICTURE, FieldText(info.overlay.wcBitmapPath));
}

// IDCANCEL also comes from the Esc key and the close box of the title bar. Other commands are
// reported as not handled.
bool OverlayInfoDialogCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    const bool closes = LOWORD(wParam) == IDC_OVERLAY_INFO_CLOSE || LOWORD(wParam) == IDCANCEL;
    if (closes) dialog.end(-1);
    return closes;
}

INT_PTR CALLBACK OverlayInfoDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr DialogRouting routing = {
        .onInit = OverlayInfoDialogInit, .onCommand = OverlayInfoDialogCommand, .onPaint = OverlayInfoDialogPaint};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}

}  // namespace

// info may live on the stack because the call returns only when the modal dialog has ended.
void ShowOverlayInfo(Dialog page, const OverlayFileEntry& overlay, bool withPicture) {
    OverlayInfo info = {overlay, withPicture};
    RunModalDialog(page, IDD_OVERLAY_INFO, OverlayInfoDialogProc, &info);
}
