// How a page is drawn: its fonts, its margins, mirrored, negative, with all text in black.
#include "config/config_fonts.h"
#include "config/config_language.h"
#include "ids/keywords.h"
#include "ids/ticket_texts.h"
#include "printticket/devmode/image_mappers.h"
#include "printticket/features/SimpleFeature.h"
#include "printticket/features/handlers.h"

namespace {

// Device fonts in place of the system's

bool HasDeviceFonts(const PrinterConfiguration& configuration) { return ConfigGetDeviceFontCount(configuration) != 0; }
// Any number but 0 means that fonts are substituted.
bool SubstitutesFonts(const DevmodeHolder& holder) { return holder.devmode.priv.ulNumResFonts != 0; }
constexpr OptionRow kSubstitutions[] = {{"On"_psk, true, IDS_KEY_YES}, {"Off"_psk, false, IDS_KEY_NO}};
// The texts are those for yes and no, since the feature's label puts the question.
constexpr SimpleFeature kSubstitution = {"PageDeviceFontSubstitution"_psk, IDS_PT_DEVICE_FONTS, kSubstitutions,
                                         SwitchMappers<SubstitutesFonts, DevmodeSetDeviceFontSubstitution>};

// TrueType fonts as outlines or as bitmaps

bool DownloadsFonts(const PrinterConfiguration& configuration) { return !ConfigIsXpsPipeline(configuration); }
// Only the value for bitmaps counts; anything else in the field is taken as outlines.
bool HasBitmapFonts(const DevmodeHolder& holder) { return holder.devmode.priv.sBitmapFonts == FontDownload::bitmaps; }
void SetBitmapFonts(DevmodeHolder& holder, bool bitmaps) {
    holder.devmode.priv.sBitmapFonts = bitmaps ? FontDownload::bitmaps : FontDownload::outlines;
}
// Has a name of its own because reading falls back on it for "Automatic".
constexpr QName kOutlineFonts = "DownloadAsOutlineFont"_psk;
// The value says whether bitmaps are wanted, so outlines are false and have the text for no.
constexpr OptionRow kFontModes[] = {{kOutlineFonts, false, IDS_KEY_NO},
                                    {"DownloadAsRasterFont"_psk, true, IDS_KEY_YES}};
constexpr SimpleFeature kFontMode = {"PageTrueTypeFontMode"_psk, IDS_PT_BITMAP_FONTS, kFontModes,
                                     SwitchMappers<HasBitmapFonts, SetBitmapFonts>, DownloadsFonts};

// Up to the paper's edges

bool IsBorderless(const DevmodeHolder& holder) { return MarginModeOf(holder.devmode.priv) == MarginMode::edgeToEdge; }
// Asking for what is already so must not touch the field. With margins of the user's own,
// IsBorderless is false, and a ticket with "None" would otherwise replace them by the printer's.
void SetBorderless(DevmodeHolder& holder, bool borderless) {
    if (borderless == IsBorderless(holder)) return;  // the user's own margins stay
    WORD& margins = holder.devmode.priv.sMargins;
    // The field holds flags beside the mode. The mask keeps the flags, and the new mode replaces
    // the old one.
    margins = (margins & MarginMode::kFlags) | (borderless ? MarginMode::edgeToEdge : MarginMode::printer);
}
constexpr OptionRow kBorderlessOptions[] = {{"None"_psk, false, IDS_KEY_NO}, {"Borderless"_psk, true, IDS_KEY_YES}};
constexpr SimpleFeature kBorderless = {"PageBorderless"_psk, IDS_PT_BORDERLESS, kBorderlessOptions,
                                       SwitchMappers<IsBorderless, SetBorderless>, ConfigIsEdgeToEdge};

// Negative

bool CanInvert(const PrinterConfiguration& configuration) {
    // Needs output that an application makes itself, as XPS or as PostScript.
    return ConfigIsApplicationXpsOutput(configuration) || ConfigIsApplicationPostScriptOutput(configuration);
}
constexpr OptionRow kNegatives[] = {{"None"_psk, false, IDS_KEY_NO}, {"Negative"_psk, true, IDS_KEY_YES}};
constexpr SimpleFeature kNegative = {"PageNegativeImage"_psk, IDS_PT_NEGATIVE_IMAGE, kNegatives,
                                     SwitchMappers<DevmodeIsNegativeImage, DevmodeSetNegativeImage>, CanInvert};

// Mirrored. The settings only say whether; the axis follows from the orientation.

bool CanMirror(const PrinterConfiguration& configuration) {
    // Wider than CanInvert: a printer in the XPS pipeline that puts out images can mirror too,
    // though this does not let it print negatives.
    return CanInvert(configuration) || (ConfigIsXpsPipeline(configuration) && ConfigIsImageOutput(configuration));
}
// Values for the rows of kMirrors only. The settings do not hold them.
enum Mirroring { notMirrored, alongHeight, alongWidth };
// Portrait gives the height, and every other orientation value gives the width. The result depends
// on dmOrientation at the time of writing, so the orientation has to be settled by then.
LONG MirroringOf(const DevmodeHolder& holder) {
    if (!DevmodeIsMirrorImage(holder)) return notMirrored;
    return holder.devmode.pub.dmOrientation == DMORIENT_PORTRAIT ? alongHeight : alongWidth;
}
// The axis is lost here. A ticket that asks for "MirrorImageWidth" on a portrait page just turns
// mirroring on, and written back it says "MirrorImageHeight".
void SetMirroring(DevmodeHolder& holder, LONG mirroring) { DevmodeSetMirrorImage(holder, mirroring != notMirrored); }
constexpr OptionRow kMirrors[] = {
    {"None"_psk, notMirrored, IDS_KEY_NO},
    {"MirrorImageHeight"_psk, alongHeight},
    {"MirrorImageWidth"_psk, alongWidth},
};
// Takes its two functions directly, where the other features wrap theirs in SwitchMappers, because
// there are three values and not just on and off.
constexpr SimpleFeature kMirror = {
    "PageMirrorImage"_psk, IDS_PT_MIRROR_IMAGE, kMirrors, {MirroringOf, SetMirroring}, CanMirror};

// All text in black

bool CanBlackenText(const PrinterConfiguration& configuration) {
    // Leaves out one kind of printer: those in the XPS pipeline without image output.
    return !ConfigIsXpsPipeline(configuration) || ConfigIsImageOutput(configuration);
}
constexpr OptionRow kTextColors[] = {{"None"_qim, false, IDS_KEY_NO}, {"BlackText"_qim, true, IDS_KEY_YES}};
// The field is itself the switch, so it needs no functions of its own to read and set it.
constexpr SimpleFeature kBlackText = {"PageBlackText"_qim, IDS_PT_BLACK_TEXT, kTextColors,
                                      SwitchField<&PrivateDevmode::sBlackText>, CanBlackenText};

}  // namespace

