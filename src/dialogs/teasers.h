// Two bubbles of the town that advertise heroes the player can still get.
#pragma once

#include "engine/node.h"

// Each tells whether it applied and was shown.
bool showGui0119Tips1(const NodePtr& parent, std::optional<Vec2> place = {});  // of the seven-day sign-in
bool showGui0119Tips2(const NodePtr& parent, std::optional<Vec2> place = {});  // of the new player's tasks
void removeTeasers();

void loadTeasers();
