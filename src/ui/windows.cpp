#include "ui/windows.h"

#include "ui/network_wait.h"
#include "ui/purchases.h"
#include "ui/top_bar.h"

void loadWindows() {
    loadTopBar();
    loadNetworkWait();
    bindWindowOpeners();
}
