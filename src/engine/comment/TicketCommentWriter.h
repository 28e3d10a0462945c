// The writer of the job-ticket comment block: the text at the head of a job that tells the printer how to run it.
//
// The job ticket keeps one writer. For each generation it hands over the settings, then the page exceptions:
//
//     JobWriterSetCopies(writer, 25);
//     JobWriterAddPageException(writer, colouredTab);
//     if (JobWriterGenerate(writer) == 0) send(JobWriterGetText(writer));
//
// 8-bit texts come in the form for the printer (TKV_WinEncoding).
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/TKV_Records.h"

enum class WriterMedia {
    body = Setting::bodyMedium,
    second = Setting::secondMedium,
    frontCover = Setting::frontCoverMedium,
    backCover = Setting::backCoverMedium,
    errorPage = Setting::errorPageMedium,
};

// Why a block was not made.
enum WriterError : int {
    kWriterUnknownFormat = 27,
    kWriterNothingToDo = 29,  // neither print nor store nor a destination
    kWriterNoBodyMedia = 30,  // no such medium in the media list; likewise the next ones
    kWriterNoFrontCoverMedia = 31,
    kWriterNoBackCoverMedia = 32,
    kWriterNoSeparatorMedia = 33,
    kWriterNoSecondMedia = 36,
    kWriterNoErrorPageMedia = 37,
    kWriterNoSuchException = 41,
    kWriterTextFull = 62,  // a line, or the whole block, is longer than the printer takes
    kWriterNoTicketFile = 63,
};

inline constexpr size_t kWriterLargestBlock = 72000;  // with a terminator

// One medium of the printer's catalogue. "*" stands for any colour or type.
struct WriterMediaEntry {
    std::string name = "Letter";
    std::string colour = "white";
    std::string type = "plain";
    DWORD width = 612;  // points
    DWORD height = 792;
    DWORD weight = 75;      // grams per square metre
    DWORD sides = 2;        // printable ones; 0 for sheets that are inserted after the fuser
    DWORD precollated = 0;  // 1 for tabs and the like
    DWORD punchable = 1;
};

// What may be punched in a job that is.
struct WriterPunchFlags {
    bool frontCover = false;
    bool backCover = false;
    bool separator = false;  // the printer is not told about this one and the next
    bool errorPage = false;
};

// The writer counts covers, error pages and staples from 0, the settings from 1.
inline constexpr DWORD kWriterInsertedCover = Cover::inserted - 1;
inline constexpr DWORD kWriterSaddleStitch = Staple::saddle - 1;

// A sheet that the printer adds around the job.
struct WriterSheet {
    std::string media;
    bool on = false;
    DWORD use = 0;  // Cover - 1 or ErrorPage - 1
};

struct WriterPrintMethod {
    bool print = true;
    bool store = false;  // under a name; without one the job is not stored
    std::string storeName{};
};

struct WriterEngineFlags {
    bool spool = false;
    bool pdfAutoCenter = false;
    bool pdfBinaryOk = false;
    bool pdfFitToPage = false;
    bool pdfMediaMatchAll = false;
    bool pdfPrintAnnotations = false;
    bool pdfPrinterHalftone = false;
};

struct WriterEngineSettings {
    bool gretOn = false;
    bool imageAlignOn = false;
    std::array<float, 4> imageAlign{};  // points: front X and Y, back X and Y
    bool edgeEraseOn = false;
    std::array<float, 8> edgeErase{};  // points: four borders of the front, four of the back
    WriterEngineFlags engineFlags{};
};

// Everything that the block says. Whoever describes a job uses the operations below; the fields are there for the code
// that writes the lines.
struct TicketCommentWriter {
    TicketCommentWriter();  // a plain job on "Letter" for the user who is logged on

    DWORD formatSelector = 0;  // 0 and 1 are known
    DWORD emulationCode = 0;   // what the job is written in: 2 bxl, 3 pcl5, 4 pdf, any other value PostScript
    bool pjlMode = false;      // PJL comments instead of PostScript ones
    bool pdfLines = false;
    bool spoolFlag = false;         // the spool line follows the engine setting; otherwise it says "on"
    bool documentMediaFlag = true;  // the body and document-media lines are written
    bool copiesRequirement = true;  // the requirements name the copies
    bool finishingRuleMode = true;  // subsets are finished by rules, not one by one
    bool edgeToEdge = false;        // PJL only
    WideField driverBuild{64, TEXT("08.01.0005")};
    NarrowField title{64, "default_title"};

