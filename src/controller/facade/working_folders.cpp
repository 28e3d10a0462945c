#include "controller/facade/working_folders.h"

#include <memory>

#include "config/store/printer_access.h"
#include "config/store/settings_file.h"
#include "engine/base/TKV_SharedFile.h"
#include "pal/file_status.h"
#include "pal/file_waits.h"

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

// Null when it cannot be read.
std::unique_ptr<BYTE[]> ReadAccessList(const WideText& path) {
    constexpr DWORD kLargestDescriptor = 65576;  // a list has at most 64 KB
    auto descriptor = std::make_unique_for_overwrite<BYTE[]>(kLargestDescriptor);
    DWORD needed = 0;
    if (!GetFileSecurityW(path.c_str(), DACL_SECURITY_INFORMATION, descriptor.get(), kLargestDescriptor, &needed))
        return nullptr;
    return descriptor;
}

// Null also for a list that restricts nobody.
PACL ListIn(PSECURITY_DESCRIPTOR descriptor) {
    BOOL isPresent = FALSE, isDefault = FALSE;
    PACL list = nullptr;
    const bool isRead = descriptor && GetSecurityDescriptorDacl(descriptor, &isPresent, &list, &isDefault);
    return isRead && isPresent ? list : nullptr;
}

// Users of a shared printer own what they have saved for all. Whoever may change the printer may replace it, too.
void AdmitPrinterManagers(const WideText& folder, PSECURITY_DESCRIPTOR printer) {
    const auto inherited = ReadAccessList(folder);
    LocalBlock<EXPLICIT_ACCESS_W> entries;
    ULONG count = 0;
    if (!ListIn(printer) || !ListIn(inherited.get())) return;
    if (GetExplicitEntriesFromAclW(ListIn(printer), &count, entries.out()) != ERROR_SUCCESS) return;

    std::vector<EXPLICIT_ACCESS_W> managers(entries.get(), entries.get() + count);
    std::erase_if(managers, [](const EXPLICIT_ACCESS_W& entry) {
        return entry.grfAccessMode != GRANT_ACCESS || !(entry.grfAccessPermissions & PRINTER_ACCESS_ADMINISTER);
    });
    for (EXPLICIT_ACCESS_W& manager : managers) {
        manager.grfAccessPermissions = GENERIC_ALL;
        manager.grfInheritance = SUB_CONTAINERS_AND_OBJECTS_INHERIT;
    }
    LocalBlock<ACL> list;
    SECURITY_DESCRIPTOR descriptor;
    if (SetEntriesInAclW(static_cast<ULONG>(managers.size()), managers.data(), ListIn(inherited.get()), list.out()) ==
            ERROR_SUCCESS &&
        InitializeSecurityDescriptor(&descriptor, SECURITY_DESCRIPTOR_REVISION) &&
        SetSecurityDescriptorDacl(&descriptor, TRUE, list.get(), FALSE))
        SetFileSecurityW(folder.c_str(), DACL_SECURITY_INFORMATION, &descriptor);
}

// The folders keep what they inherit: each user may read everything there, and change what is their own.
WideText MakeSharedFolder(const WorkingFolderNames& names) {
    WCHAR common[MAX_PATH] = {};
    if (!SHGetSpecialFolderPathW(nullptr, common, CSIDL_COMMON_APPDATA, TRUE) || !*common) return {};
    WideText folder = common;
    bool isNew = false;
    for (const WideText& name : {names.company, names.product, FolderNameOf(names.share)}) {
        folder += kSeparator + name;
        isNew = CreateDirectoryW(folder.c_str(), nullptr);
    }
    if (isNew) AdmitPrinterManagers(folder, names.printerAccess);
    return folder + kSeparator;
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

void CopyFiles(const WideText& folder, const WideText& source, WideView pattern) {
    WIN32_FIND_DATAW file;
    const FindHandle search(FindFirstFileW((source + WideText(pattern)).c_str(), &file));
    for (BOOL found = search ? TRUE : FALSE; found; found = FindNextFileW(search.get(), &file))
        UiCopyDataFile(folder, source, file.cFileName);
}

// Earlier versions named a connection's folder after its share alone. The DEVMODE goes on naming the tickets there. A
// local printer with this name had the same list of templates, but the choice of a catalogue may be its own.
void TakeOverConnectionFiles(const WideText& folder, const WideText& former, WideView share) {
    CopyFiles(folder, former, WideText(kDefaultsTicket) + TEXT("*"));
    UiCopyDataFile(folder, former, kTemplateListName);
    if (!OpenPrinterByName(share)) CopyFiles(folder, former, TEXT("*UserDefinedPath"));
}

}  // namespace

