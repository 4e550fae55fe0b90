// A relive in the puzzle's road level. The level is the client's: the server only takes the price.
#include "puzzle/relive_rules.h"
#include "server/answers.h"

static void buyRelive(Request& request) { request.payDiamonds(puzzle::RELIVE_PRICE); }

void loadPuzzleReliveAnswers() { answer(SYS_BASIC, "buyReliveTimes", buyRelive, PUZZLE_GAME); }
