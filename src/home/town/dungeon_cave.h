// A dungeon below the town. It is locked, counting down, or open with its figures and buttons.
#pragma once

#include "home/town/dungeon_record.h"
#include "ui/view.h"

class DungeonStage;

constexpr double CellHeight = 143;

class CaveView : public View {
public:
    explicit CaveView(int64_t index);

    void refresh() override;
    void setInSight(bool seen, bool heard);  // the dungeon's figures pause while they can't be seen
    // Moves the scenery with the scrolling: the farther a layer, the slower it moves. `aboveMiddle` is the dungeon's
    // distance from the middle of the screen.
    void shiftScenery(double aboveMiddle);
    void showOpening(std::function<void()> done);
    void showCollected(bool lastKey);

private:
    const DungeonRecord& record() const;
    void showFigures();
    void showLock();
    void showCountdown();
    void showFloor();
    void showKill();
    void showMirror();

    void tapEnemy();
    void askToUnlock();
    void askToFinish();
    void askForDragon();
    void summon();

    const int64_t index;
    std::shared_ptr<DungeonStage> stage;
    bool inEarshot = false;
    std::tuple<int64_t, std::array<int64_t, 4>, int64_t> staged;  // the level, heroes and boss that are shown now
};
