// The small windows that both generations of union screens open: join limits, notice, logo and donation.
#pragma once

#include "guild/union/union_info.h"

// These show a refusal where the player's post lacks the right.
void showJoinLimits(UnionLook look);
void showNoticeEditor(UnionLook look);
void showLogoChange(UnionLook look);

// Hands the chosen logo over and closes: for a union that is still to be founded.
void showAvatarTip(int selected, std::function<void(int logo)> chosen);
void closeAvatarTip();

void showUnionDonation(UnionLook look);
