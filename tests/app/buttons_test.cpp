// Checks that every price is true. On each screen a rich player taps all buttons, also those of the windows and
// questions that follow. What the player pays must be written on the button or near it, and they must get every reward
// that is shown.
#include "guild/union/union_requests.h"
#include "items/package_mgr.h"
#include "runtime/repository.h"
#include "shop/chests.h"
#include "tests/app/button_walk.h"
#include "ui/display.h"

namespace {

// The names of the screens are known only once a game runs, so there can't be a test for each screen. Instead each test
// takes a part of the screens.
constexpr int PARTS = 8;

// Buttons that aren't tapped, by their handlers, and the reason.
const std::map<std::string, const char*> NOT_TAPPED{
    {"SMGui35_04", "leaves the game"},
    {"QVMenu35_13", "leaves the game"},
    {"XCmenuhomepageSelector27_05",
     "begins a match-3 level with the boosters that are ticked, for the sum of their prices"},
    {"QVMenu23_07", "begins a fight of the endless tower, which has named its price before the line-up"},
    {"QVMenu0701_01", "recruits a hero who says only that his fragments suffice"},
};

// ---- Amounts of money in texts

struct Sum {
    double least, most;  // a shortened sum such as 2.1万 stands for all that begin with these digits
};

std::vector<Sum> sumsIn(const std::string& words) {
    std::vector<Sum> sums;
    for (size_t at = 0; at < words.size(); ++at) {
        if (!std::isdigit(static_cast<unsigned char>(words[at]))) continue;
        std::string digits;
        double step = 1;  // the value of an amount's last digit, such as 0.1 in 2.1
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

// The words on a button, or those on the smallest part of the screen around it that names a sum.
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

// ---- The player's currencies and goods, by name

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

// ---- The player who taps all buttons

class Buttons : public ButtonWalk, public testing::WithParamInterface<int> {
protected:
    void makeRich() {
        fillPurses();
        for (const char* purse : {"Cup", "PVPCoin", "MarchCoin", "unionPoint", "LuckyScore"})
            give("mBasicInfo", purse, 90000);
        // Keys and scrolls are left out, since they would open the chests for nothing.
        const std::set<int64_t> passes{SHOP_CHESTS[0].key, SHOP_CHESTS[0].scroll, SHOP_CHESTS[1].key,
                                       SHOP_CHESTS[1].scroll};
        for (int64_t goods : Repository.Goods.ids())
            if (!passes.contains(goods))
                game.server->give(game.server->lastPlayer(), "mPackageMgr", "Count", 500, goods);
        CreateUnion("天下", 1);
        pass(.3);
    }

    bool isMeant(const Button& button) override { return !NOT_TAPPED.contains(button.handler); }

    void press(const std::shared_ptr<Button>& button) override {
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
        // If a purchase takes several pieces of a material, their number must be written somewhere on the screen. A
        // single piece needs no price. 一键升级 (SMGui0808_01) also uses the stones that were tapped before, one for
        // each tap, so it names no number for them.
        for (auto& [name, had] : goodsBefore)
            if (const int64_t spent = had - countOf(goodsAfter, name); spent > 1 && button->handler != "SMGui0808_01")
                EXPECT_TRUE(says(all, spent)) << which << " takes " << spent << name;
        for (auto& [name, count] : rewards) {
            // Heroes and pieces of equipment aren't in the bag.
            if (goodsAfter.contains(name))
                EXPECT_GE(countOf(goodsAfter, name) - countOf(goodsBefore, name), count) << which << " shows " << name;
        }
    }

    // Taps a button's place again, as in a double click. That may take diamonds only once. After a free tap it may take
    // nothing, even if a button with a price has appeared there.
    void clickAgain(Vec2 at, const std::string& which, const Holdings& pursesBefore, const Holdings& goodsBefore) {
        for (int frames = 0; frames < 3; ++frames) game.frame(.05);
        const Holdings purse = purses(), bag = goods();
        const bool paysDiamonds = countOf(purse, "钻石") < countOf(pursesBefore, "钻石");
        if (!paysDiamonds && !(taken(pursesBefore, purse) + taken(goodsBefore, bag)).empty()) return;
        driver.touch(at);
        for (int frames = 0; frames < 3; ++frames) game.frame(.05);
        EXPECT_EQ(taken(purse, purses()) + taken(bag, goods()), "") << "the second half of a double click on " << which;
    }

    // The rewards that the list of rewards shows. The list may open only after an animation.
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

    bool openFromHome() {
        if (!goHome()) return false;
        open(opener);
        settle();
        return true;
    }

    int paid = 0;
    std::string opener;
};

TEST_P(Buttons, TakeTheNamedPriceAndGiveTheShownRewards) {
    std::vector<std::string> names = openerNames();
    // Two of the names open no screen: "followHint" makes a move in a match-3 level, and "badScreen" belongs to the
    // tests of tours.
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
