// Lines that say one thing about the job.
#include <algorithm>

#include "engine/comment/comment_lines.h"

namespace {

// The switch is left out altogether, not written as off, when the job has no PDF lines.
void WritePdfSwitch(CommentBlock& block, std::string_view keyword, bool on) {
    if (block.job.pdfLines) WriteSwitch(block, keyword, on);
}

template <size_t count>
void WriteValues(CommentBlock& block, std::string_view keyword, const std::array<float, count>& values) {
    std::string line(keyword);
    for (const float value : values)
        line += Hundredths(value) + " ";
    // Each value has brought a blank with it; the one after the last goes.
    line.pop_back();
    AppendCommentLine(block, line);
}

}  // namespace

void WriteChargeNumberLine(CommentBlock& block) { WriteText(block, "%QVXChargeNumber: ", block.job.chargeNumber); }
void WriteEmailLine(CommentBlock& block) { WriteText(block, "%QVXEmail: ", block.job.email); }
void WriteOperatorMessageLine(CommentBlock& block) {
    WriteText(block, "%%OperatorMessage: ", block.job.operatorMessage);
}
void WriteTitleLine(CommentBlock& block) { WriteText(block, "%%Title: ", block.job.title); }
void WriteForLine(CommentBlock& block) { WriteText(block, "%%For: ", block.job.userName); }

// Written for every job; without a routing the parentheses are empty.
void WriteRoutingLine(CommentBlock& block) { AppendCommentLine(block, Join("%%Routing: (", block.job.routing, ")")); }

void WriteEmulationLine(CommentBlock& block) {
    // Codes 0 and 1 mean the same, and a code beyond the table falls back to the first entry.
    constexpr std::string_view kLanguages[] = {"postscript", "postscript", "bxl", "pcl5", "pdf"};
    const DWORD code = block.job.emulationCode;
    AppendCommentLine(block, Join("%%Emulation: ", kLanguages[code < std::size(kLanguages) ? code : 0]));
}

void WritePrinterRequiredLine(CommentBlock& block) {
    // Without the flags the line is still written, with an empty name.
    std::string_view printer = block.job.printerRequiredFlags ? block.job.printerRequiredText : std::string_view();
    // A name of 31 characters stays whole, while one of 32 is cut to 30.
    if (printer.size() > 31) printer = printer.substr(0, 30);
    AppendCommentLine(block, Join("%%DocumentPrinterRequired: (", printer, ") (QT4705)"));
}

void WritePrintRangeLine(CommentBlock& block) {
    const LONG first = block.job.printRangeFirst, last = block.job.printRangeLast;
    // A range needs a first page, but not a last one: 3 and 7 give "3 7", 3 and 0 give just "3".
    if (first <= 0) return;
    AppendCommentLine(block, Join("%QVXPrintRange: ", first, last > 0 ? Join(" ", last) : std::string()));
}

void WriteProofSetLine(CommentBlock& block) {
    constexpr std::string_view kChoices[] = {"print", "cancel", "print", "block", "hold"};
    const TicketCommentWriter& job = block.job;
    if (!job.proofSetFlags) return;
    // A count outside 1 to 60 also discards the choice: 61 with "hold" becomes "1 print", while 3
    // with "hold" stays "3 hold". A choice beyond the table counts as "print".
    if (job.proofSetCount < 1 || job.proofSetCount > 60)
        AppendCommentLine(block, "%QVXProofSet: 1 print");
    else
        AppendCommentLine(block,
                          Join("%QVXProofSet: ", job.proofSetCount, " ",
                               job.proofSetChoice < std::size(kChoices) ? kChoices[job.proofSetChoice] : "print"));
}

// The body medium comes first, then the medium of the interleaves. Every sides mode other than
// blankInterleaves counts as printed here.
void WriteTransparencyLine(CommentBlock& block) {
    const TicketCommentWriter& job = block.job;
    if (HasInterleaves(job))
        AppendCommentLine(block, Join("%QVXTransparencyMode: (", job.bodyMedia, ") ",
                                      job.sidesMode == Sides::blankInterleaves ? "blank" : "printed", " (",
                                      KnownMedia(job, job.secondMedia), ")"));
}

void WriteBookletLine(CommentBlock& block) {
    // A quarter of the value, rounded up: 8 gives 2, and 10 gives 13 / 4 = 3. It is widened before
    // the 3 is added, so a value near the top of its range does not overflow.
    if (block.job.bookletOn) AppendCommentLine(block, Join("%QVXBooklet: ", (int64_t{block.job.bookletValue} + 3) / 4));
}

void WriteRotationLine(CommentBlock& block) {
    // The code counts quarter turns, and full turns drop out: 5 gives 1 * 90 = 90.
    AppendCommentLine(block, Join("%QVXRotation: ", block.job.rotationCode % 4 * 90));
}

