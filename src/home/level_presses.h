// Decides when a row of a list offers many levels at once: while its level-up button is held, or after three taps in a
// row. The offer disappears five seconds after the last press. Used by the lists of idle tasks and of heroes.
#pragma once

#include "engine/widgets.h"

// True while a finger is on one of the buttons in this node.
inline bool isPressedIn(const Node& node) {
    const auto* button = dynamic_cast<const Button*>(&node);
    return (button && button->held()) ||
           std::ranges::any_of(node.children(), [](const NodePtr& child) { return isPressedIn(*child); });
}

class LevelPresses {
public:
    // Called for a tap on a row's level-up button. Taps on other rows are forgotten.
    void tapped(int row) {
        for (auto& [other, press] : rows)
            if (other != row) press.count = 0;
        if (++rows[row].count >= TAPS) open(row, true);
    }

    // Called when the player buys one of the offers of many levels. The count of taps is kept, so that one more tap
    // shows the offers again.
    void bought(int row) { open(row, false); }

    // Called in each frame for each visible row. Returns true once the row's level-up button has been held long enough.
    bool watch(int row, const Node& cell, bool held, double seconds) {
        Press& press = rows[row];
        // An offer doesn't disappear under a finger. The row would change, and so the release would press nothing.
        if (press.left > 0 && isPressedIn(cell)) press.left = OFFER_SECONDS;
        press.selectTime = held ? press.selectTime + seconds : 0;
        if (press.selectTime < HOLD_SECONDS) return false;
        press.count = TAPS;
        open(row, true);
        return true;
    }

    // Called in each frame before the rows are drawn, because they show what is still offered.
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
        int count = 0;          // consecutive taps on the level-up button
        double selectTime = 0;  // seconds for which the button has been held
        double left = 0;        // seconds until the offer of many levels disappears
        bool forgets = true;    // whether the count of taps is reset when the offer disappears
    };
    std::map<int, Press> rows;
};
