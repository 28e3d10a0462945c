#include "joboutput/job_text.h"

#include <new>

#include "config/config_language.h"
#include "config/config_media.h"
#include "config/model/bin_ids.h"
#include "config/store/printer_access.h"
#include "controller/facade/job_settings.h"
#include "controller/facade/settings_controller.h"
#include "controller/facade/settings_files.h"
#include "driver/devmode/devmode_modes.h"
#include "driver/install/installation.h"
#include "joboutput/job_buffer.h"
#include "pal/file_status.h"
#include "pal/portable/palLog.h"

namespace {

// An empty text leaves the buffer alone, but its terminator is counted like any other.
bool WriteText(char* buffer, DWORD& size, std::string_view text) {
    JobBuffer output(buffer, size);
    JobAppendText(output, text);
    const bool fits = text.empty() ? size > 0 : output.hasRoomFor(1);
    size = static_cast<DWORD>(output.offset + 1);
    return fits;
}

// The render module cannot be told that a job has lost its ticket, so the reason goes into "palLog.txt" in the
// temporary folder, or in that of the process when the user's is not known. That file is made by its first entry.
class JobLog {
  public:
    JobLog() {
        WCHAR ofProcess[MAX_PATH + 1] = {};
        WideText folder = TemporaryFolder();
        if (folder.empty() && GetTempPathW(MAX_PATH + 1, ofProcess) <= MAX_PATH) folder = ofProcess;
        if (!folder.empty()) _log = palLogOpenW(MakeShortPath(folder).c_str(), nullptr, nullptr);  // it has 8-bit paths
    }
    ~JobLog() { palLogClose(_log); }
    JobLog(const JobLog&) = delete;
    JobLog& operator=(const JobLog&) = delete;

  private:
    palLogContext* _log = nullptr;
};

constexpr LPCSTR kWhere = "JobWriteTicketText";

// The job's saved ticket, otherwise the printer's settings file. The engine is never sent to a file that isn't there:
// it would delete old tickets, whose jobs may be the next in the queue.
void LoadJobSettings(HANDLE printer, const DriverDevmode& settings, bool isPcl) {
    const std::optional<PrinterFolders> folders = UiMakePrinterFolders(printer);
    if (const WideText ticket = SavedTicketPath(settings, folders); !ticket.empty()) {
        if (UiIsSettingsFile(ticket)) return UiLoadSettingsOfJob(ticket);
        // Any other name is an application's comment on the job.
        if (IsSavedTicketName(FieldText(settings.priv.extension.zuTicketLocation)))
            palLogWrite(palLogError, kWhere, "The job's settings are gone or cannot be read: %s",
                        ToAnsi(ticket).c_str());
    }
    if (!folders) return palLogWrite(palLogError, kWhere, "The folder with the job's settings was not found");
    const WideText path = PrinterSettingsFilePath(*folders, isPcl).initial;
    if (FileIsMissing(path)) return;
    if (!UiIsSettingsFile(path))
        palLogWrite(palLogError, kWhere, "The printer's job settings are damaged or cannot be read: %s",
                    ToAnsi(path).c_str());
    UiLoadSettingsOfJob(path);
}

// The tray goes from the ticket into the settings. Copies and name are those of the document and its user, whatever
// others have saved; but a DEVMODE cannot hold every number of copies.
void AdjustJob(DriverDevmode& settings, const WCHAR* jobName, bool isPcl) {
    const LONG tray = UiGetFeature(Setting::paperSource);
    settings.pub.dmDefaultSource = static_cast<SHORT>(tray);
    UiSetMediaComments(tray == kTrayByMedium);
    UiSetJobName(jobName);
    UiGiveJobToUser();
    const bool standsForMore = settings.pub.dmCopies == kTooManyCopies && UiGetCopies() > kTooManyCopies;
    if (!standsForMore) UiSetCopies(settings.pub.dmCopies);
    if (isPcl && settings.priv.sMargins == MarginMode::edgeToEdge) UiSetEdgeToEdge(true);
}

// The same for each language of the user: the printer reads it. False when the driver is not installed as it should be.
bool StartJobController(const PrinterConfiguration& configuration, const WCHAR* jobName, DriverDevmode& settings) {
    const bool isPcl = !ConfigIsPostScriptOutput(configuration);
    UiCreateController(configuration.printer, LANG_ENGLISH, isPcl);
    if (!UiHasController()) return false;
    LoadJobSettings(configuration.printer, settings, isPcl);
    AdjustJob(settings, jobName, isPcl);
    return true;
}

std::string GenerateTicket(const PrinterConfiguration& configuration) {
    const bool isPostScript = ConfigIsPostScriptOutput(configuration);
    const LONG size = UiGenerateJobTicket(isPostScript ? TicketOutput::postScript : TicketOutput::pcl);
    if (size <= 0) return {};
    std::string text(size, '\0');
    UiCopyJobTicketText(text.data(), text.size());
    return text.c_str();
}

std::string NoTicket(const DriverDevmode& settings, const char* reason) {
    palLogWrite(palLogError, kWhere, "A job for %s is printed without its ticket: %s",
                ToAnsi(FieldText(settings.pub.dmDeviceName)).c_str(), reason);
    return {};
}

// Empty for a printer whose driver is not installed as it should be, and for a ticket that is too long for the printer.
std::string TicketOfJob(const WCHAR* jobName, DriverDevmode& settings, const SharedConfiguration& configuration) {
    ProvideNewUser(*configuration, settings);  // their first job may come before their first sheet
    ControllerHolder holder;
    const ControllerInUse controller(&holder);
    if (!StartJobController(*configuration, jobName, settings))
        return NoTicket(settings, "the printer or its driver's INI file was not found");
    const std::string ticket = GenerateTicket(*configuration);
    if (ticket.empty()) return NoTicket(settings, "the engine has written none");
    if (UiGetTicketLoss() != TicketLoss::nothing)
        palLogWrite(palLogError, kWhere,
                    "The printer has no room for all chapters, image shifts or sides of a job for %s",
                    ToAnsi(FieldText(settings.pub.dmDeviceName)).c_str());
    return ticket;
}

}  // namespace

bool JobWriteTicketText(char* buffer, DWORD& size, const WCHAR* jobName, DriverDevmode& settings,
                        const SharedConfiguration& configuration, bool isJobStart) {
    if (!configuration) return WriteText(buffer, size, "");
    settings.priv.reserved1770 = kReserved1770;
    if (!isJobStart) return WriteText(buffer, size, "");
    const JobLog log;
    std::string ticket;
    try {
        ticket = TicketOfJob(jobName, settings, configuration);
    } catch (const std::bad_alloc&) {
        ticket = NoTicket(settings, "out of memory");
    }
    return WriteText(buffer, size, ticket);
}

// Tries the longest name that LogonUserName gives, and the most copies: colleagues print with these settings, too.
TicketLoss JobTryTicket(const PrinterConfiguration& configuration, DriverDevmode settings) {
    constexpr WCHAR kLongestUnit = 0x1200;  // three bytes in UTF-8, and in no ANSI code page
    const WideText longestTitle(63, 'x'), longestUser(127, kLongestUnit);
    settings.pub.dmCopies = kTooManyCopies;
    ControllerHolder holder;
    const ControllerInUse controller(&holder);
    if (ConfigIsPlainImageOutput(configuration) || !StartJobController(configuration, longestTitle.c_str(), settings))
        return TicketLoss::nothing;
    UiGiveJobToUser(longestUser);
    GenerateTicket(configuration);
    return UiGetTicketLoss();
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
