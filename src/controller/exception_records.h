// Page exceptions have two forms: ranges with items, as they are edited (TKV_PageCollection), and one record for each
// (ExceptionRecord), as settings files and the validator have them. These are the ways between the two.
#pragma once

#include <vector>

#include "engine/pages/TKV_PageCollection.h"

using ExceptionRecords = std::vector<ExceptionRecord>;

// Ranges that are not on pages of the document go into no record.
inline bool IsOnPages(const PageSpan& pages) { return pages.firstPage >= 1 && pages.lastPage >= 1; }

// Settings files. An image shift goes into the records of the ranges on exactly its pages, and without one into a
// record of its own. `job` is the one that is saved, or was loaded, with them.
ExceptionRecords RecordsToSave(const TKV_PageCollection& collection, const JobSettingsRecord& job);
void RestoreFromRecords(TKV_PageCollection& collection, const ExceptionRecords& records, const JobSettingsRecord& job,
                        bool metric);

// The validator.
ExceptionRecords RecordsToValidate(const TKV_PageCollection& collection);  // one for each range
ExceptionRecords RecordsToHold(const TKV_PageCollection& collection);      // one for each item that it can judge
// What bears on giving these pages this value: a check looks at them and at the subsets that they belong to.
ExceptionRecords RecordsToCheck(const TKV_PageCollection& collection, PageSpan pages, DWORD value, bool jobIsPunched);
