#include "puzzle/early/early_rules.h"

#include "heroes/card_record.h"
#include "items/equipment/equipment_levels.h"
#include "items/equipment/item_record.h"

namespace puzzle {

static int64_t ownFlag(const Belongings& his, int64_t id, size_t index) {
    const CooldownRecord* event = his.event(id);
    return event ? event->Flag[index] : 0;
}

int64_t Belongings::value(EarlyValue which) const { return ownFlag(*this, COOL_PUZZLE_BOXES, which); }

const CardRecord* Belongings::card(int64_t UId) const {
    const auto found = cards.find(UId);
    return found != cards.end() && slotOfCard(found->second.DataID) ? &found->second : nullptr;
}

const ItemRecord* Belongings::piece(int64_t UId) const {
    const auto found = pieces.find(UId);
    return found != pieces.end() && isPuzzlePiece(found->second.DataID) ? &found->second : nullptr;
}

const ItemRecord* Belongings::pieceOfSeries(int64_t series) const {
    for (auto& [UId, held] : pieces)
        if (seriesOf(held.DataID) == series && Repository.Item[held.DataID]) return &held;
    return nullptr;
}

bool Belongings::wears(const ItemRecord& held) const {
    return value(placeWorn(*Repository.Item[held.DataID])) == held.UUID;
}

int64_t Belongings::totalCP() const {
    double sum = 0;
    const auto count = [&sum](Row<StatsRow> stats) { sum += stats->MaxHP + 10 * stats->Attack + 20 * stats->Defence; };
    const CardRecord* chosen = card(value(ArmyCard));
    if (chosen) {
        const CardRow& row = *Repository.Card[chosen->DataID];
        for (Strength which : {STUNT, HP_MAX}) count(statsAtLevel(row, which, chosen->SkillLv[which]));
        count(passiveStats(row));
    }
    for (auto& [UId, held] : pieces) {
        const auto row = Repository.Item[held.DataID];
        if (!row || !isPuzzlePiece(held.DataID) || !wears(held)) continue;
        count(Repository.Stats[row->BaseStatsID]);
        count(Repository.Stats[row->StatsID]);
        if (chosen && chosen->DataID == row->ExclusiveCard) count(Repository.Stats[row->ExclusiveStatsID]);
    }
    return int64_t(sum);
}

Row<StatsRow> statsAtLevel(const CardRow& card, Strength which, int64_t level) {
    return Repository.Stats[(which == STUNT ? card.SkillStatsID : card.HPStatsID) / 10000 * 10000 + level];
}

Row<StatsRow> passiveStats(const CardRow& card) {
    return Repository.Stats[Repository.Buff[Repository.Skill[card.PassiveSkillId]->BuffID[0]]->StatsID];
}

Price strengtheningPrice(const CardRecord& card, Strength which, PayType pay) {
    const auto row = Repository.Expend[Repository.Card[card.DataID]->Quality * 20 + card.SkillLv[which] + 1];
    return {pay == PAY_GOLD, (which == STUNT ? row->CardKillExpend : row->CardHpExpend)[pay == PAY_GOLD]};
}

Price levelUpPrice(const ItemRow& piece) {
    constexpr int FIRST_FOR_DIAMONDS = 4;
    const bool diamonds = piece.Quality >= FIRST_FOR_DIAMONDS;
    if (piece.Level >= ItemMaxLevel) return {diamonds, 0};
    const auto row = Repository.Expend[piece.Level + 1 + (piece.Quality - 1) * 10];
    return {diamonds, (piece.Subclass == WEAPON    ? row->ItemWeaponsExpend
                       : piece.Subclass == CLOTHES ? row->ItemArmorExpend
                                                   : row->ItemJewelryExpend)[diamonds]};
}

static MissionState stateOfMission(const Belongings& his, const EarlyMission& mission) {
    const int64_t reached =
        mission.goal == Goal::Level ? levelNumber(his.getCurrStage())
        : mission.goal == Goal::CombatPower
            ? his.totalCP()
            : ownFlag(his, COOL_PUZZLE_MISSIONS, mission.goal == Goal::Wins ? WinsToday : ThreeStarsToday);
    MissionState state{mission, std::clamp(reached, mission.Init, mission.Count)};
    state.isClaim = his.event(joinedId(COOL_PUZZLE_MISSIONS, mission.missionId)) != nullptr;
    state.isDone = state.isClaim || reached >= mission.Count;
    state.IsDoing = !state.isDone && reached >= mission.Init;
    return state;
}

std::optional<MissionState> getCommonMissionDataWithMissionId(const Belongings& his, int64_t id) {
    const auto mission = std::ranges::find(EARLY_MISSIONS, id, &EarlyMission::missionId);
    if (mission == std::end(EARLY_MISSIONS)) return {};
    return stateOfMission(his, *mission);
}

std::vector<MissionState> getAllMissionsWithType(const Belongings& his, MissionType type) {
    std::vector<MissionState> missions;
    for (const EarlyMission& mission : EARLY_MISSIONS)
        if (mission.type == type) missions.push_back(stateOfMission(his, mission));
    return missions;
}

}  // namespace puzzle
