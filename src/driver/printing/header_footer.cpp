#include "driver/printing/header_footer.h"

#include <algorithm>

#include "config/config_language.h"
#include "config/store/printer_access.h"
#include "drawing/gdi.h"
#include "pal/lengths.h"
#include "pal/owners.h"

namespace {

// What the render module tells of the job that it prints.
enum RenderEscape { PageNumberEscape = 4993, DocumentNameEscape = 4994, SettingsEscape = 4996 };

template <typename Answer>
bool Ask(HDC job, RenderEscape question, Answer& answer) {
    return ExtEscape(job, question, 0, nullptr, sizeof answer, reinterpret_cast<char*>(&answer)) > 0;
}

// Sheets with so many pages carry them turned.
bool IsTurned(const PrivateDevmode& settings, LONG pages) {
    return settings.sBookletPrint || pages == 2 || pages == 6 || pages == 8 || pages == 12;
}

// The settings for one page as large as the paper: nothing of the job's layout applies to it. Its scaling ends where
// that was to another paper, which the page has instead.
void MakeSinglePage(DriverDevmode& settings, std::initializer_list<SHORT> scalingToPaper) {
    PrivateDevmode& page = settings.priv;
    page.PagesPerSheet = 1;
    page.sPosterGrowth = 0;
    page.sPosterX = page.sPosterY = 1;
    page.sBookletPrint = 0;
    if (std::ranges::find(scalingToPaper, page.sScale) != scalingToPaper.end()) {
        settings.pub.dmPaperSize = page.sScaleTarget;
        page.sScale = Scaling::none;
    }
    page.sOverlay = OverlayMode::create;
    SetFieldText(page.wcOverlayFile, kHeaderFooterOverlay);
    SetFieldText(page.wcOverlayFile2, {});

    // The render module recognises an overlay that is made anew for each sheet by this name.
    const WideText description(FileNameOf(FieldText(page.extension.tcCfgFileName)));
    StringCchPrintfW(page.wcWMFileName, std::size(page.wcWMFileName), TEXT(",%s,%d,%d,%ld,%d,*var ovl*"),
                     description.c_str(), settings.pub.dmPaperSize, settings.pub.dmOrientation, page.ulResolution,
                     settings.pub.dmColor);
}

DeviceContext OpenSheet(const WCHAR* printerName, const DriverDevmode& settings) {
    return DeviceContext(CreateDCW(TEXT("WINSPOOL"), printerName, nullptr, &settings.pub));
}

// A printer that prints into a file would ask the user for a name for each sheet: it gets a temporary one. Empty for
// any other printer, nothing when no file can be made.
std::optional<WideText> OutputFileFor(const PRINTER_INFO_2W& printer) {
    if (ToUpperCase(ViewOf(printer.pPortName)).find(TEXT("FILE:")) == WideText::npos) return WideText();
    const WideText folder = TemporaryFolder();
    WCHAR file[MAX_PATH] = {};
    if (folder.empty() || !GetTempFileNameW(folder.c_str(), TEXT("OVL"), 0, file)) return std::nullopt;
    return file;
}

HeaderFooterFields FieldsOf(HDC job, DWORD sheet) {
    WCHAR user[257] = {};
    DWORD size = std::size(user);
    GetUserNameW(user, &size);
    char document[257] = {};
    ExtEscape(job, DocumentNameEscape, 0, nullptr, sizeof document - 1, document);
    return {user, FromAnsi(document), sheet};
}

WideText Replacement(WCHAR macro, const HeaderFooterFields& fields) {
    SYSTEMTIME now;
    GetLocalTime(&now);
    WCHAR text[16];
    switch (macro) {
        case 'D':
            StringCchPrintfW(text, 16, TEXT("%02d/%02d/%02d"), now.wMonth, now.wDay, now.wYear % 100);
            return text;
        case 'T':
            StringCchPrintfW(text, 16, TEXT("%02d:%02d:%02d"), now.wHour, now.wMinute, now.wSecond);
            return text;
        case 'P':
            StringCchPrintfW(text, 16, TEXT("%d"), fields.sheet + 1);
            return text;
        case 'U':
            return fields.userName;
        case 'N':
            return fields.documentName;
        case 'n':
            return TEXT("\n");
        default:
            return {};
    }
}

OwnedFont MakeFont(HDC sheet, const DevmodeExtension& settings) {
    constexpr LONG kUsualHeight = 15;
    const LONG asked = settings.hf_lfHeight;
    const LONGLONG height = asked ? asked : kUsualHeight;
    LOGFONTW font = HeaderFooterFont(settings);
    font.lfHeight = static_cast<LONG>(-(GetDeviceCaps(sheet, LOGPIXELSY) * height) / kPointsPerInch);
    return OwnedFont(CreateFontIndirectW(&font));
}

void DrawSections(HDC sheet, WideView text, const HeaderFooterFields& fields, UINT edge) {
    RECT page = {0, 0, GetDeviceCaps(sheet, HORZRES), GetDeviceCaps(sheet, VERTRES)};
    for (const UINT side : {DT_LEFT, DT_CENTER, DT_RIGHT})
        if (const WideText section = ExpandHeaderFooterFields(text, fields); !section.empty())
            DrawTextW(sheet, section.c_str(), -1, &page, edge | side | DT_SINGLELINE | DT_NOPREFIX);
}

void DrawHeaderAndFooter(HDC sheet, const DevmodeExtension& settings, const HeaderFooterFields& fields) {
    SetBkMode(sheet, TRANSPARENT);
    SetMapMode(sheet, MM_TEXT);
    const OwnedFont font = MakeFont(sheet, settings);
    const HGDIOBJ before = font ? SelectObject(sheet, font.get()) : nullptr;
    SetTextColor(sheet, settings.hf_rgbColor);
    DrawSections(sheet, FieldText(settings.HeaderText), fields, DT_TOP);
    DrawSections(sheet, FieldText(settings.FooterText), fields, DT_BOTTOM);
    if (before) SelectObject(sheet, before);
}

bool StartDocument(HDC sheet, const WideText& outputFile) {
    DOCINFOW document = {};
    document.cbSize = sizeof document;
    document.lpszDocName = TEXT("Header/Footer");
    document.lpszDatatype = TEXT("RAW");
    document.lpszOutput = outputFile.empty() ? nullptr : outputFile.c_str();
    return StartDocW(sheet, &document) > 0;
}

}  // namespace