std::optional<PrinterFolders> UiMakePrinterFolders(HANDLE printer) {
    const WideText driverIni = FindDriverIni(printer);
    const auto information = GetPrinterInfo2(printer);
    if (driverIni.empty() || !information) return std::nullopt;
    if (!OpenSharedFile(driverIni)) {  // Windows would take it for an empty one
        if (FileIsMissing(driverIni)) TellUnreadFile(driverIni);
        return std::nullopt;
    }

    const WideView printerName = ViewOf(information->pPrinterName);
    const WideView shareName = ViewOf(information->pShareName);
    const WideText company = ReadBrandingText(driverIni, TEXT("CompanyName"), 31);
    const WideText product = ReadBrandingText(driverIni, TEXT("ShortName"), 63);
    const bool isConnection = UiFirstIndexOf(printerName, TEXT("\\\\")) >= 0;
    const WideView remoteName = shareName.empty() ? FileNameOf(printerName) : shareName;
    // The server shares its folder of the company under the company's name. Without that the printer is like one here.
    const WideText onServer =
        FolderOf(printerName) + company + kSeparator + product + kSeparator + FolderNameOf(remoteName) + kSeparator;
    const bool isRemote = isConnection && !FileIsMissing(onServer);
    const bool isSharedHere =
        !isConnection && (information->Attributes & PRINTER_ATTRIBUTE_SHARED) && !shareName.empty();
    const WorkingFolderNames names = {.company = company,
                                      .product = product,
                                      .printer = WideText(printerName),
                                      .share = WideText(isSharedHere ? shareName : WideView()),
                                      .isShared = isRemote || isSharedHere,
                                      .printerAccess = information->pSecurityDescriptor};
    const WorkingFolders made = UiMakeWorkingFolders(names);
    if (made.working.empty() && !names.isShared) return std::nullopt;

    PrinterFolders folders = {driverIni, FolderOf(driverIni), made.working + kSeparator, made.shared};
    if (isSharedHere) folders.working = MakeSubfolder(made.user + kSeparator, FolderNameOf(shareName));
    if (isRemote) folders.source = folders.shared = onServer;
    if (isConnection && made.isNew)
        TakeOverConnectionFiles(folders.working, made.user + kSeparator + FolderNameOf(remoteName) + kSeparator,
                                remoteName);
    return folders;
}

SettingsFilePaths PrinterSettingsFilePath(const PrinterFolders& folders, bool isPcl) {
    const WideText own = folders.working + SettingsFileName(isPcl);
    return {.own = own, .initial = folders.shared.empty() ? own : folders.shared + SettingsFileName(isPcl)};
}

const WCHAR* SettingsFileName(bool isPcl) { return isPcl ? TEXT("PCLSetting.dsf") : TEXT("PSSetting.dsf"); }

WideText TemporaryFilePath(WideView name) {
    const WideText folder = TemporaryFolder();
    return folder.empty() || name.empty() ? WideText() : folder + WideText(name);
}

WideText SavedTicketPath(const DriverDevmode& settings, const std::optional<PrinterFolders>& folders) {
    const WideView name = SavedTicketName(FieldText(settings.priv.extension.zuTicketLocation));
    if (!name.starts_with(kDefaultsTicket)) return TemporaryFilePath(name);
    return folders ? folders->working + WideText(name) : WideText();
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
            folders.isNew = FileIsMissing(folders.working);
            UiCreateOpenFolder(folders.working);
        }
    }
    if (names.isShared && !names.share.empty()) folders.shared = MakeSharedFolder(names);
    return folders;
}

void UiCreateOpenFolder(const WideText& folder) {
    if (!FileExists(folder)) CreateFolderForEveryone(folder);
    if (const auto list = ReadAccessList(TemporaryFolder()))
        SetFileSecurityW(folder.c_str(), DACL_SECURITY_INFORMATION, list.get());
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
    if (OnceFree([&] { return CopyFileW(source.c_str(), copy, FALSE); })) {
        if (how.writable) ClearReadOnlyAttribute(copy);
        if (how.overwrite) ClearReadOnlyAttribute(destination);
        const DWORD flags = how.overwrite ? MOVEFILE_REPLACE_EXISTING : 0;
        const FileUse use = how.overwrite ? FileUse::replace : FileUse::open;
        if (OnceFree([&] { return MoveFileExW(copy, destination.c_str(), flags); }, use)) return true;
    }
    if (!FileExists(destination)) TellUnreadFile(source);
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
