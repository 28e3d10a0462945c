// What all templates have in common. Lengths are dialog units.
//
// A page keeps a margin of 7. Its group boxes are 7 apart; their contents begin 7 from the left and 13 from the top.
// Buttons are 14 high and at least 50 wide, edits and combo boxes 13, check boxes 10, labels 9; icon buttons are
// 26 x 24. A label stands left of its field and 2 lower, or 11 above a list. What depends on a check box is indented by
// 12. Templates hold no texts, so that one serves every language.
#pragma once

// Of every page of the document sheet: 660 x 520 pixels, so that the sheet fits a screen of 1366 x 768.
#define PAGE_WIDTH 440
#define PAGE_HEIGHT 320

#define PAGE_STYLE DS_SHELLFONT | WS_CHILD | WS_DISABLED | WS_CAPTION
#define MODAL_STYLE DS_SHELLFONT | DS_MODALFRAME | WS_POPUP | WS_CAPTION | WS_SYSMENU

#define LIST_STYLE LBS_NOTIFY | LBS_NOINTEGRALHEIGHT | WS_VSCROLL | WS_TABSTOP
#define COMBO_STYLE CBS_DROPDOWNLIST | WS_VSCROLL | WS_TABSTOP
#define TABLE_STYLE LVS_REPORT | LVS_SHOWSELALWAYS | LVS_NOSORTHEADER | WS_BORDER | WS_TABSTOP
#define PAINTED_AREA NOT WS_VISIBLE  // a label that only tells the dialog where to paint
