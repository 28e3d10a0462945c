// The job-ticket engine: everything that the settings controller wants of it goes through one service.
//
//     TKV_Service engine(TEXT("English"), sizesPath, cataloguePath);
//     engine.setPreferenceAltPath(settingsPath);
//     engine.loadPreferences();
//     engine.loadTicketFromPreferences();
//     if (engine.generateTicket() == 0) engine.copyTicketText(buffer, engine.getTicketTextLength());
//
// The service owns the media catalogue, the preferences, the job ticket and a validator. Most operations are theirs,
// and their headers say more about each. Where one of the four is missing, an operation answers as it says here,
// otherwise with 0, false or nothing, and getStatus tells which one is missing.
#pragma once

#include "engine/service/TKV_ServiceValidation.h"

class TKV_Service : public TKV_ServiceValidation {
  public:
    static constexpr DWORD kVersion = 0x40000;

    TKV_Service() = default;  // without any of the four

    // `locked` keeps other users from writing the catalogue's files while they are read.
    TKV_Service(WideView languageName, WideView sizesPath, WideView cataloguePath, bool locked = false);

    LONG getStatus() const { return _status; }  // stays until the next failure
    DWORD getVersion() const { return kVersion; }

    // The whole engine.

    LONG loadTicketFromPreferences();
    LONG loadValidatorSelections();
    bool validateJobSettings(const JobSettingsRecord& settings, const std::vector<ExceptionRecord>& exceptions) {
        return validateJob(settings, exceptions);
    }

    // Media catalogue.

    bool loadCatalogue(WideView path, bool reloadSizes);  // remembers the path
    bool loadCatalogueOnly(WideView path) { return ask(&TKV_Media::loadCatalogueOnly, path); }
    bool loadCatalogueFiles(WideView path) { return ask(&TKV_Media::loadFiles, path); }
    bool saveCatalogueFiles(WideView path) { return ask(&TKV_Media::saveFiles, path); }
    bool writeCatalogue(WideView path) { return ask(&TKV_Media::writeCatalogue, path); }
    bool writeSizes(WideView path) { return ask(&TKV_Media::writeSizes, path); }
    bool writeAttributes(WideView path) { return ask(&TKV_Media::writeAttributes, path); }
    LONG getMediaStatus() { return peekOr(kNoMedia, &TKV_Media::getStatus); }
    WideView getCataloguePath() { return ask(&TKV_Media::getCataloguePath); }
    void setCataloguePath(WideView path) { ask(&TKV_Media::setCataloguePath, path); }
    WideView getDefinitionPath() { return ask(&TKV_Media::getSizesPath); }
    WideView getCatalogueTitle() { return ask(&TKV_Media::getCatalogueTitle); }
    void setCatalogueTitle(WideView title) { ask(&TKV_Media::setCatalogueTitle, title); }
    void setMediaOption(DWORD option) { ask(&TKV_Media::setOption, option); }

    LONG getMediaCount() { return ask(&TKV_Media::getMediaCount); }
    LONG findMedium(WideView name) { return ask(&TKV_Media::findMedium, name); }
    LONG getCurrentMediumIndex() { return ask(&TKV_Media::getCurrentMediumIndex); }
    WideView getCurrentMediumName() { return ask(&TKV_Media::getCurrentMediumName); }
    bool selectMedium(LONG index) { return ask(&TKV_Media::selectMedium, index); }
    bool selectMediumByName(WideView name) { return ask(&TKV_Media::selectMediumByName, name); }

