// The About dialog of the job page: the maker's logo, the build of the driver, and the credits.
#pragma once

#include "ui/framework/controls/dialog.h"

void ShowBrandedAbout(Dialog page);
