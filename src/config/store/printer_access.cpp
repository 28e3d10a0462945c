#include "config/store/printer_access.h"

#include <algorithm>
#include <iterator>

#include "config/store/printer_data_store.h"
#include "pal/file_status.h"

namespace {

constexpr const WCHAR* kCompany = TEXT("Quillane Imaging Inc.");
constexpr DWORD kAccessLevels[] = {PRINTER_ALL_ACCESS, PRINTER_ACCESS_ADMINISTER, PRINTER_ACCESS_USE};

// One record of the spooler with everything that it points to.
template <typename Record, typename Query>
HeapBlock<Record> ReadRecord(Query query) {
    const auto queryOne = [&](BYTE* block, DWORD size, DWORD* needed, DWORD*) { return query(block, size, needed); };
    return ReadFromSpooler<Record>(queryOne).block;
}

// "\\THISCOMPUTER\", with which the spooler may name the printers of this computer.
WideText ServerPart() {
    WCHAR computer[16] = {};
    DWORD size = 16;
    GetComputerNameW(computer, &size);
    return WideText(TEXT("\\\\")) + computer + TEXT("\\");
}

// What became of a test value in printer data; empty when it can't be written or read.
constexpr const WCHAR* kTestValue = TEXT("Test");
constexpr WideView kTestText = TEXT("Application");
WideText WriteTestValue(HANDLE printer) {
    if (PrinterDataWriteShared(printer, kTestValue, kTestText)) return {};
    return PrinterDataReadShared(printer, kTestValue).text();
}

// Lets the thread act as the spooler, and for its client again afterwards.
class SpoolerRights {
  public:
    SpoolerRights() : _client(RevertToPrinterSelf()) {}
    ~SpoolerRights() { ImpersonatePrinterClient(_client); }
    SpoolerRights(const SpoolerRights&) = delete;
    SpoolerRights& operator=(const SpoolerRights&) = delete;

  private:
    HANDLE _client;
};

// Of the client for whom the thread of a service acts: empty in an ordinary program, none when it cannot be had.
std::optional<TokenHandle> ClientToken() {
    constexpr DWORD kToReadItsEnvironment = TOKEN_QUERY | TOKEN_IMPERSONATE | TOKEN_DUPLICATE;
    TokenHandle token;
    const bool isOpen = OpenThreadToken(GetCurrentThread(), kToReadItsEnvironment, TRUE, token.out());
    if (!isOpen && GetLastError() != ERROR_NO_TOKEN) return {};
    return token;
}

std::optional<WideText> VariableOf(const TokenHandle& client, const WCHAR* name) {
    const WideText reference = WideText(TEXT("%")) + name + TEXT("%");
    WCHAR value[MAX_PATH + 1] = {};
    if (!ExpandEnvironmentStringsForUserW(client.get(), reference.c_str(), value, MAX_PATH + 1)) return {};
    return value == reference ? WideText() : value;
}

// As GetTempPathW finds that of the process. Empty when a variable cannot be read: in the next best folder the user's
// files would seem to be missing.
WideText ClientsTemporaryFolder() {
    for (const WCHAR* name : {TEXT("TMP"), TEXT("TEMP"), TEXT("USERPROFILE")}) {
        const std::optional<WideText> folder = UserVariable(name);
        if (!folder) return {};
        if (!folder->empty()) return *folder + TEXT("\\");
    }
    return {};
}

// Where programs keep what belongs to one user of this computer. None when the environment could not be read: in the
// next best folder the user's files would seem to be missing.
std::optional<WideText> UserDataFolder() {
    const std::optional<WideText> folder = UserVariable(TEXT("LOCALAPPDATA"));
    if (!folder || !folder->empty()) return folder;
    const std::optional<WideText> profile = UserVariable(TEXT("USERPROFILE"));
    if (!profile) return {};
    if (!profile->empty()) return *profile + TEXT("\\Application Data");
    WCHAR windows[MAX_PATH] = {};
    GetWindowsDirectoryW(windows, MAX_PATH);
    const WideView path = FieldText(windows);
    return WideText(path.substr(0, path.find('\\'))) + TEXT("\\Program Files");
}

void MakeFolder(const WideText& path) {
    if (FileExists(path)) return;
    for (size_t end = path.find('\\'); end != path.npos; end = path.find('\\', end + 1))
        CreateDirectoryW(path.substr(0, end).c_str(), nullptr);
    CreateDirectoryW(path.c_str(), nullptr);
}

}  // namespace

