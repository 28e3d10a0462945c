// The settings of a job by their identifiers: where each is kept, and which rules of the constraint file it has to
// pass.
#include <algorithm>
#include <variant>

#include "controller/TKV_Controller.h"

namespace {

using Job = JobSettingsRecord;

// What setFeature was given, in one form for all rules. Each rule takes the parts it needs; extra
// is read only for the last page of a print range.
struct NewValue {
    DWORD value;
    WideView text;
    DWORD extra;
};

// Settings that are more than their field.

void KeepMediumUnlessNamed(Job& job, const NewValue& given) {
    // An empty name leaves the body medium as it is, whereas the other sheets below accept an
    // empty name.
    if (!given.text.empty()) job.bodyMedia = given.text;
}

// Sheets that get a medium are punched like the job.
template <WideField Job::*medium, bool Job::*punch>
void Sheet(Job& job, const NewValue& given) {
    job.*medium = given.text;
    job.*punch = job.punch != 0;
}
constexpr auto Interleaves = Sheet<&Job::secondMedia, &Job::separatorPunch>;
constexpr auto FrontCoverSheet = Sheet<&Job::frontCoverMedia, &Job::frontCoverPunch>;
constexpr auto BackCoverSheet = Sheet<&Job::backCoverMedia, &Job::backCoverPunch>;
constexpr auto ErrorSheet = Sheet<&Job::errorPageMedia, &Job::errorPagePunch>;

void KnownSides(Job& job, const NewValue& given) {
    // An unknown value becomes one-sided instead of being refused.
    job.sidesCode = Sides::IsKnown(given.value) ? given.value : DWORD{Sides::oneSided};
}

void FirstAndLastPage(Job& job, const NewValue& given) {
    job.firstPage = given.value;
    job.lastPage = given.extra;
}

template <bool Job::*flag, WideField Job::*text>
void FlagWithText(Job& job, const NewValue& given) {
    job.*flag = given.value != 0;
    // Switching off clears the text, even if one was passed along, so no old name or path stays
    // behind the flag.
    job.*text = job.*flag ? given.text : WideView();
}
constexpr auto StoreUnderName = FlagWithText<&Job::store, &Job::storedJobName>;
constexpr auto RequirePrinter = FlagWithText<&Job::printerRequired, &Job::requiredPrinter>;

void SendInsteadOfPrinting(Job& job, const NewValue& given) {
    FlagWithText<&Job::ripDestination, &Job::ripPath>(job, given);
    // The two exclude each other. Switching the destination off therefore turns printing on,
    // whatever print was before.
    job.print = !job.ripDestination;
}

// Read as a signed number, so values from 0x80000000 up count as not punched, just like 0.
bool IsPunched(const Job& job) { return static_cast<LONG>(job.punch) > 0; }

void PunchAllSheets(Job& job, const NewValue& given) {
    // Stored first, because IsPunched reads this field in the lines that follow.
    job.punch = given.value;
    // Without holes in the job, every sheet loses its punch. With them, a sheet in use gets it,
    // and one not in use keeps what it had. A front cover without punch thus gains it when its
    // kind is not none, and stays without otherwise.
    const auto follow = [&](bool& punch, bool inUse) { punch = IsPunched(job) && (inUse || punch); };
    follow(job.frontCoverPunch, job.frontCoverKind != Cover::none);
    follow(job.backCoverPunch, job.backCoverKind != Cover::none);
    follow(job.errorPagePunch, job.errorPageKind != ErrorPage::none);
    follow(job.separatorPunch, job.separator);
}

void Inverted(Job& job, const NewValue& given) { job.pdfPrinterHalftone = given.value == 0; }

// The settings of the job's record. A field that is a number takes the value, a flag is on with any value but 0, a text
// takes the text; where a rule is named, that does it instead.

enum Access { kRead = 1, kWrite = 2, kBoth = kRead | kWrite };
// The default of a row without a group. _select lets such a setting through without asking the
// validator.
constexpr LONG kUnchecked = -1;

// One row says everything about a setting: the type held by the variant decides how the value is
// stored and read, the group what it is checked as. A new plain setting needs a row and nothing
// else.
struct JobSetting {
    DWORD id;
    Access access;
    std::variant<DWORD Job::*, bool Job::*, WideField Job::*> field;
    LONG group = kUnchecked;
    void (*rule)(Job&, const NewValue&) = nullptr;
};

// clang-format off
constexpr JobSetting kJobSettings[] = {
    // identifier                   access  field                      checked as                      rule
    {Setting::bodyMedium,           kBoth,  &Job::bodyMedia,           SettingGroup::bodyMedium,       KeepMediumUnlessNamed},
    {Setting::secondMedium,         kBoth,  &Job::secondMedia,         SettingGroup::secondMedium,     Interleaves},
    {Setting::frontCover,           kBoth,  &Job::frontCoverKind,      SettingGroup::frontCover},
    {Setting::frontCoverMedium,     kBoth,  &Job::frontCoverMedia,     SettingGroup::frontCoverMedium, FrontCoverSheet},
    {Setting::backCover,            kBoth,  &Job::backCoverKind,       SettingGroup::backCover},
    {Setting::backCoverMedium,      kBoth,  &Job::backCoverMedia,      SettingGroup::backCoverMedium,  BackCoverSheet},
    {Setting::errorPage,            kBoth,  &Job::errorPageKind,       SettingGroup::errorPage},
    {Setting::errorPageMedium,      kBoth,  &Job::errorPageMedia,      SettingGroup::errorPageMedium,  ErrorSheet},
    {Setting::separator,            kBoth,  &Job::separator,           SettingGroup::separator},
    {Setting::separatorMedium,      kBoth,  &Job::separatorMedia,      SettingGroup::separatorMedium},

    {Setting::sides,                kBoth,  &Job::sidesCode,           SettingGroup::plex,             KnownSides},
    {Setting::destination,          kBoth,  &Job::destination,         SettingGroup::destination},
    {Setting::staple,               kBoth,  &Job::staple,              SettingGroup::staple},
    {Setting::jog,                  kBoth,  &Job::jog,                 SettingGroup::jog},
    {Setting::trim,                 kBoth,  &Job::trim,                SettingGroup::trim},
    {Setting::mirrorAxis,           kBoth,  &Job::mirrorAxis},

    {Setting::copies,               kBoth,  &Job::copies},
    {Setting::collate,              kBoth,  &Job::collate,             SettingGroup::collate},
    {Setting::option202,            kRead,  &Job::jobOption202},
    {Setting::printRange,           kWrite, &Job::firstPage,           kUnchecked,                     FirstAndLastPage},
    {Setting::print,                kBoth,  &Job::print},
    {Setting::storeOn,              kRead,  &Job::store},
    {Setting::store,                kBoth,  &Job::storedJobName,       kUnchecked,                     StoreUnderName},
    {Setting::ripDestination,       kBoth,  &Job::ripDestination,      kUnchecked,                     SendInsteadOfPrinting},
    {Setting::ripPath,              kRead,  &Job::ripPath},
    {Setting::printerRequired,      kBoth,  &Job::printerRequired,     kUnchecked,                     RequirePrinter},
    {Setting::requiredPrinter,      kRead,  &Job::requiredPrinter},
    {Setting::email,                kBoth,  &Job::email},
    {Setting::operatorMessage,      kBoth,  &Job::operatorMessage},
    {Setting::routing,              kBoth,  &Job::routing},
    {Setting::chargeNumber,         kBoth,  &Job::chargeNumber},

    {Setting::punch,                kBoth,  &Job::punch,               SettingGroup::punch,            PunchAllSheets},
    {Setting::frontCoverPunch,      kBoth,  &Job::frontCoverPunch,     SettingGroup::frontCoverPunch},
    {Setting::backCoverPunch,       kBoth,  &Job::backCoverPunch,      SettingGroup::backCoverPunch},
    {Setting::errorPagePunch,       kRead,  &Job::errorPagePunch},
    {Setting::separatorPunch,       kRead,  &Job::separatorPunch},

    {Setting::proofSet,             kBoth,  &Job::proofSet,            SettingGroup::proofSet},
    {Setting::userName,             kBoth,  &Job::userName},
    {Setting::body,                 kWrite, &Job::bodyFlag},
    {Setting::bookletSize,          kBoth,  &Job::bookletSize,         SettingGroup::booklet},
    {Setting::gret,                 kBoth,  &Job::gret},
    {Setting::option229,            kBoth,  &Job::jobOption229},
    {Setting::option230,            kBoth,  &Job::jobOption230},
    {Setting::rotation,             kBoth,  &Job::rotation},

    {Setting::pdfAutoCenter,        kWrite, &Job::pdfAutoCenter},
    {Setting::pdfBinaryOk,          kWrite, &Job::pdfBinaryOk},
    {Setting::pdfFitToPage,         kWrite, &Job::pdfFitToPage},
    {Setting::pdfPrinterHalftone,   kWrite, &Job::pdfPrinterHalftone,  kUnchecked,                     Inverted},
    {Setting::pdfMediaMatchAll,     kWrite, &Job::pdfMediaMatchAll},
    {Setting::pdfPrintAnnotations,  kWrite, &Job::pdfPrintAnnotations},
    {Setting::outputMode,           kWrite, &Job::mode},
};

// Those that the preferences keep beside the record, for the DEVMODE.
using Options = PreferenceOptions;
// When there is no engine to ask, getFeature answers with withoutEngine, for example 100 for the
// scale.
constexpr struct OptionSetting {
    DWORD id;
    std::variant<DWORD Options::*, bool Options::*> field;
    LONG withoutEngine;
} kOptionSettings[] = {
    {Setting::paperSource,      &Options::paperSource,      kUsualPaperSource},
    {Setting::centerScaledPage, &Options::centerScaledPage, 1},
    {Setting::scalePercent,     &Options::scalePercent,     100},
    {Setting::rotate180,        &Options::rotate180,        0},
    {Setting::controlDBefore,   &Options::controlDBefore,   0},
    {Setting::controlDAfter,    &Options::controlDAfter,    0},
    {Setting::imageCompression, &Options::imageCompression, 0},
    {Setting::postScriptErrors, &Options::postScriptErrors, 0},
    {Setting::passThrough,      &Options::passThrough,      0},
};
// clang-format on

const JobSetting* FindJobSetting(DWORD id, Access access) {
    // The first row with the id counts, so an id may stand in the table only once. A read and a
    // write rule for one setting have to share a row.
    const JobSetting* row = std::ranges::find(kJobSettings, id, &JobSetting::id);
    // A row without the wanted access is treated like no row. Setting a read-only id such as
    // ripPath therefore goes on to _setEngineFeature, ends in setOption and changes nothing.
    return row != std::end(kJobSettings) && (row->access & access) != 0 ? row : nullptr;
}

const OptionSetting* FindOptionSetting(DWORD id) {
    const OptionSetting* row = std::ranges::find(kOptionSettings, id, &OptionSetting::id);
    return row != std::end(kOptionSettings) ? row : nullptr;
}

// The setting's field in the record, when there is a setting and its field has this type.
template <typename Field, typename Record, typename Row>
auto* FieldOf(Record& record, const Row* setting) {
    // The table's pointers are to members of the plain record type. The const of a record that is
    // only read has to be removed to name the same type, otherwise get_if would not compile. The
    // returned pointer is to const again for such a record.
    const auto* member = setting ? std::get_if<Field std::remove_const_t<Record>::*>(&setting->field) : nullptr;
    return member ? &(record.**member) : nullptr;
}

void Store(Job& job, const JobSetting& setting, const NewValue& given) {
    // A rule replaces the plain storing altogether, so it has to write the row's field itself.
    if (setting.rule) return setting.rule(job, given);
    // The variant holds one type, so only one of these three finds a field.
    if (DWORD* number = FieldOf<DWORD>(job, &setting)) *number = given.value;
    if (bool* flag = FieldOf<bool>(job, &setting)) *flag = given.value != 0;
    if (WideField* text = FieldOf<WideField>(job, &setting)) *text = given.text;
}

}  // namespace

