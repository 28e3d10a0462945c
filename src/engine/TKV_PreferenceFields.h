// The preferences file as lists of fields. A writer and the readers go through the same lists; the type of a field says
// how it stands in the file:
//
//                current format ("WN64")                    legacy format
//     number     4 characters of decimal text               32 bits, little-endian
//     bool       "0" or "1"                                 one byte
//     float      two numbers: whole part, hundredths        the same
//     WideField  number of units, units, both with zero     the same, 0 units leave the field as it is
//     NarrowField  number of bytes, bytes, both with zero   255 bytes
#pragma once

#include <windows.h>

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/TKV_Preference.h"
#include "engine/TKV_Records.h"

class TKV_FieldWriter {
  public:
    static constexpr bool isLegacy = false;

    template <typename... Fields>
    void operator()(const Fields&... fields) {
        (_write(fields), ...);
    }
    template <typename Element, typename WriteElement>
    void entries(DWORD, const std::vector<Element>& list, WriteElement write) {
        for (const Element& element : list)
            write(element);
    }
    void raw(std::string_view bytes) { _bytes += bytes; }
    std::string_view bytes() const { return _bytes; }

  private:
    void _write(LONG number);
    void _write(DWORD number) { _write(static_cast<LONG>(number)); }
    void _write(bool flag) { _bytes += flag ? '1' : '0'; }
    void _write(float value);
    void _write(const WideField& text);
    void _write(const NarrowField& text);
    void _write(const OptionPair& pair) { (*this)(pair.set, pair.value); }
    template <typename Element, size_t size>
    void _write(const std::array<Element, size>& elements) {
        for (const Element& element : elements)
            _write(element);
    }

    std::string _bytes;
};

// Past the end of the file, numbers and flags of the current format are 0; legacy fields keep what they held.
template <bool legacy>
class TKV_FieldReader {
  public:
    static constexpr bool isLegacy = legacy;

    explicit TKV_FieldReader(std::string_view bytes) : _left(bytes) {}

    template <typename... Fields>
    void operator()(Fields&... fields) {
        (_read(fields), ...);
    }
    // Replaces the list by the entries that the file really holds, whatever it says about their number.
    template <typename Element, typename ReadElement>
    void entries(DWORD count, std::vector<Element>& list, ReadElement read) {
        list.clear();
        while (list.size() < count) {
            Element element;
            read(element);
            if (_ended) break;
            list.push_back(element);
        }
    }
    // So many bytes; none when the file ends before.
    std::string_view raw(size_t count);

  private:
    void _read(LONG& number);
    void _read(DWORD& number);
    void _read(bool& flag);
    void _read(float& value);
    void _read(WideField& text);
    void _read(NarrowField& text);
    void _read(OptionPair& pair) { (*this)(pair.set, pair.value); }
    template <typename Element, size_t size>
    void _read(std::array<Element, size>& elements) {
        for (Element& element : elements)
            _read(element);
    }

    std::string_view _left;
    bool _ended = false;  // something was asked for that the file no longer held
};
extern template class TKV_FieldReader<false>;
extern template class TKV_FieldReader<true>;

// The sections, in the order of the file.

template <typename File, typename Job>
void JobSettingsFields(File& file, Job& job) {
    file(job.mode);
    if (File::isLegacy) file(job.outputFormat);
    file(job.sidesCode, job.destination, job.staple, job.mirrorAxis, job.rotation);
    file(job.copies, job.firstPage, job.lastPage);
    file(job.proofSet, job.proofSetKind, job.proofSetCount);
    file(job.collate, job.jog, job.trim);
    file(job.bodyFlag, job.bodyMedia, job.secondMedia);
    file(job.frontCoverKind, job.frontCoverPunch, job.frontCoverMedia);
    file(job.backCoverKind, job.backCoverPunch, job.backCoverMedia);
    file(job.errorPageKind, job.errorPagePunch, job.errorPageMedia);
    file(job.separator, job.separatorPunch, job.separatorMedia);
    if (File::isLegacy) file(job.chapters);
    file(job.userName, job.chargeNumber, job.operatorMessage, job.routing, job.email);
    file(job.print, job.store, job.storedJobName);
    file(job.printerRequired, job.requiredPrinter);
    file(job.ripDestination, job.ripPath);
    file(job.reserved, job.bookletSize, job.jobOption202, job.jobOption229, job.jobOption230, job.punch);
    file(job.gret);
    file(job.imageAlignment, job.sameOnBack, job.placementMode, job.alignment);
    file(job.edgeErase, job.edgeEraseSameOnBack, job.edgeEraseMode, job.edgeEraseWidths);
    file(job.spool);
    if (File::isLegacy) {
        file(job.pdfAutoCenter, job.pdfBinaryOk, job.pdfFitToPage);
        file(job.pdfMediaMatchAll, job.pdfPrintAnnotations, job.pdfPrinterHalftone);
    }
}

template <typename File, typename Options>
void OptionCheckFields(File& file, Options& options) {
    file(options.edgeToEdge, options.mediaComments);
    file(options.check1188, options.check1186, options.check1187, options.check1163, options.check1164);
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
    auto& finishing = record.finishing;
    file(finishing.fold, finishing.jog, finishing.spare, finishing.staple, finishing.output, finishing.trim);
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

template <typename File, typename Options>
void TrailerFields(File& file, Options& options) {
    file(options.paperSource, options.setting2013, options.scalingPercent);
    file(options.alignmentUnit, options.edgeEraseUnit, options.setting2015);
}
