// The middle of the job page. One list of the catalogue's media serves five fields: the body of the document, its two
// covers, the interleaves between transparencies and the separator sheets. A row of buttons says which one it shows.
#pragma once

#include "ui/framework/controls/dialog.h"

// Of the job, as the settings controller has it.
bool HasInterleaves();
bool HasSeparators();

void ListCatalogue(Dialog page);  // its media and its path

// Jobs take their media from the catalogue that was loaded last. One that the user has only looked into is not theirs.
void KeepCatalogueChoice(Dialog page);  // once it is applied
void UndoCatalogueChoice(Dialog page);  // back to what was last applied, when the sheet closes

void InitMediaFields(Dialog page);
void RefreshMediaFields(Dialog page);

void MainJobPageShowBodyField(Dialog page);
void MainJobPageShowInterleafField(Dialog page);  // and takes the covers away: transparencies have none

// Below the buttons of the fields, while no cover is chosen there. It depends on the paper size too.
void ShowMediaHint(Dialog page);

// Enables the fields that the job has. If the list shows another one, it goes back to the body.
void OfferMediaFields(Dialog page);

void MainJobPageStoreMediaChoice(Dialog page);  // the selected medium, for the field that is shown
void OnMediaClick(Dialog page, int id);         // ignores other controls
