// Values that the server sends together with the player's data, such as how many players have bought the fund (a
// product of the shop).
#pragma once

#include "host/value.h"

struct ServerValues {
    int64_t G_BuyFundPeopleNum = 300, G_GetFirstGiftPeopleNum = 300;
    int64_t G_SignIndex = 2;
    int64_t G_OpenRank = 0;
    int64_t G_PayType = 1;
    int64_t G_AppStoreVersion = 0;
    int64_t G_Activity_Fest = 0, G_Activity_Carnival = 0;
    Value G_ExtData = Value::object();
};
inline ServerValues serverValues;
