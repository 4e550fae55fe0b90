// What the flags of timed events hold, for client and server. Where neither this list nor a feature's rules name them,
// an event has a single number, its `value()`: a count, a level, or 1 for something taken.
#pragma once

// ---- Home
enum MineFlag { MINE_LEVEL, MINE_HELD, MINE_LAST_OUTPUT = 1 };  // COOL_MINE_WORKER, _STORAGE, _GET
enum HuntFlag { HUNT_LEFT, HUNT_LEVEL, HUNT_END };              // COOL_HUNT_TREASURE; the end is 0 while nobody digs
enum TreasureFlag { TREASURE_ID, TREASURE_LEVEL, TREASURE_GRADE };  // COOL_TREASURE_WORKINDEX + place
// COOL_HUNT_ASSIST has one for each helper, COOL_GET_STAMINA for each meal, COOL_DUNGEON_SPEED_TIME and _CUT_TIME for
// each home dungeon; _FALLEN too, with a bit for each enemy whose sum of the lessons is paid.

// ---- Shops
enum OfferFlag { OFFER_ROW, OFFER_SOLD };               // COOL_EVENT_SHOP_1 to 7 + place
enum FreeRecruitFlag { FREE_RECRUIT_TAKEN = 1 };        // COOL_FREE_CARD1 and 2
enum FreeDrawFlag { FREE_DRAWS_USED, NEXT_FREE_DRAW };  // COOL_LUCKY_MONEY_TIMES
enum WheelFlag { SPINS_LEFT, NEXT_SPIN };               // COOL_WHEELOFFORTUNE and _VIP
enum DailySignFlag { SIGNED_DAYS, LAST_SIGNED };        // COOL_DAILY_SIGN and the festival's; the days are bits
enum RewardSetFlag { REWARD_SETS_BEGAN = 1 };           // COOL_DAILY_SIGN_COUNT, _COST_COUNT, _RECHARGE_COUNT

// ---- The guide and the older lessons
enum GuideRoadFlag { GUIDE_TASKS_DONE, GUIDE_BOXES_TAKEN };  // COOL_ROOKIE_REWARD
enum FirstTryFlag { MODE_FOUGHT, MODE_REWARDED };            // COOL_MARCH_FOR_ROOKIE, COOL_ENDLESSTOWER_FOR_ROOKIE

// ---- Fights
enum SweepFlag { SWEEP_GOAL, SWEEP_END };                                      // COOL_DEKARON_CLEAN; a boss's key
enum TowerFlag { TOWER_CLEARED, TOWER_CLAIMED, TOWER_TRIES, TOWER_LAST_TRY };  // COOL_ENDLESSTOWER_FLOOR
enum RankArenaFlag { RANK_TRIES_USED, RANK_TRIES_BOUGHT };                     // COOL_PVP_COUNT
enum MirrorFlag { MIRROR_FIRST_ROW, MIRROR_SECOND_ROW };                       // COOL_INSTANCE_4_INDEX
enum BossSignFlag { BOSS_DAYS_SIGNED, BOSS_DAYS_CLAIMED };                     // COOL_WORLD_BOSS_SIGN
// Tries that grow back, and when the last one came: COOL_ARENA_COUNT, COOL_COUNTRYWAR_ATTACK, _DIG. _DEFENCE has only
// the first: those don't.
enum TriesFlag { TRIES_LEFT, LAST_TRY, DIG_LOCKED_UNTIL };

// ---- Unions
enum DiceFlag { DICE_DRAWS_LEFT, DICE_FREE_ROLLS };  // COOL_UNION_LUCKY_COUNT; below 0 so many rolls were paid
// COOL_UNION_LUCKY has one for each die, COOL_UNION_RED and _CUMU for each kind of red packet, COOL_UNION_PRACTICING
// for each place.

// ---- The match-3 mode
// COOL_EVENT_DAY_MISSION
enum DailyMissionFlag { MISSION_KIND, MISSION_FIRST_LEVEL, MISSION_GAMES_PLAYED, MISSION_TARGET };
enum GateHelpFlag { GATE_HELPERS = 3 };  // COOL_PLAYER_HELP_UNLOCK: first their ids, then their number
