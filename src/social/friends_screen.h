// The friends screen: friends, their gifts, applications, and finding new ones.
#pragma once

void FriendLayer_init();
