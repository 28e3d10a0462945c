/*
 * Lets one list box serve the media of the body, both covers, the interleaves and the separators.
 * The pressed field button decides which setting the list shows and stores; kFields ties the
 * button to its setting and to the condition under which it is offered. Selecting a field only
 * reads the settings, while a choice in the list is written by MainJobPageStoreMediaChoice to the
 * field selected at that moment. So code that means a certain field must select it before it
 * stores. The file also loads another catalogue on request, and restores the remembered one if the
 * sheet is closed without applying.
 */
#include "ui/pages/job/media_fields.h"

#include <algorithm>

#include "config/model/bin_ids.h"
#include "controller/facade/job_settings.h"
#include "controller/facade/media_catalogue.h"
#include "controller/facade/page_exceptions.h"
#include "ids/icons.h"
#include "ids/job_page.h"
#include "ids/page_texts.h"
#include "pal/containers.h"
#include "ui/framework/controls/SettingButtons.h"
#include "ui/framework/file_dialogs.h"
#include "ui/framework/message_dialog.h"
#include "ui/pages/job/media_lists.h"

namespace {

constexpr DWORD kLongestCataloguePath = 255;

// For the body, which is thereby a field that the others can fall back on.
bool Always() { return true; }
// Covers and interleaves exclude each other; MainJobPageShowInterleafField turns the covers off
// for the same reason.
bool CanHaveCovers() { return !HasInterleaves(); }

// Marks the fields that have no cover mode. It must differ from the numbers of the two cover
// settings.
constexpr DWORD kNoCover = 0;
// One field of the job that can have a medium. A new one needs a row in kFields and one with the
// same button in kFieldButtons.
struct MediaField {
    int button;
    DWORD listLabel;
    DWORD medium;     // its setting
    DWORD coverMode;  // the setting that says what is printed on it
    // Asked anew whenever a field is selected, as the answer changes with the print mode and the
    // separators.
    bool (*isOffered)();
};

// clang-format off
constexpr MediaField kFields[] = {
    {IDC_JOB_BODY_FIELD,        IDS_BODY,             Setting::bodyMedium,       kNoCover,            Always},
    {IDC_JOB_FRONT_COVER_FIELD, IDS_FRONT_COVER,      Setting::frontCoverMedium, Setting::frontCover, CanHaveCovers},
    {IDC_JOB_BACK_COVER_FIELD,  IDS_BACK_COVER,       Setting::backCoverMedium,  Setting::backCover,  CanHaveCovers},
    {IDC_JOB_INTERLEAF_FIELD,   IDS_INTERLEAVES,      Setting::secondMedium,     kNoCover,            HasInterleaves},
    {IDC_JOB_SEPARATOR_FIELD,   IDS_SEPARATOR_MEDIUM, Setting::separatorMedium,  kNoCover,            HasSeparators},
};

constexpr IconChoice kFieldButtons[] = {
    {IDC_JOB_BODY_FIELD,        IDS_BODY,                IDI_BODY_ON,        IDI_BODY_OFF},
    {IDC_JOB_FRONT_COVER_FIELD, IDS_FRONT_COVER,         IDI_FRONT_COVER_ON, IDI_FRONT_COVER_OFF},
    {IDC_JOB_BACK_COVER_FIELD,  IDS_BACK_COVER,          IDI_BACK_COVER_ON,  IDI_BACK_COVER_OFF},
    {IDC_JOB_INTERLEAF_FIELD,   IDS_INTERLEAVES,         IDI_INTERLEAVES_ON, IDI_INTERLEAVES_OFF},
    {IDC_JOB_SEPARATOR_FIELD,   IDS_JOB_SEPARATOR_FIELD, IDI_SEPARATORS_ON,  IDI_SEPARATORS_OFF},
};

// In the order of Cover.
constexpr IconChoice kCoverModes[] = {
    {IDC_JOB_COVER_NONE,       IDS_COVER_NONE,     IDI_COVER_NONE_ON,       IDI_COVER_NONE_OFF},
    {IDC_JOB_COVER_FRONT_SIDE, IDS_FRONT_SIDE,     IDI_COVER_FRONT_SIDE_ON, IDI_COVER_FRONT_SIDE_OFF},
    {IDC_JOB_COVER_BACK_SIDE,  IDS_BACK_SIDE,      IDI_COVER_BACK_SIDE_ON,  IDI_COVER_BACK_SIDE_OFF},
    {IDC_JOB_COVER_BOTH_SIDES, IDS_BOTH_SIDES,     IDI_COVER_BOTH_SIDES_ON, IDI_COVER_BOTH_SIDES_OFF},
    {IDC_JOB_COVER_INSERTED,   IDS_COVER_INSERTED, IDI_COVER_INSERTED_ON,   IDI_COVER_INSERTED_OFF},
};
// clang-format on

struct MediaState {
    // The selected button is the page's sole record of the field that the list stands for.
    IconRadioGroup fields;
    // One set of buttons for both covers; ShowCoverMode loads it with the mode of the cover on
    // show.
    SettingButtons coverModes;
    std::optional<WideText> formerCatalogue;  // while another is chosen that was not applied; empty when there was none
};

// Null for a control that is not a field button, by which OnMediaClick tells them apart.
const MediaField* FindField(int button) { return FirstWith(kFields, button, &MediaField::button); }

// Before a button has been selected this is the body, the first row.
const MediaField& CurrentField(Dialog page) {
    const MediaField* field = FindField(UiIconRadioGroupGetSelected(page.state<MediaState>().fields));
    return field ? *field : kFields[0];
}

SettingButtons& CoverModes(Dialog page) { return page.state<MediaState>().coverModes; }
ItemList MediaList(Dialog page) { return page.listBox(IDC_JOB_MEDIA); }

// From the settings to the page

LONG BodyMedium(Dialog page) {
    // The setting holds a name, and the list's item data turns it into the index that the
    // catalogue functions take. The list must therefore have been filled from the current
    // catalogue.
    const ItemList list = MediaList(page);
    return list.itemData(FindMedium(list, UiGetJobSettingText(Setting::bodyMedium)));
}

// What has no medium of its own is printed on that of the body.
void MainJobPageDescribeMedium(Dialog page, LONG index) {
    if (index == MediumChoice::kNone) index = BodyMedium(page);
    // An index below 0 is described as the first medium.
    page[IDC_JOB_MEDIUM_DESCRIPTION].setText(DescribeMedium(page, std::max<LONG>(index, 0)));
}

void MainJobPageSelectMediumByName(Dialog page, WideView name) {
    SelectMedium(MediaList(page), name);
    MainJobPageDescribeMedium(page, MediaList(page).selectedData());
}

// Either way up, and to the millimetre.
bool HasPaperSize(Dialog page, LONG medium) {
    // The DEVMODE measures paper in tenths of a millimetre. A medium of 8.5 by 11 inches becomes
    // 2159 by 2794, while one given in millimetres is multiplied by 10.
    constexpr float kTenthsInInch = 254, kTenthsInMillimetre = 10;
    const SheetSize<float> size = UiGetMediaSizeInches(medium);
    const float unit = UiGetMediaSizeText(medium).millimetres ? kTenthsInMillimetre : kTenthsInInch;
    const DEVMODEW& settings = page.devmode().pub;
    // Sorting both pairs by length makes the comparison independent of the orientation: 2794 by
    // 2159 matches 2159 by 2794. Each edge may differ by less than 10 tenths.
    const auto [shortEdge, longEdge] = std::minmax({size.width * unit, size.height * unit});
    const auto [paperShortEdge, paperLongEdge] = std::minmax({settings.dmPaperWidth, settings.dmPaperLength});
    return std::abs(shortEdge - paperShortEdge) < kTenthsInMillimetre &&
           std::abs(longEdge - paperLongEdge) < kTenthsInMillimetre;
}

// A booklet's pages are smaller than its sheets.
bool HasWrongPaperSize(Dialog page) {
    const LONG medium = BodyMedium(page);
    // The test for no medium has to come before HasPaperSize, which needs the index of a real one.
    return UiGetFeature(Setting::sides) != Sides::booklet && medium != MediumChoice::kNone &&
           !HasPaperSize(page, medium);
}

// They go on from job to job, and this page does not show them.
bool HasCoversOrExceptions() {
    return UiGetFeature(Setting::frontCover) != Cover::none || UiGetFeature(Setting::backCover) != Cover::none ||
           UiGetPageRangeCount() > 0 || UiGetShiftRangeCount() > 0;
}

// The cover buttons and the hint take turns: a cover shows its buttons, another field the hint.
void ShowCoverMode(Dialog page, const MediaField& field) {
    const bool isCover = field.coverMode != kNoCover;
    if (isCover) CoverModes(page).showValue(UiGetFeature(field.coverMode));
    CoverModes(page).show(isCover);
    page[IDC_JOB_MEDIA_HINT].show(!isCover);
    // A cover that is not wanted needs no medium, so its list is disabled. For other fields the
    // buttons are not asked, as they may still hold the mode of the cover shown last.
    page.enable({IDC_JOB_MEDIA_LABEL, IDC_JOB_MEDIA, IDC_JOB_MEDIUM_DESCRIPTION},
                !isCover || CoverModes(page).value() != Cover::none);
}

// Shows a field without storing anything. It also brings the enabled state of all field buttons up
// to date, so callers use it after a change of print mode or separators even if the field stays
// the same.
void MainJobPageSelectMediaField(Dialog page, int button) {
    UiIconRadioGroupSelect(page.state<MediaState>().fields, button);
    for (const MediaField& field : kFields)
        page[field.button].enable(field.isOffered());

    const MediaField& field = CurrentField(page);
    page[IDC_JOB_MEDIA_LABEL].setText(page.plainString(field.listLabel) + TEXT(":"));
    ShowCoverMode(page, field);
    // The entry for no medium is put in or taken out before the name is looked up, as the
    // selection must be made in the finished list. The body does not get one, because the other
    // fields fall back on its medium.
    SetNoneEntry(page, MediaList(page), field.medium != Setting::bodyMedium);
    MainJobPageSelectMediumByName(page, UiGetJobSettingText(field.medium));
}

// Clicks

void OnCoverMode(Dialog page, DWORD mode) {
    const MediaField& field = CurrentField(page);
    // Must be read before the new mode is stored, or both values would be the same.
    const bool hadCover = UiGetFeature(field.coverMode) != Cover::none, hasCover = mode != Cover::none;
    // Only a cover that appears or disappears has its medium stored again. A change from the front
    // side to both sides leaves the medium alone.
    if (UiSetFeatureWithMessage(page, field.coverMode, mode) == 0 && hasCover != hadCover) {
        if (!hasCover) MediaList(page).select(0);
        MainJobPageStoreMediaChoice(page);  // with which a new cover is punched like the job
    }
    // Also after a refusal, which puts the buttons back to the stored mode.
    ShowCoverMode(page, field);
}

// The engine takes any file for a catalogue, and gives up the media that it has before it knows whether there are
// others.
bool ReplaceCatalogue(const WideText& path) {
    const WideText before = UiGetCataloguePath();
    const bool isLoaded = UiLoadMediaCatalogue(path) == CatalogueLoad::loaded;
    // As long as there are media, the result of the load counts. A file that loads but brings no
    // medium is treated as a failure, and the catalogue from before is loaded again.
    if (UiGetMediaCount() > 0) return isLoaded;
    std::ignore = UiLoadMediaCatalogue(before);
    return false;
}

void MainJobPageBrowseCatalogue(Dialog page) {
    const std::optional<WideText> path =
        AskForFileToOpen(page, kLongestCataloguePath,
                         {.filter = page.string(IDS_JOB_CATALOGUE_FILTER), .folder = page[IDC_JOB_CATALOGUE].text()});
    if (!path) return;
    std::optional<WideText>& former = page.state<MediaState>().formerCatalogue;
    // Noted before the load, which may change the remembered path, and only for the first choice
    // since the last apply. Whoever goes from A to B and then to C without applying gets A back.
    if (!former) former = UiGetRememberedCataloguePath().value_or(WideText());
    if (!ReplaceCatalogue(*path)) return UiShowMessage(page, IDS_JOB_CATALOGUE_NOT_LOADED);

    // The body keeps its medium if the new catalogue has one of that name, and gets the first otherwise.
    ListCatalogue(page);
    // The store below goes to the field on show. With a cover's field still selected, the cover
    // would get the medium instead of the body.
    MainJobPageShowBodyField(page);
    MainJobPageStoreMediaChoice(page);
    // The catalogue is in use for this sheet, but its path was not remembered for the next.
    if (UiGetRememberedCataloguePath() != path) UiShowMessage(page, IDS_JOB_CATALOGUE_NOT_KEPT);
}

}  // namespace

