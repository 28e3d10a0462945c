/*
 * Checks pictures of dialogs, property sheets and message boxes by comparing their pixels. Most
 * tests open a window, take its picture with pictureOf, change something and take another.
 * Difference then tells where the two differ, and PlaceInPicture where a control lies in the same
 * coordinates. The last test also follows a picture into a PNG file and back, and counts the
 * drawing objects before and after.
 */
#include "pictures/picture.h"

#include <commctrl.h>

#include "drawing/printed.h"
#include "files/path.h"
#include "pictures/contents.h"
#include "platform/gallery/gallery.h"
#include "platform/paper.h"
#include "propertysheets/sheet_window.h"
#include "testing/steps.h"

using namespace platform;

namespace {

using Picture = GalleryTest;

// The smallest rectangle around the pixels that differ.
RECT Difference(const Image& first, const Image& second) {
    // Starts inside out, so that the first differing pixel sets all four sides. Rows are visited
    // downwards, so the bottom is simply the latest row plus one. Both images must have the same
    // size, as the loops go by the first.
    RECT box = {INT32_MAX, INT32_MAX, 0, 0};
    for (int y = 0; y < first.height(); ++y) {
        const std::span<Pixel> row = first.row(y), other = second.row(y);
        if (std::ranges::equal(row, other)) continue;
        for (int x = 0; x < first.width(); ++x)
            if (row[x] != other[x])
                box = {std::min(box.left, x), std::min(box.top, y), std::max(box.right, x + 1), y + 1};
    }
    // A pixel that differs makes right at least 1, so 0 means that there was none. The empty
    // rectangle then has width 0, where the initial box would give a negative one.
    return box.right ? box : RECT{};
}

// The picture covers the whole window with its frame, while PlaceOf counts from the client area;
// the corner of that area is therefore added to every side.
RECT PlaceInPicture(HWND dialog, int id) {
    const RECT place = PlaceOf(dialog, id), client = windowOf(dialog)->clientArea();
    return {place.left + client.left, place.top + client.top, place.right + client.left, place.bottom + client.top};
}

// The area is given unscaled: at scale 2, one of 10 by 5 is searched as 20 by 10 pixels. Only
// exact matches count, so blended pixels at an edge are left out.
int Count(const Image& image, const RECT& area, COLORREF colour) {
    const int scale = image.scale();
    int count = 0;
    for (int y = area.top * scale; y < area.bottom * scale; ++y)
        count += std::ranges::count(image.row(y).subspan(area.left * scale, widthOf(area) * scale), pixelOf(colour));
    return count;
}

// The message and its wParam are template arguments, so that each combination is a plain function
// that fits into the table of changes. lParam is 0 in all of them.
template <UINT message, WPARAM wParam>
void Send(HWND control) {
    SendMessageW(control, message, wParam, 0);
}

void Disable(HWND control) { EnableWindow(control, FALSE); }
void Focus(HWND control) { SetFocus(control); }
void Retitle(HWND control) { SetWindowTextW(control, u"7"); }

}  // namespace

TEST_F(Picture, ShowsEveryChangeOfAControlInItsPlaceAndNowhereElse) {
    // The changes of a row are applied in turn to one dialog and add up. Focus stands before
    // Disable, because a disabled window cannot take the focus.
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
        {IDC_GALLERY_SUMMARY,
         {Send<LVM_DELETEITEM, 3>, Send<LVM_DELETECOLUMN, 2>, Send<LVM_SETEXTENDEDLISTVIEWSTYLE, 0>}},
        {IDC_GALLERY_NOTE, {Retitle, [](HWND edit) { ShowWindow(edit, SW_HIDE); }}},
    };
    for (const auto& [id, changes] : cases) {
        const HWND dialog = open();
        Image before = pictureOf(dialog);
        for (size_t step = 0; step < changes.size(); ++step) {
            SCOPED_TRACE(testing::Message() << "control " << id << ", change " << step);
            changes[step](GetDlgItem(dialog, id));
            const Image after = pictureOf(dialog);
            const RECT changed = Difference(before, after), inside = intersection(changed, PlaceInPicture(dialog, id));
            // Without this check a change that shows nowhere would pass the next one, as 0 equals
            // 0.
            EXPECT_GT(widthOf(changed), 0);
            // The intersection can only be smaller than the changed area, so equal sizes mean that
            // nothing changed outside the control.
            EXPECT_EQ(widthOf(inside) * heightOf(inside), widthOf(changed) * heightOf(changed));
            // The next change is measured against this picture, not against the untouched dialog.
            before = after;
        }
    }
}

