#include "modes/challenges/world_boss_screen.h"

#include "battle/fight_setups.h"
#include "battle/rules/world.h"
#include "battle/view/challenge_host.h"
#include "dialogs/rules.h"
#include "dialogs/tooltip.h"
#include "heroes/hero_looks.h"
#include "items/package_mgr.h"
#include "modes/challenges/attempts.h"
#include "modes/challenges/instance_mgr.h"
#include "modes/challenges/list_parts.h"
#include "modes/challenges/world_boss_standing.h"
#include "modes/mode_rewards.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/player_base.h"
#include "quests/guide/gates.h"
#include "quests/task_lists.h"
#include "quests/task_rewards.h"
#include "runtime/game_clock.h"
#include "runtime/text.h"
#include "shop/currency_shops.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

int64_t bossFightsLeft() { return BOSS_FIGHTS_A_DAY - valueOfEvent(COOL_WORLD_BOSS); }
Reward nextEntry() { return bossEntry(heldGoods(BOSS_ENTRY_STONE), heldGoods(STONE_SHARD)); }
// True if a finished daily task gives a stone. The day's first fight against the boss finishes one.
bool stoneWaitsInTasks() {
    return std::ranges::any_of(getTaskTable().tasks, [](const DailyTask& task) {
        return task.isCanGetReward() &&
               std::ranges::count(taskRewards(*Repository.Task[task.TaskID]), BOSS_ENTRY_STONE, &Reward::id) > 0;
    });
}

class WorldBossView : public View {
public:
    WorldBossView() : View("SMGui05.15", "SMGui0515Table.gamelayer") {
        constexpr int OTHERWORLD_SHOP = 5, BOSS_RULES = 11;
        on("SMGui0515_02", SMGui0515_02);
        on("SMGui0515_05", SMGui0515_05);
        on("SMGui0515_06", [] { OtherShopLayer_init(OTHERWORLD_SHOP); });
        on("SMGui0515_07", [] { ShowRuleTip(BOSS_RULES); });
        on("SMGui0515_08", SMGui0515_08);
        on("SMGui0515_09", &WorldBossView::challenge);
        fill(BuyItemCallBack, &WorldBossView::challenge);
        fill(WorldBossReadyGoCallback, &WorldBossView::beginFight);
        watch(GetPackageMgr());
        watch(GetCooldownMgr());
        repeatEvery(1, &WorldBossView::showClock);
        showBoss();
    }

    void refresh() override {
        // The ranking and the rewards begin anew with each day's boss, so the screen closes together with its windows.
        if (bossDay(gameTime()) != day) return mGuiMgr.popToGui("SMGui0515Table.gamelayer"), close();
        child<Label>("title")->set("深渊魔王（" + std::to_string(standing.WorldBossLv) + "级）");
        child<Label>("which")->set("第" + std::to_string(standing.worldBossEnemyIndex) + "只");
        showWorldBossHp(*child<Progress>("hp"), standing.WorldBossHP);
        child<Label>("ownRank")->set(standing.selfRank ? std::to_string(standing.selfRank) : "未上榜");
        child<Label>("ownDamage")->set(standing.damageAndShare(standing.selfData.damage));
        child<Label>("tries")->set("今日剩余次数:" + std::to_string(bossFightsLeft()));
        const Reward entry = nextEntry();
        fillPrizes(*child("entry"), {{entry.id, 0}});
        child<Label>("entryName")->set("每次消耗" + Repository.Goods[entry.id]->Name);
        child<Label>("entryCount")->set(std::to_string(entry.count) + "个，拥有" + std::to_string(heldGoods(entry.id)));
        child("damagePoint")->visible = damageRewardIsDue();
        child("signPoint")->visible = bossSignRewardIsDue();
        child("nobody")->visible = standing.worldBossPlayerData.empty();
        for (size_t place = 0; place < 3; ++place) showBest(place);
    }

private:
    void showBoss() {
        constexpr int64_t PICTURE_CARDS = 55600000, SKILLS[] = {29013002, 29013003};
        if (auto figure = GetCardSprite(PICTURE_CARDS + getWorldBossDataLv(standing.WorldBossLv)))
            child("figure")->add(figure);
        for (size_t n = 0; n < std::size(SKILLS); ++n) {
            auto button = child<Button>("skill" + std::to_string(n + 1));
            button->child<Plate>("icon")->show(Repository.Skill[SKILLS[n]]->Icon);
            checkMenuItemSelectedTableAddMenuItem(button, {"Skill", SKILLS[n]});
        }
        fillPrizes(*child("loot"), {MONEY});
    }

