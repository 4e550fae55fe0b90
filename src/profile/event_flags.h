// The meaning of the flags of timed events, for client and server. An event that isn't listed here or in a feature's
// rules has a single number, its `value()`: a count, a level, or 1 for something that was claimed.
#pragma once

// ---- Home
enum MineFlag { MINE_LEVEL, MINE_HELD, MINE_LAST_OUTPUT = 1 };  // the flags of COOL_MINE_WORKER, _STORAGE, _GET
enum HuntFlag { HUNT_LEFT, HUNT_LEVEL, HUNT_END };  // the flags of COOL_HUNT_TREASURE; HUNT_END is 0 while no hunt runs
enum TreasureFlag { TREASURE_ID, TREASURE_LEVEL, TREASURE_GRADE };  // the flags of COOL_TREASURE_WORKINDEX + place
// COOL_HUNT_ASSIST has one flag for each helper, COOL_GET_STAMINA one for each meal. COOL_DUNGEON_SPEED_TIME, _CUT_TIME
// and _FALLEN have one for each of the town's dungeons. In _FALLEN each flag has one bit for each enemy whose reward in
// the lessons was paid.

// ---- Shops
enum OfferFlag { OFFER_ROW, OFFER_SOLD };               // the flags of COOL_EVENT_SHOP_1 to 7 + place
enum FreeRecruitFlag { FREE_RECRUIT_TAKEN = 1 };        // the flags of COOL_FREE_CARD1 and 2
enum FreeDrawFlag { FREE_DRAWS_USED, NEXT_FREE_DRAW };  // the flags of COOL_LUCKY_MONEY_TIMES
enum WheelFlag { SPINS_LEFT, NEXT_SPIN };               // the flags of COOL_WHEELOFFORTUNE and _VIP
// The flags of COOL_DAILY_SIGN and of the festival's event. Signed days are bits.
enum DailySignFlag { SIGNED_DAYS, LAST_SIGNED };
enum RewardSetFlag { REWARD_SETS_BEGAN = 1 };  // the flags of COOL_DAILY_SIGN_COUNT, _COST_COUNT, _RECHARGE_COUNT

// ---- The guide and the town's lessons
enum GuideRoadFlag { GUIDE_TASKS_DONE, GUIDE_BOXES_TAKEN };  // the flags of COOL_ROOKIE_REWARD
enum FirstTryFlag { MODE_FOUGHT, MODE_REWARDED };  // the flags of COOL_MARCH_FOR_ROOKIE, COOL_ENDLESSTOWER_FOR_ROOKIE

// ---- Fights
enum SweepFlag { SWEEP_GOAL, SWEEP_END };  // the flags of COOL_DEKARON_CLEAN; the goal is the key of a guard boss
enum TowerFlag { TOWER_CLEARED, TOWER_CLAIMED, TOWER_TRIES, TOWER_LAST_TRY };  // the flags of COOL_ENDLESSTOWER_FLOOR
enum RankArenaFlag { RANK_TRIES_USED, RANK_TRIES_BOUGHT };                     // the flags of COOL_PVP_COUNT
enum MirrorFlag { MIRROR_FIRST_ROW, MIRROR_SECOND_ROW };                       // the flags of COOL_INSTANCE_4_INDEX
enum BossSignFlag { BOSS_DAYS_SIGNED, BOSS_DAYS_CLAIMED };                     // the flags of COOL_WORLD_BOSS_SIGN
// Attempts that regenerate, and the time of the last one: COOL_ARENA_COUNT, COOL_COUNTRYWAR_ATTACK, _DIG. _DEFENCE only
// has the first flag, because defences don't regenerate.
enum TriesFlag { TRIES_LEFT, LAST_TRY, DIG_LOCKED_UNTIL };

// ---- Unions
// The flags of COOL_UNION_LUCKY_COUNT, for the union's dice. A negative number of free rolls counts the paid ones.
enum DiceFlag { DICE_DRAWS_LEFT, DICE_FREE_ROLLS };
// COOL_UNION_LUCKY has one flag for each die, COOL_UNION_RED and _CUMU one for each kind of red packet,
// COOL_UNION_PRACTICING one for each place.

// ---- The match-3 mode
// The flags of COOL_EVENT_DAY_MISSION.
enum DailyMissionFlag { MISSION_KIND, MISSION_FIRST_LEVEL, MISSION_GAMES_PLAYED, MISSION_TARGET };
// The flag of COOL_PLAYER_HELP_UNLOCK that counts the helpers. The flags before it are the helpers' ids.
enum GateHelpFlag { GATE_HELPERS = 3 };