PrinterHandle OpenPrinterByName(WideView name) {
    if (const WideText server = ServerPart(); name.starts_with(server)) name.remove_prefix(server.size());
    WideText bare(name.substr(0, name.find(',')));  // after a comma stands what the spooler added
    for (DWORD access : kAccessLevels) {
        PRINTER_DEFAULTSW defaults = {nullptr, nullptr, access};
        HANDLE printer;
        if (OpenPrinterW(bare.data(), &printer, &defaults)) return PrinterHandle(printer);
    }
    return {};
}

HeapBlock<PRINTER_INFO_2W> GetPrinterInfo2(HANDLE printer) {
    return ReadRecord<PRINTER_INFO_2W>(
        [&](BYTE* record, DWORD size, DWORD* needed) { return GetPrinterW(printer, 2, record, size, needed); });
}

HeapBlock<DRIVER_INFO_3W> GetDriverInfo3(HANDLE printer) {
    return ReadRecord<DRIVER_INFO_3W>([&](BYTE* record, DWORD size, DWORD* needed) {
        return GetPrinterDriverW(printer, nullptr, 3, record, size, needed);
    });
}

WideText GetPrinterDriverName(HANDLE printer) {
    const auto information = GetPrinterInfo2(printer);
    return information && information->pDriverName ? information->pDriverName : WideText();
}

bool SetPrinterInfo2(HANDLE printer, PRINTER_INFO_2W information) {
    information.pSecurityDescriptor = nullptr;  // with one, the call would need the right to change permissions
    return SetPrinterW(printer, 2, reinterpret_cast<BYTE*>(&information), 0);
}

PrinterWriteAccess TestPrinterDataWriteAccess(HANDLE printer, DWORD mode) {
    constexpr DWORD kPreferences = DM_USER_DEFAULT | DM_COPY | DM_PROMPT | DM_MODIFY;
    const WideText written = WriteTestValue(printer);
    if (written.empty()) return {.granted = (mode & kPreferences) == kPreferences, .printerDataWritable = false};
    if (written != kTestText) return {.granted = false, .printerDataWritable = true};
    DeletePrinterDataW(printer, const_cast<LPWSTR>(kTestValue));
    return {.granted = true, .printerDataWritable = true};
}

bool TestPrinterDataWriteAccessByName(WideView printerName) {
    const SpoolerRights rights;
    const PrinterHandle printer = OpenPrinterByName(printerName);
    if (!printer) return false;
    const bool writable = WriteTestValue(printer.get()) == kTestText;
    DeletePrinterDataW(printer.get(), const_cast<LPWSTR>(kTestValue));
    return writable;
}

DriverFiles::DriverFiles(HANDLE printer) : _printer(printer) {
    const auto driver = GetDriverInfo3(printer);
    if (!driver) return;
    _dataFile = ToUpperCase(ViewOf(driver->pDataFile));
    std::vector<WideView> files = EntriesOf(driver->pDependentFiles);
    files.insert(files.end(), {ViewOf(driver->pDataFile), ViewOf(driver->pHelpFile), ViewOf(driver->pConfigFile)});
    std::ranges::transform(files, std::back_inserter(_files), ToUpperCase);
}

WideText DriverFiles::find(const WCHAR* valueName, WideView defaultName) const {
    const WideText name = valueName && *valueName ? PrinterDataRead(_printer, valueName).text() : WideText();
    return find(name.empty() ? defaultName : name);
}

WideText DriverFiles::find(WideView name) const {
    if (name.empty()) return {};
    const WideText wanted = ToUpperCase(name);
    const auto matches = [&](const WideText& path) { return path.find(wanted) != path.npos; };
    if (wanted == kDefaultDescription && matches(_dataFile)) return _dataFile;
    const auto file = std::ranges::find_if(_files, matches);
    return file == _files.end() ? WideText() : *file;
}

WideText FindDriverFile(HANDLE printer, const WCHAR* valueName, WideView defaultName) {
    return DriverFiles(printer).find(valueName, defaultName);
}

