#include "engine/ref.h"

static thread_local std::vector<std::shared_ptr<void>> standIns;

void keepStandIn(std::shared_ptr<void> standIn) { standIns.push_back(std::move(standIn)); }

void dropStandIns() { std::exchange(standIns, {}); }
