// The window of the thirty sign-ins of a cycle, in which missed days can be made up for.
#include "engine/action.h"
#include "engine/audio.h"
#include "host/analytics.h"
#include "items/goods_queries.h"
#include "profile/cooldown.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/sign_in_requests.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/user_default.h"
#include "social/friend_list.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

struct SignInShown {
    bool isShowBefore = false;  // whether the sign-in window was open since the login
};
Declared<SignInShown> win23Data;

// A box that shakes, springs open and shows its rewards. The sign-in is sent by a tap on its button.
class SignInBoxView : public View {
public:
    SignInBoxView(int n, const std::vector<Reward>& contents, std::function<void()> send)
        : View("Gui23.3", "dailyBox") {
        on("Menu23_01", [this, send] { close(), send(); });
        on("springs", [] { playEffect("level_up"); });
        child<Label>("title")->set("第" + std::to_string(n) + "天宝箱");
        showRewards(*child("contents"), contents, std::min(38., 256. / double(contents.size()) - 4));
    }
};

class SignInCycleView : public View {
public:
    SignInCycleView(std::function<void()> onClosed, bool offerFriends)
        : View("Gui23", "dailyScene"), onClosed(std::move(onClosed)), offerFriends(offerFriends) {
        on("XCmenuhomepageSelector23_01", [this] { sign(false); });
        on("XCmenuhomepageSelector23_02", &SignInCycleView::leave);
        on("XCmenuhomepageSelector23_04", &SignInCycleView::leave);
        on("XCmenuhomepageSelector23_10", &SignInCycleView::tapCell);
        on("XCmenuhomepageSelector23_11", [this] {
            if (affordsDiamonds(signInCycle().makeUpPrice())) sign(true);
        });
        fill(dailyCallback, &SignInCycleView::answered);
        watch(GetCooldownMgr());
        repeatEvery(1, &SignInCycleView::blinkNextBox);
    }

    void refresh() override {
        constexpr int64_t LAST_DAYS = 3, MANY_MISSED = 3;
        const SignInCycle cycle = signInCycle();
        const int64_t today = dayNumber(gameTime()), left = SIGN_IN_DAYS - (today - cycle.firstDay),
                      missed = cycle.missedUntil(today);
        const bool isSigned = cycle.isSigned(today);
        for (int n = 1; n <= SIGN_IN_DAYS; ++n) {
            const NodePtr day = cell(n);
            const auto plate = day->child<Plate>("icon");
            if (isBoxSignIn(n)) plate->show("chest.gold", 4), plate->setCount(cycle.doubled() ? "×2" : "");
            else showReward(*plate, PuzzleDailyReward[n].rewards.front());
            plate->opacity = n <= cycle.count() ? .4 : 1;
            day->child("stamp")->visible = n <= cycle.count();
            day->child("next")->visible = n == cycle.count() + 1 && !isSigned;
        }
        child<Label>("notice")->set(cycle.count() == SIGN_IN_DAYS ? "恭喜您，签到达人　下轮签到宝箱奖励X2～"
                                    : left <= LAST_DAYS && missed == 0
                                        ? "签满30天，下轮宝箱X2"
                                        : std::to_string(left) + "天后本轮签到信息会清空，连续5天未签到也会清空");
        child("sign")->visible = !isSigned;
        child("done")->visible = isSigned;
        child("makeUp")->visible = isSigned && missed > 0;
        child("makeUp")->child<Label>("price")->set(inDiamonds(cycle.makeUpPrice()));
        child<Label>("missed")->set(isSigned && missed >= MANY_MISSED ? "当前可补签" + std::to_string(missed) + "次"
                                                                      : "");
        showPreview();
    }

    void close() override {
        if (!firstcanclose) return;
        View::close();
        if (onClosed) onClosed();
    }

    // Shows the greatest reward of the thirty sign-ins for a moment. Then it flies to its day.
    void showcase() {
        constexpr int GREATEST = 28;
        if (signInCycle().mask != 0 || !std::exchange(firstcanclose, false)) return;
        const NodePtr stage = child("showcase");
        showRewards(*stage, signInCycle().payOf(GREATEST), 27);
        double wait = 1;
        child("board")->run(sequence({show(), delay(wait + .4), hide()}));
        for (const NodePtr& plate : stage->children()) {
            plate->run(sequence(
                {delay(wait += .1),
                 together({moveTo(.4, stage->toLocal(cell(GREATEST)->boundsInScene().centre())), scaleTo(.4, .4)}),
                 removeSelf()}));
        }
        after(wait + .4, [this] { firstcanclose = true, preview(GREATEST); });
    }

private:
    NodePtr cell(int n) const { return child("day" + std::to_string(n)); }

