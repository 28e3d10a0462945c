#include "ui/pages/job/main_job_page.h"

#include "controller/facade/job_settings.h"
#include "controller/facade/job_ticket.h"
#include "controller/facade/media_catalogue.h"
#include "controller/facade/settings_controller.h"
#include "ids/help.h"
#include "ids/job_page.h"
#include "ids/ps_job_options.h"
#include "ids/strings.h"
#include "pal/file_status.h"
#include "ui/framework/controls/BusyPage.h"
#include "ui/framework/message_dialog.h"
#include "ui/framework/messages.h"
#include "ui/framework/routing.h"
#include "ui/framework/sheet_pages.h"
#include "ui/pages/about/branded_about.h"
#include "ui/pages/job/copies_and_sides.h"
#include "ui/pages/job/job_saving.h"
#include "ui/pages/job/media_fields.h"
#include "ui/pages/job/paper_and_layout.h"
#include "ui/pages/job/ps_job_options.h"

namespace {

// A number of more digits may not fit a LONG, and would then be read as 0.
constexpr DWORD kLongestNumber = 9;

// Returns whether the catalogue could be read. The list shows what the controller has in either case.
bool MainJobPageStartController(Dialog page) {
    const SheetContext& sheet = page.sheet();
    if (!UiHasController()) UiStartControllerForSheet(*sheet.config, *sheet.devmode, sheet.access());
    if (!UiHasController()) {
        UiShowMessageText(page, page.string(IDS_ENGINE_NOT_STARTED));
        return false;
    }
    const std::optional<WideText> remembered = UiGetRememberedCataloguePath();
    const bool isRead = remembered && !FileIsMissing(*remembered)
                            ? FileExists(*remembered) && UiLoadMediaCatalogue(*remembered) == CatalogueLoad::loaded
                            : UiGetMediaStatus() == 0;
    ListCatalogue(page);
    ListPapersAndTrays(page);
    return isRead;
}

void MainJobPageRefresh(Dialog page) {
    const BusyPage busy(page);
    RefreshCopiesAndSides(page);
    RefreshMediaFields(page);
    RefreshPaperAndLayout(page);
    ShowMediaHint(page);
}

void MainJobPageMarkChanged(Dialog page) { page.markChanged(); }

void AskForPostScriptOptions(Dialog page) {
    RunModalDialog(page, IDD_PS_JOB_OPTIONS, PsJobOptionsDialogProc);
    // Its Defaults button resets the whole DEVMODE.
    RefreshCopiesAndSides(page);
    ShowPaperAndPagesPerSheet(page);
}

void OnClick(Dialog page, int id) {
    if (id == IDC_JOB_ABOUT) return ShowBrandedAbout(page);
    if (id == IDC_JOB_POSTSCRIPT) return AskForPostScriptOptions(page);
    OnCopiesAndSidesClick(page, id);
    OnMediaClick(page, id);
    OnPaperAndLayoutClick(page, id);
}

void OnNotification(Dialog page, int id, WORD code) {
    // Not when the focus passes through: a cover that is given its medium again gets punched like the job.
    if (id == IDC_JOB_MEDIA && code == LBN_SELCHANGE) MainJobPageStoreMediaChoice(page);
    OnCopiesAndSidesNotification(page, id, code);
    OnPaperAndLayoutNotification(page, id, code);
}

void MainJobPageOnSpin(Dialog page, WORD code, int barId) {
    const BusyPage busy(page);
    OnCopiesAndSidesSpin(page, code, barId);
    if (barId == IDC_JOB_SCALING_SPIN) OnScalingSpin(page, code);
    MainJobPageMarkChanged(page);
}

// The Enter key closes the sheet without taking the focus from an edit, and another page is shown before it gets that.
bool OnMessage(Dialog page, UINT message, WPARAM, LPARAM lParam) {
    if (message == WM_NOTIFY && reinterpret_cast<const NMHDR*>(lParam)->code == PSN_KILLACTIVE) FinishScaling(page);
    return false;
}

DWORD MessageAbout(TicketLoss loss) {
    if (loss == TicketLoss::chapters) return IDS_JOB_TOO_MANY_CHAPTERS;
    if (loss == TicketLoss::shifts) return IDS_JOB_TOO_MANY_SHIFTS;
    return loss == TicketLoss::sides ? IDS_JOB_TOO_MANY_SIDES : IDS_JOB_TICKET_TOO_LONG;
}

// The printer would get the job without its ticket, or without some of its chapters, shifts or sides. Now it can still
// be changed.
bool MainJobPageMayApply(Dialog page) {
    TakeOverJobSettings(page);  // a template may have replaced them since the page was last shown
    const TicketLoss loss = TryJobSettings(page.sheet());
    if (loss == TicketLoss::nothing) return true;
    UiShowErrorMessage(page, page.config(), IDS_PAGE_JOB, MessageAbout(loss));
    return false;
}

// Whether the page has changed or not: it saves for all the others. A full disk does not keep the sheet open: nobody
// could leave it.
void MainJobPageApply(Dialog page) {
    const bool isSaved = SaveJobSettings(page.sheet());
    // Another catalogue may stand for one that its user may no longer read, and that every new sheet would miss again.
    if (isSaved || page.sheet().opening.hasMissedFile) KeepCatalogueChoice(page);
    if (!isSaved) UiShowErrorMessage(page, page.config(), IDS_PAGE_JOB, IDS_JOB_NOT_SAVED);
    SheetApplyPage(page.sheet(), Slot::job);
}

void MainJobPageDestroy(Dialog page) {
    UndoCatalogueChoice(page);
    UiDeleteController();
}

}  // namespace

void MainJobPageInit(Dialog page) {
    const BusyPage busy(page);
    const FileWaitsInUse waits(page.sheet().opening);
    const bool isCatalogueRead = MainJobPageStartController(page);
    UiGiveJobToUser();

    InitCopiesAndSides(page);
    InitMediaFields(page);
    InitPaperAndLayout(page);
    page.setText(IDC_JOB_ABOUT, IDS_SHARED_ABOUT);
    for (const int edit : {IDC_JOB_COPIES, IDC_JOB_BOOKLET_PAGES, IDC_JOB_SCALING})
        page[edit].limitText(kLongestNumber);

    MainJobPageRefresh(page);
    UiSetMediaComments(true);
    if (isCatalogueRead) MainJobPageStoreMediaChoice(page);  // it may no longer have the medium that was saved
}

void MainJobPageCommand(Dialog page, WPARAM wParam, LPARAM) {
    if (!BusyPage::is(page)) {
        const BusyPage busy(page);
        if (HIWORD(wParam) == BN_CLICKED)
            OnClick(page, LOWORD(wParam));
        else
            OnNotification(page, LOWORD(wParam), HIWORD(wParam));
        ShowMediaHint(page);
    }
    MainJobPageMarkChanged(page);
}

INT_PTR CALLBACK MainJobPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr PageRouting routing = {.slot = Slot::job,
                                            .helpTopic = HELP_JOB_PAGE,
                                            .commands = Commands::own,
                                            .onSetActive = MainJobPageRefresh,
                                            .mayApply = MainJobPageMayApply,
                                            .onApply = MainJobPageApply,
                                            .onDestroy = MainJobPageDestroy,
                                            .onVScroll = MainJobPageOnSpin,
                                            .onMessage = OnMessage};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
