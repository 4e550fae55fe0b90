// The packs that are offered one at a time: gifts, Sunday's cube, limited packs and bundles. All look alike.
#include "engine/action.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "host/payment.h"
#include "items/goods_queries.h"
#include "items/package_mgr.h"
#include "items/prop_rules.h"
#include "puzzle/carrier_payment.h"
#include "puzzle/level_run.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/repository.h"
#include "runtime/user_default.h"
#include "shop/carrier_products.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

struct PackOffer {
    std::string title, words, price;
    std::vector<Reward> contents;
    std::function<void()> buy;
    Slot<Value>* bought = nullptr;                 // its answer closes the window
    std::function<std::string()> smallPrint = {};  // asked every second; the offer ends with ""
    std::function<void()> afterwards = {};
};

class PackOfferView : public View {
public:
    explicit PackOfferView(const PackOffer& offer) : View("Gui04", "giftScene") {
        on("XCMenu04_01", &View::close);
        on("XCMenu04_02", offer.buy);
        child<Label>("title")->set(offer.title);
        child<Label>("words")->set(offer.words);
        child("buy")->child<Label>("price")->set(offer.price);
        child<Button>("buy")->setText(offer.bought == &firstChangeCallback ? "领取" : "购买");
        showRewards(*child("contents"), offer.contents);
        if (offer.bought)
            fill(*offer.bought, [this, offer](const Value& extra) {
                close();
                showTip(offer.bought == &firstChangeCallback ? "领取成功！" : "购买成功！");
                showGains(extra, offer.afterwards);
            });
        if (offer.smallPrint)
            repeatEvery(1, [this, smallPrint = offer.smallPrint] {
                const std::string words = smallPrint();
                child<Label>("smallPrint")->set(words);
                if (words.empty()) after(0, [this] { close(); });
            });
    }
};

std::string priceOf(int product) { return yuanText(SHANGPIN_INFO[size_t(product - 1)].yuan); }

std::string weeklyLimitText() {
    const int64_t left = eventSecondsLeft(joinedId(COOL_EVENT_ITEM_NUM_USE, POWER_MAGIC_GIFT));
    return left > 0 ? std::to_string(left / ONE_DAY_SEC) + "天" + clockText(left % ONE_DAY_SEC) + "后可购买"
                    : "（每周限购一次）";
}

// A bolt flies to the energy's purse, whose cap has risen.
void StaminaUpAni() {
    playEffect("ZP_BTaerolite.mp3");
    const auto bolt = director().scene()->add(at(make<Sprite>("Map.energy"), {93, 275}), Z_GAINS);
    bolt->scale = {2.5, 2.5};
    bolt->run(sequence({ease(Ease::InOut, moveTo(.5, {20, 462})), call([] { playEffect("ZP_BTstrengthen1.mp3"); }),
                        together({scaleTo(.25, 5), fadeTo(.25, 0)}), removeSelf()}));
}

void orderGift(Gift gift) {
    if (isGiftBought(gift)) return showTip(gift == POWER_MAGIC_GIFT ? "每周限购一次哦" : "这份礼包已经买过了");
    if (gift == ONE_YUAN_GIFT) buyTheDiamond(PRODUCT_FIRST_GIFT);
    else if (gift != SUPER_GIFT) buyTheDiamond(PRODUCT_VIP_GIFT, gift == VIP_GIFT ? "1" : "2");
    else if (affordsDiamonds(SUPER_GIFT_PRICE)) buygift(gift);
}

void buySundayCube() {
    const auto buy = [] {
        if (!GetPackageMgr().buyItemInGame(ENERGY_CUBE, 1, 0)) return;
        LuaUserDefault.setIntegerForKey("buyWeekendGift", gameTime());
        LuaUserDefault.flush();
        closeView<PackOfferView>();
        showTip("购买成功");
        jumpanimation({160, 240}, {{"item", ENERGY_CUBE, 1}}, showBuyPowerMagicSuc);
    };
    const int64_t missing = *propPrice(ENERGY_CUBE) - GetBasicInfo().unit.Gold;
    if (missing > 0) win07_1_init(DIAMOND_PAGE, missing, buy);
    else buy();
}

}  // namespace

