/*
 * Prints a table of the printer's name and port and the files of its driver.
 */
#include "commands.h"

void showPrinter(Host& host, const Arguments&) {
    const PRINTER_INFO_2W& printer = host.printerInformation();
    const DRIVER_INFO_3W& driver = host.driverInformation();
    Columns table;
    table.add({"Printer", textOrNone(printer.pPrinterName)});
    table.add({"Port", textOrNone(printer.pPortName)});
    table.add({"Driver", textOrNone(driver.pName)});
    table.add({"Module", textOrNone(driver.pConfigFile)});
    table.add({"Description", textOrNone(driver.pDataFile)});
    std::string heading = "Other files";
    // Names follow each other, each with its NUL, and an empty name ends the list. Adding 1 steps
    // over the NUL.
    for (LPCWSTR file = driver.pDependentFiles; file && *file; file += std::u16string_view(file).size() + 1) {
        table.add({heading, textOrNone(file)});
        heading.clear();
    }
    table.print();
}
