#include "battle/view/older_host.h"

#include "battle/result_upload.h"
#include "battle/sides.h"
#include "battle/view/battle_host.h"
#include "battle/view/hero_bar.h"
#include "battle/view/older_result.h"
#include "dialogs/sound_switches.h"
#include "engine/action.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/ensign_skill.h"
#include "heroes/hero_looks.h"
#include "home/town/dungeon_mgr.h"
#include "host/analytics.h"
#include "modes/arena/arena_requests.h"
#include "modes/campaign/campaign_keys.h"
#include "modes/campaign/map_mgr.h"
#include "modes/challenges/instance_mgr.h"
#include "modes/challenges/march_mgr.h"
#include "runtime/user_default.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {

class OlderPause : public FightPause {
public:
    // `isPaid` is true if entering the fight had a price, which the player loses by leaving.
    OlderPause(bool isPaid, std::function<void()> quit) : FightPause("QVGui03.11", "pauseLayer") {
        constexpr double LINE = 32;
        child("warning")->visible = isPaid;
        if (!isPaid) stretchWindow(*child("body"), child("warning")->position.y, -LINE);
        on("QVMenu03_110", std::move(quit));
        on("QVMenu03_111", &View::close);
        on("QVMenu03_112", [this] { flipEffects(), refresh(); });
        on("QVMenu03_113", [this] { flipMusic(), refresh(); });
    }
    void refresh() override {
        child<Button>("music")->selected = GetIsMusicOn();
        child<Button>("effects")->selected = GetIsEffectOn();
    }
};

class OlderHost : public BattleHost {
public:
    OlderHost(int64_t mission, MissionType mode, CombatData data, int combatType)
        : BattleHost("QVGui03", mission, mode, std::move(data), combatType) {
        world->combatData.isOlderMode = true;
        on("SMGui10001_01", &OlderHost::QVMenu03_01);  // the hero bar calls this handler when a portrait is tapped
        on("QVMenu03_02", [this] { openView<OlderPause>(isPaid(), whileOpen(&OlderHost::quit)); });
        on("QVMenu03_03", &OlderHost::flipSlowMotion);
        on("QVMenu03_04", [this] { world->startEnsignAnima(CardGroupFriend, chosenEnsignSkill()); });
        on("QVMenu03_05", &OlderHost::flipAuto);
        on("QVMenu03_06", &OlderHost::flipSpeed);
        child<Button>("callEnsign")->handler = "QVMenu03_04";
        for (auto* slot : {&CampaignUploadCallBack, &PVPUploadCallBack, &ArenaUploadCallback, &MarchUploadCallBack,
                           &DugeonUploadCallBack, &TowerUploadCallBack, &FBUploadCallback})
            fill(*slot, &OlderHost::showResult);
    }

    void refresh() override {
        constexpr double SLOW = 0.1;
        world->rate = world->isOver ? 1 : speedUp * (isSlow ? SLOW : 1);
        auto automatic = child<Button>("auto");
        automatic->setText(world->isAutoCombat ? "自动中" : "手动");
        automatic->style = world->isAutoCombat ? "button.jade" : "button.sand";
        automatic->label()->colour = panelLettering(automatic->style);
        // Fights between players are always automatic, so that a replay has the same result.
        automatic->enabled = !world->isPlayersFight();
        const bool canSwitchOn = !world->isAutoCombat && automatic->enabled && frontier() >= SWITCHES_OPEN;
        child<Label>("stunts")->set(canSwitchOn ? "头像发亮时点按释放绝技；点“手动”，改为自动释放"
                                                : "冷却结束时头像发亮，即可释放绝技");
        child<Button>("speed")->setText("速度×" + std::to_string(speedUp));
        child<Button>("slow")->setText(isSlow ? "慢放中" : "慢放");
    }

private:
    // The campaign stage from which the switches for speed and automatic fighting can be used, and the stage from which
    // a fight keeps their last setting.
    static constexpr int64_t SWITCHES_OPEN = 1003, SWITCHES_KEPT = 1004;
    static int64_t frontier() { return normalFrontier(); }

    // True if entering this fight has cost stamina, coins or one of the day's tries. Friendly fights, replays, the
    // expedition and the bosses of the magic mirror are free.
    bool isPaid() const {
        constexpr std::array PAID{CombatTypeMap, CombatTypeArena, CombatTypeTower, CombatTypeInstance};
        return std::ranges::count(PAID, world->combatType) > 0;
    }

    void begin() override {
        const bool kept = frontier() >= SWITCHES_KEPT;
        world->isAutoCombat = world->isPlayersFight() || (kept && LuaUserDefault.getBoolForKey("isAutoCombat", true));
        if (kept && world->isCampaign() && !world->rookiestep0001)
            speedUp = int(std::clamp<int64_t>(LuaUserDefault.getIntegerForKey("speedUp", 2), 1, 2));
        for (const CardRecord* hero : fightingHeroes(lineUpOf(*world))) before[hero->UUID] = {hero->Level, hero->Exp};
    }

