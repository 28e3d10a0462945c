// The media catalogue: the named media from which a job can choose, with the paper sizes and attribute lists that
// belong to them. It is read from the user's catalogue file (.cat), its size list (.def) and its attribute file (.atr),
// and is changed in memory only.
#pragma once

#include <array>
#include <vector>

#include "engine/base/TKV_Records.h"
#include "pal/text.h"

// One medium. Colour and type number the entries of the catalogue's name lists: 0 also for "*", -1 for other names.
struct CatalogueMediumEntry {
    WideField name{31, TEXT("Letter")};
    LONG sizeNumber = 0;  // in the size list, -1 for none
    float width = 8.5f;   // in the unit of its size
    float height = 11.0f;
    DWORD weight = 75;  // grams per square metre, 0 unspecified
    WideField colour{19, TEXT("white")};
    LONG colourIndex = 1;
    WideField type{19, TEXT("plain")};
    LONG typeIndex = 1;
    DWORD sides = 2;  // printable: 0 none (inserted after the fuser), 1, 2
    DWORD precollated = 0;
    DWORD punchable = 1;
    LONG position = 0;  // in the catalogue file; 0 for media stored later

    bool operator==(const CatalogueMediumEntry&) const = default;
};

// One paper size.
struct CatalogueListEntry {
    float width = 0;  // in the entry's unit
    float height = 0;
    float widthPoints = 0;
    float heightPoints = 0;
    LONG number = 0;  // by which media refer to it
    DWORD unit = 0;   // TKV_Media::kMillimetres, or inches
    WideField name{31};
    WideField widthText{31};  // as written in the file
    WideField heightText{31};

    bool operator==(const CatalogueListEntry&) const = default;
};

class TKV_Media {
  public:
    // What getStatus returns after an operation; 0 is success.
    enum Status : LONG {
        kNotFoundOrTaken = -1007,  // index out of range, or a name that is there already
        kNoSizes = -2000,
        kShortRead = -2001,
        kBadSizeList = -2002,
        kNoPath = -2003,
        kCannotOpen = -2004,
        kLineIncomplete = -2008,
        kBadName = -2009,
        kNoSuchMedium = -2010,
        kLocked = -2011,
        kNoAttributes = -2012,
    };
    static constexpr LONG kMillimetres = 1;  // the unit of a size; any other value is inches

    enum AttributeList { kPaperWeights = 1, kPaperTypes = 2, kPaperColours = 3 };
    using TextList = std::vector<WideText>;

    // Loads the catalogue; `locked` keeps other users from writing its files meanwhile. A catalogue without any medium
    // gets "Letter".
    TKV_Media(WideView title, WideView cataloguePath, WideView sizesPath, WideView colours, WideView types,
              WCHAR separator, bool locked);

    // Letter paper only, from no file.
    explicit TKV_Media(DWORD option = 1);

    TKV_Media(const TKV_Media&) = delete;
    TKV_Media& operator=(const TKV_Media&) = delete;

    LONG getStatus() const { return _status; }

    // Files. A failed load leaves the lists as they were, except that the catalogue is emptied before its file is
    // opened.
    bool loadCatalogue(WideView path, bool reloadSizes);
    bool loadFiles(WideView cataloguePath);  // all three, each locked against writers
    WideView getCataloguePath() const { return _cataloguePath; }
    void setCataloguePath(WideView path) { _cataloguePath = path; }
    static WideText makeSizesPath(WideView cataloguePath);  // the size list beside a catalogue

    WideView getCatalogueTitle() const { return _title; }
    void setOption(DWORD option) { _option = option; }

    // Media, by index. An index out of range reads like a white, plain, two-sided medium without name and size.
    // Texts last until the catalogue changes.
    LONG getMediaCount() const { return static_cast<LONG>(_catalogue.size()); }
    LONG findMedium(WideView name) const;  // the first of that name, -1 for none
    bool getMediumEntry(LONG index, CatalogueMediumEntry& entry) const;
    MediaRecord getMediumRecord(LONG index) const;
    WideView getMediumName(LONG index) const { return _medium(index).name; }
    WideView getMediumColour(LONG index) const { return _medium(index).colour; }
    WideView getMediumType(LONG index) const { return _medium(index).type; }
    LONG getMediumTypeIndex(LONG index) const { return _medium(index).typeIndex; }
    LONG getMediumSizeIndex(LONG index) const { return _medium(index).sizeNumber; }
    void getMediumDimensions(LONG index, float& width, float& height) const;
    // 612 x 792 for a medium without a size; an unknown medium leaves both as they are.
    void getMediumSizePoints(LONG index, DWORD& width, DWORD& height) const;
    void getMediumSizeText(LONG index, WideView& width, WideView& height, bool& millimetres) const;
    DWORD getMediumSides(LONG index) const { return _medium(index).sides; }
    DWORD getMediumSidesByIndex(LONG index) const { return getMediumSides(index); }
    DWORD getMediumWeight(LONG index) const { return _medium(index).weight; }
    DWORD getMediumPrecollated(LONG index) const { return _medium(index).precollated; }
    DWORD getMediumPunchable(LONG index) const { return _medium(index).punchable; }