    WideView getMediumName(LONG index) { return ask(&TKV_Media::getMediumName, index); }
    WideView getMediumColour(LONG index) { return ask(&TKV_Media::getMediumColour, index); }
    WideView getMediumType(LONG index) { return ask(&TKV_Media::getMediumType, index); }
    DWORD getMediumWeight(LONG index) { return ask(&TKV_Media::getMediumWeight, index); }
    DWORD getMediumSides(LONG index) { return ask(&TKV_Media::getMediumSides, index); }
    DWORD getMediumPrecollated(LONG index) { return ask(&TKV_Media::getMediumPrecollated, index); }
    DWORD getMediumPunchable(LONG index) { return peekOr(1, &TKV_Media::getMediumPunchable, index); }
    LONG getMediumSizeIndex(LONG index) { return askOr(-1, &TKV_Media::getMediumSizeIndex, index); }
    void getMediumDimensions(LONG index, float& width, float& height) {
        ask(&TKV_Media::getMediumDimensions, index, width, height);
    }
    void getMediumSizePoints(LONG index, DWORD& width, DWORD& height) {
        ask(&TKV_Media::getMediumSizePoints, index, width, height);
    }
    void getMediumSizeText(LONG index, WideView& width, WideView& height, bool& millimetres) {
        ask(&TKV_Media::getMediumSizeText, index, width, height, millimetres);
    }
    LONG getMediumRecord(LONG index, MediaRecord& medium) const;  // 0, kNoMedia or kBadIndex

    bool addMedium(WideView name, LONG sizeNumber, const TKV_Media::MediumProperties& properties) {
        return ask(&TKV_Media::addMedium, name, sizeNumber, properties);
    }
    bool addMediumBySize(WideView name, float width, float height, const TKV_Media::MediumProperties& properties) {
        return ask(&TKV_Media::addMediumBySize, name, width, height, properties);
    }
    bool updateMedium(WideView name, LONG sizeNumber, const TKV_Media::MediumProperties& properties) {
        return ask(&TKV_Media::updateMedium, name, sizeNumber, properties);
    }
    bool updateMediumBySize(WideView name, float width, float height, const TKV_Media::MediumProperties& properties) {
        return ask(&TKV_Media::updateMediumBySize, name, width, height, properties);
    }
    bool renameMedium(WideView oldName, const CatalogueMediumEntry& source,
                      const std::array<bool, TKV_Media::kRenameFields>& take) {
        return ask(&TKV_Media::renameMedium, oldName, source, take);
    }
    bool deleteMedium(LONG index) { return ask(&TKV_Media::deleteMedium, index); }
    void setMediumPunchable(LONG index, DWORD punchable) { peek(&TKV_Media::setMediumPunchable, index, punchable); }
    void setMediumPunchableByName(WideView name, DWORD punchable) {
        peek(&TKV_Media::setMediumPunchableByName, name, punchable);
    }
    void setMediumPrecollated(LONG index, DWORD precollated) {
        peek(&TKV_Media::setMediumPrecollated, index, precollated);
    }
    void setMediumPrecollatedByName(WideView name, DWORD precollated) {
        peek(&TKV_Media::setMediumPrecollatedByName, name, precollated);
    }

    // Paper sizes of the catalogue.

