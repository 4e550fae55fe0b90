// Fights that count: a ready operation opens one, its upload ends it. An upload that comes again after a lost
// connection gets the last answer once more, and nothing is paid twice.
#pragma once

#include <span>

#include "server/request.h"

struct KeptFight {
    bool open = false;
    Value about;   // what its upload needs to know
    Value check;   // the line-up's check values
    Value answer;  // to the last upload
    static void registerKeys(Keys<KeptFight>& keys);
};
struct FightNotes {
    std::map<std::string, KeptFight> byMode;
    static void registerKeys(Keys<FightNotes>& keys);
};

// That line-up, or the main one while it was never changed. Null for none.
const ArmyRecord* lineUpInUse(const ServerPlayer& player, int64_t army);

// `army` is the line-up that the upload has to name, 0 for none; `about` is what the upload needs to know of the fight.
void openFight(Request& request, const std::string& mode, int64_t army = 0, Value about = Value::object());

// The one that is open, or was last.
KeptFight lastFight(const ServerPlayer& player, const std::string& mode);

// What the enemies of a fight carry, cast when it opens: the fight keeps the seed, and its victory pays the same.
Value dropTable(const std::vector<Reward>& drops);

// Ends the open fight. `honest` is false when the check values don't fit, which counts as lost: an error would leave
// the player without a way out of the fight. `checks` is the place of the first of the two values, 0 where the mode has
// none.
using FightEnd = std::function<void(const Value& about, bool honest)>;
void closeFight(Request& request, const std::string& mode, int checks, const FightEnd& end);

// Seconds of a fight that the heroes on duty need at the very least against these monsters of the stage run or of a
// guard boss. None if they are too weak to win at all. Luck and taps count in the player's favour.
std::optional<double> shortestVictory(const ServerPlayer& player, std::span<const int> monsters, int level);

// Rewards in the form of the fights' result screens: triples of type, id and count. A screen adds up what comes twice,
// and shows the first six, so diamonds lead.
Value rewardTriples(const Value& rewardTab);
