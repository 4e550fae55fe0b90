// Decides when the events of a move play. They begin in their order. An event waits until everything before it has
// ended or, if it may overlap, only until its own cells are free. So special pieces go off while other columns still
// fall.
#pragma once

#include <deque>
#include <list>

#include "puzzle/rules/events.h"

namespace puzzle {

class BoardView;

// One animation on the board. No other one uses its cells meanwhile. It says at its beginning how long it takes.
// Playback waits for nothing else, so no animation can hold up the level.
struct Act {
    Cells cells;
    std::function<double()> begin;  // begins the animation, and returns its seconds
};

class Playback {
public:
    explicit Playback(BoardView& view) : view(view) {}

    void play(std::vector<Beat> more, std::function<void()> done);
    bool isPlaying() const { return bool(whenDone); }

private:
    // An animation that waits or plays. An event has one main animation. Its others, such as the pieces that fall after
    // eliminations, follow when the main one has ended.
    struct Queued : Act {
        const Beat& beat;
        bool leads;
        Cells settles;  // the cells that get their new look when this animation has ended
        bool begun = false;
    };

    void enqueue(Beat&& beat);
    void goOn();
    void begin(std::list<Queued>::iterator act);

    BoardView& view;
    std::deque<Beat> beats;        // the events of the whole move
    std::list<Queued> acts;        // animations that haven't ended; if two share a cell, the earlier one goes first
    const Beat* latest = nullptr;  // the last event that has begun to play
    std::function<void()> whenDone;
};

}  // namespace puzzle
