// The media of the job, each listed once: for any reader of document comments, and with what only this printer knows.
#include <algorithm>
#include <set>

#include "engine/comment/comment_lines.h"
#include "pal/containers.h"

namespace {

constexpr std::string_view kPrinterKeyword = "%QVXMedia: ";

// A mode of 0 means no error page even when the switch is on, so both have to be tested.
bool HasErrorPage(const TicketCommentWriter& job) { return job.errorPageOn && job.errorMode != 0; }

// "*" stands for any.
std::string_view Named(std::string_view text) { return text == "*" ? std::string_view() : text; }

// With name Letter, sizes 612 and 792, weight 75, colour "*" and type plain, the entry reads "
// (Letter) 612 792 75 () (plain) ": an open property keeps its empty brackets, so the fields stay
// in place.
std::string FormatDocumentMediaEntry(const WriterMediaEntry& entry) {
    return Join(" (", entry.name, ") ", entry.width, " ", entry.height, " ", entry.weight, " (", Named(entry.colour),
                ") (", Named(entry.type), ") ");
}

// What only this printer knows.
void AppendMediaAttributes(std::string& line, const WriterMediaEntry& entry) {
    // Zero sides marks a sheet inserted after the fuser, and a count other than 0 or 1 is written
    // as two sides. The two remarks below appear for exactly 1 and exactly 0; other values add
    // nothing.
    line += entry.sides == 0 ? " postfuserinsert " : (entry.sides == 1 ? " sides(1) " : " sides(2) ");
    if (entry.precollated == 1) line += " precollated ";
    if (entry.punchable == 0) line += " unpunchable ";
}

// True for a medium that has not been there before.
bool AddSeenMedia(std::set<std::string_view>& seen, const WriterMediaEntry& entry) {
    // The set holds views, not copies, so the names must outlive it. Here they belong to the media
    // list of the job.
    return seen.insert(entry.name).second;
}

// The media of one keyword.
class MediaLister {
  public:
    MediaLister(CommentBlock& block, bool inMediaPass) : _block(block), _inMediaPass(inMediaPass) {}

    // Has to come before the other listing methods, because their lines start with "%%+ " and
    // continue the keyword written here. An unknown body medium sets the error code, and _list
    // then writes nothing more.
    void writeFirstMediaLine() {
        const WriterMediaEntry* entry = FindWriterMedia(_job, _job.bodyMedia);
        if (!entry)
            _block.errorCode = kWriterNoBodyMedia;
        else
            _list(*entry, _inMediaPass ? kPrinterKeyword : "%%DocumentMedia:");
    }

    // What lies between transparencies, around the job and between its copies.
    void sheets() {
        if (HasInterleaves(_job)) {
            if (_job.secondMedia.empty())
                _block.errorCode = kWriterNoSecondMedia;
            else
                _listKnown(_job.secondMedia);
        }
        if (_job.frontCoverOn) _sheet(_job.frontCoverMedia, kWriterNoFrontCoverMedia);
        if (_job.backCoverOn) _sheet(_job.backCoverMedia, kWriterNoBackCoverMedia);
        // Separators without a medium of their own use the body medium, so the error arises only
        // if that is empty or neither name is in the media list.
        if (_job.separatorFlags)
            _sheet(_job.separatorMedia.empty() ? _job.bodyMedia : _job.separatorMedia, kWriterNoSeparatorMedia);
    }

    void errorPage() {
        if (HasErrorPage(_job)) _sheet(_job.errorMedia, kWriterNoErrorPageMedia);
    }

    void pagesAndInserts() {
        // Two passes over the same exceptions put the media of pages ahead of the media of
        // inserts, wherever they stand in the list.
        _exceptions([](DWORD kind) { return kind == PageFeature::medium; });
        _exceptions([](DWORD kind) { return kind == PageFeature::insertBefore || kind == PageFeature::insertAfter; });
    }

  private:
    void _sheet(std::string_view name, WriterError missing) {
        // An empty name is tested first, since KnownMedia would quietly turn it into the body
        // medium and the missing choice would go unreported.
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
        // A cover on the body medium adds no second line, as the name is already in the set. Any
        // earlier error stops the output too.
        if (!AddSeenMedia(_seen, entry) || _block.errorCode != 0) return;
        std::string line(start);
        if (_inMediaPass) {
            line += Join("(", entry.name, ")");
            AppendMediaAttributes(line, entry);
        } else {
            line += FormatDocumentMediaEntry(entry);
        }
        AppendCommentLine(_block, line);
    }

    CommentBlock& _block;
    // Initialised from _block, so it must stay declared after it.
    const TicketCommentWriter& _job = _block.job;
    bool _inMediaPass;  // the lines are for this printer, not for any reader of document comments
    std::set<std::string_view> _seen;
};

// Tells WriteMediaLines whether continuation lines may follow although the body medium is not
// listed. Page exceptions count here whatever their kind.
bool HasExtraDocumentMedia(const CommentBlock& block) {
    const TicketCommentWriter& job = block.job;
    return !job.secondMedia.empty() || (job.frontCoverOn && !job.frontCoverMedia.empty()) ||
           (job.backCoverOn && !job.backCoverMedia.empty()) || (job.separatorFlags && !job.separatorMedia.empty()) ||
           (HasErrorPage(job) && !job.errorMedia.empty()) || !block.pageExceptions.empty();
}

}  // namespace

const WriterMediaEntry* FindWriterMedia(const TicketCommentWriter& job, std::string_view name) {
    return FirstWith(job.mediaList, name, &WriterMediaEntry::name);
}

// The fallback is not looked up itself, so a caller that needs the entry must still call
// FindWriterMedia and handle null.
std::string_view KnownMedia(const TicketCommentWriter& job, std::string_view name) {
    return !name.empty() && FindWriterMedia(job, name) ? name : job.bodyMedia;
}

void WriteBodyLine(CommentBlock& block) {
    if (!block.job.documentMediaFlag || !Sides::IsKnown(block.job.sidesMode)) return;
    AppendCommentLine(block, Join("%QVXBody: (", block.job.bodyMedia, ") ", block.job.bodyOffFlag ? "off" : "on"));
}

// Each call makes its own lister and so starts with an empty set of names; a medium appears both
// here and in the lines of WriteMediaLines.
void WriteDocumentMedia(CommentBlock& block) {
    if (!block.job.documentMediaFlag) return;
    MediaLister media(block, false);
    media.writeFirstMediaLine();
    media.sheets();
    media.pagesAndInserts();
    media.errorPage();
}

void WriteMediaLines(CommentBlock& block) {
    MediaLister media(block, true);
    // Without the flag the bare keyword is written, so that the "%%+ " lines of the sheets have
    // something to continue.
    if (block.job.documentMediaFlag)
        media.writeFirstMediaLine();
    else if (HasExtraDocumentMedia(block))
        AppendCommentLine(block, kPrinterKeyword);
    media.sheets();
    // Error page before exceptions, the reverse of WriteDocumentMedia. As a repeated medium is
    // listed at its first mention, this order decides where it stands.
    media.errorPage();
    media.pagesAndInserts();
}
