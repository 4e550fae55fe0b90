// The gold mine and the treasure hunt.
#include "server/answers/mine.h"

#include "home/mine/mine_rules.h"
#include "server/answers.h"
#include "server/answers/mails.h"
#include "server/line_ups.h"
#include "server/server.h"

namespace {

// ---- The mine: output, overseers and store have levels of their own

constexpr int64_t KEY = 520009, KEY_TAKES = 500;

CooldownRecord& mineEvent(Request& request, int64_t id) {
    CooldownRecord* event = request.player.event(id);
    request.need(event);
    return *event;
}

int64_t mineValue(int64_t track, int64_t level) { return Repository.Mine[track * 1000 + level]->Value; }

// Brings into the store what has been dug since the last output.
void fillStore(Request& request) {
    CooldownRecord &output = mineEvent(request, COOL_MINE_GET), &store = mineEvent(request, COOL_MINE_STORAGE);
    const int64_t interval =
        mineOutputSeconds(request.player.cards.all(), mineEvent(request, COOL_MINE_WORKER).Flag[0]);
    int64_t& last = output.Flag[1];
    last = std::max(last, output.OccurTime);
    const int64_t outputs = std::max<int64_t>(request.now - last, 0) / interval;
    last += outputs * interval;
    const int64_t most = mineValue(3, store.Flag[0]);
    store.Flag[1] = std::max(store.Flag[1], std::min(store.Flag[1] + outputs * mineValue(1, output.Flag[0]), most));
}

template <int TRACK, int64_t EVENT>
void mineLevelUp(Request& request) {
    enum { MONEY = 1, DIAMONDS };
    fillStore(request);
    int64_t& level = mineEvent(request, EVENT).Flag[0];
    const int64_t mode = request.integer(1);
    request.need(mode == MONEY || mode == DIAMONDS, ERROR_INDEX);
    auto row = Repository.Mine[TRACK * 1000 + level];
    request.need(row && Repository.Mine[TRACK * 1000 + level + 1]);
    if (mode == MONEY) request.payMoney(row->Gold);
    else request.payDiamonds(row->Diamonds);
    ++level;
}

void getMoneyFromMine(Request& request) {
    fillStore(request);
    int64_t& held = mineEvent(request, COOL_MINE_STORAGE).Flag[1];
    request.need(held > 0);
    request.payGoods(KEY, 1);
    const int64_t taken = std::min(held, KEY_TAKES);
    held -= taken;
    request.player.basic->Money += taken;
}

// ---- The hunt

constexpr int64_t REFRESH_CARD = 520008, HELP_CARD = 520007, HELP_CARD_SECONDS = 1800;
enum { LEFT, LEVEL, END };  // flags of the hunt's event

Row<TreasurehuntRow> treasure(int64_t level) { return Repository.Treasurehunt[1000 + level]; }
CooldownRecord& hunt(Request& request) { return mineEvent(request, COOL_HUNT_TREASURE); }

void refreshHuntTreasure(Request& request) {
    auto& flag = hunt(request).Flag;
    request.need(flag[END] == 0, -1);
    request.need(flag[LEFT] > 0, -2);
    request.need(request.player.goodsCount(REFRESH_CARD) > 0, -3);
    request.need(flag[LEVEL] < 5, -4);
    request.payGoods(REFRESH_CARD, 1);
    const bool risen = request.server.chance(treasure(flag[LEVEL])->RefreshRate / 10000.);
    flag[LEVEL] += risen;
    request.extra["succ"] = risen;
}

void startHuntTreasure(Request& request) {
    auto& flag = hunt(request).Flag;
    request.need(flag[LEFT] > 0 && flag[END] == 0);
    --flag[LEFT];
    flag[END] = request.now + treasure(flag[LEVEL])->DemandTime;
    mineEvent(request, COOL_HUNT_ASSIST).Flag = {};
}

// Takes a free help slot of the running dig.
int64_t* freeSlot(ServerPlayer& player) {
    CooldownRecord *dig = player.event(COOL_HUNT_TREASURE), *helps = player.event(COOL_HUNT_ASSIST);
    if (!dig || !helps || dig->Flag[END] == 0) return nullptr;
    const size_t slots = size_t(treasure(dig->Flag[LEVEL])->AssistNumber);
    auto free = std::find(helps->Flag.begin(), helps->Flag.begin() + std::min<size_t>(slots, 6), 0);
    return free == helps->Flag.begin() + std::min<size_t>(slots, 6) ? nullptr : &*free;
}

void useFriendAssistCard(Request& request) {
    request.need(hunt(request).Flag[END] != 0);
    request.need(request.player.goodsCount(HELP_CARD) > 0, -1);
    int64_t* slot = freeSlot(request.player);
    request.need(slot, -2);
    request.payGoods(HELP_CARD, 1);
    *slot = HELP_CARD;
    hunt(request).Flag[END] -= HELP_CARD_SECONDS;
}

void requestHelp(Request& request) {
    const int64_t id = request.integer(1);
    request.need(request.player.friends.has(id) && hunt(request).Flag[END] != 0, -1);
    const int64_t asked = joinedId(15, id), helped = joinedId(16, id);
    request.need(!request.player.event(asked) && !request.player.event(helped), -2);
    request.player.today(asked);
    if (ServerPlayer* other = request.server.player(id))
        sendMailFrom(profileOf(request.player), *other, MAIL_TYPE_HUNTTREASURE);
    else request.server.later(request.player, 60, "huntHelp", id);
}

void friendHelps(Server&, ServerPlayer& player, const Value& id) { helpWithHunt(player, integer(id)); }

void getHuntTreasure(Request& request) {
    auto& flag = hunt(request).Flag;
    request.need(flag[END] != 0, -1);
    request.need(request.now >= flag[END], -2);
    request.rewardDrop(treasure(flag[LEVEL])->DropID);
    flag[LEVEL] = 1;
    flag[END] = 0;
    for (auto& [id, friendRecord] : request.player.friends.all())
        if (request.player.event(joinedId(15, id))) request.player.events.remove(joinedId(15, id));
}

}  // namespace

// A friend helps once a day.
void helpWithHunt(ServerPlayer& player, int64_t helper) {
    int64_t* slot = freeSlot(player);
    if (!slot || player.event(joinedId(16, helper))) return;
    *slot = helper;
    auto& dig = player.event(COOL_HUNT_TREASURE)->Flag;
    dig[END] -= treasure(dig[LEVEL])->ShortenTime;
    player.events.remove(joinedId(15, helper));
    player.today(joinedId(16, helper));
    player.push(SYS_BASIC, "refreshHuntUI");
}

void loadMineAnswers() {
    answer(SYS_BASIC, "levelUpMineGet", mineLevelUp<1, COOL_MINE_GET>);
    answer(SYS_BASIC, "levelUpMineWorker", mineLevelUp<2, COOL_MINE_WORKER>);
    answer(SYS_BASIC, "levelUpMineStorage", mineLevelUp<3, COOL_MINE_STORAGE>);
    answer(SYS_BASIC, "autoGetMine", fillStore);
    answer(SYS_BASIC, "getMoneyFromMine", getMoneyFromMine);
    answer(SYS_BASIC, "refreshHuntTreasure", refreshHuntTreasure);
    answer(SYS_BASIC, "startHuntTreasure", startHuntTreasure);
    answer(SYS_BASIC, "useFriendAssistCard", useFriendAssistCard);
    answer(SYS_BASIC, "requestHelpHuntTreasure", requestHelp);
    answer(SYS_BASIC, "getHuntTreasure", getHuntTreasure);
    onTime("huntHelp", friendHelps);
}
