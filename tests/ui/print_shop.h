// For stories through the real library: a sample printer, a user in front of it, and the jobs that follow.
//
//     PrintShop shop;
//     shop.preferences("Fonts").uncheck("Use the printer's own fonts").press("OK");
//     EXPECT_EQ(shop.settings().priv.ulNumResFonts, 0u);
//     EXPECT_TRUE(says(shop.nextJob(), "%%Title: (Menu)"));
//     EXPECT_FALSE(shop.reopen("Fonts").checked("Use the printer's own fonts"));
//
// At its end it cancels what is open, and expects that no window, drawing object or printer handle is left.
#pragma once

#include "entry/installed_driver.h"
#include "host/render_module.h"
#include "testing/user.h"

struct PrintShop : InstalledDriver {
    explicit PrintShop(const platform::Printer& sample = platform::samplePrinter("QIR-900")) : InstalledDriver(sample) {
        initializePrinter();
        RenderModule(*module, printer).serveDeviceContexts();
    }
    ~PrintShop() {
        user.cancelAll();
        EXPECT_EQ(machine.windows(), 0);
        EXPECT_EQ(machine.drawingObjects(), 0);
    }

    platform::User& preferences(const platform::Name& page) { return user.openPreferences(printerName()).open(page); }
    platform::User& properties() { return user.openProperties(printerName()); }
    platform::User& reopen(const platform::Name& page) { return user.reopen().open(page); }  // for the same document

    // Once the preferences are closed: the document's settings, and what the printer gets at the start of its job.
    DriverDevmode settings() const { return user.settings<DriverDevmode>(); }
    std::string nextJob() { return RenderModule(*module, printer).print(settings(), u"Menu").start; }

    std::string printerName() { return platform::utf8(name()); }

    platform::User user;
};
