// From a description file to its model.
#pragma once

#include "config/model/description_model.h"

// Reads the description into an empty model and marks what is installed. The multi-string holds "name=1" or "name=0"
// for each unit; a unit without an entry keeps the state in which it is shipped. False when there are no paper sizes.
// Raises cmnException when the file cannot be read; the model then holds what came before.
bool ModelLoad(DescriptionModel& model, const WCHAR* path, const WCHAR* installableOptions, ConfigMode mode);
