// Every price is true. On each screen a rich player taps all buttons, also those of the windows and questions that
// follow, and compares what has left his purses with what the button or the words around it said; and what is shown as
// a reward with what has come.
#include "battle/rules/world.h"
#include "engine/widgets.h"
#include "guild/union/union_requests.h"
#include "host/desktop.h"
#include "items/package_mgr.h"
#include "net/network_wait.h"
#include "runtime/repository.h"
#include "shop/chests.h"
#include "tests/app/veteran.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/two_button_tip.h"
#include "ui/window_stack.h"

namespace {

// Openers are known only once a game runs, so each test takes its share of them.
constexpr int PARTS = 8;

// By their handlers.
const std::map<std::string, const char*> NOT_TAPPED{
    {"SMGui35_04", "leaves the game"},
    {"QVMenu35_13", "leaves the game"},
    {"XCmenuhomepageSelector27_05",
     "begins a match-3 level with the boosters that are ticked, for the sum of their prices"},
    {"QVMenu23_07", "begins a fight of the endless tower, which has named its price before the line-up"},
    {"QVMenu0701_01", "recruits a hero who says only that his fragments suffice"},
};

// ---- What a text says

struct Sum {
    double least, most;  // 2.1万 stands for whatever begins so
};

std::vector<Sum> sumsIn(const std::string& words) {
    std::vector<Sum> sums;
    for (size_t at = 0; at < words.size(); ++at) {
        if (!std::isdigit(static_cast<unsigned char>(words[at]))) continue;
        std::string digits;
        double step = 1;  // of the last digit
        for (bool fraction = false; at < words.size(); ++at) {
            if (words[at] == '.' && !fraction) fraction = true;
            else if (!std::isdigit(static_cast<unsigned char>(words[at]))) break;
            else if (fraction) step /= 10;
            digits += words[at];
        }
        const double unit = words.compare(at, 3, "万") == 0 ? 1e4 : words.compare(at, 3, "亿") == 0 ? 1e8 : 1;
        const double sum = std::stod(digits) * unit;
        sums.push_back({sum, unit == 1 ? sum : sum + step * unit - 1});
    }
    return sums;
}

std::string wordsOn(const Node& node) {
    if (!node.visible || node.opacity < .02) return "";
    std::string all = node.words() + " ";
    for (auto& child : node.children()) all += wordsOn(*child);
    return all;
}

// The words of the button, else those of the smallest part of the screen around it that names any sum.
std::string priceTag(const Button& button) {
    std::string words;
    for (const Node* part = &button; part; part = part->parent())
        if (words = wordsOn(*part); !sumsIn(words).empty()) break;
    return words;
}

bool says(const std::string& words, int64_t sum) {
    return std::ranges::any_of(sumsIn(words),
                               [&](Sum said) { return double(sum) >= said.least && double(sum) <= said.most; });
}

// ---- What the player has, by its name

using Holdings = std::map<std::string, int64_t>;

Holdings purses() {
    const BasicRecord& player = GetBasicInfo().unit;
    return {{"金币", player.Money},     {"钻石", player.Gold},        {"勋章", player.Cup},
            {"荣誉币", player.PVPCoin}, {"远征币", player.MarchCoin}, {"军团币", player.unionPoint},
            {"积分", player.LuckyScore}};
}
Holdings goods() {
    Holdings held;
    for (auto& [id, one] : GetPackageMgr().units)
        if (auto look = lookOf(id)) held[look->name] += one.Count;
    return held;
}
int64_t countOf(const Holdings& held, const std::string& name) {
    const auto found = held.find(name);
    return found == held.end() ? 0 : found->second;
}
std::string taken(const Holdings& before, const Holdings& after) {
    std::string all;
    for (auto& [name, had] : before)
        if (const int64_t less = had - countOf(after, name); less > 0) all += std::to_string(less) + name + " ";
    return all;
}

// ---- The walk

class Buttons : public VeteranTest, public testing::WithParamInterface<int> {
protected:
    void makeRich() {
        fillPurses();
        for (const char* purse : {"Cup", "PVPCoin", "MarchCoin", "unionPoint", "LuckyScore"})
            give("mBasicInfo", purse, 90000);
        // Keys and scrolls would open the chests for nothing.
        const std::set<int64_t> passes{SHOP_CHESTS[0].key, SHOP_CHESTS[0].scroll, SHOP_CHESTS[1].key,
                                       SHOP_CHESTS[1].scroll};
        for (int64_t goods : Repository.Goods.ids())
            if (!passes.contains(goods))
                game.server->give(game.server->lastPlayer(), "mPackageMgr", "Count", 500, goods);
        CreateUnion("天下", 1);
        pass(.3);
    }