WideText FindDriverIni(HANDLE printer) { return DriverFiles(printer).ini(); }

WideText GetUiModulePath(HANDLE printer) {
    const auto driver = GetDriverInfo3(printer);
    return driver && driver->pConfigFile ? driver->pConfigFile : WideText();
}

std::optional<WideText> UserVariable(const WCHAR* name) {
    const std::optional<TokenHandle> client = ClientToken();
    if (!client) return {};
    if (*client) return VariableOf(*client, name);
    SetLastError(NO_ERROR);
    WideText value(GetEnvironmentVariableW(name, nullptr, 0), WCHAR{});
    if (!value.empty()) value.resize(GetEnvironmentVariableW(name, value.data(), static_cast<DWORD>(value.size())));
    const DWORD error = value.empty() ? GetLastError() : NO_ERROR;
    if (error != NO_ERROR && error != ERROR_ENVVAR_NOT_FOUND) return {};
    return value;
}

WideText TemporaryFolder() {
    WCHAR folder[MAX_PATH + 1] = {};
    DWORD length = 0;
    if (const std::optional<TokenHandle> client = ClientToken(); client && !*client)
        length = GetTempPathW(MAX_PATH + 1, folder);
    else if (const WideText clients = ClientsTemporaryFolder(); !clients.empty())
        length = GetFullPathNameW(clients.c_str(), MAX_PATH + 1, folder, nullptr);
    return length <= MAX_PATH ? WideText(folder, length) : WideText();
}

WideText GetUserPrinterFolder(HANDLE printer) {
    WideText folder = UserDataFolder().value_or(WideText());
    if (folder.empty()) return {};
    if (!folder.ends_with('\\')) folder += '\\';
    folder += UserPrinterFolderName(printer);
    MakeFolder(folder);
    return MakeShortPath(folder);
}

WideText UserPrinterFolderName(HANDLE printer) {
    return SanitizeFileName(kCompany) + TEXT("\\") + SanitizeFileName(GetPrinterDriverName(printer));
}

bool IsPlainFileName(WideView name) { return !name.empty() && name.find_first_of(TEXT("\\/:")) == name.npos; }

// Windows follows "/" and ".." as well, and the short name of what they lead to does not show it.
bool IsFileInFolder(WideView path, WideView folder) {
    const size_t end = path.rfind('\\');
    if (end == path.npos || !IsPlainFileName(path.substr(end + 1))) return false;
    if (path.find('/') != path.npos || path.find(TEXT("\\..")) != path.npos) return false;
    return EqualIgnoringCase(MakeShortPath(path.substr(0, end)), folder);
}

WideText UnusedFileName(const WideText& folder, const WideText& extension) {
    WCHAR name[MAX_PATH];
    DWORD number = GetTickCount();
    do {
        StringCchPrintfW(name, MAX_PATH, TEXT("%08lX.%s"), number++, extension.c_str());
    } while (!FileIsMissing(folder + TEXT("\\") + name) && static_cast<LONG>(number - GetTickCount()) < 16);
    return name;
}

WideText MakeShortPath(WideView path) {
    size_t start = std::min(path.find('\\'), path.size());
    WideText result(path.substr(0, start));
    while (start < path.size()) {
        const size_t end = std::min(path.find('\\', start + 1), path.size());
        WIN32_FIND_DATAW found;
        const FindHandle search(FindFirstFileW(WideText(path.substr(0, end)).c_str(), &found));
        if (search)
            result.append(TEXT("\\")).append(*found.cAlternateFileName ? found.cAlternateFileName : found.cFileName);
        else
            result.append(path.substr(start, end - start));
        start = end;
    }
    return result;
}

WideText SanitizeFileName(WideView text) {
    constexpr WideView kRefused = TEXT("\"*:?|/\\<>");
    constexpr WideView kInstead = TEXT("'    --()");
    WideText name(text);
    for (WCHAR& unit : name)
        if (const size_t index = kRefused.find(unit); index != kRefused.npos) unit = kInstead[index];
    if (name.ends_with('.')) name.pop_back();
    return name;
}

WideView SavedTicketName(WideView name) { return IsPlainFileName(name) ? name : WideView(); }
