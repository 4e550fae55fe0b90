#include "shop/older/chest_draw.h"

#include "dialogs/purchases.h"
#include "dialogs/reward.h"
#include "dialogs/reward_cells.h"
#include "dialogs/top_bar.h"
#include "engine/action.h"
#include "heroes/hero_looks.h"
#include "heroes/older/handbook.h"
#include "items/goods_queries.h"
#include "items/package_mgr.h"
#include "modes/campaign/campaign_rules.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "shop/older/lucky_draw.h"
#include "shop/older/points_shop.h"
#include "ui/confirm.h"
#include "ui/modal.h"
#include "ui/toast.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace {

class ChestContentsView : public View {
public:
    ChestContentsView(const std::string& title, int64_t package) : View("QVGui34.05", "QVGui34.05") {
        constexpr size_t COLUMNS = 5, MOST_LINES = 4;
        constexpr double LINE = 82;
        child<Label>("title")->set(title);
        const ChestContents contents = LuckyDrawTab(package);
        for (int hero : contents.card) prizes.push_back({hero, 0});
        for (int goods : contents.item) prizes.push_back(goods ? Reward(goods, 0) : Reward(MONEY));
        const double spare = LINE * double(MOST_LINES - std::min((prizes.size() + COLUMNS - 1) / COLUMNS, MOST_LINES));
        fitTable(*child("body"), *child<TableView>("prizes"), child("prizes")->size.h - spare);
        touch->ended = [this](const Touch& finger) {
            if (!child("body")->boundsInScene().contains(finger.at)) close();
        };
    }

    void refresh() override {
        showRows("prizes", prizes.size(), [this](Node& cell, int row) {
            const Reward& prize = prizes[size_t(row - 1)];
            const auto hero = Repository.Card[prize.id];
            showRewardCell(cell.child<Button>("prize"), prize);
            cell.child("card")->visible = bool(hero);
            cell.child("plate")->visible = cell.child("name")->visible = !hero;
            if (hero) showHeroCard(*cell.child("card"), hero->ID, hero->Star, true);
        });
    }

private:
    std::vector<Reward> prizes;
};

class ChestDraw : public View {
public:
    ChestDraw() : View("QVGui34", "gui34Table.gamelayer") {
        on("leaveChests", &View::close);
        on("QVMenu34_01", [] { openView<ChestContentsView>("白银宝箱", SILVER_CHEST); });
        on("QVMenu34_02", [] { openView<ChestContentsView>("黄金宝箱", GOLD_CHEST); });
        on("QVMenu34_07", [] {
            if (const CooldownRecord* chest = event(COOL_LUCKY_MISTERY))
                openView<ChestContentsView>("神秘宝箱", mysteryChest(chest->value() - MYSTERY_CHEST_IDS));
        });
        on("QVMenu34_03", [] {
            RunRookieAtferMn();
            if (silver().free || checkMoney(SILVER_DRAW)) GetPackageMgr().sendLuckyDraw("money", 1);
        });
        on("QVMenu34_04", [] {
            const int64_t draws = manySilverDraws(GetRoleLV());
            if (checkMoney(SILVER_DRAW * draws))
                ShowMoeyCostTip("是否花费金币抽" + std::to_string(draws) + "次白银宝箱？", SILVER_DRAW * draws, {},
                                [draws] { GetPackageMgr().sendLuckyDraw("money", draws); });
        });
        on("QVMenu34_05", [] {
            RunRookieAtferMn();
            if (gold().free || checkGold(GOLD_DRAW)) GetPackageMgr().sendLuckyDraw("gold", 1);
        });
        on("QVMenu34_06", [] {
            payGold(TEN_GOLD_DRAWS, "是否花费钻石抽10次黄金宝箱？", [] { GetPackageMgr().sendLuckyDraw("gold", 10); });
        });
        on("QVMenu34_08", [] {
            if (checkGold(MYSTERY_DRAW)) GetPackageMgr().sendLuckyDraw("mistery", 1);
        });
        on("QVMenu34_09", [] { gui3403Init(); });
        on("QVMenu34_25", [] { gui74Init(2); });
        fill(LuckyDrawCallback, &ChestDraw::drawn);
        fill(buyItemInSpecialShopCallback1, &View::refresh);
        runTopBar(*this, true);
        repeatEvery(1, &View::refresh);
    }

    static bool hasOffer() { return silver().free || gold().free || event(COOL_LUCKY_MISTERY); }

