// Changes the line-ups of heroes, which players can set for each game mode. The main line-up isn't among them: it
// follows from who marches, which `heroes.cpp` decides.
#include "heroes/card_record.h"
#include "profile/army_rules.h"
#include "server/answers.h"
#include "server/line_ups.h"

namespace {

bool ownedHero(const ServerPlayer& player, int64_t uuid) {
    return std::ranges::any_of(heroesOf(player), [&](auto* hero) { return hero->UUID == uuid; });
}

void copyMainArmy(ServerPlayer& player, ArmyRecord& army) {
    auto& main = player.armies.read(ArmyType_Normal)->CardID;
    std::copy_n(main.begin(), ARMY_PLACES, army.CardID.begin());
}

// Adds a hero to a line-up or removes one. The client has already changed its own copy. The answer always brings the
// whole line-up, which corrects this copy if the server refuses the change.
void setCard(Request& request) {
    ServerPlayer& player = request.player;
    const std::string mode = request.text(1);
    const int64_t index = request.integer(2), hero = request.integer(3);
    request.own = index;
    player.armies.resend(index);
    ArmyRecord& army = player.armies[index];
    request.need(index != ArmyType_Normal && holdsHeroes(index) && ownedHero(player, hero), ERROR_INDEX);
    if (army.ChangedFlag == 0) copyMainArmy(player, army);
    closeGaps(army);
    const bool there = std::ranges::count(army.CardID, hero) > 0;
    if (mode == "add") {
        request.need(!there && army.CardID[ARMY_PLACES - 1] == 0, ERROR_INDEX);
        insertHero(player, army, hero);
    } else if (mode == "delete") {
        request.need(there);
        removeHero(army, hero);
    } else {
        request.need(mode == "update");
    }
    noteChange(army, flag(request.argument(4)));
}

void setArmyData(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t index = request.integer(1);
    const Value& list = request.table(2);
    ArmyRecord& army = player.armies[index];
    request.need(index != ArmyType_Normal && holdsHeroes(index) && list.size() <= army.CardID.size(), ERROR_INDEX);
    std::array<int64_t, 12> wanted{};
    for (size_t slot = 0; slot < wanted.size(); ++slot) {
        const int64_t hero = wanted[slot] = integer(at(list, int64_t(slot) + 1));
        if (hero == 0) continue;
        request.need(ownedHero(player, hero) && std::ranges::count(wanted, hero) == 1, ERROR_INDEX);
    }
    army.CardID = wanted;
    noteChange(army, false);
}

void resetArmy(Request& request) {
    ArmyRecord& army = request.player.armies[request.integer(1)];
    request.need(army.ArmyIndex != ArmyType_Normal && holdsHeroes(army.ArmyIndex), ERROR_INDEX);
    army.CardID = {};
}

// Brings heroes of the main line-up back into its first six places. Older builds let clients move them behind these
// places, where opponents didn't meet them, so nobody could beat the player.
void showHiddenHeroes(ServerPlayer& player) {
    const ArmyRecord* kept = player.armies.read(ArmyType_Normal);
    if (!kept ||
        std::all_of(kept->CardID.begin() + ARMY_PLACES, kept->CardID.end(), [](int64_t hero) { return !hero; }))
        return;
    ArmyRecord& army = player.armies[ArmyType_Normal];
    army.CardID = {};
    for (const CardRecord* hero : heroesOf(player))
        if (hero->marches()) insertHero(player, army, hero->UUID);
    renewStrengths(player);
}

}  // namespace

void loadArmyAnswers() {
    answer(SYS_ARMY, "setCard", setCard);
    answer(SYS_ARMY, "setArmyData", setArmyData);
    answer(SYS_ARMY, "resetArmy", resetArmy);
    everyLoad(showHiddenHeroes);
}
