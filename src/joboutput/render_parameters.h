// What the render module must know to turn pages into images: a block of "key=value" entries with a NUL after each.
// Buffer and size as in job_text.h.
#pragma once

#include "ui/framework/context/sheet_context.h"

enum class RenderBlock { failed = -1, tooLarge = 0, written = 1 };

RenderBlock JobBuildRenderParameters(char* buffer, DWORD& size, const WCHAR* jobName, DriverDevmode& settings,
                                     const SharedConfiguration& configuration);
RenderBlock JobBuildSheetRenderParameters(char* buffer, DWORD& size, const DriverDevmode& settings,
                                          const PrinterConfiguration& configuration);
RenderBlock JobBuildEndRenderParameters(char* buffer, DWORD& size, const DriverDevmode& settings,
                                        const PrinterConfiguration& configuration);
