#include "social/older/friends_list.h"

#include "ui/features.h"

void gui40Init() { showNotOpenYet(); }
