#include "modes/campaign/stage_detail.h"

#include "ui/features.h"

void gui22Init(int64_t, MissionType, bool) { showNotOpenYet(); }
