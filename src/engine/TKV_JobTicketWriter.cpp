// Hands the job settings of the ticket over to the comment writer, in the writer's own terms.
#include "engine/TKV_JobTicket.h"
#include "engine/TKV_Media.h"

namespace {

constexpr DWORD kNoSheet = 1;                                                  // of covers and error pages
constexpr DWORD kBlankInterleaves = 4, kPrintedInterleaves = 5, kBooklet = 6;  // of the sides codes
constexpr DWORD kBookletSize = 88;

std::string Encoded(WideView text) {
    TKV_WinEncoding<1> encoded;
    encoded.setText(text);
    return std::string(encoded.text());
}

// Settings count their choices from 1 and mean the first one by any value beyond. The writer counts from 0.
DWORD ChoiceOf(DWORD value, DWORD last) { return value >= 1 && value <= last ? value - 1 : 0; }

// Sheets without a medium of their own are of the job's.
std::string MediumOrBody(const WideField& medium, const JobSettingsRecord& job) {
    return Encoded(medium.empty() ? job.bodyMedia : medium);
}

bool HasInterleaves(const JobSettingsRecord& job) {
    return job.sidesCode == kBlankInterleaves || job.sidesCode == kPrintedInterleaves;
}

void WriteMediaList(TicketCommentWriter& writer, const TKV_Media* media) {
    JobWriterClearMediaList(writer);
    if (!media) return JobWriterAddMedia(writer, {});
    for (LONG index = 0; index < media->getMediaCount(); ++index) {
        WriterMediaEntry entry{.name = Encoded(media->getMediumName(index)),
                               .colour = Encoded(media->getMediumColour(index)),
                               .type = Encoded(media->getMediumType(index)),
                               .weight = media->getMediumWeight(index),
                               .sides = media->getMediumSides(index),
                               .precollated = media->getMediumPrecollated(index),
                               .punchable = media->getMediumPunchable(index)};
        media->getMediumSizePoints(index, entry.width, entry.height);
        JobWriterAddMedia(writer, entry);
    }
}

// Transparencies have interleaves in the place of covers.
void WriteMediaUses(TicketCommentWriter& writer, const JobSettingsRecord& job) {
    const bool interleaves = HasInterleaves(job);
    const auto setSheet = [&](WriterMedia use, DWORD kind, const WideField& medium, DWORD lastKind) {
        const std::string name = kind == kNoSheet ? std::string() : MediumOrBody(medium, job);
        JobWriterSetMediaUse(writer, use, name, ChoiceOf(kind, lastKind));
    };
    JobWriterSetMediaUse(writer, WriterMedia::body, Encoded(job.bodyMedia));
    JobWriterSetBodyFlag(writer, job.bodyFlag);
    JobWriterSetMediaUse(writer, WriterMedia::second, interleaves ? MediumOrBody(job.secondMedia, job) : "");
    setSheet(WriterMedia::frontCover, interleaves ? kNoSheet : job.frontCoverKind, job.frontCoverMedia, 5);
    setSheet(WriterMedia::backCover, interleaves ? kNoSheet : job.backCoverKind, job.backCoverMedia, 5);
    setSheet(WriterMedia::errorPage, job.errorPageKind, job.errorPageMedia, 4);
    JobWriterSetSeparator(writer, job.separator, job.separator ? MediumOrBody(job.separatorMedia, job) : "");
}

void WritePages(TicketCommentWriter& writer, const JobSettingsRecord& job) {
    const bool booklet = job.sidesCode == kBooklet && job.bookletSize > 0;
    JobWriterSetDuplex(writer, static_cast<WriterSides>(ChoiceOf(job.sidesCode, kBooklet)));
    JobWriterSetBooklet(writer, booklet, static_cast<LONG>(booklet ? job.bookletSize : kBookletSize));
    JobWriterSetPrintRange(writer, static_cast<LONG>(job.firstPage), static_cast<LONG>(job.lastPage));
    JobWriterSetRotation(writer, ChoiceOf(job.rotation, 4));
    JobWriterSetCopies(writer, static_cast<LONG>(job.copies));

    const DWORD count = job.proofSetCount >= 1 && job.proofSetCount <= 60 ? job.proofSetCount : 1;
    const DWORD kind = job.proofSetKind >= 2 && job.proofSetKind <= 4 ? job.proofSetKind : 2;
    JobWriterSetProofSet(writer, job.proofSet, job.proofSet ? count : 0, job.proofSet ? kind : 0);
}

void WriteFinishing(TicketCommentWriter& writer, const JobSettingsRecord& job) {
    JobWriterSetDestination(writer, JobMapOptionCode(job.destination));
    JobWriterSetStaple(writer, ChoiceOf(job.staple, 5));
    JobWriterSetCollate(writer, job.collate);
    JobWriterSetJog(writer, job.jog);
    JobWriterSetTrim(writer, job.trim);
    JobWriterSetPunch(writer, job.punch,
                      {job.frontCoverPunch, job.backCoverPunch, job.separatorPunch, job.errorPagePunch});
}

// The job goes to the folder of another raster image processor only when it is not printed here.
void WriteWayOfTheJob(TicketCommentWriter& writer, const JobSettingsRecord& job) {
    const bool elsewhere = !job.print && job.ripDestination;
    JobWriterSetPrintMethodAndDestination(writer, {true, job.store, Encoded(job.storedJobName)},
                                          elsewhere ? Encoded(TEXT("/Rip/") + WideText(job.ripPath)) : "");
    JobWriterSetPrinterRequired(writer, !job.requiredPrinter.empty(), Encoded(job.requiredPrinter));
}

// Without a text the writer keeps its own; for the user's name that is the one of the account.
void WriteTexts(TicketCommentWriter& writer, const JobSettingsRecord& job) {
    const struct {
        const WideField& text;
        void (*set)(TicketCommentWriter&, std::string_view);
    } texts[] = {
        {job.userName, JobWriterSetForName},
        {job.chargeNumber, JobWriterSetChargeNumber},
        {job.operatorMessage, JobWriterSetOperatorMessage},
        {job.routing, JobWriterSetRouting},
    };
    for (const auto& row : texts)
        if (!row.text.empty()) row.set(writer, Encoded(row.text));
    if (!job.email.empty()) JobWriterSetEmail(writer, TKV_WinEncoding<0>::toAnsi(job.email));
}

WriterEngineSettings EngineSettings(const JobSettingsRecord& job) {
    return {.gretOn = job.gret,
            .imageAlignOn = job.imageAlignment,
            .imageAlign = job.alignment,
            .edgeEraseOn = job.edgeErase,
            .edgeErase = job.edgeEraseWidths,
            .engineFlags = {.spool = job.spool,
                            .pdfAutoCenter = job.pdfAutoCenter,
                            .pdfBinaryOk = job.pdfBinaryOk,
                            .pdfFitToPage = job.pdfFitToPage,
                            .pdfMediaMatchAll = job.pdfMediaMatchAll,
                            .pdfPrintAnnotations = job.pdfPrintAnnotations,
                            .pdfPrinterHalftone = job.pdfPrinterHalftone}};
}

}  // namespace

