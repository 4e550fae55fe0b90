// Scripts of small timed steps that a skill can play instead of its usual flight and hits: `objAction` holds the first
// one.
//   skill.objAction = std::make_shared<AQueue>(skill, Steps{
//       std::make_shared<ACreateAnimation>(skill, "star", "FxGold", "Orb", true, 2),
//       std::make_shared<ATrackTo>(skill, "star", Vec2{160, 300}, 200),
//       std::make_shared<ABuff>(skill, 123001001, 10000, 14)});
#pragma once

#include "battle/rules/skill.h"

class AStep {
public:
    explicit AStep(Skill& skill) : skill(skill) {}
    virtual ~AStep() = default;
    bool isEnd = false;

    void update(double seconds);
    virtual void interrupt() {}

protected:
    virtual void begin() {}  // called in the step's first update; `time` already includes the length of that update
    virtual void step() {}
    Skill& skill;
    bool isWorking = false;
    double delta = 0, time = 0;
};
using StepPtr = std::shared_ptr<AStep>;
using Steps = std::vector<StepPtr>;

// Shows an effect, under a name for later steps: where the caster stands, or on the first figure of a target kind.
class ACreateAnimation : public AStep {
public:
    ACreateAnimation(Skill& skill, std::string name, const std::string& file, const std::string& animation,
                     bool loops = false, double seconds = 0, int targetKind = 0);

private:
    void begin() override;
    std::string name;
    Prop prop;
    int targetKind;
};

class ARemoveAnimation : public AStep {
public:
    ARemoveAnimation(Skill& skill, std::string name) : AStep(skill), name(std::move(name)) {}

private:
    void begin() override;
    std::string name;
};

// Moves the effect with this name, straight or, with gravity, on an arc. Without a speed it arrives at once.
class ATrackTo : public AStep {
public:
    ATrackTo(Skill& skill, std::string name, Vec2 end, double speed, double gravity = 0)
        : AStep(skill), end(end), pace(speed), name(std::move(name)) {
        way.gravity = gravity;
    }
    Role way;  // the place and speed of the moving effect

private:
    void begin() override;
    void step() override;
    Vec2 end;
    double pace;
    std::string name;
};

class ABuff : public AStep {
public:
    ABuff(Skill& skill, int buffID, int chance, int targetKind)
        : AStep(skill), buffID(buffID), chance(chance), targetKind(targetKind) {}

private:
    void begin() override;
    int buffID, chance, targetKind;
};

// A step that starts an animation of the caster.
class ACardAction : public AStep {
public:
    ACardAction(Skill& skill, const std::string& animation, bool loops = false)
        : AStep(skill), animation(animation), loops(loops) {}

private:
    void begin() override;
    NameId animation;
    bool loops;
};

class AGap : public AStep {
public:
    AGap(Skill& skill, double seconds) : AStep(skill), seconds(seconds) {}

private:
    void step() override { isEnd = time >= seconds; }
    double seconds;
};

// A step that plays other steps one after another. Each begins with the update after the end of the one before.
class AQueue : public AStep {
public:
    AQueue(Skill& skill, Steps steps) : AStep(skill), queue(std::move(steps)) {}
    void insertAction(size_t position, StepPtr step);  // only works before the queue begins; `position` counts from 1
    void interrupt() override;

private:
    void step() override;
    Steps queue;
    size_t index = 0;
};

// A step that plays several other steps at the same time.
class AGroup : public AStep {
public:
    AGroup(Skill& skill, Steps steps) : AStep(skill), group(std::move(steps)) {}
    void interrupt() override;

private:
    friend class ATrigger;
    void step() override;
    Steps group;
};

// Starts each step at one of the moments "Point", "Point2" … of an animation, counted from the first of them. Steps
// without a moment begin at once. If the animation has no such moments, no step is played.
class ATrigger : public AStep {
public:
    ATrigger(Skill& skill, const std::string& file, const std::string& animation, Steps steps);
    void interrupt() override { content.interrupt(); }

private:
    void step() override;
    AGroup content;
};

// A step that plays another step, but only if the condition holds when its turn comes.
class ACondition : public AStep {
public:
    ACondition(Skill& skill, std::function<bool()> condition, StepPtr branch)
        : AStep(skill), condition(std::move(condition)), branch(std::move(branch)) {}

private:
    void begin() override;
    void step() override;
    std::function<bool()> condition;
    StepPtr branch;
};
