/*
 * Checks what programs learn about their surroundings: clock and time zone, environment variables,
 * user and computer names, language and version. Each test changes the Machine, by its setters or
 * by registry text, and then asks through the ordinary Windows functions. User names and
 * environments depend on the thread as well, through its token or a ServiceThread, so tests that
 * set a token revert it.
 */
#include <gtest/gtest.h>
#include <userenv.h>

#include "system/service.h"
#include "testing/machine.h"

using namespace std::chrono_literals;
using platform::Machine;
using platform::utf8;

namespace {

// Returns an empty string for a missing variable. The value has to be shorter than MAX_PATH,
// because for a longer one the call returns the size it needs and not a length.
std::string variable(const WCHAR* name) {
    WCHAR value[MAX_PATH];
    return {utf8({value, GetEnvironmentVariableW(name, value, MAX_PATH)})};
}

}  // namespace

TEST(Clock, StandsWhereItWasSetAndFollowsTheTimeZone) {
    Machine machine;
    machine.setClock(std::chrono::sys_days(2027y / 1 / 1) + 3h + 30min + 5s + 7ms);
    SYSTEMTIME time;
    GetSystemTime(&time);
    // Days of the week count from Sunday as 0, so the 5 is a Friday.
    EXPECT_EQ(std::tuple(time.wYear, time.wMonth, time.wDay, time.wDayOfWeek), std::tuple(2027, 1, 1, 5));
    EXPECT_EQ(std::tuple(time.wHour, time.wMinute, time.wSecond, time.wMilliseconds), std::tuple(3, 30, 5, 7));
    const DWORD ticks = GetTickCount();
    // Two seconds by hand and 50 ms by Sleep give exactly 2050 ticks. The equality holds because
    // the clock moves only when told to, however long the test really takes.
    machine.setClock(platform::now() + 2s);
    Sleep(50);
    EXPECT_EQ(GetTickCount(), ticks + 2050);

    TIME_ZONE_INFORMATION zone;
    EXPECT_EQ(GetTimeZoneInformation(&zone), TIME_ZONE_ID_UNKNOWN);
    // The numbers are minutes and UTC is local time plus bias: 0x12c is 300, 0xffffffc4 is -60,
    // and the active 0xf0 is 240, their sum. This makes it daylight time although the clock stands
    // in January.
    machine.setRegistry(
        "[HKLM\\SYSTEM\\CurrentControlSet\\Control\\TimeZoneInformation]\n"  // the east coast in summer
        "\"Bias\"=dword:0000012c\n\"DaylightBias\"=dword:ffffffc4\n\"ActiveTimeBias\"=dword:000000f0\n");
    EXPECT_EQ(GetTimeZoneInformation(&zone), TIME_ZONE_ID_DAYLIGHT);
    EXPECT_EQ(zone.Bias, 300);
    GetLocalTime(&time);
    // 3:30 UTC less 240 minutes is 23:30 of the day before, which is also in the year before.
    EXPECT_EQ(std::tuple(time.wYear, time.wDay, time.wHour, time.wMinute), std::tuple(2026, 31, 23, 30));
}

TEST(Environment, BelongsToTheUserWhoIsLoggedOn) {
    Machine machine;
    machine.setUser("José");
    EXPECT_EQ(variable(u"LocalAppData"), "C:\\Users\\José\\AppData\\Local");
    EXPECT_TRUE(machine.has("C:\\Users\\José\\AppData\\Local"));
    // The local folder is derived from the profile, so moving the profile moves it too.
    machine.setRegistry("[HKCU\\Volatile Environment]\n\"USERPROFILE\"=\"D:\\\\Profile\"\n");
    EXPECT_EQ(variable(u"LOCALAPPDATA"), "D:\\Profile\\AppData\\Local");

    WCHAR value[4];
    // Ten characters of D:\Profile and the terminator.
    EXPECT_EQ(GetEnvironmentVariableW(u"USERPROFILE", value, 4), 11u) << "the size that is needed";
    EXPECT_EQ(GetEnvironmentVariableW(u"NO_SUCH_THING", value, 4), 0u);
    EXPECT_EQ(GetLastError(), ERROR_ENVVAR_NOT_FOUND);
}

