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

private:
    std::optional<double> fixed;
};

extern Clock hostClock;
