// Binary data as text: bitmaps and font metrics in printer descriptions, images in print tickets.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "pal/text.h"

// Without line breaks; empty for no data.
std::string Base64Encode(std::span<const BYTE> data);

// Empty for a text whose length is no multiple of 4. A character outside the alphabet ends its group of four as "="
// does, and the next group is read all the same.
std::vector<BYTE> Base64Decode(std::string_view text);
std::vector<BYTE> Base64Decode(WideView text);
