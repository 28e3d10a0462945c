// Lines that say one thing about the job.
#include <algorithm>

#include "engine/comment/comment_lines.h"

namespace {

void WriteText(CommentBlock& block, std::string_view keyword, std::string_view text) {
    if (!text.empty()) AppendCommentLine(block, Join(keyword, "(", text, ")"));
}

void WriteSwitch(CommentBlock& block, std::string_view keyword, bool on) {
    AppendCommentLine(block, Join(keyword, on ? "on " : "off "));
}

template <size_t count>
void WriteValues(CommentBlock& block, std::string_view keyword, const std::array<float, count>& values) {
    std::string line(keyword);
    for (const float value : values)
        line += Hundredths(value) + " ";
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

void WriteRoutingLine(CommentBlock& block) { AppendCommentLine(block, Join("%%Routing: (", block.job.routing, ")")); }

void WriteEmulationLine(CommentBlock& block) {
    AppendCommentLine(block, Join("%%Emulation: ", block.job.pjlMode ? "pcl5" : "postscript"));
}

void WritePrinterRequiredLine(CommentBlock& block) {
    std::string_view printer = block.job.printerRequired;
    if (printer.size() > 31) printer = printer.substr(0, 30);
    AppendCommentLine(block, Join("%%DocumentPrinterRequired: (", printer, ") (QT4705)"));
}

void WritePrintRangeLine(CommentBlock& block) {
    const LONG first = std::min(block.job.printRangeFirst, kLastPageOfDocument);
    const LONG last = std::min(block.job.printRangeLast, kLastPageOfDocument);
    if (first > 0)
        AppendCommentLine(block,
                          last > 0 ? Join("%QVXPrintRange: ", first, " ", last) : Join("%QVXPrintRange: ", first));
}

void WriteProofSetLine(CommentBlock& block) {
    constexpr std::string_view kChoices[] = {"print", "cancel", "print", "block", "hold"};
    const TicketCommentWriter& job = block.job;
    if (!job.proofSet) return;
    if (job.proofSetCount < 1 || job.proofSetCount > 60)
        AppendCommentLine(block, "%QVXProofSet: 1 print");
    else
        AppendCommentLine(block,
                          Join("%QVXProofSet: ", job.proofSetCount, " ",
                               job.proofSetChoice < std::size(kChoices) ? kChoices[job.proofSetChoice] : "print"));
}

void WriteTransparencyLine(CommentBlock& block) {
    const TicketCommentWriter& job = block.job;
    if (HasInterleaves(job))
        AppendCommentLine(block, Join("%QVXTransparencyMode: (", job.bodyMedia, ") ",
                                      job.sidesMode == WriterSides::blankInterleaves ? "blank" : "printed", " (",
                                      KnownMedia(job, job.secondMedia), ")"));
}

void WriteBookletLine(CommentBlock& block) {
    if (block.job.booklet) AppendCommentLine(block, Join("%QVXBooklet: ", (int64_t{block.job.bookletPages} + 3) / 4));
}

void WriteRotationLine(CommentBlock& block) {
    AppendCommentLine(block, Join("%QVXRotation: ", block.job.rotation % 4 * 90));
}

void WriteErrorLine(CommentBlock& block) {
    constexpr std::string_view kModes[] = {"off ", "onerror ", "on ", "1page "};
    const WriterSheet& page = block.job.errorPage;
    if (page.use == 0 || page.use >= std::size(kModes))
        AppendCommentLine(block, "%QVXError: off ");
    else
        AppendCommentLine(block, Join("%QVXError: ", kModes[page.use], "(", KnownMedia(block.job, page.media), ")"));
}

void WriteSeparatorLine(CommentBlock& block) {
    if (block.job.separator) WriteText(block, "%QVXSeparator: ", KnownMedia(block.job, block.job.separatorMedia));
}

void WriteChaptersLine(CommentBlock& block) {
    constexpr std::string_view kKeyword = "%QVXChapters: ";
    const NarrowField& pages = block.job.chaptersText;
    if (block.job.chapters && !pages.empty())
        AppendCommentLine(block, Join(kKeyword, std::string_view(pages)), kKeyword.size() + pages.capacity());
}

void WriteChaptersAreSetsLine(CommentBlock& block) {
    if (block.job.chapters) WriteSwitch(block, "%QVXChaptersAreSets: ", true);
}

void WriteActOnLine(CommentBlock& block) { AppendCommentLine(block, "%QVXActOn: "); }

void WriteEdgeEraseLine(CommentBlock& block) {
    const WriterEngineSettings& engine = block.job.engine;
    if (engine.edgeErase) WriteValues(block, "%QVXEngineEdgeErase: ", engine.edgeEraseValues);
}

void WriteImageAlignLine(CommentBlock& block) {
    const WriterEngineSettings& engine = block.job.engine;
    if (engine.imageAlign) WriteValues(block, "%QVXEngineImageAlign: ", engine.imageAlignValues);
}

void WriteGretLine(CommentBlock& block) { WriteSwitch(block, "%QVXEngineGRET: ", block.job.engine.gret); }

void WritePdfLines(CommentBlock& block) {
    const TicketCommentWriter& job = block.job;
    if (!job.pdfLines) return;
    WriteSwitch(block, "%QVXPDFAutoCenter: ", job.engine.pdfAutoCenter);
    WriteSwitch(block, "%QVXPDFBinaryOK: ", job.engine.pdfBinaryOk);
    WriteSwitch(block, "%QVXPDFMediaMatchAll: ", job.engine.pdfMediaMatchAll);
    WriteSwitch(block, "%QVXPDFPrintAnnotations: ", job.engine.pdfPrintAnnotations);
    WriteSwitch(block, "%QVXPDFFitToPage: ", job.engine.pdfFitToPage);
    WriteSwitch(block, "%QVXPDFUsePrintersHalftone: ", job.engine.pdfPrinterHalftone);
    AppendCommentLine(block, Join("%QVXPDFUseOpp: ", job.pdfUseOpp ? "true" : "false"));
    WriteSwitch(block, "%QVXPDFPageLoop: ", job.pdfPageLoop);
}

void WriteSpoolLine(CommentBlock& block) {
    WriteSwitch(block, "%QVXSpool: ", !block.job.spoolFlag || block.job.engine.spool);
}

void WriteMicrLine(CommentBlock& block) {
    if (block.job.micrEnabled) WriteSwitch(block, "%QVXMICR: ", block.job.micrOn);
}
