// The challenge hub, fifth tab of the main screen: the ways to arena, trials, world boss and tower.
#pragma once

#include "heroes/hero_layer.h"
#include "runtime/slot.h"

// Builds the tab in `parent` and gives its layer.
NodePtr InstanceLayer_init(const NodePtr& parent);

// ---- As if its buttons were tapped, for those who lead the player here. Nothing happens while it is closed.
void SMGui05_01();              // the arena tab
void SMGui05_02();              // the trials tab
void SMGui05_03();              // the tower tab
void SMGui0501_01();            // into the arena
void SMGui0501_03();            // the daily stage ranking
void SMGui0504_01(int family);  // into a trial
void SMGui0523_01();            // to the world boss
void SMGui0512_01(int floor);   // claims a cleared floor, or enters the next

inline Slot<> showTowerViewCallback;  // a floor has been entered

// ---- What the guide points at
GuideAnchor getJJCEnterMenuPoint();  // the button of the open tab's first row
std::array<Vec2, 3> getInstanceTopMenuPoint();
inline GuideAnchor getTowerFightMenuPoint() { return getJJCEnterMenuPoint(); }  // its tag is the floor
