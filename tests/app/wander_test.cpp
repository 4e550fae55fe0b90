// Checks that no screen is a trap. From each screen a player taps about at random, loses the connection on the way, and
// must still find home without an error. In the town, the player also comes back to screens that lay below others.
#include "engine/fault.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "home/town/town.h"
#include "home/town/town_screen.h"
#include "server/server.h"
#include "tests/app/button_walk.h"

namespace {

// The names of the screens are known only once a game runs, so there can't be a test for each screen. Instead each test
// takes a part of the screens.
constexpr int SHARES = 32;
class Wanderer : public VeteranTest, public testing::WithParamInterface<int> {};

TEST_P(Wanderer, FindsHomeFromEveryScreen) {
    std::vector<std::string> names = openerNames();
    // Two of the names open no screen: "followHint" makes a move in a match-3 level, and "badScreen" belongs to the
    // tests of tours.
    for (const char* other : {"followHint", "badScreen"}) std::erase(names, other);
    for (size_t i = size_t(GetParam()); i < names.size(); i += SHARES) {
        const std::string& name = names[i];
        SCOPED_TRACE(name);
        if (openerBelongsTo(name, "puzzle")) enterPuzzle();
        else if (!openerBelongsTo(name, "login")) enterAsVeteran();
        else game.reopenAs(false), until("开始游戏");
        takeFaults();
        // The random taps depend on the screen's name, so that a new screen doesn't change those on others.
        const unsigned seed = std::accumulate(name.begin(), name.end(), unsigned(GTEST_FLAG_GET(random_seed)));
        const Ref<Node> scene = director().scene();
        for (unsigned leg = 0; leg < 20 && !exitWanted; ++leg) {
            // The tested screen is opened again whenever the random taps have closed it.
            if (leg == 0 || (director().scene() == scene.lock() && isHome())) open(name);
            if (leg == 10) game.server->dropConnections();
            driver.wander(10, seed + leg);
        }
        EXPECT_TRUE(driver.findWayTo(HOME_BUTTONS)) << screen();
        EXPECT_EQ(takeFaults(), std::vector<std::string>{});
        for (auto& error : game.takeErrors()) ADD_FAILURE() << error;
    }
}
INSTANTIATE_TEST_SUITE_P(Openers, Wanderer, testing::Range(0, SHARES));

// ---- Screens of the town above each other

// Several of the town's screens share what the player has selected, such as a hero. So the player opens another screen
// above the tested one, taps about there, and comes back. The tested screen must then be up to date, and its buttons
// must act on what it shows.
class Returner : public ButtonWalk, public testing::WithParamInterface<int> {
protected:
    // The tested screen shows the hero COPY, whom the advancement of the hero ADVANCING can use up.
    static constexpr int64_t ADVANCING = 1003, OTHER = 1004, COPY = 1010;

    void enterTown() {
        gui01_init();
        pass(.5);
        give("mBasicInfo", "Stamina", 60);
        give("mCardMgr", "DataID", GetCardMgr().getUnit(ADVANCING)->DataID, COPY);
        give("mCardMgr", "Level", 40, COPY);
        give("mCardMgr", "isWork", 1, COPY);
        give("mCardMgr", "Advanced", 2, ADVANCING);
    }

    // Opens a screen. Those of heroes take the hero as their first or second argument.
    void openFor(int64_t hero, const std::string& name) {
        openerBelongsTo(name, "modes") ? open(name) : open(name, hero, hero);
    }

    void useUpCopy() {
        constexpr int WITH_COPIES = 2;
        GetCardMgr().HandleAdvance(ADVANCING, WITH_COPIES);
        EXPECT_TRUE(until([] { return !GetCardMgr().getUnit(COPY); }, 1)) << screen();
    }

    // The player only presses buttons that fight, take something or pay for an improvement.
    bool isMeant(const Button& button) override {
        return std::set<std::string>{"button.red", "button.jade", "button.gold"}.contains(button.style);
    }

