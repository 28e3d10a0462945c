// Paper sizes.
#include <limits>

#include "config/model/model_lookup.h"
#include "config/model/paper_table.h"
#include "pal/lengths.h"

namespace {

constexpr WCHAR kCustomKeyword[] = TEXT("custom");

std::span<const OptionRecord> Papers(const DescriptionModel& model) { return OptionsOf(model, features::mediaSize); }

const OptionRecord& Paper(const DescriptionModel& model, LONG option) {
    return ModelGetOption(model, features::mediaSize, option);
}

const OptionRecord& Standard(const DescriptionModel& model, LONG standard) {
    return Paper(model, ModelGetMediaSizeIndexOfStandard(model, standard));
}

bool IsStandard(const OptionRecord& paper) { return paper.paper.defaultMediaSize == nullptr; }

// The position, among the standard papers, of the first that passes a test.
template <typename Test>
LONG StandardWhere(const DescriptionModel& model, Test test) {
    LONG next = 0;
    for (const OptionRecord& paper : Papers(model)) {
        if (!IsStandard(paper)) continue;
        if (test(paper)) return next;
        ++next;
    }
    return -1;
}

const OptionRecord* DefaultSizeOf(const DescriptionModel& model, const OptionRecord& paper) {
    const OptionRecord* standard = ModelFindMediaSizeByName(model, paper.paper.defaultMediaSize);
    return standard && ViewOf(standard->keyword) != ViewOf(paper.keyword) ? standard : nullptr;
}

const Margins& MarginsOf(const OptionRecord& paper, bool landscape) {
    return landscape ? paper.paper.landscapeMargins : paper.paper.margins;
}

WideText ParameterTextOf(const OptionRecord& paper) {
    const WideView text = ViewOf(paper.parameterValue);
    WideView rest = text.substr(std::min(text.find_first_not_of(TEXT(" \t\r\n")), text.size()));
    if (rest.size() > 1 && (rest[0] == '-' || rest[0] == '+') && DigitValue(rest[1]) < 10) rest.remove_prefix(1);
    TakeNumber(rest);
    return WideText(rest.empty() ? rest : text);
}

WideView SchemaNameOf(const OptionRecord& paper) {
    const PaperTableRow* row = EntryAt(PaperTable, paper.paper.paperId);
    return row ? row->schemaName : WideView();
}

WideText PtNameOf(const OptionRecord& paper) {
    return FirstText({ViewOf(paper.printTicketOptionName), SchemaNameOf(paper), ViewOf(paper.keyword)});
}

WideText PtNamespaceOf(const DescriptionModel& model, const OptionRecord& paper) {
    if (PtNameOf(paper).empty()) return {};
    const ModelText ownName = paper.printTicketOptionName;
    const bool isPublic =
        ViewOf(ownName).empty() ? !SchemaNameOf(paper).empty() : PaperTableFindBySchemaName(ownName) != DMPAPER_USER;
    return TicketNamespace(model, isPublic);
}

using Tray = decltype(OptionRecord::tray);

LONG SmallestLimit(const DescriptionModel& model, DWORD Tray::*limit) {
    DWORD smallest = std::numeric_limits<LONG>::max();
    if (!ModelSupportsCustomMediaSize(model)) return smallest;
    for (const OptionRecord& option : OptionsOf(model, features::inputTray))
        if (option.tray.*limit != 0) smallest = std::min(smallest, option.tray.*limit);
    return smallest;
}

LONG LargestLimit(const DescriptionModel& model, DWORD Tray::*limit) {
    LONG largest = 0;
    if (!ModelSupportsCustomMediaSize(model)) return largest;
    for (const OptionRecord& option : OptionsOf(model, features::inputTray))
        largest = std::max(largest, static_cast<LONG>(option.tray.*limit));
    return largest;
}

}  // namespace

const OptionRecord* ModelFindMediaSizeByName(const DescriptionModel& model, const WCHAR* name) {
    return ModelFindOption(model, features::mediaSize, name);
}

LONG ModelGetMediaSizeIndexByName(const DescriptionModel& model, const WCHAR* name) {
    return ModelFindOptionIndex(model, features::mediaSize, name);
}

const OptionRecord* ModelFindMediaSizeByKeyword(const DescriptionModel& model, const WCHAR* keyword) {
    const auto papers = Papers(model);
    return FirstWhere(papers, HasKeyword(ViewOf(keyword)));
}

const OptionRecord* ModelFindDefaultPaperOption(const DescriptionModel& model) {
    const auto papers = Papers(model);
    const SHORT paperId = LocaleGetDefaultPaperSize();
    const LONG option = IndexWhere(papers, [=](const OptionRecord& paper) { return paper.paper.paperId == paperId; });
    return EntryAt(papers, std::max<LONG>(option, 0));
}

SHORT ModelGetMediaSizePclCode(const DescriptionModel& model, LONG option) {
    const auto papers = Papers(model);
    const OptionRecord* paper = EntryAt(papers, option);
    return paper ? paper->paper.pclCode : -1;
}

WideText ModelGetMediaSizeParameterText(const DescriptionModel& model, LONG option) {
    return ParameterTextOf(Paper(model, option));
}

Margins ModelGetMediaSizeMargins(const DescriptionModel& model, LONG option, bool landscape) {
    return MarginsOf(Paper(model, option), landscape);
}

