// What the user may type into the fields that go into the job ticket.
#pragma once

#include "ui/framework/controls/control.h"

// For the names of a destination, a stored job and a printer. They become parts of paths on the printer.
bool IsAllowedInfoChar(WCHAR character);

// Cuts the edit's text before its first character that is not allowed, and returns whether there was one. The edit has
// then notified its page of the shorter text already.
bool CutAtRefusedCharacter(const Control& edit, bool (*isAllowed)(WCHAR));

// The same for a name that takes too many bytes in the ticket, as 140 ideographs do. The job would get no ticket at
// all.
bool CutToTicketLine(const Control& edit);

// One byte for each character: its low eight bits. Japanese keyboards type wide forms of ASCII characters and katakana,
// which become the single bytes of code page 932 where that is the system's.
std::string UiWideToNarrowText(WideView text);
WideText WidenBytes(std::string_view bytes);
