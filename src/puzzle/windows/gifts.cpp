// Windows that offer one pack each: gifts, Sunday's cube, limited packs and bundles. They share one layout, and several
// can be open at once.
#include "engine/action.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "items/goods_queries.h"
#include "items/package_mgr.h"
#include "items/prop_rules.h"
#include "net/connection.h"
#include "puzzle/carrier_payment.h"
#include "puzzle/level_run.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/device_id.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"
#include "shop/carrier_products.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

constexpr int64_t PACK_FOR_A_GIFT = 212;  // the diamonds in the pack that is offered to players with too few diamonds

using SmallPrint = std::optional<std::string>;  // a line below the offer; none once the offer has ended

struct PackOffer {
    std::string scene;  // the window's name on the window stack
    const char *closeHandler, *buyHandler;
    // The window's texts and emblem; an empty price means that the offer is free.
    std::string title, emblem, words, price;
    std::vector<Reward> contents;
    std::function<void()> buy;
    Slot<Value>* bought;                          // called with the server's answer, which closes the window
    std::function<SmallPrint()> smallPrint = {};  // returns the line below the offer; called every second
    std::function<void()> afterPurchase = {};
    bool raisesEnergy = false;
    bool leadsToStore = false;
};

// Shows that the player's energy can now rise higher: a bolt flies to the energy's purse.
void StaminaUpAni() {
    playEffect("ZP_BTaerolite.mp3");
    const auto bolt = director().scene()->add(at(make<Sprite>("Map.energy"), {93, 275}), Z_GAINS);
    bolt->scale = {2.5, 2.5};
    bolt->run(sequence({ease(Ease::InOut, moveTo(.5, {20, 462})), call([] { playEffect("ZP_BTstrengthen1.mp3"); }),
                        together({scaleTo(.25, 5), fadeTo(.25, 0)}), removeSelf()}));
}

class PackOfferView : public View {
public:
    explicit PackOfferView(const PackOffer& offer) : View("Gui04", offer.scene) {
        name = offer.scene;
        child<Button>("close")->handler = offer.closeHandler;
        child<Button>("buy")->handler = offer.buyHandler;
        on(offer.closeHandler, &PackOfferView::close);
        on(offer.buyHandler, offer.buy);
        on("XCmenu08_03", [] { win27_22_init(); });

        const bool free = offer.price.empty();
        child<Label>("title")->set(offer.title);
        child<Sprite>("emblem")->show(offer.emblem);
        child<Label>("words")->set(offer.words);
        child("buy")->child<Label>("price")->set(free ? "免费" : offer.price);
        child<Button>("buy")->setText(free ? "领取" : "购买");
        child("store")->visible = offer.leadsToStore;
        showRewards(*child("contents"), offer.contents);
        fill(*offer.bought,
             [this, free, raisesEnergy = offer.raisesEnergy, afterPurchase = offer.afterPurchase](const Value& extra) {
                 close();
                 showTip(free ? "领取成功！" : "购买成功！");
                 if (!raisesEnergy) return showGains(extra, afterPurchase);
                 StaminaUpAni();
                 director().scene()->after(.8, [extra] { showGains(extra); });
             });
        if (offer.smallPrint)
            repeatEvery(1, [this, smallPrint = offer.smallPrint] {
                const SmallPrint words = smallPrint();
                child<Label>("smallPrint")->set(words.value_or(""));
                if (!words) after(0, [this] { close(); });
            });
    }

    void close() override {
        View::close();
        if (!isGiftOpen()) bigrewardani();
    }
};

void showOffer(const PackOffer& offer) {
    if (!director().scene()->find(offer.scene)) showView(make<PackOfferView>(offer));
}

// ---- The four gifts

struct GiftWindow {
    const char *scene, *closeHandler, *buyHandler, *title, *emblem, *words;
    int product;
    const char* tag;
};
// clang-format off
constexpr std::array<GiftWindow, 4> GIFT_WINDOWS{{  // the windows of the gifts, beginning with POWER_MAGIC_GIFT
    {"PowerMagicScene", "XCMenu04_01", "XCMenu04_07", "魔方礼包",   "Offer.cube",  "十二件道具，够用一整周",             PRODUCT_VIP_GIFT,   "2"},
    {"VIPgiftScene",    "XCMenu04_01", "XCMenu04_02", "VIP礼包",    "Offer.vip",   "能量上限永久提升到50点，并立即充满", PRODUCT_VIP_GIFT,   "1"},
    {"SupergiftScene",  "XCMenu04_03", "XCMenu04_04", "超值大礼包", "Offer.value", "六件道具，外加一大袋金币",           PRODUCT_SUPER_GIFT, ""},
    {"OneYuanScene",    "XCMenu04_05", "XCMenu04_06", "新手礼包",   "Map.gift",    "金币、蓝钻和道具，一次备齐",         PRODUCT_FIRST_GIFT, ""},
}};
// clang-format on
const GiftWindow& windowOf(Gift gift) { return GIFT_WINDOWS[size_t(gift - POWER_MAGIC_GIFT)]; }

