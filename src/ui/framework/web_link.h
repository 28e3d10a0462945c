// The way from the logo on a page to the maker's web site.
#pragma once

#include "pal/text.h"

// Starts the browser that is registered for http. Does nothing when there is none.
void OpenWebAddress(const WideText& address);
