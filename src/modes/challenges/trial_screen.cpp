#include "modes/challenges/trial_screen.h"

#include "battle/fight_setups.h"
#include "battle/rules/world.h"
#include "battle/view/challenge_host.h"
#include "dialogs/rules.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "modes/challenges/attempts.h"
#include "modes/challenges/instance_mgr.h"
#include "modes/challenges/list_parts.h"
#include "modes/challenges/trial_rules.h"
#include "profile/cooldown.h"
#include "quests/guide/guide_run.h"
#include "quests/guide/guide_state.h"
#include "runtime/text.h"
#include "ui/confirm.h"
#include "ui/modal.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

constexpr int LADDER_STEPS = int(TRIAL_MULTIPLES.size());
constexpr double DIE_ROLLS = 4. / 3, DRAW_PATIENCE = 3;

Declared<bool> drawsTen;  // whether ten multipliers are drawn at once; kept when the screen closes

// clang-format off
// Messages after one draw and after ten draws of a reward multiplier, by the multiplier's step. The first row is used
// if the new multiplier isn't better than the current one.
constexpr const char* DRAW_WORDS[LADDER_STEPS][2] = {
    {"奖励倍数不高于当前倍数，不会被替换！",  "十连抽最高奖励不高于当前奖励，不被替换！"},
    {"恭喜您获得1.2倍奖励，运气不错！",       "十连抽最高获得1.2倍奖励，运气不错！"},
    {"恭喜您获得1.5倍奖励，运气不错！",       "十连抽最高获得1.5倍奖励，运气不错！"},
    {"恭喜您获得3倍奖励，可喜可贺！",         "十连抽最高获得3倍奖励，可喜可贺！"},
    {"恭喜您获得5倍奖励，让人羡慕不已！！",   "十连抽最高获得5倍奖励，让人羡慕不已！"},
    {"恭喜您获得7倍奖励，真是鸿运当头！",     "十连抽最高获得7倍奖励，真是鸿运当头！"},
};
// clang-format on

void beginTrial(int64_t error, const Value& answer) {
    if (trialRefused(error)) return;
    CombatData data = trialCombatData(int(integer(field(answer, "instanceID"))));
    data.dropTable = field(answer, "dropTable");
    data.isInCombatBuff = flag(field(answer, "isInCombatBuff"));
    BattleInfoLayer_init(0, MissionType_Instance, data, CombatTypeInstance);
}

class TrialView : public View {
public:
    explicit TrialView(int family) : View("SMGui05.05"), family(family) {
        constexpr int TRIAL_RULES = 4;
        on("SMGui0505_01", &View::close);
        on("SMGui0505_02", [] { ShowRuleTip(TRIAL_RULES); });
        on("SMGui0505_03", &TrialView::switchDraws);
        on("SMGui0505_04", &TrialView::buyDraws);
        on("SMGui0506_01", &TrialView::challenge);
        fill(handleFBRefreshCallback, &TrialView::SMGui05HandleFBRefreshCallback);
        fill(FBRefreshAfterReadyGo, beginTrial);
        watch(GetCooldownMgr(), &TrialView::follow);
        child<Label>("title")->set(trialFamilyName(family));
        showStep();
    }

    void refresh() override {
        child<Label>("tries")->set("可挑战次数:" + trialTriesText(family));
        for (int step = 1; step <= LADDER_STEPS; ++step)
            child<Button>("step" + std::to_string(step))->selected = step == stepReached();
        child("free")->visible = GetFBRefreshCountByFBNumber(family) == 0;
        child<Button>("ten")->selected = *drawsTen;
        child<Button>("draw")->enabled = stepReached() < LADDER_STEPS;
        child("draw")->child<Label>("price")->set("[pic:SMCommon03_03.png] " + std::to_string(price()));
        showRows("levels", size_t(trialLevels(family)), &TrialView::fillLevel);
    }

    void buyDraws() {
        if (shield) return;
        if (!GetBasicInfo().hasMoney(price())) return showTip("金币不足");
        // The levels are won in order. So if the last one can't be tried any more today, no other can.
        if (price() == 0 || GetInstanceMgr().canTry(trialId(family, trialLevels(family)))) return drawMultiple();
        showEnterTip("今日挑战次数已用完，倍数仅今日有效。\n仍要刷新吗？", {}, whileOpen(&TrialView::drawMultiple));
    }

    void drawMultiple() {
        child<Button>("draw")->enabled = false;
        shield = showModulLayer(shared_from_this());
        patience = after(DRAW_PATIENCE, [this] { endDraw(); });
        GetInstanceMgr().FBRefresh(family, draws());
    }

    void challenge(int level) { GetInstanceMgr().FBReadyGo(trialId(family, level)); }

