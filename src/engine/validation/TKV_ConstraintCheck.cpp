// Groups of settings with their selections, and the check of a new value against the rules of the constraint file.
#include <algorithm>

#include "engine/media/TKV_Media.h"
#include "engine/validation/TKV_Validation.h"
#include "ids/strings.h"

namespace {

constexpr LONG kStandardSizes[] = {Condition::sizeLetter, Condition::sizeA3, Condition::sizeA4, Condition::sizeTabloid};
constexpr SHORT kAnyValue = -2;
constexpr LONG kAllHold = Relation::different;  // in a run of such rules the conflict needs all of them

// Rules of these kinds that follow one another are judged together.
bool JoinsRuns(const ConstraintEntry& entry) {
    static constexpr SHORT kinds[] = {Condition::sizeLetter, Condition::sizeA4,  Condition::size9x11,
                                      Condition::sizeA4Tab,  Condition::sizeRA4, Condition::size8x10,
                                      Condition::size8_5x10, Condition::size9x12};
    return std::ranges::find(kinds, entry.kind) != std::end(kinds);
}

// A keyed group has its rules sorted by the value to which they belong.
bool IsForValue(const ConstraintGroup& group, const ConstraintEntry& rule, LONG value) {
    return group.mode < ConstraintGroup::kKeyed || rule.key == value;
}

}  // namespace

// Selections.

LONG TKV_Validation::getGroupValue(LONG group, bool current) const {
    if (!_hasGroup(group)) return 0;
    return current ? _groups[group].current : _groups[group].saved;
}

void TKV_Validation::setGroupValue(LONG group, LONG value, bool current) {
    if (!_hasGroup(group)) return;
    if (current)
        _groups[group].current = static_cast<SHORT>(value);
    else
        _groups[group].saved = value;
}

void TKV_Validation::setCurrentChecked(LONG group, LONG value) {
    _status = _hasGroup(group) ? 0 : kNoGroup;
    setGroupValue(group, value, true);
}

void TKV_Validation::selectJobSettings(const JobSettingsRecord& job) {
    const auto indexOf = [this](WideView medium) { return _catalogue().findMedium(medium); };
    const struct {
        LONG group;
        LONG value;
    } selections[] = {
        {SettingGroup::bodyMedium, indexOf(job.bodyMedia)},
        {SettingGroup::plex, static_cast<LONG>(job.sidesCode)},
        {SettingGroup::proofSet, job.proofSet},
        {SettingGroup::collate, job.collate},
        {SettingGroup::secondMedium, indexOf(job.secondMedia)},
        {SettingGroup::frontCover, static_cast<LONG>(job.frontCoverKind)},
        {SettingGroup::frontCoverMedium, indexOf(job.frontCoverMedia)},
        {SettingGroup::backCover, static_cast<LONG>(job.backCoverKind)},
        {SettingGroup::backCoverMedium, indexOf(job.backCoverMedia)},
        {SettingGroup::destination, static_cast<LONG>(job.destination)},
        {SettingGroup::staple, static_cast<LONG>(job.staple)},
        {SettingGroup::jog, job.jog},
        {SettingGroup::print, job.print},
        {SettingGroup::store, job.store},
        {SettingGroup::printerRequired, job.printerRequired},
        {SettingGroup::errorPage, static_cast<LONG>(job.errorPageKind)},
        {SettingGroup::errorPageMedium, indexOf(job.errorPageMedia)},
        {SettingGroup::separator, job.separator},
        {SettingGroup::separatorMedium, indexOf(job.separatorMedia)},
        {SettingGroup::booklet, static_cast<LONG>(job.bookletSize)},
        {SettingGroup::chapters, job.chapters},
        {SettingGroup::trim, job.trim},
        {SettingGroup::ripDestination, job.ripDestination},
        {SettingGroup::punch, job.punch != 0},
    };
    for (const auto& selection : selections)
        setGroupSelection(selection.group, selection.value);
}

void TKV_Validation::selectGroupValue(LONG group, LONG value) {
    if (group < SettingGroup::firstOfPages || group >= SettingGroup::count) return;
    _currentGroup = group;
    setGroupValue(group, getGroupValue(group, true), false);
    setGroupValue(group, value, true);
}

void TKV_Validation::restoreExceptionGroups() {
    for (LONG group = SettingGroup::firstOfPages; group <= SettingGroup::pagesTrim; ++group)
        setCurrentChecked(group, getGroupValue(group, false));
}

// The check of a value.

LONG TKV_Validation::checkValue(LONG group, LONG value, LONG& conflictGroup, bool commit) {
    if (_groups.empty()) return 0;
    _conflictGroup = 0;
    const LONG message = _hasGroup(group) ? _checkRules(group, value) : 0;
    if (message == 0 && commit) setGroupValue(group, value, true);
    conflictGroup = message == 0 ? 0 : _conflictGroup;
    return message;
}

