// The screen of a floor in the challenge tower before its fight, and the editor of the tower's line-up.
#pragma once

#include "heroes/hero_layer.h"
#include "host/value.h"
#include "runtime/repository.h"

Row<TowerRow> towerFloorRow(int floor);

// Opens a floor. `data` is the server's data about it. Does nothing if a floor is already open.
void showTowerView(int floor, const Value& data);

// ---- Functions for the guide. They do nothing while the screen is closed
void SMGui0509_01();         // opens the editor of the tower's line-up
void SMGui0510_04();         // saves the line-up and closes the editor
void SMGui0511_01(int tag);  // adds or removes a hero: 1000 + n adds one of group n, 2000 + n empties slot n
std::shared_ptr<Button> getChangeArmyMenuPoint();
std::shared_ptr<Button> getEnterFightSceneMenuPoint();
std::shared_ptr<Button> getSetCardWorkMenuPoint(int group);
std::shared_ptr<Button> getSetCardWorkLayerClosePoint();
