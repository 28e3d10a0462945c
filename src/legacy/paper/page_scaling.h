// The scaling group of the paper page. Pages are either fitted to a target paper or zoomed, and each rules out the
// other.
#pragma once

#include "ui/framework/controls/dialog.h"

void InitScaling(Dialog page);    // shows the settings
void RefillTargets(Dialog page);  // after the printer's options or the document's paper have changed
void EnableScaling(Dialog page);  // for what is chosen here and on the media page

void OnScalingCommand(Dialog page, WPARAM command);  // ignores what is not the group's
void OnZoomSlider(Dialog page, WORD scrollCode);

bool ScalingDiffers(Dialog page);  // from the settings
void StoreScaling(Dialog page);
