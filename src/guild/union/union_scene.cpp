#include "guild/union/union_scene.h"

#include "ui/features.h"

void unionScene_init() { showNotOpenYet(); }
