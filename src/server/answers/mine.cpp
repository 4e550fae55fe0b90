// The server's side of the gold mine and of the treasure hunt.
#include "server/answers/mine.h"

#include "home/mine/mine_rules.h"
#include "server/answers.h"
#include "server/answers/mails.h"
#include "server/line_ups.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "social/friend_record.h"

namespace {

// ---- The gold mine. Its output, its overseers and its store are upgraded separately

CooldownRecord& mineEvent(Request& request, int64_t id) {
    CooldownRecord* event = request.player.event(id);
    request.need(event);
    return *event;
}

// Adds the gold that the mine has dug since its last output to the mine's store.
void fillStore(Request& request) {
    CooldownRecord &output = mineEvent(request, COOL_MINE_GET), &store = mineEvent(request, COOL_MINE_STORAGE);
    const int64_t interval =
        mineOutputSeconds(request.player.cards.all(), mineEvent(request, COOL_MINE_WORKER).Flag[MINE_LEVEL]);
    const int64_t last = std::max(output.Flag[MINE_LAST_OUTPUT], output.OccurTime);
    const int64_t outputs = std::max<int64_t>(request.now - last, 0) / interval;
    // The client computes the mine's next output from `OccurTime`. So both sides agree on it even after the interval
    // between outputs has changed.
    output.OccurTime = output.Flag[MINE_LAST_OUTPUT] = last + outputs * interval;
    const int64_t dug = outputs * mineRow(MINE_OUTPUT, output.Flag[MINE_LEVEL])->Value;
    const int64_t most = mineRow(MINE_STORE, store.Flag[MINE_LEVEL])->Value;
    store.Flag[MINE_HELD] = std::max(store.Flag[MINE_HELD], std::min(store.Flag[MINE_HELD] + dug, most));
}

template <MineTrack TRACK>
void mineLevelUp(Request& request) {
    fillStore(request);
    int64_t& level = mineEvent(request, mineEventOf(TRACK)).Flag[MINE_LEVEL];
    const int64_t payment = request.integer(1);
    request.need(payment == MINE_PAY_MONEY || payment == MINE_PAY_DIAMONDS, ERROR_INDEX);
    auto row = mineRow(TRACK, level);
    request.need(row && mineRow(TRACK, level + 1));
    request.need(TRACK != MINE_OVERSEERS || !isMineFastest(request.player.cards.all(), level));
    if (payment == MINE_PAY_MONEY) request.payMoney(row->Gold);
    else request.payDiamonds(row->Diamonds);
    ++level;
}

void getMoneyFromMine(Request& request) {
    fillStore(request);
    int64_t& held = mineEvent(request, COOL_MINE_STORAGE).Flag[MINE_HELD];
    request.need(held > 0);
    request.payGoods(MINE_KEY, 1);
    const int64_t taken = std::min(held, MINE_KEY_TAKES);
    held -= taken;
    request.player.basic->Money += taken;
}

// ---- The treasure hunt

CooldownRecord& hunt(Request& request) { return mineEvent(request, COOL_HUNT_TREASURE); }

void refreshHuntTreasure(Request& request) {
    auto& flag = hunt(request).Flag;
    request.need(flag[HUNT_END] == 0, HUNT_RUNS);
    request.need(flag[HUNT_LEFT] > 0, HUNTS_USED_UP);
    request.need(request.player.goodsCount(HUNT_REFRESH_CARD) > 0, NO_REFRESH_CARD);
    request.need(flag[HUNT_LEVEL] < HUNT_TOP_LEVEL, TREASURE_AT_TOP);
    request.payGoods(HUNT_REFRESH_CARD, 1);
    const bool risen = request.server.chance(treasureRow(flag[HUNT_LEVEL])->RefreshRate / 10000.);
    flag[HUNT_LEVEL] += risen;
    request.extra["succ"] = risen;
}

void startHuntTreasure(Request& request) {
    auto& flag = hunt(request).Flag;
    request.need(flag[HUNT_LEFT] > 0 && flag[HUNT_END] == 0);
    --flag[HUNT_LEFT];
    flag[HUNT_END] = request.now + treasureRow(flag[HUNT_LEVEL])->DemandTime;
    mineEvent(request, COOL_HUNT_ASSIST).Flag = {};
}

// Returns a free help slot of the running treasure hunt; null if there is none.
int64_t* freeSlot(ServerPlayer& player) {
    CooldownRecord *dig = player.event(COOL_HUNT_TREASURE), *helps = player.event(COOL_HUNT_ASSIST);
    if (!dig || !helps || dig->Flag[HUNT_END] == 0) return nullptr;
    const size_t slots = size_t(treasureRow(dig->Flag[HUNT_LEVEL])->AssistNumber);
    auto free = std::find(helps->Flag.begin(), helps->Flag.begin() + std::min<size_t>(slots, 6), 0);
    return free == helps->Flag.begin() + std::min<size_t>(slots, 6) ? nullptr : &*free;
}

void useFriendAssistCard(Request& request) {
    request.need(hunt(request).Flag[HUNT_END] != 0);
    request.need(request.player.goodsCount(HUNT_HELP_CARD) > 0, NO_HELP_CARD);
    int64_t* slot = freeSlot(request.player);
    request.need(slot, HELPERS_COMPLETE);
    request.payGoods(HUNT_HELP_CARD, 1);
    *slot = HUNT_HELP_CARD;
    hunt(request).Flag[HUNT_END] -= HUNT_HELP_CARD_SECONDS;
}

void requestHelp(Request& request) {
    const int64_t id = request.integer(1);
    request.need(request.player.friends.has(id) && hunt(request).Flag[HUNT_END] != 0, NO_HUNT_TO_HELP);
    const int64_t asked = joinedId(15, id), helped = joinedId(16, id);
    request.need(!request.player.event(asked) && !request.player.event(helped), FRIEND_ASKED);
    request.player.today(asked);
    if (ServerPlayer* other = request.server.player(id))
        sendMailFrom(profileOf(request.player), *other, MAIL_TYPE_HUNTTREASURE);
    else request.server.later(request.player, 60, "huntHelp", id);
}

void friendHelps(Server&, ServerPlayer& player, const Value& id) { helpWithHunt(player, integer(id)); }

void getHuntTreasure(Request& request) {
    auto& flag = hunt(request).Flag;
    request.need(flag[HUNT_END] != 0, HUNT_NOT_BEGUN);
    request.need(request.now >= flag[HUNT_END], HUNT_NOT_OVER);
    request.rewardDrop(treasureRow(flag[HUNT_LEVEL])->DropID);
    flag[HUNT_LEVEL] = 1;
    flag[HUNT_END] = 0;
    for (auto& [id, friendRecord] : request.player.friends.all())
        if (request.player.event(joinedId(15, id))) request.player.events.remove(joinedId(15, id));
}

}  // namespace

