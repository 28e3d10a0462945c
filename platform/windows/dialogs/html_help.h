// HTML Help, in the system's library hhctrl.ocx. It shows nothing: what it is asked for is written down.
#pragma once

#include <windows.h>

#include <string>
#include <vector>

namespace platform {

struct HelpRequest {
    UINT command;      // HH_...
    std::string file;  // with the topic after "::"
    int control = 0;   // popups: the id of the control,
    DWORD helpId = 0;  // and what the caller's table has for it; 0 when it has nothing
    bool operator==(const HelpRequest&) const = default;
};

std::vector<HelpRequest> helpRequests();
void recordHelp(HelpRequest request);  // for the popups of the system's own windows

}  // namespace platform