    void showBest(size_t place) {
        auto card = child("best" + std::to_string(place + 1));
        card->visible = place < standing.worldBossPlayerData.size();
        if (!card->visible) return;
        const BossFighter& fighter = standing.worldBossPlayerData[place];
        SetAvatar(*card->child<Sprite>("face"), fighter.playerId, fighter.avatarIndex);
        card->child<Label>("name")->set(fighter.playerName);
        card->child<Label>("level")->set("Lv." + std::to_string(fighter.playerLv));
        card->child<Label>("strength")->set("战力 " + getCommaNumberString(fighter.fightStrenth));
    }

    void showClock() {
        const Calendar now = calendarOf(gameTime());
        const int64_t left = timeOf({now.year, now.month, now.day, BOSS_LEAVES}) - gameTime();
        child<Label>("clock")->set(bossCanBeFought(now.hour) ? "存在时间:" + getTimeFromSeconed(left).brief
                                                             : "开放时间未到");
    }

    void challenge() {
        if (refused(whyBossFightIsShut())) return;
        if (standing.worldBossOpenFlag == BOSS_AWAITS_LEVEL) return showTip("必须全区最高等级达到35级才开放");
        if (standing.worldBossOpenFlag != BOSS_OPEN) return showTip(BOSS_HOURS_TEXT);
        const bool hasDayPass = valueOfEvent(COOL_WORLD_BOSS_TIME) > 0;
        const Reward entry = nextEntry();
        if (heldGoods(entry.id) >= entry.count || hasDayPass) return GetInstanceMgr().WorldBossReadyGo();

        const int64_t price = bossStonePrice(valueOfEvent(COOL_BUY_WORLD_BOSS_STONE));
        const std::string offer = std::to_string(price) + "钻石进入异界一次";
        showEnterTip(stoneWaitsInTasks() ? "每日任务中有穿越石可领，仍要消耗" + offer + "吗？"
                                         : "当前穿越石不足，可消耗" + offer + "，您是否要购买？",
                     {}, whileOpen([price] {
                         // The boss may have left since the question was asked.
                         if (!refused(whyBossFightIsShut())) buyStone(price);
                     }));
    }

    static void buyStone(int64_t price) {
        const int64_t missing = price - GetBasicInfo().unit.Gold;
        if (missing > 0) showEnterTip("钻石不足,还需" + std::to_string(missing) + "钻石");
        else GetPackageMgr().BuyGoods(BOSS_ENTRY_STONE, 1);
    }

    void beginFight() {
        BattleInfoLayer_init(0, MissionType_WorldBoss, worldBossCombatData(worldBossStep(standing.WorldBossLv) - 1),
                             CombatTypeWorldBoss);
    }

    const WorldBossStanding& standing = *SMGui0515Table;
    const int64_t day = bossDay(gameTime());
};

}  // namespace

void SMGui0515Init(const Value& news) {
    SMGui0515Table->take(news);
    openView<WorldBossView>();
}

void showWorldBossHp(Progress& bar, int64_t hp) {
    bar.part = double(hp) / WorldBossHPTab;
    bar.child<Label>("text")->set(plainNumber(double(hp * 10000 / WorldBossHPTab) / 100) + "%");
}

void showWorldBossHead(Node& window) {
    window.child<Label>("which")->set(std::to_string(SMGui0515Table->WorldBossLv) + "级 第" +
                                      std::to_string(SMGui0515Table->worldBossEnemyIndex) + "只");
    showWorldBossHp(*window.child<Progress>("hp"), SMGui0515Table->WorldBossHP);
}
