#include "driver/devmode/page_numbers.h"

#include "pal/decimal_text.h"

std::vector<WORD> TakePageNumbers(WideView& text) {
    std::vector<WORD> pages;
    while (pages.size() < kMostPageNumbers) {
        const LONG page = TakeNumber(text).value_or(0);
        if (!page) break;
        pages.push_back(static_cast<WORD>(page));
        if (!text.empty()) text.remove_prefix(1);
    }
    return pages;
}

WideText FormatPageNumbers(std::span<const WORD> pages) {
    WideText text;
    for (const WORD page : pages) {
        if (!text.empty()) text += ',';
        text += DecimalText(page);
    }
    return text;
}

WideText FormatPageNumbers(const ExceptionBlock& block) {
    return FormatPageNumbers(std::vector<WORD>(block.BlockPage, block.BlockPage + block.BlockPageCount));
}
