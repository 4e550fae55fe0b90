#include "home/mine/treasure_hunt.h"

#include "ui/features.h"

void SMGui22_02() { showNotOpenYet(); }
