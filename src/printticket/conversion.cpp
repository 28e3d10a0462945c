/*
 * Moves settings between a print ticket and a DevmodeHolder. Reading and writing both walk
 * PTFeatureTable, whose rows join a feature's names at the three levels with its reader and its
 * writer; copies, exceptions and parameters are handled beside the table. The writer skips most of
 * what the ticket already has, so validation depends on its order: read the ticket, rebuild the
 * lists, remove what stands at other levels, then write.
 */
#include "printticket/conversion.h"

#include <tuple>

#include "config/config_language.h"
#include "printticket/feature_table.h"
#include "printticket/features/handlers.h"
#include "printticket/ticket_namespaces.h"

namespace {

// One level is enough: a feature that the ticket sets for the page is not written again for the
// document.
bool HasFeature(PTDocument& document, const PTFeatureRow& row) {
    const auto exists = [&](QName level) { return document.FeatureExists(document.Resolve(level)); };
    return exists(row.page) || exists(row.document) || exists(row.job);
}

// True as soon as one of the names is found. PageCopies alone therefore keeps WritePrintTicket
// from adding DocumentCopiesAllPages.
bool HasParameter(PTDocument& document, std::initializer_list<QName> names) {
    return std::ranges::any_of(names, [&](QName name) { return bool(document.root().FindParameterInit(name)); });
}

constexpr QName kJobCopies = "JobCopiesAllDocuments"_psk, kPageCopies = "PageCopies"_psk;
constexpr QName kDocumentCopies = "DocumentCopiesAllPages"_psk;

// What a ticket sets at another level than the driver's own would go on to count against every later change there. The
// writers put what has counted in its place.
void RemoveOtherLevels(PTDocument& document) {
    const SchemaElement root = document.root();
    for (const PTFeatureRow& row : PTFeatureTable) {
        // The row's "written" is a pointer to one of its own name members, and so tells which
        // level the driver writes.
        const QName own = row.*row.written;
        const auto isOther = [&](QName level) { return level != own && document.FeatureExists(level); };
        const std::initializer_list<QName> levels = {row.page, row.document, row.job};
        // A feature set only at the driver's own level stays untouched, with the options the
        // ticket gave it.
        if (!own || std::ranges::none_of(levels, isOther)) continue;
        // The driver's own level goes too. If it stayed, HasFeature would find it and the writer
        // would not replace it with the value that was read.
        for (const QName level : levels)
            root.RemoveFeature(level);
    }
    // The same rule for copies: DocumentCopiesAllPages alone stays, but with either of the others
    // beside it all three go.
    if (!HasParameter(document, {kJobCopies, kPageCopies})) return;
    for (const QName copies : {kJobCopies, kPageCopies, kDocumentCopies})
        root.RemoveParameterInit(copies);
}

// Image output gets its three kinds of ZQM data and nothing else. Other output gets the colour
// commands, and PJL as well unless it is XPS.
void WriteJobStreamCommands(PTDocument& document, const DevmodeHolder* holder) {
    if (ConfigIsImageOutput(document.configuration())) {
        WriteDocumentStartZqmData(document, holder);
        WriteDocumentSheetZqmData(document, holder);
        WriteDocumentEndZqmData(document, holder);
        return;
    }
    WriteDocumentStartColorCorrectionCommands(document, holder);
    WriteDocumentPageColorCorrectionCommands(document, holder);
    WriteDocumentTextColorCorrectionCommands(document, holder);
    WriteDocumentImageColorCorrectionCommands(document, holder);
    WriteDocumentGraphicsColorCorrectionCommands(document, holder);
    if (ConfigIsApplicationXpsOutput(document.configuration())) return;
    WriteDocumentStartPjl(document, holder);
    WriteDocumentEndPjl(document, holder);
}

}  // namespace