    void refresh() override {
        const int64_t many = manySilverDraws(GetRoleLV());
        child<Label>("points")->set("积分 [pic:" + getSpecialShopCoinTypeSpriteFrame() + "] " +
                                    std::to_string(GetBasicInfo().unit.LuckyScore));
        showChest(*child("money"), silver(), COINS, SILVER_DRAW, SILVER_DRAW * many);
        child("money")->child<Button>("many")->setText("抽" + std::to_string(many) + "次");
        showChest(*child("gold"), gold(), DIAMONDS, GOLD_DRAW, TEN_GOLD_DRAWS);
        const CooldownRecord* tens = event(COOL_LUCKY_GOLDTEN_FIRST);
        child("gold")->child<Label>("note")->set(tens ? "已十连抽" + std::to_string(tens->value()) +
                                                            (tens->value() < TEN_DRAWS_COUNTED ? "次" : "次以上")
                                                      : "名将云集，十连更划算");
        showMysteryChest(*child("mistery"));
    }

private:
    static constexpr char COINS[] = "[pic:SMCommon03_03.png]", DIAMONDS[] = "[pic:SMCommon03_01.png]";

    struct FreeDraw {
        bool free;
        std::string status;
    };

    static const CooldownRecord* event(int64_t id) { return GetCooldownMgr().GetCoolDownInfoByID(id); }

    static FreeDraw freeDraws(int64_t left, int64_t wait = 0) {
        if (left <= 0) return {false, "凌晨5点免费次数重置"};
        if (wait > 0) return {false, getTimeFromSeconed(wait).clock + "后可免费购买"};
        return {true, "今日可免费购买" + std::to_string(left) + "次"};
    }
    static FreeDraw silver() {
        const CooldownRecord* used = event(COOL_LUCKY_MONEY_TIMES);
        return used
                   ? freeDraws(FREE_SILVER_DRAWS - used->Flag[FREE_DRAWS_USED], used->Flag[NEXT_FREE_DRAW] - gameTime())
                   : freeDraws(FREE_SILVER_DRAWS);
    }
    static FreeDraw gold() { return freeDraws(event(COOL_LUCKY_GOLD_TIMES) ? 0 : 1); }

    static void showChest(Node& chest, const FreeDraw& draw, const char* icon, int64_t one, int64_t many) {
        chest.child<Label>("status")->set(draw.status);
        // The free draw has a place of its own. A player who taps there again on the same day pays nothing.
        constexpr double FREE = 152, PAID = 205;
        chest.child("one")->position.x = draw.free ? FREE : PAID;
        chest.child("free")->visible = draw.free;
        chest.child("one")->child<Label>("price")->set(draw.free ? "免费" : icon + std::to_string(one));
        chest.child("many")->child<Label>("price")->set(icon + std::to_string(many));
    }

    static std::string whatOpensMystery() {
        for (auto [frontier, mode] : {std::pair(normalFrontier(), "通关征战"), {eliteFrontier(), "通关征战精英"}})
            if (const int64_t mission = missionOfKey(frontier))
                return mode + Repository.Mission[mission]->ChapterOrder + "激活";
        return "征战各章都已通关";
    }

    static void showMysteryChest(Node& chest) {
        const CooldownRecord* open = event(COOL_LUCKY_MISTERY);
        chest.child<Label>("status")->set(
            open ? "距离神秘宝箱消失还剩 " + getTimeFromSeconed(open->EndTime - gameTime()).clock : whatOpensMystery());
        chest.child("one")->child<Label>("price")->set(DIAMONDS + std::to_string(MYSTERY_DRAW));
        chest.child<Button>("one")->enabled = chest.child("rays")->visible = chest.child("look")->visible = open;
        chest.child("lock")->visible = !open;
    }

    // Plays the chest's opening animation, and then shows the rewards.
    void drawn(const Value& answer) {
        constexpr double SHAKE = .06, OPEN = .3;
        refresh();
        const Value& rewards = field(answer, "rewardTab");
        if (rewards.empty()) return showTip("宝箱没有打开，请稍后再试");
        const std::string kind = text(field(answer, "mode"));
        const std::string look = kind == "money" ? "chest.silver" : kind == "gold" ? "chest.gold" : "chest.purple";
        auto chest = child(kind)->child<Sprite>("box");
        chest->run(sequence({rotateBy(SHAKE, 9), rotateBy(SHAKE, -18), rotateBy(SHAKE, 18), rotateBy(SHAKE, -9)}));
        after(4 * SHAKE, [=] { chest->show(look + ".open"); });
        after(1.5, [=] { chest->show(look); });
        coverFor(*this, 4 * SHAKE + OPEN, [rewards] { ShowRewardTip(rewards); });
    }
};

}  // namespace

void gui34Init() { openView<ChestDraw>(); }
bool GetIsShowRedPoint_DJT() { return ChestDraw::hasOffer(); }
