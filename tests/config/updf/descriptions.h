// Descriptions of a few elements, read as a printer's is. "u" is the public vocabulary and "q" the driver's own.
#pragma once

#include <string>

#include "config/model/description_model.h"
#include "config/updf/model_load.h"
#include "testing/machine.h"
#include "xml/namespaces.h"

constexpr LANGID kEnglish = MAKELANGID(9, 1);

struct LoadOptions {
    const WCHAR* units = nullptr;  // printer data "InstallableOptions"
    ConfigMode mode = ConfigModeCapabilities;
    LANGID language = kEnglish;
};

// The text as it stands, or what is found in its PrintCapabilities. Texts of the model are shown as UTF-8.
class Description {
  public:
    explicit Description(const std::string& text, const LoadOptions& options = {}) {
        _machine.setLanguage(options.language).write("C:/CFG.XML", text);
        hasPapers = ModelLoad(model, TEXT("C:\\CFG.XML"), options.units, options.mode);
    }

    const FeatureRecord& operator[](size_t feature) const { return model.features.at(feature); }

    DescriptionModel model;
    bool hasPapers;

  private:
    platform::Machine _machine;
};

inline std::string Document(const std::string& device) {
    return "<u:DeviceCapabilities xmlns:u='" + platform::utf8(uri::upd) + "' xmlns:q='" +
           platform::utf8(uri::privateUpd) + "'>" + device + "</u:DeviceCapabilities>";
}
inline std::string Capabilities(const std::string& sections) {
    return Document("<u:PrintCapabilities>" + sections + "</u:PrintCapabilities>");
}
inline std::string Features(const std::string& features) {
    return Capabilities("<u:Features>" + features + "</u:Features>");
}

inline std::string Shown(ModelText text) {
    return text == nullptr ? "(none)" : text == kButtonWithoutText ? "(button)" : platform::utf8(text);
}
inline std::string Shown(const std::vector<ModelText>& texts) {
    std::string list;
    for (const ModelText text : texts)
        list += (list.empty() ? "" : ", ") + Shown(text);
    return list;
}
