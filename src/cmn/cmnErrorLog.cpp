#include "cmn/cmnErrorLog.h"

#include <algorithm>
#include <atomic>

#include "cmn/cmnException.h"
#include "pal/portable/pal.h"
#include "pal/portable/palLog.h"

namespace {

std::atomic<DWORD> activeIndex = TLS_OUT_OF_INDEXES;  // each thread's active log; allocated by the first activation

DWORD AllocateActiveIndex() {
    DWORD none = TLS_OUT_OF_INDEXES, index;
    if (activeIndex != none) return ERROR_SUCCESS;
    if (const DWORD error = palTlsAlloc(&index)) return error;
    if (!activeIndex.compare_exchange_strong(none, index)) palTlsFree(index);  // another thread was faster
    return ERROR_SUCCESS;
}

void LogException(const std::exception& exception) {
    palLogWrite(palLogError, "cmnErrorLog::add", "Exception - %s", exception.what());
}

}  // namespace

bool cmnErrorLog::GenericEntry::getText(LPSTR destination, ULONGLONG& size) {
    const size_t needed = _text.size() + 1;
    const bool fits = needed <= size;
    if (fits)
        std::copy_n(_text.c_str(), needed, destination);
    else
        size = needed;
    return fits;
}

cmnErrorLog::~cmnErrorLog() {
    if (palTlsGet(activeIndex) == this) palTlsSet(activeIndex, nullptr);
}

void cmnErrorLog::add(std::unique_ptr<Entry> entry) {
    if (_entries.size() >= _capacity || flags & flagClosed) return;
    try {
        _entries.push_back(std::move(entry));
    } catch (const std::exception& exception) {
        LogException(exception);
    }
}

void cmnErrorLog::add(LPCSTR text) {
    try {
        add(std::make_unique<GenericEntry>(text));
    } catch (const std::exception& exception) {
        LogException(exception);
    }
}

void cmnErrorLog::addV(DWORD, DWORD, DWORD mode, LPCSTR where, LPCSTR format, const FormatArguments<CHAR>& arguments) {
    CHAR text[2048];
    arguments.print(text, sizeof text, format);
    if (mode == modeRecord) palLogWrite(palLogError, where, "%s", text);
    add(text);
    if (mode == modeRaise) throw cmnException(where, "%s", text);
}

void cmnErrorLog::clear() {
    while (!_entries.empty())
        _entries.pop_back();
}

void cmnErrorLog::SetActive(cmnErrorLog* log) {
    if (const DWORD error = AllocateActiveIndex()) {
        palLogWrite(palLogError, "cmnErrorLog::SetActive", "Failed to initialize active  error logging store; err: %u",
                    error);
        return;
    }
    palTlsSet(activeIndex, log);
}

cmnErrorLog& cmnErrorLog::Active() {
    if (void* log = palTlsGet(activeIndex)) return *static_cast<cmnErrorLog*>(log);
    throw cmnException("cmnErrorLog::Add", "No active log to add event to");
}
