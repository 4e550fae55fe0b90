#include "modes/campaign/stage_detail.h"

#include "battle/fight_setups.h"
#include "battle/rules/world.h"
#include "battle/view/defeat_advice.h"
#include "battle/view/older_host.h"
#include "dialogs/drop_cells.h"
#include "dialogs/get_way.h"
#include "dialogs/purchases.h"
#include "dialogs/reward_cells.h"
#include "heroes/hero_looks.h"
#include "heroes/older/formation_screen.h"
#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/map_mgr.h"
#include "modes/campaign/older/sweep_result.h"
#include "modes/challenges/attempts.h"
#include "modes/challenges/list_parts.h"
#include "modes/older/mode_screen.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/cooldown_record.h"
#include "quests/guide/gates.h"
#include "quests/older/lessons.h"
#include "ui/confirm.h"
#include "ui/toast.h"

namespace {

// Asks for a fight in a stage and begins it. The stage's page may be gone by then: while the player lines up the
// heroes, the way to a missing material may have opened the page of another stage.
void fightInStage(int64_t mission) {
    RefreshAfterReadyGo.fillOnce([mission](const Value& answer) {
        gui03_init(mission, MissionType(modeOfMission(mission)), campaignCombatData(mission, answer), CombatTypeMap);
    });
    GetMapMgr().PVEReadyGo(mission);
}

class StageDetailView : public ModeScreen {
public:
    StageDetailView(int64_t mission, MissionType mode, bool fromGetWay)
        : ModeScreen("QVGui22", "gui22Table.gamelayer"), mission(mission), mode(mode) {
        on("QVMenu22_01", &StageDetailView::challenge);
        on("QVMenu22_02", &StageDetailView::sweepOnce);
        on("QVMenu22_03", &StageDetailView::sweepMany);
        on("QVMenu22_04", &StageDetailView::offerReset);
        on("QVMenu22_11", [this] { step(-1); });
        on("QVMenu22_12", [this] { step(1); });
        fill(CleanCallback, &StageDetailView::swept);
        fill(ResetPlayCountCallBack, &View::refresh);
        watch(GetCooldownMgr());
        child("toggle")->visible = !fromGetWay;
    }

    void refresh() override {
        const MissionRow& stage = row();
        const auto boss = Repository.Card[stage.BossStatsID];
        child<Label>("heading")->set(stageNumberText(mission) + stage.MuName);
        child<Label>("story")->set(stage.MapExplain);
        child<Label>("strength")->set(stage.Fighting);
        child<Label>("cost")->set(stage.Consume);
        child<Label>("plays")->set(std::to_string(playsLeft()) + "/" + std::to_string(stage.Frequency));
        child<Stars>("stars")->count = int(stars());
        child("bossPlate")->visible = bool(boss);
        child<Label>("bossName")->set(boss ? boss->Name + " Lv." + std::to_string(stage.BossLv) : "");
        child<Stars>("bossStars")->count = child<Stars>("bossStars")->of = boss ? boss->Star : 0;
        child("double")->visible = dropsAreDoubled(GetBasicInfo().unit, mode);
        standEnemy(*child("boss"), boss ? boss->ID : stage.Monster[0], 1.2);
        showDropCells(*this, "first", stage.FirstKill);
        child("firstTaken")->visible = stars() > 0;
        showDrops();
        showEnemies();
        child("reset")->visible = mode == MissionType_Elite;
        child("sweeps")->visible = stage.EliteMonster == 1 && stars() > 0;
        child<Button>("sweepMany")->setText("扫荡" + std::to_string(mostPasses()) + "次");
    }

private:
    const MissionRow& row() const { return *Repository.Mission[mission]; }
    int64_t stars() const { return starsOfStage(GetMapMgr().units, mission); }
    int64_t playsLeft() const { return row().Frequency - valueOfEvent(joinedId(COOL_NORMAL_MAP, mission)); }
    int64_t mostPasses() const { return mode == MissionType_Elite ? 3 : 10; }
    static const BasicRecord& player() { return GetBasicInfo().unit; }

    void showDrops() {
        std::vector<Reward> goods;
        for (const Reward& prize : prizesOfDrops({row().SpecialID, row().Reward1, row().Reward}))
            if (prize.id && !std::ranges::count(goods, prize.id, &Reward::id)) goods.push_back({prize.id, 0});
        showRewardCells(*this, "drop", goods);
    }

    void showEnemies() {
        std::vector<HeroFace> enemies;
        for (int64_t monster : row().Monster)
            if (monster && !std::ranges::count(enemies, monster, &HeroFace::dataId)) enemies.push_back({monster});
        showHeroFaces(*this, "enemy", enemies);
    }

