/*
 * Exercises the helpers for dialog controls on a real test page that belongs to a sample printer.
 * The fixture opens the sheet first and then keeps handles to the page, its combo and its list,
 * which the tests fill, change and read back. Some checks go through these handles and others
 * through the user, who sees what is visible, enabled or checked. Fills that depend on the printer
 * read its configuration model, so a test withdraws options there and then fills the combo again.
 */
#include "config/config_media.h"
#include "ids/dialogs.h"
#include "ui/framework/controls/CheckedNumberEdit.h"
#include "ui/framework/controls/IconRadioGroup.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/controls/lists.h"
#include "ui/test_sheet.h"

using namespace platform;
using Texts = std::vector<std::string>;

namespace {

// Only D has a custom command, which makes it the tray left out when command trays are skipped.
const FeatureMarkup kTrays = {"u:MediaInputTrayCheck",
                              "ID='MediaInputTrayCheck'",
                              {{"A"}, {"B"}, {"C"}, {"D", "", "<q:CustomCommand value='(d) tray'/>"}, {"E"}}};

struct Controls : testing::Test {
    // Disables the options in the model and leaves the controls alone, so the effect shows at the
    // next fill.
    void withdraw(const WCHAR* feature, std::initializer_list<const WCHAR*> options) {
        for (const WCHAR* option : options)
            ModelDisableOption(ModelFindFeature(page.config().model, feature), option);
    }

    std::vector<LONG> itemData() const {
        std::vector<LONG> data;
        for (int index = 0; index < combo.count(); ++index)
            data.push_back(combo.itemData(index));
        return data;
    }

    // The order of these members matters: the printer must exist before the sheet, the sheet must
    // be open before its page is taken, and the page is needed for combo and list. They are
    // destroyed in reverse.
    SettingsPrinter press{withTestPages({.features = {kTrays}})};
    TestSheet sheet;
    User& user = sheet.open();
    const Dialog page = sheet.page();
    const ItemList combo = page.comboBox(IDC_TEST_COMBO);
    const ItemList list = page.listBox(IDC_TEST_LIST);
};

}  // namespace

TEST_F(Controls, ThatAreMissingAreHarmless) {
    user.focus(IDC_TEST_EDIT);
    // Covers both a missing control on an existing page and a dialog without a window.
    for (const Dialog dialog : {page, Dialog()}) {
        constexpr int kMissing = 4711;
        dialog.setText(kMissing, IDS_OK);
        dialog[kMissing].offer();
        dialog[kMissing].focus();
        PageFillInputTrayCombo(dialog, kMissing, kMissing);
        UiCycleComboSelection(dialog, kMissing);
        EXPECT_EQ(utf8(dialog[kMissing].text() + dialog.comboBox(kMissing).selectedText()), "");
        EXPECT_EQ(dialog.listBox(kMissing).findText(TEXT("a")), ItemList::kNone);
        EXPECT_TRUE(dialog.listView(kMissing).selectedRows().empty());
        EXPECT_FALSE(dialog[kMissing].contains({0, 0}) || UiInvalidateControl(dialog, kMissing));
    }
    // Focusing a missing control must not take the focus from the one that has it.
    EXPECT_TRUE(user.focused(IDC_TEST_EDIT));
    // -2 tells a missing window from -1, the answer when nothing is selected or found.
    EXPECT_EQ(UiGetComboSelectedData(nullptr, IDC_TEST_COMBO), -2);
    EXPECT_EQ(UiSelectListItemByData(nullptr, IDC_TEST_LIST, 1), -2);
}

