// The screen for players without a union, on the main screen and in the town: a list of unions, founding one, finding
// one.
#pragma once

#include "guild/union/union_info.h"

void UnionLayer_init();
void closeUnionLayer();

// Opens the town's list with the rows of `answer`. Without an answer, it asks the server.
void showOlderUnionList(const Value& answer = {});
bool olderUnionListIsOpen();

// Returns the reason why the player can't apply to a union; "" if it is possible.
std::string joinObstacle(const UnionSummary& wanted);
