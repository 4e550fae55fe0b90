// Small products that are paid through the phone carrier or the publisher's platform.
#pragma once

// The payment routes that sell a product. A product without any route isn't sold any more.
enum CarrierRoutes : uint8_t {
    ROUTE_NONE = 0,
    ROUTE_PLATFORM = 1,
    ROUTE_UNICOM = 2,
    ROUTE_TELECOM = 4,
    ROUTE_MOBILE = 8,
    ROUTE_MM = 16,
    ROUTE_ALL = 31,
    ROUTE_NO_MOBILE = ROUTE_ALL - ROUTE_MOBILE,
    ROUTE_NO_MM = ROUTE_ALL - ROUTE_MM,
};

struct CarrierProduct {
    const char* name;
    double yuan;
    CarrierRoutes routes;
};

// clang-format off
constexpr std::array<CarrierProduct, 39> SHANGPIN_INFO{{  // the product at index i has the number i + 1
    {"购买20颗钻石",       2,   ROUTE_ALL},       {"购买62颗钻石",     6,  ROUTE_ALL},       {"购买126颗钻石",  12, ROUTE_ALL},
    {"购买270颗钻石",      25,  ROUTE_ALL},       {"购买680颗钻石",    60, ROUTE_UNICOM},    {"购买1380颗钻石", 120, ROUTE_UNICOM},
    {"5点能量瓶",          4,   ROUTE_ALL},       {"=30点能量瓶",      18, ROUTE_NONE},      {"刷新道具",       3,  ROUTE_ALL},
    {"飞碟道具",           4,   ROUTE_ALL},       {"=时光逆流道具",    2,  ROUTE_NONE},      {"魔法棒道具",     9,  ROUTE_ALL},
    {"任意门道具",         9,   ROUTE_ALL},       {"步数+5道具",       6,  ROUTE_ALL},       {"时间+15秒道具",  4,  ROUTE_ALL},
    {"=解锁新地图",        1,   ROUTE_NONE},      {"消费1元",          1,  ROUTE_NO_MOBILE}, {"消费2元",        2,  ROUTE_ALL},
    {"=消费4元",           4,   ROUTE_NONE},      {"消费6元",          6,  ROUTE_ALL},       {"=VIP礼包",       20, ROUTE_NONE},
    {"超值大礼包",         10,  ROUTE_ALL},       {"永久钻石会员",     20, ROUTE_ALL},       {"能量魔方",       10, ROUTE_ALL},
    {"解锁新地图",         2,   ROUTE_ALL},       {"恢复满能量",       8,  ROUTE_ALL},       {"VIP礼包",        25, ROUTE_ALL},
    {"过关神器礼包",       15,  ROUTE_NO_MM},     {"无限时间1小时",    6,  ROUTE_NO_MOBILE}, {"成为会员",       2,  ROUTE_NO_MOBILE},
    {"限时礼包",           6,   ROUTE_NO_MOBILE}, {"新手礼包",         1,  ROUTE_NO_MOBILE}, {"道具试用版",     .1, ROUTE_NO_MOBILE},
    {"VIP永久会员",        6,   ROUTE_NO_MOBILE}, {"步数加5抢鲜版道具", 2, ROUTE_NO_MOBILE}, {"挑战次数+2",     6,  ROUTE_NO_MOBILE},
    {"新手礼包_New",       4,   ROUTE_NO_MOBILE}, {"购买158颗钻石",    15, ROUTE_NO_MOBILE}, {"购买212颗钻石",  20, ROUTE_NO_MOBILE},
}};

// Returns the code of a product on a payment route; "0" if the route doesn't sell it.
inline std::string payCode(int product, CarrierRoutes route) {
    if (product < 1 || product > int(SHANGPIN_INFO.size()) || !(SHANGPIN_INFO[size_t(product - 1)].routes & route)) return "0";
    char code[16];
    const char* form = route == ROUTE_PLATFORM ? "10%02d" : route == ROUTE_TELECOM ? "TOOL%02d" : route == ROUTE_MOBILE ? "300000000000%02d" : "0%02d";
    std::snprintf(code, sizeof code, form, product);
    return code;
}
constexpr double WALLET_PART = .8;  // part of the price that is charged if the player pays with the platform's wallet
// Payments below this amount in yuan count towards the following limits, if the device has a SIM card.
constexpr int SM_COUNTED_BELOW = 30;
// The most yuan that carriers bill in a day and in a week.
constexpr int SM_LIMIT_PAYMENT = 60, SM_WEEK_LIMIT_PAYMENT = 100;

// The rows of the match-3 store that can also be paid with money: item, row of the mall, product; -1 for none.
struct MallPayRow {
    int ItemId, MallID, ShangPinIndex;
};
constexpr std::array<MallPayRow, 13> MallPayMap{{
    {110000001, 1, 15}, {110000002, 2, 9}, {110000003, 3, 10}, {110000004, 4, -1}, {110000005, 5, 12}, {110000006, 6, 13}, {110000007, 7, 14},
    {110000008, 8, -1}, {110000009, 9, 7}, {110000010, 10, 26}, {110000011, 19, 24}, {110000007, 7, 33}, {110000007, 7, 35},
}};
// clang-format on

enum CarrierProductId {
    PRODUCT_STEPS = 14,
    PRODUCT_TWO_YUAN = 18,
    PRODUCT_SUPER_GIFT = 22,
    PRODUCT_MEMBERSHIP,
    PRODUCT_GATE = 25,
    PRODUCT_FULL_ENERGY,
    PRODUCT_VIP_GIFT,
    PRODUCT_SUPER_PACK,
    PRODUCT_ENDLESS_HOUR,
    PRODUCT_LIMITED_GIFT = 31,
    PRODUCT_TRIAL_STEPS = 33,
    PRODUCT_FIRST_PASS,
    PRODUCT_CHEAP_STEPS,
    PRODUCT_TWO_PLAYS,
    PRODUCT_FIRST_GIFT,
    PRODUCT_158_DIAMONDS,
    PRODUCT_212_DIAMONDS,
};

// Returns the product for a row of `GoldTable`. Only the first six rows are doubled at the first purchase.
constexpr int DOUBLED_PACKS = 6;
constexpr int productOfPack(int row) {
    return row == 7 ? PRODUCT_212_DIAMONDS : row == 8 ? PRODUCT_158_DIAMONDS : 7 - row;
}

// Returns the product with that code on one of the routes; 0 if there is none. Receipts may use the code of any route.
inline int carrierProductOf(const std::string& code, std::initializer_list<CarrierRoutes> routes = {
                                                         ROUTE_PLATFORM, ROUTE_UNICOM, ROUTE_TELECOM}) {
    for (int product = 1; product <= int(SHANGPIN_INFO.size()); ++product)
        for (CarrierRoutes route : routes)
            if (code != "0" && payCode(product, route) == code) return product;
    return 0;
}