SmallPrint weeklyLimitText() {
    const int64_t left = eventSecondsLeft(joinedId(COOL_EVENT_ITEM_NUM_USE, POWER_MAGIC_GIFT));
    return left > 0 ? std::to_string(left / ONE_DAY_SEC) + "天" + clockText(left % ONE_DAY_SEC) + "后可购买"
                    : "（每周限购一次）";
}

void orderGift(Gift gift) {
    if (isGiftBought(gift)) return showTip(gift == POWER_MAGIC_GIFT ? "每周限购一次哦" : "这份礼包已经买过了");
    const int64_t price = giftPrice(gift, device().ios);
    if (price == 0) return buyTheDiamond(windowOf(gift).product, windowOf(gift).tag, windowOf(gift).title);
    if (!device().ios && !GetBasicInfo().hasGold(price)) return win07_1_init(DIAMOND_PAGE, PACK_FOR_A_GIFT);
    if (affordsDiamonds(price) && CheckNetConnected(true)) buygift(gift);
}

// ---- The energy cube that is on sale on Sundays

const MallRow& cubeRow() { return MallConfig[size_t(getIDWithDataId(ENERGY_CUBE) - 1)]; }
int64_t cubePrice() { return device().ios ? cubeRow().singlePrice() : *propPrice(ENERGY_CUBE); }

void buySundayCube() {
    if (device().ios) {
        if (affordsDiamonds(cubePrice()) && CheckNetConnected(true)) GetPackageMgr().BuyGoods(cubeRow().ID, 1, true);
        return;
    }
    // Buying at the price of a level brings no answer from the server. So this calls the handler for the answers
    // to the store's purchases.
    const auto buy = [] {
        // Sunday may have ended while the player was paying for diamonds.
        if (!bringsEndlessStamina(ENERGY_CUBE, gameTime())) return showTip("周日狂欢已经结束");
        if (!GetPackageMgr().buyItemInGame(ENERGY_CUBE, 1, 0)) return;
        Value answer;
        answer["rewardTab"][wordOf(ITEM)].push_back({ENERGY_CUBE, 1});
        BuyItemCallBack(answer);
    };
    // A connection is needed, because the server starts the cube's hour of endless energy.
    if (!CheckNetConnected(true)) return;
    if (GetBasicInfo().hasGold(cubePrice())) buy();
    else win07_1_init(DIAMOND_PAGE, PACK_FOR_A_GIFT, buy, {ENERGY_CUBE, cubePrice()});
}

// ---- The gifts for new players

SmallPrint oneDayLeftText() {
    const auto left = oneDayOfferLeft();
    return left ? "剩余时间：" + clockText(*left) : "";
}

}  // namespace

void openGift(Gift gift) {
    const GiftWindow& window = windowOf(gift);
    const int64_t diamonds = giftPrice(gift, device().ios);
    PackOffer offer{.scene = window.scene,
                    .closeHandler = window.closeHandler,
                    .buyHandler = window.buyHandler,
                    .title = window.title,
                    .emblem = window.emblem,
                    .words = window.words,
                    .price = diamonds ? inDiamonds(diamonds) : priceOfProduct(window.product),
                    .contents = giftContents(gift),
                    .buy = [gift] { orderGift(gift); },
                    .bought = &useGiftCallback};
    offer.smallPrint = gift == POWER_MAGIC_GIFT ? weeklyLimitText : +[] { return SmallPrint("（每人限购一次）"); };
    offer.raisesEnergy = gift == VIP_GIFT;
    showOffer(offer);
}

void gui04_2Init() { openGift(SUPER_GIFT); }

void openFirstGiftOf(std::initializer_list<Gift> gifts) {
    if (const auto gift = std::ranges::find_if_not(gifts, isGiftBought); gift != gifts.end()) openGift(*gift);
}

void XCMenu17_01() {
    if (isShowBuyButton()) openFirstGiftOf({SUPER_GIFT, VIP_GIFT, POWER_MAGIC_GIFT});
    else openGift(POWER_MAGIC_GIFT);
}

