// Loads a preferences file and sees to it that nothing of it gets lost from then on.
#pragma once

#include <string>

#include "engine/preferences/TKV_Preference.h"
#include "fuzz.h"
#include "testing/machine.h"

inline void LoadAndKeep(const std::string& file) {
    static platform::Machine machine;
    const auto saveAgain = [&] {
        TKV_Preference store(u"C:\\settings.dsf", u"English");
        store.setAltPath(u"C:\\settings.dsf", 15);
        store.load({});
        store.save();
        return machine.read("C:\\settings.dsf");
    };
    machine.write("C:\\settings.dsf", file);
    const std::string saved = saveAgain();
    Expect(saveAgain() == saved);
}
