// A printer's constraint file: every setting of a job with page exceptions is checked against it.
#include "engine/validation/validator_testing.h"
#include "fuzz.h"

// The validator lives on from input to input, so each new file has to be reloaded, and the
// preference and exceptions are set again after that.
FUZZ(input) {
    static ValidatorMachine machine;
    static OpenValidator service;
    machine.write("C:\\job\\Media.dat", input);
    TKV_Validation& validator = service.validator;
    validator.reload();
    validator.setPreference(&service.preference);
    validator.insertException(PageException(232, 3, 5, u"OneSided"));
    validator.insertException(PageException(233, 5, 5, u"Tabloid"));
    validator.markMediaUse(1);
    // Runs from one below the first group to one past the last.
    for (LONG group = -1; group <= SettingGroup::count; ++group)
        for (LONG value : {-1, 0, 1, 2, 4, 6}) {
            LONG conflictGroup = 0;
            const LONG conflict = validator.checkValue(group, value, conflictGroup, true);
            Expect(conflictGroup >= 0 && conflictGroup <= 0xFFFF);
            // Without a conflict the group must stay 0; a conflict may come with group 0.
            Expect(conflict != 0 || conflictGroup == 0);
        }
}
