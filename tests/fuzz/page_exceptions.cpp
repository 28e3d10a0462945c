// Page exceptions of a settings file, with any keys and values, read into an area that holds anything. What is read of
// them comes back when it is written again.
#include "driver/devmode/settings_exceptions.h"
#include "fuzz.h"
#include "testing/machine.h"

namespace {

// Counts, styles, blocks and pages with low indices, so that keys often repeat or refer to each
// other.
constexpr const char* kKeys[] = {
    "StyleCount",        "BlockCount",       "StyleType0",       "StyleType1",       "StyleType2",
    "StyleUsage0",       "StyleBin0",        "StylePaperSize1",  "StyleWMAlpha0",    "StyleWMPositionX0",
    "StyleOverlayFile0", "StyleWMFileName0", "StyleWMFileName1", "StyleWMFileName2", "BlockStyleIndex0",
    "BlockPageCount0",   "BlockPageCount1",  "BlockPage0-0",     "BlockPage1-2",
};

// Values end with a semicolon.
std::string FileOf(std::string_view input) {
    std::string file = "[PrinterSettings]\r\n";
    // One byte picks the key and the rest up to the semicolon is the value: a zero byte and "3;"
    // give StyleCount=3. A value may hold line breaks and so bring lines of its own.
    while (input.size() > 1) {
        file.append(kKeys[TakeByte(input) % std::size(kKeys)]) += "=";
        const std::string_view value = input.substr(0, input.find(';'));
        // Without a semicolon the value is the whole rest, and one more would be too many to
        // remove.
        input.remove_prefix(std::min(input.size(), value.size() + 1));
        file.append(value) += "\r\n";
    }
    return file;
}

}  // namespace

FUZZ(input) {
    static platform::Machine machine;
    const SettingsSection original(TEXT("C:\\original.qst"), TEXT("PrinterSettings"));
    const SettingsSection copy(TEXT("C:\\copy.qst"), TEXT("PrinterSettings"));
    // The lowest bit chooses the pipeline; the other seven give the byte, 0 to 127, that fills the
    // records before reading.
    const uint8_t options = TakeByte(input);
    const bool xpsPipeline = options & 1;
    const auto info = std::make_unique<ExceptionInfo>();
    std::memset(info->records, options / 2, sizeof info->records);
    machine.write("C:\\original.qst", FileOf(input)).write("C:\\copy.qst", "");

    // Writes what the record holds now to the copy and returns the text of that file.
    const auto save = [&] {
        SettingsValues values;
        WritePageExceptions(values, xpsPipeline, *info);
        Expect(copy.store(values));
        return machine.read("C:\\copy.qst");
    };

    ReadPageExceptions(*original.load(), xpsPipeline, *info);
    // The first text is what reading made of the input, which may be less than the input said. It
    // is the measure for the second.
    const std::string file = save();
    *info = {};
    // The record was cleared, so what is saved now can only come from the copy.
    ReadPageExceptions(*copy.load(), xpsPipeline, *info);
    Expect(save() == file);
}
