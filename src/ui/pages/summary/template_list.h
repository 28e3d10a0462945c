// The file "userTemplateList", which remembers the paths of the templates that the user has saved or opened. It is
// UTF-16 with a byte-order mark, and has a carriage return, without a line feed, after each path.
#pragma once

#include <optional>
#include <span>

#include "pal/text.h"

constexpr size_t kLongestTemplatePath = 511;

// Any bytes give a list. A path that is too long is cut, one without its carriage return is left out.
std::vector<WideText> ParseTemplateList(std::string_view bytes);
std::string FormatTemplateList(std::span<const WideText> paths);

// In the user's folder for the printer. A list without a file is empty; none is returned when it cannot be read.
std::optional<std::vector<WideText>> ReadUserTemplateList();
[[nodiscard]] bool WriteUserTemplateList(std::span<const WideText> paths);  // an empty list has no file
