// The job-ticket engine: everything that the settings controller wants of it goes through one service.
//
//     TKV_Service engine(TEXT("English"), sizesPath, cataloguePath);
//     engine.setPreferenceAltPath(settingsPath);
//     engine.loadPreferences();
//     engine.loadTicketFromPreferences();
//     if (engine.generateTicket() == 0) engine.copyTicketText(buffer, engine.getTicketTextLength());
//
// The service owns the media catalogue, the validator, the preferences and the job ticket. Most operations are theirs,
// and their headers say more about each.
#pragma once

#include "engine/service/TKV_ServiceValidation.h"

class TKV_Service : public TKV_ServiceValidation {
  public:
    static constexpr DWORD kVersion = 0x40000;

    using TKV_ServiceValidation::TKV_ServiceValidation;

    // The whole engine.

    void loadTicketFromPreferences();  // before a ticket is generated
    void loadValidatorSelections();
    bool validateJobSettings(const JobSettingsRecord& settings, const std::vector<ExceptionRecord>& exceptions) {
        return validateJob(settings, exceptions);
    }

    // Media catalogue.

    bool loadCatalogue(WideView path, bool reloadSizes);  // remembers the path
    LONG getMediaStatus() const { return _media.getStatus(); }
    WideView getCataloguePath() const { return _media.getCataloguePath(); }
    void setMediaOption(DWORD option) { _media.setOption(option); }

    LONG getMediaCount() const { return _media.getMediaCount(); }
    LONG findMedium(WideView name) const { return _media.findMedium(name); }
    WideView getCurrentMediumName() const { return _media.getCurrentMediumName(); }

    WideView getMediumName(LONG index) const { return _media.getMediumName(index); }
    WideView getMediumColour(LONG index) const { return _media.getMediumColour(index); }
    WideView getMediumType(LONG index) const { return _media.getMediumType(index); }
    DWORD getMediumWeight(LONG index) const { return _media.getMediumWeight(index); }
    DWORD getMediumSides(LONG index) const { return _media.getMediumSides(index); }
    DWORD getMediumPrecollated(LONG index) const { return _media.getMediumPrecollated(index); }
    DWORD getMediumPunchable(LONG index) const { return _media.getMediumPunchable(index); }
    void getMediumDimensions(LONG index, float& width, float& height) {
        _media.getMediumDimensions(index, width, height);
    }
    void getMediumSizePoints(LONG index, DWORD& width, DWORD& height) {
        _media.getMediumSizePoints(index, width, height);
    }
    void getMediumSizeText(LONG index, WideView& width, WideView& height, bool& millimetres) {
        _media.getMediumSizeText(index, width, height, millimetres);
    }

    // Preferences: files.

    [[nodiscard]] LONG savePreferences();
    LONG loadPreferences(WideView secondPath = {});  // for a file that is there and cannot be opened
    void setPreferencePath(WideView path, size_t limit = 1024) { _preference.setPath(path, limit); }
    void setPreferenceAltPath(WideView path, size_t limit = 1024) { _preference.setAltPath(path, limit); }
    bool werePreferencesUnreadable(WideView path) const { return _preference.wasUnreadable(path); }
    void resetPreferences() { _preference.resetDefaults(); }
    void purgeStaleTicketFiles(DWORD minutes) { _preference.purgeStaleTicketFiles(minutes); }
    void setRememberedCatalogueFile(WideView folder, bool pcl) { _preference.setRememberedCatalogueFile(folder, pcl); }
    WideView getRememberedCatalogueFolder() const { return _preference.getRememberedCatalogueFolder(); }
    bool readRememberedCataloguePath(WideText& path, size_t capacity) const {
        return _preference.readRememberedCataloguePath(path, capacity);
    }
    void rememberCatalogue(WideView path) { _preference.writeRememberedCataloguePath(path); }

    // Preferences: settings. What is set here reaches the ticket with loadTicketFromPreferences.

