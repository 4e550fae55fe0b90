// The upper part of the main screen: who the player is, what he has, and the line of news.
#include "home/main_scene.h"

#include "heroes/card_mgr.h"
#include "net/player_base.h"
#include "profile/basic_info.h"
#include "runtime/text.h"

std::string currencyText(int64_t amount) {
    if (amount < 1000000) return std::to_string(amount);
    int64_t tenths = amount / 1000;
    return std::to_string(tenths / 10) + "." + std::to_string(tenths % 10) + "万";
}

void refreshMainSceneTopBar() {
    if (!SMGui01_Table->gameLayer) return;
    const BasicRecord& player = GetBasicInfo().unit;
    Node& screen = *SMGui01_Table->gameLayer;
    screen.child<Button>("gold")->setText(currencyText(player.Gold));
    screen.child<Button>("coins")->setText(currencyText(player.Money));
    screen.child<Button>("cup")->setText(currencyText(player.Cup));
    SMGui01_refreshHeadInfo();
}

void SMGui01_refreshHeadInfo() {
    if (!SMGui01_Table->gameLayer) return;
    const BasicRecord& player = GetBasicInfo().unit;
    Node& screen = *SMGui01_Table->gameLayer;
    screen.child<Sprite>("face")->show(systemAvatar(GetPlayerBase().GetFaceImage()));
    screen.child<Label>("name")->set(GetPlayerBase().GetPlayerName());
    screen.child<Label>("level")->set("等级 " + std::to_string(player.RoleLV));
    screen.child<Label>("strength")->set("战力 " + getCommaNumberString(GetAllCardsFightStrenthDirect(ArmyType_Normal)));
    for (int country = 1; country <= 3; ++country) {
        char picture[32];
        std::snprintf(picture, sizeof picture, "SMCommon03_%02d.png", 6 + 2 * country + (country != player.Country));
        screen.child<Sprite>("country" + std::to_string(country))->show(picture);
    }
}
void refreshMainSceneFaceImage() { SMGui01_refreshHeadInfo(); }

void refreshMainSceneNodes(bool visible) {
    for (const char* group : {"head", "money", "stage", "speed", "rolling"})
        SMGui01_Table->gameLayer->child(group)->visible = visible;
}
