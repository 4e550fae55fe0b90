#include "home/town/dungeon_cave.h"

#include "battle/view/dungeon_stage.h"
#include "dialogs/purchases.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "engine/label.h"
#include "engine/sprite.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "home/town/dungeon_boss.h"
#include "home/town/dungeon_detail.h"
#include "home/town/dungeon_looks.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/dungeon_opening.h"
#include "home/town/dungeon_rules.h"
#include "home/town/dungeon_speed_up.h"
#include "home/town/dungeon_upgrade.h"
#include "home/town/town.h"
#include "items/package_mgr.h"
#include "modes/campaign/campaign_keys.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/vip_privileges.h"
#include "quests/older/lessons.h"
#include "quests/older/local_progress.h"
#include "runtime/game_clock.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"

namespace {

// How fast each layer of the scenery moves, beginning with the farthest one.
constexpr std::array SubScaleTable{.38, .26, .16, .08};

int64_t shardsFor(const DungeonRecord& dungeon) { return GetPackageMgr().getItemCount(mirrorOf(dungeon)->GoodsID); }

bool hasDragonStruck(const DungeonRecord& dungeon) {
    const CooldownRecord* today = GetCooldownMgr().GetCoolDownInfoByID(COOL_DUNGEON_CUT_TIME);
    return today && today->Flag[flagOf(dungeon)] != 0;
}

// True if the player is as strong as the dungeon's mirror boss requires.
bool canBeatBoss(const DungeonRecord& dungeon) {
    return mirrorOf(dungeon)->Fighting <= GetAllCardsFightStrenthDirect();
}

// True if the player can call the dragon, which defeats a dungeon's enemy at once. The third dungeon must be unlocked
// for that, or only the second one if the player takes the town's lessons.
bool isDragonKnown() { return GetDungeon()[CheckIsNewRookie() ? 1002 : 1003].DungeonStatus != DUNGEON_LOCKED; }

}  // namespace

CaveView::CaveView(int64_t index) : View("QVGui02"), index(index) {
    on("QVMenu02_30", &CaveView::askToUnlock);
    on("QVMenu02_02", &CaveView::askToFinish);
    on("QVMenu02_03", [index] { askToUpgradeDungeon(index); });
    on("QVMenu02_04", &CaveView::tapEnemy);
    on("QVMenu02_05", [index] { enterDungeon(index); });
    on("QVMenu02_06", [index] { previewOpeningReward(index); });
    on("QVMenu02_15", &CaveView::askForDragon);
    on("QVMenu02_20", [index] { showSpeedLayer(index); });
    on("QVMenu0206_01", &CaveView::summon);
    on("QVMenu0206_02", showMirrorInfo);
    on("QVMenu0402_01", [index](int enemy) { attackInDungeon(index, enemy); });
    on("QVMenu0402_02", [index] { RunRookieAtferMn(), GetDungeon().collect(index); });
    on("QVMenu0402_03", [index] { GetDungeon().reportTaps(index); });
    on("QVMenu0402_04", [index] { showDungeonBoss(index); });
    watch(GetDungeon());
    repeatEvery(.5, &View::refresh);
    child<Sprite>("number")->show("QVUI03_5" + std::to_string(index - 1000) + ".png");
}

const DungeonRecord& CaveView::record() const { return GetDungeon()[index]; }
void CaveView::setInSight(bool seen, bool heard) {
    child("figures")->pace = seen, child("figures")->visible = seen;
    inEarshot = heard;
    if (stage) stage->inEarshot = heard;
}

void CaveView::shiftScenery(double aboveMiddle) {
    constexpr double REACH = 100;  // limits the scenery's movement, so that the edges of its layers stay hidden
    for (size_t n = 0; n < SubScaleTable.size(); ++n)
        child("layer" + std::to_string(n + 1))->position.y =
            size.h / 2 - SubScaleTable[n] * std::clamp(aboveMiddle / 2, -REACH, REACH);
}

void CaveView::refresh() {
    const DungeonRecord& dungeon = record();
    const int chart = dataOf(dungeon)->Chart;
    const bool open = isDungeonOpen(dungeon, gameTime());
    for (const char* part : {"wall", "layer1", "layer2", "layer3", "layer4", "floor"})
        child<Sprite>(part)->show(dataOf(dungeon)->Model + "." + part);
    child<Sprite>("element")->show(GetCardChartFlag(chart));
    child<Label>("title")->set(dungeonTitle(dungeon));
    child<Label>("title")->colour = colourOf(elementColour(chart));
    child<Stars>("stars")->count = int(dungeon.MirrorStar);
    child("stars")->visible = open && dungeonLevel(dungeon) < TOP_DUNGEON_LEVEL;
    child("open")->visible = open;
    child("gloom")->visible = !open;
    child("locked")->visible = dungeon.DungeonStatus == DUNGEON_LOCKED;
    child("countdown")->visible = isCountingDown(dungeon, gameTime());
    showFigures();
    if (open) showFloor(), showKill(), showMirror();
    else if (dungeon.DungeonStatus == DUNGEON_LOCKED) showLock();
    else showCountdown();
}

