// The part of the job-ticket service that checks whole jobs: every setting against the others, then the page
// exceptions.
#pragma once

#include <windows.h>

#include <vector>

#include "engine/TKV_Records.h"
#include "engine/TKV_Validation.h"

class TKV_JobTicket;

struct ValidationError {
    enum Place : LONG { kJob = -1, kEngine = -2 };

    LONG code = 0;     // the string id of the conflict's message, or an engine status
    LONG page = kJob;  // the first one of the page exception
    DWORD reserved = 0;
    WideField text{255};
};

class TKV_ServiceValidation {
  public:
    virtual ~TKV_ServiceValidation() = default;

    // True without a conflict. Otherwise the errors tell each kind of conflict once, where it was first found. Without
    // a catalogue the service's own is taken.
    bool validateJob(const JobSettingsRecord& settings, const std::vector<ExceptionRecord>& exceptions,
                     const TKV_Media* media = nullptr);
    bool validateTicket(const TKV_JobTicket* ticket, const TKV_Media* media = nullptr);

    // The first conflict of the job's settings, or 0. They become the ticket's settings and the validator's selections.
    LONG checkJobConstraints(const JobSettingsRecord& settings);

    // An index that is not there is answered with 0.
    LONG getValidationErrorCount() const { return static_cast<LONG>(_errors.size()); }
    LONG getValidationErrorCode(LONG index) const;
    LONG getValidationErrorPage(LONG index) const;
    DWORD getValidationErrorReserved(LONG index) const;
    WideView getValidationErrorText(LONG index) const;

  protected:
    // What the service owns; null while it has none.
    virtual const TKV_Media* validationMedia() const = 0;
    virtual TKV_Validation* ownValidator() const = 0;
    virtual TKV_JobTicket* validatedTicket() const = 0;

  private:
    std::vector<ValidationError> _errors;
};
