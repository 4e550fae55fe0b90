#include "heroes/hero_shop.h"

#include "dialogs/currencies.h"
#include "dialogs/hero_reveal.h"
#include "heroes/card_mgr.h"
#include "heroes/free_recruits.h"
#include "home/main_scene.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "quests/guide/guide_state.h"
#include "runtime/game_clock.h"
#include "shop/prices.h"
#include "shop/renewals.h"
#include "ui/display.h"
#include "ui/network_wait.h"
#include "ui/toast.h"

namespace {

constexpr int HERO_SHOP = 1, SHOP_ROW = 101001;
constexpr int64_t RECRUIT_STEP = 1010;

int64_t interval() { return std::max(Repository.Shop[SHOP_ROW]->RefreshTime, 3600); }

// No further try until the tab is opened again, if a renewal has failed.
bool waitsForRenewal = false;

bool due() {
    const CooldownRecord* shop = GetCooldownMgr().GetCoolDownInfoByID(COOL_EVENT_SHOP_1);
    return shop && shop->OccurTime <= lastRenewal(gameTime(), interval());
}

void renewStock(std::function<void()> renewed) {
    waitsForRenewal = true;
    autoRefreshShopCallback = [renewed](int64_t error, const Value&) {
        if (refused(error, {}, "错误代码")) return;
        waitsForRenewal = false;
        renewed();
    };
    GetPackageMgr().autoRefreshShop();
}

int64_t renewalPrice() {
    const CooldownRecord* renewals = GetCooldownMgr().GetCoolDownInfoByID(COOL_HEROSHOP_REFRESH);
    return HeroShopRefreshCost[(renewals ? renewals->Flag[0] : 0) + 1];
}

bool isFree(const HeroEntry& hero) {
    return std::ranges::any_of(FREE_RECRUITS, [&](int64_t event) {
        const CooldownRecord* recruit = GetCooldownMgr().GetCoolDownInfoByID(event);
        return recruit && recruit->Flag[1] == 0 && freeRecruitTakes(event, hero.dataId);
    });
}

// While the guide leads through the shop, only the heroes that he is to take next are marked.
bool marksAsFree(const HeroEntry& hero, int index) {
    const int64_t step = GetBasicInfo().unit.RookieStep;
    const int marked = step == RECRUIT_STEP ? 2 : step == RECRUIT_STEP + 1 ? 1 : INT_MAX;
    return index < marked && isFree(hero);
}

// The new hero stands where the server has put him.
void showBought(int64_t dataId, bool marched, bool isNew, const std::function<void()>& done) {
    const HeroTab tab = marched ? HEROES_MARCHING : HEROES_RESTING;
    const auto heroes = heroesOf(tab);
    auto bought = std::ranges::find_if(heroes, [&](auto& hero) { return hero.unit()->DataID == dataId; });
    if (bought == heroes.end()) return;
    showCardGetInRecruitShop(SMGui01_Table->gameLayer.lock(), isNew, bought->uuid, tab, int(bought - heroes.begin()),
                             done);
}

}  // namespace

std::vector<HeroEntry> heroesOnSale() {
    std::vector<HeroEntry> heroes;
    for (int place = 1; place <= Repository.Shop[SHOP_ROW]->Total; ++place) {
        const CooldownRecord* offer = GetCooldownMgr().GetCoolDownInfoByID(COOL_EVENT_SHOP_1 + place);
        if (!offer || offer->Flag[0] == 0 || offer->Flag[1] != 0) continue;
        auto row = Repository.Shop[offer->Flag[0]];
        if (Repository.Card[row->GoodsID])
            heroes.push_back(
                {.dataId = row->GoodsID, .place = offer->ID, .price = row->Value, .currency = row->CurrencyTybe});
    }
    return heroes;
}

void openHeroShop(std::function<void()> shown) {
    if (!opensWithStep(RECRUIT_STEP)) return showTip("需接取招募新武将任务后方可进入，主公加油！");
    waitsForRenewal = false;
    auto show = [shown] {
        showHeroTab(HEROES_ON_SALE);
        if (shown) shown();
    };
    if (due()) renewStock(show);
    else show();
}

void watchHeroShop(Node& layer) {
    if (!waitsForRenewal && !StopShowCloseTip() && due()) renewStock([] { showHeroTab(HEROES_ON_SALE); });
    const int64_t now = gameTime();
    layer.child<Label>("renewal")->set("下次刷新 " + clockText(nextRenewal(now, interval()) - now));
}

void fillHeroShopBar(Node& layer) {
    layer.child("renew")->child<Label>("price")->set("[pic:SMCommon03_01.png] " + std::to_string(renewalPrice()));
    watchHeroShop(layer);
}

void renewHeroShop() {
    if (GetBasicInfo().unit.Gold < renewalPrice()) return showTip("钻石不足");
    refreshShopByShopTypeCallback = [](int64_t error, const Value&) {
        if (refused(error, {}, "错误代码")) return;
        showTip("刷新成功");
        CardLayerRefreshView();
        refreshMainSceneTopBar();
    };
    GetPackageMgr().refreshShopByShopType(HERO_SHOP);
}

void fillHeroOffer(Node& row, const HeroEntry& hero, int index) {
    auto price = row.child("buy")->child<Label>("price");
    price->set(marksAsFree(hero, index) ? FREE
                                        : "[pic:" + getCurrencyIcon(hero.currency) + "] " + std::to_string(hero.price));
}

void buyHero(const HeroEntry& hero, std::function<void()> done) {
    const BasicRecord& player = GetBasicInfo().unit;
    enum { COINS, DIAMONDS };
    if (!isFree(hero)) {
        if (hero.currency == COINS && player.Money < hero.price) return showTip("金币不足");
        if (hero.currency == DIAMONDS && player.Gold < hero.price) return showTip("钻石不足");
    }
    const bool marches = marchingHeroes() < std::min<int64_t>(player.MaxWorkCard, 6),
               isNew = CheckIsNewCard(hero.dataId);
    buyItemInShopCallback = [=](int64_t error, const Value& extra) {
        if (refused(error, {{1, "商品数量不足"}, {402, "金币不足"}, {401, "钻石不足"}}, "错误代码")) return;
        showHeroTab(HEROES_ON_SALE);
        refreshMainSceneTopBar();
        showBought(integer(field(extra, "DataID")), marches, isNew, done);
    };
    GetPackageMgr().buyItemInShop(hero.place);
}
