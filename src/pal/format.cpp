/*
 * Rewrites wide conversions as "%s", because PrintText passes such arguments as ANSI strings.
 */
#include "pal/format.h"

std::string WithAnsiTexts(std::string format) {
    for (const std::string_view letters : {"%ls", "%lc"})
        for (size_t at = format.find(letters); at != format.npos; at = format.find(letters, at))
            format.replace(at, letters.size(), "%s");
    return format;
}
