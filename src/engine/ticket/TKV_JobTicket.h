// The job ticket: the settings and page exceptions of one job, from which the comment writer makes the comment block
// that tells the printer how to run it.
//
//     ticket.setJobSettings(settings);
//     if (ticket.generate() == 0) ticket.copyText(buffer, ticket.getTextLength());
#pragma once

#include <array>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/TKV_Records.h"
#include "engine/comment/TicketCommentWriter.h"

class TKV_Media;
class TKV_PageCollection;
class TKV_Preference;
struct ImageShiftRecord;
struct SheetRun;
struct ShiftSetting;

class TKV_JobTicket {
  public:
    // What getResult returns besides a WriterError; 0 is success.
    enum Result : LONG {
        kFormatNotMade = -999,  // known output formats that nobody writes
        kUnknownFormat = -1000,
        kBufferTooSmall = -1006,
        kBadIndex = -1007,
    };
    static constexpr DWORD kVersion = 0x30000;

    explicit TKV_JobTicket(WideView languageName);
    TKV_JobTicket(const TKV_JobTicket&) = delete;
    TKV_JobTicket& operator=(const TKV_JobTicket&) = delete;

    // Borrowed. The preferences' job settings replace the ticket's own with every generation; the catalogue tells the
    // printer about its media; the page collection's exceptions go before the ticket's own.
    void setPreference(TKV_Preference* preference) { _preference = preference; }
    void setMedia(const TKV_Media* media) { _media = media; }
    void setPageCollection(const TKV_PageCollection* pages) { _pages = pages; }

    // The comment block. An exception that is read in between leaves its result here, too.
    LONG generate();
    LONG getResult() const { return _result; }
    size_t getTextLength() const;
    // False when the printer has no room for them, so that some pages are shifted, or said to be printed on one side or
    // two, as if they were on other sheets.
    bool hasAllShifts() const { return _cuts.shifts || !_neededCuts.shifts; }
    bool hasAllSides() const { return _cuts.media || !_neededCuts.media; }
    bool hasAllChapters() const {
        return _hasAllChapters;
    }                                          // false when the printer has no room for some of their pages
    LONG copyText(char* buffer, size_t size);  // with a terminator as far as there is room

    // Job settings. Sheets without a medium of their own keep their choice of punching, and the job its body medium.
    void setJobSettings(const JobSettingsRecord& settings);
    void loadJobSettingsFromPreference();

    // The ticket's own page exceptions. On request the preferences get a new one as a template.
    void addException(const ExceptionRecord& exception, bool forward);
    LONG getExceptionCount() const { return static_cast<LONG>(_exceptions.size()); }
    void clearExceptions() { _exceptions.clear(); }

    void setCustomInsertion(const CustomInsertionBlock& insertion) { _insertion = insertion; }

    void setDriverBuild(WideView build) { _driverBuild = build; }
    void setTitle(std::string_view title);

    // The form of the block.
    void setInsertAtStart(bool allowed) { _insertAtStart = allowed; }
    void setInsertAtEnd(bool allowed) { _insertAtEnd = allowed; }
    void setPdfMode(bool on) { _pdfMode = on; }
    void setPjlMode(bool on) { _pjlMode = on; }
    void setMediaComments(bool on);  // in the preferences, too
    void setEdgeToEdge(bool on) { _edgeToEdge = on; }

    // Output order: narrow books 0 or 1; sheets 1 face down, 2 face up, 3 last sheet first.
    void setNarrowBooks(DWORD value) { _narrowBooks = value == 1; }
    void setSheetOrder(DWORD order) { _sheetOrder = order >= 1 && order <= 3 ? order : 1; }

    // PDF settings.
    void setPdfSettings(const PdfSettingsBlock& settings);

    // Straight to the comment writer, which is there from the first generation on.
    void setWriterFinishingMode(bool byRules);

