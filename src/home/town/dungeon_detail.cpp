#include "home/town/dungeon_detail.h"

#include "dialogs/purchases.h"
#include "engine/audio.h"
#include "engine/label.h"
#include "engine/sprite.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "heroes/older/destiny.h"
#include "heroes/older/older_detail.h"
#include "home/town/dungeon_looks.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/dungeon_rules.h"
#include "home/town/hero_dispatch.h"
#include "home/town/town.h"
#include "profile/basic_info.h"
#include "quests/older/local_progress.h"
#include "runtime/chance.h"
#include "runtime/game_clock.h"
#include "runtime/text.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

// Writes a percentage as a factor: 110 becomes 1.1.
std::string factorText(int64_t percent) { return plainNumber(double(percent) / 100); }

class DungeonDetailView : public View {
public:
    explicit DungeonDetailView(int64_t index) : View("QVGui04_1", "gui04_Table.gamelayer"), index(index) {
        on("QVMenu04_01", &View::close);
        on("QVMenu04_02", &DungeonDetailView::openSlot);
        on("QVMenu04_03", [] {
            ShowJustTip(
                "武将的天命值就是他在此地的每秒伤害。每多一种职业，"
                "暴击率提高5%；每有一名武将与地城天命相同，金币多得5%。");
        });
        on("QVMenu04_04",
           [this] { record().CardID[0] ? gui0603Init(record().CardID[0]) : showTip("该地城没有配置武将"); });
        on("QVMenu04_041", [index](int enemy) { attackInDungeon(index, enemy); });
        on("QVMenu04_042", [this] {
            if (checkGold(price())) GetDungeon().killAtOnce(this->index, price());
        });
        on("QVMenu04_043", [index] { GetDungeon().collect(index); });
        fill(handleDungeonFight, [this](const Value& extra) {
            if (field(extra, "startOrEnd") == 1) after(.5, [this] { close(); });
        });
        watch(GetDungeon());
        watch(GetCardMgr());
        repeatEvery(.5, &DungeonDetailView::showEnemies);
        constexpr std::array SECRETS{"小秘密：每秒天命伤害越高，杀怪时间越快！",
                                     "小秘密：配全四种职业武将，攻击暴击率最高！",
                                     "小秘密：武将与地城天命相同，金币奖励提升！"};
        child<Label>("secret")->set(SECRETS[size_t(anyOf(0, 2))]);
    }

    void refresh() override {
        child<Label>("title")->set(dungeonTitle(record()));
        child<Sprite>("element")->show(GetCardChartFlag(dataOf(record())->Chart));
        std::set<int> jobs;
        for (size_t slot = 0; slot < 4; ++slot) {
            const CardRecord* hero = GetCardMgr().getUnit(record().CardID[slot]);
            showSlot(*child<Button>("slot" + std::to_string(slot + 1)), hero);
            if (hero) jobs.insert(Repository.Card[hero->DataID]->CardType);
        }
        const std::string own =
            factorText(100 + elementBonus(record(), [](int64_t uuid) { return GetCardMgr().getUnit(uuid); }));
        const int64_t cards = monthCardBonus(GetBasicInfo().unit, gameTime());
        child<Label>("damage")->set(GetDungeon().damageIn(index));
        child<Label>("critical")->set(std::to_string(5 * jobs.size()) + "%");
        child<Label>("multiple")->set(cards ? "X(" + own + "+" + factorText(cards) + ")" : "X" + own);
        gui01_Table->dungeonCritical[index] = .05 * double(jobs.size());
        greetNewcomer();
        showEnemies();
    }

private:
    const DungeonRecord& record() const { return GetDungeon()[index]; }
    int64_t price() const {
        return instantKillPrice(record(), GetDungeon().goldFor(index, record().EnemyIndex), gameTime());
    }

    bool sharesDestiny(int64_t hero) const { return hero && GetCardChart(hero) == dataOf(record())->Chart; }

    void greetNewcomer() {
        const auto before = std::exchange(greeted, record().CardID);
        for (int64_t hero : greeted)
            if (sharesDestiny(hero) && !std::ranges::count(before, hero)) playEffect("star_up"), play("Timeline1");
    }

    // Points a finger at the slot that needs a hero, and then at the button that starts the attack.
    void showFinger() {
        const int64_t hint = gui01_Table->dungeonSetCardFlag, heroes = heroCount(record());
        NodePtr target;
        if (hint == index && heroes < 4) target = child("slot" + std::to_string(heroes + 1));
        if (hint == HINT_ATTACK && heroes > 0 && record().EnemyIndex == 0) target = child("enemy1")->child("attack");
        auto finger = child("finger");
        finger->visible = target != nullptr;
        if (target) finger->position = finger->parent()->toLocal(target->boundsInScene().centre());
    }

    void showSlot(Button& slot, const CardRecord* hero) {
        slot.selected = hero && sharesDestiny(hero->UUID);
        slot.child("vacant")->visible = !hero;
        slot.child("hero")->visible = hero;
        if (!hero) return;
        const auto data = Repository.Card[hero->DataID];
        const int chart = dataOf(record())->Chart, best = GetCardChart(hero->UUID);
        auto face = slot.child<Plate>("face");
        face->show(GetCardAvatar(hero->DataID), GetCardShowQuality(int(hero->Quality)).tier);
        face->setStars(data->Star);
        slot.child<Label>("name")->set("Lv." + std::to_string(hero->Level) + " " + data->Name);
        slot.child<Sprite>("job")->show(GetCardJobFlag(data->CardType));
        slot.child<Sprite>("best")->show(GetCardChartFlag(best));
        slot.child<Label>("value")->set(elementName(chart) +
                                        (" " + std::to_string(hero->ChartValue[size_t(chart - 1)])));
        slot.child<Label>("value")->colour = colourOf(best == chart ? "jade" : "ink");
    }

