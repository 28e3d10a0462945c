/*
 * Installs or removes units of a printer on request, then tells what the printer can do with them.
 * Both entry points first build a ChangedPrinter, which opens the printer, creates its
 * configuration, and applies and saves the changes; their answers then come from that same
 * configuration. The table is collected in Sections and printed only at the very end, so a problem
 * on the way leaves no half-finished table. Wrong input and failures leave as exceptions,
 * WrongCall for a change without its sign and Problem for what the printer does not permit.
 */
#include "abilities.h"

#include <cstdio>

#include "commands.h"
#include "config/config_media.h"
#include "config/config_options.h"
#include "config/config_papers.h"
#include "config/store/printer_access.h"

using platform::utf8;

namespace {

using Configuration = const PrinterConfiguration&;

// Lengths are in hundredths of a millimetre, of which an inch has 2540. So 21000 gives "210" when
// metric, and 21590 gives "8.5" otherwise. Four significant digits without trailing zeros fit the
// buffer even when an exponent is needed.
std::string lengthText(double length, bool metric) {
    char text[16];
    std::snprintf(text, sizeof text, "%.4g", length / (metric ? 100 : 2540));
    return text;
}

std::string sizeText(double width, double height, bool metric) {
    return lengthText(width, metric) + " x " + lengthText(height, metric) + (metric ? " mm" : " in");
}

// Rows below one heading, which only the first one has.
class Sections {
  public:
    // The heading waits for the next row. If none is added before the next heading begins, it is
    // replaced and never shown, so empty sections vanish.
    void begin(std::string_view heading) { _heading = heading; }
    // The exchange hands the heading to this row and leaves an empty one for the rows after it.
    void add(std::string name) { _table.add({std::exchange(_heading, ""), std::move(name)}); }
    void add(std::string name, std::string remark) {
        _table.add({std::exchange(_heading, ""), std::move(name), std::move(remark)});
    }
    void print() const { _table.print(); }

