// The texts that the render module gets for a job: the protocol, not the texts.
#include <new>
#include <tuple>

#include "config/config_language.h"
#include "driver/devmode/devmode_fit.h"
#include "driver/devmode/devmode_validate.h"
#include "entry/exports.h"
#include "ids/strings.h"
#include "joboutput/job_text.h"
#include "joboutput/render_parameters.h"
#include "pal/file_waits.h"
#include "pal/guard.h"
#include "ui/framework/messages.h"

// Lives from the start of a job to its end. The render module only carries the address.
struct QirJobState {
    // Made once by StartJob and used again for each sheet and for the end, so these calls don't
    // create a configuration of their own.
    SharedConfiguration configuration;
    DWORD sheet = 1;  // the one that comes next
};

namespace {

// Settings that the printer can work with: the render module's, which see what the texts change in them, or its own
// when there are none.
class JobSettings {
  public:
    // The reference is bound to the caller's settings if there are any, so repairs and later
    // changes land in the render module's own memory. Otherwise it is bound to _own, which is
    // filled from a null input.
    JobSettings(const PrinterConfiguration& configuration, DriverDevmode* given) : _settings(given ? *given : _own) {
        _settings = DevmodeAcceptInput(configuration, given ? &given->pub : nullptr);
        DevmodeApplyCustomSizeTarget(_settings, configuration);  // no document event does it on the XPS pipeline
    }
    // In a copy, _settings would still refer to the _own of the object that it was copied from.
    JobSettings(const JobSettings&) = delete;
    operator DriverDevmode&() { return _settings; }

  private:
    DriverDevmode _own;
    DriverDevmode& _settings;
};

INT Answer(bool fits) { return fits ? QIRJOB_DONE : QIRJOB_BUFFER_TOO_SMALL; }
INT Answer(RenderBlock block) {
    return block == RenderBlock::failed ? QIRJOB_FAILED : Answer(block == RenderBlock::written);
}

// The record may carry a null or INVALID_HANDLE_VALUE where no job was started; both count as no
// state.
QirJobState* StateOf(const QirJobRecord* job) {
    QirJobState* const state = job ? job->state : nullptr;
    return state == INVALID_HANDLE_VALUE ? nullptr : state;
}

INT StartJob(DriverDevmode* given, char* buffer, DWORD& size, QirJobRecord& job) {
    const SharedConfiguration configuration = OwnedConfiguration(ConfigCreate(job.printer, ConfigModeJob));
    if (!configuration) return QIRJOB_FAILED;
    // Asked only after the configuration exists, because the message needs it. The size of 0 tells
    // that there is no text to print.
    if (job.start.stop) {
        size = 0;
        UiShowErrorMessage(nullptr, *configuration, IDS_JOB_STOPPED_TITLE, IDS_JOB_STOPPED);
        return QIRJOB_STOPPED;
    }
    JobSettings settings(*configuration, given);
    INT result;
    // Stays 0 for outputs that have no separate text for the copies.
    DWORD copiesSize = 0;
    if (ConfigIsPlainImageOutput(*configuration)) {
        result = Answer(JobBuildRenderParameters(buffer, size, job.jobName, settings, configuration));
    } else {
        result = Answer(JobWriteTicketText(buffer, size, job.jobName, settings, configuration, true));
        if (ConfigIsApplicationPostScriptOutput(*configuration)) {
            copiesSize = job.start.copiesSize;
            // Runs even if the ticket text did not fit, so that one call reports the sizes of both
            // buffers. One that is too small is enough to ask for another call.
            if (!JobWritePsCopies(job.start.copies, copiesSize, settings, *configuration))
                result = QIRJOB_BUFFER_TOO_SMALL;
        }
    }
    // Written before the early return, since the render module needs the size most when the buffer
    // was too small.
    job.start.copiesSize = copiesSize;
    if (result != QIRJOB_DONE) return result;
    // Created only when all texts fit, so calls that are repeated with larger buffers leave no
    // state behind. From here the record carries it until QirEndJob takes it back.
    job.state = new (std::nothrow) QirJobState{configuration};
    return job.state ? QIRJOB_DONE : QIRJOB_FAILED;
}

// Of a booklet, only the sheets at which the paper may change.
bool SheetHasText(const PrivateDevmode& settings, DWORD sheet) {
    if (!settings.sBookletPrint) return true;
    // With a front cover, sheets 1 and 3 have text; in reverse order all odd ones have, such as 1,
    // 3 and 5. Otherwise it is sheet 1 alone.
    return sheet == 1 || (sheet == 3 && settings.sFrontCover) ||
           (sheet % 2 && settings.sReverseOrder == OutputOrder::reverse);
}

INT WriteSheetText(char* buffer, DWORD& size, DriverDevmode& settings, const QirJobState& state) {
    const PrinterConfiguration& configuration = *state.configuration;
    // Comes before the question about booklets, so plain image output gets its parameters for
    // every sheet.
    if (ConfigIsPlainImageOutput(configuration))
        return Answer(JobBuildSheetRenderParameters(buffer, size, settings, configuration));
    if (SheetHasText(settings.priv, state.sheet)) {
        if (ConfigIsApplicationPostScriptOutput(configuration))
            return Answer(JobWriteSheetCommand(buffer, size, settings, configuration));
        if (ConfigIsPcl5Output(configuration)) return Answer(JobWritePcl5SheetText(buffer, size));
        if (ConfigIsPcl6Output(configuration)) return Answer(JobWritePcl6SheetText(buffer, size));
    }
    // No text is a success as well: the caller must still count the sheet.
    size = 0;
    return QIRJOB_DONE;
}

INT WriteEndText(char* buffer, DWORD& size, DriverDevmode& settings, const PrinterConfiguration& configuration) {
    if (ConfigIsImageOutput(configuration))
        return Answer(JobBuildEndRenderParameters(buffer, size, settings, configuration));
    return Answer(JobWriteEndPjl(buffer, size, settings, configuration));
}

}  // namespace