    std::vector<WriterMediaEntry> mediaList{1};
    size_t mediaCount = 1;
    std::string bodyMedia = "Letter";
    bool bodyOffFlag = false;
    std::string secondMedia;  // between transparencies
    std::string frontCoverMedia;
    bool frontCoverOn = false;
    DWORD frontCoverSides = 0;  // as WriterSheet::use
    std::string backCoverMedia;
    bool backCoverOn = false;
    DWORD backCoverSides = 0;
    std::string errorMedia = bodyMedia;
    bool errorPageOn = true;
    DWORD errorMode = 2;
    bool separatorFlags = false;
    std::string separatorMedia;

    LONG copies = 1;
    LONG printRangeFirst = 0;  // 0: all pages
    LONG printRangeLast = 0;
    Sides::Code sidesMode = Sides::oneSided;
    DWORD rotationCode = 0;  // quarter turns
    bool bookletOn = false;
    LONG bookletValue = 0;  // pages
    bool proofSetFlags = false;
    DWORD proofSetCount = 0;   // 1 to 60
    DWORD proofSetChoice = 0;  // what follows the proof: 1 cancel, 3 block, 4 hold, any other value print
    bool chapterFlags = false;
    NarrowField chaptersText{1024};

    Destination::Code outputDestination = Destination::top;
    DWORD stapleValue = 0;  // Staple - 1
    bool collateFlags = false;
    bool jogFlags = false;
    bool trimFlags = false;
    DWORD punchValue = 0;
    WriterPunchFlags punchFlags;
    bool narrowBooks = false;
    DWORD reorderSheets = SheetOrder::faceDown;

    bool printFlag = true;
    bool storeFlag = false;
    std::string storeName;
    std::string destinationText;
    bool printerRequiredFlags = false;
    std::string printerRequiredText;
    std::string userName;
    std::string chargeNumber;
    std::string operatorMessage;
    std::string routing;
    std::string email;

    WriterEngineSettings engine;
    NarrowField pdfVersion{64};  // no line carries the version
    WideField pdfVersionWide{64};
    bool pdfPageLoop = false;
    bool pdfUseOpp = false;
    bool micrEnabled = false;  // the printer has the feature
    bool micrOn = false;

    CustomInsertionBlock insertion{.enabled = true, .place = InsertionPlace::end};
    bool insertAtStart = false;
    bool insertAtEnd = false;

    std::vector<ExceptionTextRecord> pageExceptions;

    WideText ticketFilePath;  // receives a copy of each block; empty: none
    std::string textBuffer;
    size_t textLength = 0;  // 0 for a block with an error
    int errorCode = 0;
};

// The form of the block.
void JobWriterSetFormatSelector(TicketCommentWriter& writer, DWORD selector);
void JobWriterSetOutputFlags(TicketCommentWriter& writer, bool spool, bool insertAtStart, bool insertAtEnd, bool pdf,
                             bool pjl);
void JobWriterSetDocumentMediaFlag(TicketCommentWriter& writer, bool flag);
void JobWriterSetCopiesRequirement(TicketCommentWriter& writer, bool flag);
void JobWriterSetFinishingMode(TicketCommentWriter& writer, bool byRules);
void JobWriterSetEdgeToEdge(TicketCommentWriter& writer, bool flag);
void JobWriterSetDriverBuild(TicketCommentWriter& writer, WideView build);
void JobWriterSetTitle(TicketCommentWriter& writer, std::string_view title);

// Media.
void JobWriterClearMediaList(TicketCommentWriter& writer);
void JobWriterAddMedia(TicketCommentWriter& writer, const WriterMediaEntry& entry, bool append = true);
void JobWriterSetMediaUse(TicketCommentWriter& writer, WriterMedia media, std::string_view name, DWORD use = 0);
void JobWriterSetBodyFlag(TicketCommentWriter& writer, bool off);
void JobWriterSetFrontCover(TicketCommentWriter& writer, const WriterSheet& cover);
void JobWriterSetErrorPage(TicketCommentWriter& writer, const WriterSheet& page);
void JobWriterSetSeparator(TicketCommentWriter& writer, bool on, std::string_view media);

