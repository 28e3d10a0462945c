// Settings files: the printer's own, saved job tickets and user templates. Each holds all settings of a job, with its
// page exceptions. Without a controller these functions do nothing and return 0 or an empty text.
//
//     if (!UiSaveSettingsFile(path, SavedFor::oneDocument)) ...
#pragma once

#include "pal/text.h"

// A file for all documents gets nothing that belongs to one of them: no copies, and no user's name.
enum class SavedFor { oneDocument, allDocuments };
// False when it could not be done. An old file is as it was then, and no new one is left.
[[nodiscard]] bool UiSaveSettingsFile(const WideText& path, SavedFor documents);

// The steps of a save. Its path begins as a name without a folder.
void UiSetPreferencePath(WideView path);

// Takes over the first of the two files that has a name. A file that is not there leaves the job settings as they are
// and the page exceptions as they were last saved or loaded.
void UiLoadSettingsFile(const WideText& path, const WideText& otherwise);
// The same for a job that is to be printed: media that the catalogue has lost come from the file.
void UiLoadSettingsOfJob(const WideText& path);
// A new controller has only the job settings of its initial file. This gives it the page exceptions too.
void UiRestorePageExceptions();
// Whether that is the controller's initial file, and could be read. Settings that are not known must not be replaced.
bool UiHasStartedFromSettingsFile(WideView path);
bool UiIsSettingsFile(WideView path);  // one from which a load would get anything; it needs no controller

void UiPurgeStaleTicketFiles(DWORD minutes);  // saved job tickets whose jobs are long done

WideText UiGetUserDefinedMediaPath();  // the user's folder for this printer, with a final backslash

// Nothing in the driver calls what follows.
// The file that was loaded last, or that the next load without a name reads.
void UiSetPreferenceAlternatePath(WideView path);
WideText UiGetPreferencePath();
// The engine's status: not 0 when the file could not be written to its end.
[[nodiscard]] LONG UiSavePreferences();
WideText UiGetPreferenceAlternatePath();
// The saved file as a block of bytes.
DWORD UiSavePreferenceData();                       // saves; the size of the file at the alternate path
void UiGetPreferenceData(void* bytes, DWORD size);  // that file, when the size is that one
void UiPutPreferenceData(const void* bytes, DWORD size);
DWORD UiGetReservedWord();  // 0; 7 without a controller
