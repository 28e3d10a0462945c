// The settings that a preview and its caption show: from an older page while that is active, else from the DEVMODE.
#pragma once

#include "ui/framework/context/sheet_context.h"

struct PreviewPaper {
    SIZE size = {};  // 0.01 mm
    bool metric = false;
    bool envelope = false;
};

struct PreviewChoices {
    struct PageScaling {
        LONG percent = 100;
        LONG targetId = kPagePaper;  // the paper that is printed on
        bool fitToTarget = false;
        bool anchorLeft = false;
        bool anchorTop = false;
        bool isOn = false;
    };
    struct Layout {
        LONG paperId = 0;
        LONG copies = 1;
        bool collate = false;
        bool reverse = false;
        SHORT duplex = DMDUP_SIMPLEX;
        SHORT orientation = DMORIENT_PORTRAIT;
        bool rotate = false;
        LONG pagesPerSheet = 1;
        bool booklet = false;
        bool borders = false;
        LONG pageOrder = 0;
    };

    PageScaling scaling;
    Layout layout;
    PreviewPaper page;   // of the document
    PreviewPaper sheet;  // the target, or the same again

    // ExtraSheet
    LONG frontCover = 0;
    LONG backCover = 0;
    LONG separators = 0;

    bool color = false;
    LONG resolution = 0;
    const WatermarkRecord* watermark = nullptr;  // in the sheet's list
    bool watermarkFirstPageOnly = false;
};

PreviewChoices PreviewGatherChoices(const SheetContext& sheet);
