// Lists of page ranges: what the three lists of the page collection do alike.
#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/TKV_Pages.h"
#include "pal/containers.h"

template <typename Entry, typename Which>
bool EraseLast(std::vector<Entry>& list, Which which) {
    const auto found = std::find_if(list.rbegin(), list.rend(), which);
    if (found == list.rend()) return false;
    list.erase(std::next(found).base());
    return true;
}

// Where an entry on these pages goes: before one that covers them, else after those that do not begin later.
template <typename Entry>
LONG PositionByPage(const std::vector<Entry>& list, const PageSpan& pages) {
    LONG low = 0, high = static_cast<LONG>(list.size()) - 1;
    while (low <= high) {
        const LONG middle = low + (high - low) / 2;
        const PageSpan& entry = list[middle];
        if (entry.covers(pages)) return middle;
        if (pages.firstPage < entry.firstPage)
            high = middle - 1;
        else
            low = middle + 1;
    }
    return low;
}

template <typename Entry>
void InsertByPage(std::vector<Entry>& list, Entry entry) {
    const LONG position = PositionByPage(list, entry);
    list.insert(list.begin() + position, std::move(entry));
}

// Takes the pages away from each of the chosen entries. What an entry has before and after them stays.
template <typename Entry, typename Which>
void TakePagesOut(std::vector<Entry>& list, const PageSpan& pages, Which which) {
    std::vector<Entry> left, tails;
    left.reserve(list.size() + 1);
    for (Entry& entry : list) {
        if (!entry.overlaps(pages) || !which(entry)) {
            left.push_back(std::move(entry));
            continue;
        }
        if (entry.lastPage > pages.lastPage) {
            tails.push_back(entry);
            tails.back().firstPage = pages.lastPage + 1;
        }
        if (entry.firstPage < pages.firstPage) {
            left.push_back(std::move(entry));
            left.back().lastPage = pages.firstPage - 1;
        }
    }
    for (Entry& tail : tails)
        InsertByPage(left, std::move(tail));
    list = std::move(left);
}

// The same for many spans, which are in page order and share no pages. What is left of an entry stays in its place.
template <typename Entry, typename Spans, typename Which>
void TakeSpansOut(std::vector<Entry>& list, const Spans& spans, Which which) {
    std::vector<Entry> left;
    for (Entry& entry : list) {
        bool hasPagesLeft = true;
        auto cut =
            which(entry) ? std::ranges::lower_bound(spans, entry.firstPage, {}, &PageSpan::lastPage) : spans.end();
        for (; hasPagesLeft && cut != spans.end() && cut->overlaps(entry); ++cut) {
            if (entry.firstPage < cut->firstPage) left.emplace_back(entry).lastPage = cut->firstPage - 1;
            hasPagesLeft = cut->lastPage < entry.lastPage;
            if (hasPagesLeft) entry.firstPage = cut->lastPage + 1;
        }
        if (hasPagesLeft) left.push_back(std::move(entry));
    }
    list = std::move(left);
}

// For a list in page order whose entries share no pages: the new one takes its pages from the older ones. Entries that
// come in page order cost next to nothing.
template <typename Entry>
void Overwrite(std::vector<Entry>& list, Entry entry) {
    const auto next = std::ranges::lower_bound(list, entry.firstPage, {}, &Entry::lastPage);
    if (next == list.end() || !next->overlaps(entry)) {
        list.insert(next, std::move(entry));
    } else if (next->isOn(entry)) {
        *next = std::move(entry);
    } else {
        TakePagesOut(list, entry, [](const Entry&) { return true; });
        InsertByPage(list, std::move(entry));
    }
}
