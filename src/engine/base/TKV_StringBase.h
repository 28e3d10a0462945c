// Texts of the user interface from resources that hold one text for each language, in the order of a language table.
// The pages take their texts from the resource libraries instead; nothing in the driver asks here.
#pragma once

#include <string>
#include <string_view>

#include "pal/text.h"

class TKV_StringBase {
  public:
    // Characters that a caller does not want, added up.
    enum Filter { kNoAmpersands = 2, kNoColons = 4, kNoFullStops = 8 };

    explicit TKV_StringBase(HMODULE module = nullptr) : _module(module) {}
    virtual ~TKV_StringBase() = default;

    void setModule(HMODULE module) { _module = module; }
    bool selectLanguage(WideView name);  // exactly as the language table writes it
    bool isLanguageSelected() const { return _language != kNoLanguage; }

    // At most capacity - 1 characters. Without a selected language the text is the identifier, and the result false.
    bool loadString(LPCWSTR type, SHORT id, WideText& text, size_t capacity, int filter = 0) const;
    bool loadStringForLanguage(LPCWSTR type, SHORT id, int language, WideText& text, size_t capacity,
                               int filter = 0) const;

    static size_t textLength(WideView text) { return text.size() + 1; }  // with its terminator
    static void filterText(WideText& text, int filter);
    static WideText numberToDigits(SHORT id);  // empty for a negative one

  protected:
    // The bytes belong to the module.
    virtual bool readResource(LPCWSTR type, SHORT id, std::string_view& bytes) const = 0;
    virtual WideText narrowToWide(std::string_view text) const = 0;
    virtual std::string wideToNarrow(WideView text) const = 0;

    HMODULE _module;

  private:
    static constexpr int kNoLanguage = -1;

    int _language = kNoLanguage;
};
