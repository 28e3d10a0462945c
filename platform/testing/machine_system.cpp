/*
 * Sets the machine's clock, language and user; the latter two are values below HKCU.
 */
#include <strsafe.h>

#include "registry/registry.h"
#include "system/environment.h"
#include "testing/machine.h"

namespace platform {

Machine& Machine::setClock(Time utc) {
    platform::setClock(utc);
    return *this;
}

Machine& Machine::setLanguage(LANGID language) {
    // Room for eight hexadecimal digits and the terminator: language 0x0407 is written as
    // "00000407".
    char16_t digits[9];
    StringCchPrintfW(digits, 9, u"%08X", language);
    registry::write(u"HKCU\\Control Panel\\International", u"Locale", digits);
    return *this;
}

Machine& Machine::setUser(std::string_view name) {
    registry::write(u"HKCU\\Volatile Environment", u"USERNAME", wide(name));
    makeUserFolders();
    return *this;
}

}  // namespace platform
