// Which characters the printer accepts in the names of the media catalogue and in texts of the job ticket.
#pragma once

#include "pal/text.h"

bool CheckMediaNameChars(WideView text);
bool CheckTicketTextChars(WideView text);

// For a text in a buffer: on request it is cut before the first character that is refused.
bool CheckMediaNameChars(WCHAR* text, int length, bool cut);
bool CheckTicketTextChars(WCHAR* text, int length, bool cut);
