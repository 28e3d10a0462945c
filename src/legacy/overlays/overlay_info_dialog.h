// The dialog that tells for which paper, resolution and colours an overlay was made.
#pragma once

#include "ui/framework/controls/dialog.h"

void ShowOverlayInfo(Dialog page, const OverlayFileEntry& overlay, bool withPicture);
