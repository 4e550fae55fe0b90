// Decides the simulated player's purchases: in shops, from chests, and with pocket money, which stands for real money.
#include "heroes/raise_prices.h"
#include "home/mine/mine_rules.h"
#include "host/payment.h"
#include "items/equipment/equipment_levels.h"
#include "quests/guide/guide_steps.h"
#include "server/answers/shops.h"
#include "server/line_ups.h"
#include "shop/chests.h"
#include "shop/pocket_money.h"
#include "shop/recharge.h"
#include "shop/recharge_table.h"
#include "tools/balance/habits.h"

namespace {

enum Shop { HERO_SHOP = 1, PRIMARY_SHOP = 3, ADVANCED_SHOP, HONOUR_SHOP, OTHERWORLD_SHOP = 7 };
enum PaidIn { IN_COINS, IN_DIAMONDS, IN_ARENA_COINS, IN_TRIAL_COINS = 5 };
constexpr int64_t COINS_TO_SPARE = 100000;

// Buys heroes. While the main line-up has an empty place, the player buys any hero, and otherwise only with money to
// spare. They buy none while one of their own heroes waits for a place.
void recruit(Player& player) {
    player.errand = "heroes";
    auto waiting = [&] {
        return std::ranges::count_if(heroesOf(player.records()),
                                     [&](const CardRecord* hero) { return wouldMarch(player, hero->DataID); });
    };
    buyIn(player, HERO_SHOP, [&](const ShopRow& offer) {
        if (waiting() > 0 || !wouldMarch(player, offer.GoodsID)) return false;
        if (offer.CurrencyTybe == IN_DIAMONDS) return spareDiamonds(player) >= offer.Value;
        return spareCoins(player) >= offer.Value || std::ssize(player.march()) < player.basic().MaxWorkCard;
    });
}

void openChests(Player& player) {
    player.errand = "chests";
    for (int kind = 1; const ShopChest& chest : SHOP_CHESTS) {
        for (int draws : {1, 10})
            while (player.goods(chest.passFor(draws)) > 0 && player.tries(SYS_PACKAGE, "lucky", kind, draws)) {
            }
        ++kind;
    }
}

// True for what makes the player's heroes stronger, while the player has little of it.
bool isWanted(const Player& player, int64_t goods) {
    constexpr int64_t PLENTY = 150;
    if (goods == MINE_KEY) return player.goods(goods) == 0 && player.flags(COOL_MINE_STORAGE)[1] >= MINE_KEY_TAKES;
    const bool strengthens = goods == SOUL_STONE || goods == SKILL_BOOK || goods == DRAGON_FRAGMENT ||
                             goods == DRAGON_ESSENCE || EquipExpGoodsValue(goods) > 0;
    return strengthens && player.goods(goods) < PLENTY;
}

// True if the offer is a refine stone, which gives equipment new random stats, and if the player can pay it with money
// that nothing else will take.
bool wantsToRefine(const Player& player, const ShopRow& offer) {
    const std::map<int, int64_t> left{{IN_COINS, player.basic().Money - COINS_TO_SPARE},
                                      {IN_DIAMONDS, spareDiamonds(player) - 1500},
                                      {IN_ARENA_COINS, player.basic().PVPCoin - 2000},
                                      {IN_TRIAL_COINS, player.goods(TRIAL_COIN) - 400}};
    return offer.GoodsID == REFINE_STONE && left.at(offer.CurrencyTybe) >= offer.Value;
}

// After a return to the city, players climb again from an early stage. True while the way back to their best stage
// takes more than a day. Little else makes them stronger then, so they buy pills, which become medals.
bool needsPills(const Player& player) {
    constexpr int64_t A_DAYS_WAY = 1000;  // the stages that the player wins on a day of the way back
    return player.stage() + A_DAYS_WAY < player.bestStage();
}

}  // namespace

void buyIn(Player& player, int shop, const std::function<bool(const ShopRow&)>& wants) {
    for (int64_t place = shopEvent(shop) + 1; const int64_t offer = player.flags(place)[0]; ++place)
        if (wants(*Repository.Shop[offer])) player.tries(SYS_PACKAGE, "buyItemInShop", place);
}

