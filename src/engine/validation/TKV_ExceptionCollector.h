// Finds out what a range of pages is printed with: media, sides, output and finishing, from the job's page exceptions
// and, for pages that have none, from the job itself. Of several exceptions on a page the first in the list counts.
//
//     ExceptionIndex index(exceptions);
//     ExceptionCollector pages(index, job, {3, 5});
//     for (DWORD sides : pages.collectPlexValues(false)) ...
#pragma once

#include <optional>
#include <vector>

#include "engine/base/TKV_Pages.h"
#include "engine/base/TKV_Records.h"

// What the job has on pages without an exception. Known once the medium has a name.
struct JobFeatures {
    WideField mediumName{31};
    DWORD plexMode = 0;
    DWORD destination = 0;
    DWORD trim = 0;
    DWORD jog = 0;
    DWORD punch = 0;
    DWORD side = 0;

    bool known() const { return !mediumName.empty(); }
    DWORD plexOf(DWORD value) const { return value == kUnset ? plexMode : value; }
    DWORD destinationOf(DWORD value) const { return value == kUnset ? destination : value; }
};

inline PageSpan PagesOf(const ExceptionRecord& record) { return {record.firstPage, record.lastPage}; }

// Lists hold each value once, in the order of arrival.
using MediumNames = std::vector<WideView>;
using SettingValues = std::vector<DWORD>;

// Page exceptions by their pages. The records are borrowed and stay as they are meanwhile.
class ExceptionIndex {
  public:
    using Records = std::vector<const ExceptionRecord*>;

    // Given a medium for those that name none, an exception that names one has it whatever its flag says.
    explicit ExceptionIndex(const std::vector<ExceptionRecord>& records,
                            std::optional<WideView> mediumOfUnnamed = std::nullopt);

    void insert(size_t position);               // for a record that has come into the list
    Records find(const PageSpan& pages) const;  // those that share a page, in the order of the list
    bool hasMedium(const ExceptionRecord& record) const;
    WideView mediumOf(const ExceptionRecord& record) const;

    // The media of a finishing subset. One exception after another asks for those of the same subset.
    struct SubsetMedia {
        PageSpan pages;
        DWORD destination;
        MediumNames names;
    };
    mutable std::optional<SubsetMedia> lastSubset;

  private:
    // Neighbours in the list mostly are neighbours in the job, so that a look at the pages of a block passes over many.
    // The first level has the pages of each record, and each other one those of its blocks in the level before.
    static constexpr size_t kBlock = 32;
    void _coverBlocks(size_t firstChanged);
    void _find(const PageSpan& pages, size_t level, size_t block, Records& found) const;
    std::vector<std::vector<PageSpan>> _levels;
    const std::vector<ExceptionRecord>& _records;
    std::optional<WideView> _mediumOfUnnamed;
};

struct FinishingItem {
    DWORD featureId;
    DWORD value;
    PageSpan pages;  // 0..0 for the job's own
};

using FinishingItems = std::vector<FinishingItem>;

struct PagesWithSides : PageSpan {
    DWORD sides;
};

// The finishing subsets that touch some pages.
struct FinishingSubsets {
    enum Result : LONG { kOneAroundThem = 0, kNone = -1, kOneOnPartOfThem = -2, kSeveral = -3 };

    Result result = kNone;
    PageSpan pages{-1, -1};  // of the one; with several, all of theirs and the pages in question
    ExceptionIndex::Records records;
};

class ExceptionCollector {
  public:
    ExceptionCollector(const ExceptionIndex& exceptions, const JobFeatures& job, const PageSpan& pages,
                       bool strictSubsetMedia = false);

    const PageSpan& pages() const { return _pages; }

    MediumNames collectExceptionMedia() const;
    // The media of the pages that leave the printer together with these, and which pages those are.
    MediumNames collectRangeMedia(PageSpan& subset) const;
    std::vector<PagesWithSides> collectSides() const;
    SettingValues collectPlexValues(bool withMarkers) const;  // kBeforeMarker and kAfterMarker for inserts
    SettingValues collectDestinations() const;
    FinishingItems collectFinishingItems(DWORD featureUnderTest) const;
    ExceptionIndex::Records collectSameRangeExceptions(DWORD featureId) const;  // inserts on exactly these pages
    FinishingSubsets findFinishingSubsets() const;

    DWORD destinationOf(const ExceptionRecord& record) const;

    static constexpr DWORD kBeforeMarker = 100;
    static constexpr DWORD kAfterMarker = 101;

    // The first exception that covers a page has it: takes the pages away and tells whether all of them were left.
    static bool takeUncoveredRange(const PageSpan& pages, std::vector<PageSpan>& uncovered);
    static void addMediumName(WideView name, MediumNames& names);
    void addFinishingItem(FinishingItem item, FinishingItems& items) const;

  private:
    PageSpan _clip(const ExceptionRecord& record) const;
    void addPlexValue(DWORD value, SettingValues& values) const;  // kUnset stands for the job's
    void addDestinationValue(DWORD value, SettingValues& values) const;
    MediumNames collectSubsetMedia(const FinishingSubsets& subsets) const;
    bool isSubsetMediumConsistent(const PageSpan& pages) const;

    const ExceptionIndex& _exceptions;
    const JobFeatures& _job;
    PageSpan _pages;
    bool _strictSubsetMedia;
    ExceptionIndex::Records _records;  // that share a page with these
};