    void showEnemies() {
        for (int enemy = 1; enemy <= 3; ++enemy) showEnemy(*child("enemy" + std::to_string(enemy)), enemy);
        showFinger();
    }

    void showEnemy(Node& row, int enemy) {
        const DungeonRecord& dungeon = record();
        const size_t n = size_t(enemy - 1);
        const bool fought = dungeon.EnemyIndex == enemy, over = fought && GetDungeon().isKillOver(index),
                   runs = fought && !over;
        const bool locked = enemy > unlockedEnemies(dungeon.EnemyKilled);
        // Heroes do damage by their destiny values for the dungeon's element. If these are all 0, the heroes together
        // still do one point of damage a second.
        const int64_t damage = heroCount(dungeon) ? std::max<int64_t>(GetDungeon().damageIn(index), 1) : 0,
                      hp = int64_t(GetDungeon().enemyHP(index, enemy));
        const int64_t least = CheckIsNewRookie() ? lessonKillSeconds(GetBasicInfo().unit.RookieStepNew, dungeon) : 0;
        const int64_t seconds = fought   ? std::max<int64_t>(GetDungeon().GetDungeonEnemyEndTime(index) - gameTime(), 0)
                                : damage ? std::max(killSeconds(double(hp), damage), least)
                                         : 0;
        const int64_t gold = GetDungeon().goldFor(index, enemy) - (fought ? dungeon.ClickMoney : 0);
        row.child<Plate>("face")->show(GetCardAvatar(dataOf(dungeon)->EnemyID[n]), enemy + 1);
        row.child("face")->grey = locked;
        row.child<Label>("name")->set(Repository.Card[dataOf(dungeon)->EnemyID[n]]->Name);
        const std::string time = "用时 " + (seconds ? countdownText(seconds) : "0");
        row.child<Label>("facts")->set("生命 " + shortCount(fought ? std::min(seconds * damage, hp) : hp) +
                                       (runs ? "" : "  " + time));
        row.child<Label>("reward")->set("[pic:SMCommon03_03.png]+" + std::to_string(std::max<int64_t>(gold, 0)) +
                                        "  魔镜碎片x" + std::to_string(dataOf(dungeon)->Number[n]));
        row.child("left")->visible = row.child("instant")->visible = runs;
        row.child<Progress>("left")->part = std::min(double(seconds) / double(lengthOfKill(dungeon)), 1.);
        if (fought)
            row.child("instant")->child<Label>("price")->set("[pic:SMCommon03_01.png]" + std::to_string(price()));
        row.child("collect")->visible = over;
        auto attack = row.child("attack");
        attack->tag = enemy;
        attack->visible = dungeon.EnemyIndex == 0 && !locked;
        attack->child<Label>("price")->set(
            enemy == 1 ? "免费" : "[pic:SMCommon03_03.png]-" + shortCount(attackPrice(dungeon, enemy)));
        const std::string needed = std::to_string(KILLS_FOR_ENEMY[n]);
        row.child<Label>("state")->set(locked ? "击杀怪物" + needed + "次\n（" + std::to_string(dungeon.EnemyKilled) +
                                                    "/" + needed + "）"
                                       : runs                               ? time
                                       : dungeon.EnemyIndex != 0 && !fought ? "等待中"
                                                                            : "");
    }

    void openSlot(int slot) {
        RunRookieAtferMn();
        const int64_t hero = record().CardID[size_t(slot - 1)];
        if (hero == 0) return openHeroDispatch(index, slot);
        auto mayLeave = [this](const char* fighting, const char* chestWaits) {
            if (record().EnemyIndex == 0) return true;
            return showTip(GetDungeon().isKillOver(index) ? chestWaits : fighting), false;
        };
        win06_init({.uuid = hero,
                    .replace = whileOpen([=, this] {
                        if (mayLeave("地城战斗中,无法替换！", "需要领取宝箱后才能替换！"))
                            openHeroDispatch(index, slot);
                    }),
                    .withdraw = whileOpen([=, this] {
                        if (!mayLeave("武将战斗中,无法下阵！", "需要领取宝箱后才能下阵！")) return;
                        closeOlderDetail();
                        GetDungeon().sendSetCard(index, 0, slot);
                    })});
    }

    const int64_t index;
    std::array<int64_t, 4> greeted = record().CardID;
};

}  // namespace

void gui04_1Init(int64_t dungeon) { openView<DungeonDetailView>(dungeon); }
void closeDungeonDetail() { closeView<DungeonDetailView>(); }

void enterDungeon(int64_t index) {
    RunRookieAtferMn();
    const DungeonRecord& dungeon = GetDungeon()[index];
    if (isDungeonOpen(dungeon, gameTime())) gui04_1Init(index);
    else if (dungeon.DungeonStatus == DUNGEON_LOCKED) showTip("地城还未开启");
    else showTip(dungeon.DungeonStatus == DUNGEON_OPENING ? "地城处于开启倒计时中呢" : "地城处于升级中哦");
}

void attackInDungeon(int64_t index, int64_t enemy) {
    RunRookieAtferMn();
    const DungeonRecord& dungeon = GetDungeon()[index];
    if (heroCount(dungeon) == 0) return showTip("该地城没有配置武将");
    if (heroCount(dungeon) < heroesNeeded(enemy))
        return showTip("至少上阵" + std::to_string(heroesNeeded(enemy)) + "名武将才能击杀");
    if (dungeon.EnemyIndex == 0 && checkMoney(attackPrice(dungeon, enemy))) GetDungeon().attack(index, enemy);
}
