// What the document's overlay has in common with those of page exceptions.
#pragma once

#include "ids/ticket_texts.h"
#include "printticket/document/PTDocument.h"

// Sub-features
inline constexpr QName kOverlayFile = "Overlay"_qim;
inline constexpr QName kLayering = "Layering"_qim;

// By whether the overlay lies under the page.
inline constexpr OptionRow kOverlayLayers[] = {{"Overlay"_qim, false}, {"Underlay"_qim, true, IDS_PT_UNDERLAY}};

// Overlay files are chosen on the driver's pages only, so neither tickets nor capabilities have options for them.
inline void WriteOverlayFileOptions(PTDocument&, const SchemaElement& /*feature*/, WideView /*file*/ = {}) {}

// Empty when the option names no file.
inline WideView OverlayFileOf(const SchemaElement& option) {
    return option.GetScoredPropertyQName("File"_qim).value_or(QName()).local;
}
