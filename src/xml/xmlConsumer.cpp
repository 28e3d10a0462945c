/*
 * Default behaviour for consumers that override little: comments, data and end tags pass unlooked
 * at, and an instruction is refused only over its encoding.
 */
#include "xml/xmlConsumer.h"

#include "cmn/cmnTranscode.h"
#include "xml/xmlReport.h"

DWORD xmlConsumer::comment(LPCWSTR, DWORD, void*) { return goOn; }
DWORD xmlConsumer::elementData(LPCWSTR, DWORD, void*) { return goOn; }
DWORD xmlConsumer::endElement(const xmlName_t&, void*) { return goOn; }

DWORD xmlConsumer::instruction(const xmlName_t&, const xmlAttributes& attributes, void*) {
    // The target plays no part. The name is merely checked, since the reader chose its transcoder
    // when it was built.
    const xmlAttribute_t* encoding = attributes.findByName(TEXT("encoding"), nullptr);
    if (!encoding || EqualIgnoringCase(encoding->getValue(), cmnTranscodeUTF8::encodingName) ||
        EqualIgnoringCase(encoding->getValue(), cmnTranscodeUTF16::encodingName))
        return goOn;
    cmnErrorLog::Add(xmlReaderReport, xmlParseError, cmnErrorLog::modeRecord, "xmlConsumer::instruction",
                     "Unrecognized encoding; enc: %ls", encoding->getValue());
    return failed;
}
