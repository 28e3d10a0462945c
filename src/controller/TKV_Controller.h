// The settings of one job while a property sheet edits them or the job output prints them. The controller runs the
// job-ticket engine, checks every change against the printer's constraints, and keeps the page exceptions.
//
//     TKV_Controller controller;
//     controller.setCataloguePaths(catalogue, sizes, sizes, ppd);
//     controller.startEngine();
//     controller.loadSettingsFile(path, {});
//     if (LONG conflict = controller.setFeature(Setting::staple, Staple::front)) show(conflict);
//
// Pages never hold it: they call the functions of controller/facade. Without an engine an operation does nothing and
// returns what it says here, otherwise 0, false or an empty text. One thread uses a controller.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "controller/controller_records.h"
#include "engine/service/TKV_Service.h"
#include "engine/ticket/TKV_ImageShift.h"

class TKV_Controller {
  public:
    static constexpr LONG kNoEngine = -1;

    TKV_Controller() = default;
    TKV_Controller(const TKV_Controller&) = delete;
    TKV_Controller& operator=(const TKV_Controller&) = delete;

    // The start, in this order.

    void setBuildString(WideView build) { _buildText = build; }
    void setCataloguePaths(WideView catalogue, WideView definition, WideView auxDefinition, WideView ppd);
    // The outcome is in getLastError; after a failure nothing is tried again before clearLastError. An engine without
    // its catalogue still makes tickets, but page exceptions cannot be edited then.
    void startEngine();
    void setLanguageId(DWORD primaryLanguage) { _languageId = primaryLanguage; }

    DWORD getLanguageDefaultMode() const;  // the usual number of punched holes in the user's country

    // What has happened to the settings.

    bool testAndClearChanged(Watched what);  // a new catalogue changes both
    bool testAndClearSettingsReplaced();     // by a reset or by a settings file

    // Settings by their identifiers (Setting).

    // Returns the string id of the conflict, and then nothing has changed, or 0. A medium is set with its index in the
    // catalogue as the value and its name as the text. Texts are cut to the length that their setting has.
    [[nodiscard]] LONG setFeature(DWORD id, DWORD value, WideView text = {}, DWORD extra = 0);
    LONG getFeature(DWORD id) const;  // -1 for a setting that has no value to read
    WideText getJobSettingText(DWORD id) const;
    void resetJobSettings();  // page exceptions and the custom insertion too

    DWORD getCopies() const { return _job().copies; }
    DWORD getPunchValue() const { return _job().punch; }

    // Settings without a check.

    void setOption(DWORD id, DWORD value);  // one that the preferences keep beside the job's record
    void setCopies(SHORT copies);
    void setJobWords(DWORD copies, DWORD mirrorAxis);
    void setNarrowBooks(DWORD value);
    void setSheetOrder(DWORD order);
    void setEdgeToEdge(bool on);

    // All job settings at once, as the preferences have them.

    void fillJobSettings(JobSettingsRecord& settings) const;  // the factory's while there is an error

    // Options that the preferences keep for the pages. The PDF option is the punch pattern that the user chose last.

    DWORD getNarrowBooks() const { return _service ? _service->getNarrowBooks() : 0; }
    DWORD getSheetOrder() const { return _service ? _service->getSheetOrder() : DWORD{SheetOrder::faceDown}; }
    void setPdfOption(DWORD option) { _tell(&TKV_Service::setPdfOption, option); }

    void setCustomInsertion(const CustomInsertionBlock& block);
    CustomInsertionBlock getCustomInsertion() const;

    // Settings files. A save writes the preference path, a load reads the alternate path.

