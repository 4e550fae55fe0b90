// Keeps what players report to the game's makers, in the folder `reports` beside the world.
#pragma once

#include "server/web_service.h"

void takeReports(WebService& web);
