#include "engine/service/TKV_ServiceValidation.h"

#include <algorithm>
#include <map>
#include <span>

#include "engine/pages/TKV_PageLists.h"

namespace {

// Settings of the job and their groups in the constraint file, as in kJobSettings (controller).
constexpr struct {
    DWORD featureId;
    LONG group;
} kFeatureGroups[] = {
    {Setting::bodyMedium, SettingGroup::bodyMedium},
    {Setting::secondMedium, SettingGroup::secondMedium},
    {Setting::frontCover, SettingGroup::frontCover},
    {Setting::frontCoverMedium, SettingGroup::frontCoverMedium},
    {Setting::backCover, SettingGroup::backCover},
    {Setting::backCoverMedium, SettingGroup::backCoverMedium},
    {Setting::errorPage, SettingGroup::errorPage},
    {Setting::errorPageMedium, SettingGroup::errorPageMedium},
    {Setting::separator, SettingGroup::separator},
    {Setting::separatorMedium, SettingGroup::separatorMedium},
    {Setting::sides, SettingGroup::plex},
    {Setting::destination, SettingGroup::destination},
    {Setting::staple, SettingGroup::staple},
    {Setting::jog, SettingGroup::jog},
    {Setting::trim, SettingGroup::trim},
    {Setting::collate, SettingGroup::collate},
    {Setting::punch, SettingGroup::punch},
    {Setting::frontCoverPunch, SettingGroup::frontCoverPunch},
    {Setting::backCoverPunch, SettingGroup::backCoverPunch},
    {Setting::bookletSize, SettingGroup::booklet},
};

LONG GroupOf(DWORD featureId) {
    const auto* row =
        std::ranges::find(kFeatureGroups, featureId, [](const auto& feature) { return feature.featureId; });
    return row == std::end(kFeatureGroups) ? -1 : row->group;
}

// The settings in the order in which they are checked.
struct JobValue {
    DWORD featureId;
    LONG value;
};
std::vector<JobValue> CheckedValues(const JobSettingsRecord& job, const TKV_Media& media) {
    const bool frontCover = job.frontCoverKind != Cover::none, backCover = job.backCoverKind != Cover::none;
    const struct {
        bool used;
        DWORD featureId;
        LONG value;
    } rows[] = {
        {job.sidesCode >= Sides::printedInterleaves, Setting::secondMedium, media.findMedium(job.secondMedia)},
        {true, Setting::sides, static_cast<LONG>(job.sidesCode)},
        {true, Setting::destination, static_cast<LONG>(job.destination)},
        {true, Setting::bodyMedium, media.findMedium(job.bodyMedia)},
        {frontCover, Setting::frontCover, static_cast<LONG>(job.frontCoverKind)},
        {frontCover, Setting::frontCoverMedium, media.findMedium(job.frontCoverMedia)},
        {backCover, Setting::backCover, static_cast<LONG>(job.backCoverKind)},
        {backCover, Setting::backCoverMedium, media.findMedium(job.backCoverMedia)},
        {job.separator, Setting::separatorMedium, media.findMedium(job.separatorMedia)},
        {job.errorPageKind != ErrorPage::none, Setting::errorPageMedium, media.findMedium(job.errorPageMedia)},
        {job.collate, Setting::collate, 1},
        {job.jog, Setting::jog, 1},
        {job.trim, Setting::trim, 1},
        {true, Setting::bookletSize, static_cast<LONG>(job.bookletSize)},
        {true, Setting::punch, static_cast<LONG>(job.punch)},
        {true, Setting::frontCoverPunch, job.frontCoverPunch},
        {true, Setting::backCoverPunch, job.backCoverPunch},
    };
    std::vector<JobValue> values;
    for (const auto& row : rows)
        if (row.used) values.push_back({row.featureId, row.value});
    return values;
}

// A group of page exceptions with all others on its pages. Of two that are equal, both conflict or neither does. Which
// of several conflicts is named may depend on the rest of the list.
struct GroupInJob {
    size_t before = 0, size = 0;              // where the group stands in onItsPages
    std::vector<ExceptionRecord> onItsPages;  // with pages counted from its first
    ExceptionIndex::Records longer;           // those that have other pages too

    GroupInJob(const PageSpan& pages, std::span<const ExceptionRecord> group, const ExceptionIndex& all)
        : size(group.size()) {
        for (const ExceptionRecord* record : all.find(pages)) {
            if (!pages.covers(PagesOf(*record))) {
                longer.push_back(record);
                continue;
            }
            before += record < group.data();
            ExceptionRecord& own = onItsPages.emplace_back(*record);
            own.firstPage -= pages.firstPage;
            own.lastPage -= pages.firstPage;
        }
    }
    auto operator<=>(const GroupInJob&) const = default;
};

}  // namespace

TKV_ServiceValidation::TKV_ServiceValidation(WideView languageName, WideView sizesPath, WideView cataloguePath,
                                             bool locked)
    : _media(languageName, cataloguePath, sizesPath, TEXT("white"), TEXT("plain"), ':', locked),
      _validation(&_media),
      _preference(TEXT("TKVPref"), languageName),
      _ticket(languageName) {
    _preference.setMedia(&_media);
    _ticket.setMedia(&_media);
    _ticket.setPreference(&_preference);
    _validation.setPreference(&_preference);
}