    bool loadSizes(WideView path) { return ask(&TKV_Media::loadSizes, path); }
    bool loadSizesForCatalogue(WideView path) { return ask(&TKV_Media::loadSizesForCatalogue, path); }
    LONG getSizeCount() { return ask(&TKV_Media::getSizeCount); }
    LONG getSizeUnit(LONG index) { return peekOr(-1, &TKV_Media::getSizeUnit, index); }
    bool isKnownSize(float width, float height) { return peek(&TKV_Media::hasSize, width, height); }
    LONG getSizeTexts(LONG index, WideView& width, WideView& height) {  // 0, -1 or kNoMedia
        return askOr(kNoMedia, &TKV_Media::getSizeTexts, index, width, height);
    }
    LONG getSizeTextsAndName(LONG index, WideView& width, WideView& height, bool& millimetres, WideView& name) {
        return askOr(kNoMedia, &TKV_Media::getSizeTextsAndName, index, width, height, millimetres, name);
    }
    bool getSizeEntryInfo(LONG index, CatalogueListEntry& entry) {
        return ask(&TKV_Media::getSizeEntryInfo, index, entry);
    }
    bool getSizeValues(LONG index, double& width, double& height, double& widthPoints, double& heightPoints,
                       DWORD& unit) {
        return ask(&TKV_Media::getSizeValues, index, width, height, widthPoints, heightPoints, unit);
    }
    bool addSize(float width, float height, DWORD unit, WideView name) {
        return ask(&TKV_Media::addSize, width, height, unit, name);
    }
    bool addSizeFromValues(float width, float height, float widthPoints, float heightPoints, DWORD unit,
                           WideView name) {
        return ask(&TKV_Media::addSizeFromValues, width, height, widthPoints, heightPoints, unit, name);
    }
    bool deleteSize(LONG index) { return ask(&TKV_Media::deleteSize, index); }
    bool renumberSizeIndices(LONG number) { return ask(&TKV_Media::renumberSizeIndices, number); }
    LONG inchesToPoints(float length) { return _media ? TKV_Media::inchesToPoints(length) : 0; }
    LONG millimetresToPoints(float length) { return peek(&TKV_Media::millimetresToPoints, length); }
    void setSnapToStandardSizes(bool snap) { peek(&TKV_Media::setSnapToStandardSizes, snap); }
    LONG setDecimalSeparator(char separator) {  // 0, or -1 without a catalogue
        peek(&TKV_Media::setDecimalSeparator, separator);
        return _media ? 0 : -1;
    }
    WideText formatNumber(double value, int decimals) { return peek(&TKV_Media::formatNumber, value, decimals); }

    // Paper weights, types and colours from the attribute file. Getting a text returns 0, or -1 without one.

    TKV_Media::TextList getAttributeList(int list) { return peek(&TKV_Media::getAttributeList, list); }
    LONG getPaperWeightCount() { return countAttributes(TKV_Media::kPaperWeights); }
    LONG getPaperTypeCount() { return countAttributes(TKV_Media::kPaperTypes); }
    LONG getPaperColourCount() { return countAttributes(TKV_Media::kPaperColours); }
    LONG getPaperWeightText(LONG index, WideView& text) { return askOr(-1, &TKV_Media::getPaperWeight, index, text); }
    LONG getPaperTypeText(LONG index, WideView& text) { return askOr(-1, &TKV_Media::getPaperType, index, text); }
    LONG getPaperColourText(LONG index, WideView& text) { return askOr(-1, &TKV_Media::getPaperColour, index, text); }
    bool reloadAttributes(WideView path) { return ask(&TKV_Media::reloadAttributes, path); }
    bool addAttributeText(int list, WideView text) { return ask(&TKV_Media::addAttributeText, list, text); }
    bool removeAttributeText(int list, WideView text) { return ask(&TKV_Media::removeAttributeText, list, text); }

    // Preferences: files.

    [[nodiscard]] LONG savePreferences();
    LONG loadPreferences(WideView secondPath = {});  // for a file that is there and cannot be opened
    LONG getPreferenceStatus() { return ask(&TKV_Preference::getStatus); }
    WideView getPreferencePath() { return ask(&TKV_Preference::getPath); }
    void setPreferencePath(WideView path, size_t limit = 1024) { ask(&TKV_Preference::setPath, path, limit); }
    WideView getPreferenceAltPath() { return ask(&TKV_Preference::getAltPath); }
    void setPreferenceAltPath(WideView path, size_t limit = 1024) { ask(&TKV_Preference::setAltPath, path, limit); }
    bool werePreferencesUnreadable(WideView path) { return ask(&TKV_Preference::wasUnreadable, path); }
    void resetPreferences() { ask(&TKV_Preference::resetDefaults); }
    void purgeStaleTicketFiles(DWORD minutes) { peek(&TKV_Preference::purgeStaleTicketFiles, minutes); }
    void setRememberedCatalogueFile(WideView folder, bool pcl) {
        ask(&TKV_Preference::setRememberedCatalogueFile, folder, pcl);
    }
    void rememberCatalogue(WideView path) { ask(&TKV_Preference::writeRememberedCataloguePath, path); }
    WideView getRememberedCatalogueFolder() { return ask(&TKV_Preference::getRememberedCatalogueFolder); }
    bool readRememberedCataloguePath(WideText& path, size_t capacity) {
        return ask(&TKV_Preference::readRememberedCataloguePath, path, capacity);
    }
    DWORD savePreferencesWithSize() { return ask(&TKV_Preference::saveWithSize); }
    void getPreferenceData(void* bytes, DWORD size) { ask(&TKV_Preference::readSavedFile, bytes, size); }
    void putPreferenceData(const void* bytes, DWORD size) { ask(&TKV_Preference::putData, bytes, size); }
    std::string_view getPreferenceExtraData() { return ask(&TKV_Preference::getExtraData); }
    size_t getPreferenceExtraDataLength() { return ask(&TKV_Preference::getExtraDataLength); }
    void setPreferenceExtraData(std::string_view bytes) { ask(&TKV_Preference::setExtraData, bytes); }
    DWORD getPreferenceVersion() { return ask(&TKV_Preference::getVersion); }

