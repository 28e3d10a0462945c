#include "ui/framework/controls/dialog.h"

#include <algorithm>
#include <stdexcept>

#include "config/config_texts.h"
#include "pal/module.h"
#include "ui/framework/controls/control_utilities.h"

void Dialog::enable(std::initializer_list<int> ids, bool enabled) const {
    for (const int id : ids)
        (*this)[id].enable(enabled);
}

void Dialog::show(std::initializer_list<int> ids, bool shown) const {
    for (const int id : ids)
        (*this)[id].show(shown);
}

void Dialog::offer(std::initializer_list<int> ids, bool offered) const {
    for (const int id : ids)
        (*this)[id].offer(offered);
}

// DM_SETDEFID alone may leave the frame on the former button.
void Dialog::setDefaultButton(int id) const {
    const LRESULT former = SendMessageW(_window, DM_GETDEFID, 0, 0);
    if (HIWORD(former) == DC_HASDEFID) (*this)[LOWORD(former)].send(BM_SETSTYLE, BS_PUSHBUTTON, TRUE);
    SendMessageW(_window, DM_SETDEFID, id, 0);
    (*this)[id].send(BM_SETSTYLE, BS_DEFPUSHBUTTON, TRUE);
}

WideText Dialog::string(DWORD id) const { return *this ? ConfigLoadStringExact(config(), id) : WideText(); }
WideText Dialog::plainString(DWORD id) const { return *this ? ConfigLoadString(config(), id) : WideText(); }

void Dialog::setText(int controlId, DWORD stringId) const { UiSetControlTextFromResource(*this, controlId, stringId); }

void Dialog::setTexts(std::span<const ControlText> texts) const {
    for (const ControlText& text : texts)
        setText(text.controlId, text.stringId);
}

void Dialog::setLabels(std::initializer_list<ControlText> labels) const {
    for (const ControlText& label : labels)
        (*this)[label.controlId].setText(string(label.stringId) + TEXT(":"));
}

void Dialog::setOwnTexts(std::initializer_list<int> ids) const {
    for (const int id : ids)
        setText(id, id);
}

void Dialog::setOwnLabels(std::initializer_list<int> ids) const {
    for (const int id : ids)
        setLabels({{id, static_cast<DWORD>(id)}});
}

void Dialog::setTitle(DWORD stringId) const { SetWindowTextW(_window, plainString(stringId).c_str()); }

SheetContext* Dialog::findSheet() const {
    return reinterpret_cast<SheetContext*>(GetWindowLongPtrW(_window, DWLP_USER));
}

SheetContext& Dialog::sheet() const {
    SheetContext* const sheet = findSheet();
    if (!sheet) throw std::logic_error("The window has no sheet.");
    return *sheet;
}

Slot Dialog::slot() const {
    if (!*this) return Slot::none;
    const PageSlot(&slots)[kSlotCount] = sheet().slots;
    const PageSlot* const found = std::ranges::find(slots, _window, &PageSlot::hwnd);
    return found == std::end(slots) ? Slot::none : static_cast<Slot>(found - slots);
}

bool Dialog::isChanged() const { return slot() != Slot::none && sheet().slot(slot()).changed; }

void Dialog::markChanged() const { setChanged(true); }

void Dialog::setChanged(bool differs) const {
    if (slot() == Slot::none) return;
    const bool isPending = differs || sheet().refreshing;
    SendMessageW(GetParent(_window), isPending ? PSM_CHANGED : PSM_UNCHANGED, reinterpret_cast<WPARAM>(_window), 0);
    if (differs || !isPending) sheet().slot(slot()).changed = differs;
}

void Dialog::centerOnSheet() const {
    UiCenterWindowInParent(_window, kCentered, sheet().accessDenied ? DialogTop::raised : DialogTop::usual);
}

void Dialog::growBy(LONG pixels) const {
    RECT frame = {};
    GetWindowRect(_window, &frame);
    SetWindowPos(_window, nullptr, 0, 0, frame.right - frame.left, frame.bottom - frame.top + pixels,
                 SWP_NOMOVE | SWP_NOZORDER);
}

StateHolder& Dialog::stateHolder() const {
    return slot() == Slot::none ? modalDialog().state : sheet().slot(slot()).state;
}

ModalDialog& Dialog::modalDialog() const {
    std::list<ModalDialog>& dialogs = sheet().modalDialogs;
    const auto found = std::ranges::find(dialogs, _window, &ModalDialog::hwnd);
    if (found == dialogs.end()) throw std::logic_error("The window is neither an open page nor a running dialog.");
    return *found;
}

INT_PTR RunModalDialog(Dialog owner, WORD templateId, DLGPROC procedure, std::any argument) {
    if (!owner || !procedure) return -1;
    SheetContext& sheet = owner.sheet();
    const ActivationScope scope;
    sheet.modalDialogs.emplace_back().argument = std::move(argument);
    const INT_PTR result = DialogBoxParamW(sheet.hResources, MAKEINTRESOURCEW(templateId), owner, procedure,
                                           reinterpret_cast<LPARAM>(&sheet));
    sheet.modalDialogs.pop_back();
    return result;
}
