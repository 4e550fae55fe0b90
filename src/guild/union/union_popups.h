// Small windows of the union screens: limits for joining, notice, logo and donation.
#pragma once

#include "guild/union/union_info.h"

// Open the windows for a union's limits for joining, its notice and its logo. A player whose post doesn't allow the
// change sees a refusal.
void showJoinLimits(UnionLook look);
void showNoticeEditor(UnionLook look);
void showLogoChange(UnionLook look);

// Lets the player choose a logo, passes it to `chosen` and closes. Used while a union is being founded.
void showAvatarTip(int selected, std::function<void(int logo)> chosen);
void closeAvatarTip();

void showUnionDonation(UnionLook look);
