// Device modes, device contexts and what draws on them: pens, brushes, fonts, bitmaps.
#pragma once

#include <windef.h>

#define CCHDEVICENAME 32
#define CCHFORMNAME 32

// The public part of a printer's settings, as every application and the spooler know it.
typedef struct _devicemodeW {
    WCHAR dmDeviceName[CCHDEVICENAME];
    WORD dmSpecVersion;
    WORD dmDriverVersion;
    WORD dmSize;
    WORD dmDriverExtra;
    DWORD dmFields;
    short dmOrientation;
    short dmPaperSize;
    short dmPaperLength;  // 0.1 mm
    short dmPaperWidth;   // 0.1 mm
    short dmScale;
    short dmCopies;
    short dmDefaultSource;
    short dmPrintQuality;
    short dmColor;
    short dmDuplex;
    short dmYResolution;
    short dmTTOption;
    short dmCollate;
    WCHAR dmFormName[CCHFORMNAME];
    WORD dmLogPixels;
    DWORD dmBitsPerPel;
    DWORD dmPelsWidth;
    DWORD dmPelsHeight;
    DWORD dmDisplayFlags;
    DWORD dmDisplayFrequency;
    DWORD dmICMMethod;
    DWORD dmICMIntent;
    DWORD dmMediaType;
    DWORD dmDitherType;
    DWORD dmReserved1;
    DWORD dmReserved2;
    DWORD dmPanningWidth;
    DWORD dmPanningHeight;
} DEVMODEW, *PDEVMODEW, *LPDEVMODEW;
static_assert(sizeof(DEVMODEW) == 220);

// The same for callers of the 8-bit functions: only the two names are shorter.
typedef struct _devicemodeA {
    BYTE dmDeviceName[CCHDEVICENAME];
    WORD dmSpecVersion;
    WORD dmDriverVersion;
    WORD dmSize;
    WORD dmDriverExtra;
    DWORD dmFields;
    short dmOrientation;
    short dmPaperSize;
    short dmPaperLength;
    short dmPaperWidth;
    short dmScale;
    short dmCopies;
    short dmDefaultSource;
    short dmPrintQuality;
    short dmColor;
    short dmDuplex;
    short dmYResolution;
    short dmTTOption;
    short dmCollate;
    BYTE dmFormName[CCHFORMNAME];
    WORD dmLogPixels;
    DWORD dmBitsPerPel;
    DWORD dmPelsWidth;
    DWORD dmPelsHeight;
    DWORD dmDisplayFlags;
    DWORD dmDisplayFrequency;
    DWORD dmICMMethod;
    DWORD dmICMIntent;
    DWORD dmMediaType;
    DWORD dmDitherType;
    DWORD dmReserved1;
    DWORD dmReserved2;
    DWORD dmPanningWidth;
    DWORD dmPanningHeight;
} DEVMODEA, *PDEVMODEA, *LPDEVMODEA;
static_assert(sizeof(DEVMODEA) == 156);

#define DM_SPECVERSION 0x0401

#define DM_ORIENTATION 0x00000001u
#define DM_PAPERSIZE 0x00000002u
#define DM_PAPERLENGTH 0x00000004u
#define DM_PAPERWIDTH 0x00000008u
#define DM_SCALE 0x00000010u
#define DM_COPIES 0x00000100u
#define DM_DEFAULTSOURCE 0x00000200u
#define DM_PRINTQUALITY 0x00000400u
#define DM_COLOR 0x00000800u
#define DM_DUPLEX 0x00001000u
#define DM_YRESOLUTION 0x00002000u
#define DM_TTOPTION 0x00004000u
#define DM_COLLATE 0x00008000u
#define DM_FORMNAME 0x00010000u
#define DM_ICMMETHOD 0x00800000u
#define DM_ICMINTENT 0x01000000u
#define DM_MEDIATYPE 0x02000000u
#define DM_DITHERTYPE 0x04000000u

