// The six older pieces of each hero, and the treasures. None of its operations is answered yet.
#include "server/answers.h"

void loadOlderEquipmentAnswers() {}
