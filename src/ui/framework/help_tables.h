// What the help file has to say about which page and control.
#pragma once

#include <span>
#include <vector>

#include "pal/text.h"

WideView PageLookupHelpTopicName(DWORD id);  // empty for an id without a topic

// As HTML Help takes it: pairs of a control's id and the number of its popup text, ended by two zeros.
extern const DWORD HelpPopupIdTable[];

// That table after further pairs. HTML Help takes the first pair that it finds for a control.
std::vector<DWORD> HelpPopupIdsWith(std::span<const DWORD> first);
