// The settings of the job, as the pages read and change them: by identifier (Setting), with the values that
// TKV_Settings.h names.
//
//     if (UiGetFeature(Setting::sides) == Sides::booklet) ...
//     if (LONG conflict = UiSetFeature(Setting::frontCoverMedium, index, UiGetMediaName(index))) ...
//
// This and its neighbours are the facade of the settings controller. Without a controller (settings_controller.h) a
// function does nothing and returns what is said after "else", otherwise 0, false or an empty text.
#pragma once

#include <string_view>

#include "controller/controller_records.h"
#include "pal/user_name.h"

constexpr LONG kNoController = -1;

LONG UiGetFeature(DWORD id);  // -1 for a setting that has no value to read; else kNoController

// Returns the string id of the conflict's message, and then the setting is as it was, or 0; else kNoController. A
// medium has its index in the catalogue as the value and its name as the text. Pages call UiSetFeatureWithMessage,
// which shows the conflict.
[[nodiscard]] LONG UiSetFeature(DWORD id, DWORD value, WideView text = {}, DWORD extra = 0);

// Sets an option that no rule looks at and that leaves the job's settings the defaults: the check boxes of the
// PostScript options. UiGetFeature reads it.
void UiSetOption(DWORD id, DWORD value);

WideText UiGetJobSettingText(DWORD id);   // of any setting that has one
WideText UiGetJobSettingsText(DWORD id);  // of the six media only, as the engine has them

// The defaults for everything: settings, options, the custom insertion, and no page exceptions.
void UiResetJobSettings();

// Whether a reset or a settings file has replaced everything since the last call. It is for the page-exception editor,
// which keeps lists of its own.
bool UiTestAndClearSettingsReplaced();

// Whether a catalogue was loaded since the last call for the same thing; else unchanged.
enum class Change { changed, unchanged };
Change UiTestAndClearChanged(Watched what);

// Whoever opens or prints the job, it is theirs. So is the name of one that is stored or sent without any: the printer
// would ignore an empty one. A name that was given so goes on to the next user.
void UiGiveJobToUser(const WideText& user = LogonUserName());

// Copies, without a check. UiSetFeature takes numbers that do not fit a DEVMODE, too.
DWORD UiGetCopies();  // else 1
void UiSetCopies(SHORT copies);

// Punching.
DWORD UiGetPunchValue();                  // the job's pattern of holes; 0 while it is not punched
DWORD UiGetUsualPunchValue();             // the same, but in place of 0 the usual one in the user's country
void UiSetPreferenceOption(DWORD value);  // keeps the pattern that the user has chosen; 1 is none and is ignored

// What the user has inserted into the comment block. The text is cut to 254 bytes, the path to 254 characters.
CustomInsertionBlock UiGetCustomInsertion();  // else one that inserts nothing
void UiSetCustomInsertion(DWORD kind, DWORD place, std::string_view text, WideView filePath);  // InsertionKind, -Place

// Nothing in the driver calls what follows.
bool UiAreDefaultsLoaded();  // true until a setting is set
