#include "app/modules.h"

#include "battle/hero_bar.h"
#include "battle/result_upload.h"
#include "heroes/card_mgr.h"
#include "heroes/destiny.h"
#include "heroes/development.h"
#include "heroes/formation_screen.h"
#include "heroes/fragment_tip.h"
#include "heroes/handbook.h"
#include "heroes/hero_detail.h"
#include "heroes/hero_layer.h"
#include "heroes/hero_list.h"
#include "heroes/hero_soul.h"
#include "heroes/older_detail.h"
#include "heroes/soul_layer.h"
#include "heroes/strength_rise.h"
#include "home/coin_info.h"
#include "home/dungeon_mgr.h"
#include "home/hangup_mgr.h"
#include "home/main_scene.h"
#include "items/item_group_mgr.h"
#include "items/item_mgr.h"
#include "items/package_mgr.h"
#include "login/first_login.h"
#include "login/login_scene.h"
#include "modes/city_map_mgr.h"
#include "modes/instance_mgr.h"
#include "modes/map_mgr.h"
#include "modes/march_mgr.h"
#include "net/cooldown.h"
#include "net/messages.h"
#include "net/player.h"
#include "net/player_base.h"
#include "net/special_data.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "profile/name_dialogs.h"
#include "profile/role_level.h"
#include "profile/settings_screens.h"
#include "puzzle/mission_mgr.h"
#include "quests/task_mgr.h"
#include "runtime/client_version.h"
#include "runtime/log.h"
#include "runtime/repository.h"
#include "shop/recharge.h"
#include "social/mail_mgr.h"
#include "social/messages_mgr.h"
#include "social/social_mgr.h"
#include "social/wechat_friend_mgr.h"
#include "ui/window_stack.h"
#include "ui/windows.h"

namespace {
Module tables(int first, int last) {
    return {"static tables", [=] {
                for (int file = first; file <= last; ++file)
                    if (!readDataFile(file)) throw std::runtime_error("a line of the static tables has no key");
            }};
}

// One file a step, with pauses between the first six; the small ones at the end come together.
void addTables(std::vector<LoadStep>& steps) {
    for (int file = 1; file <= 6; ++file) steps.push_back({20 + 5 * file, {tables(file, file)}});
    for (int file = 7; file <= 31; ++file) steps.push_back({44 + file, {tables(file, file)}});
    steps.push_back({76, {tables(32, 39), {"levels", loadLevels}}});
}
}  // namespace

std::vector<LoadStep> modules() {
    // clang-format off
    std::vector<LoadStep> steps{
        {1,  {{"patch",           loadPatch}}, 9},
        {10, {}, 14},
        {15, {}, 23},
        {77, {{"global",          dropLogPrefixes}}},
        {79, {{"player",          loadPlayer}}},
        {80, {{"weChatFriend",    loadWeChatFriendMgr}}},
        {81, {{"playerBase",      loadPlayerBase},
              {"basicInfo",       loadBasicInfo}}},
        {82, {{"map",             loadMapMgr},
              {"march",           loadMarchMgr},
              {"cardMgr",         loadCardMgr},
              {"packageMgr",      loadPackageMgr}}},
        {83, {{"mission",         loadMissionMgr},
              {"army",            loadArmyMgr},
              {"item",            loadItemMgr},
              {"itemGroup",       loadItemGroupMgr},
              {"dungeon",         loadDungeonMgr},
              {"instance",        loadInstanceMgr},
              {"task",            loadTaskMgr}}},
        {84, {{"specialData",     loadSpecialData},
              {"cooldown",        loadCooldown}}},
        {85, {{"social",          loadSocialMgr},
              {"mail",            loadMailMgr},
              {"message",         loadMessagesMgr}}},
        {86, {{"ClientRpcRegist", loadMessageList},
              {"guiMgr",          loadWindowStack}}},
        {87, {{"hangupMgr",       loadHangupMgr},
              {"coin",            loadCoinInfo},
              {"citymap",         loadCityMapMgr}}},
        {88, {{"tips",            loadWindows},
              {"win01b",          loadLoginScene},
              {"firstLogin",      loadFirstLogin}}},
        {89, {{"win06",           loadOlderDetail},
              {"results",         loadResultUpload},
              {"SMGui01",         loadMainScene},
              {"SMGui03",         loadHeroLayer},
              {"SMGui0303",       loadHeroDetail},
              {"SMGui100",        loadHeroBar},
              {"SMGui16",         loadSoulLayer}}},
        {91, {{"gui0603",         loadDestiny},
              {"gui07",           loadHeroList},
              {"gui0702",         loadFragmentTip}}},
        {92, {{"gui23",           loadFormationScreen},
              {"gui30",           loadDevelopment}}},
        {93, {{"gui35",           loadSettingsScreens},
              {"gui3504",         loadNameDialogs}}},
        {94, {{"gui28",           loadStrengthRise}}},
        {97, {{"gui74",           loadHandbook},
              {"gui77",           loadHeroSoul}}},
        {98, {{"zfb",             loadRecharge}}},
    };
    // clang-format on
    addTables(steps);
    return steps;
}
