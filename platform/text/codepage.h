// The computer's ANSI code page, usually 1252. The narrow twins of calls (CreateFileA) and 8-bit files use it.
#pragma once

#include <string>
#include <string_view>

namespace platform {

std::string toAnsi(std::u16string_view text);  // what the page lacks becomes its nearest look-alike or "?"
std::u16string fromAnsi(std::string_view bytes);

// While it lives, the computer is one of another language: 932 for Japanese, or another of foreign_pages.h.
class OtherAnsiPage {
  public:
    explicit OtherAnsiPage(unsigned codePage);
    ~OtherAnsiPage();
    OtherAnsiPage(const OtherAnsiPage&) = delete;
    OtherAnsiPage& operator=(const OtherAnsiPage&) = delete;

  private:
    unsigned _former;
};

}  // namespace platform