    void setPreferencePath(WideView path);
    void setPreferenceAlternatePath(WideView path);
    void setInitialSettingsPath(WideView path) { _initialSettingsPath = path; }  // the file that it has started from
    bool hasStartedFrom(WideView path) const;                                    // that file, and could read it
    [[nodiscard]] LONG
    savePreferences();  // the engine's status, or kNoEngine; page exceptions as of commitPageExceptions
    // The same for a file that serves all documents of a printer: it gets neither the copies, which each document's
    // DEVMODE has, nor the user's name.
    [[nodiscard]] LONG savePreferencesForAllDocuments();
    void loadDefaultSettings();        // the job settings alone
    LONG loadDefaultSettingsStatus();  // without telling the validator; the engine's status, or kNoEngine
    // Everything that the first of the two files with a name holds, and the catalogue that was loaded last.
    void loadSettingsFile(WideView path, WideView otherwise);
    // The same for a job, which is printed on the media that were chosen for it: the file holds those that the
    // catalogue has lost since.
    void loadSettingsOfJob(WideView path);
    void purgeStaleTicketFiles(DWORD minutes) { _tell(&TKV_Service::purgeStaleTicketFiles, minutes); }

    // The media catalogue. Without an engine a medium is white, plain Letter paper of 75 g/m2.

    [[nodiscard]] bool loadMediaCatalogue(WideView path, bool reloadSizes);
    WideText getCataloguePath() const;
    LONG getMediaStatus() const { return _service ? _service->getMediaStatus() : kNoEngine; }
    void setRememberedCatalogueFolder(WideView folder, bool pcl);  // where the engine notes which one was loaded last
    std::optional<WideText> getRememberedCataloguePath() const;
    WideText getUserDefinedMediaPath() const;  // that folder
    void rememberCatalogue(WideView path) { _tell(&TKV_Service::rememberCatalogue, path); }

    LONG getMediaCount() const { return _service ? _service->getMediaCount() : 0; }
    WideText getMediaName(LONG index) const;
    WideText getMediaColor(LONG index) const;
    WideText getMediaType(LONG index) const;
    DWORD getMediaWeight(LONG index) const;
    DWORD getMediaSides(LONG index) const;  // MediaSides; one without an engine
    bool getMediaPrecollated(LONG index) const { return _service && _service->getMediumPrecollated(index) != 0; }
    bool getMediaPunchable(LONG index) const { return !_service || _service->getMediumPunchable(index) != 0; }
    SheetSize<float> getMediaSizeInches(LONG index) const;  // in millimetres where the size list has it so
    SheetSize<DWORD> getMediaSizePoints(LONG index) const;
    MediaSizeTexts getMediaSizeText(LONG index) const;
    SheetSize<DWORD> getCurrentMediumSizePoints() const { return getMediaSizePoints(findBodyMedium()); }

    // Indexes in the catalogue; -1 for a medium that it lacks.
    LONG findMediaByName(WideView name) const { return _service ? _service->findMedium(name) : -1; }
    LONG findBodyMedium() const { return findMediaByName(_job().bodyMedia); }

    // Page exceptions: ranges of pages with items (PageFeature) and texts. TKV_PageCollection.h says more about each.

    void setPageRangeFeatureText(PageSpan pages, DWORD textId, WideView text, DWORD kind, DWORD kindValue);
    void setPageRangeValue(PageSpan pages, DWORD featureId, DWORD value);
    void setMediumOnSpans(std::span<const PageSpan> spans, WideView medium);  // punched like the job
    void setInsertOnSpans(std::span<const PageSpan> spans, DWORD featureId, WideView medium, DWORD value);  // likewise
    void setLayoutOnSpans(std::span<const PageSpan> spans, std::span<const RangeItem> layout);
    void setSubsetOnSpans(std::span<const PageSpan> spans, DWORD output, std::span<const RangeItem> items);
    void removeSubsetsFromSpans(std::span<const PageSpan> spans);
    void setPageRangeItem(LONG range, DWORD itemId, DWORD value);
    void removePageRangeFeature(PageSpan pages, DWORD featureId, DWORD value);
    void removePageRangeAt(LONG range);
    void clearPageRanges();  // image shifts too

    // The way back from edits that turn out to conflict.
    TKV_PageCollection copyPageExceptions() const;
    void putBackPageExceptions(const TKV_PageCollection& pages);

