/*
 * Keeps the namespaces of a document and their prefixes. The table hands out one numbered object
 * for each URI, and both prefix maps refer to these, so it must not be reset while they are in
 * use. For reading, a hash leads from prefix to namespace and may hold several declarations of one
 * prefix; for writing, a vector leads from namespace id to a single prefix. Both undo their
 * declarations scope by scope, and start with a scope that belongs to no element.
 */
#include "xml/xmlNamespace.h"

#include "xml/xmlEntities.h"
#include "xml/xmlReport.h"

namespace {

constexpr DWORD kBuckets = 1024;  // also for a document that declares a namespace on every element

constexpr auto kRecord = cmnErrorLog::modeRecord;
constexpr auto kRaise = cmnErrorLog::modeRaise;

}  // namespace

xmlNamespace::xmlNamespace(DWORD id, LPCWSTR uri) : _id(id) {
    if (!_uri.set(uri, true))
        ReportNames(kRaise, "xmlNamespace::xmlNamespace", "Uri duplication failed; uri: %ls", uri);
}

// Gives xmlns="uri" for the default namespace and xmlns:p="uri" for the prefix p. The namespace
// has to be mapped first.
void xmlNamespace::writeDeclaration(cmnString& out, const xmlNamespaceMap& map) const {
    const LPCWSTR prefix = map.getPrefix(*this);
    out.append(prefix ? TEXT("xmlns:") : TEXT("xmlns"));
    if (prefix) out.append(prefix);
    out.append(TEXT("=\""));
    AppendEscaped(out, getUri());
    out.append('"');
}

xmlNamespaceTbl::xmlNamespaceTbl(const xmlNamespaceSigs_t& sigs) : m_sigs(&sigs), _byUri(kBuckets) { addStandard(); }

const xmlNamespace* xmlNamespaceTbl::add(LPCWSTR uri) {
    const xmlNamespace* ns = find(uri);
    if (ns) return ns;
    AttemptOrReport("xmlNamespaceTbl::add", [&] {
        // The id is taken before the slot is pushed, so it equals the index in _byId. With the
        // slot made beforehand, nothing can fail once the hash owns the namespace.
        auto created = std::make_unique<xmlNamespace>(getCount(), uri);
        _byId.push_back(nullptr);
        ns = _byId.back() = _byUri.insert(std::move(created));
        return true;
    });
    return ns;
}

void xmlNamespaceTbl::addStandard() {
    // On an empty table the rows get the ids 0, 1, 2 and so on, which getStandardPrefix relies on.
    // Two rows with one URI would break this, as add makes no second entry for it.
    for (DWORD row = 0; row < m_sigs->cnt; ++row) {
        if (!add(m_sigs->rows[row].uri))
            ReportNames(kRaise, "xmlNamespaceTbl::addStandard", "Failed to add namespace to table; id: %u, uri: %ls",
                        row, m_sigs->rows[row].uri);
    }
}

void xmlNamespaceTbl::reset() {
    _byId.clear();
    _byUri.clear();
    addStandard();
}

LPCWSTR xmlNamespaceTbl::getStandardPrefix(const xmlNamespace& ns) const {
    CMN_ASSERT(ns.getID() < m_sigs->cnt);
    return m_sigs->rows[ns.getID()].prefix;
}

LPCWSTR xmlNamespaceTbl::makePrefix(const xmlNamespaceTbl& table, const xmlNamespace& ns, WCHAR* buffer, size_t size) {
    const DWORD id = ns.getID(), standard = table.m_sigs->cnt;
    // With three standard namespaces, id 2 takes its prefix from row 2, and id 15 becomes ns0012.
    const HRESULT result = id < standard ? StringCchCopyW(buffer, size, table.getStandardPrefix(ns))
                                         : StringCchPrintfW(buffer, size, TEXT("ns%04d"), id - standard);
    return SUCCEEDED(result) ? buffer : nullptr;
}

xmlNamespaceHash::scopeTrack::scopeTrack(LPCWSTR prefix, const xmlNamespace& ns) : _namespace(ns) {
    if (!_prefix.set(prefix, true))
        ReportNames(kRaise, "xmlNamespaceHash::scopeTrack::scopeTrack", "Failed to duplicate prefix; pfx: %ls", prefix);
}

xmlNamespaceHash::xmlNamespaceHash(xmlNamespaceTbl& table) : _table(table), _byPrefix(kBuckets) {
    constexpr LPCSTR kWhere = "xmlNamespaceHash::xmlNamespaceHash";
    // The scope has to come first, since xmlScopes asserts an open one when an item is added. It
    // makes the depth 1 while no element is open.
    if (!scopePush()) ReportNames(kRaise, kWhere, "Failed to push initial scope");
    WCHAR prefix[32];
    const xmlNamespace& first = *table.getNamespace(0);
    if (!addMap(xmlNamespaceTbl::makePrefix(table, first, prefix, std::size(prefix)), first))
        ReportNames(kRaise, kWhere, "Failed to make 'xml' namespace mapping");
}

bool xmlNamespaceHash::scopePush() {
    return AttemptOrReport("xmlNamespaceHash::scopePush", [&] {
        _scopes.push();
        return true;
    });
}