void CaveView::showFigures() {
    const DungeonRecord& dungeon = record();
    const auto cast = std::tuple(dungeon.DungeonID, dungeon.CardID, dungeon.BossID);
    if (!stage || staged != cast) {
        if (stage) stage->remove();
        stage = child("figures")->add(make<DungeonStage>(index));
        staged = cast;
    }
    stage->inEarshot = inEarshot;
    stage->scene.ChangeStatusInDungeon();
    stage->holdsEnemies = lessonHoldsDungeon(index) && dungeon.EnemyIndex == 0;
    for (size_t slot = 0; slot < 4; ++slot) {
        const CardRecord* hero = GetCardMgr().getUnit(dungeon.CardID[slot]);
        auto job = child<Sprite>("job" + std::to_string(slot + 1));
        job->visible = hero;
        if (hero) job->show(GetCardTypeFlag(Repository.Card[hero->DataID]->CardType));
    }
}

// Shows the lock of a closed dungeon. Only the first locked dungeon can be opened.
void CaveView::showLock() {
    const DungeonGate& gate = gateOf(record());
    const bool next = index == FIRST_DUNGEON || GetDungeon()[index - 1].DungeonStatus != DUNGEON_LOCKED;
    std::string words = "点击开启新地城";
    if (!next) words = "开启上一层后才能深入";
    else if (normalFrontier() < gate.frontier) words = std::string("通关征战") + gate.stage + "即可开启";
    else if (gate.heroes)
        words = "拥有" + std::to_string(gate.heroes) + "名武将即可开启 " + goalText(GetAllCardCount(), gate.heroes);
    child<Label>("condition")->set(words);
    const int64_t price = dataOf(record())->OpenGold;
    child("unlock")->visible = next;
    child("unlock")->child<Label>("price")->set(price ? "[pic:SMCommon03_03.png]" + shortCount(price) : "免费");
    child("preview")->visible = !openingReward(index - 1000).empty();
}

void CaveView::showCountdown() {
    const DungeonRecord& dungeon = record();
    const bool opening = dungeon.DungeonStatus == DUNGEON_OPENING;
    const int plain = opening ? dataOf(dungeon)->OpenTime : Repository.Dungeon[dungeon.DungeonID - 10000]->UpgradeTime;
    const double whole = plain * GetDungeonTimeMultiple(GetBasicInfo().unit);
    const int64_t left = dungeon.OpenTime - gameTime();
    child<Label>("waitsFor")->set((opening ? "正在开启 " : "正在升级 ") + countdownText(left));
    child<Progress>("wait")->part = whole > 0 ? std::min(double(left) / whole, 1.) : 0;
    child("finish")->child<Label>("price")->set("[pic:SMCommon03_01.png]" + std::to_string(finishNowPrice(dungeon)));
}

void CaveView::showFloor() {
    const DungeonRecord& dungeon = record();
    const bool idle = dungeon.EnemyIndex == 0, manned = heroCount(dungeon) > 0;
    for (int enemy = 1; enemy <= 3; ++enemy) {
        auto attack = child<Button>("attack" + std::to_string(enemy));
        attack->visible = idle && manned && enemy <= unlockedEnemies(dungeon.EnemyKilled);
        attack->label()->rich = true;
        attack->setText(enemy == 1 ? "攻击" : "[pic:SMCommon03_03.png]-" + shortCount(attackPrice(dungeon, enemy)));
    }
    child("attackHint")->visible = !lessonIsLeading() && GetDungeon().CheckShowAttackHelpTip(index);
    child("unmanned")->visible = !manned;
    child("wantsHero")->visible = !manned || GetDungeon().GetDungeonNeedSetCard() == index;
    child("boss")->visible = dungeon.BossID != 0;
    child("upgrade")->visible = dungeonLevel(dungeon) < TOP_DUNGEON_LEVEL;
    child("dragon")->visible = isDragonKnown() && !hasDragonStruck(dungeon);
    const bool counts = index == FIRST_DUNGEON && GetDungeon()[index + 1].DungeonStatus == DUNGEON_LOCKED;
    child("keys")->visible = counts;
    // Until the second dungeon opens, the first one shows how many keys for it were found. The number takes the place
    // of the price for an upgrade.
    child("upgradePrice")->visible = child("upgrade")->visible && !counts;
    child<Label>("upgradePrice")->set("[pic:SMCommon03_03.png]" + shortCount(dataOf(dungeon)->UpgradeGold));
    child<Label>("keyCount")
        ->set("激活" + std::to_string(std::min(dungeon.EnemyKilled, KILLS_FOR_KEYS) / 2) + "/3开启下层");
}

