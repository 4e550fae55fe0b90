#include "dialogs/reward.h"

#include "dialogs/hero_reveal.h"
#include "engine/director.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "quests/older/lessons.h"
#include "runtime/game_clock.h"
#include "ui/scene.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {
// Returns the player's strongest hero with that id, whether the hero marches in the army or rests.
CardInfo heroOf(int64_t dataId) {
    std::vector<CardInfo> heroes;
    for (auto& [uuid, unit] : GetCardMgr().units)
        if (unit.DataID == dataId) heroes.push_back(GetCardMgr().GetCardInfoByUUID(uuid));
    if (heroes.empty()) return {};
    return *std::ranges::max_element(heroes, {}, [](const CardInfo& hero) {
        return std::tuple(hero.heroData->Level, hero.heroData->TempLevel, hero.heroData->Advanced);
    });
}

// True if the player didn't have this hero before. The server notes the hero in the same answer that brings it, so a
// note from the last seconds doesn't count.
bool isNewHero(int64_t dataId, int64_t received = 1) {
    constexpr int64_t JUST_NOW = 10;  // the seconds for which a hero counts as new
    auto* note = GetCooldownMgr().GetCoolDownInfoByID(COOL_CARD_GET * 1000 + dataId % 1000);
    return CheckIsNewCard(dataId) ||
           (note && gameTime() - note->OccurTime <= JUST_NOW && GetCardMgr().GetCardNumWithID(dataId) == received);
}

// Presents a single hero on the main screen. Returns false if that isn't possible.
bool revealSingleHero(const Value& rewardTab, const std::function<void()>& close) {
    const Value& heroes = field(rewardTab, wordOf(CARD));
    const auto kinds = std::count_if(rewardTab.begin(), rewardTab.end(), [](auto& kind) { return !kind.empty(); });
    if (!heroes.is_array() || heroes.size() != 1 || kinds != 1) return false;
    const int64_t dataId = integer(at(heroes[0], 1)), fragments = integer(at(heroes[0], 2));
    auto host = SceneTable["combatScene"].lock();
    const CardInfo hero = heroOf(dataId);
    if (!host || host != director().scene() || !hero.heroData) return false;
    mGuiMgr.popGuiByName("GetWayTip");
    mGuiMgr.popGuiByName("CardInfoLayer");
    const int list = hero.heroData->marches() ? 1 : 2;  // 1 is the list of marching heroes, 2 the list of resting ones
    showCardGetInHonorShop(host, fragments == 0 && isNewHero(dataId), hero.UUID, list, 0, close);
    return true;
}
}  // namespace

void ShowRewardTip(const Value& rewardTab, const NodePtr& parent, std::function<void()> close, int style) {
    if (style == REWARD_PLAIN && revealSingleHero(rewardTab, close)) return;
    auto closed = [close] {
        if (close) close();
        tellLesson(LessonEvent::RewardsClosed);
    };
    showBattleRewardLayerHorizon(parent, {}, rewardTab, closed, style);
}

void showRewardsAndNewHeroes(const Value& rewardTab, int style) {
    struct Received {
        int64_t best = 0, count = 0;
    };
    std::map<int, Received> received;  // by the hero's number, because copies may differ in their stars
    for (const Value& entry : field(rewardTab, wordOf(CARD))) {
        const int64_t id = integer(at(entry, 1));
        auto& [best, count] = received[heroNumber(id)];
        best = std::max(best, id);  // the id of the copy with the most stars is the highest
        count += integer(at(entry, 3), 1);
    }
    std::vector<int64_t> heroes;
    for (auto& [number, hero] : received)
        if (isNewHero(hero.best, hero.count)) heroes.push_back(hero.best);
    std::ranges::sort(heroes);  // the heroes with the most stars are celebrated first
    showBattleRewardLayerHorizon({}, {}, rewardTab, {}, style, heroes);
}

void ShowEconTip(int64_t moneyBefore, int64_t goldBefore) {
    constexpr double SECONDS = 1;
    auto& now = GetBasicInfo().unit;
    std::string text;
    if (now.Money > moneyBefore) text = "金币+" + std::to_string(now.Money - moneyBefore);
    else if (now.Gold > goldBefore) text = "蓝钻+" + std::to_string(now.Gold - goldBefore);
    else return;
    auto tip = loadLayout("Gui06.3");
    tip->blockTouches();
    showOnPlate(tip, text, colourOf("sun"), SECONDS);
    // The player may go on before the message has been read.
    director().after(SECONDS, [tip = Ref<Layout>(tip)] { tip->touch.reset(); });
}
