// Sets up the window stack at the start.
#include "ui/window_stack.h"

void loadUi() { loadWindowStack(); }
