// When the beats of a move play. They begin in their order: each when all before it is still, or, if it overlaps, as
// soon as its own cells are free. So a special goes off, and a groundhog eats on, while other columns still fall.
#pragma once

#include <deque>
#include <list>

#include "puzzle/rules/events.h"

namespace puzzle {

class BoardView;

// A stretch of a beat's animation, which has its cells to itself. It says how long it takes, and nothing else is waited
// for: no animation can hold up the level.
struct Act {
    Cells cells;
    std::function<double()> begin;  // gives the seconds
};

class Playback {
public:
    explicit Playback(BoardView& view) : view(view) {}

    void play(std::vector<Beat> more, std::function<void()> done);
    bool isPlaying() const { return bool(whenDone); }

private:
    // A beat's own act leads. Its sequels, such as the falls of a wave, follow when that has ended.
    struct Queued : Act {
        const Beat& beat;
        bool leads;
        Cells settles;  // those of its cells that it leaves as the beat does
        bool begun = false;
    };

    void enqueue(Beat&& beat);
    void goOn();
    void begin(std::list<Queued>::iterator act);

    BoardView& view;
    std::deque<Beat> beats;        // of the whole move
    std::list<Queued> acts;        // that haven't ended; of two that share a cell, the earlier has it first
    const Beat* latest = nullptr;  // of the beats that have begun
    std::function<void()> whenDone;
};

}  // namespace puzzle
