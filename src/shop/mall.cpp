#include "shop/mall.h"

#include "host/log.h"
#include "runtime/repository.h"

// clang-format off
const std::vector<MallRow> MallConfig{
    // The columns: ID, ItemId, Count, MoneyType, Price, DiscountPrice, Discount, LimitPrice, LimitTime, IsLimitBuyCount, LimitPic, Pos, HotSale, ActivityFlag, IsUseInGame, StartTime, EndTime
    {1,  110000001, 5,  MALL_TYPE_GOLD, 200,  200,  "", 150, 2, true,  "XCUI26_25.png", 9,  false, 1, true,  "2014-07-01 00:00:00", -1},
    {2,  110000002, 4,  MALL_TYPE_GOLD, 120,  120,  "", 98,  1, true,  "XCUI26_26.png", 8,  false, 1, true,  "2014-07-01 00:00:00", -1},
    {3,  110000003, 3,  MALL_TYPE_GOLD, 120,  120,  "", 103, 1, true,  "XCUI26_27.png", 4,  false, 1, true,  "2014-07-01 00:00:00", -1},
    {4,  110000004, 3,  MALL_TYPE_GOLD, 108,  108,  "", -1,  0, false, "", -1, false, 1, true,  "2014-07-01 00:00:00", -1},
    {5,  110000005, 3,  MALL_TYPE_GOLD, 265,  265,  "", -1,  0, false, "", 5,  false, 1, true,  "2014-07-01 00:00:00", -1},
    {6,  110000006, 3,  MALL_TYPE_GOLD, 259,  259,  "", -1,  0, false, "", 6,  false, 1, true,  "2014-07-01 00:00:00", -1},
    {7,  110000007, 4,  MALL_TYPE_GOLD, 238,  238,  "", -1,  0, false, "", 7,  false, 1, true,  "2014-07-01 00:00:00", -1},
    {8,  110000008, 10, MALL_TYPE_GOLD, 27,   27,   "", -1,  0, false, "", 1,  false, 1, false, "2014-07-01 00:00:00", -1},
    {9,  110000009, 5,  MALL_TYPE_GOLD, 54,   54,   "", -1,  0, false, "", 2,  false, 1, false, "2014-07-01 00:00:00", -1},
    {10, 110000010, 1,  MALL_TYPE_GOLD, FULL_ENERGY_PRICE, FULL_ENERGY_PRICE,  "", -1,  0, false, "", 3,  false, 1, false, "2014-07-01 00:00:00", -1},
    {11, 130000001, 1,  MALL_TYPE_GOLD, 210,  150,  "", -1,  0, false, "", -1, false, 1, false, "2014-07-01 00:00:00", -1},
    {12, 130000002, 1,  MALL_TYPE_GOLD, 700,  490,  "", -1,  0, false, "", -1, false, 1, false, "2014-07-01 00:00:00", -1},
    {13, 130000003, 1,  MALL_TYPE_GOLD, 1090, 760,  "", -1,  0, false, "", -1, false, 1, false, "2014-07-01 00:00:00", -1},
    {14, 140000001, 1,  MALL_TYPE_GOLD, 122,  122,  "", 61,  1, true,  "XCUI26_28.png", -1, false, 1, false, "2014-07-01 00:00:00", 3},
    {15, 140000002, 1,  MALL_TYPE_GOLD, 43,   43,   "", 22,  1, true,  "XCUI26_28.png", -1, false, 1, false, "2014-07-01 00:00:00", 3},
    {16, 140000003, 1,  MALL_TYPE_GOLD, 99,   99,   "", 50,  1, true,  "XCUI26_28.png", -1, false, 1, false, "2014-07-01 00:00:00", 3},
    {17, 140000004, 1,  MALL_TYPE_GOLD, 121,  121,  "", 60,  1, true,  "XCUI26_28.png", -1, false, 1, false, "2014-07-01 00:00:00", 3},
    {18, 140000005, 1,  MALL_TYPE_GOLD, 230,  230,  "", 115, 1, true,  "XCUI26_28.png", -1, false, 1, false, "2014-07-01 00:00:00", 3},
    {19, 110000011, 3,  MALL_TYPE_GOLD, 284,  284,  "", 250, 1, true,  "XCUI26_29.png", 10, true,  1, true,  "2014-07-01 00:00:00", -1},
    {20, 140000006, 1,  MALL_TYPE_GOLD, 66,   66,   "", 33,  1, true,  "XCUI26_28.png", -1, false, 1, false, "2014-07-01 00:00:00", 1},
    {21, 140000007, 1,  MALL_TYPE_GOLD, 105,  105,  "", 52,  1, true,  "XCUI26_28.png", -1, false, 1, false, "2014-07-01 00:00:00", 1},
};

const std::vector<GiftRow> GiftIDConfig{
    {10001, "新手礼包",     "新手礼包介绍",                           {{MONEY, 40}, {GOLD, 50}, {UNION_POINT, 60}, {EXP, 70}, {PVP_COIN, 70}, {MARCH_COIN, 70}, {STAMINA, 70},
                                                                       {500001, 4}, {500002, 5}, {500003, 6}, {500004, 7}}},
    {10002, "欢迎主公",     "初来乍到，一点心意，助主公早日成军。",   {{GOLD, 50}, {520002, 5}}},
    {10003, "强者之礼",     "战力比拼结束，这是主公应得的奖励。",     {{GOLD, 100}, {520013, 10}}},
    {10004, "维护补偿",     "让主公久等了，请收下这份补偿。",         {{GOLD, 100}, {520009, 2}}},
};
// clang-format on

int getIDWithDataId(int item) {
    for (const MallRow& row : MallConfig)
        if (row.ItemId == item) return row.ID;
    return 0;
}

std::optional<BillingData> getCommonBillingDataWithID(int id, const std::vector<MallRow>& table) {
    if (id < 1 || id > int(table.size())) return {};
    const MallRow& row = table[size_t(id - 1)];
    auto item = Repository.Item[row.ItemId];
    if (!item) {
        dlog("- -! no ItemId:%d", row.ItemId);
        return {};
    }
    return BillingData{row, item->Name, item->Note, item->Icon, item->Type};
}

template <class Test>
static std::vector<BillingData> billingWhere(Test wanted) {
    std::vector<BillingData> found;
    for (const MallRow& row : MallConfig)
        if (wanted(row))
            if (auto data = getCommonBillingDataWithID(row.ID)) found.push_back(std::move(*data));
    return found;
}

std::vector<BillingData> getAllBillingData() {
    return billingWhere([](const MallRow& row) { return row.Pos != -1; });
}

std::vector<BillingData> getAllBillingPackageData() {
    return billingWhere([](const MallRow& row) { return row.ItemId / 100000 == 1300; });
}

std::vector<BillingData> getAllBillingLimitTimeDiscountPackageData(
    const std::function<int64_t(int mallId)>& remaining) {
    return billingWhere([&](const MallRow& row) { return row.ItemId / 100000 == 1400 && remaining(row.ID) > 0; });
}

const GiftRow* giftWithId(int64_t id) {
    for (const GiftRow& gift : GiftIDConfig)
        if (gift.id == id) return &gift;
    return nullptr;
}
