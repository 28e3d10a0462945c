// Jobs for the comment writer, and the lines that come out.
#pragma once

#include <gtest/gtest.h>

#include <sstream>
#include <string>
#include <vector>

#include "engine/comment/TicketCommentWriter.h"
#include "testing/machine.h"

// A print shop with white and coloured paper, cover stock and tabs.
struct Shop {
    platform::Machine machine;
    TicketCommentWriter writer;

    Shop() {
        JobWriterSetForName(writer, "mia");
        JobWriterAddMedia(writer, {"Blue", "blue"});
        JobWriterAddMedia(writer, {"Pink", "pink", "plain", 612, 792, 80, 1});
        JobWriterAddMedia(writer, {"Cover200", "*", "card", 1224, 792, 200, 2, 0, 0});
        JobWriterAddMedia(writer, {"Tab5", "white", "tab", 648, 792, 163, 0, 1, 0});
    }

    // The line of that keyword with its continuation lines, one below the other.
    std::string lines(std::string_view keyword) {
        JobWriterGenerate(writer);
        std::istringstream block(JobWriterGetText(writer));
        std::string found;
        for (std::string line; std::getline(block, line);) {
            line.pop_back();  // the carriage return
            if (found.empty() ? line.starts_with(keyword) : line.starts_with("%%+ "))
                found += found.empty() ? line : "\n" + line;
            else if (!found.empty())
                break;
        }
        return found;
    }
};

inline ExceptionTextRecord Pages(LONG first, LONG last) {
    ExceptionTextRecord range;
    range.featureId = 235;
    range.firstPage = first;
    range.lastPage = last;
    return range;
}

inline ExceptionTextRecord PagesOn(const WCHAR* media, LONG first, LONG last, DWORD kind = 232) {
    ExceptionTextRecord range = Pages(first, last);
    range.featureId = kind;
    range.useBodyMedia = false;
    range.text.setText(media);
    return range;
}

inline ExceptionTextRecord PlexPages(DWORD plex, LONG first, LONG last) {
    ExceptionTextRecord range = Pages(first, last);
    range.plex = {true, plex};
    return range;
}
