// Settings files: the printer's own, saved job tickets and user templates. Each holds all settings of a job, with its
// page exceptions. Without a controller these functions do nothing and return 0 or an empty text.
//
//     UiSetPreferencePath(path);
//     if (UiSavePreferences() != 0) ...
#pragma once

#include "pal/text.h"

// Where a save goes. Set it first: it begins as a name without a folder.
void UiSetPreferencePath(WideView path);
WideText UiGetPreferencePath();
// The engine's status: not 0 when the file could not be written to its end. One that cannot be created gives 0.
[[nodiscard]] LONG UiSavePreferences();
// For a file that serves all documents of a printer: without what belongs to one, its copies and its user's name.
[[nodiscard]] LONG UiSavePreferencesForAllDocuments();

// Takes over the first of the two files that has a name. A file that is not there leaves the job settings as they are
// and the page exceptions as they were last saved or loaded.
void UiLoadSettingsFile(const WideText& path, const WideText& otherwise);
// A new controller has only the job settings of its initial file. This gives it the page exceptions too.
void UiRestorePageExceptions();
// Whether that is the controller's initial file, and could be read. Settings that are not known must not be replaced.
bool UiHasStartedFromSettingsFile(WideView path);
bool UiIsSettingsFile(WideView path);  // one from which a load would get anything; it needs no controller
// The file that was loaded last, or that the next load without a name reads.
void UiSetPreferenceAlternatePath(WideView path);
WideText UiGetPreferenceAlternatePath();

void UiPurgeStaleTicketFiles(DWORD minutes);  // saved job tickets that old, whose jobs are long done

WideText UiGetUserDefinedMediaPath();  // the user's folder for this printer, with a final backslash

// The saved file as a block of bytes. Nobody asks for it at present.
DWORD UiSavePreferenceData();                       // saves; the size of the file at the alternate path
void UiGetPreferenceData(void* bytes, DWORD size);  // that file, when the size is that one
void UiPutPreferenceData(const void* bytes, DWORD size);
DWORD UiGetReservedWord();  // 0; 7 without a controller
