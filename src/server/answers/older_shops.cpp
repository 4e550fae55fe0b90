#include "server/answers/older_shops.h"

#include "dialogs/currencies.h"
#include "items/drops.h"
#include "profile/event_flags.h"
#include "profile/feature_gates.h"
#include "server/answers.h"
#include "server/answers/lessons.h"
#include "server/server.h"
#include "shop/activities/activity_calendar.h"
#include "shop/older/event_shops.h"
#include "shop/older/lucky_draw.h"

namespace {

// ---- Paying for draws from the town's chests. Each function returns the package from which the prizes are drawn

int64_t paySilverDraws(Request& request, int64_t draws) {
    constexpr int64_t PAUSE = 600;
    request.need(draws == 1 || draws == manySilverDraws(request.player.basic.read().RoleLV), ERROR_INDEX);
    auto& free = request.player.today(COOL_LUCKY_MONEY_TIMES).Flag;
    if (draws == 1 && free[FREE_DRAWS_USED] < FREE_SILVER_DRAWS && free[NEXT_FREE_DRAW] <= request.now)
        ++free[FREE_DRAWS_USED], free[NEXT_FREE_DRAW] = request.now + PAUSE;
    else request.payMoney(SILVER_DRAW * draws);
    return SILVER_CHEST;
}

int64_t payGoldDraws(Request& request, int64_t draws) {
    ServerPlayer& player = request.player;
    request.need(draws == 1 || draws == 10, ERROR_INDEX);
    if (draws == 10) {
        request.payDiamonds(TEN_GOLD_DRAWS);
        int64_t& made = player.event(COOL_LUCKY_GOLDTEN_FIRST, COOLDOWN_INFI).value();
        made = std::min(made + 1, TEN_DRAWS_COUNTED);
    } else if (player.event(COOL_LUCKY_GOLD_TIMES)) request.payDiamonds(GOLD_DRAW);
    else player.today(COOL_LUCKY_GOLD_TIMES);
    return GOLD_CHEST;
}

int64_t payMysteryDraw(Request& request, int64_t draws) {
    request.need(draws == 1, ERROR_INDEX);
    const CooldownRecord* chest = request.player.event(COOL_LUCKY_MISTERY);
    request.need(chest);
    const int64_t package = mysteryChest(chest->value() - MYSTERY_CHEST_IDS);
    request.payDiamonds(MYSTERY_DRAW);
    return package;
}

// ---- The discount shop and the festival shop

void buyItemInDiscountShop(Request& request) {
    ServerPlayer& player = request.player;
    const DiscountOffer* offer = discountOffer(request.integer(1));
    request.need(offer, ERROR_INDEX);
    request.need(player.basic.read().RoleLV >= std::max(offer->openLv, OpenLv_DiscountShop));
    const bool free = !offer->freeNum.empty() && !player.event(COOL_DISCOUNT_SHOP_FREE + offer->index);
    int64_t& bought = player.today(COOL_DISCOUNT_SHOP + offer->index).value();
    const int64_t step = bought + 1;
    if (free) player.today(COOL_DISCOUNT_SHOP_FREE + offer->index);
    else ++bought, request.payDiamonds(forPurchase(offer->numCurrPrice, step));
    request.extra = {{"index", offer->index}, {"isFree", free}};
    request.reward({offer->propID, forPurchase(free ? offer->freeNum : offer->num, step)});
}

// Sells goods of the festival shop, which opens on the day when the festival is announced.
void buyItemInFestShop(Request& request) {
    const int64_t row = request.integer(1);
    request.need(row >= 1 && row <= int64_t(FestShopData.size()), ERROR_INDEX);
    const FestOffer& offer = FestShopData[size_t(row - 1)];
    request.need(festivalWeek(request.now).isShown(request.now) && request.player.basic.read().RoleLV >= offer.openLv);
    const int64_t purchase = ++request.player.today(COOL_FEST_SHOP + row).value();
    request.need(purchase <= offer.maxCount);
    request.payGoods(FestShopCostGoodsID, forPurchase(offer.numCurrPrice, purchase));
    request.reward(offer.sold);
}

// Makes sure that the prizes contain a hero of three stars. The town promises this for the first ten draws at once from
// the gold chest.
void addThreeStarHero(std::vector<Reward>& prizes, std::mt19937& random) {
    constexpr int MOST_TRIES = 1000;
    auto isOne = [](const Reward& prize) { return prize.kind == CARD && Repository.Card[prize.id]->Star >= 3; };
    for (int tries = 0; std::ranges::none_of(prizes, isOne) && tries < MOST_TRIES; ++tries)
        if (const auto prize = rollChest(GOLD_CHEST, random)) prizes.back() = *prize;
}

}  // namespace

void drawOlderChest(Request& request) {
    const std::string chest = request.text(1);
    const int64_t draws = request.integer(2);
    request.need(chest == "money" || chest == "gold" || chest == "mistery", ERROR_INDEX);
    const int64_t package = (chest == "money"  ? paySilverDraws
                             : chest == "gold" ? payGoldDraws
                                               : payMysteryDraw)(request, draws);
    request.extra["mode"] = chest;
    const int64_t promised = chest == "mistery" ? 0 : lessonDraw(request.player, draws);
    if (promised) request.reward({promised, 1});
    std::vector<Reward> prizes;
    for (int64_t n = 0; n < draws && !promised; ++n)
        if (auto prize = rollChest(package, request.server.random)) prizes.push_back(*prize);
    const CooldownRecord* tenDraws = request.player.event(COOL_LUCKY_GOLDTEN_FIRST);
    if (chest == "gold" && draws == 10 && tenDraws->value() == 1 && !prizes.empty())
        addThreeStarHero(prizes, request.server.random);
    request.reward(prizes);
    request.player.basic->LuckyScore += draws;
    if (draws == 10) ++request.player.event(COOL_LUCKY_GOLD_10_COUNT, COOLDOWN_INFI).value();
}

void openMysteryChest(Request& request) {
    CooldownRecord chest = makeCooldown(COOL_LUCKY_MISTERY, COOLDOWN_SEC, 2 * HOUR, 0, request.now);
    chest.value() = MYSTERY_CHEST_IDS + request.server.roll(1, MYSTERY_CHESTS);
    request.player.events.add(chest);
}

void loadOlderShopAnswers() {
    answer(SYS_PACKAGE, "mistery", acknowledge);
    answer(SYS_PACKAGE, "buyItemInDiscountShop", buyItemInDiscountShop);
    answer(SYS_PACKAGE, "buyItemInFestShop", buyItemInFestShop);
}
