#include "engine/comment/TicketCommentWriter.h"

#include <algorithm>

#include "engine/TKV_SharedFile.h"
#include "engine/comment/comment_block.h"

namespace {

constexpr size_t kLargestBlock = 72000;  // with a terminator

// The printer's operators know short names only: a longer one is left out.
std::string WindowsUserName() {
    WCHAR name[28];
    DWORD size = 28;
    if (!GetUserNameW(name, &size)) return {};
    TKV_WinEncoding<1> encoded;
    encoded.setText(name);
    return std::string(encoded.text());
}

bool HoldsException(const TicketCommentWriter& writer, LONG index) {
    return index >= 0 && static_cast<size_t>(index) < writer.pageExceptions.size();
}

}  // namespace

TicketCommentWriter::TicketCommentWriter() : userName(WindowsUserName()) {}

void JobWriterResetToDefaults(TicketCommentWriter& writer) { writer = TicketCommentWriter(); }

void JobWriterSetFormatSelector(TicketCommentWriter& writer, DWORD selector) { writer.formatSelector = selector; }

void JobWriterSetOutputFlags(TicketCommentWriter& writer, bool spool, bool insertAtStart, bool insertAtEnd, bool pdf,
                             bool pjl) {
    writer.spoolFlag = spool;
    writer.insertAtStart = insertAtStart;
    writer.insertAtEnd = insertAtEnd;
    writer.pdfLines = pdf;
    writer.pjlMode = pjl;
}

void JobWriterSetDocumentMediaFlag(TicketCommentWriter& writer, bool flag) { writer.documentMediaFlag = flag; }
void JobWriterSetCopiesRequirement(TicketCommentWriter& writer, bool flag) { writer.copiesRequirement = flag; }
void JobWriterSetFinishingMode(TicketCommentWriter& writer, bool byRules) { writer.finishingRuleMode = byRules; }
void JobWriterSetEdgeToEdge(TicketCommentWriter& writer, bool flag) { writer.edgeToEdge = flag; }
void JobWriterSetDriverBuild(TicketCommentWriter& writer, WideView build) { writer.driverBuild = build; }
void JobWriterSetTitle(TicketCommentWriter& writer, std::string_view title) { writer.title = title; }

void JobWriterClearMediaList(TicketCommentWriter& writer) { writer.mediaList.clear(); }

void JobWriterAddMedia(TicketCommentWriter& writer, const WriterMediaEntry& entry) {
    writer.mediaList.push_back(entry);
}

void JobWriterSetMediaUse(TicketCommentWriter& writer, WriterMedia media, std::string_view name, DWORD use) {
    switch (media) {
        case WriterMedia::body:
            writer.bodyMedia = name;
            break;
        case WriterMedia::second:
            writer.secondMedia = name;
            break;
        case WriterMedia::frontCover:
            writer.frontCover = {std::string(name), use};
            break;
        case WriterMedia::backCover:
            writer.backCover = {std::string(name), use};
            break;
        case WriterMedia::errorPage:
            writer.errorPage = {std::string(name), use};
            break;
    }
}

void JobWriterSetBodyFlag(TicketCommentWriter& writer, bool off) { writer.bodyOffFlag = off; }
void JobWriterSetFrontCover(TicketCommentWriter& writer, const WriterSheet& cover) { writer.frontCover = cover; }
void JobWriterSetErrorPage(TicketCommentWriter& writer, const WriterSheet& page) { writer.errorPage = page; }

void JobWriterSetSeparator(TicketCommentWriter& writer, bool on, std::string_view media) {
    writer.separator = on;
    writer.separatorMedia = media;
}

void JobWriterSetCopies(TicketCommentWriter& writer, LONG copies) { writer.copies = copies; }

void JobWriterSetPrintRange(TicketCommentWriter& writer, LONG first, LONG last) {
    writer.printRangeFirst = first;
    writer.printRangeLast = last;
}

void JobWriterSetDuplex(TicketCommentWriter& writer, WriterSides sides) { writer.sidesMode = sides; }
void JobWriterSetRotation(TicketCommentWriter& writer, DWORD quarterTurns) { writer.rotation = quarterTurns; }

void JobWriterSetBooklet(TicketCommentWriter& writer, bool on, LONG pages) {
    writer.booklet = on;
    writer.bookletPages = pages;
}

void JobWriterSetProofSet(TicketCommentWriter& writer, bool on, DWORD count, DWORD choice) {
    writer.proofSet = on;
    writer.proofSetCount = count;
    writer.proofSetChoice = choice;
}

void JobWriterSetChapters(TicketCommentWriter& writer, bool on, std::string_view pages) {
    writer.chapters = on;
    writer.chaptersText = on ? pages : std::string_view();
}

void JobWriterSetDestination(TicketCommentWriter& writer, WriterDestination destination) {
    writer.outputDestination = destination;
}