    // The selected medium; index -1 selects none.
    LONG getCurrentMediumIndex() const { return _current; }
    WideView getCurrentMediumName() const { return getMediumName(_current); }

    // Editing.
    struct MediumProperties {
        WideView colour;
        DWORD weight;
        WideView type;
        DWORD sides;
        DWORD precollated;
        DWORD punchable;
    };
    enum RenameField { kName, kWidth, kHeight, kWeight, kColour, kType, kSides, kRenameFields };

    bool storeMedium(bool add, WideView name, LONG sizeNumber, const MediumProperties& properties);
    bool addMedium(WideView name, LONG sizeNumber, const MediumProperties& properties) {
        return storeMedium(true, name, sizeNumber, properties);
    }
    void addMissingMedia(const std::vector<MediaRecord>& media);  // those whose names are not taken

    // Paper sizes.
    bool loadSizes(WideView path);
    bool loadSizesForCatalogue(WideView cataloguePath);
    LONG getSizeCount() const { return static_cast<LONG>(_sizes.size()); }
    bool getSizeEntry(LONG index, CatalogueListEntry& entry) const;
    LONG getSizeUnit(LONG index) const;                                      // -1 out of range
    LONG getSizeDimensions(LONG index, float& width, float& height) const;   // 0, or -1 out of range
    LONG getSizeTexts(LONG index, WideView& width, WideView& height) const;  // 0, or -1 out of range
    LONG getSizeTextsAndName(LONG index, WideView& width, WideView& height, bool& millimetres, WideView& name) const;
    bool addSizeFromValues(float width, float height, float widthPoints, float heightPoints, DWORD unit, WideView name);

    // What the pages offer as paper weights, types and colours.
    bool loadAttributes(WideView path);
    bool reloadAttributes(WideView path);

    // Numbers.
    WideText formatNumber(double value, int decimals) const;
    std::string formatNumberAnsi(double value, int decimals) const;
    // Both skip what stands before the number; the count of all characters read is told on request.
    static DWORD parseUnsigned(WideView text, size_t* count = nullptr);
    static float parseDecimal(WideView text, size_t* count = nullptr);

    static WideView copyFieldBeforeSeparator(WideView text, WCHAR separator) {
        return text.substr(0, text.find(separator));
    }
    static WideText unescapeText(WideView text);
    void splitIntoList(WideView text, WCHAR separator, TextList& list);

    void clearCatalogue() { _catalogue.clear(); }

