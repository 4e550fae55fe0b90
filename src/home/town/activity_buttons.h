// The row of activity buttons over the town, and the messages that point to them.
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
// True if the town's activities owe the player a reward for what also happens on the main screen, such as spending
// diamonds. Gifts for logins and meals don't count.
bool isMainScreenRewardDue();

class ActivityButtons : public View {
public:
    ActivityButtons();
    void refresh() override;
    // Called while no window covers the town. Shows a rise in the army's strength, one offer per day, and one speech
    // bubble with an advertisement per visit.
    void prompt();

private:
    void opened() override;
    void RefreshGui0119();

    bool hasTeased = false;
};
