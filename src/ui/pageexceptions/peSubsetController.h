// The subset panel of the page-exception editor: some pages go to an output of their own, and are stapled, jogged or
// trimmed there as a set by themselves.
#pragma once

#include "ui/pageexceptions/pageSetController.h"

struct SubsetFinishing {
    DWORD output = kUnset;  // Destination
    DWORD staple = Staple::none;
    DWORD trim = Trim::off;
    DWORD jog = Jog::none;
};

class peSubsetController {
  public:
    peSubsetController(Dialog page, pageSetController& pageSets) : _page(page), _pageSets(pageSets) {}

    void onSubsetChecked();   // offers what goes with the state of the check box, and of the pages
    void updateCheckLabel();  // while it is checked, it names the pages

    // Takes the choice of an output, staple, trim or jog button and returns 0, or shows its conflict and returns that.
    // An output begins without staples. Other ids change nothing.
    [[nodiscard]] LONG onButton(int controlId);

    void apply();  // with a clear box the pages are no subsets any more

  private:
    void showFinishing();
    LONG chooseOutput(DWORD output);
    LONG chooseStaple(DWORD staple);
    LONG chooseOption(int box, DWORD featureId, DWORD& option, DWORD on, DWORD off);
    LONG testSelection(DWORD featureId, DWORD value);

    Dialog _page;
    pageSetController& _pageSets;
    SubsetFinishing _finishing;
};
