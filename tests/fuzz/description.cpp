// The sample press with a few changes, or its tags in any order and with any values, as a damaged description has them.
// Whatever the model holds afterwards, the driver's questions to it get an answer.
#include "cmn/cmnException.h"
#include "config/model/model_options.h"
#include "config/model/model_queries.h"
#include "config/updf/model_load.h"
#include "fuzz.h"
#include "testing/driver_files.h"
#include "testing/machine.h"
#include "xml/namespaces.h"

namespace {

// The sample press, with a constraint, which it lacks.
const std::string& Sample() {
    // Put together once. The closing tag must be in the text, since insert throws when find
    // returns npos.
    static const std::string sample = [] {
        std::string text = platform::contentOf(platform::samplePrinters() / "QIR-900/CFG.XML");
        return text.insert(text.find("</updf:BaseUnit>"),
                           R"(<updf:Dependency>
                 <updf:FeatureCondition FeatureID="FinishingPunching" FeatureSetting="None" ConditionOperator="Equal"/>
                 <updf:FeatureCondition FeatureID="FinishingPunching" FeatureSetting="TwoHoles" ConditionOperator="NotEqual"/>
                 <updf:Action>
                   <updf:SetFeature FeatureID="FinishingPunching" FeatureSetting="FourHoles" Appearance="Hidden"/>
                   <updf:ActionMessage StringID="PUNCHING"/><updf:ActionMessageOK/><updf:ActionMessageCancel/>
                 </updf:Action>
               </updf:Dependency>)");
    }();
    return sample;
}

// Collects opening and self-closing tags from FileInfo on, with their attributes. Closing tags and
// those that start with an exclamation mark are left out, as Shuffled writes the closing tags
// itself.
std::vector<std::string> SampleTags() {
    const std::string& text = Sample();
    std::vector<std::string> tags;
    for (size_t at = text.find("<updf:FileInfo"); (at = text.find('<', at)) != text.npos;) {
        const size_t end = text.find('>', at) + 1;
        if (text[at + 1] != '!' && text[at + 1] != '/') tags.push_back(text.substr(at, end - at));
        at = end;
    }
    return tags;
}

// Puts some bytes of the input between two quotes of the tag.
void ChangeValue(std::string& tag, std::string_view& input) {
    // Steps to the first, second, third or fourth attribute. A tag with fewer stays as it is.
    size_t start = 0;
    for (int value = TakeByte(input) % 4; value >= 0 && start != tag.npos; --value)
        start = tag.find("=\"", start + 1);
    if (start == tag.npos) return;
    // Copied before the bytes are taken off, up to 31 of them; fewer when the input ends.
    std::string text(input.substr(0, TakeByte(input) % 32));
    input.remove_prefix(std::min(input.size(), text.size()));
    // These characters would end the value or the tag, or start an entity. strchr finds the
    // terminator as well, so zero bytes go too.
    std::erase_if(text, [](char byte) { return strchr("\"<>&", byte); });
    // start is the equals sign, and the value begins two further on. In <a b="cd"> start is 4 and
    // the closing quote is at 8, so 8 - 4 - 2 = 2 characters are replaced.
    tag.replace(start + 2, tag.find('"', start + 2) - start - 2, text);
}

// Builds nested XML from single tags. The remainder of each choice by 4 says what happens: 0
// closes the innermost element, 1 adds a tag with a changed value, 2 and 3 add one as it stands.
// The stack of open names keeps the nesting right.
std::string Shuffled(std::string_view input) {
    static const std::vector<std::string> tags = SampleTags();
    std::string text = "<updf:DeviceCapabilities xmlns:updf='" + platform::utf8(uri::upd) + "' xmlns:qim='" +
                       platform::utf8(uri::privateUpd) + "'>";
    std::vector<std::string> open = {"updf:DeviceCapabilities"};
    while (!input.empty()) {
        const size_t choice = TakeByte(input) | TakeByte(input) << 8;
        if (choice % 4 == 0) {
            // The root stays open until the end. The step has used up input by now, so the loop
            // still comes to its end.
            if (open.size() == 1) continue;
            text += "</" + open.back() + ">";
            open.pop_back();
            continue;
        }
        // The bits above the remainder pick the tag: choice 9 is a changed tag, number 9 / 4 = 2.
        std::string tag = tags[choice / 4 % tags.size()];
        if (choice % 4 == 1) ChangeValue(tag, input);
        text += tag;
        if (!tag.ends_with("/>")) open.push_back(tag.substr(1, tag.find_first_of(" >") - 1));
    }
    // Closes what the input left open, innermost first and the root last.
    for (; !open.empty(); open.pop_back())
        text += "</" + open.back() + ">";
    return text;
}

// Puts the driver's questions to a model that may be half filled or contradictory, and checks that
// its ranges stay inside the lists they refer to.
void Ask(DescriptionModel& model) {
    // An empty run may start anywhere; another must lie wholly within the features.
    const auto inside = [](const FeatureRun& run, size_t count) {
        return run.count == 0 || (run.first >= 0 && static_cast<size_t>(run.first + run.count) <= count);
    };
    Expect(inside(model.genericFeatures, model.features.size()));
    Expect(inside(model.objectColorCorrections, model.features.size()));

    ConstraintChoiceSet choices;
    for (const FeatureRecord& feature : model.features) {
        choices.choices.push_back({.feature = WideText(ViewOf(feature.name))});
        // Asks for one option before the first and one past the last as well, which must be
        // survived like the others.
        for (LONG option = -1; option <= static_cast<LONG>(feature.options.size()); ++option) {
            ModelGetOptionDisplayName(model, feature.name, option);
            ModelGetOptionPjlCommands(model, feature.name, option);
        }
        // A command is a stretch of one text that the options share, so offset and length together
        // must not pass its end.
        for (const OptionRecord& option : feature.options)
            Expect(option.command.offset + option.command.length <= model.colorCorrectionCommands.size());
    }
    // Waits until the loop is done, so that the choices name every feature.
    ModelApplyConstraints(model, choices);
    for (LONG unit = 0; unit < static_cast<LONG>(model.installableOptions.size()); ++unit)
        ModelInstallOption(model, unit);
    ModelGetInstallableOptionsString(model);
}

}  // namespace

FUZZ(input) {
    static platform::Machine machine;
    const auto mode = static_cast<ConfigMode>(1 + TakeByte(input) % 6);
    const size_t place = TakeByte(input) | TakeByte(input) << 8;  // of one wrong byte, if the text is that long
    const char byte = static_cast<char>(TakeByte(input));
    const bool fromSeed = TakeByte(input) % 2;
    std::string text = fromSeed ? Edited(Sample(), input) : Shuffled(input);
    // Done last, on the finished text, so this byte may break the XML itself. A place beyond the
    // end changes nothing.
    if (place < text.size()) text[place] = byte;
    machine.write("C:/CFG.XML", text);
    DescriptionModel model;
    try {
        // The installed units are a list of texts that each end with a zero; the literal's own
        // terminator closes the list.
        ModelLoad(model, TEXT("C:\\CFG.XML"), TEXT("Finisher=1\0PunchUnit=1\0DuplexUnit=0\0"), mode);
    } catch (const cmnException&) {  // how a bad document ends at work
    }
    // Also reached after an exception, with whatever was loaded until then; this is why the model
    // is declared outside the try.
    Ask(model);
}
