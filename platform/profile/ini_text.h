// The text of an INI file: sections in brackets, "key=value" lines, comments behind ";". Names compare in any case.
// What a change doesn't touch stays as it stands, comments and line ends included.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

class IniText {
  public:
    explicit IniText(std::u16string_view text = {});
    std::u16string text() const;

    // Without the blanks around it and without the quotation marks that enclose it.
    std::optional<std::u16string> value(std::u16string_view section, std::u16string_view key) const;

    std::vector<std::u16string> sections() const;
    std::vector<std::u16string> keys(std::u16string_view section) const;
    std::vector<std::u16string> lines(std::u16string_view section) const;  // quotation marks kept, comments left out

    // A key keeps its place; a new one goes behind the others of its section, a new section to the end.
    void set(std::u16string_view section, std::u16string_view key, std::u16string_view value);
    void setLines(std::u16string_view section, const std::vector<std::u16string_view>& lines);
    void remove(std::u16string_view section, std::u16string_view key);
    void remove(std::u16string_view section);

  private:
    struct Section {
        std::u16string name;
        std::u16string header;  // the line that opens it; none for what stands before the first section
        std::vector<std::u16string> lines;
    };
    const Section* find(std::u16string_view name) const;
    Section& make(std::u16string_view name);

    std::vector<Section> _sections;
};

}  // namespace platform
