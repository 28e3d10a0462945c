// What the two dialogs of PostScript options have in common, the job page's and the older paper page's: the flags of
// ulLanguageFeatures and the halftone screen. Each says which of its controls stand for them.
#pragma once

#include "ui/framework/controls/dialog.h"

struct PostScriptFlagControls {
    int format;  // a combo box, whose item data are bits of LanguageFeature::kFormats
    int mirror, negative;
    int controlDBefore, controlDAfter;
    int compression, passThrough, errorPage;  // checked while their flag is clear
};
void ShowPostScriptFlags(Dialog dialog, const PostScriptFlagControls& controls);
void StorePostScriptFlags(Dialog dialog, const PostScriptFlagControls& controls);  // other bits stay as they are

// The edits show one decimal, and are read and written in hundredths, as millimetres are.
struct HalftoneEdit {
    int label, edit, spinBar;
    LONG minimum, maximum;
};
struct HalftoneControls {
    int printerScreen, userScreen;  // radio buttons
    HalftoneEdit frequency;         // lines per inch
    HalftoneEdit angle;             // degrees
};
constexpr LONG kHighestHalftoneFrequency = 60000, kLargestHalftoneAngle = 36000;

struct HalftoneScreen {
    bool isUsers = false;
    LONG frequency = 6000;  // where a user's screen starts
    LONG angle = 4500;
};
HalftoneScreen HalftoneScreenOf(const PrivateDevmode& settings);

void InitHalftoneEdits(Dialog dialog, const HalftoneControls& controls);
void ShowHalftoneScreen(Dialog dialog, const HalftoneControls& controls, const HalftoneScreen& screen);
void StoreHalftoneScreen(Dialog dialog, const HalftoneControls& controls);

// They enable the edits and keep them within their limits, and ignore what is not theirs.
void OnHalftoneCommand(Dialog dialog, const HalftoneControls& controls, WPARAM command);
void OnHalftoneScroll(Dialog dialog, const HalftoneControls& controls, WORD code, int barId);
