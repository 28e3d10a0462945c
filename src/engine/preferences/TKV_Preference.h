// The user's standing choices for the job-ticket engine, kept from one opening of the property sheet to the next: job
// settings, page-exception templates, a snapshot of the media catalogue, the custom insertion and a set of options.
#pragma once

#include <cstring>
#include <set>
#include <string>
#include <vector>

#include "engine/base/TKV_Records.h"
#include "pal/text.h"

class FieldWriter;
template <bool legacy>
class FieldReader;
class TKV_Media;

// Options of the pages that the job's record does not have. Most are named like their setting.
struct PreferenceOptions {
    bool edgeToEdge = false;
    bool mediaComments = true;
    bool passThrough = true;
    bool imageCompression = true;
    bool postScriptErrors = true;
    bool controlDBefore = false;
    bool controlDAfter = false;
    DWORD paperSource = kUsualPaperSource;
    DWORD centerScaledPage = 0;
    DWORD scalePercent = 100;
    DWORD alignmentUnit = 0;  // 0 inches, 1 millimetres
    DWORD edgeEraseUnit = 0;
    DWORD rotate180 = 0;

    bool operator==(const PreferenceOptions&) const = default;
};

class TKV_Preference {
  public:
    static constexpr LONG kBadIndex = -1007;
    static constexpr LONG kUnknownOldValue = 10;
    static constexpr LONG kOtherFormat = 25;
    static constexpr LONG kIncompleteFile = 26;  // not all of a preferences file could be written or read

    TKV_Preference(WideView savePath, WideView languageName);
    TKV_Preference(const TKV_Preference&) = delete;
    TKV_Preference& operator=(const TKV_Preference&) = delete;

    // The catalogue is borrowed. Every preferences file gets a copy of what it holds.
    void setMedia(const TKV_Media* media) { _media = media; }
    void setDefaults();
    void resetDefaults();                       // with the status
    bool wasUnreadable(WideView path) const;    // at its last load; a save leaves such a file alone
    LONG getStatus() const { return _status; }  // of the last save, load or template query

    // Paths: save writes the one, load reads the other. A length of 0 or above 1024 changes nothing.
    void setPath(WideView path, size_t length);
    void setAltPath(WideView path, size_t length);

    // Preferences files. A load keeps what the file does not hold; without a file it deletes stale ticket files.
    // A file that is there but could not be loaded is not saved over (kIncompleteFile) until a load of it succeeds.
    void save();
    void load(WideView secondPath);
    void loadLegacy();  // the older format, by which load reads a file that has not the current one's magic
    static bool isPreferencesFile(WideView path);  // it can be read, and begins as one of the two formats does

    // Job settings.
    void setJobSettings(const JobSettingsRecord& record);  // an empty body media keeps the one before
    const JobSettingsRecord& getJobSettings() const { return _jobSettings; }
    JobSettingsRecord getDefaultJobSettings() const;  // the factory's, not the stored ones
    void setOutputMode(DWORD mode);
    WideView getJobMediumName() const { return _jobSettings.bodyMedia; }
    DWORD getJobSides() const { return _jobSettings.sidesCode; }
    DWORD getJobDestination() const { return _jobSettings.destination; }
    bool getJobJog() const { return _jobSettings.jog; }
    bool getJobTrim() const { return _jobSettings.trim; }

    // Page-exception templates.
    void addExceptionTemplate(const ExceptionRecord& record) { _templates.push_back(record); }
    LONG getExceptionTemplateCount() const { return static_cast<LONG>(_templates.size()); }
    const std::vector<ExceptionRecord>& getExceptionTemplates() const { return _templates; }
    void clearExceptionTemplates() { _templates.clear(); }

    // Those of the last loaded file, and of the catalogues in use since. The present catalogue may lack them.
    const std::vector<MediaRecord>& getUserMedia() const { return _userMedia; }
    void keepCatalogueMedia();  // before another catalogue is loaded: the job may still use them

    const CustomInsertionBlock& getCustomInsertion() const { return _customInsertion; }
    void setCustomInsertion(const CustomInsertionBlock& block) { _customInsertion = block; }