    // In the long frames of a slow device.
    void settle() {
        for (int frames = 0; frames < 3 || (frames < 30 && StopShowCloseTip()); ++frames) game.frame(.1);
    }

    static std::string topWindow() { return mGuiMgr.windows.empty() ? "" : mGuiMgr.windows.back().name; }

    std::vector<std::shared_ptr<Button>> buttons() {
        std::vector<std::shared_ptr<Button>> found;
        for (auto& node : driver.inReach())
            if (auto button = std::dynamic_pointer_cast<Button>(node);
                button && button->enabled && !NOT_TAPPED.contains(button->handler))
                found.push_back(button);
        return found;
    }

    void press(const std::shared_ptr<Button>& button) {
        const std::string tag = priceTag(*button), all = wordsOn(*director().scene());
        const std::string which = topWindow() + ": " + button->handler + " " + button->name;
        const Holdings pursesBefore = purses(), goodsBefore = goods();
        const bool showedRewards = !shownRewards().empty();
        const Vec2 middle = button->boundsInScene().centre();
        driver.touch(middle);
        clickAgain(middle, which, pursesBefore, goodsBefore);
        settle();
        const Holdings pursesAfter = purses(), goodsAfter = goods();
        Holdings rewards;
        if (!showedRewards && (pursesAfter != pursesBefore || goodsAfter != goodsBefore)) rewards = rewardsToCome();

        for (auto& [purse, had] : pursesBefore) {
            const int64_t reward = countOf(rewards, purse), price = had + reward - countOf(pursesAfter, purse);
            if (price <= 0) continue;
            ++paid;
            EXPECT_TRUE(says(tag, price)) << which << " takes " << price << purse << " and says " << tag;
        }
        // What an upgrade takes may stand anywhere on its screen; a thing that is used goes without a word.
        for (auto& [name, had] : goodsBefore)
            if (const int64_t spent = had - countOf(goodsAfter, name); spent > 1)
                EXPECT_TRUE(says(all, spent)) << which << " takes " << spent << name;
        for (auto& [name, count] : rewards) {
            // Heroes and pieces of equipment aren't in the bag.
            if (goodsAfter.contains(name))
                EXPECT_GE(countOf(goodsAfter, name) - countOf(goodsBefore, name), count) << which << " shows " << name;
        }
    }

    // Whoever double-clicks what is free pays nothing, though a price has come up under his finger since.
    void clickAgain(Vec2 at, const std::string& which, const Holdings& pursesBefore, const Holdings& goodsBefore) {
        for (int frames = 0; frames < 3; ++frames) game.frame(.05);
        const Holdings purse = purses(), bag = goods();
        if (!(taken(pursesBefore, purse) + taken(goodsBefore, bag)).empty()) return;
        driver.touch(at);
        for (int frames = 0; frames < 3; ++frames) game.frame(.05);
        EXPECT_EQ(taken(purse, purses()) + taken(bag, goods()), "") << "the second half of a double click on " << which;
    }

