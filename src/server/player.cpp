#include "server/player.h"

#include "guild/union/union_rules.h"
#include "heroes/card_record.h"
#include "home/hangup_record.h"
#include "home/town/dungeon_record.h"
#include "host/clock.h"
#include "items/equipment/equipment_stats.h"
#include "items/equipment/item_group_record.h"
#include "items/equipment/item_record.h"
#include "items/goods_record.h"
#include "modes/campaign/city_map_record.h"
#include "modes/campaign/map_record.h"
#include "modes/challenges/instance_record.h"
#include "modes/challenges/march_record.h"
#include "profile/army_record.h"
#include "profile/special_data_record.h"
#include "profile/special_rank_record.h"
#include "puzzle/mission_record.h"
#include "quests/task_record.h"
#include "runtime/coin.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "server/line_ups.h"
#include "server/strength.h"
#include "social/friend_record.h"
#include "social/mail_record.h"
#include "social/message_record.h"

int64_t serverNow() { return int64_t(std::floor(hostClock.now())); }

int64_t endOfGameDay(int64_t time) { return (gameDayOf(time) + 1) * ONE_DAY_SEC - DailyRefreshTime - 1; }

void VisitNotes::registerKeys(Keys<VisitNotes>& keys) {
    keys.registerKey("day", &VisitNotes::day);
    keys.registerKey("dayBefore", &VisitNotes::dayBefore);
    keys.registerKey("dayTurned", &VisitNotes::dayTurned);
    keys.registerKey("lastSeen", &VisitNotes::lastSeen);
}

ServerPlayer::ServerPlayer(int64_t id) : id(id) {}
ServerPlayer::~ServerPlayer() = default;

Records* ServerPlayer::unit(int64_t system) const {
    for (Records* records : units)
        if (records->name.system == system) return records;
    return nullptr;
}

Records* ServerPlayer::unit(const std::string& name) const {
    for (Records* records : units)
        if (records->name.object == name) return records;
    return nullptr;
}

void ServerPlayer::push(int64_t system, const std::string& operation, const Value& extra) {
    pushes.push_back({unit(system), operation, extra});
}

Value ServerPlayer::changes(const Records* asked, std::optional<int64_t> own) const {
    Value entries = Value::array();
    for (Records* records : units)
        if (records != asked) records->tell(entries, {});
    if (asked) asked->tell(entries, own);
    // The additional entries that `push` has requested are made last. If the unit has only one record, such an entry
    // also brings the record's changed values, which must be the final ones.
    for (const Push& push : pushes) entries.push_back(push.unit->answer(push.operation, 0, push.extra, {}));
    return entries;
}

bool ServerPlayer::touched() const { return std::ranges::any_of(units, &Records::touched) || !notes.changed().empty(); }

void ServerPlayer::undo() {
    for (Records* records : units) records->undo();
    pushes.clear();
    notes.undo();
}

void ServerPlayer::keep() {
    for (Records* records : units) records->keep();
    pushes.clear();
    notes.keep();
}

int64_t ServerPlayer::gameDay() const { return std::max(notes.read<VisitNotes>().day, gameDayOf(serverNow())); }

// ---- Timed events

CooldownRecord* ServerPlayer::event(int64_t id) {
    // An event that has ended stays until the next game day. It goes on if the clock is set back.
    const CooldownRecord* record = events.read(id);
    return record && !record->endedBefore(serverNow()) ? events.find(id) : nullptr;
}

CooldownRecord& ServerPlayer::event(int64_t id, CooldownType type, int64_t amount) {
    if (CooldownRecord* running = event(id)) return *running;
    return events.add(makeCooldown(id, type, amount, 0, serverNow()));
}

CooldownRecord& ServerPlayer::today(int64_t id) {
    return event(id, COOLDOWN_SEC, endOfGameDay(gameDay() * ONE_DAY_SEC) - serverNow());
}

// ---- Heroes, goods and equipment that the player gets

namespace {
struct HeroNotes {
    int64_t last = 0;  // the id of the player's newest hero
    static void registerKeys(Keys<HeroNotes>& keys) { keys.registerKey("lastCard", &HeroNotes::last); }
};
}  // namespace

