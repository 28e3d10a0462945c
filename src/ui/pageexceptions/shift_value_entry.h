// Typing and stepping in the four edits of the image-shift panel.
#pragma once

#include "ui/pageexceptions/PageExceptionEditor.h"

// On every notification of one of them: repairs its text, has the back follow the front, and offers Apply.
void PageExceptionFilterShiftEdit(PageExceptionEditor& editor, int edit);

// A step of the scroll bar beside one. Other scroll bars are ignored.
void PageExceptionStepShiftValue(PageExceptionEditor& editor, WORD scrollCode, int bar);