    DWORD getPageExceptionEdits() const { return _pageCollection ? _pageCollection->getEditCount() : 0; }
    LONG getPageRangeCount() const { return _pageCollection ? _pageCollection->getRangeCount() : 0; }
    PageSpan getPageRange(LONG range) const;
    LONG getPageRangeItemCount(LONG range) const;
    RangeItem getPageRangeItem(LONG range, LONG item) const;
    PageRangeText getPageRangeSetting(LONG range, LONG text) const;
    LONG findPageRangeWithItem(PageSpan pages, DWORD itemId) const;  // -1 for none
    bool hasSubsetOnSpans(std::span<const PageSpan> spans) const;    // on any of their pages

    void setShiftOnSpans(std::span<const PageSpan> spans, const ShiftSetting& setting);
    void removeShiftRangesWithin(PageSpan pages);
    void clearShiftRanges();
    LONG getShiftRangeCount() const { return _pageCollection ? _pageCollection->getShiftRangeCount() : 0; }
    PageSpan getShiftRangeBounds(LONG range) const;
    ShiftItem getShiftSetting(LONG range, LONG item) const;

    // Settings files hold the page exceptions as the preferences' templates.

    void commitPageExceptions();   // before a save
    void restorePageExceptions();  // after a load
    void addExceptionTemplate(const ExceptionRecord& record) { _tell(&TKV_Service::addExceptionTemplate, record); }
    void clearExceptionTemplates() { _tell(&TKV_Service::clearExceptionTemplates); }

    // Conflicts of page exceptions, as the string ids of their messages.

    LONG checkPageExceptionFeature(PageSpan pages, DWORD featureId, WideView medium, DWORD value);  // changes nothing
    size_t countAllowedSpans(std::span<const PageSpan> spans, DWORD featureId, WideView medium, DWORD value);
    LONG checkHolesInPageRange(LONG range);  // in the sheets of a medium or an insert; other ranges have none
    void loadValidatorExceptions();  // from now on, changes of job settings are checked against the page exceptions
    bool validatePageExceptions();   // the whole job; true without a conflict
    LONG getValidationErrorCount() const { return _service ? _service->getValidationErrorCount() : 1; }
    LONG getValidationErrorCode(LONG index) const { return _service ? _service->getValidationErrorCode(index) : 0; }

    // The engine's validator (TKV_Validation.h).

    LONG checkFeatureConstraint(LONG group, LONG value, LONG& conflictGroup, bool commit);
    LONG checkExceptionFeature(PageSpan pages, const std::vector<ExceptionRecord>& exceptions, DWORD featureId,
                               WideView medium, DWORD value) const;  // kNoValidation
    void setValidatorJobValue(DWORD featureId, WideView text, DWORD value);
    void clearValidatorMediaUses();
    void clearValidatorExceptions();

    // Image alignment and edge erase, as the job settings keep them. None without an engine.

    void setImageAlignment(const ImageAlignment& alignment);
    std::optional<ImageAlignment> getImageAlignment();
    void setEdgeErase(const EdgeErase& erase);
    std::optional<EdgeErase> getEdgeErase();
    void setPlacementUnit(PlacementUnit unit, Placement which);
    PlacementUnit getShiftOptionWord(Placement which) const;  // the unit that the preferences have

    // The lengths from which the two are placed on the sheet for a ticket. loadSettingsFile fills them.

    template <size_t count>
    using Lengths = std::array<double, count>;

    void setAlignmentValues(bool mirror, PlacementUnit unit, const Lengths<4>& lengths);  // front x, y, back x, y
    void setAlignmentBackPair(PlacementUnit unit, const Lengths<2>& lengths) { _alignBack = {unit, lengths}; }
    void setEdgeEraseValues(PlacementUnit unit, const Lengths<8>& lengths);  // edges B, A, D, C of front and back
    void setEdgeEraseBackValues(PlacementUnit unit, const Lengths<4>& lengths) { _eraseBack = {unit, lengths}; }
    Lengths<4> getAlignmentValues(PlacementUnit unit) const;
    Lengths<2> getAlignmentBackPair(PlacementUnit unit) const;
    Lengths<8> getEdgeEraseValues(PlacementUnit unit) const;
    Lengths<4> getEdgeEraseBackValues(PlacementUnit unit) const;
    void applyAlignmentPlacement();
    void applyEdgeErasePlacement();

