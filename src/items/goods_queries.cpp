#include "items/goods_queries.h"

#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "shop/mall.h"
#include "shop/older/event_shops.h"
#include "shop/prices.h"

// ---- The mall of the match-3 mode

static std::optional<BillingData> mallOfferOf(int64_t id) {
    return getCommonBillingDataWithID(getIDWithDataId(int(id)));
}

std::optional<PackageData> getCommonPackageDataWithID(int64_t id) {
    const GoodsRecord* held = GetPackageMgr().getUnit(id);
    if (!held) return {};
    auto item = Repository.Item[id];
    if (!item) return dlog("- -! no DataId:%lld", (long long)id), std::nullopt;
    PackageData data{id, held->Count, item->Name, item->Note, item->Icon, item->Type, getIDWithDataId(int(id))};
    if (auto offer = mallOfferOf(id)) data.IsUseInGame = offer->IsUseInGame;
    return data;
}

int64_t getRemainLimitCount(int64_t id) {
    const auto offer = mallOfferOf(id);
    if (!offer) return NO_LIMIT;
    if (!isPackageWithDataId(id) && !getCommonPackageDataWithID(id)) return offer->LimitTime;
    if (offer->LimitPrice == -1) return NO_LIMIT;
    const int64_t bought = valueOfEvent(joinedId(COOL_EVENT_ITEM_LIMIT, offer->ID));
    if (bought == 0 || bought < offer->LimitTime) return offer->LimitTime - bought;
    return offer->IsLimitBuyCount ? SOLD_OUT : 0;
}

int64_t getRemainLimitTime(int64_t id) {
    const auto offer = mallOfferOf(id);
    auto* sale = offer ? GetCooldownMgr().GetCoolDownInfoByID(joinedId(COOL_EVENT_ITEM_TIME_SALE, offer->ID)) : nullptr;
    return sale ? sale->EndTime - gameTime() : -1;
}

// ---- Currencies and offers of the shops

int64_t getShopCoinNum(int currency) {
    const BasicRecord& player = GetBasicInfo().unit;
    const std::array amounts{player.Money, player.Gold, player.PVPCoin, player.MarchCoin, player.unionPoint};
    return currency >= 0 && currency < int(amounts.size()) ? amounts[size_t(currency)] : 0;
}

std::string getGui2003CoinTypeSpriteFrame(int currency) {
    constexpr std::array ICONS{"QVUI02_03.png", "QVUI02_04.png", "QVUI02_76.png", "QVUI02_77.png",
                               "QVUI02_80.png", "QVUI02_78.png", "QVUI02_79.png"};
    return currency >= 0 && currency < int(ICONS.size()) ? ICONS[size_t(currency)] : "";
}
std::string getShopCoinTypeSpriteFrame(int currency) {
    return currency <= 4 ? getGui2003CoinTypeSpriteFrame(currency) : "";
}

std::vector<int64_t> GetSaleGoodsIDTable() {
    std::vector<int64_t> held;
    std::ranges::copy_if(SaleGoodsIDTable, std::back_inserter(held), [](int goods) { return heldGoods(goods) > 0; });
    return held;
}

bool CheckShopIsHaveGoodsID(int shop, int64_t goods) {
    const int64_t event = shop >= 1 && shop <= 7 ? COOL_EVENT_SHOP_1 + 1000 * (shop - 1) : shop;
    const CooldownRecord* stock = GetCooldownMgr().GetCoolDownInfoByID(event);
    for (int64_t place = 1; stock && place <= stock->value(); ++place) {
        const CooldownRecord* offer = GetCooldownMgr().GetCoolDownInfoByID(event + place);
        if (offer && offer->Flag[OFFER_SOLD] == 0 && Repository.Shop[offer->Flag[OFFER_ROW]]->GoodsID == goods)
            return true;
    }
    return false;
}

DiscountRow CheckDiscountShopIsHaveGoodsID(int64_t goods) {
    DiscountRow found;
    for (const DiscountOffer& offer : DiscountShopData)
        if (offer.propID == goods && !found.open) found = {offer.openLv <= GetRoleLV(), offer.index};
    return found;
}

Purchases GetDiscountShopBuyCountByIndex(int64_t row) {
    if (!discountOffer(row)) return dlog("[GetDiscountShopBuyCountByIndex] index error"), Purchases{};
    return {9999, valueOfEvent(COOL_DISCOUNT_SHOP + row) + 1};
}

Purchases GetFestShopBuyCountByIndex(int64_t row) {
    if (row < 1 || row > int64_t(FestShopData.size()))
        return dlog("[GetFestShopBuyCountByIndex] index error"), Purchases{};
    const int64_t bought = valueOfEvent(COOL_FEST_SHOP + row);
    return {FestShopData[size_t(row - 1)].maxCount - bought, bought + 1};
}
