#include "home/player_info.h"

#include "ui/features.h"

void showCountryInfo(int64_t, bool, std::function<void()>) { showNotOpenYet(); }
