// Where a printer has no use for a group of controls, the one above takes its room.
#pragma once

#include "ui/framework/controls/dialog.h"

// Makes the controls longer by what the first of them lacks to end where the hidden group does.
inline void TakeRoomOf(Dialog page, int hiddenGroup, std::initializer_list<int> ids) {
    const LONG room = page[hiddenGroup].bounds().bottom - page[*ids.begin()].bounds().bottom;
    for (const int id : ids) {
        RECT bounds = page[id].bounds();
        bounds.bottom += room;
        page[id].setBounds(bounds);
    }
}