    void QVMenu03_01(int slot) {
        if (!world->isPlayersFight()) SMGui10001_01(slot);
    }

    void flipSlowMotion() {
        isSlow = !isSlow;
        refresh();
    }
    void flipAuto() {
        if (frontier() < SWITCHES_OPEN) return showTip("通关征战1-2后开启自动战斗");
        world->isAutoCombat = !world->isAutoCombat;
        LuaUserDefault.setBoolForKey("isAutoCombat", world->isAutoCombat);
        LuaUserDefault.flush();
        refresh();
    }
    void flipSpeed() {
        if (frontier() < SWITCHES_OPEN) return showTip("通关征战1-2后开启加速");
        speedUp = speedUp == 1 ? 2 : 1;
        LuaUserDefault.setIntegerForKey("speedUp", speedUp);
        LuaUserDefault.flush();
        refresh();
    }

    void quit() {
        const CombatData& data = world->combatData;
        if (world->isCampaign()) analyticsMission("推图" + std::to_string(data.wayPoint), "failed");
        if (data.towerID) analyticsMission("无尽之塔" + std::to_string(data.towerID - TOWER_FLOORS), "quit");
        leave();
    }
    void leave() override { returnToMode(mode, {.mission = world->combatData.MissionID}); }

    // Shows the fight's result. The server's answers name the same values differently for each game mode.
    void showResult(const Value& answer) {
        if (!hasReported()) return;
        const bool won = flag(field(answer, "finish")) || flag(field(answer, "finished"));
        FightOutcome outcome{.mission = world->combatData.MissionID,
                             .rewards = field(answer, "rewardsTab"),
                             .stars = int(integer(field(answer, "honor"))),
                             .extData = answer,
                             .passed = flag(field(answer, "passed")),
                             .rankInfo = field(answer, "rankTab")};
        for (auto [uuid, then] : before) {
            const CardRecord* hero = GetCardMgr().getUnit(uuid);
            if (hero && hero->Level > then.first) outcome.levelled.insert(uuid);
            if (hero && std::pair(hero->Level, hero->Exp) == then) outcome.unchanged.insert(uuid);
        }
        pveCheckView(won, mode, std::move(outcome));
    }

    int speedUp = 1;
    bool isSlow = false;
    std::map<int64_t, std::pair<int64_t, int64_t>> before;  // the heroes' levels and experience when the fight began
};

class EnsignGuide : public FightPause {
public:
    EnsignGuide() : FightPause("Help09", "pnlEnsignGuider") { on("QVMenuH09_01", &View::close); }
};

class BossInformation : public FightPause {
public:
    BossInformation(int boss, std::function<void()> done)
        : FightPause("QVGui03.23", "QVGui03.23", false), done(std::move(done)) {
        constexpr double APPEARS = 2. / 3, FADES_IN = 1. / 3, CLOSABLE = 3.5;
        const auto card = Repository.Card[boss];
        const auto skill = Repository.Skill[card->SkillID[0]];
        child<Label>("name")->set(card->Name);
        child<Label>("aptitude")->set("资质: " + card->Color);
        child<Label>("note")->set(card->Note);
        child<Label>("skillName")->set(skill->Name);
        child<Label>("skillNote")->set(skill->Note);
        if (!skill->Icon.empty()) child<Plate>("skill")->show(skill->Icon);
        if (auto figure = GetCardSprite(boss, 1.6)) child("stage")->add(figure);
        child("stage")->run(sequence({delay(APPEARS), fadeTo(FADES_IN, 1)}));
        after(CLOSABLE, [this] {
            child("hint")->visible = true;
            touch->ended = [this](const Touch&) { close(); };
        });
    }
    void close() override {
        remove();
        if (done) done();
    }

private:
    const std::function<void()> done;
};

}  // namespace

void gui03_init(int64_t mission, MissionType mode, CombatData data, int combatType) {
    make<OlderHost>(mission, mode, std::move(data), combatType)->start("fightScene");
}

bool checkEnsignGuider() {
    constexpr int64_t ENSIGN_STAGE = 100106;
    if (!gWorldData || gWorldData->combatData.MissionID != ENSIGN_STAGE) return false;
    if (!LuaUserDefault.getBoolForKey("ensignGuider", true)) return false;
    LuaUserDefault.setBoolForKey("ensignGuider", false);
    LuaUserDefault.flush();
    return true;
}

void showEnsignGuider() { openView<EnsignGuide>(); }

void displayBossInfomation(int boss, std::function<void()> closed) {
    openView<BossInformation>(boss, std::move(closed));
}
