// The fields of the settings record by name, for the tools that show it to developers.
#pragma once

#include <span>
#include <string>

#include "driver/devmode/devmode.h"

// A number or a text. An array or a structure of the record gives one for each of its members.
struct DevmodeField {
    enum class Kind { unsignedNumber, signedNumber, ansiText, wideText };
    // When the DEVMODE editor lists it. Some bytes mean one thing with page exceptions and another without.
    enum class Listed { always, withExceptions, withoutExceptions, never };

    std::string name;  // a second name follows a slash
    size_t offset;     // from the start of the DriverDevmode
    size_t size;       // bytes
    Kind kind;
    Listed listed;

    bool isText() const { return kind == Kind::ansiText || kind == Kind::wideText; }

    DWORD bits(const DriverDevmode& settings) const;  // of a number
    void setBits(DriverDevmode& settings, DWORD bits) const;
    LONG signExtended(DWORD bits) const;  // a byte stays positive

    WideText text(const DriverDevmode& settings) const;          // up to its terminator or the end of the field
    void setText(DriverDevmode& settings, WideView text) const;  // what fits and a terminator; the rest stays
};

// In the order of the DEVMODE editor, which is not quite that of the record.
std::span<const DevmodeField> DevmodeCatalogue();
