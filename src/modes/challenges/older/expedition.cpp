#include "modes/challenges/older/expedition.h"

#include "battle/fight_setups.h"
#include "battle/rules/world.h"
#include "battle/view/older_host.h"
#include "dialogs/drop_cells.h"
#include "dialogs/purchases.h"
#include "dialogs/reward.h"
#include "dialogs/rules.h"
#include "heroes/hero_looks.h"
#include "heroes/older/formation_screen.h"
#include "login/server_values.h"
#include "modes/campaign/older/sweep_result.h"
#include "modes/challenges/attempts.h"
#include "modes/challenges/march_mgr.h"
#include "modes/older/mode_screen.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "profile/vip_privileges.h"
#include "runtime/game_clock.h"
#include "shop/older/town_shop.h"
#include "ui/confirm.h"
#include "ui/toast.h"

namespace {

enum { CAMP_HOLDS, CAMP_BEATEN, CAMP_PLUNDERED };  // the states of a camp, stored in `IsGet`

// Returns the first camp whose reward wasn't claimed, or the last camp.
const MarchRecord& currentCamp() {
    int64_t key = FIRST_CAMP;
    while (key < LAST_CAMP && GetMarch().units.at(key).IsGet == CAMP_PLUNDERED) ++key;
    return GetMarch().units.at(key);
}
int campNumber(const MarchRecord& camp) { return int(camp.ID - FIRST_CAMP) + 1; }
const MarchRow& campRow(const MarchRecord& camp) { return *Repository.March[100000 + campNumber(camp)]; }

// Returns the level at which an enemy fights. The last two digits of its id are its strength, and each strength is
// worth 100 levels.
int64_t enemyLevel(const MarchRecord& camp, size_t slot) {
    return getMarchEnemyLv(camp.ID, GetRoleLV()) + (camp.EnemyId[slot] % 100 - 1) * 100;
}

class CampPreview : public View {
public:
    CampPreview() : View("QVGui45.03", "QVGui45.03") {
        const MarchRecord& camp = currentCamp();
        on("QVMenu4503_02", [key = camp.ID, price = campRow(camp).Consume] {
            const BasicRecord& player = GetBasicInfo().unit;
            if (GetMarchOpenSweep(player) && key < player.HistoryMarch) showTip("本关可免费扫荡，无需花费钻石");
            else if (checkGold(price)) GetMarch().Jump(key);
        });
        on("QVMenu4503_03",
           [key = camp.ID] { gui23Init({.mode = MissionType_March, .start = [key] { GetMarch().ReadyGo(key); }}); });
        child<Label>("title")->set("第" + std::to_string(campNumber(camp)) + "关");
        child("skip")->child<Label>("price")->set("[pic:SMCommon03_01.png]" + std::to_string(campRow(camp).Consume));
        child<Button>("skip")->enabled = camp.ID <= GetBasicInfo().unit.HistoryMarch;
        showDropCells(*this, "gift", campRow(camp).Drop1);
        for (size_t slot = 0; slot < camp.EnemyId.size(); ++slot) showEnemy(camp, slot);
        const double cell = child("enemy2")->position.x - child("enemy1")->position.x;
        child("enemies")->position.x = cell / 2 * double(std::ranges::count(camp.EnemyId, 0));
    }

private:
    void showEnemy(const MarchRecord& camp, size_t slot) {
        auto cell = child("enemy" + std::to_string(slot + 1));
        cell->visible = bool(Repository.Card[camp.EnemyId[slot]]);
        if (!cell->visible) return;
        const int tier = (campNumber(camp) + 2) / 3;
        cell->child<Plate>("face")->show(GetCardAvatar(camp.EnemyId[slot]), tier);
        cell->child<Plate>("face")->setStars(tier);
        cell->child("face")->grey = camp.EnemyHP[slot] <= 0;
        cell->child<Label>("level")->set("Lv." + std::to_string(enemyLevel(camp, slot)));
        cell->child<Progress>("health")->part = double(camp.EnemyHP[slot]) / 100;
        cell->child<Progress>("anger")->part = double(camp.EnemyAnger[slot]) / 100;
    }
};

class ExpeditionView : public ModeScreen {
public:
    ExpeditionView() : ModeScreen("QVGui45", "gui45Table.gamelayer") {
        constexpr int RULES = 7, SHOP = 5;
        on("QVMenu45_01", [] { ShowRuleTip(RULES); });
        on("QVMenu45_02", [] { gui43Init(SHOP); });
        on("QVMenu45_03", &ExpeditionView::offerReset);
        on("QVMenu45_04", [] {
            if (currentCamp().IsGet == CAMP_HOLDS) openView<CampPreview>();
            if (currentCamp().IsGet == CAMP_BEATEN) GetMarch().GetReward(currentCamp().ID);
        });
        on("QVMenu45_05", &ExpeditionView::sweep);
        fill(MarchReadyGoCallBack, &ExpeditionView::fight);
        fill(MarchResetCallBack, [](const Value& answer) {
            showTip("时空远征进度重置成功");
            if (!field(answer, "rewardTab").is_null()) ShowRewardTip(field(answer, "rewardTab"));
        });
        fill(GetRewardCallBack, [](const Value& answer) { ShowRewardTip(field(answer, "rewardTab")); });
        fill(JumpCallBack, [] { closeView<CampPreview>(); });
        fill(CleanCallBack,
             [](const Value& answer) { gui22_01Init(0, field(answer, "rewardTab"), {}, false, doubled()); });
        watch(GetMarch());
        watch(GetCooldownMgr());
    }