void JobWriterSetStaple(TicketCommentWriter& writer, DWORD position) { writer.staplePosition = position; }
void JobWriterSetCollate(TicketCommentWriter& writer, bool on) { writer.collate = on; }
void JobWriterSetJog(TicketCommentWriter& writer, bool on) { writer.jog = on; }
void JobWriterSetTrim(TicketCommentWriter& writer, bool on) { writer.trim = on; }

void JobWriterSetPunch(TicketCommentWriter& writer, DWORD value, bool frontCover, bool backCover) {
    writer.punchValue = value;
    writer.frontCoverPunch = frontCover;
    writer.backCoverPunch = backCover;
}

void JobWriterSetReorderOptions(TicketCommentWriter& writer, bool narrowBooks, DWORD sheetOrder) {
    writer.narrowBooks = narrowBooks;
    writer.reorderSheets = sheetOrder;
}

WriterDestination JobMapOptionCode(DWORD code) {
    return code >= 2 && code <= 6 ? static_cast<WriterDestination>(code - 1) : WriterDestination::top;
}

void JobWriterSetPrintMethod(TicketCommentWriter& writer, bool print, std::string_view storeName) {
    writer.print = print;
    writer.storeName = storeName;
}

void JobWriterSetPrintMethodAndDestination(TicketCommentWriter& writer, bool print, std::string_view storeName,
                                           std::string_view destination) {
    JobWriterSetPrintMethod(writer, print, storeName);
    writer.destinationText = destination;
}

void JobWriterSetPrinterRequired(TicketCommentWriter& writer, std::string_view printer) {
    writer.printerRequired = printer;
}

void JobWriterSetForName(TicketCommentWriter& writer, std::string_view name) { writer.userName = name; }
void JobWriterSetChargeNumber(TicketCommentWriter& writer, std::string_view number) { writer.chargeNumber = number; }
void JobWriterSetOperatorMessage(TicketCommentWriter& writer, std::string_view message) {
    writer.operatorMessage = message;
}
void JobWriterSetRouting(TicketCommentWriter& writer, std::string_view routing) { writer.routing = routing; }
void JobWriterSetEmail(TicketCommentWriter& writer, std::string_view address) { writer.email = address; }

void JobWriterSetCustomInsertion(TicketCommentWriter& writer, const CustomInsertionBlock& insertion) {
    writer.insertion = insertion;
}

void JobWriterSetInsertionPermissions(TicketCommentWriter& writer, bool atStart, bool atEnd) {
    writer.insertAtStart = atStart;
    writer.insertAtEnd = atEnd;
}

void JobWriterSetEngineSettings(TicketCommentWriter& writer, const WriterEngineSettings& settings) {
    writer.engine = settings;
}

void JobWriterSetPdfOptions(TicketCommentWriter& writer, bool pageLoop, bool useOpp) {
    writer.pdfPageLoop = pageLoop;
    writer.pdfUseOpp = useOpp;
}

void JobWriterEnableMicr(TicketCommentWriter& writer, bool enabled) { writer.micrEnabled = enabled; }
void JobWriterSetMicr(TicketCommentWriter& writer, bool on) { writer.micrOn = on; }

void JobWriterAddPageException(TicketCommentWriter& writer, const ExceptionTextRecord& record) {
    writer.pageExceptions.push_back(record);
}

void JobWriterResizePageExceptions(TicketCommentWriter& writer, LONG count) {
    writer.pageExceptions.resize(std::max<LONG>(count, 0));
}

int JobWriterSetPageException(TicketCommentWriter& writer, LONG index, const ExceptionTextRecord& record) {
    if (!HoldsException(writer, index)) return kWriterNoSuchException;
    writer.pageExceptions[index] = record;
    return 0;
}

int JobWriterGetPageException(const TicketCommentWriter& writer, LONG index, ExceptionTextRecord& record) {
    if (!HoldsException(writer, index)) return kWriterNoSuchException;
    record = writer.pageExceptions[index];
    return 0;
}

void JobWriterClearPageExceptions(TicketCommentWriter& writer) { writer.pageExceptions.clear(); }

int JobWriterGenerate(TicketCommentWriter& writer) {
    CommentBlock block{writer, kLargestBlock};
    WriteCommentBlock(block);
    const WideText& copy = writer.ticketFilePath;
    if (!copy.empty() && !WriteAll(CreateSharedFile(copy), block.text)) block.errorCode = kWriterNoTicketFile;

    writer.text = std::move(block.text);
    writer.errorCode = block.errorCode;
    JobWriterClearPageExceptions(writer);
    return writer.errorCode;
}

const std::string& JobWriterGetText(const TicketCommentWriter& writer) { return writer.text; }

size_t JobWriterGetTextLength(const TicketCommentWriter& writer) {
    return writer.errorCode == 0 ? writer.text.size() : 0;
}

void JobWriterSetDumpPath(TicketCommentWriter& writer, WideView path) {
    if (!path.empty()) writer.ticketFilePath = path;
}
