/*
 * Decides from a printer's stored attributes and print processor, read anew on each call, so a
 * change by SetPrinterW counts at once.
 */
#include "spooler/rendering.h"

#include "registry/registry.h"
#include "spooler/printers.h"
#include "text/case.h"

bool platform::isRenderedByService(HANDLE handle) {
    const auto printer = objectOf<PrinterHandle>(handle);
    return printer && !(registry::readNumber(printer->name.key, u"Attributes") & PRINTER_ATTRIBUTE_RAW_ONLY) &&
           sameName(registry::readText(printer->name.key, u"Print Processor"), u"winprint");
}
