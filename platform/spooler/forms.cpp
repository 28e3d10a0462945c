/*
 * Lists, adds and deletes paper forms for applications. The standard ones come from a fixed table;
 * an application's own are binary registry values, one for each form, with the form's name as the
 * value's name. AddFormW checks a form and stores it, EnumFormsW reads it back and lists it behind
 * the standard ones, and DeleteFormW removes it. Standard forms can be neither replaced nor
 * deleted.
 */
#include "spooler/forms.h"

#include <algorithm>
#include <cstring>
#include <mutex>

#include "kernel/faults.h"
#include "registry/registry.h"
#include "spooler/printers.h"
#include "spooler/reply.h"
#include "text/case.h"

namespace platform {
namespace {

constexpr std::u16string_view kFormsKey = u"HKLM\\SYSTEM\\CurrentControlSet\\Control\\Print\\Forms";

// What the registry keeps of a form below its name.
struct StoredForm {
    SIZEL size;
    RECTL imageableArea;
    DWORD number;  // in the order in which they were added, from 1
    DWORD flags;
};
// The struct goes to the registry byte for byte, so its layout is the stored format: 8 + 16 + 4 +
// 4 bytes without padding. If its size changes, EnumFormsW skips the forms stored before.
static_assert(sizeof(StoredForm) == 32);

bool isStandard(std::u16string_view name) {
    return std::ranges::any_of(kStandardForms, [name](const StandardForm& form) { return sameName(form.name, name); });
}

DWORD check(const FORM_INFO_1W& form) {
    const std::u16string_view name = form.pName ? form.pName : u"";
    // CCHFORMNAME is 32 and counts the terminator, so a name has 1 to 31 characters.
    if (name.empty() || name.size() >= CCHFORMNAME) return ERROR_INVALID_FORM_NAME;
    if (form.Flags == FORM_BUILTIN) return ERROR_INVALID_PARAMETER;
    const auto& [left, top, right, bottom] = form.ImageableArea;
    // The area must be wider and higher than zero and lie on the paper: with a width of 210000,
    // right may be 210000 but not 210001.
    const bool inside =
        left >= 0 && top >= 0 && left < right && top < bottom && right <= form.Size.cx && bottom <= form.Size.cy;
    return inside ? 0 : ERROR_INVALID_FORM_SIZE;
}

}  // namespace
}  // namespace platform

using namespace platform;

BOOL WINAPI EnumFormsW(HANDLE handle, DWORD level, LPBYTE forms, DWORD size, LPDWORD needed, LPDWORD returned) {
    if (!admitted(handle, "EnumFormsW")) return FALSE;
    if (level != 1) return failed(ERROR_INVALID_LEVEL, FALSE);
    const std::shared_lock guard(spoolerLock);
    Reply<FORM_INFO_1W> reply;
    const auto add = [&reply](DWORD flags, std::u16string_view name, SIZEL paper, RECTL area) {
        // The record has to be there before its name, because text attaches to the last record
        // added.
        reply.add() = {.Flags = flags, .pName = nullptr, .Size = paper, .ImageableArea = area};
        reply.text(&FORM_INFO_1W::pName, name);
    };
    for (const auto& [name, width, height] : kStandardForms)
        add(FORM_BUILTIN, name, {width, height}, {0, 0, width, height});
    for (const std::u16string& name : registry::valuesIn(kFormsKey)) {
        const auto value = registry::read(kFormsKey, name);
        StoredForm form;
        // A value of another size can't be a StoredForm. It is left out, so that it doesn't spoil
        // the whole list.
        if (!value || value->data.size() != sizeof form) continue;
        std::memcpy(&form, value->data.data(), sizeof form);
        add(form.flags, name, form.size, form.imageableArea);
    }
    return reply.write(forms, size, needed, returned);
}

BOOL WINAPI AddFormW(HANDLE handle, DWORD level, LPBYTE information) {
    const auto* form = reinterpret_cast<const FORM_INFO_1W*>(information);
    if (!admitted(handle, "AddFormW", form ? form->pName : nullptr, PRINTER_ACCESS_ADMINISTER)) return FALSE;
    if (level != 1) return failed(ERROR_INVALID_LEVEL, FALSE);
    if (!form) return failed(ERROR_INVALID_PARAMETER, FALSE);
    if (const DWORD error = check(*form)) return failed(error, FALSE);
    const std::unique_lock guard(spoolerLock);
    // The lookup and the write share one exclusive lock, so two calls can't both add the same
    // name.
    if (isStandard(form->pName) || registry::read(kFormsKey, form->pName)) return failed(ERROR_FILE_EXISTS, FALSE);

    const auto number = static_cast<DWORD>(registry::valuesIn(kFormsKey).size() + 1);
    const StoredForm stored = {form->Size, form->ImageableArea, number, form->Flags};
    registry::write(kFormsKey, form->pName, {REG_BINARY, {reinterpret_cast<const char*>(&stored), sizeof stored}});
    return TRUE;
}

BOOL WINAPI DeleteFormW(HANDLE handle, LPWSTR name) {
    if (!admitted(handle, "DeleteFormW", name, PRINTER_ACCESS_ADMINISTER)) return FALSE;
    if (!name) return failed(ERROR_INVALID_FORM_NAME, FALSE);
    if (isStandard(name)) return failed(ERROR_INVALID_PARAMETER, FALSE);
    return registry::removeValue(kFormsKey, name) ? TRUE : failed(ERROR_INVALID_FORM_NAME, FALSE);
}
