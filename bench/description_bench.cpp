// Loads the model of a large description, and the whole configuration of its printer, while expat merely parses the
// file.
#include <cstring>

#include "bench.h"
#include "config/configuration.h"
#include "config/store/printer_access.h"
#include "config/updf/model_load.h"
#include "testing/driver_files.h"
#include "testing/machine.h"

namespace {

// A lower bound: copies are added whole until the text reaches it, so the file ends up somewhat
// larger than the figure printed at the end.
constexpr size_t kDescriptionSize = 1'000'000;
constexpr int kRounds = 100;
constexpr char kSample[] = "QIR-900";

// Gives all features, options, units and texts other names, so that the copy has its own beside the original's.
std::string Renamed(const std::string& text, int copy) {
    std::string result;
    // Everything before this position has been copied to the result. Each round copies up to the
    // closing quote of the next attribute value and stops there, so that a suffix can still go
    // inside the quotes: with copy 2, ID="Tray" becomes ID="Tray_2".
    size_t at = 0;
    for (size_t value; (value = text.find("=\"", at)) != text.npos;) {
        const size_t end = text.find('"', value + 2);
        result.append(text, at, end - at);
        // All the text before the equals sign, so ends_with looks at the end of the attribute's
        // name. ClassifyingID also ends with ID and has to be excepted by name: its value stays
        // the same in every copy. IDRef and Setting values get the same suffix as the names, so
        // references within a copy still match.
        const std::string_view attribute = std::string_view(text).substr(0, value);
        const bool isName = (attribute.ends_with("ID") && !attribute.ends_with("ClassifyingID")) ||
                            attribute.ends_with("IDRef") || attribute.ends_with("Setting");
        if (isName) result += "_" + std::to_string(copy);
        at = end;
    }
    return result + text.substr(at);
}

// The sample press over and over, until the description is large enough.
std::string MakeDescription() {
    const std::string press = platform::contentOf(platform::samplePrinters() / kSample / "CFG.XML");
    // The part from the header up to the closing tag is what gets repeated. The opening before it
    // and the closing after it occur once, so the result is still one well-formed document.
    const size_t begin = press.find("<updf:Header>"), end = press.find("</updf:PrintCapabilities>");
    std::string text = press.substr(0, end);
    for (int copy = 1; text.size() < kDescriptionSize; ++copy)
        text += Renamed(press.substr(begin, end - begin), copy);
    return text + press.substr(end);
}

}  // namespace

int main() {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "description_bench";
    platform::Machine machine(folder);
    platform::Printer printer = platform::samplePrinter(kSample);
    *std::ranges::find(printer.files, "CFG.XML", &platform::DriverFile::name) = {"CFG.XML", MakeDescription()};
    // The description has to be replaced before this call, since the machine installs the files
    // that the printer holds now.
    machine.install(printer);
    const std::string path = printer.folder + "\\CFG.XML";
    const WideText description = FromUtf8(path);
    const PrinterHandle handle = OpenPrinterByName(TEXT("QIR-900"));

    Milliseconds model, configuration, expat;
    size_t options = 0;
    for (int round = 0; round < kRounds; ++round) {
        // The model is built and destroyed inside the measured work, so freeing it counts too. The
        // option count starts again at zero in each round, or it would add up over all of them.
        model.measure([&] {
            DescriptionModel loaded;
            ModelLoad(loaded, description.c_str(), nullptr, ConfigModeSheets);
            options = 0;
            for (const FeatureRecord& feature : loaded.features)
                options += feature.options.size();
        });
        // The temporary is destroyed at the end of the statement, so this time also includes both
        // creating and freeing.
        configuration.measure([&] { OwnedConfiguration(ConfigCreate(handle.get(), ConfigModeSheets)); });
        expat.measure([&] {
            XML_Parser parser = XML_ParserCreateNS(nullptr, '|');
            ParseFile(parser, folder / "c/Windows/System32/spool/drivers/x64/3/CFG.XML");
            XML_ParserFree(parser);
        });
    }
    std::filesystem::remove_all(folder);
    printf(
        "a description of %.0f MB with %zu options: model %.2f ms, whole configuration %.2f ms, expat %.2f ms (%.0f "
        "%%)\n",
        kDescriptionSize / 1e6, options, model.best, configuration.best, expat.best, 100 * model.best / expat.best);
}
