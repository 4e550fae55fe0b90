#include "shop/activities/activity_view.h"

#include "dialogs/currencies.h"
#include "dialogs/reward.h"
#include "dialogs/reward_cells.h"
#include "heroes/hero_looks.h"
#include "heroes/older/older_detail.h"
#include "items/goods_record.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "runtime/repository.h"
#include "ui/display.h"

std::string setOff(int64_t number) { return "[red]" + std::to_string(number) + "[/]"; }

std::string inFestivalCoins(int64_t amount) {
    return "[pic:" + Repository.Goods[FestShopCostGoodsID]->Icon + "] " + std::to_string(amount);
}

void ActivityView::follow() {
    watch(GetBasicInfo());
    watch(GetCooldownMgr());
}

void ActivityView::showClaims(const std::string& handler, std::vector<ClaimRow> rows) {
    std::ranges::stable_partition(rows, [](const ClaimRow& row) { return row.goal.state != ClaimState::Taken; });
    claims = std::move(rows);
    claimHandler = handler;
    showRows("claims", claims.size(), &ActivityView::showClaim);
}

void ActivityView::showDays(const std::string& handler, std::vector<ClaimRow> days) {
    claims = std::move(days);
    claimHandler = handler;
    child("days")->visible = !claims.empty();
    for (int day = 1; day <= int(claims.size()); ++day) {
        constexpr double STEP = 29, FEW_LARGER = 1.4;
        auto tile = child("day" + std::to_string(day));
        showClaim(*tile, day);
        const double gifts = double(claims[size_t(day - 1)].rewards.size());
        const double scale = day < 7 && gifts < 3 ? FEW_LARGER : 1;
        auto row = tile->child("gifts");
        row->scale = {scale, scale};
        row->position.x = -STEP / 2 * (gifts - 1) * scale;
    }
}

void ActivityView::showClaim(Node& node, int row) {
    const ClaimRow& claim = claims[size_t(row - 1)];
    const auto [state, have, need] = claim.goal;
    const bool taken = state == ClaimState::Taken, ready = state == ClaimState::Ready;
    const bool waits = !taken && !ready && !claim.forSale;
    node.child<Panel>("ground")->style = ready ? "row.selected" : "row";
    node.child<Label>("asks")->set(claim.title);
    node.child<Label>("progress")->set(ready && need ? goalText(have, need) : "");
    node.child<Label>("waits")->set(!waits ? "" : need ? goalText(have, need) : claim.waits);
    node.child("mark")->visible = !claim.mark.empty();
    node.child("mark")->child<Label>("text")->set(claim.mark);
    node.child("stamp")->visible = taken;
    showActivityRewards(node, "reward", claim.rewards);
    auto button = node.child<Button>("claim");
    button->visible = !taken && !waits;
    button->enabled = ready;
    button->handler = claimHandler;
    button->tag = claim.number;
    button->setText(claim.button);
}

void ActivityView::showBanner(const std::string& picture, const std::string& title, const std::string& note) {
    child<Sprite>("emblem")->show(picture);
    child<Label>("headline")->set(title);
    child<Label>("note")->set(note);
}

void ActivityView::claimed(const Value& answer) {
    refresh();
    if (const Value& rewards = field(answer, "rewardTab"); !rewards.empty()) showRewardsAndNewHeroes(rewards);
}

void ActivityView::answered(int64_t error, const Value& answer) {
    if (!refusedInWords(error, answer)) claimed(answer);
}

int64_t heroOfReward(const Reward& reward) {
    if (reward.kind == CARD) return reward.id;
    const auto goods = reward.kind == GOODS ? Repository.Goods[reward.id] : Row<GoodsRow>();
    return goods && goods->Subclass == HERO_FRAGMENT && Repository.Card[goods->Value] ? goods->Value : 0;
}

void showActivityRewards(Node& parent, const std::string& name, const std::vector<Reward>& rewards) {
    showRewardCells(parent, name, rewards);
    for (size_t n = 0; n < rewards.size(); ++n) {
        auto cell = parent.child<Button>(name + std::to_string(n + 1));
        const int64_t hero = heroOfReward(rewards[n]);
        cell->onTap = [hero] {
            if (hero) OpenPokedex(hero);
        };
    }
}

void showActivityHero(Node& place, int64_t hero, double scale) {
    place.removeChildren();
    if (auto figure = GetCardSprite(hero)) place.add(figure)->scale = {scale, scale};
}