LONG TKV_Controller::setFeature(DWORD id, DWORD value, WideView text, DWORD extra) {
    // Both flags fall before anything is checked, so they are also off after a value was refused.
    _pristine = false;
    _defaultsLoaded = false;
    if (!_service) return 0;
    const JobSetting* setting = FindJobSetting(id, kWrite);
    if (!setting) return _setEngineFeature(id, value, text);

    // A conflict is returned before the record is touched, so a refused value leaves the job as it
    // was. For the caller, 0 means that there was none.
    if (const LONG conflict = _select(setting->group, value)) return conflict;
    _changeJob([&](JobSettingsRecord& job) { Store(job, *setting, {value, text, extra}); });
    // Has to follow the storing: the rules for these settings have just given the covers the job's
    // punch, and this takes it away again where the medium does not allow it.
    if (id == Setting::punch || id == Setting::frontCoverMedium || id == Setting::backCoverMedium)
        _keepHolesOutOfCovers();
    // The stored value is asked, so the ranges follow the same test as the sheets in
    // PunchAllSheets.
    if (id == Setting::punch) _punchAllPageRanges(IsPunched(_job()));
    // The output mode is needed in two places, the job's record and the ticket.
    if (id == Setting::outputMode) _service->setTicketPdfMode(value == OutputMode::pdf);
    return 0;
}

