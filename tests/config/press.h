// A small press for tests, with units to install: a sheet feeder, which adds a tray and A3, a duplex unit and a disk.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "config/configuration.h"
#include "config/store/printer_access.h"
#include "testing/machine.h"
#include "xml/namespaces.h"

// Builds the XML text of the press. The language becomes an attribute value and the header is
// inserted as it stands inside the Header element, neither of them escaped, so a caller must pass
// text that keeps the document well-formed. Some records are declared among the features but
// referred to by no unit, such as the RAM record Middle and the size A4Trimmed, so a test can tell
// what is declared from what a unit offers.
inline std::string pressDescription(const std::string& language = "application/postscript",
                                    const std::string& header = "") {
    // Both namespaces come from the program's own constants, so the prefixes u and q stay bound to
    // the names used there. Three options hang on a connector of the base unit: Feeder on Side,
    // Duplex on Path and Disk on Board. Server has no connector but names Disk and Duplex as
    // corequisites. Disk's StringID has no entry among the strings, and two strings, such as
    // QIR_STR_A4, are localized as their own keyword, which covers the lookups that find no plain
    // text.
    return "<u:DeviceCapabilities xmlns:u='" + platform::utf8(uri::upd) + "' xmlns:q='" +
           platform::utf8(uri::privateUpd) + R"('>
<u:FileInfo FileVersion="7.1"/>
<u:PrintCapabilities>
  <u:Header>
    <u:PageDescriptionLanguage PDLMajorLevel=")" +
           language + R"(" PDLMinorLevel="3"/>)" + header + R"(
  </u:Header>
  <u:Features>
    <u:RAM ID="RAM" DefaultSetting="Small">
      <u:RAMRecord ID="Small" ClassifyingID="memory_64MB" AvailableMemory="memory_40MB"/>
      <u:RAMRecord ID="Middle" ClassifyingID="memory_128MB" AvailableMemory="memory_100MB"/>
      <u:RAMRecord ID="Large" ClassifyingID="memory_256MB" AvailableMemory="memory_220MB" StringID="LargeMemory"/>
    </u:RAM>
    <u:MediaSize ID="MediaSize" DefaultSetting="A4">
      <u:CustomMediaSizeRecord ID="A4Trimmed" ClassifyingID="press_a4-trimmed_200x290mm" DefaultMediaSize="A4"/>
      <u:MediaSizeRecord ID="A4" ClassifyingID="iso_a4_210x297mm" StringID="QIR_STR_A4"
        HardwareMargins="margins_left-4.2_top-4.3_right-4.4_bottom-4.5mm"
        HardwareMarginsLandscape="margins_left-4.3_top-4.4_right-4.5_bottom-4.2mm"/>
      <u:MediaSizeRecord ID="Letter" ClassifyingID="na_letter_8.5x11in" StringID="Letter"/>
      <u:MediaSizeRecord ID="A3" ClassifyingID="iso_a3_297x420mm" StringID="A3"/>
      <u:MediaSizeRecord ID="Banner" ClassifyingID="press_banner_210.04x900mm" StringID="Banner">
        <u:Parameter ID="Size" Value="35"/>
      </u:MediaSizeRecord>
      <u:MediaSizeRecord ID="Custom" ClassifyingID="custom" StringID="Custom"
        HardwareMargins="margins_left-9.0_top-9.0_right-9.0_bottom-9.0mm"/>
    </u:MediaSize>
    <u:MediaInputTrayCheck ID="MediaInputTrayCheck" DefaultSetting="Tray1">
      <u:MediaInputTrayCheckRecord ID="Tray1" ClassifyingID="top"/>
      <u:MediaInputTrayCheckRecord ID="Bypass" ClassifyingID="manual"
        CustomSizeMinimumSize="min_100x148mm" CustomSizeMaximumSize="max_330x660mm"/>
      <u:MediaInputTrayCheckRecord ID="Feeder" ClassifyingID="large-capacity"/>
    </u:MediaInputTrayCheck>
    <u:Color ID="Color" DefaultSetting="Gray">
      <u:ColorRecord ID="Gray"><u:RGBColor/></u:ColorRecord>
      <u:ColorRecord ID="Full"><u:RGBColor/><u:RGBColor/><u:RGBColor/></u:ColorRecord>
    </u:Color>
    <u:Sides ID="Sides" DefaultSetting="One">
      <u:SidesRecord ID="One" ClassifyingID="OneSided"/>
      <u:SidesRecord ID="Two" ClassifyingID="TwoSidedLongEdge"/>
    </u:Sides>
    <q:ManualDuplex ID="ManualDuplex" DefaultSetting="One" BackRotate="true" ManualBackSource="Bypass">
      <q:ManualDuplexRecord ID="One" ClassifyingID="OneSided"/>
      <q:ManualDuplexRecord ID="Two" ClassifyingID="TwoSidedLongEdge"/>
    </q:ManualDuplex>
    <u:Collation ID="Collation">
      <u:CollationRecord ID="Off" ClassifyingID="Uncollated"><q:PJLCommand value="@PJL SET QTY=1"/></u:CollationRecord>
      <u:CollationRecord ID="On" ClassifyingID="Collated"><q:PJLCommand value="@PJL SET COPIES=1"/></u:CollationRecord>
    </u:Collation>
    <q:DeviceCollation ID="DeviceCollation" PJLVariable="QTY">
      <q:DeviceCollationRecord ID="On" ClassifyingID="Collated"><q:PJLCommand value="@PJL SET SORT=ON"/>
        <q:PJLCommand value="@PJL SET BIN=1"/></q:DeviceCollationRecord>
    </q:DeviceCollation>
  </u:Features>
  <u:BaseUnit>
    <u:ConnectorForChildUnit ID="Side"/><u:ConnectorForChildUnit ID="Board"/><u:ConnectorForChildUnit ID="Path"/>
    <u:FeatureReference ID="RAM"><u:FeatureRecordReference ID="Small"/>
      <u:FeatureRecordReference ID="Large"/></u:FeatureReference>
    <u:FeatureReference ID="MediaSize"><u:FeatureRecordReference ID="A4"/><u:FeatureRecordReference ID="Letter"/>
      <u:FeatureRecordReference ID="Banner"/><u:FeatureRecordReference ID="Custom"/></u:FeatureReference>
    <u:FeatureReference ID="MediaInputTrayCheck"><u:FeatureRecordReference ID="Tray1"/>
      <u:FeatureRecordReference ID="Bypass"/></u:FeatureReference>
    <u:FeatureReference ID="ManualDuplex"><u:FeatureRecordReference ID="Two"/></u:FeatureReference>
  </u:BaseUnit>
  <u:InstallableOption ID="Feeder" StringID="FeederUnit">
    <u:Connectors><u:ConnectorAtParentUnit ConnectorIDRef="Side"/></u:Connectors>
    <u:WindowsInput InputBins="Bin3"/>
    <u:FeatureReference ID="MediaSize"><u:FeatureRecordReference ID="A3"/></u:FeatureReference>
    <u:FeatureReference ID="MediaInputTrayCheck"><u:FeatureRecordReference ID="Feeder"/></u:FeatureReference>
  </u:InstallableOption>
  <u:InstallableOption ID="Duplex" StringID="QIR_STR_DUPLEX_UNIT">
    <u:Connectors><u:ConnectorAtParentUnit ConnectorIDRef="Path"/></u:Connectors>
    <u:WindowsDuplex/>
    <u:FeatureReference ID="Sides"><u:FeatureRecordReference ID="One"/>
      <u:FeatureRecordReference ID="Two"/></u:FeatureReference>
  </u:InstallableOption>
  <u:InstallableOption ID="Disk" StringID="NotAmongTheStrings">
    <u:Connectors><u:ConnectorAtParentUnit ConnectorIDRef="Board"/></u:Connectors>
    <u:WindowsDisk/>
    <u:FeatureReference ID="DeviceCollation"><u:FeatureRecordReference ID="On"/></u:FeatureReference>
  </u:InstallableOption>
  <u:InstallableOption ID="Server" StringID="ServerUnit">
    <u:Corequisite InstallableOptionIDRef="Disk"/><u:Corequisite InstallableOptionIDRef="Duplex"/>
  </u:InstallableOption>
  <u:UserInterfaceStrings><u:DefaultLocale>
    <u:DefaultLocaleElement StringID="QIR_STR_A4" LocalizedString="QIR_STR_A4"/>
    <u:DefaultLocaleElement StringID="QIR_STR_DUPLEX_UNIT" LocalizedString="QIR_STR_DUPLEX_UNIT"/>
    <u:DefaultLocaleElement StringID="Letter" LocalizedString="US Letter"/>
    <u:DefaultLocaleElement StringID="A3" LocalizedString="Spread"/>
    <u:DefaultLocaleElement StringID="Banner" LocalizedString="Shelf banner"/>
    <u:DefaultLocaleElement StringID="Custom" LocalizedString="Own size"/>
    <u:DefaultLocaleElement StringID="LargeMemory" LocalizedString="256 MB module"/>
    <u:DefaultLocaleElement StringID="FeederUnit" LocalizedString="Sheet feeder"/>
    <u:DefaultLocaleElement StringID="ServerUnit" LocalizedString="Job server"/>
  </u:DefaultLocale></u:UserInterfaceStrings>
</u:PrintCapabilities>
</u:DeviceCapabilities>)";
}

