/*
 * Builds the default settings for six output languages, each with and without the XPS pipeline,
 * and passes them through both validators. A default has to be valid as built, so the validators
 * must accept it and must not correct it either.
 */
#include "driver/devmode_default.h"

#include <gtest/gtest.h>

#include "driver/devmode_validate.h"
#include "driver/settings_printer.h"

using platform::utf8;

TEST(DevmodeDefault, PassesEveryCheck) {
    for (const char* language : {"application/postscript", "application/vnd.hp-PCL", "application/vnd.hp-PCL6",
                                 "image/tiff", "image/vnd.hp-PCL5", "application/vnd.ms-XPS"})
        for (const bool xps : {false, true}) {
            SCOPED_TRACE(language);
            const SettingsPrinter printer({.language = language, .xpsPipeline = xps});
            ASSERT_TRUE(printer.configuration);
            DriverDevmode settings = printer.defaults();
            // The copy must be taken before the checks, which work on the settings in place.
            // Comparing byte by byte names the offset of a changed field.
            const DriverDevmode built = settings;
            EXPECT_TRUE(DevmodeValidatePublic(*printer.configuration, settings.pub));
            EXPECT_TRUE(DevmodeValidatePrivate(*printer.configuration, settings.priv));
            for (size_t i = 0; i < sizeof settings; ++i)
                EXPECT_EQ(reinterpret_cast<const BYTE*>(&settings)[i], reinterpret_cast<const BYTE*>(&built)[i]) << i;
        }
}