    // Starts the showcase of the greatest reward. If a gift's window covers this one, the showcase starts when that
    // window closes.
    void opened() override {
        if (LuaUserDefault.getIntegerForKey(SIGN_IN_TIP, 1) == 0) noteTipFollowed(SIGN_IN_TIP);
        if (std::exchange(win23Data->isShowBefore, true)) return;
        after(.3, [this] {
            if (!isGiftOpen()) showcase();
        });
    }

    void leave() {
        constexpr int64_t MANY_FRIENDS = 10;
        close();
        if (offerFriends && getFriendsNum() > MANY_FRIENDS && getRemainStaminaSendCount().remaining > 0) win05_init();
    }

    void blinkNextBox() {
        int n = signInCycle().count() + (isSignedToday() ? 1 : 2);
        while (n <= SIGN_IN_DAYS && !isBoxSignIn(n)) ++n;
        if (n <= SIGN_IN_DAYS) cell(n)->child("icon")->run(sequence({scaleTo(.5, 1.1), scaleTo(.5, 1)}));
    }

    // ---- The row below the cells shows the rewards of the next sign-in, or for ten seconds those of a cell that was
    // tapped

    void preview(int n) {
        previewed = n;
        cancel(previewEnd);
        previewEnd = after(10, [this] { previewed = 0, showPreview(); });
        showPreview();
    }

    void showPreview() {
        const int count = signInCycle().count(), n = previewed > count ? previewed : std::min(count + 1, SIGN_IN_DAYS);
        child<Label>("when")->set(n <= count        ? "已领取"
                                  : n > count + 1   ? "再签到" + std::to_string(n - count) + "天可领取"
                                  : isSignedToday() ? "早上8点后签到可领取"
                                                    : "今天签到可领取");
        std::vector<Reward> pay = signInCycle().payOf(n);
        std::erase_if(pay, [](const Reward& reward) { return isLimitTimeDiscountWithDataId(reward.id); });
        showRewards(*child("pay"), pay, 25);
    }

    // ---- Signing in for a day

    void tapCell(int n) {
        if (n == signInCycle().count() + 1 && !isSignedToday()) sign(false);
        else if (n > signInCycle().count()) preview(n == previewed ? 0 : n);
    }

    void sign(bool makesUp) {
        SignInCycle cycle = signInCycle();
        const int n = cycle.count() + 1;
        const auto send = makesUp ? sendDailyFixRequest : sendDailyRequest;
        preview(0);
        if (!isBoxSignIn(n)) return send();
        openView<SignInBoxView>(n, cycle.sign(makesUp ? cycle.firstMissedDay() : dayNumber(gameTime()), makesUp), send);
    }

    void answered(int64_t error, const Value& extra) {
        const int n = int(integer(at(extra, 1)));
        if (error != 0 || n < 1 || n > SIGN_IN_DAYS) return showTip("领取失败，请检查网络连接以及设备时间");
        refresh();
        const NodePtr stamp = cell(n)->child("stamp");
        stamp->scale = {3, 3};
        stamp->run(ease(Ease::In, scaleTo(.2, 1)));
        const std::vector<Reward> gains = rewardsIn(field(extra, "rewardTab"));
        for (const Reward& gain : gains)
            if (gain.kind == GOLD) analyticsReward(gain.count, "Daily");
        jumpanimation(cell(n)->boundsInScene().centre(), gains);
        // The limited offer that has started stands in the store from now on. The map will open it once.
        if (const int64_t pack = integer(field(extra, "offer"))) LuaUserDefault.setIntegerForKey("packToOffer", pack);
    }

    const std::function<void()> onClosed;
    const bool offerFriends;
    bool firstcanclose = true;  // true if the window can be closed; false during the showcase
    int previewed = 0;
    TimerId previewEnd = 0;
};

}  // namespace

void win23_init(std::function<void()> onClosed, bool offerFriends) {
    openView<SignInCycleView>(onClosed, offerFriends);
}

void bigrewardani() {
    if (const auto signIn = findView<SignInCycleView>()) signIn->showcase();
}

}  // namespace puzzle
