// The kinds of targets that a skill can have, and the kinds of areas in which it looks for them. In the names, F is the
// caster's side and E the enemy's.
#pragma once

enum SkillTarget : int {
    SkillTargetNone = 0,
    SkillTargetSelf = 1,
    SkillTargetFF = 2,  // FF, FM, FB: the figures in the front, middle or back row
    SkillTargetFM = 3,
    SkillTargetFB = 4,
    SkillTargetFU = 5,  // FU, FD: the figures in the upper or lower half of the field
    SkillTargetFD = 6,
    SkillTargetFHH = 7,  // FHH, FHL: the figure with the highest or lowest HP
    SkillTargetFHL = 8,
    SkillTargetFCT = 9,  // FCT, FCW, FCM, FCP: all tanks, warriors, mages or priests
    SkillTargetFCW = 10,
    SkillTargetFCM = 11,
    SkillTargetFCP = 12,
    SkillTargetFAll = 13,
    SkillTargetE = 14,  // the skill's main target
    SkillTargetEF = 15,
    SkillTargetEM = 16,
    SkillTargetEB = 17,
    SkillTargetEU = 18,
    SkillTargetED = 19,
    SkillTargetEHH = 20,
    SkillTargetEHL = 21,
    SkillTargetECT = 22,
    SkillTargetECW = 23,
    SkillTargetECM = 24,
    SkillTargetECP = 25,
    SkillTargetEAll = 26,
    SkillTargetEColumn = 27,  // the main target and the enemies on its line
    SkillTargetESplash = 28,  // the main target and the enemies in a sector behind it
    SkillTargetFriedNotMe = 29,
    SkillTargetEnemyAttact = 30,  // the enemy with the highest attack
    SkillTargetAnger = 31,        // the enemy with the highest anger
    SkillTargetEnemyFar = 32,     // the ranged enemies; if there are none, the others
    SkillTargetFLastSkill = 33,   // the figure of the caster's side that was the last to start a special skill
};

enum BuffTyPointTarget : int {
    BuffTyPointTargetNone = 0,  // the skill searches the whole field
    BuffTyPointTargetSelf = 1,
    BuffTyPointTargetTarget = 2,
    BuffTyPointTargetEnemyClose = 3,  // kinds 3 to 6: the figures around a melee (Close) or ranged (Far) fighter
    BuffTyPointTargetEnemyFar = 4,
    BuffTyPointTargetFriendClose = 5,
    BuffTyPointTargetFriendFar = 6,
    BuffTyPointTargetFriendBloodMax = 7,  // kinds 7 to 11 have no rule and find no figures
    BuffTyPointTargetFriendBloodMin = 8,
    BuffTyPointTargetEnemyBloodMax = 9,
    BuffTyPointTargetEnemyBloodMin = 10,
    BuffTyPointTargetEnemyAttackMax = 11,
    BuffTyPointTargetSelfFront = 12,
    BuffTyPointTargetAllEnemy = 13,
    BuffTyPointTargetAllFriend = 14,
};
