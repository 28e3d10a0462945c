#include "ui/framework/facade/working_folders.h"

#include <memory>

#include "config/store/printer_access.h"
#include "config/store/settings_file.h"
#include "pal/file_status.h"

namespace {

constexpr const WCHAR* kSeparator = TEXT("\\");

// Up to its last separator and with it. A path without one after its first character stays whole.
WideText FolderOf(WideView path) {
    const LONG separator = UiLastIndexOf(path, kSeparator);
    return separator > 0 ? UiCopySubstring(path, 0, separator) : WideText(path);
}

// Both with a final backslash. The root of a drive is its own parent.
WideText ParentOf(WideView folder) {
    const WideView beforeLast = folder.substr(0, folder.rfind('\\'));
    return UiLastIndexOf(beforeLast, kSeparator) > 0 ? FolderOf(beforeLast) : WideText(folder);
}

// Printers and shares may have names that no folder can have, and a server may answer any name. Windows drops blanks
// and full stops at the end of a new folder's name, but not in the middle of a path.
WideText FolderNameOf(WideView name) {
    WideText folder = SanitizeFileName(name);
    folder.erase(folder.find_last_not_of(TEXT(". ")) + 1);
    return folder.empty() ? TEXT("_") : folder;
}

WideText MakeSubfolder(const WideText& parent, const WideText& name) {
    const WideText folder = parent + name;
    UiCreateOpenFolder(folder);
    return folder + kSeparator;
}

WideText MakeSharedFolder(const WorkingFolderNames& names) {
    WCHAR common[MAX_PATH] = {};
    if (!SHGetSpecialFolderPathW(nullptr, common, CSIDL_COMMON_APPDATA, TRUE) || !*common) return {};
    WideText folder = WideText(common) + kSeparator;
    for (const WideText& name : {names.company, names.product, FolderNameOf(names.share)})
        folder = MakeSubfolder(folder, name);
    return folder;
}

void CopyAccessList(const WideText& from, const WideText& to) {
    constexpr DWORD kLargestDescriptor = 65576;  // a list has at most 64 KB
    const auto descriptor = std::make_unique_for_overwrite<BYTE[]>(kLargestDescriptor);
    DWORD needed = 0;
    if (GetFileSecurityW(from.c_str(), DACL_SECURITY_INFORMATION, descriptor.get(), kLargestDescriptor, &needed))
        SetFileSecurityW(to.c_str(), DACL_SECURITY_INFORMATION, descriptor.get());
}

void CreateFolderForEveryone(const WideText& folder) {
    SECURITY_DESCRIPTOR descriptor;
    SECURITY_ATTRIBUTES attributes = {sizeof attributes, &descriptor, FALSE};
    const bool described = InitializeSecurityDescriptor(&descriptor, SECURITY_DESCRIPTOR_REVISION) &&
                           SetSecurityDescriptorDacl(&descriptor, TRUE, nullptr, FALSE);
    CreateDirectoryW(folder.c_str(), described ? &attributes : nullptr);
}

bool IsFile(const WideText& path) {
    const DWORD attributes = GetFileAttributesW(path.c_str());
    return attributes != INVALID_FILE_ATTRIBUTES && !(attributes & FILE_ATTRIBUTE_DIRECTORY);
}

}  // namespace

std::optional<PrinterFolders> UiMakePrinterFolders(HANDLE printer) {
    const WideText driverIni = FindDriverIni(printer);
    const auto information = GetPrinterInfo2(printer);
    if (driverIni.empty() || !information) return std::nullopt;

    const WideView printerName = ViewOf(information->pPrinterName);
    const WideView shareName = ViewOf(information->pShareName);
    const bool isRemote = UiFirstIndexOf(printerName, TEXT("\\\\")) >= 0;
    const bool isSharedHere = !isRemote && (information->Attributes & PRINTER_ATTRIBUTE_SHARED) && !shareName.empty();
    const WideView remoteName = shareName.empty() ? FileNameOf(printerName) : shareName;
    const WorkingFolderNames names = {.company = ReadBrandingText(driverIni, TEXT("CompanyName"), 31),
                                      .product = ReadBrandingText(driverIni, TEXT("ShortName"), 63),
                                      .printer = WideText(isRemote ? remoteName : printerName),
                                      .share = WideText(isSharedHere ? shareName : WideView()),
                                      .isShared = isRemote || isSharedHere};
    const WorkingFolders made = UiMakeWorkingFolders(names);

    PrinterFolders folders = {driverIni, FolderOf(driverIni), made.working + kSeparator, made.shared};
    if (isSharedHere) folders.working = MakeSubfolder(made.user + kSeparator, FolderNameOf(shareName));
    if (isRemote) {
        // The server shares its folder of the company under the company's name.
        folders.shared = FolderOf(printerName) + names.company + kSeparator + names.product + kSeparator +
                         FolderNameOf(remoteName) + kSeparator;
        folders.source = folders.shared;
    }
    return folders;
}

