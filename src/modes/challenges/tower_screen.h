// A floor of the challenge tower before its fight, and the editor of the tower's line-up.
#pragma once

#include "heroes/hero_layer.h"
#include "host/value.h"
#include "runtime/repository.h"

Row<TowerRow> towerFloorRow(int floor);

// `data` is what the server has said about that floor. Nothing happens while one is open.
void showTowerView(int floor, const Value& data);

// ---- For the guide: each acts on the open view, or does nothing.
void SMGui0509_01();         // opens the editor
void SMGui0510_04();         // saves the line-up and closes the editor
void SMGui0511_01(int tag);  // 1000 + n puts in a hero of group n, 2000 + n empties slot n
GuideAnchor getChangeArmyMenuPoint();
GuideAnchor getEnterFightSceneMenuPoint();
GuideAnchor getSetCardWorkMenuPoint(int group);
GuideAnchor getSetCardWorkLayerClosePoint();
