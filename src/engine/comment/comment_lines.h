// The lines of the comment block. Each function writes one keyword with its continuation lines, or nothing when the job
// has nothing to say there.
#pragma once

#include "engine/comment/comment_block.h"

using CommentLines = void(CommentBlock& block);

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
CommentLines WriteEdgeEraseLine, WriteImageAlignLine, WriteGretLine, WritePdfLines, WriteSpoolLine, WriteMicrLine;

// Page exceptions.
CommentLines WritePeSide, WritePePlex, WritePeShift, WritePeRotate, WritePePageCopies, WritePeSubset;

// The kinds of page exceptions that concern media (ExceptionTextRecord::featureId).
enum PageMedia : DWORD {
    kPagesOnBodyMedia = 231,
    kPagesOnOwnMedia = 232,
    kInsertBefore = 233,
    kInsertAfter = 234,
};

// Makes one exception of equal neighbours and finds the ranges that are printed on media of their own.
void PreparePageExceptions(CommentBlock& block);

const WriterMediaEntry* FindWriterMedia(const TicketCommentWriter& job, std::string_view name);  // null: unknown
// The name itself when the printer has the medium, else the body medium.
std::string_view KnownMedia(const TicketCommentWriter& job, std::string_view name);

bool HasInterleaves(const TicketCommentWriter& job);  // sheets between transparencies

std::string FormatPageRange(int64_t first, int64_t last);
inline int64_t PageAfter(const ExceptionTextRecord& range) { return int64_t{range.lastPage} + 1; }

// The job's own finishing as page exceptions quote it.
std::string_view StapleText(const TicketCommentWriter& job);
std::string_view FoldText(const TicketCommentWriter& job);
std::string_view TrimText(const TicketCommentWriter& job);
std::string_view JogText(const TicketCommentWriter& job);
std::string_view SidesText(const TicketCommentWriter& job);
std::string_view OutputText(WriterDestination destination);
