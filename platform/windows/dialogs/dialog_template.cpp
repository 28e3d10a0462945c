/*
 * Turns the bytes of a dialog resource into a DialogTemplate, and dialog units into pixels.
 * loadDialogTemplate finds the resource and gives its bytes to a TemplateReader, whose position
 * moves on with each number read, so the fields must be read in exactly the order in which they
 * are stored, the unwanted ones too. Damage found at any depth is thrown as Unusable and becomes
 * the last error in loadDialogTemplate. The functions labelAt, editAt and buttonAt make the same
 * control descriptions without a resource.
 */
#include "windows/dialogs/dialog_template.h"

#include <cstring>
#include <span>

#include "kernel/faults.h"
#include "modules/library_file.h"

namespace platform {
namespace {

struct Unusable {
    DWORD error;
};

// A template may give a class by number or by name, and a row matches either. The list view has no
// number, so its name stands in both columns.
const struct {
    ResourceName number, name;
    WindowClass windowClass;
} kClasses[] = {
    {{u"", 0x80}, {u"Button"}, WindowClass::button},
    {{u"", 0x81}, {u"Edit"}, WindowClass::edit},
    {{u"", 0x82}, {u"Static"}, WindowClass::staticControl},
    {{u"", 0x83}, {u"ListBox"}, WindowClass::listBox},
    {{u"", 0x84}, {u"ScrollBar"}, WindowClass::scrollBar},
    {{u"", 0x85}, {u"ComboBox"}, WindowClass::comboBox},
    {{u"SysListView32"}, {u"SysListView32"}, WindowClass::listView},
};

// One control of an unknown class makes the whole template unusable, as the exception leaves the
// reader altogether.
WindowClass classNamed(const ResourceName& name) {
    for (const auto& row : kClasses)
        if (name == row.number || name == row.name) return row.windowClass;
    throw Unusable{ERROR_CANNOT_FIND_WND_CLASS};
}

// Reads DIALOGEX templates and the older DIALOG ones.
class TemplateReader {
  public:
    // The reader looks at the bytes without copying them, so they must outlive it.
    explicit TemplateReader(std::span<const std::byte> bytes) : _bytes(bytes) {}

    DialogTemplate dialog() {
        constexpr DWORD kExtendedMark = 0xFFFF0001;
        // A DIALOGEX template begins with this mark. An older one has its style there, so the four
        // bytes are read again from the start.
        _extended = number<DWORD>() == kExtendedMark;
        if (!_extended) _position = 0;

        DialogTemplate dialog;
        readStyles(dialog);
        const WORD count = number<WORD>();
        dialog.place = place();
        name();  // menu
        name();  // class
        dialog.title = name().text;
        // The font fields are there only with this style. They are not kept, but must be passed
        // over, or the first control would be read from the middle of them.
        if (dialog.style & DS_SETFONT) {
            _position += _extended ? 6 : 2;  // size, weight, italic, character set
            name();
        }
        for (WORD index = 0; index < count; ++index)
            dialog.controls.push_back(control());
        return dialog;
    }

  private:
    ControlTemplate control() {
        // Each control starts at a multiple of four bytes from the start of the template: position
        // 45 moves to 48, and 44 stays.
        _position = (_position + 3) / 4 * 4;
        ControlTemplate control = {};
        readStyles(control);
        control.place = place();
        // The id takes four bytes in the extended form and two in the older one. There 0xFFFF
        // becomes 65535, not -1.
        control.id = _extended ? number<LONG>() : number<WORD>();
        control.windowClass = classNamed(name());
        const ResourceName title = name();
        control.text = title.text;
        control.iconId = title.id;
        const WORD creationData = number<WORD>();
        _position += creationData;
        return control;
    }

