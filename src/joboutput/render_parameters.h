// What the render module must know to turn pages into images: a block of "key=value" entries with a NUL after each.
//
// Buffer and size as in job_text.h, except that a block which doesn't fit reports somewhat more than it takes: call
// again with that size, not with the one that a block has when it is written.
#pragma once

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

enum class RenderBlock { failed = -1, tooLarge = 0, written = 1 };  // failed: the configuration has no printer

// For the start of a job, each sheet and the end. A printer that takes plain images gets the raster block each time.
// For other printers, the first tells what their language can do, and the last carries the PJL that ends the job.
[[nodiscard]] RenderBlock JobBuildRenderParameters(char* buffer, DWORD& size, const WCHAR* jobName,
                                                   DriverDevmode& settings, const SharedConfiguration& configuration);
[[nodiscard]] RenderBlock JobBuildSheetRenderParameters(char* buffer, DWORD& size, const DriverDevmode& settings,
                                                        const PrinterConfiguration& configuration);
[[nodiscard]] RenderBlock JobBuildEndRenderParameters(char* buffer, DWORD& size, const DriverDevmode& settings,
                                                      const PrinterConfiguration& configuration);

// Colour, resolution and the options that the user chose. The rest of the buffer is filled with zeros.
[[nodiscard]] RenderBlock JobBuildRasterRenderParameters(char* buffer, DWORD& size, const DriverDevmode& settings,
                                                         const PrinterConfiguration& configuration);