    void refresh() override {
        const MarchRecord& camp = currentCamp();
        const int current = campNumber(camp);
        for (int n = 1; n <= LAST_CAMP - FIRST_CAMP + 1; ++n) {
            auto mark = child("camp" + std::to_string(n));
            const bool passed = n < current || (n == current && camp.IsGet == CAMP_PLUNDERED);
            mark->child("passed")->visible = passed;
            mark->child("tent")->visible = !passed;
            mark->child("tent")->grey = n > current;
            mark->child("current")->visible = n == current;
        }
        standEnemy(*child("enemy"), camp.IsGet == CAMP_HOLDS ? camp.EnemyId[0] : 0, 1.3);
        child("chest")->visible = camp.IsGet == CAMP_BEATEN;
        child<Label>("stage")->set(camp.IsGet == CAMP_PLUNDERED ? "全部通关" : "第" + std::to_string(current) + "关");
        child<Progress>("progress")->part = camp.ID == LAST_CAMP ? 1 : current / 16.;
        child("double")->visible = doubled();
        child("sweep")->visible = GetMarchOpenSweep(GetBasicInfo().unit);
        child<Button>("reset")->setText("重置 " + std::to_string(resetsLeft()));
        child<Button>("challenge")->setText(camp.IsGet == CAMP_BEATEN ? "领取奖励" : "挑战");
        child<Button>("challenge")->enabled = camp.IsGet != CAMP_PLUNDERED;
    }

private:
    static bool doubled() { return GetMarchOpenDouble(GetBasicInfo().unit, serverValues.G_ExtData, gameTime()); }
    static int64_t resetsLeft() { return resetsLeftToday(COOL_FB45_RESET_COUNT); }

    void opened() override {
        const int64_t state = currentCamp().IsGet;
        if (state != CAMP_PLUNDERED &&
            flagOfEvent(COOL_MARCH_FOR_ROOKIE, state == CAMP_BEATEN ? MODE_REWARDED : MODE_FOUGHT) == 0)
            after(0, [this] { pointAt("challenge"); });
    }

    static void fight(const Value& answer) {
        const MarchRecord& camp = GetMarch().units.at(integer(field(answer, "ID")));
        CombatData data{
            .isInCombatBuff = flag(field(answer, "isInCombatBuff")), .armyIndex = ArmyType_March, .marchID = camp.ID};
        setEnemies(data, std::vector<int>(camp.EnemyId.begin(), camp.EnemyId.end()), 0,
                   getMarchEnemyLv(camp.ID, GetRoleLV()));
        gui03_init(0, MissionType_March, std::move(data), CombatTypeMarch);
    }

    static void sweep() {
        if (!GetMarchOpenSweep(GetBasicInfo().unit)) return ShowVipTip(10, "VIP10开启远征扫荡功能");
        if (currentCamp().ID >= GetBasicInfo().unit.HistoryMarch) return showTip("已达到最高历史记录关卡,不可扫荡");
        GetMarch().Clean();
    }

    static void offerReset() {
        const MarchRecord& camp = currentCamp();
        if (resetsLeft() <= 0) return showTip("次数不足");
        if (camp.IsGet == CAMP_PLUNDERED) return GetMarch().Reset();
        if (camp.ID == FIRST_CAMP && camp.IsGet == CAMP_HOLDS && camp.PlayCount == 0)
            return showTip("远征尚未开始，无需重置");
        showEnterTip("主公，远征没有全部通关，您确定要重置当前进度吗？", {}, [] { GetMarch().Reset(); });
    }
};

}  // namespace

void gui45Init() { openView<ExpeditionView>(); }
