/*
 * Asks simulated printers about their equipment through the bidirectional COM interfaces and
 * checks the rules of COM apartments. A question binds a device, sends a request with a schema and
 * lists the answers as text, so one comparison covers path, type, size and value. The tests end by
 * counting live objects and open printers, which exposes a missing release.
 */
#include <bidispl.h>
#include <gtest/gtest.h>
#include <objbase.h>
#include <winspool.h>

#include <thread>

#include "com/bidi.h"
#include "testing/machine.h"

using namespace platform;

namespace {

// The caller owns the returned reference and must release it. On failure the expectation reports
// it and the result is null.
template <typename Interface>
Interface* create(REFCLSID classId, REFIID id) {
    void* object = nullptr;
    EXPECT_EQ(CoCreateInstance(classId, nullptr, CLSCTX_INPROC_SERVER, id, &object), S_OK);
    return static_cast<Interface*>(object);
}

// Everything that a printer answers to one question, as "path type bytes" in lines; the error when it answers nothing.
std::string ask(const WCHAR* printer, const WCHAR* schema) {
    auto* device = create<IBidiSpl>(kBidiSpl, kIBidiSpl);
    auto* request = create<IBidiRequest>(kBidiRequest, kIBidiRequest);
    std::string lines;
    // Adds the low 16 bits of an error as a line and tells the caller to stop, so E_FAIL,
    // 0x80004005, reads 16389.
    const auto failed = [&lines](HRESULT result) {
        if (FAILED(result)) lines += "failed: " + std::to_string(result & 0xFFFF) + "\n";
        return FAILED(result);
    };
    HRESULT answered = E_FAIL;
    DWORD count = 0;
    // The calls depend on each other in this order, and the first failure ends the chain with a
    // single line. GetResult carries the printer's own answer, which can fail although the sending
    // succeeded.
    if (!failed(device->BindDevice(printer, BIDI_ACCESS_USER)) && !failed(request->SetSchema(schema)) &&
        !failed(device->SendRecv(BIDI_ACTION_GET_ALL, request)) && !failed(request->GetResult(&answered)) &&
        !failed(answered) && !failed(request->GetEnumCount(&count)))
        for (DWORD i = 0; i < count; ++i) {
            LPWSTR path = nullptr;
            BYTE* data = nullptr;
            DWORD type = 0;
            ULONG size = 0;
            // One unreadable answer is noted and the rest are still listed.
            if (failed(request->GetOutputData(i, &path, &type, &data, &size))) continue;
            lines += utf8(path) + " " + std::to_string(type) + " " + std::to_string(size) +
                     (data ? " " + std::to_string(*data) : "") + "\n";
            // Path and data were allocated for the caller, who frees them.
            CoTaskMemFree(path);
            CoTaskMemFree(data);
        }
    device->UnbindDevice();
    device->Release();
    request->Release();
    return lines;
}

}  // namespace

TEST(Bidi, AsksThePrinterWhatIsInstalled) {
    Machine machine;
    machine.install({.device = {{"\\Printer.Configuration.Memory:Size", 130},
                                {"\\Printer.Configuration.HardDisk:Installed", true},
                                {"\\Printer.Layout.InputBins.Tray1:Installed", BIDI_BOOL, ""}}});
    machine.install({.name = "Press 8"});
    ASSERT_EQ(CoInitializeEx(nullptr, COINIT_APARTMENTTHREADED), S_OK);
    // The printer's name is found whatever its case. An answer without data shows size 0 and no
    // value.
    EXPECT_EQ(ask(u"press 7", u"\\Printer"),
              "\\Printer.Configuration.Memory:Size 1 4 130\n"
              "\\Printer.Configuration.HardDisk:Installed 3 4 1\n"
              "\\Printer.Layout.InputBins.Tray1:Installed 3 0\n");
    EXPECT_EQ(ask(u"Press 7", u"\\Printer.Configuration.HardDisk"),
              "\\Printer.Configuration.HardDisk:Installed 3 4 1\n");
    // A schema has to match whole parts of a path, so "Conf" does not find "Configuration". The
    // codes mean schema not supported, request not supported (50) and invalid printer name (1801).
    EXPECT_EQ(ask(u"Press 7", u"\\Printer.Conf"), "failed: 13005\n");
    EXPECT_EQ(ask(u"Press 8", u"\\Printer"), "failed: 50\n");
    EXPECT_EQ(ask(u"Press 9", u"\\Printer"), "failed: 1801\n");

    machine.fail("IBidiRequest::GetOutputData", E_FAIL, "HardDisk");
    EXPECT_EQ(ask(u"Press 7", u"\\Printer.Configuration"),
              "\\Printer.Configuration.Memory:Size 1 4 130\nfailed: 16389\n");
    EXPECT_EQ(machine.comObjects(), 0);
    EXPECT_EQ(machine.openPrinters(), 0);
    CoUninitialize();
}

TEST(Com, KeepsAThreadInItsApartment) {
    Machine machine;
    void* object = nullptr;
    const auto createBidi = [&object] {
        const HRESULT result = CoCreateInstance(kBidiSpl, nullptr, CLSCTX_INPROC_SERVER, IID_IUnknown, &object);
        if (object) static_cast<IUnknown*>(object)->Release();
        return result;
    };
    EXPECT_EQ(createBidi(), CO_E_NOTINITIALIZED);
    EXPECT_EQ(CoInitializeEx(nullptr, COINIT_MULTITHREADED), S_OK);
    // The refused change of mode does not count, but S_FALSE does, so two calls of CoUninitialize
    // are needed before creation fails again.
    EXPECT_EQ(CoInitializeEx(nullptr, COINIT_APARTMENTTHREADED), RPC_E_CHANGED_MODE);
    EXPECT_EQ(CoInitializeEx(nullptr, COINIT_MULTITHREADED), S_FALSE);
    // This thread never initializes COM itself and works only while the multithreaded apartment
    // exists.
    std::thread([&] { EXPECT_EQ(createBidi(), S_OK); }).join();  // shares the multithreaded apartment
    CoUninitialize();
    EXPECT_EQ(createBidi(), S_OK);
    CoUninitialize();
    EXPECT_EQ(createBidi(), CO_E_NOTINITIALIZED);
    EXPECT_EQ(CoInitializeEx(nullptr, COINIT_APARTMENTTHREADED), S_OK);
    // An unknown class and a known class without the wanted interface give different errors, and
    // both leave the pointer null.
    EXPECT_EQ(CoCreateInstance(IID_IUnknown, nullptr, CLSCTX_INPROC_SERVER, IID_IUnknown, &object),
              REGDB_E_CLASSNOTREG);
    EXPECT_EQ(CoCreateInstance(kBidiSpl, nullptr, CLSCTX_INPROC_SERVER, kIBidiRequest, &object), E_NOINTERFACE);
    EXPECT_EQ(object, nullptr);
    EXPECT_EQ(machine.comObjects(), 0);
    CoUninitialize();
}
