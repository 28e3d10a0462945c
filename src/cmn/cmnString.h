// cmnString (16-bit) and cmnStringA (8-bit): text that grows while it is appended to and formatted into, and is always
// terminated. Lengths and sizes count characters. When memory is short, cmnException is raised and the text stays as it
// was.
#pragma once

#include <concepts>

#include "pal/format.h"
#include "pal/portable/pal.h"

template <typename Unit>
class cmnText {
  public:
    explicit cmnText(size_t reserve = 0);
    explicit cmnText(const Unit* text);
    cmnText(const cmnText& other);

    const Unit* text() const;
    size_t length() const { return m_cur - m_base.get(); }
    size_t capacity() const { return m_sz; }  // with the terminator

    // A character literal is a character, also an 8-bit one in 16-bit text, and never its code.
    template <typename Character>
    requires std::same_as<Character, Unit> || std::same_as<Character, CHAR>
    void append(Character character, size_t count = 1) { _appendUnits(static_cast<Unit>(character), count); }
    void append(const Unit* text, size_t count);
    void append(const Unit* text);
    void append(LONG number);
    void append(FLOAT number);  // up to six decimals, "%g" for very small and very large numbers

    template <typename... Arguments>
    void appendFormat(const Unit* format, const Arguments&... arguments) {
        appendFormatV(format, std::tie(arguments...));
    }
    void appendFormatV(const Unit* format, const FormatArguments<Unit>& arguments);

    void removeFront(size_t count);
    void removeBack(size_t count);

  protected:
    struct ForLength {
        size_t length;
    };
    explicit cmnText(ForLength of);  // empty, with just the room for a text of that length

  private:
    size_t _room() const { return m_sz - length(); }  // the terminator's place is part of it
    void _makeRoom(size_t count);                     // for so many characters and the terminator
    void _grow(size_t amount);
    [[noreturn]] void _failToGrow(size_t amount) const;
    void _appendUnits(Unit unit, size_t count);
    void _appendAscii(LPCSTR text);

    PalBlock<Unit> m_base;
    Unit* m_cur = nullptr;  // the terminator
    size_t m_sz = 0;
};

class cmnString : public cmnText<WCHAR> {
  public:
    using cmnText::cmnText;
};

class cmnStringA : public cmnText<CHAR> {
  public:
    using cmnText::append;
    using cmnText::cmnText;

    explicit cmnStringA(LPCWSTR text);  // the low byte of each unit
    void append(LPCWSTR text);          // in the system's 8-bit character set
};

extern template class cmnText<CHAR>;
extern template class cmnText<WCHAR>;
