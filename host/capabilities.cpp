/*
 * Puts questions about the opened printer to the driver's DrvDeviceCapabilities and prints the
 * answers as rows of label and text. askCapability makes the call and turns the failure value into
 * a Problem; listCapability builds on it, asking once for the count and once more to fill that
 * many entries. A constant table joins each capability to a label and to the formatter for its
 * kind of answer, and showCapabilities walks that table in order.
 */
#include "capabilities.h"

#include <winddiui.h>

#include "commands.h"

using platform::utf8;

namespace {

template <size_t size>
std::vector<std::string> namesOf(const std::vector<Slot<size>>& slots) {
    std::vector<std::string> names;
    // A text that fills its slot has no closing zero. The search then ends at the slot's end and
    // takes all of its characters instead of running on into the next slot.
    for (const Slot<size>& slot : slots)
        names.push_back(utf8(std::u16string_view(slot.text, std::find(slot.text, slot.text + size, u'\0'))));
    return names;
}

std::string number(Host& host, WORD capability) { return std::to_string(askCapability(host, capability)); }
std::string yesOrNo(Host& host, WORD capability) { return askCapability(host, capability) ? "yes" : "no"; }
std::string names(Host& host, WORD capability) { return joined(nameCapability(host, capability)); }

std::string flags(Host& host, WORD capability) {
    char text[16];
    std::snprintf(text, sizeof text, "0x%X", static_cast<unsigned>(askCapability(host, capability)));
    return text;
}

template <typename Number>
std::string numbers(Host& host, WORD capability) {
    std::vector<std::string> list;
    for (const Number entry : listCapability<Number>(host, capability))
        list.push_back(std::to_string(entry));
    return joined(list);
}

std::string size(LONG width, LONG length) { return std::to_string(width) + " x " + std::to_string(length); }
std::string sizes(Host& host, WORD capability) {
    std::vector<std::string> list;
    for (const SIZE entry : listCapability<SIZE>(host, capability))
        list.push_back(size(entry.cx, entry.cy));
    return joined(list);
}
std::string packedSize(Host& host, WORD capability) {
    // One number carries both measures, the width in the low word and the length in the high one:
    // 0x0B9A0834 gives 0x0834 = 2100 and 0x0B9A = 2970, so "2100 x 2970".
    const DWORD packed = askCapability(host, capability);
    return size(LOWORD(packed), HIWORD(packed));
}

// The formatter must fit the type that the driver writes. Paper numbers are WORDs: read as DWORDs,
// two of them would melt into one entry and the rest of the list would stay zero. Labels that
// begin with "..." continue the row above, so the order matters.
constexpr struct {
    WORD capability;
    const char* name;
    std::string (*answer)(Host& host, WORD capability);
} kCapabilities[] = {
    {DC_FIELDS, "Settings it knows", flags},
    {DC_PAPERNAMES, "Papers", names},
    {DC_PAPERS, "... by number", numbers<WORD>},
    {DC_PAPERSIZE, "... in 0.1 mm", sizes},
    {DC_MINEXTENT, "Smallest paper", packedSize},
    {DC_MAXEXTENT, "Largest paper", packedSize},
    {DC_MEDIAREADY, "Paper in the trays", names},
    {DC_BINNAMES, "Trays", names},
    {DC_BINS, "... by number", numbers<WORD>},
    {DC_BINADJUST, "Adjusts its trays", yesOrNo},
    {DC_MEDIATYPENAMES, "Media", names},
    {DC_MEDIATYPES, "... by number", numbers<DWORD>},
    {DC_ENUMRESOLUTIONS, "Resolutions", sizes},
    {DC_COLORDEVICE, "Colour", yesOrNo},
    {DC_DUPLEX, "Both sides", yesOrNo},
    {DC_COLLATE, "Collates", yesOrNo},
    {DC_STAPLE, "Staples", yesOrNo},
    {DC_COPIES, "Most copies", number},
    {DC_NUP, "Pages on a sheet", numbers<DWORD>},
    {DC_ORIENTATION, "Turns landscape by", number},
    {DC_PERSONALITY, "Language", names},
    {DC_TRUETYPE, "TrueType fonts", flags},
    {DC_PRINTRATE, "Speed", number},
    {DC_PRINTRATEUNIT, "... in unit", number},
    {DC_PRINTRATEPPM, "Pages a minute", number},
    {DC_PRINTERMEM, "Memory in KB", number},
    {DC_SIZE, "Size of its settings", number},
    {DC_EXTRA, "... and private ones", number},
    {DC_VERSION, "Version of settings", flags},
    {DC_DRIVER, "Version of the driver", flags},
    {DC_FILEDEPENDENCIES, "Further files", number},
    {DC_EMF_COMPLIANT, "Takes metafiles", yesOrNo},
    {DC_DATATYPE_PRODUCED, "Data types", number},
    {DC_MANUFACTURER, "Maker's number", number},
    {DC_MODEL, "Model's number", number},
};

}  // namespace

DWORD askCapability(Host& host, WORD capability, void* output) {
    std::u16string name = platform::wide(host.printerName());
    const DWORD answer =
        DRIVER_CALL(host, DrvDeviceCapabilities)(host.printer(), name.data(), capability, output, nullptr);
    // This is -1 seen as a DWORD. Stopping here keeps listCapability from taking it for a count
    // and making a vector of that size.
    if (answer == 0xFFFFFFFF) throw Problem("the driver cannot read the printer's description");
    return answer;
}

std::vector<std::string> nameCapability(Host& host, WORD capability) {
    // The slot's length is part of the interface: 24 characters for trays, 32 for languages, 64
    // for the names of papers and media. With a wrong length the second name would already start
    // in the wrong place.
    switch (capability) {
        case DC_BINNAMES:
            return namesOf(listCapability<Slot<24>>(host, capability));
        case DC_PERSONALITY:
            return namesOf(listCapability<Slot<32>>(host, capability));
        default:
            return namesOf(listCapability<Slot<64>>(host, capability));
    }
}

void showCapabilities(Host& host, const Arguments&) {
    Columns table;
    for (const auto& row : kCapabilities)
        table.add({row.name, row.answer(host, row.capability)});
    table.print();
}
