/*
 * Exercises layoutFaults, which describes each fault of a dialog in a line of its own and gives an
 * empty text for a sound one. The gallery is opened and spoiled in one place at a time, while
 * FaultsOf builds small dialogs for the rules about wrapping and labels. Sheets and message boxes
 * are checked through the user object, which looks at the window that is open. The remaining cases
 * cover template ids and list cells at tab stops.
 */
#include "testing/layout.h"

#include <commctrl.h>

#include "pictures/contents.h"
#include "platform/gallery/gallery.h"
#include "windows/dialogs/dialog.h"

using namespace platform;

namespace {

using Layout = GalleryTest;

void Add(HWND dialog, int id, UINT message, const char16_t* text) {
    SendDlgItemMessageW(dialog, id, message, 0, reinterpret_cast<LPARAM>(text));
}

// The order of controls matters, since it is the order in which the dialog creates them. The ids
// in unlabelled may go without a label. The faults are collected before the dialog is destroyed,
// so no window is left for the next call.
std::string FaultsOf(std::vector<ControlTemplate> controls, const std::set<int>& unlabelled = {}) {
    const HWND dialog = createDialog({u"Test", {0, 0, 200, 100}, std::move(controls)}, nullptr, nullptr)->handle;
    const std::string faults = layoutFaults(dialog, unlabelled);
    destroyWindow(dialog);
    return faults;
}

}  // namespace

TEST_F(Layout, OfTheGalleryIsSoundUntilSomethingIsSpoiled) {
    // Each spoiler is a lambda without captures, as it has to convert to a plain function pointer.
    // A fault starts with the id of the control, which is -1 for the group box. "Hidden" lies over
    // "Delete" from the start but counts only once it is shown. In the list box only "10000-20000"
    // is reported, because the tab ends that cell. Emptying the label of the copies gives two
    // faults: the label is empty, and field 701 has lost its label.
    const std::pair<void (*)(HWND), const char*> cases[] = {
        {[](HWND) {}, ""},
        {[](HWND page) { Move(page, IDC_GALLERY_DELETE, 410, 351); }, "720 \"Delete\" is outside its dialog\n"},
        {[](HWND page) { ShowWindow(GetDlgItem(page, IDC_GALLERY_HIDDEN), SW_SHOW); },
         "720 \"Delete\" overlaps 722 \"Hidden\"\n"},
        {[](HWND page) { Move(page, IDC_GALLERY_JOG, 270, 33); }, "-1 \"Job\" overlaps 707 \"Jog\"\n"},
        {[](HWND page) { Move(page, IDC_GALLERY_JOG, 21, 14); }, "-1 \"Job\" overlaps 707 \"Jog\"\n"},  // its title
        {[](HWND page) { SetDlgItemTextW(page, IDC_GALLERY_JOG, u"Jog each set"); },
         "707 \"Jog each set\" is cut off\n"},
        {[](HWND page) { SetDlgItemTextW(page, IDC_GALLERY_SAVE, u"Save as template"); },
         "719 \"Save as template\" is cut off\n"},
        {[](HWND page) { SetDlgItemTextW(page, IDC_GALLERY_COPIES, u"99999999"); }, "701 cuts off \"99999999\"\n"},
        {[](HWND page) { SetDlgItemTextW(page, IDC_GALLERY_CATALOGUE, std::u16string(99, 'x').c_str()); },
         ""},  // scrolls
        {[](HWND page) {
             // The new entry is not the selected one, so entries of the list are measured even
             // when the closed box does not show them.
             Add(page, IDC_GALLERY_MEDIUM, CB_ADDSTRING, u"Coated 135, white, A4, punched and precollated");
         },
         "703 cuts off \"Coated 135, white, A4, punched and precollated\"\n"},
        {[](HWND page) { Add(page, IDC_GALLERY_RANGES, LB_ADDSTRING, u"10000-20000\ttab"); },
         "714 cuts off \"10000-20000\"\n"},
        {[](HWND page) { Move(page, IDC_GALLERY_SUMMARY, 141, 247, 280, 88); }, "715 cuts off \"Sheets\"\n"},
        {[](HWND page) { Move(page, IDC_GALLERY_STAPLE, 126, 179, 34, 34); }, "711 cuts off its icon\n"},
        {[](HWND page) {
             // "&&" shows one ampersand and is no access key, so the key of "&& &Q" is Q. It
             // clashes with "&q" because case does not matter.
             SetDlgItemTextW(page, IDC_GALLERY_SAVE, u"&& &Q");
             SetDlgItemTextW(page, IDC_GALLERY_DELETE, u"&q");
         },
         "719 \"& Q\" has the access key of 720 \"q\"\n"},
        {[](HWND page) { SetDlgItemTextW(page, IDC_GALLERY_SAVE, u" "); }, "719 \" \" is empty\n"},
        {[](HWND page) { SendDlgItemMessageW(page, IDC_GALLERY_STAPLE, BM_SETIMAGE, IMAGE_ICON, 0); },
         "711 is empty\n"},
        {[](HWND page) { SetDlgItemTextW(page, IDC_GALLERY_COPIES_LABEL, u""); }, "723 is empty\n701 has no label\n"},
    };
    for (const auto& [spoil, expected] : cases) {
        // A fresh page for each case, so that the faults do not add up.
        const HWND page = open();
        spoil(page);
        EXPECT_EQ(layoutFaults(page), expected);
    }
    EXPECT_NE(layoutFaults(nullptr), "");
}

