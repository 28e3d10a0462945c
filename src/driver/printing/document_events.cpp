#include "driver/printing/document_events.h"

#include <algorithm>
#include <span>

#include "config/config_language.h"
#include "config/store/printer_data_store.h"
#include "driver/devmode/devmode_fit.h"
#include "driver/devmode/devmode_validate.h"
#include "driver/printing/header_footer.h"
#include "pal/owners.h"

namespace {

// The events in which the driver takes part. For raster output only those about settings matter.
constexpr DWORD kEvents[] = {
    DOCUMENTEVENT_STARTPAGE,    DOCUMENTEVENT_ENDPAGE,      DOCUMENTEVENT_CREATEDCPRE, DOCUMENTEVENT_RESETDCPRE,
    DOCUMENTEVENT_CREATEDCPOST, DOCUMENTEVENT_RESETDCPOST,  DOCUMENTEVENT_QUERYFILTER, DOCUMENTEVENT_ESCAPE,
    DOCUMENTEVENT_STARTDOCPRE,  DOCUMENTEVENT_STARTDOCPOST,
};
constexpr std::span<const DWORD> kSettingsEvents = std::span(kEvents).subspan<2, 5>();

bool HasMark(HANDLE printer, const WCHAR* name) {
    return PrinterDataReadShared(printer, name, sizeof(DWORD)).number() != 0;
}

// Null for a block that is missing or too small. Callers may leave out the size of an output.
template <typename Record>
Record* InputAs(DWORD size, void* block) {
    return size >= sizeof(Record) ? static_cast<Record*>(block) : nullptr;
}
template <typename Record>
Record* OutputAs(DWORD size, void* block) {
    return InputAs<Record>(size ? size : sizeof(Record), block);
}

// An application may ask for a size without naming a paper. PostScript printers take it as it is.
DriverDevmode AcceptSettings(const PrinterConfiguration& configuration, DEVMODEW& given) {
    const DEVMODEW asked = given.dmSize < sizeof given ? DEVMODEW() : given;
    DriverDevmode settings = DevmodeAcceptInput(configuration, &given);
    const bool namesSize = (asked.dmFields & DM_PAPERLENGTH) && (asked.dmFields & DM_PAPERWIDTH);
    const bool hasOnlySize = namesSize && asked.dmPaperSize == 0 && asked.dmPaperLength > 0 && asked.dmPaperWidth > 0;
    if (hasOnlySize && ConfigIsApplicationPostScriptOutput(configuration)) {
        settings.pub.dmPaperSize = asked.dmPaperSize;
        settings.pub.dmPaperLength = asked.dmPaperLength;
        settings.pub.dmPaperWidth = asked.dmPaperWidth;
    }
    DevmodeFinalHook(settings, configuration);
    DevmodeApplyCustomSizeTarget(settings, configuration);
    return settings;
}

// The graphics engine works with a copy of the application's settings, so that the render module never sees any that
// were not checked. The copy comes back with the event that follows.
void HandOverSettings(HANDLE printer, DEVMODEW* settings, DriverDevmode** copy) {
    if (!settings || !copy) return;
    const OwnedConfiguration configuration(ConfigCreate(printer, ConfigModeCapabilities));
    HeapBlock<DriverDevmode> block = MakeHeapBlock<DriverDevmode>();
    if (!configuration || !block) return;
    *block = AcceptSettings(*configuration, *settings);
    *copy = block.release();
}

void TakeBackSettings(DriverDevmode** copy) {
    if (!copy) return;
    const HeapBlock<DriverDevmode> freed(*copy);
    *copy = nullptr;
}

void ReportEvents(std::span<const DWORD> events, DOCEVENT_FILTER* filter) {
    if (!filter) return;
    const UINT count = static_cast<UINT>(events.size());
    if (filter->cElementsAllocated < count) {
        filter->cElementsNeeded = count;
        return;
    }
    std::ranges::copy(events, filter->aDocEventCall);
    filter->cElementsReturned = count;
}

}  // namespace

INT HandleDocumentEvent(HANDLE printer, HDC context, INT event, DWORD inputSize, void* input, DWORD outputSize,
                        void* output) {
    if (HasMark(printer, TEXT("XPS."))) return DOCUMENTEVENT_UNSUPPORTED;
    const std::span<const DWORD> events = HasMark(printer, TEXT(".RAST")) ? kSettingsEvents : kEvents;
    if (std::ranges::find(events, static_cast<DWORD>(event)) == events.end()) return DOCUMENTEVENT_UNSUPPORTED;

    switch (event) {
        case DOCUMENTEVENT_CREATEDCPRE:
            if (const auto* const creation = InputAs<DOCEVENT_CREATEDCPRE>(inputSize, input))
                HandOverSettings(printer, creation->pdm, OutputAs<DriverDevmode*>(outputSize, output));
            break;
        case DOCUMENTEVENT_RESETDCPRE:
            if (DEVMODEW** const settings = InputAs<DEVMODEW*>(inputSize, input))
                HandOverSettings(printer, *settings, OutputAs<DriverDevmode*>(outputSize, output));
            break;
        case DOCUMENTEVENT_CREATEDCPOST:
        case DOCUMENTEVENT_RESETDCPOST:
            TakeBackSettings(InputAs<DriverDevmode*>(inputSize, input));
            break;
        case DOCUMENTEVENT_STARTPAGE:
            PrintHeaderAndFooter(printer, context);
            break;
        case DOCUMENTEVENT_QUERYFILTER:
            ReportEvents(events, OutputAs<DOCEVENT_FILTER>(outputSize, output));
            break;
    }
    return DOCUMENTEVENT_SUCCESS;
}
