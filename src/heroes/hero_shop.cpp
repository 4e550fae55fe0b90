#include "heroes/hero_shop.h"

#include "dialogs/currencies.h"
#include "dialogs/hero_reveal.h"
#include "engine/director.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/free_recruits.h"
#include "heroes/readiness.h"
#include "home/main_scene.h"
#include "items/package_mgr.h"
#include "net/network_wait.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "quests/guide/gates.h"
#include "quests/guide/guide_steps.h"
#include "runtime/game_clock.h"
#include "shop/prices.h"
#include "shop/renewals.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"

namespace {

constexpr int HERO_SHOP = 1, HERO_SHOP_ROW = 101001;
constexpr int64_t RETRY_SECONDS = 30;  // seconds until the shop asks for new offers again after a failed request

int64_t stockInterval() { return std::max(Repository.Shop[HERO_SHOP_ROW]->RefreshTime, 3600); }

bool stockIsDue() {
    const CooldownRecord* shop = GetCooldownMgr().GetCoolDownInfoByID(COOL_EVENT_SHOP_1);
    return shop && shop->OccurTime < lastRenewal(gameTime(), stockInterval());
}

int64_t renewalPrice() {
    const CooldownRecord* renewals = GetCooldownMgr().GetCoolDownInfoByID(COOL_HEROSHOP_REFRESH);
    return HeroShopRefreshCost[(renewals ? renewals->value() : 0) + 1];
}

// Shows a newly recruited hero. It is the one with the highest id of its kind. The server decides whether the hero
// marches or rests: a copy of a marching hero rests even if there is a free place.
void showRecruit(int64_t dataId, bool isNew, const std::function<void()>& done) {
    const CardRecord* bought = nullptr;
    for (auto& [uuid, hero] : GetCardMgr().units)
        if (hero.DataID == dataId) bought = &hero;
    if (!bought) return;
    const HeroTab tab = bought->marches() ? HEROES_MARCHING : HEROES_RESTING;
    const auto heroes = heroesOf(tab);
    auto entry = std::ranges::find_if(heroes, [&](auto& hero) { return hero.unit()->DataID == dataId; });
    showCardGetInRecruitShop(SMGui01_Table->gameLayer.lock(), isNew, entry->uuid, tab, int(entry - heroes.begin()),
                             done);
}

}  // namespace

bool isFreeRecruit(int64_t hero) {
    return recruitsAreFree(GetBasicInfo().unit) && std::ranges::any_of(FREE_RECRUITS, [&](int64_t event) {
               const CooldownRecord* recruit = GetCooldownMgr().GetCoolDownInfoByID(event);
               return recruit && recruit->Flag[FREE_RECRUIT_TAKEN] == 0 && isRecruitedFree(hero);
           });
}

std::vector<HeroEntry> heroesOnSale() {
    std::vector<HeroEntry> heroes;
    for (int place = 1; place <= Repository.Shop[HERO_SHOP_ROW]->Total; ++place) {
        const CooldownRecord* offer = GetCooldownMgr().GetCoolDownInfoByID(COOL_EVENT_SHOP_1 + place);
        if (!offer || offer->Flag[OFFER_ROW] == 0 || offer->Flag[OFFER_SOLD] != 0) continue;
        auto row = Repository.Shop[offer->Flag[OFFER_ROW]];
        if (Repository.Card[row->GoodsID])
            heroes.push_back(
                {.dataId = row->GoodsID, .place = offer->ID, .price = row->Value, .currency = row->CurrencyTybe});
    }
    std::ranges::stable_partition(heroes, [](const HeroEntry& hero) { return isFreeRecruit(hero.dataId); });
    return heroes;
}

bool freeHeroIsOnSale() {
    return std::ranges::any_of(heroesOnSale(), [](const HeroEntry& hero) { return isFreeRecruit(hero.dataId); });
}

// Returns the price of an offer. During the guide, only the heroes that the player should take next are marked as free.
std::string heroOfferPrice(const HeroEntry& hero, int index) {
    const int64_t step = GetBasicInfo().unit.RookieStep;
    const int marked = step == STEP_RECRUIT ? 2 : step == STEP_RECRUIT_SECOND ? 1 : INT_MAX;
    if (index < marked && isFreeRecruit(hero.dataId)) return FREE;
    return "[pic:" + getCurrencyIcon(hero.currency) + "] " + std::to_string(hero.price);
}