// With each new medium a cover is punched like the job again, also when the user had left its holes out. A medium that
// cannot be punched goes without.
void TKV_Controller::_keepHolesOutOfCovers() {
    // The results are only combined with the present flags, so this can take a punch away but
    // never add one. Anything but 0 from the check counts as an obstacle.
    const bool front = _checkHolesIn(_job().frontCoverMedia) == 0, back = _checkHolesIn(_job().backCoverMedia) == 0;
    _changeJob([&](JobSettingsRecord& job) {
        job.frontCoverPunch = job.frontCoverPunch && front;
        job.backCoverPunch = job.backCoverPunch && back;
    });
}

// The settings that are not in the job's record.
LONG TKV_Controller::_setEngineFeature(DWORD id, DWORD value, WideView text) {
    switch (id) {
        case Setting::checkOnly:
            // Only the validator learns of this value; nothing is stored for it here.
            return _select(SettingGroup::checkOnly, value);
        case Setting::sheetOrder:
            // Checked first, so that an order with a conflict never reaches the engine.
            if (const LONG conflict = _select(SettingGroup::sheetOrder, value)) return conflict;
            setSheetOrder(value);
            break;
        case Setting::narrowBooks:
            setNarrowBooks(value);
            break;
        case Setting::edgeToEdge:
            // Only 1 switches it on. The flags in the record differ, as they take any value but 0.
            setEdgeToEdge(value == 1);
            break;
        case Setting::title:
            _service->setTicketTitle(EncodedForPrinter(text));
            break;
        default:
            // An id found in no table ends here as well. setOption ignores it, and the caller gets
            // 0.
            setOption(id, value);
    }
    return 0;
}

