// What is wrong with the layout of a dialog or a page, as it shows now.
//
//     EXPECT_EQ(user.open("Finishing").layoutFaults(), "");
#pragma once

#include <windows.h>

#include <set>
#include <string>

namespace platform {

// A line for each fault, with the ids and texts of the controls; nothing when there is none. Of a sheet it looks at the
// visible page too. Hidden controls do not count. These are faults:
//
// - A control is not wholly inside its dialog.
// - Two controls overlap. A group box or a frame may contain another, clear of its title, but not cross it.
// - A text is cut off, or has next to nothing to spare: Windows' own fonts differ a little from ours. Every item of a
//   list counts. Exempt are labels with an ellipsis style, and edit controls that scroll, unless the text is as short
//   as a number. An icon that is larger than the face of its button is cut off too.
// - Two controls have the same access key.
// - A label or a button has neither text nor icon.
// - An edit control, a combo box or a list has no label. That is a text, check box or radio button before it in the tab
//   order, and next to it on the left or just above; or the title of a group box just above; or its column headings.
//
// The controls named in `unlabelled` may be empty, or without a label.
std::string layoutFaults(HWND dialog, const std::set<int>& unlabelled = {});

// The ids of a resource library's dialog templates. A live dialog knows its own: windowOf(it)->dialog.templateId.
std::set<int> dialogTemplates(HMODULE library);

}  // namespace platform
