// Sets up the dialogs that many features open at the start.
#include "dialogs/top_bar.h"

void loadDialogs() { loadTopBar(); }
