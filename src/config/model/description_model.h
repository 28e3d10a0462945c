// What a printer's description says, in memory: features with their options, installable options, constraints, texts.
//
// The description names things and refers to them by name; the model keeps the names and resolves them when it is
// asked, always exactly. Texts live as long as the model. An attribute that the description does not give is null.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "pal/containers.h"
#include "pal/text.h"

using ModelText = const WCHAR*;  // null-terminated, owned by the model

// How much of the printer a configuration loads. The numbers are shared with the callers that pass them on.
enum ConfigMode : DWORD {
    ConfigModePrinterEvents = 1,    // printer events, upgrade: also fonts and device fonts of the description
    ConfigModeCapabilities = 2,     // capabilities, document events, validation, print tickets
    ConfigModeConversion = 3,       // merge and conversion: no user-interface texts
    ConfigModeSheets = 4,           // property sheets: also bitmaps and user-interface switches
    ConfigModeJob = 5,              // job start
    ConfigModeDescriptionOnly = 6,  // the description alone, without a printer
};

// Texts of one model, side by side in large blocks that never grow.
class TextArena {
  public:
    ModelText keep(WideView text);

  private:
    std::vector<WideText> _blocks;
};

// A bitmap of the description: the bytes of a BMP file as they came, its header unchecked.
struct DescriptionBitmap {
    std::vector<BYTE> bytes;
    std::optional<COLORREF> transparent;
};

// Lengths in 0.01 mm.
struct Margins {
    DWORD left = 0, top = 0, right = 0, bottom = 0;
};

struct ColorCorrectionPresetRecord {
    ModelText objectFeature = nullptr;  // name of an ObjectColorCorrection feature
    ModelText objectSetting = nullptr;  // one of its options
};

struct OptionRecord {
    ModelText name = nullptr;
    ModelText keyword = nullptr;  // ClassifyingID: "iso_a4_210x297mm", "auto-select", "memory_128MB"
    ModelText stringId = nullptr;
    ModelText parameterId = nullptr;
    ModelText parameterValue = nullptr;
    ModelText customCommand = nullptr;
    std::vector<ModelText> pjlCommands;
    std::vector<ModelText> zqmData;
    ModelText printTicketOptionName = nullptr;
    bool variable = false;  // a value in a range, not a choice
    bool offered = false;   // by the base unit or an installed unit

    // MediaSize: lengths in 0.01 mm
    struct {
        SHORT paperId = 0;  // DEVMODE paper code
        SHORT pclCode = 0;  // -1 for none
        DWORD width = 0, height = 0;
        bool metric = false;
        bool envelope = false;
        Margins margins, landscapeMargins;
        bool customSizeRecord = false;
        ModelText defaultMediaSize = nullptr;  // the standard size that a custom-size record stands for
    } paper;

    // MediaInputTrayCheck: limits of custom sizes, in 0.01 mm
    struct {
        WORD binId = 0;  // DEVMODE bin code
        DWORD minimumWidth = 0, minimumHeight = 0, maximumWidth = 0, maximumHeight = 0;
    } tray;

    // RAM, in megabytes
    struct {
        LONG size = 0;
        LONG available = 0;
    } memory;

    // PrinterResolution, in dots per inch
    struct {
        LONG horizontal = 0, vertical = 0, windows = 0;
    } resolution;

    LONG rgbColorCount = 0;  // Color: one for monochrome, more for a colour mode

    // Options made from a variable value or a variable text
    struct {
        LONG minimum = 0, step = 0, maximum = 0, maximumLength = 0;
    } range;

    std::vector<ColorCorrectionPresetRecord> presets;  // ColorCorrection

    // ObjectColorCorrection: the option's bytes inside the model's colour-correction commands
    struct {
        DWORD offset = 0, length = 0;
    } command;
};

struct FeatureRecord {
    ModelText name = nullptr;  // "MediaSize", "MediaInputTrayCheck", "RAM"
    ModelText stringId = nullptr;
    ModelText helpStringId = nullptr;
    ModelText appearance = nullptr;
    ModelText defaultSetting = nullptr;
    ModelText printTicketFeatureName = nullptr;
    std::vector<OptionRecord> options;
    bool shown = false;  // named by the base unit or an installed unit

