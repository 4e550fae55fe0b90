// The one clock of client, transport and server. Nothing else reads the system's.
#pragma once

class Clock {
public:
    // Seconds since 1970-01-01 UTC, with a fraction.
    double now() const;
    // From then on the clock stands still and moves only by `advance`: tests and tours live an hour in a second.
    void set(double seconds);
    void advance(double seconds);
    // Runs with the device again.
    void release();

    // ---- A device whose date is wrong
    // The device's own time, without the correction.
    double device() const;
    // True if the device gets its time from the network.
    bool isSynchronized() const;
    // Makes `present` the time of this moment, and goes on from there. The correction ends when the device's own time
    // leaves the span from `from` to `to`, for instance because the network has set it.
    void correct(double present, double from, double to);
    bool isCorrected() const { return device() >= wrongFrom && device() < wrongTo; }

private:
    std::optional<double> fixed;
    double correction = 0, wrongFrom = 0, wrongTo = 0;
};

extern Clock hostClock;