LONG TKV_Validation::_checkRules(LONG group, LONG value) {
    const std::span<const ConstraintEntry> rules = _groups[group].entries;
    for (size_t index = findFirstEntry(group, value); index < rules.size();) {
        if (const size_t run = countEntryRun(group, index); run > 1) {
            if (const LONG message = checkEntryRun(rules.subspan(index, run), group, value)) return message;
            index += run;
            continue;
        }
        if (const LONG message = _checkRule(rules[index], group, value)) return message;
        ++index;
        if (index < rules.size() && !IsForValue(_groups[group], rules[index], value)) break;
    }
    return 0;
}

// The number of rules when none is for the value.
size_t TKV_Validation::findFirstEntry(LONG group, LONG value) const {
    const std::vector<ConstraintEntry>& rules = _groups[group].entries;
    const auto isForValue = [&](const ConstraintEntry& rule) { return IsForValue(_groups[group], rule, value); };
    return std::ranges::find_if(rules, isForValue) - rules.begin();
}

// The last rule of a group always stands alone.
size_t TKV_Validation::countEntryRun(LONG group, size_t first) const {
    const std::vector<ConstraintEntry>& rules = _groups[group].entries;
    const auto start = rules.begin() + first;
    return std::find_if_not(start, std::prev(rules.end()), JoinsRuns) - start;
}

LONG TKV_Validation::_checkRule(const ConstraintEntry& rule, LONG group, LONG value) {
    const std::optional<Operands> operands = _operandsOf(rule, group, value);
    const LONG message = operands ? _checkRuleOn(*operands, rule, _orBodyMedium(value)) : 0;
    if (message != 0) _conflictGroup = rule.groupA - 1;
    return message;
}

// What the condition of a rule looks at; nothing while the selections keep the rule from counting.
std::optional<TKV_Validation::Operands> TKV_Validation::_operandsOf(const ConstraintEntry& rule, LONG group,
                                                                    LONG value) const {
    const auto selected = [this](WORD number) { return getGroupValue(number - 1, true); };
    const bool byValue = _groups[group].mode == ConstraintGroup::kByValue;
    if (rule.groupA == 0 || !isInRange(rule.groupA, rule.minA, rule.maxA)) return std::nullopt;

    LONG first = selected(rule.groupA), second = first;
    if (rule.groupB != 0) {
        second = selected(rule.groupB);
        if (!isInRange(rule.groupB, rule.minB, rule.maxB)) {
            const bool always = rule.groupB == rule.minB && rule.groupB == rule.maxB;
            if (!always && group != rule.groupB - 1) return std::nullopt;
            first = second = value;
        } else if (rule.groupC == 0) {
            first = second;
        } else if (rule.kind == Condition::mediaSizes || rule.kind == Condition::longEdges) {
            first = second;
            second = selected(rule.groupC);
            if (byValue && second == -1) second = value;
        } else {
            first = selected(rule.groupC);
        }
    }
    return Operands{byValue ? value : first, second};
}

LONG TKV_Validation::_checkRuleOn(const Operands& on, const ConstraintEntry& rule, LONG value) {
    const auto messageIf = [&rule](bool conflict) -> LONG { return conflict ? rule.messageId : 0; };
    const SHORT operation = rule.operation;
    const auto compare = [&](MediaMeasure measure) {  // greater and less go by the order of the catalogue
        if (operation >= Relation::greater) measure = MediaMeasure::index;
        return compareMediaSizes(on.first, on.second, operation, measure) == 1;
    };
    switch (rule.kind) {
        case Condition::mediaSizes:
            return messageIf(compare(MediaMeasure::storedSize));
        case Condition::values:
            return messageIf(compareValues(on.first, on.second, operation));
        case Condition::longEdges:
            return messageIf(operation >= Relation::different && compare(MediaMeasure::longEdge));
        case Condition::notPrintable:
            return messageIf(checkMediumCondition(on.first, Condition::notPrintable, operation) == 1);
        case Condition::newValueIsOne:
            return messageIf(checkMediumCondition(value, Condition::valueIsOne, operation) == 1);
        case Condition::exceptionsOnPlex:
            if (value >= Sides::blankInterleaves && value <= Sides::booklet &&
                value != getGroupValue(SettingGroup::plex, true) && !exceptionMediaMatchJobSize())
                return value == Sides::booklet ? IDS_CONFLICT_BOOKLET_SIZES : IDS_CONFLICT_SIDES;
            return recheckExceptions(rule.kind, value);
        case Condition::exceptionsOnBodyMedium:
        case Condition::exceptionsOnDestination:
            return recheckExceptions(rule.kind, value);
    }
    if (rule.groupA == SettingGroup::mediaInUse + 1) return recheckExceptions(rule.kind, value);
    if (rule.groupA == SettingGroup::firstOfPages + 1 || rule.groupB == SettingGroup::firstOfPages + 1)
        return messageIf(recheckExceptions(rule.kind, value) != 0);
    if (rule.kind != Condition::noStandardSize) return messageIf(checkCondition(on.first, rule.kind, operation) != 0);
    return messageIf(std::ranges::all_of(kStandardSizes, [&](LONG size) {
        return checkMediumCondition(_orBodyMedium(on.first), size, operation) == 1;
    }));
}

