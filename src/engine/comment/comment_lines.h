// The lines of the comment block. Each function writes one keyword with its continuation lines, or nothing when the job
// has nothing to say there.
#pragma once

#include "engine/base/TKV_Pages.h"
#include "engine/comment/comment_block.h"

using CommentLines = void(CommentBlock& block);

// A line with one value. Without a text there is none.
inline void WriteText(CommentBlock& block, std::string_view keyword, std::string_view text) {
    if (!text.empty()) AppendCommentLine(block, Join(keyword, "(", text, ")"));
}
inline void WriteSwitch(CommentBlock& block, std::string_view keyword, bool on) {
    AppendCommentLine(block, Join(keyword, on ? "on " : "off "));
}

// Media.
CommentLines WriteBodyLine, WriteDocumentMedia, WriteMediaLines;

// Finishing of the whole job and its way through the printer.
CommentLines WritePrintMethodLine, WriteOutputMediaLine, WriteRequirements, WriteDestinationLine;
CommentLines WriteReqPunchLine, WriteReorderSheetsLine, WriteNarrowBooksLine;

// Sheets from other media.
CommentLines WriteCoversLine, WriteInsertsLines, WriteSlipLines;

// Single values.
CommentLines WriteChargeNumberLine, WriteEmailLine, WriteOperatorMessageLine, WriteTitleLine, WriteForLine;
CommentLines WriteRoutingLine, WriteEmulationLine, WritePrinterRequiredLine;
CommentLines WritePrintRangeLine, WriteProofSetLine, WriteTransparencyLine, WriteBookletLine, WriteRotationLine;
CommentLines WriteErrorLine, WriteSeparatorLine, WriteChaptersLine, WriteChaptersAreSetsLine, WriteActOnLine;
CommentLines WriteEdgeEraseLine, WriteImageAlignLine, WriteGretLine, WriteSpoolLine, WriteMicrLine;
CommentLines WritePdfAutoCenterLine, WritePdfBinaryOkLine, WritePdfMediaMatchAllLine, WritePdfPrintAnnotationsLine;
CommentLines WritePdfFitToPageLine, WritePdfUsePrintersHalftoneLine, WritePdfUseOppLine, WritePdfPageLoopLine;

// Page exceptions.
CommentLines WritePeSide, WritePePlex, WritePeShift, WritePeRotate, WritePePageCopies, WritePeSubset;

// Makes one exception of equal neighbours and finds the ranges that are printed on media of their own.
void PreparePageExceptions(CommentBlock& block);

const WriterMediaEntry* FindWriterMedia(const TicketCommentWriter& job, std::string_view name);  // null: unknown
// The name itself when the printer has the medium, else the body medium.
std::string_view KnownMedia(const TicketCommentWriter& job, std::string_view name);

bool HasInterleaves(const TicketCommentWriter& job);  // sheets between transparencies

std::string FormatPageRange(int64_t first, int64_t last);  // with a blank before it
inline int64_t PageAfter(const ExceptionTextRecord& range) { return int64_t{range.lastPage} + 1; }

// What the requirements leave for the page exceptions. An empty text stands for no finishing at all.
void SetStapleText(CommentBlock& block, std::string_view text);
void SetFoldText(CommentBlock& block, std::string_view text);
void SetTrimText(CommentBlock& block, std::string_view text);
void SetOutputText(CommentBlock& block, std::string_view text);
void SetSidesText(CommentBlock& block, std::string_view text);
void SetJogText(CommentBlock& block, std::string_view text);
void SetFinishingDestination(CommentBlock& block, Destination::Code destination);
