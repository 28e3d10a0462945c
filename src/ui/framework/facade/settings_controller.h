// The start and the end of the settings controller, through which property sheets and the job output work with the
// job-ticket engine. A thread has one at most, and whoever starts it deletes it again. The other headers of this folder
// have what can be done with it.
//
//     UiCreateController(sheet, PRIMARYLANGID(GetUserDefaultLangID()), isPcl);
//     UiLoadSettingsFile(path, {});
//     ...
//     UiDeleteController();
#pragma once

#include "ui/framework/context/sheet_context.h"

class TKV_Controller;

// Starts it for the sheet's printer, with copies of the engine's data files in the user's folder and with the job
// settings that were saved for the printer. A controller that exists stays as it is, whichever printer it was for.
void UiCreateController(const SheetContext& context, DWORD primaryLanguage, bool isPcl);
// The same with all that a document sheet shows: the document's saved ticket, or else the printer's page exceptions.
void UiStartControllerForSheet(const SheetContext& context);
void UiDeleteController();

bool UiHasController();
LONG UiGetControllerInitStatus();  // 0, or -1 ever since a start on this thread found no installed driver

// Around a job that a sheet prints itself, since a job's start takes the controller over and deletes it. The thread has
// none for so long, and then the same again.
class ControllerSetAside {
  public:
    ControllerSetAside();
    ~ControllerSetAside();

  private:
    std::unique_ptr<TKV_Controller> _controller;
};

// The same by way of a file, which is why no page uses it: the file has no place for page ranges without settings, and
// when it cannot be written or read all unsaved settings are lost. The second loads the saved ticket that the sheet's
// settings name, and otherwise what the first has saved.
void UiSaveTempSettingsAndDeleteController();
void UiStartControllerForDocument(const SheetContext& context);
WideText TemporarySettingsPath();  // where that is