#define DMORIENT_PORTRAIT 1
#define DMORIENT_LANDSCAPE 2
#define DMPAPER_LETTER 1
#define DMPAPER_TABLOID 3
#define DMPAPER_LEGAL 5
#define DMPAPER_STATEMENT 6
#define DMPAPER_A3 8
#define DMPAPER_A4 9
#define DMPAPER_LAST 118
#define DMPAPER_A5 11
#define DMPAPER_B4 12
#define DMPAPER_B5 13
#define DMPAPER_9X11 44
#define DMPAPER_USER 256
#define DMBIN_UPPER 1
#define DMBIN_LOWER 2
#define DMBIN_MIDDLE 3
#define DMBIN_MANUAL 4
#define DMBIN_ENVELOPE 5
#define DMBIN_ENVMANUAL 6
#define DMBIN_AUTO 7
#define DMBIN_LARGECAPACITY 11
#define DMBIN_FORMSOURCE 15
#define DMBIN_USER 256
#define DMRES_DRAFT (-1)
#define DMRES_LOW (-2)
#define DMRES_MEDIUM (-3)
#define DMRES_HIGH (-4)
#define DMCOLOR_MONOCHROME 1
#define DMCOLOR_COLOR 2
#define DMDUP_SIMPLEX 1
#define DMDUP_VERTICAL 2
#define DMDUP_HORIZONTAL 3
#define DMCOLLATE_FALSE 0
#define DMCOLLATE_TRUE 1
#define DMTT_DOWNLOAD 2
#define DMICMMETHOD_NONE 1
#define DMICMMETHOD_SYSTEM 2
#define DMICMMETHOD_DRIVER 3
#define DMICMMETHOD_DEVICE 4
#define DMICMMETHOD_USER 256
#define DMICM_SATURATE 1
#define DMICM_CONTRAST 2
#define DMICM_COLORIMETRIC 3
#define DMICM_ABS_COLORIMETRIC 4

// What a caller wants done with device modes.
#define DM_UPDATE 1u
#define DM_COPY 2u
#define DM_PROMPT 4u
#define DM_MODIFY 8u
#define DM_IN_BUFFER DM_MODIFY
#define DM_IN_PROMPT DM_PROMPT
#define DM_OUT_BUFFER DM_COPY
#define DM_OUT_DEFAULT DM_UPDATE

// What a device can be asked for.
#define DC_FIELDS 1
#define DC_PAPERS 2
#define DC_PAPERSIZE 3
#define DC_MINEXTENT 4
#define DC_MAXEXTENT 5
#define DC_BINS 6
#define DC_DUPLEX 7
#define DC_SIZE 8
#define DC_EXTRA 9
#define DC_VERSION 10
#define DC_DRIVER 11
#define DC_BINNAMES 12
#define DC_ENUMRESOLUTIONS 13
#define DC_FILEDEPENDENCIES 14
#define DC_TRUETYPE 15
#define DC_PAPERNAMES 16
#define DC_ORIENTATION 17
#define DC_COPIES 18
#define DC_BINADJUST 19
#define DC_EMF_COMPLIANT 20
#define DC_DATATYPE_PRODUCED 21
#define DC_COLLATE 22
#define DC_MANUFACTURER 23
#define DC_MODEL 24
#define DC_PERSONALITY 25
#define DC_PRINTRATE 26
#define DC_PRINTRATEUNIT 27
#define DC_PRINTERMEM 28
#define DC_MEDIAREADY 29
#define DC_STAPLE 30
#define DC_PRINTRATEPPM 31
#define DC_COLORDEVICE 32
#define DC_NUP 33
#define DC_MEDIATYPENAMES 34
#define DC_MEDIATYPES 35

#define DCTT_BITMAP 1u    // DC_TRUETYPE: prints TrueType fonts as graphics
#define DCTT_DOWNLOAD 2u  // and can load them into the printer
#define PRINTRATEUNIT_PPM 1

#define RGB(r, g, b) ((COLORREF)(((BYTE)(r) | ((WORD)((BYTE)(g)) << 8)) | (((DWORD)(BYTE)(b)) << 16)))
#define GetRValue(rgb) ((BYTE)(rgb))
#define GetGValue(rgb) ((BYTE)((WORD)(rgb) >> 8))
#define GetBValue(rgb) ((BYTE)((rgb) >> 16))

