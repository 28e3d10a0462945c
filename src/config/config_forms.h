// Forms that users add to the spooler serve as paper sizes of every printer that can take them.
#pragma once

#include "config/configuration.h"
#include "config/paper_dimensions.h"

// The forms that are no paper of the configuration yet and lie within its custom sizes. Their ids and sizes are added
// to the printer data value "PaperSizes", where the render module finds them. Nothing when that, the forms or the
// user's sizes cannot be read: they could get ids of other papers.
std::optional<std::vector<CustomSizeEntry>> ReadFormCustomSizes(HANDLE printer,
                                                                const PrinterConfiguration& configuration);

// In 0.1 mm; nothing for a form that the spooler doesn't know.
std::optional<PaperDimensions> FindFormSize(HANDLE printer, WideView name);

// Those of all users of the spooler, whichever printers can take them.
std::optional<std::vector<WideText>> ReadUserFormNames(HANDLE printer);  // nothing when the spooler does not tell
