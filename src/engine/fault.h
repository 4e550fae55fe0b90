// Reports of damaged or missing content: one clear line, with its file and place.
#pragma once

// Writes "place: what" to the log, each distinct line once a run. The game goes on with a stand-in.
// `place` names what the reader can open: "SMGui20.xml:14", "pictures.xml: Items_9.jpg".
void reportFault(const std::string& place, const std::string& what);

// All lines reported since the last call, for tests and the gallery.
std::vector<std::string> takeFaults();
// The lines of the whole run whose place holds these words, taken or not: content is read once, by whoever asks first.
std::vector<std::string> faultsIn(std::string_view place);

// Where log lines go; the game sets its logger here. Standard error by default.
extern std::function<void(const std::string& line)> faultSink;

// Called with what game code threw; the game sets its error trap here. Reports a fault by default.
extern std::function<void(const std::exception&)> onException;

// Runs a piece of the game's code. What it throws goes to `onException`, and the frame or touch goes on.
template <class Call>
void trapped(Call&& call) {
    try {
        call();
    } catch (const std::exception& error) {
        onException(error);
    }
}