    template <typename Template>
    void readStyles(Template& window) {
        if (_extended) number<DWORD>();  // help id
        const DWORD first = number<DWORD>();
        const DWORD second = number<DWORD>();
        // The two forms store the style and the extended style in opposite order.
        window.style = _extended ? second : first;
        window.extendedStyle = _extended ? first : second;
    }

    // Braces evaluate their elements from left to right, which keeps x, y, width and height in the
    // order of the bytes. Arguments in parentheses would not promise that.
    DialogPlace place() { return {number<SHORT>(), number<SHORT>(), number<SHORT>(), number<SHORT>()}; }

    ResourceName name() {
        ResourceName name;
        char16_t unit = number<char16_t>();
        // 0xFFFF announces a number in the next two bytes. Anything else is text up to a zero, and
        // a zero at once means an empty name.
        if (unit == 0xFFFF) return {u"", number<WORD>()};
        for (; unit != 0; unit = number<char16_t>())
            name.text += unit;
        return name;
    }

    template <typename Number>
    Number number() {
        Number value;
        // Checked before the copy, so a template that is cut short ends in an error instead of a
        // read past its end.
        if (_position + sizeof value > _bytes.size()) throw Unusable{ERROR_INVALID_PARAMETER};
        // Copied bytewise, because a DWORD need not lie at an address divisible by four.
        std::memcpy(&value, _bytes.data() + _position, sizeof value);
        _position += sizeof value;
        return value;
    }

    std::span<const std::byte> _bytes;
    size_t _position = 0;
    bool _extended = false;
};

}  // namespace

// Position and size are rounded each for itself, so that controls of one size in units are of one size in pixels.
RECT DialogPlace::pixels() const {
    const LONG left = MulDiv(x, kDialogBaseUnits.cx, 4);
    const LONG top = MulDiv(y, kDialogBaseUnits.cy, 8);
    // A height of 14 units is 23 pixels at any y. With both edges rounded, it would be 22 from y =
    // 1: from 2 to 24.
    return {left, top, left + MulDiv(width, kDialogBaseUnits.cx, 4), top + MulDiv(height, kDialogBaseUnits.cy, 8)};
}

std::optional<DialogTemplate> loadDialogTemplate(HINSTANCE module, LPCWSTR name) try {
    const HRSRC resource = FindResourceW(module, name, RT_DIALOG);
    if (!resource) return std::nullopt;
    const auto* const bytes = static_cast<const std::byte*>(LockResource(LoadResource(module, resource)));
    DialogTemplate dialog = TemplateReader({bytes, SizeofResource(module, resource)}).dialog();
    dialog.module = module;
    dialog.id = ResourceName::of(name).id;
    return dialog;
} catch (const Unusable& reason) {
    return failed(reason.error, std::nullopt);
}

ControlTemplate labelAt(DialogPlace place, std::u16string text, DWORD style) {
    return {WindowClass::staticControl, -1, std::move(text), place, WS_VISIBLE | style};
}

ControlTemplate editAt(DialogPlace place, int id, std::u16string text) {
    return {WindowClass::edit, id, std::move(text), place, WS_VISIBLE | WS_TABSTOP | WS_BORDER | ES_AUTOHSCROLL};
}

ControlTemplate buttonAt(DialogPlace place, int id, std::u16string text, DWORD type) {
    return {WindowClass::button, id, std::move(text), place, WS_VISIBLE | WS_TABSTOP | type};
}

}  // namespace platform

BOOL WINAPI MapDialogRect(HWND dialog, LPRECT rectangle) {
    if (!IsWindow(dialog)) return FALSE;
    // The corners are converted as two points without a size, so here each edge is rounded for
    // itself, unlike in a DialogPlace with width and height.
    const RECT topLeft = platform::DialogPlace{rectangle->left, rectangle->top}.pixels();
    const RECT bottomRight = platform::DialogPlace{rectangle->right, rectangle->bottom}.pixels();
    *rectangle = {topLeft.left, topLeft.top, bottomRight.left, bottomRight.top};
    return TRUE;
}
