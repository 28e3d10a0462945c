// The objects of the job-ticket service, linked with each other, and its check of a whole job: every setting against
// the others, then the page exceptions. The check has a validator of its own, so that what the pages have selected in
// the service's stays.
#pragma once

#include <vector>

#include "engine/base/TKV_Records.h"
#include "engine/media/TKV_Media.h"
#include "engine/preferences/TKV_Preference.h"
#include "engine/ticket/TKV_JobTicket.h"
#include "engine/validation/TKV_Validation.h"

struct ValidationError {
    enum Place : LONG { kJob = -1, kEngine = -2 };

    LONG code;  // the string id of the conflict's message, or the status of an engine that cannot check
    LONG page;  // the first one of the page exception, or a place
    DWORD reserved = 0;
    WideField text{255};
};

class TKV_ServiceValidation {
  public:
    // Besides the results of the ticket and of the preferences. Those who lack a whole service say what they miss.
    enum Status : LONG {
        kNoPreference = -1002,
        kNoTicket = -1003,
        kNoValidation = -1005,
        kBadIndex = -1007,
    };

    // `locked` keeps other users from writing the catalogue's files while they are read.
    TKV_ServiceValidation(WideView languageName, WideView sizesPath, WideView cataloguePath, bool locked = false);

    // True without a conflict. Otherwise the errors name each kind of conflict once, with the place where it came
    // first. Without a catalogue the service's own counts.
    bool validateJob(const JobSettingsRecord& settings, const std::vector<ExceptionRecord>& exceptions,
                     const TKV_Media* media = nullptr);

    // A setting of the job by its identifier (Setting). Others are allowed.
    static LONG checkFeatureValue(TKV_Validation& validator, DWORD featureId, LONG value);

    // An index that is not there yields 0.
    LONG getValidationErrorCount() const { return static_cast<LONG>(_errors.size()); }
    LONG getValidationErrorCode(LONG index) const { return _error(index).code; }

    // Nothing in the driver calls what follows.
    bool validateTicket(const TKV_JobTicket* ticket, const TKV_Media* media = nullptr);  // its settings and exceptions
    // The quick check of the job's settings, against what the pages have selected. Selects them and returns the first
    // conflict.
    LONG checkJobConstraints(const JobSettingsRecord& settings);
    LONG getValidationErrorPage(LONG index) const { return _error(index).page; }
    DWORD getValidationErrorReserved(LONG index) const { return _error(index).reserved; }
    WideView getValidationErrorText(LONG index) const { return _error(index).text; }

  protected:
    // They borrow each other in this order.
    TKV_Media _media;
    TKV_Validation _validation;
    TKV_Preference _preference;
    TKV_JobTicket _ticket;

  private:
    const ValidationError& _error(LONG index) const;
    void addValidationError(LONG code, LONG page);
    static void setValidationMedia(const TKV_Media& media, TKV_Validation& validator);
    void checkJobLevel(const JobSettingsRecord& settings, const TKV_Media& media, TKV_Validation& validator);
    void checkExceptionRecords(const JobSettingsRecord& settings, const std::vector<ExceptionRecord>& exceptions,
                               TKV_Validation& validator);

    std::vector<ValidationError> _errors;
};