    // Preferences: settings. What is set here reaches the ticket with loadTicketFromPreferences.

    JobSettingsRecord getJobSettings() { return ask(&TKV_Preference::getJobSettings); }
    void setJobSettings(const JobSettingsRecord& settings) { ask(&TKV_Preference::setJobSettings, settings); }
    JobSettingsRecord getDefaultJobSettings() { return ask(&TKV_Preference::getDefaultJobSettings); }
    void setOutputMode(DWORD mode) { ask(&TKV_Preference::setOutputMode, mode); }
    LONG getExceptionTemplateCount() { return ask(&TKV_Preference::getExceptionTemplateCount); }
    LONG getExceptionTemplate(LONG index, ExceptionRecord& exception) {
        return ask(&TKV_Preference::getExceptionTemplate, index, exception);
    }
    std::vector<ExceptionRecord> getExceptionTemplates() { return ask(&TKV_Preference::getExceptionTemplates); }
    void addExceptionTemplate(const ExceptionRecord& exception) {
        ask(&TKV_Preference::addExceptionTemplate, exception);
    }
    void clearExceptionTemplates() { ask(&TKV_Preference::clearExceptionTemplates); }
    LONG getUserMediaCount() { return ask(&TKV_Preference::getUserMediaCount); }
    void getUserMedium(LONG index, MediaRecord& medium) { ask(&TKV_Preference::getUserMedium, index, medium); }
    void addUserMedium(const MediaRecord& medium) { ask(&TKV_Preference::addUserMedium, medium); }
    void clearUserMedia() { ask(&TKV_Preference::clearUserMedia); }
    void addUserMediaToCatalogue() {  // those that it lacks
        if (_media && _preference) _media->addMissingMedia(_preference->getUserMedia());
    }
    CustomInsertionBlock getCustomInsertion() { return ask(&TKV_Preference::getCustomInsertion); }
    void setCustomInsertion(const CustomInsertionBlock& block) { ask(&TKV_Preference::setCustomInsertion, block); }
    void clearCustomInsertion() { ask(&TKV_Preference::clearCustomInsertion); }

    DWORD getNarrowBooks() { return ask(&TKV_Preference::getNarrowBooks); }
    void setNarrowBooks(DWORD value) { ask(&TKV_Preference::setNarrowBooks, value); }
    DWORD getSheetOrder() { return askOr(1, &TKV_Preference::getSheetOrder); }
    void setSheetOrder(DWORD order) { ask(&TKV_Preference::setSheetOrder, order); }
    void getOutputOrder(DWORD& narrowBooks, DWORD& sheetOrder) {
        ask(&TKV_Preference::getOutputOrder, narrowBooks, sheetOrder);
    }
    void setOutputOrder(DWORD narrowBooks, DWORD sheetOrder) {
        ask(&TKV_Preference::setOutputOrder, narrowBooks, sheetOrder);
    }
    bool isLastSheetFirst() { return ask(&TKV_Preference::isLastSheetFirst); }
    void setLastSheetFirst(bool on) { ask(&TKV_Preference::setLastSheetFirst, on); }