CardRecord& ServerPlayer::addCard(int64_t dataId) {
    // The first hero has the id 1001, the dragon soul 1002. The id of a hero who is gone is never used again.
    int64_t& last = notes.of<HeroNotes>().last;
    last = std::max({last, int64_t(1000), cards.all().empty() ? 0 : cards.all().rbegin()->first}) + 1;
    CardRecord card;
    card.UUID = last;
    card.DataID = dataId;
    card.Level = card.Quality = card.isWork = 1;
    card.SkillLv.fill(1);
    card.HP = 100;
    card.ChartValue = [&] {
        std::array<int64_t, 6> values{};
        std::ranges::copy(Repository.Card[dataId]->ChartValue, values.begin());
        return values;
    }();
    event(COOL_CARD_GET * 1000 + dataId % 1000, COOLDOWN_INFI);  // the event id's last three digits name the hero
    bool marches = canMarch(*this, dataId);
    CardRecord& added = cards.add(card);
    if (marches) joinMarch(*this, added);
    return added;
}

int64_t ServerPlayer::heroesGained() const {
    // The ids count the heroes, because none is used again. The dragon soul has taken one of them.
    const int64_t newest = cards.all().empty() ? 0 : cards.all().rbegin()->first;
    return std::max<int64_t>(std::max(newest, notes.read<HeroNotes>().last) - ENSIGN_UUID + 1, 1);
}

void ServerPlayer::addGoods(int64_t dataId, int64_t count) {
    if (GoodsRecord* held = goods.find(dataId)) held->Count += count;
    else goods.add({dataId, count, 0});
}

int64_t ServerPlayer::freeItemPlaces() const {
    int64_t free = basic.read().ItemPackageNum;
    for (auto& [uuid, piece] : items.all()) free -= !piece.isOlder();
    for (auto& [id, column] : itemGroups.all())
        free += std::ranges::count_if(column.ItemID, [](int64_t piece) { return piece != 0; });
    return free;
}

ItemRecord& ServerPlayer::addItem(int64_t dataId, double luck) {
    ItemRecord item;
    item.UUID = ++basic->ItemUUID;
    item.DataID = dataId;
    item.SubClassVal = rollBetween(Repository.Item[dataId]->MinStatsID, Repository.Item[dataId]->MaxStatsID, luck);
    return items.add(item);
}

int64_t ServerPlayer::goodsCount(int64_t dataId) const {
    const GoodsRecord* held = goods.read(dataId);
    return held ? held->Count : 0;
}

// ---- The operations with which changed records are sent to the client

Told toldAs(const BasicRecord* before, const BasicRecord* after) {
    if (before->unionID == 0 && after->unionID != 0)  // the union has accepted the player's application
        return {"joinUnion", Value::array({after->unionID, int(UNION_JOINED)})};
    if (before->Gold != after->Gold) return {"addGold"};
    if (before->Money != after->Money) return {"addMoney"};
    if (before->Cup != after->Cup) return {"addCup"};
    return {};
}

Told toldAs(const GoodsRecord* before, const GoodsRecord* after) {
    if (after && after->Count > (before ? before->Count : 0)) return {"addItem", {{"itemId", after->DataId}}};
    return {};
}

Told toldAs(const ItemRecord* before, const ItemRecord*) { return {before ? "JustUpdateData" : "add"}; }

Told toldAs(const CardRecord* before, const CardRecord* after) {
    if (!after) return {};
    return before ? Told{"cardLvUp", {{"uuid", after->UUID}}} : Told{"get"};
}

Told toldAs(const FriendRecord* before, const FriendRecord*) { return {before ? "JustUpdateData" : "acceptFriend"}; }

Told toldAs(const MailRecord* before, const MailRecord* after) {
    return {!before ? "newMail" : !after ? "delOneMail2" : "JustUpdateData"};
}

Told toldAs(const TaskRecord*, const TaskRecord* after) {
    if (!after) return {};
    return {"update", {{"TaskID", after->TaskID}}};
}

Told toldAs(const ArmyRecord* before, const ArmyRecord* after) {
    if (!before || !after || after->ArmyIndex != ArmyType_Normal || before->fightStrenth == after->fightStrenth)
        return {"set"};
    return {"updateTop", {{"before", before->fightStrenth}, {"after", after->fightStrenth}}};
}

Told toldAs(const CoinRecord*, const CoinRecord*) { return {"update"}; }
Told toldAs(const HangupRecord*, const HangupRecord*) { return {"update"}; }
Told toldAs(const MapRecord*, const MapRecord*) { return {"update"}; }
Told toldAs(const CityMapRecord*, const CityMapRecord*) { return {"update"}; }

Told toldAs(const CooldownRecord*, const CooldownRecord* after) {
    bool mineOrHunt = after && after->ID >= COOL_MINE_GET && after->ID <= COOL_HUNT_HELP_OTHERS;
    return {mineOrHunt ? "updateMine" : "JustUpdateData"};
}