bool HasInterleaves() { return Sides::AreTransparencies(UiGetFeature(Setting::sides)); }
bool HasSeparators() { return UiGetFeature(Setting::separator) == 1; }

// Refills the list without selecting anything, so a field has to be selected afterwards.
void ListCatalogue(Dialog page) {
    FillMediaList(MediaList(page));
    page[IDC_JOB_CATALOGUE].setText(UiGetCataloguePath());
}

// Makes the present catalogue the one to stay: without a former one, UndoCatalogueChoice does
// nothing, and the next choice notes its own.
void KeepCatalogueChoice(Dialog page) { page.state<MediaState>().formerCatalogue.reset(); }

// Has to run before the controller is deleted, as it asks for the catalogue that is loaded.
void UndoCatalogueChoice(Dialog page) {
    const std::optional<WideText>& former = page.state<MediaState>().formerCatalogue;
    // Another sheet may have remembered a catalogue since. If this one works with B and C is
    // remembered by now, C stays.
    const bool isOfThisSheet = UiGetRememberedCataloguePath() == UiGetCataloguePath();
    if (former && isOfThisSheet) UiRememberCatalogue(*former);
}

void InitMediaFields(Dialog page) {
    page.setTexts({{IDC_JOB_MEDIA_GROUP, IDS_JOB_MEDIA}, {IDC_JOB_BROWSE, IDS_JOB_BROWSE}});
    page.setLabels({{IDC_JOB_CATALOGUE_LABEL, IDS_JOB_CATALOGUE}});
    UiIconRadioGroupInit(page.state<MediaState>().fields, page, IDC_JOB_FIELD_LABEL, IDS_JOB_MEDIUM_FOR, kFieldButtons);
    CoverModes(page).init(page, IDC_JOB_COVER_MODE_LABEL, IDS_COVER_MODE, kCoverModes);
}

