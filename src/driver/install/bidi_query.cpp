#include "driver/install/bidi_query.h"

#include <cstring>

#include "driver/install/bidi_items.h"
#include "pal/com.h"

namespace {

// <bidispl.h> only declares the ids of its classes and interfaces.
constexpr CLSID kDeviceClass = {0x2A614240, 0xA4C5, 0x4C33, {0xBD, 0x87, 0x1B, 0xC7, 0x09, 0x33, 0x16, 0x39}};
constexpr IID kDeviceInterface = {0xD580DC0E, 0xDE39, 0x4649, {0xBA, 0xA8, 0xBF, 0x0B, 0x85, 0xA0, 0x3A, 0x97}};
constexpr CLSID kRequestClass = {0xB9162A23, 0x45F9, 0x47CC, {0x80, 0xF5, 0xFE, 0x0F, 0xE9, 0xB9, 0xE1, 0xA2}};
constexpr IID kRequestInterface = {0x8F348BD7, 0x4B47, 0x4755, {0x8A, 0x9D, 0x0F, 0x42, 0x2D, 0xF3, 0xDC, 0x89}};

constexpr const WCHAR* kEverything = TEXT("\\Printer");

void ApplyInstalled(WideView item, bool isInstalled, PrinterConfiguration& configuration) {
    for (const bidi::BinUnit& unit : bidi::binUnits) {
        if (!item.starts_with(unit.item)) continue;
        const WideView rest = item.substr(unit.item.size());
        const size_t end = rest.find(':');
        if (end != rest.npos)
            (isInstalled ? unit.install : unit.uninstall)(configuration, WideText(rest, 0, end).c_str());
        return;
    }
    for (const bidi::Unit& unit : bidi::units)
        if (item == unit.item) (isInstalled ? unit.install : unit.uninstall)(configuration);
}

void ApplyAnswer(IBidiRequest& request, DWORD index, PrinterConfiguration& configuration) {
    WCHAR* item = nullptr;
    DWORD type = 0;
    BYTE* data = nullptr;
    ULONG size = 0;
    const HRESULT result = request.GetOutputData(index, &item, &type, &data, &size);
    const ComMemory<WCHAR> itemOwner(item);
    const ComMemory<BYTE> dataOwner(data);

    INT value = 0;  // a BOOL has the same size
    if (FAILED(result) || !data || size < sizeof value) return;
    std::memcpy(&value, data, sizeof value);
    if (type == BIDI_BOOL) ApplyInstalled(ViewOf(item), value != 0, configuration);
    if (type == BIDI_INT && ViewOf(item) == bidi::memory) ConfigSetRamSize(configuration, value / 1024);
}

}  // namespace

void ConfigQueryBidiOptions(const WCHAR* printerName, PrinterConfiguration& configuration) {
    const ComScope com;
    const auto device = CreateComObject<IBidiSpl>(kDeviceClass, kDeviceInterface);
    if (!device) return;
    if (SUCCEEDED(device->BindDevice(printerName, BIDI_ACCESS_USER)))
        ConfigApplyBidiResults(*device, kEverything, configuration);
    device->UnbindDevice();
}

void ConfigApplyBidiResults(IBidiSpl& device, const WCHAR* schema, PrinterConfiguration& configuration) {
    const auto request = CreateComObject<IBidiRequest>(kRequestClass, kRequestInterface);
    HRESULT answer = E_FAIL;
    DWORD count = 0;
    if (!request || FAILED(request->SetSchema(schema)) || FAILED(device.SendRecv(BIDI_ACTION_GET_ALL, request.get())) ||
        FAILED(request->GetResult(&answer)) || answer != S_OK || FAILED(request->GetEnumCount(&count)))
        return;
    for (DWORD index = 0; index < count; ++index)
        ApplyAnswer(*request, index, configuration);
}