// What is printed.
void JobWriterSetCopies(TicketCommentWriter& writer, LONG copies);
void JobWriterSetPrintRange(TicketCommentWriter& writer, LONG first, LONG last);
void JobWriterSetDuplex(TicketCommentWriter& writer, Sides::Code sides);
void JobWriterSetRotation(TicketCommentWriter& writer, DWORD quarterTurns);
void JobWriterSetBooklet(TicketCommentWriter& writer, bool on, LONG pages);
void JobWriterSetProofSet(TicketCommentWriter& writer, bool on, DWORD count, DWORD choice);
void JobWriterSetChapters(TicketCommentWriter& writer, bool on, std::string_view pages);

// Finishing.
void JobWriterSetDestination(TicketCommentWriter& writer, Destination::Code destination);
void JobWriterSetStaple(TicketCommentWriter& writer, DWORD position);
void JobWriterSetCollate(TicketCommentWriter& writer, bool on);
void JobWriterSetJog(TicketCommentWriter& writer, bool on);
void JobWriterSetTrim(TicketCommentWriter& writer, bool on);
void JobWriterSetPunch(TicketCommentWriter& writer, DWORD value, const WriterPunchFlags& flags);
void JobWriterSetReorderOptions(TicketCommentWriter& writer, bool narrowBooks, DWORD sheetOrder);

// The destination that a code of the job settings (JobSettingsRecord::destination) stands for.
Destination::Code JobMapOptionCode(DWORD code);

// The way of the job and its texts.
void JobWriterSetPrintMethod(TicketCommentWriter& writer, const WriterPrintMethod& method);
void JobWriterSetPrintMethodAndDestination(TicketCommentWriter& writer, const WriterPrintMethod& method,
                                           std::string_view destination);
void JobWriterSetPrinterRequired(TicketCommentWriter& writer, bool required, std::string_view printer);
void JobWriterSetForName(TicketCommentWriter& writer, std::string_view name);
void JobWriterSetChargeNumber(TicketCommentWriter& writer, std::string_view number);
void JobWriterSetOperatorMessage(TicketCommentWriter& writer, std::string_view message);
void JobWriterSetRouting(TicketCommentWriter& writer, std::string_view routing);
void JobWriterSetEmail(TicketCommentWriter& writer, std::string_view address);
void JobWriterSetCustomInsertion(TicketCommentWriter& writer, const CustomInsertionBlock& insertion);
void JobWriterSetInsertionPermissions(TicketCommentWriter& writer, bool atStart, bool atEnd);

// The printer's engine.
void JobWriterSetEngineSettings(TicketCommentWriter& writer, const WriterEngineSettings& settings);
void JobWriterSetPdfOptions(TicketCommentWriter& writer, const PdfSettingsBlock& settings);
void JobWriterSetMicr(TicketCommentWriter& writer, bool on);

// Page exceptions. A generation uses them up. The results are 0, or kWriterNoSuchException for an index beyond the
// list.
int JobWriterAddPageException(TicketCommentWriter& writer, const ExceptionTextRecord& record);
void JobWriterResizePageExceptions(TicketCommentWriter& writer, LONG count);
int JobWriterSetPageException(TicketCommentWriter& writer, LONG index, const ExceptionTextRecord& record);
void JobWriterClearPageExceptions(TicketCommentWriter& writer);

// Makes the block. The result is 0 or a WriterError; a block with an error can be read, but counts as empty.
// The settings are for lines that take a value as it is.
int JobWriterGenerate(TicketCommentWriter& writer, const JobSettingsRecord& settings = {});
const std::string& JobWriterGetText(const TicketCommentWriter& writer);
size_t JobWriterGetTextLength(const TicketCommentWriter& writer);

// Nothing in the driver calls what follows.
void JobWriterSetDumpPath(TicketCommentWriter& writer, WideView path);
void JobWriterResetToDefaults(TicketCommentWriter& writer);
void JobWriterEnableMicr(TicketCommentWriter& writer, bool enabled);
int JobWriterGetPageException(const TicketCommentWriter& writer, LONG index, ExceptionTextRecord& record);
