// Two panels of the page-exception editor that share their list and their choice of a medium: one prints pages on
// another medium, the other inserts sheets before or after them.
#pragma once

#include "ui/pageexceptions/listed_exceptions.h"

using SubstitutionRecord = ListedException;  // its detail says whether it is punched

class substitutionController {
  public:
    enum class Mode { medium = 1, insert };

    substitutionController(Dialog page, pageSetController& pageSets) : _page(page), _pageSets(pageSets) {}

    void setUpList();  // for one of the two panels; reads the rows when they are out of date
    void updateButtons();

    void apply(Mode mode);
    void removeSelected();

    LONG getCount() const { return static_cast<LONG>(_records.size()); }

  private:
    void reload();
    void loadFromEngine();
    void fillList();

    Dialog _page;
    pageSetController& _pageSets;
    std::vector<SubstitutionRecord> _records;
    bool _needsColumns = true;
    std::optional<DWORD> _shownEdits;  // UiGetPageExceptionEdits when the rows were read
};
