// The pages of the driver's two property sheets, in the order of their tabs.
#pragma once

#include "ids/dialogs.h"
#include "ids/strings.h"
#include "ui/framework/sheet_pages.h"
#include "ui/pageexceptions/exceptions_page.h"
#include "ui/pages/about/about.h"
#include "ui/pages/finishing_page.h"
#include "ui/pages/fonts/fonts_page.h"
#include "ui/pages/image_align_page.h"
#include "ui/pages/job/main_job_page.h"
#include "ui/pages/job_info_page.h"
#include "ui/pages/job_notes_page.h"
#include "ui/pages/summary/summary_page.h"
#include "ui/pages/watermarks/watermark_page.h"

// Slot, title, template on the document sheet and on the device sheet, dialog procedure, command and init handler.
inline constexpr PageTableEntry PageTable[] = {
    {Slot::job, IDS_PAGE_JOB, IDD_JOB_PAGE, 0, MainJobPageProc, MainJobPageCommand, MainJobPageInit},
    {Slot::finishing, IDS_PAGE_FINISHING, IDD_FINISHING_PAGE, 0, FinishingPageProc, FinishingPageOnCommand,
     FinishingPageInit},
    {Slot::exceptions, IDS_PAGE_EXCEPTIONS, IDD_EXCEPTIONS_PAGE, 0, PageExceptionPageProc, PageExceptionOnCommand,
     PageExceptionInit},
    {Slot::notes, IDS_PAGE_NOTES, IDD_NOTES_PAGE, 0, JobNotesPageProc, JobNotesPageCommand, JobNotesPageInit},
    {Slot::jobInfo, IDS_PAGE_JOB_INFO, IDD_JOB_INFO_PAGE, 0, JobInfoPageProc, JobInfoPageCommand, JobInfoPageInit},
    {Slot::image, IDS_PAGE_IMAGE, IDD_IMAGE_PAGE, 0, ImageAlignPageProc, ImageAlignPageCommand, ImageAlignPageInit},
    {Slot::watermarks, IDS_PAGE_WATERMARKS, IDD_WATERMARKS_PAGE, 0, WatermarkPageProc, WatermarkPageCommand,
     WatermarkPageInit},
    {Slot::fonts, IDS_PAGE_FONTS, IDD_FONTS_PAGE, IDD_DEVICE_FONTS_PAGE, FontSubstitutionPageProc,
     FontSubstitutionPageCommand, FontSubstitutionPageInit},
    {Slot::summary, IDS_PAGE_SUMMARY, IDD_SUMMARY_PAGE, 0, SummaryPageProc, SummaryPageOnCommand, SummaryPageInit},
};

// Both sheets are opened with this one object: OpenDocumentSheet and OpenDeviceSheet pass it to
// SheetAddPages, and the context's isDeviceSheet tells them apart. Which pages a sheet can show
// follows from the template columns: in the table only the fonts row names a template for the
// device sheet, the others have 0 there. The about page stands outside the table, with the same
// template for both sheets and neither a command nor an init handler. A new tab is a new row in
// PageTable, at the place where it is to appear.
inline constexpr SheetPages kDriverPages = {
    .table = PageTable,
    .aboutPage = {Slot::about, IDS_PAGE_ABOUT, IDD_ABOUT_PAGE, IDD_ABOUT_PAGE, AboutPageProc},
    .aboutDialogProc = AboutButtonDialogProc,
};
