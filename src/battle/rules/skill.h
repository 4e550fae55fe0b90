// A skill in use: the object that a fighter sends out, from its launch to its last hit.
#pragma once

#include "battle/rules/cue.h"
#include "battle/rules/role.h"
#include "battle/rules/skill_kind.h"

enum SkillState : int {
    StateFixTrack = 20,
    StateCollisionAnimaCard = 21,
    StateSkillDelay = 22,
    StateSkillStay = 23,
    StateSkillAction = 24,
    StateSkillMutilBullet = 25,
    StateSkillMovePositon = 26,
};

class AStep;

class Skill : public Role {
public:
    // Turns this object into a new cast. The objects of ended casts are used again.
    void create(GameScene& world, const SkillKind& kind, Card* owner, Card* target, uint32_t number);

    const SkillKind* kind = nullptr;
    Card* owner = nullptr;
    Card* target = nullptr;      // the target that the caster had when the skill was created
    std::vector<Card*> targets;  // the figures that are hit; in the chain modes the caster comes first
    double targetsPosX = 0, targetsPosY = 0;
    double extraDamage = 0;               // stored damage that the skill releases
    double ownerPosX = 0, ownerPosY = 0;  // the position to which a charging or dashing caster returns
    std::shared_ptr<AStep> objAction;     // a script that replaces the skill's usual motion and hits
    // The visible effects of the skill's script by name, as indexes of `props`.
    std::map<std::string, size_t> tbActionMap;
    void interrupt();
    Hit hit() const { return {kind, owner, target, extraDamage, cast}; }

    void genTargets();
    void start();  // called when the caster has placed the skill
    void update(double seconds);
    void makeDestory();

    // ---- What the fight's view draws
    Vec2 place() const { return {posX, posY + posZ}; }
    bool shown = true;        // whether the skill's own animation is seen
    Vec2 heading;             // direction of flight, along which the view turns the picture
    std::vector<Prop> props;  // what the skill shows besides its own animation; only kept for a view or a script

private:
    // The skill's movement (skill_motion.cpp)
    void follow(Card* card);
    void moveToTarget();
    void travel(Vec2 end);
    void place(Vec2 end);
    void charge();
    void fireBullets();
    void throwHook();
    void layBeam();
    void moveToOwner();
    void ownerReach();
    void _move();
    void _reachTarget();
    void _fixTrack();
    void _skillDelay();
    void _skillAction();
    void _follow();
    void _collisionAnimaCard();
    void _mutilBulletState();
    void _movePositon();
    void _animation();
    void _checkCollision();
    void _checkXCollision();
    void show(Prop prop);
    void showStrip(Vec2 from, Vec2 to, double seconds = 0);
    // The skill's targets and hits (skill_targets.cpp)
    void pickTargets(std::vector<Card*>& list, int most);
    void choose(int rule, std::vector<Card*>& list);
    void findDestination();
    void genFriendTargets();
    void giveStartBuffs();
    void effect();
    void targetReach();
    void targetStay();
    void _skillStay();
    void stayPeriod();
    void linkNext();
    Vec2 tetherEnd(const Card& card) const;
    void followTether();
    void followBeam();

    uint32_t cast = 0;
    bool hasTargets = false;
    std::vector<Card*> friendTargets;
    bool isDoEffect = false;  // true once the skill has arrived; its next arrival is the return to the caster
    double SpeedB = 0;
    double stateTime = 0;
    int skillRdmCount = 0;  // how many periods the skill has stayed at its target
    double skillMutipleTime = 0;
    int skillMutipleCount = 0;  // the number of bullets that a volley has fired so far
    struct Bullet {
        Card* card;
        double left;  // the seconds until the bullet arrives
    };
    std::vector<Bullet> bullets;
};
