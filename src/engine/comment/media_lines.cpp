// The media of the job, each listed once: for any reader of document comments, and with what only this printer knows.
#include <algorithm>
#include <set>

#include "engine/comment/comment_lines.h"

namespace {

// "*" stands for any.
std::string_view Named(std::string_view text) { return text == "*" ? std::string_view() : text; }

std::string FormatDocumentMediaEntry(const WriterMediaEntry& entry) {
    return Join(" (", entry.name, ") ", entry.width, " ", entry.height, " ", entry.weight, " (", Named(entry.colour),
                ") (", Named(entry.type), ") ");
}

std::string FormatPrinterMediaEntry(const WriterMediaEntry& entry) {
    return Join("(", entry.name, ")",
                entry.sides == 0 ? " postfuserinsert " : (entry.sides == 1 ? " sides(1) " : " sides(2) "),
                entry.precollated == 1 ? " precollated " : "", entry.punchable == 0 ? " unpunchable " : "");
}

class MediaLister {
  public:
    using Format = std::string (*)(const WriterMediaEntry&);
    MediaLister(CommentBlock& block, Format format) : _block(block), _format(format) {}

    void bodyMedia(std::string_view keyword) {
        const WriterMediaEntry* entry = FindWriterMedia(_job, _job.bodyMedia);
        if (!entry)
            _block.errorCode = kWriterNoBodyMedia;
        else
            _list(*entry, keyword);
    }

    // What lies between transparencies, around the job and between its copies.
    void sheets() {
        if (HasInterleaves(_job)) {
            if (_job.secondMedia.empty())
                _block.errorCode = kWriterNoSecondMedia;
            else
                _listKnown(_job.secondMedia);
        }
        if (_job.frontCover.use != 0) _sheet(_job.frontCover.media, kWriterNoFrontCoverMedia);
        if (_job.backCover.use != 0) _sheet(_job.backCover.media, kWriterNoBackCoverMedia);
        if (_job.separator)
            _sheet(_job.separatorMedia.empty() ? _job.bodyMedia : _job.separatorMedia, kWriterNoSeparatorMedia);
    }

    void errorPage() {
        if (_job.errorPage.use != 0) _sheet(_job.errorPage.media, kWriterNoErrorPageMedia);
    }

    void pagesAndInserts() {
        _exceptions([](DWORD kind) { return kind == kPagesOnOwnMedia; });
        _exceptions([](DWORD kind) { return kind == kInsertBefore || kind == kInsertAfter; });
    }

  private:
    void _sheet(std::string_view name, WriterError missing) {
        if (name.empty() || !_listKnown(name)) _block.errorCode = missing;
    }

    void _exceptions(bool (*takesPart)(DWORD kind)) {
        for (const ExceptionTextRecord& range : _block.pageExceptions)
            if (takesPart(range.featureId) && !range.text.empty())
                _listKnown(range.useBodyMedia ? _job.bodyMedia : range.text.text());
    }

    // The printer takes the body medium in place of one that it does not have; false when it has neither.
    bool _listKnown(std::string_view name) {
        const WriterMediaEntry* entry = FindWriterMedia(_job, KnownMedia(_job, name));
        if (entry) _list(*entry);
        return entry != nullptr;
    }

    void _list(const WriterMediaEntry& entry, std::string_view start = "%%+ ") {
        if (_listed.insert(entry.name).second && _block.errorCode == 0)
            AppendCommentLine(_block, Join(start, _format(entry)));
    }

    CommentBlock& _block;
    const TicketCommentWriter& _job = _block.job;
    Format _format;
    std::set<std::string_view> _listed;
};

bool HasExtraDocumentMedia(const CommentBlock& block) {
    const TicketCommentWriter& job = block.job;
    const auto names = [](const WriterSheet& sheet) { return sheet.use != 0 && !sheet.media.empty(); };
    return !job.secondMedia.empty() || names(job.frontCover) || names(job.backCover) ||
           (job.separator && !job.separatorMedia.empty()) || names(job.errorPage) || !block.pageExceptions.empty();
}

}  // namespace

const WriterMediaEntry* FindWriterMedia(const TicketCommentWriter& job, std::string_view name) {
    const auto entry = std::ranges::find(job.mediaList, name, &WriterMediaEntry::name);
    return entry == job.mediaList.end() ? nullptr : &*entry;
}

std::string_view KnownMedia(const TicketCommentWriter& job, std::string_view name) {
    return !name.empty() && FindWriterMedia(job, name) ? name : job.bodyMedia;
}

void WriteBodyLine(CommentBlock& block) {
    if (!block.job.documentMediaFlag) return;
    AppendCommentLine(block, Join("%QVXBody: (", block.job.bodyMedia, ") ", block.job.bodyOffFlag ? "off" : "on"));
}

void WriteDocumentMedia(CommentBlock& block) {
    if (!block.job.documentMediaFlag) return;
    MediaLister media(block, FormatDocumentMediaEntry);
    media.bodyMedia("%%DocumentMedia:");
    media.sheets();
    media.pagesAndInserts();
    media.errorPage();
}

void WriteMediaLines(CommentBlock& block) {
    constexpr std::string_view kKeyword = "%QVXMedia: ";
    MediaLister media(block, FormatPrinterMediaEntry);
    if (block.job.documentMediaFlag)
        media.bodyMedia(kKeyword);
    else if (HasExtraDocumentMedia(block))
        AppendCommentLine(block, kKeyword);
    media.sheets();
    media.errorPage();
    media.pagesAndInserts();
}
