#pragma once

#include <mutex>

#include "engine/basics/date_time.h"

namespace Engine {

// The machine's clocks. A test or the playtest tool puts a clock of its own in their place.
class Clock {
public:
    virtual ~Clock() = default;

    // Seconds since the program started; goes on while the computer sleeps and never jumps.
    virtual double RealSeconds() const = 0;
    // The device's local date and time, as its owner has set it.
    virtual DateTime DeviceTime() const = 0;

    static Clock& Current();
    // Null brings the machine's own clock back. The clock must outlive its use.
    static void Use(Clock* clock);
};

// Stands still until it is advanced.
class SteppedClock final : public Clock {
public:
    explicit SteppedClock(DateTime start = DateTime(2026, 1, 5, 10))
        : deviceTime(start.WithKind(DateTimeKind::Local)) {}

    void Advance(double seconds);
    // Turns the device's clock without letting time pass.
    void SetDeviceTime(DateTime time);

    double RealSeconds() const override;
    DateTime DeviceTime() const override;

private:
    mutable std::mutex lock;
    double seconds = 0;
    DateTime deviceTime;
    double setAt = 0;
};

}  // namespace Engine
