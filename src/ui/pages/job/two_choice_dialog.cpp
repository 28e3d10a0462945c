/*
 * Fills a question dialog with its texts and turns the button that closes it into one of the
 * TwoChoice values. The routing table connects both handlers to the dialog procedure.
 */
#include "ui/pages/job/two_choice_dialog.h"

#include "ids/dialogs.h"
#include "ids/ps_job_options.h"
#include "ids/strings.h"
#include "ui/framework/routing.h"

namespace {

void TwoChoiceDialogInit(Dialog dialog) {
    dialog.setTitle(IDS_CHOICE_TITLE);
    dialog.setTexts({{IDC_CHOICE_QUESTION, IDS_CHOICE_QUESTION},
                     {IDC_CHOICE_FIRST, IDS_CHOICE_FIRST},
                     {IDC_CHOICE_SECOND, IDS_CHOICE_SECOND},
                     {IDC_CHOICE_OK, IDS_OK},
                     {IDC_CANCEL, IDS_CANCEL}});
    // One answer is checked from the start, so that OK alone is a valid reply.
    dialog[IDC_CHOICE_FIRST].check();
    dialog.centerOnSheet();
}

bool TwoChoiceDialogCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    const int id = LOWORD(wParam);
    // A second button that is not checked counts as the first answer. Other commands return false,
    // which leaves the dialog open.
    if (id == IDC_CHOICE_OK)
        dialog.end(dialog[IDC_CHOICE_SECOND].isChecked() ? TwoChoice::second : TwoChoice::first);
    else if (id == IDC_CANCEL || id == IDCANCEL)
        dialog.end(TwoChoice::cancelled);
    else
        return false;
    return true;
}

}  // namespace

INT_PTR CALLBACK TwoChoiceDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr DialogRouting routing = {.onInit = TwoChoiceDialogInit, .onCommand = TwoChoiceDialogCommand};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}
