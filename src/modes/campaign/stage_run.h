// The main screen's endless stages. `MaxMap` and requests write stage n as 100000 + n, which is also its row in the
// table.
#pragma once

#include "runtime/repository.h"

constexpr int STAGE_KEY = 100000, LAST_STAGE = 10000;

inline Row<MissionRow> stageMission(int64_t stage) {
    return Repository.Mission[1000000 + std::clamp<int64_t>(stage, 1, LAST_STAGE)];
}
