// The friends screen: the player's friends and their gifts, recommended players, the search by id, applications.
#pragma once

void FriendLayer_init();
// Closes a friend's details and the screen, whichever is open.
void closeFriendLayer();

void loadFriendsScreen();
