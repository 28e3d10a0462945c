// The summary panel of the page-exception editor: a row for each setting that some pages have of their own.
#pragma once

#include "ui/pageexceptions/listed_exceptions.h"

using SummaryRecord = ListedException;  // its detail is the value in words

class peSummaryController {
  public:
    enum class Rows { selected, all };

    peSummaryController(Dialog page, pageSetController& pageSets) : _page(page), _pageSets(pageSets) {}

    void setUpList();  // when the panel is shown; reads the rows when they are out of date
    void removeEntries(Rows rows);

    bool needsColumns() const { return _needsColumns; }  // it has not been shown yet

  private:
    void reload();
    void loadFromEngine();
    void nameMediaOfSubsets();
    void addRecordsOf(LONG range);
    void fillList();
    void updateButtons();

    Dialog _page;
    pageSetController& _pageSets;
    std::vector<SummaryRecord> _records;
    bool _needsColumns = true;
    std::optional<DWORD> _shownEdits;  // UiGetPageExceptionEdits when the rows were read
};
