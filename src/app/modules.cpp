#include "app/modules.h"

#include "host/log.h"
#include "profile/role_level.h"
#include "runtime/client_version.h"
#include "runtime/repository.h"

// The functions that load the game's folders. Each one is defined in the load.cpp of its folder.
void loadNet();
void loadUi();
void loadProfile();
void loadDialogs();
void loadLogin();
void loadHome();
void loadMine();
void loadTown();
void loadHeroes();
void loadOlderHeroes();
void loadItems();
void loadEquipment();
void loadOlderItems();
void loadBattle();
void loadBattleScreens();
void loadCampaign();
void loadChallenges();
void loadArena();
void loadUnion();
void loadWar();
void loadSocial();
void loadOlderSocial();
void loadShop();
void loadActivities();
void loadOlderShops();
void loadQuests();
void loadGuide();
void loadOlderQuests();
namespace puzzle {
void loadRecords();
void loadLevelScreen();
void loadMap();
void loadWindows();
void loadTutorial();
}  // namespace puzzle

namespace {
Module tables(int first, int last) {
    return {"static tables", [=] {
                for (int file = first; file <= last; ++file)
                    if (!readDataFile(file)) throw std::runtime_error("a line of the static tables has no key");
            }};
}

// Adds the steps that load the data tables, one file per step. The small tables at the end are loaded together.
void addTables(std::vector<LoadStep>& steps) {
    for (int file = 1; file <= 6; ++file) steps.push_back({20 + 5 * file, {tables(file, file)}});
    for (int file = 7; file <= 31; ++file) steps.push_back({44 + file, {tables(file, file)}});
    steps.push_back({76, {tables(32, 39), {"levels", loadLevels}}});
}
}  // namespace

std::vector<LoadStep> modules() {
    // clang-format off
    std::vector<LoadStep> steps{
        {1,  {{"patch",            loadPatch}}, 9},
        {10, {}, 14},
        {15, {}, 23},
        {77, {{"global",           dropLogPrefixes}}},
        {79, {{"net",              loadNet}}},
        {80, {{"ui",               loadUi}}},
        {81, {{"profile",          loadProfile}}},
        {82, {{"dialogs",          loadDialogs}}},
        {83, {{"login",            loadLogin}}},
        {84, {{"home",             loadHome},
              {"home/mine",        loadMine},
              {"home/town",        loadTown}}},
        {85, {{"heroes",           loadHeroes},
              {"heroes/older",     loadOlderHeroes}}},
        {86, {{"items",            loadItems},
              {"items/equipment",  loadEquipment},
              {"items/older",      loadOlderItems}}},
        {87, {{"battle",           loadBattle},
              {"battle/view",      loadBattleScreens}}},
        {88, {{"modes/campaign",   loadCampaign},
              {"modes/challenges", loadChallenges},
              {"modes/arena",      loadArena}}},
        {89, {{"guild/union",      loadUnion},
              {"guild/war",        loadWar}}},
        {90, {{"social",           loadSocial},
              {"social/older",     loadOlderSocial}}},
        {91, {{"shop",             loadShop},
              {"shop/activities",  loadActivities},
              {"shop/older",       loadOlderShops}}},
        {92, {{"quests",           loadQuests},
              {"quests/guide",     loadGuide},
              {"quests/older",     loadOlderQuests}}},
        {93, {{"puzzle",           puzzle::loadRecords},
              {"puzzle/level",     puzzle::loadLevelScreen},
              {"puzzle/map",       puzzle::loadMap},
              {"puzzle/windows",   puzzle::loadWindows},
              {"puzzle/tutorial",  puzzle::loadTutorial}}},
    };
    // clang-format on
    addTables(steps);
    return steps;
}
