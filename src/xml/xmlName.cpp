/*
 * Stores names and attributes whose texts are borrowed or copied, as the copy flags say, and keeps
 * attributes in reusable slots. Slots below _count are in use; the others wait for the next
 * element. A failed copy is recorded and answered with false for a single name or value, while the
 * list turns it into a raise. Borrowed texts and namespaces have to outlive their use here.
 */
#include "xml/xmlName.h"

#include <new>

#include "cmn/cmnString.h"
#include "xml/xmlNamespace.h"
#include "xml/xmlReport.h"

bool xmlName_t::init(LPCWSTR name, const xmlNamespace* ns, bool copy) {
    _namespace = ns;
    return setName(name, copy);
}

bool xmlName_t::setName(LPCWSTR name, bool copy) {
    return _name.set(name, copy) || ReportNames(cmnErrorLog::modeRecord, "xmlName_t::setName",
                                                "Failed to duplicate the given name; nm: %ls", name);
}

bool xmlName_t::clear() {
    release();
    _namespace = nullptr;
    return true;
}

// The namespace must be mapped already, since getPrefix asserts it. No namespace and a default one
// look alike in the output: the bare name.
void xmlName_t::writeQualified(cmnString& out, const xmlNamespaceMap& map) const {
    if (LPCWSTR prefix = _namespace ? map.getPrefix(*_namespace) : nullptr) {
        out.append(prefix);
        out.append(':');
    }
    out.append(getName());
}

bool xmlAttribute_t::init(LPCWSTR name, const xmlNamespace* ns, LPCWSTR value, bool copyName, bool copyValue) {
    if (!xmlName_t::init(name, ns, copyName))
        return ReportNames(cmnErrorLog::modeRecord, "xmlAttribute_t::init", "Failed to construct XML name");
    if (_value.set(value, copyValue)) return true;
    // Lets go of the name again, so that a failed init leaves neither text behind.
    xmlName_t::release();
    return ReportNames(cmnErrorLog::modeRecord, "xmlAttribute_t::init", "Failed to duplicate value");
}

bool xmlAttribute_t::setValue(LPCWSTR value, bool copy) {
    return _value.set(value, copy) ||
           ReportNames(cmnErrorLog::modeRecord, "xmlAttribute_t::setValue", "Failed to duplicate value");
}

void xmlAttribute_t::release() {
    _value.set(nullptr, false);
    xmlName_t::release();
}

xmlAttributes::xmlAttributes(DWORD capacity) {
    if (!grow(capacity))
        ReportNames(cmnErrorLog::modeRaise, "xmlAttributes::xmlAttributes",
                    "Failed to allocate attribute array; cnt: %u", capacity);
}

xmlAttributes::xmlAttributes(const xmlAttributes& source, bool copyNames, bool copyValues)
    : xmlAttributes(source._count) {
    // _count is also the index, and moves on only after a slot has been filled.
    for (; _count < source._count; ++_count) {
        const xmlAttribute_t& from = source._slots[_count];
        if (!_slots[_count].init(from.getName(), from.getNamespace(), from.getValue(), copyNames, copyValues))
            ReportNames(cmnErrorLog::modeRaise, "xmlAttributes::xmlAttributes", "Failed to duplicate attribute");
    }
}

bool xmlAttributes::grow(DWORD count) {
    try {
        // The count comes on top of the present size: 8 slots and a count of 4 give 12. Resizing
        // may move the slots, which ends pointers to them.
        _slots.resize(_slots.size() + count);
        return true;
    } catch (const std::bad_alloc&) {
        return false;
    }
}

xmlAttribute_t* xmlAttributes::add(LPCWSTR name, const xmlNamespace* ns, LPCWSTR value, bool copyName, bool copyValue) {
    if (_count == _slots.size() && !grow(4))
        ReportNames(cmnErrorLog::modeRaise, "xmlAttributes::add",
                    "Failed to grow attributes array to accomodate addition; max: %u", _count);
    if (!_slots[_count].init(name, ns, value, copyName, copyValue))
        ReportNames(cmnErrorLog::modeRaise, "xmlAttributes::add", "Failed to construct attribute in slot; nm: %ls",
                    name);
    // Counted last, so a slot whose init failed stays outside the list.
    return &_slots[_count++];
}

xmlAttribute_t* xmlAttributes::add(const xmlName_t& name, LPCWSTR value, bool copyName, bool copyValue) {
    return add(name.getName(), name.getNamespace(), value, copyName, copyValue);
}

const xmlAttribute_t* xmlAttributes::find(const xmlName_t& name) const {
    return findByName(name.getName(), name.getNamespace());
}

const xmlAttribute_t* xmlAttributes::findByName(LPCWSTR name, const xmlNamespace* ns) const {
    // SameText calls two nulls equal, so the test of name keeps a null from matching a nameless
    // attribute.
    for (DWORD index = 0; name && index < _count; ++index) {
        const xmlAttribute_t& attribute = _slots[index];
        if (attribute.getNamespace() == ns && SameText(attribute.getName(), name)) return &attribute;
    }
    return nullptr;
}

void xmlAttributes::clear() {
    // Frees the copies but leaves the namespace pointers, which the next init overwrites.
    while (_count > 0)
        _slots[--_count].release();
}
