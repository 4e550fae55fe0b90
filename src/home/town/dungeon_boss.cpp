#include "home/town/dungeon_boss.h"

#include "battle/fight_setups.h"
#include "battle/rules/world.h"
#include "battle/view/older_host.h"
#include "dialogs/purchases.h"
#include "engine/figure.h"
#include "engine/label.h"
#include "engine/sprite.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "heroes/older/formation_screen.h"
#include "home/town/dungeon_looks.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/dungeon_rules.h"
#include "items/drops.h"
#include "items/package_mgr.h"
#include "modes/campaign/older/sweep_result.h"
#include "modes/challenges/mirror_trial.h"
#include "profile/basic_info.h"
#include "profile/vip_privileges.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

class DungeonBossView : public View {
public:
    explicit DungeonBossView(int64_t index) : View("QVGui04.03", "QVGui04.03"), index(index) {
        on("fight", &DungeonBossView::lineUp);
        on("sweep", &DungeonBossView::sweep);
        fill(DungeonCleanCallBack, [this](const Value& extra) { close(), gui22_01Init(0, field(extra, "reward")); });

        const DungeonRecord& dungeon = GetDungeon()[index];
        const auto mirror = mirrorOf(dungeon);
        const auto boss = Repository.Card[mirror->CardID[0]];
        const std::string element = elementName(dataOf(dungeon)->Chart);
        constexpr size_t EPITHET = 6;  // length in bytes of the two characters before the hero's own name
        child<Sprite>("scenery")->show(dataOf(dungeon)->Model + ".png");
        child<Sprite>("element")->show(GetCardChartFlag(dataOf(dungeon)->Chart));
        if (auto figure = GetCardSprite(boss->ID)) child("figure")->add(figure)->scale = {-.5, .5};
        child<Label>("name")->set("Lv." + std::to_string(dungeonLevel(dungeon)) + " " + boss->Name);
        child<Stars>("stars")->count = boss->Star;
        child<Label>("strength")->set("推荐战力 " + std::to_string(mirror->Fighting));
        // A friend's server may name a dungeon that has no boss.
        const int64_t summons = GetPackageMgr().getItemCount(mirror->GoodsID) / std::max(mirror->GoodsNumber, 1);
        child<Label>("count")->set("可挑战 " + std::to_string(summons + 1) + " 次");
        child<Label>("story")->set("时空魔镜，将" + boss->Name.substr(std::min(EPITHET, boss->Name.size())) +
                                   "魔化后，传送至此，赶紧去击杀吧！");
        child<Label>("destiny")->set("天命为［" + element + "］，上阵" + element + "天命武将，基础属性＋20%");
        std::vector<Reward> enemies, goods;
        for (int card : mirror->CardID)
            if (card) enemies.push_back({card, 0});
        DropPreview drop = GetAllItemsWithDropID({mirror->Drop});
        for (const DropItem& item : drop.byType[DROP_GOODS]) goods.push_back({item.id, 0});
        showCentredRewards(*this, "enemy", enemies);
        showCentredRewards(*this, "reward", goods);
        for (size_t n = 0; n < goods.size(); ++n)
            if (auto cell = find("reward" + std::to_string(n + 1)))
                cell->child("chip")->visible = goods[n].id == MirrorChips(boss->ID);
    }

private:
    void lineUp() {
        gui23Init({.mode = MissionType_DungeonBoss, .start = [index = index] { GetDungeon().DugeonReadyGo(index); }});
    }

    void sweep() {
        if (!GetMirrorOpenSweep(GetBasicInfo().unit)) return ShowVipTip(4, "VIP4开启地城魔化怪扫荡功能");
        if (GetDungeon()[index].BossKilledSum <= 0) return showTip("需要成功击杀过本层魔镜怪才能扫荡");
        GetDungeon().DungeonClean(index);
    }

    const int64_t index;
};

}  // namespace

void showDungeonBoss(int64_t dungeon) { openView<DungeonBossView>(dungeon); }

void showMirrorInfo() {
    auto window = make<View>("QVGui04.04", "QVGui04.04");
    showCentredRewards(*window, "reward", {{500003, 0}, {520005, 0}});
    showView(window);
}

void fightDungeonBoss(const Value& readyGo) {
    const DungeonRecord& dungeon = GetDungeon()[integer(field(readyGo, "DungeonIndex"))];
    const auto mirror = mirrorOf(dungeon);
    CheckCardsBeforeFighting(ArmyType_DungeonBoss);
    CombatData data;
    setEnemies(data, mirror->CardID, int(dungeon.BossID));
    data.armyIndex = ArmyType_DungeonBoss;
    data.dungeonIndex = dungeon.DungeonIndex;
    data.Chart = dataOf(dungeon)->Chart;
    data.PlusStatsID = mirror->PlusStatsID;
    data.isInCombatBuff = flag(field(readyGo, "isInCombatBuff"));
    gui03_init(0, MissionType_DungeonBoss, std::move(data), CombatTypeMirror);
}
