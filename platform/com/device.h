// The printers at the other end of the cable, as far as they answer questions.
#pragma once

#include <winspool.h>

#include <optional>
#include <string>
#include <vector>

namespace platform {

struct DeviceAnswer {
    std::u16string path;  // "\Printer.Configuration.DuplexUnit:Installed"
    DWORD type;           // BIDI_...
    std::string data;
};

// The device of the printer with this registry key. One that was never connected understands no questions.
void connectDevice(std::u16string_view printerKey, std::vector<DeviceAnswer> answers);

// Everything that the device tells about the schema and what lies below it, in its own order; nothing when the printer
// understands no questions.
std::optional<std::vector<DeviceAnswer>> askDevice(std::u16string_view printerKey, std::u16string_view schema);

}  // namespace platform