    const JobSettingsRecord& getJobSettings() const { return _preference.getJobSettings(); }
    void setJobSettings(const JobSettingsRecord& settings) { _preference.setJobSettings(settings); }
    JobSettingsRecord getDefaultJobSettings() const { return _preference.getDefaultJobSettings(); }
    void setOutputMode(DWORD mode) { _preference.setOutputMode(mode); }
    const std::vector<ExceptionRecord>& getExceptionTemplates() const { return _preference.getExceptionTemplates(); }
    void addExceptionTemplate(const ExceptionRecord& exception) { _preference.addExceptionTemplate(exception); }
    void clearExceptionTemplates() { _preference.clearExceptionTemplates(); }
    void keepCatalogueMedia() { _preference.keepCatalogueMedia(); }
    void addUserMediaToCatalogue() {  // those that it lacks
        _media.addMissingMedia(_preference.getUserMedia());
    }
    const CustomInsertionBlock& getCustomInsertion() const { return _preference.getCustomInsertion(); }
    void setCustomInsertion(const CustomInsertionBlock& block) { _preference.setCustomInsertion(block); }

    DWORD getNarrowBooks() const { return _preference.getNarrowBooks(); }
    void setNarrowBooks(DWORD value) { _preference.setNarrowBooks(value); }
    DWORD getSheetOrder() const { return _preference.getSheetOrder(); }
    void setSheetOrder(DWORD order) { _preference.setSheetOrder(order); }

    void setPdfOption(DWORD option) { _preference.setPdfOption(option); }

    const PreferenceOptions& getPreferenceOptions() const { return _preference.getOptions(); }
    void setPreferenceOptions(const PreferenceOptions& options) { _preference.setOptions(options); }
    bool getEdgeToEdge() const { return _preference.getEdgeToEdge(); }
    void setEdgeToEdge(bool on) { _preference.setEdgeToEdge(on); }
    DWORD getFrontShiftOption() const { return _preference.getFrontShiftOption(); }
    void setFrontShiftOption(DWORD unit) { _preference.setFrontShiftOption(unit); }
    DWORD getBackShiftOption() const { return _preference.getBackShiftOption(); }
    void setBackShiftOption(DWORD unit) { _preference.setBackShiftOption(unit); }

    // Job ticket. Its text is there after generateTicket has returned 0.

    LONG generateTicket() {
        _status = _ticket.generate();
        return _status;
    }
    LONG getTicketResult() const { return _ticket.getResult(); }
    bool hasTicketAllChapters() const { return _ticket.hasAllChapters(); }
    bool hasTicketAllShifts() const { return _ticket.hasAllShifts(); }
    bool hasTicketAllSides() const { return _ticket.hasAllSides(); }
    size_t getTicketTextLength() const { return _ticket.getTextLength(); }
    LONG copyTicketText(char* buffer, size_t size) {
        _status = _ticket.copyText(buffer, size);
        return _status;
    }

    void setTicketPageCollection(const TKV_PageCollection* pages) { _ticket.setPageCollection(pages); }
    void setTicketCustomInsertion(const CustomInsertionBlock& block) { _ticket.setCustomInsertion(block); }

    void setTicketDriverBuild(WideView build) { _ticket.setDriverBuild(build); }
    void setTicketTitle(std::string_view title) { _ticket.setTitle(title); }
    void setTicketPjlMode(bool on) { _ticket.setPjlMode(on); }
    void setTicketPdfMode(bool on) { _ticket.setPdfMode(on); }
    void setTicketInsertAtStart(bool allowed) { _ticket.setInsertAtStart(allowed); }
    void setTicketInsertAtEnd(bool allowed) { _ticket.setInsertAtEnd(allowed); }
    void setTicketMediaComments(bool on) { _ticket.setMediaComments(on); }
    void setTicketEdgeToEdge(bool on) { _ticket.setEdgeToEdge(on); }
    void setWriterFinishingMode(bool byRules) { _ticket.setWriterFinishingMode(byRules); }

    // Validator. A check returns the string id of the conflict's message, or 0.

