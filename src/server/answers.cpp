#include "server/answers.h"

#include "server/timed_events.h"

// One file a system, or a feature's part of it.
void loadPlayerBaseAnswers();
void loadBasicInfoAnswers();
void loadPurchaseAnswers();

void loadAnswers() {
    static bool loaded = false;
    if (std::exchange(loaded, true)) return;
    loadTimedEvents();
    loadPlayerBaseAnswers();
    loadBasicInfoAnswers();
    loadPurchaseAnswers();
}

static std::vector<Greeting>& all() {
    static std::vector<Greeting> list;
    return list;
}
void everyLogin(Greeting greeting) { all().push_back(greeting); }
const std::vector<Greeting>& greetings() { return all(); }
