// A print shop whose user works with watermarks.
#pragma once

#include <algorithm>
#include <cstdlib>

#include "config/settings_lists.h"
#include "config/store/printer_access.h"
#include "config/store/settings_path.h"
#include "driver/devmode/watermark_list.h"
#include "ids/watermark_controls.h"
#include "pictures/picture.h"
#include "ui/print_shop.h"

// Opens the driver's Watermarks page for a sample printer and lets a test compare three views of
// the same work: what the dialog shows, what the settings file holds, and which overlay files lie
// in the printer's folder. The editor helpers return the user, so a test chains its own steps and
// closes the editor itself. The two functions after the struct build records to put into the file
// with save() before the page is opened.
struct WatermarkShop : PrintShop {
    explicit WatermarkShop(const char* sample = "QIR-900") : PrintShop(platform::samplePrinter(sample)) {}

    platform::User& open() { return preferences("Watermarks"); }
    platform::User& reopen() { return PrintShop::reopen("Watermarks"); }
    platform::User& choose(const std::string& name) { return user.choose(IDC_WATERMARK_LIST, name); }
    std::string chosen() const { return user.text(IDC_WATERMARK_LIST); }

    // These leave the editor open.
    platform::User& begin(std::string_view text) { return user.click("New").in("New Watermark").type("Text", text); }
    platform::User& edit() { return user.click("Edit").in("Edit Watermark"); }

    // The list in the user's settings file.
    std::vector<WatermarkRecord> saved() const { return SettingsReadWatermarkSection(SettingsGetFilePath(printer)); }
    void save(const std::vector<WatermarkRecord>& records) { EXPECT_TRUE(SettingsWriteWatermarks(printer, records)); }
    // Each name is followed by a semicolon, the last one too: records A and B give "A;B;", and an
    // empty list gives an empty string.
    std::string savedNames() const {
        std::string names;
        for (const WatermarkRecord& record : saved())
            names += platform::utf8(record.WMString) + ";";
        return names;
    }

    std::string folder() const { return platform::utf8(GetUserPrinterFolder(printer)) + "\\"; }
    // The sample press has two of each watermark: one for monochrome and one for colour.
    int overlayFiles() const {
        WIN32_FIND_DATAW found;
        const FindHandle search(FindFirstFileW(platform::wide(folder() + "*.wm?").c_str(), &found));
        // FindFirstFileW has already delivered the first match, so the count starts at 1 and the
        // loop adds the later ones: three files make 1 + 2.
        int count = search ? 1 : 0;
        while (search && FindNextFileW(search.get(), &found))
            ++count;
        return count;
    }
    // What is in the file that the document's settings name.
    std::string overlay() const { return machine.read(platform::utf8(settings().priv.wcWMFileName)); }

    // Of that colour, in the window in front.
    int pixels(COLORREF color) const {
        const platform::Image picture = platform::pictureOf(user.window());
        int count = 0;
        for (int y = 0; y < picture.height(); ++y)
            count += static_cast<int>(std::ranges::count(picture.row(y), platform::pixelOf(color)));
        return count;
    }
    void keepPicture(const std::string& name) {
        // Does nothing unless the environment names a folder. The inner brackets make a
        // std::string first, as two plain character pointers cannot be added.
        if (const char* pictures = std::getenv("QIR_PICTURES")) user.picture(pictures + ("/" + name + ".png"));
    }
};

inline WatermarkRecord textWatermark(const WCHAR* text) {
    // Starting from the driver's default record keeps the other fields as the driver would fill
    // them.
    WatermarkRecord record = DefaultTextWatermark();
    SetFieldText(record.WMString, text);
    record.WMChanged = 0;
    return record;
}

inline WatermarkRecord imageWatermark(const WCHAR* name, const std::string& image, const std::string& bitmap = "") {
    WatermarkRecord record = {.WMType = WatermarkImage, .WMScaleX = 200, .WMScaleY = 100};
    SetFieldText(record.WMString, name);
    SetFieldText(record.WMImageName, platform::wide(image));
    SetFieldText(record.WMImageBmpName, platform::wide(bitmap));
    return record;
}
