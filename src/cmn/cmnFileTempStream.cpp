#include "cmn/cmnFileTempStream.h"

#include "cmn/cmnException.h"
#include "pal/portable/pal.h"

cmnFileTempStream::cmnFileTempStream() {
    constexpr LPCSTR kWhere = "cmnFileTempStream::cmnFileTempStream";
    WCHAR name[MAX_PATH];
    if (palTempFileName(name, MAX_PATH, TEXT("wf")))
        throw cmnException(kWhere, "Failed to retrieve temporary file name");
    if (!cmnFileStream::open(name, accessRead | accessWrite, createAlways, 0, nullptr))
        throw cmnException(kWhere, "Failed to create temporary file; nm: %ls, err: %d", name, palGetLastError());
}

cmnFileTempStream::~cmnFileTempStream() {
    cmnFileStream::close();
    palFileDelete(cmnFileStream::getName());
}
