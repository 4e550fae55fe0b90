#include "home/town/dungeon_upgrade.h"

#include "engine/label.h"
#include "heroes/card_mgr.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/dungeon_rules.h"
#include "profile/basic_info.h"
#include "runtime/game_clock.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

// Returns which enemies still prevent the upgrade; empty if none does.
std::string enemiesInTheWay(const DungeonRecord& dungeon) {
    const int64_t top = topEnemyKilled(dungeon.EnemyKilled);
    if (top < 3) return top == 2 ? "第三只怪还未被击杀" : "第二，三只怪还未被击杀";
    return dungeon.EnemyIndex ? "击杀状态下地城无法升级" : dungeon.BossID ? "魔化怪未被击杀" : "";
}

void confirmUpgrade(const DungeonRecord& dungeon) {
    const int advised = Repository.Mirror[dataOf(dungeon)->MirrorID + 1]->Fighting;
    const std::string question =
        advised <= GetAllCardsFightStrenthDirect()
            ? "您确定要升级" + dataOf(dungeon)->Name + "吗"
            : "您的战斗力还未达到魔镜怪推荐战斗力，是否继续升级\n下一级魔镜怪推荐战斗力:" + std::to_string(advised);
    ShowMoeyCostTip(question, dataOf(dungeon)->UpgradeGold, {},
                    [index = dungeon.DungeonIndex] { GetDungeon().setDungeonStatus(index); });
}

}  // namespace

void askToUpgradeDungeon(int64_t index) {
    const DungeonRecord& dungeon = GetDungeon()[index];
    if (dungeonLevel(dungeon) >= TOP_DUNGEON_LEVEL) return showTip("地城已到最大等级，无法再升级了！");
    if (GetBasicInfo().hasMoney(dataOf(dungeon)->UpgradeGold) && isClearedForUpgrade(dungeon) &&
        othersKeepUp(dungeon, GetDungeon().units, gameTime()))
        return confirmUpgrade(dungeon);
    if (!GetDungeon().isKillOver(index)) return showUpgradeConditions(index);
    showEnterTip("领取杀怪奖励后才可以升级，是否领取奖励？", {}, [index] {
        handleDungeonFight2.fillOnce([index] { askToUpgradeDungeon(index); });
        GetDungeon().collect(index);
    });
}

void showUpgradeConditions(int64_t index) {
    const DungeonRecord& dungeon = GetDungeon()[index];
    const std::string level = std::to_string(dungeonLevel(dungeon)), enemies = enemiesInTheWay(dungeon);
    const int64_t price = dataOf(dungeon)->UpgradeGold;
    auto window = make<View>("QVGui04.08", "QVGui04.08");
    auto condition = [&, n = 0](bool met, const std::string& words) mutable {
        const std::string row = std::to_string(++n);
        window->child("met" + row)->visible = met;
        window->child("unmet" + row)->visible = !met;
        window->child<Label>("condition" + row)->set(words);
        window->child<Label>("condition" + row)->colour = colourOf(met ? "jade" : "red");
    };
    window->child<Sprite>("scenery")->show(dataOf(dungeon)->Model + ".png");
    window->child<Label>("levels")->set(dataOf(dungeon)->Name + " Lv." + level + " → Lv." +
                                        std::to_string(dungeonLevel(dungeon) + 1));
    condition(GetBasicInfo().hasMoney(price), "金币 " + shortCount(price));
    condition(enemies.empty(), enemies.empty() ? "三只怪都已击杀" : enemies);
    condition(othersKeepUp(dungeon, GetDungeon().units, gameTime()), "其他地城都达到 LV." + level);
    showView(window);
}
