// The server's side of the town's chapter campaign.
#pragma once

#include "home/town/buildings.h"
#include "server/request.h"

// Handles the result of a fight on a campaign stage. Fights on the main screen's endless stages send the same
// operation. For their results this returns false and does nothing.
bool campaignUpload(Request& request);

bool hasBeatenCampaign(const ServerPlayer& player, int64_t mission);
// Refuses the request while this building of the town is still locked.
void needBuilding(Request& request, Building building);