    // Shows the next or previous stage that the player can fight in: the furthest one, a boss's stage, or any elite
    // stage.
    void step(int direction) {
        const ReachedStages& stages = GetMapMgr().units;
        const int64_t frontier = frontierOf(stages, mode);
        for (int64_t key = getKeyWithDataID(mission) + direction; const int64_t other = missionOfKey(key);
             key += direction) {
            if (key > frontier || chapterOfMission(other) > lastOpenChapter(stages, mode)) break;
            if (key != frontier && mode == MissionType_Normal && Repository.Mission[other]->EliteMonster != 1) continue;
            mission = other;
            return refresh();
        }
        if (direction > 0 && missionOfKey(frontier)) showTip("下一关还未开启！");
    }

    // ---- Fighting

    void challenge() {
        constexpr int64_t WARNS_AFTER = 100103;
        if (playsLeft() <= 0) return showTip("今日本关次数已用完");
        if (mission > WARNS_AFTER && !lessonIsLeading() &&
            double(GetAllCardsFightStrenthDirect()) < 0.7 * row().Fighting)
            return showStrengthPrompt(mission, whileOpen(&StageDetailView::lineUp));
        lineUp();
        RunRookieAtferMn();
    }

    void lineUp() {
        gui23Init({.mode = mode,
                   .army = ArmyType_Campaign,
                   .start = [mission = mission] { fightInStage(mission); },
                   .leave = whileOpen(&View::close)});
    }

    // ---- Sweeping

    void sweepOnce() {
        if (refused(whySweepIsShut())) return;
        sweep(1);
    }

    void sweepMany() {
        if (!whySweepIsShut().empty()) return ShowVipTip(3, whySweepIsShut() + "，VIP3可提前开启扫荡");
        if (!GetBatchSweep(player())) return ShowVipTip(3);
        sweep(mostPasses());
    }

    void sweep(int64_t wanted) {
        if (stars() == 0) return showTip("本关扫荡还未解锁");
        if (stars() < starsForSweep(player())) return ShowVipTip(5, "三星通关即可扫荡，VIP5可一星通关扫荡");
        if (playsLeft() <= 0) return showTip("剩余次数不够");
        const int64_t affordable = GetBasicInfo().getStamina().stamina / std::max(row().Consume, 1);
        if (affordable < 1) return ShowBuyStaminaTip();
        GetMapMgr().request("clean", mission, std::min({wanted, playsLeft(), affordable}));
    }

    void swept(const Value& answer) {
        refresh();
        gui22_01Init(integer(field(answer, "wayPoint")), field(answer, "reward"), field(answer, "exReward"),
                     flag(field(answer, "lvUpFlag")), dropsAreDoubled(GetBasicInfo().unit, mode));
    }

    // A reset doesn't add to the fights that are left, so it is only sold once they are used up.
    std::string whyNoReset() const { return playsLeft() <= 0 ? "" : "今日次数尚未用完，无需重置"; }

    void offerReset() {
        if (refused(whyNoReset())) return;
        const int64_t allowed = GetPVEResetMaxCount(player());
        if (allowed == 0) {
            const int level = GetNextNeedVipLevelPVEReset(player());
            if (level > VipLevelMax) return showTip("主公，今日重置次数已经全部用完");
            return ShowVipTip(level, "VIP" + std::to_string(level) + "可增加次数");
        }
        const int64_t bought = valueOfEvent(joinedId(COOL_MAP_RESET, mission)),
                      price = stageResetPrice(mission, bought);
        showEnterTip("重置关卡次数需要花费：" + std::to_string(price) + "钻石\n是否继续？（今日还可重置" +
                         std::to_string(allowed - bought) + "次）",
                     {}, whileOpen([=, this] {
                         // A new day may have begun since the question was asked.
                         if (refused(whyNoReset())) return;
                         if (bought >= allowed) showTip("今日重置次数已用完");
                         else if (checkGold(price)) GetMapMgr().ResetPlayCount(getKeyWithDataID(mission));
                     }));
    }

    int64_t mission;
    const MissionType mode;
};

}  // namespace

void gui22Init(int64_t mission, MissionType mode, bool fromGetWay) {
    if (!getKeyWithDataID(mission) || refused(whyStageIsShut(mission))) return;
    if (!fromGetWay) *getWayWish = {};
    openView<StageDetailView>(mission, mode, fromGetWay);
}

void gotofirstfight() { fightInStage(100101); }

std::string whySweepIsShut() {
    return sweepIsOpen(GetMapMgr().units, GetBasicInfo().unit) ? "" : "通关征战3-8后开启扫荡";
}