    ModelText pjlVariable = nullptr;  // DeviceCollation
    struct {
        bool backRotate = false, backReverseOrder = false, bothReverseOrder = false;
        ModelText backSource = nullptr;  // names a tray
    } manualDuplex;
    ModelText object = nullptr;  // ObjectColorCorrection: "Text", "Image", "Graphics" or "General"
};

struct InstallableOptionRecord {
    ModelText name = nullptr;
    ModelText stringId = nullptr;
    bool installed = false;
    bool attachable = false;  // it could be installed now
    std::vector<ModelText> corequisites;
    std::vector<ModelText> parentConnectors;
    bool hardDisk = false, duplexUnit = false, inputBinUnit = false, outputBinUnit = false;
    std::vector<ModelText> inputBinNames;
    std::vector<ModelText> outputBinNames;
};

struct ConnectorRecord {
    ModelText name = nullptr;
    bool present = false;
    bool occupied = false;
};

struct ConditionRecord {
    ModelText feature = nullptr;
    ModelText setting = nullptr;
    enum Operator : DWORD { none = 0, equal = 1, notEqual = 2 } comparison = none;
};

struct ActionRecord {
    ModelText feature = nullptr;
    ModelText setting = nullptr;
    DWORD appearance = 0;  // 1 when the feature is to be greyed or hidden
};

// The button of a constraint's message. A button without a text of its own is there all the same; callers see it as
// the address value 1, which is no text.
inline const ModelText kButtonWithoutText = reinterpret_cast<ModelText>(1);

struct ConstraintRecord {
    std::vector<ConditionRecord> conditions;
    ModelText okMessage = nullptr;      // StringID, kButtonWithoutText or null
    ModelText cancelMessage = nullptr;  // likewise
    ModelText message = nullptr;        // StringID
    std::vector<ActionRecord> actions;
};

struct UiStringRecord {
    ModelText key = nullptr;
    ModelText text = nullptr;
};

struct DeviceFontRecord {
    ModelText name = nullptr;
    DWORD characterSet = 0;  // 0, 2 for symbols, 128 for shift-jis
};

// A run of neighbouring features of one kind.
struct FeatureRun {
    LONG first = 0;
    LONG count = 0;
};

struct DescriptionModel {
    TextArena texts;

    // The description and the device
    ModelText fileVersion = nullptr;
    std::vector<ModelText> aboutStatements;
    DescriptionBitmap logo, aboutLogo, device;
    ModelText webSite = nullptr;
    ModelText manufacturer = nullptr;
    ModelText productName = nullptr;
    ModelText modelName = nullptr;  // StringID
    ModelText printerNamespaceUri = nullptr;
    ModelText printerNamespacePrefix = nullptr;
    std::vector<ModelText> deviceIds;
    bool edgeToEdge = false;
    LONG engineSpeed = 0;  // pages per minute

    // Output language
    ModelText outputLanguage = nullptr;  // "application/postscript", "application/vnd.hp-PCL6", "image/tiff"
    ModelText outputLanguageLevel = nullptr;
    std::vector<ModelText> languageFeatures;  // switches such as "PS-NoPJL"
    std::vector<ModelText> userInterfaceFeatures;

    // Features
    std::vector<FeatureRecord> features;
    LONG maximumCopies = 0;
    LONG maximumSignaturePages = 0;
    FeatureRun genericFeatures;
    FeatureRun objectColorCorrections;
    LONG textObjects = 0, imageObjects = 0, graphicsObjects = 0, generalObjects = 0;
    std::vector<BYTE> colorCorrectionCommands;

    // Fonts
    std::vector<DeviceFontRecord> deviceFonts;
    std::vector<BYTE> deviceFontMetrics;
    LONG defaultFontSize = 0;
    ModelText fixedFont = nullptr;
    ModelText proportionalFont = nullptr;
    LONG fontSubstitutionCount = 0;
    WideText fontSubstitutions;  // system font NUL device font NUL ... NUL

    DWORD baseMemory = 0;

    // Units and rules
    std::vector<ConnectorRecord> connectors;
    std::vector<InstallableOptionRecord> installableOptions;
    std::vector<ConstraintRecord> constraints;

    std::vector<UiStringRecord> strings;
};
