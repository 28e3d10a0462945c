// The dialog in which the user chooses the printer font for one system font.
#pragma once

#include <optional>

#include "ui/framework/controls/dialog.h"
#include "ui/pages/fonts/font_pairs.h"

// For a new pair, which is empty, the user chooses the system font too. None when the dialog is cancelled.
std::optional<FontPair> AskForFontPair(Dialog page, FontPair pair = {});
