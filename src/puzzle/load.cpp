// Sets up the puzzle mode's records at the start.
#include "puzzle/mission_mgr.h"

namespace puzzle {

void loadRecords() { loadMissionMgr(); }

}  // namespace puzzle
