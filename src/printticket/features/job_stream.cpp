// The commands that the job would send to the printer, as properties of its ticket.
#include "config/config_language.h"
#include "printticket/devmode/DevmodeHolder.h"
#include "printticket/features/handlers.h"

namespace {

using List = JobStreamList JobStreamLists::*;

// What the caller's ticket has under this name belongs to other settings, and goes even when there is nothing new.
void ReplaceList(PTDocument& document, QName name, const JobStreamList* entries, QName entryName, WideView dataType) {
    const SchemaElement root = document.root();
    root.RemoveProperty(name);
    // Null and an empty list come to the same: the old property is gone, and no empty one takes
    // its place.
    if (!entries || entries->empty()) return;

    const SchemaElement property = root.AddProperty(name);
    // The type is written once, ahead of the entries, and holds for all of them.
    property.AddProperty("DataType"_qim).SetStringValue(dataType);
    // Each entry needs a name of its own under the shared parent. The count starts at 1 and
    // follows the order of the list, so three entries get 1, 2 and 3.
    LONG number = 0;
    for (const WideText& entry : *entries)
        property.AddProperty(document.Numbered(entryName, ++number)).SetStringValue(entry);
}

// Points into the holder without a copy, so the result must not be used after the holder is gone.
const JobStreamList* EntriesOf(const DevmodeHolder* holder, List list) {
    return holder ? &(holder->lists.*list) : nullptr;
}

// The member pointer picks the list. The three writers that call this differ in that and in the
// name of the property.
void WriteZqmData(PTDocument& document, QName name, const DevmodeHolder* holder, List list) {
    ReplaceList(document, name, EntriesOf(holder, list), "ZQMData"_qim, TEXT("String"));
}

// Commands for PostScript are marked as plain text, those for other languages as Base64. Nothing
// is encoded here: the entries have to be in that form already.
void WriteColorCommands(PTDocument& document, QName name, const DevmodeHolder* holder, List list) {
    const bool lines = ConfigIsApplicationPostScriptOutput(document.configuration());
    ReplaceList(document, name, EntriesOf(holder, list), "ColorCorrectionCommands"_qim,
                lines ? TEXT("String") : TEXT("BinaryBase64"));
}

void WritePjl(PTDocument& document, QName name, const DevmodeHolder* holder, List list) {
    const bool withoutPjl = ConfigHasPsNoPjl(document.configuration());
    // Passes null instead of returning early, because ReplaceList still has to remove the PJL that
    // the ticket brought along.
    ReplaceList(document, name, withoutPjl ? nullptr : EntriesOf(holder, list), "PJL"_qim, TEXT("String"));
}

}  // namespace

void WriteDocumentStartZqmData(PTDocument& document, const DevmodeHolder* holder) {
    WriteZqmData(document, "DocumentStartZQMData"_qim, holder, &JobStreamLists::startZqmData);
}
void WriteDocumentSheetZqmData(PTDocument& document, const DevmodeHolder* holder) {
    WriteZqmData(document, "DocumentSheetZQMData"_qim, holder, &JobStreamLists::sheetZqmData);
}
void WriteDocumentEndZqmData(PTDocument& document, const DevmodeHolder* holder) {
    WriteZqmData(document, "DocumentEndZQMData"_qim, holder, &JobStreamLists::endZqmData);
}

// The start, page, text, image and graphics commands are five separate lists. Their properties
// have different names, while the entries inside share one.
void WriteDocumentStartColorCorrectionCommands(PTDocument& document, const DevmodeHolder* holder) {
    WriteColorCommands(document, "DocumentStartColorCorrectionCommands"_qim, holder,
                       &JobStreamLists::startColorCommands);
}
void WriteDocumentPageColorCorrectionCommands(PTDocument& document, const DevmodeHolder* holder) {
    WriteColorCommands(document, "DocumentPageColorCorrectionCommands"_qim, holder, &JobStreamLists::pageColorCommands);
}
void WriteDocumentTextColorCorrectionCommands(PTDocument& document, const DevmodeHolder* holder) {
    WriteColorCommands(document, "DocumentTextColorCorrectionCommands"_qim, holder, &JobStreamLists::textColorCommands);
}
void WriteDocumentImageColorCorrectionCommands(PTDocument& document, const DevmodeHolder* holder) {
    WriteColorCommands(document, "DocumentImageColorCorrectionCommands"_qim, holder,
                       &JobStreamLists::imageColorCommands);
}
void WriteDocumentGraphicsColorCorrectionCommands(PTDocument& document, const DevmodeHolder* holder) {
    WriteColorCommands(document, "DocumentGraphicsColorCorrectionCommands"_qim, holder,
                       &JobStreamLists::graphicsColorCommands);
}

void WriteDocumentStartPjl(PTDocument& document, const DevmodeHolder* holder) {
    WritePjl(document, "DocumentStartPJL"_qim, holder, &JobStreamLists::startPjl);
}
// The test in WritePjl holds for both ends of the job: where ConfigHasPsNoPjl is true, neither the
// start nor the end is written.
void WriteDocumentEndPjl(PTDocument& document, const DevmodeHolder* holder) {
    WritePjl(document, "DocumentEndPJL"_qim, holder, &JobStreamLists::endPjl);
}

void WriteJobUvmPrinterAddress(PTDocument& document, const DevmodeHolder* holder) {
    // Missing settings and an empty address both end as an empty text, for which no property is
    // added.
    const WideText address = holder ? holder->devmode.priv.extension.tcUvmPrinterAddress.text() : WideText();
    if (!address.empty()) document.root().AddProperty("JobUvmPrinterAddress"_qim).SetStringValue(address);
}
