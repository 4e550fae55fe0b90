// The main screen's window for members of a union: the union, its members and rewards, the ranking and the log.
#pragma once

// Opens the window when the server has answered. Players without a union get the list of unions instead.
void MyUnionLayer_init();
void closeMyUnionLayer();
