// The server's side of the bag: using, combining, buying and selling goods, and drawing from chests.
#include "heroes/raise_prices.h"
#include "items/drops.h"
#include "items/goods_record.h"
#include "items/prop_rules.h"
#include "modes/challenges/world_boss_rules.h"
#include "profile/vip_privileges.h"
#include "server/answers.h"
#include "server/answers/older_heroes.h"
#include "server/answers/older_shops.h"
#include "server/answers/puzzle.h"
#include "server/server.h"
#include "server/timed_events.h"
#include "shop/chests.h"
#include "shop/older/event_shops.h"

namespace {

// ---- Props inside a match-3 level. The client doesn't wait for the answer, so a refusal sends back the true values

void putClientRight(ServerPlayer& player, int64_t prop) {
    if (Repository.Item[prop]) player.addGoods(prop, 0), player.goods.resend(prop);
    player.basic.resend();
    for (int64_t event : {COOL_ITEM_USE_NUM, COOL_EVENT_STAMINA_BUY_INFINITE}) player.events.resend(event);
}

void useProp(Request& request, int64_t prop, int64_t count) {
    ServerPlayer& player = request.player;
    if (count < 1 || player.goodsCount(prop) < count) return putClientRight(player, prop);
    request.payGoods(prop, count);
    const bool endless = player.event(COOL_EVENT_INFINITE_STAMINA) || player.event(COOL_EVENT_STAMINA_BUY_INFINITE);
    if (propStamina(prop) && !endless) {
        BasicRecord& basic = *player.basic;
        addStamina(basic, 0);  // adds the stamina that has grown until now, before the cap is applied
        basic.Stamina += std::clamp<int64_t>(basic.MaxStamina - basic.Stamina, 0, propStamina(prop) * count);
    }
    if (request.integer(4, 0) != CHARGING_WAY_POINT) return;
    if (!player.event(COOL_ITEM_USE_NUM)) player.events.add(emptyCharge(request.now));
    player.events[COOL_ITEM_USE_NUM].value() += chargeOf(prop, count);
}

void spendCharge(Request& request) {
    CooldownRecord* charge = request.player.event(COOL_ITEM_USE_NUM);
    if (charge && charge->value() >= FULL_CHARGE) charge->value() = 0;
    else request.player.events.resend(COOL_ITEM_USE_NUM);
}

void buyProp(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t prop = request.integer(1), count = request.integer(2);
    const auto price = propPrice(prop);
    request.need(price && count >= 1, ERROR_INDEX);
    if (count > player.basic.read().Gold / *price) return putClientRight(player, prop);
    request.payDiamonds(*price * count);
    player.addGoods(prop, count);
    if (bringsEndlessStamina(prop, request.now))
        player.events.add(oneEndlessHourMore(player.event(COOL_EVENT_STAMINA_BUY_INFINITE), request.now));
}

// ---- Using goods from the bag

void recruit(Request& request, const GoodsRow& goods, int64_t count) {
    auto star = Repository.Star[goods.Value];
    if (!star || star->Number[0] <= 0) request.refuse(ERROR_KNOWN, "该物品无法直接使用！");
    if (count < star->Number[0]) request.refuse(ERROR_KNOWN, "碎片不足，需要" + std::to_string(star->Number[0]) + "个");
    request.payGoods(goods.ID, star->Number[0]);
    request.reward({goods.Value, 1});
}

// Opens gift boxes. Refuses the request if equipment inside would be lost to a full bag.
void openBoxes(Request& request, const GoodsRow& box, int64_t count) {
    request.payGoods(box.ID, count);
    std::vector<Reward> inside;
    for (; count > 0; --count)
        std::ranges::copy(rollDrop(box.Value, request.server.random), std::back_inserter(inside));
    request.needPlaces(inside);
    request.reward(inside);
    request.sumUpRewards();
}

void use(Request& request) {
    const int64_t id = request.integer(1), count = request.integer(2);
    if (isProp(id)) return useProp(request, id, count);
    auto goods = Repository.Goods[id];
    request.need(goods && count >= 1, ERROR_INDEX);
    if (request.player.goodsCount(id) < count) request.refuse(GOODS_COUNT_LIMITE, "物品数量不足");
    request.own = id;
    request.extra = {{"DataID", id}, {"itemCount", count}, {"idx", request.integer(4, 0)}};

    switch (goods->Subclass) {
        case FOR_HERO_QUALITY:
        case FOR_HIGH_QUALITY:
        case FOR_OTHER_SCREENS:
            if (goods->SellPrice <= 0) request.refuse(ERROR_KNOWN, "该物品无法直接使用！");
            request.payGoods(id, count);
            return request.reward({MONEY, goods->SellPrice * count});
        case HERO_FRAGMENT:
            return recruit(request, *goods, count);
        case FOR_HERO_LEVELS:
            request.payGoods(id, count);
            return request.reward({CUP, goods->Value * count / EXPERIENCE_A_MEDAL});
        case GIVES_STAMINA:
            request.payGoods(id, count);
            request.extra["type"] = GIVES_STAMINA;
            return request.reward({STAMINA, goods->Value * count});
        case OPENS_AS_BOX:
            if (goods->Value == 0) {
                request.extra["code"] = true;  // the box holds a gift code, which is shown but not used up
                return;
            }
            return openBoxes(request, *goods, count);
    }
    request.refuse(ERROR_KNOWN, "该物品无法直接使用！");
}

void synthesize(Request& request) {
    request.need(request.integer(1) == STONE_SHARD, ERROR_INDEX);
    if (request.player.goodsCount(STONE_SHARD) < SHARDS_OF_A_STONE) request.refuse(GOODS_COUNT_LIMITE, "合成材料不足");
    request.payGoods(STONE_SHARD, SHARDS_OF_A_STONE);
    request.reward({BOSS_ENTRY_STONE, 1});
}

void buy(Request& request) {
    if (puzzle::buyMallRow(request)) return;
    if (experienceOffer(request.integer(1))) return buyExperience(request);
    request.need(request.integer(1) == BOSS_ENTRY_STONE && request.integer(2, 1) == 1, ERROR_INDEX);
    int64_t& bought = request.player.today(COOL_BUY_WORLD_BOSS_STONE).value();
    request.payDiamonds(bossStonePrice(bought++));
    request.reward({BOSS_ENTRY_STONE, 1});
}

void sell(Request& request) {
    for (const Value& goods : request.table(1)) {
        const int64_t id = integer(goods), count = request.player.goodsCount(id);
        const int64_t price = Repository.Goods[id]->SellPrice;
        request.need(count > 0 && price > 0, ERROR_INDEX);
        request.payGoods(id, count);
        request.reward({MONEY, price * count});
    }
}

void buyForPoints(Request& request) {
    const int64_t count = request.integer(2);
    auto offer = Repository.Exchange[request.integer(1)];
    request.need(offer && count >= 1 && count <= 1000, ERROR_INDEX);
    request.pay(&BasicRecord::LuckyScore, offer->DemandNumber * count);
    request.reward({offer->GoodsID, offer->ExchangeNumber * count});
}

// ---- Drawing prizes from chests

// One hero in three from the hero chest has an aptitude of 卓越 or 绝世. These heroes carry a new player furthest. When
// each draw was independent, some players drew four of them on their first days and others none.
constexpr int64_t HEROES_IN_A_ROUND = 3;

struct HeroChestNotes {
    int64_t drawn = 0;   // heroes that were drawn in the current round of three
    int64_t gifted = 0;  // 1 if a hero of high aptitude was drawn in this round
    static void registerKeys(Keys<HeroChestNotes>& keys) {
        keys.registerKey("heroChestDrawn", &HeroChestNotes::drawn);
        keys.registerKey("heroChestGifted", &HeroChestNotes::gifted);
    }
};

bool isGifted(int64_t hero) {
    const std::string& aptitude = Repository.Card[hero]->Color;
    return aptitude == "卓越" || aptitude == "绝世";
}

// Draws from the hero chest until it gives a hero with the required aptitude. The number of attempts is limited in case
// an updated table holds no such hero.
std::optional<Reward> rollHero(Request& request, int64_t package) {
    constexpr int MOST_ATTEMPTS = 200;
    HeroChestNotes& round = request.player.notes.of<HeroChestNotes>();
    const bool gifted = round.gifted == 0 && request.server.roll(1, HEROES_IN_A_ROUND - round.drawn) == 1;
    auto hero = rollChest(package, request.server.random);
    for (int n = 1; n < MOST_ATTEMPTS && hero && isGifted(hero->id) != gifted; ++n)
        hero = rollChest(package, request.server.random);
    round.gifted += gifted;
    if (++round.drawn >= HEROES_IN_A_ROUND) round = {};
    return hero;
}

void lucky(Request& request) {
    if (request.argument(1).is_string()) return drawOlderChest(request);
    const int64_t kind = request.integer(1), draws = request.integer(2);
    request.need(kind >= 1 && kind <= int64_t(SHOP_CHESTS.size()) && (draws == 1 || draws == 10), ERROR_INDEX);
    const ShopChest& chest = SHOP_CHESTS[size_t(kind - 1)];
    if (chest.givesPieces) request.needPlaces(draws);
    const int64_t pass = chest.passFor(draws);
    if (request.player.goodsCount(pass) > 0) request.payGoods(pass, 1);
    else request.payDiamonds(chest.priceFor(draws));
    request.extra["mode"] = kind;
    for (int64_t n = 0; n < draws; ++n)
        if (auto prize =
                chest.givesPieces ? rollChest(chest.package, request.server.random) : rollHero(request, chest.package))
            request.reward({*prize});
    request.player.basic->LuckyScore += draws;
    if (draws == 10) ++request.player.event(COOL_LUCKY_GOLD_10_COUNT, COOLDOWN_INFI).value();
}

}  // namespace

void loadGoodsAnswers() {
    answer(SYS_PACKAGE, "use", use, BOTH_GAMES);
    answer(SYS_PACKAGE, "synthesize", synthesize);
    answer(SYS_PACKAGE, "buy", buy, BOTH_GAMES);
    answer(SYS_PACKAGE, "lucky", lucky);
    answer(SYS_PACKAGE, "buyItemInGame", buyProp, PUZZLE_GAME);
    answer(SYS_PACKAGE, "useItemEnergy", spendCharge, PUZZLE_GAME);
    answer(SYS_PACKAGE, "saleItem", sell);
    answer(SYS_PACKAGE, "buyItemInSpecialShop", buyForPoints);
}
