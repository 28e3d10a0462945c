// What the driver would put into the print stream of a job with certain settings. A print ticket carries these texts
// for the filters of the XPS pipeline, which never see a DEVMODE.
#pragma once

#include <span>
#include <vector>

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

using JobStreamList = std::vector<WideText>;  // no entry is empty

struct JobStreamLists {
    // Of image output: "key=value" for the render module
    JobStreamList startZqmData, sheetZqmData, endZqmData;

    // Of other output: colour-correction commands, as SplitZqmData lists them
    JobStreamList startColorCommands, pageColorCommands;
    JobStreamList textColorCommands, imageColorCommands, graphicsColorCommands;

    // Of other output: lines without their ends
    JobStreamList startPjl, endPjl;
};

// The job output may change the settings, as it does when a job starts.
JobStreamLists ListJobStream(DriverDevmode& settings, const SharedConfiguration& configuration);

// Appends one command of the description: PostScript line by line, other languages as one entry in Base64.
void SplitZqmData(const PrinterConfiguration& configuration, std::span<const BYTE> command, JobStreamList& list);