TEST_F(Picture, HidesTheMarkOfAnAccessKeyButNotAnAmpersandInData) {
    const HWND dialog = open();
    // Equal pictures for "R&D" and "RD" mean that neither the ampersand nor an underline was
    // drawn. In the catalogue the text is data, so there the ampersand must show.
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
    // Only the picture is scaled here: each pixel becomes a block of 2 by 2, hence exactly four
    // times as many.
    EXPECT_EQ(Count(pictureOf(open(), 2), preview, kRed), 4 * red);
    setDisplayScale(2);
    // Now the page itself paints for the finer display. Its blurred edges take a smaller share, so
    // the pure red grows by more than the factor 4.
    EXPECT_GT(Count(pictureOf(open(), 2), preview, kRed), 5 * red) << "fewer pixels are blurred edge";
}

TEST_F(Picture, OfASheetHasTheRowOfTheSelectedTabNextToThePage) {
    openSheet({u"Job", u"Output and finishing", u"Page exceptions", u"Error page and notes", u"Job information",
               u"Watermarks", u"Summary"});
    const auto tabs = windowOf(GetDlgItem(user.window(), kSheetTabs));
    // Selects the first and the last tab in turn. Whichever is in front must stand in the lower
    // row, so its top meets the bottom of the other.
    for (const auto& [front, back] : {std::pair{0, 6}, {6, 0}}) {
        const Image picture = pictureOf(user.open(front).pageWindow());
        const std::vector<ShownText> shown = contentsOf(*tabs).texts;
        EXPECT_EQ(shown[front].area.top, shown[back].area.bottom);
        const RECT corner = PlaceInPicture(user.window(), kSheetTabs);
        // The areas of the tabs count from the tab control, so its corner is added. Four pixels
        // further in, the point is off the border of the tab.
        const auto colourOf = [&](const RECT& tab) {
            return picture.colourAt(corner.left + tab.left + 4, corner.top + tab.top + 4);
        };
        EXPECT_EQ(colourOf(shown[front].area), kWhite);
        EXPECT_NE(colourOf(shown[back].area), kWhite);
    }
}

TEST_F(Picture, OfAMessageBoxShowsItsIcon) {
    // Closes the box before it and leaves the new one open. Text and title stay the same, so that
    // two boxes differ in the icon alone.
    const auto pictureWith = [&](UINT icon) {
        user.cancelAll().run([icon] { MessageBoxW(nullptr, u"The tray is empty.", u"Press 7", icon); });
        return pictureOf(user.window());
    };
    const Image error = pictureWith(MB_ICONERROR);
    // The difference is as wide as an icon, 32 pixels; the tolerance allows for edge columns in
    // which both icons look the same.
    EXPECT_NEAR(widthOf(Difference(error, pictureWith(MB_ICONWARNING))), 32, 2);
    EXPECT_NEAR(widthOf(Difference(error, pictureWith(MB_ICONINFORMATION))), 32, 2);
    user.dismiss();
}

TEST_F(Picture, IsTakenByTheUserAsPngAndLeavesNothingBehind) {
    const int objects = machine.drawingObjects();
    // The folder behind C:\, so that a picture saved by its real path can be read back through the
    // machine.
    const std::filesystem::path folder = realPath(u"C:\\").path / "Pictures";
    const HWND dialog = open();
    // One picture is saved by a direct call at scale 2, the other by a written step, which gives
    // no scale and gets 1.
    user.picture(folder / "close.png", 2);
    take(user, {"picture", {folder / "plain.png"}});
    for (const auto& [name, scale] : {std::pair{"close.png", 2}, {"plain.png", 1}}) {
        const std::string file = machine.read(std::string("C:\\Pictures\\") + name);
        const Image read = Image::fromPng(std::as_bytes(std::span(file)));
        ASSERT_EQ(read.width(), scale * windowOf(dialog)->width());
        EXPECT_TRUE(std::ranges::equal(read.row(150), pictureOf(dialog, scale).row(150)));
    }
    // A file stands where the path needs a folder, so saving must fail.
    EXPECT_THROW(user.picture(folder / "plain.png" / "inside.png"), StepFailed);

    user.cancelAll();
    // After cancelAll there is no window left to take a picture of.
    EXPECT_THROW(user.picture(folder / "none.png"), StepFailed);
    EXPECT_EQ(machine.drawingObjects(), objects);
}
