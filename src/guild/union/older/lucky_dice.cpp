#include "guild/union/older/lucky_dice.h"

#include "dialogs/purchases.h"
#include "dialogs/reward.h"
#include "dialogs/top_bar.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "guild/union/union_window.h"
#include "modes/challenges/list_parts.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "ui/modal.h"
#include "ui/toast.h"

namespace {

class LuckyDiceView : public UnionWindow {
public:
    LuckyDiceView() : UnionWindow(UnionLook::Older, "QVGui47.23") {
        on("rollDice", &LuckyDiceView::roll);
        on("rollAgain", &LuckyDiceView::rollAgain);
        on("collectDice", [] { UnionLuckyDraw(DICE_COLLECT); });
        fill(UnionLuckyCallBack, &LuckyDiceView::answered);
        takeIn(GetUnionInfoCallBack);
        runTopBar(*this);
    }

    // While the dice tumble, their new faces stay hidden.
    void refresh() override {
        if (tumbling) return;
        const CooldownRecord* dice = GetCooldownMgr().GetCoolDownInfoByID(COOL_UNION_LUCKY);
        const DiceFaces faces = dice ? dice->Flag : DiceFaces{};
        const bool rolled = std::ranges::count(faces, 0) == 0;
        for (size_t n = 0; n < faces.size(); ++n) {
            child<Sprite>("die" + std::to_string(n + 1))->show(facePicture(faces[n]));
            child("glow" + std::to_string(n + 1))->visible = faces[n] == WINNING_FACE;
        }
        fillPrizes(*this, diceRewards(faces));
        child<Label>("tier")->set(std::to_string(winningDice(faces)) + "个武将的奖励");
        const UnionMember* best = holder.bestRoller();
        child<Label>("best")->set(!best ? ""
                                        : "手气最佳:" + best->name + " " + std::to_string(best->bestRoll) + "个武将" +
                                              std::to_string(best->bestRolledAt.size()) + "次");
        child<Label>("draws")->set("今日剩余次数:" + std::to_string(drawsLeft()) + "/" + std::to_string(DRAWS_A_DAY));
        child("bestPlate")->visible = best;
        child("roll")->visible = !rolled;
        child("again")->visible = rolled;
        child<Button>("roll")->enabled = true;
        child<Button>("again")->enabled = winningDice(faces) < int64_t(faces.size());
        child<Button>("collect")->enabled = rolled;
        child("again")->child<Label>("price")->set(
            freeRolls() > 0 ? "免费" + std::to_string(freeRolls()) + "次"
                            : "[pic:SMCommon03_01.png] " + std::to_string(UnionLuckyCostTab[1 - freeRolls()]));
    }

private:
    static std::string facePicture(int64_t face) {
        return face == WINNING_FACE ? "union.die.general"
                                    : "QVUI53_" + std::to_string(13 + std::clamp<int64_t>(face, 1, 6)) + ".png";
    }
    static int64_t count(size_t flag, int64_t atFirst) {
        const CooldownRecord* counts = GetCooldownMgr().GetCoolDownInfoByID(COOL_UNION_LUCKY_COUNT);
        return counts ? counts->Flag[flag] : atFirst;
    }
    static int64_t drawsLeft() { return count(DICE_DRAWS_LEFT, DRAWS_A_DAY); }
    // Returns how many free rolls of the dice the player has left today. Below 0, the number counts the paid rolls.
    static int64_t freeRolls() { return count(DICE_FREE_ROLLS, FREE_ROLLS_A_DAY); }

    void roll() {
        if (drawsLeft() <= 0) return showTip("今日次数已用完!");
        UnionLuckyDraw(DICE_ROLL);
    }

    void rollAgain() {
        const int64_t paidRoll = 1 - freeRolls();
        if (paidRoll > MOST_PAID_ROLLS) return showTip("每次抽奖最多改摇30次");
        if (paidRoll < 1 || checkGold(UnionLuckyCostTab[paidRoll])) UnionLuckyDraw(DICE_AGAIN);
    }

    void answered(const Value& answer) {
        if (integer(field(answer, "mode")) == DICE_COLLECT) {
            refresh();
            ShowRewardTip(field(answer, "rewardTab"));
            // Asks for the members again, because this player's roll may now be the best.
            return GetUnionInfo(0, 1, UNION_PAGE);
        }
        double seconds = 0;
        for (int die = 1, changed = 0; die <= 6; ++die)
            if (const Value& change = at(field(answer, "changeTab"), die); !change.is_null())
                seconds = tumble(die, integer(at(change, 2)), 1 + 0.5 * ++changed);
        for (const char* button : {"roll", "again", "collect"}) child<Button>(button)->enabled = false;
        tumbling = true;
        coverFor(*this, seconds, [this] {
            tumbling = false;
            refresh();
            director().screenChanged();  // the next roll may cost diamonds, while this one was free
        });
    }

    // Rolls a die: it jumps and spins for `spinning` seconds, and then shows its face. Returns the seconds until it
    // lies still.
    double tumble(int n, int64_t face, double spinning) {
        constexpr double ROLLING_OUT = 2, FACES_A_SECOND = 9;
        auto die = child<Sprite>("die" + std::to_string(n));
        child("glow" + std::to_string(n))->visible = false;
        auto spin = during(spinning, [n, spinning](Node& node, double part) {
            static_cast<Sprite&>(node).show(facePicture((int(part * spinning * FACES_A_SECOND) * 5 + n) % 6 + 1));
            node.rotation = part * spinning * 720;
        });
        auto rollOut = during(ROLLING_OUT, [face](Node& node, double part) {
            const int facesToCome = part < .2 ? 2 : part < .45 ? 1 : 0;
            static_cast<Sprite&>(node).show(facePicture((face + 5 - facesToCome) % 6 + 1));
            node.rotation = 360 * easePart(Ease::Out, std::min(part * 1.6, 1.));
        });
        die->run(sequence({together({spin, jumpBy(spinning, {}, 22, int(spinning * 2))}),
                           call([] { playEffect("click"); }), rollOut}));
        return spinning + ROLLING_OUT;
    }

    bool tumbling = false;
};

}  // namespace

void showLuckyDice() { openView<LuckyDiceView>(); }
