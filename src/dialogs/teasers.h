// Two speech bubbles in the town that advertise heroes which the player can still get.
#pragma once

#include "engine/node.h"

// Each function shows its bubble if the offer is still open, and returns whether it did.
bool showGui0119Tips1(const NodePtr& parent, std::optional<Vec2> place = {});  // advertises the seven-day sign-in
bool showGui0119Tips2(const NodePtr& parent, std::optional<Vec2> place = {});  // advertises a new player's tasks
void removeTeasers();

void loadTeasers();