TEST_F(Controls, ItemsAreFoundByDataAndText) {
    for (const ItemList& items : {combo, list}) {
        items.add(TEXT("Plain heavy"), 7);
        items.add(TEXT("Plain"), -1);
        items.insert(0, TEXT("Card"), 9);
        // -1 means no selection here, yet it is also the data of Plain. That is why the text is
        // checked after selecting it.
        EXPECT_EQ(items.selectedData(), -1);
        // Card was inserted at the top, so Plain heavy is at 1 and Plain at 2.
        EXPECT_EQ(items.selectData(-1), 2);
        EXPECT_EQ(utf8(items.selectedText()), "Plain");
        // A value that no row has gives -1 and moves the selection to the first row, here Card
        // with 9.
        EXPECT_EQ(items.selectData(8), -1);
        EXPECT_EQ(items.selectedData(), 9);
        // The whole text has to match, which passes over Plain heavy; the search by prefix stops
        // there. Both ignore case.
        EXPECT_EQ(items.findText(TEXT("PLAIN")), 2);
        EXPECT_EQ(items.findPrefix(TEXT("PLAIN")), 1);
    }
    EXPECT_EQ(UiFindListItemByPrefix(page, TEXT("Plain"), IDC_TEST_LIST, true), 1);
    // 0 also stands for no match: row 0 is Card, which does not begin with plain. The selection
    // stays on row 1, whose data is 7.
    EXPECT_EQ(UiFindListItemByPrefix(page, TEXT("plain"), IDC_TEST_LIST, false), 0);
    EXPECT_EQ(UiGetListSelectedData(page, IDC_TEST_LIST), 7);
    EXPECT_EQ(UiFindListItemByPrefix(page, {}, IDC_TEST_LIST, true), 0);
    EXPECT_EQ(list.selection(), 0);
}

TEST_F(Controls, ACombosTableIsFiltered) {
    // A row is listed if its mask shares a bit with the filter. 0x6 and 0x3 share 0x2, so OK
    // appears. A kAlways row appears even for filter 0, and a row with mask 0 needs kAlways as the
    // filter.
    constexpr ComboRow table[] = {{kAlways, IDS_OPTION_COLOR, 1}, {0x3, IDS_OK, 2}, {0, IDS_CANCEL, 3}};
    const std::pair<DWORD, std::vector<LONG>> rows[] = {{0, {1}}, {0x6, {1, 2}}, {kAlways, {1, 2, 3}}};
    for (const auto& [filter, listed] : rows) {
        UiFillComboFromTable(page, IDC_TEST_COMBO, table, filter);
        EXPECT_EQ(itemData(), listed);
    }
    EXPECT_EQ(user.items(IDC_TEST_COMBO), (Texts{"Color", "OK", "Cancel"}));

    combo.select(2);
    const RECT picture = page[IDC_PREVIEW].bounds();
    // One pixel to the right of the picture is outside and changes nothing, but its right and
    // bottom edges still count as inside. From the last row the selection wraps to the first.
    UiCycleComboOnClick(page, MAKELPARAM(picture.right + 1, picture.top), IDC_TEST_COMBO, IDC_PREVIEW);
    EXPECT_EQ(combo.selection(), 2);
    UiCycleComboOnClick(page, MAKELPARAM(picture.right, picture.bottom), IDC_TEST_COMBO, IDC_PREVIEW);
    EXPECT_EQ(combo.selection(), 0);
    // A disabled combo must not be changed by a click on its picture either.
    combo.enable(false);
    UiCycleComboSelection(page, IDC_TEST_COMBO);
    EXPECT_EQ(combo.selection(), 0);
}

TEST_F(Controls, TraysAreNumberedAsTheyAreListed) {
    PageFillInputTrayCombo(page, IDC_TEST_COMBO, 0);
    EXPECT_EQ(itemData(), (std::vector<LONG>{1024, 1025, 257, 258, 259}));
    withdraw(features::inputTray, {TEXT("A"), TEXT("C")});
    PageFillInputTrayCombo(page, IDC_TEST_COMBO, 0, CommandTrays::skipped);
    // B and E are left. E had 259 in the full list and now has 257, so the data identifies a tray
    // only together with the list it was filled in.
    EXPECT_EQ(itemData(), (std::vector<LONG>{1025, 257}));
    combo.select(1);
    // The selected row is translated back to E's position in the configuration, 4. D, at position
    // 3, is not listed and has no data to return.
    EXPECT_EQ(PageGetSelectedTray(page, IDC_TEST_COMBO), 4);
    EXPECT_EQ(PageGetTrayItemData(page, IDC_TEST_COMBO, 3), -1);
}