// The press installed on a computer of its own.
struct Press {
    // Declared before the handle, because members are destroyed in reverse order: the printer is
    // closed while its machine still exists.
    platform::Machine machine;
    PrinterHandle printer;

    // Each argument changes one part of the press: the values in its printer data, the text of its
    // description, and files of the driver beyond those of the sample. Without arguments the press
    // has the default description and no stored values.
    explicit Press(std::vector<platform::PrinterValue> data = {}, const std::string& description = pressDescription(),
                   const std::vector<platform::DriverFile>& moreFiles = {}) {
        // The sample supplies the rest of the driver, and its CFG.XML is then replaced by the
        // given description. The search result is used directly, so the sample has to contain a
        // file of exactly that name.
        platform::Printer model = platform::samplePrinter("QIR-900");
        *std::ranges::find(model.files, "CFG.XML", &platform::DriverFile::name) = {"CFG.XML", description};
        // The sample's INI files go before the extra files are added. In the other order, an INI
        // file that a test passes in would be removed as well.
        std::erase_if(model.files, [](const platform::DriverFile& file) { return file.name.ends_with(".INI"); });
        model.files.insert(model.files.end(), moreFiles.begin(), moreFiles.end());
        model.name = "Press 7";
        // This replaces the sample's values instead of adding to them, so a test starts with just
        // the values it names.
        model.data = std::move(data);
        // Installing comes after all changes to the model and before opening, since the printer is
        // looked up by the name set above.
        machine.install(model);
        printer = OpenPrinterByName(TEXT("Press 7"));
    }

    // Creates a new configuration at each call and hands it to an owner, so a test can change
    // printer data or files and then configure again to see the effect. The press must outlive the
    // call, because its open handle is used here.
    OwnedConfiguration configure(ConfigMode mode = ConfigModeCapabilities) const {
        return OwnedConfiguration(ConfigCreate(printer.get(), mode));
    }
    // Reads the stored value through the machine and not through the code under test, so a wrong
    // write cannot be hidden by an equally wrong read. The name must stay the one given in the
    // constructor.
    std::string data(std::string_view name) const { return machine.printerData("Press 7", name); }
};
