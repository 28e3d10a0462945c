#include "config/config_texts.h"

#include "config/model/model_queries.h"
#include "drawing/bitmap_file.h"

namespace {

const LocalizedResources& ResourcesOf(const PrinterConfiguration& configuration) {
    static const LocalizedResources none;
    return configuration.resources ? *configuration.resources : none;
}

const DescriptionBitmap& AboutLogo(const PrinterConfiguration& configuration) {
    const DescriptionModel& model = configuration.model;
    return model.aboutLogo.bytes.empty() ? model.logo : model.aboutLogo;
}

COLORREF TransparentColorOf(const DescriptionBitmap& bitmap) { return bitmap.transparent.value_or(0); }

}  // namespace

WideText ConfigGetModelName(const PrinterConfiguration& configuration) {
    return ConfigGetDisplayText(configuration, ModelGetModelDisplayName(configuration.model));
}

WideText ConfigGetWindowsDriverName(const PrinterConfiguration& configuration, LONG index) {
    return ConfigGetDisplayText(configuration, ModelGetDeviceIdString(configuration.model, index));
}

LONG ConfigGetAboutStatementCount(const PrinterConfiguration& configuration) {
    return static_cast<LONG>(configuration.model.aboutStatements.size());
}

WideText ConfigGetAboutStatement(const PrinterConfiguration& configuration, LONG line) {
    return ConfigGetDisplayText(configuration, ModelGetAboutStatement(configuration.model, line));
}

WideText ConfigGetLocalizedString(const PrinterConfiguration& configuration, const WCHAR* key) {
    const WideText text = ModelCopyLocalizedString(configuration.model, key);
    return ConfigGetDisplayText(configuration, {text, text == ViewOf(key)});
}

WideText ConfigGetWebSiteUrl(const PrinterConfiguration& configuration) {
    return WideText(ViewOf(configuration.model.webSite));
}

WideText ConfigGetPreviewLabel(const PrinterConfiguration&) { return TEXT("M"); }

std::span<const BYTE> ConfigGetDeviceBitmap(const PrinterConfiguration& configuration) {
    return ValidBitmapFile(configuration.model.device.bytes);
}
COLORREF ConfigGetDeviceBitmapTransparentColor(const PrinterConfiguration& configuration) {
    return TransparentColorOf(configuration.model.device);
}
bool ConfigHasDeviceBitmapTransparency(const PrinterConfiguration& configuration) {
    return configuration.model.device.transparent.has_value();
}

std::span<const BYTE> ConfigGetLogoBitmap(const PrinterConfiguration& configuration) {
    return ValidBitmapFile(configuration.model.logo.bytes);
}
COLORREF ConfigGetLogoBitmapTransparentColor(const PrinterConfiguration& configuration) {
    return TransparentColorOf(configuration.model.logo);
}
bool ConfigHasLogoBitmapTransparency(const PrinterConfiguration& configuration) {
    return configuration.model.logo.transparent.has_value();
}

std::span<const BYTE> ConfigGetAboutLogoBitmap(const PrinterConfiguration& configuration) {
    return ValidBitmapFile(AboutLogo(configuration).bytes);
}
COLORREF ConfigGetAboutLogoTransparentColor(const PrinterConfiguration& configuration) {
    return TransparentColorOf(AboutLogo(configuration));
}
bool ConfigHasAboutLogoTransparency(const PrinterConfiguration& configuration) {
    return AboutLogo(configuration).transparent.has_value();
}

WideText ConfigLoadString(const PrinterConfiguration& configuration, DWORD id) {
    return ResLoadString(ResourcesOf(configuration), id);
}

WideText ConfigLoadStringExact(const PrinterConfiguration& configuration, DWORD id) {
    return ResLoadStringExact(ResourcesOf(configuration), id);
}

LoadedBitmap ConfigLoadBitmap(const PrinterConfiguration& configuration, const WCHAR* name) {
    const LocalizedResources& resources = ResourcesOf(configuration);
    LoadedBitmap bitmap(LoadBitmapW(resources.languageLibrary.get(), name));
    return bitmap ? std::move(bitmap) : LoadedBitmap(LoadBitmapW(resources.defaultLibrary.get(), name));
}

HMODULE ConfigGetResourceModule(const PrinterConfiguration& configuration) {
    return ResourcesOf(configuration).languageLibrary.get();
}

WideText ConfigGetHelpFilePath(const PrinterConfiguration& configuration) {
    return ResourcesOf(configuration).helpFile;
}

WideText ConfigGetDecimalSeparator(const PrinterConfiguration& configuration) {
    return ResourcesOf(configuration).decimalSeparator;
}

WideText ConfigGetWatermarkFileExt(const PrinterConfiguration& configuration) {
    return ResourcesOf(configuration).watermarkExtension;
}

WideText ConfigGetColorWatermarkFileExt(const PrinterConfiguration& configuration) {
    return ResourcesOf(configuration).colorWatermarkExtension;
}

WideText ConfigGetOverlayFileExt(const PrinterConfiguration& configuration) {
    return ResourcesOf(configuration).capabilitiesExtension;
}

WideText ConfigGetSettingsFileExt(const PrinterConfiguration& configuration) {
    return ResourcesOf(configuration).settingsExtension;
}

WideText ConfigGetDefaultSettingsName(const PrinterConfiguration& configuration) {
    return ResourcesOf(configuration).defaultSettingsName;
}
