// The dialog that converts a watermark's image on a worker thread. No page offers image watermarks yet; one would say:
//
//     ImageConversion conversion = {ConversionMode::toPng, chosenFile, ownCopy, record.WMResolution};
//     if (RunModalDialog(page, IDD_IMAGE_CONVERSION, BmpConvertDialogProc, &conversion) == TRUE) ...
//
// The dialog tells the user of a failure itself. The worker has ended when RunModalDialog returns.
#pragma once

#include "ui/pages/watermarks/image_conversion.h"

enum class ConversionMode : WORD { toBmp = 1, toPng = 2 };

// All that the worker reads. It never touches the sheet, which belongs to the dialog's thread.
struct ImageConversion {
    ConversionMode mode = ConversionMode::toBmp;
    WideText source;
    WideText destination;
    int resolution = 0;  // of a PNG file, in dots per inch

    // Filled in by the dialog
    BitmapConverter converter = nullptr;
    HWND dialog = nullptr;
};

INT_PTR CALLBACK BmpConvertDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
