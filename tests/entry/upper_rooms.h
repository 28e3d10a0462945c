// Stands in for the property sheets and the job output, as far as they are missing, and writes down what the entry
// points ask of them. The test program has entry points of its own for that; those of the module itself are called
// elsewhere.
#pragma once

#include <string>
#include <vector>

extern std::vector<std::string> asked;
