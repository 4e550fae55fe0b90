#include "modes/challenges/older/expedition.h"

#include "ui/features.h"

void gui45Init() { showNotOpenYet(); }
