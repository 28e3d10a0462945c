// A preferences file of the current format.
#include "preferences_round_trip.h"

FUZZ(input) { LoadAndKeep("WN648" + std::string(input)); }
