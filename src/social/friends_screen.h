// The friends screen: friends and their gifts, recommended players, a search by id, and applications.
#pragma once

void FriendLayer_init();
// Closes the friends screen and the details of a friend, if they are open.
void closeFriendLayer();

void loadFriendsScreen();
