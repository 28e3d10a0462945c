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

#include "engine/TKV_Records.h"

enum class WriterSides { simplex, longEdge, shortEdge, blankInterleaves, printedInterleaves, booklet };
enum class WriterDestination { top, stapler, stacker, bookmaker, postprocessor, wireCombBinder };
enum class WriterMedia { body = 101, second = 102, frontCover = 104, backCover = 106, errorPage = 108 };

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

// One medium of the printer's catalogue. "*" stands for any colour or type.
struct WriterMediaEntry {
    std::string name = "Letter";
    std::string colour = "white";
    std::string type = "plain";
    DWORD width = 612;  // points
    DWORD height = 792;
    DWORD weight = 75;      // grams per square metre
    DWORD sides = 2;        // printable ones; 0 for sheets that are inserted behind the fuser
    DWORD precollated = 0;  // 1 for tabs and the like
    DWORD punchable = 1;
};

// A sheet that the printer adds around the job.
struct WriterSheet {
    std::string media;
    DWORD use = 0;  // 0: none. A cover: 1, 2, 3 printed in front, on the back, on both; 4 inserted as it is.
                    // An error page: 1 on error, 2 on, 3 one page.
};

struct WriterEngineSettings {
    bool gret = false;
    bool imageAlign = false;
    std::array<float, 4> imageAlignValues{};
    bool edgeErase = false;
    std::array<float, 8> edgeEraseValues{};
    bool spool = false;
    bool pdfAutoCenter = false;
    bool pdfBinaryOk = false;
    bool pdfFitToPage = false;
    bool pdfMediaMatchAll = false;
    bool pdfPrintAnnotations = false;
    bool pdfPrinterHalftone = false;
};

// Everything that the block says. Whoever describes a job uses the operations below; the fields are there for the code
// that writes the lines.
struct TicketCommentWriter {
    TicketCommentWriter();  // a plain job on "Letter" for the user who is logged on

    DWORD formatSelector = 0;  // 0 and 1 are known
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
    std::string bodyMedia = "Letter";
    bool bodyOffFlag = false;
    std::string secondMedia;  // between transparencies
    WriterSheet frontCover;
    WriterSheet backCover;
    WriterSheet errorPage{"Letter", 2};
    bool separator = false;
    std::string separatorMedia;

    LONG copies = 1;
    LONG printRangeFirst = 0;  // 0: all pages
    LONG printRangeLast = 0;
    WriterSides sidesMode = WriterSides::simplex;
    DWORD rotation = 0;  // quarter turns
    bool booklet = false;
    LONG bookletPages = 0;
    bool proofSet = false;
    DWORD proofSetCount = 0;   // 1 to 60
    DWORD proofSetChoice = 0;  // what follows the proof: 1 cancel, 3 block, 4 hold, any other value print
    bool chapters = false;
    NarrowField chaptersText{1024};

    WriterDestination outputDestination = WriterDestination::top;
    DWORD staplePosition = 0;  // 0 none, 1 front, 2 back, 3 both, 4 saddle
    bool collate = false;
    bool jog = false;
    bool trim = false;
    DWORD punchValue = 0;
    bool frontCoverPunch = false;  // the cover may be punched
    bool backCoverPunch = false;
    bool narrowBooks = false;
    DWORD reorderSheets = 1;  // 1 face down, 2 face up, 3 last sheet first

    bool print = true;
    std::string storeName;  // empty: the job is not stored
    std::string destinationText;
    std::string printerRequired;
    std::string userName;
    std::string chargeNumber;
    std::string operatorMessage;
    std::string routing;
    std::string email;

    WriterEngineSettings engine;
    bool pdfPageLoop = false;
    bool pdfUseOpp = false;
    bool micrEnabled = false;  // the printer has the feature
    bool micrOn = false;

    CustomInsertionBlock insertion;
    bool insertAtStart = false;
    bool insertAtEnd = false;

    std::vector<ExceptionTextRecord> pageExceptions;

    WideText ticketFilePath;  // receives a copy of each block; empty: none
    std::string text;
    int errorCode = 0;
};

