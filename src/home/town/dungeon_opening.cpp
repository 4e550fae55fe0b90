#include "home/town/dungeon_opening.h"

#include "dialogs/hero_reveal.h"
#include "dialogs/level_up.h"
#include "engine/label.h"
#include "heroes/hero_looks.h"
#include "home/town/activity_buttons.h"
#include "home/town/dungeon_looks.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/dungeon_rules.h"
#include "modes/campaign/campaign_keys.h"
#include "modes/campaign/campaign_rewards.h"
#include "modes/campaign/older/chapter_rewards.h"
#include "profile/cooldown.h"
#include "quests/guide/guide_state.h"
#include "quests/older/lessons.h"
#include "quests/older/local_progress.h"
#include "quests/seven_sign.h"
#include "quests/sign_rewards.h"
#include "shop/activities/activity_rewards.h"
#include "shop/activities/activity_rules.h"
#include "shop/first_recharge.h"
#include "shop/older/chest_draw.h"
#include "shop/recharge_table.h"
#include "shop/vip_screen.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace {

class OpeningRewardView : public View {
public:
    explicit OpeningRewardView(int kind) : View("Help05", "guideTable.finishTip"), kind(kind) {
        on("goOn", &View::close);
        const auto rewards = openingReward(kind);
        showCentredRewards(*this, "reward", rewards);
        child("cave")->visible = rewards.empty();
        child<Label>("title")->set(kind == LESSONS_END ? "初战告捷" : "地城开启");
        child<Label>("caption")->set(rewards.empty() ? "派武将进去杀怪，收集魔镜碎片" : "恭喜主公，获得以下奖励");
    }

    void close() override {
        remove();
        if (kind == 1 && CheckIsNewRookie()) showPlayerLvUp();
        if (kind == 2) tellLesson(LessonEvent::OpeningRewardClosed), GetDungeon().openThird();
        if (kind == LESSONS_END) gui51Init(2);
        for (const Reward& reward : openingReward(kind))
            if (reward.kind == CARD) ShowGettingNewCard(reward.id);
    }

private:
    static constexpr int LESSONS_END = 8;
    const int kind;
};

bool heroWaitsIn(const RewardTier& stageBox) {
    return stageBoxState(stageBox.needs()) != BOX_CLAIMED && std::ranges::count(stageBox.rewards, CARD, &Reward::kind);
}

class HeroSourcesView : public View {
public:
    HeroSourcesView() : View("QVGui02.sources", "QVGui02.sources") {
        on("moreHeroes", [this] { close(), goToMoreHeroes(); });
        struct Source {
            std::string words, picture;
        };
        std::vector<Source> sources;
        auto offer = [&](const std::string& lead, const std::string& prize, const std::string& picture = "chest.gold") {
            sources.push_back({std::to_string(sources.size() + 1) + "." + lead + "[amber]" + prize + "[/]", picture});
        };
        auto offerHero = [&](const std::string& lead, const RewardTier& gift) {
            constexpr std::array STARS{"一星", "二星", "三星", "四星", "五星", "六星"};
            for (const Reward& reward : gift.rewards)
                if (const auto hero = Repository.Card[reward.id]; reward.kind == CARD)
                    return offer(lead + STARS[size_t(std::clamp(hero->Star, 1, 6) - 1)], hero->Name,
                                 GetCardAvatar(hero->ID));
        };
        const SevenSignInfo sign = GetSevenSignInfo();
        if (isActivityOffered(ACTIVITY_FIRST_RECHARGE)) offerHero("首充礼包，必得", FirstRechargeGift[1]);
        if (sign.shown && sign.days[0] != SIGN_OPEN && sign.days[1] == SIGN_OPEN)
            offerHero("次日登录，送", SevenSignData[2]);
        else if (sign.shown && sign.days[6] == SIGN_OPEN) offerHero("七日登录，送", SevenSignData[7]);
        if (isActivityOffered(ACTIVITY_SUPER) && !hasActivityEvent(COOL_SUPER_ACTIVITY_GIFT))
            offerHero("开服嘉年华，送", SuperActivityFinal.tiers().back());
        if (GetCooldownMgr().GetCoolDownInfoByID(COOL_LUCKY_GOLDTEN_FIRST)) offer("十连抽，必得", "武将");
        else offer("首次十连抽，必得", "三星武将");
        if (normalFrontier() > 1030 && std::ranges::any_of(MissionEliteBoxReward, heroWaitsIn))
            offer("征战通关宝箱，必得", "武将");
        showRows("sources", sources.size(), [sources](Node& row, int n) {
            row.child<Plate>("prize")->show(sources[size_t(n - 1)].picture, 3);
            row.child<Label>("words")->set(sources[size_t(n - 1)].words);
        });
        fitWindowToRows(*child("body"), *child<TableView>("sources"));
        child<Button>("more")->setText(isActivityOffered(ACTIVITY_FIRST_RECHARGE) ? "首充" : "抽奖");
    }
};

}  // namespace

void previewOpeningReward(int64_t dungeon) {
    auto window = make<View>("QVGui02.11", "QVGui02.11");
    window->child<Label>("caption")->set("开启" + dataOf(GetDungeon()[dungeon])->Name + "即可获得");
    showCentredRewards(*window, "reward", openingReward(dungeon - 1000));
    showView(window);
}

void ShowRookieFinishedTip(int kind) { openView<OpeningRewardView>(kind); }
void showHeroSources() { openView<HeroSourcesView>(); }
void goToMoreHeroes() { isActivityOffered(ACTIVITY_FIRST_RECHARGE) ? gui70Init() : gui34Init(); }