void CaveView::showKill() {
    constexpr double ENEMY_STEP = 48;
    const DungeonRecord& dungeon = record();
    const bool over = GetDungeon().isKillOver(index), runs = dungeon.EnemyIndex != 0 && !over;
    const int64_t left = GetDungeon().GetDungeonEnemyEndTime(index) - gameTime(),
                  gold = GetDungeon().tapsOn(index).gold;
    for (const char* member : {"target", "collect"})
        child(member)->position.x = size.w / 2 + ENEMY_STEP * double(dungeon.EnemyIndex - 2);
    child("collect")->visible = over;
    child("target")->visible = child("kill")->visible = runs;
    child("tapGold")->visible = runs && gold > 0;
    child<Button>("tapGold")->setText("+" + shortCount(gold));
    auto bar = child<Progress>("kill");
    bar->part = std::clamp(double(left) / double(lengthOfKill(dungeon)), 0., 1.);
    bar->child<Label>("text")->set(gameTime() <= dungeon.SpeedUpEndTime ? "三倍加速中" : "点击怪物加速");
    stage->showTimeLeft(int(dungeon.EnemyIndex), over ? "已击杀" : countdownText(left));
}

void CaveView::showMirror() {
    const int64_t held = shardsFor(record()), needed = mirrorOf(record())->GoodsNumber;
    child<Label>("shards")->set(shortCount(held) + "/" + std::to_string(needed));
    child("summonReady")->visible = held >= needed && record().BossID == 0 && canBeatBoss(record());
}

void CaveView::showOpening(std::function<void()> done) {
    playEffect("level_up");
    play("Timeline1", std::move(done));
}

void CaveView::showCollected(bool lastKey) {
    play("Timeline3", [=, this] {
        if (lastKey) playEffect("star_up"), play("Timeline4");
    });
}

// ---- Taps on the dungeon's buttons

void CaveView::tapEnemy() {
    const auto tapped = GetDungeon().tapEnemy(index);
    if (tapped == dungeonMgr::TAP_EXHAUSTED) showTip("地城武将已体力不支，请明日再战！");
    if (tapped != dungeonMgr::TAP_COUNTED) return;
    RunRookieAtferMn();
    gui01_Table->rookieTipTime.reset();
    stage->scene.EmemyHitedInDungeon(int(record().EnemyIndex));
    showKill();
}

void CaveView::askToUnlock() {
    if (normalFrontier() < gateOf(record()).frontier) return showTip("未达到开启地城条件");
    if (GetAllCardCount() < gateOf(record()).heroes) return showTip("武将数量不足，无法开启地城"), showHeroSources();
    RunRookieAtferMn();
    const int64_t price = dataOf(record())->OpenGold;
    auto unlock = [index = index] { GetDungeon().setDungeonStatus(index); };
    if (price == 0) unlock();
    else if (checkMoney(price)) ShowMoeyCostTip("您确定要解锁" + dataOf(record())->Name + "吗", price, {}, unlock);
}

void CaveView::askToFinish() {
    const bool opening = record().DungeonStatus == DUNGEON_OPENING;
    if (!opening && record().BossID) return ShowJustTip("主公，击杀魔镜怪物后才能升级哦！");
    if (!checkGold(finishNowPrice(record()))) return;
    ShowGoldCostTip(opening ? "您确定要立即开启地城吗" : "您确定要立即升级地城吗", finishNowPrice(record()), {},
                    whileOpen([this] {
                        if (isCountingDown(record(), gameTime())) GetDungeon().setDungeonStatus(index, true);
                    }));
}

void CaveView::askForDragon() {
    if (record().EnemyIndex == 0) return showTip("当前地城没有怪物正在被攻击");
    if (GetDungeon().isKillOver(index)) return showTip("当前地城的怪物已被击杀");
    if (hasDragonStruck(record())) return showTip("每日每层只能秒杀一次");
    RunRookieAtferMn();
    if (dragonStrikePrice(index, GetBasicInfo().unit) == 0) GetDungeon().DungeonCutTime(index);
    else showCutTimeTip(int(index));
}

void CaveView::summon() {
    if (record().BossID) return showDungeonBoss(index);
    if (shardsFor(record()) < mirrorOf(record())->GoodsNumber) return showTip("魔镜碎片不足!");
    auto summonBoss = [index = index] { GetDungeon().SummonBoss(index); };
    if (canBeatBoss(record())) return summonBoss();
    // A boss stays until he is beaten.
    showEnterTip("您的战斗力还未达到魔镜怪推荐战斗力:" + std::to_string(mirrorOf(record())->Fighting) +
                     "\n击杀它之前地城无法升级，仍要召唤吗？",
                 {}, summonBoss);
}
