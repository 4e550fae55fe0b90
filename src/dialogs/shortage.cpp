// Checks whether a player can pay, and the dialogs for those who lack diamonds, gold coins or a VIP level.
#include "dialogs/purchases.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/dungeon_rules.h"
#include "profile/basic_info.h"
#include "profile/vip_tables.h"
#include "runtime/game_clock.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {
class VipNeededView : public View {
public:
    VipNeededView(int level, const std::string& text, std::function<void()> go)
        : View("QVGui73", "gui73Table.gamelayer") {
        child<Label>("text")->set(text.empty() ? "VIP" + std::to_string(level) + "开启该功能" : text);
        // VIP level 1 can't be bought; players get it at a certain stage.
        const bool comesWithStage = level <= VipLevelMin;
        const int64_t missing = GeVipLevelNeedGold(GetBasicInfo().unit, level);
        child<Label>("missing")->set(comesWithStage ? "行军通关第11关即可达到VIP1"
                                                    : "还需充值钻石 [red]" + std::to_string(missing) + "[/]");
        if (comesWithStage) child<Button>("go")->setText("确定");
        child<Sprite>("icon")->show(getVipLevelIconSpriteFrame(level));
        on("QVMenu73_01", &View::close);
        on("QVMenu73_02", [=, this, go = std::move(go)] {
            close();
            if (comesWithStage) return;
            go ? go() : ShowBuyGoldTip();
        });
    }
};
}  // namespace

void ShowNoMoneyTip(std::optional<int64_t> missing) {
    std::string text = missing ? "金币不足,还需" + std::to_string(*missing) + "金币" : "金币不足";
    showEnterTip(text + "\n请前往点金手", {}, ShowBuyMoneyTip, EnterTipMode_NoMoney);
}

void ShowNoGoldTip(std::optional<int64_t> missing, std::function<void()> ok) {
    std::string text = missing ? "钻石不足,还需" + std::to_string(*missing) + "钻石" : "钻石不足";
    showEnterTip(text + "\n请前往充值", {}, ok ? std::move(ok) : ShowBuyGoldTip, EnterTipMode_NoGold);
}

bool checkGold(int64_t price) {
    const int64_t missing = price - GetBasicInfo().unit.Gold;
    if (missing > 0) ShowNoGoldTip(missing);
    return missing <= 0;
}

bool checkMoney(int64_t price) {
    const int64_t missing = price - GetBasicInfo().unit.Money;
    if (missing > 0) ShowNoMoneyTip(missing);
    return missing <= 0;
}

void payGold(int64_t price, const std::string& question, std::function<void()> pay) {
    constexpr int64_t LARGE = 500;  // players earn 400 to 900 diamonds a day
    if (!checkGold(price)) return;
    if (price < LARGE) pay();
    else ShowGoldCostTip(question, price, {}, std::move(pay));
}

void payToEndSweep(int64_t price, int64_t end, std::function<void()> pay) {
    constexpr int64_t SOON = 10;
    if (end - gameTime() <= SOON) showTip("扫荡即将结束，无需花费钻石");
    else payGold(price, "是否花费钻石立即完成扫荡？", std::move(pay));
}

void showCutTimeTip(int dungeon) {
    const int64_t price = dragonStrikePrice(dungeon, GetBasicInfo().unit);
    ShowGoldCostTip("是否花费钻石立即击杀？", price, {}, [=] {
        // The enemy may have fallen since the question was asked.
        if (GetDungeon().isKillOver(dungeon)) showTip("当前地城的怪物已被击杀");
        else if (checkGold(price)) GetDungeon().DungeonCutTime(dungeon);
    });
}

void ShowVipTip(int level, const std::string& text, std::function<void()> go) {
    openView<VipNeededView>(level, text, std::move(go));
}