    PdfSettingsBlock getPdfSettings() { return ask(&TKV_Preference::getPdfSettings); }
    void setPdfSettings(const PdfSettingsBlock& settings) { ask(&TKV_Preference::setPdfSettings, settings); }
    WideView getPdfVersion() { return ask(&TKV_Preference::getPdfVersion); }
    void setPdfVersion(WideView version) { ask(&TKV_Preference::setPdfVersion, version); }
    bool getPdfPageLoop() { return ask(&TKV_Preference::getPdfPageLoop); }
    void setPdfPageLoop(bool on) { ask(&TKV_Preference::setPdfPageLoop, on); }
    DWORD getPdfUseOpp() { return askOr(kNoPreference, &TKV_Preference::getPdfUseOpp); }
    void setPdfUseOpp(DWORD useOpp) { ask(&TKV_Preference::setPdfUseOpp, useOpp); }
    DWORD getPdfOption() { return ask(&TKV_Preference::getPdfOption); }
    void setPdfOption(DWORD option) { ask(&TKV_Preference::setPdfOption, option); }

    bool getEdgeToEdge() { return ask(&TKV_Preference::getEdgeToEdge); }
    void setEdgeToEdge(bool on) { ask(&TKV_Preference::setEdgeToEdge, on); }
    bool getOptionCheck1186() { return ask(&TKV_Preference::getOptionCheck1186); }
    void setOptionCheck1186(bool on) { ask(&TKV_Preference::setOptionCheck1186, on); }
    bool getOptionCheck1187() { return ask(&TKV_Preference::getOptionCheck1187); }
    void setOptionCheck1187(bool on) { ask(&TKV_Preference::setOptionCheck1187, on); }
    bool getOptionCheck1188() { return ask(&TKV_Preference::getOptionCheck1188); }
    void setOptionCheck1188(bool on) { ask(&TKV_Preference::setOptionCheck1188, on); }
    bool getOptionCheck1163() { return peek(&TKV_Preference::getOptionCheck1163); }
    void setOptionCheck1163(bool on) { peek(&TKV_Preference::setOptionCheck1163, on); }
    bool getOptionCheck1164() { return peek(&TKV_Preference::getOptionCheck1164); }
    void setOptionCheck1164(bool on) { peek(&TKV_Preference::setOptionCheck1164, on); }
    DWORD getPaperSource() { return askOr(kUsualPaperSource, &TKV_Preference::getPaperSource); }
    void setPaperSource(DWORD source) { ask(&TKV_Preference::setPaperSource, source); }
    DWORD getSetting2013() { return askOr(1, &TKV_Preference::getSetting2013); }
    void setSetting2013(DWORD value) { ask(&TKV_Preference::setSetting2013, value); }
    DWORD getScalingPercent() { return askOr(100, &TKV_Preference::getScalingPercent); }
    void setScalingPercent(DWORD percent) { ask(&TKV_Preference::setScalingPercent, percent); }
    DWORD getSetting2015() { return ask(&TKV_Preference::getSetting2015); }
    void setSetting2015(DWORD value) { ask(&TKV_Preference::setSetting2015, value); }
    DWORD getFrontShiftOption() { return peek(&TKV_Preference::getFrontShiftOption); }
    void setFrontShiftOption(DWORD unit) { ask(&TKV_Preference::setFrontShiftOption, unit); }
    DWORD getBackShiftOption() { return peek(&TKV_Preference::getBackShiftOption); }
    void setBackShiftOption(DWORD unit) { ask(&TKV_Preference::setBackShiftOption, unit); }

    // Job ticket. Its text is there after generateTicket has returned 0.

