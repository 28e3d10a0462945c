// Bidirectional communication: a request carries a question to the printer and the answers back.
#include <bidispl.h>
#include <objbase.h>

#include <cstring>
#include <utility>

#include "com/bidi.h"
#include "com/device.h"
#include "com/object.h"
#include "spooler/printers.h"

namespace platform {
namespace {

constexpr HRESULT kNotBound = HRESULT_FROM_WIN32(ERROR_INVALID_HANDLE);
constexpr HRESULT kNotSupported = HRESULT_FROM_WIN32(ERROR_NOT_SUPPORTED);
constexpr HRESULT kUnknownSchema = HRESULT_FROM_WIN32(13005u);

// Null for nothing.
void* copyToTaskMemory(const void* bytes, size_t size) {
    // Null can also mean that memory ran out. A caller tells the two apart by the size it asked
    // for, as GetOutputData does.
    void* copy = size > 0 ? CoTaskMemAlloc(size) : nullptr;
    if (copy) std::memcpy(copy, bytes, size);
    return copy;
}

// One question and its answers. SetSchema stores the question, BidiSpl::SendRecv has send() fetch
// the answers, and the getters read them. Before sending, the result is E_FAIL and the count 0. A
// new schema does not clear old answers; the next successful send() replaces them.
class BidiRequest final : public ComObject<IBidiRequest, kIBidiRequest> {
  public:
    HRESULT STDMETHODCALLTYPE SetSchema(LPCWSTR schema) override {
        if (!schema) return E_POINTER;
        _schema = schema;
        return S_OK;
    }

    // Only questions are understood; they need no input.
    HRESULT STDMETHODCALLTYPE SetInputData(DWORD, const BYTE*, UINT) override { return E_NOTIMPL; }

    // A planned fault is what the device answered.
    HRESULT STDMETHODCALLTYPE GetResult(HRESULT* result) override {
        if (!result) return E_POINTER;
        // The call itself still succeeds; the fault goes into the result, where a caller finds the
        // device's verdict.
        const HRESULT failure = plannedFailure("IBidiRequest::GetResult", _schema);
        *result = failure ? failure : _result;
        return S_OK;
    }

    HRESULT STDMETHODCALLTYPE GetOutputData(DWORD index, LPWSTR* schema, DWORD* type, BYTE** data,
                                            ULONG* size) override {
        // Once the pointers are known to be valid, all outputs are cleared, so that a caller finds
        // null and 0 after any later failure and has nothing to free.
        if (!schema || !type || !data || !size) return E_POINTER;
        *schema = nullptr;
        *type = BIDI_NULL;
        *data = nullptr;
        *size = 0;
        // Answers count from 0, so the last valid index is one less than what GetEnumCount gives.
        if (index >= _answers.size()) return E_INVALIDARG;
        const DeviceAnswer& answer = _answers[index];
        if (const HRESULT failure = plannedFailure("IBidiRequest::GetOutputData", answer.path)) return failure;

        *schema = static_cast<LPWSTR>(copyToTaskMemory(answer.path.c_str(), (answer.path.size() + 1) * sizeof(WCHAR)));
        *data = static_cast<BYTE*>(copyToTaskMemory(answer.data.data(), answer.data.size()));
        // An answer without data has a null pointer and is no failure; null counts as one only if
        // there were bytes to copy. Either copy may have succeeded, so both are freed and reset.
        // On success the caller owns the two blocks and frees them with CoTaskMemFree.
        if (!*schema || (!*data && !answer.data.empty())) {
            CoTaskMemFree(std::exchange(*schema, nullptr));
            CoTaskMemFree(std::exchange(*data, nullptr));
            return E_OUTOFMEMORY;
        }
        *type = answer.type;
        *size = static_cast<ULONG>(answer.data.size());
        return S_OK;
    }

