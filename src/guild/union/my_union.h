// The live screen of a union's member: the union, its members, what it offers, the ranking and the log.
#pragma once

// Opens when the server has answered; a player without a union gets the list instead.
void MyUnionLayer_init();
void closeMyUnionLayer();
