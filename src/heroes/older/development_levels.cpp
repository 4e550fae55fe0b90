// The tab that raises levels by experience. Taps and long presses use experience items at once on the screen, and the
// server is told about several of them together.
#include "heroes/hero_detail.h"
#include "heroes/older/development.h"
#include "heroes/older/older_rules.h"
#include "items/package_mgr.h"
#include "net/network_wait.h"
#include "profile/basic_info.h"
#include "quests/older/lessons.h"
#include "shop/older/buy_quantity.h"
#include "shop/older/event_shops.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/layout_effects.h"
#include "ui/toast.h"

namespace {

constexpr int KINDS = 6, FIRST_GOODS = 500001, BATCH = 20;
constexpr double HOLD = .5, REPEAT = .05;

// How many items of each kind one tap uses, by the hero's level.
struct Portions {
    int64_t upTo;
    std::array<int64_t, KINDS> count;
};
// clang-format off
constexpr std::array<Portions, 9> PORTIONS{{
    {15,        {1, 1, 1, 1, 1, 1}},
    {30,        {3, 1, 1, 1, 1, 1}},
    {40,        {10, 3, 1, 1, 1, 1}},
    {50,        {30, 10, 3, 1, 1, 1}},
    {60,        {100, 30, 10, 3, 1, 1}},
    {70,        {300, 100, 30, 10, 1, 1}},
    {80,        {1000, 300, 100, 30, 3, 1}},
    {90,        {1000, 1000, 300, 100, 10, 3}},
    {INT64_MAX, {1000, 1000, 1000, 300, 30, 10}},
}};
// clang-format on

// The panel for raising levels by experience. It shows used items and new levels before the server has stored them.
class LevelPanel : public View {
public:
    explicit LevelPanel(DevelopmentView& screen) : View("QVGui31"), screen(screen) {
        on("QVMenu31_01", &LevelPanel::upLvMenu);
        onFrame = [this](double passed) {
            // Once the server has answered, the hero's record contains the new level again, and the panel shows the
            // record.
            if (awaitsAnswer && !StopShowCloseTip()) awaitsAnswer = false, this->screen.refresh();
            // A screen that has opened above this one shows the stored levels and items.
            const auto& windows = mGuiMgr.windows;
            if (!queue.empty() && !windows.empty() && windows.back().node.lock().get() != &this->screen) send();
            watchFinger(passed);
        };
    }

    void refresh() override {
        if (queue.empty() && !awaitsAnswer) readRecords();
        show();
    }

private:
    void closed() override { send(); }

    void readRecords() {
        const CardRecord& record = *GetCardMgr().getUnit(hero);
        level = record.Level;
        experience = record.Exp;
        for (int kind = 0; kind < KINDS; ++kind) stock[size_t(kind)] = heldGoods(FIRST_GOODS + kind);
    }

    void show() {
        screen.showLevelAhead(level);
        const int64_t needed = experienceFor(level);
        child<Label>("level")->set("Lv." + std::to_string(level));
        child<Progress>("experience")->part = std::min(double(experience) / double(needed), 1.);
        // Heroes whose medal level is at this limit can't be raised by experience.
        const bool rises = level < TOP_EXPERIENCE_LEVEL;
        child("experience")->child<Label>("text")->set(rises ? "EXP:" + goalText(experience, needed) : "");
        for (int kind = 0; kind < KINDS; ++kind) {
            auto slot = child<Button>("feed" + std::to_string(kind + 1));
            auto goods = Repository.Goods[FIRST_GOODS + kind];
            const int64_t left = stock[size_t(kind)];
            slot->child<Plate>("icon")->show(goods->Icon, goods->Quality);
            slot->child<Plate>("icon")->setCount(left ? std::to_string(left) : "");
            slot->child("icon")->grey = left == 0;
            slot->child<Label>("value")->set("EXP+" + std::to_string(goods->Value));
        }
    }

    int64_t GetExpItemCost(int kind) const {
        const int64_t known = GetCardMgr().getUnit(hero)->Level;
        const auto& row = *std::ranges::find_if(PORTIONS, [=](auto& band) { return known <= band.upTo; });
        return std::min(row.count[size_t(kind)], stock[size_t(kind)]);
    }

