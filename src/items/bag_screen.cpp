#include "items/bag_screen.h"

#include "ui/features.h"

void BagLayer_init() { showNotOpenYet(); }
