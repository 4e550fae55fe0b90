// The server's side of the town's chapter campaign.
#pragma once

#include "home/town/buildings.h"
#include "server/request.h"

// Handles the result of a campaign fight. Returns false if the request is a result of the main screen's stage run,
// which uses the same operation.
bool campaignUpload(Request& request);

bool hasBeatenCampaign(const ServerPlayer& player, int64_t mission);
// Refuses the request while this building of the town is still locked.
void needBuilding(Request& request, Building building);
