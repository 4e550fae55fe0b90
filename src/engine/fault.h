// Reports missing and damaged content. Each report is one line that names the file and the place in it.
#pragma once

// Writes "place: what" to the log. Each distinct line is written once a run. The caller continues with a stand-in.
// `place` names the file that needs a change: "SMGui20.xml:14", "pictures.xml: Items_9.jpg".
void reportFault(const std::string& place, const std::string& what);

// Returns the faults that were reported since the last call, one line each. Tests and the gallery use it.
std::vector<std::string> takeFaults();
// Returns all faults of this run of the game whose place contains this text, even those that `takeFaults` has returned.
// Content is read only once, so its faults may have been reported long before.
std::vector<std::string> faultsIn(std::string_view place);

// Receives the log lines. The game sets its logger here; the default is standard error.
extern std::function<void(const std::string& line)> faultSink;

// Receives exceptions from the game's code. The game sets its error handler here; the default reports a fault.
extern std::function<void(const std::exception&)> onException;

// Calls a function of the game. Its exceptions go to `onException`, so the running frame or touch continues.
template <class Call>
void trapped(Call&& call) {
    try {
        call();
    } catch (const std::exception& error) {
        onException(error);
    }
}
