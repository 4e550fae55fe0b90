// The older endless tower. None of its operations is answered yet.
#include "server/answers.h"

void loadOlderTowerAnswers() {}
