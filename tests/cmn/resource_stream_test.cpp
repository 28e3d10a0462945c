/*
 * Reads the resources of a sample library through cmnStreamResource, by name and by number. The
 * fixture writes the library to a simulated machine and loads it before each test. A missing
 * resource does not stop the constructor; it shows when the stream is used.
 */
#include <gtest/gtest.h>

#include "cmn/cmnException.h"
#include "cmn/cmnStreamResource.h"
#include "pal/portable/pal.h"
#include "platform/sample_library.h"
#include "test_streams.h"
#include "testing/machine.h"

namespace {

constexpr LPCWSTR kLibrary = TEXT("C:\\Driver\\Sample.dll");

class ResourceStream : public ::testing::Test {
  protected:
    ResourceStream() {
        machine.write("C:\\Driver\\Sample.dll", SampleLibrary());
        module.reset(LoadLibraryW(kLibrary));
    }

    // The order matters: members are destroyed in reverse, so the module is let go while the
    // machine still exists.
    platform::Machine machine;
    LoadedModule module;
};

}  // namespace

TEST_F(ResourceStream, ReadsAResourceByNumberAndByNameEvenInQuotationMarks) {
    cmnStreamResource named(kLibrary, module.get(), TEXT("DATA"), TEXT("abc"));
    // The resource holds ten bytes, so one before the end is 9, and a read of five gets the single
    // byte left.
    EXPECT_EQ(named.seek(-1, cmnStream::fromEnd), 9);
    EXPECT_EQ(ReadFrom(named, 5), "9");
    EXPECT_EQ(ReadFrom(named, 5), "");
    EXPECT_EQ(WriteTo(named, "x"), -1);
    cmnStreamResource numbered(kLibrary, module.get(), TEXT("DATA"), 101);
    EXPECT_EQ(numbered.getSize(), 9u);
    EXPECT_EQ(ReadFrom(numbered, 50), "by number");
}

TEST_F(ResourceStream, SaysWhichResourceIsMissing) {
    const auto messageOf = [](cmnStreamResource&& stream) {
        EXPECT_EQ(ReadFrom(stream, 1), "error 9");
        EXPECT_EQ(stream.seek(0, cmnStream::fromStart), -1);
        try {
            // read and seek can return a failure; getSize raises one, and only its text names the
            // resource.
            stream.getSize();
        } catch (const cmnException& exception) {
            return std::string(exception.what());
        }
        return std::string("nothing was raised");
    };
    EXPECT_EQ(messageOf({kLibrary, module.get(), TEXT("DATA"), TEXT("none")}),
              "cmnStreamResource::getSize: Failed to load resource data; nm: none, sect: DATA");
    // The number selects the other constructor, so the message says "id" where a name gives "nm".
    EXPECT_EQ(messageOf({kLibrary, module.get(), TEXT("DATA"), 7}),
              "cmnStreamResource::getSize: Failed to load resource data; id: 7, sect: DATA");
}
