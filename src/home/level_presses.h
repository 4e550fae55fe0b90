// When a row of a list offers many levels at once: while its level-up button is held, or after three taps in a row. The
// offer goes five seconds after the last press. Idle tasks and heroes share this.
#pragma once

class LevelPresses {
public:
    // A tap on the row's level-up button, which ends the run of taps on any other.
    void tapped(int row) {
        for (auto& [other, press] : rows)
            if (other != row) press.count = 0;
        if (++rows[row].count >= TAPS) open(row, true);
    }

    // A tap on one of the offers. The taps stay counted, so a single one brings the offers back later.
    void bought(int row) { open(row, false); }

    // Each frame, for the rows that can be seen. True while the button has been held long enough.
    bool watch(int row, bool held, double seconds) {
        Press& press = rows[row];
        press.selectTime = held ? press.selectTime + seconds : 0;
        if (press.selectTime < HOLD_SECONDS) return false;
        press.count = TAPS;
        open(row, true);
        return true;
    }

    void pass(double seconds) {
        for (auto& [row, press] : rows) {
            if (press.left <= 0) continue;
            press.left -= seconds;
            if (press.left <= 0 && press.forgets) press.count = 0;
        }
    }

    bool offers(int row) const { return rows.contains(row) && rows.at(row).left > 0; }

private:
    static constexpr int TAPS = 3;
    static constexpr double HOLD_SECONDS = 2, OFFER_SECONDS = 5;

    void open(int row, bool forgets) {
        rows[row].left = OFFER_SECONDS;
        rows[row].forgets = forgets;
    }

    struct Press {
        int count = 0;          // taps in a row
        double selectTime = 0;  // seconds for which the button has been held
        double left = 0;        // of the offer
        bool forgets = true;    // the count, when the offer goes
    };
    std::map<int, Press> rows;
};
