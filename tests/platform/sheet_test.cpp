/*
 * Checks how a PropertySheet calls a driver's function, keeps the pages it adds and takes their
 * result. The constructor calls the driver, which adds its pages through the service function it
 * was handed. A test can then report a result for a page, and the end of the sheet calls the
 * driver again.
 */
#include "propertysheets/sheet.h"

#include <gtest/gtest.h>
#include <libloaderapi.h>

#include "testing/machine.h"

using namespace platform;

namespace {

std::string told;  // what the service told the driver
HPROPSHEETPAGE lastPage = nullptr;

// A driver with two pages, which is content when both were taken.
LONG CALLBACK driver(PPROPSHEETUI_INFO information, LPARAM parameter) {
    told += std::to_string(information->Reason) + ";";
    // What the first call left in UserData must come back in every later one.
    if (information->Reason != PROPSHEETUI_REASON_INIT) {
        EXPECT_EQ(information->UserData, 77u);
        return 1;
    }
    EXPECT_EQ(information->lParamInit, parameter);
    information->UserData = 77;
    for (const WCHAR* title : {u"Layout", u"Finishing"}) {
        // Title and page are locals of one round of the loop, so the service has to copy them; the
        // test reads the titles long after.
        WCHAR buffer[20] = {};
        std::u16string_view(title).copy(buffer, 19);
        PROPSHEETPAGEW page = {};
        page.dwSize = PROPSHEETPAGEW_V3_SIZE;
        page.dwFlags = PSP_USETITLE;
        page.pszTemplate = MAKEINTRESOURCEW(16);
        page.pszTitle = buffer;
        page.lParam = parameter;
        lastPage = reinterpret_cast<HPROPSHEETPAGE>(information->pfnComPropSheet(
            information->hComPropSheet, CPSFUNC_ADD_PROPSHEETPAGEW, reinterpret_cast<LPARAM>(&page), 0));
        // 0 tells the service that the driver failed, and the sheet stays closed.
        if (!lastPage) return 0;
    }
    return 1;
}

LONG_PTR report(const PropertySheet& sheet, HPROPSHEETPAGE page, LPARAM result) {
    const PROPSHEETUI_INFO& service = sheet.information();
    return service.pfnComPropSheet(service.hComPropSheet, CPSFUNC_SET_RESULT, reinterpret_cast<LPARAM>(page), result);
}

}  // namespace

TEST(PropertySheet, KeepsThePagesOfADriverAndTheirResult) {
    Machine machine;
    // Only its address matters, as a value to recognise in the pages.
    int subject = 0;
    {
        PropertySheet sheet(driver, &subject);
        EXPECT_TRUE(sheet.opened());
        ASSERT_EQ(sheet.pages().size(), 2u);
        EXPECT_EQ(utf8(sheet.pages()[0]->description.pszTitle), "Layout");
        EXPECT_EQ(sheet.pages()[1]->description.lParam, reinterpret_cast<LPARAM>(&subject));
        // A result without a page is refused, and the sheet keeps its initial "cancel".
        EXPECT_EQ(report(sheet, nullptr, CPSUI_OK), 0);
        EXPECT_EQ(sheet.result(), CPSUI_CANCEL);
        EXPECT_EQ(report(sheet, lastPage, CPSUI_OK), 1);
        EXPECT_EQ(sheet.result(), CPSUI_OK);
    }
    // Reasons 0, 3 and 2 are init, set result and destroy. The last comes when the sheet ends,
    // hence the block.
    EXPECT_EQ(told, "0;3;2;");
}

TEST(PropertySheet, StaysClosedWhenThePagesAreNotTaken) {
    Machine machine;
    // Fails for the second title only, so the first page is kept although the sheet does not open.
    machine.fail("CPSFUNC_ADD_PROPSHEETPAGEW", ERROR_NOT_ENOUGH_MEMORY, "Finishing");
    PropertySheet sheet(driver, nullptr);
    EXPECT_FALSE(sheet.opened());
    EXPECT_EQ(sheet.pages().size(), 1u);
}
