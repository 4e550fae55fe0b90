// Windows over a level that is about to be lost. They offer more moves or time, or to continue after monsters have
// filled the road.
#include "dialogs/waiting.h"
#include "items/package_mgr.h"
#include "items/prop_rules.h"
#include "profile/cooldown.h"
#include "puzzle/level/level_screen.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/relive_rules.h"
#include "runtime/chance.h"
#include "runtime/device_id.h"

namespace puzzle {

namespace {

constexpr int64_t LAST_EARLY_LEVEL = 1015, LAST_WITHOUT_DISCOUNT = 1040;
constexpr int64_t GIFT_PACK_BOUGHT = COOL_EVENT_ITEM_NUM_USE * 10000 + 6663;
// The diamonds in the packs that are offered to players with too few diamonds.
constexpr int64_t PACK_FOR_STEPS = 212, PACK_FOR_TIME = 126, PACK_FOR_A_RELIVE = 270;

bool hasHappened(int64_t event) { return GetCooldownMgr().GetCoolDownInfoByID(event); }
Booster extensionOf(const Level& level) { return level.gateStep ? pItemTypeAddStep : pItemTypeFunnel; }

bool drawsDiscount(const Level& level) {
    return level.gateStep && level.wayPoint > LAST_WITHOUT_DISCOUNT && level.wayPoint != ENERGY_LEVEL &&
           !GetPackageMgr().getItemCount(itemOf(pItemTypeAddStep)) && !hasHappened(GIFT_PACK_BOUGHT) &&
           !hasHappened(COOL_ITEM_BUY_DISCHARGE) && anyOf(1, 3) == 1;
}

// A question over the level. The return key doesn't answer it, because giving up by mistake would cost too much.
class Offer : public View {
protected:
    Offer(const std::string& layout, LevelScreen& screen) : View(layout, layout, false), screen(screen) {}
    void giveUp() {
        close();
        screen.act([this] { return screen.combat.giveUp(); });
    }
    LevelScreen& screen;  // the offer never outlives the level's screen
};

class UsedOutView : public Offer {
public:
    explicit UsedOutView(LevelScreen& screen) : Offer("Gui17_12", screen) {
        on("XCmenuhomepageSelector17_15", [this] { giveUp(); });
        on("XCmenuhomepageSelector17_16", &UsedOutView::goOn);
        watch(GetPackageMgr());
    }

    void refresh() override {
        const bool steps = booster == pItemTypeAddStep;
        child<Label>("title")->set(steps ? "步数用完了" : "时间到了");
        child<Sprite>("icon")->show(std::to_string(item) + ".png");
        child<Label>("gain")->set(steps ? "再走5步" : "再玩15秒");
        child<Label>("owned")->set("拥有 " + std::to_string(held()));
        // An activity's result counts even if the player stops now, so the button says that it ends the activity.
        if (screen.level.isActivity()) child<Button>("leave")->setText("结束");
        child("discount")->visible = !held() && canBuyDisItem;
        child("early")->visible = !held() && isEarly;
        child<Label>("price")->set(held()                     ? "使用1个"
                                   : canBuyDisItem || isEarly ? priceOfBooster(item, canBuyDisItem)
                                                              : "[pic:SMCommon03_01.png]" + std::to_string(price));
    }

private:
    int64_t held() const { return GetPackageMgr().getItemCount(item); }

    void goOn() {
        if (held()) return use();
        if (canBuyDisItem) {
            after(.5, [this, waiting = Ref<Layout>(showWaiting("discount"))] {
                if (waiting) waiting->remove();
                pay();
            });
            return;
        }
        if (isEarly) return pay();
        if (GetPackageMgr().buyItemInGame(item, 1, screen.level.wayPoint)) return use();
        offerDiamonds(booster == pItemTypeAddStep ? PACK_FOR_STEPS : PACK_FOR_TIME, item, price);
    }

    void pay() {
        payForBooster(item, canBuyDisItem, whileOpen([this](bool paid) {
                          if (paid && held()) use();
                      }));
    }

    void use() {
        NodeGuard guard;
        close();
        screen.useBooster(booster);
    }

    const Booster booster = extensionOf(screen.level);
    const int64_t item = itemOf(booster), price = propPrice(item).value();
    const bool canBuyDisItem = drawsDiscount(screen.level);
    const bool isEarly = screen.level.gateStep && screen.level.wayPoint <= LAST_EARLY_LEVEL;
};

class ReliveView : public Offer {
public:
    explicit ReliveView(LevelScreen& screen) : Offer("Gui32.1", screen) {
        child<Label>("price")->set("[pic:SMCommon03_01.png]" + std::to_string(RELIVE_PRICE));
        on("XCmenu3201_01", [this] { giveUp(); });
        on("XCmenu3201_02", &ReliveView::buy);
        fill(buyReliveTimesCallback, &ReliveView::ReliveOnce);
    }

private:
    void buy() {
        if (GetBasicInfo().unit.Gold < RELIVE_PRICE) offerDiamonds(PACK_FOR_A_RELIVE);
        else buyReliveTimes();
    }

    void ReliveOnce() {
        close();
        screen.act([this] { return screen.combat.relive(); });
    }
};

}  // namespace

void LevelScreen::showPVEGameEndViewUsedOut() {
    boosters->arm({});
    if (boosters->isUsedUp(extensionOf(level))) {
        act([this] { return combat.giveUp(); });
        return;
    }
    playPlayerActionType(TypePlayerActionFail);
    openView<UsedOutView>(*this);
}

void LevelScreen::showReliveTip() {
    playPlayerActionType(TypePlayerActionFail);
    openView<ReliveView>(*this);
}

}  // namespace puzzle
