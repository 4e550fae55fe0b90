// Reports of damaged or missing content: one clear line, with its file and place.
#pragma once

// Writes "place: what" to the log, each distinct line once a run. The game goes on with a stand-in.
// `place` names what the reader can open: "SMGui20.xml:14", "pictures.xml: Items_9.jpg".
void reportFault(const std::string& place, const std::string& what);

// All lines reported since the last call, for tests and the gallery.
std::vector<std::string> takeFaults();

// Where log lines go; the game sets its logger here. Standard error by default.
extern std::function<void(const std::string& line)> faultSink;