    LONG checkConstraint(LONG group, LONG value, LONG& conflictGroup, bool commit);
    LONG checkExceptionFeature(LONG first, LONG last, const std::vector<ExceptionRecord>& exceptions, DWORD featureId,
                               WideView medium, DWORD value) const {
        return _validation.checkExceptionFeature(first, last, exceptions, featureId, medium, value);
    }
    size_t countAllowedSpans(std::span<const PageSpan> spans, const std::vector<ExceptionRecord>& exceptions,
                             DWORD featureId, WideView medium, DWORD value) const {
        return _validation.countAllowedSpans(spans, exceptions, featureId, medium, value);
    }

    LONG getValidatorStatus() const { return _validation.getLastStatus(); }
    void setValidatorJobValue(DWORD featureId, WideView text, DWORD value) {
        _validation.setJobFeature(featureId, text, value);
    }

    void setValidatorSelection(LONG group, LONG value) { _validation.setGroupSelection(group, value); }
    void clearValidatorMediaUses() { _validation.clearMediaUses(); }

    void addValidatorException(const ExceptionRecord& exception) { _validation.insertException(exception); }
    void clearValidatorExceptions() { _validation.clearExceptions(); }

    // Nothing in the driver calls what follows.
    LONG getStatus() const { return _status; }  // of the last ticket, and of the last save or load of preferences
    DWORD getVersion() const { return kVersion; }
    bool loadCatalogueOnly(WideView path) { return _media.loadCatalogueOnly(path); }
    bool loadCatalogueFiles(WideView path) { return _media.loadFiles(path); }
    bool saveCatalogueFiles(WideView path) { return _media.saveFiles(path); }
    bool writeCatalogue(WideView path) { return _media.writeCatalogue(path); }
    bool writeSizes(WideView path) { return _media.writeSizes(path); }
    bool writeAttributes(WideView path) { return _media.writeAttributes(path); }
    void setCataloguePath(WideView path) { _media.setCataloguePath(path); }
    WideView getDefinitionPath() const { return _media.getSizesPath(); }
    WideView getCatalogueTitle() const { return _media.getCatalogueTitle(); }
    void setCatalogueTitle(WideView title) { _media.setCatalogueTitle(title); }
    LONG getCurrentMediumIndex() const { return _media.getCurrentMediumIndex(); }
    bool selectMedium(LONG index) { return _media.selectMedium(index); }
    bool selectMediumByName(WideView name) { return _media.selectMediumByName(name); }
    LONG getMediumSizeIndex(LONG index) const { return _media.getMediumSizeIndex(index); }
    LONG getMediumRecord(LONG index, MediaRecord& medium) const;  // 0 or kBadIndex
    bool addMedium(WideView name, LONG sizeNumber, const TKV_Media::MediumProperties& properties) {
        return _media.addMedium(name, sizeNumber, properties);
    }
    bool addMediumBySize(WideView name, float width, float height, const TKV_Media::MediumProperties& properties) {
        return _media.addMediumBySize(name, width, height, properties);
    }
    bool updateMedium(WideView name, LONG sizeNumber, const TKV_Media::MediumProperties& properties) {
        return _media.updateMedium(name, sizeNumber, properties);
    }
    bool updateMediumBySize(WideView name, float width, float height, const TKV_Media::MediumProperties& properties) {
        return _media.updateMediumBySize(name, width, height, properties);
    }
    bool renameMedium(WideView oldName, const CatalogueMediumEntry& source,
                      const std::array<bool, TKV_Media::kRenameFields>& take) {
        return _media.renameMedium(oldName, source, take);
    }
    bool deleteMedium(LONG index) { return _media.deleteMedium(index); }
    void setMediumPunchable(LONG index, DWORD punchable) { _media.setMediumPunchable(index, punchable); }
    void setMediumPunchableByName(WideView name, DWORD punchable) { _media.setMediumPunchableByName(name, punchable); }
    void setMediumPrecollated(LONG index, DWORD precollated) { _media.setMediumPrecollated(index, precollated); }
    void setMediumPrecollatedByName(WideView name, DWORD precollated) {
        _media.setMediumPrecollatedByName(name, precollated);
    }
    // Paper sizes of the catalogue.
    bool loadSizes(WideView path) { return _media.loadSizes(path); }
    bool loadSizesForCatalogue(WideView path) { return _media.loadSizesForCatalogue(path); }
    LONG getSizeCount() const { return _media.getSizeCount(); }
    LONG getSizeUnit(LONG index) const { return _media.getSizeUnit(index); }
    bool isKnownSize(float width, float height) const { return _media.hasSize(width, height); }
    LONG getSizeTexts(LONG index, WideView& width, WideView& height) {  // 0 or -1
        return _media.getSizeTexts(index, width, height);
    }
    LONG getSizeTextsAndName(LONG index, WideView& width, WideView& height, bool& millimetres, WideView& name) const {
        return _media.getSizeTextsAndName(index, width, height, millimetres, name);
    }
    bool getSizeEntryInfo(LONG index, CatalogueListEntry& entry) { return _media.getSizeEntryInfo(index, entry); }
    bool getSizeValues(LONG index, double& width, double& height, double& widthPoints, double& heightPoints,
                       DWORD& unit) {
        return _media.getSizeValues(index, width, height, widthPoints, heightPoints, unit);
    }
    bool addSize(float width, float height, DWORD unit, WideView name) {
        return _media.addSize(width, height, unit, name);
    }
    bool addSizeFromValues(float width, float height, float widthPoints, float heightPoints, DWORD unit,
                           WideView name) {
        return _media.addSizeFromValues(width, height, widthPoints, heightPoints, unit, name);
    }
    bool deleteSize(LONG index) { return _media.deleteSize(index); }
    bool renumberSizeIndices(LONG number) { return _media.renumberSizeIndices(number); }
    static LONG inchesToPoints(float length) { return TKV_Media::inchesToPoints(length); }
    LONG millimetresToPoints(float length) const { return _media.millimetresToPoints(length); }
    void setSnapToStandardSizes(bool snap) { _media.setSnapToStandardSizes(snap); }
    LONG setDecimalSeparator(char separator) {
        _media.setDecimalSeparator(separator);
        return 0;
    }
    WideText formatNumber(double value, int decimals) const { return _media.formatNumber(value, decimals); }
    // Paper weights, types and colours from the attribute file. Getting a text returns 0, or -1 without one.
    const TKV_Media::TextList& getAttributeList(int list) const { return _media.getAttributeList(list); }
    LONG getPaperWeightCount() { return static_cast<LONG>(_media.getAttributeList(TKV_Media::kPaperWeights).size()); }
    LONG getPaperTypeCount() { return static_cast<LONG>(_media.getAttributeList(TKV_Media::kPaperTypes).size()); }
    LONG getPaperColourCount() { return static_cast<LONG>(_media.getAttributeList(TKV_Media::kPaperColours).size()); }
    LONG getPaperWeightText(LONG index, WideView& text) const { return _media.getPaperWeight(index, text); }
    LONG getPaperTypeText(LONG index, WideView& text) const { return _media.getPaperType(index, text); }
    LONG getPaperColourText(LONG index, WideView& text) const { return _media.getPaperColour(index, text); }
    bool reloadAttributes(WideView path) { return _media.reloadAttributes(path); }
    bool addAttributeText(int list, WideView text) { return _media.addAttributeText(list, text); }
    bool removeAttributeText(int list, WideView text) { return _media.removeAttributeText(list, text); }
    LONG getPreferenceStatus() const { return _preference.getStatus(); }
    WideView getPreferencePath() const { return _preference.getPath(); }
    WideView getPreferenceAltPath() const { return _preference.getAltPath(); }
    DWORD savePreferencesWithSize() { return _preference.saveWithSize(); }
    void getPreferenceData(void* bytes, DWORD size) { _preference.readSavedFile(bytes, size); }
    void putPreferenceData(const void* bytes, DWORD size) { _preference.putData(bytes, size); }
    std::string_view getPreferenceExtraData() const { return _preference.getExtraData(); }
    size_t getPreferenceExtraDataLength() const { return _preference.getExtraDataLength(); }
    void setPreferenceExtraData(std::string_view bytes) { _preference.setExtraData(bytes); }
    DWORD getPreferenceVersion() const { return _preference.getVersion(); }
    LONG getExceptionTemplateCount() const { return _preference.getExceptionTemplateCount(); }
    LONG getExceptionTemplate(LONG index, ExceptionRecord& exception) {
        return _preference.getExceptionTemplate(index, exception);
    }
    LONG getUserMediaCount() const { return _preference.getUserMediaCount(); }
    void getUserMedium(LONG index, MediaRecord& medium) { _preference.getUserMedium(index, medium); }
    void addUserMedium(const MediaRecord& medium) { _preference.addUserMedium(medium); }
    void clearUserMedia() { _preference.clearUserMedia(); }
    void clearCustomInsertion() { _preference.clearCustomInsertion(); }
    void getOutputOrder(DWORD& narrowBooks, DWORD& sheetOrder) { _preference.getOutputOrder(narrowBooks, sheetOrder); }
    void setOutputOrder(DWORD narrowBooks, DWORD sheetOrder) { _preference.setOutputOrder(narrowBooks, sheetOrder); }
    bool isLastSheetFirst() const { return _preference.isLastSheetFirst(); }
    void setLastSheetFirst(bool on) { _preference.setLastSheetFirst(on); }
    const PdfSettingsBlock& getPdfSettings() const { return _preference.getPdfSettings(); }
    void setPdfSettings(const PdfSettingsBlock& settings) { _preference.setPdfSettings(settings); }
    WideView getPdfVersion() const { return _preference.getPdfVersion(); }
    void setPdfVersion(WideView version) { _preference.setPdfVersion(version); }
    bool getPdfPageLoop() const { return _preference.getPdfPageLoop(); }
    void setPdfPageLoop(bool on) { _preference.setPdfPageLoop(on); }
    DWORD getPdfUseOpp() const { return _preference.getPdfUseOpp(); }
    void setPdfUseOpp(DWORD useOpp) { _preference.setPdfUseOpp(useOpp); }
    DWORD getPdfOption() const { return _preference.getPdfOption(); }
    DWORD getPaperSource() const { return _preference.getPaperSource(); }
    void setPaperSource(DWORD source) { _preference.setPaperSource(source); }
    DWORD getScalingPercent() const { return _preference.getScalingPercent(); }
    void setScalingPercent(DWORD percent) { _preference.setScalingPercent(percent); }
    DWORD getTicketVersion() const { return _ticket.getVersion(); }
    LONG getTicketExceptionCount() const { return _ticket.getExceptionCount(); }
    LONG getTicketException(LONG index, ExceptionRecord& exception) { return _ticket.getException(index, exception); }
    void addTicketException(const ExceptionRecord& exception) { _ticket.addException(exception, false); }
    void clearTicketExceptions() { _ticket.clearExceptions(); }
    ExceptionRecord getDefaultTicketException() const { return _ticket.getDefaultException(); }
    const CustomInsertionBlock& getTicketCustomInsertion() const { return _ticket.getCustomInsertion(); }
    WideView getTicketDriverBuild() const { return _ticket.getDriverBuild(); }
    void setTicketOutputMode(DWORD mode) { _ticket.setWriterOutputMode(mode >= 1 && mode <= 4 ? mode : 1); }
    void setTicketSpool(bool on) { _ticket.setSpoolFlag(on); }
    void setTicketMicr(bool on) { _ticket.setMicr(on); }
    void setTicketMicrEnabled(bool enabled) { _ticket.setWriterMicrEnabled(enabled); }
    DWORD getTicketNarrowBooks() const { return _ticket.getNarrowBooks(); }
    void setTicketNarrowBooks(DWORD value) { _ticket.setNarrowBooks(value); }
    DWORD getTicketSheetOrder() const { return _ticket.getSheetOrder(); }
    void setTicketSheetOrder(DWORD order) { _ticket.setSheetOrder(order); }
    void setTicketLastSheetFirst(bool on) { _ticket.setLastSheetFirst(on); }
    WideView getTicketPdfVersion() const { return _ticket.getPdfVersion(); }
    void setTicketPdfVersion(WideView version) { _ticket.setPdfVersion(version); }
    bool getTicketPdfPageLoop() const { return _ticket.getPdfPageLoop(); }
    void setTicketPdfPageLoop(bool on) { _ticket.setPdfPageLoop(on); }
    DWORD getTicketPdfUseOpp() const { return _ticket.getPdfUseOpp(); }
    void setTicketPdfUseOpp(DWORD useOpp) { _ticket.setPdfUseOpp(useOpp); }
    DWORD getTicketPdfOption() const { return _ticket.getPdfOption(); }
    void setTicketPdfOption(DWORD option) { _ticket.setPdfOption(option); }
    LONG validateExceptions() { return _validation.checkExceptions(); }
    LONG checkExceptionKeys(bool apply) { return _validation.checkMarkedExceptions(apply); }
    LONG checkExceptionMedia(DWORD featureId) { return _validation.checkExceptionMedia(true, true, featureId); }
    LONG checkMediumSelection(LONG medium) { return _validation.applyMedia(medium, true); }
    LONG checkValidatorMedium(LONG medium) { return _validation.checkMedia(medium); }
    DWORD getValidatorVersion() const { return _validation.getVersion(); }
    void setValidatorUsePreferenceDefaults(bool use) { _validation.setUsePreferenceDefaults(use); }
    void setValidatorOptionFlag(bool on) { _validation.setOptionFlag(on); }
    void setValidatorGroupValue(LONG group, LONG value) { _validation.selectGroupValue(group, value); }
    LONG setValidatorGroupValueChecked(LONG group, LONG value) { return _validation.applyGroupValue(group, value); }
    void resetValidatorExceptionGroups() { _validation.resetExceptionGroups(); }
    void setValidatorMedium(LONG medium) { _validation.selectMedia(medium); }
    void releaseValidatorMedium(LONG medium) { _validation.releaseMedia(medium); }
    LONG getValidatorExceptionCount() const { return _validation.getExceptionCount(); }
    LONG getValidatorException(LONG index, ExceptionRecord& exception) {
        return _validation.getException(index, exception);
    }
    LONG getValidatorExceptionByRange(LONG first, LONG last, ExceptionRecord& exception) const {
        return _validation.getExceptionByRange(first, last, exception, -1);
    }
    ExceptionRecord getValidatorDefaultException() const { return _validation.getDefaultException(); }
    LONG addValidatorPageException(LONG page, LONG medium, DWORD type) {
        return _validation.addPageException(page, medium, type);
    }
    LONG removeValidatorException(LONG page, DWORD type) { return _validation.removePageException(page, type); }
    LONG removeValidatorExceptionRange(LONG first, LONG last, DWORD type) {
        return _validation.removePageExceptionsInRange(first, last, type);
    }
    LONG checkValidatorException(LONG page, DWORD type) {  // marks it
        return _validation.markException(page, type);
    }
    void clearValidatorKeys() { _validation.clearMarks(); }
    LONG setMarkedExceptionsMedia(WideView medium) { return _validation.setMarkedExceptionsMedia(medium); }
    // Older names of two operations above.
    DWORD getValidationStatus() { return getValidatorVersion(); }
    void sortValidatorList() { clearValidatorMediaUses(); }
    // There is nothing left for these to do.
    DWORD preferenceReservedOperationA(DWORD a, DWORD b) { return _preference.reservedOperationA(a, b); }
    DWORD preferenceReservedOperationB(DWORD a, DWORD b) { return _preference.reservedOperationB(a, b); }
    void preferenceReservedOperationC(DWORD a) { _preference.reservedOperationC(a); }
    void preferenceReservedOperationD(const PreferenceOptions& a) { _preference.reservedOperationD(a); }
    static DWORD stubZero() { return 0; }

  private:
    LONG _status = 0;
};
