// The media of the catalogue in a list box or a combo box. Every item has its medium's catalogue index as item data.
//
//     FillMediaList(page.listBox(IDC_MEDIA));
//     SelectMedium(page.listBox(IDC_MEDIA), UiGetJobSettingText(Setting::bodyMedium));
//     page[IDC_DESCRIPTION].setText(DescribeMedium(page, page.listBox(IDC_MEDIA).selectedData()));
#pragma once

#include "ui/framework/controls/dialog.h"

// A medium as the settings hold it.
struct MediumChoice {
    static constexpr LONG kNone = -1;
    LONG index = kNone;
    WideText name = {};
};

// In place of the items that it has. The first is selected.
void FillMediaList(const ItemList& list);

// The item "(same as the body)" above the media. The selection stays with its item.
bool HasNoneEntry(const ItemList& list);
void SetNoneEntry(Dialog page, const ItemList& list, bool present);

// The item of exactly that name; else the first that begins with it; else, and for an empty name, the first of all.
int FindMedium(const ItemList& list, WideView name);
inline void SelectMedium(const ItemList& list, WideView name) { list.select(FindMedium(list, name)); }

// Nothing while no item is selected. "(same as the body)" has no index and no name.
std::optional<MediumChoice> SelectedMedium(const ItemList& list);

// "210 x 297 mm, white, 80 gsm, plain, two sides, precollated: no, punchable: yes". Empty when there is no such medium.
WideText DescribeMedium(Dialog page, LONG index);
