#include "server/player_profile.h"

#include "heroes/hero_constants.h"
#include "items/equipment/equipment_stats.h"
#include "modes/campaign/map_record.h"
#include "modes/challenges/instance_record.h"
#include "puzzle/puzzle_player.h"
#include "runtime/game_clock.h"
#include "server/answers/guard_bosses.h"
#include "server/answers/puzzle.h"
#include "server/answers/war_world.h"
#include "server/player.h"
#include "server/timed_events.h"

void OutsideNotes::registerKeys(Keys<OutsideNotes>& keys) { keys.registerKey("profile", &OutsideNotes::profile); }

void ChampionTitle::registerKeys(Keys<ChampionTitle>& keys) {
    keys.registerKey("week", &ChampionTitle::week);
    keys.registerKey("times", &ChampionTitle::times);
    keys.registerKey("words", &ChampionTitle::words);
}

void DayRace::registerKeys(Keys<DayRace>& keys) {
    keys.registerKey("stage", &DayRace::stage);
    keys.registerKey("reach", &DayRace::reach);
}

void RaceNotes::registerKeys(Keys<RaceNotes>& keys) { keys.registerKey("races", &RaceNotes::races); }

void SeasonScore::registerKeys(Keys<SeasonScore>& keys) {
    keys.registerKey("grade", &SeasonScore::grade);
    keys.registerKey("score", &SeasonScore::score);
}

void ArenaSeasonNotes::registerKeys(Keys<ArenaSeasonNotes>& keys) {
    keys.registerKey("arenaSeasons", &ArenaSeasonNotes::seasons);
}

static void takeLineUp(PlayerProfile& profile, const ServerPlayer& player, const ArmyRecord& army) {
    profile.strength = army.fightStrenth;
    for (size_t slot = 0; slot < ARMY_PLACES; ++slot)
        if (const CardRecord* hero = player.cards.read(army.CardID[slot]))
            profile.heroes.emplace_back(*hero).isWork = 0;  // fights ignore heroes who rest
    for (auto& [id, column] : player.itemGroups.all()) {
        if (std::ranges::find(profile.heroes, column.CardID, &CardRecord::UUID) == profile.heroes.end()) continue;
        for (size_t slot = 0; slot < column.ItemID.size(); ++slot)
            if (const ItemRecord* piece = player.items.read(column.ItemID[slot]))
                profile.worn[column.CardID].push_back(
                    {*piece, slotLevel(column.Exp[slot], player.basic.read().RookieStep).level});
    }
    for (auto& [uuid, card] : player.cards.all())
        if (isEnsign(card.DataID)) return void(profile.ensign = card);
}

PlayerProfile profileOf(const ServerPlayer& player, int64_t army) {
    constexpr int64_t STAGE_KEYS = 100000;  // levels of the match-3 mode have lower keys than this
    const PlayerBaseRecord& base = player.base.read();
    const BasicRecord& basic = player.basic.read();
    const int64_t seen = player.notes.read<VisitNotes>().lastSeen;
    PlayerProfile profile{.id = player.id,
                          .name = base.playerName,
                          .words = basic.PersonalWords,
                          .face = std::max<int64_t>(base.faceImage, 1),
                          .level = basic.RoleLV,
                          .vip = player.vipLevel(),
                          .lastLogin = base.loginTime,
                          .lastSeen = seen ? seen : base.loginTime,
                          .unionId = basic.unionID,
                          .outside = player.notes.read<OutsideNotes>().profile,
                          .stage = std::max<int64_t>(basic.HistoryMaxMap - STAGE_KEYS, 1),
                          .medals = basic.TotalCup,
                          .score = basic.ArenaScore,
                          .wins = basic.ArenaWins,
                          .losses = basic.ArenaLoses,
                          .grade = std::clamp<int64_t>(basic.ArenaStage, 1, 4),
                          .stars = basic.StarCount,
                          .campaignStars = basic.StarCount};
    if (puzzle::isPuzzlePlayer(basic)) {
        profile.vip = player.base.read().vipLevel;  // the pass that the player has bought
        for (auto& [level, map] : player.maps.all())
            if (map.honorPve > 0) profile.levelScores[level] = map.scorePve;
        profile.roadWeeks = player.notes.read<puzzle::RoadNotes>().weeks;
        profile.title = player.notes.read<puzzle::ChampionNotes>().last;
    }
    if (basic.MaxMap < STAGE_KEYS) profile.puzzleMap = basic.MaxMap;
    profile.races = player.notes.read<RaceNotes>().races;
    if (const CooldownRecord* joined = player.events.read(COOL_DAILY_MAP_RANK))
        profile.races[gameDayOf(joined->EndTime)] = {basic.DailyMaxMap - STAGE_KEYS, profile.stage};
    profile.seasons = player.notes.read<ArenaSeasonNotes>().seasons;
    if (const CooldownRecord* season = player.events.read(COOL_ARENA_COUNT)) {
        const int64_t end = endOfSeason(season->EndTime);
        profile.seasons[end] = {profile.grade, profile.score};
        profile.seasons.keepLatest(ARENA_SEASONS_KEPT, end);
    }
    profile.warCity = country_war::cityOf(player);
    profile.towerFloor = basic.TowerHistory;
    profile.towerTime = basic.HistoryTime;
    for (auto& [id, trial] : player.instances.all()) profile.trialScores[id] = trial.Score;
    for (auto& [boss, kills] : player.notes.read<BossNotes>().kills)
        if (!kills.empty()) profile.firstKills[boss] = {kills[0].time, kills[0].strength};
    const ArmyRecord* lineUp = player.armies.read(army);
    if (!lineUp || lineUp->CardID[0] == 0) lineUp = player.armies.read(ArmyType_Normal);
    if (lineUp) takeLineUp(profile, player, *lineUp);
    if (const ArmyRecord* best = player.armies.read(ArmyType_TopStrength)) profile.topStrength = best->fightStrenth;
    return profile;
}

Value armyValue(const PlayerProfile& profile) {
    Value army{{"fightStrenth", profile.strength}};
    for (size_t slot = 0; slot < ARMY_PLACES; ++slot)
        army["Card" + std::to_string(slot + 1) + "ID"] = slot < profile.heroes.size() ? profile.heroes[slot].UUID : 0;
    return army;
}

Value heroesValue(const PlayerProfile& profile) {
    Value heroes = Value::object();
    for (const CardRecord& hero : profile.heroes) heroes[std::to_string(hero.UUID)] = storedForm(hero);
    return heroes;
}

Value wornValue(const PlayerProfile& profile) {
    Value all = Value::object();
    for (auto& [hero, pieces] : profile.worn)
        for (auto& [piece, level] : pieces) {
            Value& told = all[std::to_string(hero)][std::to_string(piece.UUID)];
            told = {{"DataID", piece.DataID}, {"Level", level}, {"SubclassVal", piece.SubClassVal}};
            for (size_t row = 0; row < piece.Refine.size(); ++row)
                told["Refine" + std::to_string(row + 1)] = piece.Refine[row];
        }
    return all;
}
