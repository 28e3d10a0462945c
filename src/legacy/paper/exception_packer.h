// Writes page exceptions into the settings: the reverse of DevmodeUnpackExceptionInfo.
#pragma once

#include "driver/devmode/exception_info.h"

// The exceptions were unpacked from these settings, with these watermarks, and have been edited since. Those without a
// type are left out, and the others close up. When they do not all fit, the settings stay as they are.
//
// A watermark that the list lacks is written as the settings had it. A style that they did not have is known by its
// length of 0, and is then left out.
void DevmodePackExceptionInfo(const PrinterConfiguration& configuration, const PageExceptions& exceptions,
                              std::span<const WatermarkRecord> watermarks, PrivateDevmode& settings);
