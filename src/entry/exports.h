// What the module exports beside the functions that <winddiui.h> and <objbase.h> declare: the calls of the render
// module and of the system's XPS document converter, and two older calls of the spooler.
#pragma once

#include <cstddef>

#include "driver/devmode/devmode.h"
#include "pal/packed.h"

struct QirJobState;

// The render module's record of a job. What isn't named here belongs to the render module.
struct QirJobRecord {
    BYTE reserved0[10];
    Packed<HANDLE> printer;
    BYTE reserved18[4];
    Packed<QirJobState*> state;  // set by QirStartJob, for the other two
    union {
        struct {
            Packed<DWORD> stop;  // not 0: the job is to be stopped
            Packed<char*> copies;
            Packed<DWORD> copiesSize;
        } start;
        struct {
            Packed<char*> buffer;
            Packed<DWORD> size;
        } sheet;
    };
    BYTE reserved46[2];
    Packed<const WCHAR*> jobName;
};
static_assert(offsetof(QirJobRecord, printer) == 10 && offsetof(QirJobRecord, state) == 22);
static_assert(offsetof(QirJobRecord, start.copies) == 34 && offsetof(QirJobRecord, start.copiesSize) == 42);
static_assert(offsetof(QirJobRecord, sheet.buffer) == 30 && offsetof(QirJobRecord, sheet.size) == 38);
static_assert(offsetof(QirJobRecord, jobName) == 48);

enum : INT {
    QIRJOB_STOPPED = -1,
    QIRJOB_FAILED = 0,
    QIRJOB_DONE = 1,
    QIRJOB_BUFFER_TOO_SMALL = 2,  // the size says what is needed: call again
};

extern "C" {
// For each job the render module calls the first once, the second before each sheet and the last at the end, and puts
// the texts that it gets into the print stream. Sizes are in bytes, those of the buffers at first and then those of the
// texts. Without settings the printer's default ones count; others may be repaired.
INT WINAPI QirStartJob(DriverDevmode* settings, char* buffer, DWORD* size, QirJobRecord* job);
INT WINAPI QirStartSheet(DriverDevmode* settings, QirJobRecord* job);
INT WINAPI QirEndJob(DriverDevmode* settings, char* buffer, DWORD* size, QirJobRecord* job);

// Device values that the converter cannot read from the settings. E_NOTIMPL when none was asked for.
HRESULT WINAPI MxdcGetPDEVAdjustment(HANDLE printer, DWORD size, const DEVMODEW* settings, DWORD, void*,
                                     PrintPropertiesCollection* properties);

// Not every <winddiui.h> declares these two.
LONG WINAPI DrvDocumentProperties(HWND window, HANDLE printer, LPWSTR deviceName, PDEVMODEW output, PDEVMODEW input,
                                  DWORD mode);
LONG WINAPI DrvAdvancedDocumentProperties(HWND window, HANDLE printer, LPWSTR deviceName, PDEVMODEW output,
                                          PDEVMODEW input);
}
