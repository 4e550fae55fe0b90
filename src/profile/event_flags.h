// The meaning of the flags of timed events, for client and server. An event that isn't listed here or in a feature's
// rules has a single number, its `value()`: a count, a level, or 1 for something that was claimed.
#pragma once

// ---- Home
// The gold mine: the flags of COOL_MINE_WORKER, _STORAGE and _GET.
enum MineFlag { MINE_LEVEL, MINE_HELD, MINE_LAST_OUTPUT = 1 };
// The treasure hunt: the flags of COOL_HUNT_TREASURE. HUNT_END is 0 while no hunt runs.
enum HuntFlag { HUNT_LEFT, HUNT_LEVEL, HUNT_END };
// A slot with a treasure that is in use: the flags of COOL_TREASURE_WORKINDEX + the slot's number.
enum TreasureFlag { TREASURE_ID, TREASURE_LEVEL, TREASURE_GRADE };
// COOL_HUNT_ASSIST has one flag for each helper, COOL_GET_STAMINA one for each meal. COOL_DUNGEON_SPEED_TIME,
// _CUT_TIME, _FALLEN and _PROMISED have one for each of the town's dungeons. In _FALLEN each flag has one bit for each
// enemy whose reward in the lessons was paid. In _PROMISED it is the gold of the running kill, which pays at least that
// much, even if a month card or the lessons end meanwhile.

// ---- Shops
// An offer that a shop sells once: the flags of COOL_EVENT_SHOP_1 to 7 + the offer's place.
enum OfferFlag { OFFER_ROW, OFFER_SOLD };
// The free draws of heroes: the flag of COOL_FREE_CARD1 and 2.
enum FreeRecruitFlag { FREE_RECRUIT_TAKEN = 1 };
// The free draws from the town's silver chest: the flags of COOL_LUCKY_MONEY_TIMES.
enum FreeDrawFlag { FREE_DRAWS_USED, NEXT_FREE_DRAW };
// The wheels of fortune: the flags of COOL_WHEELOFFORTUNE and _VIP.
enum WheelFlag { SPINS_LEFT, NEXT_SPIN };
// The flags of COOL_DAILY_SIGN and of the festival's event. Signed days are bits.
enum DailySignFlag { SIGNED_DAYS, LAST_SIGNED };
// The time since which the sets of rewards for sign-ins, spending and recharges take turns: the flag of
// COOL_DAILY_SIGN_COUNT, _COST_COUNT and _RECHARGE_COUNT.
enum RewardSetFlag { REWARD_SETS_BEGAN = 1 };

// ---- The guide and the town's lessons
// The guide's finished tasks and their chests: the flags of COOL_ROOKIE_REWARD.
enum GuideRoadFlag { GUIDE_TASKS_DONE, GUIDE_BOXES_TAKEN };
// A new player's first expedition and first fight in the town's tower: the flags of COOL_MARCH_FOR_ROOKIE and
// COOL_ENDLESSTOWER_FOR_ROOKIE.
enum FirstTryFlag { MODE_FOUGHT, MODE_REWARDED };

// ---- Fights
// A sweep, which beats guard bosses without a fight: the flags of COOL_DEKARON_CLEAN. The goal is the key of a guard
// boss.
enum SweepFlag { SWEEP_GOAL, SWEEP_END };
// The floors and tries in the main screen's tower: the flags of COOL_ENDLESSTOWER_FLOOR.
enum TowerFlag { TOWER_CLEARED, TOWER_CLAIMED, TOWER_TRIES, TOWER_LAST_TRY };
// The day's fights in the town's arena: the flags of COOL_PVP_COUNT.
enum RankArenaFlag { RANK_TRIES_USED, RANK_TRIES_BOUGHT };
// The two enemy line-ups of the day's mirror trial: the flags of COOL_INSTANCE_4_INDEX.
enum MirrorFlag { MIRROR_FIRST_ROW, MIRROR_SECOND_ROW };
// The sign-in for the world boss: the flags of COOL_WORLD_BOSS_SIGN.
enum BossSignFlag { BOSS_DAYS_SIGNED, BOSS_DAYS_CLAIMED };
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
