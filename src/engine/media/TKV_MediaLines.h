// The lines of the catalogue's text files, which hold little-endian UTF-16 whatever their byte-order mark says.
#pragma once

#include <string_view>

#include "pal/text.h"

class TKV_MediaLines {
  public:
    explicit TKV_MediaLines(std::string_view bytes);

    // The next line without its end; false when there is none. What stands after the last line end is no line.
    bool next(WideView& line, bool endsAtLineFeed = true);

  private:
    WideText _text;
    size_t _position = 0;
};