void openHeroShop(std::function<void()> shown) {
    if (auto shop = findView<HeroShopBar>()) shop->enter(std::move(shown));
}

void buyHero(const HeroEntry& hero, std::function<void()> done) {
    if (auto shop = findView<HeroShopBar>()) shop->buy(hero, std::move(done));
}

HeroShopBar::HeroShopBar() : View("SMGui03.shop") {
    on("SMGui03_04", &HeroShopBar::renewForDiamonds);
    // Another shop that is open over this one may renew the heroes on sale, too.
    watch(GetCooldownMgr(), [this] {
        if (visible) CardLayerRefreshView();
    });
    repeatEvery(1, &HeroShopBar::checkShop);
}

void HeroShopBar::refresh() {
    const int64_t now = gameTime();
    child<Label>("renewal")->set("下次刷新 " + clockText(nextRenewal(now, stockInterval()) - now));
    child<Label>("price")->set("[pic:SMCommon03_01.png] " + std::to_string(renewalPrice()));
}

// Opens the shop, and asks for new offers if they are due. If that fails, the shop opens with the old offers and tries
// again later.
void HeroShopBar::enter(std::function<void()> shown) {
    if (refused(whyHeroShopIsShut())) return;
    nextTry = 0;
    showHeroTab(HEROES_ON_SALE);
    if (stockIsDue() && !StopShowCloseTip()) renewStock(std::move(shown));
    else if (shown) shown();
}

void HeroShopBar::checkShop() {
    if (!visible) return;
    if (stockIsDue() && gameTime() >= nextTry && !StopShowCloseTip())
        renewStock([] { director().screenChanged(); });  // the same buttons now recruit other heroes
    refresh();
}

// Asks the server for new heroes on sale. Other shops use the same slots for responses, so the slots are filled for
// each request.
void HeroShopBar::renewStock(std::function<void()> then) {
    nextTry = gameTime() + RETRY_SECONDS;
    fill(autoRefreshShopCallback, [then](int64_t error) mutable {
        refused(error, {}, "错误代码");
        CardLayerRefreshView();
        if (auto call = std::exchange(then, nullptr)) call();
    });
    GetPackageMgr().autoRefreshShop();
}

void HeroShopBar::renewForDiamonds() {
    if (GetBasicInfo().unit.Gold < renewalPrice()) return showTip("钻石不足");
    fill(refreshShopByShopTypeCallback, [](int64_t error) {
        if (refused(error, {}, "错误代码")) return;
        showTip("刷新成功");
        CardLayerRefreshView();
    });
    GetPackageMgr().refreshShopByShopType(HERO_SHOP);
}

void HeroShopBar::buy(const HeroEntry& hero, std::function<void()> done) {
    const BasicRecord& player = GetBasicInfo().unit;
    enum { COINS, DIAMONDS };
    if (!isFreeRecruit(hero.dataId)) {
        if (hero.currency == COINS && player.Money < hero.price) return showTip("金币不足");
        if (hero.currency == DIAMONDS && player.Gold < hero.price) return showTip("钻石不足");
    }
    const auto send = [this, hero, done] {
        fill(buyItemInShopCallback, [done, isNew = CheckIsNewCard(hero.dataId)](int64_t error, const Value& extra) {
            if (refused(error, SHOP_REFUSALS, "错误代码")) return;
            showHeroTab(HEROES_ON_SALE);
            showRecruit(integer(field(extra, "DataID")), isNew, done);
        });
        GetPackageMgr().buyItemInShop(hero.place);
    };
    // In the bag, the fragments would become the same hero. The shop asks once for each hero.
    if (isFreeRecruit(hero.dataId) || !UpStarSatisfied(hero.dataId).ready || paidAnyway.contains(hero.dataId))
        return send();
    const auto ask = hero.currency == DIAMONDS ? ShowGoldCostTip : ShowMoeyCostTip;
    ask("背包中的碎片已够招募这名武将，仍要购买吗？", hero.price, {}, whileOpen([this, hero, send] {
            if (!std::ranges::count(heroesOnSale(), hero)) return showTip("武将商店已刷新，请重新选择");
            paidAnyway.insert(hero.dataId);
            send();
        }));
}