SettingsFilePaths PrinterSettingsFilePath(const PrinterFolders& folders, bool isPcl) {
    const WideText own = folders.working + SettingsFileName(isPcl);
    return {.own = own, .initial = folders.shared.empty() ? own : folders.shared + SettingsFileName(isPcl)};
}

const WCHAR* SettingsFileName(bool isPcl) { return isPcl ? TEXT("PCLSetting.dsf") : TEXT("PSSetting.dsf"); }

WideText TemporaryFolder() {
    WCHAR folder[MAX_PATH + 1] = {};
    const DWORD length = GetTempPathW(MAX_PATH + 1, folder);
    return length <= MAX_PATH ? WideText(folder, length) : WideText();
}

WideText TemporaryFilePath(WideView name) {
    const WideText folder = TemporaryFolder();
    return folder.empty() || name.empty() ? WideText() : folder + WideText(name);
}

WideText SavedTicketPath(const DriverDevmode& settings, const PrinterFolders& folders) {
    const WideView name = SavedTicketName(FieldText(settings.priv.extension.zuTicketLocation));
    return name.starts_with(kDefaultsTicket) ? folders.working + WideText(name) : TemporaryFilePath(name);
}

WorkingFolders UiMakeWorkingFolders(const WorkingFolderNames& names) {
    WorkingFolders folders;
    if (const WideText temporary = TemporaryFolder(); temporary.empty()) {
        folders.user = TEXT("c:");
    } else {
        folders.user = MakeSubfolder(ParentOf(temporary), names.company) + names.product;
        UiCreateOpenFolder(folders.user);
        folders.working = folders.user + kSeparator;
        if (names.share.empty() && !names.printer.empty()) {
            folders.working += FolderNameOf(names.printer);
            UiCreateOpenFolder(folders.working);
        }
    }
    if (names.isShared && !names.share.empty()) folders.shared = MakeSharedFolder(names);
    return folders;
}

void UiCreateOpenFolder(const WideText& folder) {
    if (!FileExists(folder)) CreateFolderForEveryone(folder);
    CopyAccessList(TemporaryFolder(), folder);
}

// The copy gets its name when it is complete: another job of the printer may be reading the file at any moment, and
// half a catalogue would never be copied again.
bool UiCopyDataFile(const WideText& destinationFolder, const WideText& sourceFolder, const WideText& name,
                    const DataFileCopy& how) {
    const WideText source = sourceFolder + name;
    const WideText destination =
        destinationFolder + (how.extension.empty() ? name : WithoutCatalogueExtension(name).append(how.extension));
    if ((!how.overwrite && FileExists(destination)) || !IsFile(source)) return false;

    WCHAR copy[MAX_PATH];
    if (!GetTempFileNameW(destinationFolder.c_str(), TEXT("qir"), 0, copy)) return false;
    if (CopyFileW(source.c_str(), copy, FALSE)) {
        if (how.writable) ClearReadOnlyAttribute(copy);
        if (how.overwrite) ClearReadOnlyAttribute(destination);
        if (MoveFileExW(copy, destination.c_str(), how.overwrite ? MOVEFILE_REPLACE_EXISTING : 0)) {
            CopyAccessList(source, destination);
            return true;
        }
    }
    ClearReadOnlyAttribute(copy);
    DeleteFileW(copy);
    return false;
}

WideText WithoutCatalogueExtension(WideView name) {
    const LONG extension = UiFirstIndexOf(name, TEXT(".pcf"));
    return extension > 0 ? UiCopySubstring(name, 0, extension - 1) : WideText(name);
}

WideText UiCopySubstring(WideView text, LONG first, LONG last) {
    if (last >= 0) text = text.substr(0, static_cast<size_t>(last) + 1);
    return first >= 0 && static_cast<size_t>(first) < text.size() ? WideText(text.substr(first)) : WideText();
}
