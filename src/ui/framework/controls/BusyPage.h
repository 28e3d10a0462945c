// A page is notified of what it does itself: of every text that it gives an edit, and of the focus that a message takes
// from a list and gives back. A handler for any notification would then run inside itself, and show its message again.
//
//     if (BusyPage::is(page)) return;
//     const BusyPage busy(page);
#pragma once

#include <utility>

#include "ui/framework/controls/dialog.h"

class BusyPage {
  public:
    explicit BusyPage(Dialog page) : _busy(page.state<State>().busy), _wasBusy(std::exchange(_busy, true)) {}
    ~BusyPage() { _busy = _wasBusy; }
    BusyPage(const BusyPage&) = delete;
    BusyPage& operator=(const BusyPage&) = delete;

    static bool is(Dialog page) { return page.state<State>().busy; }

  private:
    struct State {
        bool busy = false;
    };

    bool& _busy;
    const bool _wasBusy;
};
