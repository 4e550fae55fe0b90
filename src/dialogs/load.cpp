// Registers the dialogs that many features use at startup.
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
