#include "modes/challenges/older/endless_tower.h"

#include "ui/features.h"

void gui46Init() { showNotOpenYet(); }
