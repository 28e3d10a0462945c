/*
 * Fills a holder with one complete set of settings and derives from it what the ticket writers
 * need. Load takes the caller's record or the printer's default, notes paper and comment as they
 * were, and ends with BuildJobStreamLists, which must run again after the settings change.
 */
#include "printticket/devmode/DevmodeHolder.h"

#include "driver/devmode/devmode_validate.h"
#include "pal/lengths.h"

DevmodeHolder::DevmodeHolder(SharedConfiguration configuration) : _configuration(std::move(configuration)) { Init(); }

void DevmodeHolder::Init() { loadedPaper = {.code = LocaleGetDefaultPaperSize()}; }

void DevmodeHolder::Load(DEVMODEW* given) {
    auto* const record = reinterpret_cast<DriverDevmode*>(given);
    // The private part is looked at only when the public one has passed.
    const bool isUsable = record && DevmodeValidatePublic(configuration(), record->pub) &&
                          DevmodeValidatePrivate(configuration(), record->priv);
    devmode = isUsable ? *record : DevmodeReadPrinterDefault(configuration());

    loadedPaper = {devmode.pub.dmPaperSize, devmode.pub.dmPaperWidth, devmode.pub.dmPaperLength};
    jobComment = FromAnsi(FieldText(devmode.priv.cJobComment));
    BuildJobStreamLists(*this);
}

void BuildJobStreamLists(DevmodeHolder& holder) {
    const PrinterConfiguration& configuration = holder.configuration();
    // Drops the old lists first. The exceptions are unpacked anew too, which discards changes made
    // to them through the holder.
    holder.FreeJobStreamLists();
    holder.exceptions = {};
    if (HasPageExceptions(configuration))
        holder.exceptions = DevmodeUnpackExceptionInfo(holder.devmode.priv, configuration.watermarks,
                                                       ConfigIsXpsPipeline(configuration));
    holder.lists = ListJobStream(holder.devmode, holder._configuration);
}
