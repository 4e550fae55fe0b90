// Requests of the main screen: speeding up its fights, and buying places for more marching heroes and for more
// treasures in use.
#include "items/older/treasure_rules.h"
#include "profile/army_record.h"
#include "quests/guide/guide_steps.h"
#include "server/answers.h"
#include "shop/prices.h"

namespace {

constexpr int64_t SPEEDUP_SECONDS = 1200;

struct SpeedUpNotes {
    int64_t countsAgain = 0;
    static void registerKeys(Keys<SpeedUpNotes>& keys) {
        keys.registerKey("speedUpCountsAgain", &SpeedUpNotes::countsAgain);
    }
};

void setSpeedUp(Request& request) {
    ServerPlayer& player = request.player;
    request.need(player.basic.read().RookieStep >= STEP_CLAIM_FIRST_STAGES);
    // If the player switches the speed-up off and on again before its time is over, it doesn't count for the
    // achievement again.
    int64_t& countsAgain = player.notes.of<SpeedUpNotes>().countsAgain;
    request.repeated = player.event(COOL_TWO_SPEEDUP) || request.now < countsAgain;
    if (!request.repeated) countsAgain = request.now + SPEEDUP_SECONDS;
    const CooldownRecord& event = player.event(COOL_TWO_SPEEDUP, COOLDOWN_SEC, SPEEDUP_SECONDS);
    request.extra = {{"ID", event.ID}, {"OccurTime", event.OccurTime}, {"EndTime", event.EndTime}};
}

void delSpeedUp(Request& request) {
    if (request.player.event(COOL_TWO_SPEEDUP)) request.player.events.remove(COOL_TWO_SPEEDUP);
}

void addWorkCardCount(Request& request) {
    auto& basic = request.player.basic;
    request.need(basic.read().MaxWorkCard < ARMY_PLACES, NO_MORE_PLACES);
    request.payDiamonds(workPlacePrice(basic.read()));
    ++basic->MaxWorkCard;
}

void addWorkTreasureCount(Request& request) {
    auto& basic = request.player.basic;
    request.need(basic.read().MaxWorkTreasure < MOST_TREASURE_PLACES, NO_MORE_PLACES);
    request.payDiamonds(treasurePlacePrice(basic.read()));
    request.player.event(COOL_TREASURE_WORKINDEX + ++basic->MaxWorkTreasure, COOLDOWN_INFI);
}

}  // namespace

void loadMainScreenAnswers() {
    answer(SYS_BASIC, "setSpeedUp", setSpeedUp);
    answer(SYS_BASIC, "delSpeedUp", delSpeedUp);
    answer(SYS_BASIC, "AddWorkCardCount", addWorkCardCount);
    answer(SYS_BASIC, "AddWorkTreasureCount", addWorkTreasureCount);
}