    // Nothing in the driver calls what follows.
    bool loadCatalogueOnly(WideView path) { return loadCatalogue(path, false); }
    bool saveFiles(WideView cataloguePath);  // catalogues are not written: false, and the files stay as they are
    bool writeCatalogue(WideView) { return false; }
    bool writeSizes(WideView) { return true; }
    bool writeAttributes(WideView) { return true; }
    WideView getSizesPath() const { return _sizesPath; }
    static WideText makeDefinitionPath(WideView path);  // the same for a path with any extension, or none
    void setCatalogueTitle(WideView title) { _title = title; }
    WideView getDefaultMediumName() const { return _defaultMedium; }
    LONG getMediumColourIndex(LONG index) const { return _medium(index).colourIndex; }
    void getMediumWeightInto(LONG index, DWORD& weight) const { weight = getMediumWeight(index); }
    bool selectMedium(LONG index);
    bool selectMediumByName(WideView name);
    bool updateMedium(WideView name, LONG sizeNumber, const MediumProperties& properties) {
        return storeMedium(false, name, sizeNumber, properties);
    }
    bool addMediumBySize(WideView name, float width, float height, const MediumProperties& properties);
    bool updateMediumBySize(WideView name, float width, float height, const MediumProperties& properties);
    // Takes over the chosen fields of the source, and always what it says about collating and punching.
    bool renameMedium(WideView oldName, const CatalogueMediumEntry& source,
                      const std::array<bool, kRenameFields>& take);
    bool deleteMedium(LONG index);
    void setMediumPunchable(LONG index, DWORD punchable);
    void setMediumPunchableByName(WideView name, DWORD punchable) { setMediumPunchable(findMedium(name), punchable); }
    void setMediumPrecollated(LONG index, DWORD precollated);
    void setMediumPrecollatedByName(WideView name, DWORD precollated) {
        setMediumPrecollated(findMedium(name), precollated);
    }
    bool getSizeEntryInfo(LONG index, CatalogueListEntry& entry);  // as getSizeEntry, with a status
    bool getSizeValues(LONG index, double& width, double& height, double& widthPoints, double& heightPoints,
                       DWORD& unit);
    LONG findSizeByDimensions(float width, float height) const;  // the number, -1 for none
    bool hasSize(float width, float height) const { return findSizeByDimensions(width, height) >= 0; }
    bool addSize(float width, float height, DWORD unit, WideView name);
    bool deleteSize(LONG index);
    bool renumberSizeIndices(LONG number);
    const TextList& getAttributeList(int list) const;
    // 0, or -1 out of range.
    LONG getPaperWeight(LONG index, WideView& text) const { return _attributeText(kPaperWeights, index, text); }
    LONG getPaperType(LONG index, WideView& text) const { return _attributeText(kPaperTypes, index, text); }
    LONG getPaperColour(LONG index, WideView& text) const { return _attributeText(kPaperColours, index, text); }
    bool addAttributeText(int list, WideView text);
    bool removeAttributeText(int list, WideView text);
    static LONG inchesToPoints(float inches) { return static_cast<LONG>(inchesToPointsExact(inches)); }
    LONG millimetresToPoints(float millimetres) const {
        return static_cast<LONG>(millimetresToPointsExact(millimetres));
    }
    static float inchesToPointsExact(float inches) { return inches * 72; }
    float millimetresToPointsExact(float millimetres) const;
    static float snapToStandardSize(float points);
    void setSnapToStandardSizes(bool snap) { _snap = snap; }  // when millimetres become points
    void setDecimalSeparator(char separator) { _decimalSeparator = separator; }
    static void parseDecimals(WideView text, float& first, float& second);
    // Media that are set aside while only others are offered. A position is the one in the catalogue file.
    void setAsideMediaBySides(DWORD sides);
    void restoreMediaBySides(DWORD sides);
    LONG findSetAsideMedium(WideView name) const;
    bool getSetAsideMedium(LONG index, CatalogueMediumEntry& entry) const;
    LONG getMediumPositionByName(WideView name) const;
    WideView getMediumNameByPosition(LONG position) const;
    bool getMediumEntryByPosition(LONG position, CatalogueMediumEntry& entry) const;
    LONG findNearestMedium(const CatalogueMediumEntry& entry) const;
    bool moveMedium(LONG index, int direction);  // 1 towards the start, 2 towards the end
    bool moveMediumByName(WideView name, int direction) { return moveMedium(findMedium(name), direction); }

  private:
    using SizeList = std::vector<CatalogueListEntry>;

    bool _fail(Status status);
    static LONG _indexOfName(const TextList& names, WideView name);
    bool _has(LONG index) const { return index >= 0 && index < getMediaCount(); }
    const CatalogueMediumEntry& _medium(LONG index) const;
    bool _hasSize(LONG index) const { return index >= 0 && index < getSizeCount(); }
    float _millimetres(const CatalogueMediumEntry& medium, float value) const;
    void _readTitle(WideView line);
    void _readMedium(WideView line);
    bool _readName(WideView field, WideField& name);
    bool _readSizes(WideView path, SizeList& sizes);
    WideText _sizeText(float width, float height) const;
    LONG _attributeText(int list, LONG index, WideView& text) const;

    WideField _title{64};
    WideField _cataloguePath{1024};
    WideField _sizesPath{1024};
    WideField _defaultMedium{31};
    LONG _current = 0;
    LONG _status = 0;
    std::vector<CatalogueMediumEntry> _catalogue;
    std::vector<CatalogueMediumEntry> _setAside;
    SizeList _sizes;
    TextList _colours;
    TextList _types;
    std::array<TextList, 3> _attributes;  // by list number, from 1
    DWORD _option = 1;
    bool _snap = false;  // millimetre sizes become the standard size next to them
    char _decimalSeparator = '.';
};
