/*
 * Puts a resource library on the simulated machine and shows its gallery template, either as a
 * modal dialog or as the pages of a sheet. Both ways use the same dialog procedure, which fills
 * the controls with sample content on WM_INITDIALOG and draws the preview on WM_PAINT. Opening
 * either one first cancels what the user object still has open. Tests then spoil single controls
 * by id and look at the result.
 */
#include "platform/gallery/gallery.h"

#include <commctrl.h>

#include "platform/paper.h"
#include "propertysheets/sheet_window.h"
#include "testing/driver_files.h"
#include "windows/dialogs/dialog.h"

using namespace platform;

namespace {

LRESULT Send(HWND page, int id, UINT message, WPARAM wParam, const void* pointer = nullptr) {
    return SendDlgItemMessageW(page, id, message, wParam, reinterpret_cast<LPARAM>(pointer));
}

void FillSummary(HWND page) {
    constexpr int kWidths[] = {70, 170, 60};
    // The first row holds the column titles, so item i shows rows[i + 1]. The strings are not
    // const because pszText is a pointer to writable text.
    std::u16string rows[][3] = {{u"Pages", u"Exception", u"Sheets"},
                                {u"1", u"Front cover on Blue 160", u"1"},
                                {u"5-12", u"Stapled subset", u"4"},
                                {u"13", u"Tab inserted before", u"1"},
                                {u"14-40", u"One side", u"27"}};
    for (int i = 0; i < 3; ++i) {
        LVCOLUMNW column = {};
        column.mask = LVCF_TEXT | LVCF_WIDTH | LVCF_FMT;
        column.fmt = i == 2 ? LVCFMT_RIGHT : LVCFMT_LEFT;
        column.cx = kWidths[i];
        column.pszText = rows[0][i].data();
        Send(page, IDC_GALLERY_SUMMARY, LVM_INSERTCOLUMNW, i, &column);
    }
    for (LVITEMW item = {}; item.iItem < 4; ++item.iItem) {
        item.mask = LVIF_STATE;
        item.state = item.stateMask = item.iItem == 1 ? LVIS_SELECTED : 0;
        // The same LVITEMW serves all rows. The loop below leaves iSubItem at 3, and an item can
        // only be inserted with subitem 0. The item goes in without text; its first cell is then
        // set like the other two.
        item.iSubItem = 0;
        Send(page, IDC_GALLERY_SUMMARY, LVM_INSERTITEMW, 0, &item);
        for (; item.iSubItem < 3; ++item.iSubItem) {
            item.pszText = rows[item.iItem + 1][item.iSubItem].data();
            Send(page, IDC_GALLERY_SUMMARY, LVM_SETITEMTEXTW, item.iItem, &item);
        }
    }
    // A wParam of 0 means that every style in lParam is applied. These are flags and not a
    // pointer, so Send does not suit them.
    SendDlgItemMessageW(page, IDC_GALLERY_SUMMARY, LVM_SETEXTENDEDLISTVIEWSTYLE, 0,
                        LVS_EX_GRIDLINES | LVS_EX_FULLROWSELECT);
}

void Fill(HWND page) {
    SetDlgItemTextW(page, IDC_GALLERY_COPIES, u"250");
    SetDlgItemTextW(page, IDC_GALLERY_CATALOGUE, u"C:\\Print shop\\Media\\Autumn.cat");
    SetDlgItemTextW(page, IDC_GALLERY_NOTE, u"Pack in boxes of 50 and call the customer, R&D, when they are ready.");
    for (const char16_t* medium : {u"Plain 80", u"Coated 135, white, A4"})
        Send(page, IDC_GALLERY_MEDIUM, CB_ADDSTRING, 0, medium);
    Send(page, IDC_GALLERY_MEDIUM, CB_SETCURSEL, 1);
    Send(page, IDC_GALLERY_TRAY, CB_ADDSTRING, 0, u"Chosen by the printer");
    Send(page, IDC_GALLERY_TRAY, CB_SETCURSEL, 0);
    // A tab parts the range from its remark. Index 2 is "5-12", the same range that FillSummary
    // selects in the list view.
    for (const char16_t* range : {u"1\tcover", u"2-4\tpreface", u"5-12\tsubset", u"13\ttab", u"14-40", u"41-60", u"61"})
        Send(page, IDC_GALLERY_RANGES, LB_ADDSTRING, 0, range);
    Send(page, IDC_GALLERY_RANGES, LB_SETCURSEL, 2);
    FillSummary(page);

    for (int id : {IDC_GALLERY_COLLATE, IDC_GALLERY_TRIM, IDC_GALLERY_TWO_SIDES})
        CheckDlgButton(page, id, TRUE);
    // The three buttons borrow the icon of the static control; BM_SETIMAGE neither copies it nor
    // takes it over.
    const auto icon = reinterpret_cast<HICON>(Send(page, IDC_GALLERY_ICON, STM_GETICON, 0));
    for (int id : {IDC_GALLERY_STAPLE, IDC_GALLERY_NO_STAPLE, IDC_GALLERY_STITCH})
        Send(page, id, BM_SETIMAGE, IMAGE_ICON, icon);
    Send(page, IDC_GALLERY_STAPLE, BM_SETSTATE, TRUE);
    // The range has to come first, because a position is held within the current range and 60
    // would not survive an empty one.
    SetScrollRange(GetDlgItem(page, IDC_GALLERY_SCALE), SB_CTL, 0, 100, TRUE);
    SetScrollPos(GetDlgItem(page, IDC_GALLERY_SCALE), SB_CTL, 60, TRUE);
}

// A sheet with a watermark.
void Paint(HWND page) {
    PAINTSTRUCT paint;
    // BeginPaint also validates the update region; without it WM_PAINT would be sent again and
    // again.
    const HDC context = BeginPaint(page, &paint);
    const RECT area = PlaceOf(page, IDC_GALLERY_PREVIEW);
    const POINT centre = {(area.left + area.right) / 2, (area.top + area.bottom) / 2};
    Rectangle(context, centre.x - 40, centre.y - 56, centre.x + 40, centre.y + 56);
    const HFONT font = Arial(-26, 450);
    const HGDIOBJ before = SelectObject(context, font);
    SetBkMode(context, TRANSPARENT);
    SetTextColor(context, kRed);
    SetTextAlign(context, TA_CENTER | TA_BASELINE);
    TextOutW(context, centre.x + 6, centre.y + 6, u"Proof", 5);
    // Selecting the earlier font returns ours, which may be deleted only once the context no
    // longer uses it.
    DeleteObject(SelectObject(context, before));
    EndPaint(page, &paint);
}

// TRUE for WM_INITDIALOG leaves the first focus to the dialog manager, and TRUE for WM_PAINT keeps
// it from handling the message as well.
INT_PTR CALLBACK GalleryProc(HWND page, UINT message, WPARAM wParam, LPARAM) {
    if (message == WM_INITDIALOG) Fill(page);
    if (message == WM_PAINT) Paint(page);
    if (message == WM_COMMAND && wParam == IDCANCEL) EndDialog(page, IDCANCEL);
    return message == WM_INITDIALOG || message == WM_PAINT;
}

}  // namespace

