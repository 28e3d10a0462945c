/*
 * Passes the drawing calls of a Machine on to free functions of the platform; the two setters
 * return the machine for chaining.
 */
#include "drawing/printed.h"
#include "testing/machine.h"

namespace platform {

std::vector<std::string> Machine::printed() const { return printedDocuments(); }

Machine& Machine::answerEscape(int escape, std::string_view answer) {
    // Unqualified, the name would find this member instead.
    platform::answerEscape(escape, answer);
    return *this;
}

Machine& Machine::addFont(std::string_view family, DWORD type, BYTE characterSet) {
    platform::addFont(wide(family), type, characterSet);
    return *this;
}

}  // namespace platform
