#include "shop/vip_screen.h"

#include "dialogs/purchases.h"
#include "dialogs/reward.h"
#include "dialogs/reward_cells.h"
#include "engine/audio.h"
#include "heroes/older/older_detail.h"
#include "login/server_values.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/vip_privileges.h"
#include "quests/older/local_progress.h"
#include "runtime/repository.h"
#include "shop/activities/activity_requests.h"
#include "shop/activities/activity_view.h"
#include "shop/first_recharge.h"
#include "shop/gift_rules.h"
#include "shop/purchase.h"
#include "shop/receipts.h"
#include "shop/recharge.h"
#include "shop/recharge_table.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

// Returns the rows of the recharge table that are for sale. The largest pack is only sold to players who have bought
// the one below it.
std::vector<int> listedRechargeRows() {
    constexpr int LARGEST = 10, BELOW_IT = 8;
    std::vector<int> rows;
    for (int row = 1; RechargeInfo(row); ++row)
        if (row != LARGEST || (serverValues.G_OpenRank == 1 && !isFirstPurchase(BELOW_IT))) rows.push_back(row);
    std::ranges::stable_sort(rows, {}, [](int row) { return RechargeInfo(row)->flag; });
    return rows;
}

void fillRechargeCard(Node& card, int row) {
    const RechargeRow& product = *RechargeInfo(row);
    const bool bonus = *product.FRProductID && isFirstPurchase(row), monthCard = row <= int(MONTH_CARD_GOLD.size());
    std::string content = bonus ? product.FRContent : product.Content;
    if (const int64_t days = monthCard ? GetMonthCardCount()[size_t(row - 1)] : 0; days > 0)
        content =
            "每天可领取" + std::to_string(MONTH_CARD_GOLD[size_t(row - 1)]) + "钻(剩余" + std::to_string(days) + "天)";
    card.child("product")->tag = row;
    card.child<Sprite>("picture")->show(product.Pic);
    card.child<Label>("name")->set(product.Name);
    card.child<Label>("content")->set(content);
    card.child<Label>("price")->set(std::to_string(product.Price) + "元");
    card.child("first")->visible = bonus && !monthCard;
    card.child("special")->visible = product.IsSpecial && !card.child("first")->visible;
}

class VipView : public View {
public:
    VipView(int mode, int way, int64_t shown)
        : View("QVGui51", "gui51Table.gamelayer"),
          page(mode % 2 ? RECHARGE : PRIVILEGES),
          level(std::clamp(shown ? int(shown) : ownLevel(), VipLevelMin, VipLevelMax)) {
        on("QVMenu51_01", &VipView::close);
        on("QVMenu51_02", [this] { turnTo(PRIVILEGES); });
        on("QVMenu51_03", [this] { turnTo(RECHARGE); });
        on("QVMenu51_04", [this] { showLevel(level - 1); });
        on("QVMenu51_05", [this] { showLevel(level + 1); });
        on("QVMenu51_06", &VipView::takeGift);
        on("QVMenu51_07", [] { gui70Init(); });
        on("QVMenu5101_01", [](int row) { RechargeOrBuyMontyCard(row); });
        on("lookAtHero", [](int hero) { hero ? OpenPokedex(hero) : void(); });
        fill(handleBuy, &VipView::recharged);
        fill(handleGetVipGiftReward, &VipView::giftTaken);
        watch(GetCooldownMgr(), &VipView::showHeader);
        // The march may reach the stage that brings VIP level 1.
        watch(GetBasicInfo(), [this] {
            showHeader();
            if (page == PRIVILEGES) showGift();
        });
        if (mode == 1) after(.3, [way] { greet(way); });
    }

    void refresh() override {
        showHeader();
        selectTab("tab", page);
        child("products")->visible = page == RECHARGE;
        child("vipPage")->visible = page == PRIVILEGES;
        if (page == PRIVILEGES) {
            refreshVipTableView();
            showGift();
        } else {
            refreshRechargeTableView();
        }
    }