void WritePrintTicket(PTDocument& document, const DevmodeHolder& holder) {
    const std::vector<TicketNamespace> namespaces = ListTicketNamespaces(document.configuration());
    for (const TicketNamespace& each : namespaces)
        document.DeclareNamespace(each.uri, each.prefix);
    for (const TicketNamespace& each : namespaces)
        document.DeclareNamespaceAttribute(each.uri, each.prefix);
    document.Prepare();

    // A comment in the ticket wins over the one in the settings.
    if (!document.GetStringParameterInit("JobComment"_psk)) WriteJobComment(document, &holder);
    WriteSavedTicketName(document, &holder);
    WriteDocumentComment(document, &holder);
    WriteJobDeviceLanguage(document);
    for (const PTFeatureRow& row : PTFeatureTable) {
        if (!HasFeature(document, row)) row.writer(document, &holder);
    }
    WriteDocumentExceptions(document, &holder);
    if (!HasParameter(document, {kJobCopies, kPageCopies, kDocumentCopies}))
        WriteDocumentCopiesAllPages(document, &holder);
    WriteGenericFeatures(document, &holder);
    WriteDocumentHeaderFooterFont(document, &holder);
    // Comes after the table's writers and the generic ones, so that a feature which they left
    // without an option goes as well.
    document.RemoveFeaturesWithoutOption();
    WriteJobStreamCommands(document, &holder);
    if (!PtFindRootProperty(document, "JobUvmPrinterAddress"_qim)) WriteJobUvmPrinterAddress(document, &holder);
    if (!HasParameter(document, {"DocumentPSContrast"_qim})) WriteDocumentPSContrast(document, &holder);
    if (!HasParameter(document, {"DocumentPSBrightness"_qim})) WriteDocumentPSBrightness(document, &holder);
}

void ReadPrintTicket(PTDocument& document, DevmodeHolder& holder) {
    DeclareTicketNamespaces(document);
    ReadJobCommentParameter(document, holder);
    for (const PTFeatureRow& row : PTFeatureTable)
        row.reader(document, holder);
    ReadDocumentExceptions(document, holder);
    ReadCopies(document, holder);
    // Contrast and brightness of PostScript change the settings only when the output is
    // PostScript; for other output the ticket's values are passed over.
    if (ConfigIsApplicationPostScriptOutput(document.configuration())) {
        ReadDocumentPSContrast(document, holder);
        ReadDocumentPSBrightness(document, holder);
    }
    ReadGenericFeatures(document, holder);
    ReadDocumentHeaderFooterFont(document, holder);
}

void ValidateTicketRoundTrip(PTDocument& document, DevmodeHolder& holder) {
    DeclareTicketNamespaces(document);
    ReadPrintTicket(document, holder);
    // Load made the lists from the settings as they were before the ticket was read. Without this
    // step the job stream commands would be written from those old settings.
    BuildJobStreamLists(holder);
    // Must follow the reading, which needs the values removed here, and precede the writing, which
    // puts them back at one level.
    RemoveOtherLevels(document);
    WritePrintTicket(document, holder);
}

void DumpTicketXml(PTDocument& document, DumpKind kind) {
    // In the order of DumpKind, whose value is the index.
    constexpr const WCHAR* kPaths[] = {
        TEXT("C:\\TEMP\\PTPC%08X.XML"),
        TEXT("C:\\TEMP\\PTIN%08X.XML"),
        TEXT("C:\\TEMP\\PTOUT%08X.XML"),
        TEXT("C:\\TEMP\\CAPS%08X.XML"),
    };
    // The number is chosen once for each document, 0 meaning none yet, so later dumps of the same
    // document reuse it. A tick count of 0x1A2B3C gives PTPC001A2B3C.XML.
    if (document.dumpId == 0) document.dumpId = GetTickCount();
    WCHAR path[MAX_PATH];
    StringCchPrintfW(path, std::size(path), kPaths[static_cast<size_t>(kind)], document.dumpId);
    if (kind == DumpKind::onRequest) std::ignore = document.SaveDocumentToFile(path);
}
