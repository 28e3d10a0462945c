// A feature that is no more than a table: each of its options stands for one value of one setting.
//
//     constexpr OptionRow kRotations[] = {{"NoRotation"_qim, false, IDS_PT_OFF}, {"Rotate180"_qim, true, IDS_PT_ON}};
//     constexpr SimpleFeature kRotation = {
//         "PageRotate180"_qim, IDS_PT_ROTATE_180, kRotations, SwitchField<&PrivateDevmode::sRotate180>};
//
//     void WritePageRotate180(PTDocument& document, const DevmodeHolder* holder) { kRotation.write(document, holder); }
#pragma once

#include "printticket/devmode/DevmodeHolder.h"
#include "printticket/document/PTDocument.h"

// A setting as the options of a feature see it.
struct TicketSetting {
    LONG (*get)(const DevmodeHolder& holder);
    void (*set)(DevmodeHolder& holder, LONG value);
};

// Settings that are on or off: a field that is 0 when off, and a pair of mappers.
template <SHORT PrivateDevmode::*field>
constexpr TicketSetting SwitchField = {
    [](const DevmodeHolder& holder) -> LONG { return holder.devmode.priv.*field != 0; },
    [](DevmodeHolder& holder, LONG isOn) { holder.devmode.priv.*field = isOn != 0; },
};
template <bool (*get)(const DevmodeHolder&), void (*set)(DevmodeHolder&, bool)>
constexpr TicketSetting SwitchMappers = {
    [](const DevmodeHolder& holder) -> LONG { return get(holder); },
    [](DevmodeHolder& holder, LONG isOn) { set(holder, isOn != 0); },
};

// Whether dmFields has the field. Capabilities have every one.
inline bool HasField(const DevmodeHolder* holder, DWORD field) {
    return !holder || (holder->devmode.pub.dmFields & field) != 0;
}

using PrinterTest = bool(const PrinterConfiguration& configuration);
inline bool AnyPrinter(const PrinterConfiguration&) { return true; }

struct SimpleFeature {
    QName name;
    DWORD text;
    std::span<const OptionRow> options;
    TicketSetting setting;
    PrinterTest* isOnPrinter = AnyPrinter;  // otherwise the feature is neither written nor read

    void write(PTDocument& document, const DevmodeHolder* holder) const;
    void read(PTDocument& document, DevmodeHolder& holder) const;
    // Takes an option that was found elsewhere, when the table has it.
    void select(const PTDocument& document, DevmodeHolder& holder, QName option) const;
};
