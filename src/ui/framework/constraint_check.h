// The constraints of the printer's description, such as a tray that takes no heavy paper: the sheet's choices are
// collected, the configuration judges them (ConfigApplyConstraints), and its outcome is shown. That happens when a page
// appears; the checks after each change, and whatever is shown on pages, serve only the older pages, which no sheet
// has.
#pragma once

#include "config/model/model_options.h"
#include "ui/framework/controls/dialog.h"

ConstraintChoiceSet CollectConstraintChoices(const SheetContext& sheet);

// The outcome for a feature goes to the older page that shows it, and into the DEVMODE while that page does not exist.
// A constraint's message may ask first.
void ShowConstraintResult(Dialog page, const ConstraintChoiceSet& set);

void ConstraintApplyToCombo(const ConstraintChoice& choice, Dialog page, int comboId);