// The job's own mode decides between PDF and PJL, where it names one of them or neither.
void TKV_JobTicket::setOutputFlags(DWORD mode) {
    enum { kNeither = 1, kPjl = 3, kPdf = 4 };
    const bool decides = mode == kNeither || mode == kPjl || mode == kPdf;
    JobWriterSetOutputFlags(*_writer, _spool, _insertAtStart, _insertAtEnd, decides ? mode == kPdf : _pdfMode,
                            decides ? mode == kPjl : _pjlMode);
}

void TKV_JobTicket::writeJobSettings() {
    TicketCommentWriter& writer = *_writer;
    JobWriterSetDriverBuild(writer, _driverBuild);
    JobWriterSetTitle(writer, _title);
    JobWriterSetFormatSelector(writer, 0);
    setOutputFlags(_settings.mode);
    JobWriterSetDocumentMediaFlag(writer, _mediaComments);
    JobWriterSetCopiesRequirement(writer, _copiesInRequirements);
    JobWriterSetEdgeToEdge(writer, _edgeToEdge);

    WriteMediaList(writer, _media);
    WriteMediaUses(writer, _settings);
    WritePages(writer, _settings);
    WriteFinishing(writer, _settings);
    WriteWayOfTheJob(writer, _settings);
    WriteTexts(writer, _settings);

    const bool atStart = _insertion.place == 2;
    JobWriterSetInsertionPermissions(writer, atStart, !atStart);
    JobWriterSetCustomInsertion(writer, _insertion);
    JobWriterSetEngineSettings(writer, EngineSettings(_settings));
    JobWriterSetMicr(writer, _micr);
    JobWriterSetPdfOptions(writer, _pdf);
    JobWriterSetReorderOptions(writer, _narrowBooks != 0, _sheetOrder);
}
