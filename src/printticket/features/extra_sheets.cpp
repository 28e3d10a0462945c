// Sheets that the driver adds to a document: covers, interleaves between its pages, and separator sheets around it.
#include "ids/ticket_texts.h"
#include "printticket/features/SimpleFeature.h"
#include "printticket/features/handlers.h"
#include "printticket/features/media.h"

namespace {

using Field = SHORT PrivateDevmode::*;

// The value of an option beside those of ExtraSheet. No field can hold it.
constexpr LONG kPrintedOnBothSides = 0x10000;

constexpr OptionRow kCovers[] = {
    {"NoCover"_qim, ExtraSheet::none, IDS_PT_NO_COVER},
    {"BlankCover"_qim, ExtraSheet::blank, IDS_PT_BLANK_COVER},
    {"PrintFront"_qim, ExtraSheet::printed},
    {"PrintBoth"_qim, kPrintedOnBothSides, IDS_PT_COVER_PRINTED_ON_BOTH_SIDES},
};

constexpr OptionRow kInterleaveChoices[] = {
    {"NoInterleaves"_qim, ExtraSheet::none, IDS_PT_NO_INTERLEAVES},
    {"BlankInterleaves"_qim, ExtraSheet::blank, IDS_PT_BLANK_INTERLEAVES},
    {"DuplicateInterleaves"_qim, ExtraSheet::printed, IDS_PT_DUPLICATE_INTERLEAVES},
};

struct ExtraSheets {
    QName name;
    DWORD text;
    std::span<const OptionRow> options;
    SheetMedium medium;
    Field choice, paper, bin;
    Field bothSides = nullptr;  // of covers
    void (*setMediaType)(DevmodeHolder& holder, LONG type);

    void write(PTDocument& document, const DevmodeHolder* holder) const;
    void read(PTDocument& document, DevmodeHolder& holder) const;

