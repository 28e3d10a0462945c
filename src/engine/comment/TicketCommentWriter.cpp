/*
 * Collects the settings of one job in a TicketCommentWriter and turns them into the job-ticket
 * comment block. The setters store what they are given, a few of them after limiting or clearing
 * values, and write nothing out. JobWriterGenerate hands the writer and the job's settings record
 * to WriteCommentBlock, then keeps the text, its length and the error code in the writer for the
 * getters. Page exceptions last for one generation only, while the other settings stay until they
 * are set again or the writer is reset.
 */
#include "engine/comment/TicketCommentWriter.h"

#include <algorithm>

#include "engine/comment/comment_block.h"

namespace {

// The printer's operators know short names only: a longer one is left out.
std::string WindowsUserName() {
    // The size includes the terminator, so 27 characters are the most; for a longer name
    // GetUserNameW fails and the result is empty.
    WCHAR name[28];
    DWORD size = 28;
    if (!GetUserNameW(name, &size)) return {};
    return EncodedForPrinter(name);
}

// Indexes count from 0: with three exceptions, 0 to 2 pass. A negative one is refused before the
// cast makes it a huge unsigned number.
bool HoldsException(const TicketCommentWriter& writer, LONG index) {
    return index >= 0 && static_cast<size_t>(index) < writer.pageExceptions.size();
}

}  // namespace

// A new writer starts with the name of the Windows user, which JobWriterSetForName replaces, even
// with an empty one.
TicketCommentWriter::TicketCommentWriter() : userName(WindowsUserName()) {}

void JobWriterSetFormatSelector(TicketCommentWriter& writer, DWORD selector) { writer.formatSelector = selector; }

void JobWriterSetOutputFlags(TicketCommentWriter& writer, bool spool, bool insertAtStart, bool insertAtEnd, bool pdf,
                             bool pjl) {
    constexpr DWORD kPostScript = 0, kPcl5 = 3;
    writer.spoolFlag = spool;
    writer.insertAtStart = insertAtStart;
    writer.insertAtEnd = insertAtEnd;
    writer.pdfLines = pdf;
    writer.pjlMode = pjl;
    // The emulation code follows from the PJL flag alone: 3 with it, 0 without. It has no setter
    // of its own here, so the two cannot drift apart through these functions.
    writer.emulationCode = pjl ? kPcl5 : kPostScript;
}

void JobWriterSetDocumentMediaFlag(TicketCommentWriter& writer, bool flag) { writer.documentMediaFlag = flag; }
void JobWriterSetCopiesRequirement(TicketCommentWriter& writer, bool flag) { writer.copiesRequirement = flag; }
void JobWriterSetFinishingMode(TicketCommentWriter& writer, bool byRules) { writer.finishingRuleMode = byRules; }
void JobWriterSetEdgeToEdge(TicketCommentWriter& writer, bool flag) { writer.edgeToEdge = flag; }
void JobWriterSetDriverBuild(TicketCommentWriter& writer, WideView build) { writer.driverBuild = build; }
void JobWriterSetTitle(TicketCommentWriter& writer, std::string_view title) { writer.title = title; }

void JobWriterClearMediaList(TicketCommentWriter& writer) {
    writer.mediaList.clear();
    writer.mediaCount = 0;
}

// Without append the entry is ignored, and only the count is brought level with the list.
void JobWriterAddMedia(TicketCommentWriter& writer, const WriterMediaEntry& entry, bool append) {
    if (append) writer.mediaList.push_back(entry);
    writer.mediaCount = writer.mediaList.size();
}

void JobWriterSetMediaUse(TicketCommentWriter& writer, WriterMedia media, std::string_view name, DWORD use) {
    // One number serves as switch and as value: 0 turns the sheet off, while 2 turns it on and is
    // also kept as its sides or, for the error page, its mode. Body and second media use the name
    // only.
    const WriterSheet sheet{std::string(name), use != 0, use};
    switch (media) {
        case WriterMedia::body:
            writer.bodyMedia = name;
            break;
        case WriterMedia::second:
            writer.secondMedia = name;
            break;
        case WriterMedia::frontCover:
            JobWriterSetFrontCover(writer, sheet);
            break;
        case WriterMedia::backCover:
            writer.backCoverMedia = sheet.media;
            writer.backCoverOn = sheet.on;
            writer.backCoverSides = sheet.use;
            break;
        case WriterMedia::errorPage:
            JobWriterSetErrorPage(writer, sheet);
            break;
    }
}

