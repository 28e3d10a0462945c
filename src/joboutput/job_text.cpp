#include "joboutput/job_text.h"

#include "config/config_language.h"
#include "config/config_media.h"
#include "joboutput/job_buffer.h"

namespace {

// An empty text leaves the buffer alone, but its terminator is counted like any other.
bool WriteText(char* buffer, DWORD& size, std::string_view text) {
    JobBuffer output(buffer, size);
    JobAppendText(output, text);
    const bool fits = text.empty() ? size > 0 : output.hasRoomFor(1);
    size = static_cast<DWORD>(output.offset + 1);
    return fits;
}

}  // namespace

bool JobWriteTicketText(char* buffer, DWORD& size, const WCHAR*, DriverDevmode& settings,
                        const SharedConfiguration& configuration, bool) {
    if (configuration) settings.priv.reserved1770 = 2;
    return WriteText(buffer, size, {});
}

bool JobWritePsCopies(char* buffer, DWORD& size, const DriverDevmode& settings,
                      const PrinterConfiguration& configuration) {
    if (!ConfigHasPsAltCopiesCmd(configuration)) {
        size = 0;
        return true;
    }
    // Without a PJL variable for collation the printer gets each set as pages of its own.
    const bool collates = settings.pub.dmCollate == DMCOLLATE_TRUE || settings.priv.sCollate;
    const int copies = collates && !*settings.priv.cCollatePJL ? 1 : settings.pub.dmCopies;
    return WriteText(buffer, size, std::to_string(copies) + " 1 dict dup /NumCopies 4 -1 roll put setpagedevice\r\n");
}

bool JobWriteSheetCommand(char* buffer, DWORD& size, const DriverDevmode& settings,
                          const PrinterConfiguration& configuration) {
    JobBuffer(buffer, size).clear();
    const LONG tray = ConfigFindInputBinByBinId(configuration, settings.pub.dmDefaultSource);
    const std::string command = ConfigGetInputTrayCustomCommand(configuration, tray);
    if (!command.empty() && !WriteText(buffer, size, command)) return false;
    size = static_cast<DWORD>(command.size());
    return true;
}

bool JobWriteEndPjl(char* buffer, DWORD& size, const DriverDevmode& settings,
                    const PrinterConfiguration& configuration) {
    const bool hasPjl =
        !settings.priv.sNoPJL && !ConfigIsXpsOutput(configuration) && !ConfigIsImageOutput(configuration);
    return WriteText(buffer, size, hasPjl ? "@PJL EOJ\r\n" : "");
}
