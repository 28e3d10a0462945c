#include "ui/pages/summary/summary_page.h"

#include "ids/help.h"
#include "ids/page_texts.h"
#include "ids/summary_page.h"
#include "ui/framework/routing.h"
#include "ui/pages/summary/summary_rows.h"
#include "ui/pages/summary/user_templates.h"

namespace {

void SummaryPageOnSetActive(Dialog page) {
    SettingsSummaryList(page);
    page.markChanged();
}

void OnClick(Dialog page, int id) {
    switch (id) {
        case IDC_TEMPLATE_APPLY:
            return UserTemplateApplySelection(page);
        case IDC_TEMPLATE_OPEN:
            return UserTemplateOpen(page);
        case IDC_TEMPLATE_SAVE:
            return UserTemplateSave(page);
        case IDC_TEMPLATE_DELETE:
            return UserTemplateDelete(page);
    }
}

}  // namespace

void SummaryPageInit(Dialog page) {
    page.setOwnTexts({IDC_TEMPLATE_GROUP, IDC_TEMPLATE_LIST_LABEL, IDC_TEMPLATE_HINT});
    page[IDC_SUMMARY_GROUP].setText(page.plainString(IDS_SUMMARY));
    page.setTexts({{IDC_TEMPLATE_APPLY, IDS_TEMPLATE_APPLY},
                   {IDC_TEMPLATE_DELETE, IDS_TEMPLATE_DELETE},
                   {IDC_TEMPLATE_OPEN, IDS_TEMPLATE_OPEN},
                   {IDC_TEMPLATE_SAVE, IDS_TEMPLATE_SAVE}});
    UserTemplatesInit(page);
    SettingsSummaryList(page);
}

void SummaryPageOnCommand(Dialog page, WPARAM wParam, LPARAM) {
    if (HIWORD(wParam) == BN_CLICKED)
        OnClick(page, LOWORD(wParam));
    else if (LOWORD(wParam) == IDC_TEMPLATE_LIST)
        UserTemplateOnSelection(page);
    page.markChanged();
}

INT_PTR CALLBACK SummaryPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr PageRouting routing = {.slot = Slot::summary,
                                            .helpTopic = HELP_SUMMARY_PAGE,
                                            .commands = Commands::own,
                                            .onSetActive = SummaryPageOnSetActive};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
