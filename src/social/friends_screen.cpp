#include "social/friends_screen.h"

#include "ui/features.h"

void FriendLayer_init() { showNotOpenYet(); }
