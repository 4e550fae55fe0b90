// Sets up shared dialogs at startup: the top bar, the question before the game closes, the popup about the army's
// strength, the town's speech bubbles, and the overlay that waits for the server.
#include "dialogs/exit_dialog.h"
#include "dialogs/strength_change.h"
#include "dialogs/teasers.h"
#include "dialogs/top_bar.h"
#include "dialogs/waiting.h"

void loadDialogs() {
    loadTopBar();
    loadExitDialog();
    loadStrengthChange();
    loadTeasers();
    loadNetworkWait();
}