void JobWriterSetBodyFlag(TicketCommentWriter& writer, bool off) { writer.bodyOffFlag = off; }

void JobWriterSetFrontCover(TicketCommentWriter& writer, const WriterSheet& cover) {
    writer.frontCoverMedia = cover.media;
    writer.frontCoverOn = cover.on;
    writer.frontCoverSides = cover.use;
}

void JobWriterSetErrorPage(TicketCommentWriter& writer, const WriterSheet& page) {
    writer.errorMedia = page.media;
    writer.errorPageOn = page.on;
    writer.errorMode = page.use;
}

void JobWriterSetSeparator(TicketCommentWriter& writer, bool on, std::string_view media) {
    writer.separatorFlags = on;
    writer.separatorMedia = media;
}

void JobWriterSetCopies(TicketCommentWriter& writer, LONG copies) { writer.copies = copies; }

// Only the upper end is limited: 1 to 200000 becomes 1 to 99999, while 0 and negative numbers pass
// as they are.
void JobWriterSetPrintRange(TicketCommentWriter& writer, LONG first, LONG last) {
    writer.printRangeFirst = std::min(first, kLastPageOfDocument);
    writer.printRangeLast = std::min(last, kLastPageOfDocument);
}

void JobWriterSetDuplex(TicketCommentWriter& writer, Sides::Code sides) { writer.sidesMode = sides; }
void JobWriterSetRotation(TicketCommentWriter& writer, DWORD quarterTurns) { writer.rotationCode = quarterTurns; }

void JobWriterSetBooklet(TicketCommentWriter& writer, bool on, LONG pages) {
    writer.bookletOn = on;
    writer.bookletValue = pages;
}

// Count and choice are stored even when the proof set is off, so whoever reads them has to look at
// the flag first.
void JobWriterSetProofSet(TicketCommentWriter& writer, bool on, DWORD count, DWORD choice) {
    writer.proofSetFlags = on;
    writer.proofSetCount = count;
    writer.proofSetChoice = choice;
}

void JobWriterSetChapters(TicketCommentWriter& writer, bool on, std::string_view pages) {
    writer.chapterFlags = on;
    // Unlike the proof set, chapters that are off lose their pages, so no list from an earlier
    // call remains.
    writer.chaptersText = on ? pages : std::string_view();
}

void JobWriterSetDestination(TicketCommentWriter& writer, Destination::Code destination) {
    writer.outputDestination = destination;
}

void JobWriterSetStaple(TicketCommentWriter& writer, DWORD position) { writer.stapleValue = position; }
void JobWriterSetCollate(TicketCommentWriter& writer, bool on) { writer.collateFlags = on; }
void JobWriterSetJog(TicketCommentWriter& writer, bool on) { writer.jogFlags = on; }
void JobWriterSetTrim(TicketCommentWriter& writer, bool on) { writer.trimFlags = on; }

void JobWriterSetPunch(TicketCommentWriter& writer, DWORD value, const WriterPunchFlags& flags) {
    writer.punchValue = value;
    writer.punchFlags = flags;
}

void JobWriterSetReorderOptions(TicketCommentWriter& writer, bool narrowBooks, DWORD sheetOrder) {
    writer.narrowBooks = narrowBooks;
    writer.reorderSheets = sheetOrder;
}

// Turns a raw number into a code that JobWriterSetDestination accepts: 1 to 6 stay, 0 or 7 becomes
// top. The test comes before the cast because the code is only a WORD, in which 65538 would turn
// into a valid 2.
Destination::Code JobMapOptionCode(DWORD code) {
    const bool known = code >= Destination::top && code <= Destination::last;
    return known ? static_cast<Destination::Code>(code) : Destination::top;
}

// The name for storing is taken over even when the store flag is off.
void JobWriterSetPrintMethod(TicketCommentWriter& writer, const WriterPrintMethod& method) {
    writer.printFlag = method.print;
    writer.storeFlag = method.store;
    writer.storeName = method.storeName;
}

void JobWriterSetPrintMethodAndDestination(TicketCommentWriter& writer, const WriterPrintMethod& method,
                                           std::string_view destination) {
    JobWriterSetPrintMethod(writer, method);
    writer.destinationText = destination;
}

