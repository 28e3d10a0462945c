// Tells the comment writer the settings of the job, in the writer's own terms.
#include "engine/media/TKV_Media.h"
#include "engine/ticket/TKV_JobTicket.h"

namespace {

// Settings count their choices from 1 and mean the first one by any value beyond. The writer counts from 0.
DWORD ChoiceOf(DWORD value, DWORD last) { return value >= 1 && value <= last ? value - 1 : 0; }

// Sheets without a medium of their own are of the job's.
std::string MediumOrBody(const WideField& medium, const JobSettingsRecord& job) {
    return EncodedForPrinter(medium.empty() ? job.bodyMedia : medium);
}

std::string SheetMedium(DWORD kind, const WideField& medium, const JobSettingsRecord& job) {
    // SheetMedium serves covers and error pages alike and compares with Cover::none only, so both
    // must use the same number for none.
    static_assert(DWORD{Cover::none} == ErrorPage::none);
    return kind == Cover::none ? std::string() : MediumOrBody(medium, job);
}

// Without a text the writer keeps its own; for the user's name that is the one of the account.
void PassText(TicketCommentWriter& writer, void (*set)(TicketCommentWriter&, std::string_view), const WideField& text) {
    if (!text.empty()) set(writer, EncodedForPrinter(text));
}

}  // namespace

// Passes everything to the writer in a fixed order: the ticket's own switches, the job settings,
// then the page exceptions with the generation itself. If the text gets too long, it tries again
// with fewer exceptions.
LONG TKV_JobTicket::WriteTicketComments() {
    // Made once and kept, so that later setters such as setPdfSettings can reach it. A list that
    // is filled by adding must therefore be cleared before it is filled again.
    if (!_writer) _writer.emplace();
    JobWriterSetDriverBuild(*_writer, _driverBuild);
    JobWriterSetTitle(*_writer, _title);
    JobWriterSetDocumentMediaFlag(*_writer, _mediaComments);
    // These flags come first because writeOutputFlags may replace them below, when the job's mode
    // names a form.
    JobWriterSetOutputFlags(*_writer, _spool, _insertAtStart, _insertAtEnd, _pdfMode, _pjlMode);
    JobWriterSetCopiesRequirement(*_writer, _copiesInRequirements);
    JobWriterSetEdgeToEdge(*_writer, _edgeToEdge);

    // Has to run before the write operations, all of which would otherwise work from the settings
    // of the previous generation.
    loadJobSettingsFromPreference();
    writeOutputFlags();
    writeFormatSelector();
    writeMediaList();
    writeDuplex();
    writeBodyMedia();
    writeBooklet();
    writePrintRange();
    writeSecondMedia();
    writeCovers();
    writeErrorPage();
    writeDestination();
    writeStaple();
    writeRotation();
    writeCopies();
    writeProofSet();
    writeCollate();
    writeJog();
    writeTrim();
    writeChapters();
    writeUserName();
    writeChargeNumber();
    writeOperatorMessage();
    writeRouting();
    writeEmail();
    writeCustomInsertion();
    writePrinterRequired();
    // Passes an empty print method; the real one follows with writePrintMethod, so these two must
    // stay in this order.
    writePrintMethodAndDestination();
    writePrintMethod();
    writeSeparator();
    writeEngineSettings();
    writePunch();
    writeMicr();
    writePdfOptions();
    writeReorderOptions();
    // Each generation starts with both kinds of cuts allowed, even if the last one had to give
    // them up.
    _cuts = {.media = true, .shifts = true};
    _neededCuts = {};
    LONG result = generateWithPageExceptions();
    // Gives up the media cuts first and the shift cuts only if the text is still too long, so
    // there are at most three attempts. hasAllSides and hasAllShifts report afterwards what was
    // given up.
    for (bool Cuts::*const kind : {&Cuts::media, &Cuts::shifts}) {
        // A kind that no page needed is skipped, since the same text would come out again. If only
        // shifts were cut, the media cuts stay allowed and there is one retry. Any result other
        // than kWriterTextFull is final.
        if (result != kWriterTextFull || !(_neededCuts.*kind)) continue;
        _cuts.*kind = false;
        result = generateWithPageExceptions();
    }
    return result;
}

