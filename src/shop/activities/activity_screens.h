// Functions that open the town's activities.
#pragma once

enum HubTabCode {
    HUB_WHEEL = 3,
    HUB_CARDS,
    HUB_CHARGE,
    HUB_MEALS,
    HUB_VIP_GIFTS,
    HUB_FUND,
    HUB_FESTIVAL,
    HUB_CARNIVAL,
    HUB_SHOP,
    HUB_COST,

    HUB_DAILY_SIGN = 101,
    HUB_DAILY_RECHARGE,
    HUB_DAILY_COST,
    HUB_DOUBLE,
    HUB_FESTIVAL_SHOP,
    HUB_WELFARE,
};
// Open the hubs of permanent and of limited activities. Without a tab they show their first one.
void gui71Init(int tab = 0);
void gui7120Init(int tab = 0);
bool isActivityListed(HubTabCode tab);  // true if one of the hubs has this tab now, for this player
// True if something can be claimed on one of the hub's tabs.
bool isStandingHubDue();
bool isDailyHubDue();

void gui36Init();                                 // opens the monthly sign-in
void gui72Init();                                 // opens the seven-day sign-in
void gui7202Init(int category = 1, int tab = 1);  // opens the goals of a player's first days
void gui7210Init(int mode = 1);                   // opens the goals of a festival
void gui76Init();                                 // opens the race for strength
