// The summary panel of the page-exception editor: a row for each setting that some pages have of their own.
#pragma once

#include "ui/pageexceptions/pageSetController.h"

struct SummaryRecord : PageSpan {
    DWORD itemId = 0;  // PageFeature
    DWORD value = 0;
    WideText valueText = {};
    WideText medium = {};
};

class peSummaryController {
  public:
    enum class Rows { selected, all };

    peSummaryController(Dialog page, pageSetController& pageSets) : _page(page), _pageSets(pageSets) {}

    void setUpList(bool reloadRows);  // when the panel is shown
    void reload();
    void removeEntries(Rows rows);

    bool needsColumns() const { return _needsColumns; }  // it has not been shown yet
    bool isChanged() const { return _isChanged; }        // from the first removal on

  private:
    Dialog _page;
    pageSetController& _pageSets;
    std::vector<SummaryRecord> _records;
    bool _needsColumns = true;
    bool _isChanged = false;
};