TEST(Environment, OfAServiceIsNotThatOfItsClient) {
    Machine machine;
    machine.setUser("anna");
    HANDLE token = nullptr;
    EXPECT_FALSE(OpenThreadToken(GetCurrentThread(), TOKEN_QUERY, TRUE, &token));
    EXPECT_EQ(GetLastError(), DWORD{ERROR_NO_TOKEN});

    // From here on this thread runs as a service that acts for anna: its own variables are those
    // of the service, while its token is that of the client.
    const platform::ServiceThread service;
    WCHAR text[MAX_PATH];
    EXPECT_EQ(utf8({text, GetTempPathW(MAX_PATH, text)}), "C:\\Windows\\Temp\\");
    EXPECT_EQ(variable(u"USERNAME"), "PRESSROOM$");
    // Opens the thread's token with the given access and expands for its user. The error is
    // fetched after CloseHandle, which relies on a successful close leaving it alone.
    const auto expand = [&](DWORD access, DWORD size) {
        EXPECT_TRUE(OpenThreadToken(GetCurrentThread(), access, TRUE, &token));
        const BOOL expanded = ExpandEnvironmentStringsForUserW(token, u"%TMP%;%NO_SUCH_THING%", text, size);
        CloseHandle(token);
        return expanded ? utf8(text) : std::to_string(GetLastError());
    };
    constexpr DWORD kAccess = TOKEN_QUERY | TOKEN_IMPERSONATE | TOKEN_DUPLICATE;
    // An unknown variable stays in the text as it was written.
    EXPECT_EQ(expand(kAccess, MAX_PATH), "C:\\Users\\anna\\AppData\\Local\\Temp;%NO_SUCH_THING%");
    EXPECT_EQ(expand(kAccess, 10), std::to_string(ERROR_INSUFFICIENT_BUFFER));
    // Querying alone is not enough; the expansion also needs the rights to impersonate and
    // duplicate.
    EXPECT_EQ(expand(TOKEN_QUERY, MAX_PATH), std::to_string(ERROR_ACCESS_DENIED));
}

TEST(Identity, NamesFollowTheirSizeProtocols) {
    Machine machine;
    machine.setUser("anna");
    WCHAR name[16];
    DWORD size = 5;
    ASSERT_TRUE(GetUserNameW(name, &size));
    EXPECT_EQ(size, 5u);  // with the terminator
    size = 4;
    EXPECT_FALSE(GetUserNameW(name, &size));
    // A refused call names the size that would do: four letters and the terminator.
    EXPECT_EQ(std::pair(GetLastError(), size), std::pair(ERROR_INSUFFICIENT_BUFFER, 5u));

    const HANDLE token = machine.token("bob");
    SetThreadToken(nullptr, token);
    size = 16;
    ASSERT_TRUE(GetUserNameW(name, &size));
    EXPECT_EQ(utf8(name), "bob");
    RevertToSelf();
    CloseHandle(token);

    size = 10;
    ASSERT_TRUE(GetComputerNameW(name, &size));
    EXPECT_EQ(std::pair(utf8(name), size), std::pair(std::string("PRESSROOM"), 9u));  // without it
    // The 9 from the successful call is passed back in on purpose. It lacks the terminator, so it
    // is one too small.
    EXPECT_FALSE(GetComputerNameW(name, &size));
    EXPECT_EQ(std::pair(GetLastError(), size), std::pair(ERROR_BUFFER_OVERFLOW, 10u));
}

TEST(Identity, LanguageAndVersionComeFromTheRegistry) {
    Machine machine;
    EXPECT_EQ(GetUserDefaultLangID(), 0x0409);
    // The sublanguage sits above the low ten bits: 2 << 10 | 0x07 is 0x0807.
    machine.setLanguage(MAKELANGID(0x07, 2));
    EXPECT_EQ(GetUserDefaultLangID(), 0x0807);

    OSVERSIONINFOW version = {};
    // The structure must state its own size first; with 0 there it is refused.
    EXPECT_FALSE(GetVersionExW(&version));
    version.dwOSVersionInfoSize = sizeof version;
    ASSERT_TRUE(GetVersionExW(&version));
    EXPECT_EQ(version.dwMajorVersion, 10u);
}
