// The ids by which servers know this device. One outside gets its own: whoever learns it can't play as this player
// elsewhere.
#pragma once

// From now on the device is known to that server, by its key or else its address. "" is the own world, which knows the
// device's own id.
void showIdTo(const std::string& server);
const std::string& idIsShownTo();
// One of the device's ids as that server knows it.
std::string shownId(const std::string& device);