LONG TKV_JobTicket::generateWithPageExceptions() {
    const LONG result = writePageExceptions();
    // The text is generated only when all exceptions were accepted. Otherwise their error is
    // returned, which may itself be the one that leads to a retry.
    return result == 0 ? JobWriterGenerate(*_writer, _settings) : result;
}

// The mode decides between PDF and PJL, where it names one of them or neither.
void TKV_JobTicket::setOutputFlags(DWORD mode) {
    // Plain switches both forms off. Any other mode leaves the flags as they are, which during a
    // generation means those of _pdfMode and _pjlMode.
    if (mode == OutputMode::plain || mode == OutputMode::pjl || mode == OutputMode::pdf)
        JobWriterSetOutputFlags(*_writer, _spool, _insertAtStart, _insertAtEnd, mode == OutputMode::pdf,
                                mode == OutputMode::pjl);
}

void TKV_JobTicket::writeOutputFlags() { setOutputFlags(_settings.mode); }
void TKV_JobTicket::writeFormatSelector() { JobWriterSetFormatSelector(*_writer, _formatSelector == 2); }

// Media.

void TKV_JobTicket::writeMediaList() {
    // The writer still has the list of the last generation, and without this each medium would be
    // added to it again.
    JobWriterClearMediaList(*_writer);
    // Without a catalogue the writer gets one entry with nothing but its default values.
    if (!_media) return JobWriterAddMedia(*_writer, {});
    for (LONG index = 0; index < _media->getMediaCount(); ++index) {
        WriterMediaEntry entry{.name = EncodedForPrinter(_media->getMediumName(index)),
                               .colour = EncodedForPrinter(_media->getMediumColour(index)),
                               .type = EncodedForPrinter(_media->getMediumType(index)),
                               .weight = _media->getMediumWeight(index),
                               .sides = _media->getMediumSides(index),
                               .precollated = _media->getMediumPrecollated(index),
                               .punchable = _media->getMediumPunchable(index)};
        // Fills the size in place, which is why it is not among the initialisers above.
        _media->getMediumSizePoints(index, entry.width, entry.height);
        JobWriterAddMedia(*_writer, entry);
    }
}

void TKV_JobTicket::writeBodyMedia() {
    JobWriterSetMediaUse(*_writer, WriterMedia::body, EncodedForPrinter(_settings.bodyMedia));
    JobWriterSetBodyFlag(*_writer, _settings.bodyFlag);
}

void TKV_JobTicket::writeSecondMedia() {
    // A job without transparencies passes an empty name, which also replaces the one of an earlier
    // generation.
    JobWriterSetMediaUse(
        *_writer, WriterMedia::second,
        Sides::AreTransparencies(_settings.sidesCode) ? MediumOrBody(_settings.secondMedia, _settings) : "");
}

void TKV_JobTicket::writeCovers() {
    // Transparencies have interleaves in the place of covers.
    const auto setCover = [&](WriterMedia use, DWORD chosen, const WideField& medium) {
        // Treating the kind as none gives an empty medium and choice 0, whatever covers the
        // settings still name.
        const DWORD kind = Sides::AreTransparencies(_settings.sidesCode) ? DWORD{Cover::none} : chosen;
        JobWriterSetMediaUse(*_writer, use, SheetMedium(kind, medium, _settings), ChoiceOf(kind, Cover::inserted));
    };
    setCover(WriterMedia::frontCover, _settings.frontCoverKind, _settings.frontCoverMedia);
    setCover(WriterMedia::backCover, _settings.backCoverKind, _settings.backCoverMedia);
}