TEST_F(Controls, OptionsAreOfferedOnlyWhenThereIsAChoice) {
    // Fills the combo anew and checks that its label is shown and enabled together with it.
    const auto look = [&] {
        PageFillResolutionCombo(page, IDC_TEST_COMBO, IDC_TEST_COMBO_LABEL);
        EXPECT_EQ(user.visible(IDC_TEST_COMBO), user.visible(IDC_TEST_COMBO_LABEL));
        EXPECT_EQ(combo.isEnabled(), page[IDC_TEST_COMBO_LABEL].isEnabled());
        return std::pair(user.visible(IDC_TEST_COMBO), combo.isEnabled());
    };
    withdraw(features::resolution, {TEXT("R600")});
    // Two options left make a choice. One is shown but cannot be changed, and with none the combo
    // and its label are hidden.
    EXPECT_EQ(look(), std::pair(true, true));
    EXPECT_EQ(itemData(), (std::vector<LONG>{1, 2}));
    EXPECT_EQ(page[IDC_TEST_COMBO_LABEL].text(), page.string(IDC_TEST_COMBO_LABEL) + TEXT(":"));
    withdraw(features::resolution, {TEXT("R1200")});
    EXPECT_EQ(look(), std::pair(true, false));
    withdraw(features::resolution, {TEXT("R1200x600")});
    EXPECT_EQ(look(), std::pair(false, false));
}

TEST_F(Controls, AListViewHasRowsOfCells) {
    const ListView table = page.listView(IDC_TEST_TABLE);
    table.setColumns({{TEXT("Old"), 10}});
    // Setting columns again replaces the earlier ones, so Old is gone below.
    table.setColumns({{TEXT("Pages"), 60}, {TEXT("Medium"), table.width() - 60}});
    // Long enough to show that cell() returns the full text and does not cut it off.
    const WideText longName(700, 'm');
    table.addRow({TEXT("1"), TEXT("Tabs")});
    table.addRow({TEXT("2..4"), longName});
    table.addRow({TEXT("9"), TEXT("Blue")});
    EXPECT_EQ(user.columns(IDC_TEST_TABLE), (Texts{"Pages", "Medium"}));
    EXPECT_EQ(table.cell(1, 1), longName);
    user.choose(IDC_TEST_TABLE, "9").chooseAlso(IDC_TEST_TABLE, "1");
    // The rows come in list order, although 9 was chosen before 1.
    EXPECT_EQ(table.selectedRows(), (std::vector{0, 2}));
    table.removeRow(1);
    EXPECT_EQ(user.items(IDC_TEST_TABLE), (Texts{"1 | Tabs", "9 | Blue"}));
}

TEST_F(Controls, AControlIsPlacedByOthers) {
    const RECT list = page[IDC_TEST_LIST].bounds(), logo = page[IDC_LOGO].bounds();
    const Control moved = page[IDC_TEST_CHECK];
    // Hidden first, so that the later check shows that placing a control also makes it visible.
    moved.show(false);
    // The list gives the horizontal position and the logo the vertical one. kSameTop aligns the
    // tops, while a number such as the 3 below is a distance from the logo's bottom edge.
    UiPlaceControlRelative(page, IDC_TEST_CHECK, IDC_TEST_LIST, IDC_LOGO, 5, kSameTop, Edge::right);
    EXPECT_EQ(std::pair(moved.bounds().left, moved.bounds().top), std::pair(list.right + 5, logo.top));
    EXPECT_TRUE(user.visible(IDC_TEST_CHECK));
    UiPlaceControlRelative(page, IDC_TEST_CHECK, IDC_TEST_LIST, IDC_LOGO, -2, 3, Edge::left);
    EXPECT_EQ(std::pair(moved.bounds().left, moved.bounds().top), std::pair(list.left - 2, logo.bottom + 3));
}