void openGift(Gift gift) {
    PackOffer offer{.contents = giftContents(gift), .buy = [gift] { orderGift(gift); }, .bought = &useGiftCallback};
    offer.price = gift == SUPER_GIFT ? inDiamonds(SUPER_GIFT_PRICE)
                                     : priceOf(gift == ONE_YUAN_GIFT ? PRODUCT_FIRST_GIFT : PRODUCT_VIP_GIFT);
    offer.smallPrint = gift == POWER_MAGIC_GIFT ? weeklyLimitText : +[] { return std::string("（每人限购一次）"); };
    switch (gift) {
        case POWER_MAGIC_GIFT:
            offer.title = "魔方礼包", offer.words = "十二件道具，够用一整周";
            break;
        case VIP_GIFT:
            offer.title = "VIP礼包", offer.words = "能量上限永久提升到50点，并立即充满",
            offer.afterwards = StaminaUpAni;
            break;
        case SUPER_GIFT:
            offer.title = "超值大礼包", offer.words = "六件道具，外加一大袋金币";
            break;
        case ONE_YUAN_GIFT:
            offer.title = "新手礼包", offer.words = "金币、蓝钻和道具，一次备齐";
            offer.afterwards = [] { openFirstGiftOf({VIP_GIFT}); };
    }
    openView<PackOfferView>(offer);
}

void gui04_2Init() { openGift(SUPER_GIFT); }

void openFirstGiftOf(std::initializer_list<Gift> gifts) {
    if (const auto gift = std::ranges::find_if_not(gifts, isGiftBought); gift != gifts.end()) openGift(*gift);
}

bool isShowBuyButton() {
    return !isGiftBought(VIP_GIFT) || !isGiftBought(SUPER_GIFT) || !isGiftBought(POWER_MAGIC_GIFT);
}

void gui04_6Init() {
    const Calendar today = calendarOf(gameTime());
    const auto countdown = [midnight = timeOf({today.year, today.month, today.day + 1, 0})] {
        return gameTime() < midnight ? "狂欢倒计时：" + getTimeFromSeconed(midnight - gameTime()).clock : "";
    };
    openView<PackOfferView>(PackOffer{"周日狂欢",
                                      "周日每买一个能量魔方，就送1小时无限能量",
                                      inDiamonds(*propPrice(ENERGY_CUBE)),
                                      {{"item", ENERGY_CUBE, 1}},
                                      buySundayCube,
                                      nullptr,
                                      countdown});
}

void showBuyPowerMagicSuc() {
    if (hasEndlessEnergy()) showNotice({"购买成功", "infinity", "周日狂欢：1小时无限能量已经到账，尽情闯关吧！"});
}

void win08_init(int64_t row) {
    if (row < 1 || row > int64_t(FirstChargePackage.size())) return;
    const FirstChargeRow& gift = FirstChargePackage[size_t(row - 1)];
    PackOffer offer{"见面礼",
                    "送给每一位新来的旅行家",
                    "免费",
                    gift.items,
                    [row] { SendGetFirstChargeGift(row); },
                    &firstChangeCallback};
    offer.contents.push_back({"gold", 0, gift.baseGold + gift.giftGold});
    if (GetMaxMap() > 1010 && !getIsVIP2()) offer.afterwards = [] { openFirstGiftOf({VIP_GIFT}); };
    openView<PackOfferView>(offer);
}

void win18_05_init(int64_t pack) {
    const auto onSale = limitedPacksOnSale();
    const auto row = std::ranges::find(onSale, pack, &BillingData::ItemId);
    if (row == onSale.end()) return;
    const auto buy = [id = row->ID, price = row->LimitPrice] {
        if (affordsDiamonds(price)) GetPackageMgr().BuyGoods(id, 1);
    };
    const auto daysLeft = [pack] {
        const int64_t left = getRemainLimitTime(pack);
        return left > 0 ? "还剩" + std::to_string((left + ONE_DAY_SEC - 1) / ONE_DAY_SEC) + "天" : "";
    };
    openView<PackOfferView>(PackOffer{row->Name, "限时特惠，原价" + std::to_string(row->Price) + "蓝钻",
                                      inDiamonds(row->LimitPrice), rewardsFor(PackageConfig, pack), buy,
                                      &BuyItemCallBack, daysLeft});
}

void offerSuperPack(int64_t item) {
    const auto contents = rewardsFor(GameSuperPackage, item);
    if (contents.empty()) return;
    openView<PackOfferView>(PackOffer{"过关神器礼包", "成套购买更划算", priceOf(PRODUCT_SUPER_PACK), contents,
                                      [item] { buyTheDiamond(PRODUCT_SUPER_PACK, std::to_string(item)); },
                                      &SuperGiftCallback});
}

}  // namespace puzzle