void TKV_JobTicket::writeErrorPage() {
    JobWriterSetMediaUse(*_writer, WriterMedia::errorPage,
                         SheetMedium(_settings.errorPageKind, _settings.errorPageMedia, _settings),
                         ChoiceOf(_settings.errorPageKind, ErrorPage::onePage));
}

// The medium is named only when separators are on; otherwise the name is empty, even if
// separatorMedia is set.
void TKV_JobTicket::writeSeparator() {
    JobWriterSetSeparator(*_writer, _settings.separator,
                          _settings.separator ? MediumOrBody(_settings.separatorMedia, _settings) : "");
}

// What is printed.

void TKV_JobTicket::writeDuplex() {
    const DWORD sides = _settings.sidesCode;
    // The number is checked before the cast, so an unknown code prints on one side instead of
    // reaching the writer.
    JobWriterSetDuplex(*_writer, Sides::IsKnown(sides) ? static_cast<Sides::Code>(sides) : Sides::oneSided);
}

void TKV_JobTicket::writeBooklet() {
    // A booklet needs both the sides code and a size above 0. In all other cases it is off and the
    // writer gets kUsualBookletSize, so that a size of 0 is never passed on.
    const bool on = _settings.sidesCode == Sides::booklet && _settings.bookletSize > 0;
    JobWriterSetBooklet(*_writer, on, static_cast<LONG>(on ? _settings.bookletSize : kUsualBookletSize));
}

void TKV_JobTicket::writePrintRange() {
    JobWriterSetPrintRange(*_writer, static_cast<LONG>(_settings.firstPage), static_cast<LONG>(_settings.lastPage));
}

// Rotation 1 becomes 0 and 2 becomes 1; 0 or a value above Rotation::by270 becomes 0 as well.
void TKV_JobTicket::writeRotation() { JobWriterSetRotation(*_writer, ChoiceOf(_settings.rotation, Rotation::by270)); }
void TKV_JobTicket::writeCopies() { JobWriterSetCopies(*_writer, static_cast<LONG>(_settings.copies)); }

void TKV_JobTicket::writeProofSet() {
    if (!_settings.proofSet) return JobWriterSetProofSet(*_writer, false, 0, 0);
    const DWORD count = _settings.proofSetCount, kind = _settings.proofSetKind;
    // Values out of range fall back to the lowest one allowed: a count of 75 becomes 1, and a kind
    // of 1 or 5 becomes 2.
    JobWriterSetProofSet(*_writer, true, count >= 1 && count <= 60 ? count : 1, kind >= 2 && kind <= 4 ? kind : 2);
}

// Finishing.

void TKV_JobTicket::writeDestination() { JobWriterSetDestination(*_writer, JobMapOptionCode(_settings.destination)); }
// Converted like the rotation, with Staple::saddle as the last choice, so an unknown value means
// the first one.
void TKV_JobTicket::writeStaple() { JobWriterSetStaple(*_writer, ChoiceOf(_settings.staple, Staple::saddle)); }
void TKV_JobTicket::writeCollate() { JobWriterSetCollate(*_writer, _settings.collate); }
void TKV_JobTicket::writeJog() { JobWriterSetJog(*_writer, _settings.jog); }
void TKV_JobTicket::writeTrim() { JobWriterSetTrim(*_writer, _settings.trim); }

void TKV_JobTicket::writePunch() {
    // The four sheets have choices of their own beside the job's. setJobSettings keeps the former
    // choice for a sheet that comes without a medium.
    JobWriterSetPunch(*_writer, _settings.punch,
                      {.frontCover = _settings.frontCoverPunch,
                       .backCover = _settings.backCoverPunch,
                       .separator = _settings.separatorPunch,
                       .errorPage = _settings.errorPagePunch});
}

// Needs no check here, because setNarrowBooks stores only 0 or 1 and setSheetOrder only 1 to 3.
void TKV_JobTicket::writeReorderOptions() { JobWriterSetReorderOptions(*_writer, _narrowBooks != 0, _sheetOrder); }

