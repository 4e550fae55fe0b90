// Checks the signs that tell players where they can do something: red points on buttons, and the buttons 前往 (go
// there) and 使用 (use). At each step of the guide for new players, a player follows all of them, also those that
// appear on the next screens, and all ways to get a thing. The game may never answer that the player can't go on.
#include "dialogs/get_way.h"
#include "engine/layout.h"
#include "heroes/hero_detail.h"
#include "quests/guide/guide_state.h"
#include "runtime/repository.h"
#include "tests/app/button_walk.h"

namespace {

class Pointers : public ButtonWalk {
protected:
    Pointers() { NoRookie = true; }
    ~Pointers() override { NoRookie = false; }

    // True for a button with a red point on it or at its edge, and for one that says where it leads.
    bool isMeant(const Button& button) override {
        const std::string words = button.text();
        if (words == "使用" && topWindow() == "SMGui13.02") return false;  // the player first chooses how many to use
        if (words.starts_with("前往") || words == "使用") return !words.starts_with("前往充值");
        constexpr double EDGE = 3;
        Rect around = button.boundsInScene();
        around = {around.x - EDGE, around.y - EDGE, around.w + 2 * EDGE, around.h + 2 * EDGE};
        const Node* place = &button;  // the window that the button belongs to; red points behind the window don't count
        while (place->parent() && !dynamic_cast<const View*>(place)) place = place->parent();
        bool lit = false;
        if (around.w < 200)
            visit(*place, [&](const Node& node) {
                auto* panel = dynamic_cast<const Panel*>(&node);
                lit |= panel && panel->style == "point" && around.contains(node.boundsInScene().centre());
            });
        return lit;
    }

    static std::string toast() {
        std::string words;
        visit(*director().scene(), [&](const Node& node) {
            auto* layout = dynamic_cast<const Layout*>(&node);
            if (layout && layout->file == "QVTips01") words += wordsOn(node);
        });
        return words;
    }

    template <class Call>
    static void visit(const Node& node, const Call& call) {
        if (!node.visible) return;
        call(node);
        for (auto& child : node.children()) visit(*child, call);
    }

    void press(const std::shared_ptr<Button>& button) override {
        until([] { return toast().empty(); }, 5);  // while a toast is shown, others are dropped
        const std::string which = topWindow() + ": " + button->handler + " " + button->name + " " + button->text();
        driver.touch(button->boundsInScene().centre());
        settle();
        ++followed;
        const std::string told = toast();
        const bool tellsSuccess = told.find("成功") != told.npos || told.find("获得") != told.npos;
        EXPECT_TRUE(told.empty() || tellsSuccess) << which << " is answered " << told;
    }

    // Returns to the shop tab of the main screen, so that each walk through the buttons begins at the same place.
    bool toMainScreen() { return goHome() && openMainTab(TAB_SHOP); }

    void followAll() {
        follow([this] { return toMainScreen(); });
        follow([this] {
            if (!toMainScreen() || !openMainTab(TAB_HEROES)) return false;
            showHeroTab(HEROES_MARCHING);
            openHeroDetail(0);
            SMGui0303_02();
            return settle(), true;
        });
    }

    void follow(const std::function<bool()>& reach) {
        constexpr int DEPTH = 3;
        if (reach()) explore(reach, DEPTH);
    }

    // Gives the player enough of everything to light all red points that can be lit.
    void giveAll() {
        fillPurses();
        give("mBasicInfo", "Cup", 90000);
        for (int64_t goods : Repository.Goods.ids())
            game.server->give(game.server->lastPlayer(), "mPackageMgr", "Count", 500, goods);
        pass(.3);
    }

    // Puts the player at a step of the guide. `stage` is the next stage that they have to win.
    void stand(int64_t step, int64_t stage) {
        for (const char* key : {"HistoryMaxMap", "MaxMap"}) give("mBasicInfo", key, 100000 + stage);
        give("mBasicInfo", "ReviveCount", int64_t(step > STEP_CITY_RETURN));
        give("mBasicInfo", "RookieStep", step);
        giveAll();
    }

    int followed = 0;
};

// Steps of the guide for new players at which they have a task to do. Each has the number of a stage that lies beyond
// the one that the task asks for.
constexpr std::pair<GuideStep, int> STEPS[]{
    {STEP_HERO_LEVEL, 6},  {STEP_IDLE_OPEN, 6},    {STEP_RECRUIT, 6},      {STEP_STAR_UP, 6},
    {STEP_GUARD_BOSS, 31}, {STEP_SKILL_LEVEL, 31}, {STEP_CITY_RETURN, 51}, {STEP_MEDAL_LEVEL, 51},
    {STEP_ARENA, 51},      {STEP_SOUL_LEVEL, 71},  {STEP_TRIAL_DRAW, 71},  {STEP_MINE, 91},
    {STEP_EQUIP, 101},     {STEP_STRENGTHEN, 151}, {STEP_TOWER_ARMY, 301}, {STEP_GUIDE_OVER, 401}};

// Follows each red point and each button that leads somewhere only at the first step of the guide that shows it.
TEST_F(Pointers, LeadOnAtEachStepOfTheGuide) {
    enterGame();
    for (auto [step, stage] : STEPS) {
        SCOPED_TRACE(step);
        stand(step, stage);
        followAll();
    }
    EXPECT_GT(followed, 10);
}

// The player has won 400 stages, but has never taken the guide's rewards.
TEST_F(Pointers, LeadOnForAPlayerWhoIgnoresTheGuide) {
    enterGame();
    for (auto [step, stage] : STEPS) {
        SCOPED_TRACE(step);
        stand(step, 401);
        followAll();
    }
    EXPECT_GT(followed, 10);
}

struct InTheTown : Pointers, testing::WithParamInterface<bool> {};

TEST_P(InTheTown, PointersLeadOn) {
    enterGame();
    const bool pupil = GetParam();
    if (pupil) give("mBasicInfo", "RookieStep", 0), give("mBasicInfo", "RookieStepNew", 9991150);
    giveAll();
    const auto toTown = [this] {
        if (!goHome()) return false;
        open("gui01_init");
        pass(1.5);
        return goHome();
    };
    for (int64_t frontier : {1004, 1010, 1017, 1022, 1034}) {
        SCOPED_TRACE(frontier);
        give("mMapMgr", "honorPve", 3, frontier - 1);
        if (pupil) give("mBasicInfo", "RoleLV", 5 + (frontier - 1000) / 4);
        follow(toTown);
        for (int64_t goods : Repository.Produce.ids()) {
            const auto showWays = [=, this] { return ShowGetWay(goods), pass(.1), true; };
            follow([&] { return (mGuiMgr.CheckGuiExist("GetWayTip") || toTown()) && showWays(); });
        }
    }
    EXPECT_GT(followed, 10);
}
INSTANTIATE_TEST_SUITE_P(MainPlayerAndPupil, InTheTown, testing::Bool());

}  // namespace
