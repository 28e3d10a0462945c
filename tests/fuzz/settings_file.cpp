// A settings file with lists of any length and order: what is read of it comes back when it is written again.
#include "config/settings_lists.h"
#include "fuzz.h"
#include "testing/machine.h"

namespace {

// The first file holds the input and is only read here, while the second takes what the checks
// write.
const WideText kOriginal = TEXT("C:\\original.qst"), kCopy = TEXT("C:\\copy.qst");

// Has each section that the checks read. Its two watermarks carry different keys, one with text
// and font, the other with an image, scale and position.
constexpr char kSound[] =
    "[InstallableOptions]\nFinisher=1\nMemory=512\n"
    "[CustomSizes]\nNumCustomSizes=1\nCustomName0=Badge\nCustomWidth0=5400\nCustomLength0=8600\nCustomMetric0=1\n"
    "[Watermarks]\nNumWatermarks=2\nWMType0=1\nWMString0=\" Draft\"\nWMAngle0=450\nWMRTL0=1\nWMCharSet0=0\n"
    "WMFace0=Arial\nWMBold0=0\nWMItalic0=0\nWMSize0=72\nWMColor0=00C0C0C0\nWMOutline0=0\nWMFontFile0=a.ttf\n"
    "WMFileName0=1.wmb\nWMColorFile0=1.wmc\nWMResolution0=600\nWMWidth0=9\nWMHeight0=9\n"
    "WMType1=2\nWMString1=Logo\nWMImageName1=logo.png\nWMScaleX1=50\nWMPositionY1=-254\n"
    "[FontSubstitutions]\nFontSubSize=17\nFontSubSys0=Arial\nFontSubPrt0=Helvetica\nNumFontSubs=1\n";

// The comparison begins after one round trip: the records of the input may change at the first
// writing, but those read from the copy must then stay equal.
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

// A missing section gives no list and nothing is written. An empty list is written but not read
// back, as the dereference below needs a list to be there.
void CheckFontSubstitutions() {
    const auto pairs = SettingsReadFontSubstitutionSection(kOriginal);
    if (pairs) SettingsWriteFontSubstitutionSection(kCopy, *pairs);
    if (pairs && !pairs->empty()) Expect(SettingsReadFontSubstitutionSection(kCopy)->size() == pairs->size());
}

}  // namespace

FUZZ(input) {
    static platform::Machine machine;
    // Three of four byte values give an edited seed, and the fourth the raw bytes: 5 % 4 is 1 and
    // edits, 4 % 4 is 0 and does not.
    const bool fromSeed = TakeByte(input) % 4;
    // The machine is static and outlives an input, so both files are set anew each time.
    machine.write("C:\\original.qst", fromSeed ? Edited(kSound, input) : std::string(input)).write("C:\\copy.qst", "");
    CheckWatermarks();
    CheckCustomSizes();
    CheckFontSubstitutions();
    Expect(!SettingsReadInstallableOptionsSection(kOriginal).starts_with(WCHAR{}));
}
