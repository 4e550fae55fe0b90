#include "items/older/older_bag.h"

#include "ui/features.h"

void gui20Init() { showNotOpenYet(); }
