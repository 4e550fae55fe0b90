#include "quests/sign_in_screen.h"

#include "dialogs/reward.h"
#include "dialogs/reward_cells.h"
#include "dialogs/tooltip.h"
#include "engine/action.h"
#include "heroes/hero_looks.h"
#include "profile/red_points.h"
#include "quests/day_window.h"
#include "quests/seven_sign.h"
#include "quests/sign_month.h"
#include "quests/sign_rewards.h"
#include "runtime/repository.h"
#include "shop/activities/activity_requests.h"
#include "ui/confirm.h"
#include "ui/toast.h"

namespace {

Declared<SignTab> chosenSignTab{SIGN_TAB_MONTH};

std::string dayName(int64_t day) { return "第" + std::to_string(day) + "天"; }

class SignInView : public DayWindow {
public:
    SignInView() : DayWindow("SMGui23") {
        on("SMGui23_01", &View::close);
        on("SMGui2301_01", [](int tab) { SMGui2301_01(SignTab(tab)); });
        on("SMGui2302_01", &SignInView::signDay);
        on("SMGui2303_01", [](int day) {
            if (GetSevenSignInfo().days.at(size_t(day - 1)) == SIGN_TODAY) SevenSign();
            else showTip("今日已签到");
        });
        fill(handleSign, [this](int64_t error, const Value& answer) {
            rewarded(error, answer, "day" + std::to_string(month().signedDays()));
        });
        fill(handleSevenSign, [this](int64_t error, const Value& answer) {
            rewarded(error, answer, "seven" + std::to_string(GetSevenSignInfo().taken));
        });

        const int64_t hero = SevenSignData[7].rewards.back().id;
        addTip(child<Button>("hero"), hero);
        child<Label>("heroName")->set("第七天送[sun]" + Repository.Card[hero]->Name + "[/]");
        if (auto figure = GetCardSprite(hero)) {
            figure->scale = {-.3, .3};
            child("figure")->add(figure);
        }
        if (GetSevenSignInfo().taken == 7) {
            child("tab2")->visible = false;
            *chosenSignTab = SIGN_TAB_MONTH;
        }
    }

    void refresh() override {
        selectTab("tab", *chosenSignTab);
        child("tab1")->child("waits")->visible = GetIsShowRedPoint_Sign();
        child("tab2")->child("waits")->visible = GetIsShowRedPoint_SevenSign();
        child("monthPage")->visible = *chosenSignTab == SIGN_TAB_MONTH;
        child("sevenPage")->visible = *chosenSignTab == SIGN_TAB_SEVEN;
        showMonth();
        showSevenDays();
    }

private:
    static SignMonth month() { return signMonthOf(GetBasicInfo().unit, gameTime()); }

    void showMonth() {
        constexpr int LONGEST_MONTH = 31, TOP_DAY = 30;
        const SignMonth now = month();
        const int top = std::min<int>(TOP_DAY, now.days);  // the top reward's day, or the last day of a shorter month
        showRewardCell(child<Button>("top"), SignData[top].rewards.at(0));
        child<Label>("topDay")->set("满" + std::to_string(top) + "天可得");
        const int64_t next = now.canSign() ? now.signedDays() + 1 : 0;
        child<Label>("month")->set(std::to_string(now.month) + "月签到");
        child<Label>("count")->set("本月已签到 [sun]" + std::to_string(now.signedDays()) + "[/] 天");
        for (int day = 1; day <= LONGEST_MONTH; ++day) {
            auto cell = child<Button>("day" + std::to_string(day));
            cell->visible = day <= now.days;
            showRewardCell(cell, SignData[day].rewards.at(0));
            cell->child<Panel>("ground")->style = day == next ? "card.selected" : "card";
            cell->child<Label>("date")->set(dayName(day));
            cell->child("date")->visible = day != next;
            cell->child("plate")->opacity = day <= now.signedDays() ? .35 : 1;
            cell->child("stamp")->visible = day <= now.signedDays();
            cell->child<Sprite>("stamp")->show(now.SignMask2 >> (day - 1) & 1 ? "seal.late" : "seal.signed");
            cell->child("state")->visible = day == next;
            cell->child<Sprite>("state")->show(now.isGetToday ? "SMGUI23_21.png" : "SMGUI23_20.png");
            cell->child("waits")->visible = day == next && !now.isGetToday;
        }
        auto button = child<Button>("sign");
        button->tag = int(next);
        button->enabled = next > 0;
        button->setText(next == 0 ? "明日再来" : now.isGetToday ? "补签" : "签到");
    }

    void showSevenDays() {
        const auto days = GetSevenSignInfo().days;
        for (int day = 1; day <= int(days.size()); ++day) {
            const SignState state = days[size_t(day - 1)];
            auto row = child("seven" + std::to_string(day));
            row->child<Panel>("ground")->style = state == SIGN_TODAY ? "row.selected" : "row";
            row->child<Label>("date")->set(dayName(day));
            showRewardCells(*row, "reward", SevenSignData[day].rewards);
            row->child("stamp")->visible = state == SIGN_TAKEN;
            row->child("claim")->visible = row->child("waits")->visible = state == SIGN_TODAY;
            row->child("claim")->tag = day;
        }
    }

    void signDay(int day) {
        const SignMonth now = month();
        if (day <= now.signedDays()) return showTip("这一天已签过");
        if (day != now.signedDays() + 1 || !now.canSign()) return;
        if (!now.isGetToday) return Sign();
        showEnterTip("是否花费" + std::to_string(now.price()) + "钻石进行补签？", {}, whileOpen([] {
                         if (GetBasicInfo().unit.Gold < month().price()) showTip("钻石不足");
                         else Sign();
                     }));
    }

    // Marks a day as signed with a stamp, and then shows the rewards.
    void rewarded(int64_t error, const Value& answer, const std::string& day) {
        constexpr double STAMPING = .3;
        if (refusedInWords(error, answer)) return;
        refresh();
        auto stamp = child(day)->child("stamp");
        stamp->scale = {2.6, 2.6};
        stamp->run(ease(Ease::In, scaleTo(STAMPING, 1)));
        director().after(STAMPING + .15, [rewards = field(answer, "rewardTab")] { showRewardsAndNewHeroes(rewards); });
    }
};

}  // namespace

void DailyCheckLayer_init() { openView<SignInView>(); }
void closeDailyCheckLayer() { closeView<SignInView>(); }

void SMGui2301_01(SignTab tab) {
    *chosenSignTab = tab;
    if (auto view = findView<SignInView>()) view->refresh();
}