// The validator keeps a value that has no conflict. Its rules know whether sheets are punched, not with which holes.
LONG TKV_Controller::_select(LONG group, DWORD value) {
    if (group == kUnchecked) return 0;
    if (group == SettingGroup::punch || group == SettingGroup::frontCoverPunch || group == SettingGroup::backCoverPunch)
        value = value != 0;
    LONG conflictGroup;
    return checkFeatureConstraint(group, static_cast<LONG>(value), conflictGroup, true);
}

LONG TKV_Controller::getFeature(DWORD id) const {
    const JobSetting* inRecord = FindJobSetting(id, kRead);
    // The record is asked first, then the options, then the few settings that the engine has
    // apart. An unsigned value above the range of LONG comes out negative.
    if (const DWORD* number = FieldOf<DWORD>(_job(), inRecord)) return static_cast<LONG>(*number);
    if (const bool* flag = FieldOf<bool>(_job(), inRecord)) return *flag;
    if (const OptionSetting* setting = FindOptionSetting(id)) {
        if (!_service) return setting->withoutEngine;
        const Options& options = _service->getPreferenceOptions();
        if (const bool* flag = FieldOf<bool>(options, setting)) return *flag;
        // A field that is not a flag has to be a number, as the variant has only these two types.
        // A third type would make this pointer null.
        return static_cast<LONG>(*FieldOf<DWORD>(options, setting));
    }

    switch (id) {
        case Setting::narrowBooks:
            return static_cast<LONG>(getNarrowBooks());
        case Setting::sheetOrder:
            return static_cast<LONG>(getSheetOrder());
        case Setting::edgeToEdge:
            return _service && _service->getEdgeToEdge();
        case PageFeature::punch:  // only ranges of pages have it
            return 0;
    }
    // Also the answer for settings that are texts, which getJobSettingText reads, and for those
    // that can only be written, such as outputMode.
    return -1;
}

