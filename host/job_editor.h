// The user's side of a job: sets it through the settings controller and saves it, as the pages of a sheet do. The
// controller is this program's own. The driver's module learns of the job through the saved file alone.
//
//     JobEditor(printer, settings).set(Setting::copies, 50).useMedium({9, 12}, u"Blue").saveForPrinter();
#pragma once

#include <stdexcept>
#include <string>

#include "config/config_language.h"
#include "config/config_texts.h"
#include "controller/facade/job_settings.h"
#include "controller/facade/media_catalogue.h"
#include "controller/facade/page_exceptions.h"
#include "controller/facade/settings_controller.h"
#include "controller/facade/settings_files.h"
#include "controller/facade/working_folders.h"
#include "driver/devmode/devmode_modes.h"
#include "text/utf8.h"
#include "ui/framework/context/sheet_context.h"

class JobEditor {
  public:
    JobEditor(HANDLE printer, DriverDevmode& settings) {
        const SharedConfiguration configuration = OwnedConfiguration(ConfigCreate(printer, ConfigModeSheets));
        if (configuration) _sheet.reset(SheetCreateContext(configuration, settings));
        if (_sheet) UiCreateController(printer, PRIMARYLANGID(GetUserDefaultLangID()), _isPcl());
        if (!UiHasController()) throw std::runtime_error("the printer's job settings cannot be edited");
    }
    ~JobEditor() { UiDeleteController(); }
    JobEditor(const JobEditor&) = delete;
    JobEditor& operator=(const JobEditor&) = delete;

    // A conflict is thrown with its message.
    JobEditor& set(DWORD setting, DWORD value, WideView text = {}) {
        if (const LONG conflict = UiSetFeature(setting, value, text))
            throw std::runtime_error(platform::utf8(ConfigLoadString(*_sheet->config, conflict)));
        if (setting == Setting::copies) _sheet->devmode->pub.dmCopies = DevmodeCopies(static_cast<LONG>(value));
        return *this;
    }
    JobEditor& choose(DWORD setting, WideView medium) { return set(setting, _indexOf(medium), medium); }

    // Page exceptions. Their sheets are punched when the job's are.
    JobEditor& useMedium(PageSpan pages, WideView medium) {
        return _addSheets(pages, PageFeature::medium, kMediumText, medium, 0);
    }
    JobEditor& insertBefore(LONG page, WideView medium) {
        return _addSheets({page, page}, PageFeature::insertBefore, PageFeature::insertBefore, medium, kUnset);
    }
    JobEditor& useSides(PageSpan pages, DWORD sides) {
        UiSetPageRangeFeatureSimple(pages, PageFeature::plex, sides);
        return *this;
    }
    JobEditor& shift(PageSpan pages, float x, float y) {  // points
        UiSetShiftOnSpans({&pages, 1}, {.offsets = {x, y, x, y}});
        return *this;
    }

    // For all jobs of the printer from now on.
    void saveForPrinter() {
        const PrinterFolders folders = UiMakePrinterFolders(_sheet->hPrinter).value();
        _save(PrinterSettingsFilePath(folders, _isPcl()).own, SavedFor::allDocuments);
        if (!folders.shared.empty())
            UiCopyDataFile(folders.shared, folders.working, SettingsFileName(_isPcl()), {.overwrite = true});
    }
    // For the jobs that are printed with these settings, which get the ticket's name.
    void saveAsTicket(WideView name) {
        SetFieldText(_sheet->devmode->priv.extension.zuTicketLocation, name);
        _save(TemporaryFilePath(name), SavedFor::oneDocument);
    }

  private:
    bool _isPcl() const { return !ConfigIsPostScriptOutput(*_sheet->config); }

    static LONG _indexOf(WideView medium) {
        for (LONG index = 0; index < UiGetMediaCount(); ++index)
            if (UiGetMediaName(index) == medium) return index;
        throw std::runtime_error("there is no medium \"" + platform::utf8(medium) + "\"");
    }

    JobEditor& _addSheets(PageSpan pages, DWORD feature, DWORD textId, WideView medium, DWORD value) {
        _indexOf(medium);
        UiSetPageRangeFeatureText(pages, textId, medium, feature, value);
        UiSetPageRangeFeatureSimple(pages, feature, value);
        UiSetPageRangeItem(UiFindPageRangeWithItem(pages, feature), PageFeature::punch, UiGetPunchValue());
        return *this;
    }

    static void _save(const WideText& path, SavedFor documents) {
        if (!UiSaveSettingsFile(path, documents)) throw std::runtime_error("cannot write " + platform::utf8(path));
    }

    OwnedSheetContext _sheet;
};
