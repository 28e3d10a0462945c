// A settings file with lists of any length and order: what is read of it comes back when it is written again.
#include "config/settings_lists.h"
#include "fuzz.h"
#include "testing/machine.h"

namespace {

const WideText kOriginal = TEXT("C:\\original.qst"), kCopy = TEXT("C:\\copy.qst");

void CheckWatermarks() {
    SettingsWriteWatermarkSection(kCopy, SettingsReadWatermarkSection(kOriginal));
    const auto records = SettingsReadWatermarkSection(kCopy);
    SettingsWriteWatermarkSection(kCopy, records);
    Expect(SettingsReadWatermarkSection(kCopy) == records);
}

void CheckCustomSizes() {
    PrinterConfiguration configuration;
    configuration.userSizes = SettingsReadCustomSizeSection(kOriginal);
    SettingsWriteCustomSizeSection(kCopy, configuration);
    Expect(SettingsReadCustomSizeSection(kCopy).size() == configuration.userSizes.size());
}

void CheckFontSubstitutions() {
    const auto pairs = SettingsReadFontSubstitutionSection(kOriginal);
    if (pairs) SettingsWriteFontSubstitutionSection(kCopy, *pairs);
    if (pairs && !pairs->empty()) Expect(SettingsReadFontSubstitutionSection(kCopy)->size() == pairs->size());
}

}  // namespace

FUZZ(input) {
    static platform::Machine machine;
    machine.write("C:\\original.qst", input).write("C:\\copy.qst", "");
    CheckWatermarks();
    CheckCustomSizes();
    CheckFontSubstitutions();
    Expect(!SettingsReadInstallableOptionsSection(kOriginal).starts_with(WCHAR{}));
}
