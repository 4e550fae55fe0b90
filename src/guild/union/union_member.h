// One member of the player's union: who he is, his line-up, and what the player's post may do with him.
#pragma once

#include "guild/union/union_info.h"

void showMemberInfo(UnionLook look, int place);
void closeMemberInfo();
