#include "server/shops.h"

#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "server/server.h"

// The row that says how many places a shop has and how often they change.
static Row<ShopRow> headOf(int shop) { return Repository.Shop[shop * 100000 + 1001]; }

static int64_t offerFor(Server& server, int shop, int place) {
    std::vector<int64_t> group;
    int64_t first = shop * 100000 + place * 1000;
    for (int64_t id : Repository.Shop.ids())
        if (id > first && id < first + 1000) group.push_back(id);
    return group.empty() ? 0 : group[size_t(server.roll(0, int64_t(group.size()) - 1))];
}

void renewShop(Server& server, ServerPlayer& player, int shop) {
    constexpr int64_t FIRST_HEROES[] = {101001, 108072};
    constexpr int64_t THIRD_PLACE_STEP = 1012;
    int places = headOf(shop)->Total;
    int64_t now = serverNow();
    // At the renewal hour's own second the shop would be due again.
    int64_t interval = std::max(headOf(shop)->RefreshTime, 1);
    if ((now + 8 * 3600) % interval == 0) ++now;
    CooldownRecord& renewed = player.event(shopEvent(shop), COOLDOWN_INFI);
    renewed.OccurTime = now;
    renewed.Flag[0] = places;
    for (int place = 1; place <= places; ++place) {
        // The guide recruits the heroes of the first two places.
        bool guided = shop == 1 && place <= 2 && player.basic.read().RookieStep < THIRD_PLACE_STEP;
        bool stocked = player.events.has(shopEvent(shop) + place);
        if (guided && stocked) continue;
        CooldownRecord& offer = player.event(shopEvent(shop) + place, COOLDOWN_INFI);
        offer.Flag = {guided ? FIRST_HEROES[place - 1] : offerFor(server, shop, place)};
    }
}

bool shopIsDue(ServerPlayer& player, int shop) {
    CooldownRecord* renewed = player.event(shopEvent(shop));
    int64_t interval = headOf(shop)->RefreshTime;
    if (!renewed || interval <= 0) return !renewed;
    auto hoursUntil = [&](int64_t time) { return (time + 8 * 3600) / interval; };
    return hoursUntil(serverNow()) > hoursUntil(renewed->OccurTime);
}
