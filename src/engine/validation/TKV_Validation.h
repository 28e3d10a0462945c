// Decides whether a setting goes together with the other settings, and whether the page exceptions of a job go together
// with each other, with the job and with its media. What a printer allows stands in the constraint file beside the
// media catalogue.
//
//     TKV_Validation validator(&catalogue);
//     if (LONG message = validator.checkValue(SettingGroup::plex, Sides::longEdge, group, true)) show(message);
//
// A conflict is returned as the string id of its message (IDS_CONFLICT_...), no conflict as 0.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/base/TKV_Pages.h"
#include "engine/base/TKV_Records.h"
#include "engine/validation/TKV_Conditions.h"
#include "engine/validation/TKV_ExceptionCollector.h"

struct CatalogueMediumEntry;
class TKV_Media;
class TKV_Preference;

// The groups of settings in the constraint file. Media are selected by their index in the catalogue, -1 for none.
namespace SettingGroup {
enum : LONG {
    bodyMedium = 0,
    plex = 1,
    proofSet = 2,
    collate = 3,
    secondMedium = 4,
    frontCover = 5,
    frontCoverMedium = 6,
    backCover = 7,
    backCoverMedium = 8,
    destination = 9,
    staple = 10,
    jog = 11,
    print = 12,
    store = 13,
    printerRequired = 14,
    errorPage = 15,
    errorPageMedium = 16,
    separator = 17,
    separatorMedium = 18,
    chapters = 20,
    booklet = 21,
    trim = 22,
    mediaInUse = 23,  // has no selection; it counts while page exceptions use media
    punch = 24,
    selectedMedium = 25,
    frontCoverPunch = 26,
    backCoverPunch = 27,
    checkOnly = 41,
    ripDestination = 43,

    // What is being set on pages.
    firstOfPages = 45,
    pagesSide = 46,
    pagesPlex = 47,
    pagesOutput = 48,
    pagesStaple = 49,
    pagesTrim = 50,
    pagesJog = 51,
    pagesPunch = 52,
    pagesMediumOrNone = 53,
    sheetOrder = 54,

    count = 55,
};
}  // namespace SettingGroup

// A rule of the constraint file, as it stands there. Groups are numbered from 1; 0 is none.
struct ConstraintEntry {
    WORD key;     // in a keyed group, the value to which the rule belongs
    WORD groupA;  // the rule counts while this group's selection lies in the range
    SHORT minA;
    SHORT maxA;  // -2: any selection
    WORD groupB;
    SHORT minB;
    SHORT maxB;
    WORD groupC;  // its selection is what the condition looks at
    WORD reserved[2];
    SHORT kind;       // Condition
    SHORT operation;  // Relation
    SHORT messageId;
};
static_assert(sizeof(ConstraintEntry) == 26);

struct ConstraintGroup {
    enum Mode : WORD { kPlain, kByValue, kKeyed };  // and above: keyed as well

    WORD mode = kPlain;
    SHORT current = 0;  // the selection
    LONG saved = 0;     // the one before, for the way back
    std::vector<ConstraintEntry> entries;
};

struct SidesRange {
    LONG low;
    LONG high;
};

// Conflicts that the driver knows by itself. Nothing asks for them; the constraint file has taken their place.
struct BuiltInRule {
    DWORD ruleKey;
    SidesRange sides;
    DWORD match;
    DWORD subMatch;  // the Destination; 0: the rule needs no more
    DWORD condition;
    DWORD extra;  // above 1: a rule without a condition never matches
    LONG messageId;
};
struct BuiltInQuery {
    DWORD ruleKey;
    LONG low;
    LONG high;
    DWORD match;
    DWORD subMatch;
    LONG firstMedium;
    LONG secondMedium;
    DWORD condition;  // of the rule that matched, with its message
    LONG messageId;
};

class TKV_Validation {
  public:
    enum Status : LONG {
        kNoPath = -1,
        kCannotOpen = -2,
        kShortRead = -4,
        kNoMedia = -6,
        kNoException = -11,
        kNoGroup = -12,
        kNothingMarked = -14,
        kNoPreference = -16,
        kBadIndex = -1007,
    };
    static constexpr DWORD kVersion = 0x10000;

    // The catalogue is borrowed, and the preferences too. Without a constraint file there are no groups and every value
    // is allowed.
    explicit TKV_Validation(const TKV_Media* media, bool skipFile = false);
    TKV_Validation(const TKV_Validation&) = delete;
    TKV_Validation& operator=(const TKV_Validation&) = delete;

    LONG getLastStatus() const { return _status; }
    void setPreference(const TKV_Preference* preference);