void JobWriterSetPrinterRequired(TicketCommentWriter& writer, bool required, std::string_view printer) {
    writer.printerRequiredFlags = required;
    writer.printerRequiredText = printer;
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

// These are the same two flags that JobWriterSetOutputFlags sets, so the later of the two calls
// decides.
void JobWriterSetInsertionPermissions(TicketCommentWriter& writer, bool atStart, bool atEnd) {
    writer.insertAtStart = atStart;
    writer.insertAtEnd = atEnd;
}

void JobWriterSetEngineSettings(TicketCommentWriter& writer, const WriterEngineSettings& settings) {
    writer.engine = settings;
    // The whole record is copied first and then cleared in part. Values left over from a
    // switched-off alignment or edge erase thus do not stay in the writer, and the caller's record
    // remains as it was.
    if (!settings.imageAlignOn) writer.engine.imageAlign = {};
    if (!settings.edgeEraseOn) writer.engine.edgeErase = {};
}

void JobWriterSetPdfOptions(TicketCommentWriter& writer, const PdfSettingsBlock& settings) {
    // The version is kept in two forms: as ANSI of at most 511 bytes, without the UTF-8
    // alternative, and as the wide text. Both must be set together.
    writer.pdfVersion = TKV_WinEncoding<0>::toAnsi(settings.version);
    writer.pdfVersionWide = settings.version;
    writer.pdfPageLoop = settings.pageLoop;
    writer.pdfUseOpp = settings.useOpp != 0;
}

void JobWriterSetMicr(TicketCommentWriter& writer, bool on) { writer.micrOn = on; }

// Appends without looking for duplicates, and the result is always 0. JobWriterGenerate empties
// the list, so the exceptions have to be added anew before each generation.
int JobWriterAddPageException(TicketCommentWriter& writer, const ExceptionTextRecord& record) {
    writer.pageExceptions.push_back(record);
    return 0;
}

void JobWriterResizePageExceptions(TicketCommentWriter& writer, LONG count) {
    // A negative count empties the list. Going from 5 to 2 keeps the first two; added places hold
    // default records, with kNoFeature as their feature, until JobWriterSetPageException fills
    // them.
    writer.pageExceptions.resize(std::max<LONG>(count, 0));
}

// Replaces an existing place and never lengthens the list, so JobWriterResizePageExceptions or
// JobWriterAddPageException has to make the place first.
int JobWriterSetPageException(TicketCommentWriter& writer, LONG index, const ExceptionTextRecord& record) {
    if (!HoldsException(writer, index)) return kWriterNoSuchException;
    writer.pageExceptions[index] = record;
    return 0;
}

void JobWriterClearPageExceptions(TicketCommentWriter& writer) { writer.pageExceptions.clear(); }

int JobWriterGenerate(TicketCommentWriter& writer, const JobSettingsRecord& settings) {
    CommentBlock block{writer, settings, kWriterLargestBlock};
    WriteCommentBlock(block);
    writer.errorCode = block.errorCode;
    // The length is taken before the text is moved away, as a moved string no longer has a
    // dependable size. After an error it is 0 although the buffer may hold text, so callers should
    // go by the code or the length.
    writer.textLength = block.errorCode == 0 ? block.text.size() : 0;
    writer.textBuffer = std::move(block.text);
    // Cleared after a failure as well, and only once the block has been written, since the block
    // was given this writer.
    JobWriterClearPageExceptions(writer);
    return writer.errorCode;
}

// The reference is to the writer's own buffer, whose content the next JobWriterGenerate replaces;
// a caller that needs the text longer must copy it.
const std::string& JobWriterGetText(const TicketCommentWriter& writer) { return writer.textBuffer; }
size_t JobWriterGetTextLength(const TicketCommentWriter& writer) { return writer.textLength; }

// Nothing in the driver calls what follows.
void JobWriterSetDumpPath(TicketCommentWriter& writer, WideView path) {
    // An empty path leaves the earlier one in force, so this call cannot remove a path.
    if (!path.empty()) writer.ticketFilePath = path;
}
// Drops everything, the generated text and the page exceptions included, and asks Windows for the
// user name again.
void JobWriterResetToDefaults(TicketCommentWriter& writer) { writer = TicketCommentWriter(); }
// A separate flag from the one that JobWriterSetMicr sets; neither call changes the other's.
void JobWriterEnableMicr(TicketCommentWriter& writer, bool enabled) { writer.micrEnabled = enabled; }
// For an index outside the list the caller's record stays untouched. Right after JobWriterGenerate
// that is the case for every index.
int JobWriterGetPageException(const TicketCommentWriter& writer, LONG index, ExceptionTextRecord& record) {
    if (!HoldsException(writer, index)) return kWriterNoSuchException;
    record = writer.pageExceptions[index];
    return 0;
}
