// What a sheet knows of each page that it can have. Whatever the framework calls on a page, it finds here.
#pragma once

#include "pal/text.h"
#include "ui/framework/context/state_holder.h"

class Dialog;

enum class Slot : SHORT {
    none = -1,  // a dialog that is no page

    // The older pages. Two are modal dialogs of the paper page.
    media = 1,
    customSizes = 2,
    paper = 3,
    paperOptions = 4,
    extraSettings = 5,
    color = 6,
    headerFooter = 8,
    deviceOptions = 10,
    settings = 11,
    colorWizard = 13,

    about = 12,

    job = 15,
    finishing = 16,
    exceptions = 17,
    notes = 18,
    jobInfo = 19,
    image = 20,
    watermarks = 21,
    fonts = 22,
    summary = 23,

    end  // stays last
};
constexpr size_t kSlotCount = static_cast<size_t>(Slot::end);

using PageHandler = void (*)(Dialog page);
using PageCommandHandler = void (*)(Dialog page, WPARAM wParam, LPARAM lParam);

// How an older page shows features of the printer's description, for the constraint check and the preview. A page
// gives the functions that it has.
struct PageFeatureControls {
    // Radio buttons for the options of one feature: duplex on the media page, colour on the colour page.
    PageHandler initButtons = nullptr;
    void (*checkButton)(Dialog page, LONG option) = nullptr;
    LONG (*checkedButton)(Dialog page) = nullptr;  // the option, -1 for none
    SHORT (*checkedValue)(Dialog page) = nullptr;  // the same as dmDuplex or dmColor

    void (*fillOutputBins)(Dialog page, int comboId, int labelId) = nullptr;  // media page
    PageHandler showFeature = nullptr;  // device-options page: the choices of the feature that its list selects
};

struct PageSlot {
    // From the page table
    WideText title;  // the property-sheet service points to it
    HPROPSHEETPAGE hPage = nullptr;
    PageHandler onInit = nullptr;
    PageCommandHandler onCommand = nullptr;
    PageFeatureControls features;

    HWND hwnd = nullptr;   // null while the page does not exist
    bool active = false;   // its first constraint check has run: from now on its controls count, not the DEVMODE
    bool changed = false;  // what the user did there is not applied yet
    StateHolder state;     // the page's own; goes with its window
};
