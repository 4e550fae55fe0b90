#include "puzzle/view/playback.h"

#include "puzzle/view/animations.h"

namespace puzzle {

namespace {

Cells changedBetween(const BoardState& before, const BoardState& after) {
    Cells changed;
    for (Cell cell : ALL_CELLS)
        if (before[cell] != after[cell]) changed.add(cell);
    return changed;
}

// The cells that an event's own animation needs. Most take the whole board, so that nothing overlaps them.
Cells cellsOf(const Event& event, Cells changed) {
    if (std::holds_alternative<GroundhogWalked>(event) || std::holds_alternative<GroundhogArrived>(event) ||
        std::holds_alternative<Tip>(event))
        return changed;
    const auto* wave = std::get_if<Wave>(&event);
    if (!wave) return ALL_CELLS;
    for (const SubsetAction& subset : wave->set)
        for (const CellAction& action : subset.list) changed.add(action.cell);
    return changed;
}

std::vector<Act> sequelsOf(BoardView& view, const Beat& beat) {
    if (const auto* wave = std::get_if<Wave>(&beat.event)) return fallsOf(view, wave->downAction, beat.after);
    if (const auto* walk = std::get_if<GroundhogWalked>(&beat.event); walk && walk->last)
        return {{{}, [] { return GROUNDHOG_STEP_SECONDS + GROUNDHOG_REST_SECONDS; }}};
    return {};
}

}  // namespace

void Playback::play(std::vector<Beat> more, std::function<void()> done) {
    for (Beat& beat : more) enqueue(std::move(beat));
    whenDone = std::move(done);
    goOn();
}

void Playback::enqueue(Beat&& next) {
    const Cells changed = changedBetween(beats.empty() ? view.shown : beats.back().after, next.after);
    const Beat& beat = beats.emplace_back(std::move(next));
    const std::vector<Act> sequels = sequelsOf(view, beat);
    Cells later;
    for (const Act& sequel : sequels) later = later | sequel.cells;

    const Cells own = cellsOf(beat.event, changed - later);
    auto show = [&view = view, &beat] {
        const double screenSeconds = view.surroundings.begins(beat);
        return std::max(screenSeconds,
                        std::visit([&](const auto& event) { return animate(view, event, beat.after); }, beat.event));
    };
    acts.push_back({{own, show}, beat, true, own - later});
    for (const Act& sequel : sequels) acts.push_back({sequel, beat, false, sequel.cells});
}

// Begins all animations that may begin now.
void Playback::goOn() {
    const bool still = acts.empty() || (acts.front().leads && !acts.front().begun);
    if (still && latest) view.mended += view.match(latest->after);
    if (acts.empty()) {
        latest = nullptr;
        beats.clear();
        return std::exchange(whenDone, nullptr)();
    }

    Cells busy;
    const Beat* led = nullptr;  // the last event whose main animation hasn't ended
    for (auto act = acts.begin(); act != acts.end(); ++act) {
        const bool free = !(act->cells & busy);
        if (act->leads) led = &act->beat;
        if (!act->begun) {
            if (act->leads && act != acts.begin() && !(act->beat.overlaps && free)) return;
            if (act->leads || (free && led != &act->beat)) begin(act);
        }
        busy = busy | act->cells;
    }
}

void Playback::begin(std::list<Queued>::iterator act) {
    act->begun = true;
    if (act->leads) latest = &act->beat;
    view.after(act->begin(), [this, act] {
        view.mended += view.match(act->beat.after, act->settles);
        acts.erase(act);
        goOn();
    });
}

}  // namespace puzzle
