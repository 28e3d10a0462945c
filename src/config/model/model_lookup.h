// What the answers to questions about a description have in common. For their sources; callers have model_queries.h.
#pragma once

#include <algorithm>
#include <span>

#include "config/model/model_queries.h"

// An absent or empty text stands for nothing.
inline bool IsSame(ModelText text, WideView wanted) { return !wanted.empty() && ViewOf(text) == wanted; }

// Tests for records
inline auto IsNamed(const WCHAR* name) {
    return [name = ViewOf(name)](const auto& record) { return IsSame(record.name, name); };
}
inline auto HasKeyword(WideView keyword) {
    return [keyword](const OptionRecord& option) { return IsSame(option.keyword, keyword); };
}

inline std::span<const OptionRecord> OptionsOf(const FeatureRecord* feature) {
    return feature ? std::span(feature->options) : std::span<const OptionRecord>();
}
inline std::span<const OptionRecord> OptionsOf(const DescriptionModel& model, const WCHAR* feature) {
    return OptionsOf(ModelFindFeature(model, feature));
}
LONG DefaultOptionOf(const FeatureRecord* feature);

// Whether the user can choose an option that passes the test.
template <typename Test>
bool Offers(const FeatureRecord* feature, Test test) {
    const auto isMeant = [&](const OptionRecord& option) { return option.offered && test(option); };
    return feature && feature->shown && std::ranges::any_of(feature->options, isMeant);
}

// What is shown of a StringID for which the description has no text.
enum class TextMissing { showsKey, showsNothing };
DisplayName DisplayNameOf(const DescriptionModel& model, ModelText stringId, TextMissing missing);
DisplayName DisplayNameOf(const DescriptionModel& model, const OptionRecord& option);

std::string PjlCommandsOf(const OptionRecord& option);
std::string ZqmDataOf(const OptionRecord& option);

// Names in print tickets belong to the Print Schema or to the printer.
WideText TicketNamespace(const DescriptionModel& model, bool isPublic);

// The name of an option there is the first of several that it has.
inline WideText FirstText(std::initializer_list<WideView> texts) {
    const auto text = std::ranges::find_if_not(texts, &WideView::empty);
    return text == texts.end() ? WideText() : WideText(*text);
}
