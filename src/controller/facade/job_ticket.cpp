/*
 * Passes the ticket's inputs to the controller, has it generate the text and copies that text out.
 * Name and switches have to be set before UiGenerateJobTicket to show in its text. Its result
 * gives the buffer size for UiCopyJobTicketText, and UiGetTicketLoss then tells what did not fit.
 */
#include "controller/facade/job_ticket.h"

#include "controller/facade/current_controller.h"

void UiSetJobName(const WCHAR* name) { CallController(&TKV_Controller::setJobName, name); }
void UiSetMediaComments(bool on) { CallController(&TKV_Controller::setMediaComments, on); }
void UiSetEdgeToEdge(bool on) { CallController(&TKV_Controller::setEdgeToEdge, on); }

LONG UiGenerateJobTicket(TicketOutput output) {
    using Form = TKV_Controller::TicketForm;
    return CallController(&TKV_Controller::generateTicket,
                          output == TicketOutput::postScript ? Form::plain : Form::pjl);
}

TicketLoss UiGetTicketLoss() {
    // The checks run from the greatest loss down and the first hit is returned. A ticket that
    // lacks both chapters and sides therefore reports chapters.
    if (CallController(&TKV_Controller::getTicketResult) == kWriterTextFull) return TicketLoss::everything;
    // The fallback true means "nothing missing", so no loss is reported where there is no
    // controller.
    if (!AskControllerOr(true, &TKV_Controller::hasTicketAllChapters)) return TicketLoss::chapters;
    if (!AskControllerOr(true, &TKV_Controller::hasTicketAllShifts)) return TicketLoss::shifts;
    return AskControllerOr(true, &TKV_Controller::hasTicketAllSides) ? TicketLoss::nothing : TicketLoss::sides;
}

bool UiCanTicketNameAllPages() { return AskControllerOr(true, &TKV_Controller::canTicketNameAllPages); }

LONG UiCopyJobTicketText(char* buffer, size_t size) {
    return CallController(&TKV_Controller::copyTicketText, buffer, size);
}

// Nothing in the driver calls what follows.
std::string UiGetBuildString() { return CallController(&TKV_Controller::getBuildString); }
