#include "modes/challenges/older/activity_trials.h"

#include "ui/features.h"

void gui4104Init() { showNotOpenYet(); }
