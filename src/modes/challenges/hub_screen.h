// The challenge hub, the fifth tab of the main screen. It leads to the arena, trials, the world boss and the tower.
#pragma once

#include "heroes/hero_layer.h"
#include "modes/challenges/challenge_hub.h"
#include "runtime/slot.h"

// Builds the hub in `parent` and returns its layer. The hub opens with the tab `first`.
NodePtr InstanceLayer_init(const NodePtr& parent, HubTab first);

// ---- These functions act like taps on the hub's buttons. They do nothing while the hub is closed
void SMGui05_01();              // opens the arena's tab
void SMGui05_02();              // opens the trials' tab
void SMGui05_03();              // opens the tower's tab
void SMGui0501_01();            // opens the arena
void SMGui0501_03();            // opens the daily stage ranking
void SMGui0504_01(int family);  // opens a family of trials
void SMGui0523_01();            // opens the world boss
void SMGui0512_01(int floor);   // claims the reward of a cleared floor, or opens the next floor

inline Slot<> showTowerViewCallback;  // called when a floor of the tower was opened

// ---- What the guide points at
std::shared_ptr<Button> getJJCEnterMenuPoint();  // the button of the open tab's first row
std::shared_ptr<Button> getInstanceTopMenuPoint(HubTab tab);
// Returns the same button for the tower, where its tag is the floor.
inline std::shared_ptr<Button> getTowerFightMenuPoint() { return getJJCEnterMenuPoint(); }
