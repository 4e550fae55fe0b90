// Does the simulated player's errands, which take a few taps while the heroes fight by themselves: rewards, the mine,
// friends.
#include "home/mine/mine_rules.h"
#include "items/code_words.h"
#include "items/goods_record.h"
#include "profile/feature_gates.h"
#include "quests/task_ids.h"
#include "runtime/game_clock.h"
#include "social/friend_record.h"
#include "tools/balance/habits.h"

namespace {

void claimTasks(Player& player) {
    player.errand = "daily tasks";
    for (int64_t task : Repository.Task.ids())
        if (!isDailyChest(task)) player.tries(SYS_TASK, "getTaskReward", task);
    for (int chest : DAILY_CHESTS) player.tries(SYS_TASK, "getTaskReward", chest);

    player.errand = "achievements";
    for (int chain = 0; Repository.Achieve[AchieveID(chain)]; ++chain)
        while (player.tries(SYS_TASK, "getOneAchieveReward", AchieveID(chain))) {
        }
    while (player.tries(SYS_TASK, "getOneAchieveReward", AchieveChestTaskID)) {
    }
}

// Enlarges the mine. This pays only while the player has keys enough to empty it.
void widenMine(Player& player, MineTrack narrowest) {
    if (spareCoins(player) <= 0) return;
    player.tries(SYS_BASIC, narrowest == MINE_STORE ? "levelUpMineStorage" : "levelUpMineGet", MINE_PAY_MONEY);
    if (player.flags(COOL_MINE_WORKER)[0] < std::ssize(player.march()))
        player.tries(SYS_BASIC, "levelUpMineWorker", MINE_PAY_MONEY);
}

void hunt(Player& player) {
    constexpr int64_t GOOD_ENOUGH = 4;  // the treasure level with which the player starts the hunt
    player.errand = "treasure hunt";
    player.tries(SYS_BASIC, "getHuntTreasure");
    while (player.flags(COOL_HUNT_TREASURE)[HUNT_LEVEL] < GOOD_ENOUGH &&
           player.tries(SYS_BASIC, "refreshHuntTreasure")) {
    }
    if (player.tries(SYS_BASIC, "startHuntTreasure")) player.tries(SYS_BASIC, "useFriendAssistCard");
}

}  // namespace

// Uses what is in the bag: pills become medals, valuables become coins and fragments become heroes. Also opens boxes
// and redeems code words.
void emptyBag(Player& player) {
    constexpr int64_t FIRST_SEAL = 500071, LAST_SEAL = 500074, LAST_FRAGMENT = 519999, HERO_BOX = 530013,
                      EQUIPMENT_BOX = 530024, VALUABLES = 540000;
    player.errand = "bag";
    for (auto [id, goods] : std::map(player.records().goods.all())) {
        const bool used = id <= LAST_FRAGMENT || id == HERO_BOX || id == EQUIPMENT_BOX ||
                          (id > VALUABLES && Repository.Goods[id]->SellPrice > 0);
        if (player.inTown && id >= FIRST_SEAL && id <= LAST_SEAL) continue;
        if (used && goods.Count > 0) player.tries(SYS_PACKAGE, "use", id, goods.Count);
    }
    player.errand = "code words";
    for (int64_t goods = FIRST_CODE_GOODS; const char* word : CODE_WORDS)
        if (player.goods(goods++) > 0) player.tries(SYS_BASIC, "VertifyRewardCode", word);
}

void claimRewards(Player& player) {
    player.errand = "sign-in";
    if (gameDayOf(player.basic().SignTime) < gameDayOf(serverNow())) player.tries(SYS_BASIC, "Sign");
    player.tries(SYS_BASIC, "SevenSign");
    player.tries(SYS_BASIC, "GetVipGiftReward", 1);
    player.errand = "mail";
    player.tries(SYS_MAIL, "getAllMail", Value::array({3, 5, 7}));
    claimTasks(player);
}

void collectRewards(Player& player) {
    if (player.basic().RookieStep <= STEP_CLAIM_STAR_UP) return;
    player.tries(SYS_BASIC, "joinDailyMapRank");
    claimRewards(player);
    emptyBag(player);
}

// Empties the gold mine and goes on treasure hunts. Emptying takes a key, so the player waits until the mine holds as
// much as a key can take.
void tendMine(Player& player) {
    if (!CheckOpenJK(player.basic())) return;
    player.errand = "mine";
    auto held = [&] { return player.flags(COOL_MINE_STORAGE)[1]; };
    const bool wasFull = held() >= mineRow(MINE_STORE, player.flags(COOL_MINE_STORAGE)[0])->Value;
    if (held() >= MINE_KEY_TAKES && player.goods(MINE_KEY) > 0) {
        while (held() >= MINE_KEY_TAKES && player.tries(SYS_BASIC, "getMoneyFromMine")) {
        }
        if (held() < MINE_KEY_TAKES) widenMine(player, wasFull ? MINE_STORE : MINE_OUTPUT);
    }
    hunt(player);
}

void greetFriends(Player& player) {
    if (!CheckOpenItem(player.basic())) return;
    player.errand = "friends";
    const auto& friends = player.records().friends.all();
    if (friends.empty())
        player.tries(SYS_SOCIAL, "makeFriend", field(at(player.ask(SYS_SOCIAL, "recommandFriend"), 1), "FriendId"));
    else player.tries(SYS_SOCIAL, "sendPower", friends.begin()->first);
}
