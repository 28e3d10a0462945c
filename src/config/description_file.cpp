#include "config/description_file.h"

#include <algorithm>

#include "config/config_fonts.h"
#include "config/config_language.h"
#include "config/config_media.h"
#include "config/store/printer_access.h"
#include "config/store/printer_data_store.h"
#include "pal/file_status.h"

namespace {

constexpr DWORD kLongestPath = 520;  // bytes

// Descriptions of other names are known by the configuration only.
bool IsPrinterDescription(const WideText& path, const PrinterConfiguration& configuration) {
    return EqualIgnoringCase(path, ConfigGetDescriptionPath(configuration));
}

bool WriteAt(HANDLE printer, const PrinterConfiguration& configuration, DWORD offset, std::span<const BYTE> bytes) {
    if (IsPrinterDescription(GetDescriptionFilePath(printer), configuration)) return false;
    const FileHandle file = OpenDescriptionFile(printer, GENERIC_WRITE);
    if (!file) return false;
    LONG high = 0;
    const DWORD position = SetFilePointer(file.get(), static_cast<LONG>(offset), &high, FILE_BEGIN);
    DWORD written = 0;
    return position == offset &&
           WriteFile(file.get(), bytes.data(), static_cast<DWORD>(bytes.size()), &written, nullptr) &&
           written == bytes.size();
}

}  // namespace

WideText GetDescriptionFilePath(HANDLE printer) {
    if (const StoredValue own = PrinterDataReadUser(printer, stored::binaryDescription, kLongestPath))
        return own.text();
    const auto driver = GetDriverInfo3(printer);
    return driver ? ToUpperCase(ViewOf(driver->pDataFile)) : WideText();
}

FileHandle OpenDescriptionFile(HANDLE printer, DWORD access) {
    const WideText path = GetDescriptionFilePath(printer);
    if (path.empty() || path.find(kDefaultDescription) != path.npos) return {};
    ClearReadOnlyAttribute(path);
    return FileHandle(CreateFileW(path.c_str(), access, 0, nullptr, OPEN_EXISTING, FILE_ATTRIBUTE_NORMAL, nullptr));
}

LONG GetDescriptionFileSize(HANDLE printer) {
    const FileHandle file = OpenDescriptionFile(printer, FILE_READ_ATTRIBUTES);
    return file ? static_cast<LONG>(GetFileSize(file.get(), nullptr)) : -1;
}

DWORD PrinterDataReadBasePdfSize(HANDLE printer) {
    if (const StoredValue size = PrinterDataReadShared(printer, stored::binaryDescriptionSize, sizeof(DWORD)))
        return size.number();
    return std::max<LONG>(GetDescriptionFileSize(printer), 0);
}

DWORD WriteDescriptionHalftoneBlocks(HANDLE printer, const PrinterConfiguration& configuration, DWORD offset) {
    DWORD written = 0;
    for (LONG resolution = 0; resolution < ConfigGetResolutionOptionCount(configuration); ++resolution) {
        const DWORD dimension = ConfigGetResolutionHalftoneDim(configuration, resolution);
        if (!dimension) continue;
        std::vector<BYTE> block(dimension * dimension * 32);
        FillHalftoneBlock(configuration, resolution, block);
        if (!WriteAt(printer, configuration, offset + written, block)) break;
        written += static_cast<DWORD>(block.size());
    }
    return written;
}

void WriteDescriptionFontMetrics(HANDLE printer, const PrinterConfiguration& configuration, DWORD offset) {
    if (!ConfigGetDeviceFontCount(configuration)) return;
    std::vector<BYTE> metrics(ConfigGetDeviceFontMetricsSize(configuration));
    ConfigCopyDeviceFontMetrics(configuration, metrics);
    WriteAt(printer, configuration, offset, metrics);
}

void ReconcileBasePdfSize(HANDLE printer, const PrinterConfiguration& configuration, DWORD storedSize) {
    if (ConfigIsImageOutput(configuration)) return;
    const DWORD appended = ConfigGetHalftoneDataSize(configuration) + ConfigGetDeviceFontMetricsSize(configuration);
    if (!appended) return;
    if (storedSize >= appended) {  // the file has them already
        const DWORD baseSize = storedSize - appended;
        PrinterDataWrite(printer, stored::binaryDescriptionSize, REG_DWORD, &baseSize, sizeof baseSize);
        return;
    }
    const DWORD halftones = WriteDescriptionHalftoneBlocks(printer, configuration, storedSize);
    WriteDescriptionFontMetrics(printer, configuration, storedSize + halftones);
}

void SyncDescriptionFileCopies(HANDLE printer) {
    constexpr WideView kDriverFolder = TEXT("\\W32X86\\");  // below it, a folder for each driver version
    const LONG size = GetDescriptionFileSize(printer);
    const WideText path = GetDescriptionFilePath(printer);
    const size_t folder = path.find(kDriverFolder);
    if (size < 0 || folder == path.npos || folder + kDriverFolder.size() == path.size()) return;

    for (const WCHAR version : WideView(TEXT("234"))) {
        WideText copy = path;
        copy[folder + kDriverFolder.size()] = version;
        const FileHandle file(CreateFileW(copy.c_str(), GENERIC_WRITE, FILE_SHARE_READ | FILE_SHARE_WRITE, nullptr,
                                          OPEN_EXISTING, FILE_ATTRIBUTE_NORMAL, nullptr));
        if (file && GetFileSize(file.get(), nullptr) < static_cast<DWORD>(size))
            CopyFileW(path.c_str(), copy.c_str(), FALSE);
    }
}
