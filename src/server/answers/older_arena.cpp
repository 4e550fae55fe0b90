// The older arena and its ladder. None of its operations is answered yet.
#include "server/answers.h"

void loadOlderArenaAnswers() {}
