// Finds the options that a print ticket names, each by a namespace and a name.
//
// The first option with that name decides. When the user cannot choose it at present, or there is none, the result is
// the feature's default option unless another result is named here.
#pragma once

#include "config/configuration.h"

struct TicketOption {
    WideView namespaceUri;
    WideView name;
};

// The value of a DEVMODE, also for a type that the user cannot choose.
SHORT ConfigFindMediaTypeByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted);
WORD ConfigFindInputBinByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted);  // the bin id
LONG ConfigFindMediaColorByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted);
LONG ConfigFindOutputBinByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted);
// -1 for none
LONG ConfigFindResolutionByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted);
LONG ConfigFindStaplingByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted);
LONG ConfigFindPunchingByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted);
LONG ConfigFindSignatureProcessingByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted);
LONG ConfigFindPhotoIntentByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted);
LONG ConfigFindGenericOptionByPtName(const PrinterConfiguration& configuration, LONG n, const TicketOption& wanted);

// How this driver writes the name of an option into print tickets: without blanks and brackets. Names are found in both
// forms.
WideText SanitizeOptionName(WideView name);
