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

// Runs a step that allocates. A cmnException has been reported by whoever raised it; any other one goes to the report.
template <typename Step, typename Report>
bool Attempt(Step step, Report report) {
    try {
        return step();
    } catch (const cmnException&) {
        return false;
    } catch (const std::exception& failure) {
        return report(failure);
    }
}

// With the report for names, namespaces and attributes.
template <typename Step>
bool AttemptOrReport(LPCSTR where, Step step) {
    return Attempt(step, [where](const std::exception& failure) {
        return ReportNames(cmnErrorLog::modeRecord, where, "Exception - %s", failure.what());
    });
}
