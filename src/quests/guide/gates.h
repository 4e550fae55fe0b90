// Gates: why a feature of the main screen is still shut, in words for the player. They are empty once it is open.
//
// Whatever leads to a feature asks its gate: the feature itself with `refused(whyMineIsShut())`, and a lock, a red
// point or a 前往 before it shows.
#pragma once

// How a task, goods or an advice lead to a feature.
struct Way {
    std::function<void()> go;  // none where there is nothing to go to
    std::string whyShut;       // the reason of the gate before it
};

// True, with the reason as a toast, where there is one.
bool refused(const std::string& whyShut);

inline std::string neverShut() { return ""; }  // for tables

std::string whyHeroesAreShut();
std::string whyHeroShopIsShut();
std::string whyStarUpIsShut();
std::string whySkillLevelsAreShut();
std::string whyMedalLevelsAreShut();
std::string whyDragonSoulIsShut();
std::string whyIdleTasksAreShut();
std::string whySpeedUpIsShut();
std::string whyEquipmentIsShut();
std::string whyStrengtheningIsShut();
std::string whyMineIsShut();
std::string whyCityReturnIsShut();
std::string whyFriendsAreShut();

// The challenge hub and its entries.
std::string whyChallengesAreShut();
std::string whyArenaIsShut();
std::string whyTrialsAreShut(int family);  // 1 to 3
std::string whyTowerIsShut();
std::string whyWorldBossIsShut();
std::string whyBossFightIsShut();  // he can be visited for longer than he fights
std::string whyDailyRankingIsShut();