// Runs while the member library is being initialised. It therefore needs machine to be declared
// before library, and it is static because the fixture is not yet complete.
const char* GalleryTest::install(Machine& machine) {
    machine.write("C:\\gallery.dll", contentOf(builtDriver().parent_path() / "bin" / "gallery_resources.dll"));
    return "C:\\gallery.dll";
}

HWND GalleryTest::open() {
    DialogTemplate gallery = loadDialogTemplate(library.handle(), MAKEINTRESOURCEW(IDD_GALLERY)).value();
    // Replaces the style from the template, so that the page stands as a captioned window of its
    // own.
    gallery.style = WS_POPUP | WS_CAPTION | WS_SYSMENU;
    user.cancelAll().run([gallery] { runModalDialog(gallery, nullptr, GalleryProc, 0); }).in("Gallery");
    SetFocus(nullptr);
    return user.window();
}

void GalleryTest::openSheet(std::vector<const char16_t*> titles) {
    PROPSHEETPAGEW page = {};
    page.dwFlags = PSP_USETITLE;
    page.hInstance = library.handle();
    page.pszTemplate = MAKEINTRESOURCEW(IDD_GALLERY);
    page.pfnDlgProc = GalleryProc;
    // The window stays open after this method returns, so the lambda holds copies of page and
    // titles. The title texts themselves are only pointed to and must live longer than the sheet.
    user.cancelAll().run([=] {
        std::vector<std::unique_ptr<SheetPage>> pages;
        for (const char16_t* title : titles)
            pages.push_back(std::make_unique<SheetPage>(SheetPage{page, title}));
        runSheetWindow(u"Press 7 Printing Preferences", pages);
    });
}

void Move(HWND dialog, int id, int x, int y, int width, int height) {
    // A width of 0 keeps the whole size, whatever the height is; to change the height alone, pass
    // the present width too. The z-order stays, and with it the tab order.
    SetWindowPos(GetDlgItem(dialog, id), nullptr, x, y, width, height, SWP_NOZORDER | (width ? 0 : SWP_NOSIZE));
}

RECT PlaceOf(HWND dialog, int id) { return windowOf(GetDlgItem(dialog, id))->rectangle; }
