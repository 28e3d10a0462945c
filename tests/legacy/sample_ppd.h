// A small PPD with the four groups of entries that describe a paper.
#pragma once

inline constexpr char kSamplePpd[] =
    "*PPD-Version: \"4.3\"\r\n"
    "*OpenUI *PageSize: PickOne\r\n"
    "*PageSize A4/A4: \"\r\n"
    "\r\n"
    "  <</PageSize [595 842]>> setpagedevice\"\r\n"
    "*End\r\n"
    "*CloseUI: *PageSize\r\n"
    "*PageRegion A4/A4: \"<</PageSize [595 842]>> setpagedevice\"\r\n"
    "\r\n"
    "*% Margins\r\n"
    "*ImageableArea A4/A4: \"12 12 583 830\"\r\n"
    "*% Sizes\r\n"
    "*PaperDimension A4/A4: \"595 842\"\r\n"
    "*PaperDimension Legal: \"612 1008\"";