TEST_F(Layout, OfASheetIsThatOfItsFrameAndOfThePageThatShows) {
    openSheet({u"Job", u"WWW and MMM"});
    EXPECT_EQ(user.layoutFaults(), "");
    SetDlgItemTextW(user.pageWindow(), IDC_GALLERY_SAVE, u"");
    EXPECT_EQ(user.layoutFaults(), "719 is empty\n");
    // The same set of ids also excuses a button whose text is empty.
    EXPECT_EQ(user.layoutFaults({IDC_GALLERY_SAVE}), "");
    // Page 1 is the second one. It has controls of its own, so the emptied button of the first
    // page does not show here.
    EXPECT_EQ(user.open(1).layoutFaults(), "");
}

TEST_F(Layout, OfAMessageBoxFitsItsText) {
    std::u16string text = u"No.";
    for (UINT icon : {0u, MB_ICONERROR, MB_ICONQUESTION, MB_ICONWARNING, MB_ICONINFORMATION}) {
        // The lambda refers to text itself, so the box has to be answered before text grows for
        // the next round.
        user.run([&] { MessageBoxW(nullptr, text.c_str(), u"Conflict", MB_YESNOCANCEL | icon); }).in("Conflict");
        EXPECT_EQ(user.layoutFaults(), "");
        user.answer("No");
        text += u" Separator sheets need collated copies, and so do WWW & MMM.\n";
    }
}

TEST_F(Layout, ALabelWrapsWhereItHasTheLines) {
    const std::u16string text = u"Pages on another medium";
    // A line of text takes 8 dialog units, so a height of 16 holds the two lines needed here and
    // 15 does not. With an ellipsis one line is enough, because the shortening is intended.
    EXPECT_EQ(FaultsOf({labelAt({7, 7, 60, 16}, text)}), "");
    EXPECT_EQ(FaultsOf({labelAt({7, 7, 60, 8}, text, SS_ENDELLIPSIS)}), "");
    EXPECT_NE(FaultsOf({labelAt({7, 7, 60, 15}, text)}), "");
    EXPECT_NE(FaultsOf({labelAt({7, 7, 60, 16}, text, SS_LEFTNOWORDWRAP)}), "");
    EXPECT_NE(FaultsOf({labelAt({7, 7, 20, 64}, text)}), "") << "a word is not broken";
}

TEST_F(Layout, AFieldHasItsLabelBeforeItOnTheLeftOrAbove) {
    // The field covers 60 to 110 across and 40 to 53 down. The label on the left ends at 27; the
    // one above ends at 38, just over the field.
    const ControlTemplate field = editAt({60, 40, 50, 13}, 1, u"");
    const ControlTemplate left = labelAt({7, 42, 20, 8}, u"Top:");
    EXPECT_EQ(FaultsOf({left, field}), "");
    EXPECT_EQ(FaultsOf({labelAt({60, 30, 20, 8}, u"Top:"), field}), "");
    EXPECT_EQ(FaultsOf({buttonAt({7, 42, 40, 10}, 2, u"Top", BS_AUTOCHECKBOX), field}), "");
    EXPECT_EQ(FaultsOf({buttonAt({53, 29, 70, 30}, 2, u"Top", BS_GROUPBOX), field}), "");
    EXPECT_EQ(FaultsOf({field}, {1}), "");

    // In turn: the label comes after its field in the template; it ends at 15, too far above 40;
    // it stands to the right, from 114; or another field lies between and takes the label for
    // itself.
    EXPECT_EQ(FaultsOf({field, left}), "1 has no label\n");
    EXPECT_EQ(FaultsOf({labelAt({60, 7, 20, 8}, u"Top:"), field}), "1 has no label\n");
    EXPECT_EQ(FaultsOf({labelAt({114, 42, 20, 8}, u"mm"), field}), "1 has no label\n");
    EXPECT_EQ(FaultsOf({left, editAt({30, 40, 26, 13}, 2, u""), field}), "1 has no label\n");
}

TEST_F(Layout, TheTemplatesOfALibraryAreListed) {
    EXPECT_EQ(dialogTemplates(library.handle()), std::set{IDD_GALLERY});
    // The id stays with the window although open() changes the style of the template before using
    // it.
    EXPECT_EQ(windowOf(open())->dialog.templateId, IDD_GALLERY);
}

TEST_F(Layout, OfAListThatScrollsSidewaysLetsALongCellRunOnToALaterTabStop) {
    const HWND page = open();
    const auto list = windowOf(GetDlgItem(page, IDC_GALLERY_RANGES));
    // The style is set directly in the window object. Without it the same entry is reported as cut
    // off, as the spoiled gallery shows.
    list->style |= WS_HSCROLL;
    Add(page, IDC_GALLERY_RANGES, LB_ADDSTRING, u"10000-20000\ttab");
    const std::vector<ShownText> cells = contentsOf(*list).texts;
    // The entry was added last, so its two cells are the last texts: the range, then "tab". The
    // second has to start to the right of where the first one ends.
    const ShownText& range = cells[cells.size() - 2];
    EXPECT_GT(cells.back().area.left, range.area.left + range.layout().extent().cx);
    EXPECT_EQ(layoutFaults(page), "");
}
