// The job ticket: the comment block that tells the printer how to run the job. Without a controller there is none.
//
//     std::string text(UiGenerateJobTicket(TicketOutput::postScript), '\0');
//     UiCopyJobTicketText(text.data(), text.size());
#pragma once

#include <string>

#include "pal/text.h"

void UiSetJobName(const WCHAR* name);  // null keeps the one before, at first "untitled"
void UiSetMediaComments(bool on);      // whether the block names the job's medium; off when a tray is chosen
void UiSetEdgeToEdge(bool on);

enum class TicketOutput { pcl = 1, postScript = 4 };  // for PCL every line is a PJL comment
LONG UiGenerateJobTicket(TicketOutput output);        // the size of the text with its terminator; 0 without a text

// What the ticket that was generated last does not tell the printer, or not as it was set, for want of room there.
enum class TicketLoss { nothing, chapters, shifts, sides, everything };
TicketLoss UiGetTicketLoss();
bool UiCanTicketNameAllPages();  // false: whatever the ticket is to be, all of it would be lost

// Returns 0, or TKV_JobTicket::kBufferTooSmall and a buffer full of zeros. Without a text the buffer stays as it is.
LONG UiCopyJobTicketText(char* buffer, size_t size);

// Nothing in the driver calls what follows.
std::string UiGetBuildString();  // of the driver, as the block has it
