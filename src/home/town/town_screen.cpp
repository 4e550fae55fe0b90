#include "home/town/town_screen.h"

#include "ui/features.h"

void gui01_init(std::function<void()>) { showNotOpenYet(); }