bool isShowBuyButton() {
    return !isGiftBought(VIP_GIFT) || !isGiftBought(SUPER_GIFT) || !isGiftBought(POWER_MAGIC_GIFT);
}

bool isGiftOpen() { return bool(findView<PackOfferView>()); }

void gui04_6Init() {
    const Calendar today = calendarOf(gameTime());
    const auto countdown = [midnight = timeOf({today.year, today.month, today.day + 1, 0})]() -> SmallPrint {
        if (gameTime() >= midnight) return {};
        return "狂欢倒计时：" + getTimeFromSeconed(midnight - gameTime()).clock;
    };
    const auto bought = [] {
        LuaUserDefault.setIntegerForKey("buyWeekendGift", gameTime());
        LuaUserDefault.flush();
        showBuyPowerMagicSuc();
    };
    showOffer({.scene = "WeekendGiftScene",
               .closeHandler = "XCMenu04_01",
               .buyHandler = "XCMenu04_09",
               .title = "周日狂欢",
               .emblem = "Offer.cube",
               .words = "周日每次购买能量魔方，都送1小时无限能量，最多累计6小时",
               .price = inDiamonds(cubePrice()),
               .contents = {{ENERGY_CUBE, 1}},
               .buy = buySundayCube,
               .bought = &BuyItemCallBack,
               .smallPrint = countdown,
               .afterPurchase = bought});
}

void showBuyPowerMagicSuc() {
    if (hasEndlessEnergy()) showNotice({"购买成功", "infinity", "周日狂欢：1小时无限能量已经到账，尽情闯关吧！"});
}

void win08_init(int64_t window) {
    if (window == FIRST_CHARGE_PASS) return joinVip2();
    if (window != FIRST_CHARGE_WELCOME && window != FIRST_CHARGE_ONE_DAY) return;
    const FirstChargeRow& gift = FirstChargePackage.front();
    const auto claim = [] {
        if (getIsGetFirstChargeGift(FIRST_CHARGE_WELCOME)) showTip("这份礼包已经领过了");
        else if (CheckNetConnected(true)) SendGetFirstChargeGift(FIRST_CHARGE_WELCOME);
    };
    PackOffer offer{.scene = "firstChargeScene",
                    .closeHandler = "XCmenu08_01",
                    .buyHandler = "XCmenu08_02",
                    .title = "见面礼",
                    .emblem = "Map.gift",
                    .words = "送给每一位新来的旅行家",
                    .contents = gift.items,
                    .buy = claim,
                    .bought = &firstChangeCallback,
                    .leadsToStore = true};
    offer.contents.push_back({GOLD, gift.baseGold + gift.giftGold});
    if (window == FIRST_CHARGE_ONE_DAY) offer.smallPrint = oneDayLeftText;
    showOffer(offer);
}

void win18_05_init(int64_t pack) {
    const auto onSale = limitedPacksOnSale();
    const auto row = std::ranges::find(onSale, pack, &BillingData::ItemId);
    if (row == onSale.end()) return;
    const auto buy = [id = row->ID, price = row->LimitPrice] {
        if (affordsDiamonds(price) && CheckNetConnected(true)) GetPackageMgr().BuyGoods(id, 1);
    };
    const auto daysLeft = [pack] { return getRemainLimitTime(pack) > 0 ? "还剩" + daysOnSale(pack) : SmallPrint(); };
    showOffer({.scene = "limitTimeDiscountScene",
               .closeHandler = "XCmenuhomepageSelector18_21",
               .buyHandler = "XCmenuhomepageSelector18_20",
               .title = row->Name,
               .emblem = "Offer.limited",
               .words = "限时特惠，原价" + std::to_string(row->Price) + "蓝钻",
               .price = inDiamonds(row->LimitPrice),
               .contents = rewardsFor(PackageConfig, pack),
               .buy = buy,
               .bought = &BuyItemCallBack,
               .smallPrint = daysLeft});
}

void offerSuperPack(int64_t item) {
    const auto contents = rewardsFor(GameSuperPackage, item);
    if (contents.empty()) return;
    showOffer({.scene = "SuperPackage",
               .closeHandler = "XCmenu18_09",
               .buyHandler = "XCmenu18_10",
               .title = "过关神器礼包",
               .emblem = "Offer.value",
               .words = "成套购买更划算",
               .price = priceOfProduct(PRODUCT_SUPER_PACK),
               .contents = contents,
               .buy = [item] { buyTheDiamond(PRODUCT_SUPER_PACK, std::to_string(item)); },
               .bought = &SuperGiftCallback});
}

}  // namespace puzzle