    LONG generateTicket() {
        _status = makesTicketText() ? askOr(kNoTicket, &TKV_JobTicket::generate) : kNoTicketOutput;
        return _status;
    }
    LONG getTicketResult() { return _ticketOutput ? peekOr(kNoTicket, &TKV_JobTicket::getResult) : kNoTicketOutput; }
    bool hasTicketAllChapters() { return peekOr(true, &TKV_JobTicket::hasAllChapters); }
    bool hasTicketAllShifts() { return peekOr(true, &TKV_JobTicket::hasAllShifts); }
    size_t getTicketTextLength() { return makesTicketText() ? ask(&TKV_JobTicket::getTextLength) : 0; }
    LONG copyTicketText(char* buffer, size_t size) {
        _status = makesTicketText() ? askOr(kNoTicket, &TKV_JobTicket::copyText, buffer, size) : kNoTicketOutput;
        return _status;
    }
    DWORD getTicketVersion() { return makesTicketText() ? ask(&TKV_JobTicket::getVersion) : 0; }

    void setTicketPageCollection(const TKV_PageCollection* pages) { ask(&TKV_JobTicket::setPageCollection, pages); }
    LONG getTicketExceptionCount() { return ask(&TKV_JobTicket::getExceptionCount); }
    LONG getTicketException(LONG index, ExceptionRecord& exception) {
        return ask(&TKV_JobTicket::getException, index, exception);
    }
    void addTicketException(const ExceptionRecord& exception) { ask(&TKV_JobTicket::addException, exception, false); }
    void clearTicketExceptions() { ask(&TKV_JobTicket::clearExceptions); }
    ExceptionRecord getDefaultTicketException() { return ask(&TKV_JobTicket::getDefaultException); }
    CustomInsertionBlock getTicketCustomInsertion() { return ask(&TKV_JobTicket::getCustomInsertion); }
    void setTicketCustomInsertion(const CustomInsertionBlock& block) { ask(&TKV_JobTicket::setCustomInsertion, block); }

    WideView getTicketDriverBuild() { return ask(&TKV_JobTicket::getDriverBuild); }
    void setTicketDriverBuild(WideView build) { ask(&TKV_JobTicket::setDriverBuild, build); }
    void setTicketTitle(std::string_view title) { ask(&TKV_JobTicket::setTitle, title); }
    void setTicketOutputMode(DWORD mode) {
        ask(&TKV_JobTicket::setWriterOutputMode, mode >= 1 && mode <= 4 ? mode : 1);
    }
    void setTicketPjlMode(bool on) { ask(&TKV_JobTicket::setPjlMode, on); }
    void setTicketPdfMode(bool on) { ask(&TKV_JobTicket::setPdfMode, on); }
    void setTicketSpool(bool on) { ask(&TKV_JobTicket::setSpoolFlag, on); }
    void setTicketInsertAtStart(bool allowed) { ask(&TKV_JobTicket::setInsertAtStart, allowed); }
    void setTicketInsertAtEnd(bool allowed) { ask(&TKV_JobTicket::setInsertAtEnd, allowed); }
    void setTicketMediaComments(bool on) { ask(&TKV_JobTicket::setMediaComments, on); }
    void setTicketEdgeToEdge(bool on) { ask(&TKV_JobTicket::setEdgeToEdge, on); }
    void setTicketMicr(bool on) { ask(&TKV_JobTicket::setMicr, on); }
    void setTicketMicrEnabled(bool enabled) { ask(&TKV_JobTicket::setWriterMicrEnabled, enabled); }
    void setWriterFinishingMode(bool byRules) { ask(&TKV_JobTicket::setWriterFinishingMode, byRules); }