    // If a payment still waits for the server, it is sent again without blocking the player.
    void close() override {
        View::close();
        resendReceiptQuietly();
    }

private:
    enum Page { RECHARGE = 1, PRIVILEGES };

    static int ownLevel() { return GetVipLevel(GetBasicInfo().unit); }

    static void greet(int way) {
        constexpr int64_t OLDER_LESSONS_DONE = 3021;
        if (checkLocalReceipt() == RECEIPT_WAITS || GetRookieLocal() < OLDER_LESSONS_DONE) return;
        if (way != FROM_FIRST_RECHARGE && isCanGetFirstRecharge().untaken) gui70Init();
    }

    void turnTo(Page chosen) {
        page = chosen;
        refresh();
    }

    // Shows the progress to the next level. VIP level 1 can't be bought, so players without a level see the way to
    // level 2.
    void showHeader() {
        const BasicRecord& player = GetBasicInfo().unit;
        const int next = std::clamp(ownLevel() + 1, 2, VipLevelMax);
        const int64_t needed = ownLevel() > 0 ? GetBarVipLevelInfo(player).needed : VipLevelCostData[next];
        child<Sprite>("badge")->show(getVipLevelIconSpriteFrame(ownLevel()));
        auto bar = child<Progress>("progress");
        bar->part = std::min(double(player.Recharge) / double(needed), 1.);
        child<Label>("recharged")->set(goalText(player.Recharge, needed));
        child<Label>("missing")->set(
            GetIsMaxVipLevel(player) ? "已是最高VIP等级"
                                     : "再充值[sun]" + std::to_string(needed - player.Recharge) + "[/]钻石即可成为");
        child<Sprite>("nextBadge")->show(getVipLevelIconSpriteFrame(next));
        child("nextBadge")->visible = !GetIsMaxVipLevel(player);
        const auto teaser = std::ranges::find(VipRewardTipsData, ownLevel() + 1, &RewardTier::needs);
        child<Label>("teaser")->set(teaser != VipRewardTipsData.end() ? teaser->text : "");
        child("firstRecharge")->visible = isCanGetFirstRecharge().untaken;
        child("firstPoint")->visible = isCanGetFirstRecharge().claimable;
    }

    // ---- The page that sells diamonds

    void refreshRechargeTableView() {
        const std::vector<int> rows = listedRechargeRows();
        showRows("products", rows.size(), [rows](Node& card, int n) { fillRechargeCard(card, rows[size_t(n - 1)]); });
    }

    void recharged(int64_t, const Value& answer) {
        showLevel(std::max(ownLevel(), VipLevelMin));
        showTip(purchaseText(answer));
        playEffect("coin");
        play("recharged");
        if (isCanGetFirstRecharge().untaken) gui70Init();
    }

    // ---- The privileges and gifts of the VIP levels

    void showLevel(int wanted) {
        if (wanted < VipLevelMin || wanted > VipLevelMax) return;
        giftLevel = level = wanted;
        refresh();
    }

    void refreshVipTableView() {
        constexpr double INDENT = 16, LEAST_GAP = 3, MOST_GAP = 22, TALL = 220;
        child<Label>("level")->set("VIP" + std::to_string(level) + " 特权");
        child<Button>("lower")->enabled = level > VipLevelMin;
        child<Button>("higher")->enabled = level < VipLevelMax;

        auto list = child<ScrollView>("privileges");
        auto lines = make<Node>();
        std::vector<std::shared_ptr<Label>> privileges;
        double height = 0;
        for (std::vector<TextSegment> runs : GetVipPrivilegeStr(level)) {
            runs[0].text.erase(0, runs[0].text.find_first_not_of(' '));
            auto line =
                lines->add(at(createSpecialLabelTTF(runs, list->size.h > TALL ? 11 : 9.5), {INDENT, 0}, {0, 1}));
            line->wrap = true;
            line->box.w = list->size.w - INDENT;
            height += line->measure().h;
            privileges.push_back(line);
        }
        // Distributes the lines that describe the VIP level's privileges over the height of the list.
        const double gap = std::clamp((list->size.h - height) / double(privileges.size()), LEAST_GAP, MOST_GAP);
        height = 0;
        for (auto& line : privileges) {
            line->position.y = -height;
            lines->add(at(make<Sprite>("QVUI51_21.png"), {7, -height - 6}))->fit({9, 9});
            height += line->measure().h + gap;
        }
        lines->position.y = std::max(height, list->size.h);
        list->content()->removeChildren();
        list->content()->add(lines);
        list->setContentSize({list->size.w, lines->position.y});
        list->scrollTo({0, 0});
    }