void helpWithHunt(ServerPlayer& player, int64_t helper) {
    int64_t* slot = freeSlot(player);
    if (!slot || player.event(joinedId(16, helper))) return;
    *slot = helper;
    auto& dig = player.event(COOL_HUNT_TREASURE)->Flag;
    dig[HUNT_END] -= treasureRow(dig[HUNT_LEVEL])->ShortenTime;
    player.events.remove(joinedId(15, helper));
    player.today(joinedId(16, helper));
    player.push(SYS_BASIC, "refreshHuntUI");
}

void loadMineAnswers() {
    answer(SYS_BASIC, "levelUpMineGet", mineLevelUp<MINE_OUTPUT>);
    answer(SYS_BASIC, "levelUpMineWorker", mineLevelUp<MINE_OVERSEERS>);
    answer(SYS_BASIC, "levelUpMineStorage", mineLevelUp<MINE_STORE>);
    everyLogin(SYS_BASIC, "autoGetMine", fillStore);
    answer(SYS_BASIC, "getMoneyFromMine", getMoneyFromMine);
    answer(SYS_BASIC, "refreshHuntTreasure", refreshHuntTreasure);
    answer(SYS_BASIC, "startHuntTreasure", startHuntTreasure);
    answer(SYS_BASIC, "useFriendAssistCard", useFriendAssistCard);
    answer(SYS_BASIC, "requestHelpHuntTreasure", requestHelp);
    answer(SYS_BASIC, "getHuntTreasure", getHuntTreasure);
    onTime("huntHelp", friendHelps);
}
