// The thirty sign-ins of a cycle, and making up for missed days.
#include "engine/action.h"
#include "net/connection.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/puzzle_rewards.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "social/friend_list.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class SignInCycleView : public View {
public:
    SignInCycleView(std::function<void()> onClosed, bool offerFriends)
        : View("Gui23", "dailyScene"), onClosed(std::move(onClosed)), offerFriends(offerFriends) {
        on("XCmenuhomepageSelector23_01", &SignInCycleView::sign);
        on("XCmenuhomepageSelector23_02", &View::close);
        on("XCmenuhomepageSelector23_10", &SignInCycleView::tapCell);
        on("XCmenuhomepageSelector23_11", [] {
            if (affordsDiamonds(signInCycle().makeUpPrice())) sendDailyFixRequest();
        });
        fill(dailyCallback, &SignInCycleView::answered);
    }

    void refresh() override {
        const SignInCycle cycle = signInCycle();
        const int64_t today = dayNumber(gameTime()), left = SIGN_IN_DAYS - (today - cycle.firstDay),
                      missed = cycle.missedUntil(today);
        const bool isSigned = cycle.isSigned(today);
        for (int n = 1; n <= SIGN_IN_DAYS; ++n) {
            const NodePtr day = cell(n);
            const auto plate = day->child<Plate>("icon");
            if (isBoxSignIn(n))
                plate->show("glyph:open-treasure-chest", 5), plate->setCount(cycle.doubled() ? "×2" : "");
            else showReward(*plate, PuzzleDailyReward[n].rewards.front());
            plate->opacity = n <= cycle.count() ? .4 : 1;
            day->child("stamp")->visible = n <= cycle.count();
            day->child("next")->visible = n == cycle.count() + 1 && !isSigned;
        }
        child<Label>("notice")->set(left <= 3 && isSigned && missed == 0
                                        ? "恭喜您，签到达人　下轮签到宝箱奖励X2～"
                                        : std::to_string(left) + "天后本轮签到信息会清空哦！");
        child("sign")->visible = !isSigned;
        child("makeUp")->visible = isSigned && missed > 0;
        child("done")->visible = isSigned && missed == 0;
        child("makeUp")->child<Label>("price")->set(inDiamonds(cycle.makeUpPrice()));
        child<Label>("missed")->set(isSigned && missed > 0 ? "当前可补签" + std::to_string(missed) + "次" : "");
        preview(std::min(cycle.count() + 1, SIGN_IN_DAYS));
    }

    void close() override {
        constexpr int64_t MANY_FRIENDS = 10;
        View::close();
        if (onClosed) onClosed();
        if (offerFriends && getFriendsNum() > MANY_FRIENDS && getRemainStaminaSendCount().remaining > 0) win05_init();
    }

private:
    NodePtr cell(int n) const { return child("day" + std::to_string(n)); }

    void preview(int n) {
        const int ahead = n - signInCycle().count();
        child<Label>("when")->set(ahead < 1         ? "已领取"
                                  : ahead > 1       ? "再签到" + std::to_string(ahead) + "天可领取"
                                  : isSignedToday() ? "明天签到可领取"
                                                    : "今天签到可领取");
        showRewards(*child("pay"), PuzzleDailyReward[n].rewards, 25);
    }

    void tapCell(int n) {
        if (n == signInCycle().count() + 1 && !isSignedToday()) sign();
        else preview(n);
    }

    void sign() {
        if (CheckNetConnected(true)) sendDailyRequest();
        else replayWhenConnected(20, {sendDailyRequest, {}});
    }

    void answered(int64_t error, const Value& extra) {
        const int n = int(integer(at(extra, 1)));
        if (error != 0 || n < 1 || n > SIGN_IN_DAYS) return showTip("领取失败，请检查网络连接以及设备时间");
        refresh();
        const NodePtr stamp = cell(n)->child("stamp");
        stamp->scale = {3, 3};
        stamp->run(ease(Ease::In, scaleTo(.2, 1)));
        jumpanimation(cell(n)->boundsInScene().centre(), rewardsIn(field(extra, "rewardTab")),
                      [offer = integer(field(extra, "offer"))] { win18_05_init(offer); });
    }

    const std::function<void()> onClosed;
    const bool offerFriends;
};

}  // namespace

void win23_init(std::function<void()> onClosed, bool offerFriends) {
    openView<SignInCycleView>(onClosed, offerFriends);
}

}  // namespace puzzle
