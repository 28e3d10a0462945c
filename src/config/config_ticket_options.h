// Finds the options that a print ticket names, each by a namespace and a name.
//
// The first option with that name decides. When the user cannot choose it at present, or there is none, the answer is
// the feature's default option unless another answer is named here.
#pragma once

#include "config/configuration.h"

// How this driver writes the name of an option into print tickets: without blanks and brackets. A name is found in both
// forms.
WideText SanitizeOptionName(WideView name);

SHORT ConfigFindMediaTypeByPtName(const PrinterConfiguration& configuration, WideView namespaceUri,
                                  WideView name);  // the value of a DEVMODE; also of types that cannot be chosen
WORD ConfigFindInputBinByPtName(const PrinterConfiguration& configuration, WideView namespaceUri,
                                WideView name);  // the bin id
LONG ConfigFindMediaColorByPtName(const PrinterConfiguration& configuration, WideView namespaceUri, WideView name);
LONG ConfigFindOutputBinByPtName(const PrinterConfiguration& configuration, WideView namespaceUri, WideView name);
LONG ConfigFindResolutionByPtName(const PrinterConfiguration& configuration, WideView namespaceUri,
                                  WideView name);  // -1 for none
LONG ConfigFindStaplingByPtName(const PrinterConfiguration& configuration, WideView namespaceUri, WideView name);
LONG ConfigFindPunchingByPtName(const PrinterConfiguration& configuration, WideView namespaceUri, WideView name);
LONG ConfigFindSignatureProcessingByPtName(const PrinterConfiguration& configuration, WideView namespaceUri,
                                           WideView name);
LONG ConfigFindPhotoIntentByPtName(const PrinterConfiguration& configuration, WideView namespaceUri, WideView name);
LONG ConfigFindGenericOptionByPtName(const PrinterConfiguration& configuration, LONG n, WideView namespaceUri,
                                     WideView name);  // of the n-th generic feature