    // Values. A value of -1 stands for the body medium where a rule asks for a medium.
    LONG checkValue(LONG group, LONG value, LONG& conflictGroup, bool commit);
    LONG getGroupValue(LONG group, bool current) const;  // the current or the saved selection; 0 without the group
    void setGroupValue(LONG group, LONG value, bool current);
    void setCurrentChecked(LONG group, LONG value);
    void setGroupSelection(LONG group, LONG value) { setGroupValue(group, value, true); }
    void selectJobSettings(const JobSettingsRecord& settings);
    void selectGroupValue(LONG group, LONG value);  // of what is being set on pages
    void restoreExceptionGroups();

    // The page exceptions that the checks look at, in page order.
    void insertException(const ExceptionRecord& record);
    LONG getExceptionCount() const { return static_cast<LONG>(_exceptions.size()); }
    enum Searched : LONG { kHeldExceptions = 1, kExtraExceptions, kMarkedPages };
    LONG removePageException(LONG page, DWORD type);
    void clearExceptions();  // from then on the job has those that are inserted, be it none

    // Media in use by page exceptions, counted by catalogue index.
    void releaseMedia(LONG medium);
    bool findMediaUse(LONG medium, LONG& position) const;
    void clearMediaUses() { _mediaUses.clear(); }

    // Checks the page exceptions, when only those on these pages have come since the last check without a conflict.
    LONG checkExceptionsAround(LONG first, LONG last);
    LONG checkExceptionFeature(LONG first, LONG last, const std::vector<ExceptionRecord>& exceptions, DWORD featureId,
                               WideView medium, DWORD value) const;
    // The same for one span after another: how many pass before the first conflict.
    size_t countAllowedSpans(std::span<const PageSpan> spans, const std::vector<ExceptionRecord>& exceptions,
                             DWORD featureId, WideView medium, DWORD value) const;
    static LONG conflictMessageId(LONG code);

    // What the job has on pages without an exception.
    void setJobFeature(DWORD featureId, WideView text, DWORD value);
    void loadJobFeatures(bool fromPreferences);

    // Conditions: 1 when they hold, which is a conflict; negative when a medium cannot be measured.
    LONG checkMediumCondition(LONG value, LONG kind, LONG operation = Relation::equal) const;
    LONG compareMediaSizes(LONG first, LONG second, LONG operation, MediaMeasure measure) const;
    bool mediaDiffer(LONG first, LONG second, MediaMeasure measure) const {
        return compareMediaSizes(first, second, Relation::different, measure) == 1;
    }
    enum EdgesResult : LONG { kEdgesKnown, kOversized, kNoSize };
    EdgesResult getMediumEdgesInches(LONG medium, float& shortEdge, float& longEdge) const;
    static void getSizeConditionLimits(LONG kind, float& width, float& height);
    bool isOneSided(LONG medium) const;
    static constexpr double kLongestToBind = 12.0, kLongestToPunch = 14.0;
    bool fitsFinisher(LONG medium, double longest) const;  // can be punched or bound, up to this length in inches
    bool isMediumUsable(WideView medium) const;
    enum EntryResult : LONG { kEntryFound, kNotInCatalogue, kEntryUnreadable };
    EntryResult getMediumEntryByName(WideView medium, CatalogueMediumEntry& entry) const;

    // Nothing in the driver calls what follows.
    bool reload();  // from the path that is set; afterwards there are no preferences
    DWORD getVersion() const { return kVersion; }
    WideView getConstraintFilePath() const { return _constraintFilePath; }
    void setConstraintFilePath(WideView path);  // 1 to 1023 characters
    void setMedia(const TKV_Media* media) { _media = media; }
    bool getUsePreferenceDefaults() const { return _usePreferenceDefaults; }
    void setUsePreferenceDefaults(bool use) { _usePreferenceDefaults = use; }
    void setOptionFlag(bool) {}  // no check depends on it
    void setStrictSubsetMedia(bool strict) { _strictSubsetMedia = strict; }
    LONG getCurrentChecked(LONG group);
    LONG applyGroupValue(LONG group, LONG value);
    void resetExceptionGroups();
    void saveExceptionGroups();
    void restoreGroup(LONG group);
    LONG getException(LONG index, ExceptionRecord& record);
    LONG getExceptionByRange(LONG first, LONG last, ExceptionRecord& record, LONG type = -1) const;
    LONG findExceptionAt(LONG page, LONG highPage, LONG searched, LONG type = -1) const;
    LONG addPageException(LONG page, LONG medium, DWORD type);
    LONG removePageExceptionsInRange(LONG first, LONG last, DWORD type);
    ExceptionRecord getDefaultException() const { return {}; }
    DWORD copyExceptionsToExtra();
    DWORD copyExtraToExceptions();
    // Marks: the exceptions that the next checks are about.
    LONG markException(LONG page, DWORD type);
    void clearMarks() { _marks.clear(); }
    LONG setMarkedExceptionsMedia(WideView medium);
    void markMediaUse(LONG medium);
    LONG applyMedia(LONG medium, bool record);
    void selectMedia(LONG medium);
    // Checks of page exceptions.
    LONG checkExceptions();  // all of them
    LONG checkMarkedExceptions(bool apply);
    LONG checkExceptionMedia(bool apply, bool load, DWORD featureId = 0);
    LONG checkMedia(LONG medium);
    LONG checkHeldExceptionFeature(LONG first, LONG last, WideView medium, DWORD featureId, DWORD value);
    const JobFeatures& getJobFeatures() const { return _job; }
    size_t getBuiltInRuleCount() const { return _builtInRules.size(); }
    bool findBuiltInRule(BuiltInQuery& query) const;

