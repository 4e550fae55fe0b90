#include "ui/windows.h"

#include "ui/data_notices.h"
#include "ui/feedback.h"
#include "ui/network_wait.h"
#include "ui/offline_reward.h"
#include "ui/purchases.h"
#include "ui/reward.h"
#include "ui/top_bar.h"

void loadWindows() {
    loadTopBar();
    loadDataNotices();
    loadFeedback();
    loadOfflineReward();
    loadRewardList();
    loadBuyMoney();
    loadBuyStamina();
    loadNetworkWait();
    bindWindowOpeners();
}