    void send() {
        if (queue.empty() || !GetCardMgr().getUnit(hero)) return;
        awaitsAnswer = true;
        GetCardMgr().sendUdpateCardExp(hero, std::exchange(queue, {}), true);
        portions = 0;
    }

    // Offers to buy an item that the player has used up.
    void offer(int kind) {
        if (mGuiMgr.CheckGuiExist("gui2003Table.gamelayer")) return;  // the finger may still rest on the item
        const ExperienceOffer& sold = *experienceOffer(FIRST_GOODS + kind);
        if (GetBasicInfo().unit.RoleLV < sold.roleLevel)
            return showTip("主公，等级达到" + std::to_string(sold.roleLevel) + "才可以购买该道具");
        send();
        constexpr int DIAMONDS = 1;
        fill(BuyItemCallBack, [this] {
            QVMenu2003_02();
            showTip("购买成功");
            refresh();
        });
        gui2003Init(FIRST_GOODS + kind, 1, DIAMONDS, sold.diamonds, BUY_GOODS);
    }

    void openMedalLevels() const {
        const auto marching = heroesOf(HEROES_MARCHING);
        const auto own = std::ranges::find(marching, hero, &HeroEntry::uuid);
        if (own != marching.end()) CardInfomationLayer_init(*own, HEROES_MARCHING, int(own - marching.begin()));
    }

    void upLvMenu(int slot) {
        const int kind = slot - 1;
        if (StopShowCloseTip() || lessonIsAt(LESSON_FED)) return;
        const int64_t cap = std::min<int64_t>(GetBasicInfo().unit.RoleLV, TOP_EXPERIENCE_LEVEL),
                      count = GetExpItemCost(kind);
        const bool atCap = isFullyGrown(level, experience, GetBasicInfo().unit.RoleLV);
        // The lesson continues when no more items can be used. It is only completed when the server has received some
        // of them.
        const bool taught = lessonIsAt(LESSON_FEED);
        if (taught && (atCap || count == 0 || level >= TOP_EXPERIENCE_LEVEL)) RunRookieAtferMn();
        if (!taught && risesByMedals(screen.hero())) return openMedalLevels();
        if (level >= TOP_EXPERIENCE_LEVEL) return showTip("武将已满级");
        if (portions >= BATCH) return send();
        if (atCap && !taught) return showTip("武将等级不能高于主公等级！");
        if (stock[size_t(kind)] == 0) return taught ? void() : offer(kind);
        stock[size_t(kind)] -= count;
        queue[FIRST_GOODS + kind] += count;
        ++portions;
        if (gainExperience(level, experience, Repository.Goods[FIRST_GOODS + kind]->Value * count, cap)) screen.cheer();
        show();
        showFed(*child("feed" + std::to_string(slot)), Repository.Goods[FIRST_GOODS + kind]->Value * count);
    }

    // Highlights the item and shows the experience that it has given.
    static void showFed(Node& cell, int64_t gained) {
        auto fed = cell.add(loadLayout("QVGui31", "fed"));
        fed->child<Label>("gained")->set("+" + std::to_string(gained));
        playAndRemove(*fed);
    }

    void watchFinger(double passed) {
        int pressed = 0;
        for (int slot = 1; slot <= KINDS; ++slot)
            if (child<Button>("feed" + std::to_string(slot))->held()) pressed = slot;
        held = pressed ? held + passed : 0;
        if (held < HOLD || risesByMedals(screen.hero())) return;
        for (repeats += passed; repeats >= REPEAT; repeats -= REPEAT) upLvMenu(pressed);
    }

    DevelopmentView& screen;
    const int64_t hero = screen.hero().UUID;
    int64_t level = 0, experience = 0;
    std::array<int64_t, KINDS> stock{};
    std::map<int64_t, int64_t> queue;  // goods and counts that aren't sent to the server yet
    int portions = 0;
    bool awaitsAnswer = false;
    double held = 0, repeats = 0;
};

}  // namespace

bool risesByMedals(const CardRecord& hero) { return hero.marches() && hero.Level > GetRoleLV(); }

std::shared_ptr<View> makeLevelPanel(DevelopmentView& screen) { return make<LevelPanel>(screen); }
