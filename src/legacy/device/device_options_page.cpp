#include "legacy/device/device_options_page.h"

#include "config/config_language.h"
#include "config/config_options.h"
#include "driver/devmode/devmode_fields.h"
#include "driver/install/directory_service.h"
#include "ids/device_options_page.h"
#include "ids/dialogs.h"
#include "ids/help.h"
#include "legacy/common/help_icons.h"
#include "ui/framework/messages.h"
#include "ui/framework/routing.h"
#include "ui/framework/sheet_pages.h"
#include "ui/pages/previews/preview_panel.h"

namespace {

constexpr int kHelpIcons[] = {IDC_DEVICE_CANNOT_INSTALL};

struct EquipmentState {
    bool edited = false;  // since the page was last applied
};

// Of equipment that could not be read the page knows only the factory's, and must not store that.
bool MayChangePrinter(Dialog page) { return !page.sheet().accessDenied && !page.config().unread.equipment; }

// Installable options

ItemList Options(Dialog page) {
    return page.listBox(MayChangePrinter(page) ? IDC_DEVICE_OPTIONS : IDC_DEVICE_FIXED_OPTIONS);
}

void EnableButtons(Dialog page) {
    const LONG option = Options(page).selectedData();
    const bool isEditable = option >= 0 && MayChangePrinter(page) && !page.sheet().noPermission;
    const bool isInstalled = ConfigIsInstallableOptionInstalled(page.config(), option);
    const bool isAttachable = ConfigIsInstallableOptionAttachable(page.config(), option);
    page[IDC_DEVICE_UNINSTALL].enable(isEditable && isInstalled);
    page[IDC_DEVICE_INSTALL].enable(isEditable && !isInstalled && isAttachable);
    page[IDC_DEVICE_CANNOT_INSTALL].offer(isEditable && !isInstalled && !isAttachable);
}

void DeviceOptionsPageFillOptions(Dialog page) {
    constexpr int kTabStops[] = {80, 85};
    const PrinterConfiguration& configuration = page.config();
    const ItemList list = Options(page);
    const LONG selected = list.selectedData();
    const LRESULT topRow = list.send(LB_GETTOPINDEX);
    list.clear();
    list.send(LB_SETTABSTOPS, std::size(kTabStops), reinterpret_cast<LPARAM>(kTabStops));
    for (LONG option = 0; option < ConfigGetInstallableOptionCount(configuration); ++option) {
        const bool isInstalled = ConfigIsInstallableOptionInstalled(configuration, option);
        list.add(ConfigGetInstallableOptionDisplayName(configuration, option) + TEXT("\t") +
                     page.plainString(isInstalled ? IDS_DEVICE_INSTALLED : IDS_DEVICE_NOT_INSTALLED),
                 option);
    }
    list.select(list.findData(selected));
    list.send(LB_SETTOPINDEX, topRow);
    EnableButtons(page);
}

void InitOptions(Dialog page) {
    page.setOwnTexts({IDC_DEVICE_EQUIPMENT_GROUP, IDC_DEVICE_INSTALL, IDC_DEVICE_UNINSTALL});
    page.setLabels({{IDC_DEVICE_OPTIONS_LABEL, IDC_DEVICE_OPTIONS_LABEL},
                    {IDC_DEVICE_FIXED_OPTIONS_LABEL, IDC_DEVICE_OPTIONS_LABEL}});
    page.offer({IDC_DEVICE_OPTIONS_LABEL, IDC_DEVICE_OPTIONS, IDC_DEVICE_INSTALL, IDC_DEVICE_UNINSTALL},
               MayChangePrinter(page));
    page.offer({IDC_DEVICE_FIXED_OPTIONS_LABEL, IDC_DEVICE_FIXED_OPTIONS}, !MayChangePrinter(page));
    DeviceOptionsPageFillOptions(page);
}

// The equipment decides which features there are. The button that was pressed ends up disabled.
void ChangeEquipment(Dialog page, void (*change)(PrinterConfiguration&, LONG option)) {
    const LONG option = Options(page).selectedData();
    if (option < 0) return;
    change(page.config(), option);
    page.state<EquipmentState>().edited = true;
    Options(page).focus();
    DeviceOptionsPageFillOptions(page);
    DeviceOptionsPageFillFeatures(page);
}

void DeviceOptionsPageInstall(Dialog page) { ChangeEquipment(page, ConfigInstallOption); }
void DeviceOptionsPageUninstall(Dialog page) { ChangeEquipment(page, ConfigUninstallOption); }

// Memory

ItemList Memory(Dialog page) { return page.comboBox(IDC_DEVICE_MEMORY); }

void InitMemory(Dialog page) {
    const PrinterConfiguration& configuration = page.config();
    const LONG count = ConfigGetRamOptionCount(configuration);
    page.setLabels(
        {{IDC_DEVICE_MEMORY_LABEL, IDC_DEVICE_MEMORY_LABEL}, {IDC_DEVICE_FIXED_MEMORY_LABEL, IDC_DEVICE_MEMORY_LABEL}});
    page.offer({IDC_DEVICE_MEMORY_LABEL, IDC_DEVICE_MEMORY}, count > 0 && MayChangePrinter(page));
    page.offer({IDC_DEVICE_FIXED_MEMORY_LABEL, IDC_DEVICE_FIXED_MEMORY}, count > 0 && !MayChangePrinter(page));
    if (count == 0) return;
    if (!MayChangePrinter(page))
        return page[IDC_DEVICE_FIXED_MEMORY].setText(ConfigGetSelectedRamDisplayName(configuration));

    Memory(page).clear();
    for (LONG option = 0; option < count; ++option)
        if (!ConfigIsRamOptionDisabled(configuration, option))
            Memory(page).add(ConfigGetRamOptionDisplayName(configuration, option), option);
    Memory(page).selectData(ConfigGetSelectedRamOption(configuration));
    page[IDC_DEVICE_MEMORY_LABEL].enable(count > 1);
    Memory(page).enable(count > 1 && !page.sheet().noPermission);
}

bool IsMemoryChanged(Dialog page) {
    return Memory(page).count() > 0 && Memory(page).selectedData() != ConfigGetSelectedRamOption(page.config());
}

// Applying

void DeviceOptionsPageUpdateChanged(Dialog page) {
    const bool isPrinterChanged =
        MayChangePrinter(page) && (ConfigInstallableOptionsChanged(page.config()) || IsMemoryChanged(page));
    page.setChanged(GenericFeaturesChanged(page.sheet()) || isPrinterChanged);
}

void FitSettingsToEquipment(const SheetContext& sheet) {
    auto& [pub, priv] = *sheet.devmode;
    const bool canDuplex = ConfigSupportsDuplex(*sheet.config);
    SetFlag(pub.dmFields, DM_DUPLEX, canDuplex);
    if (!canDuplex) {
        pub.dmDuplex = DMDUP_SIMPLEX;
        priv.sBookletPrint = 0;
    }
    const PageSlot& media = sheet.slot(Slot::media);
    const bool mediaPageWillChoose = media.hwnd && media.changed;
    if (pub.dmDuplex == 0 && !mediaPageWillChoose) pub.dmDuplex = DMDUP_SIMPLEX;
    SetCollationVariable(priv, *sheet.config);
}

void StoreEquipment(Dialog page) {
    PrinterConfiguration& configuration = page.config();
    const bool wasEdited = std::exchange(page.state<EquipmentState>().edited, false) || IsMemoryChanged(page);
    if (ConfigGetRamOptionCount(configuration) > 0) ConfigSelectRamOption(configuration, Memory(page).selectedData());
    FitSettingsToEquipment(page.sheet());
    const bool isSaved = PublishDsDriverOptions(configuration, false);
    if (wasEdited && !isSaved) UiShowErrorMessage(page, configuration, IDS_PAGE_DEVICE_OPTIONS, IDS_DEVICE_NOT_SAVED);
}

void DeviceOptionsPageApply(Dialog page) {
    if (!page.isChanged()) return;
    if (MayChangePrinter(page)) StoreEquipment(page);
    SheetApplyPage(page.sheet(), Slot::deviceOptions);
}

void OnCommand(Dialog page, WPARAM command) {
    switch (command) {
        case MAKEWPARAM(IDC_DEVICE_OPTIONS, LBN_SELCHANGE):
            return EnableButtons(page);
        case MAKEWPARAM(IDC_DEVICE_INSTALL, BN_CLICKED):
            return DeviceOptionsPageInstall(page);
        case MAKEWPARAM(IDC_DEVICE_UNINSTALL, BN_CLICKED):
            return DeviceOptionsPageUninstall(page);
        case MAKEWPARAM(IDC_DEVICE_FIXED_OPTIONS, LBN_SETFOCUS):
        case MAKEWPARAM(IDC_DEVICE_FIXED_OPTIONS, LBN_SELCHANGE):
        case MAKEWPARAM(IDC_DEVICE_FIXED_MEMORY, EN_SETFOCUS):
            return page[IDC_ABOUT].focus();
        default:
            return GenericFeaturesCommand(page, command);
    }
}

}  // namespace

void DeviceOptionsPageInit(Dialog page) {
    HideHelpIcons(page, kHelpIcons);
    InitOptions(page);
    InitMemory(page);
    GenericFeaturesInit(page);
}

void DeviceOptionsPageOnCommand(Dialog page, WPARAM wParam, LPARAM) {
    OnCommand(page, wParam);
    DeviceOptionsPageUpdateChanged(page);
}

INT_PTR CALLBACK DeviceOptionsPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr PageRouting routing = {.slot = Slot::deviceOptions,
                                            .helpTopic = IDH_OPTIONS_PAGE,
                                            .checksConstraints = true,
                                            .onApply = DeviceOptionsPageApply,
                                            .onPaint = PageOnPaint,
                                            .helpIcons = kHelpIcons};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
