// How the XML library reports its failures. Without an active error log, as in the driver at work, each report raises.
#pragma once

#include "cmn/cmnErrorLog.h"
#include "cmn/cmnException.h"

enum xmlReportCode : DWORD { xmlReaderReport = 2, xmlNamesReport = 12 };
enum xmlReportCategory : DWORD { xmlParseError = 1, xmlResourceError = 5, xmlInternalError = 6, xmlInputError = 9 };

// For names, namespaces and attributes. The result lets a failing operation end with its report.
template <typename... Arguments>
bool ReportNames(cmnErrorLog::Mode mode, LPCSTR where, LPCSTR format, const Arguments&... arguments) {
    cmnErrorLog::Add(xmlNamesReport, xmlInternalError, mode, where, format, arguments...);
    return false;
}

// Runs a step that allocates. A cmnException has been reported by whoever raised it; any other one is reported here.
template <typename Step>
bool Guarded(LPCSTR where, Step step) {
    try {
        return step();
    } catch (const cmnException&) {
        return false;
    } catch (const std::exception& failure) {
        return ReportNames(cmnErrorLog::modeRecord, where, "Exception - %s", failure.what());
    }
}
