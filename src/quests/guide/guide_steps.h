// The steps of the guide. `RookieStep` counts them on client and server. Each step is named after what the player does
// in it. Each guide task ends with a step in which its reward is claimed.
#pragma once

enum GuideStep : int64_t {
    STEP_FIRST_STUNT = 1000,   // releases a hero's stunt in the paused fight
    STEP_FIRST_TASK = 1001,    // accepts the first guide task
    STEP_FIRST_STAGES = 1002,  // fights up to stage 5
    STEP_CLAIM_FIRST_STAGES = 1003,

    STEP_HERO_LEVEL = 1004,  // raises the temporary level of a hero
    STEP_CLAIM_HERO_LEVEL = 1005,

    STEP_IDLE_OPEN = 1006,       // opens the first idle task
    STEP_IDLE_HARVEST = 1007,    // harvests the first idle task by hand
    STEP_IDLE_AUTOMATIC = 1008,  // buys the automatic harvest of the first idle task
    STEP_CLAIM_IDLE = 1009,

    STEP_RECRUIT = 1010,         // recruits a hero, who joins the march
    STEP_RECRUIT_SECOND = 1011,  // recruits a second hero, who rests
    STEP_THIRD_PLACE = 1012,     // gets a third place in the march, for free
    STEP_DEPLOY = 1013,          // lets the resting hero join the march
    STEP_CLAIM_RECRUIT = 1014,

    STEP_STAR_UP = 1015,  // raises a hero's stars, for free
    STEP_CLAIM_STAR_UP = 1016,

    STEP_GUARD_BOSS = 1017,  // beats the first guard boss
    STEP_CLAIM_GUARD_BOSS = 1018,

    STEP_SKILL_LEVEL = 1019,  // raises the level of a stunt
    STEP_CLAIM_SKILL_LEVEL = 1020,

    STEP_CITY_RETURN = 1021,  // returns to the city
    STEP_CLAIM_CITY_RETURN = 1022,

    STEP_MEDAL_LEVEL = 1023,  // raises a hero's medal level
    STEP_CLAIM_MEDAL_LEVEL = 1024,

    STEP_ARENA = 1025,  // fights in the arena, which is open at any hour for this
    STEP_CLAIM_ARENA = 1026,

    STEP_SOUL_LEVEL = 1027,    // raises the dragon soul's level
    STEP_SOUL_ADVANCE = 1028,  // advances the dragon soul, which can't fail in this step
    STEP_SOUL_SKILL = 1029,    // releases the dragon soul's skill in a fight
    STEP_CLAIM_SOUL = 1030,

    STEP_TRIAL_DRAW = 1031,   // draws the multiplier for a trial's rewards
    STEP_TRIAL_FIGHT = 1032,  // fights in the trial whose multiplier was drawn
    STEP_CLAIM_TRIAL = 1033,

    STEP_MINE = 1034,  // opens the gold mine
    STEP_CLAIM_MINE = 1035,

    STEP_EQUIP = 1036,      // puts on a weapon
    STEP_EQUIP_ALL = 1037,  // equips all pieces at once
    STEP_CLAIM_EQUIP = 1038,

    STEP_STRENGTHEN = 1039,  // strengthens the weapon's slot
    STEP_STRENGTHEN_SECOND = 1040,
    STEP_STRENGTHEN_THIRD = 1041,
    STEP_NEXT_SLOT = 1042,  // chooses the helmet's slot
    STEP_CLAIM_STRENGTHEN = 1043,

    STEP_TOWER_ARMY = 1044,   // chooses the heroes who fight in the challenge tower
    STEP_TOWER_FIGHT = 1045,  // fights on the tower's first floor
    STEP_CLAIM_TOWER = 1046,

    STEP_GUIDE_OVER = 1047,  // the guide is over, so it no longer locks any feature
};
