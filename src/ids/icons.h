// Icons of buttons, and the logo. A button that belongs to a choice has two: _ON while it is selected, _OFF otherwise.
#pragma once

// A bitmap that goes by its name. It fills the upper part of the branded About dialog: 360 x 228 pixels, whose lowest
// 30 are plain white for the version lines.
#define IDB_BRAND_LOGO "IDI_Zerak_BITMAP"

// Where an insertion stands in the job ticket
#define IDI_TICKET_END_ON 343
#define IDI_TICKET_END_OFF 344
#define IDI_TICKET_START_ON 345
#define IDI_TICKET_START_OFF 346
