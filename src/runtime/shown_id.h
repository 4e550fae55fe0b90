// The device's ids as servers see them. Each server of another player gets an id of its own, so that nobody can use it
// to play as this player elsewhere.
#pragma once

// Chooses the server that later ids are made for, by its key or else by its address. "" means the player's own world,
// which gets the device's own id.
void showIdTo(const std::string& server);
const std::string& idIsShownTo();
// Returns the start of the names under which this device keeps a player's settings and results: "" for the player's own
// world, and a hash and "_" for any other server. Without it the worlds would mix, because the first player of every
// server has the same id.
std::string serverPrefix();
// Converts an id of this device into the id that is sent to the chosen server in its place.
std::string shownId(const std::string& device);
