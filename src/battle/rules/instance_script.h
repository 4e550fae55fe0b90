// Scripts for trials with special enemies: a boss who doesn't react to blows, two bosses with a shield that the player
// breaks with taps, and enemies who flee after a dialog.
#pragma once

#include "battle/rules/world.h"

// A boss's shield, which the player breaks with taps. The shield heals while the player pauses.
struct TapShield {
    bool isInSheild = false;
    int sheildBrokeNum = 0;  // the number of taps on the shield, without those that have healed
    int sheildBrokeTotal = 0;
    double lastTouchTime = 0;
    double share() const { return 1 - double(sheildBrokeNum) / sheildBrokeTotal; }
};

class InstanceScript {
public:
    virtual ~InstanceScript() = default;
    virtual void Update() {}       // called at the end of each step, until the fight is decided
    virtual void Control(Vec2) {}  // called when the player taps the field
    virtual void StartEnsign() {}  // called when the player has called the dragon soul

    // ---- What the fight's view reads
    virtual const TapShield* shield() const { return nullptr; }
    // True if the player has never called the dragon soul in a trial of this kind.
    virtual bool teachesEnsign() const { return false; }
    virtual std::vector<Card*> runners() const { return {}; }  // the enemies who flee, once they have decided to
};

// The script for this kind of trial, or null if it has none. The figures of the fight must exist already.
std::unique_ptr<InstanceScript> instanceScript(GameScene& world, int instanceID);