// The way of the job.

// A job goes to the folder of another raster image processor only when it is not printed here.
void TKV_JobTicket::writePrintMethodAndDestination() {
    // With print on, the destination is empty even if ripDestination is set. Without it, a ripPath
    // of "queue1" gives "/Rip/queue1".
    const bool elsewhere = !_settings.print && _settings.ripDestination;
    JobWriterSetPrintMethodAndDestination(
        *_writer, {}, elsewhere ? EncodedForPrinter(TEXT("/Rip/") + WideText(_settings.ripPath)) : "");
}

// Every job is printed, even one that is only to be stored.
void TKV_JobTicket::writePrintMethod() {
    // Storing needs a name. If it is missing, the job is only printed and no error is reported.
    const bool store = _settings.store && !_settings.storedJobName.empty();
    JobWriterSetPrintMethod(*_writer, {true, store, store ? EncodedForPrinter(_settings.storedJobName) : ""});
}

void TKV_JobTicket::writePrinterRequired() {
    // The flag follows from the name: an empty one means that any printer will do.
    JobWriterSetPrinterRequired(*_writer, !_settings.requiredPrinter.empty(),
                                EncodedForPrinter(_settings.requiredPrinter));
}

// Texts.

void TKV_JobTicket::writeUserName() { PassText(*_writer, JobWriterSetForName, _settings.userName); }
void TKV_JobTicket::writeChargeNumber() { PassText(*_writer, JobWriterSetChargeNumber, _settings.chargeNumber); }
void TKV_JobTicket::writeOperatorMessage() {
    PassText(*_writer, JobWriterSetOperatorMessage, _settings.operatorMessage);
}
void TKV_JobTicket::writeRouting() { PassText(*_writer, JobWriterSetRouting, _settings.routing); }

void TKV_JobTicket::writeEmail() {
    // Uses another conversion than the texts above, which go through EncodedForPrinter. An empty
    // address is not passed at all.
    if (!_settings.email.empty()) JobWriterSetEmail(*_writer, TKV_WinEncoding<0>::toAnsi(_settings.email));
}

void TKV_JobTicket::writeCustomInsertion() {
    // Exactly one of the two places is permitted; any place other than start counts as the end.
    const bool atStart = _insertion.place == InsertionPlace::start;
    JobWriterSetInsertionPermissions(*_writer, atStart, !atStart);
    JobWriterSetCustomInsertion(*_writer, _insertion);
}

// The printer's engine.

void TKV_JobTicket::writeEngineSettings() {
    // The alignment and the erase widths are passed even when their switches are off, so the
    // writer must go by the switches.
    JobWriterSetEngineSettings(*_writer, {.gretOn = _settings.gret,
                                          .imageAlignOn = _settings.imageAlignment,
                                          .imageAlign = _settings.alignment,
                                          .edgeEraseOn = _settings.edgeErase,
                                          .edgeErase = _settings.edgeEraseWidths,
                                          .engineFlags = {.spool = _settings.spool,
                                                          .pdfAutoCenter = _settings.pdfAutoCenter,
                                                          .pdfBinaryOk = _settings.pdfBinaryOk,
                                                          .pdfFitToPage = _settings.pdfFitToPage,
                                                          .pdfMediaMatchAll = _settings.pdfMediaMatchAll,
                                                          .pdfPrintAnnotations = _settings.pdfPrintAnnotations,
                                                          .pdfPrinterHalftone = _settings.pdfPrinterHalftone}});
}

// Replaces whatever setWriterMicrEnabled told the writer before; only setMicr lasts over a
// generation.
void TKV_JobTicket::writeMicr() { JobWriterSetMicr(*_writer, _micr); }
// Also called by setPdfSettings. Setters of single values, such as setPdfVersion, change only _pdf
// and reach the writer with the next call of this.
void TKV_JobTicket::writePdfOptions() { JobWriterSetPdfOptions(*_writer, _pdf); }
