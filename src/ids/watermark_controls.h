// Controls of the watermark page.
#pragma once

#define IDC_WATERMARK_LIST 1398
#define IDC_WATERMARK_FIRST_PAGE_ONLY 1404
