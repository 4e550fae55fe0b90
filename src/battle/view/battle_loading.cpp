#include "battle/view/battle_loading.h"

#include "battle/sides.h"
#include "battle/stage_run.h"
#include "quests/guide/guide_run.h"
#include "quests/guide/guide_state.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"

namespace {

constexpr int loadTotalNum = 200;

// Loads the figure and the skills of a fighter, which happens when they are used for the first time.
void prepare(GameScene& world, const CardEntry& entry) {
    auto row = Repository.Card[entry.DataID];
    world.tables.body(NameId(row->Model));
    for (size_t slot = 0; slot < row->SkillID.size(); ++slot)
        world.tables.skill(row->SkillID[slot] + std::max(entry.SkillLv[slot], 1) - 1);
    world.tables.skill(row->Skill0);
}

// Loads a fight in steps. The number of frames is the same for two figures as for sixty, so that the progress bar moves
// evenly.
struct Loading {
    std::function<std::shared_ptr<GameScene>()> build;
    std::function<void()> start;
    int loadPusherPer = 0, loadNum = 1;
    std::deque<CardEntry> preloadCards;

    int loadPusher() {
        if (loadPusherPer < 5) {
            gWorldData = build();
            gWorldData->random.SRANDOM(double(gameTime()));  // fights between players set a seed of their own later
            return loadPusherPer = 5;
        }
        if (loadPusherPer < 10) {
            const Sides sides = resetCombatData(*gWorldData);
            for (auto* side : {&sides.friends, &sides.enemies})
                std::ranges::copy(side->cards, std::back_inserter(preloadCards));
            return loadPusherPer = 10;
        }
        if (loadPusherPer < 99) {
            if (!preloadCards.empty()) prepare(*gWorldData, preloadCards.front()), preloadCards.pop_front();
            loadPusherPer = std::min(10 + (loadNum - 1) * 89 / loadTotalNum, 98);
            if (loadNum++ <= loadTotalNum) return loadPusherPer;
            gWorldData->createCombatCards(true);
            return loadPusherPer = 99;
        }
        if (loadPusherPer == 99) start();
        return loadPusherPer = 100;
    }
};

}  // namespace

std::function<double()> GameScene_init(std::function<std::shared_ptr<GameScene>()> build, std::function<void()> start) {
    return [loading = std::make_shared<Loading>(Loading{std::move(build), std::move(start)})] {
        return loading->loadPusher();
    };
}

void GameScene_end() {
    stopGuide();
    if (!gWorldData) return;
    gWorldData->isPause = true;
    gWorldData->clearAllCards();
    gWorldData->ensigns = {};
    gWorldData->combatData = {};
}

void GameScene_revive() {
    if (auto run = gStageRun.lock()) run->revive();
}