    // What the list of rewards shows; some come after an animation.
    Holdings rewardsToCome() {
        for (int frames = 0; frames < 40 && shownRewards().empty(); ++frames) game.frame(.1);
        Holdings rewards;
        for (const NodePtr& cell : shownRewards()) {
            const auto count = sumsIn(wordsOn(*cell->child("icon")));
            if (!count.empty()) rewards[cell->child<Label>("caption")->text] += int64_t(count[0].least);
        }
        return rewards;
    }

    // The cells of the list of rewards, if it is open.
    static std::vector<NodePtr> shownRewards() {
        std::vector<NodePtr> cells;
        std::function<void(const NodePtr&)> walk = [&](const NodePtr& node) {
            if (!node->visible) return;
            if (node->name.starts_with("cell") && node->find("caption")) return cells.push_back(node);
            for (auto& child : node->children()) walk(child);
        };
        if (mGuiMgr.CheckGuiExist("SMGui21")) walk(director().scene());
        return cells;
    }

    // The same in another row or card has other words beside it, but not other numbers alone.
    static std::string keyOf(const Button& button) {
        constexpr double CARD = 120;
        const Node* around = button.parent();
        std::string words =
            wordsOn(around && around->size.h > 0 && around->size.h < CARD ? *around : static_cast<const Node&>(button));
        std::erase_if(words, [](char letter) { return std::isdigit(static_cast<unsigned char>(letter)); });
        return topWindow() + button.handler + button.name + words;
    }

    std::shared_ptr<Button> buttonWhose(const std::function<bool(const std::string& key)>& fits) {
        for (const auto& button : buttons())
            if (fits(keyOf(*button))) return button;
        return nullptr;
    }

    // Taps each button that wasn't tapped yet, here and in what opens: `depth` windows, and their questions. `reach`
    // leads back here.
    void explore(const std::function<bool()>& reach, int depth) {
        while (const auto button = buttonWhose([this](const std::string& key) { return !tapped.contains(key); })) {
            const std::string key = keyOf(*button), window = topWindow();
            const NodePtr scene = director().scene();
            tapped.insert(key);
            press(button);
            if (topWindow() == window && director().scene() == scene) continue;
            const auto again = [&] {
                const auto same =
                    reach() ? buttonWhose([&](const std::string& other) { return other == key; }) : nullptr;
                if (same) press(same);
                return same != nullptr;
            };
            const bool asked = EnterTip || TwoButtonTip;
            if (asked || depth > 0) explore(again, asked ? depth : depth - 1);
            if (!reach()) return;
        }
    }

    bool openFromHome() {
        exitWanted = false;
        for (int tries = 0; tries < 8 && !isHome(); ++tries) driver.back(), pass(.1);
        if (!driver.findWayTo(HOME_BUTTONS)) return false;
        if (gWorldData) gWorldData->isPause = true;  // won coins would hide a part of a price
        fillPurses();
        open(opener);
        settle();
        return true;
    }

    int paid = 0;
    std::string opener;
    std::set<std::string> tapped;
};

TEST_P(Buttons, TakeWhatTheyNameAndGiveWhatTheyShow) {
    std::vector<std::string> names = openerNames();
    // No screens: a move in a level, and what the test of tours has bound if it ran before.
    for (const char* other : {"followHint", "badScreen"}) std::erase(names, other);
    for (size_t i = size_t(GetParam()); i < names.size(); i += PARTS) {
        opener = names[i];
        SCOPED_TRACE(opener);
        if (openerBelongsTo(opener, "login")) continue;
        if (openerBelongsTo(opener, "puzzle")) enterPuzzle();
        else enterAsVeteran(), makeRich();
        if (openFromHome()) explore([this] { return openFromHome(); }, 1);
    }
    EXPECT_GT(paid, 0) << "the walk finds no shop";
}
INSTANTIATE_TEST_SUITE_P(Screens, Buttons, testing::Range(0, PARTS));

}  // namespace
