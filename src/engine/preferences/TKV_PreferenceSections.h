// The sections of a preferences file, in their order, as lists of fields for a writer as well as for a reader.
//
// Fields have no names in the file: a reader finds each by its place, and drivers of all ages share these files. So a
// new field goes to the end of TrailerFields, never anywhere else, and none is ever moved or removed. One that is put
// elsewhere makes every saved file read wrongly from there on, without an error, and the next OK writes the damage
// back.
#pragma once

#include "engine/preferences/TKV_Preference.h"
#include "engine/preferences/TKV_PreferenceFields.h"

template <typename File, typename Job>
void JobSettingsFields(File& file, Job& job) {
    file(job.mode);
    if constexpr (File::isLegacy) file(job.outputFormat);
    file(job.sidesCode, job.destination, job.staple, job.mirrorAxis, job.rotation);
    file(job.copies, job.firstPage, job.lastPage);
    file(job.proofSet, job.proofSetKind, job.proofSetCount);
    file(job.collate, job.jog, job.trim);
    file(job.bodyFlag, job.bodyMedia, job.secondMedia);
    file(job.frontCoverKind, job.frontCoverPunch, job.frontCoverMedia);
    file(job.backCoverKind, job.backCoverPunch, job.backCoverMedia);
    file(job.errorPageKind, job.errorPagePunch, job.errorPageMedia);
    file(job.separator, job.separatorPunch, job.separatorMedia);
    if constexpr (File::isLegacy) file(job.chapters);
    file(job.userName, job.chargeNumber, job.operatorMessage, job.routing, job.email);
    file(job.print, job.store, job.storedJobName);
    file(job.printerRequired, job.requiredPrinter);
    file(job.ripDestination, job.ripPath);
    file(job.reserved, job.bookletSize, job.jobOption202, job.jobOption229, job.jobOption230, job.punch);
    file(job.gret);
    file(job.imageAlignment, job.sameOnBack, job.placementMode, job.alignment);
    file(job.edgeErase, job.edgeEraseSameOnBack, job.edgeEraseMode, job.edgeEraseWidths);
    file(job.spool);
    if constexpr (File::isLegacy) {
        file(job.pdfAutoCenter, job.pdfBinaryOk, job.pdfFitToPage);
        file(job.pdfMediaMatchAll, job.pdfPrintAnnotations, job.pdfPrinterHalftone);
    }
}

template <typename File, typename Options>
void OptionCheckFields(File& file, Options& options) {
    file(options.edgeToEdge, options.mediaComments);
    file(options.passThrough, options.imageCompression, options.postScriptErrors);
    file(options.controlDBefore, options.controlDAfter);
}

template <typename File, typename Pdf>
void PdfFields(File& file, Pdf& pdf) {
    file(pdf.version, pdf.useOpp, pdf.option, pdf.pageLoop, pdf.lastSheetFirst);
}

// The media catalogue with which a file was saved.
struct CatalogueSnapshot {
    WideField title{64};
    WideField currentMedium{64};
    std::vector<MediaRecord> media;
};

template <typename File>
void CatalogueFields(File& file, CatalogueSnapshot& catalogue) {
    DWORD count = static_cast<DWORD>(catalogue.media.size());
    file(count, catalogue.title, catalogue.currentMedium);
    file.entries(count, catalogue.media, [&](auto& medium) {
        file(medium.name, medium.colour, medium.type);
        file(medium.width, medium.height, medium.widthPoints, medium.heightPoints, medium.weight);
        file(medium.sides, medium.precollated, medium.reserved1);
        file(medium.printable, medium.punchable, medium.reserved2);
    });
}

template <typename File, typename Insertion>
void CustomInsertionFields(File& file, Insertion& insertion) {
    file(insertion.enabled, insertion.kind, insertion.place, insertion.extra, insertion.text, insertion.filePath);
}

// A template between its feature and its page copies, which older files hold in another way.
template <typename File, typename Record>
void ExceptionFields(File& file, Record& record) {
    file(record.value, record.firstPage, record.lastPage);
    file(record.useBodyMedia, record.punch, record.text);
    file(record.extra, record.extraFlags);
    file(record.plex, record.rotate);
    file(record.shiftSet, record.shift);
    file(record.side, record.chapterStart, record.subset);
    file(record.finishing);
}

template <typename File, typename Templates>
void TemplateFields(File& file, Templates& templates) {
    DWORD count = static_cast<DWORD>(templates.size());
    file(count);
    file.entries(count, templates, [&](auto& record) {
        file(record.featureId);
        ExceptionFields(file, record);
        file(record.pageCopies, record.reserved);
    });
}

// The end of the file, and the one place for new fields, of the options or of the job. In a file that is older than a
// field, a number there reads as 0, a flag as off, and a text stays as it was: that has to mean "as before".
template <typename File, typename Options, typename Job>
void TrailerFields(File& file, Options& options, [[maybe_unused]] Job& job) {
    file(options.paperSource, options.centerScaledPage, options.scalePercent);
    file(options.alignmentUnit, options.edgeEraseUnit, options.rotate180);
    // The next one stands here. (The first of the job makes the attribute above superfluous.)
}
