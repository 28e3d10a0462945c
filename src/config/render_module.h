// The module that makes the printer's data out of a job's pages. It has a version of its own.
#pragma once

#include "config/configuration.h"

WideText FindRenderModulePath(const PrinterConfiguration& configuration);  // empty when there is none
WORD GetRenderModuleVersion(const PrinterConfiguration& configuration);    // 0x0401 for 4.1
