/*
 * Shows the current round against a goal stage in map combat, and otherwise just an expedition
 * number. The goal comes from the player's records by way of a table. The constructor fills the
 * label, and ticks refill it only when the world's `round` has changed.
 */
#include "battle/round_label.h"

#include "engine/widgets.h"
#include "profile/basic_info.h"
#include "runtime/repository.h"

namespace {
constexpr int64_t MapMaxMarch = 1036;  // the last guard boss
}

// Both records count bosses from 1000 or 2000.
int nextGuardStage() {
    const BasicRecord& player = GetBasicInfo().unit;
    // With records 1012 and 2015 this gives 15, so row 100015 is read; the upper limit is 36.
    const int64_t boss =
        std::clamp<int64_t>(std::max(player.MaxMarch % 1000, player.MaxMap2 % 1000), 1, MapMaxMarch % 1000);
    return Repository.Dekaron[100000 + boss]->Mission;
}

RoundLabel::RoundLabel(std::shared_ptr<GameScene> shown) : world(std::move(shown)), layout(add(loadLayout("SMGui01.gateway"))) {
    size = layout->size;
    anchor = {.5, .5};
    refreshRoundTTF();
}

void RoundLabel::tick(double) {
    if (round != world->round) refreshRoundTTF();
}

void RoundLabel::refreshRoundTTF() {
    round = world->round;
    auto current = layout->child<Label>("current"), target = layout->child<Label>("target");
    const bool run = world->combatType == CombatTypeMap;
    layout->child("way")->visible = run;
    if (!run) return current->set("远征" + std::to_string(world->MissionID % 100000));
    const int stage = nextGuardStage();
    current->set("当前" + std::to_string(world->currRound) + "关");
    target->set(std::to_string(stage) + "关");
    // Round 6 of stage 8 gives 0.75. A stage of 0 can't be divided by, so it counts as full.
    layout->child<Progress>("share")->part = stage > 0 ? std::min(double(world->currRound) / stage, 1.) : 1;
    layout->play(world->currRound < stage ? "Timeline1" : "Timeline2");
}
