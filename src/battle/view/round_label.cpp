#include "battle/view/round_label.h"

#include "battle/sides.h"
#include "battle/stage_run.h"
#include "engine/widgets.h"
#include "heroes/card_record.h"
#include "heroes/hero_layer.h"
#include "heroes/hero_shop.h"
#include "heroes/raise_prices.h"
#include "home/coin_info.h"
#include "home/main_scene.h"
#include "modes/campaign/city_return_dialog.h"
#include "modes/campaign/conquest_rules.h"
#include "profile/basic_info.h"
#include "quests/guide/gates.h"
#include "quests/guide/guide_run.h"
#include "quests/guide/guide_scripts.h"
#include "quests/guide/guide_state.h"
#include "quests/guide/guide_steps.h"
#include "runtime/repository.h"

namespace {
constexpr std::pair<int, int64_t> GUIDE_STEPS[] = {
    {2, STEP_FIRST_TASK}, {6, STEP_CLAIM_FIRST_STAGES}};  // a stage, and the step of the tutorial that waits for it

void leadToHeroes(HeroTab tab) {
    if (openMainTab(TAB_HEROES)) showHeroTab(tab);
}

}  // namespace

Advice adviceForStage() {
    // The guide leads to two free heroes, but older builds let players skip them. Players who have finished the guide
    // have stronger heroes.
    if (GetBasicInfo().unit.RookieStep < STEP_GUIDE_OVER && whyHeroShopIsShut().empty() && freeHeroIsOnSale())
        return {"招募免费武将", [] {
                    if (openMainTab(TAB_HEROES)) openHeroShop();
                }};
    // Medals and idle gold count only if they pay for many levels. After a return to the city they do. Later even a
    // night's idle gold buys few, and another return makes the heroes much stronger.
    constexpr int64_t MANY = 20;
    auto affordsMedalLevels = [](const CardRecord* hero) {
        return hero->Level + MANY <= CardMaxLevel &&
               getLevelupCost(getCardStar(hero->DataID), hero->Level, MANY) <= GetBasicInfo().unit.Cup;
    };
    auto affordsLevels = [](const CardRecord* hero) {
        return hero->TempLevel + MANY <= CardMaxTempLevel &&
               GetCoinInfo().covers(getTempLevelupCost(getCardStar(hero->DataID), hero->TempLevel, MANY));
    };
    // A return takes all levels that idle gold has paid for. The first ones are cheap and help more than medals.
    auto affordsFirstLevels = [&](const CardRecord* hero) { return hero->TempLevel < MANY && affordsLevels(hero); };
    const auto marching = fightingHeroes(0);
    const Advice levels{"提升武将等级", [] { leadToHeroes(HEROES_MARCHING); }};
    if (std::ranges::any_of(marching, affordsFirstLevels)) return levels;
    if (whyMedalLevelsAreShut().empty() && std::ranges::any_of(marching, affordsMedalLevels))
        return {"勋章强化武将", levels.follow};
    if (std::ranges::any_of(marching, affordsLevels)) return levels;
    if (whyCityReturnIsShut().empty()) return {"回城强化武将", SMGui30_01};
    int weakest = 6;
    for (const CardRecord* hero : marching) weakest = std::min(weakest, getCardStar(hero->DataID));
    for (const HeroEntry& hero : heroesOf(HEROES_RESTING)) {
        // Two copies of a hero can't march together, so a copy can only replace the other one.
        const auto copy = std::ranges::find_if(
            marching, [&](const CardRecord* other) { return sameHero(other->DataID, hero.data()->ID); });
        if (getCardStar(hero.data()->ID) > (copy == marching.end() ? weakest : getCardStar((*copy)->DataID)))
            return {"换上高星武将", [] { leadToHeroes(HEROES_RESTING); }};
    }
    return levels;
}

RoundLabel::RoundLabel(std::shared_ptr<GameScene> shown)
    : world(std::move(shown)), layout(add(loadLayout("SMGui01.gateway"))) {
    size = layout->size;
    anchor = {.5, .5};
    refreshRoundTTF();
    every(1, [this] { showAdvice(); });
}

void RoundLabel::tick(double) {
    if (round != world->round) refreshRoundTTF();
}

void RoundLabel::refreshRoundTTF() {
    round = world->round;
    const bool runs = world->combatType == CombatTypeMap;
    auto gatewayttf = layout->child<Label>("gatewayttf");
    gatewayttf->visible = !runs;
    layout->child("gatewayNode")->visible = runs;
    if (!runs) return gatewayttf->set("远征" + std::to_string(world->MissionID % 100000));

    const int stage = world->currRound, target = int(nextGuardStage(GetBasicInfo().unit));
    layout->child<Label>("current")->set("当前" + std::to_string(stage) + "关");
    layout->child<Label>("target")->set(target < LAST_STAGE ? std::to_string(target) + "关" : "终点");
    layout->child<Progress>("share")->part = target > 0 ? std::min(double(stage) / target, 1.) : 1;
    layout->child("break")->visible = stage >= target && target < LAST_STAGE;
    const auto run = gStageRun.lock();
    auto advice = layout->child<Button>("advice");
    // New players can't follow any advice until their heroes' page is open.
    advice->visible = stage < target && run && run->isStuck() && whyHeroesAreShut().empty();
    showAdvice();
    if (advice->visible) leadToLevels();
    layout->play(stage < target ? "Timeline1" : "Timeline2");
    for (auto [waitsFor, step] : GUIDE_STEPS)
        if (stage >= waitsFor && GetBasicInfo().unit.RookieStep == step) startRookieStep(step);
    checkTeamStrength();
}

// Shows the advice that helps now. The player may have followed the last one during the same stage.
void RoundLabel::showAdvice() {
    auto advice = layout->child<Button>("advice");
    if (!advice->visible) return;
    const auto [words, follow] = adviceForStage();
    advice->setText(words);
    advice->onTap = follow;
}
