// Stores the problem reports that players send, in the folder `reports` beside the world.
#pragma once

#include "server/web_service.h"

void takeReports(WebService& web);
