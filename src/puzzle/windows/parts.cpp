/*
 * Supplies what the puzzle windows share: texts for levels and prices, checks before spending, and
 * functions that fill the named children of a node given by the caller. Nothing is stored between
 * calls; balances, purchase limits and nicknames are read anew each time. The checks return a bool
 * and, on a refusal, have already opened the store or shown a tip, so the caller only has to stop.
 * Reward tables become Reward lists in rewardsIn, which showGains passes on to the animation.
 */
#include "puzzle/windows/parts.h"

#include "items/goods_queries.h"
#include "net/player.h"
#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "puzzle/progress.h"
#include "puzzle/windows/windows.h"
#include "runtime/repository.h"
#include "runtime/text.h"
#include "social/friend_list.h"
#include "social/wechat_friend_mgr.h"
#include "ui/display.h"
#include "ui/toast.h"

namespace puzzle {

std::string nameOfLevel(int64_t wayPoint) {
    // Activity levels go by a name instead of a number, and all but ENERGY_LEVEL share one.
    if (activityOf(wayPoint)) return wayPoint == ENERGY_LEVEL ? "星际大战" : "周末挑战";
    return "第" + std::to_string(levelNumber(wayPoint)) + "关";
}

std::string inDiamonds(int64_t amount) { return "[pic:SMCommon03_01.png]" + std::to_string(amount); }
std::string inCoins(int64_t amount) { return "[pic:SMCommon03_03.png]" + std::to_string(amount); }

// Only checks, without taking anything. With a price of 30 and 12 diamonds, the store opens with
// the missing 18; an exact balance leaves 0 missing and passes.
bool affordsDiamonds(int64_t price) {
    const int64_t missing = price - GetBasicInfo().unit.Gold;
    if (missing > 0) win07_1_init(DIAMOND_PAGE, missing);
    return missing <= 0;
}

bool affordsCoins(int64_t price) {
    if (GetBasicInfo().hasMoney(price)) return true;
    win07_1_init(COIN_PAGE);
    return false;
}

std::string inCurrencyOf(const MallRow& row, int64_t amount) {
    return row.MoneyType == MALL_TYPE_MONEY ? inCoins(amount) : inDiamonds(amount);
}

// Has to choose the currency as inCurrencyOf does, or the price shown and the balance checked
// would differ. Whatever isn't MALL_TYPE_MONEY counts as diamonds.
bool affords(const MallRow& row, int64_t amount) {
    return row.MoneyType == MALL_TYPE_MONEY ? affordsCoins(amount) : affordsDiamonds(amount);
}

void showMallCell(Node& cell, const BillingData& offer) {
    // The limit price holds only while limited purchases are left. A result that is neither
    // positive nor SOLD_OUT means there is no limit, and then the discount price applies.
    const int64_t left = getRemainLimitCount(offer.ItemId), price = left > 0 ? offer.LimitPrice : offer.DiscountPrice;
    showReward(*cell.child<Plate>("icon"), {offer.ItemId, offer.Count});
    cell.child("icon")->grey = left == SOLD_OUT;
    cell.child<Label>("name")->set(offer.Name);
    // The usual price is added only if it is higher: 80 instead of 100 shows 80 and a grey 原价100,
    // while equal prices show one number.
    cell.child<Label>("price")->set(left == SOLD_OUT      ? "今日售罄"
                                    : price < offer.Price ? inCurrencyOf(offer, price) + " [grey]原价" +
                                                                std::to_string(offer.Price) + "[/]"
                                                          : inCurrencyOf(offer, price));
    cell.child("limited")->visible = left > 0 || left == SOLD_OUT;
    cell.child("hot")->visible = offer.HotSale;
}

// True if the player has room for more energy. Otherwise the comma expression shows the tip first
// and then returns false.
bool needsEnergy() {
    if (hasEndlessEnergy()) return showTip("亲，您已处于能量无限状态哦！"), false;
    if (currentEnergy() >= GetBasicInfo().getMaxStamina()) return showTip("能量槽已满咯~"), false;
    return true;
}

std::vector<Reward> rewardsIn(const Value& rewardTab) {
    std::vector<Reward> rewards;
    // The result follows this order of kinds, not the order in the table. In an entry, position 1
    // is the id and position 2 the count.
    for (const RewardKind kind : {GOLD, MONEY, STAMINA, ITEM, GOODS})
        for (const Value& entry : field(rewardTab, wordOf(kind)))
            rewards.push_back({kind, integer(at(entry, 1)), integer(at(entry, 2))});
    return rewards;
}

void showReward(Plate& plate, const Reward& reward) {
    // The item table is asked first, then lookOf; only an id unknown to both falls back to a
    // picture for its kind.
    if (const auto item = Repository.Item[reward.id]) plate.show(item->Icon);
    else if (const auto look = lookOf(reward.id)) plate.show(look->picture, look->quality);
    else plate.show(reward.kind == GOLD ? "Items_173.jpg" : reward.kind == MONEY ? "Items_172.jpg" : "Reward.energy");
    // A count of 0 leaves the number out, which the item window uses for a single booster.
    plate.setCount(reward.count > 0 ? shortCount(reward.count) : "");
}

// Centres a row around 0: three places with a step of 48 lie at -48, 0 and 48, two at -24 and 24.
// The count must be at least 1, because count - 1 is unsigned.
static Vec2 placeInRow(size_t place, size_t count, double step) {
    return {(double(place) - double(count - 1) / 2) * step, 0};
}

void showRewards(Node& row, const std::vector<Reward>& rewards, double side) {
    // Old plates go first, so the same row can be filled again.
    row.removeChildren();
    for (size_t i = 0; i < rewards.size(); ++i)
        showReward(*row.add(at(make<Plate>("", 0, Size{side, side}), placeInRow(i, rewards.size(), side + 4))),
                   rewards[i]);
}

void showTargets(Node& row, const std::vector<Target>& targets, int64_t scoreOtherwise) {
    row.removeChildren();
    std::vector<Target> goals;
    // Targets with nothing to collect are dropped before the places are computed, so they leave no
    // gaps. If none remain, the score is the goal.
    std::ranges::copy_if(targets, std::back_inserter(goals), [](const Target& target) { return target.num > 0; });
    if (goals.empty()) row.add(at(make<Label>("目标分数 " + std::to_string(scoreOtherwise), 15), {}));
    for (size_t i = 0; i < goals.size(); ++i) {
        const Vec2 place = placeInRow(i, goals.size(), 46);
        row.add(at(make<Sprite>(targetIcon(goals[i].type)), place + Vec2{0, 7}))->fit({30, 30});
        row.add(at(make<Label>(std::to_string(goals[i].num), 11), place + Vec2{0, -16}));
    }
}

void showGains(const Value& answer, std::function<void()> done) {
    jumpanimation({160, 240}, rewardsIn(field(answer, "rewardTab")), std::move(done));
}

// The name to show for a player. A nickname from the chat service is cut off, because it may be of any length.
static std::string shownName(int64_t id, const std::string& name) {
    constexpr double WIDTH = 5;
    const std::string nickname = weChatFriendMgr::current().getWeChatInfo(id).nickname;
    if (nickname.empty()) return name;
    // The wrapped text breaks where the width is used up, so its first line is the part that fits.
    // If that is the whole nickname, no dots are added.
    const std::string lines = getAdaptStringWithLineWidth(nickname, WIDTH), first = lines.substr(0, lines.find('\n'));
    return first == nickname ? nickname : first + "...";
}

void showPlayer(Node& node, int64_t id, const std::string& name, int64_t face, int64_t vip) {
    SetAvatar(*node.child<Sprite>("face"), id, face);
    node.child<Label>("name")->set(shownName(id, name));
    showVipBadge(node, vip);
}

void showPlace(Node& node, size_t place) {
    // Places count from 1, and 0 stands for no place, which leaves the label empty. A medal
    // replaces the number.
    const bool medal = showMedal(node, int64_t(place), "XCUI13", 8);
    node.child<Label>("place")->set(medal || place == 0 ? "" : std::to_string(place));
}

void askForProfiles(const std::vector<Ranked>& rows) {
    std::vector<int64_t> ids;
    for (const Ranked& row : rows) ids.push_back(row.id);
    // Passes the ids in one call to the manager from which shownName reads the nicknames.
    weChatFriendMgr::current().updateOthers(ids);
}

void showRanked(Node& node, const Ranked& one, size_t place) {
    showPlayer(node, one.id, one.name, one.face, one.vip);
    showPlace(node, place);
    node.child<Label>("score")->set(one.score);
    node.child("own")->visible = one.id == g_client.GetPlayerId();
}

// Simulated players have VIP levels of the card game, which go higher than this mode's two passes.
void showVipBadge(Node& node, int64_t vip) {
    // The badge is optional: without a "vip" child, or with one that isn't a Sprite, the cast
    // gives null and the node stays as it is.
    const auto badge = std::dynamic_pointer_cast<Sprite>(node.find("vip"));
    if (!badge) return;
    badge->visible = vip > 0;
    // Level 7 shows the picture of level 2, the highest used here.
    if (badge->visible) badge->show(getVIPicon(std::min<int64_t>(vip, 2)));
}

}  // namespace puzzle