void PrintHeaderAndFooter(HANDLE printer, HDC job) {
    DriverDevmode settings = {};
    LONG page = 0;
    if (!Ask(job, SettingsEscape, settings) || !WantsHeaderAndFooter(settings.priv) ||
        !Ask(job, PageNumberEscape, page))
        return;
    const std::optional<SheetStart> start = SheetBegunBy(page, settings);
    const auto information = GetPrinterInfo2(printer);
    if (!start || !information) return;

    SHORT& orientation = settings.pub.dmOrientation;
    if (IsTurned(settings.priv, start->pages))
        orientation = orientation == DMORIENT_PORTRAIT ? DMORIENT_LANDSCAPE : DMORIENT_PORTRAIT;
    MakeSinglePage(settings, {Scaling::fitCentered, Scaling::fit, Scaling::actualSizeCentered});
    const DeviceContext sheet = OpenSheet(information->pPrinterName, settings);
    if (const auto outputFile = sheet ? OutputFileFor(*information) : std::nullopt)
        PrintHeaderFooterSheet(job, sheet.get(), settings, start->number, *outputFile);
}

LOGFONTW HeaderFooterFont(const DevmodeExtension& settings) {
    LOGFONTW font = {};
    SetFieldText(font.lfFaceName, FieldText(settings.hf_lfFaceName));
    font.lfWeight = settings.hf_lfWeight;
    font.lfItalic = settings.hf_lfItalic;
    font.lfUnderline = settings.hf_lfUnderline;
    font.lfStrikeOut = settings.hf_lfStrikeOut;
    return font;
}

bool CanPrintHeaderAndFooter(const PrinterConfiguration& configuration) {
    return !ConfigIsXpsPipeline(configuration) && !ConfigIsImageOutput(configuration);
}

bool WantsHeaderAndFooter(const PrivateDevmode& settings) {
    return (settings.sOverlay == OverlayMode::over && FieldText(settings.wcOverlayFile) == kHeaderFooterOverlay) ||
           (settings.sOverlay == OverlayMode::bothOver && FieldText(settings.wcOverlayFile2) == kHeaderFooterOverlay);
}

// A front cover is one sheet with a layout of its own.
std::optional<SheetStart> SheetBegunBy(LONG page, const DriverDevmode& settings) {
    if (page < 0) return std::nullopt;
    const PrivateDevmode& layout = settings.priv;
    const bool isDuplex = (settings.pub.dmFields & DM_DUPLEX) && settings.pub.dmDuplex != DMDUP_SIMPLEX;
    const LONG sides = isDuplex ? 2 : 1;
    const LONG coverSides = layout.sFrontCover == ExtraSheet::printed ? sides : 0;
    const LONGLONG coverPages = coverSides * layout.sFrontPPS;

    const bool isCover = page < coverPages;
    const LONG pages = isCover ? layout.sFrontPPS : std::max<LONG>(static_cast<LONG>(PagesPerSheetOf(layout)), 1);
    const LONGLONG pagesBefore = isCover ? page : page - coverPages;
    if (pagesBefore % pages) return std::nullopt;
    return SheetStart{static_cast<DWORD>(pagesBefore / pages + (isCover ? 0 : coverSides)), pages};
}

WideText ExpandHeaderFooterFields(WideView& text, const HeaderFooterFields& fields) {
    constexpr size_t kLongest = 255;
    WideText section;
    while (!text.empty() && text.front() != '|') {
        const bool isMacro = text.front() == '^' && text.size() > 1;
        if (isMacro)
            section += Replacement(text[1], fields);
        else
            section += text.front();
        text.remove_prefix(isMacro ? 2 : 1);
    }
    TakePrefix(text, TEXT("|"));
    section.resize(FittingLength(section, kLongest));
    return section;
}

void PrintHeaderFooterSheet(HDC job, HDC sheet, const DriverDevmode& settings, DWORD number,
                            const WideText& outputFile) {
    if (!StartDocument(sheet, outputFile)) return;
    StartPage(sheet);
    DrawHeaderAndFooter(sheet, settings.priv.extension, FieldsOf(job, number));
    EndPage(sheet);
    // The render module has the page by now. Nobody wants it in a file of its own.
    if (outputFile.empty())
        EndDoc(sheet);
    else
        AbortDoc(sheet);
}

void PrintHeaderFooterSheetLegacy(const WCHAR* printerName, const DriverDevmode& settings) {
    DriverDevmode page = settings;
    MakeSinglePage(page, {Scaling::fitCentered, Scaling::fit});
    const DeviceContext sheet = OpenSheet(printerName, page);
    const WideText folder(FieldText(page.priv.extension.zuTicketLocation));
    if (!sheet || !StartDocument(sheet.get(), folder + TEXT("\\HDRFTRPG.TMP"))) return;
    StartPage(sheet.get());
    SetBkMode(sheet.get(), TRANSPARENT);
    TextOutW(sheet.get(), 0, 0, TEXT(" "), 1);
    EndPage(sheet.get());
    EndDoc(sheet.get());
}
