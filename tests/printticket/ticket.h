// Print tickets and capabilities as tests write and read them.
//
// Names have the prefixes psk, psf, qim, mxdw, xsd, and oem for the printer's own namespace, whatever prefixes the
// document uses. A path leads from the root through names: "psk:DocumentNUp/qim:NUpBorders". An option without a name
// is called "?".
#pragma once

#include <string>
#include <string_view>
#include <vector>

// The parts of a ticket, to be joined with +.
std::string feature(std::string_view name, std::string_view option, std::string_view inOption = {},
                    std::string_view subFeatures = {});  // an empty option has no name
std::string scored(std::string_view property, long long value);
std::string reference(std::string_view property, std::string_view parameter);
std::string parameter(std::string_view name, long long value);
std::string parameter(std::string_view name, std::string_view text);

// A whole ticket around such parts.
std::string ticketText(std::string_view parts, std::string_view printerNamespace);

// Read by libxml2. The test fails when the text is not well formed, or a name or value has an undeclared prefix.
class Ticket {
  public:
    Ticket(std::string text, std::string_view printerNamespace);
    const std::string& text() const { return _text; }

    int count(std::string_view path) const;
    bool has(std::string_view path) const { return count(path) > 0; }
    // Of a feature, with a blank between them; "(absent)" without the feature.
    std::string options(std::string_view path) const;
    // Of a property or a parameter; "(absent)" without one.
    std::string value(std::string_view path) const;
    // Of an element's children; of the root's without a path.
    std::vector<std::string> names(std::string_view path = {}) const;

    // An element on one line, with its children in brackets, "=" before a value, "->" before the parameter that it
    // refers to, and "!" after an option that is not offered:
    //   psk:PagePoster(?(psk:SheetsPerPage=4))
    // A display name follows in single quotes. The selection type "pick one" is a "*", and an option that is offered
    // has a "+":
    //   psk:PageOrientation'Orientation'*(psk:Portrait+'Portrait' psk:Landscape+'Landscape')
    std::string outline(std::string_view path) const;

    struct Element {
        std::string kind;  // "Feature", "Option" ...
        std::string name;
        std::string constrained;
        bool hasValue = false;
        std::string value;
        std::vector<Element> children;
    };
    const Element& root() const { return _root; }

  private:
    std::vector<const Element*> find(std::string_view path) const;

    std::string _text;
    Element _root;
};
