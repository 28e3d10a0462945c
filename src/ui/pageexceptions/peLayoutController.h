// The layout panel of the page-exception editor: sides, the side of the sheet, rotation and the start of a chapter.
// Apply gives the pages all four choices, and takes away what is left to the job.
#pragma once

#include "ui/pageexceptions/pageSetController.h"

class peLayoutController {
  public:
    peLayoutController(Dialog page, pageSetController& pageSets);

    // Takes the choice of a button and returns 0, or shows its conflict and returns that. Other ids change nothing.
    [[nodiscard]] LONG onButton(int controlId);
    void clearValues();  // as with the first button of each group

    void apply();

  private:
    LONG testValue(DWORD featureId, DWORD value);

    Dialog _page;
    pageSetController& _pageSets;
    std::array<int, 4> _chosenButtons;
};
