// A user's media catalogue for the engine's tests.
#pragma once

#include <string>
#include <string_view>

#include "engine/media/TKV_Media.h"
#include "testing/machine.h"

// The text files of the catalogue hold UTF-16 with a byte-order mark and CR LF.
inline std::string CatalogueFile(std::string_view lines) {
    std::u16string text = u"\uFEFF";
    for (char16_t unit : platform::wide(lines))
        text += unit == '\n' ? u"\r\n" : std::u16string(1, unit);
    return {reinterpret_cast<const char*>(text.data()), text.size() * sizeof(char16_t)};
}

inline constexpr std::string_view kSizeLines = "8.5:11:612:792:0:Letter\n210:297:595:842:1:A4\n297:420:842:1191:1:A3\n";

class CatalogueMachine : public platform::Machine {
  public:
    explicit CatalogueMachine(std::string_view media = "Office:Letter\nLetter:1:75:white:plain:2:0:1\n",
                              std::string_view sizes = kSizeLines) {
        write("C:\\job\\Media.cat", CatalogueFile(media)).write("C:\\job\\Media.def", CatalogueFile(sizes));
    }
};

// As the job-ticket service opens it, with a second colour.
class OpenCatalogue : public TKV_Media {
  public:
    OpenCatalogue(bool locked = false)
        : TKV_Media(u"English", u"C:\\job\\Media.cat", u"C:\\job\\Media.def", u"white:blue", u"plain", ':', locked) {}
};
