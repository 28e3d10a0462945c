// Texts that more than one page shows. What a single page needs stands in that page's own header.
#pragma once

// Buttons
#define IDS_BUTTON_OK 10001
#define IDS_BUTTON_CANCEL 10105
#define IDS_BUTTON_CLOSE 1632
#define IDS_BUTTON_NEW 3037
#define IDS_BUTTON_EDIT 7019
#define IDS_BUTTON_ADD 10094
#define IDS_BUTTON_DELETE 10093
#define IDS_BUTTON_DEFAULTS 3042
#define IDS_ABOUT_DRIVER 12011

// Job information, and its rows in the summary
#define IDS_SEND_TO 12077
#define IDS_DESTINATION 12091
#define IDS_STORE 13089
#define IDS_PRINTER_REQUIRED 10060
#define IDS_INSERT_TEXT 10070
#define IDS_INSERT_FILE 10077
#define IDS_PLACE_IN_TICKET 13028
#define IDS_TICKET_END 13077
#define IDS_TICKET_START 13078