// With interleaves their field comes up at each refresh. Otherwise the user's field stays if it is
// still offered.
void RefreshMediaFields(Dialog page) {
    if (HasInterleaves())
        MainJobPageShowInterleafField(page);
    else
        OfferMediaFields(page);
}

void MainJobPageShowBodyField(Dialog page) { MainJobPageSelectMediaField(page, IDC_JOB_BODY_FIELD); }

void MainJobPageShowInterleafField(Dialog page) {
    // The cover fields are disabled beside interleaves, so covers left in the settings could not
    // be turned off by hand.
    UiSetFeatureWithMessage(page, Setting::frontCover, Cover::none);
    UiSetFeatureWithMessage(page, Setting::backCover, Cover::none);
    MainJobPageSelectMediaField(page, IDC_JOB_INTERLEAF_FIELD);
}

// Depends on the field, the tray, the paper size and the covers, so the page calls it after its
// refresh and after the commands that it handles.
void ShowMediaHint(Dialog page) {
    const bool isForInterleaves = CurrentField(page).medium == Setting::secondMedium;
    WideText hint = page.string(isForInterleaves ? IDS_JOB_INTERLEAF_HINT : IDC_JOB_MEDIA_HINT);
    // The sizes are compared only when the medium chooses the tray. With a fixed tray the hint
    // about that tray takes the place of the one about sizes.
    if (page.devmode().pub.dmDefaultSource != kTrayByMedium)
        hint += TEXT("\r\n") + page.string(IDS_JOB_TRAY_DECIDES);
    else if (HasWrongPaperSize(page))
        hint += TEXT("\r\n") + page.string(IDS_JOB_SIZES_DIFFER);
    if (HasCoversOrExceptions()) hint += TEXT("\r\n") + page.string(IDS_JOB_HAS_EXCEPTIONS);
    page[IDC_JOB_MEDIA_HINT].setText(hint);
}

void OfferMediaFields(Dialog page) {
    const MediaField& field = CurrentField(page);
    // If separators are turned off while their field is on show, the body's field is selected. A
    // field that is still offered is selected again, which refreshes its buttons and list.
    MainJobPageSelectMediaField(page, field.isOffered() ? field.button : IDC_JOB_BODY_FIELD);
}

void MainJobPageStoreMediaChoice(Dialog page) {
    const std::optional<MediumChoice> medium = SelectedMedium(MediaList(page));
    // With nothing selected in the list, the setting keeps its medium.
    if (!medium) return;
    const DWORD setting = CurrentField(page).medium;
    if (UiSetFeatureWithMessage(page, setting, medium->index, medium->name) == 0)
        MainJobPageDescribeMedium(page, medium->index);
    else
        MainJobPageSelectMediumByName(page, UiGetJobSettingsText(setting));
}

void OnMediaClick(Dialog page, int id) {
    // A click on a field button changes what the list shows, not the job.
    if (FindField(id)) MainJobPageSelectMediaField(page, id);
    if (const std::optional<DWORD> mode = CoverModes(page).valueOf(id)) OnCoverMode(page, *mode);
    if (id == IDC_JOB_BROWSE) MainJobPageBrowseCatalogue(page);
}
