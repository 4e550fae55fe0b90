// A player as the server keeps him: one set of records for each unit of his data.
#pragma once

#include "home/coin_record.h"
#include "profile/player_base_record.h"
#include "profile/vip_tables.h"
#include "server/notes.h"
#include "server/records.h"

// Whoever reads a player's heroes includes `heroes/card_record.h`, and so on. A new key of a record then compiles only
// the files that use it.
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
    // Not inline, since only player.cpp knows all the records.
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

    // All of them in the order of their systems, as they are sent at the login.
    const std::vector<Records*> units{&base,      &basic,   &cards,    &armies,    &missions,    &maps,
                                      &goods,     &friends, &mails,    &events,    &items,       &dungeons,
                                      &instances, &tasks,   &march,    &ranks,     &specialData, &messages,
                                      &coin,      &hangups, &cityMaps, &itemGroups};
    Records* unit(int64_t system) const;
    Records* unit(const std::string& name) const;  // "mBasicInfo"

    bool touched() const;  // a record or a note may have changed
    void undo();
    void keep();

    // An entry of its own behind the changes that are told next: `push(SYS_HANGUP, "revive")`.
    void push(int64_t system, const std::string& operation, const Value& extra = Value::object());
    // The entries that tell his client all changes, then those that were pushed. Record `own` of the unit `asked` is
    // left to the operation's own entry.
    Value changes(const Records* asked = nullptr, std::optional<int64_t> own = {}) const;

    Notes notes;
    // His counts stand in today's tables, but on disk still in former ones: his next change is written with all of him.
    bool leftFormerTables = false;

    // The game day that he lives in: the clock's, unless that was set back by a day or two.
    int64_t gameDay() const;

    // The heroes' strengths as `renewStrengths` last reckoned them, and with which dragon soul. Not kept on disk.
    struct Reckoned {
        std::pair<int64_t, int64_t> ensign;                  // its kind and level
        std::vector<std::pair<CardRecord, int64_t>> heroes;  // without equipment, by their ids
    } reckoned;

    // He has heard that pieces are lost to a full bag, and needn't again before one has found a place. Not kept either.
    bool knowsOfFullBag = false;

    // True after the reward for an absence couldn't be stored, for example on a full disk. `lastSeen` then stays as it
    // is, and the next request tries again. Not kept on disk.
    bool absenceIsUnpaid = false;

    // ---- Timed events
    // Null for one that is missing or over.
    CooldownRecord* event(int64_t id);
    // The running one, or a new one that ends as `type` and `amount` say.
    CooldownRecord& event(int64_t id, CooldownType type, int64_t amount = 0);
    // The running one, or a new one that lasts until the game day turns.
    CooldownRecord& today(int64_t id);

    // ---- Gains
    CardRecord& addCard(int64_t dataId);
    void addGoods(int64_t dataId, int64_t count);
    int64_t freeItemPlaces() const;  // worn pieces take none
    // False when the bag is full. `luck`, from 0 to 1, is where the piece's own bonus lies between its bounds.
    bool addItem(int64_t dataId, double luck);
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
    int64_t day = 0;        // the game day that he lives in
    int64_t dayBefore = 0;  // the last game day before `day` on which the player's day turned
    int64_t dayTurned = 0;  // at this moment
    int64_t lastSeen = 0;   // his last request
    static void registerKeys(Keys<VisitNotes>& keys);
};

// The server's time, which the client's follows from the login on.
int64_t serverNow();
// The last second of a moment's game day.
int64_t endOfGameDay(int64_t time);
