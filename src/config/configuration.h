// What one printer can do for the current user: its description with the installed options, and the lists of paper
// sizes, watermarks, overlays and fonts that belong to the printer. Every other part of the driver asks it.
//
// A configuration is built for one call and used by one thread at a time.
#pragma once

#include <memory>
#include <vector>

#include "config/model/description_model.h"
#include "config/overlay_files.h"
#include "config/store/printer_data_store.h"
#include "config/store/resources.h"
#include "config/watermark_record.h"

// A paper size of the user or of the spooler's forms. Also the order in which the settings file holds its values.
struct CustomSizeEntry {
    DWORD width;   // 0.01 mm
    DWORD length;  // 0.01 mm
    DWORD metric;  // defined in millimetres
    WCHAR name[64];

    bool operator==(const CustomSizeEntry&) const = default;
};

// A custom size as the rest of the driver sees it: a paper with an id and a name in print tickets.
struct CustomPaperRecord {
    DWORD width;   // 0.01 mm
    DWORD height;  // 0.01 mm
    bool metric;
    WORD paperId;  // kFirstCustomPaperId plus the position in the list
    LONG pclCode;  // always -1
    WCHAR parameter[64];
    WCHAR displayName[128];
    WCHAR namespaceUri[160];
    WCHAR printSchemaName[80];
};

constexpr WORD kFirstCustomPaperId = 448;

struct PrinterConfiguration {
    ConfigMode mode = ConfigModeDescriptionOnly;
    HANDLE printer = nullptr;  // borrowed
    WCHAR descriptionPath[MAX_PATH] = {};
    DescriptionModel model;
    std::unique_ptr<LocalizedResources> resources;  // none in ConfigModeDescriptionOnly
    bool xpsPipeline = false;
    bool mxdwConfig = false;  // the driver INI asks for the XPS document writer's configuration

    WideText installableOptions;  // as read from printer data, or as last saved: "name=1" NUL ... NUL
    DWORD memorySize = 0;         // megabytes
    LONG ramOption = 0;

    std::vector<CustomSizeEntry> userSizes;
    std::vector<CustomSizeEntry> savedUserSizes;  // as last read or saved
    std::vector<CustomSizeEntry> formSizes;
    std::vector<CustomPaperRecord> customPapers;  // both, user sizes first

    std::vector<WatermarkRecord> watermarks;
    WCHAR workingFolder[MAX_PATH] = {};
    std::vector<OverlayFileEntry> overlays;
    std::vector<DeviceFontEntry> deviceFonts;

    // What could not be read. The configuration answers as if it were absent, and refuses to save it.
    struct {
        bool equipment = false;  // the installed options, the memory, or which description they belong to
        bool userSizes = false;
        bool formSizes = false;
        bool watermarks = false;
    } unread;
};

// Null when the printer's description cannot be read. The caller releases what it gets.
PrinterConfiguration* ConfigCreate(HANDLE printer, ConfigMode mode);
void ConfigRelease(PrinterConfiguration* configuration);

struct ConfigurationReleaser {
    void operator()(PrinterConfiguration* configuration) const { ConfigRelease(configuration); }
};
using OwnedConfiguration = std::unique_ptr<PrinterConfiguration, ConfigurationReleaser>;
using SharedConfiguration = std::shared_ptr<PrinterConfiguration>;  // a job or a sheet and what it starts

// The same for a configuration that has its place already. The description is the printer's own unless a path is given.
// False when it cannot be read: the configuration is empty then, and answers like a printer that can do nothing.
bool ConfigConstruct(PrinterConfiguration& configuration, HANDLE printer, ConfigMode mode,
                     const WCHAR* descriptionPath = nullptr);
void ConfigDestruct(PrinterConfiguration& configuration);  // leaves it empty

// Reads anew what other programs may have changed: the user's paper sizes, the spooler's forms, watermarks, overlays.
void ConfigReloadUserLists(PrinterConfiguration& configuration);
void ConfigReloadWatermarks(PrinterConfiguration& configuration);  // these alone: papers keep their ids
// Reads the description anew, as much of it as the mode takes. When that fails, nothing changes.
void ConfigReloadForMode(PrinterConfiguration& configuration, ConfigMode mode);
inline void ConfigSetMode(PrinterConfiguration& configuration, ConfigMode mode) {
    ConfigReloadForMode(configuration, mode);
}
bool ConfigReloadModel(PrinterConfiguration& configuration, const WideText& installableOptions, ConfigMode mode);

// After a change of the user's sizes or of the forms. Papers after the change get another id.
void ConfigBuildCustomPaperList(PrinterConfiguration& configuration);
void ConfigLoadOverlayList(PrinterConfiguration& configuration);

WideText ConfigFindDescriptionFile(HANDLE printer);  // empty when the driver has none
// Where else a description may lie. So far there is no such place.
inline WideText ConfigFindDescriptionFileFallback() { return {}; }
WideText ConfigGetDescriptionPath(const PrinterConfiguration& configuration);
WideText ConfigGetDescriptionFileVersion(const PrinterConfiguration& configuration);
WideText ConfigGetPrivateNamespace(const PrinterConfiguration& configuration);  // of the printer, in print tickets
bool ConfigIsXpsPipeline(const PrinterConfiguration& configuration);
DWORD ConfigGetMemorySize(const PrinterConfiguration& configuration);  // megabytes

// Settings files and print tickets may name any file. Only one in the user's printer folder is the driver's to delete.
bool ConfigIsOwnFile(const PrinterConfiguration& configuration, WideView path);

// What the user reads for a name of the description: a bare keyword becomes the driver's own text for it. With an id,
// a name that the description lacks becomes that text of the driver.
struct DisplayName;
WideText ConfigGetDisplayText(const PrinterConfiguration& configuration, const DisplayName& name, DWORD textId = 0);
