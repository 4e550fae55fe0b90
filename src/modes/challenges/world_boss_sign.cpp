// The sign-in at the world boss: rewards for seven days with a visit, and for today's fights.
#include "dialogs/reward.h"
#include "modes/challenges/attempts.h"
#include "modes/challenges/instance_mgr.h"
#include "modes/challenges/list_parts.h"
#include "modes/challenges/world_boss_screen.h"
#include "modes/challenges/world_boss_standing.h"
#include "modes/mode_rewards.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "runtime/game_clock.h"
#include "ui/display.h"
#include "ui/view.h"

namespace {

int64_t signDayReached() { return flagOfEvent(COOL_WORLD_BOSS_SIGN, BOSS_DAYS_SIGNED); }
int64_t signDaysClaimed() { return flagOfEvent(COOL_WORLD_BOSS_SIGN, BOSS_DAYS_CLAIMED); }

// The first and the last day of the current sign-in period as text. The period ends at 05:00, so its last day is the
// day before.
std::string signPeriodText() {
    const CooldownRecord* period = GetCooldownMgr().GetCoolDownInfoByID(COOL_WORLD_BOSS_SIGN);
    if (!period) return "签到数据出错";
    auto date = [](int64_t time) {
        return std::to_string(calendarOf(time).month) + "." + std::to_string(calendarOf(time).day);
    };
    return date(period->OccurTime) + "—" + date(period->EndTime - 6 * 3600) + "(共8天)";
}

class BossSignDayView : public View {
public:
    explicit BossSignDayView(int day) : View("SMGui05.22", "SMGui0515Table.gamelayer0522"), day(day) {
        on("claimDay", [] { GetInstanceMgr().HandleWorldBossSevenDaySign(); });
        watch(GetCooldownMgr());
        child<Label>("title")->set("第" + std::to_string(day) + "天");

        // The rewards are centred.
        const auto& prizes = WorldBossSignSevenDayRewardTab[day].rewards;
        const double apart = child("prize2")->position.x - child("prize1")->position.x;
        child("prizes")->position.x -= apart * (double(prizes.size()) - 1) / 2;
        fillPrizes(*this, prizes);
    }

    void refresh() override {
        child<Button>("claim")->enabled = signDayIsDue(day);
        child<Button>("claim")->setText(day <= signDaysClaimed() ? "已领取" : "领取");
    }

private:
    const int day;
};

class BossSignView : public View {
public:
    BossSignView() : View("SMGui05.19", "SMGui05.19") {
        on("showDay", showBossSignDay);
        onRow("claimFights", [](int goal) { GetInstanceMgr().HandleWorldBossDailySign(goal); });
        fill(HandleWorldBossSevenDaySignCallBack, &BossSignView::paid);
        fill(HandleWorldBossDailySignCallBack, &BossSignView::paid);
        watch(GetCooldownMgr());
    }

    void refresh() override {
        constexpr int DAYS = 7;
        child<Label>("period")->set(signPeriodText());
        child<Label>("reached")->set("已签到" + std::to_string(signDayReached()) + "天");
        child<Progress>("way")->part = std::clamp(double(signDayReached() - 1) / (DAYS - 1), 0., 1.);
        for (int day = 1; day <= DAYS; ++day) {
            auto button = child("day" + std::to_string(day));
            button->child("due")->visible = signDayIsDue(day);
            button->child("claimed")->visible = day <= signDaysClaimed();
        }
        showRows("goals", size_t(WorldBossSignDailyRewardTab.size()), &BossSignView::fillGoal);
    }

private:
    void fillGoal(Node& row, int goal) {
        const RewardTier& tier = WorldBossSignDailyRewardTab[goal];
        const int64_t fights = valueOfEvent(COOL_WORLD_BOSS);
        const bool claimed = GetCooldownMgr().GetCoolDownInfoByID(joinedId(COOL_WORLD_BOSS_DAILY_SIGN, goal));
        row.child<Sprite>("sign")->show("QVUI61_" + std::to_string(48 + goal) + ".png");
        row.child<Label>("needs")->set("挑战" + std::to_string(tier.needs()) + "次");
        row.child<Label>("progress")->set(claimed ? "" : goalText(fights, tier.needs()));
        row.child("claim")->visible = fightGoalIsDue(goal);
        row.child("claimed")->visible = claimed;
        fillPrizes(row, tier.rewards);
    }

    void paid(const Value& answer) {
        closeView<BossSignDayView>();
        refresh();
        ShowRewardTip(field(answer, "rewardTab"));
    }
};

}  // namespace

void SMGui0515_08() { openView<BossSignView>(); }
void showBossSignDay(int day) { openView<BossSignDayView>(day); }
