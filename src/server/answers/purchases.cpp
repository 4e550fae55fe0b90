// Buying gold coins, stamina and skill points for diamonds. The client sends the price and the gain that it shows. If
// they differ from the server's own, the purchase is refused.
#include "net/player.h"
#include "profile/stamina_rules.h"
#include "profile/vip_tables.h"
#include "runtime/repository.h"
#include "server/answers.h"
#include "server/answers/puzzle.h"
#include "server/server.h"
#include "server/timed_events.h"
#include "shop/carrier_products.h"
#include "shop/prices.h"

namespace {
constexpr std::array<int64_t, 3> MULTIPLES{1, 2, 3};

void buyMoney(Request& request) {
    auto& basic = request.player.basic;
    const Value& purchases = request.table(1);
    request.need(!purchases.empty() && purchases.size() <= 10, ERROR_INDEX);
    const int64_t most = GetDianJinMaxCount(basic.read());
    for (auto& wanted : purchases) {
        int64_t& count = request.player.today(COOL_BUY_MONEY).value();
        request.need(count < most, REACH_STAMINA_BUY_COUNT);
        const int64_t cost = DianJinCostData[++count], get = moneyForGold(basic.read().RoleLV);
        request.need(integer(field(wanted, "cost")) == cost && integer(field(wanted, "get")) == get, ERROR_INDEX);
        request.payDiamonds(cost);
        const int64_t roll = request.server.roll(1, 100), multiple = MULTIPLES[roll <= 5 ? 2 : roll <= 20 ? 1 : 0];
        basic->Money += get * multiple;
        request.extra["buyData"].push_back({{"cost", cost}, {"get", get}, {"multiple", multiple}});
    }
}

// Counts a purchase and returns its number on this day. Refuses the request if there were `most` already.
int64_t nextPurchase(Request& request, int64_t event, int64_t most) {
    int64_t& count = request.player.today(event).value();
    request.need(count < most, REACH_STAMINA_BUY_COUNT);
    return ++count;
}

void buyStamina(Request& request) {
    auto& basic = request.player.basic;
    const int64_t n = nextPurchase(request, COOL_BUY_STAMINA, GetBuyStaminaMaxCount(basic.read()));
    request.need(request.integer(1) == BUY_STAMINA_GET && request.integer(2) == staminaPrice(n), ERROR_INDEX);
    request.payDiamonds(staminaPrice(n));
    addStamina(*request.player.basic, BUY_STAMINA_GET);
}

void useStaminaBottle(Request& request) {
    const int64_t kind = request.integer(1);
    request.need(kind >= 1 && kind <= int64_t(StaminaBottleIDTable.size()), ERROR_INDEX);
    const int goods = StaminaBottleIDTable[size_t(kind - 1)];
    request.payGoods(goods, 1);
    addStamina(*request.player.basic, Repository.Goods[goods]->Value);
}

void buySkillPoint(Request& request) {
    auto& basic = request.player.basic;
    const int64_t n = nextPurchase(request, COOL_BUY_SKILLPOINT, GetBuySkillPointMaxCount(basic.read()));
    request.need(request.integer(1) == BUY_SKILLPOINT_GET && request.integer(2) == skillPointPrice(n), ERROR_INDEX);
    request.payDiamonds(skillPointPrice(n));
    refillSkillPoints(*basic);
    basic->SkillPoint += BUY_SKILLPOINT_GET;
}

// Refills the match-3 mode's stamina, for diamonds or for a paid order.
void fillStamina(Request& request) {
    auto& basic = request.player.basic;
    request.need(!request.player.event(COOL_EVENT_INFINITE_STAMINA) &&
                 !request.player.event(COOL_EVENT_STAMINA_BUY_INFINITE));
    if (flag(request.argument(3))) request.need(puzzle::takeOrder(request.player, {PRODUCT_FULL_ENERGY}));
    else request.payDiamonds(staminaRefillPrice(request.integer(2) == OSTYPE_IOS));
    basic->Stamina = std::max(basic.read().Stamina, basic.read().MaxStamina);
    basic->StaminaUpTime = request.now;
}

void openEndlessStamina(Request& request) {
    auto& basic = request.player.basic;
    request.need(basic.read().StaminaBuy == 0 && puzzle::takeOrder(request.player, {PRODUCT_ENDLESS_HOUR}));
    basic->StaminaBuy = 1;
    request.player.event(COOL_EVENT_STAMINA_BUY_INFINITE, COOLDOWN_SEC, STAMINA_BUY_INFINITE_TIME);
}
}  // namespace

void loadPurchaseAnswers() {
    answer(SYS_BASIC, "BuyStamina", fillStamina, PUZZLE_GAME);
    answer(SYS_BASIC, "StaminaInfiniteBuy", openEndlessStamina, PUZZLE_GAME);
    answer(SYS_BASIC, "buyMoney", buyMoney);
    answer(SYS_BASIC, "buyStamina", buyStamina);
    answer(SYS_BASIC, "useStaminaBottle", useStaminaBottle);
    answer(SYS_BASIC, "buySkillPoint", buySkillPoint);
}
