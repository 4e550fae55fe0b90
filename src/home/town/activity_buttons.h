// The row of activities over the town: which are on offer today, and the prompts that point to them.
#pragma once

#include "ui/view.h"

enum ActivityKind {
    ACTIVITY_SEVEN_GOALS = 1,
    ACTIVITY_FIRST_RECHARGE,
    ACTIVITY_SEVEN_SIGN,
    ACTIVITY_SUPER,
    ACTIVITY_HUB,
    ACTIVITY_MONTH_CARDS,
    ACTIVITY_DAILY,
    ACTIVITY_FESTIVAL,
};
bool isActivityOffered(ActivityKind kind);

class ActivityButtons : public View {
public:
    ActivityButtons();
    void refresh() override;
    // While the town stands alone: a rise of strength, the day's one offer, the visit's one teaser.
    void prompt();

private:
    void opened() override;
    void RefreshGui0119();

    bool hasTeased = false;
};
