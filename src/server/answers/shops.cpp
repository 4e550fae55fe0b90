#include "server/answers/shops.h"

#include "heroes/card_record.h"
#include "heroes/free_recruits.h"
#include "heroes/hero_constants.h"
#include "items/goods_record.h"
#include "modes/campaign/map_record.h"
#include "profile/vip_privileges.h"
#include "quests/guide/guide_steps.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "server/answers.h"
#include "server/answers/guide.h"
#include "server/server.h"
#include "shop/prices.h"

// Returns the table row that tells how many places a shop has and how often its stock changes.
static Row<ShopRow> headOf(int shop) { return Repository.Shop[shop * 100000 + 1001]; }

constexpr int HERO_SHOP = 1, TREASURE_SHOP = 2, UNION_SHOP = 6, OFFICE_SHOP = 7;

// True for goods that only help in the town: potions, seals, and materials of the town's own ways to raise heroes and
// equipment.
static bool servesTheTownAlone(int64_t goods) {
    constexpr std::pair<int64_t, int64_t> RANGES[] = {
        {500071, 500074}, {520004, 520004}, {520010, 520012}, {540005, 540007}};
    return std::ranges::any_of(RANGES, [goods](auto& range) { return goods >= range.first && goods <= range.second; });
}
static bool playsInTown(const ServerPlayer& player) {
    return std::ranges::any_of(player.maps.all(), [](auto& stage) { return stage.second.honorPve > 0; });
}

// Picks a random row of the `Shop` table, whose goods one place of a shop then offers. The union's shop offers the
// town's goods only to players who play in the town. In shop 7, the first row of each group belongs to the country
// war's office and is left out.
static int64_t offerFor(Server& server, const ServerPlayer& player, int shop, int place) {
    const bool noTown = shop == UNION_SHOP && !playsInTown(player);
    std::vector<int64_t> group;
    int64_t first = shop * 100000 + place * 1000 + (shop == OFFICE_SHOP);
    for (int64_t id : Repository.Shop.ids())
        if (id > first && id / 1000 == first / 1000 && !(noTown && servesTheTownAlone(Repository.Shop[id]->GoodsID)))
            group.push_back(id);
    return group.empty() ? 0 : group[size_t(server.roll(0, int64_t(group.size()) - 1))];
}

void renewShop(Server& server, ServerPlayer& player, int shop) {
    int places = headOf(shop)->Total;
    int64_t now = serverNow();
    // If a shop is renewed in the very second in which its renewal is due, the renewal is dated one second later.
    int64_t interval = std::max(headOf(shop)->RefreshTime, 1);
    if ((now + 8 * 3600) % interval == 0) ++now;
    CooldownRecord& renewed = player.event(shopEvent(shop), COOLDOWN_INFI);
    renewed.OccurTime = now;
    renewed.value() = places;
    const int64_t step = player.basic.read().RookieStep;
    const bool lacksRecruit = shop == HERO_SHOP && recruitsAreFree(player.basic.read()) &&
                              freeRecruitsTaken(player) < int64_t(FREE_RECRUITS.size());
    for (int place = 1; place <= places; ++place) {
        // The guide lets the player recruit heroes from the hero shop's first two places. Their offers stay the same
        // during these guide steps. Before that, they change with each renewal of the shop.
        const bool guided = shop == HERO_SHOP && place <= 2 && step < STEP_THIRD_PLACE,
                   stocked = player.events.has(shopEvent(shop) + place);
        if (guided && stocked && step >= STEP_RECRUIT) continue;
        CooldownRecord& offer = player.event(shopEvent(shop) + place, COOLDOWN_INFI);
        // A hero whom the player can still recruit for free stays on sale, because the main screen may advise it.
        if (lacksRecruit && stocked && offer.Flag[OFFER_SOLD] == 0 &&
            isRecruitedFree(Repository.Shop[offer.Flag[OFFER_ROW]]->GoodsID))
            continue;
        offer.Flag = {guided && !stocked ? FREE_RECRUIT_ROWS[size_t(place - 1)]
                                         : offerFor(server, player, shop, place)};
    }
}

int64_t freeRecruitsTaken(const ServerPlayer& player) {
    return std::ranges::count_if(FREE_RECRUITS, [&](int64_t recruit) {
        const CooldownRecord* event = player.events.read(recruit);
        return event && event->Flag[FREE_RECRUIT_TAKEN] != 0;
    });
}

void offerRecruits(ServerPlayer& player) {
    const bool isFirst = player.basic.read().RookieStep == STEP_RECRUIT;
    player.event(COOL_FREE_CARD1, COOLDOWN_INFI).Flag[FREE_RECRUIT_TAKEN] = !isFirst;
    player.event(COOL_FREE_CARD2, COOLDOWN_INFI).Flag[FREE_RECRUIT_TAKEN] = 0;
    auto offer = [&](int place) -> auto& { return player.event(shopEvent(HERO_SHOP) + place, COOLDOWN_INFI).Flag; };
    if (isFirst || (offer(1)[OFFER_SOLD] != 0 && offer(2)[OFFER_SOLD] != 0))
        for (int place : {1, 2}) offer(place) = {};
    // Heroes whom the player already has, for example from the town, are offered last.
    auto rows = FREE_RECRUIT_ROWS;
    std::ranges::stable_partition(rows, [&](int row) {
        return std::ranges::none_of(player.cards.all(), [hero = Repository.Shop[row]->GoodsID](auto& card) {
            return sameHero(card.second.DataID, hero);
        });
    });
    for (auto row = rows.begin(); int place : {1, 2})
        if (offer(place)[OFFER_SOLD] == 0) offer(place) = {*row++};
}

