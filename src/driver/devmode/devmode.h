// The document settings that the driver exchanges with the spooler, with applications and with the render module.
// Stored records and peers rely on every byte of it, the reserved ones included: never rebuild a record field by field.
#pragma once

#include <cstddef>

#include "driver/devmode/devmode_modes.h"
#include "pal/packed.h"
#include "pal/text.h"

constexpr DWORD kPrivateVersion = 0xCACA0001;
constexpr SHORT kReserved1770 = 2;  // in default settings and those of a job; this module never reads it

// How many of the description's features the settings have room for
constexpr LONG kMostGenericFeatures = 32;
constexpr LONG kMostCorrectionFeatures = 4;  // of each kind of object

struct PackedSize {
    Packed<LONG> cx;
    Packed<LONG> cy;
};

// The lines of cStartJobPJL and cEndJobPJL in whose place the job output puts its own text.
constexpr std::string_view kStartJobMarker = "@PJL SET QIRSTARTJOB=1\r\n";
constexpr std::string_view kEndJobMarker = "@PJL SET QIRENDJOB=1\r\n";

// A range of the configuration's colour-correction commands.
struct ColorCommandRange {
    SHORT sColorCmdOffset;
    WORD sColorCmdLength;  // low 13 bits; above them the object kind: 0x8000 text, 0x4000 image, 0x2000 graphics
};
constexpr WORD kColorCommandMarks = 0xE000;

// Page exceptions: so many styles, and after them so many blocks of pages. exception_info.h reads them.
struct ExceptionInfo {
    BYTE bStyleCount;
    BYTE bBlockCount;
    BYTE records[734];
};

struct DevmodeExtension {
    WCHAR tcCfgFileName[71];      // path of the printer description
    WCHAR zuTicketLocation[121];  // file name of the saved job ticket

    // Colour
    SHORT sProfile;  // ProfileChoice
    SHORT sScreen;   // ScreenChoice
    ColorCommandRange ColorCommand[16];

    // Features that only the description knows
    SHORT sGenericFeature[kMostGenericFeatures];  // in description order; a feature with a single option holds -k
    char cGenericFeature[8][12];                  // short texts

    // Selected options
    SHORT sOutput;  // output bin
    SHORT metric;   // the user measures in millimetres
    SHORT bHTUser;
    SHORT sColorIndex;       // option of the Color feature
    SHORT sColorCorrection;  // option of ColorCorrection
    SHORT sResolution;       // resolution option

    // Colour-correction sub-features by object kind
    SHORT sTextFeature[kMostCorrectionFeatures];
    SHORT sGraphicsFeature[kMostCorrectionFeatures];
    SHORT sImageFeature[kMostCorrectionFeatures];
    SHORT sGeneralFeature[kMostCorrectionFeatures];

    union {
        ExceptionInfo exceptionInfo;  // of raster output and the XPS pipeline
        SHORT insertedPages[9];       // of other output: up to eight page numbers; the last is 0
    };
    BYTE reserved1392[1];

    // From here on nothing is aligned
    Packed<SHORT> sWMTransparency;  // percent
    PackedSize szWMScale;           // percent
    Packed<SHORT> sSeparatorSheet;
    Packed<SHORT> sPhotoIntent;
    Packed<SHORT> sDigitalSignature;
    Packed<SHORT> sStaple;
    Packed<SHORT> sHolePunch;
    Packed<SHORT> sMediaColor;
    Packed<SHORT> sInterleaving;
    Packed<SHORT> sImageType;
    PackedText<80> tcUvmPrinterAddress;
    Packed<SHORT> bShowAllPrinters;

    // Header and footer
    Packed<LONG> hf_lfHeight;  // points
    Packed<LONG> hf_lfWeight;
    Packed<DWORD> hf_rgbColor;  // RGB
    BYTE hf_lfItalic;
    BYTE hf_lfUnderline;
    BYTE hf_lfStrikeOut;
    WCHAR hf_lfFaceName[32];
    WCHAR HeaderText[32];
    WCHAR FooterText[32];

    // Text watermark
    WCHAR WMString[64];
    WCHAR WMFace[33];
    BYTE WMCharSet;
    Packed<SHORT> WMPtSize;  // points
    Packed<SHORT> WMAngle;   // tenths of a degree
    Packed<LONG> WMBold;
    Packed<LONG> WMItalic;
    Packed<DWORD> WMColor;  // RGB

