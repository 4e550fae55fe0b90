// Fights that the server pays for. The operation that gets a fight ready opens it here, and the upload of its result
// ends it. An upload that is repeated after a lost connection gets the last answer again, and nothing is paid twice.
#pragma once

#include <span>

#include "server/request.h"

struct KeptFight {
    bool open = false;
    Value about;   // what must be known of the fight when its result is uploaded
    Value check;   // the check values of the player's line-up
    Value answer;  // the answer to the last upload of the fight's result
    static void registerKeys(Keys<KeptFight>& keys);
};
struct FightNotes {
    std::map<std::string, KeptFight> byMode;
    static void registerKeys(Keys<FightNotes>& keys);
};

// Returns the line-up that the player uses in a game mode: the mode's own, or the main one if the player never changed
// it. Null if there is none.
const ArmyRecord* lineUpInUse(const ServerPlayer& player, int64_t army);

// Opens a fight. `army` is the line-up whose check values the upload of the result must repeat; 0 for none. `about` is
// what must be known of the fight when its result is uploaded.
void openFight(Request& request, const std::string& mode, int64_t army = 0, Value about = Value::object());

// Returns the fight that is open in a game mode. If none is open, returns the mode's last fight.
KeptFight lastFight(const ServerPlayer& player, const std::string& mode);

// Returns what a fight's enemies drop, for the client to show. The drops are rolled when the fight opens. The fight
// keeps the seed, so that a victory pays the same.
Value dropTable(const std::vector<Reward>& drops);

// Ends the open fight. `honest` is false if the check values don't match. The fight then counts as lost, because an
// error would leave the player no way out of it. `checks` is the number of the argument that holds the first of the two
// values; 0 if the mode has none.
using FightEnd = std::function<void(const Value& about, bool honest)>;
void closeFight(Request& request, const std::string& mode, int checks, const FightEnd& end);

// Returns the shortest time, in seconds, in which the player's marching heroes can beat these monsters. The monsters
// belong to a stage or to a guard boss. Returns nothing if the heroes are too weak to win at all. Luck and taps are
// counted in the player's favour.
std::optional<double> shortestVictory(const ServerPlayer& player, std::span<const int> monsters, int level);

// Returns rewards in the form that the fights' result screens expect: triples of type, id and count. A screen adds up
// equal ones and shows the first six, so diamonds come first.
Value rewardTriples(const Value& rewardTab);