    void showGift() {
        const RewardTier& gift = VipGift[giftLevel];
        const int64_t price = gift.need.at(1);
        const std::string diamond = "[pic:SMCommon03_01.png]";
        child<Label>("giftLevel")->set("VIP" + std::to_string(giftLevel) + "超值礼包");
        child<Label>("originalPrice")->set(gift.needs() > 0 ? "原价 " + diamond + std::to_string(gift.needs()) : "");
        child<Label>("currPrice")->set(price > 0 ? "现价 " + diamond + std::to_string(price) : "免费");
        showRewardCells(*this, "gift", gift.rewards);
        for (size_t n = 0; n < gift.rewards.size(); ++n) {
            auto cell = child("gift" + std::to_string(n + 1));
            cell->tag = heroOfReward(gift.rewards[n]);
            cell->child("hero")->visible = cell->tag != 0;
        }
        const bool free = price == 0 && giftLevel <= ownLevel(), bought = isCanBuyVipGift(giftLevel) == VIP_GIFT_BOUGHT;
        child("claim")->visible = free;
        child("buy")->visible = !free;
        auto button = child<Button>(free ? "claim" : "buy");
        button->enabled = !bought;
        button->setText(std::string(bought ? "已" : "") + (free ? "领取" : "购买"));
    }

    void takeGift() {
        RunRookieAtferMn();
        const auto toDiamonds = whileOpen([this] { turnTo(RECHARGE); });
        switch (isCanBuyVipGift(giftLevel)) {
            case VIP_GIFT_LEVEL_TOO_LOW:
                if (giftLevel == VipLevelMin) return showTip("行军通关第11关可免费领取");
                return ShowVipTip(giftLevel, "VIP" + std::to_string(giftLevel) + "才能购买", toDiamonds);
            case VIP_GIFT_TOO_DEAR:
                return ShowNoGoldTip(VipGift[giftLevel].need.at(1) - GetBasicInfo().unit.Gold, toDiamonds);
            case VIP_GIFT_BOUGHT:
                return showTip("已购买");
            default:
                return buyVipGift(giftLevel);
        }
    }

    // After a gift was bought, shows the next gift that the player can buy.
    void giftTaken(int64_t error, const Value& answer) {
        if (refused(error)) return;
        if (integer(field(answer, "VipLevel")) == VipLevelMin) {
            giftLevel = level = VipLevelMin + 1;
        } else {
            giftLevel = level;
            for (int other = VipLevelMin; other < VipLevelMax; ++other)
                if (isCanBuyVipGift(other) == VIP_GIFT_BUYABLE) giftLevel = other;
        }
        refresh();
        ShowRewardTip(field(answer, "rewardTab"));
    }

    Page page;
    int level, giftLevel = level;
};

}  // namespace

void buyVipGift(int level) {
    const int64_t price = VipGift[level].need.at(1);
    if (price == 0) return GetVipGiftReward(level);
    ShowGoldCostTip("是否花费钻石购买VIP" + std::to_string(level) + "超值礼包？", price, {},
                    [level] { GetVipGiftReward(level); });
}

void gui51Init(int mode, int way, int64_t level, std::function<void()> opened) {
    openView<VipView>(mode, way, level);
    if (opened) opened();
}
