#include "printticket/feature_table.h"

#include "printticket/features/handlers.h"

namespace {

// Readers rely on the order: scaling takes the paper that the first row has read, and binding the orientation.
constexpr PTFeatureRow kRows[] = {
    // page, document, job, writer, reader
    {"PageMediaSize"_psk, {}, {}, WritePageMediaSize, ReadPageMediaSize},
    {"PageMediaType"_psk, {}, {}, WritePageMediaType, ReadPageMediaType},
    {"PageMediaColor"_psk, {}, {}, WritePageMediaColor, ReadPageMediaColor},
    {"PageInputBin"_psk, "DocumentInputBin"_psk, "JobInputBin"_psk, WritePageInputBin, ReadInputBin,
     &PTFeatureRow::page},
    {"PageResolution"_psk, {}, {}, WritePageResolution, ReadPageResolution},
    {{}, "DocumentDuplex"_psk, "JobDuplexAllDocumentsContiguously"_psk, WriteDocumentDuplex, ReadDuplex},
    {"PageOutputColor"_psk, {}, {}, WritePageOutputColor, ReadPageOutputColor},
    {"PageOutputBin"_psk, "DocumentOutputBin"_psk, "JobOutputBin"_psk, WriteDocumentOutputBin, ReadOutputBin},
    {{}, {}, "JobPageOrder"_psk, WriteJobPageOrder, ReadJobPageOrder},
    {"PageOrientation"_psk, {}, {}, WritePageOrientation, ReadPageOrientation},
    {"PageRotate180"_qim, {}, {}, WritePageRotate180, ReadPageRotate180},
    {{}, "DocumentCollate"_psk, "JobCollateAllDocuments"_psk, WriteDocumentCollate, ReadCollate},
    {{}, "DocumentNUp"_psk, "JobNUpAllDocumentsContiguously"_psk, WriteDocumentNUp, ReadNUp},
    {"PagePoster"_psk, {}, {}, WritePagePoster, ReadPagePoster},
    {"PageWatermark"_psk, {}, {}, WritePageWatermark, ReadPageWatermark},
    {"PageDeviceFontSubstitution"_psk, {}, {}, WritePageDeviceFontSubstitution, ReadPageDeviceFontSubstitution},
    {"PageScaling"_psk, {}, {}, WritePageScaling, ReadPageScaling},
    {{}, "DocumentScaling"_qim, {}, WriteDocumentScaling, ReadDocumentScaling},
    {{}, "DocumentCoverFront"_qim, {}, WriteDocumentCoverFront, ReadDocumentCoverFront},
    {{}, "DocumentCoverBack"_qim, {}, WriteDocumentCoverBack, ReadDocumentCoverBack},
    {{}, "DocumentBinding"_psk, "JobBindAllDocuments"_psk, WriteDocumentBinding, ReadBinding},
    {{}, "DocumentStaple"_psk, "JobStapleAllDocuments"_psk, WriteDocumentStaple, ReadStaple},
    {{}, "DocumentHolePunch"_psk, "JobHolePunch"_psk, WriteDocumentHolePunch, ReadHolePunch},
    {"PageICMRenderingIntent"_psk, {}, {}, WritePageICMRenderingIntent, ReadPageICMRenderingIntent},
    {"PageTrueTypeFontMode"_psk, {}, {}, WritePageTrueTypeFontMode, ReadPageTrueTypeFontMode},
    {"PageBorderless"_psk, {}, {}, WritePageBorderless, ReadPageBorderless},
    {"PageMirrorImage"_psk, {}, {}, WritePageMirrorImage, ReadPageMirrorImage},
    {"PageNegativeImage"_psk, {}, {}, WritePageNegativeImage, ReadPageNegativeImage},
    {"PageBlackText"_qim, {}, {}, WritePageBlackText, ReadPageBlackText},
    {{}, "DocumentOverlay"_qim, {}, WriteDocumentOverlay, ReadDocumentOverlay},
    {{}, "DocumentInterleaves"_qim, {}, WriteDocumentInterleaves, ReadDocumentInterleaves},
    {{}, "DocumentSeparatorSheet"_psk, {}, WriteDocumentSeparatorSheet, ReadDocumentSeparatorSheet},
    {"PageColorManagement"_psk, {}, {}, WritePageColorManagement, ReadPageColorManagement},
    {"PagePhotoPrintingIntent"_psk, {}, {}, WritePagePhotoPrintingIntent, ReadPagePhotoPrintingIntent},
    {{},
     {},
     "JobDigitalSignatureProcessing"_psk,
     WriteJobDigitalSignatureProcessing,
     ReadJobDigitalSignatureProcessing},
    {{}, "DocumentPSFormat"_qim, {}, WriteDocumentPSFormat, ReadDocumentPSFormat},
    {{}, "DocumentPSControlD"_qim, {}, WriteDocumentPSControlD, ReadDocumentPSControlD},
    {{}, "DocumentPSErrorPage"_qim, {}, WriteDocumentPSErrorPage, ReadDocumentPSErrorPage},
    {{}, "DocumentPSImageCompression"_qim, {}, WriteDocumentPSImageCompression, ReadDocumentPSImageCompression},
    {{}, "DocumentPSHalftone"_qim, {}, WriteDocumentPSHalftone, ReadDocumentPSHalftone},
    {{}, "DocumentScreen"_oem, {}, WriteDocumentScreen, ReadDocumentScreen},
    {{}, "DocumentProfile"_oem, {}, WriteDocumentProfile, ReadDocumentProfile},
    {{}, "DocumentColorCorrection"_oem, {}, WriteDocumentColorCorrection, ReadDocumentColorCorrection},
    {{}, {}, "JobImageType"_oem, WriteJobImageType, ReadJobImageType},
    {{}, {}, "JobInterleaving"_mxdw, WriteJobInterleaving, ReadJobInterleaving},
    {{}, "DocumentHeader"_oem, {}, WriteDocumentHeader, ReadDocumentHeader},
    {{}, "DocumentFooter"_oem, {}, WriteDocumentFooter, ReadDocumentFooter},
};

}  // namespace

constinit const std::span<const PTFeatureRow> PTFeatureTable = kRows;
