// A page or a modal dialog of a sheet. It is only its HWND, converts from and to one, and is passed by value.
//
//     void JobInfoPageInit(Dialog page) {
//         page.setTexts({{IDC_STORE, IDS_STORE}, {IDC_STORE_NAME_LABEL, IDS_STORE_NAME}});
//         page[IDC_STORE_NAME].limitText(63);
//         page.enable({IDC_STORE_NAME_LABEL, IDC_STORE_NAME}, page[IDC_STORE].isChecked());
//         page.comboBox(IDC_TRAY).selectData(page.devmode().pub.dmDefaultSource);
//     }
#pragma once

#include <span>

#include "ui/framework/context/sheet_context.h"
#include "ui/framework/controls/control.h"

struct ControlText {
    int controlId;
    DWORD stringId;
};

class Dialog {
  public:
    Dialog(HWND window = nullptr) : _window(window) {}
    operator HWND() const { return _window; }
    explicit operator bool() const { return findSheet() != nullptr; }  // it exists and has had its WM_INITDIALOG

    // Its controls

    Control operator[](int id) const { return {_window, id}; }
    ItemList comboBox(int id) const { return ItemList::comboBox(_window, id); }
    ItemList listBox(int id) const { return ItemList::listBox(_window, id); }
    ListView listView(int id) const { return {_window, id}; }

    void enable(std::initializer_list<int> ids, bool enabled = true) const;
    void show(std::initializer_list<int> ids, bool shown = true) const;
    void offer(std::initializer_list<int> ids, bool offered = true) const;  // both at once
    void setDefaultButton(int id) const;

    // Its texts, in the user's language. An unknown id gives an empty one.

    WideText string(DWORD id) const;       // for a label or a button: with the "&" before its access key
    WideText plainString(DWORD id) const;  // for a title, a list or a sentence: without
    void setText(int controlId, DWORD stringId) const;
    void setTexts(std::span<const ControlText> texts) const;
    void setTexts(std::initializer_list<ControlText> texts) const { setTexts(std::span(texts)); }
    void setLabels(std::initializer_list<ControlText> labels) const;  // those of fields: each gets a colon
    void setOwnTexts(std::initializer_list<int> ids) const;           // each control gets the string of its own id
    void setOwnLabels(std::initializer_list<int> ids) const;          // and a colon
    void setTitle(DWORD stringId) const;

    // What it works on. All but findSheet throw for a window that has no sheet; its dialog procedure catches that.

    SheetContext* findSheet() const;
    SheetContext& sheet() const;
    PrinterConfiguration& config() const { return *sheet().config; }
    DriverDevmode& devmode() const { return *sheet().devmode; }

    // Its own data, default-constructed on first use and destroyed with the window.
    template <typename State>
    State& state() const {
        return stateHolder().get<State>();
    }

    // As a page

    Slot slot() const;  // Slot::none for another dialog
    bool isChanged() const;
    void markChanged() const;  // enables the sheet's Apply button
    // For a page that compares itself with the settings. While the sheet is refreshing it stays changed.
    void setChanged(bool differs) const;

    // As a modal dialog

    // What RunModalDialog was given.
    template <typename Argument>
    Argument& argument() const {
        return *std::any_cast<Argument*>(modalDialog().argument);
    }
    void centerOnSheet() const;      // at the height that most dialogs have
    void growBy(LONG pixels) const;  // at its lower edge
    void end(INT_PTR result) const { EndDialog(_window, result); }

  private:
    StateHolder& stateHolder() const;
    ModalDialog& modalDialog() const;

    HWND _window;
};

// What most modal dialogs end with.
constexpr INT_PTR kDialogAccepted = 0, kDialogCancelled = -1;

// Runs a dialog of the sheet's resource library. Returns what it ends with, and -1 when it cannot be shown: so compare
// the result with the one of OK. The procedure gets the SheetContext as the parameter of WM_INITDIALOG.
//
//     FontPair pair = ...;
//     if (RunModalDialog(page, IDD_FONT_PAIR, FontPairDialogProc, &pair) == kDialogAccepted) ...
//     dialog.argument<FontPair>()   // in its handlers
INT_PTR RunModalDialog(Dialog owner, WORD templateId, DLGPROC procedure, std::any argument = {});

// The page in that slot; one without a window while it does not exist.
inline Dialog PageInSlot(const SheetContext& sheet, Slot slot) { return sheet.slot(slot).hwnd; }
