// Sets up the dialogs that many features open at the start.
#include "dialogs/data_notices.h"
#include "dialogs/feedback.h"
#include "dialogs/offline_reward.h"
#include "dialogs/purchases.h"
#include "dialogs/reward.h"
#include "dialogs/top_bar.h"

void loadDialogs() {
    loadTopBar();
    loadDataNotices();
    loadFeedback();
    loadOfflineReward();
    loadRewardList();
    loadBuyMoney();
    loadBuyStamina();
}