    // Nothing in the driver calls what follows.
    DWORD getVersion() const { return kVersion; }
    void getJobSettings(JobSettingsRecord& settings) const;  // without the body flag and the sheets' punching
    JobSettingsBundle& getDefaults() { return _defaults; }   // their output format is the one that is generated
    LONG getException(LONG index, ExceptionRecord& exception);
    const std::vector<ExceptionRecord>& getExceptions() const { return _exceptions; }
    ExceptionRecord getDefaultException() const { return {}; }
    const CustomInsertionBlock& getCustomInsertion() const { return _insertion; }
    WideView getDriverBuild() const { return _driverBuild; }
    void setSpoolFlag(bool on) { _spool = on; }
    void setCopiesInRequirements(bool on) { _copiesInRequirements = on; }
    void setMicr(bool on) { _micr = on; }
    DWORD getNarrowBooks() const { return _narrowBooks; }
    DWORD getSheetOrder() const { return _sheetOrder; }
    void setLastSheetFirst(bool on) { _pdf.lastSheetFirst = on; }
    WideView getPdfVersion() const { return _pdf.version; }
    void setPdfVersion(WideView version) { _pdf.version = version; }
    bool getPdfPageLoop() const { return _pdf.pageLoop; }
    void setPdfPageLoop(bool on) { _pdf.pageLoop = on; }
    DWORD getPdfUseOpp() const { return _pdf.useOpp; }
    void setPdfUseOpp(DWORD useOpp) { _pdf.useOpp = useOpp; }
    DWORD getPdfOption() const { return _pdf.option; }
    void setPdfOption(DWORD option) { _pdf.option = option; }
    void setWriterOutputMode(DWORD mode);
    void setWriterMicrEnabled(bool enabled);
    DWORD getSidesCode() const { return _settings.sidesCode; }
    DWORD getDestination() const { return _settings.destination; }
    DWORD getMirrorAxis() const { return _settings.mirrorAxis; }
    WideView getBodyMedia() const { return _settings.bodyMedia; }
    // There is nothing left for these to do.
    DWORD reservedOperationA(DWORD) { return 0; }
    void reservedOperationB(DWORD) {}
    DWORD reservedOperationC(DWORD) { return 0; }
    void clearMediaRecord(const MediaRecord&) {}

  private:
    void ResetTicketDefaults(WideView languageName);

    // What the comment writer is told, one operation for each of its subjects.
    LONG WriteTicketComments();
    void setOutputFlags(DWORD mode);
    void writeOutputFlags();
    void writeFormatSelector();
    void writeMediaList();
    void writeDuplex();
    void writeBodyMedia();
    void writeBooklet();
    void writePrintRange();
    void writeSecondMedia();
    void writeCovers();
    void writeErrorPage();
    void writeDestination();
    void writeStaple();
    void writeRotation();
    void writeCopies();
    void writeProofSet();
    void writeCollate();
    void writeJog();
    void writeTrim();
    void writeChapters();
    void writeUserName();
    void writeChargeNumber();
    void writeOperatorMessage();
    void writeRouting();
    void writeEmail();
    void writeCustomInsertion();
    void writePrinterRequired();
    void writePrintMethodAndDestination();
    void writePrintMethod();
    void writeSeparator();
    void writeEngineSettings();
    void writePunch();
    void writeMicr();
    void writePdfOptions();
    void writeReorderOptions();

    // Page exceptions: those of the page collection, or without any the ticket's own.
    LONG generateWithPageExceptions();
    LONG writePageExceptions();
    LONG writePageRangeExceptions();
    LONG writeShiftRangeExceptions();
    std::vector<ExceptionTextRecord> cutBetweenOneAndTwoSides(const ExceptionTextRecord& exception, WideView medium,
                                                              const std::vector<SheetRun>& runs) const;
    std::vector<ExceptionTextRecord> placeShift(const ShiftSetting& setting, const std::vector<SheetRun>& runs) const;
    static ExceptionTextRecord resetExceptionText(LONG first, LONG last);
    ImageShiftRecord applyImageShift(const ShiftSetting& setting, const SheetRun& sheets) const;
    void mirrorBackShift(float& x, float& y) const;
    static std::array<float, 4> readImageShiftOffsets(const ImageShiftRecord& placement);

    LONG _result = 0;
    bool _hasAllChapters = true;
    // Media and image shifts are cut where the sheets of their pages change. A large job has no room for all the parts.
    struct Cuts {
        bool media = false;
        bool shifts = false;
    };
    Cuts _cuts;        // that are made
    Cuts _neededCuts;  // for which there are such pages
    WideField _driverBuild{64};
    NarrowField _title{64, "untitled"};
    JobSettingsBundle _defaults;
    JobSettingsRecord _settings;
    std::vector<ExceptionRecord> _exceptions;
    CustomInsertionBlock _insertion;
    PdfSettingsBlock _pdf{.version = WideField(64)};
    DWORD _narrowBooks = 0;
    DWORD _sheetOrder = 1;

    DWORD _formatSelector = 1;  // 2 for the writer's other form, which nobody chooses at present
    bool _mediaComments = true;
    bool _spool = false;
    bool _insertAtStart = false;
    bool _insertAtEnd = false;
    bool _pdfMode = true;
    bool _pjlMode = false;
    bool _copiesInRequirements = true;
    bool _edgeToEdge = false;
    bool _micr = false;

    TKV_Preference* _preference = nullptr;
    const TKV_Media* _media = nullptr;
    const TKV_PageCollection* _pages = nullptr;
    std::optional<TicketCommentWriter> _writer;
};