TEST_F(Controls, NumbersHaveTheUsersDecimalMark) {
    // Two decimals are kept, so -0.254 becomes -0.25.
    UiSetFloatText(page, IDC_TEST_EDIT, -0.254f);
    EXPECT_EQ(user.text(IDC_TEST_EDIT), "-0.25");
    EXPECT_FALSE(UiLocaleUsesDecimalComma());
    press.machine.setLanguage(MAKELANGID(7, 1));
    UiSetFloatText(page, IDC_TEST_EDIT, 2.5f);
    // A value that is not finite leaves the field alone, so 2,50 from the line before is still
    // there.
    UiSetFloatText(page, IDC_TEST_EDIT, std::numeric_limits<float>::infinity());
    EXPECT_EQ(user.text(IDC_TEST_EDIT), "2,50");
    EXPECT_TRUE(UiLocaleUsesDecimalComma());
}

TEST_F(Controls, AnIconGroupPressesOneButtonAndNamesIt) {
    constexpr IconChoice choices[] = {{IDC_TEST_ICON_A, IDS_OPTION_COLOR, IDI_TEST_ON, IDI_TEST_OFF},
                                      {IDC_TEST_ICON_B, IDS_PREVIEW_BOOKLET, IDI_TEST_ON, 4711}};
    const auto look = [&](int id) { return std::pair(user.checked(id), user.icon(id)); };
    IconRadioGroup group;
    UiIconRadioGroupInit(group, page, IDC_TEST_ICON_LABEL, IDS_PAGE_JOB, choices);
    EXPECT_EQ(UiIconRadioGroupGetSelected(group), 0);

    EXPECT_EQ(UiIconRadioGroupSelect(group, IDC_TEST_ICON_B), 0);
    EXPECT_EQ(look(IDC_TEST_ICON_A), std::pair(false, IDI_TEST_OFF));
    EXPECT_EQ(look(IDC_TEST_ICON_B), std::pair(true, IDI_TEST_ON));
    EXPECT_EQ(user.text(IDC_TEST_ICON_LABEL), "Job: Booklet");
    EXPECT_EQ(UiIconRadioGroupGetSelected(group), IDC_TEST_ICON_B);

    group.labelStringId = 0;
    // Without a caption the result is -1 and the label keeps its old text, but the press itself is
    // not undone: Color is checked, and the other button is released without an icon.
    EXPECT_EQ(UiIconRadioGroupSelect(group, IDC_TEST_ICON_A), -1);
    EXPECT_EQ(look(IDC_TEST_ICON_B), std::pair(false, 0));
    EXPECT_EQ(user.text(IDC_TEST_ICON_LABEL), "Job: Booklet");
    EXPECT_TRUE(user.checked("Color"));

    // An unknown button fails and also leaves the group with none selected.
    EXPECT_EQ(UiIconRadioGroupSelect(group, 4711), -1);
    EXPECT_EQ(UiIconRadioGroupGetSelected(group), 0);
    // Adds the same button until the group refuses, which it does once it holds ten.
    while (UiIconRadioGroupAddButton(group, choices[0]) == 0) {
    }
    EXPECT_EQ(group.buttons.size(), 10u);
}

TEST_F(Controls, ACheckedNumberStaysInItsRangeWhileItCounts) {
    CheckedNumberEdit edit(page, IDC_TEST_CHECK, 0, IDC_TEST_EDIT, IDC_TEST_SPIN);
    // The box is not checked yet, so 0 is accepted although it lies below the range.
    CheckedNumberEditSetValue(edit, 0);
    EXPECT_EQ(user.text(IDC_TEST_EDIT), "0");
    EXPECT_FALSE(user.enabled(IDC_TEST_EDIT) || user.enabled(IDC_TEST_SPIN));

    user.check("Watched");
    // Values outside 1 to 32767 become 1 at both ends: 32768 is not cut to the maximum.
    for (const auto& [typed, kept] : {std::pair(0u, 1u), {32768, 1}, {32767, 32767}, {40, 40}}) {
        CheckedNumberEditSetValue(edit, typed);
        EXPECT_EQ(CheckedNumberEditGetValue(edit), kept);
    }
    // The 40 from the last round is now too large and goes back to 1, not to 39.
    CheckedNumberEditSetMaximum(edit, 39);
    EXPECT_EQ(user.text(IDC_TEST_EDIT), "1");
    EXPECT_TRUE(user.enabled(IDC_TEST_SPIN));
}
