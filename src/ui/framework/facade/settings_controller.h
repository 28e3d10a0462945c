// The settings controller: the job-ticket engine, as property sheets and the job output work with it. There is one at
// most; without it, these functions do nothing.
#pragma once

#include "ui/framework/context/sheet_context.h"

// Starts it for the sheet's printer, with copies of the engine's data files in the user's folder. The settings of
// PostScript printers stand apart from all others'.
void UiCreateController(const SheetContext& context, DWORD primaryLanguage, bool isPcl);

// Takes over the first of the two files that has a name.
void UiLoadSettingsFile(const WideText& path, const WideText& otherwise);

void UiPurgeStaleTicketFiles(DWORD minutes);  // saved job tickets that old, whose jobs are long done

// The folders in which the engine's files lie. They are made when they are missing.
struct WorkingFolderNames {
    WideText company;
    WideText product;
    WideText printer;
    WideText share;  // users of a share work in a folder of its name
    bool isShared;
};
struct WorkingFolders {
    WideText user;     // of all the user's printers, without a final backslash
    WideText working;  // of the user; of this printer as long as no share is named
    WideText shared;   // of all users, for a shared printer
};
WorkingFolders UiMakeWorkingFolders(const WorkingFolderNames& names);
