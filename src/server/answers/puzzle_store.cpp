// What the match-3 mode sells. A receipt becomes one paid order, and the operation that grants its product uses it up.
#include "host/payment.h"
#include "items/goods_queries.h"
#include "profile/stamina_rules.h"
#include "server/answers/puzzle.h"
#include "server/server.h"
#include "shop/carrier_products.h"
#include "shop/mall.h"
#include "shop/recharge.h"
#include "shop/recharge_table.h"

namespace puzzle {
namespace {

// ---- Orders

// A receipt may come again: it succeeds for as long as its order waits.
void notePaidOrder(Request& request) {
    ServerPlayer& player = request.player;
    const std::string receipt = request.text(4), digest = receiptDigest(receipt);
    const int product = carrierProductOf(receiptProduct(receipt, std::to_string(player.id)).value_or(""));
    request.need(product > 0, ERROR_RESULT);
    request.extra["order"] = request.text(1);
    Value& order = player.notes["paidOrders"][digest];
    if (!order.is_null()) {
        request.extra["used"] = integer(order) == 0;
        return;
    }
    order = product;
    puzzleValue(player, PayCount) += int64_t(SHANGPIN_INFO[size_t(product - 1)].yuan);
    puzzleValue(player, PayTime) = request.now;
}

// ---- Currencies

void buyCurrency(Request& request) {
    enum { COINS = 2, DIAMONDS };
    ServerPlayer& player = request.player;
    const int64_t kind = request.integer(1), row = request.integer(2);
    request.need((kind == COINS || kind == DIAMONDS) && row >= 1 &&
                     size_t(row) <= (kind == COINS ? MoneyTable.size() : GoldTable.size()),
                 ERROR_INDEX);
    request.extra["1"] = kind;
    if (kind == COINS) {
        request.pay(&BasicRecord::Gold, MoneyTable[size_t(row - 1)].cost, NOT_ENOUGH_GOLD);
        return request.reward("money", 0, MoneyTable[size_t(row - 1)].amount);
    }
    request.need(takeOrder(player, {productOfPack(int(row))}));
    const bool doubled = row <= DOUBLED_PACKS && player.event(COOL_EVENT_GOLD_FIRST_CHARGE) &&
                         !player.event(COOL_EVENT_HAVE_BUY_GOLD_FIRST_CHARGE);
    if (doubled) player.event(COOL_EVENT_HAVE_BUY_GOLD_FIRST_CHARGE, COOLDOWN_INFI);
    request.reward("gold", 0, GoldTable[size_t(row - 1)].amount * (doubled ? 2 : 1));
}

// ---- Props and packs

const MallRow& askedMallRow(Request& request) {
    const int64_t id = request.integer(1);
    request.need(id >= 1 && id <= int64_t(MallConfig.size()), ERROR_INDEX);
    return MallConfig[size_t(id - 1)];
}

void endSale(Request& request, const MallRow& row) {
    request.player.events.remove(joinedId(COOL_EVENT_ITEM_TIME_SALE, row.ID));
    request.reward(rewardsFor(PackageConfig, row.ItemId));
}

void buyPaidProp(Request& request) {
    const MallRow& row = askedMallRow(request);
    const auto paid = std::ranges::find_if(MallPayMap, [&](const MallPayRow& way) {
        return way.MallID == row.ID && takeOrder(request.player, {way.ShangPinIndex});
    });
    request.need(paid != MallPayMap.end());
    if (paid->ShangPinIndex == PRODUCT_CHEAP_STEPS) request.player.event(COOL_ITEM_BUY_DISCHARGE, COOLDOWN_INFI);
    request.extra["item"] = row.ItemId;
    request.reward("item", row.ItemId, 1);
}

void buyPaidLimitedPack(Request& request) {
    const int64_t pack = request.integer(1);
    request.need((pack == 140000006 && takeOrder(request.player, {PRODUCT_TWO_YUAN})) ||
                 (pack == 140000007 && takeOrder(request.player, {PRODUCT_LIMITED_GIFT})));
    endSale(request, MallConfig[size_t(getIDWithDataId(int(pack)) - 1)]);
}

void buySuperPack(Request& request) {
    const auto contents = rewardsFor(GameSuperPackage, request.integer(1));
    request.need(!contents.empty() && takeOrder(request.player, {PRODUCT_SUPER_PACK}));
    request.reward(contents);
}

void buyGift(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t gift = request.integer(1);
    request.need(gift >= POWER_MAGIC_GIFT && gift <= ONE_YUAN_GIFT, ERROR_INDEX);
    const int64_t bought = joinedId(COOL_EVENT_ITEM_NUM_USE, gift);
    request.need(!player.event(bought));
    if (gift != SUPER_GIFT)
        request.need(takeOrder(player, {gift == ONE_YUAN_GIFT ? PRODUCT_FIRST_GIFT : PRODUCT_VIP_GIFT}));
    else if (!takeOrder(player, {PRODUCT_SUPER_GIFT})) request.payDiamonds(SUPER_GIFT_PRICE);
    player.event(bought, gift == POWER_MAGIC_GIFT ? COOLDOWN_DAY : COOLDOWN_INFI, 7);
    if (gift == VIP_GIFT) player.basic->Stamina = player.basic->MaxStamina = VIP_GIFT_STAMINA;
    request.extra["gift"] = gift;
    request.reward(giftContents(gift));
}

void claimFirstCharge(Request& request) {
    const int64_t row = request.integer(1);
    request.need(row >= 1 && row <= int64_t(FirstChargePackage.size()), ERROR_INDEX);
    const int64_t taken = joinedId(COOL_EVENT_IS_GET_FIRST_CHARGE, row);
    const FirstChargeRow& gift = FirstChargePackage[size_t(row - 1)];
    request.need(!request.player.event(taken) && (gift.costRMB == 0 || takeOrder(request.player, {gift.ShangPingId})));
    request.player.event(taken, COOLDOWN_INFI);
    request.reward("gold", 0, gift.baseGold + gift.giftGold);
    request.reward(gift.items);
}

// ---- The second pass

template <bool paidOrder>
void buySecondPass(Request& request) {
    ServerPlayer& player = request.player;
    request.need(!player.event(COOL_EVENT_BUY_VIP2));
    if (paidOrder) request.need(takeOrder(player, {PRODUCT_MEMBERSHIP, PRODUCT_158_DIAMONDS}));
    else request.payDiamonds(VIP2_PRICE);
    player.event(COOL_EVENT_BUY_VIP2, COOLDOWN_INFI);
    player.event(COOL_EVENT_STAMINA_BUY_INFINITE, COOLDOWN_SEC, STAMINA_BUY_INFINITE_TIME);
    player.base->vipLevel = std::max<int64_t>(player.base.read().vipLevel, 2);
}

}  // namespace

// An order that is used up stays, with the product 0: its receipt must never count again.
bool takeOrder(ServerPlayer& player, std::initializer_list<int> products) {
    if (!player.notes.contains("paidOrders")) return false;
    for (Value& order : player.notes["paidOrders"])
        if (integer(order) > 0 && std::ranges::count(products, integer(order))) {
            order = 0;
            return true;
        }
    return false;
}

bool buyMallRow(Request& request) {
    constexpr int64_t MOST_AT_ONCE = 255;
    ServerPlayer& player = request.player;
    if (!isPuzzlePlayer(player.basic.read())) return false;
    const MallRow& row = askedMallRow(request);
    const int64_t count = request.integer(2, 1);
    request.need(count >= 1 && count <= MOST_AT_ONCE, ERROR_INDEX);
    const auto pay = [&](int64_t price) {
        if (row.MoneyType == MALL_TYPE_MONEY) request.payMoney(price * count);
        else request.payDiamonds(price * count);
    };
    request.own = row.ItemId;
    request.extra["item"] = row.ItemId;

    if (isLimitTimeDiscountWithDataId(row.ItemId)) {
        request.need(count == 1 && player.event(joinedId(COOL_EVENT_ITEM_TIME_SALE, row.ID)));
        pay(row.LimitPrice);
        endSale(request, row);
        return true;
    }
    int64_t price = row.DiscountPrice;
    if (row.LimitPrice != -1) {
        int64_t& bought = player.event(joinedId(COOL_EVENT_ITEM_LIMIT, row.ID), COOLDOWN_DAY, 1).Flag[0];
        const bool limited = bought + count <= row.LimitTime;
        request.need(limited || !row.IsLimitBuyCount, REACH_STAMINA_BUY_COUNT);
        if (limited) price = row.LimitPrice, bought += count;
    }
    pay(price);
    if (!isPackageWithDataId(row.ItemId)) request.reward("item", row.ItemId, row.Count * count);
    for (const Reward& inside : rewardsFor(PackageConfig, row.ItemId))
        request.reward(inside.kind, inside.id, inside.count * count);
    return true;
}

void loadStoreAnswers() {
    answer(SYS_BASIC, "PurchaseRecord", notePaidOrder);
    answerInPuzzle<buyCurrency>(SYS_BASIC, "StoreBuy");
    answerInPuzzle<claimFirstCharge>(SYS_BASIC, "FirstCharge");
    answerInPuzzle<buySecondPass<true>>(SYS_BASIC, "BuyVIP2");
    answerInPuzzle<buySecondPass<false>>(SYS_BASIC, "BuyVIP2UseGold");
    answer(SYS_PACKAGE, "payBuy", buyPaidProp);
    answerInPuzzle<buyGift>(SYS_PACKAGE, "gift");
    answer(SYS_PACKAGE, "Supergift", buySuperPack);
    answer(SYS_PACKAGE, "LimitTime", buyPaidLimitedPack);
}

}  // namespace puzzle
