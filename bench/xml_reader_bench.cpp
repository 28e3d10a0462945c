// Reads one large printer description with the driver's XML reader and with expat, both with namespaces, both counting.
#include <cstdio>
#include <filesystem>
#include <string>

#include "bench.h"
#include "cmn/cmnFileStream.h"
#include "testing/machine.h"
#include "xml/namespaces.h"
#include "xml/xmlReader.h"

namespace {

constexpr size_t kDescriptionSize = 10'000'000;
constexpr int kRounds = 30;

// Both readers fill the same counters. Texts are counted to give both the same work, but they are
// not compared, because a reader may deliver one text in several pieces.
struct Counts {
    size_t elements = 0, attributes = 0, ends = 0, texts = 0;
};

// The features of one printer after another, in the proportions of a real description.
std::string MakeDescription() {
    // The namespaces come from the driver's own constants, so its reader meets names it knows, not
    // just any prefix.
    const auto host = platform::utf8(uri::upd), privateHost = platform::utf8(uri::privateUpd);
    std::string text = "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<updf:DeviceCapabilities xmlns:updf=\"" + host +
                       "\" xmlns:qim=\"" + privateHost + "\" UPDFVersion=\"2.00.00.00\">\n";
    // The size is looked at before each tray, so the last one is always complete. A tray adds 12
    // elements: the feature, three sizes with two children each, a label and a bitmap. It adds 28
    // attributes: 3 on the feature, 8 for each size and its children, and 1 on the label.
    for (int tray = 0; text.size() < kDescriptionSize; ++tray) {
        const std::string number = std::to_string(tray);
        text +=
            "  <updf:Feature ClassifyingID=\"InputTray" + number + "\" UIType=\"PickOne\" DefaultOption=\"Auto\">\n";
        for (const char* size : {"iso-a4-white", "na-letter-white", "iso-a3-colored"}) {
            text += "    <updf:MediaSize ID=\"MediaSize_" + number + "\" ClassifyingID=\"" + size +
                    "\" NameStringID=\"Str_" + number +
                    "\">\n      <updf:PrintableArea Left=\"420\" Top=\"420\" "
                    "Right=\"20580\" Bottom=\"29280\" />\n      <updf:Command Sequence=\"&lt;ESC&gt;&amp;l26A\"/>\n"
                    "    </updf:MediaSize>\n";
        }
        // The comment, the letters outside ASCII and the long text give the readers more than
        // plain tags to get through. The comment adds to none of the counts: the driver's reader
        // is told to ignore comments, and expat has no handler for them.
        text +=
            "    <!-- heavier stock feeds from the lower trays only -->\n"
            "    <qim:TrayLabel Language=\"de\">Kassette für schweres Papier " +
            number +
            "</qim:TrayLabel>\n"
            "    <qim:DeviceBitmap>Qk02AwAAAAAAADYAAAAoAAAAEAAAABAAAAABABgAAAAAAAADAAASCwAAEgsAAAAAAAAAAAAA"
            "////////AAAA////////</qim:DeviceBitmap>\n  </updf:Feature>\n";
    }
    return text + "</updf:DeviceCapabilities>\n";
}

// Does as little as possible for each event, so that the time is the reader's. Every method
// returns goOn to let the parsing continue to the end of the document.
class CountingConsumer : public xmlConsumer {
  public:
    Counts counts;

    DWORD beginElement(const xmlName_t&, const xmlDeclarations&, const xmlAttributes& attributes, void*) override {
        ++counts.elements;
        counts.attributes += attributes.getCount();
        return goOn;
    }
    DWORD elementData(LPCWSTR, DWORD, void*) override {
        ++counts.texts;
        return goOn;
    }
    DWORD endElement(const xmlName_t&, void*) override {
        ++counts.ends;
        return goOn;
    }
};

Counts ReadWithDriver(LPCWSTR path) {
    // The stream and the namespaces are declared before the reader that is given them, so they are
    // destroyed after it. Like expat's parser, all this is set up anew in each round and belongs
    // to the measured time.
    cmnFileStream file(path, cmnStream::accessRead);
    xmlNamespaceTbl namespaces(xmlStandardNamespaces);
    xmlReader reader(path, &file, namespaces, xmlReader::ignoreComments, encodingUnknown, 8192);
    CountingConsumer consumer;
    reader.parse(consumer, nullptr);
    return consumer.counts;
}

Counts ReadWithExpat(const std::filesystem::path& path) {
    Counts counts;
    // Turns on namespace processing: expat joins the namespace and the local name with this
    // character. Namespace declarations then no longer arrive among the attributes.
    XML_Parser parser = XML_ParserCreateNS(nullptr, '|');
    XML_SetUserData(parser, &counts);
    XML_SetElementHandler(
        parser,
        [](void* user, const XML_Char*, const XML_Char** attributes) {
            // The attributes come as one array of names and values in turn, ended by a null
            // pointer. Two attributes are four pointers and the null, so steps of two count them.
            auto& counts = *static_cast<Counts*>(user);
            ++counts.elements;
            for (; *attributes; attributes += 2)
                ++counts.attributes;
        },
        [](void* user, const XML_Char*) { ++static_cast<Counts*>(user)->ends; });
    // Expat may call this several times for a single text, for example at line breaks, so this
    // number depends on the reader.
    XML_SetCharacterDataHandler(parser, [](void* user, const XML_Char*, int) { ++static_cast<Counts*>(user)->texts; });

    ParseFile(parser, path);
    XML_ParserFree(parser);
    return counts;
}

}  // namespace

int main() {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "xml_reader_bench";
    platform::Machine machine(folder);
    // The machine keeps drive C in the folder c below its own, which is why expat finds the same
    // file there by its real path.
    machine.write("C:/CFG.XML", MakeDescription());

    Counts ours, theirs;
    Milliseconds driver, expat;
    for (int round = 0; round < kRounds; ++round) {
        driver.measure([&] { ours = ReadWithDriver(TEXT("C:\\CFG.XML")); });
        expat.measure([&] { theirs = ReadWithExpat(folder / "c/CFG.XML"); });
    }
    // Done before the comparison, so that the early return leaves no files behind either.
    std::filesystem::remove_all(folder);

    // A time means nothing if one reader skipped part of the text, so a difference in elements,
    // attributes or ends makes the program fail.
    if (ours.elements != theirs.elements || ours.attributes != theirs.attributes || ours.ends != theirs.ends) {
        printf("the readers disagree: %zu and %zu elements\n", ours.elements, theirs.elements);
        return 1;
    }
    printf("a description of %.0f MB with %zu elements: xmlReader %.1f ms, expat %.1f ms (%.0f %%)\n",
           kDescriptionSize / 1e6, ours.elements, driver.best, expat.best, 100 * driver.best / expat.best);
}
