// What a Windows source gets from <windows.h>, one header for each family of calls.
#pragma once

#include <windef.h>
#include <winerror.h>

#include <fileapi.h>            // files, folders, search, mapping
#include <heapapi.h>            // the process heap
#include <libloaderapi.h>       // modules, resources, activation contexts
#include <processthreadsapi.h>  // processes, thread-local storage, thread tokens
#include <profileapi.h>         // INI files
#include <stringapiset.h>       // 16-bit text, code pages
#include <synchapi.h>           // critical sections, waiting
#include <sysinfoapi.h>         // clock, user, computer, environment, locale
#include <wingdi.h>             // DEVMODE, device contexts, fonts
#include <winreg.h>             // registry
#include <winuser.h>            // messages, message boxes
#include <winver.h>             // version blocks