bool shopIsDue(ServerPlayer& player, int shop) {
    CooldownRecord* renewed = player.event(shopEvent(shop));
    int64_t interval = headOf(shop)->RefreshTime;
    if (!renewed || interval <= 0) return !renewed;
    auto renewalsUntil = [&](int64_t time) { return (time + 8 * 3600) / interval; };
    // Shops 2 and 7 also renew when the game day changes, which is the only renewal that the town's screens know.
    bool daily = (shop == 2 || shop == 7) && gameDayOf(serverNow()) > gameDayOf(renewed->OccurTime);
    return daily || renewalsUntil(serverNow()) > renewalsUntil(renewed->OccurTime);
}

// ---- Requests to the shops

namespace {

int shopArgument(const Request& request) {
    const int64_t shop = request.integer(1);
    request.need(shop >= 1 && shop <= SHOPS, ERROR_INDEX);
    return int(shop);
}

// Renews the shops that are due. A renewal changes the existing records, so the client never has to delete one.
void autoRefreshShop(Request& request) {
    for (int shop = 1; shop <= SHOPS; ++shop)
        if (shopIsDue(request.player, shop)) renewShop(request.server, request.player, shop);
    request.extra = Value::array();
}

void refreshShopByShopType(Request& request) {
    ServerPlayer& player = request.player;
    const int shop = shopArgument(request);
    // New stock that is due is free. A client whose clock is behind may still offer it for a price.
    if (shopIsDue(player, shop)) return autoRefreshShop(request);
    int64_t& renewals = player.today(COOL_REFRESH_SHOP_1 + shop - 1).value();
    if (shop == HERO_SHOP) {
        int64_t& own = player.event(COOL_HEROSHOP_REFRESH, COOLDOWN_INFI).value();
        request.payDiamonds(HeroShopRefreshCost[++own]);
        ++renewals;
    } else {
        const int64_t price = RefreshShopCost(shop, ++renewals, player.basic.read().RoleLV);
        if (shop == TREASURE_SHOP) request.payDiamonds(price);
        else request.payMoney(price);
    }
    renewShop(request.server, player, shop);
    request.extra = Value::array();
}

void payInShop(Request& request, int currency, int64_t price) {
    switch (currency) {
        case 0:
            return request.payMoney(price);
        case 1:
            return request.payDiamonds(price);
        case 2:
            return request.pay(&BasicRecord::PVPCoin, price);
        case 3:
            return request.pay(&BasicRecord::MarchCoin, price);
        case 4:
            return request.pay(&BasicRecord::unionPoint, price);
        case 5:
            return request.payGoods(CoinGoodsID.instanceCoin, price);
        case 6:
            return request.pay(&BasicRecord::LuckyScore, price);
    }
    request.refuse(ERROR_INDEX);
}

bool takeFreeRecruit(ServerPlayer& player, int64_t hero) {
    if (!recruitsAreFree(player.basic.read())) return false;
    for (int64_t recruit : FREE_RECRUITS) {
        CooldownRecord* event = player.event(recruit);
        if (!event || event->Flag[FREE_RECRUIT_TAKEN] != 0 || !isRecruitedFree(hero)) continue;
        event->Flag[FREE_RECRUIT_TAKEN] = 1;
        return true;
    }
    return false;
}

void buyItemInShop(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t place = request.integer(1);
    // The offers of the country war's office never change. So a request for one names the table's row instead of a
    // place.
    const bool office = place > 100000;
    int64_t id = place;
    if (!office) {
        request.need(place % 1000 > 0 && place > shopEvent(1) && place < shopEvent(SHOPS + 1), ERROR_INDEX);
        CooldownRecord* offer = player.event(place);
        if (!offer || offer->Flag[OFFER_ROW] == 0 || offer->Flag[OFFER_SOLD] != 0)
            request.refuse(OFFER_SOLD_OUT, "该商品已售罄");
        id = offer->Flag[OFFER_ROW];
        offer->Flag[OFFER_SOLD] = 1;
    }
    auto row = Repository.Shop[id];
    request.need(row && (!office || (id / 100000 == OFFICE_SHOP && id % 1000 == 1)), ERROR_INDEX);
    const int shop = int(id / 100000);
    request.need(shop != TREASURE_SHOP || GetOpenVipShop2(player.basic.read()));
    const Reward sold(row->GoodsID, std::max(row->GoodsNumber, 1));
    if (sold.kind != CARD && sold.kind != GOODS) request.needPlaces(1);
    if (shop != HERO_SHOP || !takeFreeRecruit(player, row->GoodsID)) payInShop(request, row->CurrencyTybe, row->Value);
    request.reward(sold);
    if (shop == HERO_SHOP) request.extra["DataID"] = row->GoodsID;
}

}  // namespace

void loadShopAnswers() {
    answer(SYS_PACKAGE, "autoRefreshShop", autoRefreshShop);
    answer(SYS_PACKAGE, "refreshShopByShopType", refreshShopByShopType);
    answer(SYS_PACKAGE, "buyItemInShop", buyItemInShop);
}
