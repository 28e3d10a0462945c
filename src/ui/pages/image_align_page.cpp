#include "ui/pages/image_align_page.h"

#include <algorithm>

#include "controller/facade/image_placement.h"
#include "controller/facade/job_settings.h"
#include "ids/help.h"
#include "ids/icons.h"
#include "ids/image_align_page.h"
#include "ids/page_texts.h"
#include "ui/framework/controls/BusyPage.h"
#include "ui/framework/controls/SettingButtons.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/message_dialog.h"
#include "ui/framework/routing.h"
#include "ui/pages/shift_entry.h"

namespace {

struct Field {
    int label, edit, bar;
};
#define FIELD(edit) \
    { edit##_LABEL, edit, edit##_BAR }

// One length, as the two sides of the sheet have it.
struct Length {
    DWORD nameId;
    Field front, back;
};

// In the order of the settings controller, which has all of the front before those of the back.
// clang-format off
constexpr Length kShifts[] = {
    {IDS_ALIGN_X,     FIELD(IDC_ALIGN_FRONT_X),      FIELD(IDC_ALIGN_BACK_X)},
    {IDS_ALIGN_Y,     FIELD(IDC_ALIGN_FRONT_Y),      FIELD(IDC_ALIGN_BACK_Y)},
};
constexpr Length kBorders[] = {
    {IDS_EDGE_LEFT,   FIELD(IDC_ERASE_FRONT_LEFT),   FIELD(IDC_ERASE_BACK_LEFT)},
    {IDS_EDGE_RIGHT,  FIELD(IDC_ERASE_FRONT_RIGHT),  FIELD(IDC_ERASE_BACK_RIGHT)},
    {IDS_EDGE_TOP,    FIELD(IDC_ERASE_FRONT_TOP),    FIELD(IDC_ERASE_BACK_TOP)},
    {IDS_EDGE_BOTTOM, FIELD(IDC_ERASE_FRONT_BOTTOM), FIELD(IDC_ERASE_BACK_BOTTOM)},
};
// clang-format on
#undef FIELD

// Image alignment and edge erase have the same controls around their lengths.
struct Group {
    Placement placement;
    ShiftField kind;
    DWORD captionId;
    std::span<const Length> lengths;
    PageHandler store;
    int on, front, back, sameOnBack, clear;
    int units, inches, millimetres;
    int orientations, portrait, landscape;
};

void ImageAlignStoreAlignment(Dialog page);
void ImageAlignStoreEdgeErase(Dialog page);

// clang-format off
constexpr Group kAlignment = {
    Placement::alignment, ShiftField::alignment, IDS_IMAGE_SHIFT, kShifts, ImageAlignStoreAlignment,
    IDC_ALIGN_ON, IDC_ALIGN_FRONT, IDC_ALIGN_BACK, IDC_ALIGN_SAME_ON_BACK, IDC_ALIGN_CLEAR,
    IDC_ALIGN_UNIT_GROUP, IDC_ALIGN_INCHES, IDC_ALIGN_MILLIMETRES,
    IDC_ALIGN_ORIENTATION_GROUP, IDC_ALIGN_PORTRAIT, IDC_ALIGN_LANDSCAPE,
};
constexpr Group kEdgeErase = {
    Placement::edgeErase, ShiftField::edgeErase, IDS_EDGE_ERASE, kBorders, ImageAlignStoreEdgeErase,
    IDC_ERASE_ON, IDC_ERASE_FRONT, IDC_ERASE_BACK, IDC_ERASE_SAME_ON_BACK, IDC_ERASE_CLEAR,
    IDC_ERASE_UNIT_GROUP, IDC_ERASE_INCHES, IDC_ERASE_MILLIMETRES,
    IDC_ERASE_ORIENTATION_GROUP, IDC_ERASE_PORTRAIT, IDC_ERASE_LANDSCAPE,
};
constexpr Group kGroups[] = {kAlignment, kEdgeErase};

// In the order of their values.
constexpr IconChoice kRotations[] = {
    {IDC_IMAGE_ROTATION_0,   IDS_ROTATION_0,   IDI_ROTATION_0_ON,   IDI_ROTATION_0_OFF},
    {IDC_IMAGE_ROTATION_90,  IDS_ROTATION_90,  IDI_ROTATION_90_ON,  IDI_ROTATION_90_OFF},
    {IDC_IMAGE_ROTATION_180, IDS_ROTATION_180, IDI_ROTATION_180_ON, IDI_ROTATION_180_OFF},
    {IDC_IMAGE_ROTATION_270, IDS_ROTATION_270, IDI_ROTATION_270_ON, IDI_ROTATION_270_OFF},
};
// clang-format on

struct ImageAlignState {
    SettingButtons rotation;
    // In which the edits' numbers are. The radio buttons cannot tell: one that is checked can be clicked again.
    PlacementUnit alignmentUnit = PlacementUnit::inches;
    PlacementUnit edgeEraseUnit = PlacementUnit::inches;
};

SettingButtons& ImageAlignPageIconGroup(Dialog page) { return page.state<ImageAlignState>().rotation; }

PlacementUnit& UnitOf(Dialog page, const Group& group) {
    ImageAlignState& state = page.state<ImageAlignState>();
    return group.placement == Placement::alignment ? state.alignmentUnit : state.edgeEraseUnit;
}

std::vector<int> EditsOf(const Group& group) {
    std::vector<int> edits;
    for (const Field Length::*side : {&Length::front, &Length::back})
        for (const Length& length : group.lengths)
            edits.push_back((length.*side).edit);
    return edits;
}

// From the page to the settings

PlacementChoice ChoiceOf(Dialog page, const Group& group) {
    return {.on = page[group.on].isChecked(),
            .unit = UnitOf(page, group),
            .sameOnBack = page[group.sameOnBack].isChecked(),
            .mode = page[group.portrait].isChecked() ? PlacementMode::portrait : PlacementMode::landscape};
}

template <size_t count>
std::array<float, count> ReadLengths(Dialog page, const Group& group) {
    std::array<float, count> lengths;
    std::ranges::transform(EditsOf(group), lengths.begin(), [page](int edit) { return ReadShiftEdit(page, edit); });
    return lengths;
}

void ImageAlignStoreAlignment(Dialog page) {
    UiSetImageAlignment(ChoiceOf(page, kAlignment), ReadLengths<4>(page, kAlignment));
}

void ImageAlignStoreEdgeErase(Dialog page) {
    const PlacementChoice choice = ChoiceOf(page, kEdgeErase);
    const std::array widths = ReadLengths<8>(page, kEdgeErase);
    UiSetEdgeErase(choice, widths);

    // Seen from behind, the two borders that cross the sheet's turn have changed places.
    const double left = widths[0], right = widths[1], top = widths[2], bottom = widths[3];
    const std::array mirrored = choice.mode == PlacementMode::portrait ? std::array{top, right, bottom, left}
                                                                       : std::array{bottom, left, top, right};
    UiSetEdgeEraseBackValues(choice.unit, choice.sameOnBack ? mirrored : std::array<double, 4>{});
}

// From the settings to the page. An edit that gets a text has the page store its whole group: so boxes and buttons are
// set first.

void CopyToBack(Dialog page, const Group& group, const Length& length) {
    if (page[group.sameOnBack].isChecked())
        UiSetFloatText(page, length.back.edit, ReadShiftEdit(page, length.front.edit));
}

void SyncBack(Dialog page, const Group& group) {
    for (const Length& length : group.lengths)
        CopyToBack(page, group, length);
}

void EnableGroup(Dialog page, const Group& group) {
    const bool isOn = page[group.on].isChecked();
    const bool hasOwnBack = isOn && !page[group.sameOnBack].isChecked();
    page.enable({group.front, group.sameOnBack, group.clear, group.units, group.inches, group.millimetres,
                 group.orientations, group.portrait, group.landscape},
                isOn);
    page[group.back].enable(hasOwnBack);
    for (const auto& [nameId, front, back] : group.lengths) {
        page.enable({front.label, front.edit, front.bar}, isOn);
        page.enable({back.label, back.edit, back.bar}, hasOwnBack);
    }
}

void ShowUnit(Dialog page, const Group& group, PlacementUnit unit) {
    UnitOf(page, group) = unit;
    page[group.inches].check(unit == PlacementUnit::inches);
    page[group.millimetres].check(unit == PlacementUnit::millimetres);
    page[group.on].setText(page.string(group.captionId).append(ShiftRangeText(group.kind, unit)));
}

void ShowLengths(Dialog page, const Group& group, std::span<const float> lengths) {
    for (size_t index = 0; const int edit : EditsOf(group))
        UiSetFloatText(page, edit, lengths[index++]);
    SyncBack(page, group);
}

void ImageAlignClearValues(Dialog page, const Group& group) {
    for (const int edit : EditsOf(group))
        UiSetFloatText(page, edit, 0);
}

template <size_t count>
void ShowGroup(Dialog page, const Group& group, const PlacementSetting<count>& setting) {
    page[group.on].check(setting.on);
    page[group.sameOnBack].check(setting.sameOnBack);
    page[group.portrait].check(setting.mode == PlacementMode::portrait);
    page[group.landscape].check(setting.mode != PlacementMode::portrait);
    ShowUnit(page, group, setting.unit);
    ShowLengths(page, group, setting.on ? setting.inUnit() : std::array<float, count>{});
    EnableGroup(page, group);
}

void ImageAlignPageRefresh(Dialog page) {
    const BusyPage busy(page);  // nothing changes
    page[IDC_IMAGE_GRET].check(UiGetFeature(Setting::gret) == 1);
    ImageAlignPageIconGroup(page).showValue(UiGetFeature(Setting::rotation));
    ShowGroup(page, kAlignment, UiGetImageAlignment());
    ShowGroup(page, kEdgeErase, UiGetEdgeErase());
}

void SetGroupTexts(Dialog page, const Group& group) {
    // Both groups have these, so they go without access keys.
    for (const auto& [id, stringId] : {ControlText{group.front, IDS_FRONT},
                                       {group.back, IDS_BACK},
                                       {group.sameOnBack, IDS_BACK_AS_FRONT},
                                       {group.units, IDS_IMAGE_UNIT},
                                       {group.inches, IDS_INCHES},
                                       {group.millimetres, IDS_MILLIMETRES},
                                       {group.portrait, IDS_IMAGE_PORTRAIT},
                                       {group.landscape, IDS_IMAGE_LANDSCAPE}})
        page[id].setText(page.plainString(stringId));
    for (const Length& length : group.lengths)
        page.setLabels({{length.front.label, length.nameId}, {length.back.label, length.nameId}});
}

// What the user does

void ImageAlignSwitchUnit(Dialog page, const Group& group, PlacementUnit unit) {
    if (unit == UnitOf(page, group)) return;
    std::vector<float> lengths;
    for (const int edit : EditsOf(group))
        lengths.push_back(ConvertShiftTo(unit, ReadShiftEdit(page, edit)));
    ShowUnit(page, group, unit);
    ShowLengths(page, group, lengths);
    UiSetPlacementUnit(unit, group.placement);
}

void OnGroupClick(Dialog page, const Group& group, int id) {
    if (id == group.inches) return ImageAlignSwitchUnit(page, group, PlacementUnit::inches);
    if (id == group.millimetres) return ImageAlignSwitchUnit(page, group, PlacementUnit::millimetres);

    if (id == group.clear) {
        ImageAlignClearValues(page, group);
    } else if (id == group.on || id == group.sameOnBack) {
        SyncBack(page, group);
        EnableGroup(page, group);
    } else if (id != group.portrait && id != group.landscape) {
        return;
    }
    group.store(page);
}

void OnClick(Dialog page, int id) {
    if (id == IDC_IMAGE_GRET) UiSetFeatureWithMessage(page, Setting::gret, page[id].isChecked());
    if (const std::optional<DWORD> rotation = ImageAlignPageIconGroup(page).valueOf(id)) {
        ImageAlignPageIconGroup(page).showValue(*rotation);
        UiSetFeatureWithMessage(page, Setting::rotation, *rotation);
    }
    for (const Group& group : kGroups)
        OnGroupClick(page, group, id);
}

// Lets `change` work on the edit of the field that has this control, and stores the outcome.
template <typename Change>
void ChangeField(Dialog page, int Field::*part, int id, Change change) {
    for (const Group& group : kGroups) {
        for (const Length& length : group.lengths) {
            const bool isFront = length.front.*part == id;
            if (!isFront && length.back.*part != id) continue;
            change(isFront ? length.front.edit : length.back.edit, group);
            if (isFront) CopyToBack(page, group, length);
            group.store(page);
        }
    }
}

void ImageAlignPageOnScroll(Dialog page, WORD code, int barId) {
    ChangeField(page, &Field::bar, barId, [&](int edit, const Group& group) {
        StepShiftEdit(page, edit, code, group.kind, UnitOf(page, group));
    });
}

}  // namespace

void ImageAlignPageInit(Dialog page) {
    page.setOwnTexts({IDC_ALIGN_GROUP, IDC_ALIGN_ORIENTATION_GROUP, IDC_ERASE_GROUP, IDC_ERASE_ORIENTATION_GROUP,
                      IDC_IMAGE_ROTATION_GROUP, IDC_IMAGE_QUALITY_GROUP, IDC_IMAGE_GRET_HINT});
    page.setTexts(
        {{IDC_ALIGN_CLEAR, IDS_ALIGN_CLEAR}, {IDC_ERASE_CLEAR, IDS_ERASE_CLEAR}, {IDC_IMAGE_GRET, IDS_IMAGE_GRET}});
    for (const Group& group : kGroups)
        SetGroupTexts(page, group);
    ImageAlignPageIconGroup(page).init(page, IDC_IMAGE_ROTATION_LABEL, IDS_ROTATION, kRotations);
    ImageAlignPageRefresh(page);
}

void ImageAlignPageCommand(Dialog page, WPARAM wParam, LPARAM) {
    const WORD code = HIWORD(wParam);
    if (code == BN_CLICKED)
        OnClick(page, LOWORD(wParam));
    else
        ChangeField(page, &Field::edit, LOWORD(wParam), [&](int edit, const Group& group) {
            FilterShiftEdit(page, edit, group.kind, UnitOf(page, group));
        });
    if ((code == BN_CLICKED || code == EN_CHANGE) && !BusyPage::is(page)) page.markChanged();
}

void ImageAlignPageMarkChanged(Dialog page) {
    SendMessageW(GetParent(page), PSM_UNCHANGED, reinterpret_cast<WPARAM>(static_cast<HWND>(page)), 0);
    page.sheet().slot(Slot::image).changed = true;
}

INT_PTR CALLBACK ImageAlignPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr PageRouting routing = {.slot = Slot::image,
                                            .helpTopic = HELP_IMAGE_PAGE,
                                            .onSetActive = ImageAlignPageRefresh,
                                            .onVScroll = ImageAlignPageOnScroll};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