    // The job ticket: the comment block for the printer.

    enum class TicketForm { pjl = 2, plain };
    LONG generateTicket(TicketForm form);  // the size of the text with its terminator; 0 when there is none
    // 0, or TKV_JobTicket::kBufferTooSmall and a buffer full of zeros. Without a text the buffer stays as it is.
    LONG copyTicketText(char* buffer, size_t size) const;
    LONG prepareTicket(DWORD outputMode);  // has the engine generate the text, and returns its length
    bool hasTicketAllChapters() const { return !_service || _service->hasTicketAllChapters(); }
    bool hasTicketAllShifts() const { return !_service || _service->hasTicketAllShifts(); }
    bool hasTicketAllSides() const { return !_service || _service->hasTicketAllSides(); }
    // False when the page exceptions are so many that the printer has no room for their page numbers alone. To find
    // that out by a ticket would take seconds.
    bool canTicketNameAllPages() const;
    LONG getTicketResult() const { return _service ? _service->getTicketResult() : 0; }

    void setJobName(const WCHAR* name);  // null keeps the one before
    void setMediaComments(bool on) { _tell(&TKV_Service::setTicketMediaComments, on); }
    void setTicketCustomInsertion(const CustomInsertionBlock& block);
    void setTicketPageCollection(const TKV_PageCollection* pages);  // borrowed