WideText ModelGetMediaSizePtName(const DescriptionModel& model, LONG option) { return PtNameOf(Paper(model, option)); }

WideText ModelGetMediaSizePtNamespace(const DescriptionModel& model, LONG option) {
    return PtNamespaceOf(model, Paper(model, option));
}

bool ModelMediaSizeHasDefaultSize(const DescriptionModel& model, LONG option) {
    return DefaultSizeOf(model, Paper(model, option)) != nullptr;
}

SHORT ModelGetMediaSizeDefaultPaperId(const DescriptionModel& model, LONG option) {
    const OptionRecord* standard = DefaultSizeOf(model, Paper(model, option));
    return standard ? standard->paper.paperId : 0;
}

LONG ModelGetStandardMediaSizeCount(const DescriptionModel& model) {
    return static_cast<LONG>(std::ranges::count_if(Papers(model), IsStandard));
}

const OptionRecord* ModelGetStandardMediaSize(const DescriptionModel& model, LONG standard) {
    const auto papers = Papers(model);
    return EntryAt(papers, ModelGetMediaSizeIndexOfStandard(model, standard));
}

LONG ModelGetStandardMediaSizeIndexByName(const DescriptionModel& model, const WCHAR* name) {
    return StandardWhere(model, IsNamed(name));
}

LONG ModelFindStandardMediaSizeById(const DescriptionModel& model, WORD paperId) {
    return StandardWhere(model, [=](const OptionRecord& paper) { return WORD(paper.paper.paperId) == paperId; });
}

LONG ModelGetMediaSizeIndexOfStandard(const DescriptionModel& model, LONG standard) {
    const auto papers = Papers(model);
    LONG next = 0;
    for (const OptionRecord& paper : papers)
        if (IsStandard(paper) && next++ == standard) return static_cast<LONG>(&paper - papers.data());
    return -1;
}

LONG ModelGetStandardIndexOfMediaSize(const DescriptionModel& model, LONG option) {
    const OptionRecord& paper = Paper(model, option);
    if (!IsStandard(paper)) return ModelGetStandardMediaSizeIndexByName(model, paper.paper.defaultMediaSize);
    return StandardWhere(model, [&](const OptionRecord& candidate) { return &candidate == &paper; });
}

SHORT ModelGetStandardMediaSizeId(const DescriptionModel& model, LONG standard) {
    return Standard(model, standard).paper.paperId;
}

DWORD ModelGetStandardMediaSizeWidth(const DescriptionModel& model, LONG standard) {
    return Standard(model, standard).paper.width;
}

DWORD ModelGetStandardMediaSizeHeight(const DescriptionModel& model, LONG standard) {
    return Standard(model, standard).paper.height;
}

bool ModelIsStandardMediaSizeMetric(const DescriptionModel& model, LONG standard) {
    return Standard(model, standard).paper.metric;
}

bool ModelIsStandardMediaSizeEnvelope(const DescriptionModel& model, LONG standard) {
    return Standard(model, standard).paper.envelope;
}

bool ModelIsStandardMediaSizeDisabled(const DescriptionModel& model, LONG standard) {
    return !Standard(model, standard).offered;
}

SHORT ModelGetStandardMediaSizePclCode(const DescriptionModel& model, LONG standard) {
    return Standard(model, standard).paper.pclCode;
}

DisplayName ModelGetStandardMediaSizeDisplayName(const DescriptionModel& model, LONG standard) {
    return DisplayNameOf(model, Standard(model, standard).stringId, TextMissing::showsKey);
}

WideText ModelGetStandardMediaSizeParameterText(const DescriptionModel& model, LONG standard) {
    return ParameterTextOf(Standard(model, standard));
}

Margins ModelGetStandardMediaSizeMargins(const DescriptionModel& model, LONG standard, bool landscape) {
    return MarginsOf(Standard(model, standard), landscape);
}

WideText ModelGetStandardMediaSizePtName(const DescriptionModel& model, LONG standard) {
    return PtNameOf(Standard(model, standard));
}

WideText ModelGetStandardMediaSizePtNamespace(const DescriptionModel& model, LONG standard) {
    return PtNamespaceOf(model, Standard(model, standard));
}

bool ModelSupportsCustomMediaSize(const DescriptionModel& model) {
    return ModelFindMediaSizeByKeyword(model, kCustomKeyword) != nullptr;
}

Margins ModelGetCustomMediaSizeMargins(const DescriptionModel& model, bool landscape) {
    const OptionRecord* custom = ModelFindMediaSizeByKeyword(model, kCustomKeyword);
    return custom ? MarginsOf(*custom, landscape) : Margins();
}

LONG ModelGetMinCustomPaperWidth(const DescriptionModel& model) { return SmallestLimit(model, &Tray::minimumWidth); }
LONG ModelGetMinCustomPaperHeight(const DescriptionModel& model) { return SmallestLimit(model, &Tray::minimumHeight); }
LONG ModelGetMaxCustomPaperWidth(const DescriptionModel& model) { return LargestLimit(model, &Tray::maximumWidth); }
LONG ModelGetMaxCustomPaperHeight(const DescriptionModel& model) { return LargestLimit(model, &Tray::maximumHeight); }
