/*
 * Builds, snapshots and destroys the state behind one open property sheet. SheetCreateContext
 * stores the printer handle, configuration and settings first, because the later steps read them
 * from the context and add their share: system data, cursors, lists, files. The order counts where
 * a new user's configuration replaces the one passed in, since resources, lists and settings have
 * to come from the one that stays. SheetKeepAsApplied copies the settings as the state last
 * applied.
 */
#include "ui/framework/context/sheet_context.h"

#include <new>

#include "config/config_color.h"
#include "config/config_fonts.h"
#include "config/config_papers.h"
#include "config/config_texts.h"
#include "config/config_watermarks.h"
#include "config/settings_lists.h"
#include "config/store/printer_access.h"
#include "config/store/settings_file.h"
#include "driver/install/installation.h"
#include "pal/module.h"

namespace {

constexpr const WCHAR* kOverlayLibrary = TEXT("qirovl.dll");
constexpr DWORD kLongestUserStoreName = 520;  // bytes

void LoadCodecs(SheetContext& sheet) {
    const ActivationScope scope;
    sheet.hCodecs.reset(LoadLibraryW(TEXT("WindowsCodecs.dll")));
    if (!sheet.hCodecs) return;
    sheet.pfnConvertBitmapSource = GetProcAddress(sheet.hCodecs.get(), "WICConvertBitmapSource");
    // The library is released again without the function, so testing either field answers for
    // both.
    if (!sheet.pfnConvertBitmapSource) sheet.hCodecs.reset();
}

void ReadComputer(SheetContext& sheet) {
    sheet.osVersion.dwOSVersionInfoSize = sizeof sheet.osVersion;
    GetVersionExW(&sheet.osVersion);
    LoadCodecs(sheet);
    // The result is reduced to a yes or no; the name itself is not kept.
    sheet.useUserStore = static_cast<bool>(PrinterDataReadShared(sheet.hPrinter, TEXT("UVM"), kLongestUserStoreName));
    sheet.userFolder = GetUserPrinterFolder(sheet.hPrinter);
    WCHAR name[16];
    // The tick count becomes eight hex digits: 74565 gives \00012345.BMP, 13 characters that fit
    // the 16 with their terminator.
    StringCchPrintfW(name, std::size(name), TEXT("\\%08lX.BMP"), GetTickCount());
    sheet.previewBitmapPath = sheet.userFolder + name;
}

void LoadCursors(SheetContext& sheet) {
    sheet.handCursor = LoadCursorW(nullptr, IDC_HAND);
    if (!sheet.handCursor) sheet.handCursor = LoadCursorW(nullptr, IDC_SIZEWE);
    sheet.helpCursor = LoadCursorW(nullptr, IDC_HELP);
    sheet.infoIcon = LoadIconW(nullptr, IDI_INFORMATION);
}

void ProvideNewUser(SheetContext& sheet) {
    if (!ProvideNewUser(*sheet.config, *sheet.devmode)) return;
    // If creating the newer configuration fails, the sheet keeps the one it has.
    if (OwnedConfiguration newer{ConfigCreate(sheet.hPrinter, ConfigModeSheets)}) sheet.config = std::move(newer);
}

void ReadLists(SheetContext& sheet) {
    const PrinterConfiguration& configuration = *sheet.config;
    const auto watermarks = ConfigGetWatermarks(configuration);
    // Inserting at the front keeps the empty record last: three stored watermarks make a list of
    // four, with index 3 for a new one.
    sheet.watermarks.insert(sheet.watermarks.begin(), watermarks.begin(), watermarks.end());
    sheet.overlays = configuration.overlays;
    const StoredValue substitutions = ConfigReadFontSubstitutions(configuration);
    sheet.fontSubstitutions = substitutions.list();
    sheet.fontSubstitutionsUnread = substitutions.unreadable;
    if (const DeviceContext display{CreateDCW(TEXT("DISPLAY"), nullptr, nullptr, nullptr)})
        sheet.screenFonts = SheetEnumScreenFonts(display.get());
    for (LONG option = 0; option < ConfigGetColorCorrectionOptionCount(configuration); ++option)
        sheet.colorCorrectionKinds |= ConfigGetColorCorrectionOptionKind(configuration, option);
}

void ReadSettings(SheetContext& sheet) {
    sheet.customSizeWithDefault = ConfigIsCustomSizeWithDefault(*sheet.config, sheet.devmode->pub.dmPaperSize);
    sheet.screenFile = SettingsReadScreen(sheet.hPrinter);
    sheet.profileFile = SettingsReadProfile(sheet.hPrinter);
    // This comes last because it copies the two file names read above.
    SheetKeepAsApplied(sheet);
}

void ReadDriverFiles(SheetContext& sheet) {
    const DriverFiles files(sheet.hPrinter);
    sheet.renderLibraryPath = files.find(kRenderLibraryValue, kRenderLibrarySuffix);
    sheet.overlayLibraryPath = ToAnsi(files.find(TEXT("OverlayZqm"), kOverlayLibrary));
    const WideText driverIni = files.ini();
    if (driverIni.empty()) return;
    const SettingsSection driver(driverIni, TEXT("PrinterDriver"));
    sheet.allowExtra = driver.number(TEXT("AllowExtra")) != 0;
    sheet.allowEditDevmode = driver.number(TEXT("AllowEditDEVMODE")) != 0;
}

}  // namespace

SheetContext* SheetCreateContext(const SharedConfiguration& configuration, DriverDevmode& settings) try {
    OwnedSheetContext sheet(new SheetContext);
    sheet->hPrinter = configuration->printer;
    sheet->config = configuration;
    sheet->devmode = &settings;
    ReadComputer(*sheet);
    ProvideNewUser(*sheet);
    // The configuration owns this module, so the handle is fetched after ProvideNewUser may have
    // replaced it.
    sheet->hResources = ConfigGetResourceModule(*sheet->config);
    LoadCursors(*sheet);
    ReadLists(*sheet);
    ReadSettings(*sheet);
    ReadDriverFiles(*sheet);
    // An allocation that fails earlier unwinds through OwnedSheetContext, which destroys the
    // half-filled context before null is returned.
    return sheet.release();
} catch (const std::bad_alloc&) {
    return nullptr;
}

// Each sheet has another name for its preview bitmap, so no later one would replace the file.
void SheetDestroyContext(SheetContext* context) {
    // The path is part of the context, so the file goes before the delete.
    if (context && !context->previewBitmapPath.empty()) DeleteFileW(context->previewBitmapPath.c_str());
    delete context;
}

void SheetKeepAsApplied(SheetContext& sheet) {
    sheet.savedDevmode = *sheet.devmode;
    sheet.savedScreenFile = sheet.screenFile;
    sheet.savedProfileFile = sheet.profileFile;
}
