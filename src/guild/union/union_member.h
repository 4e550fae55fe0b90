// The window of a union's member: level and line-up, and what the player is allowed to do.
#pragma once

#include "guild/union/union_info.h"

void showMemberInfo(UnionLook look, int place);
void closeMemberInfo();
