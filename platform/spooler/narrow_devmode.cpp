/*
 * Converts device modes between 8-bit and wide characters by cutting them at their two names,
 * dmDeviceName and dmFormName. The numbers between and behind the names are laid out alike in both
 * structures and are copied as bytes. The driver's private part is found through the source's own
 * dmSize, since an older structure ends earlier than the one declared here.
 */
#include "spooler/narrow_devmode.h"

#include <algorithm>
#include <cstring>

#include "text/codepage.h"

namespace platform {

std::vector<std::byte> wideDevmode(const DEVMODEA& narrow) {
    DEVMODEA whole = {};  // the caller's may be of an older, shorter version
    std::memcpy(&whole, &narrow, std::min<size_t>(narrow.dmSize, sizeof whole));

    DEVMODEW wide = {};
    const auto convert = [](const auto& name, WCHAR* converted) {
        fromAnsi({reinterpret_cast<const char*>(name), sizeof name}).copy(converted, sizeof name);
    };
    const auto copy = [&](size_t to, size_t from, size_t end) {
        std::memcpy(reinterpret_cast<BYTE*>(&wide) + to, reinterpret_cast<const BYTE*>(&whole) + from, end - from);
    };
    convert(whole.dmDeviceName, wide.dmDeviceName);
    copy(offsetof(DEVMODEW, dmSpecVersion), offsetof(DEVMODEA, dmSpecVersion), offsetof(DEVMODEA, dmFormName));
    convert(whole.dmFormName, wide.dmFormName);
    copy(offsetof(DEVMODEW, dmLogPixels), offsetof(DEVMODEA, dmLogPixels), sizeof whole);
    // The copy above brought the narrow size along. Readers look for the private part behind
    // dmSize bytes, so it must be that of the wide structure.
    wide.dmSize = sizeof wide;

    std::vector<std::byte> bytes(sizeof wide + wide.dmDriverExtra);
    std::memcpy(bytes.data(), &wide, sizeof wide);
    std::copy_n(reinterpret_cast<const std::byte*>(&narrow) + narrow.dmSize, wide.dmDriverExtra,
                bytes.data() + sizeof wide);
    return bytes;
}

std::string narrowDevmode(const DEVMODEW& wide) {
    DEVMODEW whole = {};
    std::memcpy(&whole, &wide, std::min<size_t>(wide.dmSize, sizeof whole));
    // The result is a full DEVMODEA even if the source was shorter; what that lacked is zero. The
    // source keeps its own dmSize, which still leads to the private part below.
    whole.dmSize = sizeof(DEVMODEA);
    const std::string_view fields(reinterpret_cast<const char*>(&whole), sizeof whole);
    constexpr size_t kFirstNumbers = offsetof(DEVMODEW, dmSpecVersion);
    return toAnsi({whole.dmDeviceName, CCHDEVICENAME})
        .append(fields.substr(kFirstNumbers, offsetof(DEVMODEW, dmFormName) - kFirstNumbers))
        .append(toAnsi({whole.dmFormName, CCHFORMNAME}))
        .append(fields.substr(offsetof(DEVMODEW, dmLogPixels)))
        .append(reinterpret_cast<const char*>(&wide) + wide.dmSize, whole.dmDriverExtra);
}

}  // namespace platform
