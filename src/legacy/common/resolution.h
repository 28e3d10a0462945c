// The resolution, which the colour page offers for plain images and the dialog of paper options for other output.
#pragma once

#include "config/config_media.h"
#include "driver/devmode/devmode_fields.h"

// Makes the option that of the settings, and rescales the watermark and the page borders. The margins are left to the
// caller. The -1 of an empty list changes nothing.
inline ResolutionChange StoreResolution(DriverDevmode& settings, const PrinterConfiguration& configuration,
                                        LONG option) {
    PrivateDevmode& priv = settings.priv;
    if (option < 0) return {priv.ulResolution, priv.ulResolution};
    const ResolutionChange change = {priv.ulResolution,
                                     static_cast<DWORD>(ConfigGetResolutionWindowsValue(configuration, option))};
    priv.extension.sResolution = static_cast<SHORT>(option);
    priv.ulResolution = change.to;
    PrintQuality(configuration, option).store(settings.pub);
    change.rescaleWatermark(priv, configuration);
    change.rescale(priv.sPageBorderWidth);
    return change;
}
