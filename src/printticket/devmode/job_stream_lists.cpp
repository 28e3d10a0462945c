/*
 * Builds the lists of text that a ticket carries for the job stream. ListJobStream picks by
 * output: image output gets render parameters for start, sheet and end, other output gets colour
 * commands cut from the model's command table and PJL from the settings. The small helpers above
 * it split blocks at NULs or line ends, and everything passes through Append.
 */
#include "printticket/devmode/job_stream_lists.h"

#include <algorithm>

#include "config/config_language.h"
#include "joboutput/job_text.h"
#include "joboutput/render_parameters.h"
#include "pal/base64.h"

namespace {

// Empty pieces are dropped here, so blank lines and doubled NULs leave no entry.
void Append(JobStreamList& list, std::string_view text) {
    if (!text.empty()) list.push_back(FromAnsi(text));
}

// Each entry of the block ends with NUL, the last one perhaps with the block.
void AppendEntries(JobStreamList& list, std::string_view block) {
    while (!block.empty()) {
        const std::string_view entry = block.substr(0, block.find('\0'));
        Append(list, entry);
        // The limit matters for a last entry without its NUL. In "a\0bc" the first round removes 2
        // characters; the second would remove 3, but only 2 are left.
        block.remove_prefix(std::min(entry.size() + 1, block.size()));
    }
}

// A line ends with "\r\n", "\n\r" or "\n". Returns what follows the last line.
std::string_view AppendLines(JobStreamList& list, std::string_view text) {
    for (size_t end = text.find('\n'); end != text.npos; end = text.find('\n')) {
        std::string_view line = text.substr(0, end);
        text.remove_prefix(end + 1);
        // A "\r" before the "\n" belongs to the line; only when there is none is one after it
        // taken as part of the line end. "A\r\nB\n\rC" lists A and B and returns C.
        if (line.ends_with('\r'))
            line.remove_suffix(1);
        else if (text.starts_with('\r'))
            text.remove_prefix(1);
        Append(list, line);
    }
    return text;
}

template <typename Writer>
JobStreamList ListRenderParameters(Writer write) {
    JobStreamList list;
    AppendEntries(list, JobBlockOf(write));
    return list;
}

// The marker is the line in whose place the job output writes its own text.
template <typename Writer>
JobStreamList ListPjl(std::string_view stored, std::string_view marker, Writer write) {
    // A copy, since the marker is replaced in it and the settings must keep theirs. Without a
    // marker the stored text is used as it is and the writer is not called.
    std::string text(stored);
    if (const size_t place = text.find(marker); place != text.npos)
        text.replace(place, marker.size(), JobTextOf(write));
    JobStreamList list;
    AppendLines(list, text);
    return list;
}

void ListColorCommands(JobStreamLists& lists, const PrivateDevmode& settings,
                       const PrinterConfiguration& configuration) {
    // Settings that carry the accept mark come here unchecked: neither ranges nor their count can be trusted.
    const std::span<const BYTE> commands = configuration.model.colorCorrectionCommands;
    const auto add = [&](JobStreamList& list, LONG offset, LONG length) {
        // A range that does not lie wholly within the table is skipped, not shortened. In a table
        // of 100 bytes, offset 90 with length 10 is taken, while length 11 adds nothing.
        if (offset >= 0 && length > 0 && offset + length <= std::ssize(commands))
            SplitZqmData(configuration, commands.subspan(offset, length), list);
    };
    // The order of these calls is the order in the list: text, image and graphics headers, then
    // the general commands unless they go to the pages.
    add(lists.startColorCommands, settings.sTextHdrOffset, settings.sTextHdrLength);
    add(lists.startColorCommands, settings.sImageHdrOffset, settings.sImageHdrLength);
    add(lists.startColorCommands, settings.sGraphicsHdrOffset, settings.sGraphicsHdrLength);

    // Only PCL 6 output with page colour commands gets the general ones in the page list.
    const bool onEveryPage = ConfigIsPcl6Output(configuration) && ConfigHasPcl6PageColorCmds(configuration);
    JobStreamList& general = onEveryPage ? lists.pageColorCommands : lists.startColorCommands;
    const std::span<const ColorCommandRange> ranges = settings.extension.ColorCommand;
    // A negative count becomes 0, and one larger than the array becomes the array's size, so
    // first() stays within bounds.
    const size_t count = std::min<size_t>(std::max<LONG>(settings.sGenColorCmdCount, 0), ranges.size());
    for (const ColorCommandRange& range : ranges.first(count))
        add(general, range.sColorCmdOffset, range.sColorCmdLength & ~kColorCommandMarks);

    // Unlike their headers, the commands of the three kinds of objects go to a list of their own
    // each.
    add(lists.textColorCommands, settings.sTextOffset, settings.sTextLength);
    add(lists.imageColorCommands, settings.sImageOffset, settings.sImageLength);
    add(lists.graphicsColorCommands, settings.sGraphicsOffset, settings.sGraphicsLength);
}

}  // namespace

// Fills either the three ZQM lists or the colour and PJL lists; those of the other group stay
// empty.
JobStreamLists ListJobStream(DriverDevmode& settings, const SharedConfiguration& configuration) {
    JobStreamLists lists;
    if (ConfigIsImageOutput(*configuration)) {
        lists.startZqmData = ListRenderParameters([&](char* buffer, DWORD& size) {
            return JobBuildRenderParameters(buffer, size, nullptr, settings, configuration);
        });
        lists.sheetZqmData = ListRenderParameters([&](char* buffer, DWORD& size) {
            return JobBuildSheetRenderParameters(buffer, size, settings, *configuration);
        });
        lists.endZqmData = ListRenderParameters([&](char* buffer, DWORD& size) {
            return JobBuildEndRenderParameters(buffer, size, settings, *configuration);
        });
        return lists;
    }
    ListColorCommands(lists, settings.priv, *configuration);
    lists.startPjl = ListPjl(FieldText(settings.priv.cStartJobPJL), kStartJobMarker, [&](char* buffer, DWORD& size) {
        constexpr bool kIsJobStart = false;
        return JobWriteTicketText(buffer, size, nullptr, settings, configuration, kIsJobStart);
    });
    lists.endPjl = ListPjl(FieldText(settings.priv.cEndJobPJL), kEndJobMarker, [&](char* buffer, DWORD& size) {
        return JobWriteEndPjl(buffer, size, settings, *configuration);
    });
    return lists;
}

// Output other than PostScript gets the whole command as one Base64 string, which carries any byte
// through XML. PostScript stays readable and is split: "a\nb\0c\0" gives a, b and c.
void SplitZqmData(const PrinterConfiguration& configuration, std::span<const BYTE> command, JobStreamList& list) {
    if (!ConfigIsApplicationPostScriptOutput(configuration)) return Append(list, Base64Encode(command));
    const std::string_view data(reinterpret_cast<const char*>(command.data()), command.size());
    const std::string_view text = data.substr(0, data.find('\0'));
    const std::string_view lastLine = AppendLines(list, text);
    // The text before the first NUL need not end with a line break, so its last line is added
    // here.
    Append(list, lastLine);
    // The rest begins with the NUL itself, which makes an empty first entry that Append drops.
    AppendEntries(list, data.substr(text.size()));
}
