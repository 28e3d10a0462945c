// The punching half of the finishing page: the pattern of holes, and which covers, inserts and other media get them.
#pragma once

#include "ui/framework/controls/dialog.h"

void PunchingInit(Dialog page);
void PunchingRefresh(Dialog page);

// These ignore what is not theirs.
void PunchingOnCommand(Dialog page, int id, WORD code);
void PunchingOnNotify(Dialog page, UINT code);