    HRESULT STDMETHODCALLTYPE GetEnumCount(DWORD* count) override {
        if (!count) return E_POINTER;
        if (const HRESULT failure = plannedFailure("IBidiRequest::GetEnumCount", _schema)) return failure;
        *count = static_cast<DWORD>(_answers.size());
        return S_OK;
    }

    // Called by BidiSpl::SendRecv, not through COM. It compares the text of the action, not the
    // pointer. On an early return the former result and answers stay.
    HRESULT send(std::u16string_view printerKey, std::u16string_view action) {
        if (action != BIDI_ACTION_GET_ALL) return E_INVALIDARG;
        auto answers = askDevice(printerKey, _schema);
        if (!answers) return kNotSupported;
        // An empty list means that the device was reached but does not know the schema. That goes
        // into the result, while the call returns S_OK. It has to be settled before the next line
        // moves the answers away.
        _result = answers->empty() ? kUnknownSchema : S_OK;
        _answers = std::move(*answers);
        return S_OK;
    }

  private:
    std::u16string _schema;
    HRESULT _result = E_FAIL;  // until it was sent
    std::vector<DeviceAnswer> _answers;
};

// A connection to one printer at a time. It owns the handle from OpenPrinterW and keeps the
// printer's key, under which the device is asked.
class BidiSpl final : public ComObject<IBidiSpl, kIBidiSpl> {
  public:
    HRESULT STDMETHODCALLTYPE BindDevice(LPCWSTR name, DWORD access) override {
        if (!name) return E_POINTER;
        if (const HRESULT failure = plannedFailure("IBidiSpl::BindDevice", name)) return failure;
        // Anything but BIDI_ACCESS_USER asks for the right to administer the printer.
        PRINTER_DEFAULTSW defaults = {nullptr, nullptr,
                                      access == BIDI_ACCESS_USER ? PRINTER_ACCESS_USE : PRINTER_ACCESS_ADMINISTER};
        HANDLE printer = nullptr;
        // The new printer is opened before the old one is released, so a failed attempt leaves an
        // existing binding in place.
        if (!OpenPrinterW(const_cast<LPWSTR>(name), &printer, &defaults)) return HRESULT_FROM_WIN32(GetLastError());
        release();
        _printer = printer;
        _key = PrinterName(name).key;
        return S_OK;
    }

    HRESULT STDMETHODCALLTYPE UnbindDevice() override {
        if (!_printer) return kNotBound;
        release();
        // The handle is closed by now: even when a planned failure is returned, the object is no
        // longer bound.
        return plannedFailure("IBidiSpl::UnbindDevice");
    }

    HRESULT STDMETHODCALLTYPE SendRecv(LPCWSTR action, IBidiRequest* request) override {
        if (!action || !request) return E_POINTER;
        if (!_printer) return kNotBound;
        if (const HRESULT failure = plannedFailure("IBidiSpl::SendRecv", action)) return failure;
        // send() is no part of IBidiRequest, so a request has to be of this file's own class.
        // Another implementation of the interface gets E_NOINTERFACE.
        auto* question = dynamic_cast<BidiRequest*>(request);
        return question ? question->send(_key, action) : E_NOINTERFACE;
    }

    HRESULT STDMETHODCALLTYPE MultiSendRecv(LPCWSTR, IBidiRequestContainer*) override { return E_NOTIMPL; }

  protected:
    // Closes the printer for clients that let go of the object without UnbindDevice.
    ~BidiSpl() override { release(); }

  private:
    void release() {
        if (_printer) ClosePrinter(_printer);
        _printer = nullptr;
    }

    HANDLE _printer = nullptr;
    std::u16string _key;
};

// Nothing refers to these two by name. Their constructors enter the classes in the list that
// CoCreateInstance searches.
const ComClass bidiSpl(kBidiSpl, createObject<BidiSpl>);
const ComClass bidiRequest(kBidiRequest, createObject<BidiRequest>);

}  // namespace
}  // namespace platform
