#include "shop/recharge_table.h"

#include "runtime/game_clock.h"

// clang-format off
const std::array<RechargeRow, 10> RECHARGE_ROWS{{
    {"card.diamond",  "",                   "钻石月卡",   68,  "card.diamond",  "立得680钻石，30天内每日领取100钻石",     "",                    1,  true,  680,  0,    0},
    {"card.supreme",  "",                   "至尊月卡",   168, "card.supreme",  "立得1680钻石，30天内每日领取200钻石",    "",                    2,  true,  1680, 0,    0},
    {"diamonds.6",    "diamonds.6.first",   "60钻石",     6,   "pack.1",        "",                                       "首充再送60钻石",      3,  false, 60,   0,    60},
    {"diamonds.30",   "diamonds.30.first",  "300钻石",    30,  "pack.2",        "再送15钻石",                             "首充再送300钻石",     4,  false, 300,  15,   300},
    {"diamonds.68",   "diamonds.68.first",  "680钻石",    68,  "pack.3",        "再送45钻石",                             "首充再送680钻石",     5,  false, 680,  45,   680},
    {"diamonds.128",  "diamonds.128.first", "1280钻石",   128, "pack.5",        "再送100钻石",                            "首充再送1280钻石",    7,  false, 1280, 100,  1280},
    {"diamonds.168",  "diamonds.168.first", "1680钻石",   168, "pack.6",        "再送150钻石",                            "首充再送1680钻石",    8,  false, 1680, 150,  1680},
    {"diamonds.198",  "diamonds.198.first", "1980钻石",   198, "pack.7",        "再送180钻石",                            "首充再送1980钻石",    9,  false, 1980, 180,  1980},
    {"diamonds.98",   "diamonds.98.first",  "980钻石",    98,  "pack.4",        "再送70钻石",                             "首充再送980钻石",     6,  false, 980,  70,   980},
    {"diamonds.328",  "diamonds.328.first", "3280钻石",   328, "pack.8",        "再送380钻石",                            "首充再送3280钻石",    10, true,  3280, 380,  3280},
}};
// clang-format on

const RechargeRow* RechargeInfo(int64_t row) {
    return row >= 1 && row <= int64_t(RECHARGE_ROWS.size()) ? &RECHARGE_ROWS[size_t(row - 1)] : nullptr;
}

int64_t rechargeRowOf(std::string_view productId) {
    for (size_t i = 0; i < RECHARGE_ROWS.size(); ++i)
        if (productId == RECHARGE_ROWS[i].ProductID ||
            (*RECHARGE_ROWS[i].FRProductID && productId == RECHARGE_ROWS[i].FRProductID))
            return int64_t(i) + 1;
    return -1;
}

int64_t monthCardDaysLeft(int64_t days, int64_t claimed, int64_t now) {
    const int64_t missed = claimed ? std::max<int64_t>(gameDayOf(now) - gameDayOf(claimed) - 1, 0) : 0;
    return std::max<int64_t>(days - missed, 0);
}

bool monthCardIsValid(int64_t days, int64_t claimed, int64_t moment) {
    return monthCardDaysLeft(days, claimed, moment) > 0 || gameDayOf(claimed) == gameDayOf(moment);
}
