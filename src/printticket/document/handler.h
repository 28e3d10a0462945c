// What the provider expects of a feature's two functions. Both keep nothing between calls and report nothing: what
// cannot be written is missing from the document, and what cannot be read stays as it is in the DEVMODE.
#pragma once

#include "printticket/document/PTDocument.h"

class DevmodeHolder;

// With a holder the document is a ticket, and gets the option that the DEVMODE selects with its parameters' values.
// Without one it is the capabilities, and gets every option with its parameters' definitions. A feature that the
// printer lacks is in neither, and what others have written stays as it is.
using FeatureWriter = void(PTDocument& document, const DevmodeHolder* holder);

// Changes the DEVMODE only when the ticket has the feature.
using FeatureReader = void(PTDocument& document, DevmodeHolder& holder);
