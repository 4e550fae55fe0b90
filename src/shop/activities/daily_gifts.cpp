// The tabs with daily gifts: the two month cards and the three meals.
#include "engine/audio.h"
#include "profile/cooldown.h"
#include "runtime/game_clock.h"
#include "shop/activities/activity_requests.h"
#include "shop/activities/activity_tabs.h"
#include "shop/activities/activity_view.h"
#include "shop/gift_rules.h"
#include "shop/purchase.h"
#include "shop/recharge.h"
#include "shop/recharge_table.h"
#include "ui/toast.h"

namespace {

class MonthCardPanel : public ActivityView {
public:
    MonthCardPanel() : ActivityView("QVGui71.cards") {
        on("QVMenu71_05", [] { RechargeOrBuyMontyCard(1); });
        on("QVMenu71_06", [] { RechargeOrBuyMontyCard(2); });
        on("QVMenu71_10", [] { claim(1); });
        on("QVMenu71_11", [] { claim(2); });
        fill(handleBuy1, [](int64_t, const Value& answer) { showTip(purchaseText(answer)); });
        fill(handleGetMonthCardReward, [this](int64_t error, const Value& answer) { answered(error, answer); });
    }

    void refresh() override {
        for (int n = 1; n <= 2; ++n) {
            auto card = child("card" + std::to_string(n));
            const RechargeRow& product = *RechargeInfo(n);
            const int64_t days = GetMonthCardCount()[size_t(n - 1)];
            const bool waits = isCanGetMonthCardReward(n) == MONTH_CARD_CLAIMABLE;
            card->child<Label>("daily")->set("每日领取 [sun]" + std::to_string(MONTH_CARD_GOLD[size_t(n - 1)]) +
                                             "[/] 钻石");
            card->child<Label>("atOnce")->set("购买立得 [sun]" + std::to_string(product.addGold + product.extGold) +
                                              "[/] 钻石");
            card->child<Label>("days")->set((days > 0 ? "剩余" : "持续") +
                                            std::to_string(days > 0 ? days : MONTH_CARD_DAYS) + "天");
            card->child("buy")->child<Label>("price")->set("零花钱" + std::to_string(product.Price) + "元");
            card->child("buy")->visible = days == 0;
            auto button = card->child<Button>("claim");
            button->visible = days > 0;
            button->enabled = card->child("waits")->visible = waits;
            button->setText(waits ? "领取" : "今日已领取");
        }
    }

private:
    void opened() override {
        after(0, [] { checkLocalReceipt(); });
    }

    static void claim(int card) {
        isCanGetMonthCardReward(card) == MONTH_CARD_TAKEN ? showTip("今日已领取") : GetMonthCardReward(card);
    }
};

class MealPanel : public ActivityView {
public:
    MealPanel() : ActivityView("QVGui71.meals") {
        on("eat", &MealPanel::eat);
        fill(GetDailyStaminaCallBack, [] {
            showTip("领取成功，回复体力" + std::to_string(MEAL_STAMINA) + "点");
            playEffect("coin");
        });
        repeatEvery(1, &View::refresh);
    }

    void refresh() override {
        const int served = mealAt(gameTime());
        for (int meal = 1; meal <= int(MEAL_HOURS.size()); ++meal) {
            auto dish = child("meal" + std::to_string(meal));
            const auto [from, to] = MEAL_HOURS[size_t(meal - 1)];
            const bool hot = meal == served && !isEaten(meal);
            dish->child<Label>("hours")->set(std::to_string(from) + ":00-" + std::to_string(to) + ":00");
            dish->child<Sprite>("dish")->show(isEaten(meal) ? "dish.empty" : "dish." + std::to_string(meal));
            dish->child("steam")->visible = hot;
            dish->child<Label>("state")->set(isEaten(meal) ? "已享用"
                                             : hot         ? "趁热吃"
                                             : isOver(to)  ? "已错过"
                                                           : "未开席");
        }
        child<Button>("eat")->enabled = served && !isEaten(served);
    }

private:
    static bool isEaten(int meal) { return flagOfEvent(COOL_GET_STAMINA, size_t(meal - 1)) != 0; }
    static bool isOver(int hour) {
        constexpr int DAY_BEGINS = 5;
        return gameTime() >= GetTimeTran(1, gameTime()) + (hour - DAY_BEGINS) * 3600;
    }

    void eat() {
        const int meal = mealAt(gameTime());
        if (meal == 0) return showTip("时间没到");
        isEaten(meal) ? showTip("已经领取过该时段的体力") : GetDailyStamina(meal);
    }
};

}  // namespace

ActivityPanel monthCardPanel() { return make<MonthCardPanel>(); }
ActivityPanel mealPanel() { return make<MealPanel>(); }
