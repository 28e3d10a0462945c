// The settings of the job in words, under the titles of the pages on which they are changed.
#pragma once

#include "ui/framework/controls/dialog.h"

// Fills the summary page's list anew from the settings controller.
void SettingsSummaryList(Dialog page);