void WriteErrorLine(CommentBlock& block) {
    constexpr std::string_view kModes[] = {"off ", "onerror ", "on ", "1page "};
    const TicketCommentWriter& job = block.job;
    // Mode 0 is caught here along with the modes beyond the table, so the first entry of kModes
    // just keeps the others in their places. An error page that is off names no medium.
    if (!job.errorPageOn || job.errorMode == 0 || job.errorMode >= std::size(kModes))
        AppendCommentLine(block, "%QVXError: off ");
    else
        AppendCommentLine(block, Join("%QVXError: ", kModes[job.errorMode], "(", KnownMedia(job, job.errorMedia), ")"));
}

void WriteSeparatorLine(CommentBlock& block) {
    if (block.job.separatorFlags) WriteText(block, "%QVXSeparator: ", KnownMedia(block.job, block.job.separatorMedia));
}

void WriteChaptersLine(CommentBlock& block) {
    constexpr std::string_view kKeyword = "%QVXChapters: ";
    const NarrowField& pages = block.job.chaptersText;
    // The size passed along is reckoned from the capacity of the field, not from the length of the
    // text now in it.
    if (block.job.chapterFlags && !pages.empty())
        AppendCommentLine(block, Join(kKeyword, std::string_view(pages)), kKeyword.size() + pages.capacity());
}

void WriteChaptersAreSetsLine(CommentBlock& block) {
    // Either says true or is missing. Unlike the chapters line it does not ask whether there are
    // any page numbers.
    if (block.job.chapterFlags) WriteSwitch(block, "%QVXChaptersAreSets: ", true);
}

void WriteActOnLine(CommentBlock& block) { AppendCommentLine(block, "%QVXActOn: "); }

void WriteEdgeEraseLine(CommentBlock& block) {
    const WriterEngineSettings& engine = block.job.engine;
    // The values are written only while the switch is on; there is no line that says off. The
    // image alignment works the same way.
    if (engine.edgeEraseOn) WriteValues(block, "%QVXEngineEdgeErase: ", engine.edgeErase);
}

void WriteImageAlignLine(CommentBlock& block) {
    const WriterEngineSettings& engine = block.job.engine;
    if (engine.imageAlignOn) WriteValues(block, "%QVXEngineImageAlign: ", engine.imageAlign);
}

// Written in both states, unlike the two engine lines before it.
void WriteGretLine(CommentBlock& block) { WriteSwitch(block, "%QVXEngineGRET: ", block.job.engine.gretOn); }

void WritePdfAutoCenterLine(CommentBlock& block) {
    WritePdfSwitch(block, "%QVXPDFAutoCenter: ", block.job.engine.engineFlags.pdfAutoCenter);
}
void WritePdfBinaryOkLine(CommentBlock& block) {
    WritePdfSwitch(block, "%QVXPDFBinaryOK: ", block.job.engine.engineFlags.pdfBinaryOk);
}
void WritePdfMediaMatchAllLine(CommentBlock& block) {
    WritePdfSwitch(block, "%QVXPDFMediaMatchAll: ", block.job.engine.engineFlags.pdfMediaMatchAll);
}
void WritePdfPrintAnnotationsLine(CommentBlock& block) {
    WritePdfSwitch(block, "%QVXPDFPrintAnnotations: ", block.job.engine.engineFlags.pdfPrintAnnotations);
}
void WritePdfFitToPageLine(CommentBlock& block) {
    WritePdfSwitch(block, "%QVXPDFFitToPage: ", block.job.engine.engineFlags.pdfFitToPage);
}
void WritePdfUsePrintersHalftoneLine(CommentBlock& block) {
    WritePdfSwitch(block, "%QVXPDFUsePrintersHalftone: ", block.job.engine.engineFlags.pdfPrinterHalftone);
}
void WritePdfUseOppLine(CommentBlock& block) {
    // Spells out its value instead of using WritePdfSwitch, so it has to check pdfLines itself.
    if (block.job.pdfLines) AppendCommentLine(block, Join("%QVXPDFUseOpp: ", block.job.pdfUseOpp ? "true" : "false"));
}
void WritePdfPageLoopLine(CommentBlock& block) { WritePdfSwitch(block, "%QVXPDFPageLoop: ", block.job.pdfPageLoop); }

void WriteSpoolLine(CommentBlock& block) {
    // The engine's flag counts only when spoolFlag is set; without it the line says that spooling
    // is on.
    WriteSwitch(block, "%QVXSpool: ", !block.job.spoolFlag || block.job.engine.engineFlags.spool);
}

void WriteMicrLine(CommentBlock& block) {
    // One field decides whether there is a line, the other what it says.
    if (block.job.micrEnabled) WriteSwitch(block, "%QVXMICR: ", block.job.micrOn);
}
