// What a player without a union sees, in both generations: the unions that there are, founding one, finding one.
#pragma once

#include "guild/union/union_info.h"

void UnionLayer_init();
void closeUnionLayer();

// With an answer it begins with that one's rows; without one it asks.
void showOlderUnionList(const Value& answer = {});
bool olderUnionListIsOpen();

// Why the player can't ask to join; "" if he can.
std::string joinObstacle(const UnionSummary& wanted);
