// Numbers as texts, whatever the user's language. Nobody needs them at present.
#pragma once

#include <string>

#include "pal/text.h"

std::string EngineIntToText(LONG value);
std::string EngineDoubleToText(double value, int decimals);  // further decimals are cut off
std::string EngineHexText(DWORD value);                      // "0x1F"

// These read up to the first character that belongs to no such number.
DWORD EngineTextToUnsigned(WideView text);
double EngineTextToDouble(WideView text);
