// The match-3 mode's store. The receipt of a payment becomes a paid order, and buying the product uses up this order.
#include "host/payment.h"
#include "items/equipment/item_record.h"
#include "items/goods_queries.h"
#include "items/prop_rules.h"
#include "net/player.h"
#include "profile/stamina_rules.h"
#include "puzzle/relive_rules.h"
#include "server/answers.h"
#include "server/answers/puzzle.h"
#include "server/pocket_money.h"
#include "server/server.h"
#include "server/timed_events.h"
#include "shop/carrier_products.h"
#include "shop/mall.h"
#include "shop/recharge.h"
#include "shop/recharge_table.h"

namespace puzzle {
namespace {

// ---- Payment receipts and paid orders

struct OrderNotes {
    std::map<std::string, int64_t> paid;  // the paid product by the receipt's digest; 0 once the order is used up
    static void registerKeys(Keys<OrderNotes>& keys) { keys.registerKey("paidOrders", &OrderNotes::paid); }
};

// Turns a receipt into a paid order. The client may send a receipt again; the answer then tells whether its order is
// used up.
void notePaidOrder(Request& request) {
    ServerPlayer& player = request.player;
    const std::string receipt = request.text(4), digest = receiptDigest(receipt);
    const auto paid = receiptProduct(receipt, std::to_string(player.id));
    const int product = paid ? carrierProductOf(paid->id) : 0;
    request.need(product > 0, ERROR_RESULT);
    request.extra["order"] = request.text(1);
    request.extra["product"] = product;
    auto& orders = player.notes.of<OrderNotes>().paid;
    if (const auto order = orders.find(digest); order != orders.end()) {
        request.extra["used"] = order->second == 0;
        return;
    }
    const double yuan = SHANGPIN_INFO[size_t(product - 1)].yuan;
    const int64_t least = fenOf(yuan * WALLET_PART);
    // While the player was paying for a gate, its countdown may have ended, or enough friends may have come. Then the
    // gate opens for free.
    const bool opensForFree = product == PRODUCT_GATE && (!player.event(COOL_EVENT_TIMEUP_UNLOCK) ||
                                                          friendsOpenGate(player.event(COOL_PLAYER_HELP_UNLOCK)));
    if (opensForFree || !takePocketMoney(player, paid->fen ? std::max(paid->fen, least) : fenOf(yuan))) {
        // The receipt isn't stored, because a client could make up any number of them.
        request.extra["used"] = true;
        return void(request.code = ERROR_RESULT);
    }
    orders[digest] = product;
    puzzleValue(player, PayCount) += int64_t(yuan);
    puzzleValue(player, PayTime) = request.now;
}

// Tells which product a receipt is for, without giving the product.
void readReceipt(Request& request) {
    const auto product = receiptProduct(request.text(1), std::to_string(request.player.id));
    request.need(product && request.text(2) == receiptDigest(request.text(1)), ERROR_RESULT);
    request.extra = Value::array({product->id, 1});
}

// Counts what the player has paid by phone bill, within a day or a week.
template <int64_t event, int64_t days>
void countPhoneBill(Request& request) {
    const int64_t yuan = request.integer(1);
    request.need(yuan > 0 && yuan <= SM_COUNTED_BELOW, ERROR_INDEX);
    request.player.event(event, COOLDOWN_DAY, days).value() += yuan;
}

void buyTwoPlays(Request& request) {
    const Activity* activity = activityOf(request.integer(1));
    request.need(activity && takeOrder(request.player, {PRODUCT_TWO_PLAYS}));
    freePlays(request.player).Flag[activity->plays] += 2;
}

// Takes the price for continuing a lost level of the weekend activity. The level itself runs on the client.
void buyRelive(Request& request) { request.payDiamonds(RELIVE_PRICE); }

// ---- Buying coins, diamonds and stamina

void buyFullEnergy(Request& request) {
    BasicRecord& basic = *request.player.basic;
    addStamina(basic, 0);
    request.need(basic.Stamina < basic.MaxStamina, REACH_STAMINA_BUY_COUNT);
    request.pay(&BasicRecord::Gold, staminaRefillPrice(request.integer(5, 0) == OSTYPE_IOS), NOT_ENOUGH_GOLD);
    request.reward({STAMINA, basic.MaxStamina - basic.Stamina});
}

void buyCurrency(Request& request) {
    enum { COINS = 2, DIAMONDS, ENERGY };
    ServerPlayer& player = request.player;
    const int64_t kind = request.integer(1), row = request.integer(2);
    request.extra["1"] = kind;
    if (kind == ENERGY) return buyFullEnergy(request);
    request.need((kind == COINS || kind == DIAMONDS) && row >= 1 &&
                     size_t(row) <= (kind == COINS ? MoneyTable.size() : GoldTable.size()),
                 ERROR_INDEX);
    if (kind == COINS) {
        request.pay(&BasicRecord::Gold, MoneyTable[size_t(row - 1)].cost, NOT_ENOUGH_GOLD);
        return request.reward({MONEY, MoneyTable[size_t(row - 1)].amount});
    }
    request.need(takeOrder(player, {productOfPack(int(row))}));
    const bool doubled = row <= DOUBLED_PACKS && player.event(COOL_EVENT_GOLD_FIRST_CHARGE) &&
                         !player.event(COOL_EVENT_HAVE_BUY_GOLD_FIRST_CHARGE);
    if (doubled) player.event(COOL_EVENT_HAVE_BUY_GOLD_FIRST_CHARGE, COOLDOWN_INFI);
    request.reward({GOLD, GoldTable[size_t(row - 1)].amount * (doubled ? 2 : 1)});
}

// ---- Buying packs, and props that help in match-3 levels

const MallRow& askedMallRow(Request& request) {
    const int64_t id = request.integer(1);
    request.need(id >= 1 && id <= int64_t(MallConfig.size()), ERROR_INDEX);
    return MallConfig[size_t(id - 1)];
}

void endSale(Request& request, const MallRow& row) {
    request.player.events.remove(joinedId(COOL_EVENT_ITEM_TIME_SALE, row.ID));
    request.reward(rewardsFor(PackageConfig, row.ItemId));
}

void giveBoughtProps(Request& request, int64_t prop, int64_t count) {
    request.reward({prop, count});
    if (!bringsEndlessStamina(prop, request.now)) return;
    request.player.events.add(oneEndlessHourMore(request.player.event(COOL_EVENT_STAMINA_BUY_INFINITE), request.now));
}

void buyPaidProp(Request& request) {
    const MallRow& row = askedMallRow(request);
    const auto paid = std::ranges::find_if(MallPayMap, [&](const MallPayRow& way) {
        return way.MallID == row.ID && takeOrder(request.player, {way.ShangPinIndex});
    });
    request.need(paid != MallPayMap.end());
    if (paid->ShangPinIndex == PRODUCT_CHEAP_STEPS) request.player.event(COOL_ITEM_BUY_DISCHARGE, COOLDOWN_INFI);
    request.extra["item"] = row.ItemId;
    giveBoughtProps(request, row.ItemId, 1);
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
    const int product = gift == SUPER_GIFT      ? PRODUCT_SUPER_GIFT
                        : gift == ONE_YUAN_GIFT ? PRODUCT_FIRST_GIFT
                                                : PRODUCT_VIP_GIFT;
    if (!takeOrder(player, {product})) {
        const int64_t price = giftPrice(gift, request.integer(4, 0) == OSTYPE_IOS);
        request.need(price > 0);
        request.payDiamonds(price);
    }
    player.event(bought, gift == POWER_MAGIC_GIFT ? COOLDOWN_DAY : COOLDOWN_INFI, 7);
    if (gift == VIP_GIFT) {
        player.basic->MaxStamina = VIP_GIFT_STAMINA;
        player.basic->Stamina = std::max(player.basic.read().Stamina, VIP_GIFT_STAMINA);
    }
    request.extra["gift"] = gift;
    request.reward(giftContents(gift));
}

void raiseVipLevel(ServerPlayer& player, int64_t pass) {
    player.base->vipLevel = std::max(player.base.read().vipLevel, pass);
}

// Claims one of the two offers for new customers. The second one is the first pass (VIP1). It must be paid for, and
// brings no goods.
void claimFirstCharge(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t row = request.integer(1);
    request.need(row == FIRST_CHARGE_WELCOME || row == FIRST_CHARGE_PASS, ERROR_INDEX);
    const int64_t taken = joinedId(COOL_EVENT_IS_GET_FIRST_CHARGE, row);
    request.need(!player.event(taken) && (row == FIRST_CHARGE_WELCOME || takeOrder(player, {PRODUCT_FIRST_PASS})));
    player.event(taken, COOLDOWN_INFI);
    if (row == FIRST_CHARGE_PASS) return raiseVipLevel(player, 1);
    const FirstChargeRow& gift = FirstChargePackage.front();
    request.reward({GOLD, gift.baseGold + gift.giftGold});
    request.reward(gift.items);
}

// ---- Buying the second pass (VIP2)

template <bool paidOrder>
void buySecondPass(Request& request) {
    ServerPlayer& player = request.player;
    request.need(!player.event(COOL_EVENT_BUY_VIP2));
    if (!paidOrder) {
        request.payDiamonds(VIP2_PRICE);
    } else if (!takeOrder(player, {PRODUCT_MEMBERSHIP, PRODUCT_158_DIAMONDS})) {
        request.need(request.integer(1, 0) == OSTYPE_IOS);
        request.payDiamonds(VIP2_PRICE_ON_IOS);
    }
    player.event(COOL_EVENT_BUY_VIP2, COOLDOWN_INFI);
    raiseVipLevel(player, 2);
    player.events.add(oneEndlessHourMore(player.event(COOL_EVENT_STAMINA_BUY_INFINITE), request.now));
}

}  // namespace

// Uses up a paid order by setting its product to 0. The order isn't deleted, so that its receipt can never count again.
bool takeOrder(ServerPlayer& player, std::initializer_list<int> products) {
    for (auto& [receipt, product] : player.notes.of<OrderNotes>().paid)
        if (product > 0 && std::ranges::count(products, product)) {
            product = 0;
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
    if (const bool single = flag(request.argument(3)); single && isProp(row.ItemId)) {
        pay(row.singlePrice());
        giveBoughtProps(request, row.ItemId, count);
        return true;
    }
    int64_t price = row.DiscountPrice;
    if (row.LimitPrice != -1) {
        int64_t& bought = player.event(joinedId(COOL_EVENT_ITEM_LIMIT, row.ID), COOLDOWN_DAY, 1).value();
        const bool limited = bought + count <= row.LimitTime;
        request.need(limited || !row.IsLimitBuyCount, REACH_STAMINA_BUY_COUNT);
        if (limited) price = row.LimitPrice, bought += count;
    }
    pay(price);
    if (!isPackageWithDataId(row.ItemId)) giveBoughtProps(request, row.ItemId, row.Count * count);
    for (Reward inside : rewardsFor(PackageConfig, row.ItemId)) {
        inside.count *= count;
        request.reward(inside);
    }
    return true;
}

void loadStoreAnswers() {
    answer(SYS_BASIC, "PurchaseRecord", notePaidOrder, PUZZLE_GAME);
    answer(SYS_BASIC, "AppStoreVertify", readReceipt, PUZZLE_GAME);
    // The server itself counts how much a player has paid, from the receipts.
    answer(SYS_BASIC, "PayCountRecord", acknowledge, PUZZLE_GAME);
    answer(SYS_BASIC, "PaySM", countPhoneBill<COOL_EVENT_SM_PAY_LIMIT, 1>, PUZZLE_GAME);
    answer(SYS_BASIC, "PaySMWeek", countPhoneBill<COOL_EVENT_SM_PAY_WEEK_LIMIT, 7>, PUZZLE_GAME);
    answer(SYS_BASIC, "addPlayTime", buyTwoPlays, PUZZLE_GAME);
    answer(SYS_BASIC, "buyReliveTimes", buyRelive, PUZZLE_GAME);
    answer(SYS_BASIC, "StoreBuy", buyCurrency, PUZZLE_GAME);
    answer(SYS_BASIC, "FirstCharge", claimFirstCharge, PUZZLE_GAME);
    answer(SYS_BASIC, "BuyVIP2", buySecondPass<true>, PUZZLE_GAME);
    answer(SYS_BASIC, "BuyVIP2UseGold", buySecondPass<false>, PUZZLE_GAME);
    answer(SYS_PACKAGE, "payBuy", buyPaidProp, PUZZLE_GAME);
    answer(SYS_PACKAGE, "gift", buyGift, PUZZLE_GAME);
    answer(SYS_PACKAGE, "Supergift", buySuperPack, PUZZLE_GAME);
    answer(SYS_PACKAGE, "LimitTime", buyPaidLimitedPack, PUZZLE_GAME);
}

}  // namespace puzzle
