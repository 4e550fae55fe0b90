#include "battle/view/round_label.h"

#include "engine/widgets.h"
#include "profile/basic_info.h"
#include "quests/guide/guide_run.h"
#include "quests/guide/guide_state.h"
#include "quests/guide/guide_steps.h"
#include "runtime/repository.h"

namespace {
constexpr int64_t MapMaxMarch = 1036;  // the last guard boss
constexpr std::pair<int, int64_t> GUIDE_STEPS[] = {
    {2, STEP_FIRST_TASK}, {6, STEP_CLAIM_FIRST_STAGES}};  // a stage, and the step that waits for it
}  // namespace

// Both records count bosses from 1000 or 2000.
int nextGuardStage() {
    const BasicRecord& player = GetBasicInfo().unit;
    const int64_t boss =
        std::clamp<int64_t>(std::max(player.MaxMarch % 1000, player.MaxMap2 % 1000), 1, MapMaxMarch % 1000);
    return Repository.Dekaron[100000 + boss]->Mission;
}

RoundLabel::RoundLabel(std::shared_ptr<GameScene> shown)
    : world(std::move(shown)), layout(add(loadLayout("SMGui01.gateway"))) {
    size = layout->size;
    anchor = {.5, .5};
    refreshRoundTTF();
}

void RoundLabel::tick(double) {
    if (round != world->round) refreshRoundTTF();
}

void RoundLabel::refreshRoundTTF() {
    round = world->round;
    const bool run = world->combatType == CombatTypeMap;
    auto gatewayttf = layout->child<Label>("gatewayttf");
    gatewayttf->visible = !run;
    layout->child("gatewayNode")->visible = run;
    if (!run) return gatewayttf->set("远征" + std::to_string(world->MissionID % 100000));

    const int stage = world->currRound, target = nextGuardStage();
    layout->child<Label>("current")->set("当前" + std::to_string(stage) + "关");
    layout->child<Label>("target")->set(std::to_string(target) + "关");
    layout->child<Progress>("share")->part = target > 0 ? std::min(double(stage) / target, 1.) : 1;
    layout->child("break")->visible = stage >= target;
    layout->play(stage < target ? "Timeline1" : "Timeline2");
    for (auto [waitsFor, step] : GUIDE_STEPS)
        if (stage >= waitsFor && GetBasicInfo().unit.RookieStep == step) startRookieStep(step);
}
