// The panels of the two activity hubs, one for each tab.
#pragma once

#include "ui/view.h"

using ActivityPanel = std::shared_ptr<View>;

ActivityPanel wheelPanel();  // this panel is defined in wheel.cpp

// These panels are defined in daily_gifts.cpp.
ActivityPanel monthCardPanel();
ActivityPanel mealPanel();

// These panels are defined in reward_tabs.cpp.
ActivityPanel vipGiftPanel();
ActivityPanel fundPanel();
ActivityPanel chargePanel();
ActivityPanel costPanel();
ActivityPanel festivalLoginPanel();
ActivityPanel dailySignPanel();
ActivityPanel dailyRechargePanel();
ActivityPanel dailyCostPanel();
ActivityPanel welfarePanel();

// These panels are defined in shop_tabs.cpp.
ActivityPanel discountShopPanel();
ActivityPanel festivalShopPanel();

// The period of an activity, such as "05月13日05时-05月20日05时".
std::string activityPeriodText(int64_t begins, int64_t ends);
