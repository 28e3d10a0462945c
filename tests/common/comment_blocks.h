// Comment blocks as the printer reads them.
#pragma once

#include <initializer_list>
#include <string>

// Each line gets the prefix in front and CR LF behind, the last one too. With the prefix "# " the
// lines "a" and "b" become "# a\r\n# b\r\n"; an empty list gives an empty text.
inline std::string block(std::initializer_list<std::string> lines, const char* prefix = "") {
    std::string text;
    for (const std::string& line : lines)
        text.append(prefix).append(line).append("\r\n");
    return text;
}

// A PostScript job on Letter for which nothing was set.
struct PlainJob {
    // Filled by position in this order. All four are strings, so two swapped values would still
    // compile.
    std::string build, collation, title, user;
};
// The collation goes into two lines, the other fields into one each, and they are inserted without
// escaping. Doubled and trailing blanks are part of the text.
inline std::string blockOf(const PlainJob& job) {
    return block({
        "%!PS-Adobe-3.0",
        "%%StartWTNComments",
        "%Driver Build: " + job.build,
        "%QVXBody: (Letter) on",
        "%QVXPrintMethod: print",
        "%QVXOutputMedia:  top ",
        "%%Requirements:  numcopies(1)  staple(none)  fold(none)  simplex  " + job.collation + " jog(none) ",
        "%QVXRequirements: numcopies(1)  staple(none)  fold(none)  simplex  " + job.collation + " jog(none) ",
        "%QVXCovers: (Letter) none",
        "%QVXRotation: 0",
        "%QVXError: on (Letter)",
        "%QVXActOn: ",
        "%%Title: (" + job.title + ")",
        "%%For: (" + job.user + ")",
        "%%Emulation: postscript",
        "%%Routing: ()",
        "%%DocumentPrinterRequired: () (QT4705)",
        "%%DocumentMedia: (Letter) 612 792 75 (white) (plain) ",
        "%QVXMedia: (Letter) sides(2) ",
        "%QVXEngineGRET: off ",
        "%QVXSpool: on ",
        "%QVXReqPunch: 0",
        "%QVXReqReorderSheets: facedown",
        "%%EndWTNComments",
        "%%EndComments",
        "/ZerakDriver7PgNum (Covers43281) def",
    });
}
