// The ways into the activities that the town offers.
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
// The hubs of standing and of short activities. Without a tab they show their first.
void gui71Init(int tab = 0);
void gui7120Init(int tab = 0);
bool isActivityListed(HubTabCode tab);  // in one of them, for this player and now

void gui36Init();                                 // monthly sign-in
void gui72Init();                                 // seven-day sign-in
void gui7202Init(int category = 1, int tab = 1);  // goals of the first days
void gui7210Init(int mode = 1);                   // goals of a festival
void gui76Init();                                 // race for strength
