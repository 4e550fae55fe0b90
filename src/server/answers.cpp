#include "server/answers.h"

#include "server/timed_events.h"

// Each of these functions belongs to one file in answers/. It registers that file's functions, which answer the
// players' requests.
void loadPlayerBaseAnswers();
void loadBasicInfoAnswers();
void loadPurchaseAnswers();
void loadDungeonAnswers();
void loadRechargeAnswers();
void loadStageRunAnswers();
void loadIdleGrowthAnswers();
void loadMainScreenAnswers();
void loadHeroAnswers();
void loadOlderHeroAnswers();
void loadArmyAnswers();
void loadEquipmentAnswers();
void loadGoodsAnswers();
void loadShopAnswers();
void loadTaskAnswers();
void loadGuideAnswers();
void loadGiftAnswers();
void loadActivityAnswers();
void loadFestivalAnswers();
void loadWelfareAnswers();
void loadOlderShopAnswers();
void loadCityReturnAnswers();
void loadGuardBossAnswers();
void loadArenaAnswers();
void loadTowerAnswers();
void loadMineAnswers();
void loadTrialAnswers();
void loadWorldBossAnswers();
void loadMailAnswers();
void loadFriendAnswers();
void loadChatAnswers();
void loadCountryWarAnswers();
void loadNews();
void loadCampaignAnswers();
void loadExpeditionAnswers();
void loadUnionAnswers();
void loadOlderArenaAnswers();
void loadLeaderboardAnswers();
void loadOlderTowerAnswers();
void loadOlderEquipmentAnswers();
void loadPuzzleAnswers();

void loadAnswers() {
    static bool loaded = false;
    if (std::exchange(loaded, true)) return;
    loadTimedEvents();
    loadPlayerBaseAnswers();
    loadBasicInfoAnswers();
    loadPurchaseAnswers();
    loadDungeonAnswers();
    loadRechargeAnswers();
    loadStageRunAnswers();
    loadIdleGrowthAnswers();
    loadMainScreenAnswers();
    loadHeroAnswers();
    loadOlderHeroAnswers();
    loadArmyAnswers();
    loadEquipmentAnswers();
    loadGoodsAnswers();
    loadShopAnswers();
    loadTaskAnswers();
    loadGuideAnswers();
    loadGiftAnswers();
    loadActivityAnswers();
    loadFestivalAnswers();
    loadWelfareAnswers();
    loadOlderShopAnswers();
    loadCityReturnAnswers();
    loadGuardBossAnswers();
    loadArenaAnswers();
    loadTowerAnswers();
    loadMineAnswers();
    loadTrialAnswers();
    loadWorldBossAnswers();
    loadMailAnswers();
    loadFriendAnswers();
    loadChatAnswers();
    loadCountryWarAnswers();
    loadNews();
    loadCampaignAnswers();
    loadExpeditionAnswers();
    loadUnionAnswers();
    loadOlderArenaAnswers();
    loadLeaderboardAnswers();
    loadOlderTowerAnswers();
    loadOlderEquipmentAnswers();
    loadPuzzleAnswers();
}

static std::vector<Greeting>& all() {
    static std::vector<Greeting> list;
    return list;
}
void everyLogin(SystemId system, const std::string& operation, AnswerFunction function, Audience audience) {
    answer(system, operation, function, audience);
    all().push_back({system, operation});
}
const std::vector<Greeting>& greetings() { return all(); }
