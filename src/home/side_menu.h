// The side menu of the main screen. It leads to mail, friends, gift codes, settings and the union.
#pragma once

void SMGui01_01();  // opens the side menu
void SMGui10_01();  // closes the side menu
void SMGui10_06();  // opens the friends' screen, if it isn't locked