  private:
    struct MediaUse {
        LONG medium;
        LONG count;
    };
    struct ExceptionMark {
        LONG page;
        DWORD type;

        bool operator==(const ExceptionMark&) const = default;
    };
    struct ExceptionConflict {
        const ExceptionRecord* record;
        DWORD featureId;
        LONG firstPage;  // of the pages that conflict
        LONG messageId;

        auto operator<=>(const ExceptionConflict&) const = default;
    };
    using ExceptionConflicts = std::vector<ExceptionConflict>;

    bool _hasSize(LONG medium, LONG kind, LONG operation) const;  // for a condition that names a size
    bool _isTooLargeToStaple(LONG medium) const;
    const TKV_Media& _catalogue() const;  // an empty one where none is linked
    void loadConstraintFile();
    void addBuiltInRules();

    // The rules of the constraint file.
    bool _hasGroup(LONG group) const { return group >= 0 && static_cast<size_t>(group) < _groups.size(); }
    void _saveGroup(LONG group) { setGroupValue(group, getGroupValue(group, true), false); }
    LONG _orBodyMedium(LONG medium) const {
        return medium == -1 ? getGroupValue(SettingGroup::bodyMedium, true) : medium;
    }
    LONG _checkRules(LONG group, LONG value);
    LONG _checkRule(const ConstraintEntry& rule, LONG group, LONG value);
    struct Operands {
        LONG first;
        LONG second;
    };
    std::optional<Operands> _operandsOf(const ConstraintEntry& rule, LONG group, LONG value) const;
    LONG _checkRuleOn(const Operands& operands, const ConstraintEntry& rule, LONG value);
    size_t findFirstEntry(LONG group, LONG value) const;
    size_t countEntryRun(LONG group, size_t first) const;
    LONG checkEntryRun(std::span<const ConstraintEntry> rules, LONG group, LONG value);
    bool isInRange(WORD groupNumber, SHORT low, SHORT high) const;
    LONG checkCondition(LONG value, LONG kind, LONG operation) const;
    LONG recheckExceptions(LONG kind, LONG value);
    bool exceptionMediaMatchJobSize() const;
    bool haveSameSizeAsMedium(LONG medium, const std::vector<ExceptionRecord>& exceptions) const;

    template <typename Number>
    static bool compareValues(Number left, Number right, LONG operation) {
        switch (operation) {
            case Relation::equal:
                return left == right;
            case Relation::different:
                return left != right;
            case Relation::greater:
                return left >= right;
            case Relation::less:
                return left <= right;
        }
        return false;
    }

    // Page exceptions.
    LONG findInsertPosition(LONG first, LONG last) const;
    const std::vector<ExceptionRecord>& _checkedExceptions() const;
    ExceptionRecord* _markedException(const ExceptionMark& mark);
    const ExceptionIndex& _indexOfHeld();
    LONG _checkExceptionsOn(PageSpan pages, const ExceptionIndex& exceptions) const;
    ExceptionConflicts _conflictsOf(const ExceptionIndex& exceptions, const ExceptionRecord& record) const;
    ExceptionConflicts _conflictsWith(LONG group, LONG value);
    LONG _newConflictWith(LONG group, LONG value);
    LONG _checkMediumOf(const ExceptionRecord& record, DWORD featureId, WideView medium);

    LONG _checkFeature(const ExceptionCollector& pages, DWORD featureId, WideView medium, DWORD value) const;
    LONG _checkMediumWithSides(const ExceptionCollector& pages, WideView medium, DWORD sides) const;

    const TKV_Media* _media;
    const TKV_Preference* _preference = nullptr;
    LONG _status = 0;
    WideField _constraintFilePath{1024};

    std::vector<ConstraintGroup> _groups;  // all of them, or none without a constraint file
    LONG _conflictGroup = 0;
    LONG _currentGroup = 0;  // what is being set on pages
    std::span<const BuiltInRule> _builtInRules;

    std::vector<ExceptionRecord> _exceptions;
    bool _hasJobExceptions = false;            // they are the job's, even when there are none
    std::optional<ExceptionIndex> _heldIndex;  // grows with them, until one of them goes
    std::vector<ExceptionRecord> _extraExceptions;
    std::vector<ExceptionMark> _marks;
    std::vector<MediaUse> _mediaUses;

    JobFeatures _job;
    WideField _currentMediaName{31};
    bool _usePreferenceDefaults = true;
    bool _strictSubsetMedia = false;
};
