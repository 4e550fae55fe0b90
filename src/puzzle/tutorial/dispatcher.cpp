// No level teaches its lesson yet.
#include "puzzle/tutorial/dispatcher.h"

namespace puzzle {

const Script* checkRookieStage2(int64_t) { return nullptr; }
bool checkIsRookieStep() { return false; }
void RookieGuider2(Moment) {}
void RookieGuider2(Hook) {}

}  // namespace puzzle
