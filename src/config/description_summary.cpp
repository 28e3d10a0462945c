#include "config/description_summary.h"

#include "config/config_language.h"
#include "config/config_texts.h"

void DescriptionSummary(HANDLE printer, DescriptionSummaryRecord& summary) {
    SetFieldText(summary.modelName, {});
    for (auto& name : summary.driverNames)
        SetFieldText(name, {});

    PrinterConfiguration configuration;
    const WideText path(FieldText(summary.descriptionPath));
    if (!ConfigConstruct(configuration, printer, ConfigModeDescriptionOnly, path.c_str())) return;
    SetFieldText(summary.modelName, ConfigGetModelName(configuration));
    summary.pdlType = static_cast<WORD>(ConfigGetPdlType(configuration));
    summary.isColorCapable = ConfigIsColorCapable(configuration);
    LONG index = 0;
    for (auto& name : summary.driverNames)
        SetFieldText(name, ConfigGetWindowsDriverName(configuration, index++));
}

WORD DescriptionGetPdlType(HANDLE printer, const WCHAR* descriptionPath) {
    DescriptionSummaryRecord summary = {};
    SetFieldText(summary.descriptionPath, ViewOf(descriptionPath));
    DescriptionSummary(printer, summary);
    return summary.pdlType;
}
