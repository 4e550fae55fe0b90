#include "server/new_player.h"

#include "heroes/card_record.h"
#include "home/hangup_record.h"
#include "home/town/dungeon_record.h"
#include "items/equipment/item_group_record.h"
#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/city_map_record.h"
#include "modes/challenges/instance_record.h"
#include "modes/challenges/march_record.h"
#include "profile/army_record.h"
#include "profile/role_level.h"
#include "quests/task_ids.h"
#include "quests/task_record.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "runtime/reward_table.h"
#include "server/answers/puzzle.h"
#include "server/answers/shops.h"
#include "server/answers/stage_run.h"
#include "server/line_ups.h"
#include "server/server.h"
#include "server/session.h"
#include "server/strength.h"
#include "server/timed_events.h"

namespace {
constexpr int64_t FIRST_HERO = 50200024;
constexpr int64_t FIRST_ENSIGN = 55000001;

template <class Record>
void addMissing(Many<Record>& records, const Record& record) {
    if (!records.has(record.key())) records.add(record);
}

// Makes sure that the player has the dragon soul and a hero who marches.
void completeCards(ServerPlayer& player) {
    CardRecord ensign;
    ensign.UUID = ENSIGN_UUID;
    ensign.DataID = FIRST_ENSIGN;
    ensign.Level = ensign.Quality = 1;
    ensign.chosenSkill() = 1;
    ensign.SkillLv.fill(1);
    addMissing(player.cards, ensign);

    if (marchingHeroes(player) > 0) return;
    const auto heroes = heroesOf(player);
    if (heroes.empty()) player.addCard(FIRST_HERO);
    else joinMarch(player, player.cards[heroes.front()->UUID]);
}

void completeTasks(ServerPlayer& player) {
    int64_t now = serverNow();
    for (int64_t id : Repository.Task.ids()) {
        addMissing(player.tasks,
                   isDailyChest(id) ? TaskRecord{id} : TaskRecord{id, 0, Repository.Task[id]->Count, 0, now});
    }
    addMissing(player.tasks, {AchieveChestTaskID});
    for (int chain = 0; chain <= 17; ++chain) addMissing(player.tasks, {AchieveID(chain)});
    for (int guide = 0; guide <= 15; ++guide) addMissing(player.tasks, {GuideTaskID(guide), 0, 1});
    static constexpr RewardTable welfare{"Welfare_Activity_Data"};
    for (int64_t n = 1; n <= welfare.size(); ++n)
        addMissing(player.tasks, {WelfareID(int(n)), 0, welfare[n].needs(), 0, now});
}
}  // namespace

void createPlayer(Server& server, ServerPlayer& player, const Login& login, int64_t worldBegan) {
    int64_t now = serverNow();
    player.notes.of<VisitNotes>().day = gameDayOf(now);
    restartStageRun(player, now);
    PlayerBaseRecord& base = *player.base;
    base.accountId = login.account;
    base.serverUUID = login.serverUuid;
    base.osType = login.osType;
    base.registTime = base.loginTime = base.lastLoginTime = now;
    base.bFirstLogin = 1;

    BasicRecord& basic = *player.basic;
    basic.MaxMap = basic.HistoryMaxMap = 100001;
    basic.MaxMap2 = 1001;
    basic.RoleLV = 1;
    basic.MaxWorkCard = 2;
    basic.Stamina = basic.MaxStamina = RoleLvUpExpend(1).stamina;

    player.armies.add({ArmyType_Normal});
    player.itemGroups.add({1001});
    player.addCard(FIRST_HERO);
    player.event(COOL_ROOKIE_TIME, COOLDOWN_SEC, 7200);
    completePlayer(server, player, worldBegan);
}

void completePlayer(Server& server, ServerPlayer& player, int64_t worldBegan) {
    for (int64_t army = ArmyType_Normal; army <= ArmyType_WorldBoss; ++army) addMissing(player.armies, {army});
    for (int64_t army : {ArmyType_Campaign, ArmyType_AllCardsStrength, ArmyType_TopStrength})
        addMissing(player.armies, {army});
    for (int64_t id : Repository.Instance.ids()) {
        addMissing(player.armies, {id});
        addMissing(player.instances, {id});
    }
    for (int64_t column = 1001; column <= 1006; ++column) addMissing(player.itemGroups, {column});
    completeCards(player);
    for (int64_t id : Repository.HangUp.ids()) addMissing(player.hangups, {id});
    if (!puzzle::isPuzzlePlayer(player.basic.read())) addMissing(player.cityMaps, {player.basic.read().MaxMap2});
    completeTasks(player);
    for (int64_t n = 1; n <= 6; ++n) addMissing(player.dungeons, {1000 + n, 10000 + n});
    for (int64_t stage = 1; stage <= 15; ++stage) {
        MarchRecord march{1000 + stage};
        auto& enemies = Repository.March[100000 + stage]->EnemyId;
        std::copy(enemies.begin(), enemies.end(), march.EnemyId.begin());
        addMissing(player.march, march);
    }
    for (int64_t first : {1001, 2001}) {
        MapRecord map{first};
        map.GetFlag = "000";
        addMissing(player.maps, map);
    }
    completeEvents(player, worldBegan);
    for (int shop = 1; shop <= SHOPS; ++shop)
        if (!player.events.has(shopEvent(shop))) renewShop(server, player, shop);
    if (puzzle::isPuzzlePlayer(player.basic.read())) puzzle::completePuzzlePlayer(player);
    renewStrengths(player);
}