    // Nothing in the driver calls what follows.
    void setPlacementMetric(bool metric) { _placementMetric = metric; }
    void setRememberedCatalogueFile(WideView folder, bool pcl);  // whose catalogue goes before the one that is given
    LONG getLastError() const { return _lastStatus; }
    void clearLastError() { _lastStatus = 0; }
    std::string getBuildString() const;  // in the form for the printer
    WideText getDefinitionPath() const { return WideText(_definitionPath); }
    WideText getControllerCataloguePath() const { return WideText(_cataloguePath); }
    WideText getExtraName() const { return WideText(_extraName); }
    void setExtraName(WideView name) { _extraName = name; }
    bool isPristine() const { return _pristine; }               // no setFeature since the start
    bool areDefaultsLoaded() const { return _defaultsLoaded; }  // none since a reset or the default settings
    DWORD getPlexMode() const { return _job().sidesCode; }
    bool isPlexMode6() const { return _job().sidesCode == Sides::booklet; }
    DWORD getDestination() const { return _job().destination; }
    WideText getBodyMediumName() const { return WideText(_job().bodyMedia); }
    DWORD getSettingValue229() const { return _job().jobOption229; }
    DWORD getSettingValue230() const { return _job().jobOption230; }
    void getSettingValues229And230(DWORD& value230, DWORD& value229) const;
    void storeJobSettings(const JobSettingsRecord& settings);
    LONG checkJobSettings(const JobSettingsRecord& settings);  // the first conflict; kNoEngine
    void setPreferenceJobSettings(const JobSettingsRecord& settings);
    void getFactoryJobSettings(JobSettingsRecord& settings);
    bool isLastSheetFirst() const { return _service && _service->isLastSheetFirst(); }
    DWORD getPdfOption() const { return _service ? _service->getPdfOption() : 0; }
    DWORD getPdfOptionOrDefault() const;
    WideText getPreferencePath() const;
    WideText getPreferenceAlternatePath() const;
    LONG getPreferenceStatus();  // kNoPreference
    void clearUserMedia();
    // The saved file as a block of bytes.
    DWORD savePreferencesWithSize() { return _service ? _service->savePreferencesWithSize() : 0; }
    void getPreferenceData(void* bytes, DWORD size) { _tell(&TKV_Service::getPreferenceData, bytes, size); }
    void putPreferenceData(const void* bytes, DWORD size) { _tell(&TKV_Service::putPreferenceData, bytes, size); }
    static DWORD getReservedWord() { return 0; }
    WideText getCurrentMediumName() const;
    LONG getCurrentMediumIndex() const { return _service ? _service->getCurrentMediumIndex() : -1; }
    LONG findSecondMedium() const { return findMediaByName(_job().secondMedia); }
    LONG findFrontCoverMedium() const { return findMediaByName(_job().frontCoverMedia); }
    LONG findBackCoverMedium() const { return findMediaByName(_job().backCoverMedia); }
    LONG findErrorPageMedium() const { return findMediaByName(_job().errorPageMedia); }
    LONG findSeparatorMedium() const { return findMediaByName(_job().separatorMedia); }
    MediaSizeTexts readBodyMediumSize() const { return getMediaSizeText(findBodyMedium()); }
    // Entries of the size list and of the attribute lists. A missing attribute leaves its status in getLastError.
    std::optional<MediaSizeTexts> getSizeEntryTexts(LONG index) const;
    std::optional<SheetSize<WideText>> getSizeTexts(LONG index) const;
    WideText getPaperColourText(LONG index);
    WideText getPaperTypeText(LONG index);
    WideText getPaperWeightText(LONG index);
    // Papers. Those that a PPD file names would be offered; since none is read, any index stands for Letter.
    static std::span<const StandardPaperRecord> standardPapers();
    LONG getStandardPaperCount() const { return static_cast<LONG>(_offeredPapers.size()); }
    StandardPaperRecord getStandardPaper(LONG index) const;
    UINT getStandardPaperStringId(LONG index) const { return getStandardPaper(index).stringId; }
    static PpdPaperSize getPpdPaperSize(LONG) { return {}; }
    void updatePageRangeItem(LONG range, DWORD itemId, DWORD value);
    void removePageRangesWithItem(PageSpan pages, DWORD itemId);
    void removePageRange(PageSpan pages);
    LONG getPageRangeSettingCount(LONG range) const;
    void setShiftRange(PageSpan pages, const ShiftSetting& setting);
    std::optional<std::array<float, 4>> getShiftSettingForRange(PageSpan pages) const;  // on exactly these
    LONG getExceptionTemplateCount() const { return _service ? _service->getExceptionTemplateCount() : 0; }
    void getExceptionTemplate(LONG index, ExceptionRecord& exception) const;
    LONG checkExceptionKeys(bool apply);     // kNoValidation
    LONG checkMediumSelection(LONG medium);  // kNoValidation
    LONG checkExceptionMedia();
    LONG validateExceptions();
    LONG getValidatorStatus() const { return _service ? _service->getValidatorStatus() : kNoEngine; }
    void setValidatorGroupValue(LONG group, LONG value);
    LONG setValidatorGroupValueChecked(LONG group, LONG value);  // kNoValidation
    void setValidatorMedium(LONG medium);
    LONG getValidatorExceptionCount();
    void addValidatorException(const ExceptionRecord& exception);
    LONG checkValidatorException(LONG page);  // marks the medium exception of this page
    void clearValidatorKeys();
    LONG removeValidatorException(LONG page, DWORD type);
    LONG removeValidatorExceptionRange(PageSpan pages, DWORD type);
    PlacementUnit getAlignmentUnit() const { return _alignUnit; }
    PlacementUnit getEdgeEraseUnit() const { return _eraseUnit; }
    void setTicketMicr(bool on) { _tell(&TKV_Service::setTicketMicr, on); }
    DWORD getTicketPdfOption() const { return _service ? _service->getTicketPdfOption() : 0; }
    void setTicketPdfOption(DWORD option) { _tell(&TKV_Service::setTicketPdfOption, option); }
    CustomInsertionBlock getTicketCustomInsertion() const;
    WideText getTicketDriverBuild() const;
    ExceptionRecord getDefaultException() const;
    void addTicketException(const ExceptionRecord& record) { _tell(&TKV_Service::addTicketException, record); }
    void clearTicketExceptions() { _tell(&TKV_Service::clearTicketExceptions); }
    static std::string toAnsiText(WideView text);
    static bool containsText(const WCHAR* text, const WCHAR* part);

  private:
    static constexpr size_t kPathCapacity = 1024;

