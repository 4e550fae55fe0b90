// The window of the VIP passes. It explains and sells the second pass, and pays the diamonds that a pass brings every
// day.
#include "net/connection.h"
#include "profile/cooldown.h"
#include "profile/stamina_rules.h"
#include "puzzle/carrier_payment.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/user_default.h"
#include "shop/carrier_products.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class PassView : public View {
public:
    PassView() : View("Gui08.2", "vipLayer") {
        on("XCmenu08_01", &View::close);
        on("XCmenu08_02", [] {
            if (!paysInDiamonds()) buyTheDiamond(PRODUCT_158_DIAMONDS, "1", "钻石会员");
            else if (affordsDiamonds(VIP2_PRICE) && CheckNetConnected(true)) BuyVIP2UseGold();
        });
        on("claim", [] {
            std::array{GetVIP0Reward, GetVIP1Reward, GetVIP2Reward}[size_t(highestPass().value_or(0))]();
        });
        for (auto* slot : {&getVIP0RewardCallback, &getVIP1RewardCallback, &getVIP2RewardCallback})
            fill(*slot, [](int64_t error, const Value& extra) {
                if (!refused(error)) showGains(extra);
            });
        fill(buyVIP2Callback, [] { showSuccessBuyVip(2); });
        watch(GetCooldownMgr());
        watch(GetBasicInfo());
    }

    void refresh() override {
        child("join")->visible = !getIsVIP2();
        child("join")->child<Label>("price")->set(paysInDiamonds() ? inDiamonds(VIP2_PRICE)
                                                                   : priceOfProduct(PRODUCT_158_DIAMONDS));
        const int64_t lent = getIsVIP2() ? 0 : eventSecondsLeft(COOL_EVENT_FREE_VIP2);
        child<Label>("lent")->set(lent > 0 ? "免费体验还剩" + std::to_string(lent / ONE_DAY_SEC + 1) + "天" : "");
        const auto pass = highestPass();
        const auto claim = child<Button>("claim");
        claim->visible = bool(pass);
        claim->enabled = passRewardWaits();
        claim->child<Label>("price")->set(inDiamonds(VIP_DAILY_GOLD[size_t(pass.value_or(0))]));
        const bool both = pass && !getIsVIP2();
        claim->position.x = both ? 75 : 130;
        child("join")->position.x = both ? 185 : 130;
    }

private:
    void opened() override { noteTipFollowed(VIP_TIP); }

    static bool paysInDiamonds() { return device().ios || GetBasicInfo().hasGold(VIP2_PRICE); }
};

}  // namespace

void joinVip2() { openView<PassView>(); }

void welcomeVip2() {
    if (!passRewardWaits()) return showNotice({"欢迎回来", "jewel-crown", "尊贵的钻石会员，祝您闯关顺利！"});
    showNotice({"欢迎回来", "jewel-crown", "尊贵的钻石会员，今天的蓝钻已经备好。", {}, "去领取"}, {}, joinVip2);
}

// Welcomes the player after they got a VIP pass. The welcome to the first pass comes once, and never after the second
// pass was bought.
void showSuccessBuyVip(int pass) {
    const bool first = LuaUserDefault.isFirstTime("popvip");
    if (pass == 2) {
        beginOneDayOffer();
        const int64_t endless = GetBasicInfo().IsInInfiniteStamina(gameTime()).value_or(0);
        showNotice({"开通成功", "jewel-crown",
                    "您已成为永久钻石会员，" + (endless > STAMINA_BUY_INFINITE_TIME
                                                    ? "无限能量还剩" + clockText(endless) + "！"
                                                    : "1小时无限能量现在开始！")});
    } else if (first) {
        showNotice({"欢迎加入", "jewel-crown", "您已成为会员，每天都可以领取蓝钻。", {}, "去领取"}, {}, joinVip2);
    }
}

}  // namespace puzzle
