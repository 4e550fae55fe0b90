// The buttons that the town and the top bar of its screens have in common, and the menu that unfolds from the bar.
#pragma once

class Layout;

std::string whyTownFriendsAreShut();
void openFriends();
void foldMenu(Layout& bar);
void loadTownMenus();
