// Plays a user in front of the driver's property sheets.
#pragma once

#include "host.h"
#include "testing/steps.h"

// The folder of a first argument "pictures=FOLDER", which is taken off. Empty when there is none.
std::filesystem::path takePictureFolder(Arguments& arguments);

// Steps that leave the sheet open end with OK.
void takeSteps(platform::User& user, const std::vector<platform::Step>& steps);

// The titles of the pages, as the user finds them the next time. A folder that is named gets a picture of each.
std::vector<std::string> visitPages(platform::User& user, const std::filesystem::path& pictures);
