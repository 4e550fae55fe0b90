/*
 * Builds a fight's world in small steps, so that a caller can show progress between them. Each
 * call of the returned function does one step and gives the percentage reached: the world is
 * built, its sides are set, cards are prepared one per call, the combat cards are created, and at
 * 100 the fight starts.
 */
#include "battle/battle_loading.h"

#include "battle/sides.h"
#include "runtime/repository.h"

namespace {

constexpr int loadTotalNum = 200;

// Figures and skills are read with their first use; this is it.
void prepare(GameScene& world, const CardEntry& entry) {
    auto row = Repository.Card[entry.DataID];
    world.tables.body(NameId(row->Model));
    // The levels of a skill have consecutive numbers: one that begins at 500 is read as 502 at
    // level 3. Level 0 counts as 1.
    for (size_t slot = 0; slot < row->SkillID.size(); ++slot) world.tables.skill(row->SkillID[slot] + std::max(entry.SkillLv[slot], 1) - 1);
    world.tables.skill(row->Skill0);
}

struct Loading {
    std::function<std::shared_ptr<GameScene>()> build;
    std::function<void()> start;
    int percent = 0, loadNum = 0;
    std::vector<CardEntry> waiting;

    double step() {
        if (percent < 5) {
            gWorldData = build();
            return percent = 5;
        }
        if (percent < 10) {
            const Sides sides = resetCombatData(*gWorldData);
            for (auto* side : {&sides.enemies, &sides.friends}) waiting.insert(waiting.end(), side->cards.begin(), side->cards.end());
            return percent = 10;
        }
        if (percent < 99) {
            if (!waiting.empty()) prepare(*gWorldData, waiting.back()), waiting.pop_back();
            // A whole division: with loadNum at 100 it gives 10 + 44 = 54.
            percent = std::min(10 + loadNum * 89 / loadTotalNum, 98);
            if (++loadNum <= loadTotalNum) return percent;
            gWorldData->createCombatCards(true);
            return percent = 99;
        }
        if (percent == 99) start();
        return percent = 100;
    }
};

}  // namespace

// Copies of the function share one Loading, and so its progress.
std::function<double()> GameScene_init(std::function<std::shared_ptr<GameScene>()> build, std::function<void()> start) {
    return [loading = std::make_shared<Loading>(Loading{std::move(build), std::move(start)})] { return loading->step(); };
}

void GameScene_end() {
    if (!gWorldData) return;
    gWorldData->isPause = true;
    gWorldData->setSides({}, {});
}
