/*
 * Lets the user edit a DEVMODE field by field, and a run of its bytes one at a time. On opening,
 * FillFields and a copy of the bytes fill a Draft kept as the dialog's state. SetField and SetByte
 * change only this Draft and show it again, and OnOk writes it to the DEVMODE, so Cancel leaves
 * the DEVMODE untouched. Line n of the fields list stands for element n of Draft::lines, and the
 * two have to change together.
 */
#include "legacy/settings/devmode_editor.h"

#include <algorithm>

#include "driver/devmode/devmode_catalogue.h"
#include "driver/devmode/exception_info.h"
#include "ids/dialogs.h"
#include "ids/settings_page.h"
#include "ids/strings.h"
#include "pal/decimal_text.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/routing.h"

namespace {

constexpr size_t kLongestLine = 260;
constexpr DWORD kLongestTypedText = 96;

// The bytes of the dump: the reserved ones at this place, and acceptMark.
constexpr size_t kDumpOffset = offsetof(DriverDevmode, priv.reserved1772);
constexpr size_t kDumpSize = 32;
constexpr size_t kBytesPerDumpLine = 16;

// What the user has set. The DEVMODE gets it with OK.
struct Draft {
    struct Line {
        const DevmodeField* field;
        WideText value;  // as the edit shows it
        bool isCut;      // the field holds more than its line: it is kept until the user changes the value
    };
    std::vector<Line> lines;
    BYTE dump[kDumpSize];
};

// The low bytes of the number, two digits for each.
WideText Hexadecimal(DWORD number, size_t bytes) {
    // Eight digits and the terminator. For 0x2A and two bytes the result starts at the fifth digit
    // and is 002A. The byte count must not exceed 4, or the start would lie before the array.
    WCHAR digits[9];
    StringCchPrintfW(digits, std::size(digits), TEXT("%08lX"), number);
    return digits + 8 - 2 * bytes;
}

// As wcstoul reads it, but none unless all of the text is the number. An empty text is 0.
std::optional<DWORD> TypedNumber(WideView text) {
    // The digits are hexadecimal with or without a prefix: 10 is sixteen. Blanks alone, or 0x
    // without digits, give none.
    if (text.empty()) return 0;
    text.remove_prefix(std::min(text.find_first_not_of(TEXT(" \t")), text.size()));
    const bool isNegative = TakePrefix(text, TEXT("-"));
    if (!isNegative) TakePrefix(text, TEXT("+"));
    if (!TakePrefix(text, TEXT("0x"))) TakePrefix(text, TEXT("0X"));
    if (text.empty() || std::ranges::any_of(text, [](WCHAR unit) { return DigitValue(unit) == kNoDigit; }))
        return std::nullopt;
    // -1 becomes 0xFFFFFFFF, from which NumberLine takes as many low bytes as the field has: FFFF
    // for two.
    return isNegative ? 0 - ParseHexadecimal(text) : ParseHexadecimal(text);
}

// The fields

Draft::Line TextLine(const DevmodeField& field, WideView text) {
    // With its name the list line comes to 260 characters at most: a name of 12 leaves 245 for the
    // text.
    const size_t length = FittingLength(text, kLongestLine - field.name.size() - 3);  // a tab and two quotes
    return {&field, WideText(text.substr(0, length)), length < text.size()};
}

Draft::Line NumberLine(const DevmodeField& field, DWORD bits) { return {&field, Hexadecimal(bits, field.size), false}; }

WideText ListedText(const Draft::Line& line) {
    const DevmodeField& field = *line.field;
    const WideText name = FromAnsi(field.name) + TEXT("\t");
    if (field.kind == DevmodeField::Kind::wideText) return name + TEXT("\"") + line.value + TEXT("\"");
    if (field.kind == DevmodeField::Kind::ansiText) return name + TEXT("'") + line.value + TEXT("'");
    // The number is read back from its digits, so FFFF in a signed field of two bytes is listed as
    // 0xFFFF (-1).
    const WideText decimal = DecimalText(field.signExtended(ParseHexadecimal(line.value)));
    return name + TEXT("0x") + line.value + TEXT(" (") + decimal + TEXT(")");
}

const WCHAR* LabelSuffix(const DevmodeField& field) {
    if (field.kind == DevmodeField::Kind::wideText) return TEXT(" (&T)");
    if (field.kind == DevmodeField::Kind::ansiText) return TEXT(" (&C)");
    if (field.size == sizeof(BYTE)) return TEXT(" (&B)");
    return field.size == sizeof(SHORT) ? TEXT(" (&S)") : TEXT(" (&L)");
}

void InsertLine(Dialog dialog, int index) {
    // The Draft must hold the line already, because the list box gets its text from there.
    const Draft::Line& line = dialog.state<Draft>().lines[index];
    dialog.listBox(IDC_DEVMODE_FIELDS).insert(index, ListedText(line), static_cast<LONG>(line.field->offset));
}

void FillFields(Dialog dialog) {
    using Listed = DevmodeField::Listed;
    const Listed forThisOutput =
        HasPageExceptions(dialog.config()) ? Listed::withExceptions : Listed::withoutExceptions;
    std::vector<Draft::Line>& lines = dialog.state<Draft>().lines;
    for (const DevmodeField& field : DevmodeCatalogue()) {
        // Fields left out here get no line, so an index into lines is not one into the catalogue.
        if (field.listed != Listed::always && field.listed != forThisOutput) continue;
        lines.push_back(field.isText() ? TextLine(field, field.text(dialog.devmode()))
                                       : NumberLine(field, field.bits(dialog.devmode())));
        InsertLine(dialog, static_cast<int>(lines.size() - 1));
    }
}

// Null without a selection. The pointer stays good as long as lines does not grow, which it no
// longer does after FillFields.
Draft::Line* SelectedLine(Dialog dialog) {
    const int index = dialog.listBox(IDC_DEVMODE_FIELDS).selection();
    return index == ItemList::kNone ? nullptr : &dialog.state<Draft>().lines.at(index);
}

void ShowSelectedField(Dialog dialog) {
    const Draft::Line* const line = SelectedLine(dialog);
    if (!line) return;
    const DevmodeField& field = *line->field;
    dialog[IDC_DEVMODE_NAME].setText(FromAnsi(field.name) + LabelSuffix(field));
    dialog[IDC_DEVMODE_VALUE].setText(line->value);
    dialog[IDC_DEVMODE_VALUE].limitText(field.isText() ? kLongestTypedText : static_cast<DWORD>(2 * field.size));
}

void SetField(Dialog dialog) {
    Draft::Line* const line = SelectedLine(dialog);
    const WideText typed = dialog[IDC_DEVMODE_VALUE].text();
    // An unchanged value must not get further: isCut would be cleared, and OK would then write the
    // shortened text over the whole one.
    if (!line || typed == line->value) return;
    if (line->field->isText()) {
        *line = TextLine(*line->field, typed);
        line->isCut = false;
    } else if (const std::optional<DWORD> number = TypedNumber(typed)) {
        *line = NumberLine(*line->field, *number);
        // Shows the number in full width, such as 002A for 2A. Text that is no number leaves the
        // line as it was and stays in the edit.
        dialog[IDC_DEVMODE_VALUE].setText(line->value);
    }

    // A list box has no message to replace a line's text, so the line is removed and inserted
    // anew. That loses the selection and may scroll the list, hence both are put back.
    const ItemList list = dialog.listBox(IDC_DEVMODE_FIELDS);
    const int index = list.selection();
    const LRESULT topRow = list.send(LB_GETTOPINDEX);
    list.remove(index);
    InsertLine(dialog, index);
    list.send(LB_SETTOPINDEX, topRow);
    list.select(index);
}

// The dump

BYTE* DumpedBytes(DriverDevmode& settings) { return reinterpret_cast<BYTE*>(&settings) + kDumpOffset; }

void ShowDump(Dialog dialog) {
    const ItemList list = dialog.listBox(IDC_DEVMODE_DUMP);
    list.clear();
    for (DWORD first = 0; first < kDumpSize; first += kBytesPerDumpLine) {
        WideText line = TEXT("0x") + Hexadecimal(first, 1) + TEXT(" -");
        // Sixteen bytes in groups of four, so the second line begins with 0x10 and covers the
        // bytes 16 to 31.
        for (size_t index = first; index < first + kBytesPerDumpLine; ++index) {
            if (index % 4 == 0) line += ' ';
            line += Hexadecimal(dialog.state<Draft>().dump[index], 1);
        }
        list.add(line);
    }
}

void SetByte(Dialog dialog) {
    const std::optional<DWORD> index = TypedNumber(dialog[IDC_DEVMODE_BYTE_INDEX].text());
    const std::optional<DWORD> value = TypedNumber(dialog[IDC_DEVMODE_BYTE_VALUE].text());
    // Both numbers are hexadecimal: 1F is the last index and 20 is refused. So is -1 as a value,
    // being 0xFFFFFFFF. A refusal changes nothing.
    if (!index || !value || *index >= kDumpSize || *value > 0xFF) return;
    dialog[IDC_DEVMODE_BYTE_INDEX].setText(Hexadecimal(*index, 1));
    dialog[IDC_DEVMODE_BYTE_VALUE].setText(Hexadecimal(*value, 1));
    dialog.state<Draft>().dump[*index] = static_cast<BYTE>(*value);
    ShowDump(dialog);
}

// The dialog

void EditDevmodeInit(Dialog dialog) {
    SetWindowTextW(dialog, TEXT("Edit DEVMODE"));
    dialog.setOwnLabels(
        {IDC_DEVMODE_FIELDS_LABEL, IDC_DEVMODE_DUMP_LABEL, IDC_DEVMODE_BYTE_INDEX_LABEL, IDC_DEVMODE_BYTE_VALUE_LABEL});
    dialog.setTexts({{IDC_DEVMODE_SET, IDS_DEVMODE_SET},
                     {IDC_DEVMODE_SET_BYTE, IDS_DEVMODE_SET_BYTE},
                     {IDC_OK, IDS_OK},
                     {IDC_CANCEL, IDS_CANCEL}});

    // The tab that ListedText puts after the name leads to this column.
    static constexpr int kValueColumn = 120;  // dialog units
    constexpr WPARAM kListWidth = 500;        // pixels
    const ItemList list = dialog.listBox(IDC_DEVMODE_FIELDS);
    list.send(LB_SETTABSTOPS, 1, reinterpret_cast<LPARAM>(&kValueColumn));
    list.send(LB_SETHORIZONTALEXTENT, kListWidth);
    FillFields(dialog);
    list.select(0);
    // Selecting a line by message sends the dialog no notification, so the edit is filled here.
    ShowSelectedField(dialog);
    // Replaces the limit just set for the first field, until the next list notification sets it
    // again.
    dialog[IDC_DEVMODE_VALUE].limitText(CCHDEVICENAME);

    Draft& draft = dialog.state<Draft>();
    std::memcpy(draft.dump, DumpedBytes(dialog.devmode()), kDumpSize);
    ShowDump(dialog);
    dialog[IDC_DEVMODE_BYTE_INDEX].limitText(2);
    dialog[IDC_DEVMODE_BYTE_INDEX].setText(TEXT("0"));
    dialog[IDC_DEVMODE_BYTE_VALUE].limitText(8);
    dialog[IDC_DEVMODE_BYTE_VALUE].setText(Hexadecimal(draft.dump[0], 1));

    UiCenterWindowInParent(dialog, kCentered, DialogTop::high);
    // The lists and Cancel are not among these, so without permission the values can still be
    // looked at.
    dialog.enable({IDC_DEVMODE_VALUE, IDC_DEVMODE_SET, IDC_DEVMODE_BYTE_INDEX, IDC_DEVMODE_BYTE_VALUE,
                   IDC_DEVMODE_SET_BYTE, IDC_OK},
                  !dialog.sheet().noPermission);
}

void OnOk(Dialog dialog) {
    const Draft& draft = dialog.state<Draft>();
    // Each listed number is written, changed or not. A cut text is left out, so that the DEVMODE
    // keeps the whole of it.
    for (const Draft::Line& line : draft.lines) {
        if (!line.field->isText())
            line.field->setBits(dialog.devmode(), ParseHexadecimal(line.value));
        else if (!line.isCut)
            line.field->setText(dialog.devmode(), line.value);
    }
    // Comes last, so these bytes would win over a listed field that lies among them.
    std::memcpy(DumpedBytes(dialog.devmode()), draft.dump, kDumpSize);
    dialog.end(kDialogAccepted);
}

bool EditDevmodeCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    switch (LOWORD(wParam)) {
        case IDC_DEVMODE_FIELDS:
            // Runs for any notification of the list and puts the line's value back into the edit,
            // so typed text counts only after Set.
            ShowSelectedField(dialog);
            return true;
        case IDC_DEVMODE_SET:
            SetField(dialog);
            return true;
        case IDC_DEVMODE_SET_BYTE:
            SetByte(dialog);
            return true;
        case IDC_OK:
            OnOk(dialog);
            return true;
    }
    return false;
}

INT_PTR CALLBACK EditDevmodeDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr DialogRouting routing = {
        .onInit = EditDevmodeInit, .onCommand = EditDevmodeCommand, .cancelButton = IDC_CANCEL, .hasHelp = false};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}

}  // namespace

bool EditDevmode(Dialog page) {
    return RunModalDialog(page, IDD_EDIT_DEVMODE, EditDevmodeDialogProc) == kDialogAccepted;
}