    // PDF settings. The option holds the user's choice of punch, which "punch on" (1) must not overwrite.
    const PdfSettingsBlock& getPdfSettings() const { return _pdf; }
    DWORD getPdfOption() const { return _pdf.option; }
    void setPdfOption(DWORD option);

    // Output order: narrow books 0 or 1; sheets 1 face down, 2 face up, 3 last sheet first.
    DWORD getNarrowBooks() const { return _narrowBooks; }
    void setNarrowBooks(DWORD value);
    DWORD getSheetOrder() const { return _sheetOrder; }
    void setSheetOrder(DWORD order);

    // Options of the pages.
    const PreferenceOptions& getOptions() const { return _options; }
    void setOptions(const PreferenceOptions& options) { _options = options; }
    bool getEdgeToEdge() const { return _options.edgeToEdge; }
    void setEdgeToEdge(bool on) { _options.edgeToEdge = on; }
    bool getMediaComments() const { return _options.mediaComments; }
    void setMediaComments(bool on) { _options.mediaComments = on; }
    DWORD getFrontShiftOption() const { return _options.alignmentUnit; }
    void setFrontShiftOption(DWORD unit) { _options.alignmentUnit = unit; }
    DWORD getBackShiftOption() const { return _options.edgeEraseUnit; }
    void setBackShiftOption(DWORD unit) { _options.edgeEraseUnit = unit; }

    // Ticket files are settings saved for one job under the time of saving, zuticket_month_day_hour_minute_..., in UTC.
    // They go when they are stale.
    struct TicketTime {
        DWORD month, day, hour, minute;
    };
    void purgeStaleTicketFiles(DWORD minutes) { deleteStaleTicketFiles(minutes); }
    static void deleteStaleTicketFiles(DWORD minutes);
    static bool nameContains(WideView text, WideView part) { return text.find(part) != text.npos; }
    static TicketTime parseTicketTime(WideView name);  // the present time when the name has no "_"

    // The file, one for each output language, that remembers which catalogue was loaded last.
    void setRememberedCatalogueFile(WideView folder, bool pcl);
    void writeRememberedCataloguePath(WideView path) const;  // an empty one deletes the file
    bool readRememberedCataloguePath(WideText& path, size_t capacity) const;
    WideView getRememberedCatalogueFolder() const { return _rememberedFolder; }

    // The sections of a preferences file, in their order there.
    static void writeHeader(FieldWriter& file, DWORD version);
    void writeJobSettings(FieldWriter& file) const;
    void writeOutputOrder(FieldWriter& file) const;
    void writePdfSettings(FieldWriter& file) const;
    void writeUserMedia(FieldWriter& file) const;  // what the catalogue holds at this moment, and the job still uses
    void writeCustomInsertion(FieldWriter& file) const;
    void writeExceptionTemplates(FieldWriter& file) const;
    void writeTrailer(FieldWriter& file) const;

    static LONG readHeader(FieldReader<false>& file, DWORD& version);  // 0, or kOtherFormat
    void readJobSettings(FieldReader<false>& file);
    void readOutputOrder(FieldReader<false>& file);
    void readPdfSettings(FieldReader<false>& file);
    void readUserMedia(FieldReader<false>& file);
    void readCustomInsertion(FieldReader<false>& file);
    void readExceptionTemplates(FieldReader<false>& file);
    void readTrailer(FieldReader<false>& file);

    void readLegacyJobSettings(FieldReader<true>& file, DWORD format);
    void readLegacyUserMedia(FieldReader<true>& file);
    void readLegacyTemplates(FieldReader<true>& file);

    static DWORD jobSettingsLength(const JobSettingsRecord& record);  // as the section declares it

    // Older files numbered the page-exception features and their values in another way. 0, or kUnknownOldValue for a
    // value that has no number today and stays as it is.
    LONG convertOldTemplates();
    static LONG convertOldTemplate(ExceptionRecord& record);

    static constexpr DWORD kVersion = 0x30000;