#define LF_FACESIZE 32
#define FW_NORMAL 400
#define FW_BOLD 700
#define OUT_DEFAULT_PRECIS 0
#define OUT_TT_ONLY_PRECIS 7

#define ANSI_CHARSET 0
#define DEFAULT_CHARSET 1
#define SYMBOL_CHARSET 2
#define SHIFTJIS_CHARSET 128
#define HANGUL_CHARSET 129
#define GB2312_CHARSET 134
#define CHINESEBIG5_CHARSET 136
#define GREEK_CHARSET 161
#define TURKISH_CHARSET 162
#define HEBREW_CHARSET 177
#define ARABIC_CHARSET 178
#define BALTIC_CHARSET 186
#define RUSSIAN_CHARSET 204
#define THAI_CHARSET 222
#define EASTEUROPE_CHARSET 238

typedef struct tagLOGFONTW {
    LONG lfHeight;  // negative: of the characters, without the room above them
    LONG lfWidth;
    LONG lfEscapement;  // 0.1 degrees, counter-clockwise
    LONG lfOrientation;
    LONG lfWeight;
    BYTE lfItalic;
    BYTE lfUnderline;
    BYTE lfStrikeOut;
    BYTE lfCharSet;
    BYTE lfOutPrecision;
    BYTE lfClipPrecision;
    BYTE lfQuality;
    BYTE lfPitchAndFamily;
    WCHAR lfFaceName[LF_FACESIZE];
} LOGFONTW, *LPLOGFONTW;
static_assert(sizeof(LOGFONTW) == 92);

typedef struct tagLOGFONTA {
    LONG lfHeight;
    LONG lfWidth;
    LONG lfEscapement;
    LONG lfOrientation;
    LONG lfWeight;
    BYTE lfItalic;
    BYTE lfUnderline;
    BYTE lfStrikeOut;
    BYTE lfCharSet;
    BYTE lfOutPrecision;
    BYTE lfClipPrecision;
    BYTE lfQuality;
    BYTE lfPitchAndFamily;
    CHAR lfFaceName[LF_FACESIZE];
} LOGFONTA;
static_assert(sizeof(LOGFONTA) == 60);

typedef struct tagTEXTMETRICW {
    LONG tmHeight;
    LONG tmAscent;
    LONG tmDescent;
    LONG tmInternalLeading;
    LONG tmExternalLeading;
    LONG tmAveCharWidth;
    LONG tmMaxCharWidth;
    LONG tmWeight;
    LONG tmOverhang;
    LONG tmDigitizedAspectX;
    LONG tmDigitizedAspectY;
    WCHAR tmFirstChar;
    WCHAR tmLastChar;
    WCHAR tmDefaultChar;
    WCHAR tmBreakChar;
    BYTE tmItalic;
    BYTE tmUnderlined;
    BYTE tmStruckOut;
    BYTE tmPitchAndFamily;
    BYTE tmCharSet;
} TEXTMETRICW;

#define RASTER_FONTTYPE 1u
#define DEVICE_FONTTYPE 2u
#define TRUETYPE_FONTTYPE 4u

// What a font's script needs, and what GetCharacterPlacement is to do about it.
#define GCP_REORDER 0x0002u
#define GCP_GLYPHSHAPE 0x0010u
#define GCP_LIGATE 0x0020u
#define GCP_DIACRITIC 0x0100u
#define GCP_ERROR 0x8000u

// Every array is optional and has nGlyphs elements.
typedef struct tagGCP_RESULTSW {
    DWORD lStructSize;
    LPWSTR lpOutString;
    UINT* lpOrder;
    int* lpDx;
    int* lpCaretPos;
    LPSTR lpClass;
    LPWSTR lpGlyphs;
    UINT nGlyphs;  // in: the size of the arrays; out: how many elements were used
    int nMaxFit;
} GCP_RESULTSW;
static_assert(sizeof(GCP_RESULTSW) == 64);

