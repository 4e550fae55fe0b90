// What the bag holds: using, combining and buying goods, and the chests.
#include "items/drops.h"
#include "server/answers.h"
#include "server/server.h"

namespace {

constexpr int CROSSING_STONE = 530023, STONE_SHARD = 530026;

enum Subclass { MATERIAL = 1, OLDER_MATERIAL = 6, FRAGMENT = 10, EXPERIENCE = 12, STAMINA = 13, BOX = 14, FOR_SALE = 15 };

// ---- Using

void recruit(Request& request, const GoodsRow& goods, int64_t count) {
    auto star = Repository.Star[goods.Value];
    if (!star || star->Number[0] <= 0) request.refuse(ERROR_KNOWN, "该物品无法直接使用！");
    if (count < star->Number[0]) request.refuse(ERROR_KNOWN, "碎片不足，需要" + std::to_string(star->Number[0]) + "个");
    request.payGoods(goods.ID, star->Number[0]);
    request.reward("card", goods.Value, 1);
}

void use(Request& request) {
    const int64_t id = request.integer(1), count = request.integer(2);
    auto goods = Repository.Goods[id];
    request.need(goods && count >= 1, ERROR_INDEX);
    if (request.player.goodsCount(id) < count) request.refuse(GOODS_COUNT_LIMITE, "物品数量不足");
    request.own = id;
    request.extra = {{"DataID", id}, {"itemCount", count}, {"idx", request.integer(4, 0)}};

    switch (goods->Subclass) {
        case MATERIAL:
        case OLDER_MATERIAL:
        case FOR_SALE:
            if (goods->SellPrice <= 0) request.refuse(ERROR_KNOWN, "该物品无法直接使用！");
            request.payGoods(id, count);
            return request.reward("money", 0, goods->SellPrice * count);
        case FRAGMENT:
            return recruit(request, *goods, count);
        case EXPERIENCE:
            request.payGoods(id, count);
            return request.reward("cup", 0, goods->Value * count / 10);
        case STAMINA:
            request.payGoods(id, count);
            request.extra["type"] = STAMINA;
            return request.reward("stamina", 0, goods->Value * count);
        case BOX:
            if (goods->Value == 0) {
                request.extra["code"] = true;  // a code word is read, not used up
                return;
            }
            request.needPlaces(count);
            request.payGoods(id, count);
            for (int64_t n = 0; n < count; ++n) request.rewardDrop(goods->Value);
            return;
    }
    request.refuse(ERROR_KNOWN, "该物品无法直接使用！");
}

void synthesize(Request& request) {
    constexpr int64_t SHARDS = 4;
    request.need(request.integer(1) == STONE_SHARD, ERROR_INDEX);
    if (request.player.goodsCount(STONE_SHARD) < SHARDS) request.refuse(GOODS_COUNT_LIMITE, "合成材料不足");
    request.payGoods(STONE_SHARD, SHARDS);
    request.reward("goods", CROSSING_STONE, 1);
}

void buy(Request& request) {
    constexpr std::array<int64_t, 11> STONE_PRICES{100, 200, 400, 400, 600, 600, 800, 800, 1000, 1000, 1500};
    request.need(request.integer(1) == CROSSING_STONE && request.integer(2, 1) == 1, ERROR_INDEX);
    int64_t& bought = request.player.today(COOL_BUY_WORLD_BOSS_STONE).Flag[0];
    request.payDiamonds(STONE_PRICES[size_t(std::min<int64_t>(bought++, int64_t(STONE_PRICES.size()) - 1))]);
    request.reward("goods", CROSSING_STONE, 1);
}

// ---- Chests

struct Chest {
    int64_t package, key, scroll, price, priceOfTen;
    bool givesPieces;
};
constexpr std::array<Chest, 2> CHESTS{{{4001, 520019, 520021, 280, 2450, false}, {4002, 520020, 520022, 200, 1760, true}}};

void lucky(Request& request) {
    const int64_t kind = request.integer(1), draws = request.integer(2);
    request.need(kind >= 1 && kind <= int64_t(CHESTS.size()) && (draws == 1 || draws == 10), ERROR_INDEX);
    const Chest& chest = CHESTS[size_t(kind - 1)];
    if (chest.givesPieces) request.needPlaces(draws);
    const int64_t pass = draws == 1 ? chest.key : chest.scroll;
    if (request.player.goodsCount(pass) > 0) request.payGoods(pass, 1);
    else request.payDiamonds(draws == 1 ? chest.price : chest.priceOfTen);
    request.extra["mode"] = kind;
    for (int64_t n = 0; n < draws; ++n)
        if (auto prize = rollChest(chest.package, request.server.random)) request.reward({*prize});
    request.player.basic->LuckyScore += draws;
    if (draws == 10) ++request.player.event(COOL_LUCKY_GOLD_10_COUNT, COOLDOWN_INFI).Flag[0];
}

}  // namespace

void loadGoodsAnswers() {
    answer(SYS_PACKAGE, "use", use);
    answer(SYS_PACKAGE, "synthesize", synthesize);
    answer(SYS_PACKAGE, "buy", buy);
    answer(SYS_PACKAGE, "lucky", lucky);
}
