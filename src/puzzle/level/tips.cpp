// Shows texts above the match-3 board while it plays or waits: banners, praise, warnings, recommendations and hints.
#include "engine/audio.h"
#include "items/package_mgr.h"
#include "puzzle/level/level_screen.h"
#include "puzzle/tutorial/dispatcher.h"
#include "puzzle/view/effects.h"
#include "runtime/text.h"

namespace puzzle {

static constexpr int64_t LAST_WITHOUT_WIN_TIP = 1025;
// The seconds for which lights blink around the board; the bonus time ends before that.
static constexpr double LONGER_THAN_ANY_BONUS = 600;

// Shows a banner, and returns for how many seconds.
double LevelScreen::showBanner(const std::string& words, const std::string& sound, const std::string& timeline) {
    const NodePtr holder = child("banners");
    holder->removeChildren();
    nextTip.reset();
    const auto banner = holder->add(loadLayout("Gui17", "banner"));
    banner->child<Label>("words")->set(words);
    banner->pace = std::min(1., 6 / double(str2tab(words).size()));  // a long text stays longer
    banner->play(timeline);
    const double seconds = banner->seconds(timeline);
    auto goOn = [this] {
        child("banners")->removeChildren();
        if (const auto tip = std::exchange(nextTip, {})) showTipOf(*tip);
    };
    banner->after(seconds, goOn);
    playEffect(sound);
    return seconds / banner->pace;
}

void LevelScreen::playPlayerActionType(AvatarAction action) {
    const auto avatar = child<Layout>("player");
    const bool stays = action == TypePlayerActionStandBy || action == TypePlayerActionActive;
    avatar->play("Timeline" + std::to_string(action), [this, stays] {
        if (!stays) playPlayerActionType(TypePlayerActionStandBy);
    });
}

// Shows praise, a warning that few moves are left, or another tip of the rules. Returns the seconds for which the board
// has to wait, which most tips don't need.
double LevelScreen::showTipOf(const Tip& tip) {
    switch (tip.type) {
        case PVE_TIP_SHOWNICE:
            if (checkIsRookieStep()) break;
            if (tip.extype == 1) playPlayerActionType(TypePlayerStartAction);
            showBanner(tip.extype == 1 ? "妙不可言!" : "漂亮!", tip.extype == 1 ? "ZP_Supergood.mp3" : "ZP_good.mp3",
                       "Timeline2");
            quake(*board, tip.extype == 1 ? 4 : 2);
            break;
        case PVE_TIP_LAST5:
            if (!child("banners")->children().empty()) nextTip = tip;
            else
                showBanner(level.gateStep ? "还剩" + std::to_string(board->shown.stepsLeft()) + "步" : "还剩15秒",
                           "ZP_hint2.mp3");
            break;
        case PVE_TIP_LAST4:
            for (Booster booster : {pItemTypeHammer, pItemTypeFresh}) {
                if (!GetPackageMgr().getTempItemCount(itemOf(booster))) continue;
                boosters->recommend(booster);
                break;
            }
            break;
        case PVE_TIP_ADDSTEP:
            boosters->recommend(pItemTypeAddStep);
            [[fallthrough]];
        case PVE_TIP_WIN:
            if (level.wayPoint > LAST_WITHOUT_WIN_TIP) boosters->recommend(pItemTypePowerMagic);
            break;
        case PVE_TIP_FAIL:
            // The counters of the targets come to rest before the offer of more moves covers them.
            return COLLECTION_SECONDS;
    }
    return 0;
}

// Updates the counter of moves. A move counts when it is made, and added moves when they have flown to the counter. In
// the bonus time each unused move turns a piece into a special piece, and leaves the counter when that has happened.
void LevelScreen::countMoves(const Beat& beat) {
    const int before = board->shown.stepsLeft(), left = beat.after.stepsLeft();
    if (std::holds_alternative<StepsAwarded>(beat.event)) {
        for (int steps = before - 1; steps >= left; --steps)
            board->after(awardLanding(before - steps), [this, steps] { topBar->setlastGameStep(steps, false); });
    } else if (left != before) {
        board->after(left > before ? EXTRA_SECONDS : 0, [this, left] { topBar->setlastGameStep(left); });
    }
}

// Adds time to the clock when the booster's picture has reached it. It never takes time away.
void LevelScreen::giveTime(Booster booster) {
    static constexpr double PROP_SECONDS = 10, BOUGHT_SECONDS = 15;
    if (booster != pPropTime && booster != pItemTypeFunnel && booster != pItemTypeAddStep) return;
    board->after(EXTRA_SECONDS, [this, booster] {
        setClock(booster == pPropTime ? secondsLeft + PROP_SECONDS : std::max(secondsLeft, BOUGHT_SECONDS));
    });
}

// Returns the points that the score bar shows later than the others, because pieces have to fly or fall first.
static int pointsThatLand(const Event& event) {
    if (const auto* award = std::get_if<StepsAwarded>(&event)) return STEP_SCORE * int(award->cells.size());
    const auto* wave = std::get_if<Wave>(&event);
    return wave ? TOY_SCORE * int(std::ranges::count_if(wave->downAction, &Drop::istoy)) : 0;
}

double LevelScreen::showAround(const Beat& beat) {
    topBar->expect(beat.after, pointsThatLand(beat.event));
    if (level.gateStep) countMoves(beat);
    else if (const auto* used = std::get_if<BoosterUsed>(&beat.event)) giveTime(used->booster);
    if (std::holds_alternative<StormStruck>(beat.event)) playPlayerActionType(TypePlayerActionMagic);
    if (const auto* tip = std::get_if<Tip>(&beat.event)) return showTipOf(*tip);
    if (const auto* hook = std::get_if<Hook>(&beat.event)) RookieGuider2(*hook);
    if (std::holds_alternative<RewardCoinsCome>(beat.event)) return showBanner("金币来啦!", "ZP_Supergood.mp3");
    if (std::holds_alternative<Passed>(beat.event)) {
        RookieGuider2(Moment::Passed);
        bonusTime = true;
        boosters->arm({});
        playPlayerActionType(TypePlayerStartWin);
        board->pveAroundEffect(LONGER_THAN_ANY_BONUS);
        after(.2, [] { playEffect("ZP_beam.mp3"); });
        after(COLLECTION_SECONDS, [this] { topBar->settle(); });
        return showBanner("奖励时间", "ZP_bigtime.mp3") + .2;
    }
    if (const auto* shuffle = std::get_if<Reshuffled>(&beat.event)) {
        showBanner(shuffle->byBooster ? "刷新" : "无棋可走，重新排列", "ZP_hint2.mp3");
        paused = true;  // a reshuffle costs the player no time
        board->after(RESHUFFLE_SECONDS, [this] { resumeClock(); });
    }
    return 0;
}

// Shows hints to a player who doesn't move: all possible swaps in turn. Between two hints the level's targets and some
// pieces wiggle.
void LevelScreen::waitForPlayer(double seconds) {
    constexpr double TARGETS_STIR = 2, HINT = 3, PIECES_STIR = 4.8, ROUND = 6.2, BLINK = .7;
    const double before = std::exchange(idleSeconds, idleSeconds + seconds);
    auto reached = [&](double moment) { return before < moment && idleSeconds >= moment; };
    if (reached(TARGETS_STIR) || reached(PIECES_STIR)) topBar->pveTopBarStandByAnimation();
    if (reached(PIECES_STIR)) board->stir();
    if (const int turn = int(idleSeconds / BLINK); turn > int(before / BLINK)) board->blink(turn);
    if (reached(ROUND)) idleSeconds = 0;
    if (!reached(HINT)) return;
    board->showTurboBETips();
    const std::vector<Hint> hints = FindOne(combat);
    if (hints.empty()) return;
    const Hint& hint = hints[hintsShown++ % hints.size()];
    board->hint(hint.cells, {hint.a, hint.b});
}

}  // namespace puzzle