typedef struct tagGCP_RESULTSA {
    DWORD lStructSize;
    LPSTR lpOutString;
    UINT* lpOrder;
    int* lpDx;
    int* lpCaretPos;
    LPSTR lpClass;
    LPWSTR lpGlyphs;
    UINT nGlyphs;
    int nMaxFit;
} GCP_RESULTSA;

// The outline of a glyph: for each contour a TTPOLYGONHEADER and its curves. Its y grows upwards.
#define GGO_NATIVE 2u
#define GGO_GLYPH_INDEX 0x80u
#define TT_POLYGON_TYPE 24
#define TT_PRIM_LINE 1
#define TT_PRIM_QSPLINE 2

typedef struct _FIXED {
    WORD fract;
    short value;
} FIXED;

typedef struct _MAT2 {
    FIXED eM11;
    FIXED eM12;
    FIXED eM21;
    FIXED eM22;
} MAT2;

typedef struct tagPOINTFX {
    FIXED x;
    FIXED y;
} POINTFX;

typedef struct tagTTPOLYGONHEADER {
    DWORD cb;  // of the header and its curves
    DWORD dwType;
    POINTFX pfxStart;
} TTPOLYGONHEADER;
static_assert(sizeof(TTPOLYGONHEADER) == 16);

typedef struct _GLYPHMETRICS {
    UINT gmBlackBoxX;
    UINT gmBlackBoxY;
    POINT gmptGlyphOrigin;
    short gmCellIncX;  // to the next glyph, on the device: y grows downwards
    short gmCellIncY;
} GLYPHMETRICS;

// A bitmap in a file: the two headers, the colours, and the rows, each of whole 32-bit words.
#pragma pack(push, 2)
typedef struct tagBITMAPFILEHEADER {
    WORD bfType;
    DWORD bfSize;
    WORD bfReserved1;
    WORD bfReserved2;
    DWORD bfOffBits;  // where the rows begin
} BITMAPFILEHEADER;
#pragma pack(pop)
static_assert(sizeof(BITMAPFILEHEADER) == 14);

typedef struct tagBITMAPINFOHEADER {
    DWORD biSize;
    LONG biWidth;
    LONG biHeight;  // negative: the top row comes first
    WORD biPlanes;
    WORD biBitCount;
    DWORD biCompression;
    DWORD biSizeImage;
    LONG biXPelsPerMeter;
    LONG biYPelsPerMeter;
    DWORD biClrUsed;  // 0: as many as the bits can name
    DWORD biClrImportant;
} BITMAPINFOHEADER;
static_assert(sizeof(BITMAPINFOHEADER) == 40);

typedef struct tagRGBQUAD {
    BYTE rgbBlue;
    BYTE rgbGreen;
    BYTE rgbRed;
    BYTE rgbReserved;
} RGBQUAD;

typedef struct tagBITMAPINFO {
    BITMAPINFOHEADER bmiHeader;
    RGBQUAD bmiColors[1];  // as many as the header says
} BITMAPINFO, *LPBITMAPINFO;

#define BI_RGB 0u
#define BI_RLE8 1u
#define BI_RLE4 2u
#define BI_BITFIELDS 3u
#define DIB_RGB_COLORS 0u
#define CBM_INIT 4u

typedef struct tagBITMAP {
    LONG bmType;
    LONG bmWidth;
    LONG bmHeight;
    LONG bmWidthBytes;
    WORD bmPlanes;
    WORD bmBitsPixel;
    LPVOID bmBits;
} BITMAP;

// Returns 0 to end the enumeration.
typedef int(CALLBACK* FONTENUMPROCW)(const LOGFONTW* font, const TEXTMETRICW* metrics, DWORD type, LPARAM lParam);

typedef struct _DOCINFOW {
    int cbSize;
    LPCWSTR lpszDocName;
    LPCWSTR lpszOutput;  // a file in place of the printer's port
    LPCWSTR lpszDatatype;
    DWORD fwType;
} DOCINFOW;

typedef struct _DOCINFOA {
    int cbSize;
    LPCSTR lpszDocName;
    LPCSTR lpszOutput;
    LPCSTR lpszDatatype;
    DWORD fwType;
} DOCINFOA;
static_assert(sizeof(DOCINFOA) == 40);

