// The one list of message and operation names. A place in a list is the number: client and server come from one build.
#include "net/codes.h"

namespace {
const std::vector<std::string> MESSAGES = {
    "C_A_HandleClientLoginRequest", "A_C_ClientLoginResp", "C_G_HandleClientLoginGate", "G_C_LoginGateResp",
    "C_W_HandleClientLoginPlayer", "W_C_PlayerLoginResp", "C_G_HandleClientReconnectGate",
    "G_C_HandleClientReconnectGateResp", "C_P_RequestPlayerData", "P_C_RequestPlayerDataResp",
    "C_P_ResetPlayerData", "P_C_ResetPlayerDataResp", "C_P_ResetPlayerDataEnd",
    "P_C_HandleServerResetPlayerData", "P_C_HandlePlayerInfoEventResp", "C_P_HandlePlayerInfoEventRequest",
    "C_P_HandleClientGetSelfWeChatInfo", "P_C_GetSelfWeChatInfoResp", "C_P_HandleClientGetFriendWeChatInfo",
    "P_C_GetFriendWeChatInfoResp", "P_C_GetOtherWeChatSimpleInfoResp",
    "C_P_HandleClientGetOtherWeChatSimpleInfo", "P_C_HandlePlayerCooldownCache", "C_P_Sqlite3ErrorSendServer",
    "C_P_FlushErrorSendServer", "G_C_HandleClientKickWeChatResp", "P_C_InformNewServerVersion",
    "C_A_HandleClientRegisterRequest", "A_C_ClientRegisterResp",
};

const std::vector<std::string> OPERATIONS = {
    // every unit
    "JustUpdateData",
    // playerBase
    "SetPlayerName", "SetFaceImage",
    // basicInfo
    "init", "addMoney", "addGold", "addCup", "respPacketId", "checkNet", "sendEnterBackgroundTime",
    "sendEnterForegroundTime", "UUIDChanges", "GetTodayRevenue", "Buy", "VertifyRewardCode", "buyMoney",
    "buyStamina", "useStaminaBottle", "buySkillPoint", "GetFirstRechargeReward", "GetVipGiftReward",
    "GetMonthCardReward", "GetShareReward", "GetEvaluateReward", "GetVersionReward", "Sign", "SevenSign",
    "BuyFund", "GetFundSelfReward", "GetFundFreeReward", "wheelOfFortune", "getDailyStamina", "getChargeInfo",
    "getChargeReward", "fest", "GetActivityData", "GetCostActivityReward", "DailySign",
    "GetDailyRechargeReward", "GetDailyCostReward", "superActivityReward", "festSuperActivityReward",
    "activityTime", "UpdateCostInfo", "UpdateDailyCostInfo", "setRookie", "Rookie", "getGuideRewardBox",
    "setSpeedUp", "delSpeedUp", "revive", "joinDailyMapRank", "getDailyMapRank", "getSelfArenaRank",
    "getArenaOpponent", "arenaReadyGo", "arenaUpload", "getArenaWorldRank", "pvpRecord", "pvpRecommend",
    "pvpInfo", "PVPReadyGo", "PVPUpload", "resetPVPTime", "buyPVP", "pvpRank", "pvpReward", "pvpScore",
    "rankInfo", "towerData", "towerReadyGo", "towerUpload", "towerReward", "resetTower", "towerClean",
    "inspire", "AddWorkCardCount", "AddMaxBagCount", "AddWorkTreasureCount", "setWorkTreasure",
    "LevelupWorkTreasure", "AdvanceWorkTreasure", "levelUpMineGet", "levelUpMineWorker", "levelUpMineStorage",
    "autoGetMine", "getMoneyFromMine", "refreshHuntTreasure", "startHuntTreasure", "useFriendAssistCard",
    "requestHelpHuntTreasure", "getHuntTreasure", "refreshHuntUI", "joinCountryWar", "getAllCityInfo",
    "countryWarMove", "countryWarDig", "buyCountryWarAttackCount", "buyCountryWarDefenceCount",
    "getCountryWarDailySalary", "markCity", "prepareToAttack", "countryWarReadyGo", "countryWarUpload",
    "leavePrepareScene", "refreshCountryWarInfo", "refreshMarkCity", "refreshPreparedPlayers", "addOneMatch",
    "refreshMatchesPlayerStatus", "refreshBattleLog", "closePrepareLayer", "unionInfo", "moreUnionInfo",
    "createUnion", "joinUnion", "unionReviewed", "deleteUnionReqs", "deleteUnionMember", "deleteUnion",
    "changePost", "unionLimitType", "unionName", "unionLogo", "unionExp", "offerUnionRed", "getUnionRed",
    "setAutoMode", "getUnionGold", "unionLucky", "leaderReward", "BuyStamina", "StaminaInfiniteBuy", "StoreBuy",
    "MapUnlock", "JumpMap", "BuyJumpNum", "BuyJumpTime", "StarsReward", "Daily", "DailyFix", "DailyWork",
    "DailyWorkFix", "DailyMission", "PlayTimes", "TodayReward", "GetachieveAward", "WeXinAward",
    "buyReliveTimes", "BuyVIP2", "BuyVIP2UseGold", "GetVIP0Reward", "GetVIP1Reward", "GetVIP2Reward",
    "FirstCharge", "AppStoreVertify", "PurchaseRecord", "PaySM", "PaySMWeek", "PayCountRecord",
    // hangupMgr
    "hangupLevelup", "manualHangup", "setAutoHangup", "setAutoHangupByGold", "getOfflineReward", "update",
    // cardMgr
    "get", "cardLvUp", "upTempLevel", "upLevel", "skillLevelup", "StarUp", "Advance", "setisWork", "flagLevel",
    "flagQuality", "flagSkill", "updateCardExp", "updateCardQuality", "updateCardStar", "upSkill", "Refine",
    "SaveRefineResult", "soul", "practicing", "recruit", "resurrection",
    // armyMgr
    "setCard", "setArmyData", "resetArmy", "set", "updateTop",
    // itemMgr
    "add", "error", "decompose", "refine", "LvUp", "LvUpToMax", "QualityUp", "SuitLvUp", "Wash",
    "SaveWashResult",
    // itemGroupMgr
    "equipe", "autoEquipe", "changeCard", "lvUp", "buy",
    // packageMgr
    "addItem", "box", "use", "synthesize", "lucky", "mistery", "autoRefreshShop", "refreshShopByShopType",
    "buyItemInShop", "buyItemInSpecialShop", "buyItemInDiscountShop", "buyItemInFestShop", "saleItem", "change",
    "useItemEnergy", "buyItemInGame", "payBuy", "gift", "Supergift", "LimitTime",
    // mapMgr
    "upload", "KillBossDrop", "readyGo", "clean", "resetPlayCount", "getStarReward", "getBoxReward", "starAchi",
    // cityMapMgr
    "record",
    // instanceMgr
    "FBreadyGo", "FBUpload", "FBRefresh", "GetFB4Index", "getWorldBossInfo", "WorldBossReadyGo",
    "WorldBossUpload", "moreWorldBossRecord", "worldBossReward", "worldBossRewardDir", "worldBossSevenDaySign",
    "worldBossDailySign",
    // marchMgr
    "reward", "jump", "reset",
    // dungeonMgr
    "resetCard", "setStatus", "dungeonFight", "cutTime2", "speed", "randomReward", "summon", "cutEnemyTime",
    // taskMgr
    "getTaskReward", "getOneAchieveReward", "getAllAchieveReward", "getGuideTaskReward", "getWelfareReward",
    // missionMgr
    "RestartRescue", "GetRewardRescue",
    // socialMgr
    "getList", "queryPlayer", "recommandFriend", "makeFriend", "acceptFriend", "acceptAllAddFriend",
    "delFriend", "delFriends", "passiveDelFriend", "sendPower", "sendAllPower", "getFriendDetails",
    "makeIntimate", "getFriendMapRank", "getGlobleMapRank", "getGlobleMapRankLimitActivity",
    "getGlobleTopMapPlayer", "getFriendActRank", "getFriendLastActRank", "getGlobleActRank",
    "getGlobleLastActRank",
    // mailMgr
    "newMail", "getOneMail", "delOneMail", "getAllMail", "receiveAllPower", "delAllMail", "delOneMail2",
    // messagesMgr
    "getRecentMsgs", "sendMsgToWorld", "sendMsgToUnion", "sendMsgToPlayer", "sendMsgToSystem",
    "receiveMsgFromWorld", "receiveMsgFromUnion", "receiveMsgFromPlayer", "receiveMsgFromSystem",
    // coolDownMgr
    "updateMine",
};

constexpr int FIRST_MESSAGE = 1, FIRST_OPERATION = 1001;
}  // namespace

int cGetMessageCode(const std::string& name) {
    static const auto codes = [] {
        std::unordered_map<std::string, int> table;
        for (size_t i = 0; i < MESSAGES.size(); ++i) table.emplace(MESSAGES[i], FIRST_MESSAGE + int(i));
        for (size_t i = 0; i < OPERATIONS.size(); ++i) table.emplace(OPERATIONS[i], FIRST_OPERATION + int(i));
        return table;
    }();
    auto found = codes.find(name);
    return found == codes.end() ? 0 : found->second;
}

const std::string& messageName(int64_t code) {
    static const std::string unknown = "nil";
    auto in = [&](const std::vector<std::string>& names, int first) -> const std::string* {
        return code >= first && code < first + int64_t(names.size()) ? &names[size_t(code - first)] : nullptr;
    };
    if (auto* name = in(MESSAGES, FIRST_MESSAGE)) return *name;
    if (auto* name = in(OPERATIONS, FIRST_OPERATION)) return *name;
    return unknown;
}