    static NodePtr topNode() { return mGuiMgr.windows.empty() ? nullptr : mGuiMgr.windows.back().node.lock(); }

    // Returns the words on a window, without the strip that names all heroes.
    static std::string wordsBesideStrip(const Node& window) {
        const NodePtr strip = window.find("heroes");
        if (strip) strip->visible = false;
        const std::string words = wordsOn(window);
        if (strip) strip->visible = true;
        return words;
    }

    // If the button makes a single hero stronger, the screen must have named that hero. If it takes stamina, a fight or
    // a window with rewards must follow.
    void press(const std::shared_ptr<Button>& button) override {
        const NodePtr window = topNode();
        const std::string which = topWindow() + ": " + button->handler,
                          words = wordsBesideStrip(window ? *window : *director().scene());
        const std::map<int64_t, int64_t> before = strengths();
        const int64_t stamina = GetBasicInfo().getStamina().stamina;
        driver.touch(button->boundsInScene().centre());
        settle();
        const std::map<int64_t, int64_t> after = strengths();
        std::vector<std::string> raised;
        for (auto& [hero, strength] : after)
            if (before.contains(hero) && strength != before.at(hero))
                raised.push_back(Repository.Card[GetCardMgr().getUnit(hero)->DataID]->Name);
        // A new hero also makes those stronger whose fate names them.
        if (raised.size() == 1 && after.size() == before.size())
            EXPECT_NE(words.find(raised[0]), std::string::npos) << which << " raises " << raised[0] << " on" << words;
        if (GetBasicInfo().getStamina().stamina < stamina)
            EXPECT_NE(topNode(), window) << which << " takes stamina, and nothing follows";
    }

    static std::map<int64_t, int64_t> strengths() {
        std::map<int64_t, int64_t> all;
        for (auto& [uuid, hero] : GetCardMgr().units) all[uuid] = GetCardMgr().GetCardFightStrenth(uuid);
        return all;
    }
};

TEST_P(Returner, FindsTheTownsScreensUpToDate) {
    constexpr int ROUNDS = 6;
    std::vector<std::string> names;
    for (const std::string& name : openerNames())
        for (const char* folder : {"heroes/older", "items/older", "modes/campaign"})
            if (openerBelongsTo(name, folder)) names.push_back(name);
    enterAsVeteran();
    for (int64_t goods : Repository.Goods.ids())
        game.server->give(game.server->lastPlayer(), "mPackageMgr", "Count", 500, goods);
    takeFaults();
    for (size_t i = size_t(GetParam()); i < names.size(); i += SHARES) {
        std::mt19937 chance(unsigned(GTEST_FLAG_GET(random_seed)) + unsigned(i));
        for (int round = 0; round < ROUNDS; ++round) {
            const bool first = round == 0, last = round == ROUNDS - 1;
            // Two screens of the same kind share the most.
            const std::string& above = first ? names[i] : names[chance() % names.size()];
            SCOPED_TRACE(above + " above " + names[i]);
            enterTown();
            openFor(COPY, names[i]);
            // The tested screen may also be one that a button leads to, such as a line-up.
            if (const auto all = buttons(); first && !all.empty()) press(all[0]);
            const std::string tested = topWindow();
            openFor(OTHER, above);
            driver.wander(int(chance() % 3), unsigned(chance()));
            if (last) useUpCopy();
            for (int tries = 0; tries < 5 && topWindow() != tested; ++tries) driver.back(), pass(.3);
            for (const auto& button : buttons())
                if (topWindow() == tested && button->onScreen()) press(button);
            pass(2);  // a screen that is out of date raises an error within two seconds
            EXPECT_EQ(takeFaults(), std::vector<std::string>{});
            for (auto& error : game.takeErrors()) ADD_FAILURE() << error;
            ASSERT_TRUE(goHome()) << screen();
        }
    }
}
INSTANTIATE_TEST_SUITE_P(Openers, Returner, testing::Range(0, SHARES));

}  // namespace
