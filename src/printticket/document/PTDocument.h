// The ticket or the capabilities of one call to the provider, together with the printer that they describe.
//
// One writer serves both. In capabilities, features and options get their display names and marks, every option of a
// table is listed, and parameters are defined. In a ticket there is the bare selected option, and parameters get their
// values.
//
//     constexpr OptionRow kOrientations[] = {
//         {"Portrait"_psk, DMORIENT_PORTRAIT, IDS_PT_PORTRAIT},
//         {"Landscape"_psk, DMORIENT_LANDSCAPE, IDS_PT_LANDSCAPE},
//     };
//
//     const SchemaElement feature = document.WriteFeature("PageOrientation"_psk, IDS_PT_ORIENTATION);
//     document.WriteOptions(feature, kOrientations, holder ? OrientationOf(*holder) : kNoValue);
//
//     if (const auto orientation = document.ReadOption("PageOrientation"_psk, kOrientations)) ...
//
// The functions of this class take a name without a namespace, such as "DocumentScreen"_oem, for one of the printer's
// own. Those of its base classes and of SchemaElement need Resolve(name).
#pragma once

#include <span>

#include "config/config_language.h"
#include "config/configuration.h"
#include "printticket/schema/PrintSchemaDocument.h"

// An option, the value that stands for it in the DEVMODE, and the id of its display name.
struct OptionRow {
    QName name;
    LONG value;
    DWORD text = 0;
};

// For capabilities, where no DEVMODE is there to give one.
constexpr LONG kNoValue = 0;

template <typename Limits>
struct Parameter {
    QName name;
    DWORD text;  // 0 for no display name
    Limits limits;
};
using IntegerParameter = Parameter<IntegerLimits>;
using StringParameter = Parameter<StringLimits>;

// A display name: none, the id of one of the driver's texts, or a text.
struct Label {
    Label() = default;
    Label(DWORD textId) : id(textId) {}
    Label(WideText given) : text(std::move(given)) {}

    DWORD id = 0;
    WideText text;
};

// Whether a feature offers options to pick one from, or only holds other features.
enum class Selection { pickOne, none };

class PTDocument : public PrintSchemaDocument {
  public:
    enum class Mode { ticket, validation, capabilities };
    PTDocument(Mode mode, const PrinterConfiguration& configuration);

    void SetPrinter(HANDLE printer) { _printer = printer; }
    HANDLE printer() const { return _printer; }
    const PrinterConfiguration& configuration() const { return _configuration; }
    bool isPostScript() const { return ConfigIsApplicationPostScriptOutput(_configuration); }
    void Prepare() {}  // before the first feature of a ticket; no printer needs anything there
    bool IsCapabilities() const { return _mode == Mode::capabilities; }

    QName Resolve(QName name) const { return {name.uri.empty() ? _printerNamespace : name.uri, name.local}; }
    QName Numbered(QName stem, LONG number);  // "DocumentMediaException" and 2 give "DocumentMediaException2"

    SchemaElement WriteFeature(QName name, const Label& label = {}, Selection selection = Selection::pickOne);
    SchemaElement WriteSubFeature(const SchemaElement& parent, QName name, const Label& label = {},
                                  Selection selection = Selection::pickOne);
    // Of those that were written here. The print system refuses a ticket with a choice that nobody has made.
    void RemoveFeaturesWithoutOption();

    // A ticket gets one option of a feature, the first. In capabilities, one that is not offered is listed as
    // constrained by the device's settings.
    SchemaElement WriteOption(const SchemaElement& feature, QName name, const Label& label = {}, bool offered = true);
    // Every row in capabilities; in a ticket the first row that has the value, whose option is returned.
    SchemaElement WriteOptions(const SchemaElement& feature, std::span<const OptionRow> options, LONG value);
    void WriteDisplayName(const SchemaElement& element, const Label& label);

    // The definition in capabilities, the value in a ticket.
    void WriteParameter(const IntegerParameter& parameter, LONG value = kNoValue);
    void WriteParameter(const StringParameter& parameter, WideView value = {});

    // The value of the row that has this name, or that the ticket selects for this feature.
    std::optional<LONG> ValueOf(QName option, std::span<const OptionRow> options) const;
    std::optional<LONG> ReadOption(QName feature, std::span<const OptionRow> options);

  private:
    WideText TextOf(const Label& label) const;

    struct Choice {
        SchemaElement parent, feature;
    };

    const PrinterConfiguration& _configuration;
    HANDLE _printer = INVALID_HANDLE_VALUE;
    Mode _mode;
    WideView _printerNamespace;
    std::vector<Choice> _choices;  // that a ticket should have an option for
};

inline SchemaElement PtFindRootProperty(PTDocument& document, QName name) { return document.root().FindProperty(name); }

// The prefix that the description wants for the printer's namespace, else "oem".
WideText ConfigGetPrivateNamespacePrefix(const PrinterConfiguration& configuration);
