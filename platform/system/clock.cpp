/*
 * Gives the program its time, either the real one or one set through setClock. The time calls here
 * all start from now, so they agree with each other. A set clock stands still until Sleep moves it
 * on or setClock changes it.
 */
#include "system/clock.h"

#include <windows.h>

#include <atomic>
#include <thread>

#include "kernel/computer.h"
#include "kernel/faults.h"
#include "registry/registry.h"

namespace platform {
namespace {

using std::chrono::milliseconds;

std::atomic<Time> stopped = Time{};  // the epoch itself: the real clock runs

const Resident realClock([] {}, [] { stopped = Time{}; });

SYSTEMTIME fieldsOf(Time time) {
    // Rounds down, not towards zero, so the time of day is never negative: 1 ms before 1970 is
    // 23:59:59.999 of the day before.
    const auto day = std::chrono::floor<std::chrono::days>(time);
    const std::chrono::year_month_day date(day);
    const std::chrono::hh_mm_ss clock(time - day);
    const auto word = [](auto value) { return static_cast<WORD>(value); };
    return {word(static_cast<int>(date.year())),
            word(static_cast<unsigned>(date.month())),
            word(std::chrono::weekday(day).c_encoding()),
            word(static_cast<unsigned>(date.day())),
            word(clock.hours().count()),
            word(clock.minutes().count()),
            word(clock.seconds().count()),
            word(clock.subseconds().count())};
}

// Minutes that local time lags behind UTC.
LONG zoneValue(std::u16string_view name, LONG fallback) {
    const auto value = registry::read(u"HKLM\\SYSTEM\\CurrentControlSet\\Control\\TimeZoneInformation", name);
    return value ? static_cast<LONG>(value->asNumber()) : fallback;
}

}  // namespace

Time now() {
    // Read once, so that the test and the answer use the same value while another thread sets the
    // clock.
    const Time fixed = stopped;
    return fixed == Time{} ? std::chrono::floor<milliseconds>(std::chrono::system_clock::now()) : fixed;
}

void setClock(Time time) { stopped = time; }

}  // namespace platform

using namespace platform;

void WINAPI GetSystemTime(LPSYSTEMTIME time) { *time = fieldsOf(now()); }

// The bias is subtracted: with -120 minutes, 10:00 UTC is 12:00 here. Without an active bias the
// standard one counts, and without that 0.
void WINAPI GetLocalTime(LPSYSTEMTIME time) {
    *time = fieldsOf(now() - std::chrono::minutes(zoneValue(u"ActiveTimeBias", zoneValue(u"Bias", 0))));
}

DWORD WINAPI GetTimeZoneInformation(LPTIME_ZONE_INFORMATION zone) {
    *zone = {};
    zone->Bias = zoneValue(u"Bias", 0);
    zone->DaylightBias = zoneValue(u"DaylightBias", 0);
    if (zone->DaylightBias == 0) return TIME_ZONE_ID_UNKNOWN;
    // With Bias and DaylightBias both -60, an active bias of -120 means summer and one of -60
    // winter.
    const bool summer = zoneValue(u"ActiveTimeBias", zone->Bias) == zone->Bias + zone->DaylightBias;
    return summer ? TIME_ZONE_ID_DAYLIGHT : TIME_ZONE_ID_STANDARD;
}

// A clock that was set moves on. Nobody waits for the end of a fault: it lasts as long as its test wants.
void WINAPI Sleep(DWORD milliseconds) {
    const std::chrono::milliseconds pause(milliseconds);
    // Comes before the clock is read, so a time set meanwhile is the one that moves on. Sleep has
    // no way to report an error, so the result is dropped.
    plannedFault("Sleep");  // what somebody else does meanwhile
    if (const Time fixed = stopped; fixed != Time{})
        stopped = fixed + pause;
    else if (!isAnyFaultPlanned())
        std::this_thread::sleep_for(pause);
}

// Counts from 1970 rather than from a start of the computer, and keeps the low 32 bits, so it
// starts again at 0 after about 49.7 days.
DWORD WINAPI GetTickCount() { return static_cast<DWORD>(now().time_since_epoch().count()); }
