#include "ui/reward.h"

#include "engine/director.h"
#include "heroes/card_mgr.h"
#include "profile/basic_info.h"
#include "ui/hero_reveal.h"
#include "ui/scene.h"
#include "ui/window_stack.h"

namespace {
// The player's best hero with that id, wherever he stands.
CardInfo heroOf(int64_t dataId) {
    std::vector<CardInfo> heroes;
    for (auto& [uuid, unit] : GetCardMgr().units)
        if (unit.DataID == dataId) heroes.push_back(GetCardMgr().GetCardInfoByUUID(uuid));
    if (heroes.empty()) return {};
    return *std::ranges::max_element(heroes, {}, [](const CardInfo& hero) {
        return std::tuple(hero.unit->Level, hero.unit->TempLevel, hero.unit->Advanced);
    });
}

// Plays on the main screen, which then shows the hero. False where it can't.
bool revealSingleHero(const Value& rewardTab, const std::function<void()>& close) {
    const Value& heroes = field(rewardTab, "card");
    if (!heroes.is_array() || heroes.size() != 1 || rewardTab.size() != 1) return false;
    const int64_t dataId = integer(at(heroes[0], 1));
    auto host = SceneTable["combatScene"].lock();
    const CardInfo hero = heroOf(dataId);
    if (!host || host != director().scene() || !hero.unit) return false;
    mGuiMgr.popGuiByName("GetWayTip");
    mGuiMgr.popGuiByName("CardInfoLayer");
    const int list = hero.unit->isWork == 0 ? 1 : 2;  // of those in the line-up, of the others
    showCardGetInHonorShop(host, CheckIsNewCard(dataId), hero.UUID, list, 0, close);
    return true;
}
}  // namespace

void ShowRewardTip(const Value& rewardTab, const NodePtr& parent, std::function<void()> close, int style) {
    if (style == REWARD_PLAIN && revealSingleHero(rewardTab, close)) return;
    showBattleRewardLayerHorizon(parent, {}, rewardTab, std::move(close), style);
}
