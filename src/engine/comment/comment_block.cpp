/*
 * Builds the comment block by running a fixed table of line functions over one CommentBlock, once
 * the page exceptions are prepared. Text collects in block.text: AppendCommentLine blanks out
 * control characters and starts a new line, AppendText beneath it enforces the capacity, and
 * insertions go straight to AppendText. A failure leaves its code in errorCode and the table runs
 * on. The order of the table is the order of the output, and it also puts the requirements ahead
 * of the page exceptions, which quote the job's own finishing from the block.
 */
#include "engine/comment/comment_block.h"

#include <algorithm>

#include "engine/base/TKV_SharedFile.h"
#include "engine/comment/comment_lines.h"
#include "pal/portable/palLog.h"

namespace {

constexpr std::string_view kLineEnd = "\r\n";
constexpr std::string_view kPjlLineEnd = "\r\n@PJL COMMENT ";
constexpr std::string_view kPjlComment = kPjlLineEnd.substr(kLineEnd.size());

// The PJL settings are commands, so they go through AppendText without the comment prefix. The
// second has no line end because the next comment line brings one. In PostScript mode the text is
// still empty here, which puts "%!PS-Adobe-3.0" at the very start.
void WriteCommentHeader(CommentBlock& block) {
    if (block.job.pjlMode) {
        AppendText(block, "@PJL SET RESOLUTION=600\r\n");
        AppendText(block, block.job.edgeToEdge ? "@PJL SET EDGETOEDGE=ON" : "@PJL SET EDGETOEDGE=OFF");
    } else {
        AppendCommentLine(block, "%!PS-Adobe-3.0");
    }
    AppendCommentLine(block, "%%StartWTNComments");
}

void WriteDriverBuild(CommentBlock& block) {
    // The words before the build take 15 characters, so a build of up to 48 fits; a longer one
    // gives kWriterTextFull and no line.
    AppendCommentLine(block, "%Driver Build: " + ToAnsi(block.job.driverBuild), 64);
}

// The line end goes in front of a line, so the last line stays open until another follows or the
// trailer closes it.
void StartCommentLine(CommentBlock& block) {
    if (!block.text.empty()) AppendText(block, kLineEnd);
    if (block.job.pjlMode) AppendText(block, kPjlComment);
}

// What a print shop inserts may span lines and contain commands: that is what it is for.
void AppendInsertion(CommentBlock& block, std::string_view text) {
    StartCommentLine(block);
    // AppendCommentLine would turn the line breaks of an insertion into blanks and refuse 512
    // characters or more.
    AppendText(block, text);
}

// An unreadable file is only logged: errorCode stays as it is and the block goes out without the
// file.
void AppendInsertionFile(CommentBlock& block) {
    std::string content;
    const WideField& path = block.job.insertion.filePath;
    if (path.empty()) return;
    if (!ReadAll(OpenSharedFile(path), content))
        palLogWrite(palLogError, "AppendInsertionFile", "The file to be inserted cannot be read: %s",
                    ToAnsi(path).c_str());
    else if (!content.empty())
        AppendInsertion(block, content.c_str());  // up to a zero, which would end the block for its readers
}

bool Inserts(const TicketCommentWriter& job, DWORD place, bool permitted) {
    const CustomInsertionBlock& insertion = job.insertion;
    // A kind beyond textAndFile counts as none. The kind does not choose between text and file;
    // whichever has content is written.
    const bool hasAny = insertion.kind > InsertionKind::none && insertion.kind <= InsertionKind::textAndFile;
    return permitted && insertion.enabled && hasAny && insertion.place == place;
}

void WriteCustomInsertStart(CommentBlock& block) {
    // An error from the steps before, such as a driver build that is too long, keeps the insertion
    // out.
    if (block.errorCode != 0 || !Inserts(block.job, InsertionPlace::start, block.job.insertAtStart)) return;
    if (!block.job.insertion.text.empty()) AppendInsertion(block, block.job.insertion.text);
    AppendInsertionFile(block);
}

// A text that starts with a line end of its own gets none after it.
void WriteCustomInsertEnd(CommentBlock& block) {
    if (!Inserts(block.job, InsertionPlace::end, block.job.insertAtEnd)) return;
    const std::string_view text = block.job.insertion.text;
    if (text.starts_with('\r'))
        AppendInsertion(block, text.substr(1));
    else if (!text.empty())
        AppendInsertion(block, Join(text, kLineEnd));
    AppendInsertionFile(block);
}

void WriteCommentTrailer(CommentBlock& block) {
    AppendCommentLine(block, "%%EndWTNComments");
    AppendCommentLine(block, "%%EndComments");
    // This is PostScript code and not a comment, so a PJL block goes without it.
    if (!block.job.pjlMode) AppendCommentLine(block, "/ZerakDriver7PgNum (Covers43281) def");
    // Closes the last line, as no other follows to do so; this function therefore has to stay last
    // in kLines.
    AppendText(block, kLineEnd);
}

// The printer reads the block in this order. A setting that is printed as it is needs no function of its own:
//     [](CommentBlock& block) { WriteSwitch(block, "%QVXKeyword: ", block.settings.itsField); },
constexpr CommentLines* kLines[] = {
    WriteCommentHeader,
    WriteDriverBuild,
    WriteCustomInsertStart,
    WriteChargeNumberLine,
    WriteBodyLine,
    WriteEmailLine,
    WritePrintMethodLine,
    WriteOutputMediaLine,
    WriteRequirements,
    WritePrintRangeLine,
    WriteProofSetLine,
    WriteCoversLine,
    WriteInsertsLines,
    WriteTransparencyLine,
    WriteBookletLine,
    WriteRotationLine,
    WriteErrorLine,
    WriteSeparatorLine,
    WriteChaptersLine,
    WriteChaptersAreSetsLine,
    WriteSlipLines,
    WritePeSide,
    WritePePlex,
    WritePeShift,
    WritePeRotate,
    WritePePageCopies,
    WritePeSubset,
    WriteActOnLine,
    WriteOperatorMessageLine,
    WriteTitleLine,
    WriteForLine,
    WriteEmulationLine,
    WriteRoutingLine,
    WritePrinterRequiredLine,
    WriteDocumentMedia,
    WriteMediaLines,
    WriteEdgeEraseLine,
    WriteImageAlignLine,
    WriteGretLine,
    WriteDestinationLine,
    WritePdfAutoCenterLine,
    WritePdfBinaryOkLine,
    WritePdfMediaMatchAllLine,
    WritePdfPrintAnnotationsLine,
    WritePdfFitToPageLine,
    WritePdfUsePrintersHalftoneLine,
    WritePdfUseOppLine,
    WritePdfPageLoopLine,
    WriteSpoolLine,
    WriteReqPunchLine,
    WriteReorderSheetsLine,
    WriteNarrowBooksLine,
    WriteMicrLine,
    WriteCustomInsertEnd,
    WriteCommentTrailer,
};

}  // namespace

