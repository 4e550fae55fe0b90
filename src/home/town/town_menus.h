// The buttons that the town shares with the bar over the older screens, and the menu that unfolds from that bar.
#pragma once

class Layout;

std::string whyTownFriendsAreShut();
void openFriends();
void foldMenu(Layout& bar);
void loadTownMenus();
