/*
 * Tells whether the current settings and the applied ones differ in what the paper page's dialogs
 * can change. Lists of member pointers go through one comparison helper, and the groups are joined
 * so that the first difference ends the search. Fields that depend on a printer feature count only
 * where the configuration has that feature, so leftovers in the others do not make the sheet look
 * changed. Nothing is written.
 */
#include "legacy/paper/dialog_settings.h"

#include <cstring>

#include "config/config_language.h"
#include "driver/devmode/devmode_fields.h"
#include "driver/devmode/exception_info.h"
#include "legacy/paper/paper_options.h"

namespace {

using Private = PrivateDevmode;
using Extension = DevmodeExtension;

constexpr DWORD kRasterWatermarkFlag = 0x80;  // in ulWMType

// Holds references only, so both settings must outlive it. The class of the member pointers picks
// the overload, so one call cannot mix fields of the private part with fields of the extension.
struct Comparison {
    const PrivateDevmode& now;
    const PrivateDevmode& applied;

    template <typename... Values>
    bool differs(Values Private::*... fields) const {
        return ((now.*fields != applied.*fields) || ...);
    }
    template <typename... Values>
    bool differs(Values Extension::*... fields) const {
        // Compares bytes, which also works for arrays and structures without a comparison
        // operator. Padding and unused tails therefore count as differences too.
        return ((std::memcmp(&(now.extension.*fields), &(applied.extension.*fields), sizeof(Values)) != 0) || ...);
    }
};

bool PaperOptionsDiffer(const PrinterConfiguration& configuration, const Comparison& settings) {
    if (OffersResolution(configuration) && settings.differs(&Extension::sResolution)) return true;
    if (OffersBlackText(configuration) && settings.differs(&Private::sBlackText)) return true;
    return kSeparators.differ(configuration, settings.now, settings.applied) ||
           settings.differs(&Private::sMargins, &Private::sMarginLeft, &Private::sMarginRight, &Private::sMarginTop,
                            &Private::sMarginBottom) ||
           settings.differs(&Private::lBindShort, &Private::lBindLong) ||
           settings.differs(&Private::usCenterMargin, &Private::usOuterMargin) ||
           settings.differs(&Private::ulHalftone, &Private::ulHalftoneDim, &Private::sPosterGrowth) ||
           settings.differs(&Extension::metric);
}

// The other two dialogs have some of the language features too.
bool PostScriptOptionsDiffer(const Comparison& settings) {
    return settings.differs(&Private::ulLanguageFeatures, &Private::sContrast, &Private::sBrightness) ||
           settings.differs(&Private::sHalftoneFrequency, &Private::sHalftoneAngle) ||
           settings.differs(&Extension::bHTUser);
}

bool InsertedPagesDiffer(const PrinterConfiguration& configuration, const Comparison& settings) {
    if (!HasPageExceptions(configuration) && settings.differs(&Private::sInsertPages)) return true;
    // While no pages are inserted, their paper and tray mean nothing. With sInsertPages 0 on both
    // sides, a different sInsertPaper is no difference; a change from 1 to 0 has already been
    // reported above on printers without page exceptions.
    if (!settings.now.sInsertPages) return false;
    return settings.differs(&Private::sInsertPaper, &Private::sExceptionInfoOffset) ||
           settings.differs(&Extension::insertedPages) ||
           (HasTrays(configuration) && settings.differs(&Private::sInsertPageBin)) ||
           (HasMediaTypes(configuration) && settings.differs(&Private::sInsertPageMediaIndex));
}

bool ExtraSettingsDiffer(const PrinterConfiguration& configuration, const Comparison& settings) {
    // The exclusive or leaves the bits that changed. 0x81 against 0x01 gives 0x80 and counts on
    // image output; 0x01 against 0x02 gives 0x03, without the flag, and does not.
    const DWORD watermarkFlags = settings.now.ulWMType ^ settings.applied.ulWMType;
    if (ConfigIsImageOutput(configuration) && (watermarkFlags & kRasterWatermarkFlag)) return true;
    if (HasPageExceptions(configuration) && settings.differs(&Extension::exceptionInfo, &Extension::reserved1392))
        return true;
    if (HasPageExceptions(configuration) && settings.differs(&Private::sOverlay)) return true;  // an overlay's layer
    return settings.differs(&Private::sPageBorderWidth, &Private::ulColorMode, &Private::sDoNotReportFonts) ||
           settings.differs(&Private::sFrontPPS, &Private::sFrontDuplex, &Private::sBackDuplex) ||
           InsertedPagesDiffer(configuration, settings);
}

}  // namespace

bool DialogSettingsDiffer(const SheetContext& sheet) {
    const Comparison settings = {sheet.devmode->priv, sheet.savedDevmode.priv};
    // The scale lies in the public part of the devmode, which the comparison helper does not
    // cover.
    return sheet.devmode->pub.dmScale != sheet.savedDevmode.pub.dmScale ||
           PaperOptionsDiffer(*sheet.config, settings) || PostScriptOptionsDiffer(settings) ||
           ExtraSettingsDiffer(*sheet.config, settings);
}