INT WINAPI QirStartJob(DriverDevmode* settings, char* buffer, DWORD* size, QirJobRecord* job) {
    // Outlives the call, so a repeated call on the same thread goes on with the waits of the
    // first.
    constinit static thread_local FileWaits waits;
    if (!size || !job) return QIRJOB_FAILED;
    const FileWaitsInUse inUse(waits);
    const INT result = Guarded<INT>(QIRJOB_FAILED, [&] { return StartJob(settings, buffer, *size, *job); });
    if (result != QIRJOB_BUFFER_TOO_SMALL) waits = {};  // else the render module calls again for this job
    return result;
}

INT WINAPI QirStartSheet(DriverDevmode* given, QirJobRecord* job) {
    QirJobState* const state = StateOf(job);
    if (!state) return QIRJOB_FAILED;
    return Guarded<INT>(QIRJOB_FAILED, [&] {
        JobSettings settings(*state->configuration, given);
        // A copy, because WriteSheetText takes a plain DWORD by reference and the record's field
        // is packed. It is written back whatever the result, as it may hold the size needed.
        DWORD size = job->sheet.size;
        const INT result = WriteSheetText(job->sheet.buffer, size, settings, *state);
        job->sheet.size = size;
        // A call that is repeated with a larger buffer is for the same sheet, so only a finished
        // one counts.
        if (result == QIRJOB_DONE) ++state->sheet;
        return result;
    });
}

INT WINAPI QirEndJob(DriverDevmode* given, char* buffer, DWORD* size, QirJobRecord* job) {
    // Takes the state back at once, so it is freed on every way out, an exception included, except
    // when the buffer was too small.
    std::unique_ptr<QirJobState> state(StateOf(job));
    if (!state || !size) return QIRJOB_FAILED;
    return Guarded<INT>(QIRJOB_FAILED, [&] {
        JobSettings settings(*state->configuration, given);
        const INT result = WriteEndText(buffer, *size, settings, *state->configuration);
        if (result == QIRJOB_BUFFER_TOO_SMALL) std::ignore = state.release();  // the render module calls again
        return result;
    });
}
