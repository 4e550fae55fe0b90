// The clock of client, transport and server. No other code reads the system's clock.
#pragma once

class Clock {
public:
    // Returns the seconds since 1970-01-01 UTC, with a fraction.
    double now() const;
    // Stops the clock at a time. After that only `advance` moves it, so tests and tours can skip an hour at once.
    void set(double seconds);
    void advance(double seconds);
    // Ends `set`: the clock follows the system's clock again.
    void release();

    // ---- A device whose date is wrong
    // The device's own time, without the correction.
    double device() const;
    // True if the device gets its time from the network.
    bool isSynchronized() const;
    // Sets the clock to the time `present`, from which it goes on. The correction ends when the device's own time
    // leaves the span from `from` to `to`, for instance because the network has set it.
    void correct(double present, double from, double to);
    bool isCorrected() const { return device() >= wrongFrom && device() < wrongTo; }

private:
    std::optional<double> fixed;
    double correction = 0, wrongFrom = 0, wrongTo = 0;
};

extern Clock hostClock;
