// A player on a server of his own. He reads his records, and changes them by operations alone.
#pragma once

#include "battle/rules/world.h"
#include "profile/army_record.h"
#include "server/server.h"
#include "tools/balance/ledger.h"

constexpr int64_t DRAGON_SOUL = 1002;                       // its record among the heroes
constexpr int64_t FIRST_PILL = 500001, LAST_PILL = 500006;  // of experience
constexpr int64_t DRAGON_FRAGMENT = 520005, DRAGON_ESSENCE = 520006, SOUL_STONE = 520013, TRIAL_COIN = 540009;

class Player {
public:
    // His world begins with him. A new folder keeps it.
    Player(int seed, double now, bool inTown, const std::string& folder, int64_t army = ArmyType_Normal);
    const bool inTown;   // he also goes to the older town, and keeps what it asks for
    const int64_t army;  // the line-up that he keeps at its best; the others follow it

    // ---- What he has
    const ServerPlayer& records() const { return self; }
    const BasicRecord& basic() const { return self.basic.read(); }
    int64_t goods(int64_t id) const { return self.goodsCount(id); }
    // The flags of a timed event; zeros where it is missing or over.
    decltype(CooldownRecord::Flag) flags(int64_t event) const;
    std::vector<const CardRecord*> march() const;  // those of his line-up
    int64_t stage() const;
    int64_t bestStage() const;
    int64_t strength() const { return self.armies.read(army)->fightStrenth; }
    std::vector<ProfilePtr> ranking(int64_t PlayerProfile::*value);

    // ---- Operations. What they bring and cost is entered under the errand that he is on.
    Ledger ledger;
    std::string errand;
    Value answer;  // the extra value of the last one
    // False if the server refuses.
    bool tries(SystemId system, const std::string& operation, const auto&... arguments) {
        return send(system, operation, Value::array({Value(arguments)...})) == 0;
    }
    // A refusal is a fault of the game or of this player, and ends the month.
    const Value& ask(SystemId system, const std::string& operation, const auto&... arguments) {
        return askWith(system, operation, Value::array({Value(arguments)...}));
    }
    const Value& askWith(SystemId system, const std::string& operation, const Value& arguments);

    // ---- Time
    void logIn();
    void pass(double seconds);

    // ---- Fights are the client's own, as are its plans for the equipment. They read the client's records.
    void renewClient() const;
    // Fights the world's next round, and lets its time pass at the world's rate. True if he has won.
    bool fight(GameScene& world);
    std::map<std::string, int> fights, victories;  // by errand

private:
    int64_t send(SystemId system, const std::string& operation, const Value& arguments);

    Server server;
    ServerPlayer& self;
    std::mt19937 luck;
};

// Gives the player of a kept world a guest account, and names that guest in the folder's device file. A game that opens
// the folder logs in as this player.
void letGuestIn(const std::string& folder);
