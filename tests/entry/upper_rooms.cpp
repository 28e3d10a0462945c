#include "entry/upper_rooms.h"

#include "joboutput/job_text.h"
#include "joboutput/render_parameters.h"
#include "testing/machine.h"
#include "ui/framework/facade/settings_controller.h"

using platform::utf8;

std::vector<std::string> asked;

void UiCreateController(const SheetContext&, DWORD language, bool isPcl) {
    asked.push_back("controller for language " + std::to_string(language) + (isPcl ? ", PCL" : ", PostScript"));
}
void UiLoadSettingsFile(const WideText& path, const WideText& otherwise) {
    asked.push_back("load " + utf8(path) + " or " + utf8(otherwise));
}
void UiPurgeStaleTicketFiles(DWORD minutes) { asked.push_back("purge " + std::to_string(minutes)); }
WorkingFolders UiMakeWorkingFolders(const WorkingFolderNames& names) {
    asked.push_back("folders " + utf8(names.company) + "/" + utf8(names.product) + "/" + utf8(names.share) +
                    (names.isShared ? ", shared" : ""));
    return {.user = {}, .working = TEXT("W:\\"), .shared = {}};
}

namespace {

bool write(std::string_view text, char* buffer, DWORD& size) {
    asked.emplace_back(text);
    const DWORD room = buffer ? size : 0;
    size = static_cast<DWORD>(text.size()) + 1;
    if (room < size) return false;
    buffer[text.copy(buffer, text.size())] = 0;
    return true;
}
RenderBlock build(std::string_view text, char* buffer, DWORD& size) {
    return write(text, buffer, size) ? RenderBlock::written : RenderBlock::tooLarge;
}

}  // namespace

bool JobWriteTicketText(char* buffer, DWORD& size, const WCHAR* jobName, DriverDevmode&, const SharedConfiguration&,
                        bool) {
    return write("ticket of " + utf8(jobName), buffer, size);
}
bool JobWritePsCopies(char* buffer, DWORD& size, const DriverDevmode& settings, const PrinterConfiguration&) {
    return write(std::to_string(settings.pub.dmCopies) + " copies", buffer, size);
}
bool JobWriteSheetCommand(char* buffer, DWORD& size, const DriverDevmode&, const PrinterConfiguration&) {
    return write("tray", buffer, size);
}
bool JobWriteEndPjl(char* buffer, DWORD& size, const DriverDevmode&, const PrinterConfiguration&) {
    return write("end", buffer, size);
}
RenderBlock JobBuildRenderParameters(char* buffer, DWORD& size, const WCHAR*, DriverDevmode&,
                                     const SharedConfiguration&) {
    return build("job=1", buffer, size);
}
RenderBlock JobBuildSheetRenderParameters(char* buffer, DWORD& size, const DriverDevmode&,
                                          const PrinterConfiguration&) {
    return build("sheet=1", buffer, size);
}
RenderBlock JobBuildEndRenderParameters(char*, DWORD&, const DriverDevmode&, const PrinterConfiguration&) {
    return RenderBlock::failed;
}
