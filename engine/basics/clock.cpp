/*
 * Supplies the time, from the machine or from a clock put in its place. Callers go through
 * Clock::Current() each time, so a replacement takes effect at the next call. The stepped clock
 * derives its device time from the seconds advanced since that time was last set.
 */
#include "engine/basics/clock.h"

#include <atomic>
#include <chrono>
#include <ctime>

namespace Engine {

namespace {

double BootSeconds() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

const double programStart = BootSeconds();

class MachineClock final : public Clock {
public:
    double RealSeconds() const override { return BootSeconds() - programStart; }
    DateTime DeviceTime() const override {
        const std::chrono::duration<double> now = std::chrono::system_clock::now().time_since_epoch();
        return DateTime::FromUnixSeconds(now.count()).ToLocal();
    }
};

std::atomic<Clock*> replacement = nullptr;

}  // namespace

Clock& Clock::Current() {
    static MachineClock machine;
    // Read once, so that the test for null and the use see the same clock even if another thread
    // calls Use in between.
    Clock* const clock = replacement;
    return clock ? *clock : machine;
}

void Clock::Use(Clock* clock) {
    replacement = clock;
}

void SteppedClock::Advance(double by) {
    std::lock_guard guard(lock);
    seconds += by;
}

void SteppedClock::SetDeviceTime(DateTime time) {
    std::lock_guard guard(lock);
    deviceTime = time.WithKind(DateTimeKind::Local);
    // Time counts from here: set at 100 seconds and read at 105, the device time is five seconds
    // later than the one given.
    setAt = seconds;
}

double SteppedClock::RealSeconds() const {
    std::lock_guard guard(lock);
    return seconds;
}

DateTime SteppedClock::DeviceTime() const {
    std::lock_guard guard(lock);
    return deviceTime.AddSeconds(seconds - setAt);
}

}  // namespace Engine