void JobWriterResetToDefaults(TicketCommentWriter& writer);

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
void JobWriterAddMedia(TicketCommentWriter& writer, const WriterMediaEntry& entry);
void JobWriterSetMediaUse(TicketCommentWriter& writer, WriterMedia media, std::string_view name, DWORD use = 0);
void JobWriterSetBodyFlag(TicketCommentWriter& writer, bool off);
void JobWriterSetFrontCover(TicketCommentWriter& writer, const WriterSheet& cover);
void JobWriterSetErrorPage(TicketCommentWriter& writer, const WriterSheet& page);
void JobWriterSetSeparator(TicketCommentWriter& writer, bool on, std::string_view media);

// What is printed.
void JobWriterSetCopies(TicketCommentWriter& writer, LONG copies);
void JobWriterSetPrintRange(TicketCommentWriter& writer, LONG first, LONG last);
void JobWriterSetDuplex(TicketCommentWriter& writer, WriterSides sides);
void JobWriterSetRotation(TicketCommentWriter& writer, DWORD quarterTurns);
void JobWriterSetBooklet(TicketCommentWriter& writer, bool on, LONG pages);
void JobWriterSetProofSet(TicketCommentWriter& writer, bool on, DWORD count, DWORD choice);
void JobWriterSetChapters(TicketCommentWriter& writer, bool on, std::string_view pages);

// Finishing.
void JobWriterSetDestination(TicketCommentWriter& writer, WriterDestination destination);
void JobWriterSetStaple(TicketCommentWriter& writer, DWORD position);
void JobWriterSetCollate(TicketCommentWriter& writer, bool on);
void JobWriterSetJog(TicketCommentWriter& writer, bool on);
void JobWriterSetTrim(TicketCommentWriter& writer, bool on);
void JobWriterSetPunch(TicketCommentWriter& writer, DWORD value, bool frontCover, bool backCover);
void JobWriterSetReorderOptions(TicketCommentWriter& writer, bool narrowBooks, DWORD sheetOrder);

// The destination that a code of the job settings (JobSettingsRecord::destination) stands for.
WriterDestination JobMapOptionCode(DWORD code);

// The way of the job and its texts.
void JobWriterSetPrintMethod(TicketCommentWriter& writer, bool print, std::string_view storeName);
void JobWriterSetPrintMethodAndDestination(TicketCommentWriter& writer, bool print, std::string_view storeName,
                                           std::string_view destination);
void JobWriterSetPrinterRequired(TicketCommentWriter& writer, std::string_view printer);
void JobWriterSetForName(TicketCommentWriter& writer, std::string_view name);
void JobWriterSetChargeNumber(TicketCommentWriter& writer, std::string_view number);
void JobWriterSetOperatorMessage(TicketCommentWriter& writer, std::string_view message);
void JobWriterSetRouting(TicketCommentWriter& writer, std::string_view routing);
void JobWriterSetEmail(TicketCommentWriter& writer, std::string_view address);
void JobWriterSetCustomInsertion(TicketCommentWriter& writer, const CustomInsertionBlock& insertion);
void JobWriterSetInsertionPermissions(TicketCommentWriter& writer, bool atStart, bool atEnd);

// The printer's engine.
void JobWriterSetEngineSettings(TicketCommentWriter& writer, const WriterEngineSettings& settings);
void JobWriterSetPdfOptions(TicketCommentWriter& writer, bool pageLoop, bool useOpp);
void JobWriterEnableMicr(TicketCommentWriter& writer, bool enabled);
void JobWriterSetMicr(TicketCommentWriter& writer, bool on);

// Page exceptions. A generation uses them up. Index operations return kWriterNoSuchException beyond the list, else 0.
void JobWriterAddPageException(TicketCommentWriter& writer, const ExceptionTextRecord& record);
void JobWriterResizePageExceptions(TicketCommentWriter& writer, LONG count);
int JobWriterSetPageException(TicketCommentWriter& writer, LONG index, const ExceptionTextRecord& record);
int JobWriterGetPageException(const TicketCommentWriter& writer, LONG index, ExceptionTextRecord& record);
void JobWriterClearPageExceptions(TicketCommentWriter& writer);

// Makes the block. The result is 0 or a WriterError; a block with an error can be read, but counts as empty.
int JobWriterGenerate(TicketCommentWriter& writer);
const std::string& JobWriterGetText(const TicketCommentWriter& writer);
size_t JobWriterGetTextLength(const TicketCommentWriter& writer);
void JobWriterSetDumpPath(TicketCommentWriter& writer, WideView path);
