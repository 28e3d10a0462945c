// A document as a printer description brings it, whole or arriving in pieces.
#include "cmn/cmnException.h"
#include "fuzz.h"
#include "xml/arriving_stream.h"
#include "xml/xmlReader.h"

namespace {

// Looks at every character that it is handed.
class Toucher : public xmlConsumer {
  public:
    // The total itself is not checked. Adding to it forces a read of each unit, up to the length
    // that the reader claims.
    size_t sum = 0;

    DWORD beginElement(const xmlName_t& name, const xmlDeclarations& declarations, const xmlAttributes& attributes,
                       void*) override {
        for (const xmlNamespace* ns : declarations)
            _touch(ns->getUri());
        return _touch(name, attributes);
    }
    DWORD comment(LPCWSTR text, DWORD length, void*) override { return _touch(WideView(text, length)); }
    DWORD elementData(LPCWSTR text, DWORD length, void*) override { return _touch(WideView(text, length)); }
    DWORD endElement(const xmlName_t& name, void*) override { return _touch(name.getName()); }
    DWORD instruction(const xmlName_t& name, const xmlAttributes& attributes, void*) override {
        return _touch(name, attributes);
    }

  private:
    DWORD _touch(WideView text) {
        for (WCHAR unit : text)
            sum += unit;
        // No callback stops the parse, so the reader goes on until the document ends, fails or
        // runs out of bytes.
        return goOn;
    }
    DWORD _touch(const xmlName_t& name, const xmlAttributes& attributes) {
        for (DWORD index = 0; index < attributes.getCount(); ++index) {
            _touch(attributes.getAt(index).getName());
            _touch(attributes.getAt(index).getValue());
        }
        return _touch(name.getName());
    }
};

}  // namespace

FUZZ(input) {
    // The mask lets the input switch only these three options.
    const DWORD options =
        TakeByte(input) & (xmlReader::ignoreData | xmlReader::ignoreComments | xmlReader::ignoreInstructions);
    // 0 hands over the whole input at once. Otherwise it is the size of a piece: with 4 and ten
    // bytes, the stream starts with bytes 0 to 3, then 4 to 7 and 8 to 9 arrive.
    const size_t step = TakeByte(input);
    ArrivingStream stream{std::string(input.substr(0, step ? step : input.size()))};
    xmlNamespaceTbl namespaces(xmlStandardNamespaces);
    Toucher consumer;
    try {
        xmlReader reader(TEXT("cfg"), &stream, namespaces, options, encodingUnknown, 16);
        // One reader lives through all pieces and has to take up the parse where it stopped. It
        // parses before each arrival, and a result other than incomplete ends the run even if
        // bytes are left.
        for (size_t at = step; step && at < input.size(); at += step) {
            if (reader.parse(consumer, nullptr) != xmlReader::incomplete) return;
            stream.arrive(input.substr(at, step));
        }
        stream.finish();
        // Once the stream is finished no more can come, so asking for more would be wrong here. A
        // document that is cut off has to end in another result or in the exception.
        Expect(reader.parse(consumer, nullptr) != xmlReader::incomplete);
    } catch (const cmnException&) {  // how a bad document ends at work
    }
}
