// Gates: each function returns the reason, in Chinese, why a feature of the main screen is locked. The text is empty
// once the feature is open.
//
// Everything that leads to a feature asks its gate. The feature itself calls `refused(whyMineIsShut())`; locks, red
// points and 前往 buttons ask before they are shown.
#pragma once

// How a task, an item or a piece of advice leads to a feature.
struct Way {
    std::function<void()> go;  // opens the feature; empty if there is nothing to open
    std::string whyShut;       // the reason why the feature is locked, empty if it is open
};

// If a feature is locked, shows the reason `whyShut` as a toast and returns true. Returns false if the reason is empty.
bool refused(const std::string& whyShut);

inline std::string neverShut() { return ""; }  // the gate of features that are always open; used in tables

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

// Why the challenge hub and its entries are locked.
std::string whyChallengesAreShut();
std::string whyArenaIsShut();
std::string whyTrialsAreShut(int family);  // why a family of trials is locked; `family` is 1 to 3
std::string whyTowerIsShut();
std::string whyWorldBossIsShut();
std::string whyBossFightIsShut();  // why the world boss can't be fought now, even if its screen is open
std::string whyDailyRankingIsShut();
