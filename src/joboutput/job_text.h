// The texts that the render module puts into a job's print stream.
//
// Each function writes into a buffer of the caller's, or only measures without one. The size is the buffer's in bytes,
// and then what the text needs with its terminator. False when the buffer is too small: the caller tries again.
#pragma once

#include "config/configuration.h"
#include "controller/facade/job_ticket.h"
#include "driver/devmode/devmode.h"

// The job ticket: the comment block of the job-ticket engine. The settings get the tray that the ticket names. The job
// name may be null. Only a job that starts has a ticket. One that cannot be made is an empty text and an entry in
// "palLog.txt" in the user's temporary folder.
bool JobWriteTicketText(char* buffer, DWORD& size, const WCHAR* jobName, DriverDevmode& settings,
                        const SharedConfiguration& configuration, bool isJobStart);

// Whether a job with these settings would get all of its ticket. It is for a sheet whose user can still change them.
TicketLoss JobTryTicket(const PrinterConfiguration& configuration, DriverDevmode settings);

// PostScript

// Size 0 for a printer that takes the number of copies in the usual way.
bool JobWritePsCopies(char* buffer, DWORD& size, const DriverDevmode& settings,
                      const PrinterConfiguration& configuration);
// The command of the settings' tray, if it has one. Once it is written, its size is without the terminator.
bool JobWriteSheetCommand(char* buffer, DWORD& size, const DriverDevmode& settings,
                          const PrinterConfiguration& configuration);

// PCL needs no commands between sheets.
inline bool JobWritePcl5SheetText(char*, DWORD& size) {
    size = 0;
    return true;
}
inline bool JobWritePcl6SheetText(char*, DWORD& size) {
    size = 0;
    return true;
}

bool JobWriteEndPjl(char* buffer, DWORD& size, const DriverDevmode& settings,
                    const PrinterConfiguration& configuration);

// For callers without a buffer: what write(buffer, size) produces, once it has been asked for the size. A block has all
// its bytes, a text ends before its terminator.
template <typename Writer>
std::string JobBlockOf(Writer write) {
    DWORD size = 0;
    write(nullptr, size);
    std::string block(size, '\0');
    if (size) write(block.data(), size);
    return block;
}
template <typename Writer>
std::string JobTextOf(Writer write) {
    return JobBlockOf(write).c_str();
}
