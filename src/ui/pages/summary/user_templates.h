// The templates on the summary page. A template is a settings file under a name of the user's choice; the page's combo
// box lists those that were saved or opened, after the current and the default settings.
#pragma once

#include "ui/framework/controls/dialog.h"

void UserTemplatesInit(Dialog page);
void UserTemplateOnSelection(Dialog page);

// The buttons. A file that holds no settings is neither applied nor opened.
void UserTemplateApplySelection(Dialog page);
void UserTemplateOpen(Dialog page);
void UserTemplateSave(Dialog page);
void UserTemplateDelete(Dialog page);  // the file too
