// What a Windows source gets from <windows.h>, one header for each family of calls.
#pragma once

#define _WINDOWS_

#include <windef.h>
#include <winerror.h>

#include <fileapi.h>            // files, folders, search, mapping
#include <heapapi.h>            // the process heap
#include <libloaderapi.h>       // modules, resources, activation contexts
#include <processthreadsapi.h>  // processes, thread-local storage, thread tokens
#include <profileapi.h>         // INI files
#include <securitybaseapi.h>    // access lists of files
#include <stringapiset.h>       // 16-bit text, code pages
#include <synchapi.h>           // critical sections, waiting
#include <sysinfoapi.h>         // clock, user, computer, environment, locale
#include <wingdi.h>             // DEVMODE, device contexts, fonts
#include <winnls.h>             // numbers in the form of a locale
#include <winreg.h>             // registry
#include <winuser.h>            // windows, dialogs, controls, messages
#include <winver.h>             // version blocks

// Compiled for Windows (tests/ready_for_windows.cmake), a source loses these words to macros, as it does there.
#ifdef _WIN32
#ifndef NOMINMAX
#define min(a, b) ((a) < (b) ? (a) : (b))
#define max(a, b) ((a) > (b) ? (a) : (b))
#endif
#define small char
#define hyper long long
#define interface struct
#define near
#define far
#define pascal
#define IN
#define OUT
#define OPTIONAL
#define ERROR 0
#define IGNORE 0
#define DELETE 0x10000
#define Yield()
#endif