void WritePageDeviceFontSubstitution(PTDocument& document, const DevmodeHolder* holder) {
    // The condition stands here and not in kSubstitution, so it governs writing alone.
    if (HasDeviceFonts(document.configuration())) kSubstitution.write(document, holder);
}
void ReadPageDeviceFontSubstitution(PTDocument& document, DevmodeHolder& holder) {
    kSubstitution.read(document, holder);
}

void WritePageTrueTypeFontMode(PTDocument& document, const DevmodeHolder* holder) { kFontMode.write(document, holder); }
void ReadPageTrueTypeFontMode(PTDocument& document, DevmodeHolder& holder) {
    // The option is handed to select below and not fetched by read, so the condition is checked
    // here first.
    if (!DownloadsFonts(document.configuration())) return;
    const QName option = document.GetSelectedOption(kFontMode.name);
    // "Automatic" is a valid choice in a ticket but has no row in kFontModes. It is taken as
    // outlines; other names go through unchanged.
    kFontMode.select(document, holder, option == "Automatic"_psk ? kOutlineFonts : option);
}

void WritePageBorderless(PTDocument& document, const DevmodeHolder* holder) { kBorderless.write(document, holder); }
void ReadPageBorderless(PTDocument& document, DevmodeHolder& holder) { kBorderless.read(document, holder); }

void WritePageNegativeImage(PTDocument& document, const DevmodeHolder* holder) { kNegative.write(document, holder); }
void ReadPageNegativeImage(PTDocument& document, DevmodeHolder& holder) { kNegative.read(document, holder); }

void WritePageMirrorImage(PTDocument& document, const DevmodeHolder* holder) { kMirror.write(document, holder); }
void ReadPageMirrorImage(PTDocument& document, DevmodeHolder& holder) { kMirror.read(document, holder); }

void WritePageBlackText(PTDocument& document, const DevmodeHolder* holder) { kBlackText.write(document, holder); }
void ReadPageBlackText(PTDocument& document, DevmodeHolder& holder) { kBlackText.read(document, holder); }