  private:
    Columns _table;
    std::string _heading;
};

void showUnits(Configuration configuration, Sections& sections) {
    sections.begin("Units");
    for (LONG unit = 0; unit < ConfigGetInstallableOptionCount(configuration); ++unit) {
        // The queries and the model's list share one index. The name read here is the one
        // changeUnits understands, so what stands in brackets can be given back as a change:
        // "installed (-FoldUnit)" shows how to remove that unit.
        const std::string id = utf8(configuration.model.installableOptions[unit].name);
        const bool installed = ConfigIsInstallableOptionInstalled(configuration, unit);
        const bool attachable = ConfigIsInstallableOptionAttachable(configuration, unit);
        sections.add(utf8(ConfigGetInstallableOptionDisplayName(configuration, unit)),
                     installed    ? "installed (-" + id + ")"
                     : attachable ? "not installed (+" + id + ")"
                                  : "needs another unit first");
    }
    sections.begin("Memory");
    sections.add(utf8(ConfigGetSelectedRamDisplayName(configuration)),
                 std::to_string(ConfigGetMemorySize(configuration)) + " MB for jobs");
}

void showPapers(Configuration configuration, Sections& sections) {
    sections.begin(utf8(ConfigGetMediaSizeFeatureLabel(configuration)));
    for (LONG paper = 0; paper < ConfigGetPaperCount(configuration); ++paper) {
        if (ConfigIsPaperDisabledAt(configuration, paper)) continue;
        // This entry stands for any size the user may choose, not for one paper. It shows the
        // smallest and the largest size instead, always in millimetres, as it has no unit of its
        // own to ask for.
        const bool any = ConfigGetPaperIdAt(configuration, paper) == DMPAPER_USER;
        const std::string size =
            any ? sizeText(ConfigGetMinCustomPaperWidth(configuration), ConfigGetMinCustomPaperHeight(configuration),
                           true) +
                      " to " +
                      sizeText(ConfigGetMaxCustomPaperWidth(configuration),
                               ConfigGetMaxCustomPaperHeight(configuration), true)
                : sizeText(ConfigGetPaperWidthAt(configuration, paper), ConfigGetPaperHeightAt(configuration, paper),
                           ConfigIsPaperMetricAt(configuration, paper));
        sections.add(utf8(ConfigGetPaperLabelAt(configuration, paper)), size);
    }
}

// Queries is a type whose static functions answer for one kind of option, so bins and media types
// share this loop. Disabled options are left out, and if all are disabled the heading does not
// appear.
template <typename Queries>
void showOptions(Configuration configuration, Sections& sections, const WideText& heading) {
    sections.begin(utf8(heading));
    for (LONG option = 0; option < Queries::optionCount(configuration); ++option)
        if (!Queries::isOptionDisabled(configuration, option))
            sections.add(utf8(Queries::optionLabel(configuration, option)));
}

LONG unitNamed(Configuration configuration, std::string_view name) {
    std::vector<std::string> units;
    // Every unit is kept, in the model's order, so that a position in this list is also the unit's
    // index for the configuration calls.
    for (const auto& unit : configuration.model.installableOptions)
        units.push_back(utf8(unit.name));
    return static_cast<LONG>(indexOf("unit", name, units));
}

// "+FoldUnit" installs a unit, "-FoldUnit" removes it.
void changeUnits(PrinterConfiguration& configuration, const Arguments& changes) {
    // Changes take effect one after the other, and each is judged by what those before it have
    // left. A unit that needs another must therefore come after it in the same call.
    for (const std::string_view change : changes) {
        if (!change.starts_with('+') && !change.starts_with('-'))
            throw WrongCall("a unit comes with + or goes with -, not \"" + std::string(change) + "\"");
        const LONG unit = unitNamed(configuration, change.substr(1));
        // Removing asks no question first. Installing a unit that is already there is let through,
        // so repeating a change is no error.
        if (change.starts_with('-'))
            ConfigUninstallOption(configuration, unit);
        else if (ConfigIsInstallableOptionInstalled(configuration, unit) ||
                 ConfigIsInstallableOptionAttachable(configuration, unit))
            ConfigInstallOption(configuration, unit);
        else
            throw Problem(utf8(ConfigGetInstallableOptionDisplayName(configuration, unit)) +
                          " needs another unit first");
    }
    // Saved once, after the last change; an exception in the loop leaves before this point.
    // Without changes nothing is saved, so merely asking about a printer does not write its
    // settings.
    if (!changes.empty() && !ConfigSaveInstallableOptions(configuration, true))
        throw Problem("the units cannot be saved");
}

// The order of the members matters: the configuration is created with the printer's handle, so the
// handle must be opened first, and it is closed last.
struct ChangedPrinter {
    ChangedPrinter(Host& host, const Arguments& changes)
        : printer(OpenPrinterByName(platform::wide(host.printerName()))),  // the host's own handle may only print
          configuration(ConfigCreate(printer.get(), ConfigModeSheets)) {
        // Has to come before the changes, which use the configuration without looking whether
        // there is one.
        if (!configuration) throw Problem("the description of " + host.printerName() + " cannot be read");
        changeUnits(*configuration, changes);
    }

    PrinterHandle printer;
    OwnedConfiguration configuration;
};

}  // namespace

std::vector<std::string> unitsAfter(Host& host, const Arguments& changes) {
    const ChangedPrinter changed(host, changes);
    Configuration configuration = *changed.configuration;
    // The names are copied into strings of their own, because the configuration is freed on
    // return.
    std::vector<std::string> names;
    for (LONG unit = 0; unit < ConfigGetInstallableOptionCount(configuration); ++unit)
        if (ConfigIsInstallableOptionInstalled(configuration, unit))
            names.push_back(utf8(ConfigGetInstallableOptionDisplayName(configuration, unit)));
    return names;
}

void showAbilities(Host& host, const Arguments& changes) {
    // Comes first, so that the table shows the printer as it is after the changes.
    const ChangedPrinter changed(host, changes);
    Configuration configuration = *changed.configuration;
    Sections sections;
    showUnits(configuration, sections);
    showPapers(configuration, sections);
    showOptions<InputBinQueries>(configuration, sections, ConfigGetInputBinFeatureLabel(configuration));
    showOptions<MediaTypeQueries>(configuration, sections, ConfigGetMediaTypeFeatureLabel(configuration));
    showOptions<OutputBinQueries>(configuration, sections, ConfigGetOutputBinFeatureLabel(configuration));
    sections.print();
}
