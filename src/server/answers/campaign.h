// The town's chapter campaign.
#pragma once

#include "home/town/buildings.h"
#include "server/request.h"

// Takes the result of a campaign fight, which comes with the stage run's own operation. False when none is open.
bool campaignUpload(Request& request);

bool hasBeatenCampaign(const ServerPlayer& player, int64_t mission);
// Refuses a mode whose building the town has not opened yet.
void needBuilding(Request& request, Building building);