#define HORZRES 8  // the printable area in dots
#define VERTRES 10
#define LOGPIXELSX 88  // dots per inch
#define LOGPIXELSY 90

#define MM_TEXT 1  // one unit for each dot
#define TRANSPARENT 1
#define OPAQUE 2

// How StretchBlt makes a picture smaller
#define BLACKONWHITE 1  // the default: pixels that fall together are combined with AND
#define COLORONCOLOR 3  // one of them is taken
#define SRCCOPY 0x00CC0020u

#define PS_SOLID 0
#define PS_DOT 2
#define PS_NULL 5

#define WHITE_BRUSH 0
#define BLACK_BRUSH 4
#define NULL_BRUSH 5
#define WHITE_PEN 6
#define BLACK_PEN 7
#define NULL_PEN 8
#define SYSTEM_FONT 13
#define DEFAULT_GUI_FONT 17

// Which point of a text its position names.
#define TA_LEFT 0u
#define TA_RIGHT 2u
#define TA_CENTER 6u
#define TA_TOP 0u
#define TA_BOTTOM 8u
#define TA_BASELINE 24u
#define TA_RTLREADING 256u

#define ETO_CLIPPED 4u

#define NULLREGION 1
#define SIMPLEREGION 2

#define SP_ERROR (-1)
#define CLR_INVALID 0xFFFFFFFFu
#define GDI_ERROR 0xFFFFFFFFu