void WriteCommentBlock(CommentBlock& block) {
    // Returns before anything is written, so the text stays empty and no ticket copy is made.
    if (block.job.formatSelector > 1) {
        block.errorCode = kWriterUnknownFormat;
        return;
    }
    PreparePageExceptions(block);
    for (CommentLines* write : kLines)
        write(block);
    const WideText& copy = block.job.ticketFilePath;
    // The copy is written even after an earlier error, and if it fails, its code replaces the
    // earlier one.
    if (!copy.empty() && !WriteAll(CreateSharedFile(copy), block.text)) block.errorCode = kWriterNoTicketFile;
}

void AppendText(CommentBlock& block, std::string_view text) {
    // Staying below the capacity leaves room for the terminator: 72000 takes 71999 characters. A
    // piece goes in whole or not at all, and a shorter one after it may still fit.
    if (block.text.size() + text.size() < block.capacity)
        block.text += text;
    else
        block.errorCode = kWriterTextFull;
}

void AppendCommentLine(CommentBlock& block, std::string_view line, size_t capacity) {
    // Checked before the line is started, so a refused text leaves no empty line behind.
    if (line.size() >= capacity) {
        block.errorCode = kWriterTextFull;
        return;
    }
    std::string safe(line);
    // Without the cast, bytes from 0x80 up would be negative where char is signed and turn into
    // blanks as well.
    std::ranges::replace_if(
        safe, [](char unit) { return static_cast<unsigned char>(unit) < ' '; }, ' ');
    StartCommentLine(block);
    AppendText(block, safe);
}

std::string_view LineBreak(const CommentBlock& block) { return block.job.pjlMode ? kPjlLineEnd : kLineEnd; }

void AppendCommentLines(CommentBlock& block, const std::vector<std::string>& lines) {
    for (const std::string& line : lines)
        AppendCommentLine(block, line);
}

std::string Hundredths(float value) {
    char text[64];
    StringCchPrintfA(text, std::size(text), "%.2f", value);
    return text;
}
