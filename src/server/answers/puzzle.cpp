// The puzzle mode: its levels, map, passes and store. None of its operations is answered yet.
#include "server/answers.h"

void loadPuzzleAnswers() {}
