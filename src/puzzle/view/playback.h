// Decides when the beats of a move play. They begin in their order. A beat waits until everything before it has ended
// or, if it overlaps, only until its own cells are free. So specials go off while other columns still fall.
#pragma once

#include <deque>
#include <list>

#include "puzzle/rules/events.h"

namespace puzzle {

class BoardView;

// A part of a beat's animation, which has its cells to itself. It says at its beginning how long it takes. Playback
// waits for nothing else, so no animation can hold up the level.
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
    // An act that waits or plays. The beat's own animation comes first. The beat's other acts, such as the falls after
    // a wave, follow when the first has ended.
    struct Queued : Act {
        const Beat& beat;
        bool leads;
        Cells settles;  // the cells that look as after the beat once this act has ended
        bool begun = false;
    };

    void enqueue(Beat&& beat);
    void goOn();
    void begin(std::list<Queued>::iterator act);

    BoardView& view;
    std::deque<Beat> beats;        // the beats of the whole move
    std::list<Queued> acts;        // the acts that haven't ended; if two share a cell, the earlier one goes first
    const Beat* latest = nullptr;  // the last beat that has begun
    std::function<void()> whenDone;
};

}  // namespace puzzle
