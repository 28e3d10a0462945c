#include "printticket/features/embedded_file.h"

#include "pal/base64.h"
#include "pal/whole_file.h"

void PtEmbedFileAsBase64(const SchemaElement& property, WideView path) {
    const auto bytes = ReadFileOnDisk(WideText(path), kLargestEmbeddedFile);
    if (bytes) property.SetStringValue(FromAnsi(Base64Encode(*bytes)));
}
