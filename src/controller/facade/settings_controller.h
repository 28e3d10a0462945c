// The start and the end of the settings controller, through which property sheets and the job output work with the
// job-ticket engine. The other headers of this folder have what can be done with it.
//
//     ControllerHolder holder;
//     const ControllerInUse inUse(&holder);
//     UiCreateController(printer, PRIMARYLANGID(GetUserDefaultLangID()), isPcl);
//     UiLoadSettingsFile(path, {});
#pragma once

#include "config/configuration.h"
#include "config/store/printer_access.h"
#include "controller/facade/working_folders.h"
#include "driver/devmode/devmode.h"

class TKV_Controller;

// Each open sheet and each job has a controller of its own: a job may start, or another sheet be opened, on the thread
// of a sheet with choices that nobody has saved.
class ControllerHolder {
  public:
    ControllerHolder() = default;
    ~ControllerHolder();  // deletes the controller
    ControllerHolder(const ControllerHolder&) = delete;
    ControllerHolder& operator=(const ControllerHolder&) = delete;

  private:
    friend class ControllerInUse;
    TKV_Controller* _controller = nullptr;
};

// Until its end, all functions of this folder work on that holder's controller. Null changes nothing. A thread has one
// controller without a holder, too; whoever starts that deletes it again.
class ControllerInUse {
  public:
    explicit ControllerInUse(ControllerHolder* holder);
    ~ControllerInUse();
    ControllerInUse(const ControllerInUse&) = delete;
    ControllerInUse& operator=(const ControllerInUse&) = delete;

  private:
    TKV_Controller** const _former;
};

// Starts it for the printer, with copies of the engine's data files in the user's folder and with the job
// settings that were saved for the printer. A controller that exists stays as it is, whichever printer it was for.
void UiCreateController(HANDLE printer, DWORD primaryLanguage, bool isPcl);

// Whose jobs follow what a document sheet saves. Users who may not change a shared printer have settings of their own.
enum class SettingsOwner { printer, user, document };
SettingsOwner UiSettingsOwner(PrinterWriteAccess access, const PrinterFolders& folders);
// Starts the controller with all that such a sheet shows: the ticket with its owner's settings, or else the printer's,
// with their page exceptions.
void UiStartControllerForSheet(const PrinterConfiguration& configuration, const DriverDevmode& settings,
                               PrinterWriteAccess access);
void UiDeleteController();

bool UiHasController();

// Nothing in the driver calls what follows.
LONG UiGetControllerInitStatus();  // 0, or -1 ever since a start on this thread found no installed driver
// An end and a start by way of a file: it has no place for page ranges without settings, and when it cannot be written
// or read all unsaved settings are lost. The second loads the saved ticket that the settings name, and otherwise what
// the first has saved.
void UiSaveTempSettingsAndDeleteController();
void UiStartControllerForDocument(const PrinterConfiguration& configuration, const DriverDevmode& settings);
WideText TemporarySettingsPath();  // where that is
