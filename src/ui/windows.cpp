#include "ui/windows.h"

#include "ui/network_wait.h"
#include "ui/purchases.h"
#include "ui/top_bar.h"

void loadWindows() {
    loadTopBar();
    loadBuyMoney();
    loadBuyStamina();
    loadNetworkWait();
    bindWindowOpeners();
}