    DWORD getTicketNarrowBooks() { return ask(&TKV_JobTicket::getNarrowBooks); }
    void setTicketNarrowBooks(DWORD value) { ask(&TKV_JobTicket::setNarrowBooks, value); }
    DWORD getTicketSheetOrder() { return askOr(1, &TKV_JobTicket::getSheetOrder); }
    void setTicketSheetOrder(DWORD order) { ask(&TKV_JobTicket::setSheetOrder, order); }
    void setTicketLastSheetFirst(bool on) { ask(&TKV_JobTicket::setLastSheetFirst, on); }
    WideView getTicketPdfVersion() { return ask(&TKV_JobTicket::getPdfVersion); }
    void setTicketPdfVersion(WideView version) { ask(&TKV_JobTicket::setPdfVersion, version); }
    bool getTicketPdfPageLoop() { return ask(&TKV_JobTicket::getPdfPageLoop); }
    void setTicketPdfPageLoop(bool on) { ask(&TKV_JobTicket::setPdfPageLoop, on); }
    DWORD getTicketPdfUseOpp() { return askOr(kNoTicket, &TKV_JobTicket::getPdfUseOpp); }
    void setTicketPdfUseOpp(DWORD useOpp) { ask(&TKV_JobTicket::setPdfUseOpp, useOpp); }
    DWORD getTicketPdfOption() { return ask(&TKV_JobTicket::getPdfOption); }
    LONG setTicketPdfOption(DWORD option) {  // 0 or kNoTicket
        ask(&TKV_JobTicket::setPdfOption, option);
        return _ticket ? 0 : kNoTicket;
    }

    // Validator. A check returns the string id of the conflict's message, or 0; without a validator kNoValidation.

    LONG checkConstraint(LONG group, LONG value, LONG& conflictGroup, bool commit);
    LONG checkExceptionFeature(LONG first, LONG last, const std::vector<ExceptionRecord>& exceptions, DWORD featureId,
                               WideView medium, DWORD value) {
        return askOr(kNoValidation, &TKV_Validation::checkExceptionFeature, first, last, exceptions, featureId, medium,
                     value);
    }
    size_t countAllowedSpans(std::span<const PageSpan> spans, const std::vector<ExceptionRecord>& exceptions,
                             DWORD featureId, WideView medium, DWORD value) {
        return ask(&TKV_Validation::countAllowedSpans, spans, exceptions, featureId, medium, value);
    }
    LONG validateExceptions() { return peek(&TKV_Validation::checkExceptions); }
    LONG checkExceptionKeys(bool apply) { return peekOr(kNoValidation, &TKV_Validation::checkMarkedExceptions, apply); }
    LONG checkExceptionMedia(DWORD featureId) {
        return peekOr(kNoValidation, &TKV_Validation::checkExceptionMedia, true, true, featureId);
    }
    LONG checkMediumSelection(LONG medium) { return askOr(kNoValidation, &TKV_Validation::applyMedia, medium, true); }
    LONG checkValidatorMedium(LONG medium) { return peekOr(kNoValidation, &TKV_Validation::checkMedia, medium); }

    LONG getValidatorStatus() { return ask(&TKV_Validation::getLastStatus); }
    DWORD getValidatorVersion() { return askOr(kNoValidation, &TKV_Validation::getVersion); }
    void setValidatorUsePreferenceDefaults(bool use) { ask(&TKV_Validation::setUsePreferenceDefaults, use); }
    void setValidatorOptionFlag(bool on) { ask(&TKV_Validation::setOptionFlag, on); }
    void setValidatorJobValue(DWORD featureId, WideView text, DWORD value) {
        ask(&TKV_Validation::setJobFeature, featureId, text, value);
    }

    void setValidatorSelection(LONG group, LONG value) { ask(&TKV_Validation::setGroupSelection, group, value); }
    void setValidatorGroupValue(LONG group, LONG value) { peek(&TKV_Validation::selectGroupValue, group, value); }
    LONG setValidatorGroupValueChecked(LONG group, LONG value) {
        return askOr(kNoValidation, &TKV_Validation::applyGroupValue, group, value);
    }
    void resetValidatorExceptionGroups() { peek(&TKV_Validation::resetExceptionGroups); }
    void setValidatorMedium(LONG medium) { peek(&TKV_Validation::selectMedia, medium); }
    void releaseValidatorMedium(LONG medium) { ask(&TKV_Validation::releaseMedia, medium); }
    void clearValidatorMediaUses() { ask(&TKV_Validation::clearMediaUses); }

