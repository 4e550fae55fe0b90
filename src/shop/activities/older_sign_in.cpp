// The town's sign-ins: the calendar of the month, with a double reward for VIPs, and the first seven days.
#include "dialogs/get_way.h"
#include "dialogs/purchases.h"
#include "dialogs/reward_cells.h"
#include "dialogs/rules.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_looks.h"
#include "heroes/older/older_detail.h"
#include "heroes/older/older_rules.h"
#include "items/package_mgr.h"
#include "login/server_values.h"
#include "profile/vip_tables.h"
#include "quests/seven_sign.h"
#include "quests/sign_month.h"
#include "quests/sign_rewards.h"
#include "runtime/repository.h"
#include "shop/activities/activity_requests.h"
#include "shop/activities/activity_screens.h"
#include "shop/activities/activity_view.h"
#include "ui/display.h"
#include "ui/toast.h"

namespace {

struct MonthHero {
    int64_t DataID, FragmentID;
};
constexpr std::array<MonthHero, 3> MONTH_HEROES{{{50300005, 510003}, {50300026, 510021}, {50300001, 510001}}};

class SignCalendar : public ActivityView {
public:
    SignCalendar() : ActivityView("QVGui36", "gui36Table.gamelayer") {
        on("QVMenu36_01", &View::close);
        on("QVMenu36_02", [] { ShowRuleTip(CALENDAR_RULES); });
        on("lookAtHero", [this] { OpenPokedex(hero.DataID); });
        on("findFragments", [this] { ShowGetWay(hero.FragmentID, fragmentsNeeded()); });
        onRow("QVGui3601_01", &SignCalendar::sign);
        fill(handleSign, [this](int64_t error, const Value& answer) {
            if (!refused(error, {{VIP_TOO_LOW_TO_SIGN, "VIP等级不足"}})) claimed(answer);
        });
    }

    void refresh() override {
        constexpr int64_t FURTHER_DOWN = 20;
        month = signMonthOf(GetBasicInfo().unit, gameTime());
        child<Label>("title")->set(std::to_string(month.month) + "月签到");
        showHero(MONTH_HEROES[size_t(serverValues.G_SignIndex) % MONTH_HEROES.size()]);
        const auto needed = fragmentsNeeded();
        child<Label>("fragments")
            ->set(needed ? "碎片 " + std::to_string(heldGoods(hero.FragmentID)) + "/" + std::to_string(*needed)
                         : "已满星");
        child<Label>("count")->set("本月已签到 [sun]" + std::to_string(month.signedDays()) + "[/] 天");
        child("signed")->visible = month.isGetToday;
        showRows("days", size_t(month.days), &SignCalendar::showDay);
        if (!std::exchange(scrolled, true) && month.signedDays() >= FURTHER_DOWN)
            child<TableView>("days")->scrollToRow(int(month.days));
    }

private:
    static constexpr int CALENDAR_RULES = 8;
    enum Status { UNSIGNED = 1, SIGNABLE, DOUBLE_OPEN, DONE };

    static int64_t vipFor(int day) { return SignData[day].need.at(1); }

    Status statusOf(int day) const {
        if (day > month.signedDays()) return day == month.signedDays() + 1 && !month.isGetToday ? SIGNABLE : UNSIGNED;
        const bool today = month.isGetToday && day == month.lastFreeDay();
        return today && vipFor(day) != NO_SIGN_DOUBLE && !hasActivityEvent(COOL_SIGN_DOUBLE) ? DOUBLE_OPEN : DONE;
    }

    void showHero(const MonthHero& ofMonth) {
        if (std::exchange(hero, ofMonth).DataID == ofMonth.DataID) return;
        const auto row = Repository.Card[hero.DataID];
        showActivityHero(*child("figure"), hero.DataID, .38);
        child<Label>("heroName")->set(row->Name);
        child<Sprite>("job")->show(GetCardJobFlag(row->CardType));
    }

    // How many fragments the hero needs for the next star, or to join the player; none if the hero has all stars.
    std::optional<int64_t> fragmentsNeeded() const {
        const CardRecord* own = GetCardMgr().getUnit(GetCardUUIDWithDataId(hero.DataID));
        const auto star = own ? nextStarRow(*own) : Repository.Star[hero.DataID];
        return star ? std::optional<int64_t>(star->Number[0]) : std::nullopt;
    }

    void showDay(Node& node, int day) {
        const Status status = statusOf(day);
        showRewardCell(node.child<Button>("day"), SignData[day].rewards.at(0));
        node.child<Panel>("ground")->style = status == SIGNABLE || status == DOUBLE_OPEN ? "card.selected" : "card";
        node.child("plate")->opacity = status == DONE ? .35 : 1;
        node.child("stamp")->visible = status == DONE;
        node.child<Label>("date")->set(status == SIGNABLE      ? "[red]签到[/]"
                                       : status == DOUBLE_OPEN ? "[red]再领一次[/]"
                                                               : "第" + std::to_string(day) + "天");
        node.child("vip")->visible = vipFor(day) != NO_SIGN_DOUBLE && status != DONE;
        node.child("vip")->child<Label>("text")->set("v" + std::to_string(vipFor(day)) + "双倍");
    }

    void sign(int day) {
        const Status status = statusOf(day);
        if (status == SIGNABLE) Sign();
        if (status == DONE) showTip("这一天已签过");
        if (status != DOUBLE_OPEN) return;
        if (GetVipLevel(GetBasicInfo().unit) >= vipFor(day)) SignDouble();
        else ShowVipTip(int(vipFor(day)), "VIP" + std::to_string(vipFor(day)) + "可继续领取");
    }

    MonthHero hero{};
    SignMonth month{};
    bool scrolled = false;
};

class SevenDays : public ActivityView {
public:
    SevenDays() : ActivityView("QVGui72", "gui72Table.gamelayer") {
        on("QVMenu72_01", &View::close);
        on("QVMenu7201_01", [] { SevenSign(); });
        on("lookAtHero", [this] { OpenPokedex(hero); });
        fill(handleSevenSign, &SevenDays::answered);
    }

    void refresh() override {
        const auto days = GetSevenSignInfo().days;
        const bool second = days[1] != SIGN_TAKEN;
        if (const int64_t next = rewardsOf(second ? 2 : 7).at(0).id; std::exchange(hero, next) != next)
            showActivityHero(*child("figure"), hero, .42);
        child<Sprite>("promise")->show(second ? "QVUI72_54.png" : "QVUI72_06.png");
        child<Label>("heroName")->set(Repository.Card[hero]->Name);
        std::vector<ClaimRow> rows;
        for (int day = 1; day <= int(days.size()); ++day) {
            const SignState state = days[size_t(day - 1)];
            rows.push_back({day,
                            "第" + std::to_string(day) + "天",
                            rewardsOf(day),
                            {claimState(state == SIGN_TAKEN, state == SIGN_TODAY)}});
        }
        showDays("QVMenu7201_01", rows);
    }

private:
    // Returns a day's rewards, heroes first.
    static std::vector<Reward> rewardsOf(int day) {
        std::vector<Reward> rewards = SevenSignData[day].rewards;
        std::ranges::stable_partition(rewards, [](const Reward& reward) { return reward.kind == CARD; });
        return rewards;
    }

    int64_t hero = 0;
};

}  // namespace

void gui36Init() { openView<SignCalendar>(); }
void gui72Init() { openView<SevenDays>(); }
