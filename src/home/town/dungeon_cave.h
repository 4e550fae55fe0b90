// One home dungeon under the town, in cross-section: locked, counting down, or open with its figures and buttons.
#pragma once

#include "home/town/dungeon_record.h"
#include "ui/view.h"

class DungeonStage;

constexpr double CellHeight = 143;

class CaveView : public View {
public:
    explicit CaveView(int64_t index);

    void refresh() override;
    void setInSight(bool seen, bool heard);  // its figures rest while nobody sees them
    void shiftScenery(double aboveMiddle);   // of the screen: the farther a layer, the more it lags behind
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
    std::tuple<int64_t, std::array<int64_t, 4>, int64_t> staged;  // the level, heroes and boss that it shows
};