int64_t spareDiamonds(const Player& player) { return player.basic().MaxWorkCard < 6 ? 0 : player.basic().Gold; }

int64_t spareCoins(const Player& player) {
    constexpr int64_t KEPT = 2000;
    return player.basic().Money - KEPT;
}

// Spends pocket money. The player saves for the month card, which gives most because it pays every day, and buys the
// gifts of the VIP levels that it brings.
void spendPocketMoney(Player& player) {
    constexpr int64_t DIAMOND_CARD = 1;
    player.errand = "pocket money";
    const BasicRecord& basic = player.basic();
    auto buy = [&](int64_t row) {
        const RechargeRow& product = *RechargeInfo(row);
        if (player.flags(COOL_POCKET_MONEY)[0] < fenOf(product.Price)) return;
        const std::string receipt = receiptFor({.productId = product.ProductID,
                                                .price = double(product.Price),
                                                .account = std::to_string(player.records().id)});
        player.ask(SYS_BASIC, "Buy", row, true, Value{{"receipt", receipt}, {"md5", receiptDigest(receipt)}});
    };
    if (monthCardDaysLeft(basic.Card1Count, basic.Card1Time, serverNow()) == 0) buy(DIAMOND_CARD);
    player.tries(SYS_BASIC, "GetFirstRechargeReward");
    player.tries(SYS_BASIC, "GetMonthCardReward", DIAMOND_CARD);
    for (int level = 2; level <= GetVipLevel(basic); ++level)
        if (spareDiamonds(player) >= VipGift[level].need.at(1)) player.tries(SYS_BASIC, "GetVipGiftReward", level);
}

void goShopping(Player& player) {
    constexpr int64_t KEPT_FOR_STARS = 1200;                // the diamonds that are kept for stars
    const int64_t keptForTown = player.inTown ? 20000 : 0;  // gold coins for the town's forge
    constexpr int64_t RICH = 20000;
    if (player.basic().RookieStep <= STEP_CLAIM_STAR_UP) return;
    player.ask(SYS_PACKAGE, "autoRefreshShop");
    openChests(player);
    recruit(player);
    player.errand = "pills";
    if (needsPills(player))
        buyIn(player, ADVANCED_SHOP, [&](const ShopRow& offer) {
            return offer.GoodsID >= FIRST_PILL && offer.GoodsID <= LAST_PILL &&
                   spareDiamonds(player) - KEPT_FOR_STARS >= offer.Value;
        });
    player.errand = "materials";
    auto wants = [&](const ShopRow& offer) {
        if (offer.CurrencyTybe == IN_COINS && spareCoins(player) < offer.Value + keptForTown) return false;
        if (offer.CurrencyTybe == IN_DIAMONDS && spareDiamonds(player) - KEPT_FOR_STARS < offer.Value) return false;
        return isWanted(player, offer.GoodsID);
    };
    constexpr std::array SHOPS_FOR_MATERIALS{HONOUR_SHOP, OTHERWORLD_SHOP, PRIMARY_SHOP, ADVANCED_SHOP};
    for (Shop shop : SHOPS_FOR_MATERIALS) buyIn(player, shop, wants);
    player.errand = "refine stones";
    for (Shop shop : SHOPS_FOR_MATERIALS)
        buyIn(player, shop, [&](auto& offer) { return wantsToRefine(player, offer); });
    player.errand = "shop renewals";  // renews the shops' offers for the next visit
    for (Shop shop : SHOPS_FOR_MATERIALS) {
        const int64_t coins = spareCoins(player);
        const int64_t renewals = coins > COINS_TO_SPARE ? 5 : coins > RICH && shop == PRIMARY_SHOP ? 3 : 0;
        if (player.flags(COOL_REFRESH_SHOP_1 + int(shop) - 1)[0] < renewals)
            player.ask(SYS_PACKAGE, "refreshShopByShopType", shop);
    }
}
