// Unions: shared state of the world, for both generations of screens. None of its operations is answered yet.
#include "server/answers.h"

void loadUnionAnswers() {}