    // Lengths in the unit in which they were given, so that they come back in it without rounding.
    template <size_t count>
    struct GivenLengths {
        PlacementUnit unit = PlacementUnit::inches;
        Lengths<count> lengths{};

        Lengths<count> in(PlacementUnit wanted) const;
    };

    // Operations of the engine, when there is one. The validator first gets the page exceptions that it is due.
    template <typename Operation, typename... Arguments>
    void _tell(Operation operation, const Arguments&... arguments) const {
        if (_service) std::invoke(operation, *_service, arguments...);
    }
    template <typename Operation, typename... Arguments>
    WideText _text(Operation operation, const Arguments&... arguments) const {
        return _service ? WideText(std::invoke(operation, *_service, arguments...)) : WideText();
    }
    template <typename Operation, typename... Arguments>
    LONG _askValidator(LONG otherwise, Operation operation, Arguments&&... arguments) {
        _catchUpValidator();
        return _service ? std::invoke(operation, *_service, arguments...) : otherwise;
    }
    // The job's settings, which the preferences own. Copy what has to outlive a change: by _changeJob, but also by
    // loading, resetting, saving for all documents and making a ticket.
    const JobSettingsRecord& _job() const;
    template <typename Edit>
    void _changeJob(Edit edit) {
        if (!_service) return;
        JobSettingsRecord job = _job();
        edit(job);
        _service->setJobSettings(job);
    }

    void _prepareEngine();
    LONG _setEngineFeature(DWORD id, DWORD value, WideView text);
    LONG _select(LONG group, DWORD value);
    void _selectSettingsInValidator();
    void _keepMediaInCatalogue();
    void _catchUpValidator();
    std::vector<ExceptionRecord> _prepareCheck(PageSpan pages, DWORD featureId, DWORD value);

    TKV_PageCollection* _toEdit(PageSpan pages);
    void _punchAllPageRanges(bool punched);
    void _keepHolesOutOfCovers();
    LONG _checkHolesIn(WideView medium);
    DWORD _punchOf(WideView medium) { return _checkHolesIn(medium) == 0 ? getPunchValue() : 0; }

    void _resetPlacement();
    void _loadPlacement();
    void _prepareSheet(ImageShiftRecord& placement, bool sameOnBack, DWORD mode) const;

    // For what nothing calls.
    bool _needPreferences();  // notes it as an error when there are none
    WideText _attribute(LONG (TKV_Service::*get)(LONG, WideView&) const, LONG index, WideView otherwise);

    // The ticket borrows the page collection.
    std::unique_ptr<TKV_PageCollection> _pageCollection;  // only in an engine that has started without an error
    std::unique_ptr<TKV_Service> _service;
    LONG _lastStatus = 0;

    WideField _buildText{64};
    WideField _languageName{64, TEXT("English")};
    WideField _extraName{64};
    DWORD _languageId = 0;
    WideField _cataloguePath{kPathCapacity};
    WideField _definitionPath{kPathCapacity};
    WideField _auxDefinitionPath{kPathCapacity};
    WideField _ppdPath{kPathCapacity};
    WideText _rememberedCatalogueFile;
    WideText _initialSettingsPath;
    std::vector<StandardPaperRecord> _offeredPapers;

    std::string _ticketText;

    bool _printsJob = false;
    bool _pristine = true;
    bool _defaultsLoaded = false;
    bool _catalogueChanged = false;
    bool _settingsChanged = false;
    bool _settingsReplaced = false;
    bool _validatorExceptionsDue = false;

    bool _placementMetric = false;
    PlacementUnit _alignUnit = PlacementUnit::inches;
    GivenLengths<4> _align;
    GivenLengths<2> _alignBack;  // in place of the back side's own, where it mirrors the front
    PlacementUnit _eraseUnit = PlacementUnit::inches;
    GivenLengths<8> _erase;
    GivenLengths<4> _eraseBack;
    ImageShiftRecord _alignmentPlacement;
    ImageShiftRecord _edgeErasePlacement{true};  // the width of a border has no direction
};
