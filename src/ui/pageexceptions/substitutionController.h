// Two panels of the page-exception editor that share their list and their choice of a medium: one prints pages on
// another medium, the other inserts sheets before or after them.
#pragma once

#include "ui/pageexceptions/pageSetController.h"

// A row of the list: a range of the engine.
struct SubstitutionRecord : PageSpan {
    DWORD itemId = 0;  // PageFeature::medium, insertBefore or insertAfter
    DWORD value = 0;   // of an insert: its Destination
    bool isPunched = false;
    WideText medium = {};
};

class substitutionController {
  public:
    enum class Mode { medium = 1, insert };

    substitutionController(Dialog page, pageSetController& pageSets) : _page(page), _pageSets(pageSets) {}

    void setUpList(bool reloadRows);  // when one of the two panels is shown
    void reload();
    void updateButtons();

    void apply(Mode mode);
    void removeSelected();

    LONG getCount() const { return static_cast<LONG>(_records.size()); }
    bool isChanged() const { return _isChanged; }  // from the first Apply or removal on

  private:
    Dialog _page;
    pageSetController& _pageSets;
    std::vector<SubstitutionRecord> _records;
    bool _needsColumns = true;
    bool _isChanged = false;
};
