// The settings that a user has saved for one job, up to the ticket that the printer gets.
#include "engine/media/sample_media.h"
#include "fuzz.h"

FUZZ(input) {
    static PrintShopMachine machine;
    machine.write("C:\\job\\zuticket_1_2_3_4_5_6", "WN648" + std::string(input));
    SampleEngine engine;
    engine.setPreferenceAltPath(u"C:\\job\\zuticket_1_2_3_4_5_6");
    engine.loadPreferences();
    engine.loadTicketFromPreferences();
    const LONG result = engine.generateTicket();
    Expect(result == 0 ? engine.getTicketTextLength() > 0 : engine.getTicketTextLength() == 0);

    engine.loadValidatorSelections();
    engine.validateExceptions();
    std::vector<ExceptionRecord> exceptions(engine.getExceptionTemplateCount());
    for (size_t index = 0; index < exceptions.size(); ++index)
        engine.getExceptionTemplate(static_cast<LONG>(index), exceptions[index]);
    Expect(engine.validateJobSettings(engine.getJobSettings(), exceptions) == (engine.getValidationErrorCount() == 0));
}