WideText TKV_Controller::getJobSettingText(DWORD id) const {
    const WideField* text = FieldOf<WideField>(_job(), FindJobSetting(id, kRead));
    // Empty as well for an unknown id, one that cannot be read, or one that is no text, so an
    // empty result does not tell these apart from an empty setting.
    return text ? WideText(*text) : WideText();
}

// Settings without a check.

void TKV_Controller::setOption(DWORD id, DWORD value) {
    const OptionSetting* setting = FindOptionSetting(id);
    if (!_service || !setting) return;
    // The options are changed in a copy and handed back as a whole, which keeps all the others as
    // they are.
    Options options = _service->getPreferenceOptions();
    if (DWORD* number = FieldOf<DWORD>(options, setting)) *number = value;
    if (bool* flag = FieldOf<bool>(options, setting)) *flag = value != 0;
    _service->setPreferenceOptions(options);
}

// The present mirror axis is passed along so that it stays. A negative count is extended with its
// sign: -1 is stored as 4294967295.
void TKV_Controller::setCopies(SHORT copies) { setJobWords(static_cast<DWORD>(copies), _job().mirrorAxis); }

void TKV_Controller::setJobWords(DWORD copies, DWORD mirrorAxis) {
    // fillJobSettings depends on this status: after 0 it hands out the job's settings, after
    // anything else the defaults.
    _lastStatus = _service ? 0 : kNoEngine;
    _changeJob([&](JobSettingsRecord& job) {
        job.copies = copies;
        job.mirrorAxis = mirrorAxis;
    });
}

void TKV_Controller::setNarrowBooks(DWORD value) { _tell(&TKV_Service::setNarrowBooks, value); }

void TKV_Controller::setSheetOrder(DWORD order) { _tell(&TKV_Service::setSheetOrder, order); }

void TKV_Controller::setEdgeToEdge(bool on) {
    // The ticket and the engine each have their own switch and must agree. getFeature reads only
    // the engine's.
    _tell(&TKV_Service::setTicketEdgeToEdge, on);
    _tell(&TKV_Service::setEdgeToEdge, on);
}

// All job settings at once.

void TKV_Controller::fillJobSettings(JobSettingsRecord& settings) const {
    // Without an engine the caller's record is left as it was, so it should hold usable values
    // beforehand.
    if (_service) settings = _lastStatus == 0 ? _service->getJobSettings() : _service->getDefaultJobSettings();
}