  private:
    bool isCover() const { return bothSides != nullptr; }
    LONG valueIn(const PrivateDevmode& settings) const;
    void store(PrivateDevmode& settings, LONG value) const;
};

constexpr ExtraSheets kFrontCover = {
    .name = "DocumentCoverFront"_qim,
    .text = IDS_PT_FRONT_COVER,
    .options = kCovers,
    .medium = {MediaFeatureKind::frontCover, IDS_PT_FRONT_COVER_SIZE, IDS_PT_FRONT_COVER_TYPE, IDS_PT_FRONT_COVER_TRAY},
    .choice = &PrivateDevmode::sFrontCover,
    .paper = &PrivateDevmode::sFrontPaperSize,
    .bin = &PrivateDevmode::sFrontBin,
    .bothSides = &PrivateDevmode::sFrontDuplex,
    .setMediaType = DevmodeSetFrontCoverMediaType,
};

constexpr ExtraSheets kBackCover = {
    .name = "DocumentCoverBack"_qim,
    .text = IDS_PT_BACK_COVER,
    .options = kCovers,
    .medium = {MediaFeatureKind::backCover, IDS_PT_BACK_COVER_SIZE, IDS_PT_BACK_COVER_TYPE, IDS_PT_BACK_COVER_TRAY},
    .choice = &PrivateDevmode::sBackCover,
    .paper = &PrivateDevmode::sBackPaperSize,
    .bin = &PrivateDevmode::sBackBin,
    .bothSides = &PrivateDevmode::sBackDuplex,
    .setMediaType = DevmodeSetBackCoverMediaType,
};

constexpr ExtraSheets kInterleaves = {
    .name = "DocumentInterleaves"_qim,
    .text = IDS_PT_INTERLEAVES,
    .options = kInterleaveChoices,
    .medium = {MediaFeatureKind::separator, IDS_PT_INTERLEAVE_SIZE, IDS_PT_INTERLEAVE_TYPE, IDS_PT_INTERLEAVE_TRAY},
    .choice = &PrivateDevmode::sSeparators,
    .paper = &PrivateDevmode::sSeparatorPaper,
    .bin = &PrivateDevmode::sSeparatorBin,
    .setMediaType = DevmodeSetInterleaveMediaType,
};

LONG ExtraSheets::valueIn(const PrivateDevmode& settings) const {
    const bool isOnBothSides = isCover() && settings.*choice == ExtraSheet::printed && settings.*bothSides;
    return isOnBothSides ? kPrintedOnBothSides : settings.*choice;
}

void ExtraSheets::store(PrivateDevmode& settings, LONG value) const {
    settings.*choice = static_cast<SHORT>(value == kPrintedOnBothSides ? LONG{ExtraSheet::printed} : value);
    if (isCover() && settings.*choice == ExtraSheet::printed) settings.*bothSides = value == kPrintedOnBothSides;
}

// A printed sheet is as large as the pages; only a blank one has a size of its own.
void ExtraSheets::write(PTDocument& document, const DevmodeHolder* holder) const {
    const LONG value = holder ? valueIn(holder->devmode.priv) : kNoValue;
    const SchemaElement feature = document.WriteFeature(name, text);
    document.WriteOptions(feature, options, value);
    if (!holder || value == ExtraSheet::blank) medium.writeSize(document, feature, holder);
    if (!holder || value != ExtraSheet::none) medium.writeTypeAndTray(document, feature, holder);
}

void ExtraSheets::read(PTDocument& document, DevmodeHolder& holder) const {
    const SelectedOption selected = document.root().FindSelectedOption(name);
    if (selected.name.uri != uri::privateTicket) return;
    PrivateDevmode& settings = holder.devmode.priv;

    // A cover that is printed on one side is printed on its front.
    const auto value = document.ValueOf(selected.name == "PrintBack"_qim ? "PrintFront"_qim : selected.name, options);
    if (value) store(settings, *value);
    if (value == ExtraSheet::none) return;
    if (value == ExtraSheet::blank) {
        const SheetPaper size = ReadSheetPaper(selected.feature, medium.kind, holder);
        if (size == SheetPaper::sizeMissing) return;
        if (size == SheetPaper::likePages) settings.*paper = kPagePaper;
    }
    if (const auto tray = ReadSheetInputBin(document, selected.feature)) settings.*bin = *tray;
    if (const auto type = ReadSheetMediaType(document, selected.feature)) setMediaType(holder, *type);
}

constexpr OptionRow kSeparatorPlaces[] = {
    {"None"_psk, SeparatorSheet::none},
    {"StartSheet"_psk, SeparatorSheet::atStart},
    {"BothSheets"_psk, SeparatorSheet::atBothEnds},
    {"EndSheet"_psk, SeparatorSheet::atEnd},
};
constexpr TicketSetting kSeparatorPlace = {
    [](const DevmodeHolder& holder) -> LONG { return holder.devmode.priv.extension.sSeparatorSheet; },
    [](DevmodeHolder& holder, LONG place) {
        holder.devmode.priv.extension.sSeparatorSheet = static_cast<SHORT>(place);
    },
};
constexpr SimpleFeature kSeparatorSheet = {"DocumentSeparatorSheet"_psk, 0, kSeparatorPlaces, kSeparatorPlace};

}  // namespace

void WriteDocumentCoverFront(PTDocument& document, const DevmodeHolder* holder) { kFrontCover.write(document, holder); }
void ReadDocumentCoverFront(PTDocument& document, DevmodeHolder& holder) { kFrontCover.read(document, holder); }

void WriteDocumentCoverBack(PTDocument& document, const DevmodeHolder* holder) { kBackCover.write(document, holder); }
void ReadDocumentCoverBack(PTDocument& document, DevmodeHolder& holder) { kBackCover.read(document, holder); }

void WriteDocumentInterleaves(PTDocument& document, const DevmodeHolder* holder) {
    kInterleaves.write(document, holder);
}
void ReadDocumentInterleaves(PTDocument& document, DevmodeHolder& holder) { kInterleaves.read(document, holder); }

void WriteDocumentSeparatorSheet(PTDocument& document, const DevmodeHolder* holder) {
    kSeparatorSheet.write(document, holder);
}
void ReadDocumentSeparatorSheet(PTDocument& document, DevmodeHolder& holder) { kSeparatorSheet.read(document, holder); }
