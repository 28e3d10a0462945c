// The job-ticket engine of a sample printer, as the settings controller runs it.
#pragma once

#include <gtest/gtest.h>

#include <string>

#include "engine/media/sample_media.h"
#include "engine/pages/TKV_PageCollection.h"

class PrintShop : public SampleEngine {
  public:
    PrintShop() {
        setTicketPdfMode(false);
        setTicketDriverBuild(u"1.0.0");
        setTicketPageCollection(&pages);
    }

    // The comment block for the printer, with the settings as they are now. Lines end with "\n" here.
    std::string ticket(bool pjl = false) {
        setOutputMode(pjl ? 3 : 1);
        loadTicketFromPreferences();
        setTicketPjlMode(pjl);
        EXPECT_EQ(generateTicket(), 0);
        std::string text(getTicketTextLength(), '\0');
        EXPECT_EQ(copyTicketText(text.data(), text.size()), 0);
        std::erase(text, '\r');
        return text;
    }

    // What the block says behind a keyword.
    std::string ticketLine(const std::string& keyword) {
        const std::string text = ticket();
        const size_t start = text.find("\n" + keyword);
        if (start == text.npos) return "";
        const size_t value = start + 1 + keyword.size();
        return text.substr(value, text.find('\n', value) - value);
    }

    void usePages(LONG first, LONG last, DWORD kind, const WCHAR* medium) {
        pages.setRangeText(first, last, kind == PageFeature::medium ? 1 : kind, medium, kind, 0,
                           kind == PageFeature::medium);
        pages.setRangeValue(first, last, kind, 0);
    }

    TKV_PageCollection pages;
};