    // Scrolls to the first level that the player hasn't won. The levels before and after it can be seen as well.
    void scrollToNextLevel() {
        constexpr int ABOVE_IT = 3;
        int next = 1;
        while (next < trialLevels(family) && GetInstanceMgr().hasWon(trialId(family, next))) ++next;
        child<TableView>("levels")->scrollToRow(std::max(next - ABOVE_IT, 1));
    }

private:
    int draws() const { return *drawsTen ? 10 : 1; }
    int64_t price() const { return trialDrawsPrice(draws(), GetFBRefreshCountByFBNumber(family)); }
    int stepReached() const { return trialMultipleStep(double(valueOfEvent(COOL_FB1_REWARD_LV + family - 1)) / 100); }
    Vec2 topOf(int step) const {
        const auto stone = child("step" + std::to_string(step));
        return stone->position + Vec2{0, stone->size.h};
    }

    void showStep() {
        die->show(getDicePic(stepReached()));
        child("banner")->position = topOf(stepReached());
    }

    // Updates the multiplier, which ends with the day. It isn't changed while the die is rolling.
    void follow() {
        if (!shield) showStep(), refresh();
    }

    void switchDraws() {
        *drawsTen = !*drawsTen;
        refresh();
    }

    void fillLevel(Node& row, int level) {
        const int64_t id = trialId(family, level);
        const auto data = Repository.Instance[id];
        const bool open = GetInstanceMgr().isUnlocked(id), won = GetInstanceMgr().hasWon(id);
        row.child<Panel>("ground")->style = getFBLvBgPic(open ? level : 0);
        row.child<Sprite>("sign")->show(getFBLvPic(open ? level : 0));
        row.child<Sprite>("level")->show(getFBLvLabelPic(level));
        row.child("locked")->visible = !open;
        row.child("info")->visible = open;
        row.child<Label>("strength")->set("推荐战力:" + getCommaNumberString(data->Fighting));
        fillPrizes(row, prizesOfDrops({data->DropID.begin(), data->DropID.end()}));
        auto button = row.child<Button>("fight");
        button->tag = level;
        button->style = won ? "button.blue" : "button.red";
        button->setText(won ? "再战" : "挑战");
    }

    // ---- The die shows several faces and stops at the best draw. The list of multipliers is updated after that

    void SMGui05HandleFBRefreshCallback(int64_t error, const Value& answer) {
        constexpr int FACES_SHOWN = 14;
        cancel(patience);
        if (refused(error, {{NO_MONEY_TO_DRAW, "金币不足"}}, "错误代码：")) return endDraw();
        const double best = number(field(answer, "maxMultiple"));
        const int face = trialMultipleStep(best);
        const bool better = best > number(at(field(answer, "lastMultiple"), 1));
        const char* words = DRAW_WORDS[better ? face - 1 : 0][integer(field(answer, "tag")) == 10];
        child<Label>("result")->set("");
        play("Timeline2");
        die->run(during(seconds("Timeline2"), [this, face](Node&, double part) {
            const int toCome = int((1 - part) * (1 - part) * FACES_SHOWN);
            die->show(getDicePic((face - 1 + toCome) % LADDER_STEPS + 1));
        }));
        after(DIE_ROLLS, [=, this] { landed(better, words); });
    }

    void landed(bool better, const char* words) {
        child<Label>("result")->set(words);
        if (better) playEffect("level_up");
        endDraw();
        if (GetBasicInfo().unit.RookieStep == STEP_TRIAL_FIGHT) startRookieStep(STEP_TRIAL_FIGHT);
    }

    void endDraw() {
        if (shield) std::exchange(shield, nullptr)->remove();
        child("banner")->run(ease(Ease::BackOut, moveTo(.4, topOf(stepReached()))));
        refresh();
    }

    const int family;
    const std::shared_ptr<Sprite> die = child<Sprite>("die");
    NodePtr shield;  // blocks touches while the die is rolling
    TimerId patience = 0;
};

}  // namespace

void showSLView(int family) {
    if (!findView<TrialView>()) openView<TrialView>(family)->scrollToNextLevel();
}

std::string trialTriesText(int family) {
    const int64_t base = trialId(family, 1);
    return std::to_string(GetInstanceMgr().triesLeft(base)) + "/" + std::to_string(trialTriesADay(base));
}

std::shared_ptr<Button> getInstanceRefreshMenuPoint() { return findButton(findView<TrialView>(), "draw"); }
std::shared_ptr<Button> getInstanceFightMenuPoint() {
    auto view = findView<TrialView>();
    return findButton(view ? view->child<TableView>("levels")->shown(1) : nullptr, "fight");
}
