// Bosses of trials that do more than fight: one that no blow moves, two with a shield for the player to break
// with taps, and enemies who flee after a few words.
#pragma once

#include "battle/rules/world.h"

// A shield that taps wear down. Pauses between them heal it.
struct TapShield {
    bool isInSheild = false;
    int sheildBrokeNum = 0;  // taps that count
    int sheildBrokeTotal = 0;
    double lastTouchTime = 0;
    double share() const { return 1 - double(sheildBrokeNum) / sheildBrokeTotal; }
};

class InstanceScript {
public:
    virtual ~InstanceScript() = default;
    virtual void Update() {}       // at the end of each step, until the fight is decided
    virtual void Control(Vec2) {}  // a tap on the field
    virtual void StartEnsign() {}  // the player has called his ensign

    // ---- For whoever shows it
    virtual const TapShield* shield() const { return nullptr; }
    virtual bool teachesEnsign() const { return false; }       // the player has yet to call him in such a trial
    virtual std::vector<Card*> runners() const { return {}; }  // once they have made up their minds
};

// Of the trial's kind; none for kinds without a script. The figures of the fight must exist.
std::unique_ptr<InstanceScript> instanceScript(GameScene& world, int instanceID);
