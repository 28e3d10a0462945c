// Sheets that go into a job besides its pages: a cover, separators, inserted pages. Each is a list of choices, of which
// 0 is "none", with a paper, a tray and a media type that depend on it. A constant says where all that is.
#pragma once

#include "ui/framework/controls/lists.h"

struct ExtraSheets {
    struct List {
        int label;  // shows the string of its own id
        int combo;
        SHORT PrivateDevmode::*field;
        int lockIcon = 0;  // stands beside the list while the choice or the printer leaves nothing to choose there
    };
    List choice, paper, tray, mediaType;
    SHORT PrivateDevmode::*width;
    SHORT PrivateDevmode::*length;

    std::span<const ComboRow> choices;
    CommandTrays commandTrays = CommandTrays::listed;
    // Printed sheets are the document's pages, and have no size of their own.
    bool (*hasPagePaper)(LONG choice) = [](LONG choice) { return choice == ExtraSheet::printed; };

    // Call enable() after each of these two.
    void init(Dialog dialog, DWORD choiceFilter = kAlways) const;  // fills the lists and shows the settings
    void refill(Dialog dialog) const;  // after the printer's options have changed; what is still there stays selected

    // For the selected choice. Locked sheets become "none", and a list that does not count gets its default.
    void enable(Dialog dialog, bool locked) const;

    bool differ(Dialog dialog) const;  // from the settings
    void store(Dialog dialog) const;

    // In what counts: without sheets nothing else does, and neither trays nor media types that the printer lacks.
    bool differ(const PrinterConfiguration& configuration, const PrivateDevmode& one,
                const PrivateDevmode& other) const;

  private:
    void fillLists(Dialog dialog) const;
    void store(Dialog dialog, PrivateDevmode& settings) const;
};
