/*
 * Holds each connected printer's answers under its registry key and, on request, copies out those
 * that a schema covers, so that callers keep nothing that depends on the map or its lock.
 */
#include "com/device.h"

#include <map>
#include <mutex>

#include "kernel/computer.h"
#include "text/case.h"

namespace platform {
namespace {

std::mutex lock;
std::map<std::u16string, std::vector<DeviceAnswer>, NameOrder> devices;

const Resident unplug([] {}, [] { devices.clear(); });

// "\Printer" covers "\Printer.Layout" and "\Printer:Name", not "\PrinterX".
bool covers(std::u16string_view schema, std::u16string_view path) {
    // substr stops at the end of a shorter path, which then differs; past this line path is at
    // least as long as schema.
    if (!sameName(path.substr(0, schema.size()), schema)) return false;
    return path.size() == schema.size() || path[schema.size()] == '.' || path[schema.size()] == ':';
}

}  // namespace

void connectDevice(std::u16string_view printerKey, std::vector<DeviceAnswer> answers) {
    std::lock_guard guard(lock);
    devices.insert_or_assign(std::u16string(printerKey), std::move(answers));
}

std::optional<std::vector<DeviceAnswer>> askDevice(std::u16string_view printerKey, std::u16string_view schema) {
    std::lock_guard guard(lock);
    const auto device = devices.find(printerKey);
    // No value stands for a printer that was never connected; a connected one without a match
    // gives an empty list.
    if (device == devices.end()) return {};
    std::vector<DeviceAnswer> answers;
    for (const DeviceAnswer& answer : device->second)
        if (covers(schema, answer.path)) answers.push_back(answer);
    return answers;
}

}  // namespace platform