    // Margins as the user typed them, in 0.01 mm
    BYTE reserved1999[4];
    Packed<LONG> lUserMarginLeft;
    Packed<LONG> lUserMarginTop;
    Packed<LONG> lUserMarginRight;
    Packed<LONG> lUserMarginBottom;
    Packed<SHORT> sUserBindShift;
    Packed<WORD> usUserCenterMargin;
    Packed<WORD> usUserOuterMargin;
    BYTE reserved2025[23];
};

struct PrivateDevmode {
    DWORD ulVersion;

    // Device fonts
    DWORD ulNumResFonts;
    DWORD ulResFontOffset;  // offset of the device-font data in the driver's data
    WCHAR wcDefaultFont[32];
    WCHAR wcDefaultPropFont[32];
    DWORD ulDefaultFontSize;  // points

    // Halftone
    DWORD ulHalftone;
    DWORD ulHalftoneOffset;
    DWORD ulHalftoneDim;  // halftone cell dimension
    DWORD ulMemory;

    // Page
    DWORD ulResolution;  // dots per inch; "dots" below means this unit
    SHORT sRotate180;
    SHORT sCollate;

    // Scaling
    SHORT sScale;         // Scaling
    SHORT sScaleTarget;   // a percentage or a paper code
    SHORT sTargetLength;  // 0.1 mm
    SHORT sTargetWidth;   // 0.1 mm

    // Layout
    SHORT sBookletPrint;
    SHORT sPageBorders;   // PageBorders
    DWORD PagesPerSheet;  // with kPagesPerSheetFlags
    LONG lBindLong;       // dots
    LONG lBindShort;      // dots

    // Watermark
    DWORD ulWMType;       // WatermarkFlag
    POINT ptlWMPosition;  // dots
    SHORT sWMPages;       // WatermarkPages
    SHORT sWMResolution;
    WCHAR wcWMFileName[96];  // image or overlay file
    DWORD ulWMWidth;
    DWORD ulWMLength;
    BYTE reserved408[8];
    WORD usWMPlacement;  // WatermarkPlacement
    BYTE reserved418[2];
    SIZE szlWMSize;  // dots

    // Covers
    SHORT sFrontCover;      // ExtraSheet
    SHORT sFrontBin;        // input-bin id
    SHORT sFrontPaperSize;  // paper code
    SHORT sFrontLength;     // 0.1 mm
    SHORT sFrontWidth;      // 0.1 mm
    SHORT sFrontPPS;
    SHORT sFrontDuplex;    // front cover printed on both sides
    SHORT sBackCover;      // ExtraSheet
    SHORT sBackBin;        // input-bin id
    SHORT sBackPaperSize;  // paper code
    SHORT sBackLength;     // 0.1 mm
    SHORT sBackWidth;      // 0.1 mm

    // Separator sheets
    SHORT sSeparators;       // ExtraSheet
    SHORT sSeparatorBin;     // input-bin id
    SHORT sSeparatorPaper;   // paper code
    SHORT sSeparatorLength;  // 0.1 mm
    SHORT sSeparatorWidth;   // 0.1 mm

    // Margins and job texts
    WORD sMargins;         // MarginMode
    char cCollatePJL[12];  // variable that switches device collation
    char cJobComment[128];
    char cStartJobPJL[640];
    char cEndJobPJL[256];

    // Colour and media
    DWORD ulColorMode;      // ColorMode
    SHORT sMediaTypeIndex;  // 1-based, 0 none; so are the others
    BYTE reserved1506[14];
    SHORT sFrontMediaIndex;  // 1-based
    BYTE reserved1522[14];
    SHORT sBackMediaIndex;  // 1-based
    BYTE reserved1538[14];
    SHORT sSeparatorMediaIndex;  // 1-based
    BYTE reserved1554[14];

    // Output
    SHORT sLanguageLevel;  // minor level of the page-description language

    // User margins, in dots
    SHORT sMarginLeft;
    SHORT sMarginTop;
    SHORT sMarginRight;
    SHORT sMarginBottom;

