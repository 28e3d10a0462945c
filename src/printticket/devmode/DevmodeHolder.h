// The settings that one call of the print-ticket provider reads or fills, and what its features need beside them.
//
//     DevmodeHolder holder(configuration);
//     holder.Load(callersDevmode);
//     DevmodeSetCollate(holder, true);  // the mappers of this folder keep the fields' ranges and side rules
#pragma once

#include "config/configuration.h"
#include "driver/devmode/devmode.h"
#include "driver/devmode/exception_info.h"
#include "printticket/devmode/job_stream_lists.h"

class DevmodeHolder {
  public:
    explicit DevmodeHolder(SharedConfiguration configuration);

    // The handle is the configuration's, which borrows it from now on.
    void SetPrinter(HANDLE printer) { _configuration->printer = printer; }

    // Takes the caller's settings, which must be as long as a DriverDevmode and are repaired in place. Without any, or
    // when a part of them is useless, it takes the printer's default as a whole.
    void Load(DEVMODEW* given);

    const PrinterConfiguration& configuration() const { return *_configuration; }

    DriverDevmode devmode = {};

    // As they were loaded
    struct {
        SHORT code = 0;
        SHORT width = 0, length = 0;  // 0.1 mm
    } loadedPaper;
    WideText jobComment;

    // As BuildJobStreamLists last found them. What a ticket changes in the exceptions never reaches the settings.
    PageExceptions exceptions = {};
    JobStreamLists lists;

  private:
    friend void BuildJobStreamLists(DevmodeHolder& holder);

    void Init();
    void FreeJobStreamLists() { lists = {}; }

    SharedConfiguration _configuration;
};

// Makes the exceptions and the lists anew, from the settings as they are now.
void BuildJobStreamLists(DevmodeHolder& holder);
