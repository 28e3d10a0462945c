/*
 * Checks the visible controls of a dialog against each other and against its client area, and
 * collects a line of text for each fault. layoutFaults() finds the window and hands it to
 * faultsOf(), which puts the questions of the small functions above it to single controls and to
 * pairs, and calls itself for dialogs inside the dialog. Apart from this, dialogTemplates() lists
 * the dialogs that a resource library holds.
 */
#include "testing/layout.h"

#include <algorithm>
#include <cwctype>
#include <stdexcept>
#include <vector>

#include "drawing/icons.h"
#include "modules/modules.h"
#include "pictures/contents.h"
#include "text/utf8.h"
#include "windows/controls/controls.h"

namespace platform {
namespace {

constexpr int kRounding = 1;  // pixels by which neighbours that touch in dialog units may overlap
constexpr int kSparePercent = 2;
constexpr int kFarthestLabelAbove = 13;

using Controls = std::vector<const Window*>;

// The common part must be more than one pixel wide and high, so neighbours that share a single
// column or row do not count.
bool overlap(const RECT& first, const RECT& second) {
    const RECT common = intersection(first, second);
    return widthOf(common) > kRounding && heightOf(common) > kRounding;
}

bool contains(const RECT& outer, const RECT& inner) {
    return inner.left >= outer.left - kRounding && inner.top >= outer.top - kRounding &&
           inner.right <= outer.right + kRounding && inner.bottom <= outer.bottom + kRounding;
}

std::string inQuotes(std::u16string_view text) { return '"' + utf8(text) + '"'; }

bool bearsItsName(const Window& control) { return control.is(WindowClass::button) || isLabel(control); }

std::string nameOf(const Window& control) {
    return std::to_string(control.id) +
           (bearsItsName(control) && !control.text.empty() ? ' ' + inQuotes(withoutPrefixes(control.text)) : "");
}

bool hasText(const Window& control) {
    return withoutPrefixes(control.text).find_first_not_of(u" \t\r\n") != std::u16string::npos;
}

// In the coordinates of the dialog.
RECT titleOf(const Window& group) {
    // Frames and tabs have no title to keep clear of; the empty rectangle stands for that in
    // encloses().
    if (!isGroupBox(group)) return {};
    const RECT ink = contentsOf(group).texts[0].ink();
    const LONG x = group.rectangle.left, y = group.rectangle.top;
    return {ink.left + x, ink.top + y, ink.right + x, ink.bottom + y};
}

bool encloses(const Window& frame, const Window& control) {
    if (!isFrame(frame) && !frame.is(WindowClass::tabs)) return false;
    return contains(frame.rectangle, control.rectangle) && !overlap(titleOf(frame), control.rectangle);
}

bool collide(const Window& first, const Window& second) {
    return overlap(first.rectangle, second.rectangle) && !encloses(first, second) && !encloses(second, first);
}

bool isCutOff(const ShownText& shown) {
    if (shown.mayBeCut || shown.text.empty()) return false;
    // Two percent of the width stay in reserve: an area of 100 pixels has room for 98. The
    // ellipsis flag is taken off so that the full text is measured, not a shortened one.
    const int room = widthOf(shown.area) * (100 - kSparePercent) / 100;
    const SIZE extent = TextLayout(dialogFont(), shown.text, room, shown.format & ~DT_END_ELLIPSIS).extent();
    return extent.cx > room || extent.cy > heightOf(shown.area);
}

bool cutsOffIcon(const Window& control) {
    constexpr int kBorders = 4;
    const auto icon = control.is(WindowClass::button) ? objectOf<Icon>(control.icon) : nullptr;
    return icon && (icon->size.cx > control.width() - kBorders || icon->size.cy > control.height() - kBorders);
}

bool isEmpty(const Window& control) {
    if (showsIcon(control)) return control.icon == nullptr;
    const bool needsText = isLabel(control) || isPushButton(control) || isCheckBox(control) || isRadioButton(control);
    // An owner-drawn button paints its own face, so a missing text says nothing about it.
    return needsText && buttonType(control) != BS_OWNERDRAW && !hasText(control);
}

bool needsLabel(const Window& control) {
    return control.is(WindowClass::edit) || control.is(WindowClass::comboBox) || control.is(WindowClass::listBox);
}

// The room between a field and a control on its left or above it. None when the control stands elsewhere.
std::optional<RECT> gapBetween(const Window& label, const RECT& field) {
    // A group box surrounds its field, so just its title can serve as the label, and that from
    // above, not from the left.
    const RECT place = isGroupBox(label) ? titleOf(label) : label.rectangle;
    const LONG top = std::max(place.top, field.top), bottom = std::min(place.bottom, field.bottom);
    // On the left any distance will do, since hasLabel() checks that nothing stands between.
    if (!isGroupBox(label) && top < bottom && place.right <= field.left + kRounding)
        return RECT{place.right, top, field.left, bottom};

    const LONG left = std::max(place.left, field.left), right = std::min(place.right, field.right);
    const LONG distance = field.top - place.bottom;
    // Above, the distance counts: a label that ends at 20 serves a field that begins at 33, but
    // not one at 34.
    if (left < right && distance >= -kRounding && distance <= kFarthestLabelAbove)
        return RECT{left, place.bottom, right, field.top};
    return std::nullopt;
}

bool hasLabel(const Window& field, const Controls& controls) {
    // The search ends at the field itself, so a text that comes later among the dialog's children
    // is no label for it.
    return std::any_of(controls.begin(), std::ranges::find(controls, &field), [&](const Window* label) {
        const bool names = isLabel(*label) || isCheckBox(*label) || isRadioButton(*label) || isGroupBox(*label);
        const std::optional<RECT> gap = names && hasText(*label) ? gapBetween(*label, field.rectangle) : std::nullopt;
        // Another control in the gap parts the label from the field. A frame around the field may
        // cross the gap.
        return gap && std::ranges::none_of(controls, [&](const Window* other) {
                   return overlap(other->rectangle, *gap) && !encloses(*other, field);
               });
    });
}

// The letter after a single "&", in lower case; 0 for none.
int accessKeyOf(const Window& control) {
    if (!bearsItsName(control) || (isLabel(control) && control.has(SS_NOPREFIX))) return 0;
    const std::u16string& text = control.text;
    // "&&" shows as one ampersand, so the search jumps over both: in "A && &B" it passes the pair
    // at 2 and finds the key b behind the sign at 5. A sign at the very end has no letter. In an
    // empty text size() - 1 wraps round to npos, which find() answers too, so the loop does not
    // start.
    for (size_t at = text.find(u'&'); at < text.size() - 1; at = text.find(u'&', at + 2))
        if (text[at + 1] != u'&') return std::towlower(text[at + 1]);
    return 0;
}

std::string faultsOf(const Window& dialog, const std::set<int>& unlabelled) {
    Controls controls;
    for (const auto& child : dialog.children)
        if (child->has(WS_VISIBLE)) controls.push_back(child.get());
    const RECT client = {0, 0, widthOf(dialog.clientArea()), heightOf(dialog.clientArea())};

    std::string faults;
    for (auto each = controls.begin(); each != controls.end(); ++each) {
        const Window& control = **each;
        const auto report = [&](const std::string& fault) { faults += nameOf(control) + ' ' + fault + '\n'; };
        if (!contains(client, control.rectangle)) report("is outside its dialog");
        for (auto other = each + 1; other != controls.end(); ++other) {
            if (collide(control, **other)) report("overlaps " + nameOf(**other));
            // Without the first test, controls that have no access key would all share the 0.
            if (accessKeyOf(control) && accessKeyOf(control) == accessKeyOf(**other))
                report("has the access key of " + nameOf(**other));
        }
        for (const ShownText& shown : contentsOf(control).texts)
            if (isCutOff(shown)) report(bearsItsName(control) ? "is cut off" : "cuts off " + inQuotes(shown.text));
        if (cutsOffIcon(control)) report("cuts off its icon");
        if (!unlabelled.contains(control.id)) {
            if (isEmpty(control)) report("is empty");
            if (needsLabel(control) && !hasLabel(control, controls)) report("has no label");
        }
        // A page is checked within its own client area; its controls are not compared with those
        // of the dialog around it.
        if (control.is(WindowClass::dialog)) faults += faultsOf(control, unlabelled);
    }
    return faults;
}

}  // namespace

std::string layoutFaults(HWND handle, const std::set<int>& unlabelled) {
    const auto dialog = windowOf(handle);
    // Not empty, so a test that expects no faults fails when the dialog is missing.
    return dialog ? faultsOf(*dialog, unlabelled) : "there is no such dialog\n";
}

std::set<int> dialogTemplates(HMODULE library) {
    const auto file = fileOf(library);
    // An empty set would let a test that loops over the templates pass without having checked one.
    if (!file) throw std::runtime_error("the resource library is not loaded");
    std::set<int> ids;
    for (const Resource& resource : file->resources())
        if (resource.type == ResourceName::of(RT_DIALOG)) ids.insert(resource.name.id);
    return ids;
}

}  // namespace platform
