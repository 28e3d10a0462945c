// What a printer is made of and what it can do, as its user sees it.
#pragma once

#include "host.h"

// Makes changes such as "+FoldUnit" and "-HardDisk", and returns the names of the units that the printer has then.
std::vector<std::string> unitsAfter(Host& host, const Arguments& changes);
