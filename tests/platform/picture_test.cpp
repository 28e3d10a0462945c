#include "pictures/picture.h"

#include <commctrl.h>

#include "drawing/printed.h"
#include "files/path.h"
#include "platform/gallery.h"
#include "platform/paper.h"
#include "windows/dialogs/dialog.h"

using namespace platform;

namespace {

using Picture = GalleryTest;

// The smallest rectangle around the pixels that differ.
RECT Difference(const Image& first, const Image& second) {
    RECT box = {INT32_MAX, INT32_MAX, 0, 0};
    for (int y = 0; y < first.height(); ++y) {
        const std::span<Pixel> row = first.row(y), other = second.row(y);
        if (std::ranges::equal(row, other)) continue;
        for (int x = 0; x < first.width(); ++x)
            if (row[x] != other[x]) box = {std::min(box.left, x), std::min(box.top, y), std::max(box.right, x + 1), y + 1};
    }
    return box.right ? box : RECT{};
}

RECT PlaceInPicture(HWND dialog, int id) {
    const RECT place = PlaceOf(dialog, id), client = windowOf(dialog)->clientArea();
    return {place.left + client.left, place.top + client.top, place.right + client.left, place.bottom + client.top};
}

int Count(const Image& image, const RECT& area, COLORREF colour) {
    const int scale = image.scale();
    int count = 0;
    for (int y = area.top * scale; y < area.bottom * scale; ++y)
        count += std::ranges::count(image.row(y).subspan(area.left * scale, widthOf(area) * scale), pixelOf(colour));
    return count;
}

template <UINT message, WPARAM wParam>
void Send(HWND control) {
    SendMessageW(control, message, wParam, 0);
}

void Disable(HWND control) { EnableWindow(control, FALSE); }
void Focus(HWND control) { SetFocus(control); }
void Retitle(HWND control) { SetWindowTextW(control, u"7"); }

}  // namespace

TEST_F(Picture, ShowsEveryChangeOfAControlInItsPlaceAndNowhereElse) {
    const std::pair<int, std::vector<void (*)(HWND)>> cases[] = {
        {IDC_GALLERY_COPIES_LABEL, {Retitle, Disable}},
        {IDC_GALLERY_COPIES, {Retitle, Focus, Disable}},
        {IDC_GALLERY_COPIES_SPIN, {Disable}},
        {IDC_GALLERY_SCALE, {[](HWND bar) { SetScrollPos(bar, SB_CTL, 100, TRUE); }}},
        {IDC_GALLERY_JOG, {Send<BM_SETCHECK, TRUE>, Focus, Disable}},
        {IDC_GALLERY_ONE_SIDE, {Send<BM_SETCHECK, TRUE>, Disable}},
        {IDC_GALLERY_SAVE, {Send<BM_SETSTYLE, BS_DEFPUSHBUTTON>, Focus, Disable}},
        {IDC_GALLERY_NO_STAPLE, {Send<BM_SETSTATE, TRUE>, Send<BM_SETIMAGE, IMAGE_ICON>}},
        {IDC_GALLERY_ICON, {Send<STM_SETICON, 0>}},
        {IDC_GALLERY_MEDIUM, {Send<CB_SETCURSEL, 0>, Focus, Disable}},
        {IDC_GALLERY_RANGES, {Send<LB_SETCURSEL, 0>, Send<LB_SETCURSEL, 6>, Focus, Disable}},
        {IDC_GALLERY_SUMMARY, {Send<LVM_DELETEITEM, 3>, Send<LVM_DELETECOLUMN, 2>, Send<LVM_SETEXTENDEDLISTVIEWSTYLE, 0>}},
        {IDC_GALLERY_NOTE, {Retitle, [](HWND edit) { ShowWindow(edit, SW_HIDE); }}},
    };
    for (const auto& [id, changes] : cases) {
        const HWND dialog = open();
        SetFocus(nullptr);
        Image before = pictureOf(dialog);
        for (size_t step = 0; step < changes.size(); ++step) {
            SCOPED_TRACE(testing::Message() << "control " << id << ", change " << step);
            changes[step](GetDlgItem(dialog, id));
            const Image after = pictureOf(dialog);
            const RECT changed = Difference(before, after), inside = intersection(changed, PlaceInPicture(dialog, id));
            EXPECT_GT(widthOf(changed), 0);
            EXPECT_EQ(widthOf(inside) * heightOf(inside), widthOf(changed) * heightOf(changed));
            before = after;
        }
    }
}

TEST_F(Picture, HidesTheMarkOfAnAccessKeyButNotAnAmpersandInData) {
    const HWND dialog = open();
    const auto looksAlike = [&](int id) {
        SetDlgItemTextW(dialog, id, u"R&D");
        const Image marked = pictureOf(dialog);
        SetDlgItemTextW(dialog, id, u"RD");
        return widthOf(Difference(marked, pictureOf(dialog))) == 0;
    };
    EXPECT_TRUE(looksAlike(IDC_GALLERY_COPIES_LABEL));
    EXPECT_TRUE(looksAlike(IDC_GALLERY_SAVE));
    EXPECT_FALSE(looksAlike(IDC_GALLERY_CATALOGUE));
}

TEST_F(Picture, ShowsWhatThePagePaintsAndOnAScaledDisplayShowsItFiner) {
    const RECT preview = PlaceInPicture(open(), IDC_GALLERY_PREVIEW);
    const int red = Count(pictureOf(open()), preview, kRed);
    EXPECT_GT(red, 50);
    EXPECT_EQ(Count(pictureOf(open(), 2), preview, kRed), 4 * red);
    setDisplayScale(2);
    EXPECT_GT(Count(pictureOf(open(), 2), preview, kRed), 5 * red) << "fewer pixels are blurred edge";
}

TEST_F(Picture, IsSavedAsPngOfTheWholeWindow) {
    const HWND dialog = open();
    savePicture(GetDlgItem(dialog, IDC_GALLERY_SAVE), realPath(u"C:\\").path / "Pictures" / "gallery.png", 2);
    const std::string file = machine.read("C:\\Pictures\\gallery.png");
    const Image read = Image::fromPng(std::as_bytes(std::span(file)));
    ASSERT_EQ(read.width(), 2 * windowOf(dialog)->width());
    EXPECT_TRUE(std::ranges::equal(read.row(150), pictureOf(dialog, 2).row(150)));
    EXPECT_THROW(savePicture(nullptr, realPath(u"C:\\").path / "none.png"), std::runtime_error);
}

TEST_F(Picture, ADialogThatWasPaintedAndPicturedLeavesNoDrawingObject) {
    const int before = machine.drawingObjects();
    const HWND dialog = open();
    EXPECT_TRUE(pictureOf(dialog));
    destroyWindow(dialog);
    EXPECT_EQ(machine.drawingObjects(), before);
}