extern "C" {

// "DISPLAY", or "WINSPOOL" with a printer's name and settings. Null when there is no such device.
HDC WINAPI CreateDCW(LPCWSTR driver, LPCWSTR device, LPCWSTR port, const DEVMODEW* settings);
HDC WINAPI CreateDCA(LPCSTR driver, LPCSTR device, LPCSTR port, const DEVMODEA* settings);
HDC WINAPI CreateCompatibleDC(HDC context);  // null: the display. It starts with a monochrome bitmap of one pixel.
BOOL WINAPI DeleteDC(HDC context);
int WINAPI GetDeviceCaps(HDC context, int index);
int WINAPI ExtEscape(HDC context, int escape, int inputSize, LPCSTR input, int outputSize, LPSTR output);

// The setters return the value that was set before.
int WINAPI GetMapMode(HDC context);
int WINAPI SetMapMode(HDC context, int mode);
int WINAPI SetBkMode(HDC context, int mode);
int WINAPI SetStretchBltMode(HDC context, int mode);
COLORREF WINAPI SetBkColor(HDC context, COLORREF colour);
COLORREF WINAPI SetTextColor(HDC context, COLORREF colour);
UINT WINAPI SetTextAlign(HDC context, UINT alignment);

int WINAPI IntersectClipRect(HDC context, int left, int top, int right, int bottom);
int WINAPI SaveDC(HDC context);                 // the modes, colours, selections and clipping
BOOL WINAPI RestoreDC(HDC context, int saved);  // -1: the last

HPEN WINAPI CreatePen(int style, int width, COLORREF colour);  // width 0: one pixel
HBRUSH WINAPI CreateSolidBrush(COLORREF colour);
HFONT WINAPI CreateFontIndirectW(const LOGFONTW* description);
HFONT WINAPI CreateFontIndirectA(const LOGFONTA* description);
HGDIOBJ WINAPI GetStockObject(int index);
int WINAPI GetObjectW(HANDLE object, int size, LPVOID description);  // BITMAP or LOGFONTW
HGDIOBJ WINAPI SelectObject(HDC context, HGDIOBJ object);            // the object that was selected before
BOOL WINAPI DeleteObject(HGDIOBJ object);                            // fails while the object is selected

// Lines leave their last point out, and shapes their right and bottom edge.
BOOL WINAPI MoveToEx(HDC context, int x, int y, POINT* before);
BOOL WINAPI LineTo(HDC context, int x, int y);
BOOL WINAPI PolyBezier(HDC context, const POINT* points, DWORD count);  // the start, and three for each curve
BOOL WINAPI Rectangle(HDC context, int left, int top, int right, int bottom);
BOOL WINAPI Pie(HDC context, int left, int top, int right, int bottom, int fromX, int fromY, int toX, int toY);
COLORREF WINAPI GetPixel(HDC context, int x, int y);

// For a memory context the new bitmap is like the selected one: monochrome, until another was selected.
HBITMAP WINAPI CreateCompatibleBitmap(HDC context, int width, int height);
BOOL WINAPI BitBlt(HDC target, int x, int y, int width, int height, HDC source, int sourceX, int sourceY,
                   DWORD operation);
// A negative extent mirrors the picture, and runs left or up from its first pixel.
BOOL WINAPI StretchBlt(HDC target, int x, int y, int width, int height, HDC source, int sourceX, int sourceY,
                       int sourceWidth, int sourceHeight, DWORD operation);
BOOL WINAPI TransparentBlt(HDC target, int x, int y, int width, int height, HDC source, int sourceX, int sourceY,
                           int sourceWidth, int sourceHeight, UINT transparentColour);  // msimg32

// Device-independent bitmaps. Scan line 0 is the bottom row. The caller answers for the size of the colour table and
// of the bits: as many bytes are read as the header says.
HBITMAP WINAPI CreateDIBitmap(HDC context, const BITMAPINFOHEADER* header, DWORD flags, const void* bits,
                              const BITMAPINFO* format, UINT usage);
int WINAPI SetDIBits(HDC context, HBITMAP bitmap, UINT firstLine, UINT lines, const void* bits,
                     const BITMAPINFO* format, UINT usage);
int WINAPI StretchDIBits(HDC target, int x, int y, int width, int height, int sourceX, int sourceY, int sourceWidth,
                         int sourceHeight, const void* bits, const BITMAPINFO* format, UINT usage, DWORD operation);

// Text. Extents are those of the upright text, whatever the font's escapement; outlines and increments are turned.
int WINAPI EnumFontFamiliesW(HDC context, LPCWSTR family, FONTENUMPROCW callback, LPARAM lParam);
int WINAPI GetTextCharset(HDC context);
DWORD WINAPI GetFontLanguageInfo(HDC context);
BOOL WINAPI GetTextExtentPoint32W(HDC context, LPCWSTR text, int length, SIZE* extent);
BOOL WINAPI GetTextExtentPoint32A(HDC context, LPCSTR text, int length, SIZE* extent);
BOOL WINAPI TextOutW(HDC context, int x, int y, LPCWSTR text, int length);
BOOL WINAPI TextOutA(HDC context, int x, int y, LPCSTR text, int length);
BOOL WINAPI ExtTextOutW(HDC context, int x, int y, UINT options, const RECT* rectangle, LPCWSTR text, UINT length,
                        const INT* advances);
DWORD WINAPI GetCharacterPlacementW(HDC context, LPCWSTR text, int length, int maxExtent, GCP_RESULTSW* results,
                                    DWORD flags);
DWORD WINAPI GetCharacterPlacementA(HDC context, LPCSTR text, int length, int maxExtent, GCP_RESULTSA* results,
                                    DWORD flags);
// The size of the outline, 0 for a blank; GDI_ERROR when a buffer is given and too small.
DWORD WINAPI GetGlyphOutlineW(HDC context, UINT character, UINT format, GLYPHMETRICS* metrics, DWORD size,
                              LPVOID outline, const MAT2* transformation);
DWORD WINAPI GetGlyphOutlineA(HDC context, UINT character, UINT format, GLYPHMETRICS* metrics, DWORD size,
                              LPVOID outline, const MAT2* transformation);

// Above 0 on success.
int WINAPI StartDocW(HDC context, const DOCINFOW* document);
int WINAPI StartDocA(HDC context, const DOCINFOA* document);
int WINAPI StartPage(HDC context);
int WINAPI EndPage(HDC context);
int WINAPI EndDoc(HDC context);
int WINAPI AbortDoc(HDC context);

// Rounds to the nearest; -1 when the result does not fit or the denominator is 0.
int WINAPI MulDiv(int number, int numerator, int denominator);

}  // extern "C"