    // Output
    SHORT sOverlayDirOffset;  // of zuTicketLocation within the extension
    SHORT sNoPJL;             // the job carries no PJL

    // Colour and order
    SHORT sBlackText;
    SHORT sNumColors;
    SHORT sBackDuplex;
    SHORT sPageOrder;     // PageOrder
    SHORT sReverseOrder;  // OutputOrder
    SHORT sBitmapFonts;   // FontDownload
    SHORT sContrast;
    SHORT sBrightness;
    SHORT sHalftoneFrequency;
    SHORT sHalftoneAngle;
    SHORT sMaxPageFeature;     // length of the longest input-tray command, plus 1
    DWORD ulLanguageFeatures;  // LanguageFeature flags

    // Overlays
    SHORT sOverlay;  // OverlayMode
    WCHAR wcOverlayFile[13];

    // Colour correction: ranges of the configuration's command data
    SHORT sTextHdrOffset;
    SHORT sTextHdrLength;  // bytes
    SHORT sImageHdrOffset;
    SHORT sImageHdrLength;
    SHORT sGraphicsHdrOffset;
    SHORT sGraphicsHdrLength;
    SHORT sTextOffset;
    SHORT sTextLength;
    SHORT sImageOffset;
    SHORT sImageLength;
    SHORT sGraphicsOffset;
    SHORT sGraphicsLength;

    // Inserts and binding
    SHORT sDoNotReportFonts;
    SHORT sPageBorderWidth;  // dots
    SHORT sInsertPages;
    SHORT sExceptionInfoOffset;   // of exceptionInfo within the extension; printed output other than raster also takes
                                  // it negative
    SHORT sInsertPageBin;         // input-bin id
    SHORT sInsertPageMediaIndex;  // 1-based
    BYTE reserved1672[14];
    WORD usCenterMargin;  // dots
    WORD usOuterMargin;   // dots
    SHORT sInsertPaper;   // paper code
    SHORT sInsertLength;  // 0.1 mm
    SHORT sInsertWidth;   // 0.1 mm

    // Further overlay and colour commands
    WCHAR wcOverlayFile2[13];
    SHORT sGenColorCmdOffset;  // of ColorCommand within the extension
    SHORT sGenColorCmdCount;   // entries of ColorCommand in use

    // Poster, binding and borders
    SHORT sPosterGrowth;
    DWORD ulReserved0;  // further language flags: 0x4000000 PCL 6 collates page copies, 0x8000000 PostScript collates
    WORD usBindingMode;
    Packed<LONG> lBindLongBack;   // dots
    Packed<LONG> lBindShortBack;  // dots
    SHORT sPosterX;               // tiles across
    SHORT sPosterY;               // tiles down
    SHORT sPosterOrient;
    SHORT sPageBorderLength;  // dots

    // Device pixels
    SHORT sManDuplexBackBin;  // input-bin id
    SHORT sPaperPelsSize;     // selector
    Packed<LONG> lPaperPelsX;
    Packed<LONG> lPaperPelsY;
    SHORT sFrameScale;  // percent
    BYTE reserved1764[6];
    SHORT reserved1770;  // kReserved1770
    BYTE reserved1772[31];
    BYTE acceptMark;  // 'B': validation takes the record as it is
    BYTE reserved1804[16];

    DevmodeExtension extension;
};

inline void SetFlag(DWORD& field, DWORD flag, bool isSet) { field = isSet ? (field | flag) : (field & ~flag); }
inline DWORD PagesPerSheetOf(const PrivateDevmode& settings) { return settings.PagesPerSheet & ~kPagesPerSheetFlags; }
inline WORD MarginModeOf(const PrivateDevmode& settings) { return settings.sMargins & ~MarginMode::kFlags; }

struct DriverDevmode {
    DEVMODEW pub;
    PrivateDevmode priv;
};

inline bool IsPublicScaleApplied(const DriverDevmode& settings) {
    return (settings.priv.ulLanguageFeatures & LanguageFeature::appliesPublicScale) &&
           (settings.pub.dmFields & DM_SCALE);
}

static_assert(sizeof(DevmodeExtension) == 2048);
static_assert(sizeof(PrivateDevmode) == 3868);
static_assert(sizeof(DriverDevmode) == 4088);
