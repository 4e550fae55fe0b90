// A simulated player on a server of their own. The program reads the player's records, but changes them only by
// operations, as a client does.
#pragma once

#include "battle/rules/world.h"
#include "profile/army_record.h"
#include "server/server.h"
#include "tools/balance/ledger.h"

constexpr int64_t DRAGON_SOUL = 1002;                       // the dragon soul's record among the heroes
constexpr int64_t FIRST_PILL = 500001, LAST_PILL = 500006;  // the experience pills
constexpr int64_t DRAGON_FRAGMENT = 520005, DRAGON_ESSENCE = 520006, SOUL_STONE = 520013, TRIAL_COIN = 540009;

class Player {
public:
    // Creates a world with this player. `folder` keeps the world, and must not exist yet.
    Player(int seed, double now, bool inTown, const std::string& folder, int64_t army = ArmyType_Normal);
    // True if the player also uses the older town's forge, and saves gold coins and goods for it. False also for
    // players who only fetch rewards from the town.
    const bool inTown;
    const int64_t army;  // the line-up that the player keeps at its best; the others copy it

    // ---- What the simulated player has
    const ServerPlayer& records() const { return self; }
    const BasicRecord& basic() const { return self.basic.read(); }
    int64_t goods(int64_t id) const { return self.goodsCount(id); }
    // The flags of a timed event, or zeros if the event is missing or over.
    decltype(CooldownRecord::Flag) flags(int64_t event) const;
    std::vector<const CardRecord*> march() const;  // the heroes in line-up `army`
    int64_t stage() const;
    int64_t bestStage() const;
    int64_t strength() const { return self.armies.read(army)->fightStrenth; }
    std::vector<ProfilePtr> ranking(int64_t PlayerProfile::*value);

    // ---- Operations. The ledger enters what they bring and cost under the current `errand`
    Ledger ledger;
    std::string errand;
    Value answer;  // the extra value that the last operation returned
    // Sends an operation. Returns false if the server refuses it.
    bool tries(SystemId system, const std::string& operation, const auto&... arguments) {
        return send(system, operation, Value::array({Value(arguments)...})) == 0;
    }
    // Sends an operation that the server must accept. A refusal is a fault of the game or of this program, and throws.
    const Value& ask(SystemId system, const std::string& operation, const auto&... arguments) {
        return askWith(system, operation, Value::array({Value(arguments)...}));
    }
    const Value& askWith(SystemId system, const std::string& operation, const Value& arguments);

    // ---- The simulated player's clock
    void logIn();
    void pass(double seconds);

    // ---- Fights. The client's code plays them and plans the equipment; `renewClient` copies the records for it
    void renewClient() const;
    // Plays the next round of a fight, and advances the clock by the time that the round took. Returns true after a
    // victory.
    bool fight(GameScene& world);
    std::map<std::string, int> fights, victories;  // the numbers of fights and victories, by errand

private:
    int64_t send(SystemId system, const std::string& operation, const Value& arguments);

    Server server;
    ServerPlayer& self;
    std::mt19937 luck;
};

// Gives the player of a kept world a guest account, and names that guest in the folder's device file. A game that opens
// the folder logs in as this player.
void letGuestIn(const std::string& folder);
