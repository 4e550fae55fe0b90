// A player on the server, with one set of records for each unit of the player's data.
#pragma once

#include "home/coin_record.h"
#include "profile/player_base_record.h"
#include "profile/vip_tables.h"
#include "server/notes.h"
#include "server/records.h"

// The types of records are only declared here. A file that reads a player's heroes includes `heroes/card_record.h`, and
// so on. So a new key of a record only recompiles the files that use this record.
struct ArmyRecord;
struct CardRecord;
struct CityMapRecord;
struct DungeonRecord;
struct FriendRecord;
struct GoodsRecord;
struct HangupRecord;
struct InstanceRecord;
struct ItemGroupRecord;
struct ItemRecord;
struct MailRecord;
struct MapRecord;
struct MarchRecord;
struct MessageRecord;
struct SpecialDataRecord;
struct SpecialRankRecord;
struct TaskRecord;
namespace puzzle {
struct MissionRecord;
}

class ServerPlayer {
public:
    // The constructor is defined in player.cpp, which knows all types of records.
    explicit ServerPlayer(int64_t id);
    ~ServerPlayer();
    ServerPlayer(const ServerPlayer&) = delete;
    const int64_t id;

    One<PlayerBaseRecord> base;
    One<BasicRecord> basic;
    One<CoinRecord> coin;
    Many<CardRecord> cards;
    Many<ArmyRecord> armies;
    Many<puzzle::MissionRecord> missions;
    Many<MapRecord> maps;
    Many<GoodsRecord> goods;
    Many<FriendRecord> friends;
    Many<MailRecord> mails;
    Many<CooldownRecord> events;
    Many<ItemRecord> items;
    Many<DungeonRecord> dungeons;
    Many<InstanceRecord> instances;
    Many<TaskRecord> tasks;
    Many<MarchRecord> march;
    Many<SpecialRankRecord> ranks;
    Many<SpecialDataRecord> specialData;
    Many<MessageRecord> messages;
    Many<HangupRecord> hangups;
    Many<CityMapRecord> cityMaps;
    Many<ItemGroupRecord> itemGroups;

    // All units of the player's records, in the order in which they are sent at login.
    const std::vector<Records*> units{&base,      &basic,   &cards,    &armies,    &missions,    &maps,
                                      &goods,     &friends, &mails,    &events,    &items,       &dungeons,
                                      &instances, &tasks,   &march,    &ranks,     &specialData, &messages,
                                      &coin,      &hangups, &cityMaps, &itemGroups};
    Records* unit(int64_t system) const;
    Records* unit(const std::string& name) const;  // finds a unit by the client's name for it, such as "mBasicInfo"

    bool touched() const;  // true if a record or a note of the player may have changed
    void undo();
    void keep();

    // Sends the client an additional entry after the player's next changed records: `push(SYS_HANGUP, "revive")`.
    void push(int64_t system, const std::string& operation, const Value& extra = Value::object());
    // Returns an entry for each changed record, and then the additional entries of `push`. They become part of the
    // server's answer. The record that the client's request was about is left out, because the answer has a separate
    // entry for it. This is the record `own` of the unit `asked`.
    Value changes(const Records* asked = nullptr, std::optional<int64_t> own = {}) const;

    Notes notes;
    // True if an older build's save was converted in memory, but not yet on disk. The next change then writes all of
    // the player's records.
    bool leftFormerTables = false;

    // The player's game day. It follows the clock, but stays if the clock is set back by a day or two.
    int64_t gameDay() const;

    // The heroes' strengths and the dragon soul, as `renewStrengths` last computed them. Not kept on disk.
    struct Reckoned {
        std::pair<int64_t, int64_t> ensign;                  // the dragon soul's kind and level
        std::vector<std::pair<CardRecord, int64_t>> heroes;  // the heroes' strengths without equipment, by hero id
    } reckoned;

    // True after the player was told that equipment was lost because the bag is full. They are told again only after
    // another piece has found a place. Not kept on disk.
    bool knowsOfFullBag = false;

    // True after the reward for an absence couldn't be stored, for example on a full disk. `lastSeen` then stays as it
    // is, and the next request tries again. Not kept on disk.
    bool absenceIsUnpaid = false;

    // ---- Timed events
    // Returns one of the player's timed events; null if it is missing or has ended.
    CooldownRecord* event(int64_t id);
    // Returns one of the player's timed events. If it isn't running, begins it; `type` and `amount` then say when it
    // ends.
    CooldownRecord& event(int64_t id, CooldownType type, int64_t amount = 0);
    // Returns one of the player's timed events. If it isn't running, begins it; it then lasts until the game day ends.
    CooldownRecord& today(int64_t id);

    // ---- Heroes, goods and equipment that the player gets
    CardRecord& addCard(int64_t dataId);
    int64_t heroesGained() const;  // also counts heroes who are gone, because they were used to raise others
    void addGoods(int64_t dataId, int64_t count);
    int64_t freeItemPlaces() const;  // worn equipment takes no place in the bag
    // Adds a piece of equipment, even if the bag is full. `luck`, from 0 to 1, decides how good the piece's own bonus
    // is.
    ItemRecord& addItem(int64_t dataId, double luck);
    int64_t goodsCount(int64_t dataId) const;
    int vipLevel() const { return GetVipLevel(basic.read()); }

private:
    struct Push {
        const Records* unit;
        std::string operation;
        Value extra;
    };
    std::vector<Push> pushes;
};

struct VisitNotes {
    int64_t day = 0;        // the player's game day
    int64_t dayBefore = 0;  // the game day that began for the player before `day`
    int64_t dayTurned = 0;  // when this game day began for the player
    int64_t lastSeen = 0;   // the time of the player's last request
    static void registerKeys(Keys<VisitNotes>& keys);
};

// Returns the server's time. The client's clock follows it from the login on.
int64_t serverNow();
// Returns the last second of the game day to which a time belongs.
int64_t endOfGameDay(int64_t time);
