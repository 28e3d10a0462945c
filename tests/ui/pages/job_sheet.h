// The driver's pages in a sheet of the test's own, whose settings controller the test can set and ask.
#pragma once

#include "controller/facade/job_settings.h"
#include "controller/facade/page_exceptions.h"
#include "controller/facade/settings_controller.h"
#include "entry/installed_driver.h"
#include "entry/page_table.h"
#include "ui/test_sheet.h"
#include "windows/window.h"

struct JobSheetTest : InstalledDriverTest {
    ~JobSheetTest() override {
        user.cancelAll();
        UiDeleteController();
    }

    // Shows the page anew.
    platform::User& comeBackTo(const platform::Name& page) { return user.open("Fonts").open(page); }

    // What the columns of a list view leave of its width, in pixels.
    LONG roomBesideColumns(int listId) const {
        const auto list = platform::windowOf(user.control(listId));
        LONG room = list->clientArea().right - list->clientArea().left;
        for (const auto& column : list->table.columns)
            room -= column.width;
        return room;
    }
    static constexpr LONG kScrollBarWidth = 17;

    static void set(DWORD setting, DWORD value, WideView text = {}) {
        EXPECT_EQ(UiSetFeature(setting, value, text), 0) << "setting " << setting;
    }
    // A medium, an insert or a subset, as the page-exception editor makes it.
    static void addRange(PageSpan pages, DWORD feature, WideView medium, DWORD value = 0) {
        const bool isInsert = feature == PageFeature::insertBefore || feature == PageFeature::insertAfter;
        UiSetPageRangeFeatureText(pages, isInsert ? feature : kMediumText, medium, feature, value);
        UiSetPageRangeFeatureSimple(pages, feature, value);
    }

    TestSheet sheet{kDriverPages, "QIR-900"};
    platform::User& user = sheet.open([](SheetContext& context) {
        UiCreateController(context.hPrinter, PRIMARYLANGID(GetUserDefaultLangID()), false);
    });
};
