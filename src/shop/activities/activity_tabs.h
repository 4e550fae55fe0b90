// The panels of the two activity hubs, one for each tab.
#pragma once

#include "ui/view.h"

using ActivityPanel = std::shared_ptr<View>;

ActivityPanel wheelPanel();  // wheel.cpp

// daily_gifts.cpp
ActivityPanel monthCardPanel();
ActivityPanel mealPanel();

// reward_tabs.cpp
ActivityPanel vipGiftPanel();
ActivityPanel fundPanel();
ActivityPanel chargePanel();
ActivityPanel costPanel();
ActivityPanel festivalLoginPanel();
ActivityPanel dailySignPanel();
ActivityPanel dailyRechargePanel();
ActivityPanel dailyCostPanel();
ActivityPanel welfarePanel();

// shop_tabs.cpp
ActivityPanel discountShopPanel();
ActivityPanel festivalShopPanel();

// The period of an activity, such as "05月13日05时-05月20日05时".
std::string activityPeriodText(int64_t begins, int64_t ends);
