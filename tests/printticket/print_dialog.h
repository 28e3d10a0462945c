// An application's print dialog, which makes tickets out of the capabilities. Each has the next option of every
// feature.
//
//     PrintDialog dialog(press);
//     while (dialog.hasMoreOptions()) {
//         const std::string parts = dialog.nextTicket();
//         ...
//     }
#pragma once

#include <map>
#include <set>

#include "printticket/bound_provider.h"

// What a ticket chooses or capabilities offer, without page exceptions: "psk:DocumentNUp/qim:NUpBorders qim:On". An
// option without a name is known by its values: "psk:PagePoster ?(psk:SheetsPerPage=4)".
std::set<std::string> optionsIn(const Ticket& ticket);

class PrintDialog {
  public:
    explicit PrintDialog(BoundProvider& press);

    bool hasMoreOptions() const;  // that have not been in a ticket
    std::string nextTicket();     // the parts of one

  private:
    using Element = Ticket::Element;
    using Choices = std::map<const Element*, const Element*>;  // the option of a feature and of its sub-features

    struct Feature {
        const Element* offered;
        std::vector<Choices> choices;
        size_t next = 0;
    };

    std::vector<Choices> choicesFor(const Element& feature);
    void findSubFeaturesOf(const Element& feature, const Element& option);
    std::string partsFor(const Element& feature, const Choices& choices);
    std::string featureFor(const Element& feature, const Choices& choices);
    std::string propertyFor(const Element& property);
    std::string entryFor(const std::string& parameter) const;

    BoundProvider& _press;
    const Ticket _capabilities;
    std::vector<Feature> _features;
    std::map<const Element*, std::set<std::string>> _subFeatures;  // of an option; one that isn't here has them all
    std::set<std::string> _parameters;                             // that the part refers to
};
