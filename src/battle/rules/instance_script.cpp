#include "battle/rules/instance_script.h"

#include "battle/rules/animation_names.h"
#include "battle/rules/damage_trial.h"
#include "runtime/user_default.h"

namespace {

constexpr double HEALING_PAUSE = 0.5;  // seconds without a tap after which a shield heals by one tap

// ---- The first boss that a player meets

class SteadyBoss : public InstanceScript {
public:
    explicit SteadyBoss(Card& boss) { boss.isSteady = true; }
    bool teachesEnsign() const override { return LuaUserDefault.getBoolForKey("isIns1Rookie", true); }
    void StartEnsign() override {
        if (!teachesEnsign()) return;
        LuaUserDefault.setBoolForKey("isIns1Rookie", false);
        LuaUserDefault.flush();
    }
};

// ---- Bosses with a shield

// A boss who begins with a shield, and loses no health while it holds.
class ShieldBoss : public InstanceScript {
public:
    ShieldBoss(GameScene& world, Card& boss, int taps, Vec2 reach) : world(world), boss(boss), reach(reach) {
        tapShield = {.isInSheild = true, .sheildBrokeTotal = taps};
        boss.isSteady = true;
        boss.finalChange = [this](double change) { return changeHealth(change); };
    }
    const TapShield* shield() const override { return &tapShield; }

    void Control(Vec2 at) override {
        const Vec2 way = at - boss.position();
        if (!tapShield.isInSheild || std::abs(way.x) > reach.x || std::abs(way.y) > reach.y) return;
        tapShield.lastTouchTime = world.time;
        touched();
        if (++tapShield.sheildBrokeNum >= tapShield.sheildBrokeTotal) broken();
    }
    void Update() override {
        if (!tapShield.isInSheild || tapShield.sheildBrokeNum == 0 ||
            world.time - tapShield.lastTouchTime < HEALING_PAUSE)
            return;
        --tapShield.sheildBrokeNum;
        tapShield.lastTouchTime = world.time;
    }

protected:
    virtual double changeHealth(double change) { return tapShield.isInSheild ? std::max(change, 0.) : change; }
    virtual void broken() { tapShield.isInSheild = false; }
    GameScene& world;
    Card& boss;
    TapShield tapShield;

private:
    void touched() {
        static const NameId MASK("DefenceMask");
        world.tell({.kind = Cue::HitEffect,
                    .card = &boss,
                    .model = MASK,
                    .effect = NameId("TouchEffect0" + std::to_string(MathRandom(1, 3))),
                    .at = {0, SkillHitPosY}});
    }
    Vec2 reach;
};

// A boss whose special skill raises a shield every 20 seconds. The boss also throws items when it loses health.
class StagedBoss : public ShieldBoss {
public:
    StagedBoss(GameScene& world, Card& boss, int instanceID)
        : ShieldBoss(world, boss, 20, {300, 100}), instanceID(instanceID) {
        boss.isUncontrollable = true;
        boss.isCanDoAction = false;
        tapShield.isInSheild = false;
    }

    void Update() override {
        if (!tapShield.isInSheild) {
            sheildTime += boss.delta;
            if (sheildTime >= INTERVAL && act(boss.SkillID1)) raise();
        }
        boss.setAnger(sheildTime / INTERVAL * boss.getMaxAnger());
        if (!isSecondStage && boss.getHP() / boss.getMaxHP() < 0.5) {
            isSecondStage = true;
            act(boss.SkillID3);
            boss.anNameDefault = NameId("TRANS_Standby");
        }
        ShieldBoss::Update();
    }

private:
    static constexpr double INTERVAL = 20;

    bool act(int skill) {
        boss.isCanDoAction = true;
        const bool acts = skill != 0 && boss.doAction(skill);
        boss.isCanDoAction = false;
        return acts;
    }
    void raise() {
        tapShield.isInSheild = true;
        tapShield.sheildBrokeNum = 0;
        sheildTime = 0;
    }
    void broken() override {
        tapShield = {.sheildBrokeTotal = tapShield.sheildBrokeTotal, .lastTouchTime = tapShield.lastTouchTime};
        sheildTime = 0;
        if (boss.preGenSkill) boss.removeBuff(boss.preGenSkill->kind->buffs[0].ID);
    }

    double changeHealth(double change) override {
        payOut(1 - boss.getHP() / boss.getMaxHP());
        return ShieldBoss::changeHealth(change);
    }
    // Counts the rewards for the health that the boss has lost, and shows the new ones fly out.
    void payOut(double lost) {
        const int step = int(lost / DAMAGE_TRIAL_STEP);
        if (step < currDropRound) return;
        currDropRound = step;
        const auto before = std::exchange(rewardsTab, damageTrialRewards(instanceID, lost));
        int64_t earned = 0;
        for (size_t tier = 0; tier < std::min(before.size(), rewardsTab.size()); ++tier)
            earned += rewardsTab[tier].count - before[tier].count;
        if (earned > 0 && world.createDropAm) world.createDropAm(int(earned), int(rewardsTab.back().id), boss);
    }

    int instanceID;
    double sheildTime = 0;
    bool isSecondStage = false;
    int currDropRound = 0;
    std::vector<Reward> rewardsTab;
};

// ---- Enemies who flee

class FleeingEnemies : public InstanceScript {
public:
    explicit FleeingEnemies(GameScene& world) : world(world) { world.setAllCardsStay(); }
    std::vector<Card*> runners() const override { return runCards; }

    void Update() override {
        if (!hasSpoken && world.checkIsAllCardsStay()) {
            hasSpoken = true;
            world.isTimeStop = true;
            for (Card* card : world.currentCards[CardGroupEnemy])
                if (std::ranges::count(world.combatData.runCardDataIDs, card->ID)) runCards.push_back(card);
            if (world.playDialog) world.playDialog(100001002, [this] { flee(); });
            else flee();
        }
        if (isFleeing && std::ranges::all_of(runCards, [](Card* card) { return card->posX >= OUT_OF_SIGHT; })) {
            isFleeing = false;
            for (Card* card : runCards) card->die();
            world.setAllCardsAttack();
        }
    }

private:
    static constexpr double OUT_OF_SIGHT = 927;

    void flee() {
        isFleeing = !runCards.empty();
        if (!isFleeing) return world.setAllCardsAttack();
        for (Card* card : runCards) card->drive({OUT_OF_SIGHT + 10, card->posY}, 2 * MoveSpeed, WALK);
    }
    GameScene& world;
    std::vector<Card*> runCards;
    bool hasSpoken = false, isFleeing = false;
};

}  // namespace

std::unique_ptr<InstanceScript> instanceScript(GameScene& world, int instanceID) {
    const int kind = instanceID / 10;
    if (kind == 10003) return std::make_unique<FleeingEnemies>(world);
    if (!world.boss) return nullptr;
    if (kind == 10000) return std::make_unique<SteadyBoss>(*world.boss);
    if (kind == 10001) return std::make_unique<ShieldBoss>(world, *world.boss, 15, Vec2{100, 100});
    if (kind == 10002) return std::make_unique<StagedBoss>(world, *world.boss, instanceID);
    return nullptr;
}