    // Nothing in the driver calls what follows.
    WideView getPath() const { return _savePath; }
    WideView getAltPath() const { return _loadPath; }
    LONG getExceptionTemplate(LONG index, ExceptionRecord& record);  // 0, or kBadIndex
    void getUserMedium(LONG index, MediaRecord& record) const;
    void addUserMedium(const MediaRecord&) {}
    LONG getUserMediaCount() const { return static_cast<LONG>(_userMedia.size()); }
    void clearUserMedia() { _userMedia.clear(); }
    void clearCustomInsertion() { _customInsertion = {}; }
    void setPdfSettings(const PdfSettingsBlock& block) { _pdf = block; }
    WideView getPdfVersion() const { return _pdf.version; }
    void setPdfVersion(WideView version) { _pdf.version = version; }
    bool getPdfPageLoop() const { return _pdf.pageLoop; }
    void setPdfPageLoop(bool pageLoop) { _pdf.pageLoop = pageLoop; }
    DWORD getPdfUseOpp() const { return _pdf.useOpp; }
    void setPdfUseOpp(DWORD useOpp) { _pdf.useOpp = useOpp; }
    void getOutputOrder(DWORD& narrowBooks, DWORD& sheetOrder) const;
    void setOutputOrder(DWORD narrowBooks, DWORD sheetOrder);
    bool isLastSheetFirst() const { return _sheetOrder == kLastSheetFirst; }
    void setLastSheetFirst(bool lastSheetFirst);  // switching it off leaves the sheet order
    DWORD getPaperSource() const { return _options.paperSource; }
    void setPaperSource(DWORD source) { _options.paperSource = source; }
    DWORD getScalingPercent() const { return _options.scalePercent; }
    void setScalingPercent(DWORD percent) { _options.scalePercent = percent; }
    // Bytes that somebody else keeps here.
    void setExtraData(std::string_view bytes) { _extraData = bytes; }
    std::string_view getExtraData() const { return _extraData; }
    size_t getExtraDataLength() const { return std::strlen(_extraData.c_str()); }
    // The saved file as a block of bytes, for a keeper of its own.
    DWORD saveWithSize();  // the size of the file at the load path, 0 when saving failed
    DWORD getAltFileSize() const;
    void readSavedFile(void* bytes, DWORD size) const;  // when that is the size that saveWithSize told
    void putData(const void*, DWORD) {}
    DWORD getVersion() const { return kVersion; }
    DWORD queryVersion() const { return getVersion(); }
    bool isCurrentVersion(DWORD version) const { return version == kVersion; }
    // Operations for which there is nothing left to do. The service still offers the first four.
    DWORD reservedOperationA(DWORD, DWORD) { return 0; }
    DWORD reservedOperationB(DWORD, DWORD) { return 0; }
    void reservedOperationC(DWORD) {}
    void reservedOperationD(const PreferenceOptions&) {}
    DWORD reservedOperationE(DWORD, DWORD) { return 0; }
    DWORD reservedOperationF(DWORD, DWORD) { return 0; }
    DWORD reservedOperationG(DWORD) { return 0; }
    DWORD clearEmbeddedMediaRecord(const JobSettingsRecord&, const MediaRecord&) { return 0; }

  private:
    static constexpr DWORD kLastSheetFirst = 3;

    template <typename File>
    void _readCatalogue(File& file);
    void _noteRead(bool read);  // of the load path

    WideField _savePath{1024};
    WideField _loadPath{1024};
    std::set<WideText> _unreadPaths;  // in upper case
    WideField _languageName{64};      // after a load the title of the catalogue that the file was saved with
    WideField _catalogueMedium{31};   // and the medium that was selected there
    LONG _status = 0;
    DWORD _outputMode = 1;
    const TKV_Media* _media = nullptr;

    JobSettingsRecord _jobSettings;
    DWORD _narrowBooks = 0;
    DWORD _sheetOrder = 1;
    PdfSettingsBlock _pdf;
    std::vector<MediaRecord> _userMedia;
    CustomInsertionBlock _customInsertion;
    std::vector<ExceptionRecord> _templates;
    PreferenceOptions _options;
    std::string _extraData;
    DWORD _recordedSize = 0;

    WideField _rememberedFile{1024};
    WideField _rememberedFolder{1024};
};