    LONG getValidatorExceptionCount() { return peek(&TKV_Validation::getExceptionCount); }
    LONG getValidatorException(LONG index, ExceptionRecord& exception) {
        return askOr(kNoValidation, &TKV_Validation::getException, index, exception);
    }
    LONG getValidatorExceptionByRange(LONG first, LONG last, ExceptionRecord& exception) {
        return peekOr(kNoValidation, &TKV_Validation::getExceptionByRange, first, last, exception, -1);
    }
    ExceptionRecord getValidatorDefaultException() { return ask(&TKV_Validation::getDefaultException); }
    LONG addValidatorException(const ExceptionRecord& exception) {
        ask(&TKV_Validation::insertException, exception);
        return _status;
    }
    LONG addValidatorPageException(LONG page, LONG medium, DWORD type) {
        return askOr(kNoValidation, &TKV_Validation::addPageException, page, medium, type);
    }
    LONG removeValidatorException(LONG page, DWORD type) {
        return askOr(kNoValidation, &TKV_Validation::removePageException, page, type);
    }
    LONG removeValidatorExceptionRange(LONG first, LONG last, DWORD type) {
        return askOr(kNoValidation, &TKV_Validation::removePageExceptionsInRange, first, last, type);
    }
    void clearValidatorExceptions() { peek(&TKV_Validation::clearExceptions); }
    LONG checkValidatorException(LONG page, DWORD type) {  // marks it
        return peekOr(kNoValidation, &TKV_Validation::markException, page, type);
    }
    void clearValidatorKeys() { peek(&TKV_Validation::clearMarks); }
    LONG setMarkedExceptionsMedia(WideView medium) {
        return askOr(kNoValidation, &TKV_Validation::setMarkedExceptionsMedia, medium);
    }

    // Nobody uses the rest at present: engines without any of the four objects, with a constraint file that does not
    // lie beside the catalogue, and with Letter paper only, from no file.

    static TKV_Service TKV_ServiceEmpty() { return {}; }
    static TKV_Service TKV_ServiceWithConstraints(WideView languageName, WideView sizesPath, WideView cataloguePath,
                                                  WideView constraintFilePath, bool locked);
    static TKV_Service TKV_ServiceFromSettingsFile(WideView languageName, DWORD mediaOption);

    // New objects for an engine that runs, linked with the others. The result is 0 or says what is missing.

    LONG recreateMedia(WideView languageName, WideView sizesPath, WideView cataloguePath, bool locked);
    LONG recreatePreference(WideView languageName);
    LONG createJobTicket(WideView languageName);  // when there is none
    LONG recreateValidation(WideView constraintFilePath);
    void setPreferenceMedia(const TKV_Media* media) { ask(&TKV_Preference::setMedia, media); }

    // Older names of two operations above.

    DWORD getValidationStatus() { return getValidatorVersion(); }
    void sortValidatorList() { clearValidatorMediaUses(); }

    // There is nothing left for these to do.

    DWORD preferenceReservedOperationA(DWORD a, DWORD b) { return ask(&TKV_Preference::reservedOperationA, a, b); }
    DWORD preferenceReservedOperationB(DWORD a, DWORD b) { return ask(&TKV_Preference::reservedOperationB, a, b); }
    void preferenceReservedOperationC(DWORD a) { ask(&TKV_Preference::reservedOperationC, a); }
    void preferenceReservedOperationD(const PreferenceOptions& a) { ask(&TKV_Preference::reservedOperationD, a); }
    static DWORD stubZero() { return 0; }

  private:
    void setup(WideView languageName, WideView sizesPath, WideView cataloguePath, bool locked);
    void setupWithConstraints(WideView languageName, WideView sizesPath, WideView cataloguePath,
                              WideView constraintFilePath, bool locked);
    std::unique_ptr<TKV_Validation> makeValidation(WideView constraintFilePath) const;
    LONG completeObjects(WideView preferencePath, WideView languageName, WideView ticketLanguageName);
    void linkMedia();
    void linkPreference();
    LONG countAttributes(int list);
};
