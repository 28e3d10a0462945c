// What a consumer is told, written down on one line:  ?xml(version=1.0) +r(a=1) 'text' +{urn:x}b -{urn:x}b -r
#pragma once

#include <map>
#include <string>

#include "cmn/cmnErrorLog.h"
#include "testing/machine.h"
#include "xml/xmlConsumer.h"

// The reports of an error log on one line.
inline std::string Texts(const cmnErrorLog& log) {
    std::string texts;
    for (const auto& entry : log.entries()) {
        CHAR text[2048];
        ULONGLONG size = sizeof text;
        entry->getText(text, size);
        // The separator depends on the text gathered so far, so reports "a" and "b" give "a; b",
        // and an empty log gives an empty string.
        texts += (texts.empty() ? "" : "; ") + std::string(text);
    }
    return texts;
}

class Recorder : public xmlConsumer {
  public:
    // Grows with a space between events and is not cleared here, so a recorder used for two parses
    // holds both.
    std::string events;
    // Answers other than goOn, by event: {"+b", skipEnd}.
    std::map<std::string, DWORD> answers;

    // Declared URIs come first, each after a "*", then the attributes: an r that declares urn:x
    // and has a=1 is noted as +r*urn:x(a=1). Both are details, so the answer is still looked up
    // under "+r".
    DWORD beginElement(const xmlName_t& name, const xmlDeclarations& declarations, const xmlAttributes& attributes,
                       void*) override {
        std::string declared;
        for (const xmlNamespace* ns : declarations)
            declared += "*" + platform::utf8(ns->getUri());
        return _record("+" + _name(name), declared + _list(attributes));
    }
    DWORD comment(LPCWSTR text, DWORD length, void*) override { return _record("#", platform::utf8({text, length})); }
    // The quoted text is itself the event, so an answer for it needs the quotes in its key,
    // whereas comments share the key "#".
    DWORD elementData(LPCWSTR text, DWORD length, void*) override {
        return _record("'" + platform::utf8({text, length}) + "'");
    }
    DWORD endElement(const xmlName_t& name, void*) override { return _record("-" + _name(name)); }
    // The base class sees the instruction only when the answer is goOn; another answer is returned
    // at once.
    DWORD instruction(const xmlName_t& target, const xmlAttributes& attributes, void* context) override {
        const DWORD answer = _record("?" + _name(target), _list(attributes));
        return answer == goOn ? xmlConsumer::instruction(target, attributes, context) : answer;
    }

  private:
    static std::string _name(const xmlName_t& name) {
        const std::string ns = name.getNamespace() ? "{" + platform::utf8(name.getNamespace()->getUri()) + "}" : "";
        return ns + platform::utf8(name.getName());
    }
    static std::string _list(const xmlAttributes& attributes) {
        std::string list;
        for (DWORD index = 0; index < attributes.getCount(); ++index) {
            const xmlAttribute_t& attribute = attributes.getAt(index);
            list += (index ? " " : "(") + _name(attribute) + "=" + platform::utf8(attribute.getValue());
        }
        // The opening bracket comes with the first attribute, so an empty list must not get a
        // closing one.
        return list.empty() ? list : list + ")";
    }
    // Details are written down but left out of the lookup. An answer is not used up: a repeated
    // event gets it again.
    DWORD _record(const std::string& event, const std::string& details = {}) {
        events += (events.empty() ? "" : " ") + event + details;
        const auto answer = answers.find(event);
        return answer == answers.end() ? DWORD{goOn} : answer->second;
    }
};