// In a run, rules that "differ" have to hold all; any other that holds is a conflict by itself.
LONG TKV_Validation::checkEntryRun(std::span<const ConstraintEntry> rules, LONG group, LONG value) {
    const bool byValue = _groups[group].mode == ConstraintGroup::kByValue;
    LONG message = 0;
    for (const ConstraintEntry& rule : rules) {
        if (rule.groupA == SettingGroup::mediaInUse + 1) {
            message = recheckExceptions(rule.kind, value);
            if (message != 0) return message;
            continue;
        }
        if (rule.groupA == 0 || rule.minA < 0 || rule.maxA == 0 || !isInRange(rule.groupA, rule.minA, rule.maxA))
            continue;
        LONG operand = getGroupValue(rule.groupA - 1, true);
        if (byValue)
            operand = value;
        else if (rule.groupB != 0)
            operand = getGroupValue(
                (rule.groupC != 0 && isInRange(rule.groupB, rule.minB, rule.maxB) ? rule.groupC : rule.groupB) - 1,
                true);
        const bool holds = checkCondition(operand, rule.kind, rule.operation) != 0;
        message = holds ? rule.messageId : 0;
        if (!holds && rule.operation == kAllHold) return 0;
        if (holds && rule.operation != kAllHold) return message;  // without a group to blame
        if (holds) _conflictGroup = rule.groupA - 1;
    }
    return message;
}

bool TKV_Validation::isInRange(WORD groupNumber, SHORT low, SHORT high) const {
    if (groupNumber == SettingGroup::mediaInUse + 1 && _mediaUses.empty()) return false;
    const LONG selection = getGroupValue(groupNumber - 1, true);
    return high == kAnyValue || (low <= selection && selection <= high);
}

LONG TKV_Validation::checkCondition(LONG value, LONG kind, LONG operation) const {
    if (kind < Condition::oneSidedToo || kind >= Condition::sizeLetter) value = _orBodyMedium(value);
    return checkMediumCondition(value, kind, operation);
}

// What a new job setting does to the page exceptions.

LONG TKV_Validation::recheckExceptions(LONG kind, LONG value) {
    if (_exceptions.empty()) return 0;
    // The setting that changes for the check, and whether it stays changed when nothing conflicts.
    const struct {
        LONG kind;
        LONG group;
        LONG value;
        bool stays;
    } changes[] = {
        {Condition::exceptionsOnBodyMedium, SettingGroup::bodyMedium, value, false},
        {Condition::exceptionsOnPlex, SettingGroup::plex, value, true},
        {Condition::exceptionsOnDestination, SettingGroup::destination, value, true},
        {Condition::exceptionsOnOutput, SettingGroup::destination, value, false},
        {Condition::exceptionsPunched, SettingGroup::punch, 1, false},
        {Condition::exceptionsPunchedToo, SettingGroup::punch, 1, false},
    };
    const auto* change = std::ranges::find(changes, kind, [](const auto& row) { return row.kind; });
    if (change == std::end(changes)) return 0;

    const LONG before = getGroupValue(change->group, true);
    if (kind == Condition::exceptionsOnBodyMedium || change->stays) _saveGroup(change->group);
    if (kind == Condition::exceptionsOnPlex) _saveGroup(SettingGroup::pagesOutput);
    if (kind == Condition::exceptionsOnDestination) {
        const LONG output = getGroupValue(SettingGroup::pagesOutput, true);
        selectGroupValue(SettingGroup::pagesOutput, output == kUnset ? kUnset : value);
        _saveGroup(SettingGroup::pagesPlex);
    }
    if (change->stays) {
        _saveGroup(SettingGroup::pagesSide);
        _saveGroup(SettingGroup::pagesTrim);
    }

    const LONG message = _newConflictWith(change->group, change->value);
    if (message != 0 || !change->stays) setGroupValue(change->group, before, true);
    if (message != 0 && change->stays) restoreExceptionGroups();
    return message;
}

// Whether the media that page exceptions name have the size of the body medium.
bool TKV_Validation::exceptionMediaMatchJobSize() const {
    return haveSameSizeAsMedium(getGroupValue(SettingGroup::bodyMedium, true), _checkedExceptions());
}

bool TKV_Validation::haveSameSizeAsMedium(LONG medium, const std::vector<ExceptionRecord>& exceptions) const {
    return std::ranges::all_of(exceptions, [&](const ExceptionRecord& record) {
        if (record.useBodyMedia) return true;
        const LONG own = _catalogue().findMedium(record.text);
        return compareMediaSizes(medium, own, Relation::different, MediaMeasure::storedSize) == 0;
    });
}