bool xmlNamespaceHash::scopePop() {
    // Dropping the inner tracks is what brings a hidden outer prefix back into view.
    return _scopes.pop([&](const scopeTrack* track) { _byPrefix.remove(track); });
}

const xmlNamespace* xmlNamespaceHash::addMap(LPCWSTR prefix, LPCWSTR uri) {
    constexpr LPCSTR kWhere = "xmlNamespaceHash::addMap";
    const xmlNamespace* ns = _table.add(uri);
    if (!ns) {
        ReportNames(kRecord, kWhere, "Failed to create namespace; uri: %ls", uri);
    } else if (!addMap(prefix, *ns)) {
        ReportNames(kRecord, kWhere, "Mapping from namespace reference failed; uri: %ls", uri);
        return nullptr;
    }
    return ns;
}

bool xmlNamespaceHash::addMap(LPCWSTR prefix, const xmlNamespace& ns) {
    return AttemptOrReport("xmlNamespaceHash::addMap", [&] {
        // A null and an empty prefix become one key, null, which resolve looks up for the default
        // namespace.
        const bool isDefault = !prefix || !*prefix;
        _scopes.add(_byPrefix.insert(std::make_unique<scopeTrack>(isDefault ? nullptr : prefix, ns)));
        return true;
    });
}

const xmlNamespace* xmlNamespaceHash::findNamespace(LPCWSTR prefix) const {
    // Hiding works only if the hash gives the latest insertion among equal prefixes.
    const scopeTrack* newest = _byPrefix.find(prefix);
    return newest ? &newest->getNamespace() : nullptr;
}

bool xmlNamespaceHash::resolve(LPCWSTR prefix, LPCWSTR local, xmlName_t& name, bool useDefault, bool copy) const {
    constexpr LPCSTR kWhere = "xmlNamespaceHash::resolve";
    // Compares addresses, not texts. An unprefixed name without a default namespace is fine and
    // gets none, while an unknown prefix is an error.
    const bool prefixed = prefix != local;
    const xmlNamespace* ns = prefixed || useDefault ? findNamespace(prefixed ? prefix : nullptr) : nullptr;
    if (prefixed && !ns)
        return ReportNames(kRecord, kWhere, "Failed to locate namespace in scope matching prefix; pfx: %ls", prefix);
    return name.init(local, ns, copy) ||
           ReportNames(kRecord, kWhere, "Failed to initialize name with resolution result; nm: %ls, ns: %ls", local,
                       ns ? ns->getUri() : TEXT(""));
}

bool xmlNamespaceHash::resolve(LPCWSTR qualified, xmlName_t& name, bool useDefault, bool copy) const {
    return AttemptOrReport("xmlNamespaceHash::resolve", [&] {
        const size_t colon = WideView(qualified).find(':');
        if (colon == WideView::npos) return resolve(qualified, qualified, name, useDefault, copy);
        // For p:item the colon is at 1, so the local name starts at qualified + 2. The prefix text
        // is temporary, which suffices because the name keeps just the local part; without copy,
        // that part points into qualified.
        return resolve(WideText(qualified, colon).c_str(), qualified + colon + 1, name, useDefault, copy);
    });
}

xmlNamespaceMap::scopeTrack::scopeTrack(LPCWSTR prefix) {
    if (!_prefix.set(prefix, true))
        ReportNames(kRaise, "xmlNamespaceMap::scopeTrack::scopeTrack", "Failed to duplicate prefix; pfx: %ls", prefix);
}

xmlNamespaceMap::xmlNamespaceMap(const xmlNamespaceTbl& table) : m_map(table.getCount()) {
    constexpr LPCSTR kWhere = "xmlNamespaceMap::xmlNamespaceMap";
    if (!scopePush()) ReportNames(kRecord, kWhere, "Failed to push initial scope");
    WCHAR prefix[32];
    const xmlNamespace& first = *table.getNamespace(0);
    if (!addMap(xmlNamespaceTbl::makePrefix(table, first, prefix, std::size(prefix)), first))
        ReportNames(kRecord, kWhere, "Failed to create mapping for 'xml' namespace");
}

bool xmlNamespaceMap::scopePush() {
    return AttemptOrReport("xmlNamespaceMap::scopePush", [&] {
        _scopes.push();
        return true;
    });
}

bool xmlNamespaceMap::scopePop() {
    // There is no outer prefix to restore, since addMap asserts that the namespace is unmapped.
    return _scopes.pop([&](DWORD id) { m_map[id].reset(); });
}

bool xmlNamespaceMap::addMap(LPCWSTR prefix, const xmlNamespace& ns) {
    CMN_ASSERT(ns.getID() < m_map.size());
    CMN_ASSERT(!m_map[ns.getID()]);
    return AttemptOrReport("xmlNamespaceMap::addMap", [&] {
        // The steps that can run out of memory come first. A mapped slot therefore has its id in a
        // scope, and scopePop will clear it.
        scopeTrack track(prefix);
        _scopes.add(ns.getID());
        m_map[ns.getID()] = std::move(track);
        return true;
    });
}

LPCWSTR xmlNamespaceMap::getPrefix(const xmlNamespace& ns) const {
    CMN_ASSERT(ns.getID() < m_map.size());
    CMN_ASSERT(m_map[ns.getID()]);
    return m_map[ns.getID()]->getPrefix();
}
