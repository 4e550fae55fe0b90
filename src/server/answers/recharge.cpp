// Products that players buy with money: checks the receipt of a payment and gives the player the diamonds.
#include "shop/recharge.h"
#include "home/town/dungeon_rules.h"
#include "host/payment.h"
#include "net/channels.h"
#include "quests/task_ids.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/answers/festival.h"
#include "server/answers/tasks.h"
#include "server/limits.h"
#include "server/pocket_money.h"
#include "server/timed_events.h"
#include "shop/recharge_table.h"

namespace {
PayType payTypeOf(int64_t channel) {
    if (channel == CHANNEL_PACKAGE_OSTREL) return PAY_OSTREL;
    if (offersAggregator(channel)) return PAY_IPAY;
    return channel >= CHANNEL_PACKAGE_IOS && channel <= CHANNEL_PACKAGE_IOS_DEV ? PAY_APP_STORE : PAY_ALIPAY;
}

void todayRevenue(Request& request) {
    const std::string id = request.text(1);
    const RechargeRow* product = RechargeInfo(rechargeRowOf(id));
    request.need(product);
    request.extra = {{"payType", payTypeOf(request.integer(2))},
                     {"productID", id},
                     {"subject", product->Name},
                     {"body", product->Name},
                     {"price", product->Price},
                     {"discount", 1}};
}

// Adds 30 days to a month card, which pays diamonds each day. Days on which the player didn't claim them before this
// purchase don't shorten the new month.
void extendCard(int64_t& days, int64_t& claimed, int64_t now) {
    days = monthCardDaysLeft(days, claimed, now) + MONTH_CARD_DAYS;
    if (claimed) claimed = std::max(claimed, now - ONE_DAY_SEC);
}

// Counts recharged diamonds towards the VIP level. A higher level adds its minutes to what is left of today's dungeon
// speed-ups. Other daily limits need no change, because they are always computed from the present VIP level.
void countTowardsVip(ServerPlayer& player, int64_t diamonds) {
    const int before = player.vipLevel();
    player.basic->Recharge += diamonds;
    if (CooldownRecord* today = player.event(COOL_DUNGEON_SPEED_ALL))
        today->value() += (speedUpMinutes(player.vipLevel()) - speedUpMinutes(before)) * 60;
}

struct RechargeNotes {
    std::vector<std::string> credited;  // digests of the last receipts that were paid out
    static void registerKeys(Keys<RechargeNotes>& keys) {
        keys.registerKey("creditedReceipts", &RechargeNotes::credited);
    }
};

// Pays out the product that a receipt is for. The client keeps the receipt until an answer names its digest, so
// refusals name it, too.
void buyProduct(Request& request) {
    const Value& order = request.table(3);
    const std::string receipt = text(field(order, "receipt"));
    const int64_t asked = request.integer(1);
    const auto paid = receiptProduct(receipt, std::to_string(request.player.id));
    const int64_t row = paid ? rechargeRowOf(paid->id) : -1;
    const std::string digest = receiptDigest(receipt);
    request.extra = {{"isSuccessful", false},
                     {"md5", digest},
                     {"oldIndex", asked},
                     {"payType", integer(field(order, "payType"))},
                     {"receiptIndex", integer(field(order, "receiptIndex"))}};
    auto& credited = request.player.notes.of<RechargeNotes>().credited;
    // A client that doesn't know the product's row in the table sends 0 for the row.
    const bool otherProduct = paid && (row < 1 || (asked != 0 && asked != row));
    if (text(field(order, "md5")) != digest || otherProduct) return void(request.code = ORDER_WRONG);
    if (!paid) return void(request.code = RECEIPT_INVALID);
    if (std::count(credited.begin(), credited.end(), digest)) return void(request.code = ALREADY_CREDITED);
    const RechargeRow& product = *RechargeInfo(row);
    if (!takePocketMoney(request.player, fenOf(product.Price))) return void(request.code = RECEIPT_INVALID);
    credited.push_back(digest);
    if (credited.size() > RECEIPTS_KEPT) credited.erase(credited.begin());

    int64_t& bought = request.player.event(COOL_FIRST_BUY + row, COOLDOWN_INFI).value();
    const bool first = bought == 0 && *product.FRProductID;
    bought = 1;
    const int64_t diamonds = product.addGold + (first ? product.extFRGold : product.extGold);
    auto& basic = request.player.basic;
    basic->Gold += diamonds;
    countTowardsVip(request.player, diamonds);
    basic->CostSum += product.Price;
    countRecharge(request.player, diamonds);
    countTask(request.player, AchieveID(11), diamonds);
    if (row == 1) extendCard(basic->Card1Count, basic->Card1Time, request.now);
    if (row == 2) extendCard(basic->Card2Count, basic->Card2Time, request.now);
    request.extra.update({{"isSuccessful", true}, {"index", row}, {"isFirstBuy", first}, {"numRecharge", diamonds}});
}
}  // namespace

void loadRechargeAnswers() {
    answer(SYS_BASIC, "GetTodayRevenue", todayRevenue);
    answer(SYS_BASIC, "Buy", buyProduct);
    everyDay([](Server&, ServerPlayer& player) { pocketMoney(player) += POCKET_MONEY_A_DAY; });
}
