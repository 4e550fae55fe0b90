#include "profile/army_mgr.h"

#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "net/network_wait.h"
#include "profile/army_rules.h"
#include "profile/basic_info.h"
#include "quests/guide/guide_steps.h"
#include "runtime/repository.h"
#include "runtime/result_codes.h"

namespace {
constexpr int64_t FIRST_HERO = 1001;  // the lowest id of a hero; smaller ids mean an empty slot

int positionOf(int64_t hero) {
    const CardRecord* card = GetCardMgr().getUnit(hero);
    return card ? Repository.Card[card->DataID]->PosType : 0;
}

void copySlots(const ArmyRecord& from, ArmyRecord& to) {
    std::copy_n(from.CardID.begin(), ARMY_PLACES, to.CardID.begin());
}
}  // namespace

int armyMgr::getMaxIndexInArmy(int64_t army) {
    const ArmyRecord* record = getUnit(army);
    return record ? int(std::count_if(record->CardID.begin(), record->CardID.begin() + ARMY_PLACES,
                                      [](int64_t id) { return id >= FIRST_HERO; }))
                  : 0;
}

std::optional<int> armyMgr::getCardIdxWithUUID(int64_t army, int64_t hero) {
    for (int slot = 1; slot <= getMaxIndexInArmy(army); ++slot)
        if (getUnit(army)->CardID[size_t(slot) - 1] == hero) return slot;
    return {};
}

ArmyChange armyMgr::LocalHandleSetCardRequest(const std::string& mode, int64_t army, int64_t hero, bool byGame) {
    ArmyRecord* record = getUnit(army);
    const ArmyRecord* main = getUnit(ArmyType_Normal);
    if (!record || !main) return {ERROR_INDEX, hero};
    if (army != ArmyType_Normal && record->ChangedFlag == 0) copySlots(*main, *record);
    closeGaps(*record);
    if (hero != 0 && !GetCardMgr().getUnit(hero)) return {ERROR_INDEX, hero};

    const int count = getMaxIndexInArmy(army);
    const auto slot = getCardIdxWithUUID(army, hero);
    auto& slots = record->CardID;
    ArmyChange change{0, hero};
    auto refusal = [&](int64_t error, const char* why) {
        logwarn("%s", why);
        return ArmyChange{error, hero};
    };
    if (mode == "add") {
        if (std::count(slots.begin(), slots.begin() + ARMY_PLACES, hero)) return refusal(ERROR_INDEX, "card id exist");
        if (count == ARMY_PLACES) return refusal(ERROR_INDEX, "out of maxIndex");
        int place = 0;
        while (place < count && positionOf(hero) >= positionOf(slots[size_t(place)])) ++place;
        std::copy_backward(slots.begin() + place, slots.begin() + count, slots.begin() + count + 1);
        slots[size_t(place)] = hero;
        change.slot = place + 1;
    } else if (mode == "delete") {
        if (!slot) return refusal(ERROR_KNOWN, "wrong idx");
        std::copy(slots.begin() + *slot, slots.begin() + count, slots.begin() + *slot - 1);
        slots[size_t(count) - 1] = 0;
    } else if (mode != "update") {
        return refusal(ERROR_KNOWN, "wrong mode!");
    }
    record->fightStrenth = GetAllCardsFightStrenth(army);
    noteChange(*record, byGame);
    return change;
}

void armyMgr::sendSetArmyRequest(const std::string& mode, int64_t army, int64_t hero, bool byGame) {
    const ArmyChange change = LocalHandleSetCardRequest(mode, army, hero, byGame);
    SetArmyCardCallback(change);
    SetArmyCardCallback2(change);
    if (change.error == 0) sendServer("setCard", mode, army, hero, byGame);
}

void armyMgr::lineUpStrongest(int64_t army, const std::function<bool(const CardInfo& hero)>& mayGo) {
    const ArmyRecord* record = getUnit(army);
    if (!record || record->ChangedFlag > 0) return;
    const std::vector<int64_t> before = heroesOfLineUp(army);
    int64_t able = 0;  // the heroes of `before` who may go
    std::multimap<int64_t, int64_t, std::greater<>> byStrength;
    for (auto& hero : GetCardMgr().GetAllCardsInfo({}).owned) {
        if (!mayGo(hero)) continue;
        byStrength.emplace(GetCardMgr().GetCardFightStrenth(hero.UUID), hero.UUID);
        able += std::ranges::count(before, hero.UUID);
    }
    if (byStrength.empty() || (record->ChangedFlag == 0 && able == ARMY_PLACES)) return;
    std::vector<int64_t> strongest;
    for (auto [strength, hero] : byStrength | std::views::take(ARMY_PLACES)) strongest.push_back(hero);
    for (int64_t hero : before)
        if (!std::ranges::count(strongest, hero)) sendSetArmyRequest("delete", army, hero, BY_GAME);
    for (int64_t hero : strongest)
        if (!std::ranges::count(before, hero)) sendSetArmyRequest("add", army, hero, BY_GAME);
}

void armyMgr::setArmyData(int64_t army, const std::vector<int64_t>& heroes) {
    ShowNetWorking();
    sendServer("setArmyData", army, heroes);
}

void armyMgr::ResetArmy(int64_t army) {
    if (ArmyRecord* record = getUnit(army)) {
        std::fill_n(record->CardID.begin(), ARMY_PLACES, 0);
        record->fightStrenth = 0;
    }
    sendServer("resetArmy", army);
}

void armyMgr::ChangeOtherArmyLikeNormal() {
    const ArmyRecord* main = getUnit(ArmyType_Normal);
    for (auto& [army, record] : units)
        if (main && army != ArmyType_Normal && record.ChangedFlag == 0) {
            copySlots(*main, record);
            record.fightStrenth = main->fightStrenth;
        }
}

int64_t lineUpInUse(int64_t army) {
    const ArmyRecord* record = GetArmyMgr().getUnit(army);
    return record && record->ChangedFlag != 0 ? army : int64_t(ArmyType_Normal);
}

std::vector<int64_t> heroesOfLineUp(int64_t army) {
    const ArmyRecord* record = GetArmyMgr().getUnit(lineUpInUse(army));
    std::vector<int64_t> heroes;
    for (size_t place = 0; record && place < ARMY_PLACES; ++place)
        if (GetCardMgr().getUnit(record->CardID[place])) heroes.push_back(record->CardID[place]);
    return heroes;
}

void armyMgr::HandleUpdateTopStrengthCallback(int64_t, const Value& extra) {
    if (!topStrength->IsUpdateTopStrength) topStrength->TopStrength_Old = integer(field(extra, "before"));
    topStrength->TopStrength_New = integer(field(extra, "after"));
    topStrength->IsUpdateTopStrength =
        // The first steps of the guide don't show the popup with the new strength.
        GetBasicInfo().unit.RookieStep > STEP_FIRST_TASK;
    topStrengthChanged();
}

void loadArmyMgr() {
    armyMgr::construct();
    for (const char* told : {"init", "set", "resetArmy"}) armyMgr::registerNotify(told);
    // After a refusal the server also sends the true line-up.
    armyMgr::registerNotify("setCard", [](int64_t error, const Value&, auto*) {
        if (error != 0) SetArmyCardCallback(ArmyChange{error, 0});
    });
    registerReplies<armyMgr>({{"setArmyData", &setArmyDataCallback, {}, "错误代码"}});
    armyMgr::registerNotify("updateTop", &armyMgr::HandleUpdateTopStrengthCallback);
}