bool TKV_ServiceValidation::validateJob(const JobSettingsRecord& settings,
                                        const std::vector<ExceptionRecord>& exceptions, const TKV_Media* media) {
    _errors.clear();
    if (!media) media = &_media;
    TKV_Validation validator(media);
    validator.setGroupSelection(SettingGroup::sheetOrder, static_cast<LONG>(_preference.getSheetOrder()));
    checkJobLevel(settings, *media, validator);
    checkExceptionRecords(settings, exceptions, validator);
    return _errors.empty();
}

void TKV_ServiceValidation::setValidationMedia(const TKV_Media& media, TKV_Validation& validator) {
    validator.setGroupSelection(SettingGroup::bodyMedium, media.getCurrentMediumIndex());
}

// All of them are selected first, so that none is checked against a value that another one does not have in this job.
// In place of a medium that the catalogue lacks, its current one counts.
void TKV_ServiceValidation::checkJobLevel(const JobSettingsRecord& settings, const TKV_Media& media,
                                          TKV_Validation& validator) {
    const std::vector<JobValue> values = CheckedValues(settings, media);
    for (const JobValue& checked : values)
        validator.setGroupSelection(GroupOf(checked.featureId), checked.value);
    if (media.findMedium(settings.bodyMedia) < 0) setValidationMedia(media, validator);
    for (const JobValue& checked : values)
        if (const LONG conflict = checkFeatureValue(validator, checked.featureId, checked.value))
            addValidationError(conflict, ValidationError::kJob);
}

LONG TKV_ServiceValidation::checkFeatureValue(TKV_Validation& validator, DWORD featureId, LONG value) {
    LONG conflictGroup;
    return validator.checkValue(GroupOf(featureId), value, conflictGroup, true);
}

// Exceptions that begin or end on the same page belong together. The others are checked without those that conflict.
// Where thousands of pages have the same exceptions, what is found on the first holds for all.
void TKV_ServiceValidation::checkExceptionRecords(const JobSettingsRecord& settings,
                                                  const std::vector<ExceptionRecord>& exceptions,
                                                  TKV_Validation& validator) {
    validator.selectJobSettings(settings);
    validator.setGroupSelection(SettingGroup::punch, settings.punch);
    validator.setGroupSelection(SettingGroup::frontCoverPunch, settings.frontCoverPunch);
    validator.setGroupSelection(SettingGroup::backCoverPunch, settings.backCoverPunch);
    const auto belongTogether = [](const ExceptionRecord& one, const ExceptionRecord& next) {
        return one.firstPage == next.firstPage || one.lastPage == next.lastPage;
    };
    const auto isInsert = [](const ExceptionRecord& record) { return IsSheetInsert(record.featureId); };
    const ExceptionIndex all(exceptions);
    std::map<GroupInJob, LONG> checked;  // with the conflict, or 0
    for (auto first = exceptions.begin(), next = first; first != exceptions.end(); first = next) {
        PageSpan pages = PagesOf(*first);
        do {
            pages = {std::min(pages.firstPage, next->firstPage), std::max(pages.lastPage, next->lastPage)};
            ++next;
        } while (next != exceptions.end() && belongTogether(*std::prev(next), *next));
        const auto [known, isNew] = checked.try_emplace({pages, std::span(first, next), all});
        // Later checks have to see which pages are taken. Inserts take none.
        if (known->second != 0 || (!isNew && std::all_of(first, next, isInsert))) continue;

        std::for_each(first, next, [&](const ExceptionRecord& record) { validator.insertException(record); });
        if (!isNew) continue;
        known->second = validator.checkExceptionsAround(pages.firstPage, pages.lastPage);
        if (known->second == 0) continue;
        addValidationError(known->second, next == exceptions.end() ? std::prev(next)->firstPage : first->firstPage);
        for (auto record = first; record != next; ++record)
            validator.removePageException(record->firstPage, record->featureId);
    }
}

void TKV_ServiceValidation::addValidationError(LONG code, LONG page) {
    if (std::ranges::find(_errors, code, &ValidationError::code) == _errors.end()) _errors.push_back({code, page});
}

const ValidationError& TKV_ServiceValidation::_error(LONG index) const {
    static const ValidationError none{0, 0};
    const ValidationError* error = EntryAt(_errors, index);
    return error ? *error : none;
}

// Nothing in the driver calls what follows.

bool TKV_ServiceValidation::validateTicket(const TKV_JobTicket* ticket, const TKV_Media* media) {
    if (!ticket) {
        _errors = {{kNoTicket, ValidationError::kEngine}};
        return false;
    }
    JobSettingsRecord settings;
    ticket->getJobSettings(settings);
    return validateJob(settings, ticket->getExceptions(), media);
}

LONG TKV_ServiceValidation::checkJobConstraints(const JobSettingsRecord& settings) {
    _ticket.setJobSettings(settings);
    JobSettingsRecord job = settings;
    job.punch = job.punch != 0;  // the pages select it as a flag
    for (const JobValue& checked : CheckedValues(job, _media))
        if (const LONG conflict = checkFeatureValue(_validation, checked.featureId, checked.value)) return conflict;
    return 0;
}
